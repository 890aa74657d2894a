#pragma once

#include "ui/Script.h"

namespace carrom {

// The children of the row template, in their order; all are hidden at first.
enum class RowPart {
  kCounter,        // "Box", "Value", "Caption/Text", and "ShotsMark" and "PointsMark", which are hidden
  kTimerGround,    // behind either timer
  kSingleGround,   // behind a row that stands alone
  kLevelTimer,     // "Seconds", and "Time", a ring
  kMatchTimer,     // "Face/Picture", "Time", "Turn", "Seconds" and "Colour"
  kLevel,          // "Field/Text"
  kFreeStyle,      // "Chips", "Target", "Progress", "Goal" and "Rival"
  kBlackAndWhite,  // "Field" with ten slots that have a "Piece" each, "Chips" and "Rival"
  kLabel,          // "Text"
  kChatMessage,    // "Text" and "Sender"
  kBonusText,      // "Text"
};

// Builds the template as a hidden child of an object.
Object& buildRowTemplate(Object& parent);

// A column of rows beside the board, on a card that reaches around them. Each row is a copy of the one
// template, of which it shows a part or two:
//   panel.add(RowPart::kLabel).child("Text")->get<Text>()->text = "Ann";
//   panel.stack();
// The rows follow the panel's width; they hang from the middle of its rectangle.
class RowPanel : public Component {
 public:
  static constexpr float kRowHeight = 70;    // of the template
  static constexpr float kRivalHeight = 38;  // of its part "Rival"

  Ref<Object> card;  // set with the layout

  Object& add(RowPart part);                       // a new row; gives its part, which is shown
  static Object& show(Object& row, RowPart part);  // a further part, until the row is stacked

  // Puts the rows below one another by what each shows, and drops the parts that they don't show. Labels keep
  // a pitch of their own, which begins this far down.
  void stack(float labelsBelow = 20);
  void fitCard();  // around the rows, after one of them has got another size
  const std::vector<Ref<Object>>& rows() const { return rows_; }

  // A copy that lies over the rows with a text in one part, which it gives; it doesn't reach beyond the
  // panel's right edge. It begins to fade after two seconds and is gone after four, or when the panel is
  // hidden.
  Object& addNote(RowPart part, const std::string& text, vec2 position);

  static Sequence fadeAway(Ref<Object> row);  // of a note

  void setHeight(float height);  // the panel then stands half as high above the middle of its parent
  void clear();                  // of rows and notes

 private:
  Object& copy(RowPart part);

  std::vector<Ref<Object>> rows_;
};

// Builds an empty, hidden panel whose pivot lies on its left edge.
RowPanel& buildRowPanel(Object& parent, std::string name, vec2 size);

}  // namespace carrom
