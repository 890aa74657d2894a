/*
 * Plays through the shop as a player would, by pressing buttons and letting frames pass, while a
 * scripted service answers: buying packs, watching videos for chips, spinning the daily wheel,
 * claiming achievements and changing strikers. A purchase goes from the sheet to the billing
 * store, from there as a receipt to the service, and is consumed only after the answer; until then
 * it stays in the inventory and in purchases.json. Many tests break that path at one point, by
 * cutting the connection, refusing or restarting, and then check that the chips are credited
 * exactly once. The chips at the start are the base for these sums.
 */
#include <sys/stat.h>

#include <map>
#include <ranges>

#include "board/StrikerBehaviorNew.h"
#include "board/handScript.h"
#include "board/holeDetectionScript.h"
#include "game/ScriptedEconomy.h"
#include "integrations/AdManager.h"
#include "integrations/InAppBilling.h"
#include "match/CarromGame.h"
#include "platform/DesktopAds.h"
#include "platform/DesktopStore.h"
#include "records/NumberFormatter.h"
#include "shell/lobby/mainMenuScriptNew.h"
#include "shell/profile/ProfileScreenUI.h"
#include "store/achievements/AchievementScreenUI.h"
#include "store/items/StoreManager.h"
#include "store/shop/PackPages.h"
#include "store/shop/Shop.h"
#include "store/shop/StoreGovernor.h"
#include "store/shop/StrikerPage.h"
#include "store/wheel/SpinWheel.h"

using namespace carrom;
using enum screenItendifier;
using ::testing::ElementsAre;
using ::testing::SizeIs;

namespace {

// The namespaces under which receipts and wheel prizes reach the service. Tests count requests by
// them and change the answers to them.
const std::string kPayment = "zelvo:iq:payment", kBonus = "carrom:iq:bonus";

class StoreTest : public ScriptedEconomy {
 protected:
  // Set before the constructor's body runs, so chips that come in while billing starts would count
  // as gained.
  const std::int64_t atFirst = core().chips();

  StoreTest() {
    // Orders that an earlier test left behind would otherwise be picked up by the new store and
    // credited here.
    std::filesystem::remove(data.folder.path / "purchases.json");
    platform.ads = std::make_unique<DesktopAds>();
    startBilling<DesktopStore>();
  }

