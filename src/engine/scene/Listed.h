#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace engine {

// A kind of component whose running ones can be gone through quickly.
template <class T>
class Listed : public Component {
 public:
  static const std::vector<T*>& list() { return all_; }  // in the order in which they began to run

 protected:
  void onEnable() final { all_.push_back(static_cast<T*>(this)); }
  void onDisable() final { std::erase(all_, static_cast<T*>(this)); }

 private:
  static inline std::vector<T*> all_;
};

}  // namespace engine
