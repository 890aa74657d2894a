/*
 * Plays matches in a running game and checks what the panels beside the board, the power slider,
 * the menu and the chat show. Most tests start with sitDown(), which seats me and Bob and gives me
 * the turn; the others start a local game, open a screen directly or need no table. Events then go
 * in through the navigator, the hud or the core singletons, or as taps and key presses. Game time
 * moves on in pass(), frames() and waitUntil(), and afterwards the tests read objects found in the
 * scene. The panels exist only once a game screen is up, so the accessors for them must come after
 * that.
 */
#include <array>

#include "board/CarromBoardScript.h"
#include "board/StrikerBehaviorNew.h"
#include "engine/system/Sound.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Slider.h"
#include "game/MadeUpTable.h"
#include "game/WholeGame.h"
#include "match/CarromGame.h"
#include "scene/Faces.h"
#include "scene/GameManager.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "scene/hud/RowPanel.h"
#include "shell/dialogs/DialogManagerUI.h"

using namespace carrom;
using enum screenItendifier;

namespace {

class MatchHudTest : public WholeGame, protected MadeUpTable {
 protected:
  // GoogleTest builds a new fixture for each test, so a test may switch sound or chat off without
  // upsetting the next one. Name, chips and level come back in the expected texts: 2400 reads as
  // 2.4k.
  MatchHudTest() {
    settings().PowerStrikerPosition = true;
    settings().isChatON = true;
    settings().IsGameSoundEnabled = true;
    user().FriendName = "Ann";
    user().Money = 2400;
    user().Level = 12;
  }

  static AppSettings& settings() { return AppSettings::Instance(); }
  static CurrentUser& user() { return *MainApplication::mApp->m_currentUser; }
  static MainApp& core() { return *MainApp::m_mainApp; }
  static MultiPLayerIngameUIGovernor& hud() {
    return *MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  }
  static InGameUIGoverner& registry() { return *InGameUIGoverner::m_InGameUIGoverner; }
  // Looked up anew at each call, because a change of screen destroys the old objects. The result
  // is dereferenced untested, so a game screen must be up.
  static Object& mine() { return *registry().ReturnBaseImageForDisplayGameObj(); }
  static Object& theirs() { return *registry().ReturnBaseImageForDisplayOpp(); }
  static Object& slider() { return *registry().ReturnPowerStrikerGameObj(); }

  static std::string says(const Object& panel, const char* part) {
    return panel.descendant(part)->getBelow<Text>()->text;
  }
  // "w", "b" and "q" for the pieces that lie in its slots.
  static std::string pieces(const Object& panel) {
    std::string all;
    // activeSelf() leaves the parents out of account, so the row can also be read from a panel
    // that is hidden, as Bob's is during my turn. A look that is neither queen nor black counts as
    // white.
    panel.visit([&](const Object& object) {
      if (object.name != "Piece" || !object.activeSelf()) return;
      const auto is = [&](const char* look) {
        return object.get<Picture>()->texture == Texture::named(look);
      };
      all += is("Coin_queen") ? 'q' : is("Coin_black") ? 'b' : 'w';
    });
    return all;
  }
  // Its left and right edge, in pixels.
  static vec2 span(const Object& object) {
    const float a = object.toWorld(vec3(object.rect()->min(), 0)).x,
                b = object.toWorld(vec3(object.rect()->max(), 0)).x;
    // Sorted, because a turned or mirrored object can have its rect's minimum on the right.
    return {std::min(a, b), std::max(a, b)};
  }

  void sitDown(const char* rules = "blackandwhite") {
    // The order matters: the panel has to be there before a turn is given, and the slider is shown
    // only once the turn is mine.
    seat({me(), kBob}, rules);
    waitUntil([] { return shown("BaseImage"); });
    giveTurn(me());
    waitUntil([] { return shown("PowerStriker"); });
  }
  void giveTurn(const std::string& player) {
    // This overload hides the one of MadeUpTable, hence the qualified call. Each turn gets a
    // higher number than the one before, also when the same player is given two in a row.
    MadeUpTable::giveTurn(player, ++turns_);
    pass(0.5f);
  }
  // Hands the line straight to the hud, as coming from Bob.
  void hear(const std::string& words) {
    GameMessageStruct line;
    line.m_playerName = "Bob";
    line.m_message = words;
    hud().addChat(line);
  }
  void enter(screenItendifier screen) {
    navigator().switchScreen(screen);
    waitUntil([] { return shown("PowerStriker"); });
  }

