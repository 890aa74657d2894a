#pragma once

#include <cstdint>
#include <memory>

#include "xmpp/sockets/TalkSocket.h"

namespace asio {
class io_context;
}

namespace carrom {

// What a thread sleeps on: it wakes for the sockets that were made on that thread, and runs what they have to
// say, or when another thread calls.
class PhysicalSocketServer : public SocketFactory {
 public:
  static constexpr std::int64_t kForever = -1;

  PhysicalSocketServer();

  void Wait(std::int64_t milliseconds);  // returns after the first thing that happened; 0 only looks
  void WakeUp();

  const std::shared_ptr<asio::io_context>& context() const { return context_; }

  // An IPv4 datagram socket of the calling thread, whatever is asked for.
  std::unique_ptr<TalkSocket> CreateSocket(int type, int /*family*/) override {
    return CreateAsyncSocket(type);
  }
  std::unique_ptr<AsyncSocket> CreateAsyncSocket(int type) override;

 private:
  std::shared_ptr<asio::io_context> context_;
};

}  // namespace carrom
