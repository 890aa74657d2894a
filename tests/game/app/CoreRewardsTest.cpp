/*
 * Scripts the service's answers about achievements, prizes, codes, tourney entries, histories and
 * phone numbers, and checks how the core applies them. A test sets an answer or a refusal for a
 * namespace, calls the core, lets a round trip pass, and then looks at the tokens, the screen and
 * the dialog. Counts must change when the service has accepted, and a refusal must reach the
 * player in words without leaving the loading screen up.
 */
#include <limits>

#include "engine/widgets/Picture.h"
#include "game/ScriptedEconomy.h"
#include "service/CarromJabber.h"
#include "tourney/entry/NumberVarification.h"

using namespace carrom;
using enum screenItendifier;
using ::testing::ElementsAre;

namespace {

class CoreRewardsTest : public ScriptedEconomy {
 protected:
  // Also the way to set the player's tokens to a known number, as the answer carries them. Success
  // opens the campaign screen.
  void overview(const std::string& content) {
    answer("carrom:iq:cashtourney", content);
    core().getTourneyInfo();
    roundTrip();
  }
};

}  // namespace

TEST_F(CoreRewardsTest, AchievementsKeepTheirPicturesAreUnlockedAndClaimed) {
  // The last part of the picture's address is also the width expected of it, so list("3") is done
  // when the picture of the new address has replaced the one that was 2 wide.
  const auto list = [&](const std::string& path) {
    answer("carrom:iq:achievement",
           "<achievement><name>Cup</name><index>4</index><lock>true</lock><url>" + web / path +
               "</url></achievement><achievement><name>logs</name><index>5</index><lock>true</lock><url>" +
               web / path + "</url></achievement>");
    core().GetAchievementList();
    until([&] { return widthOf("Cup.png") == toInt(path); });
  };
  list("2");
  list("3");
  // The address is kept beside the picture. An achievement that happens to be called "logs" must
  // not put its address into logs.txt.
  EXPECT_EQ(readFile(data.folder.path / "Cup.txt"), web / "3");
  EXPECT_NE(readFile(data.folder.path / "logs.txt"), web / "3");

  // A name that is not in the list must unlock nothing; the second push unlocks Cup alone.
  push("carrom:iq:broadcast:achievement", "<name>Unknown</name>");
  push("carrom:iq:broadcast:achievement", "<name>Cup</name>");
  answer("carrom:iq:claimachievement", "<index>4</index>");
  core().ClaimAchievementData(core().AchievementList.at(0));
  roundTrip();
  const auto& all = core().AchievementList;
  EXPECT_TRUE(all.at(0).claimed && !all.at(0).isLocked);
  EXPECT_TRUE(!all.at(1).claimed && all.at(1).isLocked);
  EXPECT_EQ(AppSettings::GetValueOrDefault<int>("AchievementCount", 0), 2);
}

TEST_F(CoreRewardsTest, TheDailyPrizeCountsOnceAndOnlyTokensAreAdded) {
  // "selected" is an index into the two prizes below: 0 is gold, 1 is tokens, while 2 and -1 lie
  // outside the list and must give nothing. Gold is announced but leaves the tokens at 3. In the
  // third case, adding 2 to one less than the largest int would overflow, so the count stops at
  // the largest.
  answer("carrom:iq:bonus", "");
  const struct {
    const char *selected, *shown;
    int before, after;
  } cases[] = {{"0", "Daily Reward: You earned a daily spin reward of 100 chips", 3, 3},
               {"1", "Daily Reward: You earned a daily spin reward of 2 tokens", 3, 5},
               {"1", "Daily Reward: You earned a daily spin reward of 2 tokens",
                std::numeric_limits<int>::max() - 1, std::numeric_limits<int>::max()},
               {"2", "", 3, 3},
               {"-1", "", 3, 3}};
  for (const auto& one : cases) {
    overview(
        fill("<token>{0}</token><spin><spinlist><spinitem><spintype>GOLD</spintype><spinval>100</spinval></"
             "spinitem><spinitem><spintype>TOKEN</spintype><spinval>2</spinval></spinitem></"
             "spinlist><spinselecteditem>{1}</spinselecteditem></spin>",
             {std::to_string(one.before), one.selected}));
    // The second claim comes without a new overview and must be silent: with prize 1 the tokens go
    // from 3 to 5 and stay at 5.
    for (const std::string shown : {one.shown, ""}) {
      core().getClaimReward("");
      roundTrip();
      EXPECT_EQ(takeDialog(), shown) << one.selected;
      EXPECT_EQ(core().token, one.after) << one.selected;
    }
  }
}

