#include "social/InvitationReceived.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "engine/Theme.h"
#include "scene/GameManager.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"
#include "shell/OutGameParent.h"
#include "shell/OutGameUIGoverner.h"
#include "shell/Tap.h"

namespace carrom {
namespace {

constexpr float kShown = 3;  // seconds
constexpr float kSlide = 0.25f;
constexpr float kNoticeHeight = 38, kInvitationHeight = 64;
constexpr std::size_t kLongest = 60;
constexpr const char* kQueenRule = "Cover the queen with your next piece, or she goes back.";
constexpr const char* kFirstTurn = "White begins.";

}  // namespace

void InvitationReceived::onCreate() {
  noticeBar_ = panel(object(), "Notice", at(kTop, {330, kNoticeHeight}, {0, -8}), kNoticeHeight / 2);
  noticeBar_->get<Picture>()->solid = false;
  label(*noticeBar_, "Text", filling(18, 0, 18, 0), "", {kTextType.size, Weight::kStrong});
  noticeBar_->setActive(false);

  invitationBar_ = panel(object(), "Invitation", at(kTop, {460, kInvitationHeight}, {0, -8}));
  label(*invitationBar_, "Text", filling(18, 0, 220, 0), "", kTextType, kLeft);
  tap(button(*invitationBar_, "Reject", at(kRight, {94, kTouch}, {-112, 0}), "REJECT"), *this,
      &InvitationReceived::onReject);
  tap(playButton(*invitationBar_, "Accept", at(kRight, {94, kTouch}, {-12, 0}), "ACCEPT"), *this,
      &InvitationReceived::OnAccept);
  invitationBar_->setActive(false);
}

void InvitationReceived::SubscribeEvent() {
  subscriptions.end();
  subscriptions +=
      MainApp::m_mainApp->getAppDelegate().OnInvitationChanged.listen([this] { executeInvitaionChanged(); });
}

// --- Notices

void InvitationReceived::ShowInGameNotification(const std::string& notifyText, inGameNotificationEnum type) {
  switch (type) {
    case inGameNotificationEnum::TEXT_NOTIFY:
      return post(notifyText);
    case inGameNotificationEnum::QUEEN_NOTIFY:
      return post(GameManager::isFreestyle ? "" : kQueenRule);
    case inGameNotificationEnum::FIRST_TURN_NOTIFY:
      return post(GameManager::isFreestyle ? "" : kFirstTurn);
    case inGameNotificationEnum::OPPONENT_LEFT:
      return showBottomBar("BottomOpponentLeft");
    case inGameNotificationEnum::PLAY_AGAIN:
      if (!OutGameParent::m_OutGameParent->IsRematchRequestSentFromMySide) showBottomBar("BottomPlayAgain");
  }
}

void InvitationReceived::post(std::string text) {
  if (text.empty()) return;
  notices_.push_back(std::move(text));
  if (!showing_) start(showNotices());
}

Sequence InvitationReceived::showNotices() {
  showing_ = true;
  while (!notices_.empty()) {
    noticeBar_->child("Text")->get<Text>()->text = notices_.front();
    notices_.pop_front();
    co_await slide(noticeBar_, true);
    co_await seconds(kShown);
    co_await slide(noticeBar_, false);
  }
  showing_ = false;
}

Sequence InvitationReceived::slide(Ref<Object> bar, bool in) {
  constexpr float kMargin = 8;
  Rect& rect = *bar->rect();
  const float shown = -kMargin - rect.sizeDelta.y * (1 - rect.pivot.y);
  const float hidden = shown + rect.sizeDelta.y + 2 * kMargin;
  bar->setActive(true);
  for (float passed = 0; passed < kSlide; passed += unscaledFrameTime()) {
    const float factor = easeOut(passed / kSlide);
    rect.anchoredPosition.y = lerp(in ? hidden : shown, in ? shown : hidden, factor);
    co_await nextFrame();
  }
  rect.anchoredPosition.y = shown;
  bar->setActive(in);
}

void InvitationReceived::showBottomBar(const std::string& name) {
  const auto governor = OutGameUIGoverner::m_OutGameUIGoverner;
  if (!governor) return;
  const auto screen = governor->ReturnMatchMakingObj();
  for (const char* bar :
       {"BottomRematch", "BottomOpponentLeft", "BottomWaitingForOppResponce", "BottomPlayAgain"})
    if (const auto found = screen->descendant(bar);
        found && (!name.empty() || std::string(bar) == "BottomPlayAgain"))
      found->setActive(bar == name);
}

// --- Invitations

void InvitationReceived::executeInvitaionChanged() {
  const auto core = MainApp::m_mainApp;
  if (core->getGamesList().empty()) return disableInGameInvite();
  if (MainApplication::screenSwitcher->currentScreen != screenItendifier::GAMEPLAY_SCREEN) {
    disableInGameInvite();
    return MainApplication::screenSwitcher->getDialogManagerScript->showFriendInviteDialog();
  }
  if (invitation_ == core->getGamesList().front()) return;
  invitation_ = core->getGamesList().front();
  invitationBar_->child("Text")->get<Text>()->text =
      shorten(invitation_->SenderName(), kLongest, "...") + " wants to play with you ";
  stopSequences("invitation");
  start(slide(invitationBar_, true), "invitation");
}

void InvitationReceived::disableInGameInvite() {
  if (!std::exchange(invitation_, {})) return;
  stopSequences("invitation");
  start(slide(invitationBar_, false), "invitation");
}

void InvitationReceived::answer(bool accept) {
  const auto invitation = invitation_;
  if (!invitation) return;  // it is sliding away
  disableInGameInvite();
  if (accept) {
    GameManager::isFreestyle = invitation->isFreeStyleMode();
    GameManager::gameMode = invitation->GameType();
    OutGameParent::m_OutGameParent->FriendType_ = OutGameParent::FriendType::MY_FRIEND;
  }
  MainApp::m_mainApp->answerInvitation(invitation, accept);
}

}  // namespace carrom
