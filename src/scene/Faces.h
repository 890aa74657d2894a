#pragma once

#include "base/Missing.h"

namespace engine {
class Texture;
}

namespace carrom {

// The pictures of both players of a match. Who has none, or isn't known yet, has the face of a guest.
Handle<engine::Texture> myFace();
Handle<engine::Texture> opponentFace();
Handle<engine::Texture> guestFace(int number);
Handle<engine::Texture> strangersFace();  // the first guest's, unless that one is mine

}  // namespace carrom
