/*
 * Keeps the phone's methods and listeners by name and delivers call backs once a frame. callBack()
 * only adds to coming_; step() first lets the nearby folder and the network check add theirs, then
 * raises all that waits, so those arrive in the same step.
 */
#include "platform/Phone.h"

#include <SDL2/SDL.h>
#include <ifaddrs.h>
#include <net/if.h>

#include "base/Clock.h"
#include "base/Log.h"
#include "platform/NearbyFolder.h"

namespace carrom {
namespace {

constexpr std::int64_t kLookEvery = 1000;  // milliseconds

bool anyNetworkUp() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return false;
  bool up = false;
  for (const ifaddrs* one = all; one; one = one->ifa_next)
    up |= one->ifa_addr && (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING);
  freeifaddrs(all);
  return up;
}

}  // namespace

Phone::Phone() {
  methods["isNetworkAvailable"] = [this](const Texts&) {
    toldOnline_ = online();
    callBack("NetworkAvailableListner", *toldOnline_ ? "True" : "False");
    return "";
  };
  // A desktop can't shake. Its window asks for attention, unless the player looks at it already.
  methods["Vibrate"] = [](const Texts&) {
    if (SDL_Window* window = SDL_GL_GetCurrentWindow())
      if (!(SDL_GetWindowFlags(window) & SDL_WINDOW_INPUT_FOCUS)) SDL_FlashWindow(window, SDL_FLASH_BRIEFLY);
    return "";
  };
}

std::string Phone::call(const std::string& method, const Texts& arguments) const {
  const auto found = methods.find(method);
  return found == methods.end() ? "" : found->second(arguments);
}

Subscription Phone::listen(const std::string& name, std::function<void(const std::string&)> listener) {
  return listeners_[name].listen(std::move(listener));
}

bool Phone::online() const { return networkAllowed && anyNetworkUp(); }

void Phone::findNearbyIn(const std::filesystem::path& folder) {
  // The new folder overwrites the methods of an older one before that is destroyed, so none is
  // left pointing at it.
  nearby_ = std::make_shared<NearbyFolder>(*this, folder);
}

void Phone::step() {
  if (nearby_) nearby_->step();
  if (toldOnline_ && steadyMilliseconds() - lookedAt_ >= kLookEvery) {
    lookedAt_ = steadyMilliseconds();
    // Going through the method updates toldOnline_ as well, so each change is told once.
    if (online() != *toldOnline_) call("isNetworkAvailable");
  }
  // Emptied before raising: what a listener calls back waits for the next frame. A listener that
  // throws doesn't hold up the later call backs.
  for (const auto& [name, text] : std::exchange(coming_, {})) try {
      listeners_[name].raise(text);
    } catch (const std::exception& error) {
      log(name + " failed: " + error.what());
    }
}

}  // namespace carrom
