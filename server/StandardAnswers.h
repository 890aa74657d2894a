#pragma once

#include "server/Tables.h"

namespace carrom::server {

// Everything that a service of the game answers. Tests may hurry the tables.
void addStandardAnswers(GameService& service, TableTimes times = {});

}  // namespace carrom::server
