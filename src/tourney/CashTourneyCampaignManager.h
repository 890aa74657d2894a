#pragma once

#include "campaign/LevelManager.h"
#include "records/TableRecords.h"
#include "records/TourneyRecords.h"

namespace carrom {

// The rules of a tourney play: against the clock, or until all pieces are pocketed.
class CashTourneyMode : public LevelMode {
 public:
  void SendShotPackect(const SendShotData& /*shot*/) {}
};

// Drives the tourney that is being played.
class CashTourneyCampaignManager : public LevelManager {
 public:
  static inline Ref<CashTourneyCampaignManager> m_CashTourneyCampaignManager;

  CashTourneyCampaignManager() { m_CashTourneyCampaignManager = this; }

  CashTourneyCampaignGameType cashTourneyCampaignModeActivated = CashTourneyCampaignGameType::TIMER_MODE;
  Handle<CashTourneyMode> cashTourneyMode;  // while a tourney is being played

  Handle<LevelMode> mode() const override { return cashTourneyMode; }
  void InitializeCashTourneyCampaignMode() {}
  void checkForTimer() {}  // after each shot, once all is at rest
};

}  // namespace carrom
