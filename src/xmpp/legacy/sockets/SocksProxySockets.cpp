#include "xmpp/legacy/sockets/SocksProxySockets.h"

#include <arpa/inet.h>

namespace carrom::legacy {
namespace {

constexpr char kVersion = 5, kAuthVersion = 1;
constexpr char kNoAuth = 0, kPassword = 2;
constexpr char kConnect = 1;
constexpr char kIPv4 = 1, kName = 3, kIPv6 = 4;
constexpr std::size_t kLongestText = 255;

std::string counted(const std::string& text) { return static_cast<char>(text.size()) + text; }

}  // namespace

AsyncSocksProxySocket::AsyncSocksProxySocket(SocketPtr socket, TalkSocketAddress proxy, std::string username,
                                             std::string password)
    : BufferedReadAdapter(std::move(socket)),
      proxy_(std::move(proxy)),
      user_(std::move(username)),
      pass_(std::move(password)) {}

int AsyncSocksProxySocket::Connect(const TalkSocketAddress& address) {
  dest_ = address;
  state_ = SS_INIT;
  BufferInput();
  return socket_->Connect(proxy_);
}

int AsyncSocksProxySocket::Close() {
  state_ = SS_ERROR;
  dest_.Clear();
  return socket_->Close();
}

TalkSocket::ConnState AsyncSocksProxySocket::GetState() const {
  return state_ < SS_TUNNEL ? CS_CONNECTING : state_ == SS_TUNNEL ? CS_CONNECTED : CS_CLOSED;
}

void AsyncSocksProxySocket::OnCloseEvent(int error) {
  state_ = SS_ERROR;
  socket_CloseEvent(error);
}

void AsyncSocksProxySocket::ProcessInput(std::string& data) {
  while (state_ > SS_INIT && state_ < SS_TUNNEL) {
    ByteBuffer reply(data);
    const int outcome = readReply(reply);
    if (outcome == kIncomplete) return;
    if (outcome != 0) return Error(outcome);
    data.erase(0, data.size() - reply.Length());
  }
  if (state_ == SS_TUNNEL) finishHandshake();
}

int AsyncSocksProxySocket::readReply(ByteBuffer& reply) {
  std::uint8_t version = 0, answer = 0;
  if (!reply.ReadUInt8(version) || !reply.ReadUInt8(answer)) return kIncomplete;
  if (version != (state_ == SS_AUTH ? kAuthVersion : kVersion)) return SocketError::ConnectionReset;
  if (state_ == SS_CONNECT) return answer == 0 ? readBoundAddress(reply) : SocketError::ConnectionRefused;
  if (state_ == SS_AUTH) return answer == 0 ? SendConnect() : SocketError::AccessDenied;
  return answer == kNoAuth ? SendConnect() : answer == kPassword ? SendAuth() : SocketError::AccessDenied;
}

int AsyncSocksProxySocket::readBoundAddress(ByteBuffer& reply) {
  std::uint8_t reserved = 0, type = 0;
  if (!reply.ReadUInt8(reserved) || !reply.ReadUInt8(type)) return kIncomplete;
  if (type != kIPv4 && type != kName && type != kIPv6) return SocketError::ConnectionReset;
  std::uint8_t length = type == kIPv4 ? 4 : 16;
  if (type == kName && !reply.ReadUInt8(length)) return kIncomplete;
  std::string address;
  std::uint16_t port = 0;
  reply.ReadBytes(address, length);
  if (!reply.ReadUInt16(port)) return kIncomplete;
  state_ = SS_TUNNEL;
  return 0;
}

int AsyncSocksProxySocket::SendHello() {
  const std::string methods = user_.empty() ? std::string{kNoAuth} : std::string{kNoAuth, kPassword};
  return send(SS_HELLO, kVersion + counted(methods));
}

int AsyncSocksProxySocket::SendAuth() {
  if (user_.size() > kLongestText || pass_.size() > kLongestText) return SocketError::MessageSize;
  return send(SS_AUTH, kAuthVersion + counted(user_) + counted(pass_));
}

int AsyncSocksProxySocket::SendConnect() {
  if (dest_.hostname().size() > kLongestText) return SocketError::MessageSize;
  ByteBuffer request;
  request.WriteBytes(std::string{kVersion, kConnect, 0});
  if (dest_.IsUnresolved()) {
    request.WriteBytes(kName + counted(dest_.hostname()));
  } else if (dest_.Family() == AF_INET6) {
    std::string ip(sizeof(in6_addr), '\0');
    inet_pton(AF_INET6, dest_.ip().c_str(), ip.data());
    request.WriteBytes(kIPv6 + ip);
  } else {
    request.WriteUInt8(kIPv4);
    request.WriteUInt32(dest_.IpAddressToIP());
  }
  request.WriteUInt16(dest_.port());
  return send(SS_CONNECT, request.Data());
}

int AsyncSocksProxySocket::send(State next, const std::string& message) {
  state_ = next;
  DirectSend(message);
  return 0;
}

}  // namespace carrom::legacy
