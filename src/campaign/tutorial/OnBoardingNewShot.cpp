/*
 * Sweeps the striker along the hand's direction, draws where it and the struck disc would go, and
 * runs the shot that follows. OnGenerateRays is the centre: it fills hit and, through aimAtPiece
 * or aimAtFrame, the end points, and these two also lead to the slider being offered or withdrawn.
 * Releasing the slider shoots; WaitingForPlayerToShootStriker then watches the discs and either
 * calls succeed() or has both slide back. onBoardingState, generateRayState and the shot flags
 * keep the steps in order while timed sequences run across frames.
 */
#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/Pieces.h"
#include "board/restrictYDirection.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "campaign/tutorial/OnBoardingUIScript.h"
#include "engine/system/Input.h"
#include "engine/widgets/Tween.h"
#include "platform/Platform.h"
#include "scene/hud/PowerSlider.h"

// The tutorial's aim lines with the lock on a pocket, its shot, and the way back after a miss.
namespace carrom {
namespace {

using enum OnBoardingNew::onBoardStateEnum;
using enum OnBoardingNew::GenerateRayEnum;
using Step = OnBoardingNew::notifiactionenum;

constexpr int layerMask = ~(1 << kPieceLayer | 1 << kGhostLayer);
constexpr float kSweep = 180, kDeflection = 20;  // lengths
constexpr float kStrikerForce = 8000;
constexpr float kWatch = 3;  // seconds after a shot

void putAtRestHeight(Object& disc) { disc.move({0, kRestHeight - disc.position().y, 0}); }

void draw(Line& line, vec3 from, vec3 to) {
  line.from = from;
  line.to = to;
}

// What has gone through a pocket has no way back over the board.
void slideBack(Object& disc, vec3 home) {
  TweenPosition& slide = *disc.get<TweenPosition>();
  const vec3 place = disc.position();
  // The test uses world coordinates, while home and both ends of the slide are local ones.
  const bool onBoard = place.y > 0 && std::abs(place.x) < kBoardHalf;
  slide.from = onBoard ? disc.localPosition() : home;
  slide.to = home;
  slide.restart();
}

}  // namespace

void OnBoardingNew::holdOnBoard() {
  constexpr float kMostLift = 0.1f;
  for (const auto& disc : {striker, goti}) {
    if (disc->position().y <= kRestHeight + kMostLift) continue;
    disc->get<Body>()->velocity.y = 0;
    putAtRestHeight(*disc);
  }
}

// --- The lines

void OnBoardingNew::showLines(bool shown) {
  rayLineStriker->setEnabled(shown);
  rayLineCarrommen->setEnabled(shown);
  strikerRayClone->setActive(shown);
}

void OnBoardingNew::OnGenerateRays() {
  putAtRestHeight(*striker);
  hit = striker->get<Body>()->sweep(GamePlayHand->forward(), kSweep);
  // When the sweep meets nothing, neither branch runs and the last end point stays in use.
  if (hit.tag == tags::kWhite)
    aimAtPiece();
  else if (hit)
    aimAtFrame();

  if (generateRayState == NOT_GENERATING) {
    generateRayState = GENERATING;
    // This flag and IsStrickerShooted are two fields. This one stops followPointer from turning
    // the aim after a shot; the other keeps the settled lines from being drawn until the discs
    // have slid back.
    IsStrikerShooted = false;
    start(ConstructRayLine());
  }
  // Until ConstructRayLine is done, it draws the striker's line itself; afterwards each call here
  // does.
  if (generateRayState != DONE || IsStrickerShooted) return;
  draw(*rayLineStriker, striker->position(), strikerRayEndPoint);
  showLines(true);
}

void OnBoardingNew::aimAtPiece() {
  constexpr vec3 kAbove{0, 2, 0};
  if (notificationState == Step::byPassThirdAgain && pointerUp()) notificationState = Step::byPassThird;
  IsCarromenHitted = true;
  hitCarrommen = hit.object;
  const PieceContact contact = contactWithPiece(striker->position(), hit.point, hitCarrommen->position());
  angle = contact.direction;
  strikerRayEndPoint = contact.strikerCentre;
  if (contact.near) strikerRayClone->setActive(false);
  strikerRayClone->setPosition(strikerRayEndPoint);

  const vec3 way = towards(angle), end = hit.point + way * kDeflection;
  hitRay = testLine(hit.point, end, layerMask, true);
  // A path that meets the frame or the striker is cut there and takes the slider away. One that
  // meets neither these nor a pocket leaves the slider as it is.
  const bool stopped = hitRay.tag == tags::kBoundary || hitRay.tag == tags::kStriker;
  draw(*rayLineCarrommen, hit.point + way * kAimRadius + kAbove, stopped ? hitRay.point : end + kAbove);
  if (stopped) {
    withdrawSlider();
    bringDottedLineBack();
  } else if (hitRay.tag == kPocketTag) {
    reachPocket();
  }
}

// While the dotted line blinks, it is its end that brings the slider.
void OnBoardingNew::reachPocket() {
  // The slider takes more than one call. From STRIKER_AIMING the first logs the lock and moves on
  // to SHOT_STRIKER, and a later one offers the slider. If isAnimatingDottedLine is set by then,
  // that call only clears it, and the next one offers. In other states nothing happens.
  if (onBoardingState == STRIKER_AIMING) {
    Platform::get().analytics->event("TUTORIAL_TRAJECTORY_LOCK");
    onBoardingState = SHOT_STRIKER;
    ArrowPointingDottedLine->setActive(false);
    TempPreventAnimateDottedLIneFromFirst = false;
  } else if (onBoardingState != SHOT_STRIKER) {
    return;
  } else if (!isAnimatingDottedLine) {
    offerSlider();
  }
  IsCarromenTouchedByStrikerRayLine = true;
  isAnimatingDottedLine = false;
}

void OnBoardingNew::aimAtFrame() {
  GenerateRayForBoundary();
  ShouldShootPOwerStriker = false;
  if (notificationState == Step::byPassThird) takeHintBack(Step::byPassThirdAgain);
  withdrawSlider();
  bringDottedLineBack();
}

void OnBoardingNew::GenerateRayForBoundary() {
  const vec3 centre = striker->position(), touched{hit.point.x, centre.y, hit.point.z};
  angle = directionOf(centre - touched);
  // The end point stands kAimRadius off the frame along its normal; the factor of 0 for y keeps it
  // at the striker's height.
  strikerRayEndPoint = touched + hit.normal * vec3(kAimRadius, 0, kAimRadius);
  strikerRayClone->setPosition(strikerRayEndPoint);
  hitCarrommen = nullptr;
  const vec3 end = touched + reboundFrom(touched - centre, hit.normal) / 2.f;
  hitRay = testLine(touched, end, layerMask);
  const bool stopped = hitRay.tag == tags::kBoundary || hitRay.tag == tags::kSurface;
  draw(*rayLineCarrommen, strikerRayEndPoint, stopped ? hitRay.point : end);
}

Sequence OnBoardingNew::ConstructRayLine() {
  constexpr int kSteps = 10;
  rayLineStriker->setEnabled(true);
  for (int step = 1; step <= kSteps; ++step) {
    // Both ends are read anew at each step, so the line follows an aim that changes while it
    // grows. It takes 10 steps of 0.1 s; step 3 shows three tenths of the way.
    const vec3 from = striker->position();
    draw(*rayLineStriker, from, glm::mix(from, strikerRayEndPoint, static_cast<float>(step) / kSteps));
    co_await seconds(0.1f);
  }
  showLines(true);
  generateRayState = DONE;
}

// --- The slider

void OnBoardingNew::offerSlider() {
  if (isStrikerShot) return;
  ui().SliderNew->object().setActive(true);
  ShouldShootPOwerStriker = true;
}

void OnBoardingNew::withdrawSlider() {
  ui().SliderNew->setValue(0);
  ui().SliderNew->object().setActive(false);
  deactivatePowerSliderAnimationComponent();
}

void OnBoardingNew::onSliderPressedNew() {
  // Set before the check, so that CarromInput rests during a pull that can't shoot too. The
  // sequence started on release clears it.
  isSliderPressed = true;
  if (!ShouldShootPOwerStriker) return;
  initialStrikerPos = striker->localPosition();
  if (notificationState == Step::third || notificationState == Step::byPassThird) takeHintBack(Step::fourth);
}

void OnBoardingNew::onSliderValueChanged() {
  Slider& slider = *ui().SliderNew;
  deactivatePowerSliderAnimationComponent();
  if (!ShouldShootPOwerStriker) slider.setValue(0);
  ui().PowerPanel->setActive(slider.value() != 0);
  namePower(*ui().PowerPanel, slider.value());
}

void OnBoardingNew::onSliderReleasedNew() {
  Slider& slider = *ui().SliderNew;
  // Started before the early returns, since it is what clears isSliderPressed. Its first wait of
  // 0.1 s leaves time for shootStriker to set isStrikerShot, which it then waits on.
  start(DelayForPowerStrikerVariables());
  if (!ShouldShootPOwerStriker || isInterrupted()) slider.setValue(0);
  if (slider.value() == 0) return;
  isSliderPressed = true;  // the board rests during the shot, also when the finger had slipped off before
  IsStrikerShooted = isStrikerTouchedOnce = true;
  initialStrikerPos = striker->localPosition();
  PrevStrikerForceApplied = powerFactor(slider.value());
  showLines(false);
  shootStriker(PrevStrikerForceApplied);
  // The sound still needs the slider's value, so withdrawSlider, which sets it to 0, comes after.
  playStroke(slider.value(), striker->position());
  withdrawSlider();
  ShouldShootPOwerStriker = false;
}

Sequence OnBoardingNew::DelayForPowerStrikerVariables() {
  co_await seconds(0.1f);
  while (isStrikerShot) co_await seconds(0.2f);
  isSliderPressed = false;
}

// --- The shot

void OnBoardingNew::shootStriker(float forceValue) {
  timer = 0;
  isStrikerShot = IsStrickerShooted = true;
  // A force of 0 pushes nothing, yet the flags above are set, so the watch over the shot still
  // runs.
  if (forceValue == 0) return;
  for (const auto& disc : {striker, goti}) {
    // After a miss reInitializeStriker leaves both bodies kinematic, so this is undone before the
    // force is added.
    disc->get<Body>()->setKinematic(false);
    disc->get<Body>()->constraints = kFreezeRotationX | kFreezeRotationZ;
  }
  striker->get<Body>()->addForce(shotForce(GamePlayHand->forward(), kStrikerForce, forceValue));
}

void OnBoardingNew::WaitingForPlayerToShootStriker() {
  if (!isStrikerShot) {
    if (isStrikerTouchedOnce || notificationState != Step::third || hit.tag != tags::kWhite) return;
    notificationState = Step::byPassThird;
    return startSliderHint();
  }
  if ((timer += frameTime()) <= kWatch) return;
  // Once more than 3 seconds have passed, the height decides: at or below 0 the goti has left the
  // board's surface. Otherwise NOT_POTTED, set below, holds CarromInput back until the discs are
  // home.
  if (goti->position().y <= 0) return succeed();
  reInitializeStriker();
  onBoardingState = NOT_POTTED;
}

// On their way back the two pass through each other.
void OnBoardingNew::reInitializeStriker() {
  isStrikerShot = false;
  timer = 0;
  for (const auto& disc : {striker, goti}) {
    disc->get<Body>()->setKinematic(true);
    disc->setActive(true);
    disc->child("shadow")->setActive(true);
    disc->get<restrictYDirection>()->takeOutOfHole();
  }
  goti->setRotation(initialGotiRotation);
  striker->setRotation(initialStrikerRotation);
  start(TweenBackCarromComponents());
}

Sequence OnBoardingNew::TweenBackCarromComponents() {
  IsFirstShot = false;
  co_await seconds(0.1f);
  slideBack(*goti, initialGotiPos);
  slideBack(*striker, initialStrikerPos);
  while (!IsTweenBackStrikerCompletes || !IsTweenBAckCarromenCompletes) co_await seconds(0.1f);
  // Cleared before OnGenerateRays is called, which draws no settled line while it is set.
  IsStrickerShooted = false;
  co_await seconds(0.2f);
  IsTweenBackStrikerCompletes = IsTweenBAckCarromenCompletes = false;
  co_await seconds(0.2f);

  generateRayState = NOT_GENERATING;
  OnGenerateRays();
  while (generateRayState == GENERATING) co_await seconds(0.1f);
  offerSlider();
  startSliderHint();
  // This comes last because it lets CarromInput work again; any earlier, a finger could move the
  // striker during its slide or before the lines are ready.
  onBoardingState = SHOT_STRIKER;
}

Sequence OnBoardingNew::reSetPosition() {
  co_await seconds(1.4f);
  OnGenerateRays();
}

}  // namespace carrom
