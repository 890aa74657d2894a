#pragma once

#include "engine/scene/Pose.h"

namespace engine {

class Object;

// The rectangle of a widget, measured in its parent's units with y up. The anchors are points in the parent's
// rectangle, from (0, 0) at its lower left to (1, 1) at its upper right; where they differ, the rectangle
// stretches with the parent. Its object's local position is that of the pivot, seen from the parent's pivot.
class Rect {
 public:
  vec2 anchorMin{0.5f, 0.5f};
  vec2 anchorMax{0.5f, 0.5f};
  vec2 pivot{0.5f, 0.5f};
  vec2 anchoredPosition{0, 0};  // of the pivot, seen from the same point between the anchors
  vec2 sizeDelta{100, 100};     // how much larger than the distance of the anchors; else the size itself

  vec2 size() const;
  void setSize(vec2 size);  // keeps the anchors
  // The corners seen from the anchors: lower left and upper right.
  vec2 offsetMin() const { return anchoredPosition - sizeDelta * pivot; }
  vec2 offsetMax() const { return anchoredPosition + sizeDelta * (vec2(1) - pivot); }
  void setOffsets(vec2 min, vec2 max);
  // The corners seen from the pivot.
  vec2 min() const { return -size() * pivot; }
  vec2 max() const { return size() * (vec2(1) - pivot); }
  bool contains(vec2 local) const;  // a point seen from the pivot

  // Fills the parent, but for these margins.
  void stretch(float left = 0, float bottom = 0, float right = 0, float top = 0);
  // Puts anchors and pivot at one point of the parent, with this size and offset.
  void place(vec2 anchor, vec2 size, vec2 offset = {0, 0});

  void movePivot(vec2 to);  // the rectangle stays where it is

  vec2 localPosition() const;
  void setLocalPosition(vec2 position);

 private:
  friend class Object;
  explicit Rect(Object& object) : object_(object) {}
  const Rect* parent() const;
  vec2 anchorPoint() const;  // seen from the parent's pivot
  Object& object_;
};

}  // namespace engine
