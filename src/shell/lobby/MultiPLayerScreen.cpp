/*
 * Runs the multiplayer lobby and starts matches from it. On enabling, it puts the parts in place,
 * plays the entrance if asked to, fills in money and user, and listens for news of both until it
 * is disabled. The buttons write the chosen rules, bet and kind of opponent into the one
 * OutGameParent and then hand over to the navigator. That set-up outlives the screen, so what an
 * earlier choice left there has to be overwritten before a match starts.
 */
#include "shell/lobby/MultiPLayerScreen.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/NumberFormatter.h"
#include "shell/MainApplication.h"
#include "shell/lobby/mainMenuScriptNew.h"
#include "shell/navigation/OutGameParent.h"
#include "shell/navigation/Tap.h"
#include "shell/profile/ProfileScreenUI.h"

namespace carrom {
namespace {

using Slide = MultiPLayerScreen::Slide;

OutGameParent& setUp() { return *OutGameParent::m_OutGameParent; }

// The part is moved to its starting mark before it is switched on, so it isn't seen at its old
// place first. The marks have to share the part's parent, since local positions are copied.
void slideIn(const Slide& slide) {
  slide.part->setLocalPosition(slide.from->localPosition());
  slide.part->setActive(true);
  tweenTo<TweenPosition>(*slide.part, slide.to->localPosition(), 0.2f);
}

void putInPlace(const Slide& slide) {
  // A tween that still ran would carry the part on from the place given to it below.
  stopTweens(*slide.part);
  slide.part->setLocalPosition(slide.to->localPosition());
  slide.part->setActive(true);
}

void growIn(const Ref<Object>& button, float seconds, float delay) {
  if (!button) return;
  button->setLocalScale(0);
  // The delay is set before tweenTo starts the growing; until it has passed the button stays at
  // scale 0.
  button->getOrAdd<TweenScale>().delay = delay;
  tweenTo<TweenScale>(*button, vec3(1), seconds, overshoot);
}

}  // namespace

std::int64_t defaultBet() {
  return MainApp::m_mainApp ? toLong(MainApp::m_mainApp->getAppDelegate().ReturnDefaultBet()) : 0;
}

// Clears what an invitation or a nearby match may have left, so that a stranger isn't shown with a
// friend's name, level or picture. The rules and the bet are not touched.
void setUpForAnyone() {
  setUp().OppLevel = setUp().OppName = "";
  setUp().IsChallengeFriend = false;
  setUp().FriendType_ = OutGameParent::FriendType::NOT_FRIEND;
  if (const auto core = MainApp::m_mainApp) core->opponentPicTex2D = nullptr;  // as of somebody who invited
}

void MultiPLayerScreen::onEnable() {
  // An entrance that was cut short leaves the flag false and the cover on. Both are put right
  // here, before comeIn may set them again.
  setComplete(true);
  for (const Slide& slide : {TopHeader, BottomFooter, LeftGameObj, CenterGameObj, RightGameObj})
    putInPlace(slide);  // it may have been left while they came
  // The flag isn't cleared here, so the entrance plays at each showing until SetAnimateScreen_
  // says otherwise.
  if (AnimateScreen_) start(comeIn());
  if (const auto director = navigator().gameManagerScript) director->object().setActive(false);
  updateMoney();
  updateUserInfo();
  if (const auto shell = MainApplication::mApp)
    news_ += shell->onUpdateUserInMainApplicationRecieved.listen(
        [this] { HandleUpdateUserInMainApplicationRecieved(); });
  if (const auto core = MainApp::m_mainApp)
    news_ += core->getAppDelegate().OnUpdateMoneyReceived.listen([this] { updateMoney(); });
}

// The flag and the cover change together: one stops the handlers, the other the touches.
void MultiPLayerScreen::setComplete(bool complete) {
  IsAnimationComplete = complete;
  cover->setActive(!complete);
}

// Header and footer start at once, the cards at 0.2, 0.5 and 0.8 seconds, and the buttons work
// from about 1.1 seconds on. Each card takes 0.2, so it stands for 0.1 before the next one sets
// off.
Sequence MultiPLayerScreen::comeIn() {
  navigator().Set_EnableAndroidBackButton(true);
  setComplete(false);
  // onEnable has just put the cards in their final places, so they are hidden until their turns.
  for (const Slide& slide : {LeftGameObj, CenterGameObj, RightGameObj}) slide.part->setActive(false);
  growIn(backButton, 0.3f, 0.05f);
  growIn(LeaderBoardButton, 0.4f, 0.03f);
  growIn(ShopButton, 0.4f, 0.03f);
  slideIn(TopHeader);
  slideIn(BottomFooter);
  co_await seconds(0.2f);
  for (const Slide* card : {&LeftGameObj, &CenterGameObj, &RightGameObj}) {
    slideIn(*card);
    co_await seconds(0.3f);
  }
  setComplete(true);
  navigator().Set_EnableAndroidBackButton(true);
}

void MultiPLayerScreen::updateMoney() {
  const auto core = MainApp::m_mainApp;
  if (PlayerChips && core) showChips(*PlayerChips, core->chips());
  for (const auto& bet : defaultBets) {
    bet->text = NumberFormatter::FormatLongNumber(defaultBet());
    // An unknown bet is 0; its counter is then hidden through the text's parent instead of showing
    // a nought.
    bet->object().parent()->setActive(defaultBet() > 0);
  }
}

// --- Buttons

bool MultiPLayerScreen::pressed() const { return tapped() && IsAnimationComplete; }

void MultiPLayerScreen::choose(MultiPlayerScreenState rules) {
  if (pressed()) setUp().MultiplayerState = rules;
}

void MultiPLayerScreen::play(MultiPlayerScreenState rules) {
  if (!pressed()) return;
  setUp().MultiplayerState = rules;
  // A local match leaves here with only the rules set; the bet and the opponent don't concern it.
  if (IsForLocalMultiplayer) return navigator().SwitchToLocalMultiplayer();
  tellOnce(AppData::PLAY_WITH_WORLD_CLICKED_FIRST_TIME, "Play_With_World_First_Click ");
  // The default bet is noted in the set-up, yet playWithWorld gets 0, which leaves the choice to
  // the service.
  setUp().BetAmount = defaultBet();
  setUpForAnyone();
  playWithWorld(0);
}

void playWithWorld(std::int64_t bet) {
  switch (setUp().MultiplayerState) {
    case MultiPlayerScreenState::FREESTYLE:
      return navigator().PlayFreeStyle(bet);
    case MultiPlayerScreenState::BLACK_AND_WHITE:
      return navigator().PlayBlackAndWhite(bet);
    case MultiPlayerScreenState::POT_THE_QUEEN:
      return navigator().PlayPotQueenStyle(bet);
  }
}

// The names have to match those that the layout gives its bet buttons. Another name keeps the
// rules chosen before, and the bet screen opens all the same.
void MultiPLayerScreen::GoToBetScreen(const Object& GameObj) {
  if (!pressed()) return;
  setUpForAnyone();
  if (GameObj.name == "PlayBlackAndWhite") setUp().MultiplayerState = MultiPlayerScreenState::BLACK_AND_WHITE;
  if (GameObj.name == "PlayFreestyle") setUp().MultiplayerState = MultiPlayerScreenState::FREESTYLE;
  if (GameObj.name == "PlayPotTheQueen") setUp().MultiplayerState = MultiPlayerScreenState::POT_THE_QUEEN;
  navigator().SwitchToBetScreen();
  Platform::get().analytics->event("Multiplayer_Betting_Button");
}

void MultiPLayerScreen::BackPressed() {
  if (pressed()) navigator().SwitchMainScreen();
}
void MultiPLayerScreen::OnPlayWithFriendsClicked() {
  if (pressed()) navigator().InviteFriendClicked();
}
void MultiPLayerScreen::OnNearbyClicked() {
  if (!pressed()) return;
  setUp().FriendType_ = OutGameParent::FriendType::NEARBY;
  navigator().SwitchToNearbyScreen();
}
void MultiPLayerScreen::OnStoreButtonClicked() {
  if (pressed()) navigator().SwitchToStoreV2();
}
void MultiPLayerScreen::OnLeaderBoardButtonClicked() {
  if (pressed()) ProfileScreenUI::open(ProfileScreenUI::screenType::LEADERBOARD);
}
void MultiPLayerScreen::OnPlayerProfileClicked() {
  if (pressed()) ProfileScreenUI::open(ProfileScreenUI::screenType::PROFILE);
}
void MultiPLayerScreen::onPlayerNotloggedIn() { carrom::onPlayerNotloggedIn(); }
void MultiPLayerScreen::onPromotionClick() { navigator().SwitchToPromoScreen(); }
void MultiPLayerScreen::OnPromotionBtnClicked() {
  // The panel is looked up at the first press and kept for later ones.
  if (!PromotionScreen) PromotionScreen = OutGameUIGoverner::m_OutGameUIGoverner->panel("Promotions");
  PromotionScreen->moveToLast();
  PromotionScreen->setActive(true);
}

}  // namespace carrom
