#pragma once

#include <string_view>

#include "xmpp/legacy/sockets/BufferedReadAdapter.h"

// Two fixed hellos that make a connection look like SSL to whatever stands between its ends. They encrypt
// nothing and prove nothing: all that follows travels in the clear. A wrong hello closes the socket, with
// error 0.
namespace carrom::legacy {

extern const std::string_view kSslClientHello, kSslServerHello;
inline constexpr std::size_t kSslServerHellolen = 79;

// Sends its hello once it is connected, and tells of the connection when the server's has come.
class AsyncSSLSocket : public BufferedReadAdapter {
 public:
  explicit AsyncSSLSocket(SocketPtr socket) : BufferedReadAdapter(std::move(socket)) {}
  int Connect(const TalkSocketAddress& address) override;

 private:
  void OnConnectEvent() override { DirectSend(kSslClientHello); }
  void ProcessInput(std::string& data) override;
};

// Around an accepted connection: answers the client's hello, and raises no `ConnectEvent`.
class AsyncSSLServerSocket : public BufferedReadAdapter {
 public:
  explicit AsyncSSLServerSocket(SocketPtr socket) : BufferedReadAdapter(std::move(socket)) { BufferInput(); }

 private:
  void ProcessInput(std::string& data) override;
};

}  // namespace carrom::legacy