 private:
  int turns_ = 0;
};

}  // namespace

TEST_F(MatchHudTest, BothPanelsTellWhoPlaysWithWhatAndTheOpponentsComesForTheirTurn) {
  sitDown();
  EXPECT_EQ(text("NameOfMode"), "BLACK AND WHITE");
  EXPECT_EQ(says(mine(), "Name"), "Ann");
  // The comparison is exact: my panel has two blanks before CHIPS, Bob's has one.
  EXPECT_EQ(says(mine(), "Chips"), "2.4k  CHIPS");
  EXPECT_EQ(says(mine(), "Level"), "LEVEL 12\n <color=#e7c27d>Black</color>");
  EXPECT_EQ(says(mine(), "Turn"), "YOUR TURN");
  EXPECT_FALSE(theirs().active());

  giveTurn(kBob);
  ASSERT_TRUE(theirs().active());
  EXPECT_FALSE(slider().active());
  EXPECT_EQ(says(theirs(), "Name"), "Bob");
  EXPECT_EQ(says(theirs(), "Chips"), "11.2k CHIPS");
  EXPECT_EQ(says(theirs(), "Level"), "LEVEL 9\n <color=#e7c27d>White</color>");
  EXPECT_EQ(says(theirs(), "Turn"), "PLAYING");
  EXPECT_EQ(says(mine(), "Turn"), "WAITING");
}

TEST_F(MatchHudTest, CountsFromTheServiceAreHeldToTheTenSlots) {
  sitDown();
  // The order is part of the test: 2 after 10 and -1 after 4000 show that pieces are taken away
  // again. 4000 is held to ten, nine white and the queen, and -1 to none.
  const std::pair<int, const char*> cases[] = {
      {3, "www"}, {10, "wwwwwwwwwq"}, {2, "ww"}, {4000, "wwwwwwwwwq"}, {-1, ""}};
  for (const auto& [count, row] : cases) {
    // My count comes first, the opponent's second. Mine stays 1, so my row has to remain a single
    // black piece whatever is sent for Bob.
    navigator().UpdateMultiplayerScore(1, count);
    EXPECT_EQ(pieces(theirs()), row) << count;
    EXPECT_EQ(pieces(mine()), "b");
    EXPECT_FALSE(shown("WinOverlay"));
  }
}

TEST_F(MatchHudTest, MyPanelHasBothScoresAndTheCoverOfADecidedMatchStays) {
  sitDown("freestyle");
  navigator().UpdateMultiplayerScore(155, 40);
  EXPECT_EQ(says(mine(), "Target"), "155/160");
  EXPECT_EQ(says(mine(), "Score"), "40");
  EXPECT_EQ(says(mine(), "Level"), "LEVEL 12") << "colours don't count";
  navigator().UpdateMultiplayerScore(175, 40);
  EXPECT_EQ(says(mine(), "Target"), "175/160");
  // 150 is below the 160 needed, yet the cover that came with 175 must not go away when a lower
  // count follows.
  navigator().UpdateMultiplayerScore(150, 40);
  EXPECT_TRUE(shown("WinOverlay"));
}

TEST_F(MatchHudTest, TheSmallScoreOfTheOtherGoesWhileTheirOwnCardIsShown) {
  sitDown();
  std::array<float, 2> heights{}, chips{};
  // The flag doubles as index into both arrays. Since my turn comes twice, slot 1 ends up with the
  // values measured after Bob's turn, so the card must also have grown back.
  for (const auto& [player, small] : {std::pair{me(), true}, {std::string(kBob), false}, {me(), true}}) {
    giveTurn(player);
    EXPECT_EQ(mine().descendant("Rival")->active(), small);
    EXPECT_FALSE(theirs().descendant("Rival")->active());
    // The card is measured on my panel in both cases, also while Bob plays.
    heights[small] = mine().get<RowPanel>()->card->rect()->size().y;
    chips[small] = mine().descendant("Chips")->position().y;
  }
  EXPECT_GT(heights[true] - heights[false], 30) << "it leaves no gap on the card";
  EXPECT_FLOAT_EQ(chips[true], chips[false]) << "and moves nothing";
}

