/*
 * Plays invitations through from end to end: two guests log in to the local service, open tables
 * for the player, and the game answers with a dialog or, during a match, a bar. `invitedBy`
 * returns the table's id, which `accept` and `sitAt` use to wait for the right match. The tests
 * cover accepting, quitting, declining, a lost connection and a change of tables, and check both
 * the game's screens and what the host hears.
 */
#include "ServedGame.h"
#include "match/CarromGame.h"
#include "scene/GameManager.h"
#include "support/Guest.h"

using namespace carrom;
using enum screenItendifier;
using carrom::testing::Guest;

namespace {

// Other guests ask the player to their tables through the service.
class InvitationTest : public ServedGame {
 protected:
  // The base class has started the service and logged the player in by now, so the port is known.
  Guest bob{service.port(), "bob"}, cy{service.port(), "cy"};
  const std::string me = core().CurrentUser->FriendJid->BareJid().Str();

  InvitationTest() {
    // Only Bob writes down a refusal, so only he can be asked for "declined".
    bob.jabber.onInviteCancellReceived.add([this](const auto&) { bob.told.add("declined"); });
    EXPECT_TRUE(bob.logIn() && cy.logIn());
  }

  std::string invitedBy(Guest& host, const std::string& rules) {  // gives the table
    // Shared because the listener stays with the host after this function returns and may still be
    // called when the host opens another table.
    const auto tables = std::make_shared<carrom::testing::Record<std::string>>();
    host.jabber.OnCreatePriveteTableSuccess.add(
        [tables](const TableData& made) { tables->add(made.tableId_); });
    TableData table;
    table.friendId_ = me;
    table.bootValue_ = "100";
    host.jabber.CreateCarromTable(table, "android", rules != "blackandwhite", 100, rules);
    // Blocks until the service has confirmed the table, so the id is valid when the test goes on.
    return tables->wait(1).at(0);
  }
  void sitAt(const std::string& table) {
    // A match at an earlier table may still be there, so the id is compared too. This wait must
    // come first, as the next one uses the instance without a null check.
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
  // Stops between finding the opponent and the start of play; `sitAt` would wait for the first
  // turn and miss this moment.
  until([] { return navigator().currentScreen == MATCH_MAKING_SCREEN && navigator().ReturnIsOppFound(); });
  navigator().ShowGameLeaveWarningDialogInScreenSwitcher();
  press("YES");
  pass(0.2f);
  EXPECT_TRUE(bob.hears("closed"));
  roundTrip();
  // Ten seconds give whatever the match making had still planned time to happen; the screen must
  // stay the same.
  pass(10);
  EXPECT_EQ(navigator().currentScreen, MULTI_PLAYER);
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::NONE);
}

TEST_F(InvitationTest, TheHostHearsOfANoAndTheDialogGoesWhenTheHostDoes) {
  invitedBy(bob, "freestyle");
  const std::string second = invitedBy(cy, "freestyle");
  // Both must be there before the press, so that Cy's invitation can take the place of Bob's when
  // that one is declined.
  until([] { return core().getGamesList().size() == 2; });
  press("CANCEL");
  EXPECT_TRUE(bob.hears("declined"));
  // Now it asks for Cy, whose leaving must close it.
  EXPECT_TRUE(shown("Dialog"));
  cy.jabber.LeaveCarromTable(second);
  until([] { return !shown("Dialog"); });
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
}

TEST_F(InvitationTest, AnInvitationGoesWithTheConnectionAndComesBackWithTheNextLogin) {
  const std::string table = invitedBy(bob, "freestyle");
  until([] { return shown("Dialog"); });
  core().DoLogout(false);
  untilRetryIsDue();
  EXPECT_FALSE(shown("Dialog"));
  // Moves the clock on by hand until the login is tried; waiting alone would never make it due.
  secondsToNextLogin();
  untilLoggedIn();
  // Nobody invites again: the service itself must repeat the invitation to the same table.
  accept(table);
}

TEST_F(InvitationTest, DuringAMatchABarAsksAndAcceptingChangesTheTable) {
  accept(invitedBy(bob, "freestyle"));
  const std::string table = invitedBy(cy, "blackandwhite");
  until([] { return shown("Invitation"); });
  pass(0.5f);
  EXPECT_FALSE(DialogManagerUI::isDialogShown);
  // The bar's button is "Accept", the dialog's "ACCEPT".
  press("Accept");
  EXPECT_TRUE(bob.hears("closed"));
  sitAt(table);
  // Leaves time for late effects of giving up Bob's table, which must not take the player away
  // from Cy's.
  pass(10);
  EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
  EXPECT_EQ(opponent(), "cy");
  EXPECT_FALSE(GameManager::isFreestyle || DialogManagerUI::isDialogShown);
}
