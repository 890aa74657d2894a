// What the service costs as it grows: a login, the end of a match and a look at the tourneys by the number of
// accounts, which lie on the disk, and 500 tables that wait or play.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <ctime>
#include <deque>

#include "TemporaryFolder.h"
#include "server/StandardAnswers.h"
#include "support/Peer.h"

using namespace carrom;
using namespace std::chrono_literals;
using testing::Peer;

namespace {

constexpr int kTables = 500;

struct Service {
  TemporaryFolder folder;
  server::Services* services = nullptr;
  server::GameService running{0, [this](server::GameService& opened) {
                                services = &server::addStandardAnswers(
                                    opened, {.introduction = 0ms, .turn = 1h}, {folder.path});
                              }};

  // They are called by their numbers, and have the password of the first.
  explicit Service(std::int64_t accounts) {
    const Peer first(running.port(), "0");
    running.run([&] {
      services->database.run(
          "WITH RECURSIVE n(i) AS (VALUES (1) UNION ALL SELECT i + 1 FROM n WHERE i + 1 < ?) "
          "INSERT INTO accounts (address, node, salt, passwordHash, name, isOpponent, money) "
          "SELECT i || '@guests.localhost', i, salt, passwordHash, 'Somebody', 0, 1000000 + i FROM n, "
          "accounts",
          accounts);
    });
  }
  double secondsOfWork() {
    return running.run([] {
      timespec time{};
      clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
      return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
    });
  }
};

// Measures the thread of the service between its making and `report`.
struct Work {
  Service& service;
  const double before = service.secondsOfWork();

  double seconds() const { return service.secondsOfWork() - before; }
  void report(benchmark::State& state) const {
    state.counters["service ms"] = {seconds() * 1000, benchmark::Counter::kAvgIterations};
  }
};

void login(benchmark::State& state) {
  Service service(state.range());
  const Work work{service};
  for (auto _ : state) Peer(service.running.port(), "1").news();
  work.report(state);
}
BENCHMARK(login)->Arg(100)->Arg(8000)->UseRealTime()->Unit(benchmark::kMillisecond);

void endOfAMatch(benchmark::State& state) {
  Service service(state.range());
  Peer ann(service.running.port(), "1"), bob(service.running.port(), "2");
  const Work work{service};  // with the beginnings
  for (auto _ : state) {
    state.PauseTiming();
    beginMatch(ann, bob, 1);
    state.ResumeTiming();
    ann.say(ann.shot(8));
    if (ann.next("moneyleft").empty()) return state.SkipWithError("no winner");
  }
  work.report(state);
}
BENCHMARK(endOfAMatch)->Arg(100)->Arg(8000)->UseRealTime()->Unit(benchmark::kMillisecond);

// Every account has played the four events that run.
void tourneys(benchmark::State& state, const char* ns, const char* fields) {
  constexpr std::int64_t kNoon = 1'800'100'800, kYoungest = 8000448;
  Service service(state.range());
  service.running.run([&] {
    service.running.clock.set(kNoon * 1000);
    server::Database& database = service.services->database;
    database.transaction([&] {
      for (std::int64_t event = kYoungest - 3; event <= kYoungest; ++event) {
        database.run(
            "INSERT INTO plays (event, player, score, finish) "
            "SELECT ?, address, rowid * 37 % 5000 * 100, rowid FROM accounts",
            event);
        database.run("INSERT INTO bestPlays SELECT event, player, -score, finish FROM plays WHERE event = ?",
                     event);
      }
    });
  });
  Peer ann(service.running.port(), "1");
  const Work work{service};
  for (auto _ : state)
    if (ann.ask("", ns, fields).empty()) return state.SkipWithError("no answer");
  work.report(state);
}
BENCHMARK_CAPTURE(tourneys, list, "carrom:iq:cashtourney", "")
    ->Arg(100)
    ->Arg(8000)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(tourneys, leaderboard, "carrom:iq:eventleaderboard",
                  "<eventid>time_attack:8000448</eventid>")
    ->Arg(100)
    ->Arg(8000)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

// Every table has its turn running. `percent` is that of one core while they wait; the time is that of a
// round in which each player aims and shoots.
void fiveHundredTables(benchmark::State& state) {
  Service service(2 * kTables + 1);
  service.running.run(
      [&] { service.running.admits = [](auto&, auto&) { return true; }; });  // spares the hashes
  std::deque<Peer> peers;
  for (int i = 1; i <= 2 * kTables; ++i) peers.emplace_back(service.running.port(), std::to_string(i));
  for (std::size_t i = 0; i < peers.size(); i += 2)
    if (!beginMatch(peers[i], peers[i + 1], 100)) return state.SkipWithError("no match");

  for (Peer& peer : peers) peer.news();

  const Work waiting{service};
  std::this_thread::sleep_for(5s);
  state.counters["percent"] = waiting.seconds() / 5 * 100;

  const Work work{service};
  for (auto _ : state)
    for (const std::size_t seat : {0, 1}) {
      for (std::size_t i = seat; i < peers.size(); i += 2)
        peers[i].say("<message to='" + peers[i ^ 1].address + "'><aim_query/></message>" + peers[i].shot(0));
      for (Peer& peer : peers)
        if (!peer.hears("broadcast:turn")) return state.SkipWithError("no turn");
    }
  work.report(state);
}
BENCHMARK(fiveHundredTables)->Iterations(5)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace

int main(int count, char** words) {
  rlimit files{};  // both ends of a thousand connections are in this process
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
  benchmark::Initialize(&count, words);
  benchmark::RunSpecifiedBenchmarks();
}
