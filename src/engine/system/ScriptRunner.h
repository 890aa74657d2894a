#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Pose.h"

namespace engine {

class ScriptRunner;

// The words that stand behind a command. Asking for one that is missing, or is no number, throws.
class ScriptArguments {
 public:
  explicit ScriptArguments(std::vector<std::string> words = {}) : words_(std::move(words)) {}
  std::size_t count() const { return words_.size(); }
  const std::string& text(std::size_t at) const;
  float number(std::size_t at) const;
  float number(std::size_t at, float otherwise) const { return at < count() ? number(at) : otherwise; }
  ScriptArguments rest() const { return ScriptArguments({words_.begin() + 1, words_.end()}); }

 private:
  std::vector<std::string> words_;
};

// What a script can say. The game adds what belongs to it:
//   words.commands["shoot"] = {"POWER", "lets the power slider go at 0 to 1",
//                              [](ScriptRunner& script, ScriptArguments power) -> Sequence { ... }};
//   words.conditions["turn"] = {"", "it is the player's turn", [](const ScriptArguments&) { return ...; }};
struct ScriptWords {
  struct Command {
    std::string form, does;  // the words behind it, and what it does, for `help`
    std::function<Sequence(ScriptRunner&, ScriptArguments)> run;  // throws when it can't be done
  };
  struct Condition {
    std::string form, means;
    std::function<bool(const ScriptArguments&)> holds;
  };
  std::map<std::string, Command> commands;
  std::map<std::string, Condition> conditions;  // behind "wait" and "expect"

  ScriptWords();  // with the engine's own
  std::string help() const;
};

// Plays the game in the place of a player, by a file of commands, one a line. The program ends with the file,
// or at the first line that fails; that one is logged with file and line, and "failed.png" shows the window.
class ScriptRunner : public Component {
 public:
  // Pictures are written to that folder. Throws std::runtime_error when the file can't be read, or has a line
  // that makes no sense.
  ScriptRunner(const std::filesystem::path& file, ScriptWords words, std::filesystem::path pictures = ".");

  bool failed() const { return failed_; }

  // For commands:
  // Goes on once the condition holds. One that fails is asked again; after `patience` seconds that is the
  // reason given.
  Sequence waitUntil(std::function<bool()> condition);
  float patience = 30;
  // The finger of the script, in pixels from the window's lower left corner.
  vec2 finger;
  void press(vec2 place);
  void drag(vec2 place);
  Sequence move(vec2 place, float seconds);
  void release();
  // A place as scripts write it: the name or text of a widget, or "640,360", which counts from the upper left
  // corner of a window that is 720 high. Throws when a widget can't be reached.
  static vec2 place(const std::string& word);
  // A condition as it stands behind "wait" and "expect".
  std::function<bool()> condition(const ScriptArguments& arguments) const;
  void savePicture(const std::string& name) const;

 protected:
  void onStart() override;
  void onQuit() override;

 private:
  struct Line {
    int number = 0;
    std::string command;
    ScriptArguments arguments;
  };
  Sequence run();
  void fail(const Line& line, const std::string& why);
  std::string where(const Line& line) const;

  const ScriptWords words_;
  const std::string name_;
  const std::filesystem::path pictures_;
  std::vector<Line> lines_;
  std::size_t at_ = 0;
  bool failed_ = false;
};

}  // namespace engine
