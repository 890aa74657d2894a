/*
 * Runs real requests against the loopback server and checks status, bytes and kind of failure. A
 * request starts as soon as get or post is called. A Fetcher awaits it in a sequence, and the
 * fixture runs frames until the reply is stored there. Cancelling is seen from the server's side:
 * the tests wait for its counters instead of guessing how long something takes.
 */
#include "engine/system/Http.h"

#include <gtest/gtest.h>

#include <chrono>
#include <future>
#include <thread>

#include "LoopbackServer.h"
#include "TemporaryFolder.h"
#include "engine/scene/Engine.h"
#include "engine/system/Storage.h"

using namespace engine;
using Failure = HttpReply::Failure;

namespace {

std::string answerTo(const std::string& request) {
  const auto is = [&](const char* line) { return request.starts_with(line); };
  if (is("GET /hello ")) return LoopbackServer::reply("200 OK", "hello");
  if (is("GET /moved ")) return LoopbackServer::reply("302 Found", "elsewhere", "Location: /hello\r\n");
  if (is("GET /to-file "))
    return LoopbackServer::reply("302 Found", "", "Location: file:///etc/hostname\r\n");
  // Promises 100 bytes, sends 9 and lets the server close the connection, so the client sees a
  // body cut short.
  if (is("GET /cut ")) return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this";
  if (is("POST /echo ")) return LoopbackServer::reply("200 OK", request.substr(request.find("\r\n\r\n") + 4));
  // An empty request comes from a client that hung up before it sent anything. An empty answer
  // makes the server wait for the client to leave.
  if (is("GET /silent ") || request.empty()) return "";
  return LoopbackServer::reply("404 Not Found", "no");
}

struct Fetcher : Component {
  // Stays empty until the reply has arrived, which is how wait() knows that the sequence is
  // through.
  std::optional<HttpReply> reply;
  Sequence fetch(HttpCall call) {
    HttpReply arrived = co_await std::move(call);
    reply = std::move(arrived);
  }
  // Here the sequence makes the call itself, so the request belongs to it and ends with it.
  Sequence fetchNow(std::string url) { reply = co_await get(std::move(url)); }
};

class HttpTest : public testing::Test {
 protected:
  HttpReply fetch(HttpCall call) {
    Fetcher& fetcher = Object::create("fetcher").add<Fetcher>();
    fetcher.start(fetcher.fetch(std::move(call)));
    return wait(fetcher);
  }
  // The sequence goes on within the engine's frames, so sleeping alone would never bring the
  // reply. The short sleep leaves time to the network.
  HttpReply wait(Fetcher& fetcher) {
    while (!fetcher.reply) {
      engine.frame(0.01f);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return *fetcher.reply;
  }
  Engine engine;
  LoopbackServer server{answerTo};
};

}  // namespace

TEST_F(HttpTest, TellsWhatBecameOfARequest) {
  HttpOptions impatient;
  impatient.patience = 1;
  HttpOptions small;
  // One byte less than "hello" has.
  small.largest = 4;
  // The length is given because the text would otherwise end at its zero byte. The & and = show
  // that a body is sent as it is.
  const std::string binary("a\0b&=\xff", 6);
  struct {
    const char* name;
    HttpCall call;
    Failure failure;
    int status;
    std::string bytes;
  } cases[] = {
      {"an answer", get(server / "hello"), Failure::kNone, 200, "hello"},
      {"an answer elsewhere", get(server / "moved"), Failure::kNone, 200, "hello"},
      {"bytes posted", post(server / "echo", binary), Failure::kNone, 200, binary},
      {"nothing there", get(server / "missing"), Failure::kNone, 404, "no"},
      {"too much", get(server / "hello", small), Failure::kTooLarge, 200, ""},
      {"cut short", get(server / "cut"), Failure::kBroken, 200, ""},
      {"no answer", get(server / "silent", impatient), Failure::kTimeout, 0, ""},
      {"a server that leads to a file", get(server / "to-file"), Failure::kAddress, 302, ""},
      {"a file", get("file:///etc/hostname"), Failure::kAddress, 0, ""},
      {"another protocol", get("ftp://127.0.0.1/"), Failure::kAddress, 0, ""},
      {"nobody listens", get("http://127.0.0.1:1/"), Failure::kUnreachable, 0, ""},
      {"no address", get(""), Failure::kAddress, 0, ""},
  };
  for (auto& row : cases) {
    const HttpReply reply = fetch(std::move(row.call));
    EXPECT_EQ(reply.failure, row.failure) << row.name << ": " << reply.error;
    EXPECT_EQ(reply.status, row.status) << row.name;
    EXPECT_EQ(reply.bytes, row.bytes) << row.name;
    // A 404 is a complete answer and no failure, yet it is not ok.
    EXPECT_EQ(reply.ok(), row.status == 200 && row.failure == Failure::kNone) << row.name;
  }
}

TEST_F(HttpTest, ReadsFilesOnlyWhereThatIsAllowed) {
  const TemporaryFolder folder;
  // The path goes into the address unescaped. Turning %20 into a space would look for another
  // file.
  replaceFile(folder / "a b%20.png", "picture");
  HttpOptions cache;
  cache.localFiles = true;
  EXPECT_EQ(fetch(get("file://" + (folder / "a b%20.png").string(), cache)).bytes, "picture");
  EXPECT_FALSE(fetch(get("file://" + (folder / "none").string(), cache)).ok());
}

TEST_F(HttpTest, ASequenceThatEndsCancelsItsRequest) {
  Fetcher& fetcher = Object::create("leaving").add<Fetcher>();
  // The object may be destroyed only after the server has the request, or there might be no
  // connection whose end could be counted.
  fetcher.start(fetcher.fetchNow(server / "silent"));
  while (server.unanswered == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  fetcher.object().destroy();
  while (server.hangUps == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));

  HttpCall call = get(server / "silent");
  call.cancel();
  // Awaiting a call that is already cancelled still gives a reply, so the sequence doesn't hang.
  EXPECT_EQ(fetch(std::move(call)).failure, Failure::kCancelled);
}

TEST_F(HttpTest, TellsOfItsEndAndItsBytesUnlessItWasCancelled) {
  std::promise<std::string> told;  // a second value would throw
  auto bytes = told.get_future();
  HttpOptions options;
  options.completed = [&](const HttpReply& reply) { told.set_value(reply.bytes); };
  HttpCall cancelled = get(server / "silent", options);
  while (server.unanswered == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_EQ(cancelled.received(), 0u);
  // Had this call reported its end too, the promise would be set twice.
  cancelled.cancel();

  const HttpCall call = post(server / "echo", "seven b", options);
  // Waits without running a frame, so the completion must not depend on the engine's frames.
  EXPECT_EQ(bytes.get(), "seven b");
  EXPECT_EQ(call.received(), 7u);
}
