#pragma once

#include <string>

#include "base/ByteBuffer.h"
#include "xmpp/legacy/sockets/BufferedReadAdapter.h"

namespace carrom::legacy {

// Reaches its destination through a SOCKS 5 proxy (RFC 1928), which also looks up a host name. With a user
// name it offers that and the password, which travel in the clear (RFC 1929). It closes with `AccessDenied`
// when the proxy doesn't let it in, with `ConnectionRefused` when the proxy doesn't connect, with
// `MessageSize` for a name or password beyond 255 bytes, and with `ConnectionReset` when the proxy speaks
// something else.
class AsyncSocksProxySocket : public BufferedReadAdapter {
 public:
  AsyncSocksProxySocket(SocketPtr socket, TalkSocketAddress proxy, std::string username,
                        std::string password);

  int Connect(const TalkSocketAddress& address) override;
  int Close() override;
  TalkSocketAddress GetRemoteAddress() const override { return dest_; }
  ConnState GetState() const override;

 private:
  enum State { SS_INIT, SS_HELLO, SS_AUTH, SS_CONNECT, SS_TUNNEL, SS_ERROR };
  static constexpr int kIncomplete = -1;

  void OnConnectEvent() override { SendHello(); }
  void OnCloseEvent(int error) override;
  void ProcessInput(std::string& data) override;

  // Each gives 0 when it has done its step, `kIncomplete`, or the error to close with.
  int readReply(ByteBuffer& reply);
  int readBoundAddress(ByteBuffer& reply);
  int SendHello();
  int SendAuth();
  int SendConnect();
  int send(State next, const std::string& message);
  void Error(int error) { failHandshake(error); }

  State state_ = SS_ERROR;
  TalkSocketAddress proxy_, dest_;
  std::string user_, pass_;
};

// The proxy's own end of a connection.
class AsyncProxyServerSocket : public BufferedReadAdapter {
 public:
  Event<const TalkSocketAddress&> ConnectRequest;  // where the client wants to go

  using BufferedReadAdapter::BufferedReadAdapter;
  virtual void SendConnectResult(int err, const TalkSocketAddress& addr) = 0;
};

// Serves nobody: every step throws.
class AsyncSocksProxyServerSocket : public AsyncProxyServerSocket {
 public:
  enum State { SS_HELLO, SS_AUTH, SS_CONNECT, SS_CONNECT_PENDING, SS_TUNNEL, SS_ERROR };

  explicit AsyncSocksProxyServerSocket(SocketPtr socket)
      : AsyncProxyServerSocket(std::move(socket), kBufferSize) {
    BufferInput();
  }

  void ProcessInput(std::string&) override { unsupported(); }
  void DirectSend(const ByteBuffer&) { unsupported(); }
  void HandleHello(ByteBuffer&) { unsupported(); }
  void SendHelloReply(int /*method*/) { unsupported(); }
  void HandleAuth(ByteBuffer&) { unsupported(); }
  void SendAuthReply(int /*result*/) { unsupported(); }
  void HandleConnect(ByteBuffer&) { unsupported(); }
  void SendConnectResult(int, const TalkSocketAddress&) override { unsupported(); }
  void Error(int) { unsupported(); }
};

}  // namespace carrom::legacy
