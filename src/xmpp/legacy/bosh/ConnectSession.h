#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "base/Event.h"
#include "engine/system/Http.h"
#include "xmpp/XmppClientSettings.h"
#include "xmpp/legacy/bosh/BoshConstants.h"
#include "xmpp/threads/TalkThread.h"

namespace carrom::legacy {

// One of the two HTTP connections of a `BoshSocket`. It posts one body at a time and keeps it until it is
// told that the reply has come; a second body waits for that. The body is posted again when the wait runs
// out, and after a failure of the network: in 2 seconds, then 4, and so on up to 64. All happens on the
// `TalkThread` that made it.
class ConnectSession : public MessageHandler {
 public:
  Event<> EventRead;  // once for each reply
  Event<int> Closed;  // nothing raises it

  explicit ConnectSession(const XmppClientSettings& settings);

  // `bWait`: with a wait timer. A body without one is a farewell, which even `Close` lets go on its way.
  void Send(std::string packet, bool bWait);
  void Send(std::string packet, int rid, bool bWait);
  void Resend();  // the oldest body that has no reply, if there is one
  void SetResponseReceived();
  std::optional<std::string> ReadData();  // the oldest reply, whole
  bool Close();
  void Destructor();

  void OnReadEvent(std::string resp_data);  // a reply has come
  void HandleRequestError(engine::HttpReply::Failure kind, int code);
  void OnMessage(Message& message) override;

  CONNECTION_STATE GetState() const { return m_state; }
  void SetState(CONNECTION_STATE state) { m_state = state; }
  int GetRid() const { return m_rid; }  // the last that came with a body
  void SetBoshSettings(const BoshSettings& settings) { m_settings = settings; }
  const std::string* GetDataToSend() const;
  const engine::HttpCall* GetRequestSocket() const { return m_requestSocket.get(); }

  void TryReConnect();    // resends after twice the last delay
  void TryConnect();      // the same, in place of one that was due
  void OnConnectEvent();  // resends at once

  static constexpr int kNoStatus = 306;

 private:
  struct Body {
    std::string text;
    bool timed;
  };
  static constexpr int kCompleted = 5;  // the message from the network's thread

  void request(bool timed);
  void abort();  // the request and its timers
  void GetResponseCallback(engine::HttpReply& reply);

  CONNECTION_STATE m_state = NA;
  std::deque<Body> m_waitingRespData;
  bool m_bReconnect = false;
  int m_rid = -1;
  BoshSettings m_settings;
  int m_lastReconnectLapse = BoshConstants::DEFAULT_RECONNECT_LAPSE;
  TalkThread& monitoring_thread_;
  const std::string url_;
  std::deque<std::string> m_readBuffer;
  std::unique_ptr<engine::HttpCall> m_requestSocket;
};

}  // namespace carrom::legacy
