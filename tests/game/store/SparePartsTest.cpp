/*
 * Builds older pieces of the shop one at a time on a spare canvas and checks each against a
 * scripted service: tiles, a tab, a product screen, a strip, wheels and a prize panel. A number
 * after web leads to a picture of that width, so the width tells which picture has arrived.
 * Downloads and requests end some frames later, so a test has to wait before it reads their
 * result. The archive test needs no canvas; it packs zip files with libzip in a temporary folder
 * and unpacks them again.
 */
#include <sys/stat.h>
#include <zip.h>

#include "game/ScriptedEconomy.h"
#include "store/legacy/AchievementStrip.h"
#include "store/legacy/InAppProductScreen.h"
#include "store/legacy/StoreItemDowloadManager.h"
#include "store/legacy/WheelSpares.h"

using namespace carrom;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::SizeIs;

namespace {

// What no screen of the game leads to, each on a canvas above it.
class SparePartsTest : public ScriptedEconomy {
 protected:
  Object& canvas = Canvas::create("Spare", 10);

  // The place is applied before the builder runs, and two frames pass before the script is handed
  // out. The part stays on the canvas afterwards, so later parts of the same test are added beside
  // it.
  template <class Script>
  Script& show(const Object::Builder& builder, const Place& place = filling()) {
    Object& made = Object::build("Part", canvas, [&](Object& object) {
      place(object.addRect());
      builder(object);
    });
    frames(2);
    return *made.getBelow<Script>();
  }
  StoreItem& showTile() { return show<StoreItem>(buildStoreItem, at(kCentre, {200, 320})); }
};

TEST_F(SparePartsTest, ATileShowsItsStateAndAsksTheService) {
  using enum StoreItemState;
  StoreItem& tile = showTile();
  // A state made from the number 9 has to look just like DOWNLOAD, so an unexpected value still
  // gives a usable tile.
  for (const auto& [state, words, equipped] : {std::tuple{IN_USE, "InUse", true},
                                               {DOWNLOAD, "Download", true},
                                               {StoreItemState{9}, "Download", true},
                                               {RECHARGE, "Recharge", false}}) {
    tile.State = state;
    tile.ApplyChanges();
    EXPECT_EQ(tile.BuyButtonText->text, words);
    EXPECT_EQ(tile.isEquiped, equipped);
  }
  EXPECT_TRUE(tile.AutoRechargeOff->active() && !tile.AutoRechargeOn->active());

  tile.productID = "77";
  tile.chargeCost = 250;
  // Nothing is asked yet, because the tile only offers a charge once maxShots is set further down.
  press("Charge");
  EXPECT_EQ(takeDialog(), "");
  // The second tap comes before any answer to the first and must send nothing: one request with
  // True is expected for both.
  press("AutoRecharge");
  press("AutoRecharge");
  tile.maxShots = 1;
  press("Charge");
  EXPECT_EQ(dialog(), "250 Chips: Are you sure you want to buy.");
  dialogs().OnItemPurchaseAcceptClicked();
  roundTrip();
  auto sent = asked.wait(0);
  // Keeps only the queries about product 77, so that other traffic of the game doesn't disturb the
  // expected order.
  std::erase_if(sent, [](const std::string& query) { return query.find(">77<") == query.npos; });
  EXPECT_THAT(sent, ElementsAre(HasSubstr(">True<"), HasSubstr("purchase")));

  // The address is set inside the builder because show() already runs frames before it returns.
  auto& tab = show<StoreCategoryItem>([&](Object& object) {
    buildStoreCategoryItem(object);
    object.get<StoreCategoryItem>()->CategoryImageUrl = web / "6";
  });
  until([&] { return tab.categoryImageTexture; });
  EXPECT_EQ(tab.object().getBelow<Picture>()->texture->width(), 6);
}

TEST_F(SparePartsTest, OnlyTheNewestDownloadEndsAndWritesItsFile) {
  auto& manager = StoreItemDowloadManager::Instance();
  StoreItem& tile = showTile();
  std::vector<bool> ends;
  std::int64_t total = 0;
  const auto ended =
      manager.OnDownloadVirtualItemCompleted.listen([&](auto& reply) { ends.push_back(reply.ok()); });
  const auto moved =
      manager.OnVirtualItemDownloadProgressCompleted.listen([&](auto, auto all) { total = all; });
  const auto download = [&](const std::string& path, const std::string& name, const std::string& category) {
    manager.DownloadStoreItem(tile, web / path, name, category);
    until([&] { return !manager.IsDownloading; });
  };
  // This download is not waited for. The next call replaces it, so it adds no entry to ends and
  // leaves no file.
  manager.DownloadStoreItem(tile, web / "2", "Old", "Hand");
  download("3", "Gold", "Hand");
  EXPECT_EQ(manager.BytesReceived, std::ssize(Texture(3, 1).toPng()));
  EXPECT_EQ(total, manager.BytesReceived);
  download("missing", "Gold", "Hand");
  // A category of ".." would lead out of the folder for items, so this ends as a failure, as the
  // missing picture before it does.
  download("4", "Gold", "..");
  manager.DownloadStoreItem(tile, web / "5", "Gold", "Hand");
  // Stopping twice must report one end. With Gold, the missing picture and the bad category that
  // makes true, false, false, false.
  for (int i = 0; i < 2; ++i) manager.StopThemeDownloading();
  roundTrip();
  EXPECT_THAT(ends, ElementsAre(true, false, false, false));
  // The three failures after the first Gold named the same item, yet its picture of width 3 has to
  // survive them.
  EXPECT_EQ(widthOf("Hand/Gold/Gold.png"), 3);
  EXPECT_EQ(widthOf("Hand/Old/Old.png"), 0);
}

TEST(StoreArchive, IsUnpackedUpToAnEntryThatIsNotSafe) {
  const TemporaryFolder folder;
  const auto archive = folder.path / "theme.zip", out = folder.path / "out";
  // Packs an empty folder, an encrypted file and a second file whose name, kind and claimed size
  // vary. The ASSERT inside leaves only this lambda, not the test.
  const auto pack = [&](const std::string& second, bool link, std::uint32_t claimedSize) {
    zip_t* zip = zip_open(archive.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_dir_add(zip, "empty", 0);
    const auto first = zip_file_add(zip, "a/b.png", zip_source_buffer(zip, "picture", 7, 0), 0);
    zip_file_set_encryption(zip, first, ZIP_EM_AES_128, "word");
    const auto last = zip_file_add(zip, second.c_str(), zip_source_buffer(zip, "..", 2, 0), 0);
    // Zip keeps the Unix mode in the upper 16 bits of the attributes, hence the shift. The entry
    // becomes a symbolic link whose target is its content, "..".
    if (link) zip_file_set_external_attributes(zip, last, 0, ZIP_OPSYS_UNIX, std::uint32_t{S_IFLNK} << 16);
    ASSERT_EQ(zip_close(zip), 0);
    if (claimedSize == 0) return;
    std::string bytes = *readFile(archive);
    // libzip writes true sizes, so a false one has to be patched in afterwards. The uncompressed
    // size stands 24 bytes into a directory header, and rfind finds the header of the last entry.
    constexpr int kSizeInDirectory = 24;
    bytes.replace(bytes.rfind("PK\1\2") + kSizeInDirectory, 4, reinterpret_cast<char*>(&claimedSize), 4);
    replaceFile(archive, bytes);
  };
  // This name holds ".." but still ends inside the target: out/a/../c is out/c, so it must be
  // unpacked.
  pack("a/../c", false, 0);
  EXPECT_ANY_THROW(StoreItemDowloadManager::ExtractZipFile(archive, "", out));
  StoreItemDowloadManager::ExtractZipFile(archive, "word", out);
  EXPECT_EQ(readFile(out / "c"), "..");
  EXPECT_FALSE(std::filesystem::exists(out / "empty"));

  // The second entry in turn climbs out of the target, has an absolute path, is a link, or claims
  // 256 MiB for two bytes. The climbing name would land at folder/c, which is why that place is
  // checked too.
  for (const auto& [name, link, size] : {std::tuple<std::string, bool, std::uint32_t>{"a/../../c", false, 0},
                                         {folder.path / "c", false, 0},
                                         {"c", true, 0},
                                         {"c", false, 256 << 20}}) {
    std::filesystem::remove_all(out);
    pack(name, link, size);
    EXPECT_ANY_THROW(StoreItemDowloadManager::ExtractZipFile(archive, "word", out)) << name;
    // Entries are written in order, so the one before the refused entry is already there and
    // stays.
    EXPECT_EQ(readFile(out / "a/b.png"), "picture");
    EXPECT_FALSE(readFile(out / "c") || readFile(folder.path / "c")) << name;
  }
}

TEST_F(SparePartsTest, TheOlderProductScreenWaitsForPricesAndNeverDoublesItsRows) {
  struct Store : Billing {
    std::string asked;
    void purchase(const std::string& id) override { asked += id; }
  };
  const auto& store = static_cast<Store&>(*(platform.billing = std::make_unique<Store>()));
  core().inAppHandlerObj->destroy();
  core().InAppProducts = core().InAppMainAbj->BuyChipsList;
  const auto pack = *std::ranges::find(core().InAppProducts, "chips_15000", &InAppProductInfo::productId_);
  pack->productImgUrl_ = web / "8";
  pack->productName_ = "Older pack";
  auto& screen = show<InAppProductScreen>(buildInAppProductScreen);
  // The prices come only after the screen is open, so the rows can't have been made when it was
  // built.
  core().InAppInventory = make<Inventory>();
  for (const std::string id : {"chips_5000", "chips_15000"}) {
    core().InAppInventory->products[id].productId = id;
    core().InAppInventory->products[id].price = "for " + id;
  }
  pass(0.2f);
  EXPECT_EQ(screen.alreadyAddedCount, 2);
  // Closing and opening the screen again must not add the two rows a second time.
  for (const bool active : {false, true}) screen.object().setActive(active);
  const auto rows = screen.object().getAllBelow<InAppProductItemUI>();
  ASSERT_THAT(rows, SizeIs(2));
  EXPECT_EQ(rows[1]->descText->text, "15,000");
  EXPECT_EQ(rows[1]->object().rect()->anchoredPosition.y, -136);
  until([&] { return rows[1]->ProductPic->texture->width() == 8 && screen.discountOfferObj->active(); });
  EXPECT_TRUE(screen.IsFileHashSame(*pack));
  press("for chips_15000");
  EXPECT_EQ(store.asked, "chips_15000");
}

TEST_F(SparePartsTest, TheStripOfAchievementsIsPagedByTiles) {
  auto& strip = show<AcievementScroller>(buildAchievementStrip);
  ASSERT_EQ(strip.object().childCount(), 12);
  EXPECT_EQ(text("Win an online match"), "Win an online match");
  EXPECT_NEAR(strip.object().child(2)->localPosition().x, 804, 0.01);
  press("Later");
  EXPECT_NEAR(strip.object().localPosition().x, -400, 0.01);
  // The strip rests between -400 and 0: -400 stays, -9000 comes back to -400 and 9 to 0.
  for (const auto& [pushed, rests] : {std::pair{-400.f, -400.f}, {-9000, -400}, {9, 0}}) {
    strip.object().setLocalPosition({pushed, 0, 0});
    strip.scrollingPanel();
    EXPECT_NEAR(strip.object().localPosition().x, rests, 0.01);
  }

  auto& tile = show<AchieventItem>(buildAchieventItem);
  tile.setImage(web / "3");
  until([&] { return tile.achievementImage->texture->width() == 3; });
  // The picture is 3 by 1, so at a width of 100 its height is 100 / 3, a whole 33.
  EXPECT_EQ(tile.achievementImage->object().rect()->size(), vec2(100, 33));
}

TEST_F(SparePartsTest, TheSparesOfTheWheelTurnFillAndCollect) {
  using enum SpinTheWheelModule::MotionState;
  auto& spinner = show<SpinTheWheelModule>([](Object& object) { object.add<SpinTheWheelModule>(); });
  spinner.SpinTheWheel();
  // The rotation is read before each wait, so the wheel must have turned on the way into each
  // state.
  for (const auto state : {Constant, Retardation, Stopping}) {
    const auto before = spinner.object().localRotation();
    waitUntil([&] { return spinner.state == state; });
    EXPECT_NE(spinner.object().localRotation(), before);
  }

  int collected = 0;
  auto& prize = show<CollectPrizePanelScript>(buildCollectPrizePanel);
  prize.SetData("You won", [&] { ++collected; });
  pass(2);
  press("COLLECT");
  EXPECT_EQ(collected, 1);
  EXPECT_EQ(prize.object().localPosition().y, Canvas::kHeight);

  auto& wheel = show<SpinWheel>(buildSpinWheel);
  const auto last = [&] { return wheel.Wheel->child(11)->getBelow<Text>()->text; };
  show<SetDummyDataForWheel>(
      [&](Object& object) { object.add<SetDummyDataForWheel>().Wheel = wheel.object(); });
  EXPECT_EQ(last(), "24");
  // Both scripts fill the same wheel, so the last label changing from 24 to 22 shows that the
  // second one replaced the first one's data.
  show<WheelTestItems>([&](Object& object) { object.add<WheelTestItems>().Wheel = wheel.Wheel; });
  EXPECT_EQ(last(), "22");
}

}  // namespace
