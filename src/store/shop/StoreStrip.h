#pragma once

#include "store/StoreParts.h"

namespace carrom {

// Tiles side by side, as the content of a `sidewaysView`. While they don't fill the view it is narrowed to
// them and centred; else they scroll, and stop at both ends. When the window gives them another size, new ones
// come in.
class StoreStrip : public Component {
 public:
  static constexpr float kGap = 20;

  // Set with the layout.
  std::string ScrollContentName = "ScrollContent";  // of each tile
  Object::Builder ItemToDisplay;                    // gives a tile its look and its script
  std::function<vec2(vec2 room)> tileSize;

  Ref<Object> MyPanel, MyParent;  // the strip, and the view
  Ref<Object> FirstElement, LastElement;
  vec3 InitialPositionOfPanel;
  float PanelWidth = 0;

  void GetAllReferences();
  void scrollingPanel();
  float GetNoOfPages() const;
  float GetDistanceBetweenFirstAndLastEle() const;

 protected:
  void onCreate() override { GetAllReferences(); }
  void onFrame() override;
  void onDisable() override;

  Object& addTile();          // hidden, at the strip's left end
  void measure(int columns);  // of the tiles that are there

 private:
  vec2 fittingSize() const { return tileSize(MyParent->parent()->rect()->size()); }
  void fitView();
};

}  // namespace carrom
