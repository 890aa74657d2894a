/*
 * Turns carrom men laid out by hand into lines of text, and such lines back into men.
 * buildShapePad puts the pad on the board, gives it its builders and fields and wires the buttons,
 * all of which the click handlers rely on. The men are kept only as children of the board, so an
 * export walks those and takes the colour from the name. Both directions flip the sign of y, so an
 * exported line comes back in the same place, but for rounding.
 */
#include "campaign/legacy/carromenPositionDataExtracter.h"

#include <charconv>
#include <cmath>

#include "base/Text.h"
#include "board/BoardSize.h"
#include "engine/system/Storage.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

using Pad = carromenPositionDataExtracter;

std::string coordinate(float value) {
  // Keeps a tiny negative value from being written as -0.00. Other values get two decimals and a
  // point in any locale: 2 becomes 2.00.
  if (std::abs(value) <= 0.001f) return "0";
  char digits[64];
  return {digits, std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, 2).ptr};
}

std::string take(TextInput& field) {
  std::string text = field.value();
  field.setValue("");
  return text;
}

Object::Builder man(PieceLook look) {
  return [look](Object& object) {
    object.addRect().setSize(vec2(2 * kPieceRadius));
    piece(object, filling(), look);
    auto& finger = object.add<Touchable>();
    finger.dragged.add([&] { object.move(vec3(finger.pointerMovement(), 0)); });
  };
}

}  // namespace

void Pad::place(const Object::Builder& builder, std::string name, vec2 position) {
  Object::build(std::move(name), object(), builder).setLocalPosition(vec3(position, 2.5f));
}

void Pad::OnImportDataClick() {
  for (int i = 0; const std::string& item : split(take(*importDataRef), '|')) {
    const std::vector<std::string> fields = split(item, '^');
    // Men set before a short item stay, and the input field is already empty by then.
    if (fields.size() < 3) return;
    // White^1.23^-0.50 lands at x 1.23 and y 0.50; any colour but white makes a black man.
    place(lower(fields[0]) == "white" ? WhiteCar : BlackCar, fields[0] + std::to_string(i++),
          vec2(toDouble(fields[1]), -toDouble(fields[2])));
  }
}

void Pad::OnExportClick() {
  const std::string shapeName = take(*inputFieldRef);
  warningText->text = "Please Enter Name Of shape !";
  warningText->object().setActive(shapeName.empty());
  if (shapeName.empty()) return;
  std::vector<std::string> items;
  for (const Object* one : object().children()) {
    if (!one->activeSelf()) continue;
    std::string& item = items.emplace_back();
    for (const char* colour : {"White", "Black"})
      if (one->name.find(colour) != item.npos) item.append(colour).append("^");
    item += coordinate(one->localPosition().x) + "^" + coordinate(-one->localPosition().y);
  }
  const auto file = dataDirectory() / "ShapeName.txt";
  // The file is written anew with its old text in front, so earlier shapes remain; the first
  // export starts from nothing.
  replaceFile(file,
              readFile(file).value_or("") + "*****" + shapeName + "*****\n" + join(items, "|") + "\n\n");
}

Pad& buildShapePad(Object& screen) {
  ground(screen);
  Object& board =
      picture(screen, "Board", at(kCentre, vec2(2 * (kBoardHalf + kFrameWidth)), {-110, 0}), "board")
          .object();
  board.setLocalScale(vec3(4.6f, 4.6f, 1));
  auto& pad = board.add<Pad>();
  pad.WhiteCar = man(PieceLook::WHITE);
  pad.BlackCar = man(PieceLook::BLACK);
  Object& side = group(screen, "Tools", at(kCentre, {200, 8 * (kTouch + kGrid)}, {200, 0}));
  const auto next = [&] {
    // A row's place follows from the number of children already there, so a control must add
    // exactly one. Two inputs, five buttons and the warning make the 8 rows in the height of
    // `side`.
    return acrossTop(kTouch, static_cast<float>(side.childCount()) * (kTouch + kGrid));
  };
  pad.inputFieldRef = textInput(side, "ShapeName", next(), "Name of the shape");
  pad.importDataRef = textInput(side, "Positions", next(), "A line to import");
  for (const auto& [text, action] : {std::pair{"WHITE", &Pad::OnWhiteClick},
                                     {"BLACK", &Pad::OnBlackClick},
                                     {"IMPORT", &Pad::OnImportDataClick},
                                     {"EXPORT", &Pad::OnExportClick},
                                     {"CLEAR ALL", &Pad::OnClearAllClicked}})
    on(button(side, text, next(), text).clicked, pad, action);
  pad.warningText = label(side, "Warning", next(), "");
  return pad;
}

}  // namespace carrom
