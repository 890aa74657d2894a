/*
 * Moves the tutorial's objects by themselves to show the player what to do. onFrame calls the
 * demonstration of the placing and later that of the aim once a frame, and each hands over to the
 * player by setting onBoardingState. When the aim has swung out and back, DrawDottedLine starts
 * the sequences that lay the dots, blink the ring and place the arrow. Their loops end once
 * IsCarromenTouchedByStrikerRayLine is found true; then the slider is offered with its own hint.
 */
#include <algorithm>
#include <cmath>

#include "board/Aiming.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "campaign/tutorial/OnBoardingUIScript.h"
#include "engine/widgets/Tween.h"

// What the tutorial shows by itself: placing, aiming, the way to the piece, and the pull of the slider.
namespace carrom {
namespace {

using enum OnBoardingNew::onBoardStateEnum;
using Step = OnBoardingNew::notifiactionenum;

constexpr vec3 kUp{0, 1, 0};
constexpr float kDotPitch = 3;

int pitchesIn(vec3 way) { return static_cast<int>(glm::length(way) / kDotPitch); }

// Dots stand at the odd places, with gaps between. A way of 30 units has 10 pitches and so 8
// places, which gives dots 1, 2 and 3 at 1/8, 3/8 and 5/8 of it. Under 15 units there are none.
// They keep the height of the starting point.
void layDots(const Object& pattern, Object& row, vec3 from, vec3 to) {
  const int places = pitchesIn(to - from) - 2;
  const Model& look = *pattern.get<Model>();
  for (int place = 1; place < places - 1; place += 2) {
    Object& dot = Object::create(std::to_string(place / 2 + 1), row);
    dot.add<Model>(look.mesh, look.material).order = look.order;
    dot.setLocalScale(pattern.localScale());
    dot.setPosition(from +
                    (to - from) * vec3(1, 0, 1) * static_cast<float>(place) / static_cast<float>(places));
    dot.setAngles({0, -directionOf(to - from), 0});
  }
}

}  // namespace

// --- Placing

void OnBoardingNew::placeHandBehindStriker() {
  GamePlayHand->setPosition(striker->position() - vec3(0, 0, 10));
}

void OnBoardingNew::AnimationHorizontalMoveOfStriker() {
  constexpr float kReached = 0.9f;       // of the way to an end
  constexpr float kNearCentre = -0.35f;  // coming from the left
  const vec3 from = strikerParent->position(), to{tempObj->position().x, from.y, from.z};
  strikerParent->setPosition(smoothDamp(from, to, currentVelocity, smoothTime, frameTime()));
  placeHandBehindStriker();

  const float x = strikerParent->position().x;
  // smoothDamp slows down towards its goal, so 0.9 of the way counts as there: with limits at 10
  // and -10 the striker turns at 9 and -9. The comparisons need the right limit at a positive x
  // and the left one at a negative x.
  if (tempObj == rightLimit && x >= kReached * to.x) {
    tempObj = leftLimit;
    smoothTime = x < 0 ? 1 : 0.5f;
  } else if (tempObj == leftLimit && x <= kReached * to.x) {
    tempObj = centerLimit;
    smoothTime = 0.5f;
  } else if (tempObj == centerLimit && x >= kNearCentre) {
    arrowParent->setActive(true);
    StrikerOuterRotatingRing->setActive(true);
    onBoardingState = STRIKER_MOVING;
  }
}

// --- Aiming

void OnBoardingNew::RotationAnimation() {
  constexpr float kStraight = 0.5f;  // degrees
  constexpr float kStepsOntoPiece = 6;
  if (generateRayState != GenerateRayEnum::DONE) return;
  const float step = Aim_RotationSpeed * frameTime();
  const auto turnHand = [this](float degrees) { GamePlayHand->turnAbout(striker->position(), kUp, degrees); };
  switch (AnimateRotateLeft) {
    case kTurningOut:
      turnHand(step);
      if (!IsCarromenHitted) return;
      // The first hit is at the edge of the piece; six more steps, 2 degrees at 60 frames a
      // second, bring the aim further onto it.
      turnHand(kStepsOntoPiece * step);
      AnimateRotateLeft = kWaiting;
      start(DelayIfStrikerCloneHitsCarromer());
      return;
    case kTurningBack:
      // The tolerance grows with the step, so a slow frame can't jump over zero: 0.05 seconds turn
      // the hand by 1 degree, and it then stops within 1 instead of 0.5.
      if (angleBetween(0, GamePlayHand->angles().y) > std::max(kStraight, step)) return turnHand(-step);
      AnimateRotateLeft = kTurned;
      return DrawDottedLine();
    case kTurned:
      onBoardingState = STRIKER_AIMING;
      return rotatingArrowParent->setActive(false);
    case kWaiting:
      return;
  }
}

Sequence OnBoardingNew::DelayIfStrikerCloneHitsCarromer() {
  co_await seconds(0.2f);
  AnimateRotateLeft = kTurningBack;
}

// --- The dotted line

void OnBoardingNew::DrawDottedLine() {
  start(LocateCircularPoints());
  start(ConstructDottedLine());
}

// When a lock is lost before the first miss.
void OnBoardingNew::bringDottedLineBack() {
  if (isAnimatingDottedLine || !IsFirstShot || TempPreventAnimateDottedLIneFromFirst) return;
  isAnimatingDottedLine = true;
  // Still true from the lock; left so, the loop in AnimateDottedLine would end at once and offer
  // the slider.
  IsCarromenTouchedByStrikerRayLine = false;
  start(AnimateDottedLine());
}

void OnBoardingNew::destroyDottedLine() {
  for (const auto& row : {BrickParent2, BrickParent3})
    for (Object* dot : row->children()) dot->destroy();
}

Sequence OnBoardingNew::ConstructDottedLine() {
  BrickParent->setActive(true);
  layDots(*Brick1, *BrickParent2, striker->position(), goti->position());
  layDots(*Brick2, *BrickParent3, striker->position(), goti->position());
  StrikerCloneForDottedLine->setPosition(goti->position());
  start(GotiOutsideRingBlink());
  start(AnimateDottedLine());
  // LocateCircularPoints shows the arrow after its wait of 0.1 seconds, when it has set both ends
  // of the slide.
  ArrowPointingDottedLine->setActive(false);
  co_await seconds(0.1f);
}

Sequence OnBoardingNew::AnimateDottedLine() {
  // One loop at a time: a second call leaves without touching the slider or the hint.
  if (std::exchange(IsInsideWhileLoopInAnimattedDottedLine, true)) co_return;
  withdrawSlider();
  showHint(Step::TempSecond);
  StrikerCloneForDottedLine->setActive(true);
  const auto showRows = [this](bool one, bool other) {
    BrickParent2->setActive(one);
    BrickParent3->setActive(other);
  };
  // The lock is looked at once in each round of half a second, so the slider can come that much
  // later.
  while (!IsCarromenTouchedByStrikerRayLine) {
    showRows(true, false);
    co_await seconds(0.3f);
    showRows(false, true);
    co_await seconds(0.2f);
  }
  showRows(false, false);
  StrikerCloneForDottedLine->setActive(false);
  offerSlider();
  showHint(Step::TempThird);
  // Comes after offerSlider, since AnimatePowerSlider ends when it finds the slider inactive.
  startSliderHint();
  IsInsideWhileLoopInAnimattedDottedLine = false;
}

// Looks at the lock once in 2.4 seconds. bringDottedLineBack doesn't start this again; there
// AnimateDottedLine just shows the ring.
Sequence OnBoardingNew::GotiOutsideRingBlink() {
  while (!IsCarromenTouchedByStrikerRayLine) {
    for (const bool shown : {true, false}) {
      StrikerCloneForDottedLine->get<TweenScale>()->restart();
      StrikerCloneForDottedLine->setActive(shown);
      co_await seconds(shown ? 2 : 0.4f);
    }
  }
  StrikerCloneForDottedLine->setActive(false);
}

// The arrow leads from the aim line to the dotted one. Where these are close it is small, or stands beside
// them.
Sequence OnBoardingNew::LocateCircularPoints() {
  constexpr float kClose = 8, kApart = 11;
  co_await seconds(0.1f);
  const vec3 home = striker->position(), piece = goti->position(), end = strikerRayEndPoint;
  // The middle of the way to the target, pushed on by five pitches towards the piece. For a piece
  // 60 units away that is 20 pitches, so 30 + 15 = 45 units along.
  const auto pastMiddle = [&](vec3 target, int pitches) {
    const vec3 point = (piece - home) / static_cast<float>(pitches) * 5.f + (target + home) / 2.f;
    return vec3(point.x, home.y, point.z);
  };
  const int toEnd = pitchesIn(end - home), toPiece = pitchesIn(piece - home);
  TweenPosition& slide = *ArrowPointingDottedLine->get<TweenPosition>();
  // An aim line shorter than one pitch counts as 0; the 3 keeps the division from zero.
  slide.from = pastMiddle(end, toEnd == 0 ? 3 : toEnd) + vec3(2, 0, 0);
  slide.to = pastMiddle(piece, toPiece) - vec3(3, 0, 0);
  const float gap = glm::distance(end, piece);
  // A gap of 9 puts both ends of the slide 10 lower in x and keeps the scale of 7; a gap of 5
  // leaves the ends and gives a scale of 2.
  if (gap >= kClose && gap < kApart) {
    slide.from.x = pastMiddle(end, toPiece).x - 10;
    slide.to.x = pastMiddle(piece, toPiece).x - 10;
  }
  ArrowPointingDottedLine->setActive(true);
  ArrowPointingDottedLine->setLocalScale(gap < kClose ? 2 : 7);
  // Adds to the present rotation, so the arrow has to start from its initial one, which
  // resetOnBoarding restores.
  ArrowPointingDottedLine->turnBy({0, 90 - directionOf(piece - home), 0});
  slide.restart();
}

// --- The slider

void OnBoardingNew::showSliderHint(bool shown) {
  for (const auto& part : {ui().TempHandle, ui().ArrowShowingDragSlider, ui().PowerStrikerRing})
    part->setActive(shown);
}

void OnBoardingNew::startSliderHint() {
  activatePowerSliderAnimationComponent();
  start(AnimatePowerSlider());
}

// The ring fades each time it spreads.
Sequence OnBoardingNew::AnimatePowerSlider() {
  co_await seconds(0.3f);
  const Ref<Object> ring = ui().PowerStrikerRing;
  TweenAlpha& fade = *ring->get<TweenAlpha>();
  fade.from = 1;
  fade.to = 0;
  fade.duration = 1;
  fade.play();
  while (ui().SliderNew->object().activeSelf()) {
    // A small scale means that the ring has begun to spread anew, so the fade starts again from
    // opaque.
    if (ring->localScale().x < 0.5f) ring->get<TweenAlpha>()->restart();
    co_await seconds(0.1f);
  }
  deactivatePowerSliderAnimationComponent();
}

// --- What no flow reaches

void OnBoardingNew::ChangingOnboardingLightIntensity() {
  constexpr float kFull = 0.38f;
  const float intensity = onBoardingDirLight->colour.r;
  // From black this takes about 1.1 seconds. Red stands for all three channels, and a step beyond
  // the limit is cut back in the next frame.
  onBoardingDirLight->colour = vec3(intensity < kFull ? intensity + frameTime() / 3 : kFull);
}

// Each second every dot moves to the place of the next, and the last one to the first.
Sequence OnBoardingNew::tweenRayLineObjects() {
  for (;;) {
    const std::vector<Object*> dots = BrickParent2->children();
    // While dotPositions is empty a round moves nothing and only records the places for the next
    // one.
    for (std::size_t i = 0; i < std::min(dots.size(), dotPositions.size()); ++i) {
      TweenPosition& march = dots[i]->getOrAdd<TweenPosition>();
      const bool last = i + 1 == dotPositions.size();
      march.from = last ? dotPositions.front() : dots[i]->localPosition();
      march.to = last ? dotPositions.front() : dots.at(i + 1)->localPosition();
      if (last) BrickParent2->setLocalPosition(dotPositions.front());
      march.duration = 1;
      march.setFactor(last ? 1 : 0);
      march.play();
    }
    co_await seconds(1);
    dotPositions.clear();
    for (const Object* dot : BrickParent2->children()) dotPositions.push_back(dot->localPosition());
  }
}

}  // namespace carrom
