/*
 * Builds the objects of the campaign's screen and connects them. `buildCampaignScreen` makes the
 * frame, the pages and the footer, and hands the footer's labels to the pages, which write into
 * them at each refresh. The pages in turn call `buildLevelButton` whenever they need another
 * button. `Glide` hangs between the two kinds of movement: the pages jump to their place at once,
 * and it draws them sliding there.
 */
#include "campaign/levels/ButtonSinglePLayerMode.h"
#include "campaign/levels/OnePlayerCampaign.h"
#include "shell/navigation/Tap.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

using Screen = OnePlayerCampaign;

constexpr float kFooter = 15 * kGrid;

// Draws the pages on their way from where the finger has let them go.
class Glide : public Widget {
 public:
  // Positive when the content was let go to the right of its new place. A further call starts the
  // time anew.
  void from(float way) {
    way_ = way;
    begun_ = realNow();
  }

 private:
  void affect(Below& below) const override {
    constexpr float kSeconds = 0.3f;
    // Shifts the drawing alone, so the page worked out from the content's position is right from
    // the start. After `turned` with 300 the content is first drawn 300 to the right, and the
    // shift shrinks to nothing within 0.3 seconds; `clamp01` then holds it there.
    below.shift.x += way_ * (1 - easeOut(clamp01(static_cast<float>(realNow() - begun_) / kSeconds)));
  }
  float way_ = 0;
  double begun_ = 0;
};

Object& starRow(Object& card, int golden) {
  Object& row = group(card, "Stars", at(kCentre, {72, 24}, {0, -22}));
  // The stars stand at -24, 0 and 24, the middle one offset by 3. With `golden` 2 the first two
  // are gold and the third is empty.
  for (int i = 0; i < 3; ++i)
    picture(row, "Star", at(kCentre, vec2(25), {24 * (i - 1), i == 1 ? -3 : 0}),
            i < golden ? "star_gold" : "star_empty");
  return row;
}

LevelSelectionScroller& buildPages(Object& panel) {
  Object& viewport = column(panel, "LevelSelectionMenu", 760, kFooter + 3 * kGrid, kHeaderHeight);
  viewport.add<Clip>();
  // The size is provisional; `placeButtons` sets it to one cell.
  Object& content = group(viewport, "Content", at(kCentre, vec2(100)));
  // Off before the scroller is added: its refresh writes into labels that `buildCampaignScreen`
  // sets only later. `OnePlayerCampaign` switches it on.
  content.setActive(false);
  content.add<Entrance>();
  auto& pages = content.add<LevelSelectionScroller>();
  on(pages.turned, content.add<Glide>(), &Glide::from);
  // The touch area is the viewport, because the content is only as large as one button.
  auto& finger = viewport.add<Touchable>();
  on(finger.dragBegan, pages, &LevelSelectionScroller::OnBeginDrag);
  on(finger.dragEnded, pages, &LevelSelectionScroller::OnEndDrag);
  // Dividing by the scale turns the finger's movement into the units of the layout: 30 at scale
  // 1.5 moves the content by 20.
  pages.subscriptions +=
      finger.dragged.listen([&] { pages.dragBy(finger.pointerMovement().x / viewport.scale().x); });
  return pages;
}

// So many stars, and the number of the levels that have them.
Text& addFilter(Object& row, const char* name, float x, int stars, Screen& screen, void (Screen::*action)()) {
  // The "0" stands until `CreateLists` writes the count into the returned text.
  Button& made = iconButton(row, name, at(kLeft, {84, kTouch}, {x, 0}), "star", "0");
  tap(made, screen, action);
  if (stars == 2) icon(made.object(), "Icon", at(kLeft, vec2(18), {30, 0}), "star", kGold);
  Object& count = *made.object().child("Label");
  // The label begins farther right for two stars, to leave room for the second icon.
  count.rect()->stretch(stars == 2 ? 46 : 32, 0, 8, 0);
  return *count.get<Text>();
}

}  // namespace

