// What the screens cost in a window of 1280 × 720, for a player at a service with a hundred others, each with
// a picture. For each screen:
//   first, again  from the call that enters it to the end of the first frame that shows it whole, for
//                 the first time since the program began and later. Then it comes in at a player's pace:
//                 `longest` is the longest frame of that, and `slow` counts those over 12 ms
//   rest          a frame while nobody touches it; `cores` is what sixty of them a second take, and
//                 `drawn` the percentage of the pixels that is drawn anew
//   whole         a frame of which every pixel is drawn anew
//   scroll        a frame while its longest list scrolls, if it has one
// "start" ends with the first frame of the splash, and "splash" a second after it; "rounds" goes
// through all screens fifty times (ROUNDS in the environment says otherwise), and tells the memory in MB.
// With PICTURES in the environment, that folder gets a picture of each screen at rest. The CPU time is that
// of all threads, the software renderer's and the service's too. `own` and `longest` are milliseconds of the
// game's thread alone, which more cores don't shorten. The sound is on. Needs a display, and a device:
// tools/offscreen.sh build/release/bench_screens
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <sys/resource.h>

#include <cstdlib>
#include <ctime>
#include <memory>
#include <thread>

#include "TemporaryFolder.h"
#include "app/MainApp.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "campaign/levels/Progress.h"
#include "engine/drawing/Renderer.h"
#include "engine/physics/Physics.h"
#include "engine/system/Input.h"
#include "engine/system/Sound.h"
#include "engine/system/Storage.h"
#include "engine/system/Window.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Widgets.h"
#include "platform/DesktopStore.h"
#include "platform/Platform.h"
#include "program/AutoPlayer.h"
#include "program/MainSceneLayout.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "server/StandardAnswers.h"
#include "server/play/ComputerPlayers.h"
#include "shell/MainApplication.h"
#include "shell/SplashScreen.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/profile/ProfileScreenUI.h"
#include "tourney/entry/Entry.h"
#include "tourney/events/EventScreen.h"

using namespace carrom;
using enum screenItendifier;

namespace {

double millisecondsOf(clockid_t clock) {
  timespec now{};
  clock_gettime(clock, &now);
  return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}
double ownTime() { return millisecondsOf(CLOCK_THREAD_CPUTIME_ID); }

// A service with a hundred players, at a time when tourneys are live.
class FullService {
 public:
  FullService() { setSetting("service_port", std::to_string(service_.port())); }

  // They have all taken the player's code and played the event, and the player has won a hundred before it.
  void giveHistory(const Jid& player, std::int64_t event) {
    service_.run([&] {
      server::Database& database = services_->database;
      const std::string me = server::keyOf(player);
      for (int number = 1; number <= kPlayers; ++number) {
        const std::string other = addressOf(number).Str();
        database.run("INSERT INTO referrals VALUES (?, ?, ?, 0)", other, me, kNoon);
        database.run("INSERT INTO bestPlays VALUES (?, ?, ?, ?)", event, other, -10 * number, number);
        database.run("INSERT INTO placings VALUES (?, ?, 3, 50, 20)", me, event - 50 - number);
        database.run("INSERT INTO tokens VALUES (NULL, ?, 5, 'Daily spin', ?)", me, kNoon);
      }
    });
  }

 private:
  static constexpr int kPlayers = 100;
  static constexpr std::int64_t kNoon = 1'800'100'800;
  static Jid addressOf(int number) {
    return Jid("player" + std::to_string(number) + "@" + setting("game_domain"));
  }

  void open(server::GameService& service) {
    services_ = &server::addStandardAnswers(service);
    service.clock.set(kNoon * 1000);
    setSetting("content_address", services_->http.urlOf(""));
    server::Accounts& accounts = services_->accounts;
    for (int number = 1; number <= kPlayers; ++number) {
      const Jid player = addressOf(number);
      accounts.admits(player, "secret");
      accounts.setPicture(player, toBase64(server::standInFace(player.Node())));
      accounts.change(player, [&](server::Account& account) {
        account.name = "Player " + std::to_string(number);
        account.avatar = player.Node();
        account.money = 731 * number;
      });
    }
  }

