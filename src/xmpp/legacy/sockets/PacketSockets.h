#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "xmpp/legacy/records/EventRecords.h"
#include "xmpp/legacy/sockets/AsyncSocketAdapter.h"

// Sockets of whole messages, each on top of a socket of bytes and on that one's thread.
namespace carrom::legacy {

class AsyncPacketSocket;
using PacketSocketPtr = std::shared_ptr<AsyncPacketSocket>;

class AsyncPacketSocket {
 public:
  enum State {
    STATE_CLOSED = 0,
    STATE_BINDING = 1,
    STATE_BOUND = 2,
    STATE_CONNECTING = 3,
    STATE_CONNECTED = 4
  };

  Event<const ReadPacketEventArgs&> ReadPacket;
  Event<const TalkSocketAddress&> AddressReady;  // nothing raises it
  Event<> Connect;
  Event<int> CloseEvent;
  Event<const PacketSocketPtr&> NewConnection;  // it ends unless somebody keeps it

  virtual ~AsyncPacketSocket() = default;

  // Above 0: the packet was taken.
  virtual int Send(std::string_view packet) { return socket_->Send(packet); }
  virtual int SendTo(std::string_view packet, const TalkSocketAddress& to) {
    return socket_->SendTo(packet, to);
  }
  virtual State GetState() const = 0;

  TalkSocketAddress GetLocalAddress() const { return socket_->GetLocalAddress(); }
  TalkSocketAddress GetRemoteAddress() const { return socket_->GetRemoteAddress(); }
  int Close();  // no packet is announced after it
  int GetOption(TalkSocket::Option option) const { return socket_->GetOption(option); }
  void SetOption(TalkSocket::Option option, int value) { socket_->SetOption(option, value); }
  int GetError() const { return socket_->GetError(); }
  void SetError(int error) { socket_->SetError(error); }
  virtual void AsyncPacketSocketDestructor() {}

 protected:
  explicit AsyncPacketSocket(SocketPtr socket) : socket_(std::move(socket)) {}
  bool SignalReadPacket(std::string data, const TalkSocketAddress& from);  // false: closed or ended meanwhile

  const SocketPtr socket_;
  Subscriptions listening_;

 private:
  std::shared_ptr<char> open_ = std::make_shared<char>();
};

// Each datagram is a packet. It raises `ReadPacket` alone.
class AsyncUDPSocket : public AsyncPacketSocket {
 public:
  static constexpr std::size_t BUF_SIZE = 65536;

  // None when there is no socket, or it can't be bound.
  static std::shared_ptr<AsyncUDPSocket> Create(SocketPtr socket, const TalkSocketAddress& bind_address);
  static std::shared_ptr<AsyncUDPSocket> Create(SocketFactory& factory,
                                                const TalkSocketAddress& bind_address);
  explicit AsyncUDPSocket(SocketPtr socket);

  State GetState() const override { return STATE_BOUND; }

 private:
  void OnReadEvent();
};

// Packets on a stream, each behind its length in two bytes, the high one first. One frame at a time can wait
// for the stream to take it. A listening one announces each connection as a packet socket of its own.
class AsyncTCPSocket : public AsyncPacketSocket {
 public:
  static constexpr std::size_t MAX_PACKET_SIZE = 65536;  // a packet is shorter
  static constexpr std::size_t PKT_LEN_SIZE = 2, BUF_SIZE = MAX_PACKET_SIZE + PKT_LEN_SIZE;

  // None when the socket can't be bound, or can't begin to connect.
  static std::shared_ptr<AsyncTCPSocket> Create(SocketPtr socket, const TalkSocketAddress& bind_address,
                                                const TalkSocketAddress& remote_address);
  AsyncTCPSocket(SocketPtr socket, bool listen);

  // Gives the packet's length, or -1 with `MessageSize`, or with `WouldBlock` while a frame waits. A frame of
  // which the stream takes nothing is dropped, with the stream's result.
  int Send(std::string_view packet) override;
  int SendTo(std::string_view packet, const TalkSocketAddress& to) override;  // the peer, else `NotConnected`
  int SendRaw(std::string_view bytes);  // without a length, behind what waits
  int Flush();                          // how many bytes left
  State GetState() const override;
  void AsyncPacketSocketDestructor() override { notImplemented(); }
  void AsyncTCPSocketDestructor() {}

 private:
  int refuse(int error);
  void accept();
  void read();
  bool ProcessInput();  // announces and removes the whole frames; false: closed or ended meanwhile

  const bool listen_;
  std::string inbuf_, outbuf_;
};

}  // namespace carrom::legacy
