/*
 * Drives the core's in-app products, banner, payments, gift catalogue, theme store and plain store
 * requests against scripted answers of the service and a small web server for pictures. A test
 * scripts an answer, calls the core, and then waits with a round trip for what the service says or
 * with a polling condition for what is downloaded, since pictures arrive later than the answer
 * that names them. The pictures are told apart by their width, and the log of fetched paths shows
 * which downloads took place. Many steps build on the state that earlier ones left in the core, so
 * their order matters.
 */
#include "game/ScriptedEconomy.h"
#include "platform/Inventory.h"
#include "store/items/StoreManager.h"

using namespace carrom;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::SizeIs;

namespace {

class CoreStoreTest : public ScriptedEconomy {
 protected:
  StoreManager manager;

  // The answer has to be scripted before the core asks, and the round trip makes sure that the
  // list has been handled when this returns. Pictures named in it may still be on their way.
  void listProducts(const std::string& content) {
    answer("carrom:iq:productlist", content);
    core().GetInAppProductList();
    roundTrip();
  }

  // The strikers 1 (the default one), 2 and 3, of which the last two are in use, and the hand 4.
  VirtualStore catalogue(const std::string& sheet) {
    VirtualStore store;
    // A picture is as wide as the number its path starts with: catalogue("5") offers a sheet and
    // an info picture of width 5 and items of widths 1 to 4. A sheet named by a word, such as
    // "missing", has no picture and its download fails.
    store.imageUrl_ = web / sheet;
    store.infoUrl_ = web / (sheet + "info");
    const auto all = make<VirtualStoreItemCategory>("striker", "", "circle");
    for (const std::string id : {"1", "2", "3", "4"}) {
      const auto item = make<VirtualStoreItem>();
      item->ProductID = id;
      item->SKU = "sku" + id;
      item->StoreItemName = "Item" + id;
      item->Url = web / (id + "item");
      item->IsDefault = id == "1";
      item->inUse = id == "2" || id == "3";
      // The hand sits in the same list as the strikers, so only the item's own category tells the
      // core where it belongs.
      item->setCategory(id == "4" ? "hands" : "striker");
      all->addVirtualItem(item);
    }
    store.addVirtualItemCategory(all);
    return store;
  }
  // Ids start at 1 and items are added in their order, so id 3 is at index 2 of the single
  // category. Each catalogue handed over builds new items, so look an item up again instead of
  // keeping an old handle.
  static Handle<VirtualStoreItem> item(int id) {
    return core().VirtualItemsStore->getVirtualItemsStore()[0]->getVirtualItems().at(id - 1);
  }
};

}  // namespace

TEST_F(CoreStoreTest, ProductsBringTheirPicturesButNoneOntoAnotherFile) {
  const auto product = [&](const std::string& name, const std::string& path, const char* diamonds = "0") {
    return fill("<productid name='{0}' url='{1}' value='5' diamonds='{2}'>p</productid>",
                {name, web / path, diamonds});
  };
  // A product whose picture is already on disk isn't fetched again: the file keeps its width of 9
  // although the list offers one of width 1.
  replaceFile(data.folder.path / "Old pile.png", Texture(9, 1).toPng());
  std::filesystem::remove(data.folder.path / "New pile.png");  // of an earlier round
  // Besides the plain cases, the list has a name that leads out of the folder, one that would
  // overwrite the info picture, an address that fails, and a product with diamonds, whose picture
  // "4" is not asked for.
  listProducts("<offerwall>free</offerwall>" + product("Old pile", "1") + product("../Outside", "2") +
               product("info", "3") + product("Broken", "words") + product("Bundle", "4", "1") +
               product("New pile", "5"));
  untilFailed(web / "words");
  // Pictures are fetched in the background, so the checks for missing files mean something only
  // after the last product's file is written and four fetches are logged.
  until([&] { return widthOf("New pile.png") == 5 && fetched.wait(0).size() >= 4; });
  EXPECT_THAT(fetched.wait(0), ::testing::UnorderedElementsAre("2", "3", "words", "5"));
  EXPECT_EQ(widthOf("Old pile.png"), 9);
  for (const char* file : {"../Outside.png", "Broken.png", "New pile.txt"})
    EXPECT_FALSE(readFile(data.folder.path / file)) << file;
  // Picture 3 is fetched, but a product called "info" must not replace the file of that name,
  // which belongs to the store.
  EXPECT_NE(widthOf("info.png"), 3);
  EXPECT_EQ(core().offerWall, "free");

  // A refused list drops the products but must keep the same billing handler object, hence the
  // comparison of handles and not just a test for null.
  const auto billing = core().inAppHandlerObj;
  refuse("carrom:iq:productlist", "No");
  core().GetInAppProductList();
  roundTrip();
  EXPECT_FALSE(core().InAppMainAbj);
  EXPECT_TRUE(billing && core().inAppHandlerObj == billing);
}

