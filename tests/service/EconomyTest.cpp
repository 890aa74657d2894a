/*
 * Plays customers against the service and checks what they are paid, refused and told. The helpers
 * each send one request and hand back the refusal text, where an empty string means success, so a
 * test compares plain strings. After a request, a test reads the pushed news or fetches the
 * overview afresh to see balances and flags. Expected balances are running totals that start from
 * a newcomer's 10000 chips, 50 diamonds and 20 tokens, and tests about days or minutes move time
 * with setClock instead of waiting.
 */
#include <set>

#include "support/Customer.h"

using namespace carrom;
using namespace carrom::testing;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

constexpr std::int64_t kDay = 24 * 60 * 60;

class Economy : public KeptService {
 protected:
  static std::string buy(Customer& who, const std::string& receipt) {  // why not
    CarromJabber& jabber = who.jabber;
    return who
        .ask(jabber.OnPaymentReceiptSuccess, jabber.OnPaymentReceiptError,
             [&] {
               jabber.SendPaymentReceiptToServer("device", "android", "pack", toBase64(receipt), "v3", "");
             })
        .refusal;
  }
  static std::string claim(Customer& who, int index) {
    AchievementData achievement;
    achievement.index = index;
    return who
        .ask(who.jabber.OnClaimAchievementSuccess, who.jabber.OnClaimAchievementError,
             [&] { who.jabber.ClaimAchievementData(achievement); })
        .refusal;
  }
  static std::string claimSpin(Customer& who) {
    CarromJabber& jabber = who.jabber;
    return who
        .ask(jabber.OnGetClaimBonusSuccess, jabber.OnGetClaimBonusError, [&] { jabber.getClaimReward(""); })
        .refusal;
  }
  static std::string redeem(Customer& who, const std::string& code) {
    CarromJabber& jabber = who.jabber;
    return who.ask(jabber.OneRedeemCodeSuccess, jabber.OnRedeemCodeError, [&] { jabber.RedeemCode(code); })
        .refusal;
  }
  static std::string claimReward(Customer& who, const std::string& invited) {
    CarromJabber& jabber = who.jabber;
    return who
        .ask(jabber.OnClaimRewardSuccess, jabber.OnClaimRewardError,
             [&] { jabber.ClaimReferalReward(invited); })
        .refusal;
  }
  // The second one leaves a match that has begun.
  void win(Customer& winner, Customer& loser) {
    // The expected name comes from a count that must keep step with the service's own: the first
    // match is at table1, the second at table2. A table opened in a test by other means than this
    // method would break the match.
    const std::string table = "table" + std::to_string(++tables_) + "@game.localhost";
    for (Customer* player : {&winner, &loser}) {
      player->guest.join(100);
      ASSERT_TRUE(player->guest.hears("joined '" + table + "'"));
    }
    // Lines from earlier matches are still in the record, so one "turn 1 " line proves nothing
    // later on. The third match waits for three of them, which requires that the loser sat in
    // every earlier match of the test too.
    const auto begun = [&](const auto& told) {
      return std::ranges::count_if(told, [](const auto& line) { return line.starts_with("turn 1 "); }) >=
             tables_;
    };
    ASSERT_TRUE(begun(loser.guest.told.waitFor(begun)));
    loser.jabber.LeaveCarromTable(table);
    ASSERT_TRUE(loser.guest.hears("left '" + table + "'"));
  }

 private:
  int tables_ = 0;
};

}  // namespace

