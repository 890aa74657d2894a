/*
 * Carries a byte stream over TCP with asynchronous operations that run while the socket's thread
 * waits. `Connect` starts the first read, and each read is followed by a posted message that
 * starts the next. Outgoing bytes gather in `waiting_` and move to the connection's `leaving` for
 * one write at a time. Failures of these operations end in `fail`, which closes the socket before
 * it raises `CloseEvent`.
 */
#include "xmpp/sockets/PhysicalSocket.h"

#include <array>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>
#include <stdexcept>

namespace carrom {

using asio::ip::tcp;

void notImplemented() { throw std::logic_error("this operation is not implemented"); }

// The handlers share ownership of this, so the buffers outlive the socket object while an
// operation still uses them. Each handler checks `owner` before it touches the socket.
struct PhysicalSocket::Connection {
  PhysicalSocket* owner;  // none once that has closed or ended
  tcp::socket socket;
  std::array<char, 64000> arriving{};
  std::string leaving;

  Connection(PhysicalSocket* of, asio::io_context& context) : owner(of), socket(context) {}
};

PhysicalSocket::PhysicalSocket() : thread_(TalkThread::Current()) {
  if (!thread_) throw std::logic_error("a socket needs a thread that waits for it");
  context_ = thread_->socketserver().context();
}

PhysicalSocket::~PhysicalSocket() { Close(); }

// Takes only a numeric address, as no name is looked up, and only a closed socket. 0 means that
// the attempt is under way; its outcome comes as `ConnectEvent` or `CloseEvent`.
int PhysicalSocket::Connect(const TalkSocketAddress& address) {
  asio::error_code error;
  const auto ip = asio::ip::make_address(address.ip(), error);
  if (error || state_ != CS_CLOSED) return -1;
  connection_ = std::make_shared<Connection>(this, *context_);
  state_ = CS_CONNECTING;
  connection_->socket.async_connect({ip, address.port()}, [c = connection_](asio::error_code failure) {
    if (!c->owner) return;
    if (failure) return c->owner->fail(failure.value());
    c->socket.set_option(tcp::no_delay(true), failure);
    c->owner->state_ = CS_CONNECTED;
    c->owner->ConnectEvent();
    // The event's handler may have closed or destroyed the socket, so `owner` is tested again.
    if (c->owner) c->owner->read();
  });
  return 0;
}

void PhysicalSocket::read() {
  // A posted message can still arrive after `Close`, when there is nothing left to read from.
  if (!connection_) return;
  auto& c = *connection_;
  c.socket.async_read_some(asio::buffer(c.arriving),
                           [c = connection_](asio::error_code failure, std::size_t n) {
                             if (!c->owner) return;
                             // The orderly end of the stream is reported as error 0.
                             if (failure)
                               return c->owner->fail(failure == asio::error::eof ? 0 : failure.value());
                             c->owner->received_.append(c->arriving.data(), n);
                             c->owner->ReadEvent();
                             if (c->owner) c->owner->thread_->Post(*c->owner, 0);
                           });
}

// Gives what is there, up to `most`: with 10 bytes received, `Recv(4)` returns 4 and leaves 6. An
// empty string means that nothing waits.
std::string PhysicalSocket::Recv(std::size_t most) {
  std::string bytes = received_.substr(0, most);
  received_.erase(0, most);
  return bytes;
}

int PhysicalSocket::Send(std::string_view bytes) {
  if (state_ != CS_CONNECTED) return 0;
  // Bytes already in `leaving` don't count. With 8,388,600 bytes waiting, 8 more just fit, and 9
  // close the socket.
  if (waiting_.size() + bytes.size() > kMostWaiting) {
    fail(ENOBUFS);
    return 0;
  }
  waiting_ += bytes;
  // An empty `leaving` means that no write is under way. A second one at the same time could mix
  // its bytes with those of the first.
  if (connection_->leaving.empty()) write();
  return static_cast<int>(bytes.size());
}

void PhysicalSocket::write() {
  auto& c = *connection_;
  // This must come before the test: it empties `leaving` when nothing waits, and so lets the next
  // `Send` start a write.
  c.leaving = std::exchange(waiting_, {});
  if (c.leaving.empty()) return;
  asio::async_write(c.socket, asio::buffer(c.leaving),
                    [c = connection_](asio::error_code failure, std::size_t) {
                      if (!c->owner) return;
                      if (failure) return c->owner->fail(failure.value());
                      c->owner->write();
                    });
}

int PhysicalSocket::Close() {
  state_ = CS_CLOSED;
  if (!connection_) return 0;
  asio::error_code ignored;
  // Closing makes pending operations finish with an error; without an owner their handlers return
  // at once.
  connection_->owner = nullptr;
  connection_->socket.shutdown(tcp::socket::shutdown_both, ignored);
  connection_->socket.close(ignored);
  connection_.reset();
  return 0;
}

// The event comes last, because its handler may destroy the socket. By then the state and
// `GetError` already show the failure.
void PhysicalSocket::fail(int error) {
  Close();
  error_ = error;
  CloseEvent(error);
}

}  // namespace carrom
