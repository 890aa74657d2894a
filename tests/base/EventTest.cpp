/*
 * Checks who is called when handlers come and go, both between two raises and in the middle of
 * one.
 */
#include "base/Event.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

using namespace carrom;

TEST(Event, CallsHandlersInOrderAndNotTheRemovedOnes) {
  Event<int> event;
  std::string calls;
  const int first = event.add([&](int n) { calls += "a" + std::to_string(n); });
  {
    // The subscription ends with this block, so b hears 1 but not 2.
    const Subscription second = event.listen([&](int n) { calls += "b" + std::to_string(n); });
    event(1);
  }
  event.add([&](int n) { calls += "c" + std::to_string(n); });
  event.remove(first);
  event(2);
  EXPECT_EQ(calls, "a1b1c2");
}

TEST(Event, AHandlerMayChangeTheListAndEndListenerAndEvent) {
  auto event = std::make_unique<Event<>>();
  std::string calls;
  Subscription later;
  event->add([&] {
    calls += "a";
    event->add([&] { calls += "new"; });
    later.end();
    // The event dies while it is raising: c is still called, but neither the ended handler nor the
    // new one.
    event.reset();
  });
  later = event->listen([&] { calls += "ended"; });
  event->add([&] { calls += "c"; });
  event->raise();
  EXPECT_EQ(calls, "ac");
}