TEST_F(Economy, EachPackHasItsOwnPictureAndCreditsWhatItsNameSays) {
  Customer ann = come("ann");
  // Passed where a refusal event is expected, since nothing here raises it.
  Event<> never;
  std::string banner;
  ann.jabber.OnGetInAppProductList.add([&](auto&, auto&, const std::string& url) { banner = url; });
  const InAppStruct shop =
      ann.ask(ann.jabber.OnGetInAppProductList, never, [&] { ann.jabber.getInAppProductList("android"); })
          ->value();
  EXPECT_TRUE(isPicture(banner));
  EXPECT_THAT(shop.BuyPackageList, IsEmpty());

  std::int64_t chips = 10000, diamonds = 50;
  std::set<std::string> pictures;
  // The pointer lets one loop body credit whichever balance the list belongs to, while both totals
  // appear in each expected line. The first element fixes the pair's type, so the two lists must
  // share one type.
  for (const auto& [packs, balance] :
       {std::pair(shop.BuyChipsList, &chips), {shop.BuyDiamondsList, &diamonds}})
    for (const auto& pack : packs) {
      // A name like "5,000 Chips" becomes "5000" and "Chips"; bought first, it would be expected
      // to bring the news "Chips 15000 50".
      const auto words = split(replaceAll(pack->productName_, ",", ""), ' ');
      *balance += toLong(words.at(0));
      // The order id is built from the product id to be different for each pack, because a
      // repeated order is refused.
      EXPECT_EQ(buy(ann, fill(R"({"orderId": "order of {0}", "productId": "{0}"})", {pack->productId_})), "");
      EXPECT_THAT(ann.news(), ElementsAre(words.at(1) + " " + show(chips) + " " + show(diamonds)));
      EXPECT_TRUE(isPicture(pack->productImgUrl_));
      // Collects the downloaded content and not the address, so two addresses serving the same
      // image count once.
      pictures.insert(download(pack->productImgUrl_));
    }
  EXPECT_EQ(pictures.size(), 12u);
}

TEST_F(Economy, AReceiptThatIsOldOrUnsoundCreditsNothing) {
  const std::string receipt = R"({"orderId": "1", "productId": "chips_5000"})";
  Customer ann = come("ann"), bob = come("bob");
  EXPECT_EQ(buy(ann, receipt), "");
  const std::string old = "pack | This purchase has been credited before. | 409",
                    unreadable = "pack | This receipt can't be read. | 400";
  // Ann has used up order 1, so it is refused to Bob as well, even when it names another product.
  // An order id given as a number counts as unreadable, and so does very deep nesting, which must
  // end in an ordinary refusal.
  const std::pair<std::string, std::string> cases[] = {
      {receipt, old},
      {R"({"orderId": "1", "productId": "diamonds_20"})", old},
      {R"({"orderId": "2", "productId": "chips_7"})", "pack | This pack isn't sold here. | 400"},
      {R"({"orderId": 2, "productId": "chips_5000"})", unreadable},
      {R"(["orderId"])", unreadable},
      {std::string(100000, '['), unreadable},
      {"", unreadable},
  };
  for (const auto& [sent, refusal] : cases) EXPECT_EQ(buy(bob, sent), refusal) << sent.substr(0, 60);
  EXPECT_THAT(bob.news(), IsEmpty());
  EXPECT_EQ(buy(bob, R"({"orderId": "2", "productId": "chips_5000"})"), "");  // a refusal uses no order up
}

