#include "xmpp/legacy/login/XmppAuth.h"

#include <algorithm>

#include "base/Settings.h"
#include "base/Text.h"
#include "xmpp/XmppTask.h"

namespace carrom::legacy {
namespace {

using X = XmppConstants;
constexpr const char *kToken = "X-GOOGLE-TOKEN", *kCookie = "X-GOOGLE-COOKIE", *kPlain = "PLAIN";

}  // namespace

XmlElement SaslCookieMechanism::StartSaslAuth() const {
  return SaslMechanism::StartSaslAuth()
      .AddAttr(X::QN_MECHANISM, mechanism_)
      .AddText(toBase64('\0' + username_ + '\0' + cookie_));
}

XmlElement SaslMD5Mechanism::StartSaslAuth() const {
  return SaslMechanism::StartSaslAuth().AddAttr(X::QN_MECHANISM, GetMechanismName());
}

XmlElement SaslRegisterMechanism::StartSaslAuth() const {
  XmlElement iq = XmppTask::MakeIq(X::STR_SET, {}, "register");
  XmlElement& query = iq.AddElement(XmlElement(X::QN_IQ_REGISTER_QUERY, true));
  query.AddElement(X::QN_DISCO_USERNAME).AddText(userJid.Node());
  query.AddElement(X::QN_DISCO_PASSWORD).AddText(password);
  return iq;
}

void XmppAuth::StartPreXmppAuth(const Jid& jid, const TalkSocketAddress&, const std::string& pass,
                                const std::string& auth_cookie) {
  credentials_.user = jid;
  credentials_.password = pass;
  auth_cookie_ = auth_cookie;
  error_ = auth_cookie.empty();
  done_ = true;
  AuthDone();
}

std::string XmppAuth::ChooseBestSaslMecjanism(const std::vector<std::string>& mechanisms, bool) const {
  const auto offered = [&](const char* name) { return std::ranges::count(mechanisms, name) > 0; };
  for (const char* name : {kToken, kCookie})
    if (offered(name)) return name;
  return offered(kPlain) && credentials_.user.Domain() != setting("token_only_domain") ? kPlain : "";
}

std::unique_ptr<SaslMechanism> XmppAuth::CreateSaslMechanism(std::string_view mechanism) const {
  const Jid& user = credentials_.user;
  if (mechanism == kToken) return std::make_unique<SaslCookieMechanism>(kToken, user.Str(), auth_cookie_);
  if (mechanism == kPlain) return std::make_unique<SaslPlainMechanism>(credentials_);
  if (mechanism == "REGISTER") return std::make_unique<SaslRegisterMechanism>(user, credentials_.password);
  return nullptr;
}

}  // namespace carrom::legacy
