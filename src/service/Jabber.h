#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <string>
#include <tuple>
#include <type_traits>
#include <vector>

#include "base/Event.h"
#include "service/JabberMessageType.h"
#include "service/JabberRecords.h"
#include "xmpp/XmppClientSettings.h"
#include "xmpp/threads/TalkThread.h"

namespace carrom {

class DebugLog;
struct Dispatch;
struct Status;
class XmppClient;
class XmppPump;

// The connection to the game service: logs in and out, keeps the connection alive, and tells when it is lost.
// There is one for the whole run. Each login has a thread of its own, on which all events are raised; who
// listens hands the result to the main thread. Everything else is called on the main thread.
//
//   jabber.GetSettings().User = ...;
//   jabber.DoLogin();                    // then LoggedIn, or LoggedOut
//   jabber.GetActiveTable();             // dropped without a word while there is no login
//
// A login ends with exactly one `LoggedOut`. If `IsLogoutFinal` says no then, another login should follow. A
// request that gets no answer ends the login, as a lost connection does.
class Jabber : private MessageHandler {
 public:
  Event<> LoggedIn;
  Event<const LoggedOutEventArgs&> LoggedOut;
  Event<> StateChange;  // see `GetJabberState`
  Event<const MessageEventArgs&> MessageRecieved;
  // Friends, and whether these are the last of the list.
  Event<const std::vector<FriendInfo>&, bool> FriendsList;
  Event<const FriendVCardEventArgs&> VCardUpdated, VCardError;
  Event<const VCardInfoStrt&> VCardSet;
  Event<const std::string&> SendFacebookPost;
  Event<const Jid&> OnActiveTableRetrieved;  // an empty address: the player sits nowhere
  Event<const std::string&> OnActiveTableRetrieveError;
  Event<const Jid&, bool> OnRejoinTableSuccess;
  Event<const Jid&, bool, const std::string&> OnRejoinTableError;
  Event<const std::string&> OnPaymentReceiptSuccess;  // the product
  // The product, the text and the code of the error.
  Event<const std::string&, const std::string&, const std::string&> OnPaymentReceiptError;
  Event<const Handles<PromotionalGame>&> OnPromotionalGamesSuccess;
  Event<const std::string&> OnPromotionalGamesError;
  Event<const std::vector<std::string>&> OnGetPdmsListSuccess;
  Event<const std::string&> OnGetPdmsListError;

  explicit Jabber(XmppClientSettings settings);
  ~Jabber() override;

  // --- Logging in and out

  void DoLogin();  // ends what is left of the login before
  // True: the player has chosen so, and no other login follows. False: as if the connection were lost. Any
  // thread may call it.
  void DoLogout(bool actualLogout);
  void ClearJabber(bool reconnect);  // ends the thread of the login; to be called after each `LoggedOut`
  bool IsLogoutFinal() const { return dologout_; }
  void SetDoLogout(bool logout) { dologout_ = logout; }
  int LoginNumber() const { return login_; }  // counts up with each login

  // Returns when the thread of the login has done all that is due by now. For who moves the clock by hand.
  void waitUntilIdle();

  // Name, password and host may be changed between two logins.
  XmppClientSettings& GetSettings() { return iSettings_; }
  // From the next login on.
  void SetServer(std::shared_ptr<TalkSocketAddress> server) { iSettings_.Server = std::move(server); }

  // --- The state; any thread may ask

  XmppState GetJabberState() const { return jabberState_; }
  std::string GetJabberStateString() const;  // for people to read
  Jid GetMyJid() const;                      // the full address of the last login that succeeded
  std::string GetMyUserName() const { return iSettings_.User; }
  virtual Jid getGameServer() const { return Jid(iSettings_.Host); }

  // --- Requests

  void GetActiveTable() { post(JabberMessageType::MSG_GET_ACTIVE_TABLE); }
  void RejoinActiveTable(const Jid& tableId, bool join, const std::string& platform) {
    post(JabberMessageType::MSG_REJOIN_TABLE, tableId, join, platform);
  }
  void GetPromotionalGames(const std::string& platform) {
    post(JabberMessageType::MSG_GET_PROMOTIONAL_GAMES, platform);
  }
  void GetPdmsList() { post(JabberMessageType::MSG_GET_PDMS); }
  void SendPaymentReceiptToServer(const std::string& deviceId, const std::string& platform,
                                  const std::string& productId, const std::string& receipt,
                                  const std::string& version, const std::string& signature) {
    post(JabberMessageType::MSG_PAYMENT_RECEIPT, Jid(), deviceId, platform, productId, receipt, version,
         signature);
  }
  void SetPushToken(const std::string& token, const std::string& platform) {
    post(JabberMessageType::MSG_SETDEVICETOKEN, token, platform);
  }
  void SetVCard(const VCardInfoStrt& vCard) { post(JabberMessageType::MSG_SET_VCARD, vCard); }
  void GetVCard(const std::string& fbid, const std::string& filepath, const std::string& hash,
                const std::string& domain) {
    post(JabberMessageType::MSG_GET_VCARD, fbid, filepath, hash, domain);
  }
  void SendMessage(const Jid& jid, const std::string& text, const std::string& tableid) {
    post(JabberMessageType::MSG_SEND_MESSAGE, jid, text, tableid);
  }
  void StartSinglePing() { post(JabberMessageType::MSG_STARTPING); }
  Status GetJabberStatus() const;  // the own presence; any thread may ask

