#include "platform/Platform.h"

#include "base/Text.h"

namespace carrom {

bool WebView::openChecked(const std::string& url, Allowed allowed) {
  const std::string address = lower(url);
  const bool web = address.starts_with("https://") || address.starts_with("http://");
  const bool store = allowed == Allowed::kWebAndStore && address.starts_with("market:");
  return (web || store) && open(url);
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
