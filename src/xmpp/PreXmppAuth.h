#pragma once

#include <string>
#include <utility>

#include "base/Event.h"
#include "xmpp/Sasl.h"
#include "xmpp/sockets/TalkSocketAddress.h"

namespace carrom {

// A picture puzzle that the user has to solve before being let in; made without arguments, there is none.
class CaptchaChallenge {
 public:
  CaptchaChallenge() = default;
  CaptchaChallenge(std::string token, std::string url)
      : captcha_needed_(true), captcha_token_(std::move(token)), captcha_image_url_(std::move(url)) {}

  bool captcha_needed() const { return captcha_needed_; }
  const std::string& captcha_token() const { return captcha_token_; }
  const std::string& captcha_image_url() const { return captcha_image_url_; }

 private:
  bool captcha_needed_ = false;
  std::string captcha_token_, captcha_image_url_;
};

// Decides before a client connects whether it may, and makes the mechanism of its login afterwards. The game
// logs in without one.
struct PreXmppAuth : SaslHandler {
  Event<> AuthDone;

  virtual void StartPreXmppAuth(const Jid& jid, const TalkSocketAddress& server, const std::string& pass,
                                const std::string& auth_cookie) = 0;
  virtual bool IsAuthDone() const = 0;
  virtual bool IsAuthorized() const = 0;
  virtual bool HadError() const = 0;  // it couldn't decide, as opposed to a refusal
  virtual int GetError() const = 0;   // of its socket
  virtual CaptchaChallenge GetCaptchaChallenge() const = 0;
  virtual std::string GetAuthCookie() const = 0;
};

}  // namespace carrom
