#pragma once

#include "ui/Script.h"

namespace carrom {

// What stands around the board of a campaign level; none while no level is shown.
class SinglePLayerUIGovernor : public Component {
 public:
  static inline Ref<SinglePLayerUIGovernor> m_SinglePLayerUIGovernor;

  SinglePLayerUIGovernor() { m_SinglePLayerUIGovernor = this; }

  bool ReturnNeedToPause() const { return false; }                       // the board takes no touches now
  bool ReturnIsShownFirstDialog() const { return isFirstDialogShown_; }  // the rules that open the level
  void SetIsFirstDialogShown(bool shown) { isFirstDialogShown_ = shown; }
  void ResumeGameOnStartAfterPopPup() {}
  void SetPauseOrWinScreenOnSkipReject() {}
  void PauseGame() {}
  void ResumeGame() {}
  void SetModeName(const std::string& /*name*/) {}

 private:
  bool isFirstDialogShown_ = false;
};

}  // namespace carrom
