#include "app/MainApp.h"
#include "records/AppData.h"
#include "service/CarromJabber.h"

namespace carrom {

void MainApp::GetInAppProductList() { m_jabber->getInAppProductList(AppData::PLATFORM); }
void MainApp::PurchaseStoreItem(Text productId, bool inAppDone) {
  m_jabber->PurchaseStoreItem(controlledTable(), productId, inAppDone);
}
void MainApp::GetThemeStoreItems(Text hash) { m_jabber->getThemeStoreItems(hash); }
void MainApp::SendPacketForVideo() { m_jabber->VideoSendData(); }

void MainApp::HandleDealerStoreHash(Text hash) { m_jabber->getDealerStoreItems(hash); }
void MainApp::HandleThemeStoreItemsSuccess(Text, const VirtualThemeStore&) {}
void MainApp::HandleBuyThemeSuccess(int, Text, Text, Text) {}
void MainApp::HandleBuyThemeError(Text) {}
void MainApp::HandleInAppProducts(const std::optional<InAppStruct>&, Text, Text) {}
void MainApp::HandlePaymentSuccess(Text) {}
void MainApp::HandlePaymentError(Text, Text, Text) {}

}  // namespace carrom
