/*
 * Shows the achievements side by side in a strip that two buttons move by a tile. When the strip
 * is enabled it builds its tiles, works out its limits and announces the width of a tile, which
 * the pager takes as its step. Whenever the view reports a change, the position is checked against
 * those limits. A single picture with a name is built separately.
 */
#include "store/legacy/AchievementStrip.h"

#include <cmath>

#include "app/MainApp.h"

namespace carrom {

void AcievementScroller::onCreate() {
  MyPanel = object();
  MyPanrlInitialPosition = object().localPosition();
}

void AcievementScroller::AvievementpanelItemPositioning() {
  if (!MainApp::m_mainApp) return;
  for (Object* old : object().children()) old->destroy();
  object().setLocalPosition(MyPanrlInitialPosition);
  float width = 0, x = 0;
  for (const AchievementData& achievement : core().AchievementList) {
    Object& tile = hiddenRow(object(), achievement.name, filling(), itemTemplate);
    tile.get<AchievementItemUI>()->SetMyData(achievement);
    // Read after the template has run, since that gives the tile its size.
    width = tile.rect()->size().x;
    // exchange() places the tile at the old x and moves x on. Tiles 400 wide start at 0, 402 and
    // 804, and the content becomes 1206 wide.
    tile.setLocalPosition({std::exchange(x, x + width + 2), 0, 0});
    tile.setActive(true);
  }
  object().rect()->sizeDelta.x = x;
  MinPos = previousPosition = MyPanrlInitialPosition.x;
  MaxPos = MinPos + width * static_cast<float>(object().childCount());
  FireAfterAchieventPanelInitiated(width);
}

void AcievementScroller::scrollingPanel() {
  const float x = object().localPosition().x;
  // For three such tiles and a start at 0, MaxPos is 1200 and x may go from -1200 to 0. Beyond the
  // right limit it is set to MinPos, beyond the left one to the last position that was kept.
  if (x < MinPos - MaxPos || x > MinPos)
    object().setLocalPosition({x > MinPos ? MinPos : previousPosition, MyPanrlInitialPosition.y, 0});
  previousPosition = object().localPosition().x;
}

void AchievementParent::onEnable() {
  // The scroller must exist by now. Until it announces a width, the step is the initial 133.
  strip_ = AcievementScroller::m_AcievementScroller->OnInitiatingAcheivementListSuccess.listen(
      [this](float width) { OnInitiatingAcheivementListSuccess(width); });
}

void AchievementParent::move(float way) {
  ScrollParent->setLocalPosition({ScrollParent->localPosition().x + way, ScrollParentInitialPosition.y, 0});
}

void AchieventItem::setImage(const std::string& url) {
  ImageCache::load(ImageSource::at(url), *this, [this](const CachedImage& image) {
    // Without an image the former picture and its size stay.
    if (!image) return;
    const vec2 size(image.texture->width(), image.texture->height());
    achievementImage->texture = image.texture;
    // The longer side becomes 100 and the other is rounded down: 300 by 200 gives 100 by 66.
    achievementImage->object().rect()->sizeDelta = glm::floor(100.f * size / std::max(size.x, size.y));
  });
}

// --- Their looks

void buildAchievementStrip(Object& panel) {
  auto& pager = panel.add<AchievementParent>();
  ScrollView& view = sidewaysView(group(panel, "Strip", filling(kTouch + 8, 0, kTouch + 8, 0)));
  auto& strip = view.content->add<AcievementScroller>();
  strip.itemTemplate = [](Object& tile) {
    // Replaces the filling place that the scroller gave the tile.
    tile.rect()->place(kLeft, {400, 76});
    buildAchievementRow(tile);
  };
  on(view.changed, strip, &AcievementScroller::scrollingPanel);
  pager.ScrollParent = view.content;
  // Earlier tiles lie to the left, so the strip has to move right to show them.
  on(roundButton(panel, "Earlier", at(kLeft, vec2(kTouch)), "back").clicked, pager,
     &AchievementParent::RightScrollClicked);
  on(roundButton(panel, "Later", at(kRight, vec2(kTouch)), "next").clicked, pager,
     &AchievementParent::LeftScrollClicked);
}

void buildAchieventItem(Object& tile) {
  auto& item = tile.add<AchieventItem>();
  // Raised by 14 to make room for the name, which takes the lowest 24.
  item.achievementImage = picture(tile, "Picture", at(kCentre, vec2(100), {0, 14}), "achievement");
  item.nameLabel = label(tile, "Name", acrossBottom(24), "", kNameType);
  item.nameLabel->marked = false;
}

}  // namespace carrom
