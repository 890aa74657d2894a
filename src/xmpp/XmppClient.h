#pragma once

#include <memory>
#include <string>

#include "xmpp/LogEventArgs.h"
#include "xmpp/PreXmppAuth.h"
#include "xmpp/XmppClientSettings.h"
#include "xmpp/XmppEngine.h"
#include "xmpp/XmppSocket.h"
#include "xmpp/threads/Task.h"

namespace carrom {

// One login: connects the socket, opens the stream over it, and is the root of the tasks that use the
// connection. When the connection ends, all of them end with it, without a word of their own. A client serves
// one login only.
class XmppClient : public Task,
                   public RegistrationEvents,
                   private XmppOutputHandler,
                   private XmppSessionHandler {
 public:
  static constexpr int XMPP_CLIENT_TASK_CODE = 0x366C1E47;
  static constexpr int STATE_PRE_XMPP_LOGIN = 5, STATE_START_XMPP_LOGIN = 6;

  Event<XmppState> StateChange;                    // `STATE_CLOSED` comes exactly once, and nothing after it
  Event<const LogEventArgs&> LogInput, LogOutput;  // raw traffic, the login's credential included

  explicit XmppClient(Task& parent) : Task(parent) {}

  // An authenticator, where there is one, is asked before the socket connects, and then makes the login.
  XmppReturnStatus Connect(const XmppClientSettings& settings, const std::string& lang,
                           std::unique_ptr<XmppAsyncSocket> socket,
                           std::unique_ptr<PreXmppAuth> pre_auth = {}, bool inReg = false);
  XmppReturnStatus Disconnect();

  XmppReturnStatus SendStanza(const XmlElement& stanza);
  void AddXmppTask(XmppStanzaHandler& task, HandlerLevel level);
  void RemoveXmppTask(XmppStanzaHandler& task);
  std::string NextId() { return engine_ ? engine_->NextId() : ""; }
  const Jid& jid() const;  // the full address that the login was granted
  void poll();

  XmppState GetState() const { return engine_ ? engine_->GetState() : XmppState::STATE_NONE; }
  XmppError GetError(int& subcode) const;
  const XmlElement* GetStreamError() const { return engine_ ? engine_->GetStreamError() : nullptr; }

  Task* GetParent(int code) override { return code == XMPP_CLIENT_TASK_CODE ? this : Task::GetParent(code); }

  // --- Not reached by any flow

  Event<> Disconnected;  // would end all tasks of the connection; nothing raises it

  XmppReturnStatus SendRaw(std::string_view text) {
    return engine_ ? engine_->SendRaw(text) : XMPP_RETURN_BADSTATE;
  }
  XmppReturnStatus SendStanzaError(const XmlElement& request, XmppStanzaError code,
                                   std::string_view text = {}) {
    return engine_ ? engine_->SendStanzaError(request, code, text) : XMPP_RETURN_BADSTATE;
  }
  CaptchaChallenge GetCapchaChallenge() const { return captcha_challenge_; }
  const std::string& GetAuthCookie() const { return settings_.AuthCookie; }
  XmppEngine* Engine() const { return engine_.get(); }  // none before `Connect`
  static void FogetPassword(std::string& password) { password.assign(password.size(), 'x'); }
  void GetRegisterErrorStrings(std::string_view code, std::string_view type, std::string_view name,
                               std::string_view text) const {
    if (engine_) engine_->GetRegisterErrorStrings(code, type, name, text);
  }

 private:
  int ProcessStart() override;
  int ProcessResponse() override;
  int Process(int state) override;
  int awaitPreAuth();
  int ProcessStartXmppLogin();
  int giveUp();
  void EnsureClosed();

  void WriteOutput(std::string_view bytes) override;
  void CloseConnection() override { socket_->Close(); }
  void StartTls(const std::string& domainname) override { socket_->StartTls(domainname); }
  void OnStateChange(XmppState state) override;
  void onRead();

  XmppClientSettings settings_;
  std::unique_ptr<XmppEngine> engine_;
  std::unique_ptr<XmppAsyncSocket> socket_;
  std::unique_ptr<PreXmppAuth> pre_auth_;  // until the engine has it
  XmppError pre_engine_error_ = XmppError::ERROR_NONE;
  int pre_engine_subcode_ = 0;
  CaptchaChallenge captcha_challenge_;
  std::shared_ptr<char> life_ = std::make_shared<char>();
  enum { UNRESOLVED, RESOLVING, RESOLVED } lookup_ = UNRESOLVED;
  bool signal_closed_ = false, delivering_signal_ = false;
};

}  // namespace carrom
