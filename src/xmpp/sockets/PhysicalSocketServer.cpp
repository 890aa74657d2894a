/*
 * Lets a thread sleep in an asio context until a socket handler, a wake-up or the time limit ends
 * the wait.
 */
#include "xmpp/sockets/PhysicalSocketServer.h"

#include <sys/socket.h>

#include <asio/io_context.hpp>
#include <asio/post.hpp>

#include "xmpp/sockets/TalkPhysicalSocket.h"

namespace carrom {

PhysicalSocketServer::PhysicalSocketServer() : context_(std::make_shared<asio::io_context>()) {}

void PhysicalSocketServer::Wait(std::int64_t milliseconds) {
  // Without this guard a context with no pending operation would return at once instead of
  // sleeping. `restart` is needed because a stopped context runs nothing.
  const auto awake = asio::make_work_guard(*context_);
  context_->restart();
  if (milliseconds == 0) {
    context_->poll();
  } else if (milliseconds == kForever) {
    context_->run_one();
  } else {
    context_->run_one_for(std::chrono::milliseconds(milliseconds));
  }
}

void PhysicalSocketServer::WakeUp() {
  // The empty handler counts as an event for `run_one`. If nobody waits yet, it stays queued and
  // ends the next wait.
  asio::post(*context_, [] {});
}

std::unique_ptr<AsyncSocket> PhysicalSocketServer::CreateAsyncSocket(int) {
  auto socket = std::make_unique<TalkPhysicalSocket>(AF_INET);
  return socket->Create(AF_INET, SOCK_DGRAM, 0) ? std::move(socket) : nullptr;
}

}  // namespace carrom
