/*
 * Raises the game's dialogs through DialogManagerUI or through incoming events, answers them as a
 * player would, and checks what follows. The fixture's dialog() gives the open dialog as one line
 * of text, or an empty string when none is open; press() and back() answer it, and told gathers
 * what was reported, for timesTold() to count. Dialogs wait in a queue, so many tests raise
 * several at once and read off which one comes after an answer. Further down come invitations,
 * leaving a game, the rules, and the older DialogManager with its small pop-ups, which keeps a
 * queue of its own.
 */
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"
#include "game/DialogFixture.h"
#include "records/TimeHelper.h"
#include "scene/GameManager.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/legacy/DialogManager.h"
#include "shell/legacy/PopUps.h"
#include "store/legacy/StoreItem.h"

using namespace carrom;
using enum screenItendifier;
using enum DialogManagerUI::dialogType;

namespace {

using DialogTest = DialogFixture;
using Raise = std::function<void(DialogManagerUI&)>;

// In the form dialog() returns: heading, text, then the button labels, joined by bars. The retry
// test expects the very same dialog again and again, hence one constant.
const std::string kNoInternet =
    "NO INTERNET|You need to have a active internet connection for this feature|OK|RETRY";

// Raises a dialog that takes a heading and a text.
Raise with(void (DialogManagerUI::*show)(const std::string&, const std::string&)) {
  // The member pointer is captured by value because the returned function is stored in tables and
  // called long after with() has returned.
  return [show](DialogManagerUI& dialogs) { (dialogs.*show)("Head", "Text"); };
}

}  // namespace

// A dialog of the same kind as the one on screen replaces it at once; any other waits its turn. So
// "Two" and then "Three" take over from "One", while the queue grows to chips, "Four", chips. The
// chips dialog may wait there twice because it is compared with the shown dialog, not with the
// waiting ones.
TEST_F(DialogTest, DialogsComeInTheirOrderAndOneOfTheShownKindTakesItsPlace) {
  dialogs().showDefaultDialog("One", "1");
  dialogs().showDefaultDialog("Two", "2");
  dialogs().showRunOutOfChips();
  dialogs().showDefaultDialog("Three", "3");
  dialogs().showOnBoardingDialog("Four", "4");  // its button means something else, but not yet
  dialogs().showRunOutOfChips();
  // Kinds that have no dialog here, even a number cast to the enum, must be dropped without
  // leaving an entry, or the queue would not be empty after the last back() below. The quit dialog
  // is dropped too, as no game is running.
  for (const auto unknown : {FACEBOOK_CONNECT, CASH_TOURNEY_RULES, PURCHASE_STORE_ITEM, NONE, Kind{26}})
    dialogs().showDialog({"never", "Never", unknown});
  dialogs().showQuitDialog("Quit", "There is no game to leave");

  const std::string chips = "More Chips|You have run out of Chips.|WATCH VIDEO|BUY CHIPS";
  EXPECT_EQ(dialog(), "Three|3|OK");
  // press() throws when something covers the button, so this shows that the open dialog keeps
  // touches from the lobby.
  EXPECT_THROW(press("PlayOnline"), std::exception) << "the lobby lies behind it";
  press("OK");
  // "Four" reports this when it is answered. It was already waiting when OK was pressed on
  // "Three", and its meaning must not leak into that press.
  EXPECT_EQ(timesTold("Tutorial_Finished"), 0);
  for (const std::string& next : {chips, std::string("Four|4|OK"), chips}) {
    EXPECT_EQ(dialog(), next);
    EXPECT_TRUE(DialogManagerUI::isDialogShown);
    back();
  }
  EXPECT_EQ(dialog(), "");
  // The last back() closed a dialog, so it must not count as a wish to quit the program as well.
  EXPECT_FALSE(DialogManagerUI::isDialogShown || dialogs().isAnyDialogOpen() || engine.quitting());
}

