/*
 * Starts two whole game programs that play each other through a service inside the test, and
 * checks that both tell the same story. The programs write lines of text, which the helpers turn
 * into boards by turn and into match results. The service counts the shots that reach it and
 * raises an event for each, so a test can cut a connection at an exact shot. Handlers are added
 * and the delay is set inside the service's run.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <csignal>

#include "Programs.h"
#include "TemporaryFolder.h"
#include "server/StandardAnswers.h"

using namespace carrom;
using namespace carrom::testing;
using namespace std::chrono_literals;

namespace {

// Two games without windows, each with its profile and a simple player, at a service of the test's own.
class WholeMatchTest : public ::testing::Test {
 protected:
  WholeMatchTest() {
    service.run([this] {
      server::addStandardAnswers(service, {.introduction = 300ms, .turn = 300s});
      service.received.add([this](const Jid& player, const XmlElement& stanza) {
        const auto* query = stanza.FirstElement();
        // The count goes up before the event is raised, so the first shot has number 1. A stanza
        // without a child is passed over.
        if (query && query->Name().Namespace() == "carrom:iq:sendshot") shot(player, ++shots);
      });
    });
  }

  std::unique_ptr<Program> play(const std::string& name, const std::string& rules, int matches) {
    // The number keeps the text files apart while the profile depends on the name alone: a second
    // "bob" goes on with the first one's profile but writes to bob3.txt, not bob2.txt.
    return std::make_unique<Program>(
        std::vector<std::string>{"carrom", "--no-window", "--profile", folder / name, "--service",
                                 std::to_string(service.port()), "--speed", "20", "--play", rules, "--stake",
                                 "500", "--matches", std::to_string(matches)},
        folder / (name + std::to_string(++started) + ".txt"));
  }

  // The boards that were seen as turns began, by "match 1 turn 2".
  using Boards = std::map<std::string, std::vector<std::string>>;
  static Boards boardsOf(std::initializer_list<const Program*> games) {
    Boards boards;
    for (const Program* game : games)
      for (const std::string& line : game->lines())
        if (const auto parts = split(line, ':'); line.starts_with("match ") && parts.size() == 2)
          boards[parts[0]].push_back(parts[1]);
    return boards;
  }
  static void expectSame(const Boards& boards) {
    // A turn has an entry here only if some board was seen, so front() exists. A turn told by a
    // single game passes, having nothing to differ from.
    for (const auto& [turn, seen] : boards) EXPECT_THAT(seen, ::testing::Each(seen.front())) << turn;
  }

  struct Result {
    bool won;
    std::string winner;
    std::int64_t chips;
  };
  static std::vector<Result> resultsOf(const Program& game) {
    std::vector<Result> results;
    for (const std::string& line : game.lines())
      if (const auto words = split(line, ' '); words.size() == 7 && words[3] == "winner")
        results.push_back({words[2] == "won,", words[4], toLong(words[6])});
    return results;
  }

  TemporaryFolder folder;
  int started = 0;
  std::atomic<int> shots = 0;
  Event<const Jid&, int> shot;  // on the service's thread: by whom, and its number
  // Declared last, so it is destroyed first, while the counter and the event that its handler uses
  // still exist.
  server::GameService service;
};

}  // namespace

TEST_F(WholeMatchTest, TwoGamesPlayAMatchAndARematchAndAgreeOnEverything) {
  const auto ann = play("ann", "potthequeen", 2), bob = play("bob", "potthequeen", 2);
  ASSERT_EQ(ann->end(), 0) << ann->said();
  ASSERT_EQ(bob->end(), 0) << bob->said();

  const auto hers = resultsOf(*ann), his = resultsOf(*bob);
  ASSERT_EQ(hers.size(), 2u) << ann->said();
  ASSERT_EQ(his.size(), 2u) << bob->said();
  // Both begin with 10000 and the stake only changes hands: if she wins the first match she has
  // 10500 and he 20000 - 10500 = 9500.
  std::int64_t herChips = 10000;
  for (std::size_t i = 0; i < 2; ++i) {
    herChips += hers[i].won ? 500 : -500;
    EXPECT_NE(hers[i].won, his[i].won);
    EXPECT_EQ(hers[i].winner, his[i].winner);
    EXPECT_EQ(hers[i].chips, herChips);
    EXPECT_EQ(his[i].chips, 20000 - herChips);
  }
  const Boards boards = boardsOf({ann.get(), bob.get()});
  // Without a look at these turns, two games that told no boards at all would pass the comparison.
  EXPECT_TRUE(boards.contains("match 1 turn 2") && boards.contains("match 2 turn 2"));
  expectSame(boards);
}

TEST_F(WholeMatchTest, AMatchGoesOnAfterLostConnectionsAndAGameThatWasKilled) {
  service.run([this] {
    // This runs on the service's thread, so it may cut connections directly, without another run.
    shot.add([this](const Jid& shooter, int number) {
      if (number == 2) service.cut(shooter);  // who never hears that the shot has counted
      if (number == 4) service.cut();
    });
  });
  const auto ann = play("ann", "blackandwhite", 1), bob = play("bob", "blackandwhite", 1);
  const auto reach = [&](const Program& game, int turn) {
    return comesAbout([&] {
      const Boards boards = boardsOf({&game});
      // The key "match 1 turn 6" ends in the turn's number. The match is ignored, which is enough
      // where a single match is played.
      return std::any_of(boards.begin(), boards.end(),
                         [&](auto& row) { return toInt(split(row.first, ' ').back()) >= turn; });
    });
  };
  ASSERT_TRUE(reach(*bob, 6)) << bob->said();
  bob->signal(SIGKILL);
  // The killed program is waited for before another one opens the same profile.
  bob->end();
  service.run([this] { service.delay = 100ms; });  // the old table is told of late
  const auto again = play("bob", "blackandwhite", 1);
  ASSERT_TRUE(reach(*again, 6)) << again->said() << ann->said();
  service.run([this] { service.delay = 0ms; });
  // Turns are measured by the shots counted so far: after 10 shots, turn 13 must come. So play has
  // to go on after the return, and boards told earlier can't satisfy the wait.
  const int later = shots + 3;
  ASSERT_TRUE(reach(*again, later)) << again->said();
  ASSERT_TRUE(reach(*ann, later)) << ann->said();
  // The killed game's lines are compared too, so a turn it shares with its successor must show the
  // same board.
  expectSame(boardsOf({ann.get(), bob.get(), again.get()}));
}
