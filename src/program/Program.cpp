/*
 * Turns a command line into a running game, and its end into an exit code. runProgram() reads the
 * options through the table kOptions and hands them to play(), which claims the profile folder,
 * sets up the engine's systems and the scenes, and runs frames until something makes the engine
 * quit. Whether time comes from the window or is stepped by hand is settled before the engine
 * exists, and pacing, sound and the wait after each frame follow from it. The automatic player and
 * the script are optional objects within the engine, and a failure of either becomes the
 * program's.
 */
#include "program/Program.h"

#include <malloc.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <thread>

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "engine/drawing/Renderer.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "engine/system/FileLock.h"
#include "engine/system/Input.h"
#include "engine/system/ScriptRunner.h"
#include "engine/system/Sound.h"
#include "engine/system/Storage.h"
#include "engine/system/Window.h"
#include "engine/widgets/Widgets.h"
#include "platform/DesktopAds.h"
#include "platform/DesktopLinks.h"
#include "platform/DesktopStore.h"
#include "platform/NearbyFolder.h"
#include "platform/SystemOpener.h"
#include "program/AutoPlayer.h"
#include "program/GameScript.h"
#include "program/MainSceneLayout.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "shell/SplashScreen.h"
#include "shell/Standstill.h"
#include "social/ShareLauncher.h"
#include "ui/Looks.h"