TEST_F(DialogTest, EachButtonDoesItsWorkAndClosesTheDialog) {
  // Puts the id handed over by the event into told, where the "PLAY ANYWAY" row looks for it.
  const auto listener =
      dialogs().MobileErrorPlay.listen([&](const auto& id) { told.push_back("play " + id); });
  // A pointer to a member function without parameters fits Raise as it is: std::function calls it
  // on the DialogManagerUI it is given.
  const Raise noChips = &DialogManagerUI::showRunOutOfChips, share = &DialogManagerUI::OnAchievemenetClicked;
  // tourneyId changes after the dialog is raised, yet the row expects "play t1": the dialog has to
  // answer with the id it was raised with.
  const Raise number = [](auto& dialogs) {
    dialogs.ShowMobileErrorDialog("Head", "Text", "t1");
    dialogs.tourneyId = "t2";
  };
  const Raise skip = with(&DialogManagerUI::ShowSkipLevelDialog),
              buy = with(&DialogManagerUI::ShowBuyDiamonds);
  const Raise lost = with(&DialogManagerUI::showWatchVideoTapjoyOnLooseMultiplayer);
  const Raise full = with(&DialogManagerUI::ShowFullChanceDialog);
  const Raise debug = with(&DialogManagerUI::ShowMobileErrorDebugDialog);
  // With false, any answer leads to the main screen; with true, the player stays on the
  // multiplayer screen.
  const auto error = [](bool stays) -> Raise {
    return [stays](auto& dialogs) { dialogs.showConnectionErrorDialog("Text", stays); };
  };
  const auto plain = [](Kind kind) -> Raise {
    return [kind](auto& dialogs) { dialogs.showDialog({"Text", "Head", kind}); };
  };
  // The defaults describe a button that merely closes its dialog: the player stays on the
  // multiplayer screen, nothing is reported and no dialog follows. A row names only what differs
  // from that.
  const struct {
    Raise raise;
    std::string button;  // none: the back key
    screenItendifier leadsTo = MULTI_PLAYER;
    std::string tells = "", next = "";
  } cases[] = {
      {noChips, "WATCH VIDEO", MULTI_PLAYER, "video IAP_Store"},
      {noChips, "BUY CHIPS", STORE_SCREEN_V2},
      {noChips, "Cross"},
      {noChips, ""},
      {&DialogManagerUI::showMoreChipsWanted, "BUY CHIPS", STORE_SCREEN_V2},
      {lost, "WATCH VIDEO", MULTI_PLAYER, "video IAP_Store"},
      {lost, "EARN FREE CHIPS"},
      {error(false), "OK", MAIN_SCREEN},
      {error(false), "", MAIN_SCREEN},
      {error(true), "OK"},
      {&DialogManagerUI::showNoNetworkAvaialbeDialog, "OK"},
      {&DialogManagerUI::showNoNetworkAvaialbeDialog, "RETRY"},
      {&DialogManagerUI::showDialogAlreadyLoggedIn, "OK"},
      {plain(CREDITS_DIALOG), "OK"},
      {plain(LEVEL_UP), "OK"},
      {plain(COMBINED_RULES), "OK"},
      {plain(DAILYBONUS), "OK", MULTI_PLAYER, "Daily_Bonus_Ok"},
      {plain(CASH_ERROR), "OK", MAIN_SCREEN},
      {with(&DialogManagerUI::showOnBoardingDialog), "OK", MULTI_PLAYER, "Tutorial_Finished"},
      {share, "No Thanks"},
      {share, "Share", MULTI_PLAYER, "", "SIGN IN|YOU NEED TO SIGN IN FIRST|OK"},
      {skip, "SKIP", ONE_PLAYER_CAMPAIGN, "Tutorial_Finished"},
      {skip, "NO"},
      {buy, "BUY", STORE_SCREEN_V2_BUY_DIAMONDS},
      {buy, "LATER"},
      {number, "UPDATE", NUMBER_SCREEN},
      {number, "PLAY ANYWAY", MULTI_PLAYER, "play t1"},
      {number, "Cross"},
      {debug, "OKAY"},
      {debug, "UPDATE", NUMBER_SCREEN},
      {full, "CANCEL"},
  };
  // Each row starts on the multiplayer screen, so that MULTI_PLAYER in leadsTo means the button
  // led nowhere.
  for (const auto& one : cases) {
    navigator().SwitchToMultiPlayerScreen();
    one.raise(dialogs());
    SCOPED_TRACE(dialog() + ": " + one.button);
    ASSERT_NE(dialog(), "");
    // Cleared after raising and before pressing, so that only the reports caused by the button are
    // counted.
    told.clear();
    one.button.empty() ? back() : press(one.button);
    pass(0.3f);
    EXPECT_EQ(navigator().currentScreen, one.leadsTo);
    // The four counts are added and compared with a bool, which counts as 0 or 1. A row that tells
    // something must give exactly one report among these, and a silent row none; the next check
    // makes sure it is the right one.
    EXPECT_EQ(timesTold("video") + timesTold("play") + timesTold("Tutorial") + timesTold("Daily"),
              !one.tells.empty());
    EXPECT_TRUE(one.tells.empty() || timesTold(one.tells) == 1);
    EXPECT_EQ(dialog(), one.next);
    EXPECT_EQ(DialogManagerUI::isDialogShown, !one.next.empty());
    // "Share" leaves the sign-in dialog open. Without this sweep it would still be on screen when
    // the next row raises its own.
    dialogs().HideAllDialogs();
  }

  // Checked apart from the table because this button shows in the alert state, which the rows do
  // not compare.
  navigator().SwitchToMultiPlayerScreen();
  full(dialogs());
  press("VIEW LEADERBOARD");
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::LOADING);
}