TEST_F(MatchHudTest, MyStakeIsNotGoneBeforeTheLastShotHasBeenSeen) {
  sitDown();
  giveTurn(kBob);
  SendShotData shot;
  // The shot is seen for 3 seconds. After 2.5 the new record has arrived but the old chips must
  // still stand; one more second makes 3.5, and the 700 may show.
  shot.shotTime = 3;
  core().getAppDelegate().onStrikerShotReceived(kId, shot);
  frames(3);
  user().Money = 700;
  MainApplication::mApp->onUpdateUserInMainApplicationRecieved();
  pass(2.5f);
  EXPECT_EQ(says(mine(), "Chips"), "2.4k  CHIPS");
  pass(1);
  EXPECT_EQ(says(mine(), "Chips"), "700  CHIPS");
}

TEST_F(MatchHudTest, WhereOnlyTheQueenWinsPointsHaveNoTarget) {
  sitDown("potthequeen");
  // 170 would have passed the 160 of freestyle. Here the number stands without a target and
  // decides nothing.
  navigator().UpdateMultiplayerScore(170, 40);
  EXPECT_EQ(says(mine(), "Target"), "170");
  EXPECT_TRUE(shown("Goal"));
  EXPECT_FALSE(shown("WinOverlay"));
}

TEST_F(MatchHudTest, TwoPeopleOnOneDeviceHaveColoursButNeitherChipsNorLevels) {
  core().StartLocalGame("Ann", "Ben", MultiPlayerScreenState::BLACK_AND_WHITE);
  waitUntil([] { return shown("PowerStriker"); });
  // In a local game the first player has White, whereas sitDown() gives me Black. The level line
  // shrinks to the colour alone.
  for (const auto& [panel, colour] : {std::pair{&mine(), "White"}, {&theirs(), "Black"}}) {
    EXPECT_FALSE(panel->descendant("Chips")->activeSelf());
    EXPECT_EQ(says(*panel, "Level"), std::string("<color=#e7c27d>") + colour + "</color>");
  }
}

TEST_F(MatchHudTest, BeforeTheFirstTurnNobodyIsToldToPlayAndTheFirstPlayersPanelStays) {
  core().StartLocalGame("Ann", "Ben", MultiPlayerScreenState::FREESTYLE);
  waitUntil([] { return shown("BaseImage"); });
  // Counts how often the panel is switched off, which catches a flicker between two polls that a
  // look at active() would miss.
  struct Watch : Component {
    int hidden = 0;
    void onDisable() override { ++hidden; }
  };
  const Watch& watch = mine().add<Watch>();
  // The expectation sits inside the condition so that it is checked at each poll until the slider
  // appears, not just at the end.
  waitUntil([] {
    EXPECT_NE(says(theirs(), "Turn"), "YOUR TURN");
    return slider().active();
  });
  frames(1);
  EXPECT_EQ(says(mine(), "Turn"), "YOUR TURN");
  EXPECT_EQ(watch.hidden, 0);
  EXPECT_FALSE(theirs().active());
}

TEST_F(MatchHudTest, TheBackKeyClosesWhatLiesOverTheBoardBeforeItAsksToQuit) {
  sitDown();
  // Without a phrase in this list the chat button opens nothing, and the second round would fail.
  core().PdmList.push_back(make<PDMMessage>("Good luck", false, 1));
  for (const auto& [button, layer] :
       {std::pair{"MenuButton", "IngameMenuOpen"}, {"ChatButton", "ChatScreen"}}) {
    press(button);
    pass(0.4f);
    ASSERT_TRUE(shown(layer));
    input.pressBack();
    pass(0.4f);
    EXPECT_FALSE(shown(layer) || DialogManagerUI::isDialogShown) << layer;
    EXPECT_TRUE(shown(button) && slider().active()) << layer;
  }
  // With nothing left over the board, the same key now brings up the question.
  input.pressBack();
  pass(0.4f);
  EXPECT_TRUE(DialogManagerUI::isDialogShown);
}

