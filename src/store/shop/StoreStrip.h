#pragma once

#include "store/StoreParts.h"

namespace carrom {

// Tiles side by side, as the content of a `sidewaysView`. While they don't fill the view it is narrowed to
// them and centred; else they scroll, and stop at both ends.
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
  void onFrame() override { fitView(); }  // the window may change
  void onDisable() override;

  Object& addTile();          // hidden, at the strip's left end
  void measure(int columns);  // of the tiles that are there

 private:
  void fitView();
};

}  // namespace carrom
