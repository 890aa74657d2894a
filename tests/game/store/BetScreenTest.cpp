/*
 * Checks the screen where a bet is chosen: which levels it offers, which one it opens on, when it
 * sends the player to the store, and what it hands to the match. Tests push chips and bet levels
 * as the service would, open the screen through a lobby button, and compare the shown amounts with
 * the bet stored for the match. The last test comes from a challenge to a friend and not from a
 * lobby button.
 */
#include "game/Lobby.h"
#include "service/JabberRecords.h"
#include "shell/lobby/LobbyParts.h"
#include "store/BetScript.h"

using namespace carrom;
using enum screenItendifier;

namespace {

class BetScreenTest : public Lobby {
 protected:
  static BetScript& bets() { return *findAll<BetScript>().at(0); }
  static std::string amounts() { return bets().BetAmountText->text + " " + bets().WinAmountText->text; }
  void open(const char* button = "PlayFreestyle") {
    enter(MULTI_PLAYER);
    press(button);
    pass(0.3f);
  }
};

}  // namespace

TEST_F(BetScreenTest, ItOpensOnTheDefaultBetAndStoresWhatItShows) {
  // The win shown is twice the bet. A default that matches no usable level gives the highest one:
  // "0500" is compared as text and leads to 2000, and with "!2000" unusable the screen opens on
  // 500. In the last case words, empty, negative and zero costs drop out, as does the largest
  // 64-bit number, whose double would not fit, so 100 is left.
  const struct {
    std::vector<std::string> costs;
    const char *defaultBet, *shown;
    std::int64_t stored;
  } cases[] = {
      {{"100", "500", "2000"}, "500", "500 1k", 500},
      {{"100", "500", "2000"}, "500", "500 1k", 500},  // the slider stands there already
      {{"100", "500", "2000"}, "100", "100 200", 100},
      {{"100", "500", "2000"}, "0500", "2k 4k", 2000},
      {{"100", "500", "!2000"}, "2000", "500 1k", 500},
      {{"300"}, "", "300 600", 300},
      {{"lots", "100", "", "-5", "0", "9223372036854775807"}, "lots", "100 200", 100},
  };
  for (const auto& [costs, defaultBet, shownAmounts, stored] : cases) {
    pushMoney(10000, costs, defaultBet);
    // A value that no case expects, so the screen must store the bet itself on opening, even when
    // the slider does not have to move.
    setUp().BetAmount = 1;
    open();
    EXPECT_EQ(amounts(), shownAmounts) << defaultBet;
    EXPECT_EQ(setUp().BetAmount, stored) << defaultBet;
  }
}

TEST_F(BetScreenTest, ABetAboveTheChipsOffersTheStoreUntilTheyAreThere) {
  pushMoney(500);
  open();
  EXPECT_TRUE(shown("PlayBet")) << "all chips may be bet";
  // The first Plus leads from 500 to 2000, and the second finds no higher level and changes
  // nothing.
  for (int i = 0; i < 2; ++i) bets().OnPlusClicked();
  EXPECT_EQ(amounts(), "2k 4k");
  EXPECT_FALSE(shown("PlayBet"));
  pushMoney(2000);
  EXPECT_EQ(amounts(), "2k 4k") << "news don't move the player's choice";
  EXPECT_TRUE(shown("PlayBet") && !shown("BuyChips"));
  // The chosen 2000 no longer exists, so the highest remaining level is shown. With 499 chips it
  // is one chip too dear, while Minus leads to 100, which can be played.
  pushMoney(499, {"100", "500"});
  EXPECT_EQ(amounts(), "500 1k") << "that level is gone";
  press("Minus");
  EXPECT_TRUE(shown("PlayBet"));
  press("Plus");
  press("BuyChips");
  EXPECT_EQ(screen(), STORE_SCREEN_V2);
}

TEST_F(BetScreenTest, ItWaitsForTheLevelsWithoutAComplaint) {
  // No levels have come yet, so the screen shows neither a message nor buttons. Once a list has
  // come without a usable level, as happens below, it does complain and offers the store.
  pushMoney(1000, {}, "");
  open();
  EXPECT_EQ(bets().DisplayText->text, "");
  EXPECT_FALSE(shown("PlayBet") || shown("BuyChips") || shown("BetSlider"));
  core().getAppDelegate().OnGetCarromLevelsListSuccess(levels({"!100"}));
  EXPECT_EQ(bets().DisplayText->text, "YOU DO NOT HAVE SUFFICIENT CHIPS");
  EXPECT_TRUE(shown("BuyChips") && !shown("BetSlider") && !shown("WinAmount"));
  pushMoney(1000);
  EXPECT_EQ(bets().DisplayText->text, "YOUR BET");
  EXPECT_EQ(amounts(), "500 1k");
  EXPECT_TRUE(shown("PlayBet") && shown("BetSlider"));
}

TEST_F(BetScreenTest, PlayStartsEachRuleSetWithTheBetThatIsShown) {
  pushMoney(10000);
  for (const auto& [button, word] : {std::pair{"PlayPotTheQueen", "potthequeen"},
                                     {"PlayBlackAndWhite", "blackandwhite"},
                                     {"PlayFreestyle", "freestyle"}}) {
    open(button);
    press("Plus");
    // Both the stored bet and the table's rules are overwritten after the choice. Play must put
    // back the 2000 on display and the rules of the button that opened the screen.
    setUp().BetAmount = 7;  // as the late news of another table does
    core().BeginInvoke(CallbackMessages::MSG_GAME_STUFF_DATA_RECIEVED, GameStuffData{});  // has default rules
    press("PlayBet");
    EXPECT_EQ(timesTold(std::string("Start_Multiplayer_Game ") + word), 1);
    pass(0.5f);
    EXPECT_EQ(text("MePanel/Details/Stake"), "2000");
  }
}

TEST_F(BetScreenTest, AChallengeNeedsChipsAndLeadsBackToTheFriends) {
  pushMoney(100, {"100"});
  enter(INVITE_SCREEN);
  // Set by hand, as choosing a friend would leave them. They decide that Back leads to the
  // friends.
  setUp().IsChallengeFriend = setUp().IsFreeStyle = true;
  setUp().FriendType_ = OutGameParent::FriendType::MY_FRIEND;
  setUp().OppName = "Bob";
  enter(BET_SCREEN);
  press("Back");
  EXPECT_EQ(screen(), INVITE_SCREEN);

  enter(BET_SCREEN);
  // The 100 chips would pay for this bet, but with this minimum the press brings up the dialog.
  // The setting is shared, so it is put back at once, and the same press then starts the match.
  AppSettings::Instance().MinBetValue = 100;
  press("PlayBet");
  AppSettings::Instance().MinBetValue = 0;
  EXPECT_TRUE(dialogs().isCurrentDialog(Kind::RUN_OUT_OF_CHIPS));
  closeDialog();
  EXPECT_EQ(screen(), BET_SCREEN);
  press("PlayBet");
  pass(0.5f);
  EXPECT_EQ(text("HeaderPanel"), "PLAY WITH FRIEND");
  EXPECT_EQ(text("BottomSearchingForOpponent"), "Waiting for Bob");
  EXPECT_EQ(timesTold("Start_Multiplayer_Game freestyle"), 0) << "no public table is asked for";
}
