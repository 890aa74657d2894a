/*
 * Runs the program from its arguments to its exit code. The options are read through one table,
 * which also prints the help; then play opens the profile, adds the parts of the engine, loads the
 * first scene and draws frames until the engine quits. A script without --realtime runs stepped:
 * the clock is moved by hand, the window doesn't wait, and each frame counts as the same length of
 * time. What escapes as an exception ends in runProgram with a logged message.
 */
#include "app/Program.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "app/GameScript.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/Physics.h"
#include "engine/Renderer.h"
#include "engine/ScriptRunner.h"
#include "engine/Sound.h"
#include "engine/Storage.h"
#include "engine/Time.h"
#include "engine/Widgets.h"
#include "engine/Window.h"
#include "platform/Platform.h"
#include "shell/MainSceneLayout.h"

namespace carrom {

using namespace engine;

namespace {

constexpr int kFailed = 1, kWrongUse = 2, kNoDisplay = 3;  // exit codes

struct Options {
  std::string profile, script, pictures = ".";
  int width = 1280, height = 720;
  bool realtime = false, measure = false, help = false;
};

// A null value marks a switch that takes none. The help prints the same rows that the reader
// searches, so a new option needs only a new row here.
struct OptionRow {
  const char *name, *value, *does;
  bool (*read)(Options&, const std::string& value);  // false: the value makes no sense
};
const OptionRow kOptions[] = {
    {"--profile", "DIR", "keeps all that belongs to the player there; two programs need two of them",
     [](Options& options, const std::string& value) { return options.profile = value, true; }},
    {"--size", "WxH", "how large the window is at first",
     [](Options& options, const std::string& value) {
       // Needs exactly two sides of at least 1: "1280x720" passes, "1280" and "1280x720x2" don't.
       // Nothing is written before the check, so a refused size leaves the one from before.
       const auto sides = split(value, 'x');
       const int width = toInt(sides.front()), height = toInt(sides.back());
       if (sides.size() != 2 || width < 1 || height < 1) return false;
       options.width = width;
       options.height = height;
       return true;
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
  // The bound comes first, since callers also ask about the place behind the last argument.
  const auto isName = [&](int i) { return i < count && std::string_view(arguments[i]).starts_with("--"); };
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    const auto row =
        std::find_if(std::begin(kOptions), std::end(kOptions), [&](const auto& r) { return r.name == name; });
    // A name is never taken as a value: in "--script --measure" the script has none, and --measure
    // is still read in its own right.
    const bool hasValue = i + 1 < count && !isName(i + 1);
    if (row == std::end(kOptions)) {
      log("There is no option " + name + "; --help lists them");
      // After an unknown "--level 3" the 3 is skipped too, or it would be reported as an option of
      // its own. An unknown word without dashes skips only itself.
      if (isName(i) && hasValue) ++i;  // its value
    } else if (!row->value) {
      row->read(options, "");
    } else if (!hasValue || !row->read(options, arguments[++i])) {
      // A refused value has been stepped over by ++i already, so it isn't read as the next option.
      log(name + " wants " + row->value + "; --help tells more");
    }
  }
  return options;
}

void tellOptions() {
  for (const OptionRow& row : kOptions)
    std::printf("  %-22s%s\n", (row.name + std::string(" ") + (row.value ? row.value : "")).c_str(),
                row.does);
  // The help of the script words goes in through %s, so a percent sign in it is printed and not
  // read as a format.
  std::printf(R"(
A script has a command on each line. A PLACE is the name or text of a widget, or 640,360, which counts from the
upper left corner of a window that is 720 high.
%s)",
              gameScriptWords().help().c_str());
}

// Chooses the folder, and says so when nothing can be kept in it. The game goes on all the same.
void openProfile(const std::string& folder) {
  // An empty folder leaves the default directory in place.
  if (!folder.empty()) setDataDirectory(folder);
  std::error_code error;
  std::filesystem::create_directories(dataDirectory(), error);
  // A folder that already exists is no error to create_directories, so whether it can be written
  // to is asked separately.
  if (!error && access(dataDirectory().c_str(), W_OK) != 0) error.assign(errno, std::generic_category());
  if (error) log("This game won't be kept: " + dataDirectory().string() + ": " + error.message());
}

// How soon the first frame showed, how long frames took, and how much memory they needed.
class Measure {
 public:
  void frameShown() {
    const double now = processAge();
    if (frames_++ == 0) first_ = now;
    last_ = now;
  }
  void tell() const {
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    // The mean is taken over the gaps between frames, one fewer than the frames: 601 frames from
    // 0.8 s to 10.8 s make 10 s / 600, or 16.7 ms. A single frame has no gap and gives 0. Linux
    // counts ru_maxrss in kilobytes, hence the division by 1024.
    std::printf("first frame after %.2f s, then %.1f ms a frame (%d frames), at most %ld MB\n", first_,
                frames_ > 1 ? (last_ - first_) * 1000 / (frames_ - 1) : 0, frames_, used.ru_maxrss / 1024);
  }

