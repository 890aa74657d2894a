#pragma once

#include <cstdint>
#include <string>

#include "records/TableRecords.h"
#include "rules/RuleSet.h"
#include "ui/Script.h"

namespace carrom {

// The match that is being set up, from screen to screen.
class OutGameParent : public Component {
 public:
  using MultiPlayerScreenState = carrom::MultiPlayerScreenState;

  static inline Ref<OutGameParent> m_OutGameParent;

  OutGameParent() { m_OutGameParent = this; }

  enum class FriendType { NEARBY, MY_FRIEND, NOT_FRIEND };  // what the opponent is to the player
  enum class OppState { NONE, OPP_LEFT, REMATCH_PRESSED };

  bool IsChallengeFriend = false;  // the next table is for a chosen player
  FriendType FriendType_ = FriendType::NOT_FRIEND;
  bool IsRematchRequestSentFromMySide = false;
  bool IsFreeStyle = false;  // of a challenge
  std::string gameMode;      // the rule set of a challenge, as messages name it
  TableData TableData_;      // the table of a challenge
  std::string OppName, OppLevel;
  std::int64_t BetAmount = 0;
  MultiPlayerScreenState MultiplayerState = MultiPlayerScreenState::FREESTYLE;  // the rules chosen in a lobby
  OppState OppState_ = OppState::NONE;
};

}  // namespace carrom
