#pragma once

#include "scene/ListOfCommonIngameEle.h"

namespace carrom {

class GameManager;

// The root of what stands around a board, and the place where the HUDs find its objects and those of the
// board. All of it is built anew whenever this is enabled; between two visits each look-up gives none.
class InGameUIGoverner : public Component {
 public:
  static inline Ref<InGameUIGoverner> m_InGameUIGoverner;

  InGameUIGoverner() { m_InGameUIGoverner = this; }

#define CARROM_GETTER(name, getter) \
  Ref<Object> getter() const { return element(&ListOfCommonIngameEle::name); }
  CARROM_IN_GAME_ELEMENTS(CARROM_GETTER)
#undef CARROM_GETTER
  Ref<engine::Text> ReturnNameOfModeLabel() const { return element(&ListOfCommonIngameEle::NameOfModeLabel); }

  Ref<GameManager> ReturnGameManagerReference() const;
  Ref<Object> ReturnLeftRefPointCarromBoard() const;
  // On a pocket of the board, counted from 1: what marks it, and its two labels.
  Ref<Object> PotHighlighter(int pocket) const { return onPocket(pocket, "Highlight"); }
  Ref<Object> PocketCounterLabel(int pocket, int label) const {
    return onPocket(pocket, "PotLabel" + std::to_string(label));
  }

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  template <class T>
  static Ref<T> element(Ref<T> ListOfCommonIngameEle::*name) {
    const auto list = ListOfCommonIngameEle::m_ListOfCommonIngameEle;
    return list ? (*list).*name : Ref<T>();
  }
  static Ref<Object> onPocket(int pocket, const std::string& name);
  Ref<Object> _gamePlayUIObj;
};

}  // namespace carrom
