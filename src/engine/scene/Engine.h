#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/scene/Sequence.h"
#include "engine/scene/Time.h"

namespace engine {

// A part of the engine that takes its turn in each frame: physics, widgets, drawing, sound.
class Module {
 public:
  virtual ~Module() = default;
  virtual void readInput() {}
  virtual void sendWidgetEvents() {}
  virtual void stepPhysics(float /*seconds*/) {}
  virtual void stepTweens() {}
  virtual void draw() {}       // the last one added draws first
  virtual void frameDone() {}  // after the destroyed objects were freed
};

// The scene a load is working on. A scene that takes several steps is built over several frames.
struct SceneLoad {
  float progress = 0;
  bool done = false;
  bool mayFinish = true;  // while false, the built scene waits at progress 1
};

// The whole engine without a window: objects, callbacks, time, sequences and scenes, stepped frame by frame
// by its owner. Modules add the rest. There is one at a time, reached by `get`.
class Engine {
 public:
  Engine();
  ~Engine();
  static Engine& get();  // throws when there is none
  static bool exists();

  // Runs one frame that lasts this long.
  void frame(float seconds);

  // Adds a module, which then steps after those that stand here already.
  template <class M, class... Args>
  M& add(Args&&... args) {
    auto module = std::make_unique<M>(std::forward<Args>(args)...);
    M& added = *module;
    modules_.push_back(std::move(module));
    return added;
  }
  template <class M>
  M* find() const {
    for (const auto& module : modules_)
      if (M* found = dynamic_cast<M*>(module.get())) return found;
    return nullptr;
  }

  void pause(bool paused);
  bool paused() const { return paused_; }
  void loseFocus();
  void quit();  // tells all components, then `quitting` is true and the program ends after this frame
  bool quitting() const { return quitting_; }

  std::vector<Object*> roots() const;

  // Calls a component's code; when that throws, it is logged with object and component.
  template <class F>
  static void guard(const Component& component, const char* what, const F& call) {
    try {
      call();
    } catch (const std::exception& error) {
      logFailure(component, what, error.what());
    }
  }
  static void logFailure(const Component& component, const char* what, const char* why);

  // All components that run now, in the order in which they began to.
  template <class F>
  void eachRunning(const char* what, const F& call) {
    for (std::size_t i = 0; i < running_.size(); ++i)
      if (Component* component = running_[i]; component && component->started())
        guard(*component, what, [&] { call(*component); });
  }

  std::map<std::string, Object::Builder> templates;
  struct Scene {
    std::string name;
    std::vector<std::function<void()>> steps;
  };
  std::vector<Scene> scenes;

  Sequences sequences;
  vec2 screen{1280, 720};  // the window in pixels

 private:
  friend class Object;
  friend class Component;
  friend float frameTime();
  friend float unscaledFrameTime();
  friend float smoothFrameTime();
  friend float timeScale();
  friend void setTimeScale(float);
  friend double timeNow();
  friend double realNow();
  friend int frameCount();
  friend int targetFrameRate();
  friend void setTargetFrameRate(int);
  friend std::shared_ptr<SceneLoad> loadScene(const std::string&);
  friend std::string currentScene();

  void stepScene();
  void freeDestroyed();

  struct Time {
    float frame = 0, unscaled = 0, smooth = 0, scale = 1, physicsLeft = 0;
    double now = 0, real = 0;
    int frames = 0, targetRate = 60;
  } time_;
  std::vector<std::unique_ptr<Module>> modules_;
  std::vector<std::unique_ptr<Object>> roots_;
  std::vector<std::unique_ptr<Object>> destroyed_;
  std::vector<std::unique_ptr<Component>> destroyedComponents_;
  std::vector<Component*> running_;  // none where one ended during this frame
  std::vector<Ref<Component>> toStart_;
  std::vector<std::pair<double, Ref<Object>>> toDestroy_;
  std::shared_ptr<SceneLoad> load_;
  const Scene* loading_ = nullptr;
  std::size_t loadStep_ = 0;
  std::vector<Ref<Object>> loaded_;  // the roots that the load has built so far
  std::string scene_;
  bool buildingScene_ = false;  // new roots are held until the scene is whole
  bool paused_ = false, quitting_ = false;
};

// An instance of a template in `Engine::templates`, named after it with "(Clone)" behind. Throws when there
// is none.
Object& instantiate(const std::string& name, Ref<Object> parent = {});

// Loads one of `Engine::scenes` by name or number: one step at the end of each frame, the last of which ends
// the old scene. Objects that survive scene loads stay.
std::shared_ptr<SceneLoad> loadScene(const std::string& name);
std::shared_ptr<SceneLoad> loadScene(int number);
std::string currentScene();

// Look-ups in the loaded scenes; none when there is no such thing.
Ref<Object> findObject(std::string_view name, bool inactiveToo = false);
Ref<Object> findTagged(std::string_view tag);  // inactive ones too
std::vector<Object*> findAllTagged(std::string_view tag);
template <class T>
std::vector<T*> findAll(bool inactiveToo = false) {
  std::vector<T*> all;
  for (const Object* root : Engine::get().roots())
    for (T* found : root->getAllBelow<T>(inactiveToo)) all.push_back(found);
  return all;
}
template <class T>
Ref<T> find(bool inactiveToo = false) {
  const auto all = findAll<T>(inactiveToo);
  return all.empty() ? Ref<T>() : Ref<T>(all.front());
}

}  // namespace engine