ButtonSinglePLayerMode& buildLevelButton(Object& parent) {
  constexpr vec2 kCoinAt{0, 26};
  const Place coin = at(kCentre, vec2(72), kCoinAt);
  // Built without a level or a place of its own: `MypanelAndButtonPositioning` hands it the level,
  // and `placeButtons` puts it on its page.
  Object& cell = group(parent, "ScrollContent");
  auto& made = cell.add<ButtonSinglePLayerMode>();
  on(cell.add<Button>().clicked, made, &ButtonSinglePLayerMode::ButtonHitted);
  Picture& face = shape(cell, "Card", filling(1.25f * kGrid), kPanel, kPanelCorner);
  face.edgeColour = faded(kGold, 0.35f);
  Object& card = face.object();

  Picture& current = shape(card, "Current", filling(), faded(kSaffron, 0.1f), kPanelCorner);
  current.edgeColour = kSaffron;
  current.edge = 2;
  // The glow behind the coin swells and shrinks between 0.85 and 1.05 of its size for as long as
  // it is shown.
  keepMoving<TweenScale>(
      lamp(current.object(), at(kCentre, vec2(130), kCoinAt), faded(kSaffron, 0.6f)).object(), vec3(0.85f),
      vec3(1.05f), 1.1f, Tween::Style::kPingPong, easeInOut);
  made.currentMark = current.object();

  // Both coins share one place, and so do the two number labels below, so switching between them
  // moves nothing.
  made.GolderCoinGameObj = picture(card, "GoldenCoin", coin, "level_gold").object();
  made.GreyCoinGameObj = picture(card, "GreyCoin", coin, "level_grey").object();
  const Place number = at(kCentre, {44, 36}, kCoinAt + vec2(0, 1));
  made.Name = label(card, "Name", number, "", {26, Weight::kHeavy, rgb(0x4a1d15)}).object();
  made.NameLocked = label(card, "NameLocked", number, "", {26, Weight::kHeavy, kCream}).object();
  Picture& lock =
      shape(card, "Locked", at(kCentre, vec2(26), kCoinAt + vec2(28, 24)), kNight, Picture::kRoundEnds);
  icon(lock.object(), "Icon", filling(5), "lock");
  made.LockedGameObj = lock.object();
  // The order matters: each row gets as many golden stars as its index, from none for `NoStar` to
  // three for `ThreeStar`.
  for (int golden = 0; Ref<Object> * row : {&made.NoStar, &made.OneStar, &made.TwoStar, &made.ThreeStar})
    *row = starRow(card, golden++);
  made.modeName = label(card, "Mode", acrossBottom(18, 10, kGrid), "", {38 / 3.f, Weight::kStrong}).object();
  return made;
}

void buildCampaignScreen(Object& panel) {
  auto& screen = panel.add<Screen>();
  ground(panel);
  heading(panel, "Campaign", "Swipe for more levels");
  tap(backArrow(panel), screen, &Screen::BackPressed);
  tap(roundButton(panel, "Home", at(kTopRight, vec2(kTouch), vec2(-kMargin)), "home"), screen,
      &Screen::OnHomeButtonClicked);
  LevelSelectionScroller& pages = buildPages(panel);
  // The screen reaches the pages through this reference when it is enabled, and so do the filters.
  screen.StaticRefOfLevelSelectionScroller = pages;

  Object& footer =
      group(column(panel, "Footer", 760, 0, 0), "Row", acrossBottom(kTouch, kMargin, 1.25f * kGrid));
  pages.PageNumberToShow =
      label(footer, "Page", at(kTop, {80, 22}, {0, 30}), "", {kNumberType.size, Weight::kStrong, kGold});
  // Each filter is 84 wide with a gap of 8, which gives the positions 0, 92 and 184 for the three
  // buttons.
  pages.OneStarText = addFilter(footer, "OneStar", 0, 1, screen, &Screen::OnOneStarClicked);
  pages.TwoStarText = addFilter(footer, "TwoStars", 92, 2, screen, &Screen::OnTwoStarClicked);
  tap(iconButton(footer, "CurrentLevel", at(kLeft, {136, kTouch}, {184, 0}), "play", "Current level"), screen,
      &Screen::OnCurrentLevelClicked);
  constexpr struct {
    const char *name, *icon;
    void (Screen::*action)();
  } kWays[] = {{"Settings", "settings", &Screen::OnSettingButtonClicked},
               {"Achievements", "gift", &Screen::OnAcheivementClicked},
               {"Leaderboard", "trophy", &Screen::OnLeaderBoardButtonClicked},
               {"Store", "store", &Screen::OnStoreButtonClicked}};
  // Goes from the right edge inwards, so the first entry of the table stands outermost and the
  // last one nearest the middle.
  for (float x = 0; const auto& [name, itsIcon, action] : kWays) {
    tap(roundButton(footer, name, at(kRight, vec2(kTouch), {x, 0}), itsIcon), screen, action);
    x -= kTouch + 1.5f * kGrid;
  }
}

}  // namespace carrom
