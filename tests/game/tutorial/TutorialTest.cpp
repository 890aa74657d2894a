/*
 * Plays the tutorial of a first start by scripted touches and checks what is shown, told and
 * stored, and what it leaves on the board. firstStart() resets the stored flags and loads the
 * scene anew; play() then runs frames until its lines have passed, so a test can alternate scripts
 * with checks on the live objects. Stored settings outlive a restart, which some tests rely on and
 * others must undo.
 */
#include "board/BoardSize.h"
#include "board/restrictYDirection.h"
#include "campaign/tutorial/HintAnimations.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "campaign/tutorial/OnBoardingUIScript.h"
#include "engine/system/Input.h"
#include "engine/widgets/Tween.h"
#include "game/DialogFixture.h"
#include "program/GameScript.h"
#include "records/AppData.h"
#include "scene/GameManager.h"

namespace {

using namespace carrom;
using enum screenItendifier;
using enum OnBoardingNew::onBoardStateEnum;

// A new player, whose touches are written as a script.
class TutorialTest : public DialogFixture {
 protected:
  // Seconds for each frame that play() runs: a test for 30 frames a second sets 1 / 30.
  float frameLength = 1 / 60.f;

  // The value lies in the stored settings and would otherwise reach the next test.
  ~TutorialTest() override { AppSettings::AddOrUpdateValue<int>(AppData::HAS_BEEN_USED, 0); }

  static OnBoardingNew& tutorial() { return *OnBoardingNew::m_OnBoarding; }
  static OnBoardingUIScript& ui() { return *OnBoardingUIScript::m_OnBoardingUIScript; }
  static screenItendifier screen() { return navigator().currentScreen; }

  // All objects are made anew, and only the files stay.
  void restart() {
    MainApplication::mApp->object().destroy();
    loadScene("carrom");
    frames(10);
  }
  // The flags are written before the restart, so that the new scene finds them when it starts.
  // With agreed false, Norms is 0 and the question with Agree can come up. Emptying told makes
  // timesTold count from this start on.
  void firstStart(bool agreed = true) {
    AppSettings::Instance().GuestId = "";
    for (const char* key : {"TutorialEnd", "TutorialPlayed"}) AppSettings::AddOrUpdateValue<int>(key, 0);
    AppSettings::AddOrUpdateValue<int>("Norms", agreed);
    told.clear();
    restart();
  }

