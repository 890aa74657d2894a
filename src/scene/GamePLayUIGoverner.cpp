#include "scene/GamePLayUIGoverner.h"

#include "board/Aiming.h"
#include "board/CarromBoardScript.h"
#include "board/handScript.h"
#include "board/resetCarrommenPosition.h"
#include "engine/Picture.h"
#include "match/CarromGame.h"
#include "records/AppSettings.h"
#include "scene/GameManager.h"
#include "scene/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"

namespace carrom {

namespace {

constexpr float kMostAtFirstTurn = 0.75f;
constexpr int kLastLevelWithHints = 3;

struct PowerBand {
  float below;
  const char* label;
  Colour colour;
};
constexpr PowerBand kBands[] = {
    {0.4f, "LOW", {0, 1, 0, 1}}, {0.8f, "MEDIUM", {1, 1, 0, 1}}, {2, "HIGH", {1, 0, 0, 1}}};

}  // namespace

void GamePLayUIGoverner::OnSliderPressed() { gameManagerScript->carromBoardScript->isSlider = true; }

Object& GamePLayUIGoverner::powerIndicator() const { return *ReturnSlider().child(3)->child(0)->child(0); }

void GamePLayUIGoverner::OnsliderPointerDrag() {
  const auto& hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  const auto& level = MainApplication::screenSwitcher->singlePlayerCampaignInfoRecievedFromUI;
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
  slider_->setValue(0);
  powerIndicator().setActive(false);
  board.isSlider = false;
  if (value <= 0) return;

  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  navigator.SetPowerStrikerAndOppHUD(false);
  if (navigator.currentScreen == screenItendifier::ONBOARDING_SCREEN) return;
  const CarromGame* table = CarromGame::getInstance();
  if (navigator.currentScreen == screenItendifier::GAMEPLAY_SCREEN && table && table->turnNumber == 1)
    value = std::min(value, kMostAtFirstTurn);
  board.shootStriker(powerFactor(value));
  SoundManager::Play(value < 1 / 3.f   ? SoundManager::StrikerPowerMin
                     : value < 2 / 3.f ? SoundManager::StrikerPowerMedium
                                       : SoundManager::StrikerPowerMax,
                     object().position(), 1);
}

void GamePLayUIGoverner::SetPowerStriker(bool SetOrNot, bool) {
  const GameManager& director = *gameManagerScript;
  const bool match = director.gameTypeEnum == GameManager::MULTIPLAYER;
  Object& slider = ReturnSlider();
  if (match && director.isLocalMultiplayer) {
    // Each of the two has it at their left hand.
    const bool mine = director.handScriptRef->isCurrentPlayer;
    Rect& rect = *slider.rect();
    rect.anchorMin = rect.anchorMax = {mine ? 0 : 1, 0.5f};
    rect.anchoredPosition.y = 0;
    slider.setAngles({0, 0, mine ? 0.f : 180.f});
    if (BaseImage) BaseImage->setActive(mine);
    if (BaseImageOpp) BaseImageOpp->setActive(!mine);
    if (!mine) turnPanelOfOpponent(true);
    AnchorPowerStiker(mine);
  } else {
    turnPanelOfOpponent(false);
    AnchorPowerStiker(true);
  }

  const bool opening = director.gameTypeEnum < GameManager::ONE_PLAYER_CAMPAIGN &&
                       !director.resetCarrommenScriptRef->isCarrommenSet;
  const bool shown = SetOrNot && !opening;
  slider.setActive(shown);
  if (shown) slider_->setValue(0);
  sliderState_ = shown ? SliderStateEnum::ON : SliderStateEnum::OFF;
}

void GamePLayUIGoverner::turnPanelOfOpponent(bool turned) {
  if (!BaseImageOpp || (BaseImageOpp->angles().z == 180) == turned) return;
  Rect& rect = *BaseImageOpp->rect();
  rect.pivot = {turned ? 1 : 0, 0.5f};
  rect.anchoredPosition = {0, 0};
  const vec3 angles = BaseImageOpp->angles();
  BaseImageOpp->setAngles({angles.x, angles.y, turned ? 180.f : 0.f});
}

void GamePLayUIGoverner::AnchorPowerStiker(bool isMe) {
  const vec2 screen = Engine::get().screen;
  const float aspect = screen.x / screen.y;
  const float x = aspect < 1.5f ? 65 : aspect < 1.7f ? 75 : 112;
  ReturnSlider().rect()->anchoredPosition.x = isMe ? x : -x;
}

GamePLayUIGoverner::PowerStrikerPosState GamePLayUIGoverner::returnPowerStrikerPosState() const {
  const bool local =
      gameManagerScript->gameTypeEnum == GameManager::MULTIPLAYER && gameManagerScript->isLocalMultiplayer;
  return local || AppSettings::Instance().PowerStrikerPosition ? PowerStrikerPosState::LEFT
                                                               : PowerStrikerPosState::RIGHT;
}

}  // namespace carrom
