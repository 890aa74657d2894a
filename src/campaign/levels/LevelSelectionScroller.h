#pragma once

#include "engine/widgets/Text.h"
#include "records/CampaignRecords.h"
#include "ui/Script.h"

namespace carrom {

// The levels on pages of eight, which a swipe turns one at a time. It stands on the content, which is as
// large as one button and moves inside its parent; a page is as wide as that.
class LevelSelectionScroller : public Component {
 public:
  enum class MoveDirection { NO_DIRECTION, RIGHT, LEFT };  // RIGHT leads to the next page
  enum class PanelName { NORMAL, ONE_STAR, TWO_STAR, CURRENT_LEVEL };
  using Levels = Handles<SinglePlayerCampaignInfoData>;

  static inline Ref<LevelSelectionScroller> m_LevelSelectionScroller;

  LevelSelectionScroller() { m_LevelSelectionScroller = this; }

  Ref<Text> PageNumberToShow, OneStarText, TwoStarText;  // set with the layout
  PanelName CurrentPanel = PanelName::NORMAL;            // what the next refresh shows; after it all levels
  Event<float> OnInitiatingSinglePLayerListSuccess;      // after each layout, with the width of a button
  Event<float> turned;  // the content has jumped to a page, from so far to the right

  void logicOnEnable();  // the refresh
  int ReturnOneStarListCount() const { return static_cast<int>(OneStarList.size()); }
  int ReturnTwoStarListCount() const { return static_cast<int>(TwoStarList.size()); }

  void OnBeginDrag() { PreviousPos = LastPostionOfPanel = x(); }
  void dragBy(float way);
  void OnEndDrag();
  // Holds the content on its pages, notes which way it goes, and shows only the buttons near the page.
  void scrollingPanel();

  int getCurrentPageNumber() const;
  float GetNoOfPages() const;
  float GetDistanceForCurrentLevel() const;  // by which the content is moved left for its page

  // No flow reaches these.
  void UpdateListLevel() { logicOnEnable(); }
  bool IsTweening = false;
  void OnTweenFinished();
  Sequence destroyPreviousLevels();
  Sequence waitForLevels();
  float GetDistanceBetweenFirstAndLastEle() const;
  Object& ReturnPageNumberToShow() const { return PageNumberToShow->object(); }

 protected:
  void onEnable() override;
  void onFrame() override;
  void onDisable() override { updates_.end(); }

 private:
  void HandleSinglePlayerCampaignUpdated() { logicOnEnable(); }
  void CreateLists();
  void ShowPanel();
  void MypanelAndButtonPositioning(const Levels& levels);
  void placeButtons();
  void showPageNumber();
  float x() const { return object().localPosition().x; }
  void moveTo(float to) { object().setLocalPosition({to, 0, 0}); }
  float xOfPage(float page) const { return (0.5f - page) * page_.x; }

  Levels OneStarList, TwoStarList;
  vec2 page_{1, 1};                     // its size at the last layout
  float TempWidthOfItemPanel = 197.4f;  // of a button
  Ref<Object> FirstElement, LastElement;
  float LastPostionOfPanel = 0;  // when the drag began
  float PreviousPos = 0;
  MoveDirection PanelDirectionToMove = MoveDirection::NO_DIRECTION;
  Subscription updates_;
};

}  // namespace carrom
