/*
 * Drives the game with random input from one seeded generator and collects what goes wrong on the
 * way. The command waits for the shell, then builds a Roamer, whose Failures member holds the log
 * for as long as the Roamer lives. After each move the loop takes the fresh log lines and tells
 * each with the moves before it, and the run goes on to its end before it fails; a missing way
 * home ends it at once.
 */
#include "program/RandomScript.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <mutex>
#include <optional>
#include <random>
#include <set>
#include <stdexcept>

#include "app/ShellAccess.h"
#include "base/Enumerators.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Widgets.h"
#include "platform/Platform.h"
#include "program/SimplePlayer.h"
#include "program/TourneyScript.h"

namespace carrom {
namespace {

using enum screenItendifier;

void tell(const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); }

// Takes the log while it lives, and keeps the lines that tell of something that was caught.
class Failures {
 public:
  // The callback holds `this`, so the object must not be copied, and the destructor has to take
  // the callback back.
  Failures() {
    setLog([this](const std::string& line) {
      constexpr const char* kSigns[] = {" failed: ",       "Failure in", "exception",
                                        "can't be set up", "be handled", "Dropped a push",
                                        "has died",        " is lost",   "can't be read"};
      if (std::ranges::none_of(kSigns, [&](const char* sign) { return line.find(sign) != line.npos; }))
        return;
      // Guards both containers against a line logged on another thread while takeFresh empties the
      // list.
      const std::lock_guard lock(mutex_);
      // A line with the same text counts once in a run, so a failure logged at every frame makes
      // one finding.
      if (all_.insert(line).second) fresh_.push_back(line);
    });
  }
  Failures(const Failures&) = delete;
  ~Failures() { setLog({}); }

  std::vector<std::string> takeFresh() {
    const std::lock_guard lock(mutex_);
    return std::exchange(fresh_, {});
  }

 private:
  std::mutex mutex_;
  std::set<std::string> all_;
  std::vector<std::string> fresh_;
};

// Turns the exception for a widget that can't be pressed into an empty result, so that callers can
// simply ask. Other kinds of exception pass through.
std::optional<vec2> reach(const std::string& widget) try {
  return Widgets::get().whereToPress(widget);
} catch (const std::runtime_error&) {
  return {};
}

std::string whereabouts() {
  // Indexed by the value of the alert state, so the texts must keep to the order and number of
  // that enum.
  constexpr const char* kOverlays[] = {"", ", alert", ", loading"};
  const auto& waiting = navigator().getDialogManagerScript->currentDialogQueue;
  return "screen " + nameOf(navigator().currentScreen) +
         kOverlays[static_cast<int>(navigator().GetAlertScreenState())] +
         (waiting.empty() ? "" : ", dialog \"" + shorten(waiting.front().descriptionText, 50) + "\"") +
         (Platform::get().phone.online() ? "" : ", no network");
}

// Nothing lies over the main menu, and nothing of a board is left.
bool isHome() {
  return navigator().currentScreen == MAIN_SCREEN && reach("Campaign") && !DialogManagerUI::isDialogShown &&
         navigator().getDialogManagerScript->currentDialogQueue.empty() && timeScale() == 1 &&
         !navigator().gameDirector->active();
}

class Roamer {
 public:
  Roamer(ScriptRunner& script, unsigned seed) : script_(script), random_(seed) {}
  Roamer(const Roamer&) = delete;
  ~Roamer() {
    for (const std::string& line : trail_) tell("  " + line);  // the program has ended on the way
  }

  Sequence roam(int moves) {
    for (int made = 1; made <= moves; ++made) {
      co_await move();
      // Three moves in four are followed by a pause of up to a second, or, once in thirty, of up
      // to 25.
      if (!oneIn(4)) co_await realSeconds(between(0, oneIn(30) ? 25 : 1));
      if (navigator().currentScreen == MATCH_MAKING_SCREEN && oneIn(2)) co_await realSeconds(between(0, 25));
      // The last move is always followed by the way home, so a run can't pass while it is stuck
      // somewhere.
      if (oneIn(120) || made == moves) co_await goHome();
      for (const std::string& failure : failures_.takeFresh()) report(failure);
    }
    std::string screens = "Screens seen:";
    for (const auto screen : seen_) screens += " " + nameOf(screen);
    tell(screens);
    // Emptied before the throw, or the destructor would tell the trail as if the run had been cut
    // short.
    trail_.clear();
    if (findings_ > 0) throw std::runtime_error("failures were logged");
  }

 private:
  Sequence move() {
    // One throw serves the later branches, so their shares are the gaps between the limits: 68
    // percent press a widget, 8 go back. While Exit can be reached, the 5 percent for a press
    // anywhere fall through to the drag, which then has 19 instead of 14.
    const float dice = between(0, 100);
    // The network goes at one move in 120 but returns at one in 10, so an outage lasts about ten
    // moves on average.
    if (bool& network = Platform::get().phone.networkAllowed; oneIn(network ? 120 : 10)) {
      note("network");
      network = !network;
    } else if (navigator().currentScreen == NUMBER_SCREEN && oneIn(3)) {
      co_await confirmNumber();
    } else if (rowOf(navigator().currentScreen).board == ScreenRow::kPlay && oneIn(12)) {
      co_await playOn();
    } else if (dice < 68) {
      co_await pressWidget();
    } else if (dice < 73 && !reach("Exit")) {
      note("press anywhere");
      co_await press(anywhere());
    } else if (dice < 87) {
      co_await drag();
    } else if (dice < 95) {
      back();
    } else if (dice < 97) {
      note("autoplay");
      script_.object().getOrAdd<SimplePlayer>().setEnabled(!oneIn(3));
    } else {
      constexpr const char* kTexts[] = {"a", "\b\b\b", "<color=", "&\"'<>", "Zoë 7\n", "\n"};
      note("type");
      input().type(kTexts[random_() % std::size(kTexts)]);
    }
    co_await nextFrame();
  }