TEST_F(CoreRewardsTest, CodesAndTheRewardsForThemBringTokens) {
  std::vector<std::string> told;
  // Notes the count at the moment of the event, which shows that the tokens are added before
  // listeners are told.
  const auto bonus = core().OnClaimBonusSuccess.listen(
      [&](auto& text) { told.push_back(text + std::to_string(core().token)); });
  answer("carrom:iq:redeemcode", "<rtype>TOKEN</rtype><reward>5</reward>");
  showLoading();
  core().SendInviteCode("ABC");
  roundTrip();
  EXPECT_EQ(takeDialog(), "Referral Reward: You earned a referral reward of 5 token");
  EXPECT_TRUE(core().redeemed && !waiting());

  answer("carrom:iq:rewarddata", "<reward><id>bob</id></reward><reward><id>eve</id></reward>");
  core().getRewardData();
  roundTrip();
  EXPECT_EQ(navigator().currentScreen, REWARD_SCREEN);
  // Two rewards are open. Bob's claim leaves Eve's, "nobody" matches neither, and Eve's claim
  // takes the last, so nothing is claimable any more. All three still bring 2 tokens: 5, 7, 9, 11.
  for (const auto& [who, more] :
       {std::pair<std::string, bool>{"bob", true}, {"nobody", true}, {"eve", false}}) {
    // The type is spelled "Token" here and "TOKEN" for the code above; both must count as tokens.
    answer("carrom:iq:reward", "<rtype>Token</rtype><reward>2</reward><userid>" + who + "</userid>");
    core().ClaimReferalReward(who);
    roundTrip();
    EXPECT_EQ(takeDialog(), "Reward: You earned a referral reward of 2 tokens by sharing your invite code.");
    EXPECT_EQ(core().claimable, more) << who;
  }
  EXPECT_THAT(told, ElementsAre("5", "success7", "success9", "success11"));
}

TEST_F(CoreRewardsTest, ARefusalIsShownInWordsAndLeavesNobodyWaiting) {
  // The heading is part of what is checked, and its spelling differs between requests.
  const struct {
    const char *ns, *heading;
    std::function<void()> ask;
  } cases[] = {
      {"carrom:iq:redeemcode", "ERROR: ", [] { showLoading(), core().SendInviteCode("x"); }},
      {"carrom:iq:rewarddata", "ERROR: ", [] { showLoading(), core().getRewardData(); }},
      {"carrom:iq:reward", "Error: ", [] { showLoading(), core().ClaimReferalReward("x"); }},
      {"carrom:iq:bonus", "ERROR: ", [] { core().getClaimReward("1"); }},
      {"carrom:iq:claimachievement", "Message: ", [] { core().ClaimAchievementData({}); }},
      {"carrom:iq:unityvideotask", "Message: ", [] { core().SendPacketForVideo(); }},
      {"carrom:iq:currentuserupdate", "Message: ", [] { core().CurrentUserData(core().CurrentUser); }},
  };
  // An empty reason and the word "null" tell the player nothing, so both must turn into the
  // general sentence; a real reason is shown as it came.
  for (const auto& one : cases)
    for (const std::string text : {"Not today", "", "null"}) {
      refuse(one.ns, text);
      one.ask();
      roundTrip();
      EXPECT_EQ(takeDialog(),
                one.heading + (text == "Not today" ? text : "Unable to communicate with our server"))
          << one.ns;
      EXPECT_FALSE(waiting()) << one.ns;
    }
}

TEST_F(CoreRewardsTest, AnEntryIsCountedAndPaidOnlyWhenTheServiceTakesIt) {
  overview(
      "<cash>7</cash><token>3</token><invite_code>ABC</invite_code><tourneys><tourney><id>e1</"
      "id><tokencost>2</tokencost></tourney><tourney><id>e2</id></tourney></tourneys>");
  EXPECT_EQ(navigator().currentScreen, CASH_TOURNEY_CAMPAIGN);
  // The answer gives no balance, which therefore reads "-1" between the cash "7" and the code
  // "ABC".
  EXPECT_EQ(core().MyCash + core().MyCashBalance + core().inviteCode, "7-1ABC");
  std::vector<std::string> told;
  const auto note = [&](const std::string& text) {
    told.push_back(text + " " + std::to_string(core().token));
  };
  const auto started = core().OnStartTourneySuccess.listen(note),
             refused = core().OnStartTourneyError.listen(note);
  // e1 costs 2, so 3 tokens become 1. The unknown id is reported as started too, but matches no
  // tourney and costs nothing.
  for (const std::string id : {"e1", "unknown"}) {
    answer("carrom:iq:starttourney", "<eventid>" + id + "</eventid>");
    core().startCashTourney(id);
    roundTrip();
  }
  // Asks for e1 a second time. Neither the tokens nor the played chances may move, so the chances
  // stay at 1 although two entries were tried.
  refuse("carrom:iq:starttourney", "Closed");
  core().startCashTourney("e1");
  roundTrip();
  EXPECT_THAT(told, ElementsAre("e1 1", "unknown 1", "Closed 1"));
  EXPECT_EQ(core().tourneyList.at(0)->playedChance, 1);
  EXPECT_EQ(core().tourneyList.at(1)->playedChance, 0);
}