  server::Services* services_ = nullptr;
  server::GameService service_{0, [this](auto& service) { open(service); }};
};

std::unique_ptr<FullService> service;

struct Game {
  Engine engine;
  Window& window = engine.add<Window>("Carrom", 1280, 720);
  double longest = 0;  // of the frames, in milliseconds
  int slow = 0;        // frames that took longer than this
  static constexpr double kSlow = 12;

  Game() {
    window.paced = false;
    engine.add<Input>();
    engine.add<Platform>().billing = std::make_unique<DesktopStore>();
    engine.add<Physics>();
    engine.add<Renderer>();
    engine.add<Widgets>();
    engine.add<Sound>();
    AppSettings::AddOrUpdateValue<int>("TutorialEnd", 1);
    addScenes();
    loadScene(kSplashScene);
    while (currentScene().empty()) frames(1);
    frames(1);
  }
  void frames(int count, float seconds = 1 / 60.f) {
    for (int i = 0; i < count; ++i) {
      const double begun = ownTime();
      engine.frame(seconds);
      const double took = ownTime() - begun;
      longest = std::max(longest, took);
      if (took > kSlow) ++slow;
    }
  }
  template <class Condition>
  void until(const Condition& condition) {  // the game's time stands still meanwhile
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    for (; !condition(); std::this_thread::sleep_for(std::chrono::milliseconds(2))) {
      if (std::chrono::steady_clock::now() > end) throw std::runtime_error("waited in vain");
      frames(1, 0);
    }
  }
  static MainApp& core() { return *MainApp::m_mainApp; }
  static ScreenSwitcherScript& navigator() { return *MainApplication::screenSwitcher; }

