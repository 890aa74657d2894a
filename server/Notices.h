#pragma once

#include "server/Services.h"

namespace carrom::server {

// Two notices for the list behind the bell, after each login: one of text only, one with a picture and a link
// into the game.
class Notices : public Subject {
 public:
  explicit Notices(Services& all);

 private:
  void greet(const Jid& player);
};

}  // namespace carrom::server
