/*
 * Runs the controls around the board: the power slider, the players' panels, the HUD and the menu.
 * A pull on the slider sets the board's isSlider flag, may name the power on early levels, and on
 * release becomes a shot. Whether the slider is wanted is kept in sliderState_, apart from whether
 * it can be seen, so the open menu can hide it and closing the menu brings it back.
 * SetPowerStriker alone changes that state, and showSlider applies it.
 */
#include "scene/GamePLayUIGoverner.h"

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/CarromBoardScript.h"
#include "board/handScript.h"
#include "board/resetCarrommenPosition.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Picture.h"
#include "engine/Tween.h"
#include "match/CarromGame.h"
#include "records/AppSettings.h"
#include "scene/GameManager.h"
#include "scene/SinglePLayerUIGovernor.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"

namespace carrom {

namespace {

constexpr float kMostAtFirstTurn = 0.75f;
constexpr float kPanelMargin = 10,
                kPanelHeight = 50;  // of the players' panels: from the edge, above the middle
constexpr int kLastLevelWithHints = 3;

struct PowerBand {
  float below;
  const char* label;
  Colour colour;
};
// The limits are exclusive, so 0.4 is already MEDIUM. The search doesn't check for the end of the
// table and relies on the last limit, 2, being above the slider's value.
constexpr PowerBand kBands[] = {
    {0.4f, "LOW", {0, 1, 0, 1}}, {0.8f, "MEDIUM", {1, 1, 0, 1}}, {2, "HIGH", {1, 0, 0, 1}}};

}  // namespace

void GamePLayUIGoverner::OnSliderPressed() { gameManagerScript->carromBoardScript->isSlider = true; }

// Goes by position: the slider's fourth child holds the indicators, and the first child of its
// first child is the one wanted. Another child put in before it in buildPowerSlider would break
// this.
Object& GamePLayUIGoverner::powerIndicator() const { return *ReturnSlider().child(3)->child(0)->child(0); }

void GamePLayUIGoverner::OnsliderPointerDrag() {
  const auto& hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  const auto& level = MainApplication::screenSwitcher->singlePlayerCampaignInfoRecievedFromUI;
  // The order of the tests matters: the level is read only when the single player HUD is up, so
  // other games needn't have set it.
  if (!hud || !hud->object().active() || level->levelNumber > kLastLevelWithHints) return;
  const PowerBand* band = kBands;
  while (slider_->value() >= band->below) ++band;
  Object& indicator = powerIndicator();
  indicator.setActive(true);
  indicator.get<Picture>()->colour = band->colour;
  indicator.child(0)->get<Text>()->text = band->label;
}

void GamePLayUIGoverner::OnSliderReleased() {
  CarromBoardScript& board = *gameManagerScript->carromBoardScript;
  float value = slider_->value();
  // Cleared only after the value was read. Leaving the slider and releasing it both lead here, and
  // a second call for the same pull finds 0 and stops before it shoots again.
  slider_->setValue(0);
  powerIndicator().setActive(false);
  board.isSlider = false;
  if (value <= 0) return;

  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  navigator.SetPowerStrikerAndOppHUD(false);
  if (navigator.currentScreen == screenItendifier::ONBOARDING_SCREEN) return;
  const CarromGame* table = CarromGame::getInstance();
  // The cap works on the slider's value, before powerFactor: at turn 1 of a match a full pull of 1
  // counts as 0.75, while 0.5 stays as it is.
  if (navigator.currentScreen == screenItendifier::GAMEPLAY_SCREEN && table && table->turnNumber == 1)
    value = std::min(value, kMostAtFirstTurn);
  board.shootStriker(powerFactor(value));
  // The sound goes by thirds of the capped value, not by the label bands: 0.7 is labelled MEDIUM
  // but gets the strongest sound.
  SoundManager::Play(value < 1 / 3.f   ? SoundManager::StrikerPowerMin
                     : value < 2 / 3.f ? SoundManager::StrikerPowerMedium
                                       : SoundManager::StrikerPowerMax,
                     object().position(), 1);
}

// Where the slider stands. Two people on one device have it at their left hand each.
void GamePLayUIGoverner::SetPowerStriker(bool SetOrNot, bool) {
  const GameManager& director = *gameManagerScript;
  const bool local = director.gameTypeEnum == GameManager::MULTIPLAYER && director.isLocalMultiplayer;
  // The far player's slider goes to the right edge and is turned by 180 degrees, which puts it at
  // the left hand as seen from the far seat.
  const bool far = local && !director.handScriptRef->isCurrentPlayer;
  const bool left = !far && returnPowerStrikerPosState() == PowerStrikerPosState::LEFT;
  const vec2 window = Engine::get().screen;
  const float aspect = window.x / window.y, fromEdge = aspect < 1.5f ? 65 : aspect < 1.7f ? 75 : 112;
  Object& slider = ReturnSlider();
  Rect& rect = *slider.rect();
  rect.anchorMin = rect.anchorMax = {left ? 0 : 1, 0.5f};
  rect.anchoredPosition = {left ? fromEdge : -fromEdge, 0};
  slider.setAngles({0, 0, far ? 180.f : 0.f});
  // Relies on the order of GameType: it covers the three kinds before the campaigns. Until their
  // pieces are set, the slider stays OFF even when asked for, and on a shared device both panels
  // are shown.
  const bool opening = director.gameTypeEnum < GameManager::ONE_PLAYER_CAMPAIGN &&
                       !director.resetCarrommenScriptRef->isCarrommenSet;
  if (local) {
    BaseImage->setActive(opening || !far);
    BaseImageOpp->setActive(opening || far);
  }
  turnPanelOfOpponent(local);

  sliderState_ = SetOrNot && !opening ? SliderStateEnum::ON : SliderStateEnum::OFF;
  // A resize or a change of side comes through here too, so a pull under way drops to zero.
  slider_->setValue(0);
  showSlider();
}

void GamePLayUIGoverner::showSlider() {
  ReturnSlider().setActive(sliderState_ == SliderStateEnum::ON && !IngameMenuOpen->activeSelf());
}

// Who sits opposite reads it from there.
void GamePLayUIGoverner::turnPanelOfOpponent(bool turned) {
  Rect& rect = *BaseImageOpp->rect();
  if ((BaseImageOpp->localAngles().z != 0) == turned) return;
  // With pivot 0 a panel 157 wide covers 0 to 157, and a half turn would swing it to -157 to 0,
  // out of the window. With pivot 1 the turned panel covers 0 to 157 again. The flip undoes itself
  // when repeated, hence the check of the angle above.
  rect.pivot.x = 1 - rect.pivot.x;
  rect.anchoredPosition.y = turned ? 0 : kPanelHeight;
  BaseImageOpp->setLocalAngles({0, 0, turned ? 180.f : 0.f});
}

GamePLayUIGoverner::PowerStrikerPosState GamePLayUIGoverner::returnPowerStrikerPosState() const {
  const bool local =
      gameManagerScript->gameTypeEnum == GameManager::MULTIPLAYER && gameManagerScript->isLocalMultiplayer;
  return local || AppSettings::Instance().PowerStrikerPosition ? PowerStrikerPosState::LEFT
                                                               : PowerStrikerPosState::RIGHT;
}

// --- What is shown, and where

void GamePLayUIGoverner::onEnable() {
  const auto screen = MainApplication::screenSwitcher->currentScreen;
  if (screen == screenItendifier::ONBOARDING_SCREEN) return BackButton->setActive(true);
  // Indexed by gameTypeEnum, so the rows must keep the order of GameType. Practice has no HUD,
  // hence the empty reference.
  const struct {
    Ref<Object> button, hud;
  } shown[] = {{MenuButton, MultiPlayer},
               {MenuButton, MultiPlayer},
               {MenuButton, {}},
               {BackButton, SinglePLayer},
               {BackButton, CashTourney}};
  const auto& [button, hud] = shown[gameManagerScript->gameTypeEnum];
  button->setActive(true);
  placePanels();
  if (hud) hud->setActive(true);
  hideLoading();
}

void GamePLayUIGoverner::onFrame() {
  // window_ starts at zero, so the first frame fits the panels too.
  if (window_ != Engine::get().screen) fitWindow();
}

// The panels fit into the room beside the board.
void GamePLayUIGoverner::fitWindow() {
  constexpr float kWidest = 172;
  window_ = Engine::get().screen;
  const Camera& camera = *gameManagerScript->TopDownCamera->getBelow<Camera>();
  const float edge = camera.toScreen({kBoardHalf + kFrameWidth, 0, 0}).x;
  const float room = std::min(edge, window_.x - edge) * Canvas::kHeight / window_.y;
  // In canvas units. A room of 200 gives 172 / 1.1, about 156, and one of 160 gives 172 / 1.3,
  // about 132. At 140 the second limit wins: 140 - 15 = 125.
  const float width = std::min(kWidest / (room < kWidest ? 1.3f : 1.1f), room - 1.5f * kPanelMargin);
  for (const auto& panel : {BaseImage, BaseImageOpp, NameOfMode}) panel->rect()->sizeDelta.x = width;
  if (sliderState_ != SliderStateEnum::NONE) SetPowerStriker(sliderState_ == SliderStateEnum::ON, false);
}

// Mine stands opposite the slider.
void GamePLayUIGoverner::placePanels() {
  const bool sliderLeft = returnPowerStrikerPosState() == PowerStrikerPosState::LEFT;
  const auto place = [](Object& object, bool left, float height, float above) {
    Rect& rect = *object.rect();
    rect.anchorMin = rect.anchorMax = rect.pivot = {left ? 0 : 1, height};
    rect.anchoredPosition = {left ? kPanelMargin : -kPanelMargin, above};
  };
  place(*BaseImage, !sliderLeft, 0.5f, kPanelHeight);
  place(*BaseImageOpp, sliderLeft, 0.5f, kPanelHeight);
  place(*NameOfMode, !sliderLeft, 1, -2 * kPanelMargin);
}

// --- The menu

void GamePLayUIGoverner::OnMenuOpen() {
  // A closing that still waits in endMenu would otherwise hide the menu just opened.
  stopSequences("menu");
  MenuButton->setActive(false);
  IngameMenuOpen->setActive(true);
  showSlider();
  menu->restart();
}

void GamePLayUIGoverner::OnMenuClose() {
  menu->playReverse();
  stopSequences("menu");
  start(endMenu(), "menu");
}

Sequence GamePLayUIGoverner::endMenu() {
  co_await until([this] { return menu->factor() <= 0.2f; });
  // Must come before showSlider, which reads this flag to decide whether the slider may return.
  IngameMenuOpen->setActive(false);
  MenuButton->setActive(true);
  showSlider();
}

void GamePLayUIGoverner::OnSoundClicked(bool on) { AppSettings::Instance().IsGameSoundEnabled = on; }
void GamePLayUIGoverner::OnVibrateClicked(bool on) {
  AppSettings::Instance().IsPlayerTurnVibrateEnabled = on;
}
void GamePLayUIGoverner::OnRepositionUI(bool sliderOnTheRight) {
  // The setting is true for the left side, the switch for the right, hence the negation.
  AppSettings::Instance().PowerStrikerPosition = !sliderOnTheRight;
  placePanels();
  SetPowerStriker(sliderState_ == SliderStateEnum::ON, false);
}
void GamePLayUIGoverner::OnHelpClicked() {
  MainApplication::screenSwitcher->getDialogManagerScript->showRulesDialog();
}
void GamePLayUIGoverner::OnBackToLobbyClicked() {
  MainApplication::screenSwitcher->onBackPressedGamePlayScreen();
}

void GamePLayUIGoverner::OnBackPressed() {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  DialogManagerUI& dialogs = *navigator.getDialogManagerScript;
  switch (navigator.currentScreen) {
    case screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN:
      return navigator.onBackPressedOnePlayerCampaignScreen();
    case screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY:
      if (!DialogManagerUI::isDialogShown ||
          dialogs.isCurrentDialog(DialogManagerUI::dialogType::PRACTICE_MODE_GAME))
        dialogs.showQuitDialog("Skip Game", "Sure you want to skip the Game");
      return;
    default:
      return;
  }
}

}  // namespace carrom
