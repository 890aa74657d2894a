/*
 * Builds the store's tree of objects: the shop, the two pages of packs and the strikers' page,
 * each hidden until the governor shows it. The code adds the scripts, wires taps and scrolling to
 * their methods and fills in the references they use later. Tiles and rows come later: the strips
 * are given builder functions and call them for each entry when they are shown, so the names and
 * nesting made here must match what the scripts look up.
 */
#include <array>
#include <cmath>
#include <numbers>

#include "shell/Tweeners.h"
#include "shell/navigation/Tap.h"
#include "store/shop/PackPages.h"
#include "store/shop/Shop.h"
#include "store/shop/StoreGovernor.h"
#include "store/shop/StrikerPage.h"

namespace carrom {
namespace {

constexpr Colour kIce = rgb(0x4db3e6), kEmber = rgb(0xff7a3d);

Object& addPage(Object& store, const char* name, Colour light) {
  Object& page = group(store, name);
  // Hidden before the scripts are added, so a strip can be given its builder and its tile size
  // before it is enabled and needs them.
  page.setActive(false);
  ground(page);
  lamp(page, at(kCentre, {1000, 620}), faded(light, 0.1f));
  return page;
}

// As many tiles as should be seen at once share the room, up to a width.
float tileWidth(float room, float count, float widest) {
  // In a room of 800 with 4 tiles, the gaps take 60 and each tile gets 740 / 4 = 185; in a room of
  // 1000 it would be 235, so a widest of 208 wins.
  return std::min(std::floor((room - StoreStrip::kGap * (count - 1)) / count), widest);
}

template <class Strip>
Strip& addStrip(Object& area) {
  ScrollView& view = sidewaysView(area);
  auto& script = view.content->add<Strip>();
  on(view.changed, script, &Strip::scrollingPanel);
  return script;
}

// Looks like a button; the touch is its tile's.
Object& plateOf(Button& button) {
  Object& plate = button.object();
  // Only the component goes; its object stays with the picture and the label, which the callers
  // still fetch from it.
  button.destroy();
  return plate;
}

// --- The shop

// Turns for ever. All that lies above is drawn again with each step, so they are few, and less than a pixel
// long.
void creep(Object& rays) {
  constexpr float kStepsASecond = 10, kStep = 0.6f;  // at the rim
  // One step moves the rim by about 0.6: a width of 176 has a circumference of about 553, which
  // gives 922 steps, and at ten a second one turn takes 92.2 seconds.
  const float steps = std::round(std::numbers::pi_v<float> * rays.rect()->size().x / kStep);
  // The last argument rounds the tween's progress down to a whole step, so the angle stays the
  // same between two steps.
  keepMoving<TweenRotation>(rays, vec3(0), vec3(0, 0, -360), steps / kStepsASecond, Tween::Style::kLoop,
                            [steps](float factor) { return std::floor(factor * steps) / steps; });
}

void buildMenuTile(Object& tile) {
  struct Look {
    Colour light;
    const char* line;
  };
  // In the order of the menu's types.
  static constexpr auto kLooks = std::to_array<Look>({{kIce, "Skip a level that\nholds you up"},
                                                      {kEmber, "Play for\nhigher stakes"},
                                                      {kCream, ""},
                                                      {kTeal, "Watch a video\nfor free chips"},
                                                      {rgb(0x8d6ad6), "Both together,\nin one box"}});
  // There is an entry only while StoreScroller::setPanel builds its tiles, so this function can't
  // be used outside that loop.
  const StoreMainMenuStruct& entry = *StoreScroller::m_StoreScroller->ReturnCurrentData();
  const Look& look = kLooks.at(static_cast<std::size_t>(entry.type));

  auto& script = tile.add<StoreMainMenuContent>();
  on(tile.add<Touchable>().clicked, script, &StoreMainMenuContent::OnClick);
  on(tile.add<TweenPosition>().finished, script, &StoreMainMenuContent::OnButtonTweenPosFinished);
  Picture& face = tileGround(tile, "Card", filling(1), look.light);
  face.setAlpha(1);
  face.colourBelow->a = 1;
  Object& card = face.object();
  // The card is scaled while the tile is moved, so the two tweens work on different objects.
  on(card.add<TweenScale>().finished, script, &StoreMainMenuContent::OnButtonTweenScaleFinished);

  const float side = std::min(tile.rect()->size().x, 176.f);
  Picture& rays = picture(card, "Rays", at(kCentre, vec2(side), {0, 38}), "rays");
  rays.colour = faded(look.light, 0.7f);
  creep(rays.object());
  picture(card, script.ProductImageName, at(kCentre, vec2(side), {0, 38}), entry.ProductImage);
  label(group(card, "Heading", acrossTop(30, 16, 8)), script.HeadingTextName, filling(), "",
        {21, Weight::kHeavy})
      .shadow = 0.5f;
  paragraph(card, "Line", acrossBottom(40, 76, 6), look.line);

  const bool free = entry.type == StoreMainMenuStruct::ItemTypeMainMenu::EARN;
  // SetMyData gets from the label to the plate as its parent and then asks for the child "Closed",
  // so this nesting and that name must stay.
  Object& plate = plateOf((free ? playButton : button)(card, "Plate", acrossBottom(44, 20, 16), "BUY"));
  script.BuyButtonText = plate.child("Label")->get<Text>();
  Object& closed = shape(plate, "Closed", filling(), faded(kPale, 0.45f), Picture::kRoundEnds).object();
  // Ahead of the label among the children, so that it doesn't cover the words.
  closed.moveToFirst();
  closed.setActive(false);

  Picture& band = shape(card, "ComingSoon", at(kCentre, {122, 26}, {0, -4}), kDanger, 5);
  band.colourBelow = kDangerBelow;
  band.shadow = 6;
  label(band.object(), "Text", filling(), "COMING SOON", {13, Weight::kHeavy});
  band.object().setLocalAngles({0, 0, 8});
  band.object().setActive(false);
  script.ComingSoon = band.object();
}

Object& buildShop(StoreGovernor& governor) {
  Object& page = addPage(governor.object(), "Shop", kSaffron);
  auto& shop = page.add<StoreParent>();
  // This group and the next only mark where the header's slide starts and ends: one header's
  // height above the page, and at its top.
  shop.TopParentRefTop = group(page, "Above", acrossTop(kHeaderHeight, -kHeaderHeight));
  shop.TopParentRefBottom = group(page, "Below", acrossTop(kHeaderHeight));
  shop.TopParent = group(page, "Header", acrossTop(kHeaderHeight));
  heading(*shop.TopParent, "Store", "Chips and diamonds");
  shop.addCounters(*shop.TopParent);

  Button& back = backArrow(page);
  on(back.clicked, shop, &StoreParent::OnStoreBackPressed);
  governor.HomeButton = back.object();
  // The icon alone grows from nothing when the shop is shown, while the governor sets the scale of
  // the whole arrow to 1.1.
  shop.BackButton = back.object().child("Icon");

  auto& tiles = addStrip<StoreScroller>(group(page, "Menu", filling(kMargin, 28, kMargin, kHeaderHeight)));
  tiles.ItemToDisplay = buildMenuTile;
  tiles.tileSize = [](vec2 room) { return vec2(tileWidth(room.x, 4, 208), 332); };
  return page;
}

// --- Chips and diamonds

struct PackLook {
  const char *name, *title, *line, *icon;
  Colour light;
  const char *other, *otherIcon;
};

void buildPackRow(Object& row, const PackLook& look) {
  auto& script = row.add<PackItem>();
  on(row.add<Button>().clicked, script, &PackItem::OnClick);
  Object& card = tileGround(row, "Card", filling(1, 6, 1, 6), look.light).object();
  card.add<Group>();
  card.add<TweenCanavasAlpha>();
  // A wide row has its picture beside the words, a narrow one above them.
  const bool wide = row.rect()->size().x >= 250;
  // The picture takes 8 + 120 = 128 from the left of a wide row, so the words start at 134.
  Object& words = group(card, "Words", wide ? filling(134, 38, 12, 38) : acrossBottom(66, 13, 12));
  script.ProductPic =
      picture(card, "Picture", wide ? at(kLeft, vec2(120), {8, 2}) : at(kTop, vec2(76), {0, -6}),
              "icons/" + std::string(look.icon));
  script.Description = label(words, "ProductText", acrossTop(wide ? 30 : 24), "", {17, Weight::kHeavy});
  script.Description->marked = false;
  Object& plate = plateOf(button(words, "Price", at(kBottom, {wide ? 108 : 124, wide ? 42 : 33}), ""));
  // Fetched while it is still called "Label"; the next line gives it the name that
  // PackItem::GetAllReferences searches for.
  script.Amount = plate.child("Label")->get<Text>();
  script.Amount->object().name = "ButtonPriceText";
}

template <class Page, class Scroller>
Object& buildPackPage(Object& store, const PackLook& look) {
  Object& page = addPage(store, look.name, look.light);
  PackPage& script = page.add<Page>();
  Button& back = backArrow(page);
  on(back.clicked, script, &PackPage::OnCrossButtonClicked);
  script.BackButton = back.object();
  heading(page, look.title, look.line);
  script.addCounters(page);
  on(iconButton(page, "OtherPacks", at(kBottom, {160, kTouch}, {0, 10}), look.otherIcon, look.other).clicked,
     script, &PackPage::switchPage);

  Object& area = group(page, "Packs", filling(kMargin, 58, kMargin, kHeaderHeight - 6));
  PackScroller& rows = addStrip<Scroller>(area);
  // Copies the look, as the caller's is a temporary and the builder is still called after it is
  // gone.
  rows.ItemToDisplay = [look](Object& row) { buildPackRow(row, look); };
  // Half the room's height makes two lines; a room of 1000 would give three columns of (1000 - 40)
  // / 3 = 320, cut to 300.
  rows.tileSize = [](vec2 room) { return vec2(tileWidth(room.x, 3, 300), room.y / 2); };

  const Place words = at(kCentre, {360, 24}, {0, -28}), sign = at(kCentre, vec2(44), {0, 20});
  // Both notices hang beside the scroll view and not in the strip, whose children are destroyed
  // with the rows.
  rows.waiting = group(area, "Waiting");
  spinner(rows.waiting, "Spinner", sign);
  label(rows.waiting, "Text", words, "Waiting for the prices of this device's store", kPaleType);
  rows.empty = listNotice(area, "Empty", look.icon, "No packs", "No packs are on sale just now.");
  return page;
}

// --- Strikers

// The list shows it at half its size, and in a cell of its whole size.
void buildStrikerRow(Object& row) {
  // At half its size the card is 185 by 152, which fits this cell; SetPositions spaces the columns
  // by the cell's full width.
  row.rect()->place(kLeft, {197.4f, 164});
  auto& script = row.add<BuyStrikerItem>();
  Object& card = tileGround(row, "Card", at(kLeft, {370, 304}, {12, 0}), kTeal).object();
  on(card.add<Button>().clicked, script, &BuyStrikerItem::OnClick);
  piece(card, at(kTop, vec2(170), {0, -28}), PieceLook::STRIKER);
  Text& money = counter(card, "Money", at(kBottom, {190, 60}, {0, 22}), "chip", "");
  money.size = 30;
  script.moneyText = money.object();
}

Object& buildStrikerPage(Object& store) {
  using Menu = SelectStrikerMenuScript;
  Object& page = addPage(store, "Strikers", kTeal);
  on(backArrow(page).clicked, page.add<BuyStrikerParent>(), &BuyStrikerParent::OnCrossButtonClicked);
  heading(page, "Strikers", "To look at; none is on sale");

  Object& tabs = group(page, "Tabs", at(kBottom, {400, kTouch}, {0, 12}));
  auto& menu = tabs.add<Menu>();
  menu.Gray = kPale;
  menu.white = kNight;
  const auto addTab = [&](const char* name, void (Menu::*choose)()) -> Object& {
    // The number of tabs so far gives the place of the next, so the order of the calls below is
    // the order on the screen.
    Button& tab = quietButton(tabs, name, share(tabs.childCount(), 3, 8), name);
    tap(tab, menu, choose);
    return tab.object();
  };
  menu.StandardButton = addTab("Standard", &Menu::OnStandardStrikerButtonClicked);
  menu.PremiumButton = addTab("Premium", &Menu::OnPremiumStrikerButtonClicked);
  menu.CountriesButton = addTab("Countries", &Menu::OnCountriesStrikerButtonClicked);

  ScrollView& view = sidewaysView(group(page, "Offers", filling(kMargin, 70, kMargin, kHeaderHeight)));
  auto& rows = view.content->add<BuyStrikerScroller>();
  rows.ScrollItem = buildStrikerRow;
  // Wired ahead of scrollingPanel, which overwrites the previousPosition that the direction is
  // judged by.
  on(view.changed, rows, &BuyStrikerScroller::ScrollingLeftOrRight);
  on(view.changed, rows, &BuyStrikerScroller::scrollingPanel);
  on(view.dragBegan, rows, &BuyStrikerScroller::BeginDrag);
  on(view.dragEnded, rows, &BuyStrikerScroller::EndDrag);
  on(view.dragEnded, rows, &BuyStrikerScroller::ResetScrollingDirection);
  return page;
}

}  // namespace

void buildStore(Object& panel) {
  auto& governor = panel.add<StoreGovernor>();
  // StoreGovernor::Initialization copies these four names into the menu, so they must be set
  // before it runs.
  governor.Diamonds = "../shop/diamonds3";
  governor.Chips = "../shop/chips3";
  governor.Packcage = "../shop/packages";
  governor.Earn = "../shop/earn";
  governor.ShopPanel = buildShop(governor);
  governor.BuyChipsPanel = buildPackPage<BuyChipsParent, BuyChipsScroller>(
      panel, {"BuyChips", "Chips", "Pick a pack", "chip", kEmber, "Buy Diamonds", "diamond"});
  governor.BuyDiamindPanel = buildPackPage<BuyDiamondParent, BuyDiamondScroller>(
      panel, {"BuyDiamonds", "Diamonds", "Pick a pack", "diamond", kIce, "Buy Chips", "chip"});
  governor.BuyStrikerPanel = buildStrikerPage(panel);
}

}  // namespace carrom
