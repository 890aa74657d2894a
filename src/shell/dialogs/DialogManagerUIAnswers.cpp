/*
 * Carries out what the player answers to a dialog. The cross and the back key come in through
 * OnOkClicked, buttons through press; both take the first dialog out of the queue, hand its data
 * to the code that acts on it, and end with EnableCameras. act starts what a button asks for and
 * passes plain OKs and refusals on to afterDismissal, which undoes what the dialog had held up.
 * Leaving a game and leaving the tutorial run on as sequences over several frames, and holding_
 * keeps other dialogs back meanwhile. The rest replies to invitations and picks the screen that
 * follows a game.
 */
#include "app/MainApp.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "integrations/AdManager.h"
#include "integrations/InAppBilling.h"
#include "match/CarromViewController.h"
#include "platform/Platform.h"
#include "scene/GameManager.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/dialogs/DialogSteps.h"
#include "shell/navigation/OutGameParent.h"
#include "tourney/TourneyParts.h"
#include "tourney/events/EventScreen.h"
#include "tourney/play/CashTourneyCampaignManager.h"

// What the answers to dialogs do. A dialog has left the queue when its answer acts, and the next one comes up
// afterwards, on the screen that the answer has led to.
namespace carrom {
namespace {

using enum DialogManagerUI::dialogType;
using enum DialogManagerUI::ButtonType;
using enum screenItendifier;

Analytics& analytics() { return *Platform::get().analytics; }

void leaveTutorial() {
  if (const auto tutorial = OnBoardingNew::m_OnBoarding) tutorial->activateGame();
}

}  // namespace

// While it lasts, the input stays blocked and other dialogs wait.
class DialogManagerUI::Holding {
 public:
  // Blocks the input at once. The destructor lowers only holding_, so whatever follows the hold
  // has to free the input, as EnableCameras does.
  explicit Holding(DialogManagerUI& dialogs) : dialogs_(dialogs) {
    dialogs.holding_ = true;
    dialogs.DisableCameras();
  }
  // A copy that went first would clear holding_ while the original still lasts.
  Holding(const Holding&) = delete;
  ~Holding() {
    if (dialogs_) dialogs_->holding_ = false;
  }

