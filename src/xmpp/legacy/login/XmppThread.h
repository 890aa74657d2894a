// The game logs in on the thread of `Jabber` today.
#pragma once

#include <memory>

#include "xmpp/XmppPump.h"

namespace carrom::legacy {

struct LoginData : MessageData {
  bool register_;  // a new account is asked for
  XmppClientSettings xcs;
  LoginData(XmppClientSettings settings, bool reg) : register_(reg), xcs(std::move(settings)) {}
};

// A thread with a pump of its own, for one login over TCP. Its owner starts it; any thread may tell it to log
// in or to disconnect. A derived class that listens to the state stops the thread in its own destructor.
class XmppThread : public TalkThread, public XmppPumpNotify, public MessageHandler {
 public:
  enum { MSG_LOGIN = 1, MSG_DISCONNECT = 2 };

  ~XmppThread() override { Stop(); }

  void Login(const XmppClientSettings& xcs, bool reg) {
    Post(*this, MSG_LOGIN, std::make_unique<LoginData>(xcs, reg));
  }
  void Disconnect() { Post(*this, MSG_DISCONNECT); }

  void OnStateChange(XmppState) override {}
  void OnMessage(Message& message) override {
    if (message.messageID == MSG_DISCONNECT) pump_->DoDisconnect();
    if (message.messageID != MSG_LOGIN) return;
    const auto& login = message.as<LoginData>();
    pump_->DoLogin(login.xcs, std::make_unique<XmppSocket>(), nullptr, login.register_);
  }

 protected:
  void ProcessMessages(std::int64_t cms) override {
    TalkThread::ProcessMessages(cms);
    if (cms == PhysicalSocketServer::kForever) pump_.reset();  // it must end on this thread
  }

 private:
  std::unique_ptr<XmppPump> pump_ = std::make_unique<XmppPump>(this);
};

}  // namespace carrom::legacy