  // One of those that a finger can reach, and that don't end the program.
  std::optional<std::pair<std::string, vec2>> anyWidget() {
    auto all = findAll<Touchable>();
    std::erase_if(all, [](const Touchable* one) { return !one->running(); });
    // After the shuffle the first widget that passes is a random choice. Each name is tried once,
    // since reach goes by name and would answer the same for a namesake.
    std::ranges::shuffle(all, random_);
    std::set<std::string> tried;
    for (const Touchable* one : all)
      if (const std::string& name = one->object().name; name != "Exit" && tried.insert(name).second)
        if (const auto place = reach(name)) return std::pair(name, *place);
    return {};
  }

  Sequence pressWidget() {
    const auto widget = anyWidget();
    if (!widget || (widget->first == "Back" && !oneIn(3))) co_return;  // else nobody gets far
    note("press " + widget->first);
    co_await press(widget->second);
    // The second press goes to the same place, whatever the first one has put there.
    if (oneIn(10)) co_await press(widget->second);
  }

  // Chance would never get past the mobile number, nor to the end of a game.
  Sequence confirmNumber() {
    note("confirm a number");
    if (const auto field = findObject("Number"))
      field->get<TextInput>()->setValue("9" + std::to_string(100000000 + random_() % 900000000));
    if (const auto submit = reach("Submit")) co_await press(*submit);
    co_await realSeconds(5);
    copyOneTimeCode();
    if (const auto verify = reach("Verify")) co_await press(*verify);
  }
  // Ends after at most 300 seconds, or when the screen changes, a dialog shows or time stands
  // still. The player stays enabled afterwards and can go on playing during the next moves.
  Sequence playOn() {
    note("play on");
    script_.object().getOrAdd<SimplePlayer>().setEnabled(true);
    const auto board = navigator().currentScreen;
    const double end = realNow() + between(0, 300);
    while (realNow() < end && navigator().currentScreen == board && !DialogManagerUI::isDialogShown &&
           timeScale() > 0)
      co_await nextFrame();
  }

  // Press and release get a frame each, so the finger is seen down before it is lifted.
  Sequence press(vec2 place) {
    script_.press(place);
    co_await nextFrame();
    script_.release();
    co_await nextFrame();
  }

  // The back key may come while the finger is down.
  Sequence drag() {
    const auto widget = oneIn(2) ? anyWidget() : std::nullopt;
    note("drag " + (widget ? widget->first : "anywhere"));
    script_.press(widget ? widget->second : anywhere());
    co_await nextFrame();
    if (oneIn(8)) back();
    co_await script_.move(anywhere(), between(0, 0.6f));
    script_.release();
  }

  // On the bare main menu it would end the program.
  void back() {
    if (navigator().currentScreen == MAIN_SCREEN && !DialogManagerUI::isDialogShown) return;
    note("back");
    input().pressBack();
  }

  Sequence goHome() {
    // The deadline is set once for the whole way, not for each try.
    for (const double end = realNow() + script_.patience; !isHome(); co_await realSeconds(0.5f)) {
      if (realNow() > end) {
        report("There is no way out of " + whereabouts());
        throw std::runtime_error("the main menu can't be reached");
      }
      std::optional<vec2> answer;
      // The first button that can be reached wins, in this order; the back key is left for when
      // none can.
      for (const char* button : {"YES", "PlayOffline", "CloseVideo", "Agree"})
        if (!answer && (answer = reach(button))) note(std::string("press ") + button);
      if (answer)
        co_await press(*answer);
      else
        back();
    }
  }

  // Must come before the move acts, since it records the screen on which the move starts. A line
  // equal to the last one isn't added again, so repeated moves don't push older ones out.
  void note(const std::string& move) {
    constexpr std::size_t kKept = 25;
    seen_.insert(navigator().currentScreen);
    const std::string line = whereabouts() + ": " + move;
    if (trail_.empty() || trail_.back() != line) trail_.push_back(line);
    if (trail_.size() > kKept) trail_.pop_front();
  }
  // Takes the trail away while telling it, so the next finding shows just the moves since this
  // one.
  void report(const std::string& finding) {
    ++findings_;
    for (const std::string& line : std::exchange(trail_, {})) tell("  " + line);
    tell("Found: " + finding);
  }

  static Input& input() { return *Engine::get().find<Input>(); }
  bool oneIn(unsigned times) { return random_() % times == 0; }
  float between(float least, float most) { return std::uniform_real_distribution(least, most)(random_); }
  vec2 anywhere() { return Engine::get().screen * vec2{between(0, 1), between(0, 1)}; }

  ScriptRunner& script_;
  std::mt19937 random_;
  Failures failures_;
  int findings_ = 0;
  std::deque<std::string> trail_;  // the last moves
  std::set<screenItendifier> seen_;
};

Sequence roam(ScriptRunner& script, ScriptArguments seedAndMoves) {
  // The moves ask the navigator at once, so it has to be there. Failures logged before the Roamer
  // exists aren't counted.
  co_await script.waitUntil([] { return static_cast<bool>(MainApplication::screenSwitcher); });
  Roamer roamer(script, static_cast<unsigned>(seedAndMoves.number(0)));
  co_await roamer.roam(static_cast<int>(seedAndMoves.number(1)));
}

}  // namespace

void addRandomWords(ScriptWords& words) {
  words.commands["roam"] = {"SEED MOVES",
                            "plays at random; fails at a logged failure or a place without a way out", roam};
}

}  // namespace carrom
