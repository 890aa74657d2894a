/*
 * Finds a picture for a player by trying sources in turn: one already loaded, one from the image
 * cache, and last a guest face. For others the guest face is computed from the address, so it
 * needs no storage.
 */
#include "scene/Faces.h"

#include "app/MainApp.h"
#include "engine/drawing/Texture.h"
#include "match/CarromGame.h"
#include "shell/MainApplication.h"
#include "shell/lobby/LobbyParts.h"
#include "ui/ImageCache.h"

namespace carrom {

// Numbers past the end wrap around: with 5 pictures, 7 gives the one at index 2.
Handle<Texture> guestFace(int number) {
  const auto& all = MainApplication::guestAvatarArray();
  return Texture::named(all.at(static_cast<std::size_t>(number) % all.size()));
}

Handle<Texture> avatarOf(const std::string& address) {
  constexpr int kPrime = 65521;
  const Jid player(address);
  int number = 0;
  // A node "ab" gives 97, then 97 * 31 + 98 = 3105. The remainder keeps the product far below the
  // limit of int, however long the node is.
  for (const unsigned char letter : player.Node()) number = (number * 31 + letter) % kPrime;
  const auto& all = MainApplication::guestAvatarArray();
  const auto shell = MainApplication::mApp;
  // A clash with the face that the user chose or shows moves on to the next number.
  const bool chosen = shell && shell->_scale_tex == all[static_cast<std::size_t>(number) % all.size()];
  return guestFace(chosen || myFace() == guestFace(number) ? number + 1 : number);
}

Handle<Texture> faceOf(const Friend& player) {
  const auto core = MainApp::m_mainApp;
  if (core && core->isCurrentUser(player.FriendJid())) return myFace();
  auto picture = ImageCache::textureOf(player.AvatarImage.own());
  if (const auto known = core && !picture ? core->knownPlayer(player.FriendJid()) : nullptr)
    picture = ImageCache::textureOf(known->AvatarImage.own());
  return picture ? picture : avatarOf(player.FriendJid->Str());
}

Handle<Texture> myFace() {
  const auto core = MainApp::m_mainApp;
  if (core && core->myPicTex2D) return core->myPicTex2D;
  const auto shell = MainApplication::mApp;
  const auto user = shell ? shell->m_currentUser : nullptr;
  const auto picture = user ? ImageCache::textureOf(user->AvatarImage.own()) : nullptr;
  return picture ? picture : guestFace(0);
}

Handle<Texture> opponentFace() {
  const auto core = MainApp::m_mainApp;
  if (!core || core->bIsLocalServer) return avatarOf("");
  if (core->opponentPicTex2D) return core->opponentPicTex2D;
  const auto seated = seatedPlayer(false);
  const auto player = seated ? seated : core->opponentPlayer;
  return player ? faceOf(*player->contact) : avatarOf("");
}

}  // namespace carrom
