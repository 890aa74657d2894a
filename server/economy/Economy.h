#pragma once

#include "server/Services.h"

namespace carrom::server {

// All that is bought, earned and won beside the matches.
void addEconomy(Services& services);

}  // namespace carrom::server
