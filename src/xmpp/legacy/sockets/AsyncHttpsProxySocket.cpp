#include "xmpp/legacy/sockets/AsyncHttpsProxySocket.h"

#include <algorithm>

#include "base/Text.h"

namespace carrom::legacy {
namespace {

constexpr std::string_view kLength = "Content-Length:";

std::string headerLine(std::string text) {
  std::erase_if(text, [](char c) { return c == '\r' || c == '\n' || c == '\0'; });
  return text + "\r\n";
}

bool holds(std::string_view line, std::string_view part) { return line.find(part) != line.npos; }

}  // namespace

AsyncHttpsProxySocket::AsyncHttpsProxySocket(SocketPtr socket, std::string user_agent,
                                             TalkSocketAddress proxy, std::string username,
                                             std::string password)
    : BufferedReadAdapter(std::move(socket)),
      proxy_(std::move(proxy)),
      agent_(std::move(user_agent)),
      user_(std::move(username)),
      pass_(std::move(password)) {}

int AsyncHttpsProxySocket::Connect(const TalkSocketAddress& address) {
  dest_ = address;
  state_ = PS_INIT;
  BufferInput(ShouldIssueConnect());
  return socket_->Connect(proxy_);
}

int AsyncHttpsProxySocket::Close() {
  headers_.clear();
  state_ = PS_ERROR;
  dest_.Clear();
  return socket_->Close();
}

TalkSocket::ConnState AsyncHttpsProxySocket::GetState() const {
  return state_ < PS_TUNNEL ? CS_CONNECTING : state_ == PS_TUNNEL ? CS_CONNECTED : CS_CLOSED;
}

void AsyncHttpsProxySocket::OnConnectEvent() {
  if (ShouldIssueConnect()) return SendRequest();
  state_ = PS_TUNNEL;
  socket_ConnectEvent();
}

void AsyncHttpsProxySocket::OnCloseEvent(int error) {
  if (std::exchange(state_, PS_ERROR) == PS_WAIT_CLOSE && error == 0) {
    Connect(dest_);
  } else {
    socket_CloseEvent(error);
  }
}

void AsyncHttpsProxySocket::SendRequest() {
  content_length_ = 0;
  state_ = PS_LEADER;
  expect_close_ = true;
  DirectSend(headerLine("CONNECT " + dest_.ToString() + " HTTP/1.0") + headerLine("User-Agent: " + agent_) +
             headerLine("Host: " + dest_.IPAsString()) + headerLine("Content-Length: 0") +
             headerLine("Proxy-Connection: Keep-Alive") + std::exchange(headers_, {}) + "\r\n");
}

void AsyncHttpsProxySocket::ProcessInput(std::string& data) {
  while (state_ < PS_TUNNEL && !data.empty()) {
    if (state_ == PS_SKIP_BODY) {
      const std::size_t skipped = std::min(data.size(), content_length_);
      data.erase(0, skipped);
      if ((content_length_ -= skipped) == 0) EndResponse();
      continue;
    }
    const std::size_t end = data.find('\n');
    if (end == data.npos) return;
    const std::string line = data.substr(0, end > 0 && data[end - 1] == '\r' ? end - 1 : end);
    data.erase(0, end + 1);
    if (!ProcessLine(line)) return Error(0);
  }
  if (state_ == PS_TUNNEL) finishHandshake();
}

bool AsyncHttpsProxySocket::ProcessLine(std::string_view line) {
  if (line.empty()) return endOfHeaders();
  if (state_ == PS_LEADER) {
    const auto words = split(line, ' ');
    const auto code = words.size() > 1 ? readInteger(words[1]) : std::nullopt;
    state_ = code == 200 ? PS_TUNNEL_HEADERS : code == 407 ? PS_AUTHENTICATE : PS_ERROR_HEADERS;
    return code.has_value();
  }
  if (state_ == PS_AUTHENTICATE && holds(line, "Proxy-Authenticate:")) {
    const auto result = HttpAuthenticate(line, proxy_, "CONNECT", "/", user_, pass_, context_, headers_);
    state_ = result == HAR_RESPONSE ? PS_SKIP_HEADERS : PS_ERROR_HEADERS;
  } else if (holds(line, kLength)) {
    content_length_ = static_cast<std::size_t>(std::max(0, toInt(line.substr(kLength.size()))));
  } else if (holds(line, "Proxy-Connection: Keep-Alive")) {
    expect_close_ = false;
  }
  return true;
}

bool AsyncHttpsProxySocket::endOfHeaders() {
  if (state_ == PS_TUNNEL_HEADERS) {
    state_ = PS_TUNNEL;
  } else if (state_ != PS_SKIP_HEADERS) {
    return false;
  } else if (content_length_ > 0) {
    state_ = PS_SKIP_BODY;
  } else {
    EndResponse();
  }
  return true;
}

void AsyncHttpsProxySocket::EndResponse() {
  if (!expect_close_) return SendRequest();
  state_ = PS_WAIT_CLOSE;
  socket_->Close();
  OnCloseEvent(0);
}

}  // namespace carrom::legacy