// Whether a video is offered is settled when the dialog is raised. Videos become available before
// OK is pressed, yet OK only closes the dialog and starts none.
TEST_F(DialogTest, NoVideoIsOfferedWhereThereIsNoneNorShownUnasked) {
  hasVideos = false;
  dialogs().showRunOutOfChips();
  EXPECT_EQ(dialog(), "More Chips|You have run out of Chips.|OK|BUY CHIPS");
  hasVideos = true;
  press("OK");
  EXPECT_EQ(dialog(), "");
  EXPECT_EQ(timesTold("video"), 0);
}

// A web link is shown whole, query included, while a mail link is cut down to the bare address,
// without scheme or subject. The second notice takes the place of the first, which is still open.
TEST_F(DialogTest, ALinkThatNothingOpensIsShownToBeTakenDown) {
  platform.linkNotOpened("https://a.test/x?y=1");
  EXPECT_EQ(dialog(), "NOT OPENED|Nothing on this device opens\nhttps://a.test/x?y=1|OK");
  platform.linkNotOpened("mailto:help@a.test?subject=Carrom");
  EXPECT_EQ(dialog(), "NO MAIL PROGRAM|Please write to\nhelp@a.test|OK");
}

// The type decides together with the scheme. Upper and lower case do not matter in the scheme,
// type NONE opens nothing, and a web address inside a script link does not make it a web link. An
// empty link is reported instead of opened.
TEST_F(DialogTest, OnlyLinksToTheWebOrAStoreAreOpenedAndEachDialogKeepsItsOwn) {
  using enum AdminMsgData::EurlType;
  const struct {
    std::string url;
    AdminMsgData::EurlType type;
    Texts tells;
  } cases[] = {
      {"https://a.test/x", INLINE, {"open https://a.test/x"}},
      {"HTTP://a.test", OUTLINE, {"open HTTP://a.test"}},
      {"market://details?id=a", MARKET, {"open market://details?id=a"}},
      {"https://a.test", AdminMsgData::EurlType::NONE, {}},
      {"file:///etc/passwd", OUTLINE, {}},
      {"javascript:http://a.test", INLINE, {}},
      {"", OUTLINE, {"ADMIN_MSG URL_NULL"}},
  };
  // This dialog stays in front while the links are queued, so that all of them are waiting before
  // the first is answered.
  dialogs().showDefaultDialog("First", "All links wait behind this");
  for (const auto& one : cases) {
    // urlType is a single field shared by all link dialogs and is set before each showURLDialog
    // call. Every round overwrites it, so a dialog that read it only on "GO" would find the type
    // of the last row.
    dialogs().urlType = one.type;
    dialogs().showURLDialog("Message", "Text", one.url);
  }
  dialogs().showURLDialog("Message", "Text", "https://not.wanted.test");
  press("OK");
  for (const auto& one : cases) {
    told.clear();
    press("GO");
    EXPECT_EQ(told, one.tells) << one.url;
  }
  // The last link is declined and must not open. What comes up after it is the notice about a
  // refused link, which had to wait behind the link dialogs already in the queue.
  press("BACK");
  EXPECT_EQ(timesTold("open"), 0);
  EXPECT_TRUE(dialog().starts_with("NOT OPENED|"));
}

