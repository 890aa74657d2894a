#include "app/MainApp.h"
#include "base/Log.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"

namespace carrom {

void MainApp::trackUserLocation() {}
void MainApp::checkIsGoogleServiceAvaiable() { Platform::get().phone.call("isGoogleServiceAvailable"); }

void MainApp::StartNearBYPublishing() {
  if (!AppSettings::Instance().NearbyEnable) return;
  nNearbyFriendCount = 0;
  if (!CurrentUser || CurrentUser->FriendName().empty()) return;
  const carrom::CurrentUser& me = *CurrentUser;
  Platform::get().phone.call("SetupNeaerbyClient",
                             {me.FriendJid->Str(), me.Hash, me.FriendName(), std::to_string(me.Xp()),
                              std::to_string(me.Money()), std::to_string(me.Level())});
}

void MainApp::disconnectGoogleNearByClient() {
  isNearBySubscribed = false;
  Platform::get().phone.call("disconnectGoogleApiClient");
}

void MainApp::setGoogleServiceAvailable(Text) {}
void MainApp::NearByPublishedSuccess(Text) { OnNearByPublishSuccess(); }
void MainApp::NearByPublishedFailed(Text) { OnNearByPublishFailed(); }
void MainApp::onNearByFriendFound(Text) { OnNearByFriendFound(); }
void MainApp::onNearByFriendLost(Text) {}
void MainApp::getLocalContryCode() { Platform::get().phone.call("getLocalContry"); }
void MainApp::setLocalContry(Text country) { logDetail("The phone's country: " + country); }

}  // namespace carrom
