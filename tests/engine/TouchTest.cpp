/*
 * Plays one finger, the wheel and the keyboard against real widgets and checks who gets what.
 * Input is only handed in by press, drag, release, turnWheel and type; the events come when
 * engine.frame deals with it, so the helpers run a frame before they return the log. Places are
 * given in window pixels counted from the lower left, while widgets are laid out in units of 1.5
 * pixels, which is where the odd numbers in the tests come from.
 */
#include <gtest/gtest.h>

#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Widgets.h"

using namespace engine;

namespace {

// A window of 1280 × 720: one unit is 1.5 pixels.
class TouchTest : public testing::Test {
 protected:
  Engine engine;
  Input& input = engine.add<Input>();
  Widgets& widgets = engine.add<Widgets>();
  Object& canvas = Canvas::create("canvas");
  std::string calls;

  Object& widget(const std::string& name, Object& parent, vec2 size, vec2 offset = {0, 0}) {
    Object& object = Object::createWidget(name, parent);
    object.rect()->place({0.5f, 0.5f}, size, offset);
    return object;
  }
  void logTo(Touchable& touchable, bool dragsToo = false) {
    const auto log = [&](carrom::Event<>& event, const char* what) {
      // The callback outlives this call, so it keeps the finished line and not the references it
      // was made from.
      event.add([this, line = touchable.object().name + "." + what + " "] { calls += line; });
    };
    log(touchable.pressed, "press");
    log(touchable.released, "release");
    log(touchable.clicked, "click");
    log(touchable.entered, "enter");
    log(touchable.left, "leave");
    if (!dragsToo) return;
    log(touchable.dragBegan, "begin");
    log(touchable.dragged, "drag");
    log(touchable.dragEnded, "end");
  }
  // Like its two neighbours it clears the log first, so the result holds the events of this one
  // step.
  std::string pressed(vec2 pixel) {
    calls.clear();
    input.press(1, pixel);
    engine.frame(0.02f);
    return calls;
  }
  std::string moved(vec2 pixel) {
    calls.clear();
    input.drag(1, pixel);
    engine.frame(0.02f);
    return calls;
  }
  std::string released(vec2 pixel) {
    calls.clear();
    input.release(1, pixel);
    engine.frame(0.02f);
    return calls;
  }
  static constexpr vec2 kMiddle{640, 360};
};

}  // namespace

TEST_F(TouchTest, GoesToTheTopmostWidgetAndUpFromThere) {
  Object& panel = widget("panel", canvas, {300, 300});
  panel.add<Picture>(kWhite).solid = true;
  Object& button = widget("button", panel, {100, 40});
  // In pixels the button goes from 565 to 715 across, and its label from 490 to 790. A tap at 760
  // hits the label alone and has to find its way up to the button.
  widget("label", button, {200, 20}).add<Picture>(kWhite).solid = true;
  // Added after the panel, so it lies above it in the middle of the window.
  Object& other = widget("other", canvas, {20, 40});
  for (Object* object : {&button, &other})
    object->add<Button>().clicked.add([this, object] { calls += object->name; });

  const auto tap = [&](vec2 pixel) {
    input.press(1, pixel);
    engine.frame(0);
    // Has to be asked between press and release, while the touch still belongs to somebody.
    const bool owned = widgets.owns(1);
    const std::string all = released(pixel);
    return owned ? all : "scene";
  };
  EXPECT_EQ(tap(kMiddle), "other");
  EXPECT_EQ(tap({700, 360}), "button");
  EXPECT_EQ(tap({760, 360}), "button");  // its label stands out
  EXPECT_EQ(tap({760, 460}), "");        // the panel keeps it
  EXPECT_EQ(tap({1000, 360}), "scene");
  other.setActive(false);
  EXPECT_EQ(tap(kMiddle), "button");
  button.get<Button>()->usable = false;
  // An unusable button isn't clicked, but the touch doesn't fall through to the scene either.
  EXPECT_EQ(tap(kMiddle), "");
  // A group at 0 takes its whole branch out of the way of touches.
  panel.add<Group>(0.f);
  EXPECT_EQ(tap(kMiddle), "scene");
}

