#pragma once

#include <string>

#include "base/Missing.h"

namespace engine {
class Texture;
}

namespace carrom {

struct Friend;

// The one face of a player, wherever they are shown: their picture, else the guest's face of their address.
Handle<engine::Texture> faceOf(const Friend& player);

// The pictures of both players of a match. Who has none, or isn't known yet, has the face of a guest.
Handle<engine::Texture> myFace();
Handle<engine::Texture> opponentFace();  // of the one at the table, or else of the last one
Handle<engine::Texture> guestFace(int number);

// The guest's face of another player. It follows from their address, but is never the one that the user has.
// The second player on this device has no address.
Handle<engine::Texture> avatarOf(const std::string& address);

}  // namespace carrom
