/*
 * Keeps the shop's product list and follows a purchase from receipt to credit. The list arrives
 * from the service, its pictures are loaded, and the billing object is created or told of the new
 * list. Receipts go to the service, whose answer decides whether billing consumes the product or
 * marks its receipt refused. The video reward is also reported here, and kept for later when its
 * outcome is unknown.
 */
#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "app/UnsentReports.h"
#include "engine/system/Storage.h"
#include "integrations/InAppBilling.h"
#include "platform/Inventory.h"
#include "records/AppData.h"
#include "records/DeviceHelper.h"
#include "records/TourneyErrors.h"
#include "service/CarromJabber.h"
#include "ui/ImageCache.h"

namespace carrom {

void MainApp::GetInAppProductList() { m_jabber->getInAppProductList(AppData::PLATFORM); }

void MainApp::HandleInAppProducts(const std::optional<InAppStruct>& products, Text offers, Text banner) {
  // Stored first, since the download of the pictures reads InAppMainAbj and not the argument.
  InAppMainAbj = products;
  offerWall = offers;
  if (products) DownloadInAppProductImages();
  InitializeInAppPlugin();
  if (!banner.empty()) downloadBannerOffer(banner);
}

void MainApp::DownloadInAppProductImages() {
  for (const auto* list : {&InAppMainAbj->BuyChipsList, &InAppMainAbj->BuyDiamondsList})
    for (const auto& product : *list)
      if (!product->IfGiftStorePurchase) downloadInAppPrdPic(*product);
}

void MainApp::downloadInAppPrdPic(const InAppProductInfo& product) {
  ImageCache::load(ImageSource::named(product.productName_, product.productImgUrl_, false));
}

void MainApp::InitializeInAppPlugin() {
  // Billing is created once and outlives scene changes; later lists only notify the one that
  // exists.
  if (inAppHandlerObj) return inAppHandlerObj->get<InAppBilling>()->onProductList();
  inAppHandlerObj = Object::create("InAppHandler");
  inAppHandlerObj->surviveSceneLoads();
  inAppHandlerObj->add<InAppBilling>();
}

void MainApp::downloadBannerOffer(Text url) {
  const ImageSource banner{url, dataDirectory() / "banner.png"};
  // The text file names the address that banner.png was loaded from. Only if it equals this one,
  // and the picture is there, is the download skipped.
  if (readFile(dataDirectory() / "banner.txt") == url && ImageCache::kept(banner).inFile) {
    bannerUrl = url;
    return;
  }
  ImageCache::load(banner, *this, [this, url](const CachedImage& image) {
    // A failed download leaves bannerUrl as it was, but the listeners are told of the end either
    // way.
    if (image.inFile) bannerUrl = url;
    OnBannerDownloadComplete();
  });
}

std::string MainApp::GetPriceStringForProduct(Text productId) const {
  // An empty text means that there is no inventory yet or that the product isn't in it; callers
  // can't tell which.
  if (!InAppInventory) return "";
  const auto found = InAppInventory->products.find(productId);
  return found == InAppInventory->products.end() ? "" : found->second.price;
}

void MainApp::SendPaymentReceiptToServer(Text productId, Text receipt, Text signature) {
  m_jabber->SendPaymentReceiptToServer(DeviceHelper::GetDeviceId(), AppData::PLATFORM, productId,
                                       toBase64(receipt), "v3", signature);
}

void MainApp::HandlePaymentSuccess(Text productId) {
  if (inAppHandlerObj) inAppHandlerObj->get<InAppBilling>()->consumeProduct(productId);
}

void MainApp::HandlePaymentError(Text productId, Text error, Text code) {
  constexpr std::string_view kCreditedBefore = "409";
  // Code 409 takes the success path, so the product is consumed although the service answered with
  // an error.
  if (code == kCreditedBefore) {  // the news of it may have been lost with the answer
    showGain("Message", "Your last purchase was successful, and has been credited.");
    return HandlePaymentSuccess(productId);
  }
  if (!error.empty()) showDefaultDialog("Message", readable(error));
  // Runs even when the error text is empty and no dialog was shown, so billing still learns of the
  // refusal.
  if (inAppHandlerObj) inAppHandlerObj->get<InAppBilling>()->receiptRefused(productId);
}

void MainApp::SendPacketForVideo() {
  // A video report still waiting to be sent holds back another one.
  if (!unsentReports().holdsVideo()) m_jabber->VideoSendData();
}
void MainApp::HandleVideoDataError(Text error) {
  // Undecided means that the reward may yet be given: the report is kept, and the player is told
  // to expect it after a login.
  const bool kept = isUndecided(error);
  if (kept) unsentReports().keepVideo();
  m_appDelegate.HandleVideoDataError(
      kept ? "Your reward can't be saved now.\nYou get it after the next login." : readable(error));
}
void MainApp::HandCurrentUserDataError(Text error) {
  m_appDelegate.HandCurrentUserDataError(readable(error));
}

}  // namespace carrom
