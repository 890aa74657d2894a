/*
 * Runs small scripts against a menu with one button and compares all that was recorded, in order,
 * with an expected text. Clicks, drags, touches of the ground and log lines go into one string,
 * followed by how the script ended. A failure while running is logged and marked as failed, while
 * a script that can't be read throws when its runner is added and leaves only the message.
 */
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/system/Input.h"
#include "engine/system/ScriptRunner.h"
#include "engine/system/Storage.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Widgets.h"

using namespace engine;

namespace {

// Runs a script in a window of 1280 × 720 with a button that shows itself after a second. Gives all that
// happened, then what was logged.
std::string play(const std::string& script) {
  const TemporaryFolder folder;
  replaceFile(folder / "a.script", script);
  std::string happened;
  carrom::setLog([&](const std::string& line) { happened += line; });
  Engine engine;
  engine.add<Input>();
  engine.add<Widgets>();

  Object& canvas = Canvas::create("menu");
  Object& button = Object::createWidget("Play", canvas);
  button.rect()->place({0.5f, 0.5f}, {100, 40});
  button.add<Text>("With a friend");
  Button& play = button.add<Button>();
  play.clicked.add([&] { happened += "click "; });
  play.dragged.add([&] { happened += play.pointer().x > 750 ? "far " : ""; });
  button.setActive(false);
  canvas.add<Touchable>().pressed.add([&] { happened += "ground "; });

  ScriptWords words;
  // The captures of a coroutine lambda live in the lambda object, not in the coroutine, so that
  // object has to last as long as the sequence runs.
  words.commands["show"] = {"", "", [&](ScriptRunner&, ScriptArguments) -> Sequence {
                              button.setActive(true);
                              co_return;
                            }};
  words.conditions["late"] = {"", "", [](const ScriptArguments&) { return realNow() > 5; }};
  try {
    auto& runner = Object::create("script").add<ScriptRunner>(folder / "a.script", words);
    for (int frames = 0; !engine.quitting(); engine.frame(0.02f)) {
      // Frame 60 comes after about 1.2 s, too late for the case with 0.5 s of patience. Frame 1000
      // comes after about 20 s and cuts off the script that wants to wait for 100.
      if (++frames == 60) button.setActive(true);
      if (frames == 1000) engine.quit();
    }
    happened += runner.failed() ? " failed" : " done";
  } catch (const std::exception& error) {
    happened += error.what();
  }
  carrom::setLog(nullptr);
  // The folder's path is of no interest to the cases, so messages are compared without it.
  return carrom::replaceAll(happened, folder.path.string() + "/", "");
}

}  // namespace

TEST(Script, PlaysInThePlaceOfAPlayerAndTellsWhereItFails) {
  struct {
    const char* script;
    const char* happens;
  } cases[] = {
      {"# nothing\n\n  press Play # waits until it is there\n", "click  done"},
      {"press \"With a friend\"\npress 640,360\npress 10,10", "click click ground  done"},
      {"show\nhold Play\nmove 760,360 0.1\nexpect late", "far a.script:4: expect: that isn't so failed"},
      {"expect gone friend\nwait shows friend\nexpect shows Play\nwait late\nexpect late", " done"},
      {"\npatience 0.5\npress Play", "a.script:3: press: \"Play\" is hidden, in 0.5 s failed"},
      {"wait", "a.script:1: wait: something is missing failed"},
      {"wait rain", "a.script:1: wait: there is no condition \"rain\" failed"},
      {"press Play\nfly away", "a.script:2: there is no command \"fly\""},
      {"type \"unended", "a.script:1: a quotation mark is missing"},
      {"wait 100\npress Play", "a.script:1: wait: the program ended here failed"},
  };
  for (const auto& row : cases) EXPECT_EQ(play(row.script), row.happens) << row.script;
}
