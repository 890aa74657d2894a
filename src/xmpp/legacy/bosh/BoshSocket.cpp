/*
 * Carries a stream over HTTP bodies. Written texts queue up and leave one to a request, on a
 * connection in the push role; each new request goes through sendRequest, which checks the
 * session's state and takes the next rid. Replies are sorted by type, and their payload joins the
 * read buffer before EventRead tells the reader to fetch it. After a data reply, or an empty one,
 * the next text leaves, or a poll if none waits. Connect has to come first, since data is refused
 * until the creation is answered.
 */
#include "xmpp/legacy/bosh/BoshSocket.h"

#include "base/Text.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/legacy/bosh/ConnectSession.h"
#include "xmpp/legacy/bosh/Response.h"
#include "xmpp/legacy/helpers/OwnThread.h"

namespace carrom::legacy {

using B = BoshConstants;

BoshSocket::BoshSocket(const XmppClientSettings& settings)
    : user_(settings.User), host_(settings.Host), monitoring_thread_(ownThread()) {
  for (const auto role : {PUSH_STATE, NA}) {
    ConnectSession& connection = *m_connections.emplace_back(std::make_unique<ConnectSession>(settings));
    connection.SetState(role);
    // The handler keeps a reference to the connection. It stays good while the vector grows,
    // because each connection lives behind its own pointer.
    connection.EventRead.add([this, &connection] { OnReadEvent(connection); });
    connection.Closed.add([this](int error) { OnCloseEvent(error); });
  }
}

BoshSocket::~BoshSocket() { TerminateSession(); }

ConnectSession* BoshSocket::GetConnectSession(CONNECTION_STATE role) const {
  const auto found = std::ranges::find(m_connections, role, &ConnectSession::GetState);
  return found == m_connections.end() ? nullptr : found->get();
}

int BoshSocket::StreamMessageType(std::string_view data) {
  return beginsWithTag(data, "stream:stream") ? 1 : beginsWithTag(data, "/stream:stream") ? -1 : 0;
}

// --- Requests

bool BoshSocket::sendRequest(Request request, ConnectSession* connection, std::string_view payload) {
  struct Row {
    SOCKET_STATE first, last;  // in which it may be sent
    std::optional<SOCKET_STATE> next;
    std::vector<QName> attributes;
  };
  // The rows must stand in the order of the Request values, which pick them. A row without a next
  // state leaves the session's state as it is.
  static const Row rows[] = {
      // by Request
      {NONE_STATE,
       TERMINATED,
       SESSION_CREATE_INIT,
       {B::QN_CONTENT, B::QN_FROM, B::QN_HOLD, B::QN_RID, B::QN_TO, B::QN_XMPP_VER, B::QN_WAIT, B::QN_ACK,
        B::QN_LANG, B::QN_XMPP_NS}},
      {SESSION_CREATED, TERMINATED, {}, {B::QN_RID, B::QN_SID}},
      {SESSION_CREATED, SESSION_CREATED, {}, {B::QN_RID, B::QN_SID}},
      {SESSION_CREATED,
       SESSION_CREATED,
       {},
       {B::QN_RID, B::QN_SID, B::QN_XMPP_NS, B::QN_LANG, B::QN_TO, B::QN_XMPP_RESTART}},
      {SESSION_CREATED,
       SESSION_CREATED,
       TERMINATE_INIT,
       {B::QN_RID, B::QN_SID, B::QN_TO, B::QN_XMPP_NS, B::QN_TYPE}},
  };
  const Row& row = rows[request];
  // The check comes before any change, so a refused request uses up no rid, and SendData keeps its
  // text in the queue.
  if (!connection || m_state < row.first || m_state > row.last) return false;
  m_state = row.next.value_or(m_state);
  // Has to precede the attributes, which print the new number. From the start value 100, the
  // creation carries 101; after INT32_MAX comes 1.
  IncrementRID();
  XmlElement body(B::QN_BODY, true);
  for (const QName& name : row.attributes) body.AddAttr(name, valueOf(name));
  std::string text = body.Str();
  // The body has no children and prints as a self-closed tag. Its last slash and bracket give way
  // to the payload, without line breaks, and a closing tag.
  if (request == kData)
    text.replace(text.rfind("/>"), 2, ">" + replaceAll(std::string(payload), "\r\n", "") + "</body>");
  connection->Send(std::move(text), request == kCreation ? connection->GetRid() : m_rid,
                   request != kTerminate);
  return true;
}

std::string BoshSocket::valueOf(const QName& attribute) const {
  const std::pair<const QName&, std::string> values[] = {
      {B::QN_RID, std::to_string(m_rid)},
      {B::QN_SID, m_settings.sid},
      {B::QN_CONTENT, std::string(B::CONTENT_TYPE)},
      {B::QN_FROM, user_ + "@" + host_},
      {B::QN_TO, host_},
      {B::QN_HOLD, std::to_string(m_settings.hold)},
      {B::QN_WAIT, std::to_string(m_settings.wait)},
      {B::QN_ACK, std::to_string(m_settings.ack)},
      {B::QN_LANG, "en"},
      {B::QN_XMPP_VER, "1.0"},
      {B::QN_XMPP_NS, std::string(B::NS_XBOSH)},
      {B::QN_XMPP_RESTART, "true"},
      {B::QN_TYPE, "terminate"},
  };
  for (const auto& [name, value] : values)
    if (name == attribute) return value;
  return {};
}

// False only after Destructor has let the connections go. True means no more than that a session
// was asked for; Connected comes with the reply.
bool BoshSocket::Connect(const TalkSocketAddress&) {
  if (m_connections.empty()) return false;
  SendSessionCreateRequest();
  return true;
}

bool BoshSocket::Write(std::string_view bytes) {
  m_dataQueue.emplace_back(bytes);
  OnWriteEvent();
  return true;
}

void BoshSocket::OnWriteEvent() {
  // A longer queue means that an earlier text still waits. The new one stays behind it, to keep
  // the order, until a reply leads to Send.
  if (m_dataQueue.size() == 1) Send();
}

void BoshSocket::Send() {
  while (!m_dataQueue.empty() && GetPushConnectSession()) {
    ConnectSession* connection = GetPushConnectSession();
    const int type = StreamMessageType(m_dataQueue.front());
    // This moves the session out of SESSION_CREATED, the one state in which data is accepted, so
    // the closing tag itself never leaves as data.
    if (type < 0) SendSessionTerminateRequest(connection);
    if (type <= 0) return SendData(connection);
    takeHeader(connection);
  }
}

void BoshSocket::SendData(ConnectSession* connection) {
  if (sendRequest(kData, connection, m_dataQueue.front())) m_dataQueue.pop_front();
}

// What follows the header in its text stays at the head of the queue.
void BoshSocket::takeHeader(ConnectSession* connection) {
  // The first header only sets the flag and sends nothing; with the flag set, a header becomes a
  // restart request.
  if (std::exchange(m_bStreamFeatures, true)) {
    SendPollRequest(connection, true);
    if (auto* second = GetConnectSession(NA)) second->SetState(PUSH_STATE);
  }
  const std::string_view text = fromFirstTag(m_dataQueue.front());
  const std::size_t length = tagLength(text);
  // When no length is found the whole text is dropped. A text with a header and a login keeps just
  // the login, which the loop in Send looks at next.
  m_dataQueue.front() = std::string(length ? fromFirstTag(text.substr(length)) : "");
  if (m_dataQueue.front().empty()) m_dataQueue.pop_front();
}

// --- Replies

std::string BoshSocket::Read(std::size_t most) {
  std::string bytes = m_readBuffer.substr(read_, most);
  read_ += bytes.size();
  // The buffer is cut only when all of it has been read. Of six bytes read four at a time, the
  // first call returns four and moves the offset to 4; the second returns two, then the buffer is
  // emptied and the offset is 0 again.
  if (read_ == m_readBuffer.size()) m_readBuffer.erase(0, std::exchange(read_, 0));
  return bytes;
}

void BoshSocket::OnReadEvent(ConnectSession& connection) {
  HandleResponse(Response::GetResponseMesg(connection.ReadData().value_or(""), m_state), connection);
}

void BoshSocket::HandleResponse(const Response& response, ConnectSession& connection) {
  const RESP_TYPE type = response.GetResponseType();
  if (type == TERMINATE_RESP || type == TERMINATE_ERR_RESP) return HandleSessionTerminateResponse(response);
  watchInactivity();
  // Leaves before the connection is marked as answered, because the requests are to be sent again.
  // The data handler, in turn, needs that mark set before it looks for a free connection.
  if (type == RECOVERABLE_ERR_RESP) return HandleErrorResponse();
  connection.SetResponseReceived();
  if (type == SESSION_CREATE_RESP) return HandleSessionCreateResponse(response);
  if (type == DATA_RESP || type == NODATA_RESP) return HandleDataResponse(response);
}

void BoshSocket::watchInactivity() {
  // Each reply that doesn't end the session starts the wait afresh. An inactivity of 60 seconds
  // gives a timer of 61000 milliseconds.
  monitoring_thread_.Clear(this, B::MSG_INACTIVITY_EXPIRE);
  if (m_state == SESSION_CREATED)
    monitoring_thread_.PostDelayed(B::timerFor(m_settings.inactivity), *this, B::MSG_INACTIVITY_EXPIRE);
}

void BoshSocket::HandleSessionCreateResponse(const Response& response) {
  m_state = SESSION_CREATED;
  SetBoshSettings(response);
  // The call in HandleResponse came before the session counted as created and set no timer; this
  // one does, with the limit the server has just named.
  watchInactivity();
  if (response.IsEmpty()) return;
  writeStreamHeader();
  m_readBuffer += response.GetXmppData();
  state_ = STATE_OPEN;
  // A handler of Connected may close the socket or destroy it. The weak pointer is tested first,
  // as no member may be read after destruction.
  const std::weak_ptr alive(alive_);
  Connected();
  if (!alive.expired() && state_ == STATE_OPEN) EventRead();
}

void BoshSocket::SetBoshSettings(const Response& response) {
  static constexpr std::pair<std::string_view, int BoshSettings::*> numbers[] = {
      {B::HOLD_ATTR, &BoshSettings::hold},
      {B::WAIT_ATTR, &BoshSettings::wait},
      {B::INACTIVITY_ATTR, &BoshSettings::inactivity},
      {B::MAXPAUSE_ATTR, &BoshSettings::maxpause},
      {B::REQUESTS_ATTR, &BoshSettings::requests},
      {B::POLLING_ATTR, &BoshSettings::polling}};
  // What the reply leaves out keeps its value: without an inactivity attribute the limit stays at
  // 60 seconds.
  for (const auto& [name, value] : response.GetAttrs()) {
    for (const auto& [attribute, field] : numbers)
      if (name == attribute) m_settings.*field = toInt(value);
    if (name == B::SECURE_ATTR) m_settings.secure = value == "true";
    if (name == B::SID_ATTR) m_settings.sid = value;
    if (name == B::AUTHID_ATTR) m_settings.authid = value;
  }
  for (const auto& connection : m_connections) connection->SetBoshSettings(m_settings);
}

void BoshSocket::writeStreamHeader() {
  m_readBuffer += fill(
      "<stream:stream xmlns='jabber:client' xmlns:stream='{0}' id='2571493049' from='{1}' version='1.0' "
      "xml:lang='en'>",
      {std::string(XmppConstants::ns_stream_), host_});
}

void BoshSocket::HandleDataResponse(const Response& response) {
  if (!response.IsEmpty()) {
    // Features in a data reply begin a new stream, so the reader needs another header in front of
    // them.
    if (beginsWithTag(response.GetXmppData(), "stream:features")) {
      m_bStreamFeatures = true;
      writeStreamHeader();
    }
    m_readBuffer += response.GetXmppData();
    const std::weak_ptr alive(alive_);
    EventRead();
    if (alive.expired()) return;
  }
  Send();
  // Keeps one request waiting at the server, so that it can answer with data at any time. Without
  // a free connection sendRequest refuses, and nothing happens.
  if (m_dataQueue.empty() && !GetPullConnectSession()) SendPollRequest(GetPushConnectSession(), false);
}

void BoshSocket::HandleErrorResponse() {
  for (const auto& connection : m_connections) connection->Resend();
}

// --- The end

void BoshSocket::HandleSessionTerminateResponse(const Response& response) {
  // In this state the terminate request is refused, so the server isn't told of an end it
  // announced itself. The session still counts as one to close, and Closed is raised.
  m_state = TERMINATED;
  if (response.GetResponseType() == TERMINATE_ERR_RESP) error_ = SocketError::ConnectionReset;
  Close();
}

void BoshSocket::OnMessage(Message& message) {
  if (message.messageID != B::MSG_INACTIVITY_EXPIRE) return;
  // Set before Close, so that who hears Closed can already read the reason.
  error_ = SocketError::ConnectionReset;
  Close();
}

void BoshSocket::OnCloseEvent(int error) {
  error_ = error;
  Closed();
}

bool BoshSocket::TerminateSession() {
  monitoring_thread_.Clear(this);
  // Makes a repeated close silent: the callers raise Closed only when there was a session to end.
  if (m_state == NONE_STATE) return false;
  // Goes out before the connections are closed, while one may still be free to carry it.
  SendSessionTerminateRequest(GetPushConnectSession());
  for (const auto& connection : m_connections) connection->Close();
  m_state = NONE_STATE;
  state_ = STATE_CLOSED;
  return true;
}

bool BoshSocket::Close() {
  if (TerminateSession()) Closed();
  return true;
}

void BoshSocket::Destructor() {
  const bool wasOpen = TerminateSession();
  m_connections.clear();
  // Comes last, when no member is needed any more, since a handler may destroy the socket.
  if (wasOpen) Closed();
}

}  // namespace carrom::legacy
