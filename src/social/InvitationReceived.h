#pragma once

#include <string>

#include "app/Script.h"

namespace carrom {

enum class inGameNotificationEnum { QUEEN_NOTIFY, TEXT_NOTIFY, FIRST_TURN_NOTIFY, OPPONENT_LEFT, PLAY_AGAIN };

// The bar that drops down with notices and invitations.
class InvitationReceived : public Component {
 public:
  void ShowInGameNotification(const std::string& /*notifyText*/, inGameNotificationEnum /*type*/) {}
  void clearAllInGameNotification(bool /*isCalledFromInside*/) {}
  void ImediateDisablePlayAgain() {}  // hides the bar with the question for a rematch at once
};

}  // namespace carrom