  // As at the start of the game: nothing is left of the last run but the profile.
  template <class Store>
  void startBilling() {
    core().inAppHandlerObj->destroy();
    // The inventory has to be cleared before the products are asked for, or the wait below would
    // end at once on the old one.
    core().InAppInventory = nullptr;
    platform.billing = std::make_unique<Store>();
    core().GetInAppProductList();
    until([] { return core().InAppInventory; });
  }
  void open(screenItendifier screen) {
    dialogs().HideAllDialogs();
    navigator().switchScreen(screen);
    pass(1.2f);
  }
  // Leaves the sheet open, so a test can cut the connection or cancel before it confirms. buy()
  // also confirms.
  void ask(const std::string& product) {
    platform.billing->purchase(product);
    frames(3);
  }
  void buy(const std::string& product) {
    ask(product);
    press("ConfirmPurchase");
  }
  void logInAgain() {
    secondsToNextLogin();
    untilLoggedIn();
  }
  // A purchase leaves the inventory when it is consumed, so a count of 0 means that everything is
  // settled. The round trip lets the last answers come in.
  void untilOwned(std::size_t count) {
    until([=] { return core().InAppInventory->purchases.size() == count; });
    roundTrip();
  }
  std::int64_t gained() const { return core().chips() - atFirst; }
  // Stands before the service's own answer.
  void beforeAnswer(const std::string& ns, std::function<void(const server::Request&)> step) {
    service.run([&] {
      // The service's own answer is copied into the new one before it is replaced, so both run in
      // turn. If the step throws, the own answer is skipped; if it cuts the connection, the own
      // answer still does its work but can't arrive. State that a step changes is kept behind a
      // shared pointer, as the step itself may be copied.
      service.answers[ns] = [step, own = service.answers.at(ns)](const server::Request& request) {
        step(request);
        return own(request);
      };
    });
  }
};

// --- The pages

TEST_F(StoreTest, APackOfEachKindIsBoughtAndShowsOnTheOpenPage) {
  const int diamonds = core().CurrentUser->gems();
  pass(1);
  press("Store");
  pass(1.2f);
  press("PACKAGES");
  pass(1);
  EXPECT_EQ(navigator().currentScreen, STORE_SCREEN_V2);
  press("CHIPS");
  pass(1);
  press("15,000 Chips");
  press("CANCEL");
  press("15,000 Chips");
  input.pressBack();  // is for the sheet alone
  frames(3);
  EXPECT_FALSE(shown("StoreSheet"));
  EXPECT_EQ(navigator().currentScreen, STORE_SCREEN_V2_BUY_CHIPS);
  // Neither cancelling nor going back may have sent a receipt.
  EXPECT_THAT(requestsOf(kPayment), SizeIs(0));

  for (int i = 0; i < 2; ++i) {  // it can be had again
    press("15,000 Chips");
    press("ConfirmPurchase");
    // The pack must be consumed before it can be bought a second time. Two rounds of 15,000 give
    // the 30,000 below.
    untilOwned(0);
    dialogs().HideAllDialogs();
    pass(1);
  }
  EXPECT_EQ(gained(), 30000);
  EXPECT_EQ(text("BuyChips/Chips"), NumberFormatter::FormatLongNumber(atFirst + 30000));

  press("Buy Diamonds");
  pass(1);
  press("60 Diamonds");
  press("ConfirmPurchase");
  untilOwned(0);
  EXPECT_EQ(text("BuyDiamonds/Diamonds"), std::to_string(diamonds + 60));
  dialogs().HideAllDialogs();
  // Back leads from the diamonds to the store's first page and then to the main screen, not
  // through the chips page that was open in between.
  for (const auto screen : {STORE_SCREEN_V2, MAIN_SCREEN}) {
    pass(0.5f);
    press("Back");
    EXPECT_EQ(navigator().currentScreen, screen);
  }
}

TEST_F(StoreTest, TheLargerPackFollowsTheSmallerOneAsOneReads) {
  for (const auto page : {STORE_SCREEN_V2_BUY_CHIPS, STORE_SCREEN_V2_BUY_DIAMONDS}) {
    open(page);
    std::map<std::pair<float, float>, double> prices;  // by line and place
    for (const PackItem* row : findAll<PackItem>()) {
      const vec3 place = row->object().localPosition();
      // The map sorts by line and then by place. Since y grows upwards it is negated: tiles at y
      // 100 get -100 and come before those at y -100. substr(1) drops the currency sign, so
      // "$1.99" becomes 1.99.
      prices[{-place.y, place.x}] = std::stod(row->Amount->text.substr(1));
    }
    // Two tiles on the same spot would share a key, so six entries also show that none covers
    // another.
    EXPECT_THAT(prices, SizeIs(6));
    EXPECT_TRUE(std::ranges::is_sorted(prices | std::views::values));
  }
}

TEST_F(StoreTest, OnlyPacksWithAPriceGetARowAndTheStripIsCentredOrScrolls) {
  auto& packs = core().InAppMainAbj->BuyChipsList;
  const auto all = packs;
  // Both are copies, so the changes below don't touch all[0], which is still needed as a normal
  // pack.
  const auto gift = make<InAppProductInfo>(*all[0]), unknown = make<InAppProductInfo>(*all[0]);
  gift->IfGiftStorePurchase = true;
  // Ids are compared with their case, so this one has no price in the inventory.
  unknown->productId_ = "CHIPS_5000";
  packs = {all[2], gift, unknown, all[0], all[2]};
  open(STORE_SCREEN_V2_BUY_CHIPS);
  PackScroller& strip = *BuyChipsScroller::m_BuyChipsScroller;
  std::vector<std::string> prices;
  for (const PackItem* row : strip.object().getAllBelow<PackItem>(false)) prices.push_back(row->Amount->text);
  // The gift and the unknown pack are left out. The others keep the order of the list, and a pack
  // listed twice gets two rows.
  EXPECT_THAT(prices, ElementsAre("$1.99", "$0.99", "$1.99"));
  EXPECT_EQ(strip.PanelWidth, 2 * strip.TempWidthOfItemPanel + 20);
  // A strip that fits is centred by moving its parent left by half of the strip's width.
  EXPECT_NEAR(strip.MyParent->localPosition().x, -strip.PanelWidth / 2, 0.01);

  packs.assign(13, all[0]);
  open(STORE_SCREEN_V2_BUY_CHIPS);
  EXPECT_THAT(strip.object().getAllBelow<PackItem>(false), SizeIs(13));
  // Thirteen packs are wider than the view. Pushed right, the strip returns to 0; pushed far left,
  // it stops where its right end meets that of the view. A view of 1000 and a strip of 1400 would
  // give -400.
  for (const auto& [pushed, rests] :
       {std::pair{50.f, 0.f}, {-9000, strip.MyParent->rect()->size().x - strip.PanelWidth}}) {
    strip.object().setLocalPosition({pushed, 0, 0});
    strip.scrollingPanel();
    EXPECT_NEAR(strip.object().localPosition().x, rests, 0.01);
  }

  packs.clear();
  open(STORE_SCREEN_V2_BUY_CHIPS);
  EXPECT_TRUE(strip.empty->active() && strip.object().childCount() == 0);
}

TEST_F(StoreTest, AllTilesStayInSightWhenTheWindowGetsAnotherShape) {
  for (const auto page : {STORE_SCREEN_V2, STORE_SCREEN_V2_BUY_CHIPS, STORE_SCREEN_V2_BUY_DIAMONDS}) {
    engine.screen = {1280, 720};
    open(page);
    // The page stays open while the window changes, so the tiles have to be placed anew without
    // being built again.
    for (const float width : {960, 1600, 1280}) {
      SCOPED_TRACE(::testing::Message() << static_cast<int>(page) << " at " << width);
      engine.screen = {width, 720};
      pass(2);
      std::vector<float> edges;
      for (const PassingRow* tile : findAll<PassingRow>())
        for (const vec2& corner : {tile->object().rect()->min(), tile->object().rect()->max()})
          edges.push_back(tile->object().toWorld(vec3(corner, 0)).x);
      // Each tile gives two edges, so 8 stands for four tiles and 12 for six.
      ASSERT_EQ(edges.size(), page == STORE_SCREEN_V2 ? 8u : 12u);
      const auto [left, right] = std::ranges::minmax(edges);
      EXPECT_GT(left, 0);
      // The margins on both sides must be equal. With a width of 960 and a left edge at 30, the
      // right edge has to be near 930.
      EXPECT_NEAR(left, width - right, 1);
    }
  }
}

// Both pages show that they are waiting. After 100 frames of 0.11 seconds, 11 in all, the diamonds
// page has gone back to the store, while the chips page is still open.
TEST_F(StoreTest, WithoutPricesTheChipsPageWaitsAndTheDiamondsPageGivesUp) {
  core().InAppInventory = nullptr;
  for (const auto& [page, after] : {std::pair{STORE_SCREEN_V2_BUY_DIAMONDS, STORE_SCREEN_V2},
                                    {STORE_SCREEN_V2_BUY_CHIPS, STORE_SCREEN_V2_BUY_CHIPS}}) {
    open(page);
    EXPECT_TRUE(shown("Waiting"));
    for (int i = 0; i < 100; ++i) engine.frame(0.11f);
    EXPECT_EQ(navigator().currentScreen, after);
  }
}

TEST_F(StoreTest, TheStrikerPageSellsNothingAndLeadsBackToTheStore) {
  // The store is opened first so that there is a page for Back to return to.
  open(STORE_SCREEN_V2);
  open(STORE_SCREEN_V2_BUY_STRIKER);
  press("Premium");
  pass(0.3f);
  const Object& rows = BuyStrikerScroller::m_BuyStrikerScroller->object();
  const auto& offers = StoreGovernor::m_StoreGovernor->BuyStrikerListsAccess.Premium;
  ASSERT_EQ(rows.childCount(), std::ssize(offers));
  EXPECT_EQ(text("1"), std::to_string(offers.front().chips));
  press("Card");
  pass(0.3f);
  // A tap on a card must open neither the sheet nor a dialog.
  EXPECT_FALSE(shown("ConfirmPurchase") || DialogManagerUI::isDialogShown);
  EXPECT_EQ(core().chips(), atFirst);
  press("Back");
  EXPECT_EQ(navigator().currentScreen, STORE_SCREEN_V2);
  EXPECT_FALSE(shown("Strikers"));
  navigator().goBack();
  EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
}

TEST_F(StoreTest, TheStrikerPageShowsTheChosenTabAlsoAfterItWasClosedInBetween) {
  open(STORE_SCREEN_V2_BUY_STRIKER);
  BuyStrikerScroller& rows = *BuyStrikerScroller::m_BuyStrikerScroller;
  EXPECT_EQ(rows.object().childCount(), 12);
  EXPECT_EQ(text("2"), "25");
  // No frame passes between choosing the tab and leaving, so the choice must outlast a page that
  // closes before it could show the 15 rows.
  press("Countries");
  navigator().goBack();
  open(STORE_SCREEN_V2_BUY_STRIKER);
  EXPECT_EQ(rows.object().childCount(), 15);
  EXPECT_EQ(rows.noOfPages, 3);
  EXPECT_EQ(text("2"), "67");
  for (const auto& [pushed, rests] : {std::pair{-100.f, -100.f}, {-5000, -100}, {30, 0}}) {
    rows.object().setLocalPosition({pushed, 0, 0});
    rows.scrollingPanel();
    EXPECT_NEAR(rows.object().localPosition().x, rests, 0.01);
  }
}

// --- Credited once

TEST_F(StoreTest, APurchaseWithoutAConnectionIsCreditedAfterTheNextLogin) {
  // The sheet is opened while there is still a connection. The cut falls between the order and its
  // confirmation, so the receipt has to wait for the next login.
  ask("chips_5000");
  cut();
  press("ConfirmPurchase");
  logInAgain();
  untilOwned(0);
  EXPECT_EQ(gained(), 5000);
}

// The service credits the first receipt, but the cut swallows its answer, so the purchase stays in
// the inventory. The second receipt after the login gets an answer and pays nothing more.
TEST_F(StoreTest, AReceiptWhoseAnswerIsLostIsSentAgainAndPaysNoMore) {
  beforeAnswer(kPayment, [this, first = std::make_shared<bool>(true)](auto&) {
    if (std::exchange(*first, false)) service.cut();
  });
  buy("chips_5000");
  untilRetryIsDue();
  EXPECT_THAT(core().InAppInventory->purchases, SizeIs(1));
  logInAgain();
  untilOwned(0);
  EXPECT_EQ(gained(), 5000);
  EXPECT_THAT(requestsOf(kPayment), SizeIs(2));
}

TEST_F(StoreTest, APurchaseThatWasNeverConsumedIsAtTheNextStart) {
  // Stands for a game that ends after the chips are credited and before the purchase is consumed.
  // The order stays in purchases.json, where the next store finds it.
  struct KilledFirst : DesktopStore {
    void consume(const std::string&) override {}
  };
  startBilling<KilledFirst>();
  buy("chips_5000");
  until([&] { return gained() == 5000; });
  roundTrip();
  startBilling<DesktopStore>();
  untilOwned(0);
  EXPECT_EQ(gained(), 5000);
  // The second store sends the receipt again. It must be answered without paying, so that the
  // order can be consumed and the file ends up empty.
  EXPECT_THAT(requestsOf(kPayment), SizeIs(2));
  EXPECT_EQ(engine::readFile(data.folder.path / "purchases.json"), "{}");
}

TEST_F(StoreTest, ARefusedReceiptBlocksNoOtherAndIsTriedAgainWhenItsPackIsTapped) {
  beforeAnswer(kPayment, [](const server::Request& request) {
    // The token is Base64 text in which the product's id can be found once decoded. Only receipts
    // for the smallest pack are refused.
    if (fromBase64(Reader(&request.query).text("token"))->find("chips_5000") != std::string::npos)
      throw server::Refusal("Never");
  });
  ask("chips_5000");
  cut();
  press("ConfirmPurchase");
  buy("chips_40000");
  buy("chips_15000");
  // All three receipts go out after this login. The refused one comes first and must not hold up
  // the others: 40,000 + 15,000 make 55,000, and one purchase remains.
  logInAgain();
  untilOwned(1);
  EXPECT_EQ(gained(), 55000);
  EXPECT_THAT(requestsOf(kPayment), SizeIs(3));

  // The pack is still owned, so a tap opens no sheet to buy it again but sends its receipt a
  // fourth time.
  ask("chips_5000");
  roundTrip();
  EXPECT_FALSE(shown("StoreSheet"));
  EXPECT_THAT(requestsOf(kPayment), SizeIs(4));
}

TEST_F(StoreTest, OrdersThatCannotBeReadNowAreNotWrittenOver) {
  const auto orders = data.folder.path / "purchases.json";
  ask("chips_5000");
  ASSERT_EQ(mkfifo(orders.c_str(), 0600), 0);  // even the administrator can't read it like a file
  press("ConfirmPurchase");
  // The order can't be stored, so no chips may come of it, and the unreadable file must still be
  // what it was.
  roundTrip();
  EXPECT_TRUE(std::filesystem::is_fifo(orders));
  EXPECT_EQ(gained(), 0);
  std::filesystem::remove(orders);
}

TEST_F(StoreTest, TheLateAnswerToAnOldOrderDoesNotConsumeANewOne) {
  BilledPurchase old;
  old.productId = "chips_5000";
  old.orderId = "old";
  old.originalJson = R"({"orderId": "old", "productId": "chips_5000"})";
  // The file already holds the newer order for the same product. Consuming by product alone would
  // let the answer to the old order remove it.
  engine::replaceFile(data.folder.path / "purchases.json",
                      R"({"chips_5000": {"orderId": "new", "purchaseTime": 1}})");
  BilledPurchase fresh = old;
  fresh.orderId = "new";
  fresh.originalJson = replaceAll(old.originalJson, "old", "new");
  platform.billing->purchased(old);
  platform.billing->purchased(fresh);
  untilOwned(0);
  // Two different orders are two payments, 5000 each, although they name the same product.
  EXPECT_EQ(gained(), 10000);
}

TEST_F(StoreTest, TheAnalyticsHearOfEachStepOfAPurchase) {
  struct Listener : Analytics {
    std::vector<std::string> told;
    void event(const std::string& name, const Values& values) override {
      // Other events of the game are dropped. Values are written out for three keys only, since
      // the rest, such as the time since the launch, differ from run to run; for those the key is
      // enough.
      if (!name.starts_with("Purchase")) return;
      std::string& line = told.emplace_back(name);
      for (const auto& [key, value] : values)
        line += " " + key + (key == "SKU" || key == "errorCode" || key == "Came_From" ? "=" + value : "");
    }
  };
  const auto& listener = static_cast<Listener&>(*(platform.analytics = std::make_unique<Listener>()));
  InAppBilling::setcameFrom("Here");
  ask("chips_5000");
  press("CANCEL");
  buy("chips_5000");
  untilOwned(0);
  // The text ends with an empty SKU, which is what a cancelled purchase reports. The other two
  // events append the product.
  const std::string usual = " Chips Player_ID Player_Level Came_From=Here Time_Since_Game_Launch SKU=";
  EXPECT_THAT(listener.told, ElementsAre("PurchaseCancelled errorCode=1 errorMessage" + usual,
                                         "PurchaseSuccessful" + usual + "chips_5000",
                                         "PurchaseCompleted" + usual + "chips_5000"));
}

TEST(InAppBillingBuckets, HaveTheirEdgesWhereTheAnalyticsExpectThem) {
  // The lower edge of an amount belongs to its bucket, so 1000 is already in 1000-5000. The tab
  // and the closing space in the last label are part of the expected text.
  for (const auto& [chips, told] : {std::pair{999, "<1000"}, {1000, "1000-5000"}, {1000000, "\t1000000+ "}})
    EXPECT_EQ(InAppBilling::ConvertToRequiredMoney(chips), told);
  // For times it is the upper edge that belongs: 60 is still in the first bucket and 60.5 in the
  // next. A time of 0 falls through to the last one.
  for (const auto& [time, told] : {std::pair{"0", "20+ minutes"},
                                   {"60", "0-60 seconds"},
                                   {"60.5", "1-3 minutes"},
                                   {"1200", "10-20 minutes"},
                                   {"1201", "20+ minutes"}})
    EXPECT_EQ(InAppBilling::ConvertToRequiredFormatTime(time), told);
}

// --- Videos

TEST_F(StoreTest, AVideoPaysOnceWhetherItEndsOrIsClosed) {
  open(MAIN_SCREEN);
  press("Video");
  press("CloseVideo");
  roundTrip();
  EXPECT_EQ(gained(), 500);

  open(STORE_SCREEN_V2);
  press("FREEBIE");
  // The second tap must not start a second video, so the total rises by 500 and not by 1000.
  press("FREEBIE");
  pass(1);
  EXPECT_TRUE(shown("StandInVideo"));
  waitUntil([] { return !shown("StandInVideo"); });
  roundTrip();
  EXPECT_EQ(gained(), 1000);
}

TEST_F(StoreTest, AVideoThatEndsWithoutAConnectionPaysOnceAndOnlyToItsViewer) {
  // The video has to start while there is a connection, as none is shown without one. Then the
  // network is forbidden and the connection cut, so the report can't leave when the video closes.
  const auto watchWithoutConnection = [&] {
    open(MAIN_SCREEN);
    press("Video");
    platform.phone.networkAllowed = false;
    cut();
    press("CloseVideo");
    platform.phone.networkAllowed = true;
  };
  watchWithoutConnection();
  logInAgain();
  EXPECT_EQ(dialog(), "Message: Congratulations! you  have been awarded by 500 chips");

  watchWithoutConnection();
  settings().FacebookAccountId = "Meera";
  settings().FacebookAccessToken = "token";
  startAnew();
  untilLoggedIn();
  // Another account is logged in now. The reward waiting for the first one must not go to it.
  EXPECT_EQ(gained(), 0);
  settings().clearFbLoginCredentials();
  // Back in the first account the second video is paid, 2 x 500. The second start shows that the
  // stored report isn't used again.
  for (int start = 0; start < 2; ++start) {
    startAnew();
    untilLoggedIn();
    EXPECT_EQ(gained(), 1000);
  }
}

// A report has no id, so one whose answer is lost can't be told from a new one.
TEST_F(StoreTest, AVideoWhoseAnswerIsLostIsNotReportedAgain) {
  // The service pays before its answer is lost, so the 500 are there after the login and must stay
  // 500.
  beforeAnswer("carrom:iq:unityvideotask", [this](auto&) { service.cut(); });
  core().SendPacketForVideo();
  untilRetryIsDue();
  logInAgain();
  EXPECT_EQ(gained(), 500);
}

TEST_F(StoreTest, AVideoThatTheServiceCannotSaveIsPaidAfterTheNextLogin) {
  // Only the first report fails. As the service says that it could not save, the report is kept
  // and sent again; the second login must then add nothing.
  beforeAnswer("carrom:iq:unityvideotask", [full = std::make_shared<bool>(true)](auto&) {
    if (std::exchange(*full, false)) throw server::DatabaseError("the disk is full");
  });
  core().SendPacketForVideo();
  roundTrip();
  EXPECT_EQ(gained(), 0);
  for (int login = 0; login < 2; ++login) {
    cut();
    logInAgain();
    EXPECT_EQ(gained(), 500);
  }
}

TEST_F(StoreTest, NoVideoIsShownForChipsThatNobodyWouldPay) {
  open(STORE_SCREEN_V2);
  cut();
  // The plus signs turn the lambdas into function pointers, which gives both the one type that the
  // list needs.
  for (const auto& tap : {+[] { StoreParent::m_StoreParent->OnWatchVideoForFreeChipsClicked(); },
                          +[] { mainMenuScriptNew::m_mainMenuScript->OnWatchVideoClicked(); }}) {
    dialogs().HideAllDialogs();
    tap();
    frames(3);
    EXPECT_FALSE(shown("StandInVideo"));
    EXPECT_NE(dialog(), "");
  }
}

TEST_F(StoreTest, EachVideoCallsOneCallbackOnceAndInterstitialsAreLoadedAgain) {
  // Writes down each load and show in the order they come. Nothing is closed by itself: the test
  // calls closed() and failed() as a device would.
  struct Device : Ads {
    bool available = false;
    std::string told;
    bool ready(Kind) const override { return available; }
    void load(Kind) override { told += " load"; }
    void show(Kind, const std::string& placement) override { told += " " + placement; }
  };
  auto& ads = static_cast<Device&>(*(platform.ads = std::make_unique<Device>()));
  const auto video = [&](const std::string& name) {
    // The name is copied into the callbacks because they run after this call has returned.
    AdManager::ShowRewardVideoAd(
        name, [&, name] { ads.told += " " + name + ":closed"; },
        [&, name](auto& why) { ads.told += " " + name + ":" + why; });
  };
  video("a");
  // Without a ready video the request is still waiting after 1.8 seconds and has given up by 2.4.
  // A second request in between is dropped without a callback.
  pass(1.8f);
  EXPECT_TRUE(waiting());
  video("ignored");
  pass(0.6f);
  EXPECT_FALSE(waiting());
  AdManager::ShowInterstitialAd("unready");

  video("b");
  pass(1.3f);
  // The video becomes ready during the wait and is shown within the next 0.3 seconds, without
  // another request.
  ads.available = true;
  pass(0.3f);
  video("ignored");
  // The end of the other kind of ad must not end the video. After the failure, the late closed()
  // must not call b a second time.
  ads.closed(Ads::Kind::kInterstitial);
  ads.failed(Ads::Kind::kRewardedVideo, "broken");
  ads.closed(Ads::Kind::kRewardedVideo);
  video("c");
  for (int i = 0; i < 2; ++i) ads.closed(Ads::Kind::kRewardedVideo);
  AdManager::ShowInterstitialAd("Game_Over");
  ads.closed(Ads::Kind::kInterstitial);
  EXPECT_EQ(ads.told, " a:Not Available b b:broken c c:closed Game_Over load");
}

// --- The wheel

class WheelTest : public StoreTest {
 protected:
  // The wheel comes with the tourneys' answer if the service has an offer for the day, so each
  // visit asks anew.
  void visitTourneys() {
    dialogs().HideAllDialogs();
    navigator().SwitchMainScreen();
    core().getTourneyInfo();
    roundTrip();
    frames(3);
  }
  static Ref<SpinWheel> wheel() { return engine::find<SpinWheel>(); }
  static std::string underThePointer() {
    const auto amounts = wheel()->Wheel->getAllBelow<Text>();
    // The pointer is at the top, so the winning slice is the one whose text has the highest
    // position in the world.
    return (*std::ranges::max_element(amounts, {}, [](Text* it) { return it->object().position().y; }))->text;
  }
  void spinToTheEnd() {
    press("SPIN");
    waitUntil([] { return !wheel()->spinning; });
    pass(0.5f);
  }
};

TEST_F(WheelTest, ItStopsOnThePrizeOfTheServiceAndIsGoneForTheDay) {
  visitTourneys();
  // The prize is copied, because the offer it comes from doesn't outlast the show.
  const SpinWheelItem prize = core().spinData->_items.at(core().spinData->selectedIndex);
  const int tokens = core().token;
  spinToTheEnd();
  EXPECT_EQ(underThePointer(), std::to_string(prize.val));
  press("CLAIM");
  roundTrip();
  EXPECT_EQ(prize.type == SpinWheelItem::Type::COINS ? gained() : core().token - tokens, prize.val);
  visitTourneys();
  EXPECT_FALSE(wheel());
}

TEST_F(WheelTest, ItHasASliceForEachPrizeAndTheWinnerEndsAtTheTop) {
  visitTourneys();
  for (const int count : {1, 7, 19}) {
    SpinWheelData offer{{}, count - 1};
    for (int i = 0; i < count; ++i) offer._items.push_back({SpinWheelItem::Type::NONE, i});
    wheel()->SetData(offer, &core()._spriteData, {});
    // The last prize is the winner. With 7 prizes the wheel turns by six slices and one full
    // round, and the text at the top must then be "6". With a single prize only the full round is
    // left.
    wheel()->start(wheel()->SpinTheWheel(0.1f, wheel()->anglePerItem * static_cast<float>(count - 1) + 360));
    pass(0.2f);
    EXPECT_EQ(wheel()->Wheel->childCount(), count);
    EXPECT_EQ(underThePointer(), std::to_string(count - 1));
  }
}

// Four ways of ending the show, each tried in the middle of a spin and after it, must give eight
// claims in all. Once the spin has begun the prize is the player's, even if the wheel never comes
// to rest.
TEST_F(WheelTest, ASpunPrizeIsClaimedOnceWhateverEndsTheShow) {
  refuse(kBonus, "Again tomorrow");  // so the offer stays
  const std::function<void()> ways[] = {
      [&] { press("CloseWheel"); },
      [&] { input.pressBack(); },
      [&] { engine.loseFocus(); },
      [&] { navigator().SwitchMainScreen(); },
  };
  std::size_t claims = 0;
  for (const auto& end : ways)
    for (const bool midSpin : {true, false}) {
      visitTourneys();
      // With a spin of one second, the 0.35 seconds below end while the wheel is still turning.
      wheel()->randomTime = 1;
      midSpin ? press("SPIN") : spinToTheEnd();
      pass(0.35f);
      end();
      pass(1.2f);
      // A wheel that is still there while it closes must ignore further taps, or the count below
      // would be more than one higher.
      if (wheel()) {
        wheel()->OnClickSpinTheWheel();
        EXPECT_FALSE(wheel()->spinning || wheel()->claimBtn->active());
        wheel()->onClickClaimBtn();
        wheel()->onCrossClick();
      }
      roundTrip();
      EXPECT_THAT(requestsOf(kBonus), SizeIs(++claims));
    }

  // A wheel that was not spun claims nothing. Going back closes the wheel and drops its offer but
  // stays on the page of the tourneys.
  visitTourneys();
  engine.loseFocus();
  pass(0.35f);
  input.pressBack();
  frames(2);
  EXPECT_FALSE(wheel() || core().spinData);
  EXPECT_EQ(navigator().currentScreen, CASH_TOURNEY_CAMPAIGN);
  roundTrip();
  EXPECT_THAT(requestsOf(kBonus), SizeIs(claims));
}

// --- Achievements

TEST_F(StoreTest, AnAchievementShowsItsProgressAndIsClaimed) {
  const Jid me = core().MyId();
  // The account belongs to the service, so it is changed there before the list is asked for.
  service.run([&] {
    services->accounts.change(me, [](server::Account& account) {
      account.losses = 1;
      account.potted = 6;
    });
  });
  // With no list from before, the page has to say that it is empty until the answer arrives.
  core().AchievementList.clear();
  ProfileScreenUI::open(ProfileScreenUI::screenType::ACHIEVEMENTS);
  EXPECT_TRUE(shown("Empty"));
  roundTrip();
  pass(1.5f);
  AchievementScreenUI& screen = *AchievementScreenUI::m_AchievementScreenUI;
  const auto rows = screen.object().getAllBelow<AchievementItemUI>(false);
  ASSERT_THAT(rows, SizeIs(12));
  EXPECT_FALSE(shown("Empty"));
  const auto bar = [&] { return rows[2]->NotCompleted->descendant("Bar")->get<Picture>()->fill(); };
  EXPECT_EQ(rows[2]->NotCompleted->getBelow<Text>()->text, "6 / 20");
  // Six of twenty potted is 6 / 20 = 0.3 of the bar.
  EXPECT_FLOAT_EQ(bar(), 0.3f);
  until([&] { return rows[0]->texture2D->texture != Texture::named("achievement"); });

  // A goal of 0 would make the bar divide by zero when the rows are drawn again after the claim.
  // It has to show 0 instead.
  core().AchievementList[2].denomination = 0;
  press("CLAIM");
  roundTrip();
  EXPECT_TRUE(rows[0]->Completed->active() && !rows[0]->ClaimReward->active() && shown("Party"));
  EXPECT_EQ(gained(), 500);
  EXPECT_EQ(bar(), 0);
}

// --- Strikers in use

TEST_F(StoreTest, MyStrikerChangesTheBoardAndThatOfTheOpponentDoesNot) {
  StoreManager& manager = *StoreManager::Instance;
  // Has to work before a catalogue has come, when there is no item to fall back on.
  manager.setDefaultStriker();  // without a catalogue
  sitAtATable();
  CarromGame::getInstance()->myCarrommenRayLenght = 12;
  CarromGame::getInstance()->opponent()->strikerIndex = "9";
  const auto strikers = make<VirtualStoreItemCategory>("striker", "", "circle");
  // Each striker adds its own id to every value, so the sums tell which one is in use: 3 is mine,
  // 9 the opponent's, and 0 is the default that adds nothing.
  for (const int id : {3, 0, 9}) {
    const auto item = make<VirtualStoreItem>();
    item->ProductID = std::to_string(id);
    item->StoreItemName = "Striker" + std::to_string(id);
    item->friction = item->trajectory = item->power = item->energy = static_cast<float>(id);
    item->IsDefault = id == 0;
    item->inUse = id == 3;
    strikers->addVirtualItem(item);
  }
  const auto mine = strikers->getVirtualItems()[0];
  // The picture is put where the manager looks for it, so a width of 5 shows that this file was
  // used.
  engine::replaceFile(*StoreManager::texturePath(*mine), Texture(5, 1).toPng());
  VirtualStore catalogue;
  catalogue.addVirtualItemCategory(strikers);
  const auto board = [] {
    return std::vector{holeDetectionScript::ACCURACY, engine::find<StrikerBehaviorNew>(true)->strikerForce,
                       navigator().gameManagerScript->handScriptRef->raylineCarrommenLength};
  };
  // The accuracy is static and outlives the test, so it is put back at the end for the tests that
  // follow.
  const float usualAccuracy = holeDetectionScript::ACCURACY;

  core().HandleStoreItemsSuccess(catalogue, "h");
  // The plain values are 200, 8000 and 12, so striker 3 gives 203, 8003 and 15. The opponent's 9
  // shows up only in his own power, 8009.
  EXPECT_THAT(board(), ElementsAre(203, 8003, 15));
  EXPECT_EQ(manager.opponentItems.strikerItem.power, 8009);
  EXPECT_EQ(manager.getStrikerTexture(true)->width(), 5);

  manager.setDefaultStriker();
  EXPECT_THAT(board(), ElementsAre(200, 8000, 12));
  EXPECT_THAT(core().MyinuseStoreItems, ElementsAre(strikers->getVirtualItems()[1]));
  // Going back to the default takes the striker out of use and uses up its energy, so it must be
  // recharged.
  EXPECT_TRUE(mine->State == StoreItemState::RECHARGE && !mine->inUse && mine->energy() == 0);
  holeDetectionScript::ACCURACY = usualAccuracy;
}

}  // namespace
