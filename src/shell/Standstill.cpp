/*
 * Takes the time scale away after a frame in which the engine is paused over an offline game, and
 * gives it back before the next frame's input, so a frame's own code sees the real scale.
 */
#include "shell/Standstill.h"

#include <utility>

#include "shell/MainApplication.h"

namespace carrom {
namespace {

bool playsWithoutService() {
  const auto& shell = MainApplication::mApp;
  return shell && MainApplication::screenSwitcher && !shell->isNetworkRequired() &&
         rowOf(navigator().currentScreen).side == ScreenRow::kIn;
}

}  // namespace

void Standstill::readInput() {
  if (const auto scale = std::exchange(scale_, {})) engine::setTimeScale(*scale);
}

void Standstill::frameDone() {
  if (!engine::Engine::get().paused() || !playsWithoutService()) return;
  scale_ = engine::timeScale();
  engine::setTimeScale(0);
}

}  // namespace carrom
