#pragma once

#include "server/Services.h"

namespace carrom::server {

// The daily prize of chips or tokens. It is drawn when the wheel is first offered, and stays until it is
// claimed; the next one is offered after midnight.
class Wheel : public Subject {
 public:
  explicit Wheel(Services& all);

  void write(const Jid& player, Writer& overview);

 private:
  Result claim(const Request& request);
};

}  // namespace carrom::server
