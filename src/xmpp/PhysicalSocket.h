#pragma once

#include <memory>
#include <string>

#include "xmpp/TalkSocket.h"

namespace asio {
class io_context;
}

namespace carrom {

// A TCP connection. What the peer can't take yet is kept, up to `kMostWaiting` bytes; when more waits, or
// sending fails, the socket closes and says so. Once closed it says nothing more.
class PhysicalSocket : public AsyncSocket {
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

  void read();
  void write();
  void fail(int error);

  std::shared_ptr<asio::io_context> context_;
  std::shared_ptr<Connection> connection_;  // none once closed
  ConnState state_ = CS_CLOSED;
  int error_ = 0;
  std::string received_, waiting_;
};

}  // namespace carrom
