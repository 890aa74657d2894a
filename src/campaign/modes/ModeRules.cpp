/*
 * Keeps the rules of each kind of level as a row of a constant table, and finds a row by the kind
 * or by the number in the level file. A field left out of a row takes its default from
 * `ModeRules`: any pocket, any order and a spaced slash. The rows last as long as the program, so
 * a level can hold a reference to its own.
 */
#include "campaign/modes/ModeRules.h"

#include <algorithm>

namespace carrom {
namespace {

using enum SinglePlayerCampaignGameType;
using enum ModeRules::Limit;
using enum ModeRules::Pockets;
using enum ModeRules::Order;
constexpr int kNoMode = ModeRules::kNoMode;

// clang-format off
constexpr ModeRules kModes[] = {
    {TIMER_MODE,                      0, "TCL",  kTime,          kAnyPocket,  kAnyOrder, "/"},
    {SHOT_MODE,                       1, "TSCL", kTime | kShots},
    {SEQUENCE_MODE,                   2, "TCL",  kTime,          kAnyPocket,  kUndoShot, "/"},
    {POINT_MODE,                      3, "TPCL", kTime},
    {POCKET_MODE,                     4, "TCL",  kNeverLost,     kOpenByPot,  kAnyOrder, "/"},
    {POCKET_DURATION_SHOT,            5, "TSCL", kShots,         kOpenByTime},
    {POCKET_SEQUENCE_MODE,            6, "TCL",  kNeverLost,     kOpenByPot,  kPutBack,  "/"},
    {POCKET_SEQUENCE_POT_TIMER_MODE,  7, "TCL",  kNeverLost,     kOpenByTime, kPutBack},
    {SEQUENCE_SHOT_MODE,              8, "TSCL", kTime | kShots, kAnyPocket,  kPutBack},
    {POCKET_SHOT_MODE,                9, "TSCL", kTime | kShots, kOpenByPot},
    {POCKET_QUANTITY_COLOR,          10, "TCL",  kNeverLost,     kQuota},
    {QUEEN_COVER,                    11, "TL",   kNeverLost,     kAnyPocket,  kCover,    "/"},
    {TRICK_MODE,                 kNoMode, "SCL"},
    {POINT_SHOT_MODE,            kNoMode, "SCL"},
    {POCKET_QUANTITY_COLOR_SHOT, kNoMode, "TCL"},
    {QUEEN_COVER_SHOT,           kNoMode, "TCL"},
    {POCKET_POINT_MODE,          kNoMode, "SCL"},
    {POCKET_SHOT_POT_TIMER,      kNoMode, "SCL"},
};
// clang-format on

}  // namespace

// Kinds with `kNoMode` are found too, so a caller that wants to play one has to look at `mode_id`
// as well.
const ModeRules* findRules(SinglePlayerCampaignGameType type) {
  const auto* row = std::ranges::find(kModes, type, &ModeRules::type);
  return row == std::end(kModes) ? nullptr : row;
}

const ModeRules& rulesOfId(int mode_id) {
  const auto* row = std::ranges::find(kModes, mode_id, &ModeRules::mode_id);
  // `kNoMode` is tested apart because several rows carry it, and the search would stop at the
  // first. The fallback is row 0, so the timer row has to stay on top.
  return mode_id == kNoMode || row == std::end(kModes) ? kModes[0] : *row;
}

}  // namespace carrom
