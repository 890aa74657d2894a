/*
 * Lets a script check that a sudden end of the program loses nothing. The "kill" command writes
 * all that the player has into a note and dies; in the next run, the "kept" condition writes the
 * same line anew and compares the two. Both use belongings(), so the order and form of its text
 * matter only in that they stay equal between the runs.
 */
#include "program/KillScript.h"

#include <csignal>
#include <sstream>
#include <stdexcept>

#include "app/MainApp.h"
#include "campaign/levels/Progress.h"
#include "engine/system/Storage.h"
#include "records/AppSettings.h"
#include "shell/MainApplication.h"

namespace carrom {

using namespace engine;

namespace {

std::filesystem::path noteFile() { return dataDirectory() / "belongings noted.txt"; }

// The tokens are known once the tourneys have been shown.
std::string belongings() {
  const auto user = MainApplication::mApp->m_currentUser;
  if (!user) throw std::runtime_error("nobody is logged in");
  const AppSettings& kept = AppSettings::Instance();
  std::ostringstream text;
  text << user->FriendName() << ": " << user->Money() << " chips, " << user->gems() << " diamonds, "
       << MainApp::m_mainApp->token << " tokens, level " << campaign().CurrentLevel << ", stars ";
  for (const auto& level : levelsOf(campaign())) text << level->starRating;
  text << ", sound " << kept.IsGameSoundEnabled() << ", chat " << kept.isChatON() << ", aim "
       << kept.CarromSenstivity() << ", slider " << kept.PowerStrikerPosition() << ", board "
       << kept.CarromColor();
  return text.str();
}

Sequence noteAndDie(ScriptRunner&, ScriptArguments) {
  // The note has to be written first, as nothing runs after the signal.
  replaceFile(noteFile(), belongings());
  // SIGKILL can't be caught: no destructor and no exit handler gets a chance to save something
  // late.
  std::raise(SIGKILL);
  co_return;
}

// Either true or an exception that shows both texts; it never says false. Without a note the
// comparison is with "no kill" and fails.
bool isAllKept(const ScriptArguments&) {
  const std::string before = readFile(noteFile()).value_or("no kill"), now = belongings();
  if (now != before) throw std::runtime_error("there was \"" + before + "\", and there is \"" + now + "\"");
  return true;
}

}  // namespace

void addKillWords(ScriptWords& words) {
  words.commands["kill"] = {"", "notes what the player has, and ends the program without warning",
                            noteAndDie};
  words.conditions["kept"] = {"", "stars, chips, diamonds, tokens and settings are as before the kill",
                              isAllKept};
}

}  // namespace carrom
