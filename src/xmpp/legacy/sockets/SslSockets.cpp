#include "xmpp/legacy/sockets/SslSockets.h"

namespace carrom::legacy {

using namespace std::string_view_literals;

constexpr std::string_view kSslClientHello =
    "\x80\x46"                  // a record in the form of SSL 2.0, and its length
    "\x01\x03\x01"              // client hello, version 3.1
    "\x00\x2d\x00\x00\x00\x10"  // the lengths of cipher specs, session id and challenge
    "\x00\x00\x04\x00\x00\x05\x00\x00\x0a\x00\x00\x13\x00\x00\x16"
    "\x00\x00\x2f\x00\x00\x32\x00\x00\x33\x00\x00\x35\x00\x00\x38"
    "\x00\x00\x39\x00\x00\x41\x00\x00\x45\x00\x00\x84\x00\x00\x88"
    "a fixed question"sv;

constexpr std::string_view kSslServerHello =
    "\x16\x03\x01\x00\x4a"      // a handshake record of TLS 1.0, and its length
    "\x02\x00\x00\x46\x03\x01"  // server hello, its length, version 3.1
    "thirty-two bytes, none by chance"
    "\x20"  // the length of the session id
    "the one session that all ends in"
    "\x00\x04\x00"sv;  // the cipher suite, and no compression

static_assert(kSslClientHello.size() == 72 && kSslServerHello.size() == kSslServerHellolen);

int AsyncSSLSocket::Connect(const TalkSocketAddress& address) {
  BufferInput();
  return socket_->Connect(address);
}

void AsyncSSLSocket::ProcessInput(std::string& data) {
  if (data.size() < kSslServerHello.size()) return;
  if (!data.starts_with(kSslServerHello)) return failHandshake(0);
  data.erase(0, kSslServerHello.size());
  finishHandshake();
}

void AsyncSSLServerSocket::ProcessInput(std::string& data) {
  if (data.size() < kSslClientHello.size()) return;
  if (!data.starts_with(kSslClientHello)) return failHandshake(0);
  data.erase(0, kSslClientHello.size());
  DirectSend(kSslServerHello);
  finishHandshake(false);
}

}  // namespace carrom::legacy
