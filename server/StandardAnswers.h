#pragma once

#include "server/Services.h"

namespace carrom::server {

// Everything that a service of the game answers. Tests may hurry the tables.
Services& addStandardAnswers(GameService& service, TableTimes times = {}, const Premises& premises = {});

}  // namespace carrom::server
