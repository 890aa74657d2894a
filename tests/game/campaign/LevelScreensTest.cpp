/*
 * Plays levels through the real screens, dialogs and buttons, and checks what the player sees
 * around the board: pause, result, notice, pocket signs and level pages. Most of it turns on time:
 * dialogs, the pause and a minimised window must hold the level's clock, and each test lets more
 * time pass than the level has left to show that it stood still. The tests change the first level
 * through fourPieces and start it with open, which leaves the rules on show, or with begin, which
 * also presses them away.
 */
#include "campaign/legacy/carromenPositionDataExtracter.h"
#include "campaign/levels/ButtonSinglePLayerMode.h"
#include "campaign/levels/LevelSelectionScroller.h"
#include "engine/system/Sound.h"
#include "game/ShellGame.h"
#include "game/campaign/Levels.h"
#include "shell/Standstill.h"
#include "social/InvitationReceived.h"
#include "social/InvitationReceivedLayout.h"
#include "ui/Theme.h"

namespace carrom {
namespace {

using namespace ::testing;

class LevelScreensTest : public Playing<ShellGame> {
 protected:
  // The warning is the sound on the base image of the level's display, so a silent source means no
  // warning.
  static bool warns() { return hud().BaseImage->get<SoundSource>()->playing(); }
  static int goldenStars() {
    return static_cast<int>(findObject("TopStars")->child("Golden")->getAllBelow<Picture>(false).size());
  }
  static std::string wayOn() { return findObject("NextOrSkip")->child("Label")->get<Text>()->text; }
  static bool isBright(const char* button) { return findObject(button)->get<Picture>()->colour == kSaffron; }
  // Where the level is, as the player sees it.
  std::string state() {
    // Dialogs and screens need a few frames to settle. A dialog is looked for first because it can
    // lie above the pause or the result. The odd answers, such as "stuck", name a contradiction
    // between screen, level and time scale, so that a failed comparison tells what went wrong.
    frames(3);
    if (dialog() != Dialog::NONE) return "dialog";
    if (shown("PauseScreen")) return runs() || timeScale() != 0 ? "runs below the pause" : "pause";
    if (shown("LevelResult")) return runs() ? "runs below the result" : "result";
    return runs() && timeScale() == 1 ? "runs" : "stuck";
  }
  // Moves in five steps with a frame for each, as a finger would, and then rests for three frames
  // before it lifts. The gesture thus ends without speed, and its length decides.
  void swipe(float pixels) {
    const vec2 from = engine.screen / 2.f;
    input.press(0, from);
    for (int step = 1; step <= 5; ++step) {
      frames(1);
      input.drag(0, from + vec2(pixels * static_cast<float>(step) / 5, 0));
    }
    frames(3);
    input.release(0, from + vec2(pixels, 0));
    frames(2);
  }
  static Numbers levelsInSight() {
    Numbers seen;
    const Object& viewport = *findObject("LevelSelectionMenu");
    // A button counts when its centre lies within the viewport, since the buttons of the other
    // pages exist as well.
    for (const auto* button : viewport.getAllBelow<ButtonSinglePLayerMode>(false))
      if (viewport.rect()->contains(vec2(viewport.toLocal(button->object().position()))))
        seen.push_back(button->ReturnSinglePLayerButtonInfo()->levelNumber);
    return seen;
  }
};

TEST_F(LevelScreensTest, ALevelGoesOnAfterEachInterruption) {
  // The skip dialog below has to name 60, the price of the second entry, and not the 40 of the
  // first.
  core().listOfWorldStuctForSkipLevel = {{1, {{1, 10, 40}, {1, 20, 60}}}};
  const auto sweep = [] { dialogs().HideAllDialogs(); };
  open(fourPieces(0));
  pass(1);
  EXPECT_EQ(state(), "dialog");
  // The rules are still open after a second of play, so the clock must not have started.
  EXPECT_EQ(mode().m_Timer.currentTime, 0);
  press("OK");
  back();
  EXPECT_EQ(dialog(), Dialog::QUIT_DIALOG);
  sweep();
  EXPECT_EQ(state(), "runs");

  press("PauseButton");
  // Reading the rules and declining a skip both happen within the pause, so the clock has to show
  // exactly this value afterwards.
  const float paused = mode().m_Timer.currentTime;
  press("Rules");
  press("OK");
  EXPECT_EQ(state(), "pause");
  press("Skip");
  EXPECT_THAT(dialogs().currentDialogQueue.front().descriptionText, HasSubstr("60"));
  sweep();
  EXPECT_EQ(state(), "pause");
  EXPECT_EQ(mode().m_Timer.currentTime, paused);
  back();
  EXPECT_EQ(state(), "runs");
  spend(50);
  press("PauseButton");
  press("Replay");
  frames(10);
  press("OK");
  EXPECT_EQ(state(), "runs");
  // The 50 seconds spent before the replay are given back: the label shows the whole 200 again.
  EXPECT_EQ(hud().TimerrLabel->text, "200");

  spend(200);
  pass(2);
  // A question can go away by its NO button or by a sweep of all dialogs. Both ways must bring
  // back the result, which is hidden while the question is open, or the player would be left with
  // an empty board.
  for (const auto& decline : std::vector<std::function<void()>>{sweep, [this] { press("NO"); }}) {
    press("NextOrSkip");
    EXPECT_FALSE(shown("LevelResult"));
    decline();
    EXPECT_EQ(state(), "result");
    back();
    decline();
    EXPECT_EQ(state(), "result");
  }
  // The result has come back after four questions, yet the lost level counts once towards the next
  // advert.
  EXPECT_EQ(AppSettings::GetValueOrDefault<int>("showAdAfter", 0), 1);
}

TEST_F(LevelScreensTest, ALevelWaitsBelowADialogThatComesUnasked) {
  open(fourPieces(0));
  dialogs().HideAllDialogs();
  EXPECT_EQ(state(), "dialog") << "a login doesn't take the rules away";
  press("OK");
  // Leaves 40 of the 200 seconds, fewer than the 45 that pass below the dialog. If the clock ran
  // on, the level would be lost by then.
  spend(160);
  beginShot();
  dialogs().showDefaultDialog("News", "Something has happened");
  pass(45);
  EXPECT_FALSE(warns());
  press("OK");
  ASSERT_EQ(state(), "runs");
  EXPECT_LT(mode().m_Timer.currentTime, 161);
  // The shot was under way when the dialog came. It has to finish afterwards and count as one.
  endShot();
  EXPECT_EQ(manager().numberOfShots, 1);
  EXPECT_TRUE(warns());
}

TEST_F(LevelScreensTest, OnlyAGameAloneStandsStillBehindAMinimisedWindow) {
  engine.add<Standstill>();
  begin(fourPieces(0));
  spend(100);
  engine.pause(true);
  // 100 seconds are spent and 200 allowed, so these 120 would end the level if they counted.
  pass(120);
  EXPECT_TRUE(runs());
  dialogs().showDefaultDialog("News", "Something has happened");
  pass(1);
  engine.pause(false);
  EXPECT_EQ(state(), "dialog");
  pass(120);
  press("OK");
  EXPECT_EQ(state(), "runs");
  EXPECT_LT(mode().m_Timer.currentTime, 101);

  // The window stays minimised while the screens change. Frame time has to follow the screen: it
  // goes on in the menu and in a match, and stops again in practice.
  engine.pause(true);
  enter({Screen::MAIN_SCREEN});
  EXPECT_GT(frameTime(), 0);
  enter({Screen::GAMEPLAY_SCREEN});
  EXPECT_GT(frameTime(), 0) << "the other player goes on";
  enter({Screen::PRACTICE_MODE});
  EXPECT_EQ(frameTime(), 0);
}

TEST_F(LevelScreensTest, TheNoticeOfAFoulIsInLineWithTheCardAndCoversNeitherThatNorTheBoard) {
  constexpr int kLow = 0, kTall = 1;  // cards, with three rows and with four
  const NoticeBar& bar = *shell().popUpScript->TourneyNotify;
  const auto edge = [](const Object& object, vec2 corner) { return object.toWorld(vec3(corner, 0)); };
  for (const float width : {960, 1280, 1600})
    for (const int card : {kLow, kTall}) {
      SCOPED_TRACE(::testing::Message() << width << " and card " << card);
      engine.screen = {width, 720};
      begin(fourPieces(card));
      // The striker in a pocket is a foul, which is what brings up the notice.
      shot({{kTheStriker, 3}});
      pass(0.5f);
      ASSERT_TRUE(bar.shown());
      const Object &panel = *hud().BaseImage->child("Card"), &notice = bar.object(),
                   &name = *hud().NameOfMode;
      const vec3 lower = edge(panel, panel.rect()->min()), upper = edge(panel, panel.rect()->max());
      const vec3 from = edge(notice, notice.rect()->min()), to = edge(notice, notice.rect()->max());
      const float middle = (lower.x + upper.x) / 2;
      EXPECT_NEAR((from.x + to.x) / 2, middle, 1);
      // The notice lies wholly below the card, or in the gap between the card's top and the name
      // of the mode.
      EXPECT_TRUE(to.y < lower.y || (from.y > upper.y && to.y < edge(name, name.rect()->min()).y));
      // Takes the board as a centred square of 0.89 of the height, 320.4 to each side. At a width
      // of 960 that leaves 159.6 beside it, where the notice must fit.
      EXPECT_GT(std::abs(middle - width / 2) - (to.x - middle), 720 * 0.89f / 2) << "it covers the board";
    }
}

TEST_F(LevelScreensTest, TheSignsAtThePocketsCountEachColour) {
  begin(fourPieces(10));
  // Piece 4 is the queen and counts as black, hence 1 / 2 in pocket 2. Pocket 3 has no quota, so
  // the white piece that falls there isn't counted.
  shot({{1, 1}, {4, 2}, {2, 3}});
  std::vector<std::string> signs;
  for (int pocket = 1; pocket <= 3; ++pocket)
    for (const int line : {1, 2})
      for (const Text* sign :
           InGameUIGoverner::m_InGameUIGoverner->PocketCounterLabel(pocket, line)->getAllBelow<Text>(false))
        signs.push_back(sign->text);
  EXPECT_THAT(signs,
              ElementsAre("CW: 1 / 1", "CB: 0 / 0", "CW: 0 / 1", "CB: 1 / 2", "CW: 0 / 0", "CB: 0 / 0"));
}

TEST_F(LevelScreensTest, ALossTellsItsReasonAndOffersASkipOnlyOnTheFurthestLevel) {
  const Level one = fourPieces(1);
  one->NumberOfShots = 1;
  begin(one);
  shot({});
  pass(2);
  EXPECT_TRUE(shown("ShotsOver") && !shown("TimeOver") && !shown("Win"));
  EXPECT_EQ(wayOn(), "SKIP");
  EXPECT_TRUE(isBright("Replay") && !isBright("NextOrSkip")) << "a skip costs diamonds";

  // With stars on level 1 the second level is the furthest, so the same level now offers the next
  // one instead of a skip.
  shell().logicForUpdatingStars({"3"});
  begin(one);
  spend(200);
  pass(2);
  EXPECT_TRUE(shown("TimeOver") && !shown("ShotsOver") && !shown("Win"));
  EXPECT_EQ(wayOn(), "NEXT");
  EXPECT_TRUE(isBright("NextOrSkip") && !isBright("Replay"));
  // The result shows the stars of this game, none after a loss, while the three stored ones stay.
  EXPECT_EQ(goldenStars(), 0);
  EXPECT_EQ(level(1)->starRating, 3);
}

TEST_F(LevelScreensTest, TheResultIsQuietAndItsButtonsWaitForTheStars) {
  begin(fourPieces(0));
  spend(130);
  EXPECT_FALSE(warns());
  spend(30);
  EXPECT_TRUE(warns());
  EXPECT_TRUE(canvas().music->playing());
  win();
  // Pressed before the stars have come, the button must do nothing.
  press("NextOrSkip");
  EXPECT_EQ(state(), "result");
  EXPECT_FALSE(warns());
  waitUntil([] { return goldenStars() > 0; });
  EXPECT_EQ(goldenStars(), 1);
  pass(2);
  // 160 of 200 seconds is 0.8 of the time, above the 0.75 for three stars and within the 0.9 for
  // two.
  EXPECT_EQ(goldenStars(), 2);
  EXPECT_FALSE(canvas().music->playing());
  press("NextOrSkip");
  frames(10);
  press("OK");
  EXPECT_EQ(state(), "runs");
  EXPECT_EQ(text("Level"), "LEVEL-2");
  EXPECT_THAT(hud().ScoreLabel->text, StartsWith("0 / "));
}

TEST_F(LevelScreensTest, TheLastLevelOffersNoSkipOnceItIsWon) {
  const Level last = levelsOf(campaign()).back();
  last->ModeType = SinglePlayerCampaignGameType::POINT_MODE;
  last->ScoreRestrictor = 10;
  begin(last);
  shot({{1, 1}});
  pass(2);
  // Calls the handler directly, so the check doesn't depend on whether the button can be pressed.
  hud().OnSkipOrNextClicked();
  EXPECT_EQ(state(), "result");
  EXPECT_EQ(campaign().CurrentLevel, last->levelNumber);
}

TEST_F(LevelScreensTest, AnAdvertIsDueAtOrAboveTheInterval) {
  // Each row has the interval, the count before and the count after a lost level. With 3, a count
  // of 1 becomes 2, while 2 and 7 reach or pass the interval and start again at 0. An interval of
  // 0 makes no advert due, and 7 just becomes 8.
  for (const auto& [interval, before, after] : {std::tuple{0, 7, 8}, {3, 1, 2}, {3, 2, 0}, {3, 7, 0}}) {
    core().adsAfterInterval = interval;
    AppSettings::AddOrUpdateValue<int>("showAdAfter", before);
    begin(fourPieces(0));
    spend(200);
    pass(2);
    EXPECT_EQ(AppSettings::GetValueOrDefault<int>("showAdAfter", -1), after) << interval << " " << before;
  }
}

TEST_F(LevelScreensTest, AMatchAfterALevelHasNothingOfIt) {
  // Both modes leave traces: a longer aiming line, marked pockets or signs at the pockets. The
  // pause adds a stopped time scale. A match needs all of it undone, and its own 19 pieces.
  for (const int id : {6, 10}) {
    begin(fourPieces(id));
    EXPECT_EQ(director().handScriptRef->raylineCarrommenLength, 40);
    press("PauseButton");
    if (id == 6) press("Levels");  // else the match comes straight to the board, as an invitation does
    frames(20);
    beginLocalMatch();
    pass(4);
    EXPECT_EQ(timeScale(), 1);
    EXPECT_EQ(director().handScriptRef->raylineCarrommenLength, 17);
    EXPECT_THAT(markedPockets(), IsEmpty());
    EXPECT_FALSE(shown("PotLabel1"));
    EXPECT_EQ(manager().RigidBodyParent->childCount(), 0);
    EXPECT_EQ(director().resetCarrommenObj->getAllBelow<Body>(false).size(), 19u);
    navigator().LeaveTable();
    frames(10);
    startOver();
  }
}

TEST_F(LevelScreensTest, ThePagesOpenAtTheCurrentLevelAndTurnOneAtATime) {
  // One digit for each level from the first: 2 and 6 have one star, 4 has none and nobody has two.
  // Nine levels make the tenth the current one, which is on the second page of eight.
  shell().logicForUpdatingStars({"313031333"});
  enter({Screen::ONE_PLAYER_CAMPAIGN});
  frames(2);
  EXPECT_EQ(overlay(), "");
  EXPECT_THAT(levelsInSight(), ElementsAre(9, 10, 11, 12, 13, 14, 15, 16));
  // A swipe of 500 turns one page, as one of 100 does, and at the first page a further swipe back
  // changes nothing.
  for (const auto& [pixels, page] :
       {std::pair{-500.f, "3/8"}, {100.f, "2/8"}, {300.f, "1/8"}, {300.f, "1/8"}}) {
    swipe(pixels);
    EXPECT_EQ(text("Page"), page);
  }
  press("OneStar");
  EXPECT_THAT(levelsInSight(), ElementsAre(2, 6));
  press("TwoStars");
  EXPECT_EQ(dialog(), Dialog::DEFAULT_DIALOG);
  press("OK");
  press("CurrentLevel");
  EXPECT_EQ(text("Page"), "2/8");
  press("11");
  EXPECT_EQ(screen(), Screen::ONE_PLAYER_CAMPAIGN) << "it is locked";
  press("10");
  EXPECT_EQ(navigator().singlePlayerCampaignInfoRecievedFromUI, level(10));
  frames(8);
  EXPECT_EQ(overlay(), "");
}

TEST_F(LevelScreensTest, TheSketchPadWritesWhatItReads) {
  Object& screen = Object::createWidget("Pad", canvas().object());
  screen.rect()->stretch();
  auto& pad = buildShapePad(screen);
  const auto file = data.folder.path / "ShapeName.txt";
  pad.importDataRef->setValue("White^1.234^-0.5|black^0.0004^2|Black^1");
  press("IMPORT");
  press("BLACK");
  // No name is given yet, so this writes no file and shows the warning.
  press("EXPORT");
  EXPECT_FALSE(readFile(file));
  EXPECT_TRUE(shown("Warning"));
  for (const char* name : {"L1", "L2"}) {
    pad.inputFieldRef->setValue(name);
    press("EXPORT");
  }
  // Numbers get two decimals, but 0.0004 becomes a bare 0. The lower-case colour is lost while its
  // place is kept.
  const std::string line = "White^1.23^-0.50|0^2.00|Black^0^0\n\n";
  EXPECT_EQ(readFile(file), "*****L1*****\n" + line + "*****L2*****\n" + line);
}

}  // namespace
}  // namespace carrom