// With a network, "RETRY" just closes the dialog. Without one the dialog is raised anew, but
// behind those already waiting: "Next" is shown first and the network dialog returns after it.
TEST_F(DialogTest, RetryAsksAgainWhileThereIsNoNetworkAndNeverHidesTheNextDialog) {
  dialogs().showNoNetworkAvaialbeDialog();
  dialogs().showDefaultDialog("Next", "Text");
  press("RETRY");
  EXPECT_EQ(dialog(), "Next|Text|OK");
  press("OK");

  setNetwork(false);
  dialogs().showNoNetworkAvaialbeDialog();
  press("RETRY");
  EXPECT_EQ(dialog(), kNoInternet);
  dialogs().showDefaultDialog("Next", "Text");
  press("RETRY");
  EXPECT_EQ(dialog(), "Next|Text|OK");
  press("OK");
  EXPECT_EQ(dialog(), kNoInternet);
  press("OK");
  EXPECT_EQ(dialog(), "");

  // The network is still off here, so "SKIP" gives a notice in place of the level screen.
  dialogs().ShowSkipLevelDialog("Skip", "Text");
  press("SKIP");
  EXPECT_EQ(dialog(), "NO INTERNET|You Lost Your Internet Connection. No Level Skipping Took PLace|OK");
}

// Compares the horizontal places where the buttons would be pressed, so the order is checked as
// laid out on screen and not as listed in the dialog's text.
TEST_F(DialogTest, TheBrightButtonStandsOnTheRight) {
  navigator().SwitchToMultiPlayerScreen();
  const struct {
    Raise raise;
    std::string left, right;
  } cases[] = {{with(&DialogManagerUI::ShowSkipLevelDialog), "NO", "SKIP"},
               {with(&DialogManagerUI::ShowBuyDiamonds), "LATER", "BUY"},
               {&DialogManagerUI::showRunOutOfChips, "WATCH VIDEO", "BUY CHIPS"}};
  for (const auto& [raise, left, right] : cases) {
    raise(dialogs());
    EXPECT_LT(widgets.whereToPress(left).x, widgets.whereToPress(right).x) << right;
    dialogs().HideAllDialogs();
  }
}

// An alert on top only hides the dialog. The invitation must return unchanged with its sender
// still on the list, and a dialog raised meanwhile stays queued behind it.
TEST_F(DialogTest, AnAlertHidesTheDialogAndBringsItBackUnanswered) {
  navigator().SwitchToMultiPlayerScreen();
  invite("Bob");
  const std::string invitation = dialog();
  MainApplication::mApp->showMsgDialog("Connecting");
  dialogs().showDefaultDialog("Later", "Text");
  // An answer that arrives while the dialog is hidden must be ignored; otherwise the invitation
  // would be gone once the alert closes.
  dialogs().OnOkClicked(false);
  frames(2);
  EXPECT_EQ(dialog(), "");
  MainApplication::mApp->hideMsgDialog(false);
  EXPECT_EQ(dialog(), invitation);
  EXPECT_EQ(inviters(), Texts{"Bob"});
  press("CANCEL");
  EXPECT_EQ(dialog(), "Later|Text|OK");
}

// The connection error clears the alert and drops "Lost" from the queue. The invitation is not
// shown after the error is hidden either, but it is kept and comes back when
// enqueInviteDialogInQueue() is called.
TEST_F(DialogTest, AConnectionErrorSweepsAlertAndQueueAwayButKeepsInvitationsAside) {
  navigator().SwitchToMultiPlayerScreen();
  MainApplication::mApp->showMsgDialog("Connecting");
  dialogs().showDefaultDialog("Lost", "Text");
  invite("Bob");
  dialogs().showConnectionErrorDialog(MainApp::connectionLostText, false);
  EXPECT_TRUE(dialogs().isNoNetworkDialogShown());
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::NONE);
  dialogs().hideConnectionErrorDialog();
  EXPECT_EQ(navigator().currentScreen, MULTI_PLAYER);
  EXPECT_EQ(dialog(), "");
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
  dialogs().enqueInviteDialogInQueue();
  EXPECT_TRUE(dialog().starts_with("7|Bob|"));

  // From the invite screen the error leads to the main screen even with true as second argument,
  // unlike from the multiplayer screen in the button table above.
  navigator().SwitchToInviteScreen();
  dialogs().showConnectionErrorDialog("Text", true);
  EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
  EXPECT_EQ(dialog(), "Connection Error|Text|OK");
}

