/*
 * Checks the bars that slide in over the game: notices, achievements, friends coming and going,
 * scores and invitations. Tests put entries in through the bars, the service events or an
 * invitation, then let time pass and compare the texts that appeared with the expected order. The
 * fixture's watch() does most of that work by logging each change of the visible text. Several
 * tests begin a match on this device first, because turns, logouts and invitations are handled
 * differently there.
 */
#include "board/handScript.h"
#include "engine/widgets/Picture.h"
#include "game/DialogFixture.h"
#include "match/CarromViewController.h"
#include "scene/GameManager.h"
#include "service/CarromJabber.h"
#include "shell/navigation/OutGameUIGoverner.h"

using namespace carrom;
using enum inGameNotificationEnum;

namespace {

class NoticeBarTest : public DialogFixture {
 protected:
  // Texts that are visible together come joined by "|", so a notice above an invitation reads as
  // one string.
  static std::string allBars() { return read("PopUp"); }
  static void notice(const std::string& text) { bars().ShowInGameNotification(text, TEXT_NOTIFY); }
  static void unlock(const std::string& name) {
    AchievementData achievement;
    achievement.name = name;
    core().OnAchievementUnlocked(achievement);
  }
  // Makes the player a friend first, as someone outside the friend store gets no bar. An empty
  // status is shown as offline.
  static void comes(const std::string& name, const std::string& status) {
    const auto player = befriend(name, core().FriendStore);
    player->setStatus(status);
    core().OnNewFriendOnline(player);
  }
  static Handle<Texture> pictureOf(const std::string& bar) {
    return findObject(bar)->child("Picture")->get<Picture>()->texture;
  }
  // All that the bars show in that time, in its order.
  Texts watch(float seconds) {
    // Counts 60 frames to a second, so 14.5 seconds are 870 frames. A bar that stands already is
    // logged on the first frame, because the last text starts out empty.
    Texts seen;
    std::string last;
    for (int left = static_cast<int>(seconds * 60); left > 0; --left) {
      frames(1);
      // The exchange hands back the old text, while the right side refers to the variable that now
      // holds the new one, so this compares the frame before with this frame. Empty gaps are not
      // logged but are remembered, so the same text after a gap counts as a second bar.
      if (std::exchange(last, allBars()) != last && !last.empty()) seen.push_back(last);
    }
    return seen;
  }
  void logOut() {
    core().DoLogout(false);
    // Tests go on as logged out right after this, so it returns once the service says so.
    waitUntil([] { return !core().IsLoggedIn(); });
  }
};

const std::string kBobAsks = "Bob wants to play with you |REJECT|ACCEPT";

}  // namespace

TEST_F(NoticeBarTest, WhatComesTogetherIsShownInItsOrderAndWhatHasNothingToShowHoldsNothingBack) {
  GameManager::isFreestyle = true;
  notice("Foul");
  // From here to the stranger nothing may appear: an empty text, two kinds that are silent in free
  // style, a kind that has no bar here, and a player who was never added as a friend. None of them
  // may stop the achievement and the friends behind them.
  notice("");
  bars().ShowInGameNotification("", QUEEN_NOTIFY);
  bars().ShowInGameNotification("", FIRST_TURN_NOTIFY);
  bars().ShowInGameNotification("Waiting", BUY_CHIPS_WAITING);
  core().OnNewFriendOnline(make<Friend>(Gender::Unknown, "Stranger", "stranger", "stranger@guests"));
  unlock("First win");
  comes("Bob", "online");
  comes("Cy", "");
  EXPECT_EQ(watch(14.5f), (Texts{"Foul", "First win|UNLOCKED", "Bob is online", "Cy is offline"}));
  EXPECT_EQ(allBars(), "");
  EXPECT_EQ(timesTold("Achievement_unlocked: First win"), 1);

  // Outside free style the same two kinds, again with an empty text, show the bars' own texts.
  GameManager::isFreestyle = false;
  bars().ShowInGameNotification("", QUEEN_NOTIFY);
  bars().ShowInGameNotification("", FIRST_TURN_NOTIFY);
  EXPECT_EQ(watch(7), (Texts{bars().queenPotText, bars().FirstTurnText}));
}

