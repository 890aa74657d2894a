#pragma once

#include "app/Script.h"

namespace carrom {

enum class GameStatusEnum { GAME_READY, GAME_RUNNING, GAME_ENDED, GAME_PAUSE, GAME_RESUME };

// Drives the campaign level that is being played.
class SinglePlayerCampaignManager : public Component {
 public:
  static inline Ref<SinglePlayerCampaignManager> m_SinglePlayerCampaignManager;

  SinglePlayerCampaignManager() { m_SinglePlayerCampaignManager = this; }

  bool isStartCalled = false;
  GameStatusEnum gameStatus = GameStatusEnum::GAME_READY;

 protected:
  void onStart() override { isStartCalled = true; }
};

}  // namespace carrom
