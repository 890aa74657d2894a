// The game connects by `XmppSocket` today.
#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "xmpp/XmppClientSettings.h"
#include "xmpp/XmppSocket.h"
#include "xmpp/legacy/bosh/BoshConstants.h"

namespace carrom::legacy {

class ConnectSession;
class Response;

// A stream over HTTP requests to the settings' `BoshUrl`, in the place of an `XmppSocket`. Each written text
// leaves in a request of its own, and while there is nothing to send one request waits at the server. BOSH
// has no stream headers: the reader gets a made-up one, the writer's first is swallowed, and each later one
// asks for a restart. Until the first restart there is one connection only, so a text waits until the server
// has answered the request that it holds.
//
// It opens only when the reply to its creation holds a payload. It closes with `ConnectionReset` when the
// server ends the session with a condition or an HTTP error, or stays silent for too long.
class BoshSocket : public XmppAsyncSocket, public MessageHandler {
 public:
  explicit BoshSocket(const XmppClientSettings& settings);  // on a `TalkThread`
  ~BoshSocket() override;                                   // closes without a word

  SocketState state() const override { return state_; }
  int GetError() const override { return error_; }
  bool Connect(const TalkSocketAddress& /*ignored*/) override;
  std::string Read(std::size_t most) override;
  bool Write(std::string_view bytes) override;
  bool Close() override;  // always true; the server is told if a connection is free for that
  void Destructor() override;
  void OnMessage(Message& message) override;

  void OnWriteEvent();           // a text that has none before it leaves at once
  void OnCloseEvent(int error);  // of a connection

  void SetError(int error) { error_ = error; }
  int GetRID() const { return m_rid; }  // the last one used
  void IncrementRID() { m_rid = m_rid % INT32_MAX + 1; }
  SOCKET_STATE GetState() const { return m_state; }
  void SetState(SOCKET_STATE state) { m_state = state; }

  // The first in that role, or none.
  ConnectSession* GetConnectSession(CONNECTION_STATE role) const;
  ConnectSession* GetPushConnectSession() const { return GetConnectSession(PUSH_STATE); }
  ConnectSession* GetPullConnectSession() const { return GetConnectSession(PULL_STATE); }

  // 1 for a text that begins with a stream's header, -1 with its close, else 0.
  static int StreamMessageType(std::string_view data);

 private:
  enum Request { kCreation, kData, kPoll, kRestart, kTerminate };

  bool sendRequest(Request request, ConnectSession* connection, std::string_view payload = {});
  std::string valueOf(const QName& attribute) const;
  void Send();  // the head of the queue, if a connection is free
  void SendData(ConnectSession* connection);
  void SendSessionCreateRequest() { sendRequest(kCreation, m_connections.front().get()); }
  void SendPollRequest(ConnectSession* connection, bool restart) {
    sendRequest(restart ? kRestart : kPoll, connection);
  }
  void SendSessionTerminateRequest(ConnectSession* connection) { sendRequest(kTerminate, connection); }
  void takeHeader(ConnectSession* connection);

  void OnReadEvent(ConnectSession& connection);
  void HandleResponse(const Response& response, ConnectSession& connection);
  void HandleSessionCreateResponse(const Response& response);
  void HandleSessionTerminateResponse(const Response& response);
  void HandleDataResponse(const Response& response);
  void HandleErrorResponse();
  void SetBoshSettings(const Response& response);
  void watchInactivity();
  void writeStreamHeader();
  bool TerminateSession();  // false: there was none

  std::deque<std::string> m_dataQueue;
  std::vector<std::unique_ptr<ConnectSession>> m_connections;
  int error_ = 0;
  const std::string user_, host_;
  SOCKET_STATE m_state = NONE_STATE;
  BoshSettings m_settings;
  int m_rid = BoshConstants::START_RID;
  bool m_bStreamFeatures = false;  // the stream has begun: another header means a restart
  TalkThread& monitoring_thread_;
  SocketState state_ = STATE_CLOSED;
  std::string m_readBuffer;
  std::size_t read_ = 0;                                          // of its bytes
  const std::shared_ptr<char> alive_ = std::make_shared<char>();  // who hears an event may end the socket
};

}  // namespace carrom::legacy
