/*
 * Fills the friend store by hand and checks the friends screen through what its rows show: their
 * order, scrolling, search, the one open row, and the challenge that starts from it. The helpers
 * read the rows from top to bottom, and expectWhole is repeated after scrolling and opening
 * because both move the rows or give them to other friends. A last test covers the invite tab,
 * whose pictures come from a small local web server.
 */
#include "LoopbackServer.h"
#include "game/social/People.h"
#include "scene/Faces.h"

using namespace carrom;
using enum screenItendifier;
using ::testing::ElementsAre;

namespace {

class FriendsScreenTest : public People {
 protected:
  static InviteFriendNewUI& friends() { return *InviteFriendNewUI::m_InviteFriendNewUI; }

  static std::vector<InviteFrienItemUI*> rows() {  // from the top down
    auto all = friends().listParent->getAllBelow<InviteFrienItemUI>(false);
    // Sorted by height on the screen, because a row is given to other friends while scrolling and
    // its place among the children says nothing about what is seen.
    std::ranges::sort(all, std::greater(), [](const auto* row) { return row->object().position().y; });
    return all;
  }
  static Texts names() {
    Texts all;
    // A star marks a common friend who is online, as in "Bob*".
    for (const auto* row : rows())
      all.push_back(row->name->text + (row->isCommon && row->getOnline() ? "*" : ""));
    return all;
  }
  // Waits longer than a second, because a touch that follows another within a second is ignored.
  // Tests that want it ignored use press alone.
  void touch(const std::string& name) {
    press(name);
    pass(1.1f);
  }
  static void addMany() {
    // The numbers have three digits throughout, so sorting by name gives P100 to P299 in counting
    // order, on which expectWhole relies.
    for (int i = 100; i < 300; ++i) add("P" + std::to_string(i));
  }

  // The rows follow each other without a gap, fill the view, and show friends who follow each other.
  static void expectWhole() {
    const Object& view = friends().scrollRect->object();
    const auto all = rows();
    // Gives the upper or lower edge of a row in the coordinates of the view, so that both can be
    // compared directly.
    const auto edge = [&](const InviteFrienItemUI* row, bool upper) {
      const Rect& rect = *row->object().rect();
      return view.toLocal(row->object().toWorld(vec3(upper ? rect.max() : rect.min(), 0))).y;
    };
    // The first row has to reach the top of the view within 1 unit. The last may end up to 9 above
    // the bottom, since 8 units lie between two rows.
    EXPECT_GE(edge(all.front(), true), view.rect()->max().y - 1);
    EXPECT_LE(edge(all.back(), false), view.rect()->min().y + 9);
    for (std::size_t i = 1; i < all.size(); ++i) {
      EXPECT_NEAR(edge(all[i - 1], false) - edge(all[i], true), 8, 0.1) << all[i]->friendID;
      // The number after the P goes up by one from row to row, so P101 has to be followed by P102.
      // A row left with an old friend would show here.
      EXPECT_EQ(toInt(all[i]->friendID.substr(1)), toInt(all[i - 1]->friendID.substr(1)) + 1);
    }
  }
  void wheel(float steps) {
    input.turnWheel({640, 300}, {0, steps});
    frames(2);
  }
};

}  // namespace

TEST_F(FriendsScreenTest, ListsThoseOnlineFirstAndFollowsWhoComesAndGoes) {
  enter(INVITE_SCREEN);
  EXPECT_EQ(text("NoPlayerFound"), " OOPS! NO FRIEND AVAILABLE ");
  const auto ann = add("Ann");
  add("Bob", true);
  add("Cäcilie Ann Müller");
  // Five people are added and three are listed: neither a global friend nor the player's own entry
  // gets a row.
  add("Stranger")->isGlobalFriend = true;
  core().CurrentUser->FriendId = add("Me")->FriendId();
  core().OnFriendListRetrieved();
  EXPECT_THAT(names(), ElementsAre("Bob*", "Ann", "Cäcilie Ann Müller..."));
  EXPECT_FALSE(shown("NoPlayerFound"));

  touch("Bob");
  ann->setStatus("online");
  core().OnNewFriendOnline(ann);
  // An id that belongs to no row must change nothing.
  friends().setOnlineStatus("nobody");
  // Being online, Al would stand ahead of Cäcilie in a fresh list. While Bob's row is open he is
  // put at the end, and Ann gets her star where she is.
  add("Al", true);
  core().OnFriendListRetrieved();
  EXPECT_THAT(names(), ElementsAre("Bob*", "Ann*", "Cäcilie Ann Müller...", "Al*"))
      << "nothing moves under a finger";
  EXPECT_TRUE(shown("GameModes"));

  EXPECT_EQ(rows()[1]->FriendPic->texture, avatarOf("Ann@guests"));
  // Pictures are told apart by their width, here 13.
  ann->AvatarImage = picture(13);
  core().OnVCardRecievedWithFbIdAndImage("Ann", ann->AvatarImage);
  EXPECT_EQ(rows()[1]->FriendPic->texture->width(), 13);
}

