#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <mutex>
#include <optional>
#include <string>
#include <utility>

#include "xmpp/sockets/TalkSocketAddress.h"

// What datagram sockets use again and again, and the pools that keep it in between. Any thread may use a
// pool.
namespace carrom {

// Keeps up to ten items and hands out the oldest first; further ones are let go.
template <class T>
class BoundedPool {
 public:
  static constexpr std::size_t MAX_QUEUE_SIZE = 10;

  std::size_t Count() const {
    const std::lock_guard lock(mutex_);
    return queue_.size();
  }

 protected:
  void keep(T item) {
    const std::lock_guard lock(mutex_);
    if (queue_.size() < MAX_QUEUE_SIZE) queue_.push_back(std::move(item));
  }
  std::optional<T> take() {
    const std::lock_guard lock(mutex_);
    if (queue_.empty()) return {};
    std::optional<T> oldest(std::move(queue_.front()));
    queue_.pop_front();
    return oldest;
  }

  mutable std::recursive_mutex mutex_;
  std::deque<T> queue_;
};

// One send or receive of a datagram.
struct SocketEventArgs {
  std::string Buffer;
  TalkSocketAddress RemoteEndPoint;
  int Error = 0;
};

// A datagram that has arrived, and who sent it.
struct UdpSocketReadEvent {
  std::string Data;
  std::uint32_t IP = 0;
  std::uint16_t Port = 0;
  std::string Host;  // never filled by a socket
};

// What comes back is wiped. An empty pool makes a new one, with a buffer of the pool's size.
class SocketEventArgsPool : public BoundedPool<SocketEventArgs> {
 public:
  SocketEventArgs Pop() {
    auto kept = take();
    return kept ? std::move(*kept) : SocketEventArgs{std::string(bufferSize_, '\0'), {}};
  }
  void Push(SocketEventArgs args) {
    std::ranges::fill(args.Buffer, '\0');
    keep({std::move(args.Buffer), {}});
  }

 protected:
  explicit SocketEventArgsPool(std::size_t bufferSize) : bufferSize_(bufferSize) {}

 private:
  const std::size_t bufferSize_;
};

struct RecvSocketEventArgsPool : SocketEventArgsPool {
  static constexpr std::size_t MAX_SOCKET_EVENT_POOL_COUNT = MAX_QUEUE_SIZE, MAX_BUFFER_SIZE = 4000;
  RecvSocketEventArgsPool() : SocketEventArgsPool(MAX_BUFFER_SIZE) {}
};

struct SendSocketEventArgsPool : SocketEventArgsPool {
  static constexpr std::size_t MAX_SOCKET_EVENT_POOL_COUNT_SEND = MAX_QUEUE_SIZE;
  SendSocketEventArgsPool() : SocketEventArgsPool(0) {}
};

struct UDPSocketReadEventArgsPool : BoundedPool<UdpSocketReadEvent> {
  UdpSocketReadEvent Pop() { return take().value_or(UdpSocketReadEvent()); }
  void Push(UdpSocketReadEvent record) { keep(record = {}); }
};

}  // namespace carrom
