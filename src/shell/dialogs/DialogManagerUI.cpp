/*
 * Holds the table of dialogs and the queue that shows them one at a time. A request goes through
 * showDialog(), which drops it, queues it or puts it in front; ShowDialogFromInactiveState() then
 * presents the front record if nothing is on screen and nothing makes it wait. The record stays in
 * front while it is seen, so button presses and later changes read it there. Whatever removes a
 * record calls EnableCameras() afterwards to bring up the next. Since the screen can change at any
 * time, fits() is asked on raising, before presenting and in each frame.
 */
#include "shell/dialogs/DialogManagerUI.h"
#include "scene/GameManager.h"

#include <algorithm>
#include <functional>

#include "app/MainApp.h"
#include "base/Log.h"
#include "base/Text.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "engine/drawing/Texture.h"
#include "integrations/AdManager.h"
#include "platform/Platform.h"
#include "records/TourneyErrors.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogSteps.h"
#include "shell/dialogs/DialogView.h"
#include "social/InvitationReceived.h"
#include "social/friends/InviteFriendNewUI.h"
#include "tourney/events/EventScreen.h"
#include "ui/ImageCache.h"

// What dialogs there are, and the queue in which they wait.
namespace carrom {
namespace {

using enum DialogManagerUI::dialogType;
using enum DialogManagerUI::ButtonType;
using enum screenItendifier;
using Kind = DialogManagerUI::dialogType;
using Record = DialogManagerUI::dialogProperty;

// Describes how one kind of dialog looks and what its buttons mean. A second answer left out has
// no label, and so makes a dialog of one button.
struct DialogRow {
  enum Panel { kText, kInvitation, kRules };
  enum Flag {
    kBrightFirst = 1,  // else the last button is the bright one
    kCross = 2,        // no button says no
    kDiamonds = 4,     // shows the player's, and stands in the place of a level's result
  };
  struct Answer {
    const char* label = nullptr;  // none: there is no such button
    DialogManagerUI::ButtonType meaning = OK_BUTTON;
  };