 private:
  static double processAge() {  // in seconds
    std::ifstream file("/proc/self/stat");
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    constexpr int kStart = 19;  // the field of the start, counted behind the name
    // The program's name stands in brackets and may itself hold blanks or brackets, so the fields
    // are counted from behind the last one. The start is in clock ticks since boot: 125000 ticks
    // at 100 a second are 1250 s, and at 1250.8 s the age is 0.8 s. It is read only once, as it
    // doesn't change.
    static const double start = toDouble(split(text.substr(text.rfind(')') + 2), ' ').at(kStart)) /
                                static_cast<double>(sysconf(_SC_CLK_TCK));
    timespec now{};
    // The boot clock goes on while the machine sleeps, as the start time in the stat file does; a
    // clock that stops then would give too small an age.
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9 - start;
  }
  double first_ = 0, last_ = 0;
  int frames_ = 0;
};

int play(const Options& options) {
  openProfile(options.profile);
  const bool stepped = !options.script.empty() && !options.realtime;
  // Comes before the engine and its parts, so that none of them starts on the real clock.
  if (stepped) stepClockByHand();

  Engine engine;
  Window* window = nullptr;
  try {
    // Only a failure to open the window gives kNoDisplay. An exception from the parts added later
    // goes up to runProgram.
    window = &engine.add<Window>("Carrom", options.width, options.height);
  } catch (const std::runtime_error& error) {
    log(error.what());
    return kNoDisplay;
  }
  window->paced = !stepped;
  engine.add<Input>();
  engine.add<Platform>();
  engine.add<Physics>();
  engine.add<Renderer>();
  engine.add<Widgets>();
  engine.add<Sound>(!stepped);

  Ref<ScriptRunner> script;
  if (!options.script.empty())
    script = Object::create("script").add<ScriptRunner>(options.script, gameScriptWords(), options.pictures);
  addScenes();
  loadScene("carrom");

  Measure measure;
  while (!engine.quitting()) {
    // Stepped, a target of 60 frames makes each frame 1/60 s for the game, however long the
    // machine needed for it. So a script sees the same steps on a slow machine and on a fast one.
    engine.frame(stepped ? 1 / static_cast<float>(targetFrameRate()) : window->frameLength());
    // Frames drawn before the first scene is there don't count.
    if (!currentScene().empty()) measure.frameShown();
  }
  if (options.measure) measure.tell();
  return script && script->failed() ? kFailed : 0;
}

}  // namespace

int runProgram(int count, char** arguments) try {
  // All arguments are read before help is looked at, so --help works at any place, and then
  // neither profile nor window is opened.
  const Options options = readOptions(count, arguments);
  if (!options.help) return play(options);
  tellOptions();
  return 0;
} catch (const std::exception& error) {
  log(error.what());
  return kWrongUse;
}

}  // namespace carrom
