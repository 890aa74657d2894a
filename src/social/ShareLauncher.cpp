/*
 * Hands a text, or the invitation when that text is empty, to the phone's own code, and builds the
 * round button that does so on a click.
 */
#include "social/ShareLauncher.h"

#include "platform/Platform.h"
#include "records/AppData.h"

namespace carrom {

std::string ShareLauncher::invitation() {
  return std::string(AppData::Share_Text) + " " + AppData::Share_Url();
}

void ShareLauncher::NativeSharing(const std::string& bodyUpdate) {
  const std::string body = bodyUpdate.empty() ? invitation() : bodyUpdate;
  Platform::get().phone.call("shareLimited2", {AppData::SHARING_APP, AppData::Share_Subject, body});
}

Button& shareButton(Object& parent, const Place& place, std::string text) {
  Button& made = roundButton(parent, "Share", place, "share");
  auto& launcher = made.object().add<ShareLauncher>();
  // The text is copied into the listener, because the parameter is gone by the time of a click.
  launcher.subscriptions += made.clicked.listen([&launcher, text] { launcher.NativeSharing(text); });
  return made;
}

}  // namespace carrom
