/*
 * Queues notices by kind and feeds them one at a time to the sliding bars. An event puts a record
 * into the queue of its kind and a marker into dropDownQueue; onFrame takes the first marker that
 * may be shown, and showNextNotification fetches the record. showTimed closes the gate
 * bProceedForNextNotification, and the bar's gone event opens it again through
 * resetForNextNotification. Invitations use a bar of their own without a timer and leave the gate
 * open. Tourney scores bypass the markers and run in their own sequence, showScores.
 */
#include "social/InvitationReceived.h"

#include <algorithm>
#include <map>

#include "app/MainApp.h"
#include "base/Log.h"
#include "base/Text.h"
#include "board/handScript.h"
#include "match/CarromViewController.h"
#include "platform/Platform.h"
#include "scene/Faces.h"
#include "scene/GameManager.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/RowPanel.h"
#include "scene/versus/MatchMakingScriptNew.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/dialogs/DialogSteps.h"
#include "shell/navigation/OutGameParent.h"
#include "shell/navigation/OutGameUIGoverner.h"
#include "social/InvitationReceivedLayout.h"
#include "ui/ImageCache.h"

namespace carrom {
namespace {

using enum InvitationReceived::popUpType;
using enum inGameNotificationEnum;

constexpr float kShown = 3, kBetweenScores = 1;  // seconds

bool inTourney() { return navigator().currentScreen == screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY; }

bool isMyTurnInAMatch() {
  const auto director = navigator().gameManagerScript;
  return MainApplication::mApp->isGamePlaying && director && director->getStrikerBehaviorScriptRef() &&
         director->getHandScriptRef() && director->getHandScriptRef()->isCurrentPlayer;
}

template <class Record>
Record take(std::deque<Record>& queue) {
  // The queue must not be empty. The record is moved out before the pop destroys its place.
  Record first = std::move(queue.front());
  queue.pop_front();
  return first;
}

}  // namespace

std::string abridged(const std::string& text, std::size_t longest) {
  // With a longest of 60, a text of 59 characters comes back as it is, and one of 60 or more ends
  // in dots.
  if (text.empty()) return " ";
  return shorten(text, longest - 1) == text ? text : shorten(text, longest) + "...";
}

std::string InvitationReceived::TextFormatter(const std::string& text) { return abridged(text, 60); }

void InvitationReceived::onCreate() {
  // The bars have to exist before their gone events can be listened to.
  buildNotifier(*this);
  on(FriendInviteNotify->gone, *this, &InvitationReceived::onInviteAnimFinished);
  on(AchievementUnlcokedGameObj->gone, *this, &InvitationReceived::onAchievementAnimFinished);
  on(FriendOnline_->gone, *this, &InvitationReceived::OnFriendOnlineAnimFinished);
  on(TextNotify->gone, *this, &InvitationReceived::onInGameNotificatinAnimFinished);
  subscriptions += TourneyNotify->gone.listen([this] { barGone(TourneyNotify); });
}

void InvitationReceived::SubscribeEvent() {
  MainApp& core = *MainApp::m_mainApp;
  // Ends earlier subscriptions first, so that a second call does not make each event arrive twice.
  // The core must exist by now.
  core_.end();
  core_ += core.getAppDelegate().OnInvitationChanged.listen([this] { OnInvitationChanged(); });
  core_ += core.OnOnRechargeOrNot.listen([this](const auto& info) { OnExecuteTopLevelYesNoDialog(info); });
  core_ += core.OnAchievementUnlocked.listen([this](const auto& data) { OnAchievementUnlocked(data); });
  core_ += core.OnNewFriendOnline.listen([this](const auto& player) { OnNewFriendOnline(player); });
  core_ += core.OnVCardRecievedWithFbIdAndImage.listen([this](const auto&, const auto&) { showInviter(); });
  core_ += core.OnLoggedOutHit.listen([this] { forgetAll(); });
}

// --- One bar after another

void InvitationReceived::onFrame() {
  const auto core = MainApp::m_mainApp;
  if (!core || !(core->IsLoggedIn() || core->bIsLocalServer)) return;
  const bool isBehind = CarromViewController::isBehind();
  // A held achievement does not block what is behind it: with an achievement and then a friend in
  // the queue, the friend is shown first while the board is behind.
  const auto next = std::ranges::find_if(
      dropDownQueue, [isBehind](popUpType kind) { return kind != ACHIEVEMENT_UNLOCKED || !isBehind; });
  if (next == dropDownQueue.end()) {
    // With nothing to show the gate opens even under a visible bar, so a later arrival replaces
    // that bar without waiting for its end.
    bProceedForNextNotification = true;  // the last bar holds nothing back
  } else if (bProceedForNextNotification) {
    const popUpType kind = *next;
    // The marker goes before anything is shown: the calls below may change this queue, and a
    // notice that throws is not tried again on the next frame.
    dropDownQueue.erase(next);
    try {
      showNextNotification(kind);
    } catch (const std::exception& failure) {
      log(std::string("exception in pop up ") + failure.what());
    }
  }
}

void InvitationReceived::showNextNotification(popUpType kind) {
  switch (kind) {
    case ACHIEVEMENT_UNLOCKED:
      return showAchievement(take(achievementQueue));
    case INVITAION_RECEIVED:
      return showInvitation(take(inviationQueue));
    case FRIEND_ONLINE:  // who aims is left alone: the friend waits for the next one to come or go
      // The marker is used up here but the record stays in onlineQueue; OnNewFriendOnline makes up
      // for the missing marker later.
      if (isMyTurnInAMatch()) return;
      waitingFriends_.erase(onlineQueue.front()->FriendId());
      return showPresence(*take(onlineQueue));
    case CASH_TOURNEY_NOTIFICATION:
      return showTimed(*TourneyNotify, take(cashTourneyNotify));
    case INGAME_NOTIFICATION:
      const auto [text, type] = take(inGameNotificationQueue);
      if (type == TEXT_NOTIFY) return showNotice(text);
      // For the queen and the first turn the text comes from the layout, not from the caller. In
      // freestyle it is empty, which makes showNotice skip the bar.
      return showNotice(GameManager::isFreestyle ? "" : type == QUEEN_NOTIFY ? queenPotText : FirstTurnText);
  }
}

void InvitationReceived::resetForNextNotification() {
  // Here a clearing that was asked for with false is carried out, before the next notice can be
  // chosen.
  if (isClearInGameNotificationReceived) clearAllInGameNotification(true);
  bProceedForNextNotification = true;
}

void InvitationReceived::barGone(const Ref<NoticeBar>& bar) {
  // Another bar may end while a timed one is up, such as a score from showScores; that must not
  // open the gate.
  if (bar == timed_) resetForNextNotification();
}

// A bar at the other edge keeps its three seconds.
void InvitationReceived::onInviteAnimFinished() {
  // An invitation that leaves while a timed bar is still shown changes nothing; that bar opens the
  // gate when it has gone itself.
  if (!timed_ || !timed_->shown()) resetForNextNotification();
}

void InvitationReceived::onInGameNotificatinAnimFinished() {
  TextNotify->label->text.clear();
  barGone(TextNotify);
}

void InvitationReceived::showTimed(NoticeBar& bar, const std::string& text) {
  // The old timer has to stop first, or it would slide out the new bar too early, above all when
  // the same bar is used again.
  timer_.stop();
  // A picture still loading for an earlier achievement is no longer wanted on the bar.
  awaitedPicture_.clear();
  if (timed_) timed_->hide();
  timed_ = bar;
  if (TourneyNotify == timed_)
    showScore(text);
  else  // an invitation keeps its place
    bar.slideIn(text, FriendInviteNotify->shown() ? NoticeBar::Edge::kLower : NoticeBar::Edge::kUpper);
  timer_ = start(slideOutLater(bar));
  // From here on onFrame waits, until this bar has gone or no marker is left that may be shown.
  bProceedForNextNotification = false;
}

// Ends when the bar starts to slide out, not when it has gone. The Ref is held by value because
// the sequence outlives the call that started it.
Sequence InvitationReceived::slideOutLater(Ref<NoticeBar> bar) {
  co_await realSeconds(kShown);
  bar->slideOut();
}

// What was meant for the player who has left. A match on this device goes on.
void InvitationReceived::forgetAll() {
  disableInGameInvite();
  achievementQueue.clear();
  onlineQueue.clear();
  waitingFriends_.clear();
  cashTourneyNotify.clear();
  clearAllPopUp();
  // The markers of match notices stay in step with their records: both are kept in a match on this
  // device, and otherwise both go in the next line.
  std::erase_if(dropDownQueue, [](popUpType kind) { return kind != INGAME_NOTIFICATION; });
  if (!MainApp::m_mainApp->bIsLocalServer) clearAllInGameNotification(true);
}

// --- Notices of a match

void InvitationReceived::ShowInGameNotification(const std::string& notifyText, inGameNotificationEnum type) {
  switch (type) {
    case QUEEN_NOTIFY:
    case TEXT_NOTIFY:
    case FIRST_TURN_NOTIFY:
      // The record and its marker are added together; showNextNotification counts on finding a
      // record for each marker.
      inGameNotificationQueue.push_back({notifyText, type});
      return dropDownQueue.push_back(INGAME_NOTIFICATION);
    case OPPONENT_LEFT:
      return showBottomBar("BottomOpponentLeft");
    case PLAY_AGAIN:
      if (!OutGameParent::m_OutGameParent->IsRematchRequestSentFromMySide) ShowPLayAgain();
      return;
    case BUY_CHIPS_WAITING:
      return;
  }
}

void InvitationReceived::showNotice(const std::string& text) {
  if (text.empty())
    resetForNextNotification();
  else
    showTimed(*TextNotify, text);
}

void InvitationReceived::clearAllInGameNotification(bool isCalledFromInside) {
  // With false this just leaves a note for resetForNextNotification; with true it also takes back
  // such a note, so that the clearing happens once.
  isClearInGameNotificationReceived = !isCalledFromInside;
  if (!isCalledFromInside) return;
  std::erase(dropDownQueue, INGAME_NOTIFICATION);
  inGameNotificationQueue.clear();
}

void InvitationReceived::ImediateDisablePlayAgain() {
  // The gate is touched only if the notification was really showing, so a needless call cannot cut
  // a timed bar's turn short.
  if (!PLayAgainNotification_ || !PLayAgainNotification_->activeSelf()) return;
  PLayAgainNotification_->setActive(false);
  resetForNextNotification();
}

void InvitationReceived::showBottomBar(const std::string& name) {
  if (const auto governor = OutGameUIGoverner::m_OutGameUIGoverner)
    governor->ReturnMatchMakingObj()->get<MatchMakingScriptNew>()->showBottom(name);
}

// --- Invitations

void InvitationReceived::executeInvitaionChanged() {
  const auto oldest = oldestInvitation();
  if (oldest && navigator().currentScreen == screenItendifier::GAMEPLAY_SCREEN) {
    // Each change during a match queues the oldest invitation again, even if it is already being
    // asked about; showInvitation sorts out the repeats.
    inviationQueue.push_back(oldest);
    dropDownQueue.push_back(INVITAION_RECEIVED);
    return;
  }
  // Reached when nobody waits any more or when no match is on the screen. In both cases the bar
  // and its queue have to go.
  disableInGameInvite();
  if (oldest) navigator().getDialogManagerScript->showFriendInviteDialog();
}

void InvitationReceived::showInvitation(const Handle<GameInvitationData>& invitation) {
  // Time may have passed since the invitation was queued, so it is looked up again among those
  // pending. A withdrawn one is skipped, as is the one already on the bar.
  const auto& pending = MainApp::m_mainApp->getGamesList();
  if (inTourney() || invitation == invitation_ || std::ranges::find(pending, invitation) == pending.end())
    return resetForNextNotification();
  if (timed_ && timed_->shown()) {
    // hide() does not raise gone, so the timed bar leaves without a second reset of the gate.
    timer_.stop();
    timed_->hide();
  }
  invitation_ = invitation;
  // Shows the face that is at hand now. When a requested picture arrives, the core's event calls
  // showInviter again.
  showInviter();
  askForPicture(*invitation);
  FriendInviteNotify->slideIn(TextFormatter(invitation->SenderName()) + " wants to play with you ",
                              NoticeBar::Edge::kUpper);
}

void InvitationReceived::showInviter() {
  if (invitation_) FriendInviteNotify->setPicture(inviterFace(*invitation_));
}

void InvitationReceived::disableInGameInvite() {
  std::erase(dropDownQueue, INVITAION_RECEIVED);
  inviationQueue.clear();
  // invitation_ is emptied before the bar starts to leave, so a tap during the slide reaches
  // answer() with null and does nothing.
  if (std::exchange(invitation_, {})) FriendInviteNotify->slideOut();
}

// After a no, the next one who waits is asked about.
void InvitationReceived::answer(Handle<GameInvitationData> invitation, bool accept) {
  if (!invitation) return;
  // This empties invitation_, which OnAccept and onReject pass in. The parameter is a copy for
  // that reason; a reference would be null by the time of the reply.
  disableInGameInvite();
  replyTo(invitation, accept);
  if (accept)
    OutGameParent::m_OutGameParent->FriendType_ = OutGameParent::FriendType::MY_FRIEND;
  else
    executeInvitaionChanged();
}

// --- Friends and achievements

void InvitationReceived::OnAchievementUnlocked(const AchievementData& achievement) {
  Platform::get().analytics->event("Achievement_unlocked:", {{"Achievement_name", achievement.name}});
  achievementQueue.push_back(achievement);
  dropDownQueue.push_back(ACHIEVEMENT_UNLOCKED);
}

void InvitationReceived::showAchievement(const AchievementData& achievement) {
  if (inTourney()) return resetForNextNotification();
  const auto kept = ImageCache::kept(ImageSource::named(achievement.name, "")).texture;
  AchievementUnlcokedGameObj->setPicture(kept);
  showTimed(*AchievementUnlcokedGameObj, TextFormatter(achievement.name));
  // Must follow showTimed, which clears awaitedPicture_; the other way round the loaded picture
  // would be ignored.
  if (!kept) downloadPic(achievement.achievementImageUrl);
}

void InvitationReceived::downloadPic(const std::string& url) {
  awaitedPicture_ = url;
  ImageCache::load(ImageSource::at(url), *this, [this, url](const CachedImage& image) {
    // The image may arrive after another bar has taken over. It is used only if its address is
    // still the awaited one.
    if (image && awaitedPicture_ == url) AchievementUnlcokedGameObj->setPicture(image.texture);
  });
}

void InvitationReceived::OnNewFriendOnline(const Handle<Friend>& player) {
  constexpr int kMostWaiting = 3;
  // The set keeps a friend from being queued twice. The status is read from the queued record when
  // its bar is shown, not here.
  if (waitingFriends_.insert(player->FriendId()).second) onlineQueue.push_back(player);
  // With A, B and C waiting, D pushes A out. A's id leaves the set as well, so that A can be
  // queued again.
  if (std::ssize(onlineQueue) > kMostWaiting) waitingFriends_.erase(take(onlineQueue)->FriendId());
  // A bar that my turn kept away comes with the next change.
  if (std::ranges::count(dropDownQueue, FRIEND_ONLINE) < std::ssize(onlineQueue))
    dropDownQueue.push_back(FRIEND_ONLINE);
}

void InvitationReceived::showPresence(const Friend& player) {
  // Someone who is no longer in the store is passed over. The face comes from the store's entry,
  // the name and status from the queued record.
  const auto known = MainApp::m_mainApp->FriendStore.GetFriend(player.FriendId());
  if (inTourney() || !known) return resetForNextNotification();
  FriendOnline_->setPicture(faceOf(*known));
  const std::string& status = player.getStatus();
  showTimed(*FriendOnline_,
            TextFormatter(player.FriendName()) + " is " + (status.empty() ? "offline" : status));
}

// --- Scores of a tourney

void InvitationReceived::ShowPopup(const std::string& text, const std::string&) {
  CashTourneyPopUp.push_back(text);
  // A running sequence finds the new text by itself; a second one would fight over the same bar.
  if (!scores_.running()) scores_ = start(showScores());
}

void InvitationReceived::dropScores() {
  clearAllPopUp();
  // Without a running sequence the score bar, if shown, belongs to showTimed and is left alone.
  if (!scores_.running()) return;
  // Stopped before the bar is hidden, so that the loop cannot bring up another score.
  scores_.stop();
  TourneyNotify->hide();
}

Sequence InvitationReceived::showScores() {
  while (!CashTourneyPopUp.empty()) {
    showScore(take(CashTourneyPopUp));
    co_await slideOutLater(TourneyNotify);
    // The slide out happens within this second, so a score follows the last after 3 + 1 = 4
    // seconds.
    co_await realSeconds(kBetweenScores);
  }
}

// The whole text must match, points included; any other text gives null and is shown without a
// picture.
Handle<Texture> scorePicture(const std::string& text) {
  static const std::map<std::string, std::string> pictures = {{"REBOUND (+10)", "Rebound"},
                                                              {"6 POTSTREAK (+100)", "6-streak"},
                                                              {"3 POTSTREAK (+50)", "3-streak"},
                                                              {"QUEEN COVER (+50)", "combo"},
                                                              {"COMBO CASE (+10)", "combo"}};
  const auto found = pictures.find(text);
  return found == pictures.end() ? nullptr : Texture::named(found->second);
}

void InvitationReceived::showScore(const std::string& text) {
  const auto picture = scorePicture(text);
  // Set anew for each score, since an unknown text or a narrow column may have switched the
  // picture off the last time.
  TourneyNotify->picture->object().setActive(static_cast<bool>(picture));
  if (picture) TourneyNotify->setPicture(picture);
  const auto hud = InGameUIGoverner::m_InGameUIGoverner;
  const auto panel = hud ? hud->ReturnBaseImageForDisplayGameObj() : Ref<Object>();
  // slideIn reads the column to find its place, so it is set first. Without a HUD it is null and
  // the bar takes its default place at the right.
  TourneyNotify->column = panel ? panel->get<RowPanel>()->card : Ref<Object>();
  TourneyNotify->slideIn(TextFormatter(text), NoticeBar::Edge::kSide);
}

void InvitationReceived::cashTourneyNotification(const std::string& text, const std::string&) {
  cashTourneyNotify.push_back(text);
  dropDownQueue.push_back(CASH_TOURNEY_NOTIFICATION);
}

Sequence InvitationReceived::notifyAnimFinished() { co_await seconds(3.8f); }

Sequence InvitationReceived::disableOpponentLeft() {
  co_await seconds(kShown);
  co_await notifyAnimFinished();
}

void showNotice(const std::string& text, inGameNotificationEnum kind) {
  const auto& shell = MainApplication::mApp;
  if (shell && shell->popUpScript) shell->popUpScript->ShowInGameNotification(text, kind);
}

}  // namespace carrom
