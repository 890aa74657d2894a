#pragma once

#include "scene/ListOfCommonIngameEle.h"

namespace carrom {

class GameManager;

// The root of what stands around a board, and the place where the HUDs find its objects and those of the
// board. All of it is built anew whenever this is enabled; between two visits each look-up gives none.
class InGameUIGoverner : public Component {
 public:
  static inline Ref<InGameUIGoverner> m_InGameUIGoverner;

  // Names of the board's pockets, and of what lies on each.
  static constexpr const char *Pot1 = "Pot1", *pot2 = "Pot2", *pot3 = "Pot3", *pot4 = "Pot4";
  static constexpr const char *potCounterLabel1 = "PotLabel1", *potCounterLabel2 = "PotLabel2";
  static constexpr const char* PauseScreenName = "PauseScreen";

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
    return onPocket(pocket, label == 1 ? potCounterLabel1 : potCounterLabel2);
  }
  Ref<Object> PotHighlighter1Ref() const { return PotHighlighter(1); }
  Ref<Object> PotHighlighter2Ref() const { return PotHighlighter(2); }
  Ref<Object> PotHighlighter3Ref() const { return PotHighlighter(3); }
  Ref<Object> PotHighlighter4Ref() const { return PotHighlighter(4); }
  Ref<Object> ReturnPocketCounter1Label1() const { return PocketCounterLabel(1, 1); }
  Ref<Object> ReturnPocketCounter1Label2() const { return PocketCounterLabel(1, 2); }
  Ref<Object> ReturnPocketCounter2Label1() const { return PocketCounterLabel(2, 1); }
  Ref<Object> ReturnPocketCounter2Label2() const { return PocketCounterLabel(2, 2); }
  Ref<Object> ReturnPocketCounter3Label1() const { return PocketCounterLabel(3, 1); }
  Ref<Object> ReturnPocketCounter3Label2() const { return PocketCounterLabel(3, 2); }
  Ref<Object> ReturnPocketCounter4Label1() const { return PocketCounterLabel(4, 1); }
  Ref<Object> ReturnPocketCounter4Label2() const { return PocketCounterLabel(4, 2); }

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
