/*
 * Moves `content` in the view by drag, throw, spring and direct calls. span() measures it in the
 * view's own coordinates, wayBack() turns that into the correction still needed, and shift()
 * applies a move and raises `changed`. Dragging builds up `velocity`; once the finger is off,
 * onFrame() spends it, or lets the spring work on an axis that is out of bounds.
 */
#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/drawing/Painter.h"
#include "engine/scene/Time.h"

namespace engine {
namespace {
constexpr float kSlowing = 0.135f;  // what is left of the velocity after a second
constexpr float kSpring = 0.1f;     // seconds
constexpr float kStill = 1;         // units a second that nobody sees any more
constexpr float kRunning = 60;      // and that everybody sees
constexpr float kSmoothing = 10;    // how fast the velocity follows the finger
}  // namespace

// Needs `content` to be set. Going through world space takes the scales and positions of both
// objects into account.
ScrollView::Span ScrollView::span() const {
  const Rect& rect = *content->rect();
  const auto seen = [&](vec2 corner) { return vec2(object().toLocal(content->toWorld(vec3(corner, 0)))); };
  return {seen(rect.min()), seen(rect.max())};
}

// How far the content has to move to stand within its bounds.
vec2 ScrollView::wayBack() const {
  // In a view from 0 to 100, content from -30 to 50 leaves room 20; with pivot 0.5 it has to start
  // at 10, so the way is 40. Larger content is corrected only when a gap shows: from 20 to 220
  // gives -20.
  const auto [min, max] = span();
  const vec2 low = object().rect()->min(), high = object().rect()->max(), pivot = content->rect()->pivot;
  vec2 way{0, 0};
  for (int i = 0; i < 2; ++i) {
    if (i == 0 ? !horizontal : !vertical) continue;
    if (const float room = (high[i] - low[i]) - (max[i] - min[i]); room >= 0)
      way[i] = low[i] + room * pivot[i] - min[i];
    else if (min[i] > low[i])
      way[i] = low[i] - min[i];
    else if (max[i] < high[i])
      way[i] = high[i] - max[i];
  }
  return way;
}

void ScrollView::shift(vec2 way) {
  // onFrame() comes here even when all is at rest, and listeners must not hear of that.
  if (way == vec2(0)) return;
  content->setLocalPosition(content->localPosition() + vec3(way, 0));
  changed();
}
void ScrollView::refresh() {
  velocity = pull_ = {0, 0};
  shift(wayBack());
}
void ScrollView::scroll(vec2 way) {
  velocity = {0, 0};
  shift({horizontal ? way.x : 0, vertical ? way.y : 0});
  refresh();
}

vec2 ScrollView::factor() const {
  // View 0 to 100 and content -50 to 250: room 200, passed 50, factor 0.25. Content that fits
  // reports 0 across and 1 upwards, the same place as toStart().
  const auto [min, max] = span();
  const vec2 room = (max - min) - object().rect()->size(), passed = object().rect()->min() - min;
  return {room.x > 0 ? passed.x / room.x : 0, room.y > 0 ? passed.y / room.y : 1};
}
void ScrollView::setFactor(vec2 factor) {
  const auto [min, max] = span();
  const vec2 room = (max - min) - object().rect()->size();
  // The inverse of factor(): with room 200 and factor 0.25 the content's lower end goes to -50.
  // The second shift below brings factors outside 0 to 1 back within bounds.
  const vec2 way = object().rect()->min() - room * factor - min;
  velocity = pull_ = {0, 0};
  shift({horizontal && room.x > 0 ? way.x : 0, vertical && room.y > 0 ? way.y : 0});
  shift(wayBack());
}

// A touch that stops a running list presses nothing in it.
bool ScrollView::onTouch() { return glm::length(std::exchange(velocity, vec2(0))) > kRunning; }

// The larger part of the movement picks the axis, a tie counting as vertical, so a drag across a
// vertical list is left to others.
bool ScrollView::takesDrags(vec2 way) const {
  return content && (std::abs(way.x) > std::abs(way.y) ? horizontal : vertical);
}

void ScrollView::onDrag() {
  // Both pointer positions are converted with the same transform, which gives the finger's
  // movement in the view's units.
  vec2 way = pointerHere() - vec2(object().toLocal(vec3(pointer() - pointerMovement(), 0)));
  if (!horizontal) way.x = 0;
  if (!vertical) way.y = 0;
  // Pulled out by a quarter of the view's size, the content follows at half speed; from 45 percent
  // on at a tenth.
  const vec2 beyond = glm::abs(wayBack()) / glm::max(object().rect()->size(), vec2(1));
  shift(way * glm::max(vec2(1) - 2.f * beyond, vec2(0.1f)));  // the farther out, the harder to pull
  if (const float seconds = unscaledFrameTime(); seconds > 0)
    velocity = glm::mix(velocity, way / seconds, clamp01(kSmoothing * seconds));
}

void ScrollView::onFrame() {
  if (!content) return;
  const float seconds = unscaledFrameTime();
  if (dragging_ || seconds <= 0) {
    // A finger that rests before lifting must not throw: the velocity falls to about 37 percent in
    // a tenth of a second.
    if (dragging_ && pointerMovement() == vec2(0)) velocity *= std::exp(-kSmoothing * seconds);
    return;
  }
  const vec2 back = wayBack();
  vec2 way{0, 0};
  for (int i = 0; i < 2; ++i) {
    // Out of bounds the spring replaces the throw. `back` is measured anew each frame, so the
    // damping starts from 0 and only its speed in pull_ carries over. A remainder up to 0.05 is
    // closed at once below.
    if (std::abs(back[i]) > 0.05f) {
      velocity[i] = 0;
      way[i] = smoothDamp(0, back[i], pull_[i], kSpring, seconds);
    } else {
      pull_[i] = 0;
      // The power makes the slowing independent of the frame rate: 100 is 13.5 after a second, in
      // however many steps.
      velocity[i] *= std::pow(kSlowing, seconds);
      if (std::abs(velocity[i]) < kStill) velocity[i] = 0;
      way[i] = velocity[i] * seconds + back[i];
    }
  }
  shift(way);
}

void ScrollView::affect(Below& below) const {
  constexpr float kDeepest = 20;
  below.clip = true;
  if (!content || !vertical) return;
  const auto [min, max] = span();
  const float hiddenBelow = object().rect()->min().y - min.y, hiddenAbove = max.y - object().rect()->max().y;
  // The fade grows with what is hidden, up to 20 units, so it does not appear suddenly as
  // scrolling starts.
  below.fade = glm::clamp(vec2(hiddenBelow, hiddenAbove), 0.f, kDeepest);
}

void ScrollView::paintOver(Painter& painter) {
  if (!content || !showsBar) return;
  const Box view{object().rect()->min(), object().rect()->max()};
  const auto [min, max] = span();
  for (const int axis : {0, 1}) {
    const float length = max[axis] - min[axis], room = view.size()[axis];
    if (!(axis ? vertical : horizontal) || length <= room + 0.5f) continue;
    Box bar = view;
    // With 100 of 400 units hidden before a view of 100, the bar runs from 25 to 50. Pulled too
    // far, it is cut at the view's ends and gets shorter.
    const float from = clamp01((view.min[axis] - min[axis]) / length);
    bar.min[axis] = view.min[axis] + room * from;
    bar.max[axis] = view.min[axis] + room * std::min(1.f, from + room / length);
    bar.min[1 - axis] = axis ? view.max.x + 2.5f : view.min.y - 5;
    bar.max[1 - axis] = bar.min[1 - axis] + 2.5f;
    painter.shape(bar, 2, Colour{1, 1, 1, 0.28f});
  }
}

void ScrollView::onDisable() {
  // Left set, this would keep onFrame() from throwing or springing after the view is enabled
  // again.
  dragging_ = false;
  velocity = pull_ = {0, 0};
}

}  // namespace engine
