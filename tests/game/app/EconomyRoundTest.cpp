/*
 * Plays through the ways to gain and spend chips, diamonds, tokens and cash with the real service,
 * and checks that none of them pays twice. The test keeps its own account of what the user should
 * own and compares it with the core's after each stage. Then it repeats the requests, once in the
 * same session and once after a restart of the service, and expects refusals and an unchanged
 * balance. The service's clock is set by hand, so that events end without waiting.
 */
#include "game/ServedGame.h"
#include "support/Customer.h"

using namespace carrom;
using carrom::testing::Customer;
using ::testing::HasSubstr;
using ::testing::StartsWith;

namespace {

// The game's core before the real service, with nothing scripted on either side.
class EconomyRound : private TemporaryFolder, public ServedGame {
 protected:
  // Taken after the game has started and compared in the destructor, so a crash report written
  // during the test makes it fail.
  const std::string earlierCrashes = crashes();
  const std::string receipt = R"({"orderId": "first", "productId": "chips_5000"})", number = "9876543210";
  std::string event, bobsCode, numberCode;
  std::vector<std::string> told;  // what the core tells its screens
  Subscriptions subscriptions;

  // The temporary folder is the first base, so its path exists before the service starts in it and
  // is removed only after the game is gone.
  EconomyRound() : ServedGame(path) {
    setClock(carrom::testing::kNoon);
    subscriptions += core().OnCTWinnerSuccess.listen([this](const CTWinnerData& result) {
      told.push_back(
          fill("rank {0} with {1}", {std::to_string(result.MyRank), writeDecimal(result.MyScore)}));
    });
    subscriptions +=
        core().OnStartTourneyError.listen([this](const std::string& why) { told.push_back(why); });
    takeDialog();
  }
  ~EconomyRound() override { EXPECT_EQ(crashes(), earlierCrashes); }

  void setClock(std::int64_t seconds) {
    // The clock belongs to the service, so it is set through run() and not directly; it counts
    // milliseconds.
    service.run([&] { service.clock.set(seconds * 1000); });
  }
  std::string answer() {  // the dialog that the last request has brought
    roundTrip();
    return takeDialog();
  }
  // Fetches the tourneys, and leaves their screen before it has a say.
  void look() {
    core().getTourneyInfo();
    roundTrip();
    navigator().switchScreen(screenItendifier::MAIN_SCREEN);
  }
  static std::vector<std::int64_t> wealth() {
    // The order is chips, diamonds, tokens, cash, the same as in the test's own account.
    return {core().CurrentUser->Money(), core().CurrentUser->gems(), core().token, toLong(core().MyCash)};
  }
  static const AchievementData& firstWin() { return core().AchievementList.at(1); }

  void findPictures() {
    std::vector<std::string> names = {"banner"};
    for (const auto& packs : {core().InAppMainAbj.value().BuyChipsList, core().InAppMainAbj->BuyDiamondsList})
      for (const auto& pack : packs) names.push_back(pack->productName_);
    for (const AchievementData& achievement : core().AchievementList) names.push_back(achievement.name);
    // The count keeps the loop below from passing with an empty list. A failed ASSERT leaves only
    // this helper, and the test goes on.
    ASSERT_EQ(names.size(), 25u);
    for (const std::string& name : names) until([&] { return widthOf(name + ".png") > 0; });
  }

  void winAMatch(Customer& bob) {
    core().joinTable(100, "freestyle", "", true);
    roundTrip();
    bob.guest.join(100);
    ASSERT_TRUE(bob.guest.hears("table 1 with 2"));
    // Moving the clock past the introduction starts the first turn at once. The user is on turn
    // when bob leaves, and bob's leaving decides the match.
    service.run([&] { service.clock.advance(server::TableTimes().introduction); });
    ASSERT_TRUE(bob.guest.hears("turn 1 of " + core().MyId().Node()));
    bob.jabber.LeaveCarromTable(core().m_tableId);
    until([] { return !firstWin().isLocked; });
    answer();
  }