TEST_F(CoreRewardsTest, AHistoryOpensItsScreenAndItsErrorLeadsToTheMainScreen) {
  // Pointers to members let one loop serve all three histories: what to ask, which list is filled
  // and which screen opens.
  const struct {
    const char* ns;
    void (MainApp::*ask)();
    Handles<TransactionHistory> MainApp::*rows;
    screenItendifier screen;
  } cases[] = {
      {"carrom:iq:cashtourney", &MainApp::getTourneyInfo, &MainApp::transactionList, CASH_TOURNEY_CAMPAIGN},
      {"carrom:iq:moneytransaction", &MainApp::getMoneyTransactionInfo, &MainApp::transactionList,
       WALLET_SCREEN},
      {"carrom:iq:tokentransaction", &MainApp::getTokenTransactionInfo, &MainApp::tokenTransactionList,
       TOKEN_TRANSACTION_SCREEN}};
  for (const auto& one : cases) {
    const auto ask = [&] {
      showLoading();
      (core().*one.ask)();
      roundTrip();
      EXPECT_FALSE(waiting()) << one.ns;
      return navigator().currentScreen;
    };
    // The status repeats the namespace. The first two cases fill the same list, so a row left over
    // from the case before would show.
    answer(one.ns,
           fill("<transactions><transaction><status>{0}</status></transaction></transactions>", {one.ns}));
    EXPECT_EQ(ask(), one.screen);
    EXPECT_EQ((core().*one.rows).at(0)->status, one.ns);
    // The screen of the history is open from the success just before, so reaching the main screen
    // is the work of the error.
    refuse(one.ns, "Closed");
    EXPECT_EQ(ask(), MAIN_SCREEN);
    EXPECT_EQ(takeDialog(), "ERROR: Closed");
  }
}

TEST_F(CoreRewardsTest, ANumberIsVerifiedOnlyWhileItsScreenIsShown) {
  // With true it sends the code for checking, with false it asks for one. Either way the loading
  // screen must be gone afterwards.
  const auto send = [&](bool code) {
    showLoading();
    code ? core().varifyOtp(CarromJabber::GAME_SERVER(), "77", "123")
         : core().askOtp(CarromJabber::GAME_SERVER(), "123");
    roundTrip();
    EXPECT_FALSE(waiting());
  };
  const auto accept = [&] {
    answer("carrom:iq:askotp", "");
    answer("carrom:iq:verifyotp", "");
  };
  // Both requests are accepted, but the screen is not open: the number asked about is remembered,
  // yet it does not become the player's own.
  accept();
  send(false), send(true);
  EXPECT_EQ(core().OTPNumber + "/" + core().MyMobileNumber, "123/");

  navigator().SwitchNumberverificationScreen();
  const NumberVarification& screen = *NumberVarification::m_NumberVarification;
  // Each refusal goes to its own text on the screen. The one without a reason shows the general
  // sentence.
  refuse("carrom:iq:askotp", "");
  refuse("carrom:iq:verifyotp", "Wrong code");
  send(false), send(true);
  EXPECT_EQ(screen.InValidText->text, "Unable to communicate with our server");
  EXPECT_EQ(screen.wrongOtp->text, "Wrong code - ");

  accept();
  core().MobError = true;  // which was about the number before
  send(false);
  // An accepted request starts the countdown anew, with its end 60'000 after its start.
  EXPECT_EQ(screen.endtime - screen.startTime, 60'000);
  // With the screen open the same answer now counts: the number becomes the player's, the old
  // error is cleared and the campaign screen follows.
  send(true);
  EXPECT_EQ(core().MyMobileNumber, "123");
  EXPECT_FALSE(core().MobError);
  EXPECT_EQ(navigator().currentScreen, CASH_TOURNEY_CAMPAIGN);
}
