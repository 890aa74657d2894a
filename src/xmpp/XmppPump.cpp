/*
 * Drives the client's tasks by messages: a wake posts one to the current thread, and its arrival
 * runs the tasks. State changes from the client and from the pump's own calls meet in one place,
 * which drops repeats.
 */
#include "xmpp/XmppPump.h"

#include "base/Clock.h"
#include "base/Log.h"

namespace carrom {

void XmppPump::DoLogin(const XmppClientSettings& settings, std::unique_ptr<XmppAsyncSocket> socket,
                       std::unique_ptr<PreXmppAuth> auth, bool regNew) {
  onStateChange(XmppState::STATE_START);
  if (client_.IsDone()) return;
  client_.StateChange.add([this](XmppState state) { onStateChange(state); });
  client_.Connect(settings, "", std::move(socket), std::move(auth), regNew);
  client_.Start();
}

void XmppPump::DoDisconnect() {
  // A client that is done is left alone, but the closed state is still told unless it was told
  // last.
  if (!client_.IsDone()) client_.Disconnect();
  onStateChange(XmppState::STATE_CLOSED);
}

void XmppPump::WakeTasks() {
  // One message on its way is enough, since it runs whatever tasks are due.
  if (woken_) return;
  if (auto* thread = TalkThread::Current()) {
    woken_ = true;
    thread->Post(*this, TalkThread::MQID_ANY);
  } else {
    log("This is crap. How can the current thread be null");
  }
}

std::int64_t XmppPump::CurrentTime() const { return steadyMilliseconds(); }

void XmppPump::onStateChange(XmppState state) {
  if (std::exchange(state_, state) != state && notify_) notify_->OnStateChange(state);
}

}  // namespace carrom