// The scrolled content must be at least as tall as the printed text, or its last lines could not
// be reached. Pressing OK then shows that 200 lines have not pushed the button out of reach.
TEST_F(DialogTest, AVeryLongTextScrollsAndLeavesTheButtonsOnTheScreen) {
  std::string text;
  for (int i = 0; i < 200; ++i) text += "Line " + std::to_string(i) + "\n";
  dialogs().showDefaultDialog("Long", text);
  const auto body = findObject("Dialog")->getBelow<ScrollView>();
  EXPECT_TRUE(body->vertical);
  EXPECT_GE(body->content->rect()->size().y, body->content->getBelow<Text>()->printedSize().y);
  press("OK");
  EXPECT_EQ(dialog(), "");
}

// --- Invitations

TEST_F(DialogTest, AnInvitationShowsWhoAsksForWhat) {
  // The two long names have ten and eleven letters. Ten fit as they are; eleven are cut to the
  // first eight and two dots. The nearby friend sits in a different store and must be found there
  // too.
  befriend("Nearby", core().nearByFriendStore);
  befriend("Abcdefghij", core().FriendStore);
  befriend("Abcdefghijk", core().FriendStore);
  // A sender found in neither store is shown as "Someone" and without a level, and an unknown game
  // word is shown as Pot The Queen.
  const struct {
    std::string sender, game, shown;
  } cases[] = {
      {"Abcdefghij", "freestyle", "7|Abcdefghij|wants to play with you|Freestyle"},
      {"Abcdefghijk", "blackandwhite", "7|Abcdefgh..|wants to play with you|Black and White match"},
      {"Nearby", "potthequeen", "7|Nearby|wants to play with you|Pot The Queen"},
      {"stranger", "other", "Someone|wants to play with you|Pot The Queen"},
  };
  for (const auto& one : cases) {
    push(one.sender, one.game, false);
    EXPECT_EQ(dialog(), one.shown + "|500|CANCEL|ACCEPT");
    // The back key turns the invitation down: the sender leaves the list, so nothing is carried
    // into the next row.
    back();
    EXPECT_EQ(dialog(), "");
    EXPECT_EQ(inviters(), Texts{});
  }
}

// Pictures arrive for any player, so one belonging to somebody else must leave the open invitation
// alone. The test picture is 3 by 5, and its height of 5 tells it from whatever is shown before.
TEST_F(DialogTest, TheChallengersPictureIsShownWhenItHasCome) {
  invite("bob");
  const auto picture = std::make_shared<const std::string>(Texture(3, 5).toPng());
  for (const std::string owner : {"cy", "bob"}) {
    core().OnVCardRecievedWithFbIdAndImage(owner, picture);
    EXPECT_EQ(findObject("Dialog")->descendant("Face")->get<Picture>()->texture->height() == 5,
              owner == "bob");
  }
  // The level is changed in the store, and the card that arrives next belongs to another player.
  // The dialog still has to show 8, so it reads the challenger's data afresh.
  core().FriendStore.GetFriendByJabberId(Jid("bob@guests"))->Level = 8;
  core().OnVCardRecievedWithFbIdAndImage("cy", picture);
  EXPECT_TRUE(dialog().starts_with("8|bob|")) << dialog();
}

// Ann withdraws while waiting behind "First" and is never shown; Bob withdraws while on screen and
// Cy moves up at once. Turning Cy down brings Dee, whose game sets the mode. Eve stays on the list
// but is not shown on the way to the table.
TEST_F(DialogTest, AnInvitationThatIsAnsweredOrWithdrawnMakesRoomForTheNext) {
  core().CurrentUser->Money = 5000;
  dialogs().showDefaultDialog("First", "Text");
  for (const char* name : {"Ann", "Bob", "Cy"}) invite(name);
  invite("Dee", "blackandwhite");
  invite("Eve");
  withdraw("Ann");
  press("OK");
  EXPECT_TRUE(dialog().starts_with("7|Bob|"));
  withdraw("Bob");
  EXPECT_TRUE(dialog().starts_with("7|Cy|"));
  press("CANCEL");
  EXPECT_TRUE(dialog().starts_with("7|Dee|"));
  press("ACCEPT");
  EXPECT_EQ(dialog(), "") << "nobody else asks on the way to the table";
  EXPECT_EQ(inviters(), Texts{"Eve"});
  EXPECT_EQ(GameManager::gameMode, "blackandwhite");
  EXPECT_FALSE(GameManager::isFreestyle);
  EXPECT_EQ(navigator().currentScreen, MATCH_MAKING_SCREEN);
}

