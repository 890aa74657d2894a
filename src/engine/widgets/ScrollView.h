#pragma once

#include "engine/widgets/Touchable.h"

namespace engine {

// A window onto a larger `content`, which a finger drags and throws. The content fades where it goes on below
// or above, springs back when it is dragged too far, and rests at its pivot's side while it is smaller.
class ScrollView : public Touchable {
 public:
  explicit ScrollView(bool isHorizontal = false, bool isVertical = true)
      : horizontal(isHorizontal), vertical(isVertical) {}

  carrom::Event<> changed;  // the content has moved

  Ref<Object> content;
  bool horizontal, vertical;
  bool showsBar = true;  // a thin one, beside a content that is too large
  vec2 velocity{0, 0};   // of the content, in units a second

  // Where the content stands: 0 shows its left or lower end, 1 the right or upper one.
  vec2 factor() const;
  void setFactor(vec2 factor);
  void toStart() { setFactor({0, 1}); }
  void scroll(vec2 way);  // moves the content, within its bounds
  void refresh();         // puts the content within its bounds at once

 protected:
  void onFrame() override;
  void paintOver(Painter& painter) override;
  void affect(Below& below) const override;
  bool onTouch() override;
  bool takesPresses() const override { return false; }
  void onDragBegin() override { dragging_ = true; }
  void onDrag() override;
  void onDragEnd() override { dragging_ = false; }
  void onDisable() override;
  bool takesDrags(vec2 way) const override;

 private:
  struct Span {
    vec2 min, max;
  };
  Span span() const;  // of the content, seen from the view's pivot
  vec2 wayBack() const;
  void shift(vec2 way);
  bool dragging_ = false;
  vec2 pull_{0, 0};  // speed of the spring
};

}  // namespace engine
