/*
 * Runs the connection on a thread of its own and reports it through events. DoLogin() starts a
 * fresh thread and posts to it; OnMessage() builds the pump there, keeps it polled and, while it
 * exists, lets handle() start the task that belongs to a message. State changes arrive in
 * OnStateChange(), which arms and cancels the time limits, and onClosed() decides whether another
 * login may follow. The mutex guards the thread pointer, the address and the state's text. The
 * pump belongs to the service thread, so ClearJabber() has it destroyed there before the thread
 * stops.
 */
#include "service/Jabber.h"

#include <map>

#include "base/Log.h"
#include "engine/system/Storage.h"
#include "service/ConnectionTasks.h"
#include "service/DebugLog.h"
#include "service/Dispatch.h"
#include "service/Presence.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppPump.h"

namespace carrom {

using enum JabberMessageType;
using enum XmppState;
using enum XmppError;

namespace {

constexpr std::uint32_t kTaskPoll = 5000, kEnginePoll = 1000;               // ms
constexpr std::uint32_t kLongestConnecting = 15000, kLongestLogin = 30000;  // ms
constexpr std::string_view kReplaced = "Replaced by new connection";

void later(std::uint32_t milliseconds, MessageHandler& handler, JabberMessageType id) {
  TalkThread::Current()->PostDelayed(milliseconds, handler, static_cast<int>(id));
}
void forget(const MessageHandler& handler, std::initializer_list<JabberMessageType> ids) {
  for (const auto id : ids) TalkThread::Current()->Clear(&handler, static_cast<int>(id));
}

}  // namespace

Jabber::Jabber(XmppClientSettings settings) : iSettings_(std::move(settings)) {}
Jabber::~Jabber() { ClearJabber(false); }

// --- Logging in and out

void Jabber::DoLogin() {
  // The earlier thread has to be gone first, as it works on the same members, most of them without
  // a lock.
  ClearJabber(false);
  dologout_ = false;
  ++login_;
  // A working copy: chooseServer() may put a cached address in place of the server's name, while
  // iSettings_ keeps the name for the next login.
  current_ = iSettings_;
  const auto thread = std::make_shared<TalkThread>("service");
  thread->Start();
  {
    const std::lock_guard lock(mutex_);
    iMainThread_ = thread;
  }
  post(MSG_POLL);
  post(MSG_LOGIN);
}

void Jabber::DoLogout(bool actualLogout) {
  // Keeps onClosed() from leaving room for another login. A logout with false, as after a timeout,
  // doesn't rule one out.
  if (actualLogout) dologout_ = true;
  // Without a thread there is no connection whose closing could be reported, so LoggedOut is
  // raised directly, and only for an actual logout.
  if (thread())
    post(MSG_LOGOUT);
  else if (actualLogout)
    LoggedOut({.login = login_});
}

void Jabber::ClearJabber(bool reconnect) {
  std::shared_ptr<TalkThread> ended;
  {
    // Taking the pointer out under the lock means that only one caller ends the thread and that
    // later posts find none. The lock is released before Send(), which waits for the service
    // thread: a handler there may need the mutex itself, as in setState(), and both would wait
    // forever.
    const std::lock_guard lock(mutex_);
    ended.swap(iMainThread_);
  }
  if (ended) {
    // Waiting messages are dropped first, so that they don't run ahead of MSG_CLEAR.
    ended->Clear(this);
    ended->Send(*this, static_cast<int>(MSG_CLEAR));
    ended->Stop();
  }
  jabberState_ = STATE_NONE;
  if (reconnect) DoLogin();
}

void Jabber::waitUntilIdle() {
  if (const auto running = thread()) running->waitUntilIdle();
}

std::shared_ptr<TalkThread> Jabber::thread() const {
  const std::lock_guard lock(mutex_);
  return iMainThread_;
}

void Jabber::postData(JabberMessageType id, std::unique_ptr<MessageData> data) {
  // The shared pointer keeps the thread alive during the call. Without a thread the message is
  // dropped silently.
  if (const auto running = thread()) running->Post(*this, static_cast<int>(id), std::move(data));
}

// --- The state

std::string Jabber::GetJabberStateString() const {
  const std::lock_guard lock(mutex_);
  return jabberStateString_;
}

Jid Jabber::GetMyJid() const {
  const std::lock_guard lock(mutex_);
  return myJid_;
}

void Jabber::setState(XmppState state, std::string text) {
  {
    const std::lock_guard lock(mutex_);
    jabberStateString_ = std::move(text);
    // Taken only on opening and kept after the connection is lost, which GetJabberStatus() relies
    // on.
    if (state == STATE_OPEN) myJid_ = client().jid();
  }
  jabberState_ = state;
}

// --- On the thread of the login

XmppClient& Jabber::client() { return iPump_->client(); }

void Jabber::onTimeout() {
  if (jabberState_ != STATE_CLOSED) DoLogout(false);
}

// Of the known addresses of the service, logins keep to one until it fails. With none left the name is looked
// up again.
void Jabber::chooseServer() {
  const auto named = current_.Server;
  if (!named || !named->IsUnresolved()) return;
  const auto cached = TalkSocketAddress::next(onCachedAddress_ ? "" : named->hostname());
  onCachedAddress_ = cached.has_value();
  if (cached) current_.Server = TalkSocketAddress::CreateTalkSocketAddress(cached->ip, named->port());
}

void Jabber::InitJabber() {
  iPump_ = std::make_unique<XmppPump>();
  traffic_ = std::make_unique<DebugLog>(engine::dataDirectory());
  states_ = client().StateChange.listen([this](XmppState state) { OnStateChange(state); });
  client().LogInput.add([this](const LogEventArgs& block) { traffic_->Input(block.bytes); });
  client().LogOutput.add([this](const LogEventArgs& block) { traffic_->Output(block.bytes); });
}

void Jabber::logIn() {
  chooseServer();
  InitJabber();
  try {
    iPump_->DoLogin(current_, std::make_unique<XmppSocket>());
  } catch (const std::exception& failure) {
    log(std::string("The login can't start: ") + failure.what());
    // A login that can't start takes the same path as a lost connection, so LoggedOut is raised
    // and another attempt can follow.
    OnStateChange(STATE_CLOSED);
  }
}

void Jabber::OnStateChange(XmppState state) {
  const XmppState before = jabberState_;
  // Repeats are ignored, so one closing raises LoggedOut once.
  if (state == before) return;
  switch (state) {
    case STATE_NONE:
      break;
    case STATE_START:
      setState(state, "Connecting...");
      // Connecting gets 15 seconds until STATE_OPENING, then the login gets 30 until STATE_OPEN. A
      // timer that runs out disconnects through onTimeout(), without ruling out another login.
      later(kLongestConnecting, *this, MSG_CONNECTING_TIMER);
      StateChange();
      break;
    case STATE_OPENING:
      forget(*this, {MSG_CONNECTING_TIMER});
      setState(state, "Logging In...");
      later(kLongestLogin, *this, MSG_LOGGINGIN_TIMER);
      later(kEnginePoll, *this, MSG_POLL_ENGINE_TIMER);
      StateChange();
      break;
    case STATE_OPEN:
      // A login timer left running would disconnect the open session.
      forget(*this, {MSG_CONNECTING_TIMER, MSG_LOGGINGIN_TIMER, MSG_POLL_ENGINE_TIMER});
      setState(state, "Logged In...");
      StateChange();
      LoggedIn();
      // Listeners start before the presence goes out, since an XMPP server may deliver messages as
      // soon as the player is announced.
      InitListeners();
      InitPresence();
      break;
    case STATE_CLOSED:
      forget(*this, {MSG_CONNECTING_TIMER, MSG_LOGGINGIN_TIMER, MSG_POLL_ENGINE_TIMER});
      onClosed(before);
      break;
  }
}

// Decides whether another login should follow.
void Jabber::onClosed(XmppState before) {
  LoggedOutEventArgs told{.login = login_};
  told.error = client().GetError(told.subcode);
  const bool refused = told.error == ERROR_UNAUTHORIZED || told.error == ERROR_TLS;
  const bool streamFailed = told.error == ERROR_STREAM || told.error == ERROR_VERSION;
  // For a stream error strerror() prefers the server's own text, and that text is what tells a
  // replaced connection from other stream errors.
  const bool replaced = told.error == ERROR_STREAM && strerror(told.error) == kReplaced;
  if (replaced && !dologout_) told.subcode = LoggedOutEventArgs::REPLACED;
  // Another login is ruled out after a replacement, a refusal, a TLS failure, or a stream failure
  // before the session opened. ERROR_STREAM during STATE_OPENING is final, for instance, but in
  // STATE_OPEN it allows another login unless the connection was replaced; ERROR_SOCKET allows one
  // in both.
  if (replaced || refused || (streamFailed && before != STATE_OPEN)) dologout_ = true;
  if (!dologout_ && current_.Server) {
    // The failed address leaves the cache so that the next login doesn't pick it again; the flag
    // is set when the cache is then empty.
    TalkSocketAddress::RemoveCachedHost("", current_.Server->ip());
    told.checkMaintainance = TalkSocketAddress::DnsCacheSize() == 0;
  }
  // The text depends on dologout_, so this must follow the decision above. LoggedOut comes last,
  // when the state already reads closed.
  setState(STATE_CLOSED, dologout_ ? "Logged Out..." : "Logged Out...(will retry)");
  StateChange();
  LoggedOut(told);
}

std::string Jabber::strerror(XmppError error) {
  static const std::map<XmppError, const char*> texts = {
      {ERROR_NONE, ""},
      {ERROR_XML, "Malformed XML or encoding error"},
      {ERROR_STREAM, "XMPP stream error"},
      {ERROR_VERSION, "XMPP version error"},
      {ERROR_UNAUTHORIZED, "User is not authorized (Check your username and password)"},
      {ERROR_TLS, "TLS could not be negotiated"},
      {ERROR_AUTH, "Authentication could not be negotiated"},
      {ERROR_BIND, "Resource or session binding could not be negotiated"},
      {ERROR_CONNECTION_CLOSED, "Connection closed by output handler."},
      {ERROR_DOCUMENT_CLOSED, "Closed by </stream:stream>"},
      {ERROR_SOCKET, "Socket error"},
      {ERROR_REGISTERATION_CONFLICT, "This username is already in use please try another username"},
  };
  const auto* stream = error == ERROR_STREAM ? client().GetStreamError() : nullptr;
  if (const auto* text = stream ? stream->FirstNamed(XmppConstants::QN_XSTREAM_TEXT) : nullptr)
    return text->BodyText();
  const auto found = texts.find(error);
  return found == texts.end() ? "Unknown error" : found->second;
}

Status Jabber::GetJabberStatus() const {
  Status status;
  status.jid = GetMyJid();
  // After a loss the last address is still known, so the status is filled in with Available false.
  // The bare default is returned only while no login has opened yet.
  if (status.jid.IsEmpty() && jabberState_ != STATE_OPEN) return status;
  status.Available = jabberState_ == STATE_OPEN;
  status.show = Status::SHOW_ONLINE;
  status.know_capabilities = status.phone_capability = status.video_capability = true;
  status.is_google_client = true;
  status.Version = "1.0.0.01";
  return status;
}

void Jabber::sendPresence() {
  auto& presence = client().Create<PresenceOutTask>();
  presence.Send(GetJabberStatus());
  presence.Start();
}

void Jabber::OnEndBuddyList() {
  EndBuddyList();
  sendPresence();
}

void Jabber::DoSubscription(const SubscriptionEventArgs& contact) {
  auto& presence = client().Create<PresenceOutTask>();
  // A subscription concerns the account, not one device: "user@host/phone" becomes "user@host".
  presence.SendSubscribe(contact.jid.BareJid(), contact.iAdd);
  presence.Start();
}

template <class Ping>
void Jabber::startPing() {
  auto& ping = client().Create<Ping>();
  ping.Error.add([this] { OnPingmeBackFailed(); });
  startIfBuilt(ping, ping.Send());
}

void Jabber::InitPresence() {
  sendPresence();
  startPing<PeriodicPingOutTask>();
}

void Jabber::InitListeners() {
  // Repeated after each login, because the listeners belong to a client that goes with its pump.
  listen<FriendsInfoTask>(*this, client(), relay(&FriendsInfoTask::FriendsList, &Jabber::FriendsList));
  listen<MessagePushTask>(*this, client(), relay(&MessagePushTask::Message, &Jabber::MessageRecieved));
  listen<FacebookPostListenerTask>(
      *this, client(), relay(&FacebookPostListenerTask::OnFbPostRequest, &Jabber::SendFacebookPost));
}

// --- Messages

Dispatch Jabber::dispatch() {
  return {client(), getGameServer(), Jid(current_.Host), [this] { onTimeout(); }};
}

void Jabber::OnMessage(Message& message) {
  switch (const auto id = static_cast<JabberMessageType>(message.messageID)) {
    case MSG_LOGIN:
      // A further MSG_LOGIN is ignored while a pump exists.
      if (!iPump_) logIn();
      break;
    case MSG_CLEAR:
      // Ended first, so that tearing down the pump can't come back as a state change and raise
      // LoggedOut.
      states_.end();
      iPump_.reset();
      break;
    case MSG_POLL:
      if (iPump_) iPump_->PollTasks();
      later(kTaskPoll, *this, id);
      break;
    default:
      // Requests that arrive without a pump are dropped, and no event says so.
      if (iPump_) handle(id, message);
  }
}

void Jabber::handle(JabberMessageType id, Message& message) {
  // Built once and shared by every Jabber, so the rows get the object as an argument and capture
  // none. The data posted must be a tuple of the builder's parameter types in their order.
  // request<0> fills the first parameter with the service address itself, so MSG_SET_VCARD carries
  // just a VCardInfoStrt. patient() keeps a missing answer from reaching onTimeout(); in a request
  // row without it, one unanswered request disconnects.
  static const std::map<JabberMessageType, Launch<Jabber>> rows = {
      {MSG_LOGOUT, [](Jabber& me, auto&, auto&) { me.iPump_->DoDisconnect(); }},
      {MSG_POLL_ENGINE_TIMER,
       [](Jabber& me, auto& to, auto&) {
         to.client.poll();
         later(kEnginePoll, me, MSG_POLL_ENGINE_TIMER);
       }},
      {MSG_CONNECTING_TIMER, [](Jabber& me, auto&, auto&) { me.onTimeout(); }},
      {MSG_LOGGINGIN_TIMER, [](Jabber& me, auto&, auto&) { me.onTimeout(); }},
      {MSG_STARTPING, [](Jabber& me, auto&, auto&) { me.startPing<PingOutTask>(); }},
      {MSG_SETDEVICETOKEN, patient(request(&DeviceTokenTask::SendDeviceToken))},
      {MSG_SET_VCARD, patient(request<0>(&FriendsVcardTask::SetVcard,
                                         relay(&FriendsVcardTask::VCardSet, &Jabber::VCardSet)))},
      {MSG_GET_VCARD, patient(request<0>(&FriendsVcardTask::SendGet,
                                         relay(&FriendsVcardTask::VCardUpdated, &Jabber::VCardUpdated),
                                         relay(&FriendsVcardTask::VCardError, &Jabber::VCardError)))},
      {MSG_SEND_MESSAGE, request(&MessageOutTask::Send)},
      {MSG_GET_ACTIVE_TABLE,
       request<0>(
           &ActiveTableGetTask::GetActiveTables,
           relay(&ActiveTableGetTask::OnActiveTableRetrieved, &Jabber::OnActiveTableRetrieved),
           relay(&ActiveTableGetTask::OnActiveTableRetrieveError, &Jabber::OnActiveTableRetrieveError))},
      {MSG_REJOIN_TABLE,
       request(&RejoinActiveTableTask::RejoinActiveTables,
               relay(&RejoinActiveTableTask::OnRejoinTableSuccess, &Jabber::OnRejoinTableSuccess),
               relay(&RejoinActiveTableTask::OnRejoinTableError, &Jabber::OnRejoinTableError))},
      {MSG_GET_PROMOTIONAL_GAMES,
       atHost(request<0>(
           &GamePromotionsTask::GetPromotionalGames,
           relay(&GamePromotionsTask::OnPromotionalGamesSuccess, &Jabber::OnPromotionalGamesSuccess),
           relay(&GamePromotionsTask::OnPromotionalGamesError, &Jabber::OnPromotionalGamesError)))},
      {MSG_GET_PDMS,
       request<0>(&GetPdmsTask::GetPdms, relay(&GetPdmsTask::OnGetPdmsSuccess, &Jabber::OnGetPdmsListSuccess),
                  relay(&GetPdmsTask::OnGetPdmsError, &Jabber::OnGetPdmsListError))},
      {MSG_PAYMENT_RECEIPT,
       request(&PaymentReceiptTask::SendPaymentReceipt,
               relay(&PaymentReceiptTask::OnPaymentReceiptSuccess, &Jabber::OnPaymentReceiptSuccess),
               relay(&PaymentReceiptTask::OnPaymentReceiptError, &Jabber::OnPaymentReceiptError))},
  };
  if (const auto row = rows.find(id); row != rows.end()) row->second(*this, dispatch(), message);
}

}  // namespace carrom
