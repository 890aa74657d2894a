#pragma once

#include <deque>
#include <string>

#include "app/Script.h"
#include "engine/Text.h"

namespace carrom {

struct GameInvitationData;

enum class inGameNotificationEnum { QUEEN_NOTIFY, TEXT_NOTIFY, FIRST_TURN_NOTIFY, OPPONENT_LEFT, PLAY_AGAIN };

// The bars that slide down from the upper edge: notices, one after another, and beside them an invitation
// that waits for its answer.
class InvitationReceived : public Component {
 public:
  void ShowInGameNotification(const std::string& notifyText, inGameNotificationEnum type);
  // Forgets the notices of a match that still wait; the shown one goes at its time.
  void clearAllInGameNotification(bool /*isCalledFromInside*/) { notices_.clear(); }
  void ImediateDisablePlayAgain() { showBottomBar(""); }  // the question for a rematch goes at once

  void SubscribeEvent();  // to the core, once it is there
  void executeInvitaionChanged();
  void disableInGameInvite();  // the invitation was withdrawn or answered
  void OnAccept() { answer(true); }
  void onReject() { answer(false); }

 protected:
  void onCreate() override;

 private:
  void post(std::string text);
  Sequence showNotices();
  Sequence slide(Ref<Object> bar, bool in);
  void answer(bool accept);
  static void showBottomBar(const std::string& name);  // of the result of a match

  std::deque<std::string> notices_;
  bool showing_ = false;
  Ref<Object> noticeBar_, invitationBar_;
  Handle<GameInvitationData> invitation_;  // that the bar shows
};

}  // namespace carrom