 private:
  Ref<DialogManagerUI> dialogs_;
};

// The retry flag matters in one place only: afterDismissal then leaves the panel of the wheel
// open.
void DialogManagerUI::OnOkClicked(bool retry) {
  if (isOnScreen()) dismiss(retry);
}

void DialogManagerUI::onBackPressed() {
  // Asked before OnOkClicked, which takes the dialog out of the queue; afterwards it could no
  // longer be recognised as the first.
  if (isOnScreen() && isCurrentDialog(PRACTICE_MODE_GAME) && onBoardinScriptNewScript)
    onBoardinScriptNewScript->switchToPreviousScreen();
  OnOkClicked(false);
}

// The dialog is a temporary that lives until afterDismissal returns, so its data stays valid even
// when the answer erases or adds entries in the queue.
void DialogManagerUI::dismiss(bool retry) {
  afterDismissal(takeFirst(), retry);
  EnableCameras();
}

void DialogManagerUI::press(ButtonType meaning) {
  if (!isOnScreen()) return;
  // Returns before takeFirst, so without a network the invitation stays on the screen and can
  // still be answered.
  if (meaning == FRIENDS_INVITE_BUTTON_ACCEPT && !Platform::get().phone.online()) return;
  act(meaning, takeFirst());
  EnableCameras();
}

// Also reached from act, for OK and no and ahead of a retry. Types without a case here just
// disappear.
void DialogManagerUI::afterDismissal(const dialogProperty& dialog, bool retry) {
  const auto screen = navigator().currentScreen;
  const auto levelHud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  switch (dialog.type) {
    case CONNECTION_ERROR:
      if (const auto shell = MainApplication::mApp;
          !dialog.isLoadedLevel && shell && shell->isNetworkRequired())
        navigator().SwitchMainScreen();
      break;
    case FRIEND_INVITE:
      // Closing an invitation counts as declining it, so a reply is sent here too.
      answerInvitation(dialog.invitation, false);
      break;
    case RULES:
      continueLevelAfterRules();
      showSettingsAgain();
      break;
    case DAILYBONUS:
      analytics().event("Daily_Bonus_Ok");
      break;
    case DEFAULT_DIALOG:
    case NO_NETWORK_DIALOG:
      showSettingsAgain();
      if (const auto tourneys = EventScreen::m_EventScreen;  // a wheel that still has its prize stays
          screen == CASH_TOURNEY_CAMPAIGN && !retry && tourneys && tourneys->spinPanel &&
          !MainApp::m_mainApp->spinData)
        tourneys->spinPanel->setActive(false);
      break;
    case QUIT_DIALOG:
      // A no to quitting has to set the level going again; on other screens only the event is
      // logged.
      if (screen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN && levelHud) levelHud->ResumeGame();
      LogAnalyticsEventOnPauseMenu("Exit_and_cancel");
      break;
    case SKIP_LEVEL:
      if (levelHud) levelHud->SetPauseOrWinScreenOnSkipReject();
      break;
    case CASH_ERROR:
      // From tourney play this leads back to the tourney campaign, from any other screen to the
      // main screen.
      navigator().switchScreen(screen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY ? CASH_TOURNEY_CAMPAIGN
                                                                         : MAIN_SCREEN);
      break;
    default:
      break;
  }
}

void DialogManagerUI::act(ButtonType meaning, const dialogProperty& dialog) {
  const auto core = MainApp::m_mainApp;
  switch (meaning) {
    case WATCH_VIDEO:
      return OnWatchVideoButtonClicked();
    case BUY_BUTTON_RUN_OUT_OF_CHIPS:
      navigator().SwitchToStoreV2();
      return InAppBilling::setcameFrom("Lack_Of_Chips_Pop_Up");
    case BUY_DIAMOND_ACCEPT:
      return navigator().SwitchToBuyDiamonds();
    case QUIT_DIALOG_BUTTON_YES:
      // The sequence gets no reference to the dialog, which is gone once press returns.
      start(Delay());
      return;
    case ON_MODE_WIN_PLAY_OK_BUTTON:
    case ON_MODE_LOOSE_PLAY_OK_BUTTON:
      return onAcceptClicked();
    case ON_MODE_WIN_PLAY_AGAIN_BUTTON:
    case ON_MODE_LOOSE_PLAY_RETRY_BUTTON:
      return navigator().SwitchToSinglePLayerGameplay();
    case ON_BOARDING_GO_LIVE_BUTTON:
      start(DelayBeforeActivating());
      return;
    case ON_BOARDING_PRACTICE_BUTTON:
      return navigator().SwitchToPracticeMode();
    case SKIP_LEVEL_ACCEPT:
      analytics().event("Tutorial_Finished");
      afterDismissal(dialog, false);
      return SkipLevelAndMoveToLevelSelectionScreen();
    case LIKE_GAME_BUTTON_YES:
      return openLink(dialog.URL, dialog.urlType);
    case FRIENDS_INVITE_BUTTON_ACCEPT:
      return OnInvitationAccepted(dialog.invitation);
    case EVENT_LEADERBOARD:
      return askEventLeaderBoard(dialog.tourneyId);
    case ACHIEVEMENT_POST_FB:
      if (!core || !core->IsFacebookLoggedIn()) showDefaultDialog("SIGN IN", "YOU NEED TO SIGN IN FIRST");
      return;
    case DEFAULT_DIALOG_BUTTON_RETRY:
      // Passing true keeps the wheel's panel open. With a connection that is all; without one the
      // no-network dialog is raised first, and a login is tried only if the phone is online.
      afterDismissal(dialog, true);
      if (connected()) return;
      showNoNetworkAvaialbeDialog();  // a login takes it away
      if (Platform::get().phone.online()) MainApplication::mApp->Login();
      return;
    case PLAY_ANYWAY:
      return MobileErrorPlay(dialog.tourneyId);
    case CHANGE_NUMBER:
      return navigator().SwitchNumberverificationScreen();
    default:  // all that say OK or no
      return afterDismissal(dialog, false);
  }
}

void DialogManagerUI::OnWatchVideoButtonClicked() { AdManager::showVideoForChips(); }

// Offline nothing is skipped and the player is told so; that dialog is queued here and comes up
// when press calls EnableCameras.
void DialogManagerUI::SkipLevelAndMoveToLevelSelectionScreen() {
  if (!Platform::get().phone.online()) {
    showDefaultDialog("NO INTERNET", "You Lost Your Internet Connection. No Level Skipping Took PLace");
  } else if (const auto core = MainApp::m_mainApp) {
    core->SkipLevelData();
    navigator().gameDirector->setActive(false);
    navigator().SwitchToLevelSelectionScreen();
  }
}

Sequence DialogManagerUI::DelayBeforeActivating() {
  {
    // The inner block ends the hold before onActiveGameClicked runs, because its EnableCameras is
    // to show the next dialog, and dialogs wait while the hold lasts.
    const Holding holding(*this);
    showLoading();
    co_await realSeconds(0.2f);
  }
  hideLoading();
  onActiveGameClicked();
}

// Called directly, it finds the tutorial's dialog still first and removes it; after a button press
// the dialog has already been taken, and the check keeps another one from being removed.
void DialogManagerUI::onActiveGameClicked() {
  if (isCurrentDialog(PRACTICE_MODE_GAME)) takeFirst();
  analytics().event("Tutorial_Finished");
  // The hold leaves this flag true, so it is set anew from what is really on the screen before the
  // tutorial closes.
  isDialogShown = isOnScreen();
  leaveTutorial();
  EnableCameras();
}

Sequence DialogManagerUI::ActivateGame() { co_await frameEnd(); }
Sequence DialogManagerUI::ActivatePracticeGame() { co_await frameEnd(); }

void DialogManagerUI::OnReplayClickedSinglePlayer() {
  OnOkClicked(false);
  navigator().SwitchToSinglePLayerGameplay();
}

void DialogManagerUI::onPracticeModeClicked() {
  if (onBoardinScriptNewScript) onBoardinScriptNewScript->activatePracticeGame();
  OnOkClicked(false);
}

// --- Invitations

// After a no, the next one who waits is asked about.
void DialogManagerUI::answerInvitation(const Handle<GameInvitationData>& invitation, bool accept) {
  // Both the queued and the kept invitation dialogs are dropped. After a no,
  // showFriendInviteDialog raises a new one for the invitation that is then the oldest, which is
  // why the reply goes first.
  std::erase_if(currentDialogQueue, [](const auto& waiting) { return waiting.type == FRIEND_INVITE; });
  tempQueue.clear();
  replyTo(invitation, accept);
  if (!accept) showFriendInviteDialog();
}

void DialogManagerUI::OnInvitationAccepted(const Handle<GameInvitationData>& invitation) {
  // Too few chips turn the yes into a refusal. The chips dialog is raised first, so it is in the
  // queue before the next invitation; answerInvitation erases only invitations and leaves it
  // there.
  if (!hasChipsToPlay()) {
    showRunOutOfChips();
    return answerInvitation(invitation, false);
  }
  const auto sender = senderOf(*invitation);
  // A sender who is known but not in the friend store counts as nearby. An unknown sender gives
  // false and so is set up as MY_FRIEND.
  const bool nearby = sender && !MainApp::m_mainApp->FriendStore.GetFriendByJabberId(invitation->Sender());
  OutGameParent& setUp = *OutGameParent::m_OutGameParent;
  setUp.FriendType_ = nearby ? OutGameParent::FriendType::NEARBY : OutGameParent::FriendType::MY_FRIEND;
  answerInvitation(invitation, true);
  if (navigator().currentScreen == REMATCH_SCREEN) navigator().SwitchToOnGameModeScreen();
  if (!sender) return;  // the table itself leads on, when it has come
  setUp.IsChallengeFriend = true;
  setUp.OppName = invitation->SenderName();
  navigator().setMatchMakingForPrivateTable(sender->FriendId());
}

// --- Leaving a game

Sequence DialogManagerUI::Delay() {
  // A second call during the wait ends here, so the game isn't left twice.
  if (holding_) co_return;
  {
    const Holding holding(*this);
    showLoading();
    // Matters when the sequence wasn't started by a button: the quit dialog is then still first,
    // goes off the screen now and is removed by onAcceptClicked.
    disableCurrentDialog();
    // Four frames let the loading sign appear before the work of leaving begins.
    for (int i = 0; i < 4; ++i) co_await frameEnd();
  }
  onAcceptClicked();
}

void DialogManagerUI::onAcceptClicked() {
  // Read before anything navigates, because the tests further down need the screen the player is
  // leaving, not the one reached meanwhile.
  const auto screen = navigator().currentScreen;
  if (isCurrentDialog(QUIT_DIALOG)) takeFirst();
  isDialogShown = isOnScreen();
  LogAnalyticsEventOnPauseMenu("Exit_and_confirm");
  if (screen == GAMEPLAY_SCREEN || screen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY) {
    onInGameQuitBtnClicked();  // the sign that one waits goes with the screen
  } else if (screen == ONBOARDING_SCREEN) {
    hideLoading();
    leaveTutorial();
  } else {
    hideLoading();
    reportEndOfSession();
    // When the controller has left the table, only its view is switched off; otherwise the
    // navigator leaves.
    if (leaveControlledTable())
      CarromViewController::getInstance()->setEnabled(false);
    else
      navigator().LeaveTable();
    endPlaying();
    if (screen == PRACTICE_MODE) navigator().SwitchMainScreen();
    if (screen == SEARCH_OPPONENT_MODE_SCREEN) navigator().leaveTo(MULTI_PLAYER);
    if (screen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN) navigator().leaveTo(ONE_PLAYER_CAMPAIGN);
  }
  EnableCameras();
}

// Where the service is told, its answer leads to the next screen.
void DialogManagerUI::onInGameQuitBtnClicked() {
  const GameManager& director = *navigator().gameManagerScript;
  const auto core = MainApp::m_mainApp;
  switch (director.gameTypeEnum) {
    case GameManager::MULTIPLAYER:
      analytics().endTimedEvent("GamePlay_" + director.GetGameModeStringName() + "_Length");
      // True means the service has been told and its answer leads on. On false the player is taken
      // to the game mode screen right here.
      if (leaveControlledTable()) return;
      endPlaying();
      return navigator().leaveTo(GAMEMODE_SCREEN);
    case GameManager::CASH_TOURNEY_CAMPAIGN:
      if (const auto tourney = CashTourneyCampaignManager::m_CashTourneyCampaignManager)
        return tourney->quit();
      return CashTourneyCampaignManager::leave();
    default:
      analytics().event("MatchMaking_" + director.GetGameModeStringName(), {{"Outcome", "Player_quit"}});
      // An empty table id means there is no table to leave, so even a one-on-one game then goes
      // back by way of the previous screen.
      if (director.gameTypeEnum == GameManager::ONE_ON_ONE && !core->m_tableId.empty())
        return core->leaveTable(core->m_tableId);
      const auto before = navigator().previousScreen;
      // Match making and rematch are passed over as places to return to: coming from
      // MATCH_MAKING_SCREEN the player lands on MAIN_SCREEN, coming from GAMEMODE_SCREEN on
      // GAMEMODE_SCREEN again.
      navigator().leaveTo(before == MATCH_MAKING_SCREEN || before == REMATCH_SCREEN ? MAIN_SCREEN : before);
  }
}

}  // namespace carrom
