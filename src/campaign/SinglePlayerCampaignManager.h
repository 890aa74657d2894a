#pragma once

#include "campaign/LevelManager.h"
#include "records/CampaignRecords.h"

namespace carrom {

// Drives the campaign level that is being played.
class SinglePlayerCampaignManager : public LevelManager {
 public:
  static inline Ref<SinglePlayerCampaignManager> m_SinglePlayerCampaignManager;

  SinglePlayerCampaignManager() { m_SinglePlayerCampaignManager = this; }

  SinglePlayerCampaignGameType singlePlayerCampaignModeActivated = SinglePlayerCampaignGameType::TIMER_MODE;

  // Starts a level; none stands for the one that was chosen last.
  void InitializedOnePlayerCampaignMode(const Handle<SinglePlayerCampaignInfoData>& /*level*/) {}
  void SetnumberOfShots(int /*shots*/) {}  // after each shot, once all is at rest
};

}  // namespace carrom
