/*
 * Plays a whole match between two clients over one GameService: both join a public table, take
 * turns, settle the stakes, ask for a rematch and end that by leaving. Each step waits until a
 * guest has heard its effect, because the next request depends on the state the service has
 * reached by then.
 */
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "engine/system/Storage.h"
#include "server/StandardAnswers.h"
#include "support/Guest.h"

using namespace carrom;
using namespace carrom::testing;
using server::GameService;

// Two guests find each other at the service and play a match to its end, then ask for another.
TEST(Match, IsPlayedOverTheService) {
  TemporaryFolder folder;
  engine::setDataDirectory(folder.path);
  GameService service;
  service.run([&] { server::addStandardAnswers(service, {.introduction = std::chrono::milliseconds(1)}); });
  Guest ann(service.port(), "ann"), bob(service.port(), "bob");
  for (Guest* guest : {&ann, &bob}) {
    guest->jabber.DoLogin();
    ASSERT_TRUE(guest->hears("in"));
  }
  const Jid table("table1@game.localhost");
  ann.jabber.JoinPublicTable(100, "", "android", true, "freestyle");
  ASSERT_TRUE(ann.hears("joined 'table1@game.localhost'"));
  ASSERT_TRUE(ann.hears("table 0 with 1"));
  bob.jabber.JoinPublicTable(100, "", "android", true, "freestyle");
  ASSERT_TRUE(bob.hears("table 1 with 2"));  // both are introduced
  ASSERT_TRUE(bob.hears("turn 1 of ann"));
  ASSERT_TRUE(ann.hears("turn 1 of ann"));

  // It is ann's turn, so this shot is refused and leaves the turn with her.
  bob.shoot(table, {1});
  EXPECT_TRUE(bob.hears("refused 'It is not your turn.' no"));
  ann.jabber.aimStriker(Jid("bob@guests.localhost/Carrom"), table, {{1}, {2}, {3}});
  EXPECT_TRUE(bob.hears("aim by ann"));
  ann.shoot(table, {});
  EXPECT_TRUE(bob.hears("shot 'table1@game.localhost'  [] POTTED_STATE 0 0"));
  EXPECT_TRUE(ann.hears("score 0:0"));
  ASSERT_TRUE(bob.hears("turn 2 of bob"));
  bob.shoot(table, {1, 2, 3, 4, 5, 6, 7, 8});
  EXPECT_TRUE(ann.hears("score 0:160"));
  // Each guest stakes 100 of 10000 and the winner takes 200: 9900 for ann, 10100 for bob.
  EXPECT_TRUE(ann.hears("winner bob 9900"));
  EXPECT_TRUE(bob.hears("winner bob 10100"));
  EXPECT_TRUE(bob.hears("owns 10100"));

  ann.jabber.PlayAgain(table);
  ASSERT_TRUE(bob.hears("again table1@game.localhost 'ann@guests.localhost/Carrom'"));
  bob.jabber.PlayAgain(table);
  // The first match already left one such entry, so the rematch shows only in a second.
  const auto again = [](const auto& all) { return std::count(all.begin(), all.end(), "turn 1 of ann") == 2; };
  EXPECT_TRUE(again(bob.told.waitFor(again)));

  ann.jabber.LeaveCarromTable(table.Str());
  EXPECT_TRUE(ann.hears("left 'table1@game.localhost'"));
  // Leaving forfeits the second stake: 10100 - 100 + 200 = 10200.
  EXPECT_TRUE(bob.hears("winner bob 10200"));
}
