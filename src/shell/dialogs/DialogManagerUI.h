#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "records/ServiceRecords.h"
#include "ui/Script.h"

namespace carrom {

class InviteFriendNewUI;
class DialogView;
class OnBoardingNew;
enum class screenItendifier;
struct Challenger;

// The one queue of dialogs: the first is shown, the others wait for it. While one is up, screens and board
// take no touches. A dialog of the same kind as the first takes its place. While an alert lies over the
// screens all dialogs wait, but for a connection error, which sweeps the alert and the queue away. A dialog
// that makes no sense any more when its turn has come is dropped.
//
// Two things outlast a connection error, a login and a later notice: the news of a gain, and whatever is
// asked or told while the player plays alone (tutorial, practice, level, tourney play, wheel).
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
  // What a button means.
  enum class ButtonType {
    WATCH_VIDEO,
    TAPJOY,
    OK_BUTTON,
    OK_BUTTON_RUN_OUT_OF_CHIPS,
    BUY_BUTTON_RUN_OUT_OF_CHIPS,
    QUIT_DIALOG_BUTTON_YES,
    QUIT_DIALOG_BUTTON_NO,
    LIKE_GAME_BUTTON_YES,
    LIKE_GAME_BUTTON_BACK,
    FRIENDS_INVITE_BUTTON_ACCEPT,
    FRIENDS_INVITE_BUTTON_CANCEL,
    FULL_CHANCE_BUTTON_CANCEL,
    EVENT_LEADERBOARD,
    ON_MODE_WIN_PLAY_AGAIN_BUTTON,
    ON_MODE_WIN_PLAY_OK_BUTTON,
    ON_MODE_LOOSE_PLAY_OK_BUTTON,
    ON_MODE_LOOSE_PLAY_RETRY_BUTTON,
    ON_BOARDING_GO_LIVE_BUTTON,
    ON_BOARDING_PRACTICE_BUTTON,
    ACHIEVEMENT_LATER,
    ACHIEVEMENT_POST_FB,
    SKIP_LEVEL_ACCEPT,
    SKIP_LEVEL_REJECT,
    BUY_DIAMOND_ACCEPT,
    BUY_DIAMONDS_REJECT,
    DEFAULT_DIALOG_BUTTON_OK,
    DEFAULT_DIALOG_BUTTON_RETRY,
    PLAY_ANYWAY,
    CHANGE_NUMBER
  };
  // A dialog in the queue. It carries all that its answers need, so no later dialog changes their meaning.
  struct dialogProperty {
    std::string descriptionText;
    std::string headingText;
    dialogType type = dialogType::NONE;
    std::string URL{};
    AdminMsgData::EurlType urlType = AdminMsgData::EurlType::NONE;  // NONE opens nothing
    std::string tourneyId{};
    bool isLoadedLevel = false;               // of a connection error: the player stays on the screen
    bool holdsLevel = false;                  // of the rules: a level stands still until they are answered
    bool offersVideo = false;                 // the device had one when the dialog came up
    Handle<GameInvitationData> invitation{};  // the one that is shown; none while the dialog waits
    bool tellsOfGain = false;
    std::optional<screenItendifier> onlyOn{};  // behind a connection error, which may lead away from there
  };

  static constexpr const char *okText = "OK", *acceptText = "ACCEPT", *rejectText = "REJECT",
                              *goliveText = "GO LIVE", *practiceOffline = "PRACTICE OFFLINE",
                              *yesText = "YES", *noText = "NO", *cancelText = "CANCEL",
                              *connectText = "CONNECT", *buyChipsText = "BUY CHIPS",
                              *chatDialogHeading = "Chat Block";

  static inline bool isDialogShown = false;  // screens, board and back key leave the input to the dialog
  static void SetIsDialogShown(bool val) { isDialogShown = val; }

