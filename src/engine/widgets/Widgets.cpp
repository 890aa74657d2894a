/*
 * Turns the frame's touches, wheel steps and typed text into calls on widgets, steps the tweens
 * and paints the widget trees. Each finger has a record in `fingers_` from its first touch until
 * its id is gone from the list, and `follow` takes it through entering, pressing, dragging and
 * release. `pick` finds the object at a pixel by walking canvases and children in the reverse of
 * the order in which `paint` draws them, so what is drawn last is asked first. Handlers may remove
 * widgets, so references are tested again before they are used.
 */
#include "engine/widgets/Widgets.h"

#include <algorithm>
#include <stdexcept>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Painter.h"
#include "engine/system/Window.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace engine {
namespace {

constexpr float kDragStart = 5;   // units that a finger moves before it drags
constexpr float kWheelStep = 40;  // units that a list moves with a step of the mouse wheel

std::vector<Object*> canvases() {  // from the lowest to the topmost
  std::vector<std::pair<int, Object*>> all;
  for (Object* root : Engine::get().roots())
    if (const auto canvas = root->active() ? root->get<Canvas>() : Ref<Canvas>())
      all.emplace_back(canvas->order, root);
  // Canvases of equal order keep the order of the roots. `pick` and `draw` both rely on this list,
  // so they agree on which of two such canvases is on top.
  std::stable_sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  std::vector<Object*> objects;
  for (const auto& [order, object] : all) objects.push_back(object);
  return objects;
}

// From an object upwards.
std::vector<Ref<Touchable>> touchablesFrom(Ref<Object> object) {
  std::vector<Ref<Touchable>> all;
  // The nearest object comes first. `press` and `drag` take the first touchable that fits, so a
  // button wins over the panel that holds it.
  for (; object; object = object->parent())
    for (Touchable* touchable : object->getAll<Touchable>())
      if (touchable->running()) all.emplace_back(*touchable);
  return all;
}

}  // namespace

Widgets::Widgets() = default;
Widgets::~Widgets() = default;
Widgets& Widgets::get() {
  Widgets* found = Engine::get().find<Widgets>();
  if (!found) throw carrom::Missing(typeid(Widgets));
  return *found;
}

// --- Which widget is where

bool Widgets::pick(const Object& object, vec2 pixel, Hit& hit) {
  // True ends the search in the callers as well. An object without a rectangle hides its whole
  // subtree here, just as it does in `paint`.
  if (!object.active() || !object.rect()) return false;
  const std::vector<Widget*> widgets = object.getAll<Widget>();
  Below below;
  for (const Widget* widget : widgets)
    if (widget->running()) widget->affect(below);
  // Only this object's own effects are needed: a parent that is invisible or untouchable has
  // already returned before it asked its children.
  if (below.alpha <= 0 || !below.letsTouches) return false;

  const vec2 local = vec2(object.toLocal(vec3(pixel, 0)));
  // Outside a clipping rectangle the children are skipped, but the object's own widgets are still
  // asked below.
  if (!below.clip || object.rect()->contains(local)) {
    const std::vector<Object*> children = object.children();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
      if (pick(**child, pixel, hit)) return true;
  }
  const bool hits = std::any_of(widgets.begin(), widgets.end(), [&](const Widget* widget) {
    return widget->running() && widget->hit(local);
  });
  if (hits) hit.object = const_cast<Object&>(object);
  // A mask stops the search even where nothing was hit. `hit.object` then stays empty while
  // `blocked` is true, and neither earlier siblings nor lower canvases are asked.
  return hit.blocked = hits || below.masksTouches;
}

Widgets::Hit Widgets::pick(vec2 pixel) const {
  Hit hit;
  const std::vector<Object*> all = canvases();
  for (auto canvas = all.rbegin(); canvas != all.rend(); ++canvas)
    if (pick(**canvas, pixel, hit)) break;
  return hit;
}

