/*
 * Keeps the books of a play against the board: potted pieces go into a list, and a foul puts the
 * board back to the positions stored before the shot. The manager holds those positions, which the
 * mode reads through the director, and steps the mode while the status is running. So
 * storeCarromensPositon must come before a shot, checkStrikerPotted after it, and
 * tellWhatWasTakenBack last, since it empties the reason.
 */
#include "campaign/LevelManager.h"

#include <algorithm>

#include "board/Pieces.h"
#include "board/handScript.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogSteps.h"
#include "social/InvitationReceived.h"

namespace carrom {
namespace {

using enum GameStatusEnum;

GameManager& director() { return *navigator().gameManagerScript; }

}  // namespace

void LevelMode::SetCarrommentPotted(Object& piece, vec3) {
  carromenPotted.push_back(indexOfLastCarromenPotted = pieceNumber(piece));
  OnCarrommenPotted(piece.name);
  // Counted after the hook, so one that uncounts the piece still leaves the right total.
  numberOfCarromensPotted = static_cast<int>(carromenPotted.size());
}

bool LevelMode::isPotted(int number) const { return std::ranges::count(carromenPotted, number) > 0; }

void LevelMode::uncount(int number) {
  std::erase(carromenPotted, number);
  numberOfCarromensPotted = static_cast<int>(carromenPotted.size());
}

void LevelMode::takeBack(const char* why) {
  if (takenBack.empty()) takenBack = why;
}

void LevelMode::checkStrikerPotted() {
  CarromenState& state = director().carromBoardScript->carromenState;
  if (state != CarromenState::FOUL_STATE) return;
  takeBack(kFoul);
  resetCarromBoardState();
  state = CarromenState::NO_STATE;
}

void LevelMode::resetCarromBoardState() {
  const Positions& before = director().carromBoardScript->level()->positonsOfCarromen;
  restore(before);
  // The map has only pieces that lay there before the shot: with 4 potted earlier and 2 potted
  // now, 2 stops counting and 4 stays.
  for (const auto& [number, position] : before) uncount(number);
}

void LevelMode::OnModeDisable() {
  clearPieces();
  carromenPotted.clear();
  numberOfCarromensPotted = 0;
}

void LevelMode::OnPauseStriker() {
  pausedStriker = director().striker;
  const Body& body = *pausedStriker->get<Body>();
  savedVelocityStriker = body.velocity;
  savedAngluarVelocityStriker = body.angularVelocity;
  setTimeScale(0);
}

void LevelMode::readyStriker(float aimLine) {
  director().m_strikerBehaviorScript->strikerState = StrikerState::GAME_READY;
  director().handScriptRef->isCurrentPlayer = true;
  director().onTrajectorySliderPressedTest(aimLine);
}

void LevelManager::m_Update() {
  // This update only switches the status; the mode is stepped from the next one on.
  if (gameStatus == GAME_READY) return changeGameStatus(GAME_RUNNING);
  if (const auto play = mode(); play && gameStatus == GAME_RUNNING) play->updateGame();
}

void LevelManager::changeGameStatus(GameStatusEnum state) {
  // A pause while running stores GAME_RUNNING as the previous status, and a resume returns to it.
  // A second resume then finds GAME_PAUSE there and changes nothing.
  if (state == GAME_RESUME) state = prevGameStatus == GAME_PAUSE ? gameStatus : prevGameStatus;
  if (state != gameStatus) prevGameStatus = std::exchange(gameStatus, state);
}

void LevelManager::storeCarromensPositon() { positonsOfCarromen = mode()->positionsNow(); }

void LevelManager::resetCarrommenAfterTurn() {
  if (const auto play = mode()) play->stopPieces();
}

void LevelManager::tellWhatWasTakenBack() {
  // Emptied even when nothing is shown, or the reason would turn up after a later shot.
  const std::string why = std::exchange(mode()->takenBack, "");
  const auto bars = notifier();
  if (!why.empty() && bars && gameStatus == GAME_RUNNING) bars->ShowPopup(why, "");
}

void LevelManager::clearBoard() {
  carrommenParent->setActive(false);
  positonsOfCarromen.clear();
  director().carromBoardScript->carromenState = CarromenState::NO_STATE;
  handScript::countOfShotsOnePlayerCampaign = 0;
}

void LevelManager::onEnable() {
  if (striker && isStartCalled) striker->setActive(true);
}

void LevelManager::onDisable() {
  if (const auto bars = notifier()) bars->dropScores();
  positonsOfCarromen.clear();
  if (const auto play = mode()) play->OnModeDisable();
}

}  // namespace carrom
