#pragma once

#include "ui/Script.h"

namespace carrom {

// Asks once, before the first login of a guest, whether the player agrees to the terms.
class MessageDialog : public Component {
 public:
  void onOKButtonClick();
  void OnExitButtonClicked() { Engine::get().quit(); }
};

void buildConsent(Object& object);

}  // namespace carrom
