#pragma once

#include "app/Script.h"

namespace carrom {

// The screen that looks for an opponent and shows both players, and the one that shows the result.
class MatchMakingScriptNew : public Component {
 public:
  static inline Ref<MatchMakingScriptNew> m_MatchMakingScriptNew;

  MatchMakingScriptNew() { m_MatchMakingScriptNew = this; }

  void OpponentFound() {}
  void OnBackPressed() {}
  void SetOppData() {}
  void SetMyData() {}
};

}  // namespace carrom
