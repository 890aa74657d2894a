/*
 * Checks the points, layouts, clocks, fouls and deliveries of a tourney play against a test
 * service. Two tests take the point calculator and the layout parser by themselves; the others
 * start a play with begin(), act through helpers such as sink(), miss() and pass(), and compare
 * the board, the HUD and the requests that the service received. Trouble comes from replacing
 * entries of service.answers inside service.run(), from cutting the connection or from silencing
 * the service. Since a replaced entry serves the later steps too, the order of trouble, shot and
 * login matters within a test.
 */
#include <set>

#include "board/Pieces.h"
#include "campaign/levels/Progress.h"
#include "campaign/modes/WInLooseScreenSinglePlayer.h"
#include "engine/system/Sound.h"
#include "game/tourney/TourneyGame.h"
#include "records/TourneyErrors.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "server/economy/TourneyEvent.h"
#include "social/InvitationReceived.h"
#include "social/InvitationReceivedLayout.h"
#include "tourney/TourneyParts.h"

namespace carrom {
namespace {

using ::testing::HasSubstr;

// The shots share one running score, so equal letters can earn different amounts: "pb" brings 10
// as the eighth shot, 110 as the twelfth and 60 as the fifteenth. Adding, removing or moving a row
// therefore changes what later rows must expect.
TEST(TourneyPoints, FollowWhatEachShotDid) {
  // w, b, q: a pot; e, p: the striker leaves an edge or a piece; f: a foul; n: a new play.
  const struct {
    // The order of letters counts. "pew" earns 20, just as "pw" does, so an edge that is reached
    // after a piece adds nothing, while "eb" right after the reset in the last row earns 20
    // against the 10 of a plain "pb".
    const char* shot;
    int points;
  } shots[] = {{"pwb", 40}, {"eb", 70}, {"pw", 20}, {"pww", 150}, {"pew", 20},      {"", 0},
               {"pwwf", 0}, {"pb", 10}, {"e", 0},   {"pb", 10},   {"pbbbbbb", 120}, {"pb", 110},
               {"pq", 50},  {"", 0},    {"pb", 60}, {"pb", 60},   {"pneb", 20}};
  Engine engine;
  CashTourneyPointCalculator& score = *CashTourneyPointCalculator::Instance();
  for (int number = 1; const auto& [shot, earned] : shots) {
    for (const char event : std::string_view(shot)) {
      if (event == 'e') score.CollideWithBoundary();
      if (event == 'p') score.CollideWithCarromen();
      if (event == 'f') score.ResetOnFoul();
      // The reset comes before the total is read below, so the last row measures from the cleared
      // score: its 20 points are then the whole total.
      if (event == 'n') score.resetTotalScore();
      if (event == 'w' || event == 'b' || event == 'q')
        score.CarromenPotted(event == 'w' ? tags::kWhite : event == 'b' ? tags::kBlack : tags::kQueen);
    }
    // Taken after the events and before ShotComplete(), because the points are expected to arrive
    // with the completion of the shot and not with each pot.
    const int before = score.getTotalScore();
    score.ShotComplete();
    EXPECT_EQ(score.getTotalScore() - before, earned) << "shot " << number;
    ++number;
  }
  // A pot after the end must add nothing: the total stays at the 20 that the last row left.
  score.gameover = true;
  score.CarromenPotted(tags::kWhite);
  score.ShotComplete();
  EXPECT_EQ(score.getTotalScore(), 20);
}

// Five entries go in and one comes out, so an unusable entry is dropped by itself without spoiling
// the rest. The list is also bounded: with 120 more entries, which all name the same spot, 99
// remain. Equal places are thus no reason to drop a piece.
TEST(TourneyLayout, HasOnlyPiecesThatCanBeLaid) {
  Tourney event;
  event.carromen_Data = "Red^1^2|White^38^0|Black^36^-36|Queen^0^0|White^1";
  EXPECT_EQ(layoutOf(event).size(), 1u);
  EXPECT_FALSE(isPlayable(event));  // without time
  // Shot mode needs no time limit, so changing the mode is enough to make the same event playable.
  event.modeType = SHOT_MODE;
  EXPECT_TRUE(isPlayable(event));
  for (int i = 0; i < 120; ++i) event.carromen_Data += "|Black^5^5";
  EXPECT_EQ(layoutOf(event).size(), 99u);
}

// Adds what these tests need beyond the common tourney fixture: reading the alarm and the final
// score, sliding the striker by touch, and losing answers or connections on purpose.
class TourneyPlay : public TourneyGame {
 protected:
  static constexpr const char* kOnePiece = "White^24^24";