  void doAllAgainInVain() {
    look();
    // Taken after a fresh look, so that it already includes what the service has paid since the
    // last one.
    const auto before = wealth();
    EXPECT_FALSE(core().spinData && !core().spinData->_items.empty());
    EXPECT_TRUE(core().redeemed && firstWin().claimed);
    EXPECT_EQ(core().MyMobileNumber, number);

    core().SendPaymentReceiptToServer("chips_5000", receipt, "");
    EXPECT_EQ(answer(), "Message: Your last purchase was successful, and has been credited.");
    core().ClaimAchievementData(firstWin());
    EXPECT_EQ(answer(), "Message: You have already claimed this reward.");
    core().getClaimReward("");
    EXPECT_THAT(answer(), StartsWith("ERROR: There is no prize"));
    core().SendInviteCode(bobsCode);
    EXPECT_EQ(answer(), "ERROR: You have already redeemed a code.");
    core().ClaimReferalReward("bob@guests.localhost");
    EXPECT_EQ(answer(), "Error: There is no such reward to claim.");
    told.clear();
    // The higher score of 3000 comes too late: the answer still reports the 2000 that was handed
    // in first.
    core().SendCTWinnerPacket("3000", event);
    core().startCashTourney(event);
    // The code has been used for the user's number already, so it must not bind a different one.
    core().varifyOtp(Customer::server(), numberCode, "9000000000");
    answer();
    EXPECT_THAT(told, ::testing::ElementsAre("rank 1 with 2000", "This event has ended."));

    look();
    EXPECT_EQ(wealth(), before);
    EXPECT_EQ(core().MyMobileNumber, number);
    EXPECT_EQ(core().transactionList.size(), 1u);
  }
};

}  // namespace

TEST_F(EconomyRound, AllIsPaidOnceAlsoAfterARestartOfTheService) {
  findPictures();
  core().SendPaymentReceiptToServer("chips_5000", receipt, "");
  core().SendPacketForVideo();
  answer();
  look();
  std::vector<std::int64_t> owned = {10000 + 5000 + 500, 50, 20, 0};
  // These names refer into the vector, so changing one updates the expected account. The vector
  // must not grow after this.
  auto &chips = owned[0], &diamonds = owned[1], &tokens = owned[2], &cash = owned[3];
  EXPECT_EQ(wealth(), owned);

  // A copy, because the wheel's items are gone from the core once the prize has been claimed.
  const SpinWheelItem prize =
      core().spinData.value()._items.at(static_cast<std::size_t>(core().spinData->selectedIndex));
  core().getClaimReward("");
  EXPECT_THAT(answer(), HasSubstr("reward of " + std::to_string(prize.val)));
  (prize.type == SpinWheelItem::Type::COINS ? chips : tokens) += prize.val;
  EXPECT_EQ(wealth(), owned);

  core().askOtp(Customer::server(), number);
  std::string notice;
  // Reading the dialog also takes it away, so the condition has to keep the text for the next
  // line.
  until([&] { return !(notice = takeDialog()).empty(); });
  numberCode = notice.substr(notice.find_first_of("0123456789"), 4);
  core().varifyOtp(Customer::server(), numberCode, number);

  event = "time_attack:8000447";
  core().startCashTourney(event);
  core().SendCTWinnerPacket("2000", event);
  answer();
  EXPECT_THAT(told, ::testing::ElementsAre("rank 1 with 2000"));
  // Entering costs 5 tokens. The cash is still 0 here, as the event is paid only after it has
  // ended.
  tokens -= 5;
  EXPECT_EQ(wealth(), owned);

  {
    // Bob lives in a block of his own, so his connection is closed before the service restarts.
    Customer bob(service.port(), "bob");
    core().SendInviteCode(bobsCode = bob.overview().inviteCode);
    EXPECT_EQ(answer(), "Referral Reward: You earned a referral reward of 10 token");
    bob.jabber.RedeemCode(core().inviteCode);
    ASSERT_TRUE(bob.overview().redeemed);
    core().ClaimReferalReward("bob@guests.localhost");
    EXPECT_THAT(answer(), StartsWith("Reward: You earned a referral reward of 10 tokens"));
    // Ten tokens for redeeming bob's code, and ten for bob having redeemed the user's.
    tokens += 20;

    winAMatch(bob);
    core().ClaimAchievementData(firstWin());
    answer();
    chips += 100 + 1000;
    diamonds += 5;
    EXPECT_EQ(wealth(), owned);
  }

  // Twenty minutes later the event is over, and the next look finds its 500 in cash.
  setClock(carrom::testing::kNoon + 20 * 60);
  cash += 500;
  doAllAgainInVain();
  EXPECT_EQ(wealth(), owned);

  restartService();
  // The restarted service needs its clock set again, and a minute later than before, so that its
  // time doesn't run backwards.
  setClock(carrom::testing::kNoon + 21 * 60);
  untilRetryIsDue();
  secondsToNextLogin();
  untilLoggedIn();
  // Dialogs left by the lost connection would otherwise be taken for the first answer below.
  takeDialog();
  doAllAgainInVain();
  EXPECT_EQ(wealth(), owned);
}
