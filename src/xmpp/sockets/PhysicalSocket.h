#pragma once

#include <memory>
#include <string>

#include "xmpp/sockets/TalkSocket.h"
#include "xmpp/threads/TalkThread.h"

namespace carrom {

// A TCP connection. What the peer can't take yet is kept, up to `kMostWaiting` bytes; when more waits, or
// sending fails, the socket closes and says so. Once closed it says nothing more. It reads on only when its
// thread has handled what the last bytes led to, so that a peer in a hurry has to wait.
class PhysicalSocket : public AsyncSocket, private MessageHandler {
 public:
  static constexpr std::size_t kMostWaiting = 8 << 20;

  PhysicalSocket();  // on a `TalkThread`
  ~PhysicalSocket() override;

  int Connect(const TalkSocketAddress& address) override;
  int Send(std::string_view bytes) override;
  std::string Recv(std::size_t most) override;
  int Close() override;
  int GetError() const override { return error_; }
  void SetError(int error) override { error_ = error; }
  ConnState GetState() const override { return state_; }

 private:
  struct Connection;  // stays until the last operation on it has ended

  void OnMessage(Message&) override { read(); }
  void read();
  void write();
  void fail(int error);

  TalkThread* thread_;
  std::shared_ptr<asio::io_context> context_;  // stays as long as the connection needs it
  std::shared_ptr<Connection> connection_;     // none once closed
  ConnState state_ = CS_CLOSED;
  int error_ = 0;
  std::string received_, waiting_;
};

}  // namespace carrom