TEST_F(NoticeBarTest, ALaterBarTakesThePlaceOfTheLastAndStaysItsWholeTime) {
  notice("One");
  pass(2.5f);
  notice("Two");
  // One has stood for 2.5 seconds and gives way at once, so no frame of this watch still shows it.
  // Three follows Two in the same way, still stands after 2.9 seconds and is gone after 3.5.
  EXPECT_EQ(watch(2.5f), Texts{"Two"});
  EXPECT_EQ(allBars(), "Two");
  unlock("Three");
  EXPECT_EQ(watch(2.9f), Texts{"Three|UNLOCKED"});
  EXPECT_NE(allBars(), "");
  pass(0.6f);
  EXPECT_EQ(allBars(), "");
}

TEST_F(NoticeBarTest, TheEndOfAMatchClearsItsNoticesWhenTheShownBarHasGone) {
  notice("One");
  notice("Two");
  unlock("Stays");
  notice("Three");
  // Two and Three are still waiting and are dropped. One is first in line and still has its time,
  // and the achievement is kept because it does not belong to the match.
  bars().clearAllInGameNotification(false);
  EXPECT_EQ(watch(12), (Texts{"One", "Stays|UNLOCKED"}));
}

TEST_F(NoticeBarTest, ALogoutEmptiesTheQueuesButAMatchOnThisDeviceNeedsNoLogin) {
  notice("Old");
  notice("Old too");
  unlock("Old");
  logOut();
  // Gives a bar that was up at the logout time to leave, so whatever the watch saw after the login
  // would have come from the old queues.
  pass(4);
  core().BeginInvoke(CallbackMessages::MSG_LOGGEDIN);
  EXPECT_EQ(watch(1), Texts{});

  beginLocalMatch();
  notice("One");
  notice("Two");
  logOut();
  notice("Three");
  EXPECT_EQ(watch(11), (Texts{"One", "Two", "Three"}));
}

TEST_F(NoticeBarTest, AFriendDoesNotDisturbMyTurn) {
  beginLocalMatch();
  handScript& hand = *navigator().gameManagerScript->handScriptRef;
  ASSERT_TRUE(hand.isCurrentPlayer);
  comes("Bob", "online");
  EXPECT_EQ(watch(1), Texts{});
  hand.isCurrentPlayer = false;
  comes("Cy", "away");
  // Bob's notice was kept during my turn, not dropped, so it comes before Cy's. One second is too
  // short for Cy to follow.
  EXPECT_EQ(watch(1), Texts{"Bob is online"});
}

TEST_F(NoticeBarTest, AFriendWhoComesAndGoesHasOneBarWithTheLastWord) {
  notice("Foul");
  const auto bob = befriend("Bob", core().FriendStore);
  // Five changes for one friend end in a single bar. It carries the last status, away, but keeps
  // its first place in line, ahead of Turn.
  for (const char* status : {"online", "", "online", "", "away"}) {
    bob->setStatus(status);
    core().OnNewFriendOnline(bob);
  }
  notice("Turn");
  EXPECT_EQ(watch(10), (Texts{"Foul", "Bob is away", "Turn"}));

  beginLocalMatch();
  handScript& hand = *navigator().gameManagerScript->handScriptRef;
  core().OnNewFriendOnline(bob);
  EXPECT_EQ(watch(1), Texts{});
  hand.isCurrentPlayer = false;
  core().OnNewFriendOnline(bob);
  EXPECT_EQ(watch(4), Texts{"Bob is away"}) << "my turn kept the first bar away";
}

TEST_F(NoticeBarTest, OfManyWhoComeAndGoTheNewestThreeHaveABar) {
  // Guests 37, 38 and 39 keep their bars, in the order in which they came. Foul is not counted
  // among the three.
  for (int i = 0; i < 40; ++i) comes("Guest " + std::to_string(i), "");
  notice("Foul");
  EXPECT_EQ(watch(14), (Texts{"Guest 37 is offline", "Guest 38 is offline", "Guest 39 is offline", "Foul"}));
  comes("Guest 0", "online");
  EXPECT_EQ(watch(1), Texts{"Guest 0 is online"}) << "who was left out comes later";
}

