#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "server/Tables.h"

namespace carrom::server {

// What a service needs of its machine.
struct Premises {
  std::filesystem::path folder =
      {};  // for the accounts, and the profiles of its opponents; none: all is forgotten
  std::vector<std::string> game = {};  // the program that plays against a person alone, with any options
};

// Everything that a service of the game answers. Tests may hurry the tables.
void addStandardAnswers(GameService& service, TableTimes times = {}, const Premises& premises = {});

}  // namespace carrom::server
