/*
 * Plays strokes on the board through the same hand script that moves the striker and turns the
 * aim. Each frame onFrame checks whose turn it is and starts or stops one coroutine, which plans a
 * stroke, grips and slides the striker, drops it, turns the aim and shoots, in that order. The
 * plan looks for the easiest direct pot, then for a hard hit at a wanted piece, and at last shoots
 * straight across. Planning is done in two dimensions, where y stands for the z of the scene.
 */
#include "program/SimplePlayer.h"

#include <algorithm>
#include <cmath>

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "campaign/modes/SinglePlayerMode.h"
#include "engine/widgets/Tween.h"
#include "scene/GameManager.h"
#include "shell/MainApplication.h"

namespace carrom {

namespace {

constexpr float kTouch = kStrikerRadius + kPieceRadius;  // between the middles of striker and piece
// About 69 degrees between the two ways at the most.
constexpr float kLeastSquare = 0.35f;                    // cosine between aim and way into the pocket
constexpr float kSlowing = 1.1f;                         // speed lost a unit of the way
constexpr float kPassedOn = 1.4f;                        // of the striker's speed, to a piece met squarely
constexpr float kSpeedIntoPocket = 40;
constexpr float kStep = 2.5f;         // between two tried spots on the baseline
constexpr float kHard = 0.75f;        // on the slider: all that a person may use for the break
constexpr float kBehindLine = 24.7f;  // a piece farther out on the own side may not be hit directly
constexpr float kSpeedOfFactor = 18;  // of the striker, for a power factor of 1

// Whether a piece other than the moving one lies nearer to the way than `room`.
bool barred(const std::vector<SeenPiece>& pieces, int moving, vec2 from, vec2 to, float room) {
  const vec2 way = to - from;
  return std::any_of(pieces.begin(), pieces.end(), [&](const SeenPiece& piece) {
    if (piece.number == moving) return false;
    const float along = glm::clamp(glm::dot(piece.place - from, way) / glm::dot(way, way), 0.f, 1.f);
    return glm::distance(from + way * along, piece.place) < room;
  });
}

// Zero points along positive y and 90 along positive x, hence the swapped arguments.
float yawOf(vec2 aim) { return glm::degrees(std::atan2(aim.x, aim.y)); }

bool isFree(const std::vector<SeenPiece>& pieces, vec2 striker) {
  return std::none_of(pieces.begin(), pieces.end(), [striker](const SeenPiece& piece) {
    return glm::distance(piece.place, striker) < kTouch;
  });
}

bool isBehindLine(vec2 place, bool fromNear) { return (fromNear ? -place.y : place.y) > kBehindLine; }

// Hard at a piece, to bring it to a better place; at one behind the own line by way of the far frame.
std::optional<PlannedStroke> strokeAt(const std::vector<SeenPiece>& pieces, const SeenPiece& target,
                                      vec2 striker, bool anyway) {
  const bool fromNear = striker.y < 0;
  vec2 end = target.place;
  if (isBehindLine(end, fromNear)) {
    // The middle of the striker turns back one radius before the frame. Splitting x in proportion
    // to both legs makes the angles in and out equal: with 60 there, 40 back and a target 10 to
    // the side, it meets the frame at 6, a slope of 0.1 either way.
    end.y = (fromNear ? 1.f : -1.f) * (kBoardHalf - kStrikerRadius);
    const float there = std::abs(end.y - striker.y), back = std::abs(end.y - target.place.y);
    end.x = glm::mix(striker.x, target.place.x, there / (there + back));
  }
  // At a direct hit the way ends where the striker touches the piece, not at the middle of the
  // piece.
  const vec2 touch = end == target.place ? end - glm::normalize(end - striker) * kTouch : end;
  if (!isFree(pieces, striker) || (!anyway && barred(pieces, target.number, striker, touch, kTouch)))
    return {};
  return PlannedStroke{striker.x, yawOf(end - striker), kHard};
}

// What a campaign level lets go down next.
std::vector<int> wantedIn(const SinglePlayerMode& level, std::vector<int> lying) {
  // In an ordered level just the lowest number counts. Under the cover rule piece 1 is left out
  // until something is in `carromenPotted`, so the result can be empty even with a piece on the
  // board.
  if (level.rules.isOrdered() && !lying.empty()) return {std::ranges::min(lying)};
  if (level.rules.order == ModeRules::kCover && level.carromenPotted.empty()) std::erase(lying, 1);
  return lying;
}

bool countsIn(const SinglePlayerMode& level, int piece, int pocket) {
  // Where a level opens pockets, only those listed count; under a quota the pocket must have room
  // for this piece; otherwise any pocket will do.
  if (level.rules.opensPockets()) return std::ranges::count(level.IndexOfPotActive, pocket) > 0;
  return level.rules.pockets != ModeRules::kQuota || level.hasRoom(pocket, piece);
}

// A speed of 60 gives ln(60 / 18) / 2.5 - 0.2, about 0.28. Speeds below about 34 end at the lower
// limit of 0.05, those above about 361 at 1.
float sliderFor(float speed) {
  // Turns `powerFactor` round.
  return glm::clamp(std::log(speed / kSpeedOfFactor) / 2.5f - 0.2f, 0.05f, 1.f);
}

}  // namespace

// Tries each wanted piece with each pocket from each spot on the baseline and keeps the best. An
// empty `counts` admits every pocket; the result is empty when no direct pot is found.
std::optional<PlannedStroke> easiestStroke(const std::vector<SeenPiece>& pieces,
                                           const std::vector<int>& wanted, bool fromNear,
                                           const std::function<bool(int, int)>& counts) {
  std::optional<PlannedStroke> best;
  float easiest = 0;
  for (const SeenPiece& piece : pieces) {
    if (std::find(wanted.begin(), wanted.end(), piece.number) == wanted.end() ||
        isBehindLine(piece.place, fromNear))
      continue;
    // The numbers must match the pocket numbers that `counts` is asked about.
    for (const auto& [number, corner] :
         {std::pair{3, vec2(-1, -1)}, {2, {-1, 1}}, {4, {1, -1}}, {1, {1, 1}}}) {
      if (counts && !counts(piece.number, number)) continue;
      const vec2 pocket = corner * kPocketAt;
      if (barred(pieces, piece.number, piece.place, pocket, 2 * kPieceRadius)) continue;
      const float toPocket = glm::distance(piece.place, pocket);
      const vec2 way = (pocket - piece.place) / toPocket;
      // Where the middle of the striker must be at the touch to send the piece straight to the
      // pocket. A piece close to the frame can put this point out of the striker's reach.
      const vec2 meeting = piece.place - way * kTouch;
      if (std::max(std::abs(meeting.x), std::abs(meeting.y)) > kBoardHalf - kStrikerRadius) continue;
      for (float x = -kBaselineHalf; x <= kBaselineHalf; x += kStep) {
        const vec2 striker(x, fromNear ? -kBaseline : kBaseline);
        const float toPiece = glm::distance(striker, meeting);
        const vec2 aim = (meeting - striker) / toPiece;
        const float square = glm::dot(aim, way);
        // The piece's own way weighs double. A squareness of 0.9 with 30 to the piece and 15 to
        // the pocket gives 0.9 / 60 = 0.015, and beats 0.6 with 20 and 20, which gives 0.01.
        const float ease = square / (toPiece + 2 * toPocket);
        if ((aim.y > 0) != fromNear || square < kLeastSquare || ease <= easiest || !isFree(pieces, striker) ||
            barred(pieces, piece.number, striker, meeting, kTouch))
          continue;
        easiest = ease;
        // Worked back from the pocket: 15 to go needs 40 + 16.5 = 56.5 at the touch. At a
        // squareness of 0.9 the striker must arrive with 56.5 / 1.26, about 45, and start with 33
        // more for a way of 30, so about 78, or 0.39 on the slider.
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
  // With two own pieces left the queen is passed over outside freestyle; with one or none it
  // becomes the sole target.
  if (queen && (queenFirst || mine.size() <= 1)) return {kQueen};
  if (queen && GameManager::isFreestyle) mine.push_back(kQueen);
  return mine;
}

// Wider than mayShoot: a stroke under way also goes on while the striker is being placed.
bool SimplePlayer::hasTurn() const {
  if (!board || !board->running() || !board->hand->active() || !board->striker->active()) return false;
  if (const auto level = board->level(); level && level->gameStatus != GameStatusEnum::GAME_RUNNING)
    return false;
  const StrikerState state = board->strikerBehaviorScript->strikerState;
  return board->handScriptRef->takesInput() &&
         (state == StrikerState::READY_TO_SHOOT || state == StrikerState::PLACE_STRIKER);
}

// The striker lies ready, or hovers above a piece and waits to be put somewhere else.
bool SimplePlayer::mayShoot() const {
  return hasTurn() && (board->strikerBehaviorScript->strikerState == StrikerState::READY_TO_SHOOT ||
                       board->handScriptRef->GetIsHighlighterOn());
}

void SimplePlayer::onFrame() {
  if (const auto navigator = MainApplication::screenSwitcher;
      !board && navigator && navigator->gameManagerScript)
    board = navigator->gameManagerScript->carromBoardScript;
  // Losing the turn breaks off a stroke at whatever step it has reached. One that ended early
  // because the striker hovered is started afresh here, with a new plan.
  if (!hasTurn())
    stroke_.stop();
  else if (!stroke_.running() && mayShoot())
    stroke_ = start(play());
}

PlannedStroke SimplePlayer::plan() {
  std::vector<SeenPiece> pieces;
  std::vector<int> targets;
  std::function<bool(int, int)> counts;
  if (const auto manager = board->level()) {
    for (const auto& [number, place] : manager->mode()->positionsNow()) {
      pieces.push_back({number, {place.x, place.z}});
      targets.push_back(number);
    }
    if (const auto* level = dynamic_cast<const SinglePlayerMode*>(manager->mode().get())) {
      targets = wantedIn(*level, targets);
      counts = [level](int piece, int pocket) { return countsIn(*level, piece, pocket); };
    }
  } else {
    CarromBoardScript::forEachBody(CarromBoardScript::isPiece, [&](const Body& body) {
      const vec3 place = body.object().position();
      if (body.object().active()) pieces.push_back({pieceNumber(body.object()), {place.x, place.z}});
    });
    targets = wanted(pieces);
  }
  const bool near = board->striker->position().z < 0;
  if (const auto stroke = easiestStroke(pieces, targets, near, counts)) return *stroke;

  constexpr int kTries = 200;  // the second half of them goes through whatever lies between
  for (int i = 0; i < kTries && !targets.empty(); ++i) {
    // Finds a piece every time, since the targets are drawn from the numbers in `pieces`.
    const auto target = std::find_if(
        pieces.begin(), pieces.end(),
        [number = targets[random_() % targets.size()]](auto& piece) { return piece.number == number; });
    const vec2 striker(between(-kBaselineHalf, kBaselineHalf), near ? -kBaseline : kBaseline);
    if (const auto stroke = strokeAt(pieces, *target, striker, 2 * i >= kTries)) return *stroke;
  }
  return {between(-kBaselineHalf, kBaselineHalf), near ? 0.f : 180.f, kHard};
}

// A striker that still hovers from an earlier drop only has its highlighter switched off;
// otherwise it is gripped anew.
void SimplePlayer::grip() {
  handScript& hand = *board->handScriptRef;
  if (hand.GetIsHighlighterOn())
    hand.SetIsHighLighterOn(false);
  else
    hand.setStrikerGrip();
}

// False means that the striker has come down over a piece, so the caller must not shoot.
bool SimplePlayer::drop(float x) {
  handScript& hand = *board->handScriptRef;
  hand.slideStriker(x);
  hand.releaseStrikerHorizontal();
  return !hand.GetIsHighlighterOn();
}

// Asked once a stroke, so the error stays the same during the whole turn of the aim.
float SimplePlayer::withSlip(float yaw) { return yaw + between(-slip_, slip_); }

void SimplePlayer::shoot(float power) {
  board->shootStriker(powerFactor(power));
  MainApplication::screenSwitcher->SetPowerStrikerAndOppHUD(false);
}

// The steps of play in the same order, but within one call and without the waits.
void SimplePlayer::playAtOnce(const PlannedStroke& stroke) {
  grip();
  if (!drop(stroke.strikerX)) return;
  handScript& hand = *board->handScriptRef;
  hand.turnAim(angleBetween(hand.object().angles().y, withSlip(stroke.yaw)), true);
  shoot(stroke.power);
}

Sequence SimplePlayer::play() {
  constexpr float kSlideTime = 0.8f, kAimTime = 0.9f;  // seconds
  co_await seconds(between(0.6f, 1.4f));
  // Planned after the pause, so that it goes by the board as it lies then.
  const PlannedStroke stroke = plan();

  const Ref<handScript> hand = board->handScriptRef;
  const float from = board->striker->position().x;
  grip();
  for (float time = 0; time < kSlideTime; time += frameTime()) {
    hand->slideStriker(glm::mix(from, stroke.strikerX, easeInOut(time / kSlideTime)));
    co_await nextFrame();
  }
  if (!drop(stroke.strikerX)) co_return;
  co_await seconds(0.3f);

  const float before = hand->object().angles().y;
  const float turn = angleBetween(before, withSlip(stroke.yaw));
  // Each step is measured from the present angle to where the aim should be by now, so small
  // errors don't add up.
  const auto stepTo = [&](float part) {
    return angleBetween(hand->object().angles().y, before + turn * part);
  };
  for (float time = 0; time < kAimTime; time += frameTime()) {
    hand->turnAim(stepTo(easeInOut(time / kAimTime)), false);
    co_await nextFrame();
  }
  // The loop stops short of the full time, so this last step brings the aim to its end.
  hand->turnAim(stepTo(1), true);
  co_await seconds(between(0.3f, 0.7f));
  shoot(stroke.power);
}

}  // namespace carrom
