/*
 * Turns touches and pointer presses into moves of the striker and of the hand that aims it.
 * CarromInput picks the path: a single finger goes through followTouch until it grips the striker,
 * and from the next call on followPointer drags and releases it. A finger's turn is applied to
 * handClone, and easeHand lets GamePlayHand catch up over the following frames. Both paths share
 * hitStriker, the result of the last pointAt.
 */
#include <algorithm>
#include <cmath>

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/Pieces.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "engine/system/Input.h"
#include "engine/widgets/Tween.h"

// The finger on the tutorial's board: it slides the striker, and later turns the aim. A mouse is a finger.
namespace carrom {
namespace {

using Step = OnBoardingNew::notifiactionenum;

constexpr vec3 kUp{0, 1, 0};

}  // namespace

void OnBoardingNew::CarromInput(bool isRotationAllowed) {
  if (isSliderPressed || onBoardingState == onBoardStateEnum::NOT_POTTED) return;
  // The order of these tests matters: easeHand moves the hand even where turning isn't allowed,
  // and the lines are made anew only while the hand still has an angle to cover.
  if (!isStrikerHeld && easeHand(12) && isRotationAllowed) OnGenerateRays();
  if (!isStrikerHeld && touches().size() == 1)
    followTouch(isRotationAllowed);
  else
    followPointer(isRotationAllowed);
}

bool OnBoardingNew::easeHand(float rate) {
  constexpr float kThere = 0.002f;  // degrees
  GamePlayHand->setPosition(
      moveTowards(GamePlayHand->position(), handClone->position(), smoothFrameTime() * handPositionDiff));
  const float yaw = GamePlayHand->angles().y, left = angleBetween(yaw, handClone->angles().y);
  if (std::abs(left) < kThere) return false;
  // Only the angle decides the result, not the position. At a rate of 12 and a frame of 1/60 s a
  // fifth of what is left is covered: of 10 degrees first 2, then 1.6.
  GamePlayHand->setAngles({0, yaw + left * clamp01(smoothFrameTime() * rate), 0});
  return true;
}

bool OnBoardingNew::pointAt(vec2 pixel) {
  const Ray ray = camera->ray(pixel);
  hitStriker = castRay(ray.from, ray.direction, kAnyDistance, kAllLayers, true);
  return hitStriker.tag == tags::kStriker || hitStriker.tag == tags::kStrikerClone;
}

float OnBoardingNew::angleAroundStriker(vec2 pixel) const {
  const vec2 way = pixel - vec2(camera->toScreen(striker->position()));
  return std::atan2(way.y, way.x);
}

void OnBoardingNew::followTouch(bool isRotationAllowed) {
  const Touch& touch = touches().front();
  const vec3 guide = handClone->position(), root = object().position();
  // The hand's speed is the difference of the squared distances from the origin, such as 9 - 1 = 8
  // for distances of 3 and 1. A NaN leaves the former speed in place.
  if (const float apart = std::abs(glm::dot(guide, guide) - glm::dot(root, root)); !std::isnan(apart))
    handPositionDiff = apart;

  if (touch.phase == Touch::Phase::kBegan) {
    currentFingureId = touch.id;
    touchedAngel = angleAroundStriker(touch.position);
    // pointAt stands first so that hitStriker is fresh for the next line, even when turning is
    // allowed and no grip can follow.
    if (pointAt(touch.position) && !isRotationAllowed) setStrikerGrip();
    isBoardTouched = hitStriker.tag == tags::kBoard;
  } else if (touch.over()) {
    OnButtonOrTouchEnd();
    movedTimer = touchedAngel = presentAngel = 0;
    isBoardTouched = false;
  } else if (touch.phase == Touch::Phase::kMoved && isBoardTouched && isRotationAllowed) {
    ArrowPointingDottedLine->setActive(false);
    rotationHandTest();
  }
}

void OnBoardingNew::followPointer(bool isRotationAllowed) {
  constexpr float kHoldToTurn = 0.5f;  // seconds
  constexpr float kTurn = 0.3f;        // degrees a frame
  if (pointerDown()) {
    isStrikerHeld = false;
    if (pointAt(pointerPosition()) && !isRotationAllowed) setStrikerGrip();
  }
  if (!pointerHeld()) {  // it may have been lifted under a dialog
    isBoardTouched = false;
    // Without a release event a held striker still gets past this line and is let go below. Once
    // isStrikerHeld is false, idle frames end here.
    if (!pointerUp() && !isStrikerHeld) return;
    OnButtonOrTouchEnd();
    timer = 0;
    if (isStrikerHeld) releaseStrikerHorizontal();
    return;
  }
  if (isStrikerHeld) {
    dragStriker(pointerPosition());
  } else if ((timer += frameTime()) > kHoldToTurn && !IsStrikerShooted) {
    // pointAt must run before hitStriker is read, since it replaces it.
    if (!pointAt(pointerPosition()) && hitStriker && isRotationAllowed) {
      if (notificationState == Step::byPassSeconAgain) takeHintBack(Step::third);
      strikerParent->turnAbout(striker->position(), kUp, kTurn);
    }
    if (hitStriker) OnGenerateRays();
  }
  ArrowPointingDottedLine->setActive(false);
}

// The aim goes no further than straight to the side.
void OnBoardingNew::rotationHandTest() {
  constexpr float kLeastMove = 0.05f, kEnoughMove = 0.3f;  // pixels
  const Touch& touch = touches().front();
  if (!rayLineStriker->enabled() || !rayLineCarrommen->enabled()) {
    rayLineStriker->setEnabled(true);
    strikerRayClone->setActive(true);
  }
  presentAngel = angleAroundStriker(touch.position);
  // A finger with another id starts from its own angle, or the step from the old finger's place
  // would count as a turn.
  if (std::exchange(currentFingureId, touch.id) != touch.id) touchedAngel = presentAngel;
  differenceAngle = aimTurn(touchedAngel, presentAngel, rotationSpeed);
  if (movedTimer < kEnoughMove) movedTimer += glm::length(touch.movement);

  const vec3 centre = striker->position(), guide = handClone->position();
  if (movedTimer > kLeastMove && guide.z < centre.z) {
    handClone->turnAbout(centre, kUp, differenceAngle);
  } else if (movedTimer > kLeastMove) {
    // The hand is put level with the striker and square to the side, and only a turn back is let
    // through. With the hand at the smaller x, side is 1, so a turn of -2 passes and one of 2 is
    // dropped.
    const float side = guide.x < centre.x ? 1 : -1;  // to which it aims
    handClone->setPosition({guide.x, guide.y, centre.z});
    handClone->setAngles({0, 90 * side, 0});
    if (differenceAngle * side < 0) {
      handClone->turnAbout(centre, kUp, differenceAngle);
      easeHand(10);
    }
  }
  touchedAngel = presentAngel;
  OnGenerateRays();
}

void OnBoardingNew::setStrikerGrip() {
  if (notificationState == Step::byPassFirst) {
    StrikerOuterRotatingRing->setActive(false);
    takeHintBack(Step::second);
  }
  if (notificationState == Step::second) {
    notificationState = Step::byPassSecond;
    arrowParent->setActive(false);
    GamePlayHand->setActive(false);
  }
  playGripClip(true);
  isStrikerHeld = true;
  // dragStriker keeps this gap: with the striker at 0.5 and the hand at 0.2 it is 0.3, so a drag
  // to 1 puts the hand at 0.7.
  initialStrikerPositionX = striker->position().x - GamePlayHand->position().x;
  showLines(false);
}

void OnBoardingNew::playGripClip(bool plays) {
  if (const auto clip = GamePlayHand->child(kGripClip))
    for (Tween* tween : clip->getAllBelow<Tween>()) plays ? tween->restart() : tween->setEnabled(false);
}

void OnBoardingNew::dragStriker(vec2 pixel) {
  const vec3 pointed = camera->toWorld(vec3(pixel, camera->object().position().y));
  const float x = std::clamp(pointed.x, -kBaselineHalf, kBaselineHalf);
  strikerRayClone->setActive(false);
  striker->move({x - striker->position().x, 0, 0});
  GamePlayHand->move({x - initialStrikerPositionX - GamePlayHand->position().x, 0, 0});
}

void OnBoardingNew::releaseStrikerHorizontal() {
  strikerGrip->setEnabled(false);
  // The clone takes over the hand's place and rotation, or easeHand would pull the hand back to
  // where it stood before the drag.
  handClone->setPosition(GamePlayHand->position());
  handClone->setRotation(GamePlayHand->rotation());
  start(SettingOnBoardingStateToAnimateAimStriker());
  playGripClip(false);
  isStrikerHeld = false;
  // With this state OnGenerateRays lets the striker's line grow from the start again.
  generateRayState = GenerateRayEnum::NOT_GENERATING;
  OnGenerateRays();
}

void OnBoardingNew::OnButtonOrTouchEnd() {
  if (notificationState == Step::byPassSecond) notificationState = Step::byPassSeconAgain;
  // hit comes from the last OnGenerateRays, so the slider's animation starts only when the aim met
  // a white piece.
  if (hit.tag != tags::kWhite) return;
  if (notificationState == Step::byPassThirdAgain)
    showHint(Step::byPassThird);
  else if (notificationState != Step::fourth)
    return;
  activatePowerSliderAnimationComponent();
}

void OnBoardingNew::moveStrikerHorizontal() { dragStriker(touches().at(0).position); }

}  // namespace carrom
