#pragma once

#include <string_view>

#include "records/CampaignRecords.h"

namespace carrom {

// All in which one kind of level differs from the others.
struct ModeRules {
  enum Limit { kNeverLost = 0, kTime = 1, kShots = 2 };  // what loses the level, as bits
  enum Pockets {
    kAnyPocket,
    kOpenByPot,   // only the open ones count, and others open after each good pot
    kOpenByTime,  // the same, but four timers move them on
    kQuota        // each takes so many of a colour
  };
  enum Order {
    kAnyOrder,
    kUndoShot,  // pieces go down by their numbers; one that is early undoes the shot
    kPutBack,   // the same, but only that one comes back
    kCover      // the first piece doesn't stay down alone
  };
  static constexpr int kNoMode = -1;
  static constexpr int kPockets = 4;
  static constexpr int kWhitePoints = 20, kBlackPoints = 10, kQueenPoints = 50;

  SinglePlayerCampaignGameType type;
  int mode_id;            // in the level file; `kNoMode` for a kind that can't be played
  std::string_view rows;  // beside the board: Time, Shots, Points, Carrom men potted, Level
  int limits = kNeverLost;
  Pockets pockets = kAnyPocket;
  Order order = kAnyOrder;
  const char* slash = " / ";  // in the text of the time

  bool countsPoints() const { return rows.find('P') != rows.npos; }  // they win it, not the pots
  bool opensPockets() const { return pockets == kOpenByPot || pockets == kOpenByTime; }
  bool isOrdered() const { return order == kUndoShot || order == kPutBack; }
};

const ModeRules* findRules(SinglePlayerCampaignGameType type);  // none for a number that is no kind
const ModeRules& rulesOfId(int mode_id);                        // an unknown one is a timer level

}  // namespace carrom