bool Widgets::owns(int touchId) const {
  return std::any_of(fingers_.begin(), fingers_.end(),
                     [&](const Finger& finger) { return finger.id == touchId && finger.owned; });
}

// --- Touches

void Widgets::tell(Ref<Touchable> touchable, const Touch& touch, const char* what, void (Touchable::*hook)(),
                   carrom::Event<> Touchable::*event) {
  // One that isn't usable still counts as touched or held, as the callers set those flags
  // themselves; it just isn't told.
  if (!touchable || !touchable->running() || !touchable->usable) return;
  touchable->pointer_ = touch.position;
  touchable->movement_ = touch.movement;
  Engine::guard(*touchable, what, [&] {
    if (hook) ((*touchable).*hook)();
    // The hook runs first and may have removed the touchable, hence the second test.
    if (event && touchable) ((*touchable).*event)();
  });
}

void Widgets::sendWidgetEvents() {
  for (const Object* canvas : canvases()) canvas->get<Canvas>()->fit();
  if (const std::string typed = typedText(); focus_ && !typed.empty())
    Engine::guard(*focus_, "type", [&] { focus_->type(typed); });

  if (const vec2 steps = wheelSteps(); steps != vec2(0))
    if (const Hit hit = pick(wheelPosition()); hit.object)
      if (const auto view = hit.object->getAbove<ScrollView>(); view && view->running() && view->content)
        Engine::guard(*view, "scroll", [&] {
          // A step of (0, 1) gives (0, -40) in a vertical view. In the other kind it gives (40,
          // 40), as a vec2 made of one number fills both components, so either wheel axis moves
          // the list.
          view->scroll(view->vertical ? vec2(-steps.x, -steps.y) * kWheelStep
                                      : vec2(steps.y + -steps.x) * kWheelStep);
        });

  const std::vector<Touch> now = touches();
  for (const Touch& touch : now) {
    if (touch.phase == Touch::Phase::kBegan) {  // it may have been lifted only a frame ago
      // An id can come back while its old record is still kept. Without this, the search below
      // would find the old record first and go on with its start and its pressed widget.
      std::erase_if(fingers_, [&](const Finger& known) { return known.id == touch.id; });
      fingers_.emplace_back(touch.id, touch.position);
    }
    const auto finger = std::find_if(fingers_.begin(), fingers_.end(),
                                     [&](const Finger& known) { return known.id == touch.id; });
    // A touch whose beginning wasn't seen has no record and is passed over.
    if (finger != fingers_.end()) follow(*finger, touch);
  }
  // A touch that has just ended is still in `now`, so its record goes with the next call. Until
  // then `owns` can answer for it.
  std::erase_if(fingers_, [&](const Finger& finger) {  // those that were lifted stay for this frame's scripts
    return std::none_of(now.begin(), now.end(), [&](const Touch& touch) { return touch.id == finger.id; });
  });
}

void Widgets::follow(Finger& finger, const Touch& touch) {
  // This happens without a "released" or a click; only the flag is taken back.
  if (finger.pressed && !finger.pressed->running()) {  // what was hidden lets go
    finger.pressed->held_ = false;
    finger.pressed = nullptr;
  }
  if (finger.dragged && !finger.dragged->running()) finger.dragged = nullptr;

  // A resting finger isn't picked for, so `over` stays as it was. A widget that moves under it is
  // entered only when the finger moves again.
  const Hit hit = touch.phase == Touch::Phase::kStationary ? Hit{} : pick(touch.position);
  if (touch.phase != Touch::Phase::kStationary) moveOver(finger, touch, touchablesFrom(hit.object));
  if (touch.phase == Touch::Phase::kBegan) {
    // Both are set only when the finger comes down. Later drags are looked for from this object,
    // wherever the finger is by then.
    finger.on = hit.object;
    finger.owned = hit.blocked;
    press(finger, touch);
  } else if (touch.phase == Touch::Phase::kMoved || touch.phase == Touch::Phase::kEnded) {
    drag(finger, touch);
  }
  if (touch.over()) release(finger, touch);
}

