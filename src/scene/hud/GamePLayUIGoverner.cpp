/*
 * Runs the controls around the board: the power slider, the panels beside it, the switches and the
 * menu. A pull goes from press through drag to release, which shoots unless the pull was called
 * off or something stands in the way. SetPowerStriker decides whether the slider is wanted and
 * whom it faces, and showSlider combines that with the menu being closed. The layout is reckoned
 * on enabling and whenever the window changes, the widths first, because RepositionUI places the
 * panels by them. The side of the slider decides all other sides: the player's own panel and the
 * buttons stand opposite it.
 */
#include "scene/hud/GamePLayUIGoverner.h"

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/CarromBoardScript.h"
#include "board/handScript.h"
#include "board/resetCarrommenPosition.h"
#include "campaign/tutorial/OnBoardingUIScript.h"
#include "engine/drawing/Camera.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Picture.h"
#include "match/CarromGame.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "scene/GameManager.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "scene/hud/PowerSlider.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "tourney/play/CashTourneyUI.h"
#include "ui/Theme.h"

namespace carrom {

namespace {

// Of the slider's way, in the first turn of a match: a full pull of 1 counts as 0.75 there.
constexpr float kMostAtFirstTurn = 0.75f;
constexpr int kLastLevelWithHints = 3;

// Sorts windows by width over height: 4:3 (1.33) is narrow, 16:10 (1.6) is middling and 16:9
// (1.78) is wide. The limits 1.5 and 1.7 themselves belong to the wider class.
float byShapeOfWindow(float narrow, float middling, float wide) {
  const vec2 window = Engine::get().screen;
  const float aspect = window.x / window.y;
  return aspect < 1.5f ? narrow : aspect < 1.7f ? middling : wide;
}

}  // namespace

void GamePLayUIGoverner::OnSliderPressed() {
  gameManagerScript->carromBoardScript->isSlider = true;
  // A pull that was called off stays so until the next press; without this the slider would remain
  // stuck at 0.
  pullCalledOff_ = false;
}

Object& GamePLayUIGoverner::powerIndicator() const { return powerIndicatorOf(*slider_); }

void GamePLayUIGoverner::OnsliderPointerDrag() {
  // The finger may still hold the slider after the pull was called off, so further dragging is
  // pressed back to 0.
  if (pullCalledOff_) return slider_->setValue(0);
  const auto& hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  const auto& level = MainApplication::screenSwitcher->singlePlayerCampaignInfoRecievedFromUI;
  // The level is read only once a campaign HUD is known to be active, so the order of these tests
  // matters.
  if (!hud || !hud->object().active() || level->levelNumber > kLastLevelWithHints) return;
  // The indicator comes up when the value is below kLowPower and then stays for the rest of the
  // pull, while its wording follows each drag.
  if (slider_->value() < kLowPower) powerIndicator().setActive(true);
  namePower(powerIndicator(), slider_->value());
}

// Also called by onLateFrame to end a pull that was interrupted. Everything is put back to rest
// before the first return, so a release that doesn't shoot leaves the slider at 0, the indicator
// hidden and the board free of isSlider.
void GamePLayUIGoverner::OnSliderReleased() {
  CarromBoardScript& board = *gameManagerScript->carromBoardScript;
  // Read before the slider is reset, which would lose it.
  float value = slider_->value();
  slider_->setValue(0);
  powerIndicator().setActive(false);
  board.isSlider = false;
  if (value <= 0 || pullCalledOff_ || DialogManagerUI::isDialogShown) return;
  if (const auto hud = CashTourney->get<CashTourneyUI>(); hud && hud->running() && hud->ReturnNeedToPause())
    return;

  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  navigator.SetPowerStrikerAndOppHUD(false);
  // In the tutorial the release ends here, with the slider's HUD already switched but no shot made
  // from this place.
  if (navigator.currentScreen == screenItendifier::ONBOARDING_SCREEN) return;
  const CarromGame* table = CarromGame::getInstance();
  if (navigator.currentScreen == screenItendifier::GAMEPLAY_SCREEN && table && table->turnNumber == 1)
    value = std::min(value, kMostAtFirstTurn);
  // The stroke's sound gets the same capped value as the shot, so in the first turn a pull of 0.9
  // is both struck and heard as 0.75.
  board.shootStriker(powerFactor(value));
  playStroke(value, object().position());
}

bool GamePLayUIGoverner::isLocalMatch() const {
  return gameManagerScript->gameTypeEnum == GameManager::MULTIPLAYER && gameManagerScript->isLocalMultiplayer;
}

// Two people on one device have it at their left hand each, and their panel at the right one.
void GamePLayUIGoverner::SetPowerStriker(bool SetOrNot, bool) {
  const GameManager& director = *gameManagerScript;
  // Only true on a shared device, once the board has begun and while the other person plays.
  // Against a remote opponent the slider never turns round.
  const bool far =
      isLocalMatch() && director.carromBoardScript->hasBegun() && !director.handScriptRef->isCurrentPlayer;
  // Games against others, whose types come before ONE_PLAYER_CAMPAIGN, open with the pieces still
  // to be set. Until then the slider stays off, whatever SetOrNot says.
  const bool opening = director.gameTypeEnum < GameManager::ONE_PLAYER_CAMPAIGN &&
                       !director.resetCarrommenScriptRef->isCarrommenSet;
  if (isLocalMatch()) {
    // Both panels show during the opening, then only that of the person whose turn it is, as the
    // other's slider takes the room on that side.
    common->BaseImageForDisplayGameObj->setActive(opening || !far);
    common->BaseImageForDisplayOppGameObj->setActive(opening || far);
  }
  ReturnSlider().setLocalAngles({0, 0, far ? 180.f : 0.f});
  AnchorPowerStiker(!far);
  sliderState = SetOrNot && !opening ? SliderStateEnum::ON : SliderStateEnum::OFF;
  slider_->setValue(0);
  showSlider();
}

// The left edge is used only for the near player with the slider set to the left; all else goes
// right. The distance is measured inwards, so in a wide window x is 112 from the left edge and
// -112 from the right.
void GamePLayUIGoverner::AnchorPowerStiker(bool isMe) {
  const bool left = isMe && returnPowerStrikerPosState() == PowerStrikerPosState::LEFT;
  const float fromEdge = byShapeOfWindow(65, 75, 112);
  Rect& rect = *ReturnSlider().rect();
  rect.anchorMin = rect.anchorMax = left ? kLeft : kRight;
  rect.anchoredPosition = {left ? fromEdge : -fromEdge, 0};
}

// Must run after each change of sliderState or of the menu. As the state is kept apart from what
// is visible, closing the menu brings back the slider only if it was wanted.
void GamePLayUIGoverner::showSlider() {
  ReturnSlider().setActive(sliderState == SliderStateEnum::ON &&
                           !common->IngameMenuOpenGameObj->activeSelf());
}

GamePLayUIGoverner::PowerStrikerPosState GamePLayUIGoverner::returnPowerStrikerPosState() const {
  // The condition covers both parts of the "or": a shared device always gives LEFT, and the
  // setting counts only elsewhere.
  return isLocalMatch() || AppSettings::Instance().PowerStrikerPosition ? PowerStrikerPosState::LEFT
                                                                        : PowerStrikerPosState::RIGHT;
}

// --- What is shown, and where

void GamePLayUIGoverner::onEnable() {
  showSwitches();
  SetHUD_Width();
  SwitchingToMode();
  RepositionUI();
}

void GamePLayUIGoverner::onDisable() {
  for (const auto& hud : {MultiPlayer, SinglePLayer, CashTourney}) hud->setActive(false);
}

void GamePLayUIGoverner::SwitchingToMode() {
  const auto& menuButton = common->MenuButtonGameObj;
  const auto& backButton = common->BackButtonSingleplayer;
  if (MainApplication::screenSwitcher->currentScreen == screenItendifier::ONBOARDING_SCREEN) {
    backButton->setActive(true);
    common->OnBoardingGameObj->setActive(true);
    return;
  }
  // Indexed by gameTypeEnum, so the rows must keep the order of its values, and a new type needs a
  // row of its own. The third has a menu button but no HUD.
  const struct {
    Ref<Object> button, hud;
  } byGameType[] = {{menuButton, MultiPlayer},
                    {menuButton, MultiPlayer},
                    {menuButton, {}},
                    {backButton, SinglePLayer},
                    {backButton, CashTourney}};
  const auto& [button, hud] = byGameType[gameManagerScript->gameTypeEnum];
  button->setActive(true);
  if (hud) hud->setActive(true);
  hideLoading();
}

void GamePLayUIGoverner::onLateFrame() {
  const bool interrupted = DialogManagerUI::isDialogShown || Engine::get().paused();
  // The exchange is reached only while a held slider is interrupted, and it sets the flag before
  // the release is handled. OnSliderReleased therefore shoots nothing, and it is called once for a
  // pull, however many frames the dialog or pause lasts.
  if (interrupted && slider_->held() && !std::exchange(pullCalledOff_, true)) OnSliderReleased();
  if (window_ == Engine::get().screen) return;
  window_ = Engine::get().screen;
  SetHUD_Width();
  RepositionUI();
}

// The panels fit into the room beside the board, and stand in its middle unless it is very wide.
void GamePLayUIGoverner::SetHUD_Width() {
  constexpr float kLeastMargin = 6, kMostMargin = 34;
  const vec2 window = Engine::get().screen;
  const Camera& camera = *gameManagerScript->TopDownCamera->getBelow<Camera>();
  // What is left beside the board, in canvas units: half the window's width less half the board's,
  // both first measured in halves of the height. With an aspect of 1.6 and a board that takes 0.9
  // of the half height, 0.7 * kHeight / 2 remains.
  const float room = (window.x / window.y - (kBoardHalf + kFrameWidth) / camera.size) * Canvas::kHeight / 2;
  const float usual = kSizeOfHud.x / (room < kSizeOfHud.x ? 1.3f : 1.1f);
  // std::clamp needs its lower bound not to exceed the upper, so kSizeOfHud.x / 1.3 must stay at
  // least 2 * kTouch + kGrid.
  const float width = std::clamp(room - 2 * kLeastMargin, 2 * kTouch + kGrid, usual);
  // Half of the spare room centres the panel beside the board, within limits: 40 to spare gives a
  // margin of 20, while 100 gives 34 instead of 50 and keeps the panel near the window's edge.
  const float margin = std::clamp((room - width) / 2, kLeastMargin, kMostMargin);
  sides->rect()->stretch(margin, 0, margin, 0);
  for (const auto& object :
       {common->BaseImageForDisplayGameObj, common->BaseImageForDisplayOppGameObj, common->NameOfModeGameObj})
    object->rect()->sizeDelta.x = width;
  buttons->rect()->sizeDelta.x = std::min(width, 2 * kTouch + 4 * kGrid);
}

void GamePLayUIGoverner::RepositionUI() {
  PowerStrikerPosState_ = returnPowerStrikerPosState();
  const float mine = PowerStrikerPosState_ == PowerStrikerPosState::LEFT ? 1 : -1;
  const float width = common->BaseImageForDisplayGameObj->rect()->size().x;
  // With sides 800 wide and a panel of 200 this is 300: a panel centred there spans 200 to 400 and
  // so ends flush with the edge.
  const float middle = (sides->rect()->size().x - width) / 2;  // of a panel
  const auto place = [&](Object& object, float side) {
    Rect& rect = *object.rect();
    // The last term makes up for the pivot, so the middle of the object lands at the same place
    // whatever its pivot: one at the right end adds half the width, one in the centre nothing.
    rect.anchoredPosition.x = side * middle + (rect.pivot.x - 0.5f) * rect.size().x;
    if (const auto entrance = object.get<Entrance>()) entrance->way = {side * 3 * kGrid, 0};
  };
  place(*common->BaseImageForDisplayGameObj, mine);
  place(*common->BaseImageForDisplayOppGameObj, -mine);
  place(*common->NameOfModeGameObj, mine);
  place(*buttons, mine);
  for (Object* button : buttons->children()) {  // the way out is the outer one
    const bool leads = button == &*common->MenuButtonGameObj || button == &*common->BackButtonSingleplayer;
    button->rect()->anchoredPosition.x = (leads ? mine : -mine) * (buttons->rect()->size().x - kTouch) / 2;
  }
  // In the upper corner of the other side, as the chat's bubbles come up above the buttons.
  common->InviteScreenButtonGameObj->rect()->anchoredPosition = {-2 * mine * middle,
                                                                 Canvas::kHeight - kTouch - 4 * kGrid};
  // Has to follow place, which has just set the x of this panel for an upright one.
  if (isLocalMatch()) turnPanelOfOpponent();
  AnchorPowerStiker(!isLocalMatch() || gameManagerScript->handScriptRef->isCurrentPlayer);
}

// Who sits opposite reads it from there.
void GamePLayUIGoverner::turnPanelOfOpponent() {
  Object& panel = *common->BaseImageForDisplayOppGameObj;
  // Turned by 180 degrees about its right end, the panel reaches inwards from that point. With
  // sides 800 wide the pivot lies at -400, and a panel of 200 covers -400 to -200. All values are
  // set outright, so repeated calls give the same result.
  panel.rect()->pivot = kRight;
  panel.rect()->anchoredPosition = {-sides->rect()->size().x / 2, 0};
  panel.setLocalAngles({0, 0, 180});
}

// --- The menu

void GamePLayUIGoverner::OnMenuOpen() {
  // A closing that still waits would otherwise hide the menu that is being opened.
  stopSequences("menu");
  common->MenuButtonGameObj->setActive(false);
  common->IngameMenuOpenGameObj->setActive(true);
  showSlider();

  // It comes from the side of its button, which is not that of the power slider.
  const bool right = PowerStrikerPosState_ == PowerStrikerPosState::LEFT;
  const float outwards = right ? 1 : -1;
  Object& menu = *common->MainPanelForMenuGameObj;
  Rect& edge = *common->RefPanelForMenuGameObj->rect();
  // The reference panel is laid against the edge, and the menu a full width of its own beyond it,
  // out of sight.
  at(right ? kRight : kLeft, edge.size())(edge);
  at(right ? kRight : kLeft, menu.rect()->size(), {outwards * menu.rect()->size().x, 0})(*menu.rect());
  TweenPosition& slide = *menu.get<TweenPosition>();
  // Taken after the menu was placed, since the slide starts from there. It then moves inwards by
  // the width of the reference panel: on the right to a smaller x, on the left to a larger one.
  slide.from = menu.localPosition();
  slide.to = slide.from - vec3(outwards * edge.size().x, 0, 0);
  slide.restart();
}

// The menu stays active while it slides back; the sequence started here hides it. Stopping the
// earlier one first keeps a second tap from leaving two waiting.
void GamePLayUIGoverner::OnMenuClose() {
  common->MainPanelForMenuGameObj->get<TweenPosition>()->playReverse();
  stopSequences("menu");
  start(WaitForMenuBackTween(), "menu");
}

// Closes one overlay for each call, the menu before the chat and the chat before the invitations.
// False means that none was open, so the caller can treat the step back in another way.
bool GamePLayUIGoverner::closeOverlay() {
  MultiPLayerIngameUIGovernor& match = *MultiPlayer->get<MultiPLayerIngameUIGovernor>();
  if (common->IngameMenuOpenGameObj->active())
    OnMenuClose();
  else if (common->ChatScreenObj->active())
    match.OnCrossChatClicked();
  else if (common->IngameFriendInvitesScreenGameObj->active())
    match.CloseFriendInviteScreen();
  else
    return false;
  return true;
}

Sequence GamePLayUIGoverner::WaitForMenuBackTween() {
  // The last fifth of the way isn't waited for, so the button and the slider return a little
  // before the slide would end.
  co_await until([this] { return common->MainPanelForMenuGameObj->get<TweenPosition>()->factor() <= 0.2f; });
  common->IngameMenuOpenGameObj->setActive(false);
  common->MenuButtonGameObj->setActive(true);
  // After the menu is switched off, because showSlider reads its state.
  showSlider();
}

void GamePLayUIGoverner::showSwitches() {
  const AppSettings& settings = AppSettings::Instance();
  const auto show = [](bool on, const Ref<Object>& onFace, const Ref<Object>& offFace) {
    // A switch may be absent, and then its first face is none; where that is set, the second must
    // be too.
    if (!onFace) return;
    onFace->setActive(on);
    offFace->setActive(!on);
  };
  show(settings.IsGameSoundEnabled, common->SoundOnGameObj, common->SoundOffGameObj);
  show(settings.IsPlayerTurnVibrateEnabled, common->VibrateOnGameObj, common->VibrateOffGameObj);
  show(settings.PowerStrikerPosition, sliderOnTheLeft, sliderOnTheRight);
}

void GamePLayUIGoverner::OnSoundClicked() {
  AppSettings::Instance().IsGameSoundEnabled = !AppSettings::Instance().IsGameSoundEnabled;
  showSwitches();
}

void GamePLayUIGoverner::OnVibrateClicked() {
  AppSettings::Instance().IsPlayerTurnVibrateEnabled = !AppSettings::Instance().IsPlayerTurnVibrateEnabled;
  showSwitches();
}

// On a shared device only the face of the switch changes, as the slider's side is fixed there.
// Elsewhere RepositionUI moves the slider, the panels and the buttons over at once.
void GamePLayUIGoverner::OnRepositionUI() {
  AppSettings::Instance().PowerStrikerPosition = !AppSettings::Instance().PowerStrikerPosition;
  AppSettings::AddOrUpdateValue<int>(AppData::HAS_BEEN_USED, 1);
  showSwitches();
  RepositionUI();
}

void GamePLayUIGoverner::OnHelpClicked() {
  MainApplication::screenSwitcher->getDialogManagerScript->showRulesDialog();
}

void GamePLayUIGoverner::OnBackToLobbyClicked() {
  MainApplication::screenSwitcher->onBackPressedGamePlayScreen();
}

void GamePLayUIGoverner::OnBackPressed() {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  // What stepping back means depends on the screen: the tutorial is skipped, the campaign has its
  // own way out, and a tourney game asks first. On other screens nothing happens here.
  switch (navigator.currentScreen) {
    case screenItendifier::ONBOARDING_SCREEN:
      if (const auto tutorial = common->OnBoardingGameObj->get<OnBoardingUIScript>())
        tutorial->OnSkipPressed();
      return;
    case screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN:
      return navigator.onBackPressedOnePlayerCampaignScreen();
    case screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY:
      return OnCashTourneySkipPressed();
    default:
      return;
  }
}

void GamePLayUIGoverner::OnCashTourneySkipPressed() {
  DialogManagerUI& dialogs = *MainApplication::screenSwitcher->getDialogManagerScript;
  // Keeps the question from being laid over a dialog that is already up, as when back is pressed
  // twice.
  if (DialogManagerUI::isDialogShown ||
      dialogs.isCurrentDialog(DialogManagerUI::dialogType::PRACTICE_MODE_GAME))
    return;
  dialogs.showQuitDialog("Skip Game", "Sure you want to skip the Game");
}

// --- What no flow reaches

void GamePLayUIGoverner::AnchorUserData() {
  common->BaseImageForDisplayGameObj->rect()->anchoredPosition.x = byShapeOfWindow(-155, -175, -190);
}

void GamePLayUIGoverner::AnchorOppData() {
  common->BaseImageForDisplayOppGameObj->rect()->anchoredPosition.x = byShapeOfWindow(0, 25, 34);
}

Sequence GamePLayUIGoverner::rotateBaseImage() {
  co_await seconds(10);
  turnPanelOfOpponent();
}

Sequence GamePLayUIGoverner::WaitForInstsnces() {
  while (!InGameUIGoverner::m_InGameUIGoverner) co_await frameEnd();
  SwitchingToMode();
}

}  // namespace carrom
