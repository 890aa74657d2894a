/*
 * Plays every mode of the campaign and checks its rules: which pots count, which pieces come back,
 * what is marked next and how a level is won or lost. In the tests with fourPieces, pieces are
 * dropped straight into pockets during a feeble shot, so each case knows exactly what fell where
 * and in which order. Pieces 1 and 2 are white, 3 is black and 4 is the queen. Judgement comes
 * when the striker rests, so a shot must be begun, filled and ended in that order.
 */
#include "board/Aiming.h"
#include "game/ShellGame.h"
#include "game/campaign/Levels.h"
#include "program/SimplePlayer.h"
#include "social/InvitationReceived.h"
#include "social/InvitationReceivedLayout.h"

namespace carrom {
namespace {

using namespace ::testing;
using ModesTest = Playing<ShellGame>;

// The values are the mode ids of the level file, 0 to 11, so the order must stay. The table of
// limits below is indexed by the same numbers.
enum ModeId {
  kClock,
  kShots,
  kOrder,
  kPoints,
  kPockets,
  kMoving,
  kPaired,
  kTarget,
  kOrderShots,
  kSharp,
  kSort,
  kCover
};

struct RealShots : ModesTest, WithParamInterface<int> {};

// Real physics instead of dropped pieces: the computer player plans and plays on the packaged
// level. It is disabled so that it shoots when the loop asks and not by itself. Three tries of at
// most 60 shots each allow for bad luck.
TEST_P(RealShots, WinTheFirstLevelOfEachMode) {
  const auto all = levelsOf(campaign());
  const Level first = *std::ranges::find(all, GetParam(), [](const Level& one) { return one->mode_id; });
  auto& player = Object::create("player").add<SimplePlayer>(1);
  player.setEnabled(false);
  player.board = director().carromBoardScript;
  for (int tries = 0; tries < 3 && first->starRating == 0; ++tries)
    for (begin(first); runs() && manager().numberOfShots < 60; frames(1))
      if (player.mayShoot()) player.playAtOnce(player.plan());
  EXPECT_GT(first->starRating, 0);
  EXPECT_EQ(campaign().CurrentLevel, first->levelNumber + 1);
}
INSTANTIATE_TEST_SUITE_P(Modes, RealShots, Range(0, 12));

TEST_F(ModesTest, EachIsLostByItsOwnLimitsOnly) {
  // Tells how the latest game ended, with an empty text while it still runs.
  const auto outcome = [this] {
    return runs() ? ""
           : shown("LevelResult") && hud().ReturnReasonLoose() == SinglePlayerMode::ReasonLoose::TIME_OVER
               ? "time"
               : "shots";
  };
  // Each entry joins the outcomes of two games, one that runs out of time and one that uses up its
  // single shot. "timeshots" means that both limits count, and an empty text that neither does.
  const char* lostBy[] = {"time", "timeshots", "time",      "time",      "", "shots",
                          "",     "",          "timeshots", "timeshots", "", ""};
  for (int id = 0; id < std::ssize(lostBy); ++id) {
    const Level one = fourPieces(id);
    one->NumberOfShots = 1;
    begin(one);
    spend(201);
    std::string lost = outcome();
    begin(one);
    shot({});
    EXPECT_EQ(lost + outcome(), lostBy[id]) << id;
  }
  EXPECT_EQ(progress(), "000 at 1");
}

TEST_F(ModesTest, EachShotIsJudgedByTheRulesOfTheMode) {
  const struct {
    const char* what;
    ModeId id;
    std::vector<std::vector<Fall>> shots;
    Numbers potted, pockets = {}, next = {};
  } cases[] = {
      {"the striker undoes its shot", kClock, {{{3, 4}}, {{1, 1}, {2, 2}, {kTheStriker, 3}}}, {3}},
      {"the first is marked", kOrder, {}, {}, {}, {1}},
      {"two in a row count", kOrder, {{{2, 1}, {1, 2}}}, {2, 1}, {}, {3}},
      {"an early one undoes the shot", kOrder, {{{1, 1}}, {{2, 1}, {4, 2}}}, {1}, {}, {2}},
      {"only the early one comes back", kOrderShots, {{{1, 1}, {3, 2}}}, {1}, {}, {2}},
      {"and is there after an undo", kOrderShots, {{{3, 2}}, {{3, 1}, {kTheStriker, 3}}}, {}, {}, {1}},
      {"a closed pocket", kPockets, {{{1, 2}}}, {}, {1}},
      {"the marks move on at once", kPockets, {{{1, 1}}}, {1}, {2, 3}},
      {"and begin again", kSharp, {{{1, 1}}, {{2, 3}}}, {1, 2}, {1}},
      {"only the last fall is judged", kPockets, {{{1, 4}, {2, 2}}}, {1}, {1}},
      {"a step survives an undo", kPockets, {{{1, 1}, {kTheStriker, 3}}}, {}, {2, 3}},
      {"a pot doesn't move timed marks", kMoving, {{{1, 1}}}, {1}, {1}},
      {"right piece, right pocket", kPaired, {{{1, 1}}}, {1}, {2, 3}, {2}},
      {"wrong piece", kPaired, {{{3, 1}}}, {}, {1}, {1}},
      {"wrong pocket", kTarget, {{{1, 2}}}, {}, {1}, {1}},
      {"a full pocket", kSort, {{{1, 1}, {2, 1}}}, {1}},
      {"the queen is black", kSort, {{{4, 1}}, {{4, 2}}}, {4}},
      {"an undo gives the quota back", kSort, {{{1, 1}, {kTheStriker, 3}}, {{2, 1}}}, {2}},
      {"white alone", kCover, {{{1, 1}}}, {}},
      {"white with cover", kCover, {{{1, 1}, {3, 2}}}, {1, 3}},
  };
  for (const auto& [what, id, shots, potted, pockets, next] : cases) {
    SCOPED_TRACE(what);
    begin(fourPieces(id));
    for (const auto& falls : shots) shot(falls);
    EXPECT_EQ(mode().carromenPotted, potted);
    EXPECT_EQ(markedPockets(), pockets);
    EXPECT_EQ(markedPieces(), next);
    const auto lying = mode().positionsNow();
    // A piece is either potted or on the board. If one were lost or counted twice, the sum would
    // not be 4.
    EXPECT_EQ(lying.size() + potted.size(), 4u);
    for (const auto& [number, place] : lying) {
      // Pieces are numbered from 1 and their places from 0. Those that came back must lie at their
      // start, upright and with their shadow, as if they had never fallen.
      EXPECT_LT(glm::distance(place, mode().positions[number - 1]), 0.2f) << number;
      EXPECT_GT(mode().piece(number)->up().y, 0.999f) << number;
      EXPECT_TRUE(mode().piece(number)->child("shadow")->active()) << number;
    }
  }
}

TEST_F(ModesTest, OneLineTellsWhyAPotDoesNotCountAndGoesWithTheLevel) {
  const struct {
    ModeId id;
    std::vector<Fall> shot;
    const char* told;
  } cases[] = {
      {kClock, {{1, 1}, {kTheStriker, 3}}, "You Commited foul"},
      {kClock, {{1, 1}}, ""},
      {kOrder, {{2, 1}, {4, 2}}, "Not the marked piece"},
      {kOrderShots, {{2, 1}, {3, 2}}, "Not the marked piece"},
      {kOrder, {{2, 1}}, "Not the marked piece"},
      {kPockets, {{1, 2}}, "Not a marked pocket"},
      {kSort, {{1, 1}, {2, 1}}, "That pocket is full"},
      {kCover, {{1, 1}}, "Foul - Pot cover chip"},
      {kCover, {{1, 1}, {3, 2}}, ""},
  };
  const NoticeBar& bar = *MainApplication::mApp->popUpScript->TourneyNotify;
  for (const auto& [id, falls, told] : cases) {
    SCOPED_TRACE(told);
    begin(fourPieces(id));
    // The level before may have ended with a notice, so this also checks that a new level takes it
    // away.
    EXPECT_FALSE(bar.shown());
    shot(falls);
    EXPECT_EQ(bar.shown() ? bar.label->text : "", told);
  }
  begin(fourPieces(kClock));
  shot({{kTheStriker, 3}});
  EXPECT_TRUE(bar.shown());
  // Wins while the notice is still up, as the result must not appear with it.
  win();
  EXPECT_FALSE(bar.shown());
}

TEST_F(ModesTest, APieceThatComesBackLiesOnNoOther) {
  begin(fourPieces(kPockets));
  // Piece 2 takes the home of piece 1, and piece 3 the centre. Piece 1 falls into a pocket that
  // isn't marked, so it has to come back to a free place near the centre, at least two radii from
  // piece 3.
  mode().piece(2)->setPosition(mode().positions[0] + vec3(2, 0, 0));
  mode().piece(1)->setPosition({-20, kRestHeight, 0});
  mode().piece(3)->setPosition({0, kRestHeight, 0});
  shot({{1, 4}});
  const auto lying = mode().positionsNow();
  ASSERT_EQ(lying.size(), 4u);
  EXPECT_LT(glm::length(lying.at(1)), 6);
  EXPECT_LT(glm::length(lying.at(3)), 0.5f) << "it wasn't pushed away";
  EXPECT_GE(glm::distance(lying.at(1), lying.at(3)), 2 * kPieceRadius - 0.01f);
}

TEST_F(ModesTest, TimedPocketsAreMarkedAtOnceAndJudgedWhenTheShotRests) {
  begin(fourPieces(kTarget));
  beginShot();
  let({1, 1});
  // Pocket 1 was marked when the piece fell, but the marks move on after 50 seconds, before the
  // shot rests. Judged by the new marks, the pot doesn't count.
  spend(50);
  EXPECT_THAT(markedPockets(), ElementsAre(2, 3));
  endShot();
  EXPECT_THAT(mode().carromenPotted, IsEmpty());
  spend(220);
  // 270 seconds have passed, which makes five full turns of 50. With two steps, the fifth turn is
  // on the second one, pockets 2 and 3. The clock stays at 0 after its 200 seconds and the level
  // goes on.
  EXPECT_EQ(mode().pocketcounter, 5);
  EXPECT_THAT(markedPockets(), ElementsAre(2, 3));
  EXPECT_EQ(hud().TimerrLabel->text, "0");
}

TEST_F(ModesTest, PointsWinAndSurviveAnUndo) {
  begin(fourPieces(kPoints));
  shot({{1, 1}, {3, 2}, {kTheStriker, 4}});
  // The striker brings both pieces back, so none is potted, but their 30 points stay.
  EXPECT_EQ(hud().PointLabel->text, "30 / 90");
  EXPECT_EQ(hud().PottedLabel->text, "0 / 4");
  shot({{4, 1}, {3, 2}});
  EXPECT_EQ(progress(), "3!00 at 2");
}

TEST_F(ModesTest, TheLastShotStillWinsWhenTheTimeEndsDuringIt) {
  const Level one = fourPieces(kShots);
  one->NumberOfShots = 1;
  one->gameModeName = "Hit|Run";
  begin(one);
  beginShot();
  // Uses up all the time while the striker still moves. The level must wait for the shot before it
  // decides, and so the four pieces that fall afterwards win it.
  spend(200);
  for (int piece = 1; piece <= 4; ++piece) let({piece, piece});
  endShot();
  EXPECT_EQ(progress(), "1!00 at 2");
  // The bar in the name of the mode becomes a slash in the ledger.
  EXPECT_THAT(AppSettings::Instance().SPLedgerDataToUpload(),
              MatchesRegex("sp,win,1,4,4,200[.0-9]*,200,1,1,1,Hit/Run"));
}

TEST_F(ModesTest, StarsFollowTheTimeAndNeverFall) {
  // Three stars reach up to 0.75 of the time, 45 of 60 seconds, and two up to 0.9, which is 54.
  // Both limits belong to the better rating.
  for (const auto& [seconds, stars] : {std::pair{45.f, 3}, {45.01f, 2}, {54.f, 2}, {54.01f, 1}})
    EXPECT_EQ(SinglePlayerMode::starsFor(seconds, 60), stars) << seconds;
  // The games run on the same level: 190 of 200 seconds earns one star, but the two from before
  // stay stored.
  for (const auto& [seconds, stored] : {std::pair{160, 2}, {190, 2}, {0, 3}}) {
    begin(fourPieces(kClock));
    spend(seconds);
    win();
    EXPECT_EQ(level(1)->starRating, stored) << seconds;
  }
}

TEST(FrameCountdownTest, EndsOnceAndRestartsOnlyWhenAskedOrOver) {
  FrameCountdown timer(2), none(0);
  int ends = 0;
  for (auto* one : {&timer, &none}) one->OnComplete.add([&] { ++ends; });
  timer.m_Update(1.5f);
  // Ignored, as the countdown is still running and false doesn't force a restart. The next second
  // therefore ends it at 2.5, and a countdown of 0 never ends at all.
  timer.Reset(30, false);
  for (auto* one : {&timer, &timer, &none}) one->m_Update(1);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(timer.getCurrentTime(), 2.5f);
  // Now that it is over, the same call does restart it, from 0.
  timer.Reset(30, false);
  timer.m_Update(1);
  EXPECT_EQ(timer.getCurrentTime(), 1);
}

}  // namespace
}  // namespace carrom
