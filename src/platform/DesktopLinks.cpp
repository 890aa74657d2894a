/*
 * Answers a phone's link and sharing calls on a desktop by putting functions into its method table
 * under fixed names.
 */
#include "platform/DesktopLinks.h"

#include <SDL2/SDL.h>

#include "base/Text.h"

namespace carrom {

void holdLink(Phone& phone, std::string url) {
  // Shared by both functions, so that geturl gives an empty text once removeurl has run.
  const auto held = std::make_shared<std::string>(std::move(url));
  phone.methods["geturl"] = [held](const Phone::Texts&) { return *held; };
  phone.methods["removeurl"] = [held](const Phone::Texts&) { return *held = ""; };
}

bool putOnClipboard(const std::string& text) {
  // SDL's clipboard needs the video subsystem; SDL returns 0 on success.
  return SDL_WasInit(SDL_INIT_VIDEO) && SDL_SetClipboardText(text.c_str()) == 0;
}

void shareByCopying(Phone& phone, std::string invitation, std::function<bool(const std::string&)> copy) {
  // The phone is held by reference and must stay in place while these methods exist. It is called
  // back only after a successful copy.
  const auto share = [&phone, copy = std::move(copy)](const std::string& text) {
    if (!copy(text)) return "error";
    phone.callBack("SharedTextCopied", text);
    return "";
  };
  using Texts = Phone::Texts;
  phone.methods["share"] = [share, invitation = std::move(invitation)](const Texts&) {
    return share(invitation);
  };
  phone.methods["sharevia"] = [share](const Texts& texts) { return share(texts.at(0)); };
  phone.methods["shareLimited2"] = [share](const Texts& texts) { return share(texts.at(2)); };
  phone.methods["shareOnWatsApp"] = [share](const Texts& texts) { return share(join(texts, " ")); };
}

}  // namespace carrom
