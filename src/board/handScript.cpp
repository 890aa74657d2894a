/*
 * Turns a finger on the screen into placing the striker, turning the aim or turning the opening
 * formation, and draws where the shot would go. M_Update drives it each frame: whoever takes input
 * here goes through ExecuteOneOnOneGame, while an opponent's turn is played from received samples
 * by receivePacket. A turn grips the striker with setStrikerGrip, and releaseStrikerHorizontal
 * sets it down once nothing lies beneath. Both ways of playing end in OnGenerateRays, which sweeps
 * the striker's clone and updates lines, foul state and colours. The striker's state is shared
 * with its own script through state().
 */
#include "board/handScript.h"

#include <algorithm>
#include <cmath>

#include "app/MainApp.h"
#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/Pieces.h"
#include "board/resetCarrommenPosition.h"
#include "board/restrictYDirection.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "engine/scene/Resource.h"
#include "engine/system/Storage.h"
#include "engine/widgets/Widgets.h"
#include "match/CarromGame.h"
#include "match/CarromViewController.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "scene/GameManager.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "tourney/play/CashTourneyCampaignManager.h"
#include "tourney/play/CashTourneyUI.h"

namespace carrom {

namespace {

using enum GameManager::GameType;

constexpr vec3 kUp{0, 1, 0};
constexpr float kHandHeight = 3;
constexpr float kRaised = 5;  // the held striker, above the board

constexpr float kGains[] = {7, 20, 40};  // by the player's setting
constexpr float kGlancing = 1.1f;
constexpr float kLeastMovement = 0.05f, kEnoughMovement = 0.3f;  // pixels

constexpr float kLongestAim = 180;
// The second aim line passes through pieces and ghosts, so only what bounds the board or the
// striker itself can cut it short.
constexpr int kSeenByLines = ~(1 << kPieceLayer | 1 << kGhostLayer);

constexpr float kHandFromStriker = 8.822f;  // while the opponent's striker slides
constexpr int kOpponentSeat = 2;
constexpr float kTimeToHint = 3;  // seconds

bool levelOnScreen() {
  const auto screen = navigator().currentScreen;
  return screen == screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN ||
         screen == screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY;
}

// One NaN or infinity spoils the whole batch. The receivers ask this first because std::clamp lets
// a NaN through, which would then end up in a position.
bool finite(const std::vector<float>& samples) {
  return std::all_of(samples.begin(), samples.end(), [](float sample) { return std::isfinite(sample); });
}

// From -180 to 180.
float yawOf(const Object& object) { return angleBetween(0, object.angles().y); }

}  // namespace

CarromBoardScript& handScript::board() const { return *gameManagerScript->carromBoardScript; }
StrikerState& handScript::state() const { return gameManagerScript->m_strikerBehaviorScript->strikerState; }

// With both players at one device, each turn takes input here, whatever isCurrentPlayer says.
bool handScript::takesInput() const { return isCurrentPlayer || gameManagerScript->isLocalMultiplayer; }

// --- Set-up

void handScript::onStart() {
  isStartCalled = true;
  initialPosition = object().position();
  if (!gameManagerScript->isRejoin) object().setActive(false);
}

void handScript::onEnable() {
  // Before onStart has run, initialPosition isn't noted yet, so resetPose would have no place to
  // go back to.
  if (!isStartCalled) return;
  if (gameManagerScript->gameTypeEnum == MULTIPLAYER) offerRotation(false);
  striker->setActive(true);
  // On a rejoin the hand keeps its pose instead of being put back to the start.
  if (CarromBoardScript::isRejoin) return;
  resetPose();
  OnGenerateRays();
}

void handScript::onDisable() { rotateAnimArrow1->setActive(false); }

void handScript::Initialize() {
  practiceModeCurrentCount_ = preferences().getInt(Const::m_practiceCount);
  inGameTutorialState_ = Hint::NONE;
  InitializeVariables();
  RePositionRays();
  showRays(false);  // those of the last game
  if (gameManagerScript->gameTypeEnum != MULTIPLAYER) PracticeModeTurnNumber = 0;
}

void handScript::InitializeVariables() {
  setAimLineOfTable();
  placement_ = rotation_ = {};
  aim_ = {};
  ResetVariables();
  resetPose();
}

void handScript::resetPose() {
  object().setPosition(initialPosition);
  object().setRotation(kNoTurn);
}

void handScript::ResetVariables() {
  fineAim_ = {};
  isStrikerMoving = false;
  testingUpTime_ = touchedTimerTesting_ = movedTimer_ = stationaryTimer_ = 0;
  SetRotationSpeed();
  strikerRayEndPoint_ = reflectVec = vec3(0);
  placement_.stop();
  rotation_.stop();
  aim_.stop();
  offerRotation(false);
  deactivateInGameTutorialArrows();
}

void handScript::setAimLineOfTable() {
  // Levels keep the length they have. Elsewhere a negative length, or no table, means kAimLine; 0
  // is a valid length and makes showRays hide the second line.
  if (levelOnScreen()) return;
  const CarromGame* table = CarromGame::getInstance();
  raylineCarrommenLength = table && table->myCarrommenRayLenght >= 0 ? table->myCarrommenRayLenght : kAimLine;
}

void handScript::SetRotationSpeed() {
  const int setting = AppSettings::Instance().CarromSenstivity;
  // A setting outside the three gains leaves the last speed as it is, rather than reading past the
  // array.
  if (setting >= 0 && setting < static_cast<int>(std::size(kGains))) rotationSpeed_ = kGains[setting];
}

// --- Each frame

void handScript::M_Update() {
  if (isCurrentPlayer || isBlocked()) {
    checkInGameTutorial();
    inGameTutorialTimer_ += frameTime();
  }
  if (isAnimateRotation_) rotateAnimArrow1->turnAbout(rotateAnimArrow1->position(), kUp, 1);
  testingUpTime_ += frameTime();

  // The speed is set anew from the player's setting each frame, so the slower one below lasts only
  // while its conditions hold. Were the order turned round, the slow speed would never be seen.
  SetRotationSpeed();
  touchedTimerTesting_ = testingBool_ ? touchedTimerTesting_ + frameTime() : 0;
  // An aim that has rested long enough on a fitting piece turns slowly from here on, for fine
  // corrections.
  if (touchedTimerTesting_ > fineAim_.testingTimeToStick) {
    const vec3 from = striker->position();
    // On a grazing hit the touched point is nearly as far off as the piece's centre. With the
    // centre 20 away and the touch at 19, the difference of 1 is below 1.1 and the aim stays fast;
    // a touch at 18.5 gives 1.5 and slows it.
    const bool glancing =
        hitCarrommen &&
        glm::distance(from, hitCarrommen->position()) - glm::distance(from, touchedPoint_) < kGlancing;
    if (!glancing) rotationSpeed_ = fineAim_.testingMinSpeed;
  }

  // While the pieces are being set out, neither the finger nor received samples have an effect.
  if (state() != StrikerState::GAME_READY) {
    if (gameManagerScript->gameTypeEnum == MULTIPLAYER) {
      ExecuteMultiplayerGame();
    } else {
      board().isSideOne = gameManagerScript->isPlayerOne;
      ExecuteOneOnOneGame();
    }
  }
  // Turning and sliding may leave the hand at another height; this brings it back every frame and
  // leaves x and z alone.
  const vec3 position = object().position();
  object().setPosition({position.x, kHandHeight, position.z});
}

void handScript::ExecuteMultiplayerGame() {
  const auto& app = MainApp::m_mainApp;
  if (!gameManagerScript->isLocalMultiplayer && !(app && app->IsLoggedIn())) return;
  if (takesInput())
    ExecuteOneOnOneGame();
  else
    receivePacket();
}

// --- The player's finger

bool handScript::mayTouch() const {
  // Nothing is taken while a dialog is open. In the two campaign modes the HUD must exist and not
  // ask for a pause; in the others the formation must be complete.
  if (DialogManagerUI::isDialogShown) return false;
  switch (gameManagerScript->gameTypeEnum) {
    case ONE_PLAYER_CAMPAIGN: {
      const auto& hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
      return hud && !hud->ReturnNeedToPause();
    }
    case CASH_TOURNEY_CAMPAIGN: {
      const auto& hud = CashTourneyUI::m_CashTourneyUI;
      return hud && !hud->ReturnNeedToPause();
    }
    default:
      return board().resetCarrommenScript->isCarrommenSet;
  }
}

void handScript::ExecuteOneOnOneGame() {
  drawAim();
  const auto& fingers = touches();
  if (!mayTouch() || state() == StrikerState::STRIKER_SHOT || state() == StrikerState::NO_STATE) return;
  // While mayTouch refuses input, the end of a touch goes unseen. A striker still marked as held
  // by a finger that is gone is therefore released here, on the first frame that allows it.
  if (fingers.empty() && fingerHolds_) TouchEnded();  // it was lifted behind a dialog
  if (fingers.size() != 1) return;
  finger_ = fingers.front();
  // A finger that a widget has claimed must not move the striker or the aim as well.
  if (const auto* widgets = Engine::get().find<Widgets>(); widgets && widgets->owns(finger_.id)) return;
  inGameTutorialTimer_ = 0;
  switch (finger_.phase) {
    case Touch::Phase::kBegan:
      JustTouched();
      break;
    case Touch::Phase::kMoved:
      TouchMoved();
      break;
    case Touch::Phase::kStationary:
      TouchStationary();
      break;
    case Touch::Phase::kEnded:
      TouchEnded();
      break;
    case Touch::Phase::kCancelled:
      fingerHolds_ = false;
      break;
  }
}

// The angle is in radians from -pi to pi, measured on the screen around the projected point. A
// finger off by (0, 5) gives about 1.57. Callers compare two such angles, so both must be taken
// around the same point.
float handScript::fingerAngle(vec3 around) const {
  const vec2 way = finger_.position - vec2(camera->toScreen(around));
  return std::atan2(way.y, way.x);
}

// Another finger goes on from where it is.
void handScript::followFinger() {
  // Without this, the angle between the old finger and the new one would count as movement and
  // make the aim jump.
  if (std::exchange(currentFingureId_, finger_.id) != finger_.id)
    touchedAngel_ = fingerAngle(striker->position());
}

void handScript::JustTouched() {
  // testingUpTime_ has been running since the last finger was lifted. After a short lift the
  // resting time is kept, so fine aiming goes on where it was; after a longer one it starts over.
  if (testingUpTime_ >= fineAim_.testingFingerUpTime) touchedTimerTesting_ = 0;
  testingUpTime_ = touchedTime_ = movedTimer_ = stationaryTimer_ = 0;
  currentFingureId_ = finger_.id;
  touchedAngel_ = fingerAngle(striker->position());

  const Ray ray = camera->ray(finger_.position);
  const Hit hit = castRay(ray.from, ray.direction, kAnyDistance, kAllLayers, true);
  const CarromGame* table = CarromGame::getInstance();
  const bool firstTurn =
      CarromViewController::getInstance() ? table && table->turnNumber == 1 : PracticeModeTurnNumber == 1;
  isBoardTouched_ = hit.tag == tags::kBoard;
  if (hit.tag == tags::kStriker || hit.tag == tags::kStrikerClone) {
    // A lit highlight means the striker is already held above a piece. It needs no new grip;
    // switching the light off lets moveStrikerHorizontal follow the finger again.
    if (IsHighLighterOn_)
      SetIsHighLighterOn(false);
    else
      setStrikerGrip();
    // This comes after setStrikerGrip, which clears the flag.
    fingerHolds_ = true;
    sendMoveStrikerPacket(true);
  } else if (firstTurn && hit.tag == tags::kWhite && !board().level()) {
    offerRotation(false);
    state() = StrikerState::ROTATE_CARROMMEN;
    // The angle taken above was around the striker. TouchMoved measures around the formation, so
    // the start must be taken there too, or the first step would be wrong.
    touchedAngel_ = fingerAngle(board().carrommenParent->position());
  }
}

void handScript::TouchMoved() {
  if (isStrikerHeld_) {
    advanceHint(Hint::MOVE_STRIKER, Hint::AIM_STRIKER);
    moveStrikerHorizontal();
  } else if (state() == StrikerState::ROTATE_CARROMMEN) {
    const float before = touchedAngel_;
    touchedAngel_ = fingerAngle(board().carrommenParent->position());
    const bool sameSide = (before > 0) == (touchedAngel_ > 0);  // else the angle jumps by a whole turn
    // From 3.1 to -3.1 the difference would be 6.2 radians, which is 93 degrees of the formation,
    // for a tiny movement. The test also drops a step across 0, but from 0.02 to -0.02 that loses
    // a mere 0.6 degrees.
    const float step = sameSide ? before - touchedAngel_ : 0;
    rotateCarromemen(step);
    if (gameManagerScript->gameTypeEnum == MULTIPLAYER) rotation_.gather(step);
    // This is called in other modes too; there nothing has been gathered, so the empty batch ends
    // it before anything is sent or turned.
    sendRotateCarrommen(false);
  } else if (!board().isSlider) {
    stationaryTimer_ = 0;
    // Only a finger that came down on the board may turn the aim; one that began elsewhere and
    // slid onto it may not.
    if (!isBoardTouched_) return;
    advanceHint(Hint::AIM_STRIKER, Hint::SHOOT_STRIKER);
    rotationHandTest();
  }
}

void handScript::TouchStationary() {
  if (isStrikerHeld_) {
    sendMoveStrikerPacket(true);
  } else if (!board().isSlider) {
    followFinger();
    OnGenerateRays();
  }
  stationaryTimer_ += frameTime();
  // After a tenth of a second at rest the finger has to pass kLeastMovement again, so its
  // trembling doesn't turn the aim.
  if (stationaryTimer_ > 0.1f) movedTimer_ = 0;
}

void handScript::TouchEnded() {
  fingerHolds_ = false;
  testingUpTime_ = movedTimer_ = stationaryTimer_ = 0;
  // What is sent depends on the state during the touch, so this has to come before the state is
  // set to READY_TO_SHOOT. Passing true sends what is gathered without waiting for the clock.
  if (state() == StrikerState::ROTATE_CARROMMEN)
    sendRotateCarrommen(true);
  else if (std::exchange(isBoardTouched_, false))
    sendAimPacket(true);
  // GAME_READY stays: lifting a finger must not allow a shot while the pieces are still being set
  // out.
  if (state() != StrikerState::GAME_READY) state() = StrikerState::READY_TO_SHOOT;
  if (isStrikerHeld_) releaseStrikerHorizontal();
}

// Lifts the striker off the board and hides the aim lines. The completion flag is false at the
// start and true at the end, and drop() waits for it. Gravity and the board's collider stay off
// until releaseStrikerHorizontal finds a free place.
void handScript::setStrikerGrip() {
  setStrikerGripComplete_ = fingerHolds_ = false;
  setBoardTouchable(false);
  isStrikerHeld_ = true;
  striker->get<Body>()->gravity = false;
  state() = board().tempState = StrikerState::PLACE_STRIKER;
  const vec3 position = striker->position();
  if (takesInput()) moveStriker({position.x, kRestHeight + kRaised, position.z});
  // With the striker at x 10 and the hand at 4 this is 6; when slideStriker moves the striker to
  // 12, the hand goes to 6 and the gap stays.
  strikerFromHand_ = position.x - object().position().x;
  showRays(false);
  if (gameManagerScript->gameTypeEnum == MULTIPLAYER || gameManagerScript->isPlayerOne)
    navigator().SetPowerStrikerAndOppHUD(false);
  setStrikerGripComplete_ = true;
}

// The clone must go wherever the striker goes, since the sweeps for the aim and for a free place
// start from it.
void handScript::moveStriker(vec3 position) {
  striker->setPosition(position);
  strikerClone->object().setPosition(position);
}

void handScript::setBoardTouchable(bool touchable) {
  if (const auto& model = gameManagerScript->carromBoard) model->get<BoxCollider>()->setEnabled(touchable);
}

void handScript::moveStrikerHorizontal() {
  const float depth = camera->object().position().y;
  // While the place is blocked and the highlight lit, the striker keeps its x; it has to be
  // touched itself before it follows a finger again.
  slideStriker(IsHighLighterOn_ ? striker->position().x : camera->toWorld({finger_.position, depth}).x);
}

void handScript::slideStriker(float x) {
  // The striker can't leave its baseline, however far the finger goes to the side.
  x = std::clamp(x, -kBaselineHalf, kBaselineHalf);
  const vec3 position = striker->position(), hand = object().position();
  moveStriker({x, position.y, position.z});
  object().setPosition({x - strikerFromHand_, hand.y, hand.z});
  sendMoveStrikerPacket(true);
}

void handScript::releaseStrikerHorizontal() {
  moveStriker(striker->position());
  // The clone is swept straight down. If a piece lies beneath, the striker stays held and lit,
  // without gravity, and the power control is hidden until a later release succeeds.
  if (isPiece(strikerClone->sweep(-kUp).tag)) {
    SetIsHighLighterOn(true);
    navigator().SetPowerStrikerAndOppHUD(false);
    return;
  }
  SetIsHighLighterOn(false);
  setBoardTouchable(true);
  // This must be cleared before OnGenerateRays below, which otherwise hides the lines and returns.
  isStrikerHeld_ = false;
  striker->get<Body>()->gravity = true;
  state() = StrikerState::READY_TO_SHOOT;
  navigator().SetPowerStrikerAndOppHUD(true);
  sendMoveStrikerPacket(false);
  OnGenerateRays();
}

void handScript::SetIsHighLighterOn(bool on) {
  IsHighLighterOn_ = on;
  for (Object* child : striker->children())
    if (child->name == "Highlight") child->setActive(on);
}

void handScript::rotationHandTest() {
  followFinger();
  const float presentAngel = fingerAngle(striker->position());
  const float turn = aimTurn(touchedAngel_, presentAngel, rotationSpeed_);
  // Despite its name this sums up pixels of movement, not time. It stops growing once it has
  // passed kEnoughMovement.
  if (movedTimer_ < kEnoughMovement) movedTimer_ += glm::length(finger_.movement);
  const float yaw = yawOf(object()) + turn;
  // The aim must keep pointing across the board. On side one, a yaw of 88 and a turn of 5 make 93,
  // which isn't below 90, so the turn is refused; on the other side the yaw has to stay beyond 90
  // either way.
  const bool towardsBoard = board().isSideOne ? std::abs(yaw) < 90 : std::abs(yaw) > 90;
  // The angle moves on even when the turn is refused, so refused movement doesn't pile up and come
  // out in one jump later.
  touchedAngel_ = presentAngel;
  turnAim(movedTimer_ > kLeastMovement && towardsBoard ? turn : 0, false);
}

void handScript::turnAim(float degrees, bool last) {
  // Turning about the striker changes the hand's place as well as its direction, which is why an
  // aim sample holds x, z and yaw.
  object().turnAbout(striker->position(), kUp, degrees);
  OnGenerateRays();
  sendAimPacket(last);
}

void handScript::rotateCarromemen(float step) {
  constexpr float kTurnOfStep = 15;  // degrees for a radian of the finger
  Object& formation = *board().carrommenParent;
  // A step of 0.1 radians turns the formation by 1.5 degrees.
  formation.turnAbout(formation.position(), kUp, step * kTurnOfStep);
}

void handScript::offerRotation(bool offer) {
  isAnimateRotation_ = offer;
  rotateAnimArrow1->setActive(offer);
}

void handScript::activateRotationAnimPractice() {
  if (PracticeModeTurnNumber <= 1) offerRotation(true);
  board().letFormationTurn(true);
}

// --- The aim lines

void handScript::showRays(bool show) {
  rayLineStriker->setEnabled(show);
  rayLineCarrommen->setEnabled(show && raylineCarrommenLength != 0);
  strikerRayClone->object().setActive(show);
}

void handScript::RePositionRays() {
  for (const auto& line : {rayLineStriker, rayLineCarrommen}) line->from = line->to = vec3(0);
  touchedPoint_ = vec3(0);
}

void handScript::drawAim() {
  rayLineStriker->from = striker->position();
  rayLineStriker->to = strikerRayEndPoint_;
}

void handScript::OnGenerateRays() {
  // setStrikerGrip marks the striker as held at the start of an opponent's turn too. No finger
  // here would ever release it, so the mark is dropped and the opponent's aim can be shown.
  if (!takesInput()) isStrikerHeld_ = false;
  showRays(!isStrikerHeld_);
  if (isStrikerHeld_) return;

  const vec3 position = striker->position();
  // A lifted striker would be swept above the pieces, so both bodies go down to rest height before
  // the sweep.
  moveStriker({position.x, kRestHeight, position.z});
  // A sweep of the clone, unlike a thin ray, also finds pieces that the striker would touch only
  // with its edge.
  const Hit hit = strikerClone->sweep(object().forward(), kLongestAim);
  touchedPoint_ = hit.point;
  const bool atPiece = isPiece(hit.tag);
  board().carrommenStrike = atPiece;
  board().boundaryStrike = hit && !atPiece;
  if (atPiece)
    GenerateRaysForCarromMen(hit);
  else
    GenerateRayForBoundary(hit);
  drawAim();

  // Levels know no such fouls.
  const bool level = gameManagerScript->gameTypeEnum >= ONE_PLAYER_CAMPAIGN;
  // plannedShot reads through hitCarrommen, which is set only when a piece was hit. So atPiece is
  // asked first, and GenerateRaysForCarromMen has to have run.
  const CarromenState foul = atPiece && !level ? foulOf(plannedShot()) : CarromenState::NO_STATE;
  // In a level, an aim at a piece leaves the board's value alone; an aim anywhere else sets it to
  // NO_STATE.
  if (!level || !atPiece) board().carromenState = foul;
  const bool legal = foul == CarromenState::NO_STATE;
  rayLineStriker->material = resource<Material>(legal ? "aim" : "aim foul");
  strikerRayClone->material = resource<Material>(legal ? "aim circle" : "aim circle foul");
  if (!legal) rayLineCarrommen->setEnabled(false);
}

void handScript::GenerateRaysForCarromMen(const Hit& hit) {
  const std::string& own = board().isSideOne ? tags::kWhite : tags::kBlack;
  // This looks at the piece aimed at before, so it must come ahead of the next assignment. In
  // freestyle the same piece must be hit again; otherwise it is enough that the former one had the
  // shooter's colour.
  testingBool_ = hitCarrommen && (GameManager::isFreestyle ? hitCarrommen->name == hit.object->name
                                                           : hitCarrommen->tag == own);
  hitCarrommen = hit.object;

  const PieceContact contact = contactWithPiece(striker->position(), hit.point, hit.object->position());
  angle = contact.direction;
  strikerRayEndPoint_ = contact.strikerCentre;
  strikerRayClone->object().setPosition(strikerRayEndPoint_);
  strikerRayClone->object().setActive(!contact.near);

  // The line follows the way the struck piece would take, for the table's length or up to the
  // wall, whichever comes first.
  const vec3 way = towards(angle), end = hit.point + way * raylineCarrommenLength;
  const Hit wall = testLine(hit.point, end, kSeenByLines);
  const bool stopped = wall.tag == tags::kBoundary || wall.tag == tags::kStriker;
  drawPath(hit.point + way * kAimRadius * 1.5f, stopped ? wall.point : end);
}

void handScript::GenerateRayForBoundary(const Hit& hit) {
  // Forgetting the piece keeps an aim that returns from the wall from counting as still resting on
  // it.
  hitCarrommen = nullptr;
  if (!hit) return;  // the lines stay where they were
  vec3 way = hit.point - striker->position();
  way.y = 0;
  angle = directionOf(-way);
  reflectVec = reboundFrom(way, hit.normal);
  // The striker's centre is one radius off the wall when its edge touches, so the circle is drawn
  // there and the rebound starts from it.
  strikerRayEndPoint_ = hit.point + hit.normal * kAimRadius;
  strikerRayClone->object().setPosition(strikerRayEndPoint_);

  // Half of the rebound is drawn: a vector 60 long gives a line of 30, or a shorter one if
  // something stops it first.
  const Hit wall =
      castRay(strikerRayEndPoint_, glm::normalize(reflectVec), glm::length(reflectVec) / 2, kSeenByLines);
  const bool stopped = wall.tag == tags::kBoundary || wall.tag == tags::kSurface;
  drawPath(strikerRayEndPoint_, stopped ? wall.point : strikerRayEndPoint_ + reflectVec / 2.f);
}

void handScript::drawPath(vec3 from, vec3 to) {
  constexpr float kHeight = 3;
  rayLineCarrommen->from = {from.x, kHeight, from.z};
  rayLineCarrommen->to = {to.x, kHeight, to.z};
}

// Gathers what foulOf needs to judge the piece now aimed at; hitCarrommen must not be null.
PlannedShot handScript::plannedShot() const {
  const bool points = GameManager::isFreestyle;
  const bool near = board().isSideOne;
  PlannedShot shot{.tag = hitCarrommen->tag, .z = hitCarrommen->position().z, .points = points};
  shot.queenCovered = board().isQueenCover;
  const auto& [one, two] = restrictYDirection::potted;
  // Each colour is summed over both tallies: {2, 1} and {1, 3} make 3 white and 4 black. Freestyle
  // counts all 7; otherwise the near shooter gets 3 and the far one 4.
  const int white = one[0] + two[0], black = one[1] + two[1];
  if (points) {
    shot.mine = isCurrentPlayer;
    shot.fromNear = CarromGame::getInstance() ? isCurrentPlayer == CarromBoardScript::IsRotateCamera() : near;
    shot.potted = white + black;
  } else {
    shot.mine = takesInput();
    // The players sit opposite each other, so if this player is on the far side and the shot isn't
    // theirs, it comes from the near side.
    shot.fromNear = shot.mine == near;
    shot.potted = shot.fromNear ? white : black;
  }
  return shot;
}

// --- Live samples

// Two kinds are never gathered at once, so they share one clock.
bool handScript::isTimeToSend(bool last) {
  // Time is added by each call, so this relies on being asked once a frame. With moveStrikerTimer
  // at 0.1 and frames of 0.03, the fourth call, at 0.12, lets the batch go.
  touchedTime_ += frameTime();
  if (!last && touchedTime_ <= moveStrikerTimer) return false;
  touchedTime_ = 0;
  return true;
}

void handScript::sendMoveStrikerPacket(bool isHeld) {
  if (gameManagerScript->gameTypeEnum != MULTIPLAYER) return;
  placement_.gather(striker->position().x);
  // Until the time has come, samples stay gathered. Letting go of the striker counts as the last
  // one and sends at once.
  if (!isTimeToSend(!isHeld)) return;
  const auto batch = placement_.take();
  if (const auto& table = CarromViewController::getInstance())
    MainApp::m_mainApp->getAppDelegate().sendMoveCarromPosition(table->m_tableId, kOpponentSeat, batch,
                                                                isHeld);
}

void handScript::sendAimPacket(bool isEnded) {
  if (gameManagerScript->gameTypeEnum != MULTIPLAYER) return;
  const vec3 position = object().position();
  aim_.gather({position.x, position.z, object().angles().y});
  if (isTimeToSend(isEnded)) setAimPacket();
}

void handScript::setAimPacket() {
  std::vector<float> x, z, yaw;
  for (const AimSample& sample : aim_.take()) {
    x.push_back(sample.x);
    z.push_back(sample.z);
    yaw.push_back(sample.yaw);
  }
  if (const auto& table = CarromViewController::getInstance())
    MainApp::m_mainApp->getAppDelegate().sendAimStriker(table->m_tableId, kOpponentSeat, x, z, yaw);
}

void handScript::sendRotateCarrommen(bool finalRotation) {
  if (isTimeToSend(finalRotation)) sendRotateCarrommenPacket();
}

// Each batch repeats its last step, so the formation takes that step twice here too.
void handScript::sendRotateCarrommenPacket() {
  auto batch = rotation_.take();
  if (batch.empty()) return;
  // From steps 0.1 and 0.2 the batch becomes 0.1, 0.2, 0.2, and the formation here turns by
  // another 0.2. Both sides come to 0.5 and lie alike.
  rotateCarromemen(batch.back());
  batch.push_back(batch.back());
  if (const auto& table = CarromViewController::getInstance())
    MainApp::m_mainApp->getAppDelegate().sendRotateCarrommen(table->m_tableId, kOpponentSeat, batch, 0);
}

void handScript::receiveMovePacket(std::vector<float> strikerX, bool isHeld) {
  if (!finite(strikerX)) return;
  isStrikerMoving = isHeld;
  // A received place is held to the same range that slideStriker keeps for the player here.
  for (float& x : strikerX) x = std::clamp(x, -kBaselineHalf, kBaselineHalf);
  placement_.receive(std::move(strikerX));
}

void handScript::receiveAimPacket(const std::vector<float>& moveX, const std::vector<float>& moveY,
                                  const std::vector<float>& moveAngle) {
  if (!finite(moveX) || !finite(moveY) || !finite(moveAngle)) return;
  // The three lists belong together by index. If they differ in length, as 5, 4 and 5, only the
  // first 4 samples are used; moveY holds the z.
  std::vector<AimSample> batch(std::min({moveX.size(), moveY.size(), moveAngle.size()}));
  for (std::size_t i = 0; i < batch.size(); ++i) batch[i] = {moveX[i], moveY[i], moveAngle[i]};
  aim_.receive(std::move(batch));
}

void handScript::receiveRotateCarrommen(std::vector<float> moveAngle) {
  if (!finite(moveAngle)) return;
  // Steps left from the batch before are turned through at once, ahead of the new ones.
  finishRotation();
  rotation_.receive(std::move(moveAngle));
}

void handScript::rotateCarromemenReplay() {
  if (const auto step = rotation_.next()) rotateCarromemen(*step);
}

// Each step goes on from the one before: were some left out, the formation would lie otherwise than theirs.
void handScript::finishRotation() {
  while (rotation_.playing()) rotateCarromemenReplay();
}

void handScript::receivePacket() {
  moveStriker(striker->position());
  drawAim();
  Object& hand = object();
  // The order decides what is shown. A received final position ends all playback, but the
  // formation's remaining steps are taken before the board is set. Otherwise a frame plays one aim
  // sample, or else one formation step, or else one placement.
  if (board().isCarromPositionReceived) {
    aim_.stop();
    placement_.stop();
    isStrikerMoving = false;
    finishRotation();
    board().setCarormPosition();
  } else if (const auto sample = aim_.next()) {
    // The opponent's hand must be on the far side as seen from this player. A sample from the
    // wrong side is used up without effect.
    const bool fromTheirSide = board().isSideOne ? sample->z > 0 : sample->z < 0;
    if (!fromTheirSide) return;
    const vec3 angles = hand.angles();
    hand.setPosition({sample->x, hand.position().y, sample->z});
    hand.setAngles({angles.x, sample->yaw, angles.z});
    OnGenerateRays();
  } else if (rotation_.playing()) {
    rotateCarromemenReplay();
  } else if (const auto x = placement_.next()) {
    const vec3 place(*x, striker->position().y, striker->position().z);
    moveStriker(place);
    // Placement samples hold only the striker's x, so the hand is put at a fixed distance behind
    // it, against its own direction.
    const vec3 behind = place - hand.forward() * kHandFromStriker;
    hand.setPosition({behind.x, hand.position().y, behind.z});
    OnGenerateRays();
  }
}

// --- Turns

void handScript::commonTaskOnTurnChanged(bool retainShot) {
  object().setActive(true);
  inGameTutorialState_ = Hint::MOVE_STRIKER;
  deactivateInGameTutorialArrows();
  object().setRotation(kNoTurn);
  aim_.stop();
  isStrikerHeld_ = isStrikerMoving = fingerHolds_ = false;
  isCurrentPlayer = retainShot;
}

void handScript::ResetOnTurnChangedPracticeMode(bool IsResetButtonClicked) {
  RePositionRays();
  // After a reset the lines are drawn again; on an ordinary turn the striker is gripped first.
  // Either way drop() then sets it down.
  if (IsResetButtonClicked)
    start(DelayForRayAfterReset());
  else
    setStrikerGrip();
  logicForCountingShotsInOnePlayerCampaign();
  WaitToCallHorizontal();
}

void handScript::resetOnTurnChangedMultiPlayerMode() {
  // Emptied so that no placement from the last turn is sent or played in this one.
  placement_ = {};
  RePositionRays();
  setStrikerGrip();
  board().SetOppScoreBoard();
}

void handScript::WaitToCallHorizontal() {
  // Whatever drop still waits is stopped first, so the striker isn't released twice.
  stopSequences("drop");
  start(drop(), "drop");
}

Sequence handScript::drop() {
  const bool opening = gameManagerScript->gameTypeEnum < ONE_PLAYER_CAMPAIGN;
  // At least one frame passes before the release. Outside levels it also waits for the formation,
  // since a piece still on its way could be missed beneath the striker.
  do co_await frameEnd();
  while (!setStrikerGripComplete_ || (opening && !board().resetCarrommenScript->isCarrommenSet));
  releaseStrikerHorizontal();
}

Sequence handScript::DelayForRayAfterReset() {
  OnGenerateRays();
  co_await seconds(0.1f);
  OnGenerateRays();
}

void handScript::resetOnShootStriker() {
  // The shot counts as practice only if the player got through the hints for moving and aiming.
  // The stored count is what later ends the hints.
  if (inGameTutorialState_ == Hint::SHOOT_STRIKER)
    preferences().setInt(Const::m_practiceCount, ++practiceModeCurrentCount_);
  inGameTutorialState_ = Hint::NONE;
  deactivateInGameTutorialArrows();
  isStrikerMoving = false;
  offerRotation(false);
  showRays(false);
}

bool handScript::checkForGettingIntoLoopForCountingShotsInOnePlayerCampaign() const {
  return gameManagerScript->gameTypeEnum == ONE_PLAYER_CAMPAIGN &&
         navigator().currentScreen == screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN;
}

void handScript::logicForCountingShotsInOnePlayerCampaign() {
  if (navigator().currentScreen == screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY) {
    ++countOfShotsOnePlayerCampaign;
    CashTourneyCampaignManager::m_CashTourneyCampaignManager->checkForTimer();
  } else if (checkForGettingIntoLoopForCountingShotsInOnePlayerCampaign()) {
    SinglePlayerCampaignManager& campaign = *SinglePlayerCampaignManager::m_SinglePlayerCampaignManager;
    // This runs as a turn begins, so the shot about to come isn't reported yet: from 0 the count
    // goes to 1 and the campaign is told 0.
    campaign.SetnumberOfShots(++countOfShotsOnePlayerCampaign - 1);
    if (const auto level = campaign.mode())
      level->countOfLastShotCarromenPotted = static_cast<int>(level->carromenPotted.size());
  }
}

// --- Hints for new players

bool handScript::isBlocked() const { return IsHighLighterOn_ && takesInput(); }

// Without the power slider nothing else tells what to do about a blocked striker, so that hint is for
// everybody.
void handScript::checkInGameTutorial() {
  if (inGameTutorialTimer_ <= kTimeToHint) return;
  if (isBlocked()) {
    // Hiding comes first because it clears the other text and sets the timer to 0, so the hint for
    // a blocked striker is shown again about every three seconds.
    deactivateInGameTutorialArrows();
    return activateInGameMoveStrikerTutorial();
  }
  if (!MainApp::m_mainApp) return;
  const auto& features = MainApp::m_mainApp->gameFeatureAllowed;
  if (!features || !features->inGameTutorialEnable || practiceModeCurrentCount_ >= features->practiceMaxCount)
    return;
  inGameTutorialTimer_ = 0;
  if (inGameTutorialState_ == Hint::MOVE_STRIKER)
    activateInGameMoveStrikerTutorial();
  else if (inGameTutorialState_ == Hint::AIM_STRIKER)
    activateInGameAimTutorial();
}

void handScript::activateInGameMoveStrikerTutorial() {
  showHint(*tutorialMoveTextMesh, striker->localPosition().z);
}

void handScript::activateInGameAimTutorial() {
  showHint(*tutorialRotateTextMesh, striker->localPosition().z < 0 ? 28.f : -15.f);
}

void handScript::showHint(Object& text, float z) {
  const bool near = striker->localPosition().z < 0;
  constexpr float kTextFromArrows = 7;
  const vec3 place = arrowParent->localPosition();
  arrowParent->setLocalPosition({place.x, place.y, z});
  // On the far side both the offset and the text are turned round, so that it reads upright from
  // there.
  text.setLocalPosition({0, 0, near ? kTextFromArrows : -kTextFromArrows});
  text.setLocalAngles({0, near ? 0.f : 180.f, 0});
  text.setActive(true);
  arrowParent->setActive(true);
}

void handScript::advanceHint(Hint from, Hint to) {
  // A step is left only from its own place in the order, so aiming before the striker was moved
  // doesn't skip ahead. The arrows go away in any case.
  if (inGameTutorialState_ == from) inGameTutorialState_ = to;
  deactivateInGameTutorialArrows();
}

void handScript::deactivateInGameTutorialArrows() {
  inGameTutorialTimer_ = 0;
  for (const auto& shown : {arrowParent, tutorialMoveTextMesh, tutorialRotateTextMesh})
    shown->setActive(false);
}

}  // namespace carrom