  Kind type;
  Panel panel;
  const char* symbol;
  Answer first, second{};
  int flags = 0;
};

using R = DialogRow;
using D = DialogManagerUI;
constexpr R::Answer kOk{D::okText, OK_BUTTON}, kVideo{"WATCH VIDEO", WATCH_VIDEO},
    kBuyChips{D::buyChipsText, BUY_BUTTON_RUN_OUT_OF_CHIPS};

// A kind without a row is neither shown nor queued.
// clang-format off
constexpr DialogRow kRows[] = {
    {CREDITS_DIALOG,        R::kText,       "info",    kOk},
    {CONNECTION_ERROR,      R::kText,       "offline", kOk},
    {RUN_OUT_OF_CHIPS,      R::kText,       "chip",    kVideo, kBuyChips, R::kCross},
    {WANT_MORE_CHIPS,       R::kText,       "chip",    kVideo, kBuyChips, R::kCross},
    {LEVEL_UP,              R::kText,       "star",    kOk},
    {FRIEND_INVITE,         R::kInvitation, "",        {D::cancelText, FRIENDS_INVITE_BUTTON_CANCEL},
                                                       {D::acceptText, FRIENDS_INVITE_BUTTON_ACCEPT}},
    {RULES,                 R::kRules,      "",        kOk},
    {COMBINED_RULES,        R::kRules,      "",        kOk},
    {DAILYBONUS,            R::kText,       "gift",    kOk},
    {DEFAULT_DIALOG,        R::kText,       "",        kOk},
    {QUIT_DIALOG,           R::kText,       "",        {D::yesText, QUIT_DIALOG_BUTTON_YES},
                                                       {D::noText, QUIT_DIALOG_BUTTON_NO}},
    {NO_NETWORK_DIALOG,     R::kText,       "offline", {D::okText, DEFAULT_DIALOG_BUTTON_OK},
                                                       {"RETRY", DEFAULT_DIALOG_BUTTON_RETRY}},
    {URL_DISPLAY,           R::kText,       "globe",   {"BACK", LIKE_GAME_BUTTON_BACK},
                                                       {"GO", LIKE_GAME_BUTTON_YES}},
    {PRACTICE_MODE_GAME,    R::kText,       "tick",    {D::okText, ON_BOARDING_GO_LIVE_BUTTON}},
    {ACHIEVEMENT_V2,        R::kText,       "trophy",  {"No Thanks", ACHIEVEMENT_LATER},
                                                       {"Share", ACHIEVEMENT_POST_FB}},
    {SKIP_LEVEL,            R::kText,       "next",    {"SKIP", SKIP_LEVEL_ACCEPT},
                                                       {D::noText, SKIP_LEVEL_REJECT}, R::kBrightFirst | R::kDiamonds},
    {FULL_CHANCE,           R::kText,       "trophy",  {D::cancelText, FULL_CHANCE_BUTTON_CANCEL},
                                                       {"VIEW LEADERBOARD", EVENT_LEADERBOARD}},
    {MOBILE_ERROR,          R::kText,       "info",    {"UPDATE", CHANGE_NUMBER},
                                                       {"PLAY ANYWAY", PLAY_ANYWAY}, R::kBrightFirst | R::kCross},
    {MOBILE_ERROR_DEBUG,    R::kText,       "info",    {"OKAY", OK_BUTTON}, {"UPDATE", CHANGE_NUMBER}},
    {BUY_DIAMONDS,          R::kText,       "diamond", {"BUY", BUY_DIAMOND_ACCEPT},
                                                       {"LATER", BUY_DIAMONDS_REJECT}, R::kBrightFirst | R::kDiamonds},
    {VIDEO_TAPJOY_ON_LOOSE, R::kText,       "chip",    kVideo, {"EARN FREE CHIPS", TAPJOY}, R::kBrightFirst | R::kCross},
    {CASH_ERROR,            R::kText,       "info",    kOk},
};
// clang-format on

const DialogRow* rowFor(Kind type) {
  // Null for a kind without a row. showDialog() turns such kinds away, which is what lets
  // rowAsShown() and present() use the result untested.
  const auto* row = std::ranges::find(kRows, type, &DialogRow::type);
  return row == std::end(kRows) ? nullptr : row;
}

// No video is offered where there is none: that button then only closes the dialog.
DialogRow rowAsShown(const Record& record) {
  // A copy, so that the change below holds for this record and not for the table.
  DialogRow row = *rowFor(record.type);
  if (row.first.meaning == WATCH_VIDEO && !record.offersVideo) {
    // Running out of chips normally offers the video, the purchase and a cross. Without a video
    // the first button reads as the OK text and the cross goes, as that button now closes the
    // dialog.
    row.first = kOk;
    row.flags &= ~R::kCross;
  }
  return row;
}

// Turns a record into what the view draws. The buttons carry no record with them: a click goes
// back to the manager, which looks at the front of the queue at that moment.
DialogContent contentOf(const Record& record, DialogManagerUI& dialogs) {
  const DialogRow row = rowAsShown(record);
  DialogContent content{record.headingText, record.descriptionText, row.symbol};
  // A text of "150" becomes a question about 150 diamonds. A text that doesn't read as an integer
  // is taken as a finished sentence.
  if (record.type == SKIP_LEVEL && readInteger(content.text))  // its text is the price
    content.text = "Skip this level for <color=yellow>" + content.text + " diamonds</color>?";
  // A single button is bright. Of two it is the last, as NO when quitting, unless the row says
  // otherwise, as SKIP for a level.
  const bool brightFirst = !row.second.label || (row.flags & R::kBrightFirst);
  content.answers.push_back(
      {row.first.label, [&dialogs] { dialogs.OnDoubleButtonTypePopupButton1Clicked(); }, brightFirst});
  if (row.second.label)
    content.answers.push_back(
        {row.second.label, [&dialogs] { dialogs.OnDoubleButtonTypePopupButton2Clicked(); }, !brightFirst});
  if (row.flags & R::kCross) content.cross = [&dialogs] { dialogs.OnCrossClicked(); };
  // Shows 0 while no user is known. Rows without the flag leave the field unset, and present()
  // goes by that.
  if (const auto shell = MainApplication::mApp; row.flags & R::kDiamonds)
    content.diamonds = shell && shell->m_currentUser ? shell->m_currentUser->gems() : 0;
  return content;
}

// closeChatDialog() finds its dialog by the heading, so both sides have to pass through here to
// compare equal.
std::string spaced(const std::string& heading) { return "  " + heading + "  "; }

bool underAlert() { return navigator().GetAlertScreenState() == AlertScreenState::ALERT; }
bool onLevel() {
  const auto screen = navigator().currentScreen;
  return screen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN || screen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY;
}

// Tells whether the player is in a game that needs no connection. On the tourney campaign screen
// the table of screens isn't asked while the event screen exists; there an active spin panel
// decides.
bool playsAlone() {
  const auto screen = navigator().currentScreen;
  if (const auto tourneys = EventScreen::m_EventScreen; tourneys && screen == CASH_TOURNEY_CAMPAIGN)
    return tourneys->spinPanel && tourneys->spinPanel->active();
  return rowOf(screen).side == ScreenRow::kIn && rowOf(screen).net == ScreenRow::kOffline;
}

// A game alone has nothing to do with the connection, and may stand still until its dialog is answered.
bool outlastsSweep(const Record& record) {
  // These three depend on the connection, so a game alone is no reason to keep them. A quit dialog
  // in an offline game outlasts the sweep, while a connection error there does not, unless its
  // record is marked to stay.
  const bool ofConnection =
      record.type == CONNECTION_ERROR || record.type == NO_NETWORK_DIALOG || record.type == FRIEND_INVITE;
  return record.holdsLevel || record.tellsOfGain || (playsAlone() && !ofConnection);
}

bool takesPlaceOf(const Record& newer, const Record& first) {
  // A newer dialog replaces the front one only if it is of the same kind, so repeated errors don't
  // pile up. News of a gain is never replaced, as the player would miss it.
  if (newer.type != first.type || first.tellsOfGain) return false;
  // Two notices with different texts both get their turn in an offline game; elsewhere the newer
  // one wins. With equal texts the newer one replaces the older everywhere.
  const bool otherNotice = (newer.type == DEFAULT_DIALOG || newer.type == URL_DISPLAY) &&
                           newer.descriptionText != first.descriptionText;
  return !(otherNotice && playsAlone());
}

// Whether a dialog makes sense on this screen, and with what the core knows now.
bool fits(const Record& record) {
  const auto screen = navigator().currentScreen;
  // A record without onlyOn isn't tied to a screen.
  if (record.onlyOn && record.onlyOn != screen) return false;
  switch (record.type) {
    case QUIT_DIALOG:
      return rowOf(screen).side == ScreenRow::kIn || screen == MATCH_MAKING_SCREEN;
    case FRIEND_INVITE:
      // An invitation can be gone before its turn comes. present() uses the oldest one without a
      // test and relies on this answer.
      return oldestInvitation() && screen != GAMEPLAY_SCREEN;
    default:
      return !record.holdsLevel || onLevel();
  }
}

// An invitation that can't be a dialog may still be a bar.
void passOn(const Record& record) {
  // Does nothing for other kinds, so those simply vanish when they no longer fit.
  if (const auto bars = notifier(); bars && record.type == FRIEND_INVITE) bars->executeInvitaionChanged();
}

}  // namespace

// --- Raising

void DialogManagerUI::showConnectionErrorDialog(Words connectionErrorText, bool isLevelLoaded) {
  Record record{connectionErrorText, spaced("Connection Error"), CONNECTION_ERROR};
  record.isLoadedLevel = isLevelLoaded;
  showDialog(std::move(record));
}
void DialogManagerUI::showRunOutOfChips() {
  showDialog({"You have run out of Chips.", " More Chips ", RUN_OUT_OF_CHIPS});
}
void DialogManagerUI::showMoreChipsWanted() {
  showDialog({"You want to buy more chips.", " More Chips ", WANT_MORE_CHIPS});
}
void DialogManagerUI::showFriendInviteDialog() { showDialog({"", spaced("Friend Invite"), FRIEND_INVITE}); }
void DialogManagerUI::showQuitDialog(Words heading, Words description) {
  showDialog({description, spaced(heading), QUIT_DIALOG});
}
void DialogManagerUI::showNoNetworkDialog(Words heading, Words description) {
  showDialog({description, spaced(heading), NO_NETWORK_DIALOG});
}
void DialogManagerUI::showNoNetworkAvaialbeDialog() {
  std::string text = "You need to have a active internet connection for this feature";
  // Tells a device without a network from one that has it but gets no answer from the service, so
  // that the player doesn't search for the fault in the wrong place.
  if (Platform::get().phone.online() && !connected())
    text += "\n\nThis device has a network, but the game's service doesn't answer just now.";
  showNoNetworkDialog("NO INTERNET", text);
}
void DialogManagerUI::showWatchVideoTapjoyOnLooseMultiplayer(Words heading, Words description) {
  showDialog({description, spaced(heading), VIDEO_TAPJOY_ON_LOOSE});
}
void DialogManagerUI::showOnBoardingDialog(Words heading, Words description) {
  showDialog({description, spaced(heading), PRACTICE_MODE_GAME});
}
void DialogManagerUI::showDialogAlreadyLoggedIn() {
  showDefaultDialog("ALREADY LOGGED IN", "You are already logged in ");
}
void DialogManagerUI::showDefaultDialog(Words heading, Words description) {
  showDialog({description, spaced(heading), DEFAULT_DIALOG});
}
// The mark keeps this notice through sweeps and stops a later default dialog from replacing it.
void DialogManagerUI::showGain(Words heading, Words description) {
  showDialog({.descriptionText = description,
              .headingText = spaced(heading),
              .type = DEFAULT_DIALOG,
              .tellsOfGain = true});
}
void DialogManagerUI::ShowSkipLevelDialog(Words heading, Words description) {
  showDialog({description, spaced(heading), SKIP_LEVEL});
}
// The tourney is copied from the manager into the record, so a later change of the member doesn't
// alter a dialog that waits.
void DialogManagerUI::ShowFullChanceDialog(Words heading, Words description) {
  showDialog({.descriptionText = description,
              .headingText = spaced(heading),
              .type = FULL_CHANCE,
              .tourneyId = tourneyId});
}
void DialogManagerUI::ShowMobileErrorDialog(Words heading, Words description, Words tourneyIdData) {
  showDialog({.descriptionText = description,
              .headingText = spaced(heading),
              .type = MOBILE_ERROR,
              .tourneyId = tourneyIdData});
}
void DialogManagerUI::ShowMobileErrorDebugDialog(Words heading, Words description) {
  showDialog({description, spaced(heading), MOBILE_ERROR_DEBUG});
}
void DialogManagerUI::ShowBuyDiamonds(Words heading, Words description) {
  showDialog({description, spaced(heading), BUY_DIAMONDS});
}
void DialogManagerUI::showURLDialog(Words heading, Words description, Words url) {
  // An address set beforehand in urlHttp goes before the argument. It is cleared after this one
  // use, or the next dialog would open it again.
  Record record{description, spaced(heading), URL_DISPLAY, urlHttp.empty() ? url : urlHttp, urlType};
  urlHttp.clear();
  showDialog(std::move(record));
}
// The kind passed in isn't used. Raised on a level, the dialog holds that level: it survives
// HideAllDialogs() and is dropped once the player leaves for another kind of screen.
void DialogManagerUI::showRulesDialog(dialogType) {
  showDialog({.descriptionText = "", .headingText = spaced("Rules"), .type = RULES, .holdsLevel = onLevel()});
}
void DialogManagerUI::showCashTourneyErrorDialog(Words msg) {
  showDialog({msg, spaced(msg == kTokensAreBack ? "Tourney" : "Error"), CASH_ERROR});
}
void DialogManagerUI::OnAchievemenetClicked() {
  showDialog({"Post On Facebook Earn <color=yellow> 2 Diamonds </color> Extra", "", ACHIEVEMENT_V2});
}

// The player can still take the address down.
void DialogManagerUI::showLinkNotOpened(Words url) {
  constexpr std::string_view kMail = "mailto:";
  if (!url.starts_with(kMail))
    return showDefaultDialog("NOT OPENED", "Nothing on this device opens\n" + shorten(url, 120, "…"));
  // The part from the question mark on goes first, then the prefix: "mailto:name?subject=Hi"
  // leaves "name". Without a question mark find() gives npos, and substr() keeps everything.
  const std::string address = url.substr(0, url.find('?')).substr(kMail.size());
  showDefaultDialog("NO MAIL PROGRAM", "Please write to\n" + shorten(address, 120, "…"));
}

// --- The queue

DialogManagerUI::DialogManagerUI() {
  subscriptions += Platform::get().linkNotOpened.listen([this](Words url) { showLinkNotOpened(url); });
  subscriptions += Platform::get().phone.listen("SharedTextCopied", [this](Words text) {
    showDefaultDialog("COPIED", "This is on your clipboard, ready to paste:\n" + shorten(text, 200, "…"));
  });
}

void DialogManagerUI::onCreate() { view_ = DialogView::build(object(), "Dialog"); }

// Only the view and the flag are put down. The queue keeps its records, so they can be shown
// later.
void DialogManagerUI::onDisable() {
  isDialogShown = false;
  disableCurrentDialog();
}

// The screen may change under a dialog.
void DialogManagerUI::onFrame() {
  // Looks only at the dialog on screen. Those that wait are tested when they get to the front.
  if (!isOnScreen() || fits(currentDialogQueue.front())) return;
  passOn(takeFirst());
  EnableCameras();
}

// A true answer also promises a front record, so callers may use front() after it.
bool DialogManagerUI::isOnScreen() const { return view_ && view_->shown() && !currentDialogQueue.empty(); }

bool DialogManagerUI::mustWait(const dialogProperty& property) const {
  // A connection error waits for nothing, not even an alert. An invitation also waits while
  // isDialogEnabled is off.
  if (property.type == CONNECTION_ERROR) return false;
  return holding_ || underAlert() || (property.type == FRIEND_INVITE && !isDialogEnabled);
}

// The one way into the queue. A connection error sweeps the queue and goes in front; a newer
// version of the front dialog takes its place; all else joins the end and waits.
void DialogManagerUI::showDialog(dialogProperty property) {
  if (!rowFor(property.type)) return;
  if (!fits(property)) return passOn(property);
  bDialogIsActive = true;
  const bool isError = property.type == CONNECTION_ERROR;
  if (isError) {
    // Sweeps before the error is put in, or the error could be swept away with the rest. The sweep
    // may bring up a survivor for a moment, which is hidden again below.
    sweepDialogs();
    for (Record& spared : currentDialogQueue)
      if (!spared.tellsOfGain) spared.onlyOn = navigator().currentScreen;
  }
  if (isError || (!currentDialogQueue.empty() && takesPlaceOf(property, currentDialogQueue.front()))) {
    if (!isError) currentDialogQueue.pop_front();
    currentDialogQueue.push_front(std::move(property));
    // With the old dialog still up, ShowDialogFromInactiveState() would return at once and the new
    // front record would not be drawn.
    disableCurrentDialog();
  } else {
    currentDialogQueue.push_back(std::move(property));
  }
  ShowDialogFromInactiveState();
  if (!isError) return;
  if (const auto shell = MainApplication::mApp) shell->hideMsgDialog(true);
  if (navigator().currentScreen == INVITE_SCREEN) navigator().SwitchMainScreen();
}

void DialogManagerUI::ShowDialogFromInactiveState() {
  // Leaves a visible dialog alone, which is how the queue shows one at a time. Otherwise records
  // that no longer fit are dropped from the front until one does, and that one is presented unless
  // it must wait.
  if (isOnScreen()) return;
  while (!currentDialogQueue.empty() && !fits(currentDialogQueue.front())) passOn(takeFirst());
  if (!currentDialogQueue.empty() && !mustWait(currentDialogQueue.front()))
    present(currentDialogQueue.front());
}

// Called when the front may have changed: shows the next dialog if it can and then brings the
// flags in line. The handler covers the whole body, so when presenting throws, the failure is
// logged and the flags stay as they were.
void DialogManagerUI::EnableCameras() try {
  ShowDialogFromInactiveState();
  bDialogIsActive = !currentDialogQueue.empty();
  // Cleared only when nothing is seen, held or alerted, because tapped() refuses buttons with the
  // kNoDialog gate while this is set.
  if (!isOnScreen() && !holding_ && !underAlert()) isDialogShown = false;
} catch (const std::exception& failure) {
  log(std::string(" exception caught at dialog manager ") + failure.what());
}

void DialogManagerUI::present(dialogProperty& property) {
  object().setActive(true);
  if (inviteFriendScreen) inviteFriendScreen->DisableScrolling();
  playDialogSound();
  // Noted in the record before the content is made from it. The buttons read the same note when
  // pressed, so a button drawn as OK still means OK if a video arrives meanwhile.
  property.offersVideo = AdManager::hasVideo();
  const DialogContent content = contentOf(property, *this);
  switch (rowFor(property.type)->panel) {
    case R::kText:
      view_->showText(content);
      break;
    case R::kRules:
      showRulesOfScreen(*view_, content);
      break;
    case R::kInvitation:
      // The record keeps the invitation that is shown, so a picture that comes later is compared
      // with this sender and not with whoever is oldest by then.
      property.invitation = oldestInvitation();
      showChallenger(challengerOf(*property.invitation));
      askForPicture(*property.invitation);
      pictures_ = MainApp::m_mainApp->OnVCardRecievedWithFbIdAndImage.listen(
          [this](Words playerId, const PictureBytes& picture) { UpdateChallengerPic(playerId, picture); });
      break;
  }
  if (content.diamonds) hideLevelResult();
  bDialogIsActive = true;
  DisableCameras();
}

void DialogManagerUI::showChallenger(const Challenger& challenger) {
  // Remembered so that UpdateChallengerPic() can tell whether a new drawing would show anything
  // new.
  challengerLevel_ = challenger.level;
  view_->showInvitation(contentOf(currentDialogQueue.front(), *this), challenger);
}

// With anybody's picture, more may have become known of who invites.
void DialogManagerUI::UpdateChallengerPic(Words playerId, const PictureBytes& picture) {
  if (!isOnScreen() || !isCurrentDialog(FRIEND_INVITE)) return;
  const GameInvitationData& invitation = *currentDialogQueue.front().invitation;
  // Pictures of other players arrive here too. Theirs leads to a new drawing only if the
  // challenger's level has become known or changed since the last one.
  const bool theirs = picture && invitation.Sender->Node() == playerId;
  Challenger challenger = challengerOf(invitation);
  if (theirs) challenger.face = ImageCache::textureOf(picture);
  if (theirs || challenger.level != challengerLevel_) showChallenger(challenger);
}

void DialogManagerUI::OnDoubleButtonTypePopupButton1Clicked() {
  // Goes by the row as shown, not by the table, so that a replaced video button gives the meaning
  // the player read on it.
  if (isOnScreen()) press(rowAsShown(currentDialogQueue.front()).first.meaning);
}
void DialogManagerUI::OnDoubleButtonTypePopupButton2Clicked() {
  if (isOnScreen()) press(rowAsShown(currentDialogQueue.front()).second.meaning);
}

// Takes the front record out and hides the view; the queue must not be empty. The next dialog
// isn't shown from here, so callers go on to do that once they have dealt with the record.
DialogManagerUI::dialogProperty DialogManagerUI::takeFirst() {
  Record first = std::move(currentDialogQueue.front());
  currentDialogQueue.pop_front();
  bDialogIsActive = !currentDialogQueue.empty();
  // Asked before the view is hidden below, since afterwards it would no longer count as shown.
  if (view_ && view_->shown()) isDialogShown = false;
  disableCurrentDialog();
  return first;
}

// --- Asking

bool DialogManagerUI::isCurrentDialog(dialogType type) const {
  return !currentDialogQueue.empty() && currentDialogQueue.front().type == type;
}
DialogManagerUI::dialogType DialogManagerUI::ReturnCurrentDialogType() const {
  return currentDialogQueue.empty() ? NONE : currentDialogQueue.front().type;
}
bool DialogManagerUI::isQueueContainDialogType(dialogType type) const {
  return std::ranges::count(currentDialogQueue, type, &Record::type) > 0;
}
bool DialogManagerUI::isNoNetworkDialogShown() const {
  return isCurrentDialog(CONNECTION_ERROR) &&
         currentDialogQueue.front().descriptionText == MainApp::connectionLostText;
}

// --- Taking away

void DialogManagerUI::disableCurrentDialog() {
  // Hides the view without touching the queue, so a record that is still in front can be presented
  // again.
  if (inviteFriendScreen) inviteFriendScreen->EnableScrolling();
  if (view_) view_->hide();
}

void DialogManagerUI::skipCurrentDialog() {
  if (currentDialogQueue.empty()) return;
  takeFirst();
  EnableCameras();
}

// Spares only what holds a level. sweepDialogs() spares more, such as news of a gain and what a
// game alone waits for.
void DialogManagerUI::HideAllDialogs() {
  hideAllBut([](const Record& record) { return record.holdsLevel; });
}
void DialogManagerUI::sweepDialogs() { hideAllBut(outlastsSweep); }

// Removes all records for which the given test fails. A front dialog that passes stays on screen
// untouched; otherwise the view is hidden first, and the first survivor is brought up at the end.
void DialogManagerUI::hideAllBut(bool (*stays)(const dialogProperty&)) {
  if (const auto bars = notifier()) bars->disablePlayAgain(0);
  if (currentDialogQueue.empty()) return;
  if (!stays(currentDialogQueue.front())) disableCurrentDialog();
  // Copied before they are erased, so that enqueInviteDialogInQueue() can raise the invitations
  // again later.
  for (const Record& record : currentDialogQueue)
    if (record.type == FRIEND_INVITE) tempQueue.push_back(record);
  std::erase_if(currentDialogQueue, std::not_fn(stays));
  showSettingsAgain();
  EnableCameras();
}

void DialogManagerUI::enqueInviteDialogInQueue() {
  // The list is emptied before the loop, so each kept invitation is raised once. It passes fits()
  // again and may end as a bar instead.
  for (Record& kept : std::exchange(tempQueue, {})) showDialog(std::move(kept));
}

// The record stays in front of the queue, and the next call that shows dialogs may bring it back.
// A connection error can't be hidden this way.
void DialogManagerUI::HideCurrentDialog() {
  if (!isOnScreen() || isCurrentDialog(CONNECTION_ERROR)) return;
  disableCurrentDialog();
  isDialogShown = false;
}

void DialogManagerUI::remove(dialogType type) {
  if (!isQueueContainDialogType(type)) return;
  // The front record may be on screen, so it goes through takeFirst(), which also hides the view.
  // Others of the kind are just erased, and a visible dialog of another kind stays up.
  if (isCurrentDialog(type)) takeFirst();
  std::erase_if(currentDialogQueue, [type](const Record& record) { return record.type == type; });
  EnableCameras();
}

void DialogManagerUI::hideInviteDialog() {
  remove(FRIEND_INVITE);
  if (const auto bars = notifier()) bars->disableInGameInvite();
}

void DialogManagerUI::hideConnectionErrorDialog() {
  // An error that isn't in front is left in the queue.
  if (!isCurrentDialog(CONNECTION_ERROR)) return;
  if (onBoardinScriptNewScript) onBoardinScriptNewScript->isAnalyticsSent = false;
  skipCurrentDialog();
}

void DialogManagerUI::disableQuitDialog() {
  // A quit dialog in front is closed through its OK path first; remove() then clears those that
  // still wait behind.
  if (isCurrentDialog(QUIT_DIALOG)) OnOkClicked(false);
  remove(QUIT_DIALOG);
}

void DialogManagerUI::closeChatDialog() {
  if (isCurrentDialog(DEFAULT_DIALOG) && currentDialogQueue.front().headingText == spaced(chatDialogHeading))
    dismiss(false);
}

void DialogManagerUI::OnSecondPlayerQuitCloseDialogs() {
  if (isCurrentDialog(QUIT_DIALOG) || isCurrentDialog(RULES)) dismiss(false);
}

void DialogManagerUI::hideAllUIScreen() { hideAll(screenParent); }

void DialogManagerUI::activateInGameRules() {
  if (currentDialogQueue.empty()) showRulesDialog();
  // A new rules dialog may have to wait, and then there is nothing to draw on. Otherwise the front
  // record supplies the buttons, while heading and page follow the kind of game.
  if (!isOnScreen()) return;
  DialogContent content = contentOf(currentDialogQueue.front(), *this);
  content.heading = GameManager::isFreestyle ? "Freestyle" : "Black & White";
  view_->showRules(content, GameManager::isFreestyle ? RulesPage::kFreestyle : RulesPage::kBlackAndWhite);
}

void DialogManagerUI::activateDescriptionText(Words text) {
  if (currentDialogQueue.empty()) return showDefaultDialog("", text);
  // Changed in the record even while it is hidden, so the new text appears when it is presented.
  currentDialogQueue.front().descriptionText = text;
  if (isOnScreen()) view_->showText(contentOf(currentDialogQueue.front(), *this));
}

}  // namespace carrom