  void logIn() {
    if (isWelcomed()) return;
    while (currentScene() != kMainSceneName) frames(1, 0.1f);
    until(agreeToLogin);
    until(isWelcomed);
    rest();
    // Pictures come one after the other, so those of all friends are there when a last one is.
    bool last = false;
    const auto listener =
        VCardManager::OnGetVCard.listen([&](const VCardGetData& card) { last |= card.UserId == "last"; });
    VCardManager::GetVCard("last", "", setting("game_domain"), false);
    until([&] { return last; });
    core().getTourneyInfo();
    until([] { return !core().tourneyList.empty(); });
    navigator().InfoDataReceived = core().tourneyList.front();
    service->giveHistory(core().MyId(), toLong(split(core().tourneyList.front()->TourneyId, ':').back()));
  }
  void drawWhole() {
    const bool board = rowOf(navigator().currentScreen).side == ScreenRow::kIn;
    while (board && !CanvasScript::m_CanvasScript->InGameUI->active()) frames(1);
    frames(1);
  }
  // Until the service has answered all that was asked, and what comes in has come to stand.
  void rest(bool keepsWheel = false) {
    core().PdmList.clear();
    core().GetPdmsList();
    until([] { return !core().PdmList.empty(); });
    frames(2, 0.25f);
    navigator().getDialogManagerScript->HideAllDialogs();
    navigator().getDialogManagerScript->EnableCameras();
    if (EventScreen::m_EventScreen && !keepsWheel) EventScreen::m_EventScreen->spinPanel->setActive(false);
    frames(2, 0.25f);
  }
};

std::unique_ptr<Game> game;  // one for all measures

struct Change {
  std::string name;
  std::function<void()> before, enter;
  int restsAfter = 2;  // seconds
  bool showsWheel = false;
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

void openLevel() {
  const auto level = levelNumbered(campaign(), 1);
  Game::navigator().gameDirector->setActive(false);
  Game::navigator().OpenGamePlayOnePLayerCampaign(level->mode_id, level->ModeType, level);
}

// Some screens are opened by the answer that fills them.
void enter(screenItendifier screen) {
  MainApp& core = Game::core();
  switch (screen) {
    case PROFILE_SCREEN:
      return ProfileScreenUI::open(ProfileScreenUI::screenType::PROFILE);
    case EVENT_LEADER_BOARD:
      core.getEventLeaderBoard(Game::navigator().InfoDataReceived->TourneyId);
      break;
    case WALLET_SCREEN:
      core.getMoneyTransactionInfo();
      break;
    case TOKEN_TRANSACTION_SCREEN:
      core.getTokenTransactionInfo();
      break;
    case REWARD_SCREEN:
      core.getRewardData();
      break;
    default:
      return Game::navigator().switchScreen(screen);
  }
  game->until([&] { return Game::navigator().currentScreen == screen; });
}

std::vector<Change> changes() {
  std::vector<Change> all = {
      {"players", leaveMatch, beginMatch, 0},
      {"match", meetPlayers, openMatch, 5},
      {"result", playMatch, [] { Game::navigator().SwitchToRematchScreen(); }},
      {"practice", toMainScreen, [] { Game::navigator().SwitchToPracticeMode(); }, 5},
      {"lobby after a board", [] { Game::navigator().SwitchToPracticeMode(); }, toMainScreen},
      {"Ranks", toMainScreen, [] { ProfileScreenUI::open(ProfileScreenUI::screenType::LEADERBOARD); }},
      {"Awards", toMainScreen, [] { ProfileScreenUI::open(ProfileScreenUI::screenType::ACHIEVEMENTS); }},
  };
  for (int number = 0; number < kScreens; ++number) {
    const ScreenRow& row = rowOf(screenItendifier{number});
    if (row.side != ScreenRow::kOut || row.screen == REMATCH_SCREEN) continue;
    const int page = isStoreScreen(row.screen) ? number - static_cast<int>(STORE_SCREEN_V2) : 0;
    all.push_back({row.panel.name + (page > 0 ? " page " + std::to_string(page) : ""), toMainScreen,
                   [&row] { enter(row.screen); }});
  }
  all.push_back({"wheel", toMainScreen, [] { enter(CASH_TOURNEY_CAMPAIGN); }, 2, true});
  all.push_back({"level", toMainScreen, openLevel, 5});
  all.push_back({"tourney play", toMainScreen, [] { openPlay(Game::navigator().InfoDataReceived); }, 5});
  all.push_back({"tutorial", toMainScreen, [] { Game::navigator().SwitchOnBoarding(); }, 5});
  return all;
}

void prepare(const Change& change) {
  if (!game) game = std::make_unique<Game>();
  game->logIn();
  change.before();
  game->rest();
}
void visit(const Change& change) {
  prepare(change);
  change.enter();
  game->drawWhole();
  game->rest(change.showsWheel);
}

void start(benchmark::State& state) {
  for (auto _ : state) game = std::make_unique<Game>();
}

// Goes on at a player's pace until that is so, and tells of the frames that wouldn't come evenly.
void play(benchmark::State& state, const std::function<bool()>& done) {
  game->window.paced = true;
  game->longest = game->slow = 0;
  while (!done()) game->frames(1);
  game->window.paced = false;
  double& longest = state.counters["longest"].value;
  longest = std::max(longest, game->longest);
  state.counters["slow"].value += game->slow;
}

void splash(benchmark::State& state) {
  if (!game) game = std::make_unique<Game>();
  int inLobby = 0;  // frames
  for (auto _ : state) play(state, [&] { return currentScene() == kMainSceneName && ++inLobby > 60; });
}

void entering(benchmark::State& state, const Change& change) {
  constexpr int kComingIn = 90;  // frames
  double own = 0;
  for (auto _ : state) {
    state.PauseTiming();
    prepare(change);
    state.ResumeTiming();
    own -= ownTime();
    change.enter();
    game->drawWhole();
    own += ownTime();
    state.PauseTiming();
    play(state, [end = frameCount() + kComingIn] { return frameCount() >= end; });
    game->rest();
    state.ResumeTiming();
  }
  state.counters["own"] = {own, benchmark::Counter::kAvgIterations};
}

float overhang(const ScrollView& list) {  // how far it can scroll
  if (!list.content) return 0;
  const vec2 more = list.content->rect()->size() - list.object().rect()->size();
  return list.vertical ? more.y : more.x;
}

enum class Doing { kRest, kWhole, kScroll };

void framesOf(benchmark::State& state, const Change& change, Doing doing) {
  visit(change);
  game->frames(change.restsAfter * 60);
  if (const char* folder = std::getenv("PICTURES"); folder && doing == Doing::kRest) {
    game->window.savePicture(folder + ("/" + change.name + ".png"));
    game->frames(1);
  }
  Ref<ScrollView> list;
  if (doing == Doing::kScroll) {
    for (ScrollView* one : findAll<ScrollView>())
      if (overhang(*one) > (list ? overhang(*list) : 0)) list = *one;
    if (!list) state.SetLabel("nothing scrolls");
  }
  game->window.thrifty = doing != Doing::kWhole;
  const double own = ownTime(), all = millisecondsOf(CLOCK_PROCESS_CPUTIME_ID);
  float way = 0;
  double pixels = 0;
  for (auto _ : state) {
    if (list) {
      way = std::fmod(way + 11 / overhang(*list), 1.f);
      list->setFactor({way, 1 - way});
    }
    game->frames(1);
    pixels += game->window.drawnPixels();
  }
  game->window.thrifty = true;
  state.counters["own"] = {ownTime() - own, benchmark::Counter::kAvgIterations};
  state.counters["drawn"] = {pixels * 100 / (1280 * 720), benchmark::Counter::kAvgIterations};
  state.counters["cores"] = {(millisecondsOf(CLOCK_PROCESS_CPUTIME_ID) - all) * 60 / 1000,
                             benchmark::Counter::kAvgIterations};
}

// `most` is the peak of the resident memory. `held` is what is allocated after two rounds, which fill the
// caches, and `grown` what the rounds after them have added.
void rounds(benchmark::State& state) {
  const auto round = [] { std::ranges::for_each(changes(), visit); };
  const auto held = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / (1 << 20); };
  round();
  round();
  const double before = held();
  for (auto _ : state) round();
  rusage used{};
  getrusage(RUSAGE_SELF, &used);
  state.counters["most"] = static_cast<double>(used.ru_maxrss) / 1024;
  state.counters["held"] = before;
  state.counters["grown"] = held() - before;
}

void add(const std::string& name, int iterations, auto measure, auto... arguments) {
  benchmark::RegisterBenchmark(name.c_str(), measure, arguments...)
      ->Iterations(iterations)
      ->Unit(benchmark::kMillisecond)
      ->UseRealTime()
      ->MeasureProcessCPUTime();
}

}  // namespace

int main(int count, char** arguments) {
  const TemporaryFolder profile;
  setDataDirectory(profile.path);
  benchmark::Initialize(&count, arguments);
  service = std::make_unique<FullService>();

  add("start", 1, start);
  add("splash", 1, splash);
  for (const Change& change : changes()) {
    add("first/" + change.name, 1, entering, change);
    add("again/" + change.name, 2, entering, change);
    add("rest/" + change.name, 30, framesOf, change, Doing::kRest);
    add("whole/" + change.name, 10, framesOf, change, Doing::kWhole);
    add("scroll/" + change.name, 20, framesOf, change, Doing::kScroll);
  }
  const char* asked = std::getenv("ROUNDS");
  add("rounds", asked ? std::max(1, toInt(asked)) : 50, rounds);
  benchmark::RunSpecifiedBenchmarks();
  game.reset();
  service.reset();
}
