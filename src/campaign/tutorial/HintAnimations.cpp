/*
 * Moves and colours the tutorial's hints frame by frame or at the ends of tweens. The slider's
 * tint is read from the height of its object, the arrows take turns by a timer, and the marching
 * dot sets its tween anew for each leg.
 */
#include "campaign/tutorial/HintAnimations.h"

#include <cmath>

#include "board/BoardEffects.h"
#include "campaign/tutorial/OnBoardingNew.h"

namespace carrom {

void OnBoardingSliderColor::onStart() {
  from = tweenPos->from;
  to = {tweenPos->to.x, kEnd, tweenPos->to.z};
  onFrame();
}

void OnBoardingSliderColor::onFrame() {
  if (!sprite || colors.empty()) return;
  // On a way from -266 to -166, a height of -216 gives 0.5, the middle of the colours. At exactly
  // 0 the default colour is used.
  const float come = std::abs(object().localPosition().y - from.y) / std::abs(from.y - to.y);
  sprite->colour = come > 0 ? Colour(vec3(colourAt(colors, clamp01(come))), sprite->alpha()) : defaultColor;
}

void OnBoardingSliderColor::onDisable() {
  if (sprite) sprite->colour = defaultColor;
}

void OnBoardingArrow1::onStart() {
  timer = 0;
  for (const auto& arrow : arrowUISprite) arrow->setAlpha(arrow == arrowUISprite.front() ? 1 : 0);
}

void OnBoardingArrow1::onFrame() {
  if ((timer += frameTime()) <= 0.5f) return;
  timer = 0;
  arrowUISprite.at(counter)->setAlpha(0);
  counter = (counter + 1) % arrowUISprite.size();
  arrowUISprite[counter]->setAlpha(1);
}

void OnBoardingArrow1::onDisable() { arrowUISprite.at(counter)->setAlpha(0); }

void OnBoardingArrow::onStart() {
  const TweenPosition& way = *righArrow.at(0)->get<TweenPosition>();
  diff = std::abs(way.from.x - way.to.x);
}

void RayLineAnimation::onEnable() {
  // Read before march, which turns the -1 into a first leg from 0 to 1.
  const bool hidden = positionTo == -1;
  march();
  if (hidden) object().setActive(false);
}

void RayLineAnimation::onTweenFinished() {
  ++positionFrom;
  ++positionTo;
  march();
}

void RayLineAnimation::march() {
  const std::vector<vec3>& places = OnBoardingNew::m_OnBoarding->dotPositions;
  // Past the last place the dot starts over; it does not travel back.
  if (positionTo < 0 || positionTo >= std::ssize(places)) {
    positionFrom = 0;
    positionTo = 1;
  }
  if (places.size() < 2) return;
  TweenPosition& way = *object().get<TweenPosition>();
  way.from = places.at(static_cast<std::size_t>(positionFrom));
  way.to = places.at(static_cast<std::size_t>(positionTo));
  way.restart();
}

}  // namespace carrom
