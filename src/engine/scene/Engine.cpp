/*
 * Steps the world frame by frame and loads scenes into it. `frame` sets the times, then takes
 * input, starts, physics, callbacks, tweens and drawing in turn. Only after these does it build
 * scenes and free what was destroyed, so destroyed objects keep their memory while callbacks run.
 * A scene load is spread over frames: `loadScene` sets it up, `stepScene` builds it and swaps the
 * scenes.
 */
#include "engine/scene/Engine.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <typeinfo>

#include "base/Clock.h"
#include "base/Log.h"

namespace engine {
namespace {
Engine* current = nullptr;
constexpr float kLongestFrame = 0.25f;  // after a hitch the world goes on from where it was
}  // namespace

Engine::Engine() {
  if (current) throw std::logic_error("there is an engine already");
  current = this;
}
// Roots go while `current` is still set, since `Object::destroy` reaches its lists through
// `Engine::get`. Modules go after the objects, the last one added first.
Engine::~Engine() {
  while (!roots_.empty()) roots_.back()->destroy();
  freeDestroyed();
  while (!modules_.empty()) modules_.pop_back();
  current = nullptr;
}
Engine& Engine::get() {
  if (!current) throw carrom::Missing(typeid(Engine));
  return *current;
}
bool Engine::exists() { return current != nullptr; }

void Engine::logFailure(const Component& component, const char* what, const char* why) {
  carrom::log(component.object().name + ": " + carrom::nameOf(typeid(component)) + "::" + what +
              " failed: " + why);
}

void Engine::frame(float seconds) {
  const float length = std::clamp(seconds, 0.f, kLongestFrame);
  time_.unscaled = length;
  time_.frame = length * time_.scale;
  // The first frame is taken as it is, later ones close a fifth of the gap: from 0.02, a frame of
  // 0.03 gives 0.022. This has to come before `frames` is counted up.
  time_.smooth = time_.frames == 0 ? time_.frame : time_.smooth + (time_.frame - time_.smooth) * 0.2f;
  time_.real += length;
  time_.now += time_.frame;
  ++time_.frames;
  carrom::advanceClock(seconds * 1000.0);

  for (const auto& module : modules_) module->readInput();
  for (const auto& module : modules_) module->sendWidgetEvents();

  for (std::size_t i = 0; i < toStart_.size(); ++i) {  // a start may bring others
    // A copy, because `onStart` may add to the list and so move its elements in memory.
    const Ref<Component> component = toStart_[i];
    if (!component || !component->running_ || component->started_) continue;
    // Set before the call, so a component that is listed twice or throws isn't started again by
    // this loop.
    component->started_ = true;
    guard(*component, "onStart", [&] { component->onStart(); });
  }
  toStart_.clear();

  // Physics runs in whole steps, none or several a frame, and the rest is carried over. The small
  // tolerance accepts a step that rounding left just short, after which the rest is slightly below
  // 0.
  time_.physicsLeft += time_.frame;
  while (time_.physicsLeft >= kPhysicsStep - 1e-5f) {
    time_.physicsLeft -= kPhysicsStep;
    eachRunning("onPhysicsStep", [](Component& component) { component.onPhysicsStep(); });
    for (const auto& module : modules_) module->stepPhysics(kPhysicsStep);
  }

  eachRunning("onFrame", [](Component& component) { component.onFrame(); });
  sequences.step(Wait::Phase::kFrame);
  for (const auto& module : modules_) module->stepTweens();
  eachRunning("onLateFrame", [](Component& component) { component.onLateFrame(); });

  // From the top down: the window, which was added first, puts together what the others have given it.
  for (auto module = modules_.rbegin(); module != modules_.rend(); ++module) (*module)->draw();
  sequences.step(Wait::Phase::kFrameEnd);

  stepScene();
  // The list is emptied first, because `destroy` runs callbacks that may call `destroyLater` and
  // so add to it. Entries that aren't due yet go back in.
  for (const auto& [when, object] : std::exchange(toDestroy_, {})) {
    if (!object) continue;
    if (when <= time_.now)
      object->destroy();
    else
      toDestroy_.emplace_back(when, object);
  }
  freeDestroyed();
  for (const auto& module : modules_) module->frameDone();
}

void Engine::freeDestroyed() {
  std::erase(running_, nullptr);
  while (!destroyed_.empty() || !destroyedComponents_.empty()) {  // an end may bring others
    // The list is moved out before it is cleared, so a destructor that destroys more adds to the
    // fresh member, and the loop goes round again.
    std::exchange(destroyed_, {}).clear();
    std::exchange(destroyedComponents_, {}).clear();
  }
}

void Engine::pause(bool paused) {
  paused_ = paused;
  eachRunning("onPause", [&](Component& component) { component.onPause(paused); });
}
void Engine::loseFocus() {
  eachRunning("onFocusLost", [](Component& component) { component.onFocusLost(); });
}
void Engine::quit() {
  if (std::exchange(quitting_, true)) return;
  eachRunning("onQuit", [](Component& component) { component.onQuit(); });
}

std::vector<Object*> Engine::roots() const {
  std::vector<Object*> all;
  for (const auto& root : roots_) all.push_back(root.get());
  return all;
}

// --- Templates and scenes

Object& instantiate(const std::string& name, Ref<Object> parent) {
  const auto& all = Engine::get().templates;
  const auto found = all.find(name);
  if (found == all.end()) throw std::out_of_range("there is no template " + name);
  return Object::build(name + "(Clone)", std::move(parent), found->second);
}

std::shared_ptr<SceneLoad> loadScene(const std::string& name) {
  Engine& engine = Engine::get();
  const auto found = std::find_if(engine.scenes.begin(), engine.scenes.end(),
                                  [&](const auto& scene) { return scene.name == name; });
  if (found == engine.scenes.end()) throw std::out_of_range("there is no scene " + name);
  for (const auto& root : engine.loaded_)
    if (root) root->destroy();  // of a load that this one replaces
  engine.loaded_.clear();
  // Points into `scenes`, so that vector must stay unchanged until the load has finished.
  engine.loading_ = &*found;
  engine.loadStep_ = 0;
  return engine.load_ = std::make_shared<SceneLoad>();
}
std::shared_ptr<SceneLoad> loadScene(int number) {
  // A negative number turns into a huge index, so `at` throws for it too.
  return loadScene(Engine::get().scenes.at(static_cast<std::size_t>(number)).name);
}
std::string currentScene() { return Engine::get().scene_; }

void Engine::stepScene() {
  if (!loading_) return;
  if (loadStep_ < loading_->steps.size()) {
    const std::vector<Object*> before = roots();
    const auto step = loading_->steps[loadStep_++];
    // Makes `Object::release` keep new roots held, so nothing in them wakes before the swap.
    buildingScene_ = true;
    try {
      step();
    } catch (const std::exception& error) {
      // A failed step counts as done: the load goes on with the next one in the following frame.
      carrom::log("Loading " + loading_->name + " failed: " + error.what());
    }
    buildingScene_ = false;
    for (Object* root : roots())
      if (std::find(before.begin(), before.end(), root) == before.end()) loaded_.emplace_back(*root);
    load_->progress = static_cast<float>(loadStep_) / static_cast<float>(loading_->steps.size());
  }
  if (loadStep_ < loading_->steps.size() || !load_->mayFinish) return;

  const auto isNew = [this](const Object* root) {
    return std::any_of(loaded_.begin(), loaded_.end(), [&](const auto& made) { return made == root; });
  };
  // Destroying one root may end another in this copied list, hence `exists`. Roots that other code
  // made during the load aren't in `loaded_` and go with the old scene unless they survive.
  for (Object* root : roots())
    if (root->exists() && !root->survives_ && !isNew(root)) root->destroy();
  // The load is cleared before the new roots wake, since their callbacks may call `loadScene`,
  // whose fresh state must not be overwritten here.
  scene_ = std::exchange(loading_, nullptr)->name;
  const auto finished = std::exchange(load_, nullptr);
  finished->progress = 1;
  finished->done = true;
  for (const auto& root : std::exchange(loaded_, {}))
    if (root) {
      root->held_ = false;
      root->refreshActive();
    }
}

// --- Time

float frameTime() { return Engine::get().time_.frame; }
float unscaledFrameTime() { return Engine::get().time_.unscaled; }
float smoothFrameTime() { return Engine::get().time_.smooth; }
float timeScale() { return Engine::get().time_.scale; }
void setTimeScale(float scale) { Engine::get().time_.scale = std::max(0.f, scale); }
double timeNow() { return Engine::get().time_.now; }
double realNow() { return Engine::get().time_.real; }
int frameCount() { return Engine::get().time_.frames; }
int targetFrameRate() { return Engine::get().time_.targetRate; }
void setTargetFrameRate(int framesPerSecond) {
  Engine::get().time_.targetRate = std::clamp(framesPerSecond, 1, 240);
}

// --- Look-ups

Ref<Object> findObject(std::string_view name, bool inactiveToo) {
  Ref<Object> found;
  for (const Object* root : Engine::get().roots())
    root->visit([&](const Object& object) {
      // The visit can't be broken off, so testing `found` keeps the first match, parents before
      // their children.
      if (!found && object.name == name && (inactiveToo || object.active()))
        found = const_cast<Object&>(object);
    });
  return found;
}
std::vector<Object*> findAllTagged(std::string_view tag) {
  std::vector<Object*> all;
  for (const Object* root : Engine::get().roots())
    root->visit([&](const Object& object) {
      if (object.tag == tag) all.push_back(const_cast<Object*>(&object));
    });
  return all;
}
Ref<Object> findTagged(std::string_view tag) {
  const auto all = findAllTagged(tag);
  return all.empty() ? Ref<Object>() : Ref<Object>(*all.front());
}

}  // namespace engine
