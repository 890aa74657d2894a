#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Jid.h"
#include "xmpp/xml/XmlElement.h"

namespace carrom {

// A way to prove who one is.
struct SaslMechanism {
  virtual ~SaslMechanism() = default;
  virtual std::string GetMechanismName() const = 0;
  virtual XmlElement StartSaslAuth() const;  // the first element to send; by itself an empty `auth`

  // --- Not reached by any flow

  virtual XmlElement HandleSaslChallenge(const XmlElement& challenge) const;  // by itself an `abort`
  void HandleSaslSuccess(const XmlElement&) const {}
  void HandleSaslFailure(const XmlElement&) const {}
  // These three encode nothing: they hand the text back.
  static std::string Base64Encode(std::string plain) { return plain; }
  static std::string Base64Decode(std::string encoded) { return encoded; }
  static std::string Base64EncodeFromArray(const char* plain, std::size_t length) { return {plain, length}; }
};

// Holds the credentials and makes the mechanism for them.
struct SaslHandler {
  virtual ~SaslHandler() = default;
  virtual std::unique_ptr<SaslMechanism> CreateSaslMechanism(std::string_view name) const = 0;  // or none
  // The one to use of those that a server offers; empty when none will do.
  virtual std::string ChooseBestSaslMecjanism(const std::vector<std::string>& mechanisms,
                                              bool encrypted) const = 0;
};

// What the service wants to know at a login.
struct PlainCredentials {
  Jid user;
  std::string password, resource, platform, version, deviceId;
};

// The service's own login element, with the credential in plain text under a coat of Base64. Whoever logs
// traffic masks the text of its `auth` child.
struct SaslPlainMechanism : SaslMechanism {
  PlainCredentials credentials;
  explicit SaslPlainMechanism(PlainCredentials given) : credentials(std::move(given)) {}
  std::string GetMechanismName() const override { return "PLAIN"; }
  XmlElement StartSaslAuth() const override;
};

struct PlainSasHandler : SaslHandler {
  PlainCredentials credentials;
  bool allow_plain;  // over a stream that isn't encrypted, as all of ours are
  PlainSasHandler(PlainCredentials given, bool allow) : credentials(std::move(given)), allow_plain(allow) {}
  std::unique_ptr<SaslMechanism> CreateSaslMechanism(std::string_view name) const override;
  std::string ChooseBestSaslMecjanism(const std::vector<std::string>& mechanisms,
                                      bool encrypted) const override;
};

}  // namespace carrom
