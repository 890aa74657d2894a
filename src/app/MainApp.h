#pragma once

#include <deque>
#include <mutex>

#include "app/JabberEvent.h"
#include "app/Script.h"
#include "match/AppDelegate.h"
#include "match/LocalGameServer.h"
#include "records/FriendStore.h"
#include "records/ServiceRecords.h"
#include "records/TableRecords.h"
#include "rules/RuleSet.h"

namespace engine {
class Texture;
}

namespace carrom {

class CarromPlayer;

// The application core: the one object through which screens and match reach the service.
class MainApp : public Component {
 public:
  static inline Ref<MainApp> m_mainApp;

  MainApp() { m_mainApp = this; }
  void OnStart();  // called once by who adds it

  Event<> OnLoggedOutHit;

  Handle<carrom::CurrentUser> CurrentUser;  // the player of this device, as the service knows them
  carrom::FriendStore FriendStore;
  std::string m_tableId;        // of the current table; empty when none
  bool bIsLocalServer = false;  // a game of two people on this device runs
  int adsAfterInterval = 0;
  Handle<CarromPlayer> opponentPlayer;
  Handle<engine::Texture> myPicTex2D,
      opponentPicTex2D;  // pictures of both players; none until they are known
  Event<> OnOpponentImageDownloadedSuccess;
  void SetOppImage() {}  // looks for the picture of `opponentPlayer`, and asks for it where there is none
  Handles<PDMMessage> PdmList;  // lines of chat to choose from
  void TellServerToBlockChat(const std::string& /*isBlocked*/) {}
  Handle<GameFeatureData> gameFeatureAllowed = make<GameFeatureData>();

  AppDelegate& getAppDelegate() { return m_appDelegate; }
  // Only the bare addresses are compared.
  bool isCurrentUser(const Jid& jid) const;
  bool isCurrentUser(std::string_view jid) const { return isCurrentUser(Jid(jid)); }
  bool IsLoggedIn() const { return true; }
  std::int64_t chips() const { return CurrentUser ? CurrentUser->Money() : 0; }

  // Invitations to private tables that wait for an answer, the oldest first.
  const Handles<GameInvitationData>& getGamesList() const { return invitations_; }
  void answerInvitation(const Handle<GameInvitationData>& invitation, bool accept);
  void SkipLevelData() {}

  // --- Login

  static inline const std::string connectionLostText = "Connection lost";
  bool isShowNoNetwork = false;  // the player was told, and left alone since
  void DoLoginAsFacebook() {}
  void doLoginAsGuest(const std::string& /*name*/, const std::string& /*avatarPath*/) {}
  // The record that the shell keeps; it stands in while the service hasn't told of the player.
  void CurrentUserData(const Handle<carrom::CurrentUser>& user) {
    if (!CurrentUser || !IsLoggedIn()) CurrentUser = user;
  }
  void ApplicationPause(bool /*paused*/) {}

  // --- What has come for the main thread

  // Queues a result for the main thread; any thread may call it, and none waits. The arguments are stored
  // with the types that they have here.
  template <class... Args>
  void BeginInvoke(CallbackMessages kind, Args... args) {
    queue({kind, {std::any(std::move(args))...}});
  }
  // Handles the next result, if there is one. One that fails is reported and lost.
  void PumpEvents();

  // --- A game of two people on this device

  void StartLocalGame(const std::string& player1Name, const std::string& player2Name,
                      MultiPlayerScreenState gameMode);

  // --- What a match asks of the service, or of the rules server on this device. Replies come back through
  // the queue.

  void joinTable(std::int64_t bet, const std::string& gameType, const std::string& tableId, bool isNewGame);
  void StrikerShot(const Jid& tableId, const SendShotData& data);
  void leaveTable(const std::string& tableId);
  void sendMoveCarromPos(const Jid& toPlayer, const Jid& tableId, const StrikerMoveData& data);
  void sendAimStriker(const Jid& toPlayer, const Jid& tableId, const StrikerAimData& data);
  void sendRoateCarrommen(const Jid& toPlayer, const Jid& tableId, const RotateCarromenData& data);
  void PlayAgain(const Jid& tableId);
  void BuyOkClickedRematchScreen(const Jid& tableId);
  void CancelMatchMaking(const std::string& tableId);
  void GetActiveTables();
  void replyInviteToPrivateTable(const std::string& tableId, bool accept);
  void selectMySeatIndex(const std::string& tableId, const std::string& index);
  void playerStandupFromTable(const std::string& tableId, bool now, int set);
  void PlayerInfo(const Jid& tableId, const std::string& player);
  void setGameChatAction(const std::string& tableId, const std::string& playerId, const std::string& action);
  void changeDealer(const std::string& tableId, const std::string& dealerCost, int index);
  void tipDealer(const std::string& tableId, const std::string& tipAmount);
  void SetLedgerData(const std::string& data, bool singlePlayer);

  void DoLogout(bool logout);  // false drops the connection only, so that the reconnect path runs
  void doDisconnect() { DoLogout(false); }

  void setAnalyticsForCameraView(const std::string& gameType, const std::string& state);

 protected:
  void onFrame() override { PumpEvents(); }

 private:
  void queue(JabberEvent event);
  void dispatch(const JabberEvent& event);
  template <class... Args>
  void relay(Event<Args...>& event, CallbackMessages kind);  // queues each one that is raised

  void HandleLoggedOut();
  void HandleTableSeatUpdate(const std::string& tableId, const SeatInfoStruct& seat, bool destroy,
                             const std::string& killReason, const std::string& killTableReason);
  void HandlePlayerMoneyUpdate(const std::string& money, const std::string& gems, const std::string& message,
                               const std::string& level, const std::string& xp,
                               const std::string& diffNextLevel, const GameFeatureData& features,
                               const updateMoneyStruct& stats, const std::vector<CarromLevelStruct>& levels,
                               const std::string& defaultBet);
  void HandleWinnerReceived(const std::string& tableId, const WinnerReceivedStruct& winner);
  void HandleStrikerShotError(const std::string& error, bool isCashTourney);
  void HandleBlockChatSuccess(const std::string& isBlocked);

  Handles<GameInvitationData> invitations_;
  AppDelegate m_appDelegate;
  LocalGameServer m_localServer{*this};
  std::mutex queueMutex_;
  std::deque<JabberEvent> m_jabberMessagesQueue;
};

}  // namespace carrom
