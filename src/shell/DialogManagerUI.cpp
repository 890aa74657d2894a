/*
 * Queues the game's pop-up dialogs and shows them one at a time in a single panel that is refilled
 * for each. The raising methods hand a property to `showDialog`, which drops, replaces or appends
 * it; the front of the queue is the dialog on screen, or the next to come. A table gives each type
 * its buttons and their handlers. A handler reads what it needs from the front entry, calls
 * `close`, which brings up the next dialog, and then acts. The last part leaves a running game
 * once the player has confirmed.
 */
#include "shell/DialogManagerUI.h"

#include <algorithm>

#include "app/MainApp.h"
#include "base/Text.h"
#include "engine/Theme.h"
#include "match/CarromViewController.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "scene/GameManager.h"
#include "scene/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/OutGameParent.h"
#include "shell/SoundManager.h"
#include "shell/Tap.h"
#include "social/InvitationReceived.h"

namespace carrom {
namespace {

using enum DialogManagerUI::dialogType;
using enum screenItendifier;
using Type = DialogManagerUI::dialogType;

// The screen switcher must exist before a dialog is raised, since nearly each step here asks it
// for the current screen.
ScreenSwitcherScript& navigator() { return *MainApplication::screenSwitcher; }
screenItendifier currentScreen() { return navigator().currentScreen; }
Analytics& analytics() { return *Platform::get().analytics; }

struct Answer {
  const char* label = nullptr;
  // Null marks a missing second button; `present` then puts the first one in the middle.
  void (DialogManagerUI::*act)() = nullptr;
};

// A dialog with one button has no second answer. The bright button is the one that changes nothing for the
// worse.
struct DialogRow {
  Type type;
  Answer first, second;
  bool brightFirst = false;
  bool showsDiamonds = false;
};

constexpr Answer kOk{"OK", &DialogManagerUI::ok};
// A type without a row can't be shown, and `showDialog` drops it. Where the flags are left out,
// the second of two buttons is the bright one, such as NO in QUIT_DIALOG; SKIP_LEVEL and
// BUY_DIAMONDS turn that round and show the diamond counter.
const DialogRow rows[] = {
    {CREDITS_DIALOG, kOk, {}},
    {CONNECTION_ERROR, kOk, {}},
    {RUN_OUT_OF_CHIPS,
     {"WATCH VIDEO", &DialogManagerUI::watchVideo},
     {"BUY CHIPS", &DialogManagerUI::buyChips}},
    {WANT_MORE_CHIPS,
     {"WATCH VIDEO", &DialogManagerUI::watchVideo},
     {"BUY CHIPS", &DialogManagerUI::buyChips}},
    {LEVEL_UP, kOk, {}},
    {FRIEND_INVITE, {"CANCEL", &DialogManagerUI::ok}, {"ACCEPT", &DialogManagerUI::acceptInvitation}},
    {RULES, kOk, {}},
    {COMBINED_RULES, kOk, {}},
    {DAILYBONUS, kOk, {}},
    {DEFAULT_DIALOG, kOk, {}},
    {QUIT_DIALOG, {"YES", &DialogManagerUI::quit}, {"NO", &DialogManagerUI::ok}},
    {NO_NETWORK_DIALOG, kOk, {"RETRY", &DialogManagerUI::retryNetwork}},
    {URL_DISPLAY, {"BACK", &DialogManagerUI::ok}, {"GO", &DialogManagerUI::openUrl}},
    {PRACTICE_MODE_GAME, {"OK", &DialogManagerUI::goLive}, {}},
    {ACHIEVEMENT_V2, {"No Thanks", &DialogManagerUI::ok}, {"Share", &DialogManagerUI::share}},
    {SKIP_LEVEL, {"SKIP", &DialogManagerUI::skipLevel}, {"NO", &DialogManagerUI::ok}, true, true},
    {FULL_CHANCE,
     {"CANCEL", &DialogManagerUI::ok},
     {"VIEW LEADERBOARD", &DialogManagerUI::viewEventLeaderBoard}},
    {MOBILE_ERROR, {"UPDATE", &DialogManagerUI::changeNumber}, {"PLAY ANYWAY", &DialogManagerUI::playAnyway}},
    {MOBILE_ERROR_DEBUG, {"OKAY", &DialogManagerUI::ok}, {"UPDATE", &DialogManagerUI::changeNumber}},
    {BUY_DIAMONDS, {"BUY", &DialogManagerUI::buyDiamonds}, {"LATER", &DialogManagerUI::ok}, true, true},
    {VIDEO_TAPJOY_ON_LOOSE,
     {"WATCH VIDEO", &DialogManagerUI::watchVideo},
     {"EARN FREE CHIPS", &DialogManagerUI::ok}},
    {CASH_ERROR, kOk, {}},
};

const DialogRow* rowFor(Type type) {
  const auto* row =
      std::find_if(std::begin(rows), std::end(rows), [&](const auto& r) { return r.type == type; });
  return row == std::end(rows) ? nullptr : row;
}

// The blanks are part of the heading as it is queued: "Rules" is stored as "  Rules  ". `present`
// trims them off again, but whoever compares a queued heading must put them on first.
std::string spaced(const std::string& heading) { return "  " + heading + "  "; }

// A queued invite dialog doesn't hold its invitation. Whichever heads the games list is meant, and
// it is looked up anew when the dialog is raised, shown and answered. A result that isn't empty
// also proves that `m_mainApp` is set, on which the answers rely.
Handle<GameInvitationData> firstInvitation() {
  const auto core = MainApp::m_mainApp;
  return core && !core->getGamesList().empty() ? core->getGamesList().front() : Handle<GameInvitationData>();
}

constexpr const char* kFreeStyleRules =
    "<color=#e7c27d>Free style</color>\nA white piece counts 20 points, a black one 10, the queen 50 when "
    "the next "
    "piece covers her. The first with 160 points wins.";
constexpr const char* kBlackAndWhiteRules =
    "<color=#e7c27d>Black and white</color>\nPocket the nine pieces of your colour. The queen must be "
    "covered by one "
    "of them before your last piece falls.";
constexpr const char* kQueenRules =
    "<color=#e7c27d>Pot the queen</color>\nPocket the queen, then cover her with any piece in the same turn "
    "or the "
    "next shot: that wins the game.";
constexpr const char* kFoulRules =
    "<color=#e7c27d>Fouls</color>\nA pocketed striker gives one of your pieces back, and ends the turn.";

}  // namespace

// --- Raising

void DialogManagerUI::showConnectionErrorDialog(const std::string& text, bool isLevelLoaded) {
  // Remembered for the OK button: after an error in a loaded level the player stays there instead
  // of being sent to the main screen.
  isLoadedLevel_ = isLevelLoaded;
  showDialog({text, spaced("Connection Error"), CONNECTION_ERROR, {}});
}
void DialogManagerUI::showRunOutOfChips() {
  showDialog({"You have run out of Chips.", " More Chips ", RUN_OUT_OF_CHIPS, {}});
}
void DialogManagerUI::showMoreChipsWanted() {
  showDialog({"You want to buy more chips.", " More Chips ", WANT_MORE_CHIPS, {}});
}
void DialogManagerUI::showFriendInviteDialog() {
  // The text stays empty here, as `present` writes it from the invitation at hand when the dialog
  // comes up.
  showDialog({"", spaced("Friend Invite"), FRIEND_INVITE, {}});
}
void DialogManagerUI::showQuitDialog(const std::string& heading, const std::string& description) {
  showDialog({description, spaced(heading), QUIT_DIALOG, {}});
}
void DialogManagerUI::showNoNetworkDialog(const std::string& heading, const std::string& description) {
  showDialog({description, spaced(heading), NO_NETWORK_DIALOG, {}});
}
void DialogManagerUI::showNoNetworkAvaialbeDialog() {
  showNoNetworkDialog("NO INTERNET", "You need to have a active internet connection for this feature");
}
void DialogManagerUI::showOnBoardingDialog(const std::string& heading, const std::string& description) {
  showDialog({description, spaced(heading), PRACTICE_MODE_GAME, {}});
}
void DialogManagerUI::showDialogAlreadyLoggedIn() {
  showDefaultDialog("ALREADY LOGGED IN", "You are already logged in ");
}
void DialogManagerUI::showDefaultDialog(const std::string& heading, const std::string& description) {
  showDialog({description, spaced(heading), DEFAULT_DIALOG, {}});
}
void DialogManagerUI::ShowSkipLevelDialog(const std::string& heading, const std::string& description) {
  showDialog({description, spaced(heading), SKIP_LEVEL, {}});
}
void DialogManagerUI::ShowFullChanceDialog(const std::string& heading, const std::string& description) {
  showDialog({description, spaced(heading), FULL_CHANCE, {}});
}
void DialogManagerUI::ShowMobileErrorDialog(const std::string& heading, const std::string& description,
                                            const std::string& tourney) {
  // Kept beside the queue, not in the entry, until `playAnyway` reads it. The tourney of the
  // latest call counts.
  tourneyIdPlay = tourney;
  showDialog({description, spaced(heading), MOBILE_ERROR, {}});
}
void DialogManagerUI::ShowMobileErrorDebugDialog(const std::string& heading, const std::string& description) {
  showDialog({description, spaced(heading), MOBILE_ERROR_DEBUG, {}});
}
void DialogManagerUI::ShowBuyDiamonds(const std::string& heading, const std::string& description) {
  showDialog({description, spaced(heading), BUY_DIAMONDS, {}});
}
void DialogManagerUI::showURLDialog(const std::string& heading, const std::string& description,
                                    const std::string& url) {
  // The address travels in the queue entry, so it waits with its dialog until `openUrl` reads it.
  showDialog({description, spaced(heading), URL_DISPLAY, url});
}
void DialogManagerUI::showRulesDialog() { showDialog({"", spaced("Rules"), RULES, {}}); }
void DialogManagerUI::showCashTourneyErrorDialog(const std::string& msg) {
  showDialog({msg, spaced("Error"), CASH_ERROR, {}});
}

// --- The queue

void DialogManagerUI::onCreate() {
  dialog_ = engine::dialog(object(), "Dialog", {390, 246}).parent();
  // `present` finds these parts again by their names, so a name changed here must be changed there
  // too.
  panel_ = dialog_->child("Panel");
  label(*panel_, "Heading", acrossTop(30, 16, 20), "", kHeadingType);
  paragraph(*panel_, "Text", filling(30, 84, 30, 56), "", kPaleType);
  dialog_->setActive(false);
}

// Whether it still makes sense on this screen.
bool DialogManagerUI::fits(const dialogProperty& property) const {
  // Asked twice, when a dialog is raised and again when it reaches the front, because the screen
  // may have changed or the invitation may be gone by then. Quitting makes sense only in a game or
  // while an opponent is sought; an invitation must still exist and doesn't disturb
  // GAMEPLAY_SCREEN.
  if (property.type == QUIT_DIALOG) {
    const auto side = rowOf(currentScreen()).side;
    return side == ScreenRow::kIn || side == ScreenRow::kMatchmaking;
  }
  return property.type != FRIEND_INVITE || (firstInvitation() && currentScreen() != GAMEPLAY_SCREEN);
}

void DialogManagerUI::showDialog(dialogProperty property) {
  if (!rowFor(property.type) || !fits(property)) return;
  // A lost connection overrides what is on screen or waiting. Clearing the queue first makes this
  // entry the front one, so it needn't wait for an answer to another dialog.
  if (property.type == CONNECTION_ERROR) {
    HideAllDialogs();
    if (MainApplication::mApp) MainApplication::mApp->hideMsgDialog(true);
  }
  // A repeat of the front dialog replaces it, so the player doesn't have to dismiss the same thing
  // twice. Only the front is compared: behind a dialog of another type, two of the same type can
  // wait.
  if (isCurrentDialog(property.type)) {
    currentDialogQueue.front() = std::move(property);
    if (isDialogShown) present(currentDialogQueue.front());
  } else {
    currentDialogQueue.push_back(std::move(property));
  }
  ShowDialogFromInactiveState();
}

// Brings up the front entry if nothing is shown yet, and may be called at any moment, as it does
// nothing when there is no need. Entries that no longer fit are dropped first, so a stale one
// can't block those behind it.
void DialogManagerUI::ShowDialogFromInactiveState() {
  while (!currentDialogQueue.empty() && !fits(currentDialogQueue.front())) currentDialogQueue.pop_front();
  // While an alert lies over the screen, ordinary dialogs stay queued; only a connection error
  // comes up regardless.
  const bool covered = navigator().GetAlertScreenState() == AlertScreenState::ALERT;
  if (isDialogShown || currentDialogQueue.empty() || (covered && !isCurrentDialog(CONNECTION_ERROR))) return;
  SoundManager::Play("DialogOpenSound", object().position(), 1);
  present(currentDialogQueue.front());
  // The invite screen is left at once, without waiting for the OK.
  if (isCurrentDialog(CONNECTION_ERROR) && currentScreen() == INVITE_SCREEN) navigator().SwitchMainScreen();
}

void DialogManagerUI::present(const dialogProperty& property) {
  // The row must exist; `showDialog` has seen to that before anything enters the queue.
  const DialogRow& row = *rowFor(property.type);
  std::string text = property.descriptionText;
  if (property.type == RULES) text = rulesText();
  // An unknown game type leaves the name of the game out, but the invitation is still shown. The
  // sender's name is cut so that a long one doesn't fill the panel.
  if (const auto invitation = property.type == FRIEND_INVITE ? firstInvitation() : nullptr) {
    const RuleSet* rules = findRuleSet(&RuleSet::word, std::string_view(invitation->GameType()));
    text = shorten(invitation->SenderName(), 10, "..") + "\nwants to play " +
           std::string(rules ? rules->label : "");
  }
  const bool tall = property.type == RULES;
  panel_->rect()->sizeDelta = tall ? vec2(520, 400) : vec2(390, 246);
  panel_->child("Heading")->get<Text>()->text = std::string(trim(property.headingText));
  panel_->child("Text")->get<Text>()->text = text;
  // The panel is shared by all types, while number, labels and handlers of the buttons differ, so
  // the old group goes and a new one is made. The same holds for the diamond counter further down.
  if (const auto old = panel_->child("Buttons")) old->destroy();
  Object& buttons = group(panel_, "Buttons", acrossBottom(48, 24, 24));
  const auto add = [&](const char* name, const Answer& answer, bool bright, float from, float to) {
    const auto place = [=](Rect& rect) {
      rect.anchorMin = {from, 0};
      rect.anchorMax = {to, 1};
      // Six units off each side leave a gap of twelve between two buttons that meet at the middle.
      rect.setOffsets({6, 0}, {-6, 0});
    };
    Button& made =
        bright ? playButton(buttons, name, place, answer.label) : button(buttons, name, place, answer.label);
    tap(made, *this, answer.act);
  };
  // Of two buttons exactly one is bright, and each takes half the width. A single one is bright
  // and spans from a quarter to three quarters, so it is as wide as one of a pair.
  if (row.second.act) {
    add("First", row.first, row.brightFirst, 0, 0.5f);
    add("Second", row.second, !row.brightFirst, 0.5f, 1);
  } else {
    add("First", row.first, true, 0.25f, 0.75f);
  }
  if (const auto old = dialog_->child("Diamonds")) old->destroy();
  // The number is read as the dialog opens and doesn't follow later changes. Without a user there
  // is no counter.
  if (row.showsDiamonds && MainApplication::mApp && MainApplication::mApp->m_currentUser)
    counter(dialog_, "Diamonds", at(kTopRight, {90, 27}, {-10, -10}), "diamond",
            std::to_string(MainApplication::mApp->m_currentUser->gems()));
  dialog_->setActive(true);
  isDialogShown = true;
}

std::string DialogManagerUI::rulesText() const {
  const auto level = navigator().singlePlayerCampaignInfoRecievedFromUI;
  // In a campaign level the rules are those of its mode, found by `mode_id`; if no mode matches,
  // only the level number is shown. Elsewhere the general rules of all game types are joined.
  if (currentScreen() == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN && level) {
    std::string text = "Level Number " + std::to_string(level->levelNumber);
    for (const auto& mode :
         MainApplication::mApp->SinglePLayerCampaign.AllModeDescriptionData().modeDescriptionDataList)
      if (mode.mode_id == level->mode_id) text += "\n\n" + mode.mode_description;
    return text;
  }
  return join({kBlackAndWhiteRules, kFreeStyleRules, kQueenRules, kFoulRules}, "\n\n");
}

void DialogManagerUI::close() {
  // The entry must go before the next dialog is looked for, or the one just answered would come up
  // again.
  if (!currentDialogQueue.empty()) currentDialogQueue.pop_front();
  dialog_->setActive(false);
  isDialogShown = false;
  ShowDialogFromInactiveState();
}

DialogManagerUI::dialogType DialogManagerUI::ReturnCurrentDialogType() const {
  return currentDialogQueue.empty() ? NONE : currentDialogQueue.front().type;
}
bool DialogManagerUI::isQueueContainDialogType(dialogType type) const {
  return std::any_of(currentDialogQueue.begin(), currentDialogQueue.end(),
                     [&](const auto& waiting) { return waiting.type == type; });
}

void DialogManagerUI::HideAllDialogs() {
  // Invitations outlive the clearing: they are put aside until `enqueInviteDialogInQueue` raises
  // them again. All other dialogs are lost.
  for (const auto& waiting : currentDialogQueue)
    if (waiting.type == FRIEND_INVITE) parkedInvitations_.push_back(waiting);
  currentDialogQueue.clear();
  dialog_->setActive(false);
  isDialogShown = false;
}
void DialogManagerUI::enqueInviteDialogInQueue() {
  // The list is emptied before the loop, so each entry is raised once, and one that no longer fits
  // is dropped by `showDialog`. Two parked invitations with nothing else queued end up as one
  // dialog, since the second replaces the first.
  for (auto& parked : std::exchange(parkedInvitations_, {})) showDialog(std::move(parked));
}
// Unlike `close` this leaves the entry at the front, so the same dialog returns with the next call
// of `ShowDialogFromInactiveState`.
void DialogManagerUI::HideCurrentDialog() {
  dialog_->setActive(false);
  isDialogShown = false;
}

void DialogManagerUI::remove(dialogType type) {
  // A dialog on screen goes through `close`, which also hides the panel and lets the next one come
  // up. Erasing its entry alone would leave the panel standing.
  if (isDialogShown && isCurrentDialog(type)) close();
  std::erase_if(currentDialogQueue, [&](const auto& waiting) { return waiting.type == type; });
}
void DialogManagerUI::hideInviteDialog() { remove(FRIEND_INVITE); }
void DialogManagerUI::hideConnectionErrorDialog() { remove(CONNECTION_ERROR); }
void DialogManagerUI::disableQuitDialog() { remove(QUIT_DIALOG); }
void DialogManagerUI::closeChatDialog() {
  // Default dialogs share one type, so the heading tells the chat notice from the rest. One that
  // waits further back is left alone.
  if (isCurrentDialog(DEFAULT_DIALOG) && currentDialogQueue.front().headingText == spaced("Chat Block"))
    close();
}

// --- The answers

void DialogManagerUI::OnOkClicked(bool) {
  // Screen, type and invitation are read before `close`, because that takes the entry off the
  // queue and may bring up another dialog, after which the front no longer tells what was
  // answered.
  const auto hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  const bool inLevel = currentScreen() == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN && hud;
  const auto type = ReturnCurrentDialogType();
  const auto invitation = type == FRIEND_INVITE ? firstInvitation() : nullptr;
  close();
  switch (type) {
    case CONNECTION_ERROR:
      // The flag is reset as it is read, so it covers one error only. The main screen follows only
      // if no level was loaded and the app needs the network where it is.
      if (!std::exchange(isLoadedLevel_, false) && MainApplication::mApp &&
          MainApplication::mApp->isNetworkRequired())
        navigator().SwitchMainScreen();
      break;
    case FRIEND_INVITE:
      // Declining is sent to the service, so the one who invited gets an answer.
      if (invitation) MainApp::m_mainApp->answerInvitation(invitation, false);
      break;
    case RULES:
      if (inLevel) hud->ResumeGameOnStartAfterPopPup();
      break;
    case DAILYBONUS:
      analytics().event("Daily_Bonus_Ok");
      break;
    case QUIT_DIALOG:
      if (inLevel) hud->ResumeGame();
      LogAnalyticsEventOnPauseMenu("Exit_and_cancel");
      break;
    case SKIP_LEVEL:
      // Asks only for the level's display, not for the screen, unlike the cases above.
      if (hud) hud->SetPauseOrWinScreenOnSkipReject();
      break;
    case CASH_ERROR:
      navigator().switchScreen(currentScreen() == CASH_TOURNEY_CAMPAIGN_GAME_PLAY ? CASH_TOURNEY_CAMPAIGN
                                                                                  : MAIN_SCREEN);
      break;
    default:
      break;
  }
}

void DialogManagerUI::retryNetwork() {
  // The old dialog has to leave the queue before the check. If the phone is still offline or the
  // login is missing, a fresh one is raised, behind any others that wait.
  close();
  const auto core = MainApp::m_mainApp;
  if (!core || !Platform::get().phone.online() || !core->IsLoggedIn()) showNoNetworkAvaialbeDialog();
}

void DialogManagerUI::buyChips() {
  close();
  navigator().SwitchToStoreV2();
}
void DialogManagerUI::buyDiamonds() {
  close();
  navigator().SwitchToBuyDiamonds();
}
void DialogManagerUI::watchVideo() {
  close();
  Platform::get().ads->show(Ads::Kind::kRewardedVideo, "IAP_Store");
}

void DialogManagerUI::skipLevel() {
  analytics().event("Tutorial_Finished");
  close();
  // Skipping needs the service: without a network the player stays in the level and is told so.
  if (!Platform::get().phone.online()) {
    showDefaultDialog("NO INTERNET", "You Lost Your Internet Connection. No Level Skipping Took PLace");
  } else if (const auto core = MainApp::m_mainApp) {
    core->SkipLevelData();
    navigator().gameDirector->setActive(false);
    navigator().SwitchToLevelSelectionScreen();
  }
}

void DialogManagerUI::acceptInvitation() {
  // Fetched while the dialog is still open, since `close` may move on to the next one.
  const auto invitation = firstInvitation();
  const auto core = MainApp::m_mainApp;
  // Offline the dialog simply stays, so the invitation can still be answered once the network is
  // back.
  if (!Platform::get().phone.online()) return;
  close();
  if (!invitation) return;
  // Exactly the minimum bet isn't enough: with a minimum of 100, a player with 100 chips is turned
  // down and one with 101 may play. The invitation is declined, so that the sender doesn't wait
  // for nothing.
  if (core->chips() <= AppSettings::Instance().MinBetValue) {
    core->answerInvitation(invitation, false);
    return showRunOutOfChips();
  }
  // Game type and opponent are set before the acceptance is sent and the matchmaking screen opens,
  // so that both find them in place.
  GameManager::isFreestyle = invitation->isFreeStyleMode();
  GameManager::gameMode = invitation->GameType();
  OutGameParent& setUp = *OutGameParent::m_OutGameParent;
  setUp.FriendType_ = core->FriendStore.GetFriendByJabberId(invitation->Sender())
                          ? OutGameParent::FriendType::MY_FRIEND
                          : OutGameParent::FriendType::NEARBY;
  setUp.IsChallengeFriend = true;
  setUp.OppName = invitation->SenderName();
  core->answerInvitation(invitation, true);
  if (currentScreen() == REMATCH_SCREEN) navigator().SwitchToOnGameModeScreen();
  // The private table is sought by the node of the sender's address, the part before the @.
  navigator().setMatchMakingForPrivateTable(invitation->Sender().Node());
}

void DialogManagerUI::openUrl() {
  // Copied first, because `close` removes the entry that holds it.
  const std::string url = currentDialogQueue.empty() ? "" : currentDialogQueue.front().URL;
  close();
  if (url.empty())
    analytics().error("ADMIN_MSG", "URL_NULL");
  else if (url.starts_with("https://") || url.starts_with("http://") || url.starts_with("market:"))
    Platform::get().webView->open(url);
}

void DialogManagerUI::share() {
  close();
  if (AppSettings::Instance().FacebookAccountId().empty())
    showDefaultDialog("SIGN IN", "YOU NEED TO SIGN IN FIRST");
}

void DialogManagerUI::changeNumber() {
  close();
  navigator().SwitchNumberverificationScreen();
}
void DialogManagerUI::playAnyway() {
  close();
  MobileErrorPlay(tourneyIdPlay);
}
void DialogManagerUI::viewEventLeaderBoard() {
  close();
  navigator().SwitchEventLeaderBoardScreen();
}
void DialogManagerUI::goLive() {
  analytics().event("Tutorial_Finished");
  close();
}

// --- Leaving a game

Sequence DialogManagerUI::Delay() {
  // Waits four frames between showing the loading sign and leaving, so that the sign can be drawn
  // first. Only the panel is hidden: the entry stays at the front and `isDialogShown` stays set,
  // which keeps waiting dialogs back until `onAcceptClicked` closes this one.
  showLoading();
  dialog_->setActive(false);
  for (int i = 0; i < 4; ++i) co_await frameEnd();
  onAcceptClicked();
}

void DialogManagerUI::onAcceptClicked() {
  // Noted before `close`, since the dialog that comes up next may switch the screen.
  const auto screen = currentScreen();
  if (isCurrentDialog(QUIT_DIALOG)) close();
  LogAnalyticsEventOnPauseMenu("Exit_and_confirm");
  if (screen == GAMEPLAY_SCREEN || screen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY) return onInGameQuitBtnClicked();

  const auto core = MainApp::m_mainApp;
  // An open table is left by its own id and switched off. Without one the player may still hold a
  // seat known to the core, for example before the table has appeared, and that is given up
  // instead.
  if (const auto table = CarromViewController::getInstance()) {
    core->getAppDelegate().leaveTable(table->m_tableId);
    table->setEnabled(false);
  } else if (core && !core->m_tableId.empty()) {
    core->leaveTable(core->m_tableId);
  }
  if (MainApplication::mApp) MainApplication::mApp->isGamePlaying = false;
  if (screen == PRACTICE_MODE) navigator().SwitchMainScreen();
  if (screen == SEARCH_OPPONENT_MODE_SCREEN) navigator().leaveTo(MULTI_PLAYER);
  if (screen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN) navigator().SwitchToLevelSelectionScreen();
  hideLoading();
}

void DialogManagerUI::onInGameQuitBtnClicked() {
  const auto table = CarromViewController::getInstance();
  // In a multiplayer game only the request goes out here. Screen and loading sign are left as they
  // are until the service has answered; other games have nobody to ask and leave at once.
  if (navigator().gameManagerScript->gameTypeEnum == GameManager::MULTIPLAYER && table) {
    MainApp::m_mainApp->getAppDelegate().leaveTable(table->m_tableId);  // the answer leads to the next screen
    return;
  }
  if (MainApplication::mApp) MainApplication::mApp->isGamePlaying = false;
  navigator().leaveTo(currentScreen() == GAMEPLAY_SCREEN ? MULTI_PLAYER : CASH_TOURNEY_CAMPAIGN);
  hideLoading();
}

void DialogManagerUI::LogAnalyticsEventOnPauseMenu(const std::string& nextStep) const {
  const auto director = navigator().gameManagerScript;
  // Without a game manager the mode is reported as empty, so the event is still counted.
  analytics().event("Pause_Menu", {{"Next_step", nextStep},
                                   {"Game_mode", director ? director->GetGameModeStringName() : ""}});
}

}  // namespace carrom
