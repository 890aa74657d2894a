/*
 * Turns a text file into a list of checked commands and plays them one after another as
 * coroutines, mostly by feeding a single finger and keys into Input. The constructor splits and
 * checks the lines, onStart begins run, and run awaits each command before it takes the next. A
 * command reports failure by throwing; run catches that and hands it to fail, which logs it and
 * quits. The index at_ is shared by run, fail and onQuit, and tells how far the script has come.
 */
#include "engine/system/ScriptRunner.h"

#include <algorithm>
#include <stdexcept>

#include "base/Log.h"
#include "base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/system/Input.h"
#include "engine/system/Storage.h"
#include "engine/system/Window.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Widgets.h"

namespace engine {
namespace {

constexpr float kHeight = 720;  // of the window in which places are written
constexpr int kFinger = 0;

// Words are separated by blanks; quotes hold several together. "#" begins a remark.
std::vector<std::string> wordsOf(std::string_view line) {
  std::vector<std::string> words;
  // The line `press "New game" # begin` gives the two words press and New game. A "#" counts as a
  // remark just where a word would begin, so one inside a word stays. The blanks include "\r", so
  // that lines with Windows endings work as well.
  for (std::size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos && line[at] != '#';) {
    const bool quoted = line[at] == '"';
    if (quoted) ++at;
    const auto end = line.find_first_of(quoted ? "\"" : " \t\r", at);
    if (quoted && end == line.npos) throw std::runtime_error("a quotation mark is missing");
    words.emplace_back(line.substr(at, end - at));
    // Steps over the closing quotation mark, which would otherwise open the next word.
    at = end == line.npos ? line.size() : end + (quoted ? 1 : 0);
  }
  return words;
}

Input& input() {
  if (Input* found = Engine::get().find<Input>()) return *found;
  throw std::logic_error("the engine takes no input");
}

// An object is matched by its whole name through findObject, a text by any part of it, and a text
// that is fully transparent doesn't count.
bool shown(const std::string& nameOrText) {
  if (findObject(nameOrText)) return true;
  const auto texts = findAll<Text>();
  return std::any_of(texts.begin(), texts.end(), [&](const Text* text) {
    return text->running() && text->alpha() > 0 && text->text.find(nameOrText) != std::string::npos;
  });
}

// --- The engine's own commands

Sequence press(ScriptRunner& script, ScriptArguments place) {
  // place throws as long as the widget can't be reached, and waitUntil takes that as "not yet". So
  // the lambda has no false to give.
  const auto find = [&] { return script.place(place.text(0)), true; };
  co_await script.waitUntil(find);
  // The place is worked out anew, and the frame between press and release lets the game see the
  // finger down before it is lifted.
  script.press(script.place(place.text(0)));
  co_await nextFrame();
  script.release();
  co_await nextFrame();
}
Sequence hold(ScriptRunner& script, ScriptArguments place) {
  // Unlike press, this doesn't wait: a widget that can't be reached fails the line at once.
  script.press(script.place(place.text(0)));
  co_await nextFrame();
}
Sequence move(ScriptRunner& script, ScriptArguments place) {
  co_await script.move(script.place(place.text(0)), place.number(1, 0));
}
Sequence release(ScriptRunner& script, ScriptArguments) {
  script.release();
  co_await nextFrame();
}
Sequence pressBack(ScriptRunner&, ScriptArguments) {
  input().pressBack();
  co_await nextFrame();
}
Sequence type(ScriptRunner&, ScriptArguments text) {
  // A command can't reach beyond its line, so a line break is written as a backslash and an n.
  input().type(carrom::replaceAll(text.text(0), "\\n", "\n"));
  co_await nextFrame();
}
Sequence wait(ScriptRunner& script, ScriptArguments what) {
  // The first word decides: "wait 2" lets time pass, "wait shows Menu" asks for a condition.
  if (carrom::readDecimal(what.text(0)))
    co_await realSeconds(what.number(0));
  else
    co_await script.waitUntil(script.condition(what));
}
Sequence expect(ScriptRunner& script, ScriptArguments what) {
  // Asked a single time, without the patience that wait has.
  if (!script.condition(what)()) throw std::runtime_error("that isn't so");
  co_return;
}
Sequence setPatience(ScriptRunner& script, ScriptArguments seconds) {
  script.patience = seconds.number(0);
  co_return;
}
Sequence savePicture(ScriptRunner& script, ScriptArguments name) {
  script.savePicture(name.text(0));
  co_await frameEnd();
}

}  // namespace

const std::string& ScriptArguments::text(std::size_t at) const {
  if (at >= count()) throw std::runtime_error("something is missing");
  return words_[at];
}
float ScriptArguments::number(std::size_t at) const {
  if (const auto number = carrom::readDecimal(text(at))) return static_cast<float>(*number);
  throw std::runtime_error("\"" + text(at) + "\" is no number");
}

ScriptWords::ScriptWords() {
  commands = {
      {"press", {"PLACE", "taps there; waits until a named widget can be pressed", press}},
      {"hold", {"PLACE", "puts the finger down there", hold}},
      {"move", {"PLACE [SECONDS]", "moves the finger there", move}},
      {"release", {"", "lifts the finger", release}},
      {"back", {"", "presses the back key", pressBack}},
      {"type", {"TEXT", "types into the text input in use; \\n ends it", type}},
      {"wait", {"SECONDS | CONDITION", "lets time pass, or waits until something is so", wait}},
      {"expect", {"CONDITION", "fails when it isn't so", expect}},
      {"patience",
       {"SECONDS", "how long to wait for things before it is a failure; 30 at first", setPatience}},
      {"picture", {"NAME.png", "saves a picture of the window", savePicture}},
  };
  conditions = {
      {"shows",
       {"NAME", "an object of that name is there, or a text with these words",
        [](const ScriptArguments& name) { return shown(name.text(0)); }}},
      {"gone", {"NAME", "it isn't", [](const ScriptArguments& name) { return !shown(name.text(0)); }}},
  };
}

std::string ScriptWords::help() const {
  std::string text;
  const auto add = [&](const std::string& name, const std::string& form, const std::string& meaning) {
    std::string row = "  " + name + " " + form;
    // Pads to column 30, or by two blanks where the row is longer, so that the meanings line up.
    row.resize(std::max<std::size_t>(row.size() + 2, 30), ' ');
    text += row + meaning + "\n";
  };
  for (const auto& [name, command] : commands) add(name, command.form, command.does);
  text += "conditions:\n";
  for (const auto& [name, condition] : conditions) add(name, condition.form, condition.means);
  return text;
}

// --- The runner

ScriptRunner::ScriptRunner(const std::filesystem::path& file, ScriptWords words,
                           std::filesystem::path pictures)
    : words_(std::move(words)), name_(file.string()), pictures_(std::move(pictures)) {
  const auto text = readFile(file);
  if (!text) throw std::runtime_error("The script " + name_ + " can't be read");
  Line line;
  for (const std::string& written : carrom::split(*text, '\n')) {
    // Counted before blank lines and remarks are skipped, so the number is that of the line in the
    // file.
    ++line.number;
    try {
      auto all = wordsOf(written);
      if (all.empty()) continue;
      line.command = all.front();
      // An unknown command is found here, before anything is played. Arguments and conditions are
      // looked at when their line runs.
      if (!words_.commands.contains(line.command))
        throw std::runtime_error("there is no command \"" + line.command + "\"");
      line.arguments = ScriptArguments({all.begin() + 1, all.end()});
      lines_.push_back(line);
    } catch (const std::exception& error) {
      throw std::runtime_error(where(line) + error.what());
    }
  }
}

std::string ScriptRunner::where(const Line& line) const {
  return name_ + ":" + std::to_string(line.number) + ": ";
}

void ScriptRunner::onStart() {
  // A script plays across several scenes, so its object mustn't go with the first of them.
  object().surviveSceneLoads();
  start(run());
}

Sequence ScriptRunner::run() {
  for (; at_ < lines_.size(); ++at_) {
    // The reference stays good across the awaits, since lines_ isn't changed after the
    // constructor.
    const Line& line = lines_[at_];
    try {
      co_await words_.commands.at(line.command).run(*this, line.arguments);
    } catch (const std::exception& error) {
      fail(line, error.what());
      co_return;
    }
  }
  Engine::get().quit();
}

void ScriptRunner::fail(const Line& line, const std::string& why) {
  failed_ = true;
  carrom::log(where(line) + line.command + ": " + why);
  // savePicture throws without a window, and nothing would catch that here.
  if (Engine::get().find<Window>()) savePicture("failed.png");
  // Puts the index behind the end, so that onQuit doesn't report a second failure.
  at_ = lines_.size();
  Engine::get().quit();
}

void ScriptRunner::onQuit() {
  // The last line may end the program itself. Of 5 lines, an end at index 3 is a failure; at index
  // 4, or at 5 after run has finished, it isn't.
  if (at_ + 1 < lines_.size()) fail(lines_[at_], "the program ended here");
}

Sequence ScriptRunner::waitUntil(std::function<bool()> condition) {
  std::string why = "that didn't come about";
  // The await stands in the loop's header because a coroutine can't await inside a catch block.
  // This way the next frame is awaited after a false condition and after one that threw.
  for (const double end = realNow() + patience; realNow() <= end; co_await nextFrame()) try {
      if (condition()) co_return;
    } catch (const std::exception& error) {
      // The last reason is kept for the final message, such as "that didn't come about, in 30 s".
      why = error.what();
    }
  throw std::runtime_error(why + ", in " + carrom::writeDecimal(patience) + " s");
}

// The assignment within the call remembers where the finger is; release and move go on from there.
void ScriptRunner::press(vec2 place) { input().press(kFinger, finger = place); }
void ScriptRunner::drag(vec2 place) { input().drag(kFinger, finger = place); }
Sequence ScriptRunner::move(vec2 place, float seconds) {
  const vec2 from = finger;
  // For 1 second at frames of 0.25, the finger is set at 0, 0.25, 0.5 and 0.75 of the way, and the
  // drag behind the loop puts it exactly on the goal. With 0 seconds the loop is skipped, so
  // nothing is divided by 0.
  for (float passed = 0; passed < seconds; passed += unscaledFrameTime()) {
    drag(glm::mix(from, place, passed / seconds));
    co_await nextFrame();
  }
  drag(place);
  co_await nextFrame();
}
void ScriptRunner::release() { input().release(kFinger, finger); }

vec2 ScriptRunner::place(const std::string& word) {
  const auto parts = carrom::split(word, ',');
  const auto x = carrom::readDecimal(parts.front()), y = carrom::readDecimal(parts.back());
  // A word without a comma has one part, which is both front and back, so the count is checked
  // too: "12" is looked up as a widget.
  if (parts.size() != 2 || !x || !y) return Widgets::get().whereToPress(word);
  const vec2 screen = Engine::get().screen;
  // In a window 1080 high the scale is 1.5, so "640,360" becomes x = 960 and y = 1080 - 540 = 540.
  // The height alone sets the scale, whatever the width.
  return vec2(0, screen.y) + vec2(*x, -*y) * (screen.y / kHeight);
}

std::function<bool()> ScriptRunner::condition(const ScriptArguments& arguments) const {
  const auto found = words_.conditions.find(arguments.text(0));
  if (found == words_.conditions.end())
    throw std::runtime_error("there is no condition \"" + arguments.text(0) + "\"");
  // Holds copies, so it can be asked in later frames without the arguments. An unknown name has
  // thrown above, which makes "wait" fail at once and not after its patience.
  return [holds = found->second.holds, rest = arguments.rest()] { return holds(rest); };
}

void ScriptRunner::savePicture(const std::string& name) const {
  Window* window = Engine::get().find<Window>();
  if (!window) throw std::runtime_error("there is no window");
  const auto path = pictures_ / name;
  // The name may contain folders of its own.
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  window->savePicture(path.string());
}

}  // namespace engine
