#pragma once

#include "campaign/modes/SinglePlayerMode.h"

namespace carrom {

// Drives the campaign level that is being played, and owns its mode.
class SinglePlayerCampaignManager : public LevelManager {
 public:
  static inline Ref<SinglePlayerCampaignManager> m_SinglePlayerCampaignManager;

  SinglePlayerCampaignManager() { m_SinglePlayerCampaignManager = this; }

  Ref<Object> area;                    // set with the scene; it has the regions
  vec3 centralResetPositionForGoatie;  // for a piece that comes back and finds its own spot taken

  SinglePlayerCampaignGameType singlePlayerCampaignModeActivated = SinglePlayerCampaignGameType::TIMER_MODE;
  Handle<SinglePlayerMode> singlePlayerMode;
  Handle<SinglePlayerCampaignInfoData> singlePlayerCampaignInfo;
  int currentLevelBeingPlayed = 1;
  int numberOfShots = 0;
  int LevelNumberToStart = 0;

  Handle<LevelMode> mode() const override { return singlePlayerMode; }
  // Starts a level; none stands for the one that was chosen last. Throws for a kind that can't be played.
  void InitializedOnePlayerCampaignMode(
      const Handle<SinglePlayerCampaignInfoData>& singlePlayerCampaignInfoPassed);
  // Before the first shot and after each, once all is at rest.
  void SetnumberOfShots(int numberOfShotsPassed);
  void checkForTimer();  // judges the level as it stands

 protected:
  void onStart() override;
};

}  // namespace carrom
