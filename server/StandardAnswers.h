#pragma once

namespace carrom::server {

class GameService;

// Everything that a service of the game answers.
void addStandardAnswers(GameService& service);

}  // namespace carrom::server
