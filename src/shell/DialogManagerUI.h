#pragma once

#include <string>

#include "app/Script.h"

namespace carrom {

// The one queue of dialogs.
class DialogManagerUI : public Component {
 public:
  static inline bool isDialogShown = false;  // the board takes no touches then

  void showRulesDialog() {}
  void disableQuitDialog() {}
  void closeChatDialog() {}
};

}  // namespace carrom