TEST_F(CoreStoreTest, ABannerIsNamedOnlyOnceItsFileIsThere) {
  // The login may have started a banner download of its own. If it ended after the listener is
  // added, it would be counted as one of the steps below.
  until([] { return !core().InAppMainAbj || !core().bannerUrl.empty(); });  // that of the login
  int completed = 0;
  const auto counter = core().OnBannerDownloadComplete.listen([&] { ++completed; });
  // An offer equal to the current banner downloads nothing, so the count stays at 1. A failed
  // download still counts as completed, but address and file remain those of 3. Going back from 4
  // to 3 downloads again, because the one banner file has been overwritten.
  const struct {
    const char *offered, *named;
    int completed, width;
  } steps[] = {
      {"3", "3", 1, 3}, {"3", "3", 1, 3}, {"missing", "3", 2, 3}, {"4", "4", 3, 4}, {"3", "3", 4, 3}};
  for (const auto& step : steps) {
    listProducts("<bannerurl>" + web / step.offered + "</bannerurl>");
    until([&] { return completed >= step.completed; });
    EXPECT_EQ(completed, step.completed);
    EXPECT_EQ(core().bannerUrl, web / step.named);
    EXPECT_EQ(widthOf("banner.png"), step.width);
  }
}

TEST_F(CoreStoreTest, APurchaseIsConsumedOnlyWhenTheServiceHasCreditedIt) {
  struct Store : Billing {
    std::vector<std::string> consumed;
    void consume(const std::string& id) override { consumed.push_back(id); }
  };
  // The platform owns the store, and this reference points into it, so the billing object must not
  // be replaced while the test runs.
  const auto& consumed = static_cast<Store&>(*(platform.billing = std::make_unique<Store>())).consumed;
  core().InAppInventory = make<Inventory>();
  core().InAppInventory->products["new"].price = "0.99";
  // An unknown product has an empty price, so joining both texts leaves just "0.99".
  EXPECT_EQ(core().GetPriceStringForProduct("new") + core().GetPriceStringForProduct("other"), "0.99");

  answer("zelvo:iq:payment", "");
  core().SendPaymentReceiptToServer("new", "{}", "signed");
  roundTrip();
  // The receipt travels in base64, where "{}" becomes "e30=", while the signature is sent as it
  // is.
  EXPECT_THAT(requestsOf("zelvo:iq:payment"),
              ElementsAre(::testing::AllOf(HasSubstr(">e30=<"), HasSubstr(">v3<"), HasSubstr(">signed<"))));
  // Code 409 means that the service credited this purchase earlier, so it is consumed like a fresh
  // one. With 400 the purchase is left unconsumed and the error is shown. Without any error text
  // there is no dialog and nothing is consumed either.
  for (const auto& [id, error, code, shown] :
       {std::tuple{"again", "Paid before", "409",
                   "Message: Your last purchase was successful, and has been credited."},
        {"forged", "Bad receipt", "400", "Message: Bad receipt"},
        {"silent", "", "", ""}}) {
    core().BeginInvoke(CallbackMessages::MSG_PAYMENT_ERROR, std::string(id), std::string(error),
                       std::string(code));
    settle();
    EXPECT_EQ(takeDialog(), shown);
  }
  EXPECT_THAT(consumed, ElementsAre("new", "again"));
}