TEST_F(Economy, AnAchievementIsToldOnceAndOutlastsItsStreak) {
  Customer ann = come("ann"), bob = come("bob");
  const auto threeInARow = [&] { return ann.achievements().at(3); };
  // Drops balance changes, which matches also cause. Reading the news uses it up, which is why a
  // second call shows just what came since.
  const auto told = [](Customer& who) {
    auto news = who.news();
    std::erase_if(news, [](const std::string& one) { return one.starts_with("Balance"); });
    return news;
  };
  for (const AchievementData& one : ann.achievements())
    EXPECT_TRUE(isPicture(one.achievementImageUrl)) << one.name;

  win(ann, bob);
  EXPECT_THAT(told(ann), ElementsAre("Play an online match", "Win an online match"));
  EXPECT_THAT(told(bob), ElementsAre("Play an online match"));
  win(ann, bob);
  EXPECT_THAT(told(ann), IsEmpty());
  EXPECT_TRUE(threeInARow().isLocked);
  EXPECT_EQ(threeInARow().numeration, 2);
  EXPECT_EQ(claim(ann, threeInARow().index), "You haven't reached this achievement yet.");
  // An index outside the list gets the same answer as a locked achievement.
  EXPECT_EQ(claim(ann, 99), "You haven't reached this achievement yet.");

  win(ann, bob);
  // Ann's loss comes after her third win in a row and ends the streak, yet the achievement must
  // stay unlocked with its count at 3.
  win(bob, ann);
  EXPECT_THAT(told(ann), ElementsAre("Win 3 in a row"));
  EXPECT_FALSE(threeInARow().isLocked);
  EXPECT_EQ(threeInARow().numeration, 3);
  EXPECT_EQ(claim(ann, threeInARow().index), "");
  EXPECT_EQ(claim(ann, threeInARow().index), "You have already claimed this reward.");
  // A single entry shows that the refused second claim paid nothing. The total also includes what
  // four matches did to her chips, so changing the entry of 100 in win can change it.
  EXPECT_THAT(ann.news(), ElementsAre("Achievement 12200 60"));
  EXPECT_TRUE(threeInARow().claimed);
}

TEST_F(Economy, TheWheelPaysWhatItShowsOnceADay) {
  Customer ann = come("ann");
  EXPECT_NE(claimSpin(ann), "");  // none has been drawn
  std::int64_t now = kNoon, chips = 10000;
  int tokens = 20;
  // Draws vary, so rounds go on until two prize types have come up; HasFailure keeps a broken
  // service from looping forever. The two added days make a new draw due.
  for (std::set<SpinWheelItem::Type> seen; seen.size() < 2 && !HasFailure(); setClock(now += 2 * kDay)) {
    const SpinWheelData wheel = ann.overview().SpinList;
    ASSERT_EQ(wheel._items.size(), 12u);
    // An unclaimed draw must stay the same over three days, or a customer could wait for a better
    // prize.
    for (int look = 0; look < 3; ++look) {
      setClock(now += kDay);
      EXPECT_EQ(ann.overview().SpinList.selectedIndex, wheel.selectedIndex);
    }
    const SpinWheelItem prize = wheel._items.at(static_cast<std::size_t>(wheel.selectedIndex));
    seen.insert(prize.type);
    EXPECT_EQ(claimSpin(ann), "");
    EXPECT_NE(claimSpin(ann), "");
    if (prize.type == SpinWheelItem::Type::TOKEN) {
      tokens += prize.val;
      EXPECT_THAT(ann.news(), IsEmpty());
    } else {
      EXPECT_THAT(ann.news(), ElementsAre("Balance " + show(chips += prize.val) + " 50"));
    }
    EXPECT_EQ(ann.overview().token, tokens);
    EXPECT_THAT(ann.overview().SpinList._items, IsEmpty());
    // Setting the clock back one day must not bring a second spin. The variable itself keeps its
    // value, so the next round continues from the later time.
    setClock(now - kDay);
    EXPECT_THAT(ann.overview().SpinList._items, IsEmpty());
  }
  setClock(now + 365 * kDay);  // a wrong clock, for a while
  // Fetching the overview draws the wheel, and without that the claim would be refused.
  ann.overview();
  EXPECT_EQ(claimSpin(ann), "");
  setClock(now);
  // The last claim now lies a year ahead, but must not block the wheel until then, unlike the
  // one-day step back above.
  EXPECT_THAT(ann.overview().SpinList._items, Not(IsEmpty()));
}

