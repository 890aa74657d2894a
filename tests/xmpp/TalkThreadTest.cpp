/*
 * Drives message threads from outside and from within their own handlers: the order of posted,
 * delayed and cleared messages, sends that cross, stopping while another thread waits, and
 * handlers that throw. Listeners write message IDs into a record on which the test waits, and
 * their hook lets a case post, send or throw in the middle of a message. Failure handling is
 * static, so the cases that set it also reset it. The last cases check cached and resolved socket
 * addresses and a comparison of times on a counter that wraps.
 */
#include "xmpp/threads/TalkThread.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <fstream>
#include <sstream>

#include "TemporaryFolder.h"
#include "base/Log.h"
#include "support/Player.h"
#include "xmpp/threads/Time.h"

using namespace carrom;
using carrom::testing::Record;
using ::testing::ElementsAre;

namespace {

struct Listener : MessageHandler {
  Record<int>& heard;
  std::function<void(Message&)> also = [](Message&) {};
  explicit Listener(Record<int>& record) : heard(record) {}
  void OnMessage(Message& message) override {
    // Recorded before the hook runs, so a message whose hook throws still counts.
    heard.add(message.messageID);
    also(message);
  }
};

}  // namespace

TEST(TalkThread, HandsMessagesOverInOrder) {
  Record<int> heard;
  Listener a(heard), b(heard);
  TalkThread thread;
  b.also = [&](Message&) {
    thread.Post(a, 6);
    // Posted before 7 but due after it: delayed messages are ordered by when they are due.
    thread.PostDelayed(250, a, 8);
    thread.PostDelayed(1, a, 7);
  };
  thread.PostDelayed(0, b, 5);  // due, but behind what waits
  thread.PostDelayed(0, b, 100);
  for (const int id : {1, 100, 2}) thread.Post(a, id);
  thread.Post(b, 100);
  {
    // This listener dies while 101 is still queued. Its message has to go with it, or the thread
    // would call a dead object.
    Listener ended(heard);
    thread.Post(ended, 101);
  }
  // Doesn't reach OnMessage: the list shows nothing between 2 and 3, and the listener goes on
  // hearing.
  thread.Post(a, TalkThread::MQID_DISPOSE);
  thread.Post(a, 3);
  // Takes out only a's 100. The two for b, one posted and one delayed, stay until b is cleared as
  // well.
  thread.Clear(&a, 100);
  thread.Post(a, 4);
  thread.Clear(&b, 100);
  thread.Start();
  EXPECT_THAT(heard.wait(8), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8));
}

// Thread two may wait for one (a gets 2) while one waits for two (b gets 2), so a waiting thread
// must still handle what is sent to it. The order varies, so only the five messages are counted: 1
// and 2 for b, and 1, 2 and 3 for a.
TEST(TalkThread, CrossingSendsAllEnd) {
  Record<int> heard;
  Listener a(heard), b(heard);
  TalkThread one("one"), two("two");
  a.also = [&](Message& message) {
    if (message.messageID != 1) return;
    two.Send(b, 2);
    // Sent to the thread it already runs on, where merely waiting for the answer would never end.
    one.Send(a, 3);
  };
  b.also = [&](Message& message) {
    if (message.messageID == 1) one.Send(a, 2);
  };
  one.Start();
  two.Start();
  two.Post(b, 1);
  one.Send(a, 1);
  EXPECT_EQ(heard.wait(5).size(), 5u);
}

TEST(TalkThread, NobodyWaitsForOneThatStops) {
  Record<int> heard, waits;
  Listener busy(heard), sender(heard);
  TalkThread stops("stops"), other("other");
  busy.also = [&](Message& message) {
    if (message.messageID != 1) return;
    other.Post(sender, 2);
    // Keeps this thread inside its handler until the sender is about to send to it, so that Stop
    // comes while a send may be pending.
    waits.wait(1);
  };
  sender.also = [&](Message&) {
    waits.add(1);
    stops.Send(busy, 3);
    waits.add(2);
  };
  other.Start();
  stops.Start();
  stops.Post(busy, 1);
  heard.wait(1);
  stops.Stop();
  EXPECT_EQ(waits.wait(2).size(), 2u);
  // After Stop a send returns without handing its message over. Whether 3 arrived is left open.
  stops.Send(busy, 4);
  EXPECT_THAT(heard.wait(0), ::testing::Not(::testing::Contains(4)));
}

