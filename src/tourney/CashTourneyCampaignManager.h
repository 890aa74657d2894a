#pragma once

#include "app/Script.h"
#include "campaign/SinglePlayerCampaignManager.h"

namespace carrom {

// Drives the tourney that is being played.
class CashTourneyCampaignManager : public Component {
 public:
  static inline Ref<CashTourneyCampaignManager> m_CashTourneyCampaignManager;

  CashTourneyCampaignManager() { m_CashTourneyCampaignManager = this; }

  bool isStartCalled = false;
  GameStatusEnum gameStatus = GameStatusEnum::GAME_READY;

 protected:
  void onStart() override { isStartCalled = true; }
};

}  // namespace carrom
