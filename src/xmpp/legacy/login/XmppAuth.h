// The game logs in by `PlainSasHandler` today.
#pragma once

#include <string>
#include <utility>

#include "xmpp/PreXmppAuth.h"
#include "xmpp/XmppClientSettings.h"

// More ways to log in. Each gives its first element only; whoever logs traffic masks the secret in it.
namespace carrom::legacy {

// A token in the place of the password.
class SaslCookieMechanism : public SaslMechanism {
 public:
  SaslCookieMechanism(std::string mechanism, std::string username, std::string cookie)
      : mechanism_(std::move(mechanism)), username_(std::move(username)), cookie_(std::move(cookie)) {}
  std::string GetMechanismName() const override { return mechanism_; }
  virtual std::string GetMechanism() const { return mechanism_; }
  XmlElement StartSaslAuth() const override;

 private:
  const std::string mechanism_, username_, cookie_;
};

// Begins an exchange that it can't finish: it answers no challenge.
class SaslMD5Mechanism : public SaslMechanism {
 public:
  SaslMD5Mechanism(Jid user, std::string pass) : userJid(std::move(user)), password(std::move(pass)) {}
  std::string GetMechanismName() const override { return "DIGEST-MD5"; }
  XmlElement StartSaslAuth() const override;

 private:
  const Jid userJid;
  const std::string password;
};

// No login at all, but the request for a new account (XEP-0077).
class SaslRegisterMechanism : public SaslMechanism {
 public:
  SaslRegisterMechanism(Jid user, std::string pass) : userJid(std::move(user)), password(std::move(pass)) {}
  std::string GetMechanismName() const override { return "REGISTER"; }
  XmlElement StartSaslAuth() const override;

 private:
  const Jid userJid;
  const std::string password;
};

// Lets a client connect if it has a cookie, whatever that holds, and decides at once. It prefers a token to
// the password, and never chooses the password for users of the setting `token_only_domain`.
class XmppAuth : public PreXmppAuth {
 public:
  explicit XmppAuth(const XmppClientSettings& xcs)
      : credentials_{{}, {}, xcs.Resource, xcs.Platform, xcs.Version, xcs.DeviceId} {}

  void StartPreXmppAuth(const Jid& jid, const TalkSocketAddress& server, const std::string& pass,
                        const std::string& auth_cookie) override;
  bool IsAuthDone() const override { return done_; }
  bool IsAuthorized() const override { return !error_; }
  bool HadError() const override { return error_; }
  int GetError() const override { return 0; }
  CaptchaChallenge GetCaptchaChallenge() const override { return {}; }
  std::string GetAuthCookie() const override { return auth_cookie_; }

  std::string ChooseBestSaslMecjanism(const std::vector<std::string>& mechanisms,
                                      bool encrypted) const override;
  std::unique_ptr<SaslMechanism> CreateSaslMechanism(std::string_view mechanism) const override;

 private:
  PlainCredentials credentials_;
  std::string auth_cookie_;
  bool done_ = false, error_ = false;
};

}  // namespace carrom::legacy
