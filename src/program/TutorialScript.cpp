/*
 * Lets a script play the tutorial with presses, drags and releases on the screen. Placing, aiming
 * and shooting each begin by waiting for waitsFor to allow that move, the same test that the
 * "tutorial" condition offers, so a script can give the commands in a row without timing them
 * itself. Positions are taken from the tutorial's own objects and turned into screen points by its
 * camera.
 */
#include "program/TutorialScript.h"

#include <cmath>
#include <stdexcept>

#include "board/BoardSize.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "campaign/tutorial/OnBoardingUIScript.h"
#include "program/GameScript.h"

namespace carrom {
namespace {

using enum OnBoardingNew::onBoardStateEnum;

OnBoardingNew& tutorial() { return *OnBoardingNew::m_OnBoarding; }
Slider& slider() { return *OnBoardingUIScript::m_OnBoardingUIScript->SliderNew; }
vec2 onScreen(vec3 place) { return vec2(tutorial().camera->toScreen(place)); }

// The answer is also false while there is no tutorial or it is interrupted, so an unknown word
// throws only when one is going on.
bool waitsFor(const std::string& move) {
  if (!OnBoardingNew::m_OnBoarding || OnBoardingNew::isInterrupted()) return false;
  const auto state = tutorial().onBoardingState;
  if (move == "place") return state == STRIKER_MOVING;
  // The aim can still be changed once the shot is awaited, up to the moment the slider is pressed.
  if (move == "aim") return (state == STRIKER_AIMING || state == SHOT_STRIKER) && !tutorial().isSliderPressed;
  if (move == "shoot") return state == SHOT_STRIKER && slider().running();
  throw std::runtime_error("that is place, aim or shoot");
}

Sequence place(ScriptRunner& script, ScriptArguments along) {
  co_await script.waitUntil([] { return waitsFor("place"); });
  const vec3 from = tutorial().striker->position();
  script.press(onScreen(from));
  co_await nextFrame();
  co_await script.move(onScreen({along.number(0), from.y, from.z}), 0.5f);
  script.release();
  co_await nextFrame();
}

// Degrees to the right of straight ahead that send the piece to the middle of the far right pocket.
float bestAim() {
  const vec3 piece = tutorial().goti->position(), pocket{kPocketAt, piece.y, kPocketAt};
  // The striker's centre at the moment of contact: behind the piece on the line from the pocket,
  // with both radii between the centres.
  const vec3 touch = piece - glm::normalize(pocket - piece) * (kStrikerRadius + kPieceRadius);
  const vec3 way = touch - tutorial().striker->position();
  // With x before z the angle is counted from straight ahead: a way of equal x and z gives 45
  // degrees, one with x of 0 and z above 0 gives 0.
  return glm::degrees(std::atan2(way.x, way.z));
}

// The finger goes around the striker, slowly when the aim is nearly right, and stops as soon as it locks.
Sequence aim(ScriptRunner& script, ScriptArguments aside) {
  constexpr float kQuick = 0.01f, kSlow = 0.0035f;  // radians a frame
  constexpr float kNearly = 2, kThere = 0.05f;      // degrees
  co_await script.waitUntil([] { return waitsFor("aim"); });
  const vec3 striker = tutorial().striker->position();
  const float wanted = aside.number(0, bestAim());
  float around = 0;
  // The finger keeps 26 units from the striker's centre; it starts straight ahead, where around is
  // 0.
  const auto finger = [&] { return onScreen(striker + 26.f * vec3(std::sin(around), 0, std::cos(around))); };
  script.press(finger());
  co_await nextFrame();
  // The test runs with references to this coroutine's locals, which stay alive because the
  // coroutine is suspended here until the test holds.
  co_await script.waitUntil([&] {
    const float left = angleBetween(tutorial().handClone->angles().y, wanted);
    const bool nearly = std::abs(left) < kNearly;
    // A number given by the script must be met within 0.05 degrees. Without one, the lock on the
    // pocket also ends the turn, but only within 2 degrees of the computed aim, so a lock met
    // further off doesn't count.
    if (std::abs(left) < kThere || (nearly && aside.count() == 0 && tutorial().isAimOnPocket())) return true;
    // The sign of what is left sets the direction. The steps are about 0.57 degrees a frame, and
    // 0.2 once the aim is nearly right.
    around += std::copysign(nearly ? kSlow : kQuick, left);
    script.drag(finger());
    return false;
  });
  script.release();
  co_await seconds(0.5f);  // the line comes to rest
}

Sequence shoot(ScriptRunner& script, ScriptArguments power) {
  co_await script.waitUntil([] { return waitsFor("shoot"); });
  co_await pullSlider(script, slider(), power.number(0));
  co_await nextFrame();
}

}  // namespace

void addTutorialWords(ScriptWords& words) {
  words.commands["tutorial-place"] = {"X", "as place, on the tutorial's board", place};
  words.commands["tutorial-aim"] = {"[DEGREES]", "as aim; without a number, until it locks on the pocket",
                                    aim};
  words.commands["tutorial-shoot"] = {"POWER", "as shoot", shoot};
  words.conditions["tutorial"] = {"place | aim | shoot", "the tutorial waits for the player to do that",
                                  [](const ScriptArguments& move) { return waitsFor(move.text(0)); }};
}

}  // namespace carrom