TEST_F(NoticeBarTest, AnAchievementWaitsForTheShotThatBroughtItAndHoldsNoFoulBack) {
  beginLocalMatch();
  // Puts the achievement off, so the foul that was queued after it is shown first.
  CarromViewController::getInstance()->setNextTime(2);
  unlock("First win");
  notice("Foul");
  EXPECT_EQ(watch(6), (Texts{"Foul", "First win|UNLOCKED"}));
}

TEST_F(NoticeBarTest, AnAchievementShowsItsKeptPictureButNoFileFromElsewhere) {
  replaceFile(dataDirectory() / "Kept.png", Texture(3, 5).toPng());
  // This file really exists, so the second case below fails to show it because the name holds a
  // path, not because nothing is there. The height of 5 tells a kept picture from the stand-by
  // one.
  replaceFile(dataDirectory() / "other" / "Kept.png", Texture(3, 5).toPng());
  for (const auto& [name, found] :
       {std::pair{"Kept", true}, {"other/../other/Kept", false}, {"None", false}}) {
    unlock(name);
    frames(3);
    EXPECT_EQ(pictureOf("Achievement")->height() == 5, found) << name;
  }
}

TEST_F(NoticeBarTest, ScoresFollowEachOtherAfterFourSecondsWithTheirPictures) {
  for (const char* text : {"REBOUND (+10)", "4 POTSTREAK (+100)", "COMBO CASE (+10)"})
    bars().ShowPopup(text, "");
  EXPECT_EQ(pictureOf("Score"), Texture::named("Rebound"));
  EXPECT_EQ(watch(3.9f), Texts{"REBOUND (+10)"});
  EXPECT_EQ(watch(3.9f), Texts{"4 POTSTREAK (+100)"});
  // A potstreak has no picture of its own, so the picture is switched off and does not keep the
  // one from the rebound.
  EXPECT_FALSE(bars().object().child("Side/Score/Picture")->activeSelf());
  pass(1);
  EXPECT_EQ(pictureOf("Score"), Texture::named("combo"));
  bars().ShowPopup("Dropped", "");
  // Drops the score that still waits and leaves the one on display to finish, so Dropped never
  // appears.
  bars().clearAllPopUp();
  EXPECT_EQ(watch(8), Texts{"COMBO CASE (+10)"});
}

TEST_F(NoticeBarTest, AWishForARematchIsNotOfferedToWhoHasAskedAlready) {
  const Object& result = *OutGameUIGoverner::m_OutGameUIGoverner->ReturnMatchMakingObj();
  bars().ShowInGameNotification("", OPPONENT_LEFT);
  // The order of the cases matters: having asked already, the player keeps the panel about the
  // opponent who left, and just the second pass may swap it for the offer. Neither kind makes a
  // bar, as the empty watch at the end shows.
  for (const bool asked : {true, false}) {
    OutGameParent::m_OutGameParent->IsRematchRequestSentFromMySide = asked;
    bars().ShowInGameNotification("Opponent wants to play again.", PLAY_AGAIN);
    EXPECT_EQ(result.child("BottomOpponentLeft")->activeSelf(), asked);
    EXPECT_EQ(result.child("BottomPlayAgain")->activeSelf(), !asked);
  }
  EXPECT_EQ(watch(1), Texts{});
}

TEST(NoticeText, IsCutBetweenCharacters) {
  const auto letters = [](int count) {
    std::string text;
    while (count-- > 0) text += "é";
    return text;
  };
  // Each é takes two bytes in UTF-8, so a cut by bytes would keep 30 letters where 60 are
  // expected. The dots begin at 60 characters, even though nothing is lost there yet, and an empty
  // text becomes one space.
  const std::pair<std::string, std::string> cases[] = {{"", " "},
                                                       {letters(59), letters(59)},
                                                       {letters(60), letters(60) + "..."},
                                                       {letters(61), letters(60) + "..."}};
  for (const auto& [text, shown] : cases) EXPECT_EQ(InvitationReceived::TextFormatter(text), shown);
}

// --- Invitations during a match

