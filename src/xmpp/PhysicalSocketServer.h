#pragma once

#include <cstdint>
#include <memory>

namespace asio {
class io_context;
}

namespace carrom {

// What a thread sleeps on: it wakes for the sockets that were made on that thread, and runs what they have to
// say, or when another thread calls.
class PhysicalSocketServer {
 public:
  static constexpr std::int64_t kForever = -1;

  PhysicalSocketServer();

  void Wait(std::int64_t milliseconds);  // returns after the first thing that happened; 0 only looks
  void WakeUp();

  const std::shared_ptr<asio::io_context>& context() const { return context_; }

 private:
  std::shared_ptr<asio::io_context> context_;
};

}  // namespace carrom