TEST_F(TouchTest, ReportsPressLeaveEnterReleaseAndDrag) {
  Object& area = widget("area", canvas, {100, 100});
  logTo(area.add<Touchable>(), true);
  EXPECT_EQ(pressed(kMiddle), "area.enter area.press ");
  // One pixel is taken for a trembling finger; the 20 pixels of the next step begin a drag.
  EXPECT_EQ(moved({641, 360}), "");
  EXPECT_EQ(moved({660, 360}), "area.begin area.drag ");
  EXPECT_EQ(moved({900, 360}), "area.leave area.drag ");
  EXPECT_EQ(moved({650, 360}), "area.enter area.drag ");
  EXPECT_EQ(released({650, 360}), "area.end area.release area.click area.leave ");
  pressed(kMiddle);
  moved({900, 360});
  // Let go outside there is no click, and no second leave, as that was told on the way out.
  EXPECT_EQ(released({900, 360}), "area.end area.release ");
  pressed(kMiddle);
  // Hidden while held: the touch is given up at once and its release tells nothing.
  area.setActive(false);
  EXPECT_EQ(released(kMiddle), "");
  EXPECT_FALSE(area.get<Touchable>()->held());
}

TEST_F(TouchTest, AMaskLetsOnlyTheDialogAndWhatIsAboveTakeTouches) {
  Object& below = widget("below", canvas, {800, 400});
  Object& shade = widget("shade", Canvas::create("dialogs", 1), {10, 10});
  Object& yes = widget("yes", shade, {100, 40});
  // 100 units up are 150 pixels, which puts its middle at a height of 510.
  Object& banner = widget("banner", Canvas::create("banners", 2), {100, 40}, {0, 100});
  for (Object* object : {&below, &yes, &banner}) logTo(object->add<Button>());
  EXPECT_EQ(pressed({900, 360}), "below.enter below.press ");
  released({900, 360});
  shade.add<InputMask>();
  // The masked widget is only 10 units wide, yet it holds off touches far outside it. The touch
  // still counts as owned, so the scene doesn't get it.
  EXPECT_EQ(pressed({900, 360}), "");
  EXPECT_TRUE(widgets.owns(1));
  released({900, 360});
  EXPECT_EQ(pressed(kMiddle), "yes.enter yes.press ");
  released(kMiddle);
  EXPECT_EQ(pressed({640, 510}), "banner.enter banner.press ");
  EXPECT_THROW(widgets.whereToPress("below"), std::runtime_error);
  EXPECT_EQ(widgets.whereToPress("yes"), kMiddle);
}

TEST_F(TouchTest, ASliderFollowsFingerAndCode) {
  Object& object = widget("slider", canvas, {20, 200});
  Slider& slider = object.add<Slider>(Slider::Way::kUp);
  slider.handle = widget("handle", object, {40, 20});
  std::vector<float> values;
  slider.changed.add([&](float value) { values.push_back(value); });

  slider.setValue(0.25f);
  // The same value again is no change, so the list below holds 0.25 once.
  slider.setValue(0.25f);
  // On a track of 200 units 0.25 lies at -100 + 0.25 × 200 = -50, which is 75 pixels below the
  // middle.
  EXPECT_EQ(vec2(slider.handle->localPosition()), vec2(0, -50));
  pressed({650, 360 - 75 + 6});  // on the handle, above its middle: it doesn't jump
  // The finger keeps its 6 pixels above the handle's middle, so the handle stops 75 pixels above
  // the centre, at 0.75. The release far beyond the track then gives 1.
  moved({650, 360 + 75 + 6});
  released({650, 1000});
  EXPECT_EQ(values, (std::vector<float>{0.25f, 0.75f, 1}));

  slider.setBounds(0, 4);
  slider.wholeNumbers = true;
  object.setLocalAngles({0, 0, 180});  // for the player on the other side
  values.clear();
  // 65 pixels down are 43.3 units, and on the turned slider they count upwards: (100 + 43.3) / 200
  // × 4 = 2.87, rounded to 3.
  pressed({640, 360 - 65});
  EXPECT_EQ(values, (std::vector<float>{3}));
}

TEST_F(TouchTest, ATapRightAfterAnotherIsNoDrag) {
  logTo(widget("far", canvas, {100, 100}, {200, 0}).add<Touchable>(), true);
  pressed({100, 100});
  released({100, 100});
  // The same finger comes down 840 pixels away. Measured from where it was last, that would be a
  // long drag.
  pressed({940, 360});
  EXPECT_EQ(released({940, 360}), "far.release far.click far.leave ");
}