TEST_F(Economy, AnInviteCodeRewardsBothOnce) {
  Customer ann = come("ann"), bob = come("bob"), eve = come("eve");
  const std::string code = ann.overview().inviteCode, invited = "bob@guests.localhost";
  // Asks again on each call, so the claim flag read after claiming is current.
  const auto rewards = [&] {
    return *ann.ask(ann.jabber.OnGetRewardDataSuccess, ann.jabber.OnGetRewardDataError,
                    [&] { ann.jabber.getRewardData(); });
  };
  EXPECT_EQ(redeem(ann, code), "This is your own code. Share it with a friend.");
  EXPECT_EQ(redeem(bob, "%"), "There is no such invite code.");
  EXPECT_NE(claimReward(ann, invited), "");
  EXPECT_FALSE(bob.overview().redeemed);

  // A leading space and lower case are accepted, as a code typed by hand may have them.
  EXPECT_EQ(redeem(bob, " " + lower(code)), "");
  EXPECT_EQ(redeem(bob, eve.overview().inviteCode), "You have already redeemed a code.");
  EXPECT_TRUE(bob.overview().redeemed);
  EXPECT_THAT(bob.tokenHistory(), ElementsAre("+10 Invite code redeemed", "+20 Welcome gift"));

  EXPECT_TRUE(ann.overview().claimable);
  ASSERT_EQ(rewards().size(), 1u);
  EXPECT_TRUE(rewards()[0].claim);
  EXPECT_TRUE(isPicture(rewards()[0].imageurl));
  // Eve invited nobody, so Bob's redemption earns her nothing.
  EXPECT_NE(claimReward(eve, invited), "");
  EXPECT_EQ(claimReward(ann, rewards()[0].id), "");
  EXPECT_NE(claimReward(ann, invited), "");
  EXPECT_FALSE(rewards()[0].claim);
  EXPECT_FALSE(ann.overview().claimable);
  EXPECT_THAT(ann.tokenHistory(), ElementsAre("+10 Invited bob", "+20 Welcome gift"));
}

TEST_F(Economy, ANumberIsVerifiedByItsOwnCodeWithinAMinute) {
  Customer ann = come("ann"), bob = come("bob");
  const std::string number = "9876543210";
  for (const char* unsound : {"987654321", "98765432100", "98765x3210"})
    EXPECT_NE(ann.askCode(unsound).refusal, "");

  std::string code = *ann.askCode(number);
  // An added digit makes the code wrong whatever was drawn, even one that starts with zero.
  EXPECT_EQ(ann.verify("0" + code, number), "Wrong code");
  EXPECT_NE(ann.verify(code, "9876543211"), "");
  EXPECT_NE(bob.verify(code, number), "");
  // Two minutes after the code was asked for at noon, past its one minute of life.
  setClock(kNoon + 120);
  EXPECT_EQ(ann.verify(code, number), "This code has expired");
  EXPECT_EQ(ann.overview().mobileNumber, "");

  code = *ann.askCode(number);
  EXPECT_EQ(ann.verify(code, number), "");
  EXPECT_NE(ann.verify(code, number), "");
  EXPECT_EQ(ann.overview().mobileNumber, number);
  EXPECT_FALSE(ann.overview().mobError);
  bob.verify(number);
  // The flag follows who holds the number now: it rises when Bob verifies the same one and clears
  // once he moves to another.
  EXPECT_TRUE(ann.overview().mobError);
  bob.verify("9000000000");
  EXPECT_FALSE(ann.overview().mobError);
}

TEST_F(Economy, TheComputersPlayersStandInTheGlobalLeaderboardOnly) {
  Customer ann = come("ann");
  Record<std::string> told;
  ann.jabber.OnGetLeaderBoardSuccess.add(
      [&](const auto& friends, const auto& everybody, const std::string& ownRank) {
        // Flattens both boards into one string, everybody first and friends after a comma, so a
        // single comparison covers order, ranks and names. Ann is seventh overall but first among
        // friends, where the computer's players must not appear.
        std::string text = ownRank + " of";
        for (const auto& row : everybody) text += " " + row->Rank() + row->Name();
        for (const auto& row : friends) text += ", " + row->Rank() + row->Name();
        told.add(text);
      });
  ann.jabber.getLeaderBoard();
  EXPECT_THAT(told.wait(1),
              ElementsAre("7 of 1Kiran 2Noor 3Robin 4Jyoti 5Amal 6Sasha 7ann 8Indra 9Charlie, 1ann"));
}
