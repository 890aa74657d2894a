#pragma once

#include <map>
#include "server/Services.h"

namespace carrom::server {

// The number that a player needs for events. No message goes to any phone: any ten digits get a code, which
// reaches the game as a notice and is good for a minute. Codes are written down nowhere.
class PhoneNumbers : public Subject {
 public:
  explicit PhoneNumbers(Services& all);

  std::string of(const Jid& player);  // empty until one is verified
  void write(const Jid& player, Writer& overview);

 private:
  struct Sent {
    std::string number, code;
    Clock::Steady::time_point end;
  };

  Result askCode(const Request& request);
  Result verify(const Request& request);

  std::map<std::string, Sent> sent_;  // the last one of each player
};

}  // namespace carrom::server