  // --- Not reached by any flow

  Event<> RosterError, EndBuddyList;
  Event<RosterOutType> RosterAddError;
  Event<const RosterUpdateEventArgs&> RosterUpdate;
  Event<const Status&> StatusUpdate;
  Event<const NormalMessageEventArgs&> NormalMessageRecieved;
  Event<const std::string&> GatewatError;

  // For the events of roster and presence tasks, on the thread of the login.
  void OnRosterError() { RosterError(); }
  void OnRosterAddError(RosterOutType type) { RosterAddError(type); }
  void OnRosterUpdate(const RosterUpdateEventArgs& contact) { RosterUpdate(contact); }
  void OnStatusUpdate(const Status& status) { StatusUpdate(status); }
  void OnNormalMessageReceived(const NormalMessageEventArgs& message) { NormalMessageRecieved(message); }
  void OnGatewayError(const std::string& text) { GatewatError(text); }
  void OnEndBuddyList();                                      // also sends the own presence again
  void DoSubscription(const SubscriptionEventArgs& contact);  // asks for its presence, or stops that
  void est_Error() { onTimeout(); }

  // The thread of the login ignores these four.
  void SendContacts(const std::vector<BasicContactInfo>& added, const std::vector<BasicContactInfo>& removed,
                    bool fresh) {
    post(JabberMessageType::MSG_SENDCONTACTS,
         GenericStrt{.m_bool = fresh, .m_vec1 = added, .m_vec2 = removed});
  }
  void GetPlayerStats(const std::string& gameName, const std::string& playerId) {
    post(JabberMessageType::MSG_GET_PLAYER_STATS, MessageSend{.str = gameName, .nick = playerId});
  }
  void TrySynchronization(const Jid& jid, bool sync) {
    post(JabberMessageType::MSG_TRY_SYNCHRONIZATION, MessageSyncronize{jid, sync});
  }
  void GetMessagingResource(const std::string& text, bool video) {
    post(JabberMessageType::MSG_GETMESSAGINGRESOURCE, GenericStrt{.m_str1 = text, .m_bool = video});
  }

  // These have no effect.
  void GetRegisterErrorStrings(const std::string& /*code*/, const std::string& /*type*/,
                               const std::string& /*name*/, const std::string& /*text*/) {}
  void OnDeviceTokenSuccess() {}
  void OnDeviceTokenError() {}
  void OnDeviceIDError() {}
  void OnDeviceIDSuccess() {}

 protected:
  // Has `handle` called with copies of the arguments on the thread of the login, if there is one.
  template <class... Args>
  void post(JabberMessageType id, const Args&... args) {
    if constexpr (sizeof...(Args) == 0)
      postData(id, {});
    else
      postData(id, std::make_unique<TypedMessageData<std::tuple<Args...>>>(std::tuple<Args...>(args...)));
  }

  // --- On the thread of the login

  virtual void handle(JabberMessageType id, Message& message);
  virtual void InitListeners();  // once the connection is open
  XmppClient& client();
  Dispatch dispatch();
  void onTimeout();  // something got no answer: the connection counts as lost

 private:
  void postData(JabberMessageType id, std::unique_ptr<MessageData> data);
  std::shared_ptr<TalkThread> thread() const;
  void OnMessage(Message& message) override;

  void InitJabber();
  void chooseServer();
  void logIn();
  void OnStateChange(XmppState state);
  void onClosed(XmppState before);
  void InitPresence();
  template <class Ping>
  void startPing();
  void OnPingmeBackFailed() { onTimeout(); }
  void sendPresence();
  void setState(XmppState state, std::string text);
  std::string strerror(XmppError error);

  XmppClientSettings iSettings_;
  std::atomic<bool> dologout_ = false;
  std::atomic<int> login_ = 0;
  std::atomic<XmppState> jabberState_ = XmppState::STATE_NONE;

  mutable std::mutex mutex_;  // guards the next three
  std::shared_ptr<TalkThread> iMainThread_;
  std::string jabberStateString_ = "Offline";
  Jid myJid_;

  // Of the current login's thread; the main thread touches them between two logins only.
  XmppClientSettings current_;
  bool onCachedAddress_ = false;  // the last login took its address from the cache
  std::unique_ptr<DebugLog> traffic_;
  std::unique_ptr<XmppPump> iPump_;
  Subscription states_;
};

}  // namespace carrom
