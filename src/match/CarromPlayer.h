#pragma once

#include "base/Missing.h"
#include "match/MatchRecords.h"
#include "records/Friend.h"

namespace carrom {

// A player at the current table, with what the table knows of them during this match.
class CarromPlayer {
 public:
  enum class PlayerState { NOT_PLAYING, PLAYING };

  explicit CarromPlayer(Handle<Friend> inContact) : contact(std::move(inContact)) {}

  Handle<Friend> contact;
  std::int64_t totalChips = 0;
  std::string playerLevel;
  bool dealer = false;
  PlayerState playerState = PlayerState::NOT_PLAYING;
  bool IsLeader = false;
  int giftIndex = -1;
  int lastBet = 0;
  std::vector<int> pottedCaromman;
  std::string Color;  // "white" or "black"
  std::vector<GameMessageStruct> privateChatVector;
  std::string strikerUrl, handUrl, strikerIndex, handIndex;
  bool isChatBlock = false;
  std::string queenpot, gamewon, gameloss, winstreak, xpPercent;

  const std::string& getPlayerLevel();  // "Level 1" where none is known
  Handle<CarromPlayer> copy() const;    // without colour, pieces, equipment and chat
  bool isPlaying() const { return playerState == PlayerState::PLAYING; }
  bool isNotPlaying() const { return !isPlaying(); }
  void setPlaying() { playerState = PlayerState::PLAYING; }
  void setNotPlaying() { playerState = PlayerState::NOT_PLAYING; }
  void setPottecCarrommen(const std::vector<int>& pieces) { pottedCaromman = pieces; }
  std::nullptr_t removeAllCardsFromHandSprite() { return nullptr; }  // carrom has no cards
};

}  // namespace carrom
