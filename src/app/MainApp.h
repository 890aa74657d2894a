#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <optional>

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

class CarromJabber;
class CarromPlayer;
struct XmppClientSettings;
enum class XmppState;
struct LoggedOutEventArgs;

// The application core: the one object through which screens and match reach the service. It logs in when the
// shell asks for it, and again by itself after a lost connection.
class MainApp : public Component {
 public:
  static inline Ref<MainApp> m_mainApp;

  MainApp();
  ~MainApp() override;
  void OnStart();  // called once by who adds it

  Event<> OnLoggedInComplete, OnLoggedOutHit;  // the second also for each lost connection
  Event<XmppState> OnJabberStateChange;
  Event<const Jid&> OnActiveTableRetrieveSuccess;  // where the player still sits; an empty address: nowhere
  // The reason, which is a text for the player or the word "buy_chips".
  Event<const std::string&> OnActiveTableRetrieveError, OnJoinPublicTableError, OnCreateTableError,
      OnPlayAgainToFireError, OnAcceptInviteError;
  Event<const TableData&> OnCreateTableSuccess;
  Event<> OnInvitationListRetrieveSuccess, OnInvitationListRetrieveError;

  Handle<carrom::CurrentUser> CurrentUser;  // the player of this device, as the service knows them
  carrom::FriendStore FriendStore;
  std::string m_tableId;        // of the current table; empty when none
  bool bIsLocalServer = false;  // a game of two people on this device runs
  int adsAfterInterval = 0;
  bool isTourneyActive = false, tourneyEnable = false;
  std::string tourneyMsg, privacyPolicyUrl, termsAndConditionsUrl;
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
  // From the moment when the login is known here until the logout is.
  bool IsLoggedIn() const { return loggedIn_; }
  std::int64_t chips() const { return CurrentUser ? CurrentUser->Money() : 0; }

  // Invitations to private tables that wait for an answer, the oldest first.
  const Handles<GameInvitationData>& getGamesList() const { return invitations_; }
  void answerInvitation(const Handle<GameInvitationData>& invitation, bool accept);
  void SkipLevelData() {}

  // --- Login

  static inline const std::string connectionLostText = "You have lost Internet connection.";
  bool isShowNoNetwork = false;  // the player was told, and left alone since
  void DoLoginAsFacebook();      // with the account and the token that the preferences keep
  void doLoginAsGuest(const std::string& name, const std::string& avatarPath);
  void DoLogin();  // once more as the same player; nothing while a login runs
  bool isGuestLoggedIn() const;
  void deactivateGameUITimer();  // nobody is told of a lost connection any more, until the next one is lost
  // The record that the shell keeps; it stands in while the service hasn't told of the player.
  void CurrentUserData(const Handle<carrom::CurrentUser>& user) {
    if (!CurrentUser || !IsLoggedIn()) CurrentUser = user;
  }
  void ApplicationPause(bool paused);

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
  void CreateCarromTable(const TableData& data, bool isFreeStyle, std::int64_t bet,
                         const std::string& gameMode);
  void GetActiveTables();
  void RejoinTable(const Jid& tableId, bool join);
  void getTableLevels();
  void replyInviteToPrivateTable(const std::string& tableId, bool accept);
  bool GetGameInvitationsList();  // false: they were asked for since the login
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
  struct Row;
  static const std::map<CallbackMessages, Row>& rows();

  void queue(JabberEvent event);
  std::size_t waitingEvents();
  template <class... Args>
  void relay(Event<Args...>& event, CallbackMessages kind);  // queues each one that is raised

  // Login and logout.
  XmppClientSettings networkConfiguration() const;
  bool isLoggedOut() const;
  void setUser(const Handle<carrom::CurrentUser>& user);
  void takeAddress();
  void sendOwnCard();
  void HandleLoggedIn();
  void HandleLoggedOut(const LoggedOutEventArgs& out);
  void endLogin(const LoggedOutEventArgs& out);
  void loseConnection();
  void stepReconnect();
  void showMainPageUI();

  void HandleJoinTableSuccess(const std::string& tableId) { m_tableId = tableId; }
  void HandleCreateTableSuccess(const TableData& data);
  void HandleTableSeatUpdate(const std::string& tableId, const SeatInfoStruct& seat, bool destroy,
                             const std::string& killReason, const std::string& killTableReason);
  void HandlePlayerMoneyUpdate(const std::string& money, const std::string& gems, const std::string& message,
                               const std::string& level, const std::string& xp,
                               const std::string& diffNextLevel, const GameFeatureData& features,
                               const updateMoneyStruct& stats, const std::vector<CarromLevelStruct>& levels,
                               const std::string& defaultBet);
  void HandleGameStuffUpdate(const GameStuffData& data);
  void HandleNotification(const Notification& notice);
  void HandlePdmsList(const std::vector<std::string>& phrases);
  void HandleWinnerReceived(const std::string& tableId, const WinnerReceivedStruct& winner);
  void HandleStrikerShotError(const std::string& error, bool isCashTourney);
  void HandleBlockChatSuccess(const std::string& isBlocked);

  void HandleInvitationList(const Handles<GameInvitationData>& list);
  void HandleFriendInvitationReceived(const std::string& tableId, const std::string& sender,
                                      const std::string& tableType, const std::string& bootValue,
                                      bool destroy, bool isFreeStyle, const std::string& gameType);
  void HandleInviteCancelled(const AdminMsgData& message);
  void HandleRematchCancelled(const AdminMsgData& message);
  void HandleAcceptInviteError(const std::string& tableId, const std::string& error);

  Handles<GameInvitationData> invitations_;
  AppDelegate m_appDelegate;
  LocalGameServer m_localServer{*this};
  std::mutex queueMutex_;
  std::deque<JabberEvent> m_jabberMessagesQueue;

  GuestAvatarData guestAvatarData_;
  bool loggedIn_ = false;
  bool m_bIsLogginIn = false;  // a login was begun, and no logout has come since
  bool addressDue_ = false;    // the login's own address isn't the user's yet
  bool gotinvitationList_ = false;
  bool isConnectionErrorInitialized_ = false;          // the player was told once that the connection is lost
  int retryInterval_ = kFirstRetry;                    // ms
  std::optional<std::int64_t> nextLogin_, lostSince_;  // ms on the steady clock
  bool lostOnline_ = false;                            // on a screen that needs the connection
  static constexpr int kFirstRetry = 1000;

  std::unique_ptr<CarromJabber> m_jabber;  // the last, as its thread fills the queue
};

}  // namespace carrom
