/*
 * Shows levels as buttons on pages of four columns and two rows, and turns pages by moving the
 * content sideways. `logicOnEnable` is the refresh, run on enabling and on each campaign update:
 * it sorts levels by stars, fits the buttons to the chosen list, places them and picks the page. A
 * drag runs through `OnBeginDrag`, `dragBy` and `OnEndDrag`, which share the starting position and
 * the last direction. The page isn't stored: it is worked out from the content's x and the page
 * width, so these two must change together.
 */
#include "campaign/levels/LevelSelectionScroller.h"

#include <algorithm>
#include <cmath>

#include "base/Text.h"
#include "campaign/levels/ButtonSinglePLayerMode.h"
#include "campaign/levels/Progress.h"
#include "shell/MainApplication.h"

namespace carrom {
namespace {

constexpr int kColumns = 4, kOnPage = 8;
constexpr float kLeastSwipe = 10;

// Also gives the page of a level by its number: 8 gives 1, 9 gives 2. Without levels there is
// still one page.
float pagesFor(int levels) { return std::max(1.f, std::ceil(static_cast<float>(levels) / kOnPage)); }

}  // namespace

void LevelSelectionScroller::onEnable() {
  updates_ = MainApplication::mApp->OnSinglePlayerCampaignUpdated.listen(
      [this] { HandleSinglePlayerCampaignUpdated(); });
  logicOnEnable();
}

// The window may change its shape.
void LevelSelectionScroller::onFrame() {
  if (page_ == object().parent()->rect()->size()) return;
  // Must be read before `placeButtons` replaces the width. Page 3 at width 400 has x = -1000;
  // measured with a new width of 800 that would pass for page 1.
  const int page = getCurrentPageNumber();
  placeButtons();
  moveTo(xOfPage(static_cast<float>(page)));
}

void LevelSelectionScroller::logicOnEnable() {
  CreateLists();
  ShowPanel();
  // After `ShowPanel`, which reads it: a filter holds for one refresh, and the next campaign
  // update shows all levels again.
  CurrentPanel = PanelName::NORMAL;
  // Takes the new position as the start, so `scrollingPanel` sees no movement and only updates
  // which buttons show.
  OnBeginDrag();  // one that runs goes on from here
  scrollingPanel();
  showPageNumber();
  hideLoading();
}

void LevelSelectionScroller::CreateLists() {
  OneStarList.clear();
  TwoStarList.clear();
  // Levels with 0 or 3 stars go into neither list.
  for (const auto& level : levelsOf(campaign())) {
    if (level->starRating == 1) OneStarList.push_back(level);
    if (level->starRating == 2) TwoStarList.push_back(level);
  }
  OneStarText->text = std::to_string(OneStarList.size());
  TwoStarText->text = std::to_string(TwoStarList.size());
}

void LevelSelectionScroller::ShowPanel() {
  if (CurrentPanel == PanelName::ONE_STAR) return MypanelAndButtonPositioning(OneStarList);
  if (CurrentPanel == PanelName::TWO_STAR) return MypanelAndButtonPositioning(TwoStarList);
  // `NORMAL` and `CURRENT_LEVEL` both end here, on the page of the current level. The filtered
  // lists above stay on page 1.
  MypanelAndButtonPositioning(levelsOf(campaign()));
  moveTo(-GetDistanceForCurrentLevel());
}

void LevelSelectionScroller::MypanelAndButtonPositioning(const Levels& levels) {
  // Buttons are reused: the surplus goes from the end, missing ones are added, and then each gets
  // its level, since a kept button may have shown another.
  Object& content = object();
  while (content.childCount() > std::ssize(levels)) content.child(content.childCount() - 1)->destroy();
  while (content.childCount() < std::ssize(levels)) buildLevelButton(content);
  for (int i = 0; const auto& level : levels)
    content.child(i++)->get<ButtonSinglePLayerMode>()->SetData(level);
  placeButtons();
  moveTo(xOfPage(1));
  OnInitiatingSinglePLayerListSuccess(TempWidthOfItemPanel);
}

void LevelSelectionScroller::placeButtons() {
  page_ = object().parent()->rect()->size();
  const vec2 cell = page_ / vec2(kColumns, 2);
  object().rect()->setSize(cell);
  TempWidthOfItemPanel = cell.x;
  for (int i = 0; Object * button : object().children()) {
    // In cells from the content's centre. Button 9, counted from 0, is the second on page 2: 1 * 4
    // + 1 + 0.5 = 5.5 across, in the first row. Button 6 stands at 2.5 in the second row.
    const vec2 place(i / kOnPage * kColumns + i % kColumns + 0.5f, i % kOnPage < kColumns ? 0.5f : -0.5f);
    button->rect()->setLocalPosition(place * cell);
    if (i++ == 0) FirstElement = button;
    LastElement = button;
  }
}

float LevelSelectionScroller::GetNoOfPages() const { return pagesFor(object().childCount()); }

float LevelSelectionScroller::GetDistanceForCurrentLevel() const {
  const int current = campaign().CurrentLevel;
  // Relies on levels being numbered from 1 without gaps. Level 17 is on page 3, so the result is
  // 2.5 page widths; an unknown level counts as page 1.
  return -xOfPage(levelNumbered(campaign(), current) ? pagesFor(current) : 1);
}

int LevelSelectionScroller::getCurrentPageNumber() const {
  constexpr float kRounding = 0.001f;
  // The reverse of `xOfPage`. The small addition keeps a page that comes out as 2.9999 from being
  // cut to 2.
  return static_cast<int>(std::clamp((xOfPage(1) - x()) / page_.x + 1 + kRounding, 1.f, GetNoOfPages()));
}

void LevelSelectionScroller::showPageNumber() {
  PageNumberToShow->text = std::to_string(getCurrentPageNumber()) + "/" + writeDecimal(GetNoOfPages());
}

// --- Swiping

void LevelSelectionScroller::scrollingPanel() {
  using enum MoveDirection;
  // Later pages have a smaller x, so the last page is the lower bound.
  moveTo(std::clamp(x(), xOfPage(GetNoOfPages()), xOfPage(1)));
  // Measured from the start of the drag, so a finger that comes back there turns nothing. Farther
  // out the latest movement decides, and standing still keeps the direction.
  if (std::abs(LastPostionOfPanel - x()) <= kLeastSwipe)
    PanelDirectionToMove = NO_DIRECTION;
  else if (x() != PreviousPos)
    PanelDirectionToMove = PreviousPos > x() ? RIGHT : LEFT;
  PreviousPos = x();
  const int last = getCurrentPageNumber() * kOnPage;  // of this page
  for (int number = 1; Object * button : object().children()) {
    // On page 3 `last` is 24, so buttons 8 to 32 are active, which covers both neighbouring pages
    // while a drag uncovers them.
    button->setActive(number >= last - 2 * kOnPage && number <= last + kOnPage);
    ++number;
  }
}

void LevelSelectionScroller::dragBy(float way) {
  moveTo(x() + way);
  scrollingPanel();
}

void LevelSelectionScroller::OnEndDrag() {
  using enum MoveDirection;
  const float released = x();
  const float pages = PanelDirectionToMove == LEFT ? 1.f : PanelDirectionToMove == RIGHT ? -1.f : 0.f;
  // Counts from where the drag began, so a swipe of any length turns one page at most. At width
  // 400, from page 2 at -600, a release at -700 going left leads to -1000, page 3, and `turned`
  // gets 300.
  moveTo(LastPostionOfPanel += pages * page_.x);
  // Brings a step beyond the first or last page back, so it must run before the number and the
  // remaining way are worked out.
  scrollingPanel();
  showPageNumber();
  turned(released - x());
}

// --- What no flow reaches

void LevelSelectionScroller::OnTweenFinished() {
  IsTweening = false;
  showPageNumber();
}

Sequence LevelSelectionScroller::destroyPreviousLevels() {
  OneStarList.clear();
  TwoStarList.clear();
  for (Object* button : object().children()) button->destroy();
  co_await frameEnd();
  logicOnEnable();
}

Sequence LevelSelectionScroller::waitForLevels() {
  while (campaign().World->empty()) co_await frameEnd();
  logicOnEnable();
}

float LevelSelectionScroller::GetDistanceBetweenFirstAndLastEle() const {
  // `placeButtons` sets both ends in one pass, so testing the first is enough. Only x counts: with
  // five buttons the result is 0, as the fifth stands in the first column again.
  return FirstElement ? LastElement->localPosition().x - FirstElement->localPosition().x : 0;
}

}  // namespace carrom
