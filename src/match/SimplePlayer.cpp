/*
 * Plays strokes by itself, after the board has been ready for a second without a break. It
 * collects the active pieces, picks the wanted ones and tries each of them with the four pockets
 * and the spots along the baseline. The best direct shot is played, or a hard stroke at the first
 * wanted piece when there is none. The planning works on plain positions, where y of a vec2 is z
 * on the board, and moves nothing; only onFrame touches striker and hand.
 */
#include "match/SimplePlayer.h"

#include <algorithm>
#include <cmath>

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "scene/GameManager.h"

namespace carrom {

namespace {

constexpr float kTouch = kStrikerRadius + kPieceRadius;  // between the middles of striker and piece
// 0.35 allows a cut of up to about 69 degrees.
constexpr float kLeastSquare = 0.35f;                    // cosine between aim and way into the pocket
constexpr float kSlowing = 1.1f;                         // speed lost a unit of the way
constexpr float kPassedOn = 1.4f;                        // of the striker's speed, to a piece met squarely
constexpr float kSpeedIntoPocket = 40;
constexpr float kStep = 2.5f;         // between two tried spots on the baseline
constexpr float kThinkingTime = 1;    // seconds
constexpr float kSlip = 1;            // degrees that the hand is out
constexpr float kSpeedOfFactor = 18;  // of the striker, for a power factor of 1

// Whether a piece other than the moving one lies nearer to the way than `room`.
bool barred(const std::vector<SeenPiece>& pieces, int moving, vec2 from, vec2 to, float room) {
  const vec2 way = to - from;
  return std::any_of(pieces.begin(), pieces.end(), [&](const SeenPiece& piece) {
    if (piece.number == moving) return false;
    // The nearest point of the way, held between its ends. For a way from (0, 0) to (0, 10) and a
    // piece at (3, 4), along is 0.4 and the distance 3. The two ends must differ, or this divides
    // by zero.
    const float along = glm::clamp(glm::dot(piece.place - from, way) / glm::dot(way, way), 0.f, 1.f);
    return glm::distance(from + way * along, piece.place) < room;
  });
}

// The arguments are swapped on purpose, so that 0 degrees points along y and 90 along x.
float yawOf(vec2 aim) { return glm::degrees(std::atan2(aim.x, aim.y)); }

bool isFree(const std::vector<SeenPiece>& pieces, vec2 striker) {
  return std::none_of(pieces.begin(), pieces.end(), [striker](const SeenPiece& piece) {
    return glm::distance(piece.place, striker) < kTouch;
  });
}

// Hard at a piece, whatever lies between; at the middle of the board when it isn't there.
PlannedStroke strokeAt(const std::vector<SeenPiece>& pieces, int target, bool fromNear) {
  vec2 place;
  for (const SeenPiece& piece : pieces)
    if (piece.number == target) place = piece.place;
  vec2 striker(0, fromNear ? -kBaseline : kBaseline);
  // The spots are 2.5, -2.5, 5, -5 and so on, up to 25 at the last try.
  for (int i = 1; i < 20 && !isFree(pieces, striker); ++i)  // from the middle to both sides
    striker.x = static_cast<float>(i % 2 == 0 ? -i / 2 : i / 2 + 1) * kStep;
  return {striker.x, yawOf(place - striker), 0.9f};
}

// Speed is 18 * exp(2.5 * (slider + 0.2)), solved for the slider: 60 gives about 0.28. Speeds
// below about 34 end at 0.05 and those above about 361 at 1. The speed must be above zero for the
// logarithm.
float sliderFor(float speed) {
  // Turns `powerFactor` round.
  return glm::clamp(std::log(speed / kSpeedOfFactor) / 2.5f - 0.2f, 0.05f, 1.f);
}

}  // namespace

std::optional<PlannedStroke> easiestStroke(const std::vector<SeenPiece>& pieces,
                                           const std::vector<int>& wanted, bool fromNear) {
  std::optional<PlannedStroke> best;
  float easiest = 0;
  for (const SeenPiece& piece : pieces) {
    if (std::find(wanted.begin(), wanted.end(), piece.number) == wanted.end()) continue;
    for (const vec2& corner : {vec2(-1, -1), vec2(-1, 1), vec2(1, -1), vec2(1, 1)}) {
      const vec2 pocket = corner * kPocketAt;
      if (barred(pieces, piece.number, piece.place, pocket, 2 * kPieceRadius)) continue;
      const float toPocket = glm::distance(piece.place, pocket);
      const vec2 way = (pocket - piece.place) / toPocket;
      // Where the middle of the striker is at the touch: straight behind the piece as seen from
      // the pocket, so that the push goes along the way.
      const vec2 meeting = piece.place - way * kTouch;
      // The striker would have to overlap the edge of the board to get there.
      if (std::max(std::abs(meeting.x), std::abs(meeting.y)) > kBoardHalf - kStrikerRadius) continue;
      for (float x = -kBaselineHalf; x <= kBaselineHalf; x += kStep) {
        const vec2 striker(x, fromNear ? -kBaseline : kBaseline);
        const float toPiece = glm::distance(striker, meeting);
        const vec2 aim = (meeting - striker) / toPiece;
        const float square = glm::dot(aim, way);
        // The piece's way counts double. A square of 0.9 with 40 to the piece and 30 to the pocket
        // gives 0.009; 0.6 with 20 and 20 gives 0.01 and wins.
        const float ease = square / (toPiece + 2 * toPocket);
        // The stroke must lead away from the shooter's own side. The checks that go through all
        // pieces come last, so they run only for a spot that would beat the best so far.
        if ((aim.y > 0) != fromNear || square < kLeastSquare || ease <= easiest || !isFree(pieces, striker) ||
            barred(pieces, piece.number, striker, meeting, kTouch))
          continue;
        easiest = ease;
        // Worked backwards from the pocket. With 30 to go the piece needs 40 + 33 = 73; at a
        // square of 0.9 the striker must arrive with about 58 and, 40 away, start with about 102,
        // a slider of about 0.49.
        const float speedOfPiece = kSpeedIntoPocket + kSlowing * toPocket;
        best =
            PlannedStroke{x, yawOf(aim), sliderFor(speedOfPiece / (kPassedOn * square) + kSlowing * toPiece)};
      }
    }
  }
  return best;
}

std::vector<int> SimplePlayer::wanted(const std::vector<SeenPiece>& pieces) const {
  std::vector<int> mine;
  bool queen = false;
  for (const SeenPiece& piece : pieces) {
    if (piece.number == kQueen)
      queen = true;
    else if (GameManager::isFreestyle || (piece.number < kFirstBlack) == board->isSideOne)
      mine.push_back(piece.number);
  }
  const bool queenFirst = GameManager::gameModeForGamePlay == GameManager::GamePlayMode::eGamePlayModePotTheQ;
  // With two own pieces left outside free style the queen is left alone; with one left she becomes
  // the only target.
  if (queen && (queenFirst || mine.size() <= 1)) return {kQueen};
  if (queen && GameManager::isFreestyle) mine.push_back(kQueen);
  return mine;
}

// The striker lies ready, or hovers above a piece and waits to be put somewhere else.
bool SimplePlayer::mayShoot() const {
  if (!board || !board->running() || !board->hand->active()) return false;
  const handScript& hand = *board->handScriptRef;
  const StrikerState state = board->strikerBehaviorScript->strikerState;
  return hand.takesInput() && (state == StrikerState::READY_TO_SHOOT ||
                               (state == StrikerState::PLACE_STRIKER && hand.GetIsHighlighterOn()));
}

void SimplePlayer::onFrame() {
  // A single frame in which no shot is allowed starts the count again.
  thought_ = mayShoot() ? thought_ + frameTime() : 0;
  if (thought_ < kThinkingTime) return;
  thought_ = 0;

  std::vector<SeenPiece> pieces;
  CarromBoardScript::forEachBody(CarromBoardScript::isPiece, [&](const Body& body) {
    const vec3 place = body.object().position();
    if (body.object().active()) pieces.push_back({pieceNumber(body.object()), {place.x, place.z}});
  });
  Object& striker = *board->striker;
  const bool near = striker.position().z < 0;
  const std::vector<int> targets = wanted(pieces);
  // strokeAt is worked out in either case, as value_or takes a finished value.
  const PlannedStroke stroke = easiestStroke(pieces, targets, near)
                                   .value_or(strokeAt(pieces, targets.empty() ? 0 : targets.front(), near));

  handScript& hand = *board->handScriptRef;
  striker.setPosition({stroke.strikerX, striker.position().y, striker.position().z});
  hand.releaseStrikerHorizontal();
  // The spot may not have been accepted. As thought_ is zero already, the next try comes after
  // another second.
  if (board->strikerBehaviorScript->strikerState != StrikerState::READY_TO_SHOOT) return;
  // A planned yaw of 30 is played somewhere between 29 and 31.
  const float slip = std::uniform_real_distribution(-kSlip, kSlip)(random_);
  hand.object().setAngles({0, stroke.yaw + slip, 0});
  hand.OnGenerateRays();
  board->shootStriker(powerFactor(stroke.power));
}

}  // namespace carrom
