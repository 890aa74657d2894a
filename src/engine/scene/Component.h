#pragma once

#include <string>

#include "base/Event.h"
#include "engine/scene/Ref.h"
#include "engine/scene/Sequence.h"

namespace engine {

class Object;
class Collider;
struct Contact;

// Behaviour of an object. The callbacks come in the order in which they stand here; one that throws is
// logged, and all others go on. Inside the constructor `object()` is known, but has no children yet when a
// template is being built.
class Component : public Referable {
 public:
  Component();
  ~Component() override;

  Object& object() const { return *object_; }
  bool enabled() const { return enabled_; }
  void setEnabled(bool enabled);
  // Enabled, on an active object.
  bool running() const { return running_; }
  bool started() const { return started_; }
  void destroy();  // this component alone

  // Runs a sequence at once up to its first wait. It ends early when the object is deactivated or destroyed.
  // The kind names it for `stopSequences`.
  SequenceHandle start(Sequence sequence, std::string kind = {});
  void stopSequences();
  void stopSequences(const std::string& kind);

  // Subscriptions that end with this component.
  carrom::Subscriptions subscriptions;

 protected:
  virtual void onCreate() {}  // once, at the first activation
  virtual void onEnable() {}  // whenever it begins to run
  virtual void onStart() {}   // once, before its first frame step
  virtual void onPhysicsStep() {}
  virtual void onFrame() {}
  virtual void onLateFrame() {}
  virtual void onDisable() {}
  virtual void onDestroy() {}  // only after onCreate

  virtual void onPause(bool) {}  // the program was minimised, or came back
  virtual void onFocusLost() {}
  virtual void onQuit() {}

  virtual void onTriggerEnter(Collider&) {}
  virtual void onTriggerStay(Collider&) {}
  virtual void onTriggerExit(Collider&) {}
  virtual void onContactBegin(const Contact&) {}
  virtual void onContactEnd(const Contact&) {}

 private:
  friend class Engine;
  friend class Object;
  friend class Physics;
  struct Adding {  // tells the constructor which object it is for
    explicit Adding(Object& object);
    ~Adding();
    Object* before;
  };

  void wake();
  void sleep();
  void end();

  Object* object_;
  bool enabled_ = true;
  bool created_ = false;
  bool running_ = false;
  bool started_ = false;
};

}  // namespace engine