TEST(TalkThread, ReportsAFailingHandlerAndGoesOn) {
  const auto directory = std::filesystem::path(::testing::TempDir()) / "carrom-crash";
  std::filesystem::remove_all(directory);
  std::filesystem::create_directories(directory);
  int fatal = 0;
  TalkThread::SetFailureHandling(directory, [&] { ++fatal; });
  Record<int> heard;
  Listener listener(heard);
  listener.also = [](Message& message) {
    // 1 is posted and 2 is sent, so both ways meet a throwing handler; the send must still return,
    // and 3 must still arrive.
    if (message.messageID < 3) throw std::runtime_error("no " + std::to_string(message.messageID));
  };
  {
    TalkThread thread;
    thread.Start();
    thread.Post(listener, 1);
    thread.Send(listener, 2);
    thread.Post(listener, 3);
    EXPECT_EQ(heard.wait(3).size(), 3u);
  }
  // A failing handler is reported to the file but isn't fatal to the thread.
  EXPECT_EQ(fatal, 0);
  std::stringstream report;
  report << std::ifstream(directory / "JabberCrash.txt").rdbuf();
  EXPECT_NE(report.str().find("no 1"), std::string::npos);
  EXPECT_NE(report.str().find("no 2"), std::string::npos);
  // The callback refers to a local variable, so it is taken away before that ends.
  TalkThread::SetFailureHandling("", {});
}

TEST(TalkThread, EndsAndSaysSoWhenItCantWaitAnyMore) {
  Record<int> deaths;
  const TemporaryFolder folder;
  TalkThread::SetFailureHandling(folder.path, [&] { deaths.add(1); });
  setLog([](const std::string&) {});
  {
    TalkThread thread;
    const std::function<void()> fail = [&] {
      // Queues itself again before it throws, so the following wait fails as well, until the
      // thread gives up.
      asio::post(*thread.socketserver().context(), fail);
      throw std::runtime_error("broken");
    };
    asio::post(*thread.socketserver().context(), fail);
    thread.Start();
    deaths.wait(1);
    thread.waitUntilIdle();  // nobody waits for the dead
  }
  EXPECT_THAT(deaths.wait(0), ElementsAre(1));
  std::stringstream report;
  report << std::ifstream(folder.path / "JabberCrash.txt").rdbuf();
  EXPECT_THAT(report.str(), ::testing::StartsWith("//// ****\n"));
  EXPECT_THAT(report.str(), ::testing::EndsWith("\n****  ////\nbroken\n\n\n\n"));
  setLog({});
  TalkThread::SetFailureHandling("", {});
}

TEST(TalkSocketAddress, TurnsToTheNextAddressOfTheService) {
  using Address = TalkSocketAddress;
  while (const auto left = Address::next("")) Address::RemoveCachedHost("", left->ip);
  EXPECT_FALSE(Address::next("a"));
  for (const char* ip : {"1.0.0.1", "1.0.0.2", "1.0.0.1", "1.0.0.3"}) Address::AddCachedHost("a", ip);
  EXPECT_EQ(Address::DnsCacheSize(), 3u);
  EXPECT_EQ(Address::next("")->ip, "1.0.0.1");
  EXPECT_EQ(Address::next("a")->ip, "1.0.0.2");
  Address::RemoveCachedHost("", "1.0.0.2");
  EXPECT_EQ(Address::next("other")->ip, "1.0.0.3");

  const auto literal = Address::CreateTalkSocketAddress("1.0.0.3", 5222);
  EXPECT_FALSE(literal->IsUnresolved());
  EXPECT_EQ(literal->ToString(), "1.0.0.3:5222");
  EXPECT_EQ(Address::CreateTalkSocketAddress("a.test", 1)->ToString(), "a.test:1");
}

TEST(TalkSocketAddress, KeepsOneAddressForEachNameAndPort) {
  const auto make = [](const char* host, std::uint16_t port) {
    return TalkSocketAddress::CreateTalkSocketAddress(host, port);
  };
  // The pointer isn't kept here, yet the resolved IP is found again later under the same name and
  // port. Literal addresses get a new object each time.
  make("kept.test", 1)->SetResolvedIP("1.0.0.9");
  EXPECT_EQ(make("kept.test", 2)->ip(), "");
  EXPECT_EQ(make("other.test", 1)->ip(), "");
  EXPECT_EQ(make("kept.test", 1)->ip(), "1.0.0.9");
  const auto literal = make("1.0.0.9", 1);
  EXPECT_NE(make("1.0.0.9", 1), literal);

  PhysicalSocketServer server;
  std::optional<bool> resolved;
  TalkSocketAddress::Resolve(literal, server, [&](bool found) { resolved = found; });
  while (!resolved) server.Wait(PhysicalSocketServer::kForever);
  EXPECT_TRUE(*resolved);
  EXPECT_EQ(literal->ip(), "1.0.0.9");
}

// Both ends count as between. Where later is smaller than earlier the count has wrapped: from 9
// over the top to 5, both ~0u and 2 lie between, but 7 doesn't.
TEST(Time, KnowsWhatLiesBetweenAlsoWhereTheCountWraps) {
  const struct {
    std::uint32_t later, middle, earlier;
    bool between;
  } cases[] = {{9, 5, 5, true}, {9, 9, 5, true},   {9, 4, 5, false}, {9, 10, 5, false},
               {5, 2, 9, true}, {5, ~0u, 9, true}, {5, 7, 9, false}};
  for (const auto& c : cases)
    EXPECT_EQ(Time::TimeIsBetween(c.later, c.middle, c.earlier), c.between) << c.middle;
}
