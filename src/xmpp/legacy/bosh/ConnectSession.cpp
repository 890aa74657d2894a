#include "xmpp/legacy/bosh/ConnectSession.h"

#include "xmpp/legacy/helpers/OwnThread.h"

namespace carrom::legacy {

using B = BoshConstants;
using engine::HttpReply;
using enum HttpReply::Failure;

ConnectSession::ConnectSession(const XmppClientSettings& settings)
    : monitoring_thread_(ownThread()), url_(settings.BoshUrl) {}

void ConnectSession::Send(std::string packet, bool bWait) {
  m_waitingRespData.push_back({std::move(packet), bWait});
  if (m_waitingRespData.size() == 1) request(bWait);
}

void ConnectSession::Send(std::string packet, int rid, bool bWait) {
  m_rid = rid;
  Send(std::move(packet), bWait);
}

void ConnectSession::Resend() {
  if (!m_waitingRespData.empty()) request(true);
}

void ConnectSession::request(bool timed) {
  abort();
  const std::uint32_t longest = B::timerFor(m_settings.wait);
  engine::HttpOptions options;
  options.type = B::CONTENT_TYPE;
  options.patience += static_cast<int>(longest / 1000);
  options.completed = [this](const HttpReply& reply) {
    monitoring_thread_.Post(*this, kCompleted, std::make_unique<TypedMessageData<HttpReply>>(reply));
  };
  m_state = PULL_STATE;
  if (timed) monitoring_thread_.PostDelayed(longest, *this, B::MSG_WAIT_EXPIRE);
  m_requestSocket =
      std::make_unique<engine::HttpCall>(engine::post(url_, *GetDataToSend(), std::move(options)));
}

void ConnectSession::abort() {
  if (m_requestSocket) m_requestSocket->cancel();
  for (const int id : {kCompleted, B::MSG_WAIT_EXPIRE, B::MSG_RECONNECT}) monitoring_thread_.Clear(this, id);
}

void ConnectSession::SetResponseReceived() {
  abort();
  if (!m_waitingRespData.empty()) m_waitingRespData.pop_front();
  m_state = PUSH_STATE;
  if (!m_waitingRespData.empty()) request(m_waitingRespData.front().timed);
}

const std::string* ConnectSession::GetDataToSend() const {
  return m_waitingRespData.empty() ? nullptr : &m_waitingRespData.front().text;
}

std::optional<std::string> ConnectSession::ReadData() {
  if (m_state == CONN_CLOSED || m_readBuffer.empty()) return {};
  std::string reply = std::move(m_readBuffer.front());
  m_readBuffer.pop_front();
  return reply;
}

bool ConnectSession::Close() {
  if (m_requestSocket) {
    m_state = CONN_CLOSED;
    if (!m_waitingRespData.empty() && !m_waitingRespData.front().timed) m_requestSocket->detach();
  }
  Destructor();
  return true;
}

void ConnectSession::Destructor() {
  m_requestSocket.reset();
  m_waitingRespData.clear();
  m_readBuffer.clear();
  monitoring_thread_.Clear(this);
}

void ConnectSession::GetResponseCallback(HttpReply& reply) {
  if (reply.ok()) return OnReadEvent(std::move(reply.bytes));
  HandleRequestError(reply.failure, reply.bytes.empty() ? kNoStatus : reply.status);
}

void ConnectSession::OnReadEvent(std::string resp_data) {
  m_lastReconnectLapse = B::DEFAULT_RECONNECT_LAPSE;
  monitoring_thread_.Clear(this, B::MSG_WAIT_EXPIRE);
  if (!resp_data.empty()) m_readBuffer.push_back(std::move(resp_data));
  monitoring_thread_.Post(*this, B::MSG_HTTP_DATA_TO_READ);
}

void ConnectSession::HandleRequestError(HttpReply::Failure kind, int code) {
  if (m_state == CONN_CLOSED) return;
  const bool hopeless = kind == kAddress || kind == kTooLarge;  // another try would end the same way
  if (code != kNoStatus || hopeless)
    return OnReadEvent(std::string(B::HTTP_ERROR) + ": " + std::to_string(code));
  if (kind == kUnreachable) abort();
  if (kind == kUnreachable || kind == kTimeout || kind == kBroken) TryReConnect();
}

void ConnectSession::TryReConnect() {
  m_bReconnect = true;
  m_lastReconnectLapse = std::min(m_lastReconnectLapse * B::RECONNECT_BACKOFF, B::LONGEST_RECONNECT_LAPSE);
  monitoring_thread_.PostDelayed(static_cast<std::uint32_t>(m_lastReconnectLapse) * 1000, *this,
                                 B::MSG_RECONNECT);
}

void ConnectSession::TryConnect() {
  if (!m_bReconnect) return;
  monitoring_thread_.Clear(this, B::MSG_RECONNECT);
  TryReConnect();
}

void ConnectSession::OnConnectEvent() {
  m_bReconnect = false;
  m_lastReconnectLapse = B::DEFAULT_RECONNECT_LAPSE;
  monitoring_thread_.Clear(this, B::MSG_RECONNECT);
  Resend();
}

void ConnectSession::OnMessage(Message& message) {
  switch (message.messageID) {
    case kCompleted:
      return GetResponseCallback(message.as<TypedMessageData<HttpReply>>().data);
    case B::MSG_HTTP_DATA_TO_READ:
      return EventRead();
    case B::MSG_RECONNECT:
    case B::MSG_WAIT_EXPIRE:
      return Resend();
  }
}

}  // namespace carrom::legacy