TEST_F(CoreStoreTest, ACatalogueEquipsBothPlayersAndKeepsItsPictures) {
  // Both calls come before there is a catalogue and have to be harmless then. The empty catalogue
  // after them is reported as an error and doesn't count as loaded.
  core().addOpponentStoreItem(1, "u");
  core().updateStorePacket(true, "True", "", 1, "");
  core().HandleStoreItemsSuccess({}, "h");
  EXPECT_EQ(takeDialog(), "Message: Retrieving gift items error.");
  EXPECT_FALSE(core().IsVirtualGiftsAvailable() || core().isStoreLoaded);

  sitAtATable();
  CarromGame& game = *CarromGame::getInstance();
  // These values compete with the catalogue: it marks strikers 2 and 3 as in use, and the user
  // ends up with 3, the later one, not with striker 1. The opponent's items come from his own
  // indexes, where "none" matches nothing and "4" finds the hand.
  game.myPlayer()->strikerIndex = "1";
  game.opponent()->strikerIndex = "none";
  game.opponent()->handIndex = "4";
  // The opponent's own address takes precedence over that of the item, which is why his hand is 7
  // wide at the end and not 4.
  game.opponent()->handUrl = web / "7";
  settings().GiftsHash = "";
  core().HandleStoreItemsSuccess(catalogue("missing"), "h1");
  EXPECT_THAT(core().MyinuseStoreItems, ElementsAre(item(3)));
  EXPECT_THAT(core().OpponentInuseStoreItem, ElementsAre(item(4)));
  EXPECT_EQ(core().IsProductPurchasedFromGiftStore("sku2"), "2");
  untilFailed(web / "missing");
  untilFailed(web / "missinginfo");
  // The items' pictures are saved even though the sheet and the info picture failed. The hash
  // stays empty, so the same catalogue is tried again next time.
  until([&] { return widthOf("Striker/Item1/Item1.png") == 1; });
  EXPECT_EQ(settings().GiftsHash() + core().storeInfoUrl, "");

  core().HandleStoreItemsSuccess(catalogue("5"), "h1");
  until([&] { return settings().GiftsHash() == "h1" && core().storeInfoUrl == web / "5info"; });
  EXPECT_EQ(widthOf("all_gifts.png") + widthOf("info.png"), 10);
  // The hash is now known, so sheet "6" isn't fetched, whereas the info picture is renewed because
  // its address has changed.
  core().HandleStoreItemsSuccess(catalogue("6"), "h1");
  core().downloadStrikerTexture(item(3), true);
  core().downloadHandTexture(item(4), false);
  until([&] {
    return manager.myItems.strikerItem.StikerTexture && manager.opponentItems.handItem.HandTexture &&
           widthOf("info.png") == 6;
  });
  EXPECT_EQ(manager.myItems.strikerItem.StikerTexture->width(), 3);
  EXPECT_EQ(manager.opponentItems.handItem.HandTexture->width(), 7);
  EXPECT_THAT(fetched.wait(0), ::testing::Not(::testing::Contains("6")));

  const auto chips = game.myPlayer()->totalChips;
  core().HandleBuyStoreItemSuccess("2", "", "30", "", "");
  EXPECT_EQ(game.myPlayer()->totalChips, chips - 30);
}

TEST_F(CoreStoreTest, EquippingAStrikerPutsTheOthersAway) {
  std::string told;
  // Both listeners write to one text, so it also shows the order of the events and that nothing
  // else was announced.
  const auto equip = manager.OnInuseEquipToggle.listen([&](auto& id, Category) { told += " equips " + id; });
  const auto recharge =
      manager.OnRefreshUIElements.listen([&](bool, auto& id) { told += " recharges " + id; });
  core().HandleStoreItemsSuccess(catalogue("5"), "h");
  // An empty text leaves its setting alone: this call only turns on the recharge of 2, and striker
  // 3 remains in use. The values are read without regard to case, as "True" and "true" both work.
  core().updateStorePacket(true, "", "True", 2, "");
  EXPECT_TRUE(item(2)->autoRecharge && item(3)->inUse);
  core().updateStorePacket(true, "true", "", 1, "");
  EXPECT_EQ(told, " recharges 2 equips 1");
  EXPECT_THAT(core().MyinuseStoreItems, ElementsAre(item(1)));
  EXPECT_EQ(item(1)->State, StoreItemState::IN_USE);
  EXPECT_TRUE(item(3)->State == StoreItemState::EQUIP && !item(3)->inUse);
  // For the opponent an item is taken over even with both texts empty, and the second striker
  // replaces the first.
  for (const int id : {2, 3}) core().updateStorePacket(false, "", "", id, "u");
  EXPECT_THAT(core().OpponentInuseStoreItem, ElementsAre(item(3)));
}