void Widgets::moveOver(Finger& finger, const Touch& touch, std::vector<Ref<Touchable>> now) {
  // The record is brought up to date before anyone is told. Going from {button, panel} to {panel}
  // tells the button "left" and the panel nothing, since it is in both lists.
  const auto before = std::exchange(finger.over, now);
  const auto has = [](const auto& all, const auto& one) {
    return std::find(all.begin(), all.end(), one) != all.end();
  };
  for (const auto& touchable : before)
    if (touchable && !has(now, touchable)) {
      touchable->touched_ = false;
      tell(touchable, touch, "left", nullptr, &Touchable::left);
    }
  for (const auto& touchable : now)
    if (touchable && !has(before, touchable)) {
      touchable->touched_ = true;
      tell(touchable, touch, "entered", nullptr, &Touchable::entered);
    }
}

// The focus is given up unless the focused input is among the touchables under the finger. Then
// all usable ones get `onTouch`, and only if none keeps the touch is one of them pressed.
void Widgets::press(Finger& finger, const Touch& touch) {
  const auto all = touchablesFrom(finger.on);
  if (focus_ && std::find(all.begin(), all.end(), focus_) == all.end()) focus_->unfocus();
  bool kept = false;
  for (const auto& touchable : all)
    if (touchable && touchable->usable)
      Engine::guard(*touchable, "touch", [&] { kept |= touchable->onTouch(); });
  if (kept) return;
  const auto taker =
      std::find_if(all.begin(), all.end(), [](const auto& one) { return one && one->takesPresses(); });
  // If the nearest that takes presses isn't usable, the press ends here; it doesn't go on to one
  // further up.
  if (taker == all.end() || !(*taker)->usable) return;
  finger.pressed = *taker;
  finger.pressed->held_ = true;
  tell(finger.pressed, touch, "pressed", &Touchable::onPress, &Touchable::pressed);
}

void Widgets::drag(Finger& finger, const Touch& touch) {
  if (!finger.dragged) {
    const vec2 way = touch.position - finger.start;
    // The threshold is in canvas units and is turned into pixels: on a screen twice as high as
    // `Canvas::kHeight`, 5 units are 10 pixels.
    const float start = kDragStart * Engine::get().screen.y / Canvas::kHeight;
    if (way == vec2(0) || (glm::length(way) < start && !(finger.pressed && finger.pressed->dragsAtOnce())))
      return;
    for (const auto& touchable : touchablesFrom(finger.on))
      if (touchable->usable && touchable->takesDrags(way)) {
        finger.dragged = touchable;
        break;
      }
    // `dragged` stays empty, so the search is made again with the next movement, perhaps in
    // another direction.
    if (!finger.dragged) return;
    // When a list takes over from a pressed button, the button is released and forgotten, so no
    // click follows. One that is both pressed and dragged stays pressed and can still be clicked.
    if (finger.pressed != finger.dragged) letGo(finger, touch);
    tell(finger.dragged, touch, "dragBegan", &Touchable::onDragBegin, &Touchable::dragBegan);
  }
  // The call that begins a drag goes on to here, so "dragBegan" and the first "dragged" come in
  // the same frame.
  if (touch.movement != vec2(0))
    tell(finger.dragged, touch, "dragged", &Touchable::onDrag, &Touchable::dragged);
  else if (finger.dragged)
    finger.dragged->movement_ = {0, 0};
}

void Widgets::letGo(Finger& finger, const Touch& touch) {
  // Emptied before the handler runs, so the release is told once.
  const Ref<Touchable> pressed = std::exchange(finger.pressed, nullptr);
  if (!pressed) return;
  pressed->held_ = false;
  tell(pressed, touch, "released", &Touchable::onRelease, &Touchable::released);
}

