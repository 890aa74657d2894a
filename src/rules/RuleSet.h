#pragma once

#include <array>
#include <string_view>

namespace carrom {

enum class EGameMode { gameBlackAndWhite, gameFreeStyle, gamePotTheQueen };

enum class BlackOrWhite { NONE, BLACK, WHITE };  // the pieces of a player

// The rule set chosen on the screens.
enum class MultiPlayerScreenState { FREESTYLE, BLACK_AND_WHITE, POT_THE_QUEEN };

// One of the three ways to play a match.
struct RuleSet {
  EGameMode mode;
  std::string_view word;  // in messages
  MultiPlayerScreenState screenState;
  std::string_view screenStateName;
  std::string_view label;
  std::string_view ledgerCode;   // in the records of finished games
  std::string_view localFinish;  // the event told to the analytics when a game on one device ends
  bool byColour;                 // a piece counts for the player of its colour, else for who pots it
  int white, black, queen;       // points for a piece, and for covering the queen
  int target;                    // points that win; 0 where covering the queen does
};

inline constexpr std::array<RuleSet, 3> ruleSets = {{
    {EGameMode::gameBlackAndWhite, "blackandwhite", MultiPlayerScreenState::BLACK_AND_WHITE,
     "BLACK_AND_WHITE", "BLACK AND WHITE", "bw", "offline_blackandwhite_completed", true, 1, 1, 1, 9},
    {EGameMode::gameFreeStyle, "freestyle", MultiPlayerScreenState::FREESTYLE, "FREESTYLE", "FREESTYLE", "fs",
     "offline_freestyle_completed", false, 20, 10, 50, 160},
    {EGameMode::gamePotTheQueen, "potthequeen", MultiPlayerScreenState::POT_THE_QUEEN, "POT_THE_QUEEN",
     "POT THE QUEEN", "pq", "offline_potthequeen_completed", false, 20, 10, 50, 0},
}};

// The rule set whose member has this value, or none: `findRuleSet(&RuleSet::word, "freestyle")`.
template <class T>
constexpr const RuleSet* findRuleSet(T RuleSet::*member, const T& value) {
  for (const RuleSet& one : ruleSets)
    if (one.*member == value) return &one;
  return nullptr;
}

}  // namespace carrom
