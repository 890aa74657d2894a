#pragma once

#include <memory>

#include "app/Script.h"
#include "match/AppDelegate.h"
#include "records/FriendStore.h"
#include "records/ServiceRecords.h"
#include "records/TableRecords.h"

namespace carrom {

class CarromPlayer;

// The application core: the one object through which screens and match reach the service.
class MainApp : public Component {
 public:
  static inline Ref<MainApp> m_mainApp;

  MainApp() { m_mainApp = this; }

  Handle<carrom::CurrentUser> CurrentUser;  // the player of this device, as the service knows them
  carrom::FriendStore FriendStore;
  std::string m_tableId;        // of the current table; empty when none
  bool bIsLocalServer = false;  // a game of two people on this device runs
  Handle<CarromPlayer> opponentPlayer;
  Handle<GameFeatureData> gameFeatureAllowed = make<GameFeatureData>();

  AppDelegate& getAppDelegate() { return delegate_; }
  bool isCurrentUser(std::string_view jid) const;
  bool IsLoggedIn() const { return true; }

  // What a match sends. Each reply comes back through the event queue.
  void StrikerShot(const Jid& tableId, const Handle<SendShotData>& data);
  void leaveTable(const std::string& tableId);
  void sendMoveCarromPos(const Jid& toPlayer, const Jid& tableId, const Handle<StrikerMoveData>& data);
  void sendAimStriker(const Jid& toPlayer, const Jid& tableId, const Handle<StrikerAimData>& data);
  void sendRoateCarrommen(const Jid& toPlayer, const Jid& tableId, const Handle<RotateCarromenData>& data);
  void PlayAgain(const Jid& tableId);
  void CancelMatchMaking(const std::string& tableId);
  void GetActiveTables();
  void doDisconnect();  // drops the connection, so that the reconnect path runs

  void setAnalyticsForCameraView(const std::string& gameType, const std::string& state);

 private:
  AppDelegate delegate_;
};

}  // namespace carrom
