/*
 * Plays challenges from the player's friends screen against a second guest, bob, who is connected
 * to the same service. The player's side is driven by pressing buttons, while bob's side is a
 * listener that notes what reaches him and records the tables he is asked to. Tests wait for these
 * notes before they answer or go on, since the two sides talk only through the service.
 */
#include "game/ServedGame.h"
#include "shell/navigation/OutGameParent.h"
#include "support/Guest.h"

using namespace carrom;
using enum screenItendifier;

namespace {

// The friends screen, filled by the service. Bob has logged in after it was opened.
class ChallengeTest : public ServedGame {
 protected:
  carrom::testing::Record<std::string> tables;
  carrom::testing::Guest bob{service.port(), "bob"};

  ChallengeTest() {
    bob.jabber.OnFriendInvitationReceived.add([this](const std::string& table, auto&, auto&,
                                                     const std::string& stake, bool withdrawn, bool,
                                                     const std::string& rules) {
      // The note reads "withdrawn" or, for example, "freestyle for 100". Only a real invitation
      // adds a table, so the number of tables equals the number of challenges.
      bob.told.add(withdrawn ? "withdrawn" : rules + " for " + stake);
      if (!withdrawn) tables.add(table);
    });
    navigator().SwitchToInviteScreen();
    frames(2);
    EXPECT_TRUE(bob.logIn());
    until([] { return shown("Online"); });
  }

  void challengeBob(const std::string& rules) {
    // The order is fixed: the row has to be open before the rules can be chosen, and the rules
    // lead to the screen with the bet.
    for (const std::string& button : {std::string("Friend"), rules, std::string("PlayBet")}) {
      pass(0.4f);
      press(button);
    }
  }
};

}  // namespace

TEST_F(ChallengeTest, AfterANoTheNextChallengeCanBeMadeAtOnce) {
  std::size_t round = 0;
  for (const auto& [button, word] : {std::pair{"Black and white", "blackandwhite"},
                                     {"Free style", "freestyle"},
                                     {"Pot the queen", "potthequeen"}}) {
    challengeBob(button);
    ASSERT_TRUE(
        bob.hears(word + std::string(" for ") + std::to_string(OutGameParent::m_OutGameParent->BetAmount)));
    roundTrip();
    // Waiting for as many tables as there have been rounds makes sure that the newest one is
    // answered and not that of the round before. The false declines.
    bob.jabber.replyInviteToPrivateTable(tables.wait(++round).back(), false);
    until([] { return dialog().starts_with("Invitation Cancelled"); });
    roundTrip();
    press("OK");
    EXPECT_EQ(navigator().currentScreen, INVITE_SCREEN);
    EXPECT_EQ(dialog(), "");
  }
  // Three refused challenges have cost no chips.
  EXPECT_EQ(core().chips(), 10000);
}

TEST_F(ChallengeTest, WhoStopsWaitingWithdrawsTheInvitation) {
  challengeBob("Free style");
  pass(1);
  EXPECT_EQ(text("OppPanel/Details"), "bob");
  EXPECT_FALSE(shown("Unknown"));
  tables.wait(1);
  roundTrip();
  navigator().goBack();
  pass(0.5f);
  // The way back may ask for confirmation first, so YES is pressed only if a dialog is up.
  if (shown("Dialog")) press("YES");
  pass(0.5f);
  EXPECT_TRUE(bob.hears("withdrawn"));
}

TEST_F(ChallengeTest, ALostConnectionLeavesNoOldRowAndTheNextLoginFillsTheList) {
  // Opens the row first, so that the connection is lost while the game modes are showing. They
  // must not be there after the next login.
  press("Friend");
  cut();
  pass(0.5f);
  EXPECT_FALSE(shown("Friend"));
  secondsToNextLogin();
  untilLoggedIn();
  until([] { return shown("Offline"); });
  EXPECT_EQ(navigator().currentScreen, INVITE_SCREEN);
  EXPECT_FALSE(shown("Waiting") || shown("AlertScreen") || shown("GameModes"));
}
