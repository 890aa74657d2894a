#pragma once

#include "scene/ListOfCommonIngameEle.h"

namespace carrom {

// The root of what stands around a board. It is built anew for each visit.
class InGameUIGoverner : public Component {
 public:
  static inline Ref<InGameUIGoverner> m_InGameUIGoverner;

  InGameUIGoverner() { m_InGameUIGoverner = this; }

  Ref<Object> ReturnPauseScreen() const {
    const auto common = ListOfCommonIngameEle::m_ListOfCommonIngameEle;
    return common ? common->PauseScreenGameObj : Ref<Object>();
  }

  // On a pocket of the board, counted from 1: what marks it, and its two labels. None without a board.
  Ref<Object> PotHighlighter(int pocket) const { return onPocket(pocket, "Highlight"); }
  Ref<Object> PocketCounterLabel(int pocket, int label) const {
    return onPocket(pocket, "PotLabel" + std::to_string(label));
  }

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  static Ref<Object> onPocket(int pocket, const std::string& name);
  Ref<Object> gamePlayUI_;
};

}  // namespace carrom
