// The game sells its packs in `PackScroller` today.
#pragma once

#include "store/StoreParts.h"

namespace carrom {

class InAppProductItemUI : public Component {
 public:
  // Set with the layout.
  Ref<Text> descText, priceText;
  Ref<Picture> ProductPic;

  InAppProductInfo itemInfo;
  ProductDetails skuDetail;

  void onClick();  // hands it to the device's store
};

// An older screen for buying chips, to which nothing leads: the core's `InAppProducts` one below the other,
// under the banner of an offer. It builds its rows whenever it is shown, as soon as the prices are there.
class InAppProductScreen : public Component {
 public:
  static constexpr float kRowHeight = 86;

  // Set with the layout.
  Object::Builder buyChisTemplate;
  Ref<Object> buyChipsGrid, freeChipsBtn, discountOfferObj, m_Camera;
  Ref<Object> buyChipsPanel, scrollObj, menuUI, menuPanel, m_Root, rowHeightSample;
  Ref<Picture> defaultImage;
  Ref<ScrollView> scrollrect;

  std::vector<ProductDetails> inv;
  int alreadyAddedCount = 0;
  bool IfAlreadyInitialized = false;

  void InitializedStore(const Handle<Inventory>& inventory);
  Sequence UpdateStore();
  void DeleteEarlierGrid();

  bool initializeBannerImage();  // whether there is one
  void onBannerDownloadCompelte() { initializeBannerImage(); }
  void setBannerAlignment();

  static void setInAppPrdImage(const InAppProductInfo& itemInfo, Picture& productPic);
  static bool IsFileHashSame(const InAppProductInfo& itemInfo);
  static void setImage(const std::string& image, Picture& productPic) { showBytes(image, productPic); }
  static void downloadInAppPrdPic(const InAppProductInfo& product, Picture& itemPic);
  static void downloadPic(const std::string& url, Picture& image) {
    ImageCache::show(image, ImageSource::at(url));
  }

  void OnBackPressed();  // only logs
  void FreeChipsBtnClicked() {}

 protected:
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onDisable() override;

 private:
  Subscription banner_;
};

void buildInAppProductScreen(Object& panel);

}  // namespace carrom