TEST_F(DialogTest, AcceptingNeedsANetworkAndMoreChipsThanTheLeastBet) {
  // Exactly the least bet is not enough, as more is required; this is the edge of the rule.
  core().CurrentUser->Money = AppSettings::Instance().MinBetValue;
  invite("Bob");
  // Accepting without a network keeps the invitation open for another try. Accepting with too few
  // chips uses it up and offers chips instead.
  platform.phone.networkAllowed = false;
  dialogs().OnDoubleButtonTypePopupButton2Clicked();
  EXPECT_TRUE(dialog().starts_with("7|Bob|"));
  platform.phone.networkAllowed = true;
  press("ACCEPT");
  EXPECT_TRUE(dialog().starts_with("More Chips|"));
  EXPECT_EQ(inviters(), Texts{});
  EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
}

// While isDialogEnabled is false an invitation is kept but not shown.
// ShowDialogFromInactiveState() brings it up once the flag is set again.
TEST_F(DialogTest, WhileInvitationsAreHeldBackTheScreenStaysFree) {
  dialogs().isDialogEnabled = false;
  invite("Bob");
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
  dialogs().isDialogEnabled = true;
  dialogs().ShowDialogFromInactiveState();
  EXPECT_TRUE(dialog().starts_with("7|Bob|"));
}

// --- Leaving a game

TEST_F(DialogTest, NoKeepsTheMatchAndYesLeavesItWithoutAnsweringTheNextDialog) {
  // back() opens the question during a match, and back() on the question counts as "NO". Together
  // with the pressed "NO" that makes two cancelled exits and no confirmed one.
  beginLocalMatch();
  back();
  EXPECT_EQ(dialog(), "Quit Game|Sure you want to quit.|YES|NO");
  press("NO");
  back();
  back();
  EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
  EXPECT_EQ(timesTold("Pause_Menu Exit_and_cancel"), 2);
  EXPECT_EQ(timesTold("Pause_Menu Exit_and_confirm"), 0);

  back();
  // "Next" is waiting when "YES" is pressed. It must outlive the change of screen, unanswered, and
  // the exit must be reported once only, as a confirmed one.
  dialogs().showDefaultDialog("Next", "Text");
  told.clear();
  press("YES");
  waitUntil([] { return navigator().currentScreen != GAMEPLAY_SCREEN; });
  EXPECT_EQ(navigator().currentScreen, LOCAL_MULTIPLAYER);
  EXPECT_EQ(timesTold("Pause_Menu Exit_and_confirm"), 1);
  EXPECT_EQ(timesTold("Pause_Menu"), 1);
  EXPECT_EQ(dialog(), "Next|Text|OK");
  press("OK");
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
}

TEST_F(DialogTest, LeavingPracticeReportsHowLongItTook) {
  // The times lie on either side of the bounds: 60.5 seconds is past the first minute, and 481 is
  // one second more than eight minutes.
  const std::pair<float, std::string> cases[] = {
      {10, "0-60 seconds"}, {60.5f, "1-2 minutes"}, {481, "8+ minutes"}};
  for (const auto& [seconds, bucket] : cases) {
    navigator().SwitchToPracticeMode();
    pass(0.5f);
    // The timers are set up anew after the screen has opened, and the session timer starts before
    // the time is moved on, so the measured time is the one in the table.
    TimeHelper::getInstance().InitTimers();
    TimeHelper::getInstance().startTimer(TimerType::PracticeSessionMainMenu);
    TimeHelper::getInstance().Update(seconds);
    navigator().ShowGameLeaveWarningDialogInScreenSwitcher();
    press("YES");
    pass(0.2f);
    EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
    EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::NONE);
    EXPECT_EQ(timesTold("Practice_Session-Main_Menu " + bucket), 1);
  }
}

