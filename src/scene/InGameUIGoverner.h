#pragma once

#include "app/Script.h"

namespace carrom {

// The root of what stands around a board. It is built anew for each visit.
class InGameUIGoverner : public Component {
 public:
  static inline Ref<InGameUIGoverner> m_InGameUIGoverner;

  InGameUIGoverner() { m_InGameUIGoverner = this; }

  Ref<Object> ReturnPauseScreen() const { return {}; }
};

}  // namespace carrom
