/*
 * Follows one piece or the striker through a shot by its height and its touches. The pocket's
 * trigger marks it and pulls it down; the check in each frame then reports it below kPotted and
 * removes it below kFallen, where an online table also judges what it means for the turn. For
 * touches, the board's carrommenStrike and boundaryStrike say that the striker's first touch is
 * still to come. The end of that touch steers the struck piece or the striker along the aim and
 * clears both flags, so later touches are left to physics.
 */
#include "board/restrictYDirection.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "board/triggerEnterCheck.h"
#include "campaign/LevelManager.h"
#include "scene/GameManager.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"
#include "tourney/play/CashTourneyPointCalculator.h"

namespace carrom {

namespace {

using enum CarromenState;
using enum GameManager::GameType;

constexpr float kMostLift = 0.1f;                           // of a piece during a shot, above where it rests
// They must stay in this order, since a falling piece is reported at -2 before it is removed at
// -20.
constexpr float kPotted = -2, kUnseen = -5, kFallen = -20;  // heights; the net hides what is lower
constexpr vec3 kParked{500, 500, 0};
constexpr int kStrikerFine = 10;  // points

screenItendifier screen() { return MainApplication::screenSwitcher->currentScreen; }

// There pieces only sound and fall: the board and the hand of matches are none of theirs.
bool inTutorial() { return screen() == screenItendifier::ONBOARDING_SCREEN; }

// What one hears when a piece or the striker touches a piece or the frame.
std::string soundOf(bool striker, bool frame) {
  if (frame) return striker ? SoundManager::getRandomBounce() : SoundManager::CarromenHittingBorder;
  return striker ? SoundManager::StrikerHittingCarromen : SoundManager::getRandomCarrommenColl();
}

float volumeAt(float speed) {
  constexpr float kLoud = 80;  // units a second
  // A speed of 40 gives half volume; 2 would give 0.025 and is raised to 0.05, and anything above
  // 80 stays at 1.
  return std::clamp(speed / kLoud, 0.05f, 1.f);
}

}  // namespace

void restrictYDirection::ReInitializeScore() {
  std::fill_n(&potted[0][0], 6, 0);
  std::fill_n(&pottedThisTurn[0][0], 6, 0);
  tempPlayerOneQueen = tempPlayerTwoQueen = 0;
}

CarromBoardScript& restrictYDirection::board() const { return *gameManagerScript_->carromBoardScript; }
handScript& restrictYDirection::hand() const { return *gameManagerScript_->handScriptRef; }
bool restrictYDirection::isStriker() const { return object().tag == tags::kStriker; }

void restrictYDirection::onCreate() {
  gameManagerScript_ = find<GameManager>(true);
  body_ = object().get<Body>();
  shadow_ = object().child("shadow");
}

void restrictYDirection::onEnable() {
  // A sunk piece was hidden with this still set; without the reset it would stay in the sinking
  // branch of UpdateCheck when it is shown again.
  isSinking_ = false;
  if (isStriker() || !shadow_) return;
  shadow_->setLocalPosition({});
  shadow_->setActive(true);
}

void restrictYDirection::onFrame() {
  followWithShadow();
  UpdateCheck();
}

// It falls a little outwards, as under a lamp above the middle.
void restrictYDirection::followWithShadow() {
  if (!shadow_) return;
  // A piece at x = 40 has its shadow at 41, and one in the middle has it right below.
  const vec3 position = object().position() * (1 + 1 / 40.f);
  // A coordinate that is infinite or not a number becomes 0, so it never reaches the shadow.
  const auto held = [](float coordinate) { return std::isfinite(coordinate) ? coordinate : 0; };
  shadow_->setPosition({held(position.x), shadow_->position().y, held(position.z)});
}

void restrictYDirection::UpdateCheck() {
  const vec3 position = object().position();
  if (!inTutorial() && board().tempState == StrikerState::STRIKER_SHOT &&
      position.y > kRestHeight + kMostLift) {
    // Stops a piece that is knocked upwards and sets it back at rest height; its motion along the
    // board goes on.
    body_->velocity.y = 0;
    object().setPosition({position.x, kRestHeight, position.z});
  }
  if (isSinking_) {  // the next turn may begin before it is down
    // A kinematic body no longer falls by itself and might never reach kUnseen, so it is hidden at
    // once. The return skips reporting and judging, because a sinking piece has been counted
    // already.
    if (position.y < kUnseen || body_->kinematic()) object().setActive(false);
    return;
  }
  if (position.y < kPotted && !inTutorial()) reportPotted();
  // The position is read again here, as the copy above is out of date if the report moved the
  // piece.
  if (object().position().y < kFallen) remove();  // a level may have put it back at once
}

void restrictYDirection::reportPotted() {
  const int number = pieceNumber(object());
  const auto level = board().level();
  const auto mode = level ? level->mode() : nullptr;
  // A piece stays between kPotted and kFallen for several frames and is reported in each, so both
  // lists are searched before it is added.
  const auto knows = [number](const std::vector<int>& pieces) {
    return std::find(pieces.begin(), pieces.end(), number) != pieces.end();
  };
  if (gameManagerScript_->gameTypeEnum == MULTIPLAYER && !knows(board().pottedCarromMen))
    board().pottedCarromMen.push_back(number);
  if (!mode) return;
  if (isStriker())  // whose number a piece of a large layout has too
    board().carromenState = FOUL_STATE;
  else if (!knows(mode->carromenPotted))
    mode->SetCarrommentPotted(object(), object().position());
}

void restrictYDirection::remove() {
  play(SoundManager::getRandomMultiCarrommenPot());
  if (!inTutorial() && gameManagerScript_->gameTypeEnum == MULTIPLAYER) judgePotted();
  // Where this device plays the shot, a piece is switched off. The striker, and pieces of an
  // opponent's shot, stay active but are made kinematic and parked far from the board.
  if (!isStriker() && (inTutorial() || hand().takesInput())) {
    object().setActive(false);
    return;
  }
  body_->setKinematic(true);
  object().setPosition(kParked);
}

void restrictYDirection::judgePotted() {
  CarromenState& state = board().carromenState;
  const std::string& tag = object().tag;
  if (isStriker()) {
    state = FOUL_STATE;
    (gameManagerScript_->isPlayerOne ? GameManager::playerOneScore : GameManager::PlayerTwoScore) -=
        kStrikerFine;
    return;
  }
  const vec3 position = object().position();
  if (tag != tags::kQueen) board().Pot_CarromMen_Dictionary[object().name] = {position.x, position.z};
  // Outside freestyle a colour is one's own if being white matches being side one: for a black
  // piece on side two both are false, so it counts. The queen counts for either side.
  const bool own =
      tag == tags::kQueen || (!GameManager::isFreestyle && (tag == tags::kWhite) == board().isSideOne);
  // The comparison keeps a foul from being overwritten by a piece that drops after the striker.
  if (own && hand().isCurrentPlayer && state > FOUL_STATE) state = POTTED_STATE;
}

void restrictYDirection::setCarrommenFall() {
  // Called while the body is in the trigger, so one that came in too fast is left alone until
  // holeDetected has marked it.
  if (!isHoleDetected_ || body_->kinematic()) return;
  // With the constraints gone the body can drop and tilt; they come back when it leaves the
  // trigger upwards.
  body_->constraints = 0;
  if (inTutorial() || hand().takesInput()) {
    // Each call takes 3% off the sideways speed and adds 2 downwards: 100 along x becomes 97, then
    // 94.09, so the piece drops instead of crossing the hole.
    body_->velocity = body_->velocity * vec3(0.97f, 1, 0.97f) - vec3(0, 2, 0);
    body_->addForce({0, -3, 0});
  } else {
    body_->addTorque({std::rand() % 100, 0, 0});
  }
}

void restrictYDirection::takeOutOfHole() {
  isHoleDetected_ = isSinking_ = false;
  if (const auto shadow = object().child("shadow")) shadow->setActive(true);
}

// --- Touches

void restrictYDirection::play(const std::string& sound, float volume) const {
  SoundManager::Play(sound, object().position(), volume);
}

void restrictYDirection::play(const std::string& sound, const Contact& contact) const {
  // Loudness follows the difference of the two velocities, so a touch between bodies moving
  // together is quiet.
  play(sound, volumeAt(glm::distance(contact.velocity, body_->velocity)));
}

void restrictYDirection::playReplayedTouch(bool frame, float speed) const {
  // The striker counts as such only at the frame; on a piece it gets the sound of two pieces.
  play(soundOf(isStriker() && frame, frame), volumeAt(speed));
}

void restrictYDirection::onContactBegin(const Contact& contact) {
  const std::string& other = contact.object.tag;
  const bool frame = other == tags::kBoundary;
  if (!frame && !isPiece(other)) return;
  // Until the striker's first touch is over, carrommenStrike mutes this sound, and in the break
  // the special one takes its place.
  if (!isStriker() || inTutorial() || !board().carrommenStrike)
    play(soundOf(isStriker(), frame), contact);
  else if (board().isBreak)
    play(SoundManager::carromStrikerSound, contact);
}

void restrictYDirection::onContactEnd(const Contact& contact) {
  const std::string& other = contact.object.tag;
  if (!isStriker()) {
    if (isPiece(other)) play(soundOf(false, false), contact);
  } else if (inTutorial()) {
    // Leaves before the board and its flags are asked, as the tutorial doesn't use them.
    return;
  } else if (board().carrommenStrike && other != tags::kSurface) {
    onCollisionExitFromCarrommen(contact);
  } else if (board().boundaryStrike && other == tags::kBoundary) {
    onCollisionExitFromBoundary();
  }
  if (!inTutorial() && !hand().isCurrentPlayer) playSoundOnCollisionExit(contact);
}

// The opponent's shots don't sound from here: their pieces are set from place to place, and no physics tells
// of a touch. `touchesOf` finds the touches in the samples, and `playReplayedTouch` makes them heard.
void restrictYDirection::playSoundOnCollisionExit(const Contact& contact) const {
  const bool frame = contact.object.tag == tags::kBoundary;
  if (board().isCarromPositionReceived && (frame || isPiece(contact.object.tag)))
    play(soundOf(isStriker() == frame, frame), contact);
}

void restrictYDirection::onCollisionExitFromCarrommen(const Contact& contact) {
  triggerEnterCheck::isFirstTouched = true;
  if (screen() == screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY)
    CashTourneyPointCalculator::Instance()->CollideWithCarromen();
  if (board().isBreak) GameManager::isShadowEnabled = true;
  const auto& piece = contact.body;
  const auto& aimed = hand().hitCarrommen;
  // Only the piece that the aim line met is steered; if the striker touches another one first,
  // physics decides where that goes.
  if (piece && !piece->kinematic() && aimed && aimed->name == piece->object().name) {
    // The piece keeps its speed and changes only direction. If it hardly moves yet, it gets a
    // tenth of the striker's speed: 6 for a striker at 60.
    const float speed = piece->speed() < 0.01f ? body_->speed() * 0.1f : piece->speed();
    piece->velocity = towards(handScript::angle) * speed;
  }
  board().carrommenStrike = board().boundaryStrike = false;
}

void restrictYDirection::onCollisionExitFromBoundary() {
  if (screen() == screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY)
    CashTourneyPointCalculator::Instance()->CollideWithBoundary();
  // The rebound takes its direction from the drawn line and its speed from physics.
  if (!body_->kinematic()) body_->velocity = towards(directionOf(handScript::reflectVec)) * body_->speed();
  board().carrommenStrike = board().boundaryStrike = false;
}

}  // namespace carrom