// Going to the main screen removes the first dialog and the question about leaving, since both
// belong to the game. The chips dialog was raised last and still has a meaning in the lobby, so it
// stays.
TEST_F(DialogTest, WhatBelongsToAGameGoesWithIt) {
  navigator().SwitchToPracticeMode();
  pass(0.5f);
  dialogs().showDefaultDialog("Chat Block", "Text");
  navigator().ShowGameLeaveWarningDialogInScreenSwitcher();
  dialogs().showRunOutOfChips();
  navigator().SwitchMainScreen();
  EXPECT_TRUE(dialog().starts_with("More Chips|"));
  back();
  EXPECT_EQ(dialog(), "");
}

// --- Rules

TEST_F(DialogTest, TheRulesOpenAtTheGameThatIsPlayedAndCanBeTurned) {
  // The number 160 stands in the freestyle text and not on the page about fouls, so it tells which
  // page is open.
  beginLocalMatch(MultiPlayerScreenState::FREESTYLE);
  dialogs().showRulesDialog();
  EXPECT_NE(read("Page").find("160"), std::string::npos);
  press("Fouls");
  EXPECT_EQ(read("Page").find("160"), std::string::npos);
  EXPECT_NE(read("Page").find("FOUL"), std::string::npos);
}

TEST_F(DialogTest, TheRulesOfALevelTellItsGoalAndOutlastALogin) {
  auto& hud = Object::create("level").add<SinglePLayerUIGovernor>();
  const auto level = make<SinglePlayerCampaignInfoData>();
  // No description is known for mode 4 at first, so the goal comes from a text built into the
  // game.
  level->mode_id = 4;
  level->levelNumber = 12;
  level->gameModeName = "Against the clock";
  navigator().singlePlayerCampaignInfoRecievedFromUI = level;
  navigator().currentScreen = ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN;
  MainApplication::mApp->SinglePLayerCampaign.AllModeDescriptionData = AllModeDescription{};
  dialogs().showRulesDialog();
  EXPECT_EQ(dialog(), "Against the clock|Level Number 12|Pot all the carommen before time runs out.|OK");

  // Two descriptions carry mode 4 and the later one is shown: "Be quick", not "Old".
  MainApplication::mApp->SinglePLayerCampaign.AllModeDescriptionData =
      AllModeDescription{{{4, "Old"}, {4, "Be quick"}, {5, "Other"}}};
  dialogs().showRulesDialog();
  dialogs().showDefaultDialog("Swept away", "Text");
  // The sweep takes "Swept away" out of the queue but spares the rules, which must still be open
  // after the login.
  dialogs().HideAllDialogs();
  dialogs().showNoNetworkAvaialbeDialog();
  dialogs().showDefaultDialog("Kept", "Text");
  // The login is handled in the frames that follow. It removes the dialog about the missing
  // network, while the rules and "Kept" remain.
  core().BeginInvoke(CallbackMessages::MSG_LOGGEDIN);
  frames(3);
  EXPECT_EQ(dialog(), "Against the clock|Level Number 12|Be quick|OK");
  press("OK");
  EXPECT_EQ(dialog(), "Kept|Text|OK");
  press("OK");
  EXPECT_EQ(dialog(), "");
  EXPECT_TRUE(hud.ReturnIsShownFirstDialog());
}

// --- The older queue and the small pop-ups

TEST_F(DialogTest, TheOlderQueueHoldsEachKindOnce) {
  using Older = DialogManager::dialogType;
  // Four requests of two kinds leave one open dialog and one waiting, because a kind that is
  // already there is not added again. Two presses of OK therefore empty the queue, and the bonus
  // is reported once.
  auto& older = Object::createWidget("Older", CanvasScript::m_CanvasScript->object()).add<DialogManager>();
  older.object().rect()->stretch();
  older.dialyBonusStr = "100 chips";
  for (const auto kind : {Older::RULES, Older::DAILYBONUS, Older::RULES, Older::DAILYBONUS})
    older.showDialog(kind);
  EXPECT_TRUE(shown("rulesDialog") && !shown("dailyBonusDialog"));
  press("OK");
  EXPECT_EQ(read("Older"), "Daily Bonus|100 chips|OK");
  press("OK");
  EXPECT_EQ(timesTold("Daily_Bonus_Ok"), 1);
  EXPECT_FALSE(DialogManager::isDialogShown);

  // The invitation arrives through the newer manager, whose dialog is then hidden so that it does
  // not cover the older one. The sender stays on the list, from which the older dialog takes its
  // text.
  invite("Bob", "potthequeen");
  dialogs().HideAllDialogs();
  older.showDialog(Older::FRIEND_INVITE);
  older.showDialog(Older::CONNECTION_ERROR);
  // The connection error is answered first. The invitation then follows once, although it was
  // asked for twice.
  older.enqueInviteDialogInQueue();
  press("OK");
  EXPECT_EQ(read("Older"), "Friend Invite|Bob has challenged you for a Pot The Queen match.|CANCEL|ACCEPT");
  press("CANCEL");
  EXPECT_EQ(read("Older"), "");
  EXPECT_EQ(inviters(), Texts{});
}

