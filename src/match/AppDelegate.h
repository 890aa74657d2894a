#pragma once

#include <map>

#include "app/Script.h"
#include "match/MatchRecords.h"

namespace carrom {

// The match owner: turns what the service says into the table and its events, and sends what the player does.
class AppDelegate {
 public:
  // My shot, once the board is at rest.
  void sendStrikerShot(const std::string& carromenPositions, const std::vector<int>& pottedCarromens,
                       CarromenState carromenState, float shotTimer, const std::map<int, vec2>& foulGoti,
                       int myScore, bool isFoul, const std::vector<std::string>& foulPositions,
                       bool isCashTourney);
  // Live samples for the opponent, who sits at seat `index`.
  void sendMoveCarromPosition(const std::string& tableId, int index, const std::vector<float>& moveXList,
                              bool isHeld);
  void sendAimStriker(const std::string& tableId, int index, const std::vector<float>& moveXList,
                      const std::vector<float>& moveYList, const std::vector<float>& angleList);
  void sendRotateCarrommen(const std::string& tableId, int index, const std::vector<float>& angleList,
                           float shotTime);
};

}  // namespace carrom
