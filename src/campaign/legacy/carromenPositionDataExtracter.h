// No screen leads here; `assets/levels/make.py` holds the levels today.
#pragma once

#include "engine/widgets/TextInput.h"
#include "ui/Script.h"

namespace carrom {

// A level designer's sketch pad, to which no screen leads. The men are its children. An export adds the name
// of their shape and their places to ShapeName.txt in the data folder; an import sets out a line of that
// file:
//   White^1.23^-0.50|Black^0^2.00
class carromenPositionDataExtracter : public Component {
 public:
  // Set with the layout.
  Object::Builder WhiteCar, BlackCar;
  Ref<TextInput> inputFieldRef, importDataRef;  // the shape's name, and the line to import
  Ref<Text> warningText;

  int WhiteCarromenCount = 0, blackCarromenCount = 0;  // added by hand

  void OnWhiteClick() { place(WhiteCar, "White" + std::to_string(++WhiteCarromenCount), {}); }
  void OnBlackClick() { place(BlackCar, "Black" + std::to_string(++blackCarromenCount), {}); }
  void OnImportDataClick();  // up to the first item that lacks a field
  void OnExportClick();
  void OnClearAllClicked() {}

 private:
  void place(const Object::Builder& man, std::string name, vec2 position);
};

// The pad with its fields and buttons; a finger moves the men.
carromenPositionDataExtracter& buildShapePad(Object& screen);

}  // namespace carrom