namespace carrom {

using namespace engine;

namespace {

constexpr int kFailed = 1, kWrongUse = 2, kNoDisplay = 3;  // exit codes

struct Options {
  std::string profile, social, link, script, pictures = ".";
  int width = 0, height = 0;  // none are asked for
  Window::Place place = Window::Place::kMiddle;
  int speed = 0;  // none is asked for
  bool window = true, realtime = false, measure = false, help = false;
  AutoPlayer::Wish wish;
};

// One row for each option. A null value means that the option stands alone; otherwise the text is
// shown as what it wants.
struct OptionRow {
  const char *name, *value, *does;
  bool (*read)(Options&, const std::string& value);  // false: the value makes no sense
};
// Reading and help both go through this table, so a new option needs nothing but a row. Several
// rows use a comma to store the value and return true in one expression.
const OptionRow kOptions[] = {
    {"--profile", "DIR", "keeps all that belongs to the player there; two programs need two of them",
     [](Options& options, const std::string& value) { return options.profile = value, true; }},
    {"--size", "WxH", "how large the window is at first",
     [](Options& options, const std::string& value) {
       const auto sides = split(value, 'x');
       const int width = toInt(sides.front()), height = toInt(sides.back());
       // The count has to be checked too: "800" alone is both front and back and would pass as 800
       // by 800, and "800x600x2" would lose its middle.
       if (sides.size() != 2 || width < 1 || height < 1) return false;
       options.width = width;
       options.height = height;
       return true;
     }},
    {"--place", "left|right", "at which side of the screen the window opens; else in the middle",
     [](Options& options, const std::string& value) {
       if (value != "left" && value != "right") return false;
       options.place = value == "left" ? Window::Place::kLeft : Window::Place::kRight;
       return true;
     }},
    {"--content", "ADDRESS",
     "where the service's pages and files are, in the place of what settings.conf says",
     [](Options&, const std::string& value) {
       setSetting("content_address", value);
       return value.starts_with("http://") || value.starts_with("https://");
     }},
    {"--service", "[HOST:]PORT", "where the game service is, in the place of what settings.conf says",
     [](Options&, const std::string& value) {
       // The last colon divides: "example:9000" gives the host "example" and port 9000, while
       // "9000" leaves the host as the settings have it.
       const auto colon = value.rfind(':');
       const std::string port = colon == value.npos ? value : value.substr(colon + 1);
       // What isn't a number becomes -1 and is refused here like 65536, since neither fits into 16
       // bits.
       if (!std::in_range<std::uint16_t>(toInt(port, -1))) return false;
       setSetting("service_port", port);
       if (colon != value.npos) setSetting("service_host", value.substr(0, colon));
       return true;
     }},
    {"--social", "NAME", "logs in to the social account of that name (letters, digits, _), from now on",
     [](Options& options, const std::string& value) {
       // The letter is taken as unsigned because std::isalnum isn't defined for negative values,
       // which bytes beyond ASCII may have.
       const auto isPlain = [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; };
       if (value.empty() || value.size() > 32 || !std::ranges::all_of(value, isPlain)) return false;
       return options.social = value, true;
     }},
    {"--link", "URL", "opens a place in the game after the login, as http://localhost/carrom?open_shop",
     [](Options& options, const std::string& value) { return options.link = value, true; }},
    {"--no-window", nullptr, "runs unseen and unheard, for --play and for scripts without pictures",
     [](Options& options, const std::string&) { return options.window = false, true; }},
    {"--play", "RULES",
     "plays online by itself, and tells each result: blackandwhite, freestyle or potthequeen",
     [](Options& options, const std::string& value) {
       options.wish.rules = findRuleSet(&RuleSet::word, std::string_view(value));
       return options.wish.rules != nullptr;
     }},
    {"--stake", "CHIPS", "what --play plays for; else the service chooses",
     [](Options& options, const std::string& value) { return (options.wish.stake = toLong(value)) > 0; }},
    {"--table", "ID", "lets --play join that table, and leave it to the other player to ask for a rematch",
     [](Options& options, const std::string& value) { return options.wish.table = value, true; }},
    {"--matches", "N", "ends --play after so many; else it plays as long as its opponent stays",
     [](Options& options, const std::string& value) { return (options.wish.matches = toInt(value)) > 0; }},
    {"--slip", "DEGREES", "how far the hand of --play is out at most: a beginner's 2.5, else 1",
     [](Options& options, const std::string& value) {
       // Zero is a fair wish, a hand that never slips, so an unreadable value has to become -1 to
       // be told apart from it.
       options.wish.slip = static_cast<float>(toDouble(value, -1));
       return options.wish.slip >= 0;
     }},
    {"--speed", "N", "lets time pass N times as fast, if the machine can; few frames are drawn then",
     [](Options& options, const std::string& value) {
       // A negative number becomes 0, which is also what stands for no wish, so a refused value
       // leaves the speed unset.
       return (options.speed = std::max(toInt(value), 0)) > 0;
     }},
    {"--script", "FILE", "plays by a script, as fast as the machine can, and ends with it",
     [](Options& options, const std::string& value) { return options.script = value, true; }},
    {"--pictures", "DIR", "where a script's pictures go",
     [](Options& options, const std::string& value) { return options.pictures = value, true; }},
    {"--realtime", nullptr, "lets a script play at the speed of a player, as online games need it",
     [](Options& options, const std::string&) { return options.realtime = true; }},
    {"--measure", nullptr, "tells at the end how fast the program was, and how large",
     [](Options& options, const std::string&) { return options.measure = true; }},
    {"--help", nullptr, "tells all this",
     [](Options& options, const std::string&) { return options.help = true; }},
};

// What makes no sense is told, and passed over.
Options readOptions(int count, char** arguments) {
  Options options;
  // Only two dashes make a name, so "-1" can still be a value.
  const auto isName = [&](int i) { return i < count && std::string_view(arguments[i]).starts_with("--"); };
  // Starts behind the program's own name. If an option comes twice, the later one overwrites the
  // earlier.
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    const auto row =
        std::find_if(std::begin(kOptions), std::end(kOptions), [&](const auto& r) { return r.name == name; });
    const bool hasValue = i + 1 < count && !isName(i + 1);
    if (row == std::end(kOptions)) {
      log("There is no option " + name + "; --help lists them");
      // Passes over the value of an unknown option, which would otherwise be reported as a second
      // unknown option.
      if (isName(i) && hasValue) ++i;  // its value
    } else if (!row->value) {
      row->read(options, "");
    } else if (!hasValue || !row->read(options, arguments[++i])) {
      // The index moves on only if there was a value. After "--size --play freestyle" the
      // complaint is about --size, and --play is still read.
      log(name + " wants " + row->value + "; --help tells more");
    }
  }
  return options;
}

// The words for scripts come from the same tables that the runner uses, so the help lists what a
// script can really say.
void tellOptions() {
  for (const OptionRow& row : kOptions)
    std::printf("  %-24s%s\n", (row.name + std::string(" ") + (row.value ? row.value : "")).c_str(),
                row.does);
  std::printf(R"(
A script has a command on each line. A PLACE is the name or text of a widget, or 640,360, which counts from the
upper left corner of a window that is 720 high.
%s)",
              gameScriptWords().help().c_str());
}

