#pragma once

#include "records/AppSettings.h"
#include "ui/Script.h"

namespace carrom {

// On the model of the board: where its parts are. It shows the top that the player has chosen.
class CarromBoardRefs : public Component {
 public:
  static inline Ref<CarromBoardRefs> m_CarromBoardRefs;

  CarromBoardRefs() { m_CarromBoardRefs = this; }

  // Set with the model.
  Ref<Object> PotsParentRefCarromBoard, LeftRefPointCarromBoard, carromBoardTop1, carromBoardTop2;

 protected:
  void onEnable() override {
    const int chosen = AppSettings::Instance().CarromColor;
    if (chosen != 0 && chosen != 1) return;
    carromBoardTop1->setActive(chosen == 0);
    carromBoardTop2->setActive(chosen == 1);
  }
};

}  // namespace carrom
