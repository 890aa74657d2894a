#pragma once

#include "ui/Theme.h"

namespace carrom {

// A screen whose rows stand in slots of a scrolling list. The first child of `Panel` is no row, and stays.
class SlotList : public Component {
 public:
  // Set with the layout.
  Object::Builder Button;  // of a row, which has to give itself a height
  Ref<ScrollView> scrollrect;
  Ref<Object> Panel;

  std::vector<vec3> LocalPosList;  // the slots, as the rows were added

  void useList(ScrollView& view);
  std::vector<Object*> rows() const;

 protected:
  // As wide as the list, with its pivot at that height. It is filled before its components are created.
  Object& addRow(float y, const Object::Builder& fill);
  void destroyRows();
  void toTop();
  void setHeight(float height) { Panel->rect()->sizeDelta.y = height; }

  vec2 InitialPanelPos{0, 0};
};

// Lets a row span its list. Its upper edge is `above` its pivot.
void shapeRow(Object& row, float height, float above);

}  // namespace carrom
