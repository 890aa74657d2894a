#pragma once

#include <string>

namespace carrom {

// A stake of the older level list.
struct ZelvoGameLevelStruct {
  std::string m_bootVal;
  std::string m_numBlinds;
  std::string m_maxBet;
  std::string m_potlimit;
  std::string usercanjoin;
};

}  // namespace carrom
