#pragma once

#include "ui/Script.h"

namespace carrom {

// What stands around the board of a tourney play; none while none is shown.
class CashTourneyUI : public Component {
 public:
  static inline Ref<CashTourneyUI> m_CashTourneyUI;

  CashTourneyUI() { m_CashTourneyUI = this; }

  int Reason = 0;               // why the play has ended: the time is over, the shots are, or it is won
  Ref<Object> TimerScreendObj;  // counts down to the play
  Ref<Object> EventLeaderboardObj;

  // The board takes no touches now.
  bool ReturnNeedToPause() const { return TimerScreendObj && TimerScreendObj->active(); }
  void SetIsFirstDialogShown(bool /*shown*/) {}
  void PauseGame() {}
  // The back key, for the leaderboard, the rules or the result above the board. False while none is shown.
  bool closeOverlay() { return false; }
};

}  // namespace carrom