  // Adds a last line, expect done, whose condition sets the flag by an assignment and so is also
  // true. The flag is thus reached only after the lines before it have passed. If one of them
  // fails, the loop ends through failed() and the error shows the whole script.
  void play(const std::string& lines) {
    bool done = false;
    ScriptWords words = gameScriptWords();
    words.conditions["done"] = {"", "", [&](const ScriptArguments&) { return done = true; }};
    replaceFile(data.folder.path / "test.script", lines + "\nexpect done\nwait 100");
    auto& script = Object::create("script").add<ScriptRunner>(data.folder.path / "test.script", words);
    while (!done && !script.failed()) engine.frame(frameLength);
    // The runner goes before the throw too; otherwise its remaining wait 100 would run on beside
    // the next script.
    script.object().destroy();
    if (!done) throw std::runtime_error("the script has failed:\n" + lines);
  }
  // Needs the welcome dialog to be open, as its first line presses OK there.
  void lockFrom(int x) { play("press OK\ntutorial-place " + std::to_string(x) + "\ntutorial-aim"); }
};

// Goes through the whole course four times, at two frame rates, each without and with a network.
// Only with a network must Agree be pressed before the welcome comes. A shot at 0.05 fails on
// purpose, to show that the player gets another try.
TEST_F(TutorialTest, ANewPlayerLearnsToPotAndComesToTheLobbyForGood) {
  for (const float rate : {30.f, 60.f})
    for (const bool network : {false, true}) {
      SCOPED_TRACE(std::to_string(rate) + (network ? " with a network" : " without a network"));
      frameLength = 1 / rate;
      platform.phone.networkAllowed = network;
      firstStart(false);
      if (network) play("wait 1\nexpect gone Tutorial!\npress Agree");
      play(R"(wait shows Tutorial!
              expect gone SkipButton
              press OK
              wait shows "Hold down the striker."
              tutorial-place 40)");
      // The script asks for 40, but the striker stops at the end of its line.
      EXPECT_NEAR(tutorial().striker->position().x, kBaselineHalf, 0.01f);
      play(R"(wait shows "aim at the"
              expect gone SliderNew
              tutorial-aim
              wait shows "Adjust the power."
              tutorial-shoot 0.05
              wait shows "Oops, try with more power."
              wait tutorial shoot)");
      // After the weak shot the striker is back on its baseline, and the tutorial doesn't count as
      // ended yet.
      EXPECT_NEAR(tutorial().striker->position().z, -kBaseline, 0.01f);
      EXPECT_FALSE(tutorialEnded());
      play("tutorial-shoot 0.6\nwait shows \"Well Done!!!\"");
      EXPECT_TRUE(tutorialEnded());
      play("press OK\nwait screen MAIN_SCREEN");
      // Each event comes once although the player shot twice, and earlier rounds don't add to it,
      // as firstStart() has emptied told.
      for (const char* event : {"Tutorial_start", "TUTORIAL_TRAJECTORY_LOCK", "tutorial_end 1"})
        EXPECT_EQ(timesTold(event), 1) << event;
    }
  // Without firstStart() the stored flags stay as the last round left them, so this start goes
  // straight to the lobby.
  restart();
  EXPECT_EQ(screen(), MAIN_SCREEN);
}

// The tutorial pots a piece on the board that the match uses next. The lists of potted pieces must
// be empty before the match begins, or that piece could count in its score.
TEST_F(TutorialTest, AMatchAfterItFindsNothingLeftOver) {
  firstStart();
  lockFrom(0);
  play("tutorial-shoot 0.6\nwait shows \"Well Done!!!\"");
  back();
  ASSERT_EQ(screen(), MAIN_SCREEN);
  const CarromBoardScript& board = *navigator().gameManagerScript->carromBoardScript;
  EXPECT_TRUE(board.pottedCarromMen.empty());
  EXPECT_TRUE(board.Pot_CarromMen_Dictionary.empty());
  beginLocalMatch();
  EXPECT_EQ(board.ReturnMyScore() + board.ReturnOppScore(), 0);
  // A component or a camera left over from the tutorial would raise these counts.
  EXPECT_EQ(findAll<restrictYDirection>().size(), 20u);
  EXPECT_EQ(Camera::list().size(), 1u);
}

// The aim stops as soon as it locks, so these are the two edges of the lock.
TEST_F(TutorialTest, ALockedAimPotsAtMiddlingPowerFromEveryPlace) {
  for (const int x : {-25, 0, 25})
    for (const bool fromTheRight : {false, true}) {
      SCOPED_TRACE(std::to_string(x) + (fromTheRight ? " from the right" : " from the left"));
      firstStart();
      lockFrom(x);
      // The aim has locked on its way from one side. Turning it to 60 must open the lock, so the
      // slider goes and the prompt returns; the next tutorial-aim then comes from the other side.
      if (fromTheRight)
        play("tutorial-aim 60\nexpect gone SliderNew\nwait shows \"aim at the\"\ntutorial-aim");
      play("wait tutorial shoot");
      EXPECT_NEAR(angleBetween(tutorial().GamePlayHand->angles().y, tutorial().handClone->angles().y), 0,
                  0.01f);
      // The drawn line must point where the hand does. atan2(x, z) measures from straight ahead: a
      // line along (0, 0, 1) gives 0 degrees, one along (1, 0, 1) gives 45.
      const vec3 line = tutorial().rayLineStriker->to - tutorial().rayLineStriker->from;
      EXPECT_NEAR(glm::degrees(std::atan2(line.x, line.z)), tutorial().GamePlayHand->angles().y, 0.05f);
      // With expect in place of a wait, the praise must already be there 3.2 seconds after the
      // shot.
      play("tutorial-shoot 0.6\nwait 3.2\nexpect shows \"Well Done!!!\"");
    }
}

// As the dotted line asks for it.
TEST_F(TutorialTest, AHitAtThePiecesMiddleLocksFromEveryPlace) {
  firstStart();
  play("press OK\ntutorial-place 0\nwait tutorial aim");
  Object& place = *tutorial().strikerParent;
  for (float x = -kBaselineHalf; x <= kBaselineHalf; x += 0.5f) {
    place.setPosition({x, place.position().y, place.position().z});
    const vec3 striker = tutorial().striker->position(), way = tutorial().goti->position() - striker;
    const float yaw = glm::degrees(std::atan2(way.x, way.z));
    for (const auto& hand : {tutorial().handClone, tutorial().GamePlayHand}) {
      // Both hands go 10 units behind the striker and face the piece's middle: if the piece lies
      // straight ahead, normalize gives (0, 0, 1) and the hand's z is the striker's less 10.
      hand->setPosition(striker - 10.f * glm::normalize(way));
      hand->setAngles({0, yaw, 0});
    }
    tutorial().GamePlayHand->setAngles({0, yaw + 1, 0});  // it follows the other one
    pass(1);
    EXPECT_TRUE(tutorial().isAimOnPocket()) << x;
  }
}

// These rates make frames of about 91, 59 and 42 ms. A demonstration that ended only at an exact
// place or time could step over it, and the wait for the aim would then fail.
TEST_F(TutorialTest, TheAimDemonstrationEndsAtAnyFrameRate) {
  for (const float rate : {11.f, 17.f, 24.f}) {
    frameLength = 1 / rate;
    firstStart();
    play("press OK\ntutorial-place -25\npatience 11\nwait tutorial aim");
  }
}

// Each row leads to one state, asks whether to skip, and then either confirms, or declines and
// plays the rest with its after lines. The state is checked before the question, so a row whose
// timing has come to miss its state fails there and doesn't quietly test another one.
TEST_F(TutorialTest, InEveryStateNoGoesOnAndYesSkips) {
  const std::string placed = "press OK\ntutorial-place 5\n", locked = placed + "tutorial-aim\n";
  const std::string aimAndPot = "tutorial-aim\ntutorial-shoot 0.6\n";
  const struct {
    OnBoardingNew::onBoardStateEnum state;
    std::string before, after;
  } cases[] = {
      {STARTING, "press OK\n", "tutorial-place 5\n" + aimAndPot},
      {ANIMATE_MOVE_STRIKER, "press OK\nwait 2\n", "tutorial-place 5\n" + aimAndPot},
      {STRIKER_MOVING, "press OK\nwait tutorial place\nhold 640,584\nmove 700,584 0.2\n", aimAndPot},
      {BY_PASS, placed, aimAndPot},
      {ANIMATE_AIM_STRIKER, placed + "wait 3.5\n", aimAndPot},
      {STRIKER_AIMING, placed + "wait tutorial aim\n", aimAndPot},
      {SHOT_STRIKER, locked + "wait tutorial shoot\nhold SliderNew\n", "tutorial-shoot 0.6\n"},
      {SHOT_STRIKER, locked + "tutorial-shoot 0.6\n", ""},
      {BY_PASS, locked + "tutorial-shoot 0.1\nwait shows Oops\n", "tutorial-shoot 0.6\n"},
  };
  // The release is for the rows that come here with a finger still down: the one that drags the
  // striker and the one that holds the slider.
  const std::string ask = "wait 0.35\nback\nwait shows \"Sure you want to skip\"\nrelease\nwait 2\n";
  for (const auto& [state, before, after] : cases)
    for (const bool skips : {false, true}) {
      SCOPED_TRACE(before);
      firstStart();
      play(before);
      EXPECT_EQ(tutorial().onBoardingState, state);
      play(ask + (skips ? "press YES\nwait screen MAIN_SCREEN"
                        : "press NO\n" + after + "wait shows \"Well Done\""));
      EXPECT_TRUE(tutorialEnded());
      // Skipping also ends the tutorial for good, but tutorial_end is told only when it was played
      // through.
      EXPECT_EQ(timesTold("tutorial_end"), skips ? 0 : 1);
    }
}

// The restart keeps the flags of the first, broken-off start, and that is what brings the skip
// button. The question comes once by SKIP and once by BackButton; both count, though the first is
// answered with NO.
TEST_F(TutorialTest, EndedHalfWayItBeginsAgainWithTheSkipButton) {
  firstStart();
  play("press OK\ntutorial-place 5");
  restart();
  play(
      "wait shows Tutorial!\npress OK\npress SKIP\npress NO\npress BackButton\npress YES\nwait screen "
      "MAIN_SCREEN");
  EXPECT_EQ(timesTold("tutorial_skip"), 2);
}

TEST_F(TutorialTest, ALoginClosesNeitherTheWelcomeNorTheQuestion) {
  firstStart();
  for (const char* heading : {"Tutorial!", "Skip Tutorial"}) {
    core().BeginInvoke(CallbackMessages::MSG_LOGGEDIN);
    pass(0.5f);
    setNetwork(false);
    setNetwork(true);
    EXPECT_NE(dialog().find(heading), std::string::npos) << dialog();
    // At the end of the first round these two steps lead from the welcome to the question that the
    // second round looks for.
    back();
    back();
  }
}

TEST_F(TutorialTest, StrayTouchesShootNothingAndAPottedStrikerComesBack) {
  firstStart();
  // The first drag takes the striker's place while the demonstration still moves it, the second
  // begins away from the striker; after both, placing must still be open. Then the slider is let
  // go at power 0, and 4 seconds later the tutorial must still wait for a shot.
  play(R"(press OK
          wait 2
          hold 640,584
          move 500,300 0.5
          release
          wait tutorial place
          hold 500,300
          move 700,300 0.3
          release
          expect tutorial place
          tutorial-place 0
          tutorial-aim
          tutorial-shoot 0
          wait 4
          expect tutorial shoot)");
  EXPECT_FALSE(tutorial().isStrikerTouchedOnce);
  const vec3 home = tutorial().striker->position();
  play("tutorial-shoot 0.9");
  // Puts the striker into the near left pocket and stops it there, so it is potted wherever the
  // shot at 0.9 would have sent it.
  tutorial().striker->setPosition({-kPocketAt, kRestHeight, -kPocketAt});
  tutorial().striker->get<Body>()->stop();
  play("wait 2");
  // While it is out, the striker lies beside the board; the next lines check that it returns to
  // where it was shot from.
  EXPECT_GT(tutorial().striker->position().x, kBoardHalf);
  play("wait shows \"Oops, try with less power.\"\nwait tutorial shoot");
  EXPECT_LT(glm::distance(tutorial().striker->position(), home), 0.01f);
  play("tutorial-shoot 0.6\nwait 3.2\nexpect shows \"Well Done!!!\"");
}

// The finger goes down on the slider at 158,555, leaves it towards 158,715 and is lifted at
// 158,530, which must still shoot. The drag over the board that follows then falls into the
// running shot, and must not bring the aiming line back.
TEST_F(TutorialTest, TheBoardRestsDuringAShotWhoseFingerHadSlippedOffTheSlider) {
  firstStart();
  lockFrom(0);
  play(R"(wait tutorial shoot
          wait 1
          hold 158,555
          move 158,715 0.3
          wait 0.3
          move 158,530 0.3
          release
          wait 0.3
          hold 640,300
          move 560,300 0.4
          release)");
  ASSERT_TRUE(tutorial().isStrikerShot);
  EXPECT_FALSE(tutorial().rayLineStriker->enabled());
  play("wait shows Oops\ntutorial-shoot 0.6\nwait 3.2\nexpect shows \"Well Done!!!\"");
}

TEST_F(TutorialTest, ASecondFingerLeavesItPlayable) {
  Input& fingers = *engine.find<Input>();
  // The first finger is lifted before the second, so for 0.1 seconds the second is down alone.
  const auto touchWithTwo = [&](vec2 first) {
    fingers.press(1, first);
    pass(0.1f);
    fingers.press(2, {500, 400});
    pass(1);
    fingers.release(1, first);
    pass(0.1f);
    fingers.release(2, {500, 400});
    pass(0.1f);
  };
  for (const bool seen : {false, true}) {
    firstStart();
    fingers.multiTouch = seen;
    play("press OK\nwait tutorial place");
    touchWithTwo({700, 400});
    touchWithTwo(vec2(tutorial().camera->toScreen(tutorial().striker->position())));
    play("wait tutorial aim");
    touchWithTwo({700, 400});
    // Only if both fingers are seen does the touch turn the aim by more than 5 degrees. In either
    // case the script below must be able to finish.
    EXPECT_EQ(angleBetween(0, tutorial().GamePlayHand->angles().y) > 5, seen);
    play("tutorial-aim\ntutorial-shoot 0.05\nwait shows Oops\ntutorial-shoot 0.6\nwait shows \"Well Done\"");
  }
}

TEST_F(TutorialTest, EnabledAgainItBeginsAnewEvenWithThePieceInAPocket) {
  firstStart();
  lockFrom(-20);
  play("tutorial-shoot 0.6\nwait 2");
  // Makes sure that the piece is really potted and switched off; otherwise beginning anew would
  // have nothing to bring back.
  ASSERT_FALSE(tutorial().goti->activeSelf());
  tutorial().setEnabled(false);
  tutorial().setEnabled(true);
  play("wait shows Tutorial!\nexpect shows SkipButton");
  EXPECT_TRUE(tutorial().goti->child("shadow")->active());
  lockFrom(10);
  play("tutorial-shoot 0.05\nwait shows Oops\ntutorial-shoot 0.6\nwait shows \"Well Done!!!\"");
}

TEST_F(TutorialTest, AHandWithAClipPlaysItWhileTheStrikerIsHeld) {
  firstStart();
  // The test hangs its own clip under the hand before the striker is touched. The clip must be off
  // until the touch, run while it lasts and stop after it, with two frames each time for the
  // change.
  const Tween& clip = Object::create("HandIdeal", tutorial().GamePlayHand).add<TweenScale>();
  play("press OK\nwait tutorial place");
  const vec2 pixel(tutorial().camera->toScreen(tutorial().striker->position()));
  EXPECT_FALSE(clip.enabled());
  input.press(0, pixel);
  frames(2);
  EXPECT_TRUE(clip.enabled());
  input.release(0, pixel);
  frames(2);
  EXPECT_FALSE(clip.enabled());
}

TEST_F(TutorialTest, MarchingDotsGoFromPlaceToPlaceAndRound) {
  firstStart();
  play("press OK\ntutorial-place 0\nwait tutorial aim");
  const std::vector<Object*> dots = tutorial().BrickParent2->children();
  ASSERT_GT(dots.size(), 2u);
  const vec3 first = dots[0]->localPosition(), second = dots[1]->localPosition();
  static_cast<Component&>(tutorial()).start(tutorial().tweenRayLineObjects());
  // After 1.9 seconds the first dot must have left its place by more than half a unit.
  pass(1.9f);
  EXPECT_GT(glm::distance(dots[0]->localPosition(), first), 0.5f);

  Object& dot = Object::create("dot", tutorial().object());
  // The dot stays inactive while its components are added, so that they wake together and the
  // march finds its tween.
  dot.setActive(false);
  const TweenPosition& way = dot.add<TweenPosition>();
  RayLineAnimation& march = dot.add<RayLineAnimation>();
  dot.setActive(true);
  EXPECT_FALSE(dot.activeSelf());
  march.onTweenFinished();
  EXPECT_EQ(way.from, second);
  // One call has already moved the start to the second dot. With 4 dots the loop adds two, which
  // makes three, and the way starts at the first again: the last dot is only an end, not a start.
  for (std::size_t step = 2; step < dots.size(); ++step) march.onTweenFinished();
  EXPECT_EQ(way.from, first);
}

TEST_F(TutorialTest, HintBoardAndSliderStandSideBySideInEveryWindow) {
  AppSettings::AddOrUpdateValue<int>(AppData::HAS_BEEN_USED, 1);
  for (const float width : {960.f, 1280.f, 1600.f})
    for (const bool sliderOnTheLeft : {false, true}) {
      SCOPED_TRACE(std::to_string(width) + (sliderOnTheLeft ? " left" : " right"));
      engine.screen = {width, 720};
      AppSettings::Instance().PowerStrikerPosition = sliderOnTheLeft;
      firstStart();
      lockFrom(0);
      play("wait tutorial shoot\nwait 1.2");
      // Gives the left edge as x and the right edge as y. For these widgets, world places compare
      // directly with the camera's pixels.
      const auto edges = [](const Object& widget) {
        return vec2(widget.toWorld(vec3(widget.rect()->min(), 0)).x,
                    widget.toWorld(vec3(widget.rect()->max(), 0)).x);
      };
      const vec2 slider = edges(*ui().SliderNew->object().child("panel"));
      const vec2 hint = edges(*findObject(sliderOnTheLeft ? "RightToLeftPopUp" : "LeftToRightPopUp"));
      // The hint takes the side that the slider leaves free, so the two are put in order from left
      // to right first.
      const vec2 left = sliderOnTheLeft ? slider : hint, right = sliderOnTheLeft ? hint : slider;
      const auto board = [](float side) {
        return tutorial().camera->toScreen({side * (kBoardHalf + kFrameWidth), 0, 0}).x;
      };
      // Sorted means that the left widget, the board with its frame and the right widget follow
      // each other without overlap, and that none reaches past 0 or the window's width.
      const std::vector<float> all{0, left.x, left.y, board(-1), board(1), right.x, right.y, width};
      EXPECT_TRUE(std::ranges::is_sorted(all)) << testing::PrintToString(all);
    }
}

}  // namespace
