#pragma once

#include "store/StoreParts.h"

// The page of strikers, to which no button leads. It shows the governor's fixed offers in three tabs, and
// sells nothing.
namespace carrom {

class BuyStrikerParent : public Component {
 public:
  void OnCrossButtonClicked();
};

// Builds the rows of its tab whenever it is shown, in columns of two. It is the content of its scroll view.
class BuyStrikerScroller : public Component {
 public:
  enum class StrkerWindow { STANDARD, PREMIUM, COUNTRIES };
  enum class ScrollingDirection { NONE, LEFT, RIGHT };

  static inline Ref<BuyStrikerScroller> m_BuyStrikerScroller;

  BuyStrikerScroller() { m_BuyStrikerScroller = this; }

  Object::Builder ScrollItem;  // set with the layout; it gives a row its size too

  Ref<Object> MyPanel;
  StrkerWindow WhichWindow = StrkerWindow::STANDARD;
  std::vector<StandardStrikerStruct> ListToShow;
  float TempWidthOfItemPanel = 197.4f, TempHeightOfItemPanel = 0;  // of a row
  float TempWidthOfPanel = 0, PageWidth = 0;                       // of all columns, and of three
  int noOfPages = 0, currentPage = 1;
  float MinPos = 0, MaxPos = 0, previousPosition = 0, InitialPositionOfPanel = 0;
  vec3 MyPanrlInitialPosition;
  ScrollingDirection scrollingDirection = ScrollingDirection::NONE;
  bool IsDraging = false, isTweening = false, ToProcess = false;

  static void SetWindowToShow(StrkerWindow Temp) { m_BuyStrikerScroller->WhichWindow = Temp; }
  void SettingWindow();
  void StartCreatingWindow();
  void CreateScrollableObjects();
  void SetPositions();

  void scrollingPanel();  // undoes a move that goes beyond half of the columns
  void ScrollingLeftOrRight();
  void BeginDrag() { IsDraging = ToProcess = true; }
  void EndDrag();
  void ResetScrollingDirection() { scrollingDirection = ScrollingDirection::NONE; }
  void SetScrollingStateToNome() { ResetScrollingDirection(); }
  void ScrollPanelRight() { moveTo(previousPosition + TempWidthOfItemPanel / 2); }
  void ScrollPanelLeft() { moveTo(previousPosition - TempWidthOfItemPanel / 2); }
  void OnTweenFinished();

 protected:
  void onCreate() override;
  void onEnable() override;

 private:
  float x() const { return object().localPosition().x; }
  void moveTo(float to) { object().setLocalPosition({to, object().localPosition().y, 0}); }
};

class SelectStrikerMenuScript : public Component {
 public:
  using Window = BuyStrikerScroller::StrkerWindow;

  static inline Ref<SelectStrikerMenuScript> m_SelectStrikerMenuScript;

  SelectStrikerMenuScript() { m_SelectStrikerMenuScript = this; }

  // Set with the layout.
  Ref<Object> StandardButton, CountriesButton, PremiumButton;  // each has a "Label"
  Colour Gray, white;

  void OnStandardStrikerButtonClicked() { choose(Window::STANDARD); }
  void OnPremiumStrikerButtonClicked() { choose(Window::PREMIUM); }
  void OnCountriesStrikerButtonClicked() { choose(Window::COUNTRIES); }
  Sequence CallingIndirectlyOnEnableOfStrikerParentScroller();
  void SetButtonColor();

 protected:
  void onDisable() override;

 private:
  void choose(Window window);
};

class BuyStrikerItem : public PassingRow {
 public:
  Ref<Object> moneyText;  // set with the layout

  StandardStrikerStruct Data;
  int chips_ = 0;
  float costInUsd_ = 0;

  void SetAllDataVariable(const StandardStrikerStruct& temp);  // and shows the row
  void OnClick();

 protected:
  void onEnable() override;
};

}  // namespace carrom
