// The game lists achievements in `AchievementScreenUI` today.
#pragma once

#include "store/achievements/AchievementScreenUI.h"

// Other ways to show the achievements, which no screen uses.
namespace carrom {

// The rows side by side, built whenever it is shown. It is the content of its scroll view.
class AcievementScroller : public Component, public AchievementPictures {
 public:
  static inline Ref<AcievementScroller> m_AcievementScroller;

  AcievementScroller() { m_AcievementScroller = this; }

  Object::Builder itemTemplate;                     // set with the layout; it gives a tile its size too
  Event<float> OnInitiatingAcheivementListSuccess;  // with the width of a tile

  Ref<Object> MyPanel;
  float MinPos = 0, MaxPos = 0, previousPosition = 0;
  vec3 MyPanrlInitialPosition;

  void AvievementpanelItemPositioning();
  void scrollingPanel();  // undoes a move that goes beyond the last tile
  void FireAfterAchieventPanelInitiated(float TempWidthOfPanel) {
    OnInitiatingAcheivementListSuccess(TempWidthOfPanel);
  }

 protected:
  void onCreate() override;
  void onEnable() override { AvievementpanelItemPositioning(); }
};

// Moves the strip by one tile.
class AchievementParent : public Component {
 public:
  Ref<Object> ScrollParent;  // set with the layout
  vec3 ScrollParentInitialPosition;
  float ChildWidth = 133;

  void LeftScrollClicked() { move(-ChildWidth); }
  void RightScrollClicked() { move(ChildWidth); }
  void OnInitiatingAcheivementListSuccess(float width) { ChildWidth = width; }

 protected:
  void onCreate() override { ScrollParentInitialPosition = ScrollParent->localPosition(); }
  void onEnable() override;
  void onDisable() override { strip_.end(); }

 private:
  void move(float way);
  Subscription strip_;
};

// A name below a picture, whose longer side is 100.
class AchieventItem : public Component {
 public:
  // Set with the layout.
  Ref<Picture> achievementImage;
  Ref<Text> nameLabel;

  void setName(const std::string& name) { nameLabel->text = name; }
  void setImage(const std::string& url);
};

void buildAchievementStrip(Object& panel);
void buildAchieventItem(Object& tile);

}  // namespace carrom
