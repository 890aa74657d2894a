#pragma once

#include "base/PictureBytes.h"
#include "ui/RowList.h"

namespace carrom {

struct PromotionalGame;

// The tile of a promoted game.
class PromotionItem : public Component {
 public:
  Ref<Text> itemText;
  Ref<Picture> itemTextr;
  std::string url;  // its page in a store

  void OnClick();
};

// The games that the service promotes, side by side above the multiplayer lobby. The strip is filled once,
// when the screen is first shown.
class PromotionScreen : public Component {
 public:
  static constexpr float kGap = 20;  // behind each tile

  Ref<RowList> grid;
  Ref<Object> MyParent, MyPanel;  // the view, and the strip that moves in it
  Ref<Object> BackButton;
  PromotionItem& (*itemTemplate)(Object& row) = nullptr;

  std::vector<Ref<PromotionItem>> itemList;
  Ref<Object> FirstElement, LastElement;  // of the screen's own children
  float PanelWidth = 0, WidthOfEle = 0;
  int listCount = 0;  // nothing reads it
  vec3 InitialPositionOfPanel;

  void onCloseClicked();
  void scrollingPanel();  // keeps the strip within its pages
  float GetNoOfPages() const;

  // From the cache, or as soon as it is downloaded.
  static void SetPromotionalPrdImage(const PromotionalGame& item, Picture& ProductImage);
  static bool IsFileHashSame(const PromotionalGame& itemInfo);  // the cached picture came from its address
  static void setImage(const PictureBytes& image, Picture& productPic);
  static void downloadAndSavePromoImage(const PromotionalGame& game);

 protected:
  void onCreate() override;
  void onStart() override;
};

bool hasPromotions();  // without any, the lobby is seen alone
void buildPromotions(Object& panel);

}  // namespace carrom
