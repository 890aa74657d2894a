#pragma once

#include <deque>
#include <set>
#include <string>

#include "engine/widgets/Text.h"
#include "records/ServiceRecords.h"
#include "ui/Script.h"

namespace carrom {

class NoticeBar;
struct Friend;
struct StoreItemMyInfo;

enum class inGameNotificationEnum {
  QUEEN_NOTIFY,
  TEXT_NOTIFY,
  FIRST_TURN_NOTIFY,
  OPPONENT_LEFT,
  PLAY_AGAIN,
  BUY_CHIPS_WAITING
};

// The bars that slide in from an edge of the screen: notices of a match, achievements, friends who come and
// go. What comes together is shown one after another, for three seconds each; what comes later takes the
// place of the last bar at once. An invitation stays until it is answered or withdrawn, and holds nothing
// back. An achievement waits until the board has shown the shots that brought it. Nothing is shown while the
// player is logged out, but for a match on this device.
class InvitationReceived : public Component {
 public:
  using inGameNotificationEnum = carrom::inGameNotificationEnum;
  enum class popUpType {
    ACHIEVEMENT_UNLOCKED,
    INVITAION_RECEIVED,
    INGAME_NOTIFICATION,
    FRIEND_ONLINE,
    CASH_TOURNEY_NOTIFICATION
  };
  enum class EInvitationType { eInvitationTypeGameRequest, eInvitationTypeStoreRecharge };

  // Set with the layout.
  Ref<NoticeBar> FriendInviteNotify, AchievementUnlcokedGameObj, FriendOnline_, TextNotify, TourneyNotify;
  Ref<Object> PLayAgainNotification_, ConnectingToFb;
  std::string queenPotText, FirstTurnText;

  void SubscribeEvent();  // to the core, once it is there
  void UnSubscribeEvent() { core_.end(); }

  // --- Notices of a match

  // OPPONENT_LEFT and PLAY_AGAIN are no bars: they switch the buttons under the result.
  void ShowInGameNotification(const std::string& notifyText, inGameNotificationEnum type);
  // Forgets those that wait: now, or (false) when the next bar has gone.
  void clearAllInGameNotification(bool isCalledFromInside);
  void ImediateDisablePlayAgain();
  void disablePlayAgain(float /*time*/) { ImediateDisablePlayAgain(); }

  // --- Invitations

  void OnInvitationChanged() { executeInvitaionChanged(); }
  void executeInvitaionChanged();  // asks about the oldest one: in a match by a bar, else by a dialog
  void disableInGameInvite();      // the bar goes, and so do those that wait
  void OnAccept() { answer(invitation_, true); }
  void onReject() { answer(invitation_, false); }
  void answer(Handle<GameInvitationData> invitation, bool accept);  // any that waits; the bar follows

  // --- Friends and achievements

  void OnAchievementUnlocked(const AchievementData& achievement);
  // Or has any other new status. However often it changes, one bar waits, and tells the last. Only the newest
  // three friends have one.
  void OnNewFriendOnline(const Handle<Friend>& player);

  // --- Scores of a tourney: they have a queue of their own, and follow each other after four seconds

  void ShowPopup(const std::string& text, const std::string& imageName);
  void clearAllPopUp() { CashTourneyPopUp.clear(); }
  void dropScores();  // the one that is shown too: the board that they belong to is covered or gone

  static std::string TextFormatter(const std::string& text);  // as long as a bar takes it

  // --- A bar has slid out

  void onInviteAnimFinished();
  void onAchievementAnimFinished() { barGone(AchievementUnlcokedGameObj); }
  void OnFriendOnlineAnimFinished() { barGone(FriendOnline_); }
  void onInGameNotificatinAnimFinished();

  // --- Not reached by any flow

  void cashTourneyNotification(const std::string& text, const std::string& imageName);
  static void ShowPLayAgain() { showBottomBar("BottomPlayAgain"); }
  void showBuyChipsWaitingAgain(const std::string& notifytext) { showNotice(notifytext); }
  void DisableshowBuyChipsWaitingAgain() { ImediateDisablePlayAgain(); }
  void OnInGameTextNotificationTweenFinished() { resetForNextNotification(); }
  void OnInGameQueenTweenFinished() { resetForNextNotification(); }
  void OnDisableOpponentLeft() { resetForNextNotification(); }

  // --- Without an effect

  const EInvitationType m_eInvitationType = EInvitationType::eInvitationTypeGameRequest;  // of every bar

  void OnExecuteTopLevelYesNoDialog(const StoreItemMyInfo&) {}
  static Sequence notifyAnimFinished();  // these only let time pass
  static Sequence disableOpponentLeft();
  static Sequence disableAchievement() { return notifyAnimFinished(); }
  static Sequence disableInGameTween() { return notifyAnimFinished(); }
  static Sequence disableInGameQueenTween() { return notifyAnimFinished(); }

 protected:
  void onCreate() override;
  void onFrame() override;

 private:
  struct inGameNotificationData {
    std::string notifyText;
    inGameNotificationEnum Type;
  };

  void showNextNotification(popUpType kind);
  void resetForNextNotification();
  void barGone(const Ref<NoticeBar>& bar);
  void forgetAll();
  void showNotice(const std::string& text);
  void showAchievement(const AchievementData& achievement);
  void showPresence(const Friend& player);
  void showInvitation(const Handle<GameInvitationData>& invitation);
  void showInviter();
  void showScore(const std::string& text);
  void showTimed(NoticeBar& bar, const std::string& text);
  Sequence slideOutLater(Ref<NoticeBar> bar);
  void downloadPic(const std::string& url);
  Sequence showScores();
  static void showBottomBar(const std::string& name);

  std::deque<popUpType> dropDownQueue;  // the order; the records wait by their kind
  std::deque<AchievementData> achievementQueue;
  std::deque<Handle<Friend>> onlineQueue;
  std::set<std::string> waitingFriends_;  // those in that queue
  std::deque<Handle<GameInvitationData>> inviationQueue;
  std::deque<inGameNotificationData> inGameNotificationQueue;
  std::deque<std::string> cashTourneyNotify, CashTourneyPopUp;
  bool bProceedForNextNotification = true;
  bool isClearInGameNotificationReceived = false;

  Ref<NoticeBar> timed_;                   // the last bar that goes by itself
  Handle<GameInvitationData> invitation_;  // that the bar asks about; none while it slides out
  SequenceHandle timer_, scores_;
  std::string awaitedPicture_;  // the address of that of the achievement which is shown
  Subscriptions core_;
};

// So many characters of a text, with "..." behind them unless it is shorter; a blank for an empty one.
std::string abridged(const std::string& text, std::size_t longest);

// A notice of the match; nothing while there are no bars.
void showNotice(const std::string& text, inGameNotificationEnum kind = inGameNotificationEnum::TEXT_NOTIFY);

}  // namespace carrom
