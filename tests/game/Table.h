#pragma once

#include <stdexcept>

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "board/resetCarrommenPosition.h"
#include "engine/system/Input.h"
#include "game/Game.h"
#include "scene/GameManager.h"
#include "scene/GameManagerLayout.h"

namespace carrom {

// The game with a board that is ready to be played on.
struct Table : Game {
  Input& input = engine.add<Input>();
  GameManager* director = nullptr;
  std::unique_ptr<CarromGame> game;  // of Ann and Bob, in a game of two

  // Ann sits on the near side, or with 180 on the far one.
  explicit Table(GameManager::GameType type, float angle = 0) {
    engine.add<Physics>();
    Object& object = buildGameScene();
    director = object.get<GameManager>().get();
    navigator.gameManagerScript = director;
    navigator.currentScreen = type == GameManager::MULTIPLAYER ? screenItendifier::GAMEPLAY_SCREEN
                                                               : screenItendifier::PRACTICE_MODE;
    if (type == GameManager::MULTIPLAYER) {
      CarromTableData seats = onlineTable();
      seats.playerInfo[1].angle_ = angle;
      seats.turnNumber = 2;
      game = std::make_unique<CarromGame>(seats);
    }
    director->gameTypeEnum = type;
    object.setActive(true);
    director->SetCarromBoard();
    waitUntil([&] { return director->resetCarrommenScriptRef->isCarrommenSet; });
  }

  void frame() { engine.frame(1 / 60.f); }
  void frames(int count) {
    for (int i = 0; i < count; ++i) frame();
  }
  template <class Condition>
  void waitUntil(const Condition& condition) {
    for (int left = 60 * 60; !condition(); --left) {
      if (left == 0) throw std::runtime_error("a minute has passed");
      frame();
    }
  }

  // The player's finger, at a place on the board.
  vec2 pixel(vec3 place) const { return vec2(hand().camera->toScreen(place)); }
  void press(vec3 place) {
    input.press(0, pixel(place));
    frame();
  }
  void drag(vec3 place) {
    input.drag(0, pixel(place));
    frame();
  }
  void release(vec3 place) {
    input.release(0, pixel(place));
    frame();
  }

  CarromBoardScript& board() const { return *director->carromBoardScript; }
  handScript& hand() const { return *director->handScriptRef; }
  StrikerState state() const { return director->m_strikerBehaviorScript->strikerState; }
  Body& piece(int number) const {
    return *CarromBoardScript::rigidBodies.at(static_cast<std::size_t>(number - 1));
  }
  vec3 at(int number) const { return piece(number).object().position(); }

  // Shoots from that place on the baseline, some degrees aside of straight ahead, with the slider let go at
  // `power`, and waits until the shot is over.
  void shoot(float x, float aside, float power) {
    waitUntil([&] { return state() == StrikerState::READY_TO_SHOOT || hand().GetIsHighlighterOn(); });
    const vec3 striker = director->striker->position();
    for (float free = -25; hand().GetIsHighlighterOn(); free += 5) {  // a piece lies where it was put back
      press(director->striker->position());
      drag({free, striker.y, striker.z});
      release({free, striker.y, striker.z});
    }
    director->striker->setPosition({x, striker.y, striker.z});
    Object& aim = *director->hand;
    aim.setAngles({0, (striker.z < 0 ? 0 : 180) + aside, 0});
    hand().OnGenerateRays();
    board().shootStriker(powerFactor(power));
    waitUntil([&] { return state() != StrikerState::STRIKER_SHOT; });
  }
};

}  // namespace carrom
