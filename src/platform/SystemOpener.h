#pragma once

#include <sys/types.h>

#include <map>
#include <string>

#include "platform/Platform.h"

namespace carrom {

// Hands links to the desktop, which knows the player's browser and mail program. A link is the one argument
// of a program: no shell reads it. What has been opened outlasts the game.
class SystemOpener : public WebView {
 public:
  // The event is raised with each link that was handed over, but that nothing could open.
  explicit SystemOpener(Event<const std::string&>& notOpened, std::string program = "xdg-open")
      : notOpened_(notOpened), program_(std::move(program)) {}

  bool open(const std::string& url) override;
  void step() override;

 private:
  Event<const std::string&>& notOpened_;
  const std::string program_;
  std::map<pid_t, std::string> running_;  // with their links; one may run as long as the browser does
};

}  // namespace carrom