// The order is "dragEnded", "released", "clicked", "left".
void Widgets::release(Finger& finger, const Touch& touch) {
  tell(std::exchange(finger.dragged, nullptr), touch, "dragEnded", &Touchable::onDragEnd,
       &Touchable::dragEnded);
  // A copy, because `letGo` empties the field and the click still needs it.
  const Ref<Touchable> pressed = finger.pressed;
  letGo(finger, touch);
  // A click needs the finger to be still over the pressed widget. This must be read before
  // `moveOver` empties the list below.
  const bool over = std::find(finger.over.begin(), finger.over.end(), pressed) != finger.over.end();
  if (touch.phase == Touch::Phase::kEnded && over)
    tell(pressed, touch, "clicked", &Touchable::onClick, &Touchable::clicked);
  moveOver(finger, touch, {});
}

// --- For scripts

vec2 Widgets::whereToPress(const std::string& nameOrText) const {
  // Each obstacle met overwrites the reason, so the last one is what the exception tells.
  std::string why = "there is no widget \"" + nameOrText + "\"";
  std::vector<Object*> all = canvases();
  std::reverse(all.begin(), all.end());
  std::vector<Ref<Touchable>> found;
  for (const Object* canvas : all)
    canvas->visit([&](const Object& object) {
      const auto text = object.get<Text>();
      if (object.name != nameOrText && !(text && text->text == nameOrText)) return;
      // The touchable above is the usual choice. An object found by its name that has none of its
      // own prefers one below it.
      auto touchable = object.getAbove<Touchable>();
      if (object.name == nameOrText && !object.get<Touchable>())
        if (const auto below = object.getBelow<Touchable>(false)) touchable = below;
      if (!object.active())
        why = "\"" + nameOrText + "\" is hidden";
      else if (!touchable || !touchable->running())
        why = "\"" + nameOrText + "\" takes no touches";
      else
        found.push_back(touchable);
    });
  for (const auto& touchable : found) {
    const Object& object = touchable->object();
    const Rect& rect = *object.rect();
    // Fifteen points are tried, the centre first, as something else may cover part of the widget.
    // In a rectangle 100 wide, x is 50, 20, 80, 5 and then 95 from its left edge.
    for (const float y : {0.5f, 0.2f, 0.8f})
      for (const float x : {0.5f, 0.2f, 0.8f, 0.05f, 0.95f}) {
        const vec2 pixel = vec2(object.toWorld(vec3(rect.min() + rect.size() * vec2(x, y), 0)));
        const Hit hit = pick(pixel);
        const auto takers = touchablesFrom(hit.object);
        const bool onScreen = glm::all(glm::greaterThanEqual(pixel, vec2(0))) &&
                              glm::all(glm::lessThan(pixel, Engine::get().screen));
        // The pixel counts only if a real touch there would reach this very touchable first; one
        // nested inside it doesn't do.
        if (onScreen && !takers.empty() && takers.front() == touchable) return pixel;
        why = "\"" + nameOrText + "\" " +
              (!onScreen    ? "is off the screen"
               : hit.object ? "is covered by \"" + hit.object->name + "\""
                            : "can't be seen, or a dialog is in front of it");
      }
  }
  throw std::runtime_error(why);
}

// --- Tweens

void Widgets::stepTweens() {
  // The index and the size read anew keep the loop valid when a step appends to `tweens_`. Ended
  // ones are erased only afterwards, so no index shifts on the way.
  for (std::size_t i = 0; i < tweens_.size(); ++i)  // a finished one may start others
    if (const Ref<Tween> tween = tweens_[i])
      Engine::guard(*tween, "tween", [&] { tween->step(unscaledFrameTime()); });
  std::erase_if(tweens_, [](const auto& tween) { return !tween; });
}

// --- Drawing

