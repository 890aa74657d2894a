#include "scene/GameManager.h"

namespace carrom {

void GameManager::resetScripts() {}
void GameManager::resetStrikerBehavior() {}
void GameManager::SetCarromBoard() {}
void GameManager::DestroyCarromBoard() {}
void GameManager::setReSyncGame() {}
void GameManager::setCameraView() {}
std::string GameManager::GetGameModeStringName() const { return {}; }
void GameManager::onCarromBoardSliderPressedTest(float) {}
void GameManager::onStrikerForceSliderPressedTest(float) {}
void GameManager::onTrajectorySliderPressedTest(float) {}

}  // namespace carrom