TEST_F(MatchHudTest, TheLastSecondsOfMyTurnAreCountedAndHeard) {
  sitDown();
  const auto waitForSecond = [&](const char* second) {
    waitUntil([&] { return says(mine(), "Seconds") == second; });
  };
  // Two frames let the hud react to the change made just before, so each call tells the state
  // after it.
  const auto warns = [&] {
    frames(2);
    return hud().warning->running();
  };
  waitForSecond("11");
  EXPECT_FALSE(warns());
  waitForSecond("8");
  EXPECT_TRUE(warns());
  // A turn lasts 30 seconds, so with 8 left the dial is filled to 8/30, about 0.27.
  EXPECT_NEAR(mine().descendant("Time")->get<Picture>()->fill(), 8 / 30.f, 0.01f);

  // Each cause of silence is tried and undone by itself within the warning time, which runs on
  // meanwhile; at 1 second the sound has ended anyway.
  settings().IsGameSoundEnabled = false;
  EXPECT_FALSE(warns());
  settings().IsGameSoundEnabled = true;
  hud().OnConnectionLost(true, "");
  EXPECT_FALSE(warns());
  hud().OnConnectionLost(false, "");
  EXPECT_TRUE(warns());
  waitForSecond("1");
  EXPECT_FALSE(warns());

  giveTurn(kBob);
  waitUntil([&] { return says(theirs(), "Seconds") == "5"; });
  EXPECT_FALSE(warns()) << "that is Bob's worry";

  giveTurn(me());
  waitForSecond("5");
  EXPECT_TRUE(warns());
  // Shoots directly on the board script, without the slider. The clock had 5 seconds left, so only
  // the shot can have ended the warning.
  navigator().gameManagerScript->carromBoardScript->shootStriker(5);
  EXPECT_FALSE(warns()) << "the shot came in time";
}

TEST_F(MatchHudTest, PanelsAndSliderKeepClearOfTheBoardOnEitherSideOfAnyWindow) {
  sitDown();
  for (const bool sliderLeft : {true, false}) {
    for (const auto& [width, fromEdge] :
         {std::pair{960.f, 65.f}, {1080.f, 75.f}, {1224.f, 112.f}, {1600.f, 112.f}}) {
      SCOPED_TRACE(testing::Message() << width << (sliderLeft ? " left" : " right"));
      engine.screen = {width, 720};
      frames(3);
      // The space on either side of the board, which takes 0.89 of the height: at a width of 960
      // it is (960 - 640.8) / 2 = 159.6 pixels.
      const float room = (width - 720 * 0.89f) / 2;
      // My panel lies on the side away from the slider and Bob's on the slider's side. His is
      // hidden during my turn, but its rect can still be measured.
      const vec2 left = span(sliderLeft ? theirs() : mine()), right = span(sliderLeft ? mine() : theirs());
      EXPECT_GT(left.x, 0);
      EXPECT_LT(left.y, room);
      EXPECT_GT(right.x, width - room);
      EXPECT_LT(right.y, width);
      // The distances are scaled by 1.5 at this height: 65 becomes 97.5, so at a width of 960 the
      // slider stands at 97.5 or 862.5.
      EXPECT_NEAR(slider().position().x, sliderLeft ? fromEdge * 1.5f : width - fromEdge * 1.5f, 0.1f);
    }
    press("MenuButton");
    pass(0.4f);
    // This switch toggles, so the first round moves the slider to the right for the second one.
    press("Power on the right");
    press("CloseMenu");
    pass(0.4f);
    EXPECT_TRUE(slider().active());
  }
}

