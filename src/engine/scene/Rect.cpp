/*
 * Works out where a widget's rectangle lies and how large it is. Nothing is cached: sizes and
 * anchor points are derived from the chain of parents on each call, so a parent's change shows in
 * its children at once.
 */
#include "engine/scene/Rect.h"

#include "engine/scene/Object.h"

namespace engine {

const Rect* Rect::parent() const {
  const auto above = object_.parent();
  return above ? above->rect() : nullptr;
}

vec2 Rect::size() const {
  // Equal anchors need no parent, so the climb ends there. A parent 400 wide, anchors 0 and 1 and
  // a sizeDelta of -20 give a width of 380.
  const Rect* above = anchorMin == anchorMax ? nullptr : parent();
  return above ? above->size() * (anchorMax - anchorMin) + sizeDelta : sizeDelta;
}
void Rect::setSize(vec2 size) { sizeDelta += size - this->size(); }

void Rect::setOffsets(vec2 min, vec2 max) {
  sizeDelta = max - min;
  anchoredPosition = min + sizeDelta * pivot;
}

bool Rect::contains(vec2 local) const {
  const vec2 low = min(), high = max();
  return local.x >= low.x && local.x < high.x && local.y >= low.y && local.y < high.y;
}

void Rect::stretch(float left, float bottom, float right, float top) {
  anchorMin = {0, 0};
  anchorMax = {1, 1};
  setOffsets({left, bottom}, {-right, -top});
}

void Rect::place(vec2 anchor, vec2 size, vec2 offset) {
  anchorMin = anchorMax = pivot = anchor;
  sizeDelta = size;
  anchoredPosition = offset;
}

void Rect::movePivot(vec2 to) {
  // Read before the pivot changes, as both corners are computed from it.
  const vec2 min = offsetMin(), max = offsetMax();
  pivot = to;
  setOffsets(min, max);
}

vec2 Rect::anchorPoint() const {
  const Rect* above = parent();
  if (!above) return {0, 0};
  return above->size() * (anchorMin + (anchorMax - anchorMin) * pivot - above->pivot);
}
vec2 Rect::localPosition() const { return anchorPoint() + anchoredPosition; }
void Rect::setLocalPosition(vec2 position) { anchoredPosition = position - anchorPoint(); }

}  // namespace engine
