/*
 * Shows the strikers' offers in a list of two lines with three tabs; a tap on a row is only
 * logged. Each time the list is enabled it copies the chosen window's offers from the governor,
 * colours the tabs, builds the rows and places them. A tab works by changing the window and
 * switching the list off and on, so the list is filled in a single way.
 */
#include "store/shop/StrikerPage.h"

#include "base/Log.h"
#include "shell/MainApplication.h"
#include "store/shop/StoreGovernor.h"

namespace carrom {

void BuyStrikerParent::OnCrossButtonClicked() { navigator().SwitchToStoreV2(); }

// --- The list

void BuyStrikerScroller::onCreate() {
  MyPanel = object();
  MyPanrlInitialPosition = object().localPosition();
  InitialPositionOfPanel = x();
}

void BuyStrikerScroller::onEnable() {
  object().setLocalPosition(MyPanrlInitialPosition);
  SettingWindow();
  SelectStrikerMenuScript::m_SelectStrikerMenuScript->SetButtonColor();
  StartCreatingWindow();
}

void BuyStrikerScroller::SettingWindow() {
  const BuyStrikerStruct& offers = StoreGovernor::m_StoreGovernor->BuyStrikerListsAccess;
  if (WhichWindow == StrkerWindow::STANDARD) ListToShow = offers.Standard;
  if (WhichWindow == StrkerWindow::PREMIUM) ListToShow = offers.Premium;
  if (WhichWindow == StrkerWindow::COUNTRIES) ListToShow = offers.Countries;
}

void BuyStrikerScroller::StartCreatingWindow() {
  CreateScrollableObjects();
  SetPositions();
}

void BuyStrikerScroller::CreateScrollableObjects() {
  for (int count = 0; const StandardStrikerStruct& offer : ListToShow) {
    Object& row = hiddenRow(object(), std::to_string(++count), filling(), ScrollItem);
    // The size is taken from the rect, so the columns are spaced by the whole cell although the
    // row is shown at half its scale.
    TempWidthOfItemPanel = row.rect()->size().x;
    TempHeightOfItemPanel = row.rect()->size().y;
    row.setLocalScale(0.5f);
    row.get<BuyStrikerItem>()->SetAllDataVariable(offer);
  }
  PageWidth = TempWidthOfItemPanel * 3;
}

void BuyStrikerScroller::SetPositions() {
  for (int i = 0; i < object().childCount(); ++i) {
    const int columnsBefore = i / 2;
    object().child(i)->setLocalPosition({static_cast<float>(columnsBefore) * TempWidthOfItemPanel,
                                         TempHeightOfItemPanel * (i % 2 ? -0.5f : 0.5f), 0});
  }
  const int columns = (object().childCount() + 1) / 2;
  object().rect()->sizeDelta.x = TempWidthOfPanel = TempWidthOfItemPanel * static_cast<float>(columns);
  // A page holds three columns, and a part of one counts: 15 offers make 8 columns and so (8 + 2)
  // / 3 = 3 pages.
  noOfPages = (columns + 2) / 3;
  MinPos = previousPosition = x();
  MaxPos = x() + TempWidthOfPanel;
}

void BuyStrikerScroller::scrollingPanel() {
  // MinPos - MaxPos is minus the panel's width, so the limit is half that width to the left:
  // -592.2 for 6 columns of 197.4. Beyond it the list returns to the last position that was noted.
  if (x() < MinPos - MaxPos + TempWidthOfPanel / 2)
    moveTo(previousPosition);
  else if (x() > MinPos)
    moveTo(MinPos);
  previousPosition = x();
}

void BuyStrikerScroller::ScrollingLeftOrRight() {
  using enum ScrollingDirection;
  // Judged once, at the first movement; the direction then holds until it is set back to NONE.
  if (scrollingDirection == NONE) scrollingDirection = x() < previousPosition ? LEFT : RIGHT;
}

void BuyStrikerScroller::EndDrag() { logDetail("The strikers were dragged"); }

void BuyStrikerScroller::OnTweenFinished() {
  isTweening = false;
  InitialPositionOfPanel = x();
}

// --- The tabs

void SelectStrikerMenuScript::choose(Window window) {
  BuyStrikerScroller::SetWindowToShow(window);
  start(CallingIndirectlyOnEnableOfStrikerParentScroller());
}

Sequence SelectStrikerMenuScript::CallingIndirectlyOnEnableOfStrikerParentScroller() {
  BuyStrikerScroller::m_BuyStrikerScroller->object().setActive(false);
  co_await seconds(0.1f);
  BuyStrikerScroller::m_BuyStrikerScroller->object().setActive(true);
}

// A page that is closed between two tabs must have its rows when it is opened again.
void SelectStrikerMenuScript::onDisable() {
  if (const auto scroller = BuyStrikerScroller::m_BuyStrikerScroller) scroller->object().setActive(true);
}

void SelectStrikerMenuScript::SetButtonColor() {
  const auto shown = static_cast<int>(BuyStrikerScroller::m_BuyStrikerScroller->WhichWindow);
  // A window without a tab leaves the colours as they were.
  if (shown < 0 || shown > 2) return;
  for (int window = 0; const auto& tab : {StandardButton, PremiumButton, CountriesButton}) {
    const bool chosen = window++ == shown;
    // The chosen tab swaps the two colours: Gray fills it and white is its lettering.
    tab->get<Picture>()->colour = chosen ? Gray : white;
    tab->child("Label")->get<Text>()->colour = chosen ? white : Gray;
  }
}

// --- A row

void BuyStrikerItem::SetAllDataVariable(const StandardStrikerStruct& temp) {
  Data = temp;
  // The row was built hidden, and showing it runs onEnable, which reads Data, so the data must be
  // set first.
  object().setActive(true);
}

void BuyStrikerItem::onEnable() {
  chips_ = Data.chips;
  costInUsd_ = Data.costInUsd;
  moneyText->get<Text>()->text = std::to_string(chips_);
}

void BuyStrikerItem::OnClick() { logDetail("The striker " + object().name + " was tapped"); }

}  // namespace carrom
