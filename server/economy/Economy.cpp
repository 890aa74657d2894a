/*
 * Registers the eight subjects of the economy with the shared services. InviteCodes looks up
 * Tokens and Portraits there while it answers requests, so it can't do without those two.
 */
#include "server/economy/Economy.h"

#include "server/economy/Achievements.h"
#include "server/economy/InviteCodes.h"
#include "server/economy/PhoneNumbers.h"
#include "server/economy/Portraits.h"
#include "server/economy/Shop.h"
#include "server/economy/Tokens.h"
#include "server/economy/Tourneys.h"
#include "server/economy/Wheel.h"

namespace carrom::server {

void addEconomy(Services& services) {
  services.add<Shop>();
  services.add<Achievements>();
  services.add<Portraits>();
  services.add<Tokens>();
  services.add<Wheel>();
  services.add<InviteCodes>();
  services.add<PhoneNumbers>();
  services.add<Tourneys>();
}

}  // namespace carrom::server
