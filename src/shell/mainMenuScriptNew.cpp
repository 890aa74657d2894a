/*
 * Fills the lobby with the player's data, makes its buttons grow in and turns taps into calls to
 * the navigator. Each enabling subscribes to the service's news, hides the tourney button and runs
 * the animation; news about the game's setup sets that button and runs it again. Whether a button
 * is active decides if it takes part, so it has to be settled before AnimateScreen().
 */
#include "shell/mainMenuScriptNew.h"

#include "app/MainApp.h"
#include "engine/Tween.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "records/NumberFormatter.h"
#include "records/TimeHelper.h"
#include "scene/Faces.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"
#include "shell/OutGameParent.h"
#include "shell/Tap.h"

namespace carrom {
namespace {

ScreenSwitcherScript& navigator() { return *MainApplication::screenSwitcher; }

// With a connection to the service; else a dialog says that there is none.
bool needConnection() {
  // The dialog is shown here, so callers just stop on false.
  if (!connected()) navigator().getDialogManagerScript->showNoNetworkAvaialbeDialog();
  return connected();
}

}  // namespace

void mainMenuScriptNew::onEnable() {
  TimeHelper::getInstance().InitTimers();
  // This class doesn't end its subscriptions when disabled, so the old ones go here; otherwise
  // every event would be handled once more after each enabling.
  news_.end();
  if (const auto shell = MainApplication::mApp) {
    news_ += shell->onUpdateUserInMainApplicationRecieved.listen([this] { updateUserInfo(); });
    news_ += shell->onGamestuffInMainApplicationRecieved.listen([this](const GameStuffData& data) {
      ActivateTourneyButton(data.tourneyActive);
      AnimateScreen();
    });
  }
  // Hidden until the service says that tourneys are on.
  ActivateTourneyButton(false);
  AnimateScreen();
  updateUserInfo();
}

void mainMenuScriptNew::updateUserInfo() {
  const auto shell = MainApplication::mApp;
  const auto user = shell ? shell->m_currentUser : nullptr;
  // Dots stand for what isn't known yet. Without a user all three texts become "..", while a user
  // with no gems gets "0".
  const auto orDots = [](std::string text) { return text.empty() ? ".." : text; };
  PlayerName->text = orDots(user ? user->FriendName() : "");
  PlayerChips->text = orDots(user ? NumberFormatter::FormatLongNumber(user->Money()) : "");
  PlayerDiamonds->text = orDots(user ? std::to_string(user->gems()) : "");
  PlayerPic->texture = myFace();
}

void mainMenuScriptNew::ActivateTourneyButton(bool tourneyActive) { tourneyButton->setActive(tourneyActive); }

void mainMenuScriptNew::SetNotificationCount(int count) {
  NotificationCountText->text = std::to_string(count);
  // The label's parent is the badge. OnMessageButtonClicked() goes by its state, so hiding it also
  // changes what that button does.
  NotificationCountText->object().parent()->setActive(count > 0);
}

void mainMenuScriptNew::scaleIn(const Ref<Object>& button, int place) {
  // Shrunk at once, or the button would stand there at full size until its delay is over.
  button->setLocalScale(0);
  auto& tween = button->getOrAdd<TweenScale>();
  tween.from = vec3(0);
  tween.to = vec3(1);
  tween.duration = 0.25f;
  // Each place starts 0.04 s after the one before: place 5 waits 0.2 s and is full size at 0.45 s.
  tween.delay = 0.04f * static_cast<float>(place);
  tween.restart();
}

// The places run on across the panels, and hidden buttons take none. Without tourneys the three
// ways to play get 0 to 2, the messages button 3 and the bottom row 4 to 7.
void mainMenuScriptNew::AnimateScreen() {
  int place = 0;
  for (const auto& panel : {CenterPanel, LeftPanel, RightPanel, BottomPanel})
    for (Object* button : panel->children())
      if (button->activeSelf()) scaleIn(button, place++);
}

// --- Buttons

void mainMenuScriptNew::OnSinglePLayerClicked() {
  Platform::get().analytics->event("SinglePlayer_Clicked");
  navigator().OpenOnePlayerCampaign();
}
void mainMenuScriptNew::OnMultiPlayerClicked() { navigator().OpenMultiplayerScreen(); }
void mainMenuScriptNew::OnLocalMultiplayerBtnClicked() {
  navigator().SwitchToLocalMultiplayerSelection();
  Platform::get().analytics->event("Initiated_Local_Multiplayer_Game");
}
void mainMenuScriptNew::CashTourneyBtnClick() {
  // Sent before the connection is checked, so attempts without one count too.
  Platform::get().analytics->event("cashTourney_Clicked");
  if (needConnection()) navigator().SwitchToCashTourneyScreen();
}
void mainMenuScriptNew::OnStoreButtonClicked() { navigator().SwitchToStoreV2(); }
void mainMenuScriptNew::OnSettingButtonClicked() { navigator().SwitchSettingScreen(); }
void mainMenuScriptNew::onClickChallangeButton() {
  if (AppSettings::Instance().FacebookAccessToken().empty())
    return;  // only players with a social account have friends
  OutGameParent::m_OutGameParent->FriendType_ = OutGameParent::FriendType::MY_FRIEND;
  navigator().InviteFriendClicked();
}
void mainMenuScriptNew::openProfile() {
  // Achievements and ranks come through here and need the service; a tap on the player's card
  // opens the same screen without asking.
  if (needConnection()) navigator().SwitchPLayerProfile();
}
void mainMenuScriptNew::OnPlayerProfileClicked() { navigator().SwitchPLayerProfile(); }
void mainMenuScriptNew::OnMessageButtonClicked() {
  if (NotificationCountText->object().parent()->activeSelf())
    navigator().SwitchToNotificationScreen();
  else
    navigator().getDialogManagerScript->showDefaultDialog("NO NOTIFICATION", "No Notification To Show");
}
void mainMenuScriptNew::OnShareButtonClicked() { Platform::get().phone.call("share"); }

}  // namespace carrom