TEST_F(MatchHudTest, TheMenuSwitchesSoundAndVibrationAndAsksBeforeLeaving) {
  sitDown();
  settings().IsPlayerTurnVibrateEnabled = true;
  press("MenuButton");
  pass(0.4f);
  press("Sound");
  EXPECT_FALSE(settings().IsGameSoundEnabled);
  EXPECT_TRUE(registry().ReturnSoundOff()->active() && !registry().ReturnSoundOn()->active());
  press("Vibration");
  EXPECT_FALSE(settings().IsPlayerTurnVibrateEnabled);
  press("Vibration");
  EXPECT_TRUE(registry().ReturnVibrateOn()->active() && !registry().ReturnVibrateOff()->active());
  // Only the question may appear; the game screen stays until it is answered.
  press("BackToLobby");
  EXPECT_TRUE(DialogManagerUI::isDialogShown);
  EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
}

TEST_F(MatchHudTest, TheMenuOpensOnTheSideOfItsButton) {
  sitDown();
  for (const bool right : {true, false, true}) {
    // The button changes sides with each press of the switch below, so three rounds cover both
    // directions of the move.
    ASSERT_EQ(span(*registry().ReturnMenuButtonGameObj()).x > engine.screen.x / 2, right);
    press("MenuButton");
    pass(0.4f);
    const vec2 menu = span(*findObject("MenuPanel"));
    // The gap between the menu and the window's edge on that side, allowed from 10 to 40 pixels.
    EXPECT_NEAR(right ? engine.screen.x - menu.y : menu.x, 25, 15);
    press("Power on the right");
    press("CloseMenu");
    pass(0.4f);
  }
}

TEST_F(MatchHudTest, ASliderThatIsHeldWhenADialogComesFallsBackWithoutAShot) {
  sitDown();
  pass(0.5f);
  const Slider& power = *slider().get<Slider>();
  const auto& striker = *navigator().gameManagerScript->m_strikerBehaviorScript;
  const vec2 middle(slider().toWorld(vec3(slider().rect()->min() + slider().rect()->size() / 2.f, 0)));
  // Pulls the slider to its middle and leaves the finger down, so that the caller decides how the
  // pull ends.
  const auto pull = [&] {
    input.press(0, middle - vec2(0, 30));
    frames(1);
    input.drag(0, middle);
    pass(0.4f);
  };
  // The finger is lifted once while the dialog is still open and once after it was closed. In
  // neither case may the old pull go on or shoot.
  for (const bool closedFirst : {false, true}) {
    pull();
    ASSERT_GT(power.value(), 0);
    input.pressBack();
    pass(0.4f);
    ASSERT_TRUE(DialogManagerUI::isDialogShown);
    EXPECT_EQ(power.value(), 0);
    if (closedFirst) navigator().getDialogManagerScript->OnOkClicked();
    // Moves the held finger further, which must not give the slider a value that the release would
    // turn into a shot.
    input.drag(0, middle + vec2(0, 20));
    frames(2);
    input.release(0, middle + vec2(0, 20));
    frames(2);
    EXPECT_EQ(striker.strikerState, StrikerState::READY_TO_SHOOT);
    navigator().getDialogManagerScript->OnOkClicked();
    pass(0.5f);
  }
  pull();
  engine.pause(true);  // the window is minimised
  frames(2);
  engine.pause(false);
  EXPECT_EQ(power.value(), 0);
  input.release(0, middle);
  frames(2);
  EXPECT_EQ(striker.strikerState, StrikerState::READY_TO_SHOOT);
  // The counterpart to the cases above: the same pull, undisturbed, does shoot, so the striker was
  // not simply blocked.
  pull();
  input.release(0, middle);
  frames(2);
  EXPECT_EQ(striker.strikerState, StrikerState::STRIKER_SHOT) << "the next pull counts";
}

TEST_F(MatchHudTest, ATurnThatComesWhileTheMenuIsOpenHasItsSliderOnceItIsClosed) {
  sitDown();
  giveTurn(kBob);
  press("MenuButton");
  // The turn comes while the menu covers the board. The slider has to wait, but the turn must not
  // be forgotten.
  giveTurn(me());
  EXPECT_FALSE(slider().active());
  press("CloseMenu");
  pass(0.4f);
  EXPECT_TRUE(slider().active());
}

