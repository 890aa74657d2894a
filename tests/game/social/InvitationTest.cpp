/*
 * Has two other guests, bob and cy, open tables for the player through the service and follows
 * what becomes of each invitation: accepted, refused, withdrawn, lost with the connection, or
 * answered too late. In the lobby an invitation comes as a dialog and during a match as a bar. The
 * helpers wait for the service's word at each step, since hosts and player are separate
 * connections and the order of events would otherwise be open.
 */
#include "game/ServedGame.h"
#include "match/CarromGame.h"
#include "scene/GameManager.h"
#include "social/InvitationReceived.h"
#include "support/Guest.h"

using namespace carrom;
using enum screenItendifier;
using carrom::testing::Guest;

namespace {

// Other guests ask the player to their tables through the service.
class InvitationTest : public ServedGame {
 protected:
  Guest bob{service.port(), "bob"}, cy{service.port(), "cy"};
  const std::string me = core().CurrentUser->FriendJid->BareJid().Str();

  InvitationTest() {
    for (Guest* host : {&bob, &cy})
      host->jabber.onInviteCancellReceived.add([host](const auto&) { host->told.add("declined"); });
    EXPECT_TRUE(bob.logIn() && cy.logIn());
  }

  std::string invitedBy(Guest& host, const std::string& rules, int stake = 100) {  // gives the table
    // Shared with the handler, which stays registered after this function has returned. Without
    // shared ownership a later table of the same host would write to a record that is gone.
    const auto tables = std::make_shared<carrom::testing::Record<std::string>>();
    host.jabber.OnCreatePriveteTableSuccess.add(
        [tables](const TableData& made) { tables->add(made.tableId_); });
    TableData table;
    table.friendId_ = me;
    table.bootValue_ = std::to_string(stake);
    // The flag is false for blackandwhite only, so potthequeen is sent with the same true as
    // freestyle, and the last argument tells them apart.
    host.jabber.CreateCarromTable(table, "android", rules != "blackandwhite", stake, rules);
    return tables->wait(1).at(0);
  }
  static void closeUnheard(Guest& host,
                           const std::string& table) {  // the game hears of it with its next frame
    host.jabber.LeaveCarromTable(table);
    // Waits until the host is told that it has left, so the table is closed on the service before
    // the player's answer goes out.
    EXPECT_TRUE(host.hears("left '" + table + "'"));
  }
  void sitAt(const std::string& table) {
    // Comparing the id matters when the player changes tables: a game of the former table may
    // still be there, and its turn would end the next wait too early.
    until([&] { return CarromGame::getInstance() && CarromGame::getInstance()->tableId == table; });
    until([] { return CarromGame::getInstance()->tableState_ == ETableState::eTBLStateNotifyTurn; });
    waitUntil([] { return navigator().currentScreen == GAMEPLAY_SCREEN; });
    pass(1);
  }
  void accept(const std::string& table) {
    until([] { return shown("Dialog"); });
    press("ACCEPT");
    sitAt(table);
  }
  static std::string opponent() {
    // The other player is at index 2. A game must exist, so this may be called only once the
    // player sits at a table.
    return CarromGame::getInstance()->getPlayerAtIndex(2)->contact->FriendJid->Node();
  }
};

}  // namespace

TEST_F(InvitationTest, AnAcceptedInvitationLeadsToTheTableAndYesLeadsBackFromIt) {
  accept(invitedBy(bob, "potthequeen"));
  EXPECT_EQ(opponent(), "bob");
  EXPECT_EQ(GameManager::gameMode, "potthequeen");
  EXPECT_FALSE(DialogManagerUI::isDialogShown);

  navigator().ShowGameLeaveWarningDialogInScreenSwitcher();
  press("YES");
  pass(0.2f);
  EXPECT_TRUE(bob.hears("closed"));
  until([] { return navigator().currentScreen == MULTI_PLAYER; });
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::NONE);
}

TEST_F(InvitationTest, APlayerWhoQuitsBeforeTheFirstTurnGivesUpTheSeat) {
  invitedBy(bob, "freestyle");
  until([] { return shown("Dialog"); });
  press("ACCEPT");
  // The point between being matched and the first turn: an opponent has been found, but the game
  // is not on the screen yet.
  until([] { return navigator().currentScreen == MATCH_MAKING_SCREEN && navigator().ReturnIsOppFound(); });
  navigator().ShowGameLeaveWarningDialogInScreenSwitcher();
  press("YES");
  pass(0.2f);
  EXPECT_TRUE(bob.hears("closed"));
  roundTrip();
  // Long enough for a match that was about to start to pull the player back, which must not
  // happen.
  pass(10);
  EXPECT_EQ(navigator().currentScreen, MULTI_PLAYER);
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::NONE);
}

TEST_F(InvitationTest, TheHostHearsOfANoAndTheDialogGoesWhenTheHostDoes) {
  invitedBy(bob, "freestyle");
  const std::string second = invitedBy(cy, "freestyle");
  until([] { return core().getGamesList().size() == 2; });
  // Answers bob's invitation only. The dialog then stays up for cy's and goes when cy leaves the
  // table.
  press("CANCEL");
  EXPECT_TRUE(bob.hears("declined"));
  EXPECT_TRUE(shown("Dialog"));
  cy.jabber.LeaveCarromTable(second);
  until([] { return !shown("Dialog"); });
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
}