TEST_F(CoreStoreTest, AHashAsksForItsCatalogueAndAThemeIsPaidOnce) {
  answer("game:iq:dealershash", "<hash>d</hash>");
  answer("game:iq:themehash", "<themehash>t</themehash>");
  // The second item repeats index 2 and has no addresses. It shows that a purchase changes just
  // the first match, and that a missing address stays empty instead of becoming a bare suffix.
  answer("game:iq:themeitems",
         "<category><themeitem><index>2</index><url>a</url><ssurl>b</ssurl></themeitem><themeitem><index>2</"
         "index></themeitem></category>");
  answer("game:iq:purchasetheme", "<index>2</index><url>c</url><cost>30</cost><hash>h</hash>");
  const auto chips = core().chips();
  // There is no theme to find yet, so this call must not cost anything: after both purchases only
  // one price of 30 is gone.
  core().PurchaseTheme("t1@game.localhost", 2);  // without the catalogue
  core().GetThemeStoreHash();
  core().getDealerStoreHash();
  // The catalogue takes two exchanges, first the hash and then the items it makes the core ask
  // for, so a single round trip might not be enough.
  until([] { return core().ThemeStore; });
  const auto themes = core().ThemeStore->m_themeCategories.at(0)->m_virtualThemes;
  EXPECT_EQ(themes.at(0)->ThemeUrl() + " " + themes.at(0)->ThemeDetailUrl(), "a_wp8.zip b_wp8.jpg");
  core().PurchaseTheme("t1@game.localhost", 2);
  roundTrip();
  EXPECT_EQ(themes.at(0)->ThemeUrl() + themes.at(1)->ThemeUrl(), "c_wp8.zip");
  EXPECT_EQ(core().chips(), chips - 30);
  EXPECT_THAT(requestsOf("game:iq:dealersitems"), SizeIs(1));
}

TEST_F(CoreStoreTest, EachRequestThatNoScreenMakesReachesTheServiceWithItsValues) {
  // An empty expected text matches any request; such a row checks only that exactly one was sent.
  const struct {
    std::function<void(MainApp&)> call;
    const char *ns, *holds;
  } requests[] = {
      {[](MainApp& app) { app.getStoreItemsHash(); }, "game:iq:giftshash", ""},
      {[](MainApp& app) { app.HandleStoreItemsHashSuccess("h"); }, "game:iq:giftitems", ""},
      {[](MainApp& app) { app.PurchaseStoreItem("7", true); }, "game:iq:purchasegift",
       "<giftid>7</giftid><rechargestoreitem/><inappdone/>"},
      {[](MainApp& app) { app.StoreItemUpdate("7", "False", "True"); }, "game:iq:storeitemupdate",
       "True</autorechargeupdate><storeitemisequiped"},
      {[](MainApp& app) {
         app.buyGiftItem({"t1", {"bob"}, "3", "40"});
       },
       "game:iq:giftbuy", "<friend_id>bob</friend_id><index>3</index>"},
      {[](MainApp& app) { app.GetDiamondsForAchievement(); }, "carrom:iq:achievementpostedfb", ""},
  };
  for (const auto& [call, ns, holds] : requests) {
    answer(ns, "");
    call(core());
    roundTrip();
    EXPECT_THAT(requestsOf(ns), ElementsAre(HasSubstr(holds))) << ns;
  }
  EXPECT_EQ(takeDialog(), "") << "their answers are dropped";
}
