#include "xmpp/Sasl.h"

#include <algorithm>

#include "base/Base64.h"
#include "xmpp/XmppConstants.h"

namespace carrom {

using X = XmppConstants;

XmlElement SaslMechanism::StartSaslAuth() const { return XmlElement(X::QN_SASL_AUTH, true); }

XmlElement SaslMechanism::HandleSaslChallenge(const XmlElement&) const {
  return XmlElement(X::QN_SASL_ABORT, true);
}

XmlElement SaslPlainMechanism::StartSaslAuth() const {
  const auto& c = credentials;
  XmlElement login(X::QN_SASL_ZELVOAUTH, true);
  const auto add = [&](const QName& name) -> XmlElement& { return login.AddElement(XmlElement(name, true)); };
  add(X::QN_SASL_RESOURCE).AddText(c.resource);
  add(X::QN_SASL_AUTH)
      .AddAttr(X::QN_MECHANISM, GetMechanismName())
      .AddText(Base64::encodeToString(std::string(1, '\0') + c.user.Node() + '\0' + c.password, false));
  add(X::QN_SASL_VERSION).AddText(c.version);
  add(X::QN_SASL_PLATFORM).AddText(c.platform);
  add(X::QN_SASL_DEVICETOKEN).AddText(c.deviceId);
  return login;
}

std::unique_ptr<SaslMechanism> PlainSasHandler::CreateSaslMechanism(std::string_view name) const {
  return allow_plain && name == "PLAIN" ? std::make_unique<SaslPlainMechanism>(credentials) : nullptr;
}

std::string PlainSasHandler::ChooseBestSaslMecjanism(const std::vector<std::string>& mechanisms,
                                                     bool encrypted) const {
  return (encrypted || allow_plain) && std::ranges::count(mechanisms, "PLAIN") ? "PLAIN" : "";
}

}  // namespace carrom
