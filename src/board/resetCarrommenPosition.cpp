/*
 * Moves the pieces a little in each frame from their remembered places to the spots of the
 * formation, then snaps them there and hands over to the first turn. setCarrommenArray has to run
 * before the first frame of that, since the frame reads the places it stored. The second half
 * picks free spots for returning pieces from the same markers, and converts spots to and from
 * text.
 */
#include "board/resetCarrommenPosition.h"

#include <algorithm>
#include <cmath>

#include "base/Text.h"
#include "board/BoardSize.h"
#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "board/restrictYDirection.h"
#include "match/CarromGame.h"
#include "scene/GameManager.h"
#include "shell/SoundManager.h"

namespace carrom {

namespace {

constexpr float kFirstStep = 0.1f;  // units in the first frame; then the pieces move faster and faster
// Added to the step after each frame: an inner piece moves 0.1, 0.12, then 0.14 units, an outer
// one 0.1, 0.11, then 0.12.
constexpr float kInnerGrowth = 0.02f, kOuterGrowth = 0.01f;
constexpr std::size_t kSpotsForTable = 5;

// The squared distance from the origin, cut to a whole number, so that arrival needs no exact
// match: distances of 3.2 and 3.3 give 10.24 and 10.89, both 10.
int ring(vec3 position) { return static_cast<int>(glm::dot(position, position)); }

}  // namespace

void resetCarrommenPosition::initializeResetCarrommenPositionScript() {
  begin();
  isFirstTurnWaiting_ = false;
  // This relies on the order of the enum: ONE_PLAYER_CAMPAIGN and the types after it don't use
  // this formation.
  if (gameManagerScript->gameTypeEnum >= GameManager::ONE_PLAYER_CAMPAIGN) object().setActive(false);
}

void resetCarrommenPosition::begin() {
  isAnimationComplete_ = isCarrommenSet = false;
  isFirstTime_ = true;
  innerTime_ = outerTime_ = kFirstStep;
}

void resetCarrommenPosition::ResetFirstTime() {
  begin();
  isFirstTurnWaiting_ = true;
  setEnabled(true);
}

void resetCarrommenPosition::setCarrommenArray() {
  // Filled once and kept, so a later call can't store places from the middle of a game. The order
  // is that of forEachBody, in which setGameStartPosition reads them back.
  if (!startPositions_.empty()) return;
  CarromBoardScript::forEachBody(CarromBoardScript::isPiece, [&](const Body& body) {
    startPositions_.push_back(body.object().position());
  });
}

// Both passes go by tag: the third body with a tag gets index 2 of that tag's spots. If a tag has
// more bodies than markers, at() throws.
template <class Action>
void resetCarrommenPosition::eachWithSpot(const Action& action) const {
  std::map<std::string, std::vector<Spot>> spots;
  spots[tags::kQueen] = {{queenPos->position(), false}};
  for (const auto& circle : {innerCircle, outerCircle})
    for (const Object* marker : circle->children())
      spots[marker->tag].push_back({marker->position(), circle == outerCircle});

  std::map<std::string, std::size_t> next;
  CarromBoardScript::forEachBody(CarromBoardScript::isPiece, [&](Body& body) {
    const std::string& tag = body.object().tag;
    action(body, spots[tag].at(next[tag]++));
  });
}

void resetCarrommenPosition::syncCarrommenToInitialPos() {
  std::fill_n(&restrictYDirection::potted[0][0], 6, 0);
  eachWithSpot([&](Body& body, const Spot& spot) {
    gameManagerScript->carromBoardScript->place(body, spot.position);
  });
}

void resetCarrommenPosition::setGameStartPosition() {
  const auto& director = *gameManagerScript;
  // The next line hides the striker, so later frames would find it hidden; the |= keeps what the
  // first one saw.
  wasStrikerShown_ |= director.striker->activeSelf();
  director.striker->setActive(false);
  if (std::exchange(isFirstTime_, false)) {
    SoundManager::Play(SoundManager::startAnimSound, vec3(0), 1);
    auto start = startPositions_.begin();
    CarromBoardScript::forEachBody(CarromBoardScript::isPiece,
                                   [&](Body& body) { director.carromBoardScript->place(body, *start++); });
  }
  // Tested before the pieces move, so finish comes one frame after the last piece has arrived.
  if (isAnimationComplete_) {
    finish();
    return;
  }
  // Assumed until a piece in the loop proves to be still on its way.
  isAnimationComplete_ = true;
  eachWithSpot([&](const Body& body, const Spot& spot) {
    Object& piece = body.object();
    piece.setPosition(moveTowards(piece.position(), spot.position, spot.outer ? outerTime_ : innerTime_));
    if (ring(piece.position()) != ring(spot.position)) isAnimationComplete_ = false;
  });
  outerTime_ += kOuterGrowth;
  innerTime_ += kInnerGrowth;
}

void resetCarrommenPosition::finish() {
  const GameManager& director = *gameManagerScript;
  const bool alone = director.gameTypeEnum != GameManager::MULTIPLAYER;
  isCarrommenSet = true;
  // The ring test lets pieces stop slightly off, so they are put exactly on their spots here. This
  // also zeroes the potted counts.
  syncCarrommenToInitialPos();
  const bool wasShown = std::exchange(wasStrikerShown_, false);
  // The exchange stands first so that the flag is cleared in a game without an opponent too.
  if (std::exchange(isFirstTurnWaiting_, false) && !alone) {
    director.carromBoardScript->setPlayerTurn(isMyTurn);
  } else if (alone || wasShown) {
    director.striker->setActive(true);
    director.hand->setActive(true);
  }
  if (alone) director.handScriptRef->activateRotationAnimPractice();
  setEnabled(false);
}

// --- Free spots

std::vector<vec3> resetCarrommenPosition::spots() const {
  std::vector<vec3> all{queenPos->position()};
  for (const auto& circle : {innerCircle, outerCircle})
    for (const Object* marker : circle->children()) all.push_back(marker->position());
  return all;
}

// Only the other pieces count: both boards of a table agree on them, and the striker is about to be taken
// away.
bool resetCarrommenPosition::isFree(vec3 spot, const Body* comer) {
  // Either coordinate at or beyond this rules the spot out, which keeps a returning piece clear of
  // the pockets.
  constexpr float kFarthest = kPocketAt - kPocketRadius - kPieceRadius;
  bool free = std::abs(spot.x) < kFarthest && std::abs(spot.z) < kFarthest;
  CarromBoardScript::forEachBody(CarromBoardScript::isPiece, [&](const Body& body) {
    const vec3 way = body.object().position() - spot;
    // Height is left out of the distance. Two pieces touch at twice the radius, so anything nearer
    // would overlap.
    if (&body != comer && body.object().activeSelf() && std::hypot(way.x, way.z) < 2 * kPieceRadius)
      free = false;
  });
  return free;
}

std::vector<std::string> resetCarrommenPosition::getNextAvailablePosition() const {
  std::vector<std::string> free;
  for (const vec3& spot : spots())
    if (free.size() < kSpotsForTable && isFree(spot)) free.push_back(vetorToString(spot));
  // With two free spots, the last three entries all name the middle, whether or not it is free.
  free.resize(kSpotsForTable, vetorToString(queenPos->position()));
  return free;
}

vec3 resetCarrommenPosition::getAvailablePosition(const Body& piece) const {
  const auto chosen = getAvailablePositionServerBasedPos(piece);
  return chosen && isFree(*chosen, &piece) ? *chosen : getAvailablePositionClientBasedPos(piece);
}

std::optional<vec3> resetCarrommenPosition::getAvailablePositionServerBasedPos(const Body& piece) {
  const CarromGame* table = CarromGame::getInstance();
  if (!table) return {};
  const auto& pieces = table->foulCaromman;
  const auto index = static_cast<std::size_t>(
      std::find(pieces.begin(), pieces.end(), pieceNumber(piece.object())) - pieces.begin());
  // A piece that isn't listed gets the list's size as its index and ends here. So does one without
  // a position: with two pieces but one position, the second has index 1, which is not below 1.
  if (index >= std::min(pieces.size(), table->foulCarommanPosition.size())) return {};
  return stringToVector3(table->foulCarommanPosition[index]);
}

vec3 resetCarrommenPosition::getAvailablePositionClientBasedPos(const Body& piece) const {
  for (const vec3& spot : spots())
    if (isFree(spot, &piece)) return spot;
  // With no spot free the piece goes to the origin, even if another lies there.
  return vec3(0);
}

std::string resetCarrommenPosition::vetorToString(vec3 position) {
  return join({writeRounded(position.x), writeRounded(position.y), writeRounded(position.z)}, ",");
}

vec3 resetCarrommenPosition::stringToVector3(const std::string& text) {
  const auto parts = split(text, ',');
  vec3 position;
  // Parts after the third are ignored: "4,1,7,9" reads as 4, 1, 7.
  for (int i = 0; i < 3 && i < static_cast<int>(parts.size()); ++i)
    position[i] = static_cast<float>(toDouble(parts[static_cast<std::size_t>(i)]));
  return position;
}

}  // namespace carrom