TEST_F(InvitationTest, AnInvitationGoesWithTheConnectionAndComesBackWithTheNextLogin) {
  // Bob's table stays open all the while, so the same id has to be offered again after the next
  // login.
  const std::string table = invitedBy(bob, "freestyle");
  until([] { return shown("Dialog"); });
  core().DoLogout(false);
  untilRetryIsDue();
  EXPECT_FALSE(shown("Dialog"));
  secondsToNextLogin();
  untilLoggedIn();
  accept(table);
}

TEST_F(InvitationTest, DuringAMatchABarAsksAndAcceptingChangesTheTable) {
  accept(invitedBy(bob, "freestyle"));
  // Uses other rules than the first table, so that the check of isFreestyle at the end proves that
  // the rules were changed along with the table.
  const std::string table = invitedBy(cy, "blackandwhite");
  until([] { return shown("Invitation"); });
  pass(0.5f);
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
  press("Accept");
  EXPECT_TRUE(bob.hears("closed"));
  sitAt(table);
  // Gives the end of bob's match time to arrive. It must not take the player away from cy's table.
  pass(10);
  EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
  EXPECT_EQ(opponent(), "cy");
  EXPECT_FALSE(GameManager::isFreestyle || DialogManagerUI::isDialogShown);
}

TEST_F(InvitationTest, AnAnswerThatComesToNothingLeavesTheMatchAsItIs) {
  const std::string mine = invitedBy(bob, "freestyle", 6000);
  accept(mine);
  // A closed table is accepted, a closed table is refused, and an open one is accepted that costs
  // too much. Leaving the match gives up 6000 of 10000 chips, and the 4000 left are fewer than the
  // 5000 asked.
  const struct {
    int stake;
    bool closes, accepts;
    std::string notice;
  } cases[] = {{100, true, true, "This table is no longer open."},
               {100, true, false, ""},
               {5000, false, true, "You have too few chips for that table."}};  // after giving up 6000
  for (const auto& one : cases) {
    pass(4);
    const std::string table = invitedBy(cy, "blackandwhite", one.stake);
    until([] { return !core().getGamesList().empty() && shown("Invitation"); });
    if (one.closes) closeUnheard(cy, table);
    // Answers through the bar itself, so that no frame comes in between in which the game could
    // learn that the table is closed.
    InvitationReceived& bars = *MainApplication::mApp->popUpScript;
    one.accepts ? bars.OnAccept() : bars.onReject();
    roundTrip();
    frames(2);
    EXPECT_EQ(shown("Notice") ? text("Notice") : "", one.notice);
    EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
    EXPECT_EQ(core().m_tableId, mine);
    EXPECT_EQ(core().chips(), 10000);
    EXPECT_TRUE(GameManager::isFreestyle);
  }
  EXPECT_TRUE(cy.hears("declined"));
}

TEST_F(InvitationTest, WhoIsRefusedDuringASearchKeepsNoSeatBehindTheLobby) {
  navigator().SwitchToMultiPlayerScreen();
  navigator().PlayFreeStyle(100);
  until([] { return CarromGame::getInstance(); });
  const std::string table = invitedBy(bob, "freestyle");
  until([] { return shown("Dialog"); });
  closeUnheard(bob, table);
  // Called directly for the same reason: the game must not yet know that the table has been
  // closed.
  dialogs().OnDoubleButtonTypePopupButton2Clicked();
  until([] { return dialog() == "Message: This table is no longer open."; });
  roundTrip();
  EXPECT_EQ(navigator().currentScreen, MULTI_PLAYER);
  // Looks for a table at the same stake as the player's search. Finding one player there, cy
  // alone, shows that the seat from the search was given up.
  cy.join(100);
  roundTrip();
  EXPECT_TRUE(cy.hears("table 0 with 1"));
}

TEST_F(InvitationTest, WhoHasLostAllChipsComesBackFromTheStoreAndCanPlayAgain) {
  // The stake is everything the player owns. After bob's shots he has 20000 and the player
  // nothing, which brings up the offer to buy chips.
  const std::string table = invitedBy(bob, "freestyle", 10000);
  accept(table);
  bob.shoot(Jid(table), {1, 2, 3, 4, 5, 6, 7, 8});
  ASSERT_TRUE(bob.hears("owns 20000"));
  roundTrip();
  waitUntil([] { return shown("Dialog"); });
  press("BUY CHIPS");
  pass(1);
  ASSERT_EQ(navigator().currentScreen, STORE_SCREEN_V2);

  closeUnheard(bob, table);
  roundTrip();
  pass(1);
  press("OK");  // the service's gift
  press("Back");
  pass(1);
  EXPECT_TRUE(shown("BottomOpponentLeft")) << "no rematch is offered at a table that has closed";
  navigator().goBack();
  roundTrip();
  EXPECT_TRUE(shown("MultiPlayer"));
  // Taking a seat at the usual stake of 100 works only if there are chips again and nothing of the
  // closed table is left.
  accept(invitedBy(cy, "freestyle"));
}