// Chooses the folder, and says so when nothing can be kept in it. The game goes on all the same.
void openProfile(const std::string& folder) {
  // Without a folder the usual data directory stays.
  if (!folder.empty()) setDataDirectory(folder);
  std::error_code error;
  std::filesystem::create_directories(dataDirectory(), error);
  // The folder may exist and still not be writable. This is asked only if creating it went well,
  // so that the first error is the one that gets told.
  if (!error && access(dataDirectory().c_str(), W_OK) != 0) error.assign(errno, std::generic_category());
  if (error) log("This game won't be kept: " + dataDirectory().string() + ": " + error.message());
}

// Two programs would write over each other's preferences and levels.
bool haveProfileAlone() {
  using namespace std::chrono_literals;
  constexpr auto kPatience = 2s;  // for one that was killed a moment ago
  for (auto waited = 0ms; !lockForThisProgram(dataDirectory() / "lock"); waited += 20ms) {
    if (waited >= kPatience) return false;
    std::this_thread::sleep_for(20ms);
  }
  return true;
}

// A desktop has no social network to hand out a token. This one is the same each time, so the account opens
// again after a logout; and only from this profile.
void keepSocialAccount(const std::string& name) {
  AppSettings& kept = AppSettings::Instance();
  kept.FacebookAccountId = name;
  kept.FacebookAccessToken =
      DeviceHelper::CalculateMD5Hash("social " + name + " " + DeviceHelper::GetDeviceId());
}

// How soon the first frame showed, how long frames took, and how much memory they needed.
class Measure {
 public:
  // The first call fixes the start of the average, and each one moves its end.
  void frameShown() {
    const double now = processAge();
    if (frames_++ == 0) first_ = now;
    last_ = now;
  }
  void tell() const {
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    // The average leaves out the time up to the first frame: 101 frames, shown from 2 s to 4 s,
    // make 100 gaps of 20 ms. A single frame has no gap, and 0 is told. Linux counts ru_maxrss in
    // kilobytes, hence the division.
    std::printf("first frame after %.2f s, then %.1f ms a frame (%d frames), at most %ld MB\n", first_,
                frames_ > 1 ? (last_ - first_) * 1000 / (frames_ - 1) : 0, frames_, used.ru_maxrss / 1024);
  }

 private:
  static double processAge() {  // in seconds
    std::ifstream file("/proc/self/stat");
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    constexpr int kStart = 19;  // the field of the start, counted behind the name
    // The program's name stands in brackets and may hold spaces, so fields are counted from behind
    // the last bracket. The first one there is field 3 of the line, which puts the start, field
    // 22, at 19. It counts clock ticks since boot: with 100 a second, 123456 means 1234.56 s.
    static const double start = toDouble(split(text.substr(text.rfind(')') + 2), ' ').at(kStart)) /
                                static_cast<double>(sysconf(_SC_CLK_TCK));
    timespec now{};
    // This clock also counts from boot, and includes time asleep, so the difference to the start
    // is the process's age.
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9 - start;
  }
  double first_ = 0, last_ = 0;
  int frames_ = 0;
};

// Keeps frames of a fixed length to a multiple of the real time.
class Pace {
 public:
  explicit Pace(int speed) : speed_(speed) {}
  // Due times are added up instead of sleeping a fixed while after each frame, so the time a frame
  // took for its work is made up for.
  void waitAfter(float seconds) {
    using namespace std::chrono;
    if (speed_ == 0) return;
    constexpr milliseconds kMostRush{100};  // by which late frames are made up for
    // At speed 3, a frame of 0.03 s is due 0.01 s after the last.
    due_ += duration_cast<steady_clock::duration>(duration<double>(seconds) / speed_);
    // After a halt of a second, just 100 ms are caught up with; without the limit, a burst of
    // frames without any wait would follow.
    due_ = std::max(due_, steady_clock::now() - kMostRush);
    std::this_thread::sleep_until(due_);
  }

 private:
  const int speed_;  // 0: as fast as the machine can
  std::chrono::steady_clock::time_point due_ = std::chrono::steady_clock::now();
};

