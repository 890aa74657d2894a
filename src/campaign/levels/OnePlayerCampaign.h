#pragma once

#include "campaign/levels/LevelSelectionScroller.h"

namespace carrom {

// The campaign's screen: the pages of levels, opened at the current one, with filters for the levels that
// have stars left to earn, and ways to other screens.
class OnePlayerCampaign : public Component {
 public:
  Ref<LevelSelectionScroller> StaticRefOfLevelSelectionScroller;  // set with the layout
  Ref<Object> LevelSelectionMenu;                                 // the view in which those pages move

  void BackPressed();
  void OnHomeButtonClicked();
  void OnStoreButtonClicked();
  void OnSettingButtonClicked();
  void OnLeaderBoardButtonClicked();
  void OnAcheivementClicked();
  void OnOneStarClicked();
  void OnTwoStarClicked();
  void OnCurrentLevelClicked();

  void EnableLoadingScreen(bool enable);  // shows it, whatever the argument says
  Sequence ChangePanel();                 // no flow reaches it

 protected:
  void onCreate() override { findPages(); }
  void onEnable() override;
  void onDisable() override;

 private:
  Object& pages() const { return StaticRefOfLevelSelectionScroller->object(); }
  void findPages();
  Sequence OnEnableStartLevelSelectionScroller();
  void HandleSinglePlayerCampaignUpdated() {}  // the pages follow it by themselves
  // `missing` names the stars of a list that is empty.
  void filter(LevelSelectionScroller::PanelName list, const char* type, const char* missing = nullptr);

  Subscription updates_;
};

void buildCampaignScreen(Object& panel);

}  // namespace carrom