  static bool alarm() { return hud().BaseImage->get<SoundSource>()->running(); }
  static std::string shownScore() {
    return hud().OnCompletePanel->get<TourneyResultUI>()->MyItem->scoreText->text;
  }

  // The service does what is asked, once, and its answer is lost.
  void loseAnswer(const std::string& ns) {
    // The usual handler is copied into the new one before the entry is overwritten, and still does
    // its work, so the service has counted the request when the connection is cut. The exchange
    // makes this happen at the first request alone: lost turns from false to true, and a resent
    // request is answered normally.
    service.run([&] {
      service.answers[ns] = [this, usual = service.answers[ns], lost = false](auto& request) mutable {
        auto result = usual(request);
        if (!std::exchange(lost, true)) service.cut();
        return result;
      };
    });
  }
  void logInAgain() {
    // The game must first notice that the connection is gone; otherwise the old login would
    // satisfy the last wait at once. The clock then moves on by at most sixty single seconds,
    // which gives a delayed new attempt its time and still ends if none comes.
    until([] { return !core().IsLoggedIn(); });
    for (int left = 60; left > 0 && core().isLoggedOut(); --left) elapse(1);
    untilLoggedIn();
  }
  void slideStriker(float x) {  // with a finger
    const auto pixel = [&](vec3 place) { return vec2(player.board->handScriptRef->camera->toScreen(place)); };
    // Only x changes; y and z stay those of the striker, so the finger moves along its line. The
    // frames between press, drag and release let the game see each of them as a separate step.
    const vec3 from = player.board->striker->position(), to{x, from.y, from.z};
    input.press(0, pixel(from));
    frames(3);
    input.drag(0, pixel(to));
    frames(3);
    input.release(0, pixel(to));
    pass(0.5f);
  }
  void silence(bool silent) {
    service.run([&] { service.silent = silent; });
  }
};

// One run for each number from 0 to 7, which picks event 4 * number, so events 0, 4 and so on up
// to 28.
class EachLayout : public TourneyPlay, public ::testing::WithParamInterface<int> {};

// The free Time Attacks of eight quarters of an hour have all layouts.
TEST_P(EachLayout, IsClearedByRealShots) {
  const server::TourneyEvent offered{4 * GetParam()};
  std::vector<std::string> pieces;
  // Turns the offered layout back into the text form that an event carries, such as "White^24^24",
  // with "|" between the pieces, so that the play parses it as it would any other event.
  for (const auto& [colour, x, z] : offered.layout())
    pieces.push_back(join({colour, writeDecimal(x), writeDecimal(z)}, "^"));
  begin(SHOT_MODE, join(pieces, "|"));
  playToEnd();
  EXPECT_EQ(play().carromenPotted.size(), pieces.size());
  // The label breaks the line before its last colon. A label of "12", a line break and ":34"
  // becomes "12.34", the form in which the dialog tells the time. The row is compared as a number,
  // so its formatting may differ.
  const std::string clock = replaceAll(hud().TimerrLabel->text, "\n:", ".");
  untilRanked();
  EXPECT_TRUE(says("Your Time = " + clock));
  EXPECT_EQ(toDouble(shownScore()), toDouble(clock));
  // Shots wait here until the service has acknowledged them, so an empty list means that each one
  // arrived.
  EXPECT_TRUE(play().pendingShotData.empty());
}
INSTANTIATE_TEST_SUITE_P(Offered, EachLayout, ::testing::Range(0, 8));

TEST_F(TourneyPlay, AClearedBoardIsLaidAgainWhileTheClockWaitsAndAFoulUndoesItsFirstShot) {
  begin(TIMER_MODE, kOnePiece, 100);
  // The count of cleared boards belongs to the timer mode, hence the cast. The loop also stops at
  // the end of the play, so shots that keep missing can't hang the test.
  auto& attack = dynamic_cast<CashTourneyTimerMode&>(play());
  while (attack.count == 0 && !attack.hasEnded()) shootWell();
  const float paused = attack.m_Timer.getCurrentTime();
  const int earned = points();
  EXPECT_GE(earned, 20);
  EXPECT_TRUE(shown("Countdown"));
  // The new board comes between 2.5 and 3.5 seconds after the old one is cleared. The striker is
  // locked until then, and the clock has to show exactly the time at which it paused.
  pass(2.5f);
  EXPECT_FALSE(sliderShown());
  pass(1);
  EXPECT_TRUE(sliderShown());
  EXPECT_EQ(attack.m_Timer.getCurrentTime(), paused);
  EXPECT_EQ(hud().TotalPoint->text, std::to_string(earned));

  // Pieces of the second board are numbered from 101, so this is piece 1 laid again. The reference
  // stays usable after the pot, since a potted piece is switched off and not removed.
  Object& piece = *attack.piece(101);
  const vec3 laid = piece.position();
  sink(101);
  // The striker's own pot makes the shot a foul. The piece must return to its place and its points
  // must go, yet the count stays 1: an undone shot must not reach back to the board that was
  // cleared before it.
  potStriker();
  EXPECT_TRUE(piece.active());
  EXPECT_LT(glm::distance(piece.position(), laid), 0.1f);
  EXPECT_EQ(points(), earned);
  EXPECT_EQ(attack.count, 1);
  EXPECT_GT(attack.m_Timer.getCurrentTime(), paused);
}

TEST_F(TourneyPlay, NeitherPieceTwentyNorAPieceOnTheStrikersSpotUpsetsIt) {
  // Piece 1 lies on the striker's spot, and the whites follow in rows of five, 4 apart. The last
  // one has i = 18, so x = 18 % 5 * 4 = 12 and z = 18 / 5 * 4 = 12, and becomes piece 20.
  std::string layout = "Black^0^-28";
  for (int i = 0; i < 19; ++i)
    layout += fill("|White^{0}^{1}", {std::to_string(i % 5 * 4), std::to_string(i / 5 * 4)});
  begin(SHOT_MODE, layout);
  // With a piece in its place the striker can't be shot, so the slider is hidden until the striker
  // is moved aside.
  EXPECT_FALSE(sliderShown());
  slideStriker(12);
  EXPECT_TRUE(sliderShown());
  sink(20);
  potStriker();
  EXPECT_TRUE(says("You Commited foul"));
  EXPECT_TRUE(play().carromenPotted.empty());
  EXPECT_TRUE(play().piece(20)->active());
}

TEST_F(TourneyPlay, APieceThatIsLaidAgainOnTheStrikersSpotStaysThereAndLocksNothing) {
  begin(TIMER_MODE, "Black^0^-28");
  sink(1);
  shoot({12, 0, 0.05f});
  // Long enough for the shot itself and for the wait of up to 3.5 seconds before the board is laid
  // again.
  pass(4.5f);
  const vec3 laid = play().piece(101)->position();
  EXPECT_LT(glm::distance(vec2(laid.x, laid.z), vec2(0, -28)), 0.1f);
  EXPECT_FALSE(sliderShown());
  slideStriker(12);
  EXPECT_TRUE(sliderShown());
}

TEST_F(TourneyPlay, AQueenFoulUndoesTheShotAndItsPoints) {
  // Numbers follow the order of the text: the queen is 1, the white piece 2 and the black one 3.
  begin(TIMER_MODE, "Queen^0^10|White^24^24|Black^-20^10");
  sink(3);
  miss();
  const vec3 before = play().piece(1)->position();
  for (const int number : {1, 2}) {
    sink(number);
    waitUntil([=] { return !play().piece(number)->active(); });
  }
  // The foul state is set by hand, and only once the shot is running, so that it belongs to this
  // shot. Both pieces are already gone by then; the end of the shot has to bring them back and
  // leave the black piece's 10 points from the shot before.
  player.playAtOnce({0, 0, 0.05f});
  waitUntil([&] { return player.board->tempState == StrikerState::STRIKER_SHOT; });
  player.board->carromenState = CarromenState::QUEEN_FOUL_STATE;
  waitUntil([&] { return player.mayShoot(); });
  EXPECT_THAT(play().carromenPotted, ::testing::ElementsAre(3));
  EXPECT_EQ(play().positionsNow().size(), 2u);
  EXPECT_LT(glm::distance(play().piece(1)->position(), before), 0.1f);
  EXPECT_EQ(points(), 10);
  // Two pieces were down for a moment and the board was empty, but the foul restored them, so no
  // new board may be announced.
  EXPECT_FALSE(shown("Countdown"));

  sink(2);  // the next shot is no foul
  miss();
  EXPECT_THAT(play().carromenPotted, ::testing::ElementsAre(3, 2));
}

// A result names no play: the service would take one that came now for the new entry.
TEST_F(TourneyPlay, AResultThatWasResentIsNotSentAgainInTheNextPlay) {
  begin(TIMER_MODE, kOnePiece, 8);
  loseAnswer("carrom:iq:ctwinner");
  waitUntil([] { return play().hasEnded(); });
  logInAgain();
  untilRanked();
  ask("PlayAgain");
  untilBegun();
  cut();
  logInAgain();
  // Two requests are the first result, whose answer was lost, and its repetition after the login.
  // A third one here would mean that the login in the second play sent the old result again.
  EXPECT_EQ(requestsOf("carrom:iq:ctwinner").size(), 2u);
  sink(1);
  miss();
  waitUntil([] { return play().hasEnded(); });
  untilRanked();
  EXPECT_EQ(shownScore(), "20");
}

TEST_F(TourneyPlay, AnUnsentResultOutlastsTheProgramAndThePlayerIsToldWhatBecameOfIt) {
  // startAnew() below starts the program afresh in the middle of the test, and the player's object
  // is still needed for the next round.
  player.object().surviveSceneLoads();
  for (const bool inTime : {true, false}) {
    begin(TIMER_MODE, kOnePiece, 2);
    roundTrip();
    silence(true);
    // Swapping with an unused name takes the handler away without losing it, and the same swap
    // later puts it back. Meanwhile the request is recorded but gets no result.
    service.run([&] { std::swap(service.answers["carrom:iq:ctwinner"], service.answers["aside"]); });
    waitUntil([] { return play().hasEnded(); });
    // The requests add up over both rounds. The first round makes two, one before the restart and
    // one after it, so the late round waits for the third and ends with four.
    until([&] { return requestsOf("carrom:iq:ctwinner").size() == (inTime ? 1u : 3u); });
    service.run([&] { std::swap(service.answers["carrom:iq:ctwinner"], service.answers["aside"]); });
    silence(false);
    // An hour later the event is closed, so the service still answers the result but no longer
    // with a rank.
    if (!inTime) setClock(testing::kNoon + 3600);
    for (const char* told : {inTime ? "Your rank is 9" : "its prizes are paid", ""}) {
      startAnew();
      untilLoggedIn();
      EXPECT_THAT(dialog(), HasSubstr(told));
      // The same number is expected after the second start, so a result that was settled at the
      // first start isn't kept and sent again.
      EXPECT_EQ(requestsOf("carrom:iq:ctwinner").size(), inTime ? 2u : 4u);
    }
    openHome();
  }
}

TEST_F(TourneyPlay, ASocialPlayersResultHasTheNameAfterALostConnection) {
  settings().FacebookAccountId = "Meera";
  settings().FacebookAccessToken = "token";
  // The account is set while the player is logged in under another name, so a logout is needed for
  // the new login to take it up.
  core().DoLogout(true);
  until([] { return core().CurrentUser->FriendName() == "Meera"; });
  untilLoggedIn();
  openHome();
  begin(TIMER_MODE, kOnePiece, 2);
  loseAnswer("carrom:iq:ctwinner");
  // Checks the name whenever the user's data arrive, so even a passing wrong name during the new
  // login fails the test, not just one in the final row.
  const auto wheneverItComes = MainApplication::mApp->onUpdateUserInMainApplicationRecieved.listen(
      [] { EXPECT_EQ(playerName(), "Meera"); });
  waitUntil([] { return play().hasEnded(); });
  logInAgain();
  untilRanked();
  EXPECT_EQ(hud().OnCompletePanel->get<TourneyResultUI>()->MyItem->name->text, "Meera");
}

TEST_F(TourneyPlay, EndsOnceWithTheShotThatRunsAndThenTakesNoOther) {
  begin(TIMER_MODE, kOnePiece, 10);
  pass(6.5f);
  EXPECT_FALSE(alarm());
  pass(3.2f);
  EXPECT_TRUE(alarm());
  // About 9.7 of the 10 seconds are gone, and the label rounds the rest up to 1.
  EXPECT_EQ(hud().TimerrLabel->text, "1");
  sink(1);
  player.playAtOnce({0, 0, 0.3f});
  // This passes the tenth second while the shot still runs. The play has to wait for it, and the
  // pot counts: the score below is 20.
  pass(0.5f);
  EXPECT_FALSE(play().hasEnded());
  waitUntil([] { return play().hasEnded(); });
  // The last pot cleared the board, but a play that is over gets no new one.
  EXPECT_FALSE(shown("Countdown"));
  untilRanked();
  pass(1);
  EXPECT_EQ(shownScore(), "20");
  EXPECT_FALSE(alarm());
  EXPECT_FALSE(sliderShown());
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
  EXPECT_TRUE(hud().ReturnNeedToPause());
  EXPECT_EQ(requestsOf("carrom:iq:ctwinner").size(), 1u);
}

// The point at which a play is disturbed: the connection is gone before the first shot or before
// the result, the answer to a shot or to the result is lost, the service falls silent, or it fails
// to store the result.
enum class Trouble { kBeforeShot, kAcknowledgement, kResult, kAnswer, kSilence, kFullDisk };
class Troubled : public TourneyPlay, public ::testing::WithParamInterface<Trouble> {};

// Whatever goes wrong, the outcome is the same: the result shows the points earned on the board,
// each request for the result carries that same score, and both shots reach the service.
TEST_P(Troubled, APlayEndsWithTheResultOnTheScreenAndAllShotsArrive) {
  using enum Trouble;
  const Trouble trouble = GetParam();
  begin(TIMER_MODE, "White^24^24|Black^0^20", 20);
  if (trouble == kBeforeShot) platform.phone.networkAllowed = false, cut();
  if (trouble == kAcknowledgement) loseAnswer("carrom:iq:cashshot");
  if (trouble == kAnswer) loseAnswer("carrom:iq:ctwinner");
  sink(1);
  miss();
  if (trouble == kAcknowledgement) logInAgain();
  if (trouble == kResult) platform.phone.networkAllowed = false, cut();
  miss();
  const std::string earned = std::to_string(points());
  EXPECT_NE(earned, "0");
  // The round trip comes first, so that the shots are acknowledged and just the result meets the
  // silence.
  if (trouble == kSilence) roundTrip(), silence(true);
  if (trouble == kFullDisk)
    service.run([&] {
      service.answers["carrom:iq:ctwinner"] = [usual = service.answers["carrom:iq:ctwinner"],
                                               full = 2](auto& request) mutable {
        // Fails twice and then works: full is 2, then 1, and at 0 the usual handler runs. Two
        // presses of the button below match these two failures.
        return full-- > 0 ? throw server::DatabaseError("the disk is full") : usual(request);
      };
    });
  waitUntil([] { return play().hasEnded(); });

  if (trouble == kSilence) {
    EXPECT_TRUE(shown("Sending"));
    // A silent connection isn't closed by the other side, so the game has to give it up by itself,
    // within sixty seconds. The message then changes from sending to missing internet.
    for (int left = 60; left > 0 && core().IsLoggedIn(); --left) elapse(1);
    EXPECT_TRUE(shown("NoInternet"));
    silence(false);
  }
  if (trouble == kBeforeShot || trouble == kResult) {
    // Trying again without a network must leave both the message and the score on the screen.
    press("RetrySending");
    EXPECT_TRUE(shown("NoInternet") && says("Your Score = " + earned));
    platform.phone.networkAllowed = true;
  }
  for (int tries = 0; trouble == kFullDisk && tries < 2; ++tries) {
    until([] { return shown("RetrySending"); });
    press("RetrySending");
  }
  // After a lost acknowledgement the login was already awaited above, and a full disk doesn't end
  // the connection, so waiting for a logout would fail in these two cases.
  if (trouble != kAcknowledgement && trouble != kFullDisk) logInAgain();
  untilRanked();
  EXPECT_EQ(dialog(), "");
  EXPECT_EQ(shownScore(), earned);
  for (const std::string& sent : requestsOf("carrom:iq:ctwinner"))
    EXPECT_THAT(sent, HasSubstr(">" + earned + "<"));
  EXPECT_TRUE(play().pendingShotData.empty());
  // A shot can be sent more than once, so requests can't simply be counted. Splitting at "<"
  // leaves pieces such as "shottime>" with its value, while the closing tags begin with "/".
  // Repeated shots have the same time and fall together in the set, which leaves two.
  std::set<std::string> times;
  for (const std::string& sent : requestsOf("carrom:iq:cashshot"))
    for (const std::string& tag : split(sent, '<'))
      if (tag.starts_with("shottime>")) times.insert(tag);
  EXPECT_EQ(times.size(), 2u);
}
INSTANTIATE_TEST_SUITE_P(Connection, Troubled,
                         ::testing::Values(Trouble::kBeforeShot, Trouble::kAcknowledgement, Trouble::kResult,
                                           Trouble::kAnswer, Trouble::kSilence, Trouble::kFullDisk));

TEST_F(TourneyPlay, ShotsThatTheServiceDoesNotTakeAreOfferedEveryFiveSeconds) {
  begin(SHOT_MODE, kOnePiece);
  answer("carrom:iq:cashshot", "");
  miss();
  const auto sentAfter = [&](float seconds) {
    roundTrip();
    pass(seconds);
    roundTrip();
    return requestsOf("carrom:iq:cashshot").size();
  };
  // After 4.5 seconds there is still the first request; one more second passes the five, and the
  // shot is offered again.
  EXPECT_EQ(sentAfter(4.5f), 1u);
  EXPECT_EQ(sentAfter(1), 2u);

  // The event is the same, but this play hasn't ended, so the answer must not close it.
  core().OnCTWinnerSuccess({.buddies = {}, .eventId = play().tourneyId});  // of an earlier play
  EXPECT_FALSE(hud().ReturnNeedToPause());
  hud().SetTimerValue("37");
  EXPECT_EQ(hud().TimerImageToBeFilled->fill(), 0);
}

TEST_F(TourneyPlay, TokensThatComeBackAreNoError) {
  begin(TIMER_MODE, kOnePiece, 2);
  refuse("carrom:iq:ctwinner", std::string(kTokensAreBack));
  waitUntil([] { return play().hasEnded(); });
  until([] { return !dialog().empty(); });
  EXPECT_EQ(answerDialog(), "Tourney: " + std::string(kTokensAreBack));
  EXPECT_EQ(screen(), CASH_TOURNEY_CAMPAIGN);
}

TEST_F(TourneyPlay, CanAlwaysBeQuitAndLeavesNothingBehind) {
  // Confirms the question and then requires the list of events with no dialog and no waiting sign
  // left over, whatever state the service is in.
  const auto quit = [&] {
    back();
    press("YES");
    pass(0.2f);
    settle();
    waitUntil([&] { return screen() == CASH_TOURNEY_CAMPAIGN; });
    frames(3);
    EXPECT_FALSE(waiting() || DialogManagerUI::isDialogShown);
  };
  begin(TIMER_MODE, kOnePiece);
  refuse("carrom:iq:leaveTourney", "No");
  quit();

  begin(SHOT_MODE, kOnePiece);
  silence(true);
  quit();
  silence(false);

  begin(TIMER_MODE, kOnePiece, 2);
  platform.phone.networkAllowed = false;
  cut();
  // The play of two seconds has ended without a connection, so its result is still unsent. The
  // first step back warns of that, and quitting still works afterwards.
  pass(2.5f);
  back();
  EXPECT_THAT(answerDialog(), HasSubstr("isn't sent"));
  EXPECT_FALSE(sliderShown());
  quit();

  navigator().SwitchToPracticeMode();
  waitUntil([&] { return player.mayShoot(); });
  // Counts the pieces of the whole scene and not those of one board, so any that a tourney left
  // behind would raise the number above 19.
  const auto piecesOnBoard = [] {
    return std::ranges::count_if(findAll<Body>(), [](Body* body) { return isPiece(body->object().tag); });
  };
  EXPECT_EQ(piecesOnBoard(), 19);
  EXPECT_GT(player.board->handScriptRef->raylineCarrommenLength, 0);
  EXPECT_EQ(timeScale(), 1);

  navigator().SwitchMainScreen();
  const auto level = levelNumbered(campaign(), 1);
  navigator().OpenGamePlayOnePLayerCampaign(level->mode_id, level->ModeType, level);
  pass(0.5f);
  answerDialog();
  waitUntil([&] { return player.mayShoot(); });
  EXPECT_EQ(piecesOnBoard(), std::ssize(player.board->level()->mode()->Goatie));
  EXPECT_FALSE(CashTourneyUI::m_CashTourneyUI);
}

TEST_F(TourneyPlay, BarsOfBonusesStayWithTheBoard) {
  // Two bonuses at once: one bar appears and the other still waits its turn, which is the one that
  // must not show up over the leaderboard or the next screen.
  const auto earn = [] {
    for (const char* bonus : {"REBOUND (+10)", "COMBO CASE (+10)"})
      MainApplication::mApp->popUpScript->ShowPopup(bonus, "");
  };
  const auto barComes = [&] {
    // Looks up to five times, a second apart. A bar makes room for the next one within 4.5
    // seconds, so a waiting bar would be seen.
    for (int looks = 0; looks < 5; ++looks, pass(1))
      if (MainApplication::mApp->popUpScript->TourneyNotify->shown()) return true;
    return false;
  };
  begin(TIMER_MODE, kOnePiece, 100);
  earn();
  ASSERT_TRUE(barComes());
  hud().EventLeaderboardObj->setActive(true);
  EXPECT_FALSE(barComes()) << "over the leaderboard";
  hud().OnCrossEventLeaderBoardClicked();

  earn();
  ASSERT_TRUE(barComes());
  navigator().SwitchMainScreen();
  frames(2);
  EXPECT_FALSE(barComes()) << "over the next screen";
}

TEST_F(TourneyPlay, WhatNoButtonReachesWorksToo) {
  auto& detail = Object::create("detail").add<TourneyDetail>();
  detail.SetData(card(TIMER_MODE).Data);
  detail.onPlayClicked();
  untilBegun();
  using enum CashTourneyUI::LeftMenuElementsEnum;
  navigator().singlePlayerCampaignInfoRecievedFromUI = levelNumbered(campaign(), 7);
  hud().setRows({CARROMEN_POTTED, SHOTS, PLAYER_LEVEL});
  hud().SetShotValue("3/5");
  EXPECT_TRUE(says("CARROMMEN POTTED") && says("3/5") && says("LEVEL-7"));

  Object &loud = group(hud().PauseScreen, "SoundOn"), &quiet = group(hud().PauseScreen, "SoundOff");
  for (const bool sound : {false, true}) {
    settings().IsGameSoundEnabled = sound;
    hud().SetIngameGovernerInstance();
    EXPECT_TRUE(loud.activeSelf() == sound && quiet.activeSelf() != sound);
  }
  TourneyResultUI& view = *hud().OnCompletePanel->get<TourneyResultUI>();
  // After the last turn of the loop, with sound on, this object is active, so finding it inactive
  // shows that the click closed it.
  view.alertDialog = loud;
  view.OnAlertOkClick();
  EXPECT_FALSE(loud.activeSelf());

  CashTourneyCampaignManager& manager = *CashTourneyCampaignManager::m_CashTourneyCampaignManager;
  manager.ShowPopup("REBOUND (+10)", "");
  manager.ShowPopup("second", "");
  const NoticeBar& bar = *MainApplication::mApp->popUpScript->TourneyNotify;
  pass(3.5f);
  EXPECT_EQ(bar.label->text, "REBOUND (+10)");
  EXPECT_EQ(bar.picture->texture, manager.setCashTourneyImage(bar.label->text));
  pass(1);
  EXPECT_EQ(bar.label->text, "second");

  // Pausing stops the game's time. The delayed switch has to get through nevertheless, replace the
  // old screen, which empties the reference to it, and set the time running again.
  hud().PauseGame();
  EXPECT_EQ(timeScale(), 0);
  const Ref<CashTourneyUI> first = hud();
  detail.start(TourneyResultUI::SwitchSinglePLayerAfterDelay(detail.Data));
  untilBegun();
  EXPECT_FALSE(first);
  EXPECT_EQ(timeScale(), 1);
}

TEST_F(TourneyPlay, TheResultOfALevelTellsTheTourneysReasonAtEachShowingAndCountsForNoAdvert) {
  begin(TIMER_MODE, kOnePiece, 100);
  core().adsAfterInterval = 5;
  AppSettings::AddOrUpdateValue<int>("showAdAfter", 2);
  Object& layers = Object::build("Layers", Canvas::create("Above", 10), [](Object& made) {
    made.addRect().stretch();
    buildLevelResult(made, *SinglePLayerUIGovernor::m_SinglePLayerUIGovernor).setActive(false);
  });
  // One screen is shown four times, so each showing must also clear the words and stars of the one
  // before.
  Object& result = *layers.child(0);
  const auto starred = make<SinglePlayerCampaignInfoData>();
  starred->levelNumber = 1;
  levelNumbered(campaign(), 1)->starRating = 2;
  using Level = Handle<SinglePlayerCampaignInfoData>;
  // Stars need both a win and a chosen level: the starred level shows 2 after a win and none when
  // the shots ran out.
  for (const auto& [reason, chosen, words, stars] : {std::tuple{ReasonComplete::WIN, Level(), "Win", 0},
                                                     {ReasonComplete::WIN, starred, "Win", 2},
                                                     {ReasonComplete::SHOTS_OVER, starred, "ShotsOver", 0},
                                                     {ReasonComplete::TIME_OVER, Level(), "TimeOver", 0}}) {
    hud().Reason_ = reason;
    navigator().singlePlayerCampaignInfoRecievedFromUI = chosen;
    result.setActive(true);
    pass(2);
    for (const std::string one : {"Win", "TimeOver", "ShotsOver"})
      EXPECT_EQ(result.descendant(one)->active(), one == words) << one << " for " << words;
    EXPECT_EQ(std::ssize(result.descendant("Golden")->getAllBelow<Picture>(false)), stars) << words;
    EXPECT_EQ(result.get<WInLooseScreenSinglePlayer>()->RightButton->usable, reason == ReasonComplete::WIN);
    result.setActive(false);
  }
  EXPECT_EQ(AppSettings::GetValueOrDefault<int>("showAdAfter", 0), 2);
  // The setting is stored outside the scene, so it is put back for the tests that follow.
  AppSettings::AddOrUpdateValue<int>("showAdAfter", 0);
}

}  // namespace
}  // namespace carrom
