#pragma once

#include "app/Script.h"

namespace carrom {

// Animates a player's panel in a match.
class rotateProfile : public Component {
 public:
  Ref<Object> profilePic;                   // the player's picture
  Ref<Object> freeStyleObj, blackWhiteObj;  // the score, as points or as pieces
};

}  // namespace carrom
