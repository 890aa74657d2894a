/*
 * Finds the engine's platform module, steps its phone and web view, and decides which outside
 * addresses may be opened.
 */
#include "platform/Platform.h"

#include "base/Text.h"

namespace carrom {

bool WebView::allows(const std::string& url, Allowed allowed) {
  constexpr std::size_t kLongest = 8192;  // what browsers and servers take
  if (url.size() > kLongest) return false;
  const std::string address = lower(url);
  const bool web = address.starts_with("https://") || address.starts_with("http://");
  const bool store = allowed == Allowed::kWebAndStore && address.starts_with("market:");
  return web || store;
}

bool WebView::openChecked(const std::string& url, Allowed allowed) {
  return allows(url, allowed) && open(url);
}

Platform& Platform::get() {
  static Platform none;
  Platform* found = engine::Engine::exists() ? engine::Engine::get().find<Platform>() : nullptr;
  return found ? *found : none;
}

void Platform::readInput() {
  phone.step();
  webView->step();
}

}  // namespace carrom
