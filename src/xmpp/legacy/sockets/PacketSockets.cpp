#include "xmpp/legacy/sockets/PacketSockets.h"

#include <sys/socket.h>

namespace carrom::legacy {

int AsyncPacketSocket::Close() {
  open_ = std::make_shared<char>();
  return socket_->Close();
}

bool AsyncPacketSocket::SignalReadPacket(std::string data, const TalkSocketAddress& from) {
  const std::weak_ptr open(open_);
  const auto len = static_cast<std::uint32_t>(data.size());
  ReadPacket({std::move(data), len, from});
  return !open.expired();
}

std::shared_ptr<AsyncUDPSocket> AsyncUDPSocket::Create(SocketPtr socket,
                                                       const TalkSocketAddress& bind_address) {
  return socket && socket->Bind(bind_address) >= 0 ? std::make_shared<AsyncUDPSocket>(socket) : nullptr;
}

std::shared_ptr<AsyncUDPSocket> AsyncUDPSocket::Create(SocketFactory& factory,
                                                       const TalkSocketAddress& bind_address) {
  return Create(factory.CreateAsyncSocket(SOCK_DGRAM), bind_address);
}

AsyncUDPSocket::AsyncUDPSocket(SocketPtr socket) : AsyncPacketSocket(std::move(socket)) {
  listening_ += socket_->ReadEvent.listen([this] { OnReadEvent(); });
}

void AsyncUDPSocket::OnReadEvent() {
  for (TalkSocketAddress sender;;) {
    std::string datagram = socket_->RecvFrom(BUF_SIZE, sender);
    if (datagram.empty() || !SignalReadPacket(std::move(datagram), sender)) return;
  }
}

std::shared_ptr<AsyncTCPSocket> AsyncTCPSocket::Create(SocketPtr socket,
                                                       const TalkSocketAddress& bind_address,
                                                       const TalkSocketAddress& remote_address) {
  if (socket->Bind(bind_address) < 0 || socket->Connect(remote_address) < 0) return nullptr;
  return std::make_shared<AsyncTCPSocket>(std::move(socket), false);
}

AsyncTCPSocket::AsyncTCPSocket(SocketPtr socket, bool listen)
    : AsyncPacketSocket(std::move(socket)), listen_(listen) {
  inbuf_.reserve(BUF_SIZE);
  outbuf_.reserve(BUF_SIZE);
  listening_ += socket_->ReadEvent.listen([this] { listen_ ? accept() : read(); });
  listening_ += socket_->CloseEvent.listen([this](int error) { CloseEvent(error); });
  listening_ += socket_->ConnectEvent.listen([this] { Connect(); });
  listening_ += socket_->WriteEvent.listen([this] {
    if (!outbuf_.empty()) Flush();
  });
}

int AsyncTCPSocket::refuse(int error) {
  SetError(error);
  return -1;
}

int AsyncTCPSocket::Send(std::string_view packet) {
  if (packet.size() >= MAX_PACKET_SIZE) return refuse(SocketError::MessageSize);
  if (!outbuf_.empty()) return refuse(SocketError::WouldBlock);
  outbuf_ += static_cast<char>(packet.size() >> 8);
  outbuf_ += static_cast<char>(packet.size());
  outbuf_ += packet;
  const int sent = Flush();
  if (sent > 0) return static_cast<int>(packet.size());
  outbuf_.clear();
  return sent;
}

int AsyncTCPSocket::SendTo(std::string_view packet, const TalkSocketAddress& to) {
  return to.Equals(GetRemoteAddress()) ? Send(packet) : refuse(SocketError::NotConnected);
}

int AsyncTCPSocket::SendRaw(std::string_view bytes) {
  if (outbuf_.size() + bytes.size() > BUF_SIZE) return refuse(SocketError::MessageSize);
  outbuf_ += bytes;
  return Flush();
}

int AsyncTCPSocket::Flush() {
  const int sent = socket_->Send(outbuf_);
  if (sent <= 0) return sent;
  if (static_cast<std::size_t>(sent) > outbuf_.size()) return -1;
  outbuf_.erase(0, static_cast<std::size_t>(sent));
  return sent;
}

AsyncPacketSocket::State AsyncTCPSocket::GetState() const {
  switch (socket_->GetState()) {
    case TalkSocket::CS_CONNECTING:
      return listen_ ? STATE_BOUND : STATE_CONNECTING;
    case TalkSocket::CS_CONNECTED:
      return STATE_CONNECTED;
    default:
      return STATE_CLOSED;
  }
}

void AsyncTCPSocket::accept() {
  TalkSocketAddress peer;
  const SocketPtr accepted = socket_->Accept(peer);
  if (!accepted) return;
  const PacketSocketPtr connection = std::make_shared<AsyncTCPSocket>(accepted, false);
  NewConnection(connection);
  accepted->ReadEvent();  // for what has come already
}

// The longest frame is shorter than the buffer, so there is always room after the whole ones have left it.
void AsyncTCPSocket::read() {
  for (std::string bytes; !(bytes = socket_->Recv(BUF_SIZE - inbuf_.size())).empty();) {
    inbuf_ += bytes;
    if (!ProcessInput()) return;
  }
}

bool AsyncTCPSocket::ProcessInput() {
  while (inbuf_.size() >= PKT_LEN_SIZE) {
    const std::size_t length =
        static_cast<std::uint8_t>(inbuf_[0]) * 256u + static_cast<std::uint8_t>(inbuf_[1]);
    if (inbuf_.size() < PKT_LEN_SIZE + length) break;
    std::string packet = inbuf_.substr(PKT_LEN_SIZE, length);
    inbuf_.erase(0, PKT_LEN_SIZE + length);
    if (!SignalReadPacket(std::move(packet), GetRemoteAddress())) return false;
  }
  return true;
}

}  // namespace carrom::legacy