  std::deque<dialogProperty> currentDialogQueue;
  bool isDialogEnabled = true;  // false: invitations wait
  Ref<OnBoardingNew> onBoardinScriptNewScript;
  Ref<InviteFriendNewUI> inviteFriendScreen;  // it doesn't scroll below a dialog
  std::vector<Ref<Object>> screenParent;      // what holds the screens behind the dialogs

  // Set by who is about to raise a dialog of a tourney, or one with a link.
  std::string tourneyId;
  AdminMsgData::EurlType urlType = AdminMsgData::EurlType::OUTLINE;
  std::string urlHttp;  // opened in the place of the link that comes with the text

  Event<const std::string&> MobileErrorPlay;  // this tourney is to be played all the same

  DialogManagerUI();

  // --- Raising

  using Words = const std::string&;
  void showDialog(dialogProperty property);
  void showConnectionErrorDialog(Words connectionErrorText, bool isLevelLoaded);
  void showRunOutOfChips();
  void showMoreChipsWanted();
  void showFriendInviteDialog();  // for the oldest invitation; in a match a bar asks instead
  void showQuitDialog(Words heading, Words description);  // only where there is a game to leave
  void showNoNetworkDialog(Words heading, Words description);
  void showNoNetworkAvaialbeDialog();
  void showWatchVideoTapjoyOnLooseMultiplayer(Words heading, Words description);
  void showOnBoardingDialog(Words heading, Words description);
  void showDialogAlreadyLoggedIn();
  void showDefaultDialog(Words heading, Words description);
  void showGain(Words heading, Words description);  // a default dialog about what the player has got
  void ShowSkipLevelDialog(Words heading, Words description);
  void ShowFullChanceDialog(Words heading, Words description);
  void ShowMobileErrorDialog(Words heading, Words description, Words tourneyIdData);
  void ShowMobileErrorDebugDialog(Words heading, Words description);
  void ShowBuyDiamonds(Words heading, Words description);
  void showURLDialog(Words heading, Words description, Words url);
  void showRulesDialog(dialogType rulesType = dialogType::RULES);  // the screen decides which ones
  void showCashTourneyErrorDialog(Words msg);
  void OnAchievemenetClicked();

  // --- Asking

  bool isCurrentDialog(dialogType type) const;
  dialogType ReturnCurrentDialogType() const;  // of the first one; NONE when there is none
  bool isQueueContainDialogType(dialogType type) const;
  bool isNoNetworkDialogShown() const;
  bool isAnyDialogOpen() const { return bDialogIsActive; }  // shown, or waiting

  // --- Answering; a dialog that isn't on the screen takes no answer

  // Answers in the way that changes nothing, as the cross and the back key do.
  void OnOkClicked(bool retry = false);
  void onBackPressed();
  void OnCrossClicked() { OnOkClicked(false); }
  void OnSingleButtonTypePopupButton1Clicked() { OnDoubleButtonTypePopupButton1Clicked(); }
  void OnDoubleButtonTypePopupButton1Clicked();
  void OnDoubleButtonTypePopupButton2Clicked();
  // Each of these acts as the button that means it, whichever dialog is shown.
  void onBuyChipsClicked() { press(ButtonType::BUY_BUTTON_RUN_OUT_OF_CHIPS); }
  void HandleURLDialogGo() { press(ButtonType::LIKE_GAME_BUTTON_YES); }
  void OnPostOnFbClicked() { press(ButtonType::ACHIEVEMENT_POST_FB); }
  void onPlayAgainModeClicked() { press(ButtonType::ON_MODE_LOOSE_PLAY_RETRY_BUTTON); }

  void onActiveGameClicked();               // ends the tutorial
  static void OnWatchVideoButtonClicked();  // only shows it; the service is told when it has been watched

  // Leaves the game, as after a YES: behind the sign that one waits, or at once.
  Sequence Delay();
  void onAcceptClicked();
  static void onInGameQuitBtnClicked();

  // --- Taking away

