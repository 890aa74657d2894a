#pragma once

#include "app/Script.h"

namespace engine {
class Text;
}

namespace carrom {

// What the HUDs of all kinds of games share. It comes and goes with each visit to a board.
class ListOfCommonIngameEle : public Component {
 public:
  static inline Ref<ListOfCommonIngameEle> m_ListOfCommonIngameEle;

  ListOfCommonIngameEle() { m_ListOfCommonIngameEle = this; }

  Ref<Object> BaseImageForDisplayGameObj, BaseImageForDisplayOppGameObj;  // the players' panels
  Ref<engine::Text> NameOfModeLabel;  // in a box, which is hidden at first
  Ref<Object> PauseScreenGameObj;
};

}  // namespace carrom
