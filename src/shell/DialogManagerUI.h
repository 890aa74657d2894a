#pragma once

#include <deque>
#include <string>

#include "app/Script.h"

namespace carrom {

// The one queue of dialogs: the first is shown, the others wait for it. While one is up, screens and board
// take no touches. A dialog of the same kind as the shown one takes its place.
class DialogManagerUI : public Component {
 public:
  enum class dialogType {
    CREDITS_DIALOG,
    CONNECTION_ERROR,
    RUN_OUT_OF_CHIPS,
    WANT_MORE_CHIPS,
    LEVEL_UP,
    FACEBOOK_CONNECT,
    FRIEND_INVITE,
    RULES,
    COMBINED_RULES,
    CASH_TOURNEY_RULES,
    DAILYBONUS,
    DEFAULT_DIALOG,
    QUIT_DIALOG,
    NO_NETWORK_DIALOG,
    URL_DISPLAY,
    PRACTICE_MODE_GAME,
    PURCHASE_STORE_ITEM,
    NONE,
    ACHIEVEMENT_V2,
    SKIP_LEVEL,
    FULL_CHANCE,
    MOBILE_ERROR,
    MOBILE_ERROR_DEBUG,
    BUY_DIAMONDS,
    VIDEO_TAPJOY_ON_LOOSE,
    CASH_ERROR
  };
  struct dialogProperty {
    std::string descriptionText;
    std::string headingText;
    dialogType type = dialogType::NONE;
    std::string URL;  // opened by the second button
  };

  static inline bool isDialogShown = false;

  std::deque<dialogProperty> currentDialogQueue;
  std::string tourneyId, tourneyIdPlay;       // that a tourney's dialog is about
  Event<const std::string&> MobileErrorPlay;  // the tourney is to be played all the same

  void showDialog(dialogProperty property);
  void showConnectionErrorDialog(const std::string& text, bool isLevelLoaded);
  void showRunOutOfChips();
  void showMoreChipsWanted();
  void showFriendInviteDialog();
  void showQuitDialog(const std::string& heading, const std::string& description);
  void showNoNetworkDialog(const std::string& heading, const std::string& description);
  void showNoNetworkAvaialbeDialog();
  void showOnBoardingDialog(const std::string& heading, const std::string& description);
  void showDialogAlreadyLoggedIn();
  void showDefaultDialog(const std::string& heading, const std::string& description);
  void ShowSkipLevelDialog(const std::string& heading, const std::string& description);
  void ShowFullChanceDialog(const std::string& heading, const std::string& description);
  void ShowMobileErrorDialog(const std::string& heading, const std::string& description,
                             const std::string& tourney);
  void ShowMobileErrorDebugDialog(const std::string& heading, const std::string& description);
  void ShowBuyDiamonds(const std::string& heading, const std::string& description);
  void showURLDialog(const std::string& heading, const std::string& description, const std::string& url);
  void showRulesDialog();
  void showCashTourneyErrorDialog(const std::string& msg);

  bool isCurrentDialog(dialogType type) const { return ReturnCurrentDialogType() == type; }
  dialogType ReturnCurrentDialogType() const;  // of the first one; NONE when there is none
  bool isQueueContainDialogType(dialogType type) const;
  bool isAnyDialogOpen() const { return isDialogShown; }

  // Answers the shown dialog in the way that changes nothing, as its cross and the back key do.
  void OnOkClicked(bool retry = false);
  void HideAllDialogs();  // invitations are kept, and come back with the next call
  void enqueInviteDialogInQueue();
  void HideCurrentDialog();            // under a message; it comes back with the next call
  void ShowDialogFromInactiveState();  // the next one, if there is one and nothing lies above it
  void hideInviteDialog();
  void hideConnectionErrorDialog();
  void disableQuitDialog();
  void closeChatDialog();

  Sequence Delay();  // leaves the game, as after a YES

  // --- The answers, by the table of dialogs

  void ok() { OnOkClicked(false); }
  void retryNetwork();
  void quit() { start(Delay()); }
  void buyChips();
  void watchVideo();
  void buyDiamonds();
  void skipLevel();
  void acceptInvitation();
  void openUrl();
  void share();
  void changeNumber();
  void playAnyway();
  void viewEventLeaderBoard();
  void goLive();

 protected:
  void onCreate() override;
  void onDisable() override { isDialogShown = false; }

 private:
  bool fits(const dialogProperty& property) const;
  void present(const dialogProperty& property);
  std::string rulesText() const;
  void close();
  void remove(dialogType type);
  void onAcceptClicked();
  void onInGameQuitBtnClicked();
  void LogAnalyticsEventOnPauseMenu(const std::string& nextStep) const;

  Ref<Object> dialog_, panel_;
  std::deque<dialogProperty> parkedInvitations_;
  bool isLoadedLevel_ = false;
};

}  // namespace carrom
