// Lets the simple player play the campaign's levels in the real game, without a window, and tells how it did:
//   prove_levels [FIRST [LAST [STEP [PLAYS]]]] [--plays]
// It thinks ten seconds about each shot, as a person would. `--plays` tells the seconds and shots of each
// play as well. It fails when a level was never won with three stars.

#include <unistd.h>

#include <algorithm>
#include <cstdio>

#include "base/Clock.h"
#include "base/Text.h"
#include "campaign/levels/Progress.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "engine/physics/Physics.h"
#include "engine/system/Input.h"
#include "engine/system/Storage.h"
#include "engine/widgets/Widgets.h"
#include "platform/Platform.h"
#include "program/MainSceneLayout.h"
#include "program/SimplePlayer.h"
#include "records/AppSettings.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"

namespace carrom {
namespace {

constexpr int kThinking = 10, kAiming = 3;  // seconds; the last ones pass after the shot is chosen
constexpr int kPatience = 150;              // shots, in a level that can't be lost

struct Outcome {
  int stars = 0;  // none for a level that was lost, or given up
  float seconds = 0;
  int shots = 0;
};

void frames(int count) {
  for (int i = 0; i < count; ++i) Engine::get().frame(1 / 60.f);
}

Outcome play(int number, unsigned seed) {
  const auto level = levelNumbered(campaign(), number);
  level->starRating = 0;
  navigator().gameDirector->setActive(false);
  navigator().OpenGamePlayOnePLayerCampaign(level->mode_id, level->ModeType, level);
  frames(8);
  navigator().getDialogManagerScript->OnOkClicked(false);

  const SinglePlayerCampaignManager& manager = *SinglePlayerCampaignManager::m_SinglePlayerCampaignManager;
  SinglePlayerMode& mode = *manager.singlePlayerMode;
  const auto runs = [&] { return manager.gameStatus == GameStatusEnum::GAME_RUNNING; };
  const auto think = [&](int seconds) {
    for (int tenth = 0; tenth < 10 * seconds && runs(); ++tenth) mode.letTimePass(0.1f);
  };
  auto& player = Object::create("player").add<SimplePlayer>(seed);
  player.setEnabled(false);
  player.board = navigator().gameManagerScript->carromBoardScript;
  for (frames(2); runs() && manager.numberOfShots < kPatience; frames(1)) {
    if (!player.mayShoot()) continue;
    think(kThinking - kAiming);
    const PlannedStroke stroke = player.plan();
    think(kAiming);
    if (runs()) player.playAtOnce(stroke);
  }
  player.object().destroy();
  return {level->starRating, mode.m_Timer.currentTime, manager.numberOfShots};
}

bool prove(int number, int plays, bool tellPlays) {
  int withStars[4] = {};
  std::string each;
  for (int i = 0; i < plays; ++i) {
    const auto [stars, seconds, shots] = play(number, static_cast<unsigned>(1000 * number + i));
    ++withStars[stars];
    each += " " + std::to_string(static_cast<int>(seconds)) + "s/" + std::to_string(shots);
  }
  std::printf("level %2d: won %2d of %d; with 3 stars %2d, with 2 %2d, with 1 %2d%s\n", number,
              plays - withStars[0], plays, withStars[3], withStars[2], withStars[1],
              tellPlays ? (";" + each).c_str() : "");
  std::fflush(stdout);
  return withStars[3] > 0;
}

bool proveLevels(std::vector<std::string> words) {
  const bool tellPlays = std::erase(words, "--plays") > 0;
  words.resize(4);
  stepClockByHand();
  Engine engine;
  engine.add<Input>();
  engine.add<Platform>().phone.networkAllowed = false;
  engine.add<Physics>();
  engine.add<Widgets>();
  AppSettings::Instance().IsGameSoundEnabled = false;
  AppSettings::AddOrUpdateValue<int>("TutorialEnd", 1);
  addScenes();
  loadScene("carrom");
  frames(5);

  const int levels = static_cast<int>(levelsOf(campaign()).size());
  bool all = levels > 0;
  for (int number = std::max(1, toInt(words[0])); number <= std::min(levels, toInt(words[1], levels));
       number += std::max(1, toInt(words[2])))
    all &= prove(number, toInt(words[3], 20), tellPlays);
  return all;
}

}  // namespace
}  // namespace carrom

int main(int count, char** words) {
  const auto profile = std::filesystem::temp_directory_path() / ("prove_levels." + std::to_string(getpid()));
  engine::setDataDirectory(profile);
  const bool proven = carrom::proveLevels({words + 1, words + count});
  engine::preferences().flush();
  std::filesystem::remove_all(profile);
  return proven ? 0 : 1;
}
