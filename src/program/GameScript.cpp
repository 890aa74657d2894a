/*
 * Gives scripts the words with which they play the game as a person would. Commands are coroutines
 * that the script runner carries through to their end, conditions are plain questions that it may
 * ask again and again. Those for the board work through finger and pixels: they wait for isTurn(),
 * turn places on the board into places on the screen, and press, move and release there. Those for
 * the shell wait until the splash is over, since the screens they touch aren't there before. What
 * makes no sense ends in an exception. gameScriptWords() gathers all of it, together with the
 * words from the neighbouring headers.
 */
#include "program/GameScript.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>
#include <thread>

#include "app/MainApp.h"
#include "base/Enumerators.h"
#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "engine/scene/Engine.h"
#include "engine/system/Input.h"
#include "platform/Platform.h"
#include "program/AutoPlayer.h"
#include "program/CampaignScript.h"
#include "program/KillScript.h"
#include "program/PeopleScript.h"
#include "program/RandomScript.h"
#include "program/SimplePlayer.h"
#include "program/TourneyScript.h"
#include "program/TutorialScript.h"
#include "scene/CanvasScript.h"
#include "scene/GameManager.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/navigation/OutGameParent.h"

namespace carrom {
namespace {

// The place in the list of names is taken as the enumerator's value, which holds as long as the
// names are listed in order, from 0 and without gaps.
screenItendifier screenCalled(const std::string& name) {
  const auto& names = enumeratorNames<screenItendifier>();
  const auto found = std::ranges::find(names, name);
  if (found == names.end()) throw std::runtime_error("there is no screen " + name);
  return static_cast<screenItendifier>(found - names.begin());
}

// The splash is over.
bool isOpen() { return CanvasScript::m_CanvasScript && CanvasScript::m_CanvasScript->started(); }

// An unknown name throws, but not before the splash is over, as it isn't looked up until then.
bool isOn(const std::string& screen) {
  return isOpen() && MainApplication::screenSwitcher->currentScreen == screenCalled(screen);
}

GameManager& director() { return *MainApplication::screenSwitcher->gameManagerScript; }
StrikerState boardState() { return director().m_strikerBehaviorScript->strikerState; }
// The striker lies there only once the pieces are set out and somebody's turn has come.
bool isTurn() {
  return boardState() == StrikerState::READY_TO_SHOOT && director().striker->active() &&
         director().handScriptRef->takesInput() &&
         navigator().currentScreen != screenItendifier::MATCH_MAKING_SCREEN;  // which still covers the board
}

// Slow bodies alone don't prove rest: in GAME_READY and STRIKER_SHOT the answer is no, whatever
// the speeds are. In other states a board without bodies counts as resting.
bool atRest() {
  // A piece that creeps at 0.4 is taken as lying still.
  constexpr float kSlow = 0.5f;  // units a second
  const auto state = boardState();
  const auto bodies = findAll<Body>();
  return state != StrikerState::GAME_READY && state != StrikerState::STRIKER_SHOT &&
         std::all_of(bodies.begin(), bodies.end(), [](const Body* body) { return body->speed() < kSlow; });
}

vec2 onScreen(vec3 place) { return vec2(director().handScriptRef->camera->toScreen(place)); }

// Drags the striker along its line: only x changes, while y and z stay those of the place where it
// lies.
Sequence place(ScriptRunner& script, ScriptArguments along) {
  co_await script.waitUntil(isTurn);
  const vec3 from = director().striker->position();
  script.press(onScreen(from));
  // The press gets a frame of its own, so that the game sees the finger come down before it moves.
  co_await nextFrame();
  co_await script.move(onScreen({along.number(0), from.y, from.z}), 0.3f);
  script.release();
  // Whatever the script does next finds the striker ready again.
  co_await script.waitUntil(isTurn);
}

// Where a finger that comes down turns the aim, seen from the striker in pixels: on the bare board.
vec2 bareBoard(bool near) {
  const Camera& camera = *director().handScriptRef->camera;
  const vec2 striker = onScreen(director().striker->position());
  // Tries the nearest places first, 20 in all, and at each distance the one straight behind the
  // striker before those aside.
  for (const float distance : {70, 100, 140, 200})
    for (const float angle : {90, 60, 120, 30, 150}) {
      // For a near striker, 70 pixels at 90 degrees give (0, 70), and for a far one (0, -70).
      const vec2 way =
          distance * vec2(std::cos(glm::radians(angle)), (near ? 1 : -1) * std::sin(glm::radians(angle)));
      const Ray ray = camera.ray(striker + way);
      // What the ray meets first decides: if a piece or something else covers the board there, the
      // finger would touch that instead of turning the aim.
      if (castRay(ray.from, ray.direction, kAnyDistance, kAllLayers, true).tag == tags::kBoard) return way;
    }
  throw std::runtime_error("there is no room for a finger");
}

// As a player does it: a finger goes around the striker until the aim is right, and begins anew when it has
// gone far. How much the aim turns with it is seen on the way.
Sequence aim(ScriptRunner& script, ScriptArguments aside) {
  // The step is how far the finger goes around the striker in one frame. Its limit keeps a poor
  // estimate from throwing the aim far off.
  constexpr float kFar = 1, kStep = 0.02f, kMostStep = 0.08f;  // radians
  constexpr float kExact = 0.1f;                               // degrees
  co_await script.waitUntil(isTurn);
  const Object& hand = *director().hand;
  const vec2 striker = onScreen(director().striker->position());
  const bool near = director().striker->position().z < 0;
  // Straight ahead is 0 degrees for the near side and 180 for the far one, so 10 to the right is
  // 10 or 190.
  const float wanted = (near ? 0 : 180) + aside.number(0);
  // Degrees still to turn, with a sign, so that the finger goes back after it has gone too far.
  const auto left = [&] { return angleBetween(hand.angles().y, wanted); };
  // Each round is one touch. Fifty of them may fail before the script is given up, so an aim that
  // can't be reached doesn't hang it.
  for (int tries = 0; std::abs(left()) > kExact; ++tries) {
    if (tries == 50) throw std::runtime_error("the aim doesn't get there");
    // Looked for anew with each touch, since the place has to be bare at that moment.
    const vec2 start = bareBoard(near);
    script.press(striker + start);
    co_await nextFrame();
    float step = kStep;
    for (float turned = 0; std::abs(turned) < kFar && std::abs(left()) > kExact;) {
      const float before = left();
      turned += step;
      // The finger stays on a circle around the striker: its start is turned by the whole angle so
      // far, not by the last step, so rounding errors don't add up.
      script.drag(striker + vec2(glm::rotate(mat4(1), turned, vec3(0, 0, 1)) * vec4(start, 0, 0)));
      co_await nextFrame();
      // Takes the turn of the aim as proportional to that of the finger. If 0.02 radians brought 2
      // degrees and 5 are left, the next step is 0.05; with 10 left it would be 0.1 and is cut to
      // 0.08. Without any gain there is nothing to divide by, and the step stays.
      if (const float gained = before - left(); gained != 0)
        step = std::clamp(left() * step / gained, -kMostStep, kMostStep);
    }
    script.release();
    co_await nextFrame();
  }
}

// Returns only when the turn is over. Otherwise a script that asks for its next turn right after
// the shot would be answered with the one it has just used.
Sequence shoot(ScriptRunner& script, ScriptArguments power) {
  const auto slider = GamePLayUIGoverner::m_GamePLayUIGoverner->slider_;
  co_await script.waitUntil([&] { return isTurn() && slider->running(); });
  co_await pullSlider(script, *slider, power.number(0));
  co_await script.waitUntil([] { return !isTurn(); });
}

// Any other word throws, so a slip of the pen isn't taken for "off".
bool isSwitchedOn(const ScriptArguments& state) {
  if (state.text(0) != "on" && state.text(0) != "off") throw std::runtime_error("that is on or off");
  return state.text(0) == "on";
}

// Nothing is waited for here; the co_return is what makes a coroutine of it, as commands have to
// be.
Sequence switchNetwork(ScriptRunner&, ScriptArguments state) {
  Platform::get().phone.networkAllowed = isSwitchedOn(state);
  co_return;
}

Sequence autoplay(ScriptRunner& script, ScriptArguments state) {
  // The player sits on the script's own object and is made at the first use, even if that is
  // "off". Later uses find the same one.
  script.object().getOrAdd<SimplePlayer>().setEnabled(isSwitchedOn(state));
  co_return;
}

// Sets what the lobby takes as its choice, and so has to wait until the lobby is there. Unknown
// rules are noticed after that wait.
Sequence chooseRules(ScriptRunner& script, ScriptArguments word) {
  co_await script.waitUntil(isOpen);
  const RuleSet* rules = findRuleSet(&RuleSet::word, std::string_view(word.text(0)));
  if (!rules) throw std::runtime_error("there are no such rules");
  OutGameParent::m_OutGameParent->MultiplayerState = rules->screenState;
}

// The question is itself the action: each time it is asked, agreeToLogin() gets the game a little
// further.
Sequence agree(ScriptRunner& script, ScriptArguments) { co_await script.waitUntil(agreeToLogin); }

Sequence enterScreen(ScriptRunner& script, ScriptArguments screen) {
  // The name is looked up before the wait, so a wrong one fails at once.
  const auto wanted = screenCalled(screen.text(0));
  co_await script.waitUntil(isOpen);
  MainApplication::screenSwitcher->switchScreen(wanted);
}

// The game's timeouts run on its own clock, so a hurried game would give up on a service that is merely busy.
Sequence waitUnhurried(ScriptRunner& script, std::function<bool()> holds) {
  co_await script.waitUntil([&] {
    if (holds()) return true;
    // Holds the whole program for as long as the frame lasts in game time. A frame of 0.02 s then
    // takes at least 0.02 s in reality, and the timeouts come no sooner than for a player.
    std::this_thread::sleep_for(std::chrono::duration<float>(unscaledFrameTime()));
    return false;
  });
}
Sequence await(ScriptRunner& script, ScriptArguments condition) {
  co_await waitUnhurried(script, script.condition(condition));
}

// Waits until a running text begins with the given words, prints it whole, and stops at the first
// one found.
Sequence tell(ScriptRunner& script, ScriptArguments beginning) {
  co_await script.waitUntil([&] {
    for (const Text* text : findAll<Text>())
      if (text->running() && text->text.starts_with(beginning.text(0)))
        return std::puts(text->text.c_str()), true;
    return false;
  });
}

bool isAnswered() { return isOpen() && navigator().GetAlertScreenState() == AlertScreenState::NONE; }

// Goes through four stages: wait until nothing covers the screen, press back, answer the question
// if one comes, and wait for the screen.
Sequence backTo(ScriptRunner& script, ScriptArguments screen) {
  co_await realSeconds(0.4f);  // a second press doesn't count at once
  co_await waitUnhurried(script, [] { return isAnswered() && !DialogManagerUI::isDialogShown; });
  const auto arrived = [&] { return isOn(screen.text(0)); };
  // Without this, the wait below would end at once, and the script would take the screen it came
  // from for the one it went to.
  if (arrived()) throw std::runtime_error("that screen is shown already");
  Engine::get().find<Input>()->pressBack();
  vec2 yes;
  // Either outcome ends the wait. The comma notes where YES is while the dialog is shown, because
  // the press below needs the place.
  co_await waitUnhurried(script, [&] {
    return arrived() || (DialogManagerUI::isDialogShown && (yes = script.place("YES"), true));
  });
  // The screen came without a question, so there is no YES to press.
  if (arrived()) co_return;
  script.press(yes);
  co_await nextFrame();
  script.release();
  co_await waitUnhurried(script, arrived);
}

}  // namespace

// The caller makes sure that the slider can be pulled. The finger goes down at the lower end and
// not on the handle's present place, so the handle should rest there.
Sequence pullSlider(ScriptRunner& script, const Slider& slider, float power) {
  const Object& track = *slider.handle->parent();
  // A point in the middle of the track's width, at a share of its height. On a track 400 high, a
  // power of 0.25 is 100 above the lower end. The place is worked out at each call, so a track
  // that has moved is still met.
  const auto at = [&](float factor) {
    const Rect& rect = *track.rect();
    return vec2(track.toWorld(vec3(rect.min() + rect.size() * vec2(0.5f, factor), 0)));
  };
  // As in place(), the press has a frame to itself before the finger moves.
  script.press(at(0));
  co_await nextFrame();
  co_await script.move(at(power), 0.3f);
  script.release();
}

// Each entry holds what the word takes, what it means, and the code behind it. The first two are
// for reading: --help prints them, so they have to be kept in step with the code.
ScriptWords gameScriptWords() {
  ScriptWords words;
  addTutorialWords(words);
  addCampaignWords(words);
  words.commands["place"] = {
      "X", "slides the striker there: -25 is the left end of its line, 25 the right one", place};
  words.commands["aim"] = {"DEGREES", "turns the aim that far to the right of straight ahead", aim};
  words.commands["shoot"] = {"POWER", "lets the power slider go at that height, 0 to 1", shoot};
  words.commands["autoplay"] = {"on | off", "whether the simple player takes the turns at this device",
                                autoplay};
  words.commands["rules"] = {"blackandwhite | freestyle | potthequeen",
                             "chooses those of the next match on this device", chooseRules};
  words.commands["agree"] = {
      "", "lets the game log in, without the question and the tutorial of the first start", agree};
  words.commands["screen"] = {"SCREEN", "enters a screen of the game, as MULTI_PLAYER", enterScreen};
  words.commands["back-to"] = {
      "SCREEN", "presses the back key once, says YES if it is asked, and waits for that screen", backTo};
  words.commands["network"] = {"on | off", "whether the device has a network", switchNetwork};
  words.commands["await"] = {"CONDITION", "as wait, but unhurried: for what the service has to answer",
                             await};
  words.commands["tell"] = {"TEXT", "prints the text on the screen that begins so", tell};
  addTourneyWords(words);
  addRandomWords(words);
  words.conditions["turn"] = {"", "it is the turn of a player at this device, and the striker is placed",
                              [](const ScriptArguments&) { return isTurn(); }};
  words.conditions["screen"] = {"SCREEN", "that one is shown",
                                [](const ScriptArguments& name) { return isOn(name.text(0)); }};
  words.conditions["online"] = {"", "the game is logged in, and knows the player's chips",
                                [](const ScriptArguments&) { return isWelcomed(); }};
  words.conditions["opponent"] = {"", "one is found, and is being introduced", [](const ScriptArguments&) {
                                    return isOn("MATCH_MAKING_SCREEN") &&
                                           MainApplication::screenSwitcher->ReturnIsOppFound();
                                  }};
  words.conditions["score"] = {
      "POINTS", "one of the players has at least so many", [](const ScriptArguments& points) {
        const CarromBoardScript& board = *director().carromBoardScript;
        // The higher score counts, no matter whose it is, and a fraction of the points is cut off.
        return std::max(board.ReturnMyScore(), board.ReturnOppScore()) >= static_cast<int>(points.number(0));
      }};
  words.conditions["rest"] = {"", "nothing moves on the board",
                              [](const ScriptArguments&) { return atRest(); }};
  words.conditions["answered"] = {"", "no sign says that the game waits for something",
                                  [](const ScriptArguments&) { return isAnswered(); }};
  // The application may not be there yet, and then the player has no table.
  words.conditions["seated"] = {"", "the player has a table at the service", [](const ScriptArguments&) {
                                  return MainApp::m_mainApp && !MainApp::m_mainApp->m_tableId.empty();
                                }};
  addPeopleWords(words);
  addKillWords(words);
  return words;
}

}  // namespace carrom