  void disableCurrentDialog();  // off the screen; it stays the first
  void skipCurrentDialog();     // unanswered; the next one is shown
  // Invitations are kept, and come back with the next call. The rules that hold a level stay.
  void HideAllDialogs();
  void sweepDialogs();  // the same, but for those that outlast a connection error
  void enqueInviteDialogInQueue();
  void HideCurrentDialog();            // for an alert; it stays the first, unanswered
  void ShowDialogFromInactiveState();  // the first one, unless it is shown or has to wait
  void hideInviteDialog();             // those that wait and the bar too
  void hideConnectionErrorDialog();    // the player stays on the screen
  void disableQuitDialog();
  void closeChatDialog();

  // --- The input of the screens

  void DisableCameras(bool /*isBlurEnabled*/ = false) { isDialogShown = true; }
  void EnableCameras();  // shows the next dialog; without one, and without an alert, frees the input

  // --- Not reached by any flow

  static inline AchievementData AchievementDataClicked;
  bool isQueueNull() const { return false; }
  void SetDialogState(bool OpenState) { bDialogIsActive = OpenState; }
  void HideStoreItemPurchasePopUp() {}  // there is no such dialog
  void OnSecondPlayerQuitCloseDialogs();
  void onPracticeModeClicked();
  void OnReplayClickedSinglePlayer();
  void hideAllUIScreen();
  void OnItemPurchaseAcceptClicked();  // of the tile that was tapped last; stands in shell/legacy
  void OnCancelPurchaseClicked() { skipCurrentDialog(); }
  void onGetChipsClicked() { skipCurrentDialog(); }
  void onFBConnectClicked() { skipCurrentDialog(); }
  // These take the place of what the dialog on the screen says. Where there is none, they raise one.
  void activateInGameRules();  // those of the running rule set
  void activateDescriptionText(Words text);

  // --- Without effect

  void ShowdialogOnSingleplyerButtonClciked(Words /*heading*/, Words /*description*/) {}
  void showOnWinDialogOnePlayerCampaignMode() {}
  void showOnLooseDialogOnePlayerCampaignMode(Words /*heading*/, Words /*text*/, int /*Reason*/) {}
  void OnHomeClicked() {}
  void OnShareButtonClicked() {}
  void OnSkipClickedSinglePlayer() {}
  void OnNextClickedSinglePlayer() {}
  void OnLevelSelectionClickedSinglePlayer() {}
  void InitiateAllQueue() {}
  void disablePracticeDialog() {}
  void BlurCameras() {}
  void removeBlurCameras() {}
  Sequence ActivateGame();  // these two end with the frame
  Sequence ActivatePracticeGame();

 protected:
  void onCreate() override;
  void onFrame() override;
  void onDisable() override;

 private:
  class Holding;

  void showLinkNotOpened(Words url);
  bool isOnScreen() const;
  bool mustWait(const dialogProperty& property) const;
  void present(dialogProperty& property);
  void showChallenger(const Challenger& challenger);
  void UpdateChallengerPic(Words playerId, const PictureBytes& picture);
  dialogProperty takeFirst();  // off the screen and out of the queue; the next one isn't shown yet
  void remove(dialogType type);
  void hideAllBut(bool (*stays)(const dialogProperty&));

  void press(ButtonType meaning);
  void dismiss(bool retry);
  void afterDismissal(const dialogProperty& dialog, bool retry);
  void act(ButtonType meaning, const dialogProperty& dialog);
  void answerInvitation(const Handle<GameInvitationData>& invitation, bool accept);
  void OnInvitationAccepted(const Handle<GameInvitationData>& invitation);
  void SkipLevelAndMoveToLevelSelectionScreen();
  Sequence DelayBeforeActivating();

  Ref<DialogView> view_;
  std::deque<dialogProperty> tempQueue;  // the invitations that were kept
  bool bDialogIsActive = false;
  bool holding_ = false;  // an answer is being carried out over several frames
  Subscription pictures_;
  int challengerLevel_ = 0;  // as it is shown
};

}  // namespace carrom
