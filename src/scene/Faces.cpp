#include "scene/Faces.h"

#include "app/MainApp.h"
#include "engine/Texture.h"
#include "shell/MainApplication.h"

namespace carrom {

Handle<Texture> guestFace(int number) {
  const auto& all = MainApplication::guestAvatarArray();
  return Texture::named(all.at(static_cast<std::size_t>(number) % all.size()));
}

Handle<Texture> myFace() {
  const auto core = MainApp::m_mainApp;
  if (core && core->myPicTex2D) return core->myPicTex2D;
  const auto shell = MainApplication::mApp;
  const auto user = shell ? shell->m_currentUser : nullptr;
  const auto picture =
      user && user->AvatarImage.own() ? Texture::fromBytes(*user->AvatarImage.own()) : nullptr;
  return picture ? picture : guestFace(0);
}

Handle<Texture> strangersFace() {
  const auto shell = MainApplication::mApp;
  const bool chosen = shell && shell->_scale_tex == MainApplication::guestAvatarArray().front();
  return guestFace(chosen || myFace() == guestFace(0) ? 1 : 0);
}

Handle<Texture> opponentFace() {
  const auto core = MainApp::m_mainApp;
  return core && !core->bIsLocalServer && core->opponentPicTex2D ? core->opponentPicTex2D : strangersFace();
}

}  // namespace carrom
