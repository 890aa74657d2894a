#pragma once

#include "engine/widgets/Touchable.h"

namespace engine {

// A value that is set by dragging a handle, or by touching the track. Its `handle` moves, and its `bar`
// grows, along the rectangle in which each stands.
class Slider : public Touchable {
 public:
  enum class Way { kRight, kLeft, kUp, kDown };  // to larger values

  explicit Slider(Way itsWay = Way::kRight) : way(itsWay) {}

  carrom::Event<float> changed;  // by the player or by code

  Way way;
  Ref<Object> handle, bar;
  bool wholeNumbers = false;

  float least() const { return least_; }
  float most() const { return most_; }
  void setBounds(float least, float most);
  float value() const { return value_; }
  void setValue(float value);  // held to the bounds
  float factor() const;        // 0 at the least value, 1 at the most

 protected:
  void onEnable() override { show(); }
  void onPress() override;
  void onDrag() override { follow(); }
  bool takesDrags(vec2) const override { return true; }
  bool dragsAtOnce() const override { return true; }

 private:
  bool upright() const { return way == Way::kUp || way == Way::kDown; }
  bool backwards() const { return way == Way::kLeft || way == Way::kDown; }
  void follow();
  void show();
  float least_ = 0, most_ = 1, value_ = 0;
  float grip_ = 0;  // where on the handle the finger holds it
};

}  // namespace engine