void Widgets::draw() {
  const Window* window = Engine::get().find<Window>();
  if (!window || !window->drawsFrame()) return;
  if (!painter_) painter_ = std::make_unique<Painter>();
  painter_->begin(Engine::get().screen);
  std::vector<Camera*> cameras = findAll<Camera>();
  std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
  for (const Camera* camera : cameras) {
    if (!camera->running()) continue;
    const vec4 view = camera->viewInPixels();
    painter_->enter(mat4(1), 1, 0);
    // The view holds a corner and a size: (100, 0, 200, 300) clips to the box from (100, 0) to
    // (300, 300).
    painter_->clip({{view.x, view.y}, {view.x + view.z, view.y + view.w}});
    for (const Object* root : Engine::get().roots())
      if (!root->get<Canvas>()) paintInWorld(*root, *camera);
    painter_->unclip();
  }
  // Canvases come after all cameras, so they lie above whatever is painted in the world.
  for (const Object* canvas : canvases()) paint(*canvas, canvas->toParent(), 1);
  painter_->end();
}

void Widgets::paintInWorld(const Object& object, const Camera& camera) {
  if (!object.active()) return;
  // Objects without a rectangle are only passed through. The first one with a rectangle is tested
  // for its layer and then painted with all below it, whose layers aren't asked.
  if (!object.rect()) return object.eachChild([&](const Object& child) { paintInWorld(child, camera); });
  if (!(camera.layers >> object.layer & 1)) return;
  const auto seen = [&, world = object.toWorld()](vec3 point) {
    return camera.toScreen(vec3(world * vec4(point, 1)));
  };
  const vec3 middle = seen({0, 0, 0});
  if (middle.z <= 0) return;
  // The plane is taken as flat around the pivot: the pixels covered by one unit to the right and
  // one up become the axes. With the pivot at (100, 50) and (1, 0, 0) seen at (120, 50), a point
  // at x = 2 lands at 140.
  const vec2 right = vec2(seen({1, 0, 0}) - middle), up = vec2(seen({0, 1, 0}) - middle);
  paint(object, mat4({right, 0, 0}, {up, 0, 0}, {0, 0, 1, 0}, {vec2(middle), 0, 1}), 1);
}

// `here` leads from the object to the screen.
void Widgets::paint(const Object& object, mat4 here, float alpha) {
  if (!object.active() || !object.rect()) return;
  Below below;
  object.each<Widget>([&](const Widget& widget) {
    if (widget.running()) widget.affect(below);
  });
  // Alphas multiply on the way down: a group at 0.5 inside another at 0.5 paints at 0.25.
  alpha *= below.alpha;
  if (alpha <= 0) return;
  const Box box{object.rect()->min(), object.rect()->max()};
  // The last term keeps the middle in place while the box shrinks. With the middle at x = 10 and a
  // scale of 0.8 it adds 2, and 10 * 0.8 + 2 is 10 again.
  const vec2 shift = below.shift - vec2(0, below.sink) + box.middle() * (1 - below.scale);
  // The shift uses the axes before they are scaled, so this must come before the next line. It is
  // rounded to whole pixels.
  here[3] += glm::round(here[0] * shift.x + here[1] * shift.y);
  for (int i = 0; i < 2; ++i) here[i] *= below.scale;

  const auto paintAll = [&](void (Widget::*how)(Painter&)) {
    // Entered anew for each pass, because the children have set their own state in between.
    painter_->enter(here, alpha, below.sink);
    // This skips only the object's own painting. Children are still visited, as they may reach
    // beyond the box.
    if (!painter_->sees(box)) return;
    object.each<Widget>([&](Widget& widget) {
      if (widget.running()) Engine::guard(widget, "paint", [&] { (widget.*how)(*painter_); });
    });
  };
  paintAll(&Widget::paint);
  // The clip begins after the object's own `paint` and ends before `paintOver`, so it cuts only
  // what hangs below.
  if (below.clip) painter_->clip(box, below.fade);
  object.eachChild([&](const Object& child) {
    mat4 there = here * child.toParent();
    if (below.clip) there[3] = glm::round(there[3]);  // what scrolls keeps its shape from pixel to pixel
    paint(child, there, alpha);
  });
  if (below.clip) painter_->unclip();
  paintAll(&Widget::paintOver);
}

}  // namespace engine
