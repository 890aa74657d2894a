/*
 * Changes colours, opacity and positions of things around the board, mostly a small step in each
 * frame. The colouring components read a fill or slider value and pass it through `colourAt`,
 * keeping the picture's opacity where the colour comes from the list. `stopStriker` reacts to a
 * collision instead and also clears the static flag of `smoothFollowCamera`.
 */
#include "board/BoardEffects.h"

#include <algorithm>
#include <cmath>

#include "board/CarromBoardScript.h"
#include "scene/GameManager.h"

namespace carrom {

Colour colourAt(const std::vector<Colour>& colours, float value) {
  // With three colours, 0.75 gives place 1.5: halfway between the second and the third. Values
  // below 0 give the first colour, and those from 1 up the last.
  const float place = std::max(value, 0.f) * static_cast<float>(colours.size() - 1);
  const auto before = static_cast<std::size_t>(place);
  if (before + 1 >= colours.size()) return colours.back();
  return glm::mix(colours[before], colours[before + 1], place - static_cast<float>(before));
}

void TimerColor::onFrame() {
  const auto sprite = object().get<Picture>();
  if (sprite && !colors.empty()) sprite->colour = {vec3(colourAt(colors, sprite->fill())), sprite->alpha()};
}

void UISliderColorsMod::onFrame() {
  if (!sprite || colors.empty()) return;
  const float value = object().get<Slider>()->factor();
  sprite->colour = value == 0 ? defaultColor : Colour(vec3(colourAt(colors, value)), sprite->alpha());
  if (whiteDotSprite) whiteDotSprite->colour = sprite->colour;
}

void ArrowScriptTwo::setAlphas(std::array<float, 3> alphas) {
  for (std::size_t i = 0; i < arrows.size(); ++i) arrows[i]->setAlpha(alphas[i]);
}

void ArrowScriptTwo::onFrame() {
  constexpr float kStep = 0.015f;
  if (managerScript->carromBoardScript->isSlider) {
    setAlphas({0, 0, 0});
    return;
  }
  // Fading never ends at 0, since an arrow at 0.015 or less jumps back to 1. So 0 means that the
  // slider had hidden them, and they start again with spread values.
  if (arrows[0]->alpha() == 0) setAlphas({0.9f, 0.3f, 0.6f});
  for (const auto& arrow : arrows) arrow->setAlpha(arrow->alpha() > kStep ? arrow->alpha() - kStep : 1);
}

void ArrowAnimationScript::onStart() {
  for (const auto* sprites : {&arrowUISprite, &numberSprite})
    for (const auto& sprite : *sprites) sprite->setAlpha(0);
  arrowUISprite.at(0)->setAlpha(1);
}

void ThumbSpringScript::onFrame() {
  constexpr float kWay = 10;
  if (time_ < 1) time_ += time_ * frameTime();
  const vec3 position = object().position();
  // The target stays 10 above the present position, so the object never settles; the check below
  // ends the rise.
  object().setPosition(smoothDamp(position, position + vec3(0, kWay, 0), refVelocity_, time_, frameTime()));
  if (object().position().y > initialY_ + kWay) object().setActive(false);
}

Sequence testingEnabled::turn() {
  co_await seconds(2);
  object().get<TweenRotation>()->play();
}

void stopStriker::onTriggerEnter(Collider& collider) {
  if (collider.object().name != "play") return;
  playBtn->get<Collider>()->trigger = true;
  playBtn->get<Body>()->addForce({0, 10000, 0});
  smoothFollowCamera::isFollow = false;
  const vec3 position = menu_camera->position();
  menu_camera->setPosition({position.x, position.y, 22.88804f});
}

}  // namespace carrom
