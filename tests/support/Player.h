#pragma once

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "server/GameService.h"
#include "xmpp/XmppPump.h"

namespace carrom::testing {

// What happened on other threads, in order.
template <class T>
class Record {
 public:
  void add(T value) {
    const std::lock_guard lock(mutex_);
    all_.push_back(std::move(value));
    changed_.notify_all();
  }
  // Waits until `count` values are there, for as long as a test may take, and returns all.
  std::vector<T> wait(std::size_t count) {
    return waitFor([&](const auto& all) { return all.size() >= count; });
  }
  std::vector<T> waitFor(const std::function<bool(const std::vector<T>&)>& enough) {
    std::unique_lock lock(mutex_);
    changed_.wait_for(lock, std::chrono::seconds(60), [&] { return enough(all_); });
    return all_;
  }

 private:
  std::mutex mutex_;
  std::condition_variable changed_;
  std::vector<T> all_;
};

// A connection to a service on this machine, with a thread of its own.
class Player : private MessageHandler {
 public:
  XmppClientSettings settings;
  Record<XmppState> states;  // of the last login

  explicit Player(std::uint16_t port, const std::string& user = "ann",
                  const std::string& host = "players.test") {
    settings.User = user;
    settings.Pass = "secret";
    settings.Host = host;
    settings.Resource = "Carrom";
    settings.Server = TalkSocketAddress::CreateTalkSocketAddress("127.0.0.1", port);
    thread_.Start();
  }
  ~Player() override {
    run([&] { pump_.reset(); });
    thread_.Stop();
  }

  // Runs a call on the thread of the connection and waits for it.
  void run(std::function<void()> call) {
    thread_.Send(*this, 0, std::make_unique<TypedMessageData<std::function<void()>>>(std::move(call)));
  }
  void logIn() {
    run([&] {
      pump_ = std::make_unique<XmppPump>();
      client().StateChange.add([this](XmppState state) { states.add(state); });
      pump_->DoLogin(settings, std::make_unique<XmppSocket>());
    });
  }
  // Whether the state was reached `times` times, over all logins.
  bool reached(XmppState state, int times = 1) {
    const auto count = [&](const auto& all) { return std::count(all.begin(), all.end(), state) >= times; };
    return count(states.waitFor(count));
  }
  // Why the connection closed.
  std::pair<XmppError, int> error() {
    std::pair<XmppError, int> result;
    reached(XmppState::STATE_CLOSED);
    run([&] { result.first = client().GetError(result.second); });
    return result;
  }
  XmppClient& client() { return pump_->client(); }
  XmppPump& pump() { return *pump_; }

 private:
  void OnMessage(Message& message) override { message.as<TypedMessageData<std::function<void()>>>().data(); }

  std::unique_ptr<XmppPump> pump_;
  TalkThread thread_{"player"};
};

}  // namespace carrom::testing
