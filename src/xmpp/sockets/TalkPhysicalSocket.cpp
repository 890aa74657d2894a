/*
 * Sends and receives datagrams through asio and hands them to the user by way of the thread's
 * message queue. The first finished send starts a chain of receives, in which each completion
 * begins the next. A received datagram is copied to `queue_` and announced by a posted `MSG_READ`;
 * `OnMessage` then raises `ReadEvent`, and `RecvFrom` fetches the datagram. Buffers come from the
 * shared pools and return there after use.
 */
#include "xmpp/sockets/TalkPhysicalSocket.h"

#include <asio/io_context.hpp>
#include <asio/ip/udp.hpp>
#include <stdexcept>

#include "base/Settings.h"

namespace carrom {

using asio::ip::udp;

// Pending operations write into `receiving` and `sender`, so their handlers share ownership of
// this even after the socket has let go of it.
struct TalkPhysicalSocket::System {
  TalkPhysicalSocket* owner;  // none once that has closed or ended
  udp::socket socket;
  SocketEventArgs receiving = {};
  udp::endpoint sender = {};
};

TalkPhysicalSocket::TalkPhysicalSocket(int family, int s)
    : family_(family), m_currentThread(TalkThread::Current()) {
  if (!m_currentThread) throw std::logic_error("a socket needs a thread that waits for it");
  context_ = m_currentThread->socketserver().context();
  // A negative `s` leaves the socket closed, without a system socket, until `Create`.
  if (s < 0) return;
  adopt(s);
  state_ = CS_CONNECTED;
}

TalkPhysicalSocket::~TalkPhysicalSocket() { Close(); }

bool TalkPhysicalSocket::Create(int family, int type, int protocol) {
  if (s_) Close();
  family_ = family;
  const int s = ::socket(family, type | SOCK_CLOEXEC, protocol);
  if (s < 0) {
    error_ = errno;
    return false;
  }
  adopt(s);
  return true;
}

void TalkPhysicalSocket::adopt(int s) {
  s_ = std::make_shared<System>(this, udp::socket(*context_, family_ == AF_INET6 ? udp::v6() : udp::v4(), s));
  // A new system socket has no receive under way, so its first send has to start one.
  connected_ = false;
}

TalkSocketAddress TalkPhysicalSocket::GetLocalAddress() const {
  return {setting("udp_local_address"), kPort};
}
TalkSocketAddress TalkPhysicalSocket::GetRemoteAddress() const {
  return {setting("udp_remote_address"), kPort};
}

// The probe of 128 zero bytes also sets off receiving, as any first send does. The result is 0
// whatever becomes of it.
int TalkPhysicalSocket::Bind(const TalkSocketAddress&) {
  constexpr std::size_t kProbe = 128;
  SendTo(std::string(kProbe, '\0'), {setting("udp_probe_address"), kPort});
  return 0;
}

int TalkPhysicalSocket::Connect(const TalkSocketAddress&) {
  state_ = CS_CONNECTING;
  return 0;
}

int TalkPhysicalSocket::SendTo(std::string_view bytes, const TalkSocketAddress& address) {
  if (!s_) return -1;
  asio::error_code noIp;
  const udp::endpoint to(asio::ip::make_address(address.ip(), noIp), address.port());
  if (noIp) {  // lost, as any datagram may be
    // Receiving starts even if the address can't be parsed, just as after a real send.
    OnSendToComlpeted();
    return 1;
  }
  // The arguments live on the heap because the handler takes them over while `buffer` points into
  // their string. A short string keeps its bytes inside the object, and moving that would leave
  // `buffer` pointing to the old place.
  auto args = std::make_unique<SocketEventArgs>(sendSocketEventArgsPool_.Pop());
  args->RemoteEndPoint = address;
  const auto buffer = asio::buffer(args->Buffer.assign(bytes));
  s_->socket.async_send_to(buffer, to, [s = s_, args = std::move(args)](asio::error_code, std::size_t) {
    sendSocketEventArgsPool_.Push(std::move(*args));
    if (s->owner) s->owner->OnSendToComlpeted();
  });
  return 1;
}

void TalkPhysicalSocket::OnSendToComlpeted() {
  // Only the first call starts a receive. A second chain would overwrite the one `receiving`
  // buffer that both use.
  if (!std::exchange(connected_, true)) RecvAsync();
}

void TalkPhysicalSocket::RecvAsync() {
  s_->receiving = readSocketEventArgsPool_.Pop();
  const auto completed = [s = s_](asio::error_code failure, std::size_t count) {
    // Taken out first, because the owner's call below starts the next receive, which fills
    // `receiving` anew.
    SocketEventArgs args = std::move(s->receiving);
    // A datagram of 5000 bytes in a buffer of 4000 gives a count of 5000 and so becomes
    // `MessageSize`.
    args.Error = count > args.Buffer.size() ? SocketError::MessageSize : failure.value();
    args.RemoteEndPoint = {s->sender.address().to_string(), s->sender.port()};
    if (s->owner) s->owner->OnRecvFromCompleted(args, count);
    readSocketEventArgsPool_.Push(std::move(args));
  };
  // With this flag the count is the datagram's own length, also where it didn't fit.
  s_->socket.async_receive_from(asio::buffer(s_->receiving.Buffer), s_->sender, MSG_TRUNC, completed);
}

void TalkPhysicalSocket::OnRecvFromCompleted(const SocketEventArgs& args, std::size_t count) {
  ProcessReceive(args, count);
  RecvAsync();
}

void TalkPhysicalSocket::ProcessReceive(const SocketEventArgs& args, std::size_t count) {
  if (args.Error)
    return m_currentThread->Post(*this, MSG_CLOSE, std::make_unique<TypedMessageData<int>>(args.Error));
  // An empty datagram is dropped, since an empty string from `RecvFrom` means that none waits.
  if (count == 0) return;
  UdpSocketReadEvent& record = queue_.emplace_back(udpSocketReadEventArgsPool_.Pop());
  record.Data.assign(args.Buffer, 0, count);
  record.IP = args.RemoteEndPoint.IpAddressToIP();
  record.Port = args.RemoteEndPoint.port();
  m_currentThread->Post(*this, MSG_READ);
}

std::string TalkPhysicalSocket::RecvFrom(std::size_t, TalkSocketAddress& sender) {
  if (queue_.empty()) return {};
  UdpSocketReadEvent& record = queue_.front();
  // The data has to be moved out before the record goes back to the pool, which wipes it.
  std::string datagram = std::move(record.Data);
  sender = {record.IP, record.Port};
  udpSocketReadEventArgsPool_.Push(std::move(record));
  queue_.pop_front();
  return datagram;
}

int TalkPhysicalSocket::Close() {
  state_ = CS_CLOSED;
  if (!s_) return 0;
  asio::error_code ignored;
  // Cleared before closing, so that the handlers of cancelled operations leave this object alone
  // and only return their buffers.
  s_->owner = nullptr;
  s_->socket.close(ignored);
  s_.reset();
  // Datagrams not yet fetched are dropped together with the messages that announce them, so no
  // event follows.
  queue_.clear();
  m_currentThread->Clear(this);
  return 0;
}

// Events are raised from the message queue and not within a receive's completion, so a handler
// that closes the socket can't disturb the start of the next receive.
void TalkPhysicalSocket::OnMessage(Message& message) {
  switch (message.messageID) {
    case MSG_READ:
      return ReadEvent();
    case MSG_CONNECT:
      return ConnectEvent();
    case MSG_CLOSE:
      return CloseEvent(message.as<TypedMessageData<int>>().data);
  }
}

}  // namespace carrom
