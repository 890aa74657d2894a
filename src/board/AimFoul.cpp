#include "board/AimFoul.h"

#include "board/Pieces.h"

namespace carrom {

namespace {

struct Side {
  const char *own, *other;  // colours
  float sign;               // of z on this side
  float line;               // pieces farther out lie behind the baseline
  float lineOfWatcher;      // the same on the other device, where colours count
};
constexpr Side kNear{tags::kWhite, tags::kBlack, -1, 24.7f, 25.1f};
constexpr Side kFar{tags::kBlack, tags::kWhite, 1, 25.1f, 25.1f};

constexpr int kLastOfColour = 8, kLastOfAll = 17;

}  // namespace

CarromenState foulOf(const PlannedShot& shot) {
  const Side& side = shot.fromNear ? kNear : kFar;
  const int last = shot.points ? kLastOfAll : kLastOfColour;
  if (shot.mine && !shot.queenCovered && shot.potted == last && shot.tag == side.own)
    return CarromenState::LAST_COVER_HIT_FOUL;
  if (!shot.points && shot.tag == side.other) return CarromenState::OPPONENT_CARROMMEN_HIT;
  const float line = shot.mine || shot.points ? side.line : side.lineOfWatcher;
  return shot.z * side.sign > line ? CarromenState::LINE_FOUL : CarromenState::NO_STATE;
}

}  // namespace carrom
