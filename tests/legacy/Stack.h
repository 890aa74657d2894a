#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <future>

#include "base/Clock.h"
#include "support/Player.h"

namespace carrom::testing {

using Lines = std::vector<std::string>;

// A thread of the network stack, on a clock that only the test moves.
class Stack : private MessageHandler {
 public:
  Stack() {
    stepClockByHand();
    thread_.Start();
  }
  ~Stack() override {
    run([&] {
      while (!kept_.empty()) kept_.pop_back();
    });
    thread_.Stop();
  }

  // Runs a call on the thread, and all that it posts there.
  void run(std::function<void()> call) {
    std::packaged_task<void()> task(std::move(call));
    auto result = task.get_future();
    thread_.Send(*this, 0, std::make_unique<TypedMessageData<std::packaged_task<void()>>>(std::move(task)));
    result.get();
    thread_.waitUntilIdle();
  }
  void pass(int milliseconds) {
    advanceClock(milliseconds);
    thread_.waitUntilIdle();
  }

  // What must end on the thread.
  template <class T>
  T& keep(std::shared_ptr<T> thing) {
    if (!thing) throw std::runtime_error("it wasn't made");
    kept_.push_back(thing);
    return *thing;
  }
  template <class T, class... Args>
  T& make(Args&&... args) {
    T* made = nullptr;
    run([&] { made = &keep(std::make_shared<T>(std::forward<Args>(args)...)); });
    return *made;
  }

 private:
  void OnMessage(Message& message) override {
    message.as<TypedMessageData<std::packaged_task<void()>>>().data();
  }

  TalkThread thread_{"stack"};
  std::vector<std::shared_ptr<void>> kept_;
};

inline XmppClientSettings annAt(std::uint16_t port) {
  XmppClientSettings settings;
  settings.User = "ann";
  settings.Pass = "secret";
  settings.Host = "players.test";
  settings.Resource = "Carrom";
  settings.Server = TalkSocketAddress::CreateTalkSocketAddress("127.0.0.1", port);
  return settings;
}

}  // namespace carrom::testing