TEST_F(DialogTest, TheOlderQueueShowsAnItemFromItsSheetAndKeepsTouchesOffWithoutAPanel) {
  using Older = DialogManager::dialogType;
  auto& older = group(CanvasScript::m_CanvasScript->object(), "Older").add<DialogManager>();
  Object& tile = Object::create("tile");
  tile.setActive(false);
  tile.add<StoreItem>().OnStoreItemClicked();
  // The sheet holds four columns and two rows, so a part is 0.25 wide and 0.5 high. Index 1 is the
  // second column of the upper row, at 0.25 and 0.5 as heights count from the bottom; index 6 is
  // the third column of the lower row, at 0.5 and 0.
  VirtualStoreItemsDialog::VirtualItemImage = make<Texture>(4 * 96, 2 * 96);
  for (const auto& [index, part] :
       {std::pair{1, vec4(0.25f, 0.5f, 0.25f, 0.5f)}, {6, {0.5f, 0, 0.25f, 0.5f}}}) {
    VirtualStoreItemsDialog::selectedVirtualItem->Index = index;
    older.showDialog(Older::PURCHASE_STORE_ITEM);
    EXPECT_EQ(older.ItemToPurchase->part, part);
    press("CANCEL");
  }
  // The image is static and would otherwise outlive this test.
  VirtualStoreItemsDialog::VirtualItemImage = nullptr;

  pass(1);
  // The place is read before the dialog opens, and the touches are sent through input, because
  // press() throws for a covered button. The first touch must be swallowed; after OnOkClicked()
  // the same touch reaches the settings.
  const vec2 settings = widgets.whereToPress("Settings");
  older.showDialog(Older::ONWIN_TIME_MODE);
  for (const auto reached : {MAIN_SCREEN, SETTING_SCREEN}) {
    input.press(0, settings);
    frames(2);
    input.release(0, settings);
    frames(2);
    EXPECT_EQ(navigator().currentScreen, reached);
    older.OnOkClicked();
  }
}

// Calls are counted from 0, including those that show nothing: the first three show the pop-up,
// then only every fifth, at 5 and 10. Both buttons are used in turn, and neither ends the asking.
TEST_F(DialogTest, TheInvitationToSignInComesThreeTimesAndThenEachFifth) {
  AppSettings::Instance().FBLoginAskTimes = 0;
  auto& popUp = Object::createWidget("Ask", CanvasScript::m_CanvasScript->object()).add<FBDialog>();
  std::vector<int> shownAt;
  for (int count = 0; count < 12; ++count) {
    popUp.DisplayDlg("Text");
    if (!shown("SignIn")) continue;
    shownAt.push_back(count);
    press(count % 2 ? "OK" : "CANCEL");
  }
  EXPECT_EQ(shownAt, (std::vector{0, 1, 2, 5, 10}));
}

// Each opening adds the text's height to the first height of 100. Texts of 30, 30 and 10 give 130,
// 130 and 110; adding to the current height would give 160 the second time.
TEST_F(DialogTest, APopUpGrowsFromItsFirstHeight) {
  Object& popUp = Object::createWidget("PopUp");
  popUp.setActive(false);
  auto& text = Object::createWidget("Second", popUp).add<Text>();
  popUp.add<PopUpSizeScript>().SecondaryTextToShow = text;
  for (const float height : {30, 30, 10}) {
    text.object().rect()->sizeDelta.y = height;
    popUp.setActive(true);
    EXPECT_EQ(popUp.rect()->size(), vec2(100, 100 + height));
    popUp.setActive(false);
  }
}
