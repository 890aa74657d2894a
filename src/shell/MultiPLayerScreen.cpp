/*
 * Runs the multiplayer lobby and its variant for two people on one device. A tap on one of the
 * rules goes to play, which notes them in OutGameParent and then either opens the local game or
 * clears the opponent, sets the bet and starts the search. The player's panel is filled from the
 * shell's record whenever that record or the money changes.
 */
#include "shell/MultiPLayerScreen.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "engine/Theme.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/NumberFormatter.h"
#include "scene/Faces.h"
#include "shell/MainApplication.h"
#include "shell/OutGameParent.h"

namespace carrom {
namespace {

ScreenSwitcherScript& navigator() { return *MainApplication::screenSwitcher; }

// The next match is against nobody in particular.
void setUpForAnyone() {
  // OutGameParent outlives this screen, so an opponent from an earlier challenge or a nearby game
  // would otherwise carry over.
  OutGameParent& setUp = *OutGameParent::m_OutGameParent;
  setUp.OppLevel = setUp.OppName = "";
  setUp.IsChallengeFriend = false;
  setUp.FriendType_ = OutGameParent::FriendType::NOT_FRIEND;
}

}  // namespace

void MultiPLayerScreen::onEnable() {
  if (const auto shell = MainApplication::mApp)
    news_ += shell->onUpdateUserInMainApplicationRecieved.listen([this] { updateUserInfo(); });
  if (const auto core = MainApp::m_mainApp)
    news_ += core->getAppDelegate().OnUpdateMoneyReceived.listen([this] { updateUserInfo(); });
  // Catches up with what changed while the screen was disabled and had no subscriptions.
  updateUserInfo();
  for (std::size_t i = 0; i < parts.size(); ++i) {
    auto& entrance = parts[i]->getOrAdd<Entrance>();
    // With animation the parts take 0.2, 0.3 and 0.4 seconds, so they arrive in turn; a duration
    // of 0 is for none.
    entrance.duration = AnimateScreen_ ? 0.2f + 0.1f * static_cast<float>(i) : 0;
  }
}

void MultiPLayerScreen::updateUserInfo() {
  const auto shell = MainApplication::mApp;
  const auto user = shell ? shell->m_currentUser : nullptr;
  // The local variant has no player panel, so its PlayerName is unset.
  if (!user || !PlayerName) return;
  PlayerName->text = user->FriendName().empty() ? ".." : user->FriendName();
  PlayerLevel->text = "Lv. " + std::to_string(user->Level());
  PlayerChips->text = NumberFormatter::FormatLongNumber(user->Money());
  PlayerPic->texture = myFace();
}

void MultiPLayerScreen::play(MultiPlayerScreenState rules) {
  OutGameParent& setUp = *OutGameParent::m_OutGameParent;
  // Set before the branch, because the local game needs the rules too.
  setUp.MultiplayerState = rules;
  if (IsForLocalMultiplayer) return navigator().SwitchToLocalMultiplayer();
  // The event is sent for the first online game only, and the stored 1 keeps it from coming again
  // after a restart.
  if (AppSettings::GetValueOrDefault<int>(AppData::PLAY_WITH_WORLD_CLICKED_FIRST_TIME, 0) == 0) {
    Platform::get().analytics->event("Play_With_World_First_Click ");
    AppSettings::AddOrUpdateValue<int>(AppData::PLAY_WITH_WORLD_CLICKED_FIRST_TIME, 1);
  }
  setUpForAnyone();
  if (const auto core = MainApp::m_mainApp)
    setUp.BetAmount = toLong(core->getAppDelegate().ReturnDefaultBet());
  switch (rules) {
    case MultiPlayerScreenState::FREESTYLE:
      return navigator().PlayFreeStyle(0);
    case MultiPlayerScreenState::BLACK_AND_WHITE:
      return navigator().PlayBlackAndWhite(0);
    case MultiPlayerScreenState::POT_THE_QUEEN:
      return navigator().PlayPotQueenStyle(0);
  }
}

void MultiPLayerScreen::OnPlayWithFriendsClicked() { navigator().InviteFriendClicked(); }
void MultiPLayerScreen::OnNearbyClicked() {
  OutGameParent::m_OutGameParent->FriendType_ = OutGameParent::FriendType::NEARBY;
  navigator().SwitchToNearbyScreen();
}
void MultiPLayerScreen::GoToBetScreen() {
  setUpForAnyone();
  navigator().SwitchToBetScreen();
  Platform::get().analytics->event("Multiplayer_Betting_Button");
}
void MultiPLayerScreen::OnStoreButtonClicked() { navigator().SwitchToStoreV2(); }
void MultiPLayerScreen::OnLeaderBoardButtonClicked() { navigator().SwitchPLayerProfile(); }

}  // namespace carrom
