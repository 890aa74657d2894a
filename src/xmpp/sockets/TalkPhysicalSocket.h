#pragma once

#include <deque>
#include <memory>
#include <string>

#include "xmpp/sockets/SocketPools.h"
#include "xmpp/sockets/TalkSocket.h"
#include "xmpp/threads/TalkThread.h"

namespace carrom {

// An IPv4 datagram socket; no flow of the game makes one. It begins to receive when its first datagram has
// left, and raises `ReadEvent` for each that comes. A receive that fails, as that of a datagram longer than
// `MAX_BUFFER_SIZE` does, raises `CloseEvent`, and receiving goes on. Nothing is told of a send, and nothing
// at all after `Close`.
class TalkPhysicalSocket : public AsyncSocket, public MessageHandler {
 public:
  enum { MSG_READ = 0, MSG_CONNECT = 1, MSG_CLOSE = 2 };
  static constexpr std::size_t MAX_BUFFER_SIZE = RecvSocketEventArgsPool::MAX_BUFFER_SIZE;
  static constexpr std::uint16_t kPort = 40001;  // of the three addresses that the settings name

  // All sockets of the program share these.
  static inline RecvSocketEventArgsPool readSocketEventArgsPool_;
  static inline SendSocketEventArgsPool sendSocketEventArgsPool_;
  static inline UDPSocketReadEventArgsPool udpSocketReadEventArgsPool_;

  // On a `TalkThread`. It takes over the system's socket `s`, or has none until `Create`.
  explicit TalkPhysicalSocket(int family, int s = -1);
  ~TalkPhysicalSocket() override;
  bool Create(int family, int type, int protocol);

  // Whatever the socket really has: these two name fixed addresses.
  TalkSocketAddress GetLocalAddress() const override;
  TalkSocketAddress GetRemoteAddress() const override;
  int Bind(const TalkSocketAddress&) override;  // sends a probe to a fixed address; the system picks the port
  int SendTo(std::string_view bytes, const TalkSocketAddress& address) override;  // 1: under way
  // The oldest datagram, whole; empty when none waits, and `sender` stays as it was then.
  std::string RecvFrom(std::size_t, TalkSocketAddress& sender) override;
  int Close() override;

  int Connect(const TalkSocketAddress&) override;  // only changes the state
  int Send(std::string_view) override { return 0; }
  std::string Recv(std::size_t) override { return {}; }
  int GetError() const override { return error_; }
  void SetError(int error) override { error_ = error; }
  ConnState GetState() const override { return state_; }

  void OnMessage(Message& message) override;

 private:
  struct System;  // stays until the last operation on it has ended

  void adopt(int s);
  void OnSendToComlpeted();
  void RecvAsync();
  void OnRecvFromCompleted(const SocketEventArgs& args, std::size_t count);
  void ProcessReceive(const SocketEventArgs& args, std::size_t count);

  int family_;
  TalkThread* m_currentThread;
  std::shared_ptr<asio::io_context> context_;
  std::shared_ptr<System> s_;
  int error_ = 0;
  ConnState state_ = CS_CLOSED;
  bool connected_ = false;  // it receives
  std::deque<UdpSocketReadEvent> queue_;
};

}  // namespace carrom
