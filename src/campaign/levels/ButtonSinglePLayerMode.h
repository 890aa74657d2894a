#pragma once

#include "campaign/modes/ModeRules.h"
#include "ui/Script.h"

namespace carrom {

// A level on the campaign's pages: its number with its stars, or with a lock. A tap starts it.
class ButtonSinglePLayerMode : public Component {
 public:
  // Set with the layout.
  Ref<Object> NoStar, OneStar, TwoStar, ThreeStar;
  Ref<Object> Name, NameLocked;  // its number
  Ref<Object> LockedGameObj, GolderCoinGameObj, GreyCoinGameObj;
  Ref<Object> modeName, currentMark;

  int ModeId_ = 0;
  SinglePlayerCampaignGameType ModeType = SinglePlayerCampaignGameType::TIMER_MODE;

  static SinglePlayerCampaignGameType GetModeType(int modeId) { return rulesOfId(modeId).type; }
  void SetData(Handle<SinglePlayerCampaignInfoData> level);
  const Handle<SinglePlayerCampaignInfoData>& ReturnSinglePLayerButtonInfo() const { return Data_; }
  void ButtonHitted();
  void DestroyLevel() {}

 private:
  Handle<SinglePlayerCampaignInfoData> Data_;
};

ButtonSinglePLayerMode& buildLevelButton(Object& parent);  // as large as its parent

}  // namespace carrom
