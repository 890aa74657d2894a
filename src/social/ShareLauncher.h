#pragma once

#include "ui/Theme.h"

namespace carrom {

// Hands a text to the device's share sheet, for the usual messengers only.
class ShareLauncher : public Component {
 public:
  static std::string invitation();                    // to the game, with its download page
  void NativeSharing(const std::string& bodyUpdate);  // an empty one is the invitation
};

Button& shareButton(Object& parent, const Place& place, std::string text = {});

}  // namespace carrom
