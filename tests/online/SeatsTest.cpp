/*
 * Plays out challenges, turns, shots and levels against a GameService that runs inside the test,
 * with Peers that send it requests as text and read what it sends back. Time passes by advancing
 * the service's clock, so a turn of 300s costs no waiting. Whatever touches the service itself,
 * such as cutting a connection or changing an account, goes through service.run. The last test
 * needs no service and asks Opponents directly.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Programs.h"
#include "TemporaryFolder.h"
#include "rules/Judge.h"
#include "server/StandardAnswers.h"
#include "support/Peer.h"

using namespace carrom;
using namespace carrom::server;
using namespace std::chrono_literals;
using carrom::testing::beginMatch;
using carrom::testing::Peer;
using ::testing::HasSubstr;
using ::testing::Not;

namespace {

const std::string kService = "game.localhost";

// Ann and Bob are there, and sit nowhere.
struct SeatsTest : ::testing::Test {
  explicit SeatsTest(std::chrono::milliseconds untilTheFirstTurn = 1ms) : introduction(untilTheFirstTurn) {}

  // Has to stand before service, whose setup reads it while the members are still being built.
  // services stands there too: set to null after that setup, it would lose its pointer.
  const std::chrono::milliseconds introduction;
  Services* services = nullptr;
  GameService service{0, [this](GameService& opened) {
                        services = &addStandardAnswers(opened, {.introduction = introduction, .turn = 300s});
                      }};
  // Built after the service, because they need the port that it got in place of 0, and destroyed
  // before it.
  Peer ann{service.port(), "ann"}, bob{service.port(), "bob"};

  void pass(std::chrono::milliseconds time) {
    service.run([&] { service.clock.advance(time); });
  }
  static std::string challenge(Peer& host, const Peer& guest) {  // gives the table
    return split(host.ask(kService, "carrom:iq:createtable", "<friend>" + guest.address + "</friend>"), '"')
        .at(1);
  }
  static std::string answer(Peer& guest, const std::string& table, const std::string& word) {
    return guest.ask(table, "carrom:iq:invitereply", "<" + word + "/>");
  }
  static std::string tableOf(Peer& player) { return player.ask(kService, "game:iq:activetable"); }

  // A board of which each piece lies at one place.
  static std::string board(char place) {
    // Six bytes for a piece: its number, 1, and then 0 and the place, twice. Piece 2 at place 7 is
    // 2, 1, 0, 7, 0, 7, so boards of different places differ and a test can tell which one was
    // kept.
    std::string bytes;
    for (char piece = 1; piece <= kStriker; ++piece) bytes += {piece, 1, 0, place, 0, place};
    return toBase64(bytes);
  }
  // Looks at what passed between the score and the player named after it. If
  // <foultext>abc</foultext> comes first there, the second part is "<foultext" and the third
  // "abc</foultext", which gives abc. If something else comes first, the text is empty.
  static std::string textOfShot(Peer& player) {
    player.hears("broadcast:score"), player.hears("<player>");
    const auto parts = split(player.passed, '>');
    return parts.at(1) == "<foultext" ? parts.at(2).substr(0, parts.at(2).find('<')) : "";
  }
  // {1, 19} puts two pottedcarromen behind the state, and {} gives a shot that pots nothing, by
  // which the tests hand the turn to the other player.
  static std::string potting(const std::vector<int>& pieces, const std::string& more = "") {
    std::string fields = "<carromenstate>NO_STATE</carromenstate>" + more;
    for (const int piece : pieces) fields += "<pottedcarromen>" + std::to_string(piece) + "</pottedcarromen>";
    return fields;
  }
};

// All answers come before the first turn.
struct MeetingTest : SeatsTest {
  MeetingTest() : SeatsTest(100s) {}
};

}  // namespace

// Bob's return is handled before Ann's shot, but within the same run. What he then reads must
// already be the board after the shot, at move 2, or he would go on from a board that is out of
// date.
TEST_F(SeatsTest, WhoComesBackDuringAShotGetsTheBoardThatItHasLeft) {
  ASSERT_TRUE(beginMatch(ann, bob, 100));
  service.run([&] { service.cut(Jid(bob.address)); });
  Peer back(service.port(), "bob");
  back.news();
  service.run([&] {  // both requests are there at once
    const auto ask = [&](const Peer& player, const std::string& ns, const std::string& fields) {
      const auto iq = XmlElement::ForStr("<iq xmlns='jabber:client'><query xmlns='" + ns + "'>" + fields +
                                         "</query></iq>");
      const Jid from(player.address + "/Carrom"), to(ann.table);
      Jid sender = to;
      // Calls the answer for the namespace directly instead of sending the request, since two
      // requests over two connections could arrive in either order and with other work in between.
      service.answers.at(ns)({from, to, *iq, *iq->FirstElement(), sender});
    };
    ask(back, "game:iq:joinactivetable", "<choice>yes</choice>");
    ask(ann, "carrom:iq:sendshot", potting({}, "<activecarromen>" + board(7) + "</activecarromen>"));
  });
  ASSERT_TRUE(back.hears("carrom:iq:tableinfo"));
  EXPECT_EQ(back.next("movcount"), "2");
  EXPECT_EQ(back.next("state"), board(7));
}

// The challenge alone gives Ann a table. Bob's refusal has to take it from her again, with one
// message and no "kill" after it.
TEST_F(SeatsTest, ARefusedChallengeLeavesNoSeatAndIsToldOnce) {
  const std::string table = challenge(ann, bob);
  EXPECT_THAT(tableOf(ann), HasSubstr(table));
  answer(bob, table, "deny");
  EXPECT_EQ(ann.next("msg"), "bob can't play now.");
  EXPECT_THAT(ann.news(), Not(HasSubstr("kill")));
  EXPECT_THAT(tableOf(ann), Not(HasSubstr(table)));
}

// Ann's acceptance settles that they meet at his table. Bob's acceptance of hers comes too late to
// choose a table but still gets no error, as he wanted the same meeting. Once the match has begun,
// the same answer is refused.
TEST_F(MeetingTest, TwoWhoChallengeEachOtherAndAcceptAtOnceMeet) {
  const std::string hers = challenge(ann, bob), his = challenge(bob, ann);
  EXPECT_THAT(answer(ann, his, "accept"), Not(HasSubstr("error")));
  EXPECT_THAT(answer(bob, hers, "accept"), Not(HasSubstr("error")));
  pass(introduction);
  for (Peer* player : {&ann, &bob}) {
    EXPECT_TRUE(player->hears("broadcast:turn"));
    EXPECT_THAT(tableOf(*player), HasSubstr(his));
  }
  EXPECT_THAT(answer(bob, hers, "accept"), HasSubstr("no longer open")) << "in a match it is news";
}

// Ann asks Bob, Bob asks Cy and Cy asks Ann. When Ann accepts Cy, her own challenge lapses, so
// Bob's answer to it is refused. Cy's answer to Bob gets no error, but Cy stays with Ann, and Bob
// is told that nothing comes of it.
TEST_F(MeetingTest, OfThreeWhoChallengeEachOtherInARingTwoMeet) {
  Peer cy(service.port(), "cy");
  const std::string hers = challenge(ann, bob), his = challenge(bob, cy), third = challenge(cy, ann);
  answer(ann, third, "accept");
  EXPECT_THAT(answer(bob, hers, "accept"), HasSubstr("no longer open"));  // so his game leaves his table
  EXPECT_THAT(answer(cy, his, "accept"), Not(HasSubstr("error")));
  EXPECT_EQ(bob.next("msg"), "cy can't play now.");
  for (Peer* player : {&ann, &cy}) EXPECT_THAT(tableOf(*player), HasSubstr(third));
}

// A turn lasts 300s for a player who is connected, but is expected to end after 30s for one who is
// not. Being back in time lifts the shorter limit, as the 20s and 11s around Bob's return show.
TEST_F(SeatsTest, ATurnWithoutAConnectionEndsSoonerIfSomebodyWaits) {
  ASSERT_TRUE(beginMatch(ann, bob, 100));
  const auto turnEnds = [&](Peer& witness) {
    return witness.news().find("broadcast:turn") != std::string::npos;
  };
  pass(31s);
  EXPECT_FALSE(turnEnds(bob)) << "she is there";

  ann.say(Peer::iq(ann.table, "carrom:iq:sendshot", potting({})));
  ASSERT_TRUE(ann.hears("broadcast:turn"));
  service.run([&] { service.cut(Jid(bob.address)); });
  pass(20s);
  {
    // Lives only to the end of this block, so Bob is without a connection again while the 300s
    // pass.
    Peer back(service.port(), "bob");
    pass(11s);
    EXPECT_FALSE(turnEnds(ann)) << "he has come back";
  }
  pass(300s);
  ASSERT_TRUE(turnEnds(ann));
  ann.say(Peer::iq(ann.table, "carrom:iq:sendshot", potting({})));
  ASSERT_TRUE(ann.hears("broadcast:turn"));
  // Bob has been away since before this turn began, so the 30s count from its start: 29s are not
  // enough, and one more is.
  pass(29s);
  EXPECT_FALSE(turnEnds(ann));
  pass(1s);
  EXPECT_TRUE(turnEnds(ann));
}

// Ann goes 29s into her turn and is back 4s later. That makes 33s of turn but only 4s of absence,
// so the turn must still be hers, even 10s after her return.
TEST_F(SeatsTest, WhoLosesTheConnectionForAMomentKeepsTheTurn) {
  ASSERT_TRUE(beginMatch(ann, bob, 100));
  pass(29s);
  service.run([&] { service.cut(Jid(ann.address)); });
  pass(4s);
  Peer back(service.port(), "ann");
  pass(10s);
  EXPECT_THAT(back.ask(ann.table, "carrom:iq:sendshot", potting({})), Not(HasSubstr("error")));
}

// After 30s Ann's turn goes to Bob, who leaves board(7). She comes back with a shot made on
// board(3), which would undo his if it counted. Only after joining again, and so getting board(7),
// may she shoot.
TEST_F(SeatsTest, AShotOnABoardFromBeforeAMissedTurnDoesNotCount) {
  ASSERT_TRUE(beginMatch(ann, bob, 100));
  service.run([&] { service.cut(Jid(ann.address)); });
  pass(30s);
  ASSERT_TRUE(bob.hears("broadcast:turn"));
  bob.ask(ann.table, "carrom:iq:sendshot", potting({}, "<activecarromen>" + board(7) + "</activecarromen>"));
  Peer back(service.port(), "ann");
  const std::string old = potting({}, "<activecarromen>" + board(3) + "</activecarromen>");
  EXPECT_THAT(back.ask(ann.table, "carrom:iq:sendshot", old), HasSubstr("missed a turn"));
  back.ask(ann.table, "game:iq:joinactivetable", "<choice>yes</choice>");
  EXPECT_EQ(back.next("state"), board(7));
  EXPECT_THAT(back.ask(ann.table, "carrom:iq:sendshot", potting({})), Not(HasSubstr("error")));
}

// For each shot, own is the text that Ann must read and others the one for Bob. Under
// blackandwhite the Queen, 19, comes too early with piece 1 alone but is accepted along with 1 to
// 8. The empty shot after that fails to cover it.
TEST_F(SeatsTest, EachPlayerReadsOfAShotWhatConcernsThem) {
  struct Shot {
    std::vector<int> potted;
    bool isFoul;
    const char *own, *others;
  };
  const struct {
    const char* rules;
    std::vector<Shot> shots;  // by Ann; Bob pots nothing in between
  } matches[] = {
      {"blackandwhite",
       {{{}, true, "You Commited foul", "ann committed a foul"},
        {{1, 19}, false, "Foul - You cannot pot the Queen right now.", "ann potted the Queen too early"},
        {{1, 2, 3, 4, 5, 6, 7, 8, 19}, false, "%d", ""},
        {{}, false, "Foul - Pot cover chip", "ann didn't cover the Queen"}}},
      {"freestyle", {{{1}, false, "", ""}, {{19}, false, kCoverQueen, ""}, {{2}, false, "", ""}}},
      {"potthequeen", {{{19}, false, kCoverQueen, ""}}},
  };
  for (const auto& [rules, shots] : matches) {
    SCOPED_TRACE(rules);
    const std::string wanted = "<bet_amt>100</bet_amt><gametype>" + std::string(rules) + "</gametype>";
    const std::string seated = ann.ask(kService, "carrom:iq:jointable", wanted);
    bob.ask(kService, "carrom:iq:jointable", wanted);
    const std::string table = split(seated, '"').at(1);
    for (const Shot& shot : shots) {
      // Lets Bob use up his turns until it is Ann's. His shot pots nothing, and reading its text
      // here keeps it from being taken for the answer to Ann's next shot.
      for (std::string player; player != "ann@guests.localhost/Carrom";) {
        ASSERT_TRUE(ann.hears("broadcast:turn"));
        if ((player = ann.next("player")) != "bob@guests.localhost/Carrom") continue;
        bob.say(Peer::iq(table, "carrom:iq:sendshot", potting({})));
        textOfShot(bob);
      }
      ann.say(Peer::iq(table, "carrom:iq:sendshot",
                       potting(shot.potted, shot.isFoul ? "<isfoul>true</isfoul>" : "")));
      EXPECT_EQ(textOfShot(ann), shot.own);
      EXPECT_EQ(textOfShot(bob), shot.others);
    }
    // Frees both for the next rules, as each round seats them anew at a table of its own.
    ann.ask(table, "carrom:iq:leavetable");
  }
}

// One point short of a level, Ann passes it by winning. The news waits until she leaves the table,
// and leaving a second one must not bring it again.
TEST_F(SeatsTest, ANewLevelIsToldOnceAndNotAtTheTable) {
  const auto isTold = [&] { return ann.news().find("levelbonus") != std::string::npos; };
  service.run([&] {
    services->accounts.change(Jid(ann.address), [](Account& account) { account.xp = Account::kLevelXp - 1; });
  });
  ASSERT_TRUE(beginMatch(ann, bob, 100));
  ann.say(ann.shot(8));
  ASSERT_TRUE(ann.hears("broadcast:winner"));
  EXPECT_FALSE(isTold());
  ann.say(Peer::iq(ann.table, "carrom:iq:leavetable"));
  EXPECT_TRUE(isTold());
  ann.join(100);
  ann.say(Peer::iq(ann.table, "carrom:iq:leavetable"));
  EXPECT_FALSE(isTold());
}

// The first start finds a new account and has nothing to tell. The points set during it are news
// at the second start. Setting the same points again adds no level, so the third is silent. The
// shared folder carries the account from one start to the next.
TEST(Levels, ANewOneIsToldOnceAlsoByTheNextStartOfTheService) {
  const TemporaryFolder folder;
  for (const bool isNew : {false, true, false}) {
    Services* services = nullptr;
    GameService service{
        0, [&](GameService& opened) { services = &addStandardAnswers(opened, {}, {.folder = folder.path}); }};
    Peer ann(service.port(), "ann");
    EXPECT_EQ(ann.news().find("levelbonus") != std::string::npos, isNew);
    service.run([&] {
      services->accounts.change(Jid(ann.address), [](Account& account) { account.xp = Account::kLevelXp; });
    });
  }
}

// The opponent's program only sleeps, so the test sees it by its folder alone. Nothing may come
// after 10s, as Bob is there and could join, but something must after 24s. When Bob does join, he
// gets the seat at Ann's table.
TEST(Opponents, ComeLaterWhileAnotherPersonCouldJoinAndGoWhenOneDoes) {
  const TemporaryFolder folder;
  GameService service{0, [&](GameService& opened) {
                        addStandardAnswers(opened, {.introduction = 1ms, .turn = 300s},
                                           {folder.path, {"/bin/sh", "-c", "exec sleep 300"}});
                      }};
  Peer ann(service.port(), "ann"), bob(service.port(), "bob");
  const auto comeAfter = [&](std::chrono::milliseconds time) {
    service.run([&] { service.clock.advance(time); });
    return std::filesystem::exists(folder / "opponents");
  };
  ann.join(100);
  EXPECT_FALSE(comeAfter(10s));
  EXPECT_TRUE(comeAfter(14s));
  EXPECT_EQ(bob.join(100), ann.table);
  EXPECT_TRUE(ann.hears("broadcast:turn"));
}

// Echo writes the words it is started with to output.txt, where the slip can be read. The slips
// fall by 0.375 a level: 2.5 at level 1, 2.125 at 2 and 1 at 5, and they stay at 1 from there on.
// All seven opponents are held in a list, and the eighth call must give none.
TEST(Opponents, AimAsWellAsTheirOpponentsLevelAsksForAndHaveAnotherFace) {
  const TemporaryFolder folder;
  Opponents opponents({"/bin/echo"}, folder.path, 1);
  Account ann;
  ann.avatar = "3";
  std::vector<std::shared_ptr<Opponent>> all;
  for (const auto& [level, slip] :
       {std::pair{1, "2.5"}, {2, "2.125"}, {5, "1"}, {50, "1"}, {1, "2.5"}, {1, "2.5"}, {1, "2.5"}}) {
    ann.xp = (level - 1) * Account::kLevelXp;
    all.push_back(opponents.bring(ruleSets[0], ann));
    ASSERT_TRUE(all.back());
    EXPECT_NE(all.back()->name, "Robin") << "whose face is the third";
    // Only once echo has ended is its output sure to be whole. The line end after the number below
    // keeps "1" from matching a longer number such as 1.5.
    carrom::testing::comesAbout([&] { return all.back()->process.exitCode().has_value(); });
    EXPECT_THAT(engine::readFile(folder / all.back()->name / "output.txt").value(),
                HasSubstr("--slip " + std::string(slip) + "\n"));
  }
  EXPECT_FALSE(opponents.bring(ruleSets[0], ann));
}