TEST_F(MatchHudTest, ReceivedChatIsKeptAndShownOnlyWhileChatIsOn) {
  sitDown();
  std::string speech;
  // In UTF-8 each é takes two bytes, so this makes 400 bytes. The cut at 256 falls after 128 whole
  // letters and splits none.
  for (int i = 0; i < 200; ++i) speech += "é";
  hear("first");
  hear(speech);
  EXPECT_EQ(text("chatMessage"), speech.substr(0, 256) + "...");
  EXPECT_EQ(text("chatMessage/Sender"), "Bob");
  // After 3 seconds the message is half faded, and 1.1 seconds later it is gone. It has to be, or
  // the check after "unheard" would find the old one.
  pass(3);
  EXPECT_NEAR(findObject("chatMessage")->parent()->get<Group>()->alpha(), 0.55f, 0.05f);
  pass(1.1f);

  settings().isChatON = false;
  hud().OnChatBlockSuccess();
  EXPECT_TRUE(shown("ChatOffButton") && !shown("ChatButton"));
  hear("unheard");
  EXPECT_FALSE(shown("chatMessage"));
  // My own words are shown even with chat off, but they don't join the list, which keeps the two
  // lines heard before.
  hud().createChatMessage("mine");
  EXPECT_EQ(text("chatMessage"), "mine");
  EXPECT_EQ(hud().GetChatList().size(), 2u);
}

TEST_F(MatchHudTest, ALostConnectionCoversTheBoardAndClosesTheChat) {
  sitDown();
  core().PdmList.clear();
  press("ChatButton");
  EXPECT_FALSE(shown("ChatScreen")) << "there is nothing to say";
  core().PdmList.push_back(make<PDMMessage>("Good luck", false, 1));
  press("ChatButton");
  EXPECT_TRUE(shown("ChatScreen") && !shown("ChatButton"));

  hud().OnConnectionLost(true, "Trying to reconnect \n37");
  EXPECT_EQ(text("ConnectionLost"), "Trying to reconnect \n37");
  // press() throws when the object can't be reached, which here means that the cover takes the
  // tap.
  EXPECT_THROW(press("PowerStriker"), std::exception);
  hud().OnConnectionLost(false, "");
  EXPECT_FALSE(shown("ConnectionLost") || shown("ChatScreen"));
  EXPECT_TRUE(shown("ChatButton"));
}

TEST_F(MatchHudTest, ATapOnAFaceOpensThatPlayersProfileAndTheBackKeyClosesIt) {
  sitDown();
  // Bob's panel is hidden during my turn, so his face can be tapped only in his.
  giveTurn(kBob);
  core().CurrentUser->FriendName = "Ann";
  for (const auto& [panel, name] : {std::pair{&theirs(), "Bob"}, {&mine(), "Ann"}}) {
    // Taps at the place on the screen instead of pressing by name, since both panels have a part
    // called Picture.
    const vec2 face(panel->descendant("Picture")->position());
    input.press(0, face);
    input.release(0, face);
    frames(3);
    ASSERT_TRUE(shown("ProfileScreen"));
    EXPECT_EQ(text("Portrait/Name"), name);
    input.pressBack();
    pass(0.5f);
    EXPECT_FALSE(shown("ProfileScreen") || DialogManagerUI::isDialogShown);
  }
}

TEST_F(MatchHudTest, NamesChipsAndPicturesThatComeLateReachThePanels) {
  core().myPicTex2D = nullptr;
  sitDown();
  const auto face = [](const Object& panel) { return panel.descendant("Picture")->get<Picture>()->texture; };
  core().myPicTex2D = make<Texture>();
  core().opponentPicTex2D = make<Texture>();
  // Only the opponent's picture is announced. Mine is just put in place, and the panel has to have
  // it within the same two frames.
  core().OnOpponentImageDownloadedSuccess();
  frames(2);
  EXPECT_EQ(face(mine()), core().myPicTex2D);
  EXPECT_EQ(face(theirs()), core().opponentPicTex2D);

  // The second record has no name, so it must be passed over as a whole: its 5 chips may not
  // replace the 700 either.
  for (const auto& [name, chips] : {std::pair{"Anna", 700}, {"", 5}}) {
    user().FriendName = name;
    user().Money = chips;
    MainApplication::mApp->onUpdateUserInMainApplicationRecieved();
    EXPECT_EQ(says(mine(), "Name"), "Anna") << "a record without a name isn't known yet";
    EXPECT_EQ(says(mine(), "Chips"), "700  CHIPS");
  }
}

