// How long a screen takes to stand: from the call that enters it to the end of the first frame that shows it
// whole, in a window of 1280 × 720. "first" is its first entry since the program began, "again" a later one.
// The CPU time is that of all threads, the software renderer's too.
// Needs a display: tools/offscreen.sh build/release/bench_screens
#include <benchmark/benchmark.h>

#include <memory>

#include "TemporaryFolder.h"
#include "app/MainApp.h"
#include "engine/drawing/Renderer.h"
#include "engine/physics/Physics.h"
#include "engine/system/Input.h"
#include "engine/system/Sound.h"
#include "engine/system/Storage.h"
#include "engine/system/Window.h"
#include "engine/widgets/Widgets.h"
#include "platform/Platform.h"
#include "program/MainSceneLayout.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "shell/MainApplication.h"
#include "shell/SplashScreen.h"

using namespace carrom;
using enum screenItendifier;

namespace {

struct Game {
  Engine engine;

  Game() {
    engine.add<Window>("Carrom").paced = false;
    engine.add<Input>();
    engine.add<Platform>();
    engine.add<Physics>();
    engine.add<Renderer>();
    engine.add<Widgets>();
    engine.add<Sound>(false);
    AppSettings::AddOrUpdateValue<int>("TutorialEnd", 1);
    addScenes();
    loadScene(kSplashScene);
    while (currentScene() != kMainSceneName) frames(1);
  }
  void frames(int count) {
    for (int i = 0; i < count; ++i) engine.frame(1 / 60.f);
  }
  static ScreenSwitcherScript& navigator() { return *MainApplication::screenSwitcher; }

  void drawWhole() {
    const bool board = rowOf(navigator().currentScreen).side == ScreenRow::kIn;
    while (board && !CanvasScript::m_CanvasScript->InGameUI->active()) frames(1);
    frames(1);
  }
  void rest() {
    CanvasScript::m_CanvasScript->MsgDialog->setActive(false);  // nobody logs in
    frames(20);
  }
};

std::unique_ptr<Game> game;  // one for all measures

struct Change {
  std::string name;
  std::function<void()> before, enter;
};

void beginMatch() {
  MainApp& core = *MainApp::m_mainApp;
  core.StartLocalGame("Asha", "Ravi", MultiPlayerScreenState::BLACK_AND_WHITE);
  for (int answers = 0; answers < 20; ++answers) core.PumpEvents();  // a game takes them frame by frame
  while (Game::navigator().currentScreen != MATCH_MAKING_SCREEN) game->frames(1);
}
void leaveMatch() {
  if (!MainApp::m_mainApp->bIsLocalServer) return;
  Game::navigator().LeaveTable();
  game->rest();
}
void toMainScreen() {
  leaveMatch();
  Game::navigator().SwitchMainScreen();
}
void meetPlayers() {
  leaveMatch();
  beginMatch();
}
void openMatch() { Game::navigator().OnMatchMakingFinished(); }
void playMatch() {
  meetPlayers();
  openMatch();
}

std::vector<Change> changes() {
  std::vector<Change> all = {
      {"players", leaveMatch, beginMatch},
      {"match", meetPlayers, openMatch},
      {"result", playMatch, [] { Game::navigator().SwitchToRematchScreen(); }},
      {"practice", toMainScreen, [] { Game::navigator().SwitchToPracticeMode(); }},
      {"lobby after a board", [] { Game::navigator().SwitchToPracticeMode(); }, toMainScreen},
      {"MultiPlayer", toMainScreen, [] { Game::navigator().SwitchToOnGameModeScreen(); }},
  };
  for (int number = 0; number < kScreens; ++number) {
    const ScreenRow& row = rowOf(screenItendifier{number});
    if (row.side != ScreenRow::kOut || row.screen == REMATCH_SCREEN ||
        row.panel.name == std::string("MultiPlayer"))
      continue;
    all.push_back({row.panel.name, toMainScreen, [&row] { Game::navigator().switchScreen(row.screen); }});
  }
  return all;
}

void measure(benchmark::State& state, const Change& change) {
  for (auto _ : state) {
    state.PauseTiming();
    change.before();
    game->rest();
    state.ResumeTiming();
    change.enter();
    game->drawWhole();
  }
}

void lobbyAfterSplash(benchmark::State& state) {
  for (auto _ : state) game->frames(1);
}

}  // namespace

int main(int count, char** arguments) {
  const TemporaryFolder profile;
  setDataDirectory(profile.path);
  benchmark::Initialize(&count, arguments);
  const auto timed = [](benchmark::internal::Benchmark* one, int iterations) {
    one->Iterations(iterations)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
  };
  timed(benchmark::RegisterBenchmark("first/lobby after the splash", lobbyAfterSplash), 1);
  for (const Change& change : changes()) {
    timed(benchmark::RegisterBenchmark(("first/" + change.name).c_str(), measure, change), 1);
    timed(benchmark::RegisterBenchmark(("again/" + change.name).c_str(), measure, change), 3);
  }
  game = std::make_unique<Game>();
  benchmark::RunSpecifiedBenchmarks();
  game.reset();
}