TEST_F(TouchTest, AListScrollsUnderItsButtonsAndSpringsBack) {
  Object& list = widget("list", canvas, {200, 200});
  ScrollView& view = list.add<ScrollView>();
  Object& content = Object::createWidget("content", list);
  content.rect()->place({0.5f, 1}, {200, 500});
  view.content = content;
  Object& row = Object::createWidget("row", content);
  row.rect()->place({0.5f, 1}, {200, 50});
  logTo(row.add<Button>());

  // The list covers heights from 210 to 510 pixels and the row from 435 to 510, so this is on the
  // row.
  const vec2 start{640, 480};
  EXPECT_EQ(pressed(start), "row.enter row.press ");
  // The list takes the drag over, so the row is let go without a click. 30 pixels move the content
  // by 20 units.
  EXPECT_EQ(moved(start + vec2(0, 30)), "row.leave row.release ");
  EXPECT_EQ(content.rect()->anchoredPosition.y, 20);
  // Steps of 20 units in 0.02 s give the list a speed that has to last beyond the release.
  for (int i = 0; i < 10; ++i) moved(start + vec2(0, 30 + i * 30));
  released(start + vec2(0, 300));
  EXPECT_GT(view.velocity.y, 100);
  // A factor of 1 is the start, so 0.95 means scrolled by 0.05 × (500 - 200) = 15 units, and the
  // row is still under the finger.
  view.setFactor({0, 0.95f});
  view.velocity.y = 100;
  EXPECT_EQ(pressed(start), "row.enter ");  // it only stops the list
  EXPECT_EQ(released(start), "row.leave ");
  EXPECT_EQ(view.velocity.y, 0);
  view.velocity.y = 2000;
  // Six seconds are enough to run to the end and settle there, at 500 - 200 = 300 units.
  for (int i = 0; i < 300; ++i) engine.frame(0.02f);
  EXPECT_NEAR(content.rect()->anchoredPosition.y, 300, 0.1f);  // its end
  EXPECT_EQ(pressed(start), "");                               // the row is cut off
  EXPECT_EQ(released(start), "");
  view.toStart();
  EXPECT_EQ(content.rect()->anchoredPosition.y, 0);

  input.turnWheel(kMiddle, {0, -2});
  engine.frame(0.02f);
  // Two notches of the wheel make 80 units, and downwards leads away from the start.
  EXPECT_EQ(content.rect()->anchoredPosition.y, 80);
  view.toStart();

  // Now the content is shorter than the list. It still gives way to the finger, but has to come
  // back to its start.
  content.rect()->sizeDelta.y = 50;
  pressed(kMiddle);
  moved({640, 200});
  released({640, 200});
  EXPECT_LT(content.rect()->anchoredPosition.y, 0);
  for (int i = 0; i < 100; ++i) engine.frame(0.02f);
  EXPECT_NEAR(content.rect()->anchoredPosition.y, 0, 0.1f);
}

TEST_F(TouchTest, TypedTextGoesToTheInputThatWasTouched) {
  TextInput& name = widget("name", canvas, {100, 30}).add<TextInput>();
  name.limit = 4;
  int submitted = 0;
  name.submitted.add([&] { ++submitted; });
  const auto type = [&](const char* text) {
    input.type(text);
    engine.frame(0.02f);
    return name.value();
  };
  // No input has been touched yet, so the letter goes nowhere.
  EXPECT_EQ(type("a"), "");
  pressed(kMiddle);
  released(kMiddle);
  // The tab isn't taken over, and the backspace removes the whole é, though it is two bytes long.
  EXPECT_EQ(type("né\t\b"), "n");
  // The limit counts characters, not bytes: the n and three more make 4, and the rest is dropped.
  EXPECT_EQ(type("नमस्ते"), "nनमस");
  // The line feed submits the text and ends the typing, so neither the exclamation mark nor the
  // later x is added.
  EXPECT_EQ(type("\b\b\n!"), "nन");
  EXPECT_EQ(submitted, 1);
  EXPECT_EQ(type("x"), "nन");
}