TEST_F(MatchHudTest, AnOpponentWithoutAPictureNeverHasMyFace) {
  for (const std::string& chosen : MainApplication::guestAvatarArray()) {
    MainApplication::mApp->_scale_tex = chosen;
    // JPEG loses detail, so my picture becomes a new texture that need not match the named one
    // exactly. The opponent's face must differ from my choice all the same.
    core().myPicTex2D = Texture::fromBytes(Texture::named(chosen)->toJpeg());
    EXPECT_NE(opponentFace(), Texture::named(chosen)) << chosen;
  }
}

TEST_F(MatchHudTest, NothingOfAnEarlierGameRemains) {
  sitDown();
  navigator().UpdateMultiplayerScore(3, 2);
  hear("gg");
  // Switching the hud off and on stands for a new game. Score, message and chat list were filled
  // before, so leftovers would show.
  hud().object().setActive(false);
  hud().object().setActive(true);
  EXPECT_EQ(pieces(mine()), "");
  EXPECT_FALSE(shown("chatMessage"));
  EXPECT_TRUE(hud().GetChatList().empty());
  std::vector<float> heights;
  for (const auto& row : mine().get<RowPanel>()->rows()) heights.push_back(row->localPosition().y);
  // Comparing the whole list also fixes the number of rows: a second start must not add to the
  // four or push them down.
  EXPECT_EQ(heights, (std::vector<float>{0, -90, -145, -230}));
}

TEST_F(MatchHudTest, PracticeHasNoPanelsAndTheSearchOnlyMine) {
  enter(PRACTICE_MODE);
  EXPECT_TRUE(shown("MenuButton"));
  EXPECT_FALSE(shown("BaseImage") || shown("BaseImageOpp") || shown("ChatButton"));
  // A Ref turns false once its object is destroyed, which shows that the slider is really gone and
  // not just hidden.
  const Ref<Object> earlier = slider();

  navigator().SwitchMainScreen();
  pass(0.5f);
  EXPECT_FALSE(earlier || registry().ReturnMenuButtonGameObj());

  enter(SEARCH_OPPONENT_MODE_SCREEN);
  EXPECT_EQ(says(mine(), "Label"), "SEARCHING FOR OPPONENT....");
  EXPECT_TRUE(mine().active() && !theirs().active());
}

TEST_F(MatchHudTest, TheRowsOfALevelStackByTheirHeightsAndBonusesFadeEachByItself) {
  enter(PRACTICE_MODE);
  RowPanel& panel = *mine().get<RowPanel>();
  // Practice leaves the panel hidden, so it is switched on by hand to build rows in it.
  mine().setActive(true);
  Object& dial = panel.add(RowPart::kLevelTimer);
  RowPanel::show(*dial.parent(), RowPart::kTimerGround);
  const Object &counter = panel.add(RowPart::kCounter), &level = panel.add(RowPart::kLevel);
  panel.stack();
  // Rows stack downwards from 0: the dial's takes 105, the counter's 70, which puts the level at
  // -175.
  EXPECT_EQ(counter.parent()->localPosition().y, -105);
  EXPECT_EQ(level.parent()->localPosition().y, -175);
  EXPECT_EQ(level.parent()->childCount(), 1);
  EXPECT_FLOAT_EQ(dial.rect()->size().y, mine().rect()->size().x / 2.5f);
  // y grows upwards, so the card's lower edge must lie below the last row.
  EXPECT_LT(panel.card->toWorld(vec3(panel.card->rect()->min(), 0)).y, level.position().y);

  const Ref<Object> first = panel.addNote(RowPart::kBonusText, "+5", {155, -245});
  // The notes start 3 seconds apart. At 4.1 seconds the first has gone while the second, 1.1
  // seconds old, must still be there, so they can't share one clock.
  pass(3);
  const Ref<Object> second = panel.addNote(RowPart::kBonusText, "+10", {155, -245});
  pass(1.1f);
  EXPECT_FALSE(first);
  EXPECT_TRUE(second && second->active());
}