TEST_F(FriendsScreenTest, WaitsForTheLoginsListAndLeavesNoAlertBehind) {
  add("Ann");
  const auto alert = [] { return shown("AlertScreen") ? text("AlertScreen") : ""; };
  // Three ways for the wait to end: leaving the screen, clearing the lists, and an error in place
  // of the login's list. Only after the error is Ann, who is in the store already, listed.
  const std::pair<std::function<void()>, std::size_t> endings[] = {
      {[] { navigator().SwitchMainScreen(); }, 0},
      {[] { friends().ClearLists(); }, 0},
      {[] { core().BeginInvoke(CallbackMessages::MSG_LEADER_BOARD_ERROR, std::string("no")); }, 1}};
  for (const auto& [ending, listed] : endings) {
    enter(MAIN_SCREEN);
    // Makes the screen take the login's list as still to come. Without this it would have nothing
    // to wait for.
    LoginActivity::isResponseAvaialable = false;
    enter(INVITE_SCREEN);
    EXPECT_EQ(alert(), "Finding friends");
    ending();
    frames(3);
    EXPECT_EQ(alert(), "");
    EXPECT_EQ(rows().size(), listed);
  }
}

TEST_F(FriendsScreenTest, TwoHundredFriendsScrollByWheelAndDragWithARowOpen) {
  addMany();
  enter(INVITE_SCREEN);
  touch("P101");
  expectWhole();
  for (int i = 0; i < 40; ++i) {
    // Goes 25 steps down the list and 15 back up, checking the rows after each one.
    wheel(i < 25 ? -1 : 1);
    expectWhole();
  }
  EXPECT_FALSE(InviteFriendNewUI::lastClicked || shown("GameModes")) << "its row has had other friends since";
  wheel(-10000);
  expectWhole();
  EXPECT_EQ(names().back(), "P299");
  touch("P299");
  expectWhole();
  EXPECT_NO_THROW(widgets.whereToPress("Free style")) << "the open row comes into view";
  // Drags the list back toward its beginning. The rows are checked every five frames, so positions
  // on the way count as well as the last one.
  drag({640, 450}, {0, -400});
  for (int i = 0; i < 20; ++i) {
    frames(5);
    expectWhole();
  }
  EXPECT_NE(names().back(), "P299");
  wheel(10000);
  EXPECT_EQ(names().front(), "P100");

  // An open dialog has to hold the list still, and closing it gives the list back.
  dialogs().showDefaultDialog("A", "b");
  EXPECT_FALSE(friends().scrollRect->usable);
  closeDialog();
  EXPECT_TRUE(friends().scrollRect->usable);
}

TEST_F(FriendsScreenTest, OneRowIsOpenAtATimeAndTouchesCountOnceASecond) {
  addMany();
  enter(INVITE_SCREEN);
  const auto open = [] {
    return InviteFriendNewUI::lastClicked ? InviteFriendNewUI::lastClicked->friendID : "";
  };
  // Each pair is the friend touched and the one whose row is open afterwards. Touching P102 a
  // second time closes its row, so none is left.
  for (const auto& [name, opened] :
       {std::pair{"P101", "P101"}, {"P100", "P100"}, {"P102", "P102"}, {"P102", ""}}) {
    touch(name);
    EXPECT_EQ(open(), opened);
    expectWhole();
  }
  press("P101");
  // Comes right after the touch before it and is therefore dropped, which leaves P101 open.
  press("P100");
  EXPECT_EQ(open(), "P101");
  type("Search", "P299");
  // Four backspaces clear the field and P29 then matches P290 to P299. The 0 typed next leaves
  // only P290, and the press on it has to count although there was no pause after P291.
  type("Search", "\b\b\b\bP29");
  press("P291");
  type("Search", "0");  // hides that row
  press("P290");
  EXPECT_EQ(open(), "P290");
}

