#pragma once

#include <memory>

#include "xmpp/XmppClient.h"
#include "xmpp/threads/TalkThread.h"
#include "xmpp/threads/Task.h"

namespace carrom {

struct XmppPumpNotify {
  virtual ~XmppPumpNotify() = default;
  virtual void OnStateChange(XmppState state) = 0;
};

// Runs the tasks of one login on the thread that calls it, and owns its client. It may be made on another
// thread; it must end on its own.
class XmppPump : public TaskRunner, public MessageHandler, public RegistrationEvents {
 public:
  explicit XmppPump(XmppPumpNotify* notify = nullptr) : notify_(notify) { relayRegistrationOf(client_); }
  ~XmppPump() override { EndTasks(); }

  XmppClient& client() { return client_; }
  void DoLogin(const XmppClientSettings& settings, std::unique_ptr<XmppAsyncSocket> socket,
               std::unique_ptr<PreXmppAuth> auth = {}, bool regNew = false);
  void DoDisconnect();
  XmppReturnStatus SendStanza(const XmlElement& stanza) {
    return AllChildrenDone() ? XMPP_RETURN_BADSTATE : client_.SendStanza(stanza);
  }

  void OnMessage(Message&) override {
    woken_ = false;
    RunTasks();
  }

 private:
  void WakeTasks() override;
  std::int64_t CurrentTime() const override;
  void onStateChange(XmppState state);

  XmppPumpNotify* notify_;
  bool woken_ = false;  // a message is on its way
  XmppState state_ = XmppState::STATE_NONE;
  XmppClient client_{*this};
};

}  // namespace carrom
