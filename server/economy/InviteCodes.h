#pragma once

#include "server/Services.h"

namespace carrom::server {

// Each player has a code, and can redeem that of one other player. The one who redeems gets tokens at once;
// the one who invited has as many to claim.
class InviteCodes : public Subject {
 public:
  explicit InviteCodes(Services& all);

  void write(const Jid& player, Writer& overview);

 private:
  std::string codeOf(const Jid& player);

  Result redeem(const Request& request);
  Result rewards(const Request& request);
  Result claim(const Request& request);
};

}  // namespace carrom::server
