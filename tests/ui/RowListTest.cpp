/*
 * Plays touches and wheel turns to a list of rows, once as a vertical list and once as a sideways
 * strip. The fixture builds engine, input, widgets and list in member order; filling replaces the
 * rows, and a touch is a whole gesture spread over many frames. Rows report their presses to one
 * shared vector, so the row in the middle is found by tapping there and reading that vector.
 */
#include "ui/RowList.h"

#include <gtest/gtest.h>

#include <ranges>

#include "engine/system/Input.h"
#include "engine/widgets/Widgets.h"

using namespace carrom;

namespace {

// A list or a strip of 300 × 300 units in the middle of the window, whose rows are buttons, 100 long.
class RowListTest : public testing::TestWithParam<bool> {
 protected:
  void fill(int count) {
    fillRows(rows, std::views::iota(0, count), [this](Object& row, int number) {
      rowGround(row);
      row.add<Button>().clicked.add([this, number] { pressed.push_back(number); });
    });
    engine.frame(0.02f);
  }
  void touch(vec2 way) {
    input.press(1, kMiddle);
    for (int step = 0; step <= 40; ++step) {  // rests at the end, so that nothing is thrown
      engine.frame(0.05f);
      input.drag(1, kMiddle + way * std::min(static_cast<float>(step) / 10, 1.f));
    }
    input.release(1, kMiddle + way);
    for (int step = 0; step < 3; ++step) engine.frame(0.02f);
  }
  // Taps without moving; -1 stands for no press as well as for several. Earlier presses are
  // forgotten.
  int rowInTheMiddle() {
    pressed.clear();
    touch({0, 0});
    return pressed.size() == 1 ? pressed[0] : -1;
  }
  bool shows(const char* name) { return rows.object().child(name)->active(); }

  static constexpr vec2 kMiddle{640, 360};
  Engine engine;
  Input& input = engine.add<Input>();
  Widgets& widgets = engine.add<Widgets>();
  const bool sideways = GetParam();
  RowList& rows =
      (sideways ? strip : rowList)(Canvas::create("canvas"), "Rows", at(kCentre, {300, 300}), 100, 0);
  std::vector<int> pressed;
};

TEST_P(RowListTest, SaysWhenItWaitsAndWhenItIsEmpty) {
  EXPECT_TRUE(shows("Waiting") && !shows("Empty"));
  fill(5);
  fill(2);
  EXPECT_EQ(rows.count(), 2);
  EXPECT_TRUE(!shows("Waiting") && !shows("Empty"));
  fill(0);
  EXPECT_TRUE(!shows("Waiting") && shows("Empty"));
}

TEST_P(RowListTest, ScrollsByDragAndWheelAndADragPressesNothing) {
  fill(20);
  EXPECT_EQ(rowInTheMiddle(), 1);
  pressed.clear();
  // Later rows come in by dragging left in the strip and towards greater y in the list.
  touch(sideways ? vec2(-160, 0) : vec2(0, 160));
  EXPECT_TRUE(pressed.empty());
  EXPECT_EQ(rowInTheMiddle(), 2);
  input.turnWheel(kMiddle, {0, -5});
  engine.frame(0.02f);
  EXPECT_EQ(rowInTheMiddle(), 4);
}

TEST_P(RowListTest, StaysWhereItWasWhenItIsFilledAgain) {
  fill(20);
  rows.reveal(10);
  EXPECT_EQ(rowInTheMiddle(), 10);
  fill(30);
  EXPECT_EQ(rowInTheMiddle(), 10);
  // Five rows are 500 long and 300 of that is visible, so the scroll ends at 200 and the middle
  // falls on 350, in row 3.
  fill(5);
  EXPECT_EQ(rowInTheMiddle(), 3);
}

INSTANTIATE_TEST_SUITE_P(DownAndSideways, RowListTest, testing::Bool());

}  // namespace