TEST_F(NoticeBarTest, AnInvitationWaitsForItsAnswerAndHoldsNoNoticeBack) {
  beginLocalMatch();
  invite("Bob");
  invite("Cy");
  notice("Foul");
  notice("Turn");
  // Bob's bar stays through the whole watch while notices come and go beside it, and Cy waits
  // behind it. The second entry is the gap between the two notices.
  EXPECT_EQ(watch(10), (Texts{"Foul|" + kBobAsks, kBobAsks, "Turn|" + kBobAsks, kBobAsks}));
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
  press("Reject");
  pass(0.5f);
  EXPECT_EQ(inviters(), Texts{"Cy"});
  EXPECT_TRUE(allBars().starts_with("Cy wants"));
}

TEST_F(NoticeBarTest, AnInviterHasNobodysFaceUntilTheirPictureComes) {
  beginLocalMatch();
  invite("Bob");
  pass(0.5f);
  EXPECT_EQ(pictureOf("Invitation"), Texture::named("player_avatar"));
  const auto picture = make<const std::string>(Texture(3, 5).toPng());
  // The picture is kept with the friend before the event tells of it. No frame passes before the
  // check, so the bar must change within the call.
  core().FriendStore.GetFriend("Bob")->AvatarImage = picture;
  core().OnVCardRecievedWithFbIdAndImage("Bob", picture);
  EXPECT_EQ(pictureOf("Invitation")->height(), 5);
}

TEST_F(NoticeBarTest, AnInvitationThatGoesCutsNoNoticeShort) {
  beginLocalMatch();
  invite("Bob");
  notice("Foul");
  notice("Turn");
  pass(0.5f);
  withdraw("Bob");
  pass(1.5f);
  // Two seconds in, Foul stands alone: the leaving invitation has neither ended it nor brought
  // Turn forward.
  EXPECT_EQ(allBars(), "Foul");
}

TEST_F(NoticeBarTest, AcceptingAnswersTheInvitationThatIsShownAndNothingWhileItSlidesOut) {
  beginLocalMatch();
  // A reference to the match's own field, so each check below sees whether an acceptance took
  // effect.
  auto& partner = OutGameParent::m_OutGameParent->FriendType_;
  partner = OutGameParent::FriendType::NOT_FRIEND;
  invite("Ann");
  pass(0.5f);
  withdraw("Ann");
  ASSERT_NE(allBars(), "");
  // The withdrawn bar still has its text while it slides out, but its invitation is gone, so
  // accepting it may change nothing.
  bars().OnAccept();
  EXPECT_EQ(partner, OutGameParent::FriendType::NOT_FRIEND);
  pass(0.5f);
  EXPECT_EQ(allBars(), "");

  invite("Bob", "potthequeen");
  invite("Cy");
  pass(0.5f);
  press("Accept");
  // The second acceptance falls while Bob's bar is leaving. It must not be taken for Cy, who is
  // next and has to remain among the inviters.
  bars().OnAccept();
  EXPECT_EQ(partner, OutGameParent::FriendType::MY_FRIEND);
  EXPECT_EQ(inviters(), Texts{"Cy"});
}

TEST_F(NoticeBarTest, AnInvitationThatIsWithdrawnWhileItWaitsIsNeverShown) {
  beginLocalMatch();
  notice("One");
  notice("Two");
  invite("Ann");
  invite("Bob");
  withdraw("Ann");
  EXPECT_EQ(watch(10), (Texts{"One", "Two", kBobAsks}));
  // Notices outlive a logout during a match on this device, but an open invitation does not.
  logOut();
  pass(0.5f);
  EXPECT_EQ(allBars(), "");
}

TEST_F(NoticeBarTest, AnInvitationThatIsOpenWhenTheMatchBeginsBecomesABar) {
  const auto beginning = navigator().OnScreenChange.listen([](screenItendifier screen) {
    // Sends the invitation at the moment the match screen opens, between lobby and match. Asking
    // for an empty list of inviters keeps a repeated event from sending it twice.
    if (screen == screenItendifier::MATCH_MAKING_SCREEN && inviters().empty()) {
      befriend("Bob", core().FriendStore);
      send("Bob", "freestyle", false);
    }
  });
  beginLocalMatch();
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
  EXPECT_EQ(allBars(), kBobAsks);
}