TEST_F(FriendsScreenTest, AfterASearchTheRowThatIsTouchedIsTheFriendWhoIsChallenged) {
  addMany();
  add("Nameless")->FriendName = "";
  core().FriendStore.GetFriend("P257")->AvatarImage = picture(11);
  // P257 comes before and after P157, so anything left over from the previous challenge would
  // show. Only P257 has a picture, 11 wide, and P157 has to leave the opponent's picture empty.
  const struct {
    const char *name, *button, *expected;
  } cases[] = {{"P257", "Free style", "P257 7 freestyle P257@guests free"},
               {"P157", "Pot the queen", "P157 7 potthequeen P157@guests"},
               {"P257", "Black and white", "P257 7 blackandwhite P257@guests"}};
  enter(INVITE_SCREEN);
  for (const auto& [name, button, expected] : cases) {
    wheel(-30);
    // The search tells small letters from capitals, so p1 finds nobody although there are names
    // with P1. It looks anywhere in a name, so 57 finds both P157 and P257.
    type("Search", "p1");
    EXPECT_EQ(text("NoPlayerFound"), " No matches found with p1");
    type("Search", "\b\b57");
    EXPECT_THAT(names(), ElementsAre("P157", "P257"));
    touch(name);
    press(button);
    ASSERT_EQ(screen(), BET_SCREEN);
    EXPECT_EQ(challenged(), expected);
    EXPECT_EQ(setUp().FriendType_, OutGameParent::FriendType::MY_FRIEND);
    EXPECT_EQ(core().opponentPicTex2D ? core().opponentPicTex2D->width() : 0,
              name == std::string("P257") ? 11 : 0);
    back();
    pass(0.5f);
  }
}

TEST_F(FriendsScreenTest, ATableWithoutABetNeedsAnOpenRowAndChips) {
  add("Ann");
  enter(INVITE_SCREEN);
  // No row is open yet, so there is nobody to challenge and the screen must stay. With Ann's row
  // open, no chips lead to a dialog, and a single chip is enough for a table without a bet.
  friends().OnFreeStyleClicked();
  EXPECT_EQ(screen(), INVITE_SCREEN);
  touch("Ann");
  pushMoney(0);
  friends().OnBlackWhiteClicked();
  EXPECT_TRUE(dialogs().isCurrentDialog(Kind::RUN_OUT_OF_CHIPS));
  dialogs().HideAllDialogs();
  pushMoney(1);
  friends().OnFreeStyleClicked();
  EXPECT_EQ(screen(), MATCH_MAKING_SCREEN);
  EXPECT_EQ(challenged(), "Ann 7 freestyle Ann@guests free");
  EXPECT_EQ(navigator().cameForFreestyle, "Invite_button");
}

TEST_F(FriendsScreenTest, TheSelectionPanelSlidesOverItsRowAndAway) {
  add("Ann");
  enter(INVITE_SCREEN);
  // The first round closes the panel with its cross and the second by choosing rules. Either way
  // the panel has to be gone.
  for (const bool challenges : {false, true}) {
    rows()[0]->onClickChallenegBtn();
    pass(1.5f);
    press(challenges ? "Pot the queen" : "Cross");
    pass(1.1f);
    EXPECT_FALSE(shown("selectionPanel"));
  }
  EXPECT_EQ(challenged(), "Ann 7 potthequeen Ann@guests");
}

TEST_F(FriendsScreenTest, TheInviteTabFetchesEachPictureAndTicksAllOrSome) {
  const LoopbackServer web([](const std::string& request) {
    return LoopbackServer::reply("200 OK",
                                 request.starts_with("GET /bad") ? "none" : *picture(request[5] - '0'));
  });
  InviteFriendNewUI::NotPlayingfriend = {{{"id", "1"}, {"name", "Al"}, {"url", web / "5"}},
                                         {{"id", "2"}, {"name", "Bo"}, {"url", web / "bad"}},
                                         {{"id", "3"}, {"name", "Cy"}, {"url", web / "6"}}};
  add("Ann");
  enter(INVITE_SCREEN);
  press("InviteTab");
  ASSERT_THAT(names(), ElementsAre("Al", "Bo", "Cy"));
  untilFetched([] { return rows()[2]->face().texture->width() == 6; });
  EXPECT_EQ(rows()[0]->face().texture->width(), 5);
  EXPECT_FALSE(rows()[1]->MyData->AvatarImage.own());

  const auto ticked = [] {
    std::string all;
    // One x or dash for each friend, followed by the caption of the button, as in "x--SELECT ALL".
    for (const auto& one : friends().allFriends) all += one->IsSelected ? "x" : "-";
    return all + friends().SelectedButtonText->text;
  };
  // The order matters, because SelectAll acts on its caption and ResetSelection clears the ticks
  // without changing it. After the reset the first press only turns UN SELECT back into SELECT
  // ALL, and the second ticks everybody.
  for (const auto& [button, expected] : {std::pair{"Toggle", "x--SELECT ALL"},
                                         {"SelectAll", "xxxUN SELECT"},
                                         {"Send", "xxxUN SELECT"},
                                         {"ResetSelection", "---UN SELECT"},
                                         {"SelectAll", "---SELECT ALL"},
                                         {"SelectAll", "xxxUN SELECT"}}) {
    press(button);
    EXPECT_EQ(ticked(), expected) << button;
  }
  touch("Al");
  // A row in the invite tab does not open when touched.
  EXPECT_FALSE(InviteFriendNewUI::lastClicked);
  press("ChallengeTab");
  EXPECT_THAT(names(), ElementsAre("Ann"));
  EXPECT_FALSE(shown("SelectAll"));
}
