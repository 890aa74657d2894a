#pragma once

#include "app/Script.h"
#include "match/MatchRecords.h"

namespace carrom {

class CarromBoardScript;

// Shows the match: takes the table's work items one by one and drives board, navigator and HUD with them.
class CarromViewController : public Component {
 public:
  static inline Ref<CarromViewController> Instance;  // while it is enabled
  static Ref<CarromViewController> getInstance() { return Instance; }

  bool isFirstTimeTurn = true;
  std::string m_tableId;
  Ref<CarromBoardScript> strikerBehaviorScript;  // the board

 protected:
  void onEnable() override { Instance = this; }
  void onDisable() override { Instance = nullptr; }
};

}  // namespace carrom
