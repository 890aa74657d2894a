#pragma once

#include "ui/Theme.h"

namespace carrom {

// Hands a text to the device's share sheet, for the usual messengers only.
class ShareLauncher : public Component {
 public:
  void NativeSharing(const std::string& bodyUpdate);  // an empty one invites to the game
};

Button& shareButton(Object& parent, const Place& place, std::string text = {});

}  // namespace carrom