// The order of the steps matters: the profile comes before anything that reads or writes in it,
// the clock before the engine, the window before the systems that depend on it, and the scenes
// last.
int play(const Options& options) {
  mallopt(M_MMAP_THRESHOLD, 4 << 20);   // what a large picture took while it was decoded goes back at once
  mallopt(M_TRIM_THRESHOLD, 16 << 20);  // but not what each frame needs again
  openProfile(options.profile);
  // The lock lies in the profile folder, so it can be tried only after openProfile() has chosen
  // and made that folder.
  if (!haveProfileAlone()) {
    log("The game is already open with the profile in " + dataDirectory().string() +
        ". --profile DIR opens it with another.");
    return kFailed;
  }
  const bool unpaced = !options.script.empty() && !options.realtime;
  // Without a window there is no frame length to ask for, so time has to be stepped then too, even
  // at normal speed.
  const bool stepped = unpaced || options.speed > 0 || !options.window;
  if (stepped) stepClockByHand();

  Engine engine;
  Window* window = nullptr;
  // The try covers nothing but the window, so an error there is told as a missing display and not
  // as wrong use.
  if (options.window) try {
      window = &engine.add<Window>(kGameName, options.width, options.height, options.place);
      window->limitShape(4 / 3.f, 2.4f);  // those for which the screens are laid out
      window->paced = !stepped;
      window->hurried = options.speed > 0;
    } catch (const std::runtime_error& error) {
      log(error.what());
      return kNoDisplay;
    }
  else if (options.width > 0)
    engine.screen = vec2(options.width, options.height);
  engine.add<Input>();
  Platform& platform = engine.add<Platform>();
  // Calls go through Platform::get() each time, so the function holds no reference to this
  // engine's platform.
  Device::call = [](const auto& method, const auto& texts) {
    return Platform::get().phone.call(method, texts);
  };
  // A script isn't to open programs on the desktop, and neither is a game that runs unseen.
  if (window && options.script.empty())
    platform.webView = std::make_unique<SystemOpener>(platform.linkNotOpened);
  // The folder is named after the service, so games at different services don't look for
  // neighbours in the same place.
  platform.phone.findNearbyIn(NearbyFolder::of(setting("service_host") + "-" + setting("service_port")));
  holdLink(platform.phone, options.link);
  shareByCopying(platform.phone, ShareLauncher::invitation());
  if (!options.social.empty()) keepSocialAccount(options.social);
  if (toBool(setting("desktop_stand_ins"))) {
    platform.billing = std::make_unique<DesktopStore>();
    platform.ads = std::make_unique<DesktopAds>();
  }
  engine.add<Physics>();
  if (window) engine.add<Renderer>();
  engine.add<Widgets>();
  // Sound can't keep up with a clock that is stepped by hand, so it is told here whether time runs
  // by itself.
  engine.add<Sound>(!stepped);
  engine.add<Standstill>();

  Ref<AutoPlayer> player;
  // The rules are what --play sets; stake, table, matches and slip have no effect without it.
  if (options.wish.rules) player = Object::create("player").add<AutoPlayer>(options.wish);
  Ref<ScriptRunner> script;
  if (!options.script.empty())
    script = Object::create("script").add<ScriptRunner>(options.script, gameScriptWords(), options.pictures);
  // Has to come after the window, because it asks for it to decide whether pictures are read.
  addScenes();
  // An unseen game goes straight to the main scene.
  loadScene(window ? kSplashScene : kMainSceneName);

  Measure measure;
  // A script without --realtime and --speed gets 0 and never waits. With --speed 3 it gets 3. A
  // game without a window and without either option gets 1, the speed of real time.
  Pace pace(options.speed > 0 || unpaced ? options.speed : 1);
  while (!engine.quitting()) {
    // Stepped frames are all equally long, for instance 1/60 s, however long the machine worked on
    // them.
    const float length = stepped ? 1 / static_cast<float>(targetFrameRate()) : window->frameLength();
    engine.frame(length);
    if (stepped) pace.waitAfter(length);
    // Frames before the first scene show nothing and would spoil the time of the first one.
    if (!currentScene().empty()) measure.frameShown();
  }
  if (options.measure) measure.tell();
  // One failure is enough, be it the script's or the player's; each counts only if it was asked
  // for.
  return (script && script->failed()) || (player && player->failed()) ? kFailed : 0;
}

}  // namespace

// The try spans the whole function, so what play() throws ends here as well: it is logged, and the
// exit code is that of wrong use.
int runProgram(int count, char** arguments) try {
  const Options options = readOptions(count, arguments);
  if (!options.help) return play(options);
  tellOptions();
  return 0;
} catch (const std::exception& error) {
  log(error.what());
  return kWrongUse;
}

}  // namespace carrom
