#pragma once

#include <string>

#include "xmpp/legacy/records/MessagingRecords.h"
#include "xmpp/legacy/sockets/BufferedReadAdapter.h"

namespace carrom::legacy {

enum HttpAuthResult { HAR_RESPONSE = 0, HAR_IGNORE = 1, HAR_CREDENTIALS = 2, HAR_ERROR = 3 };

// Reaches its destination through the tunnel that an HTTP proxy opens on a CONNECT request. Any answer but
// 200 closes it, with error 0; so does a proxy that wants a password, for it gets none. Towards port 80 no
// tunnel is asked for unless that is forced: the caller then speaks HTTP with the proxy itself.
class AsyncHttpsProxySocket : public BufferedReadAdapter {
 public:
  AsyncHttpsProxySocket(SocketPtr socket, std::string user_agent, TalkSocketAddress proxy,
                        std::string username, std::string password);

  void SetForceConnect(bool force) { force_connect_ = force; }
  bool ShouldIssueConnect() const { return force_connect_ || dest_.port() != 80; }

  int Connect(const TalkSocketAddress& address) override;
  int Close() override;
  TalkSocketAddress GetRemoteAddress() const override { return dest_; }
  ConnState GetState() const override;
  void AsyncHttpsProxySocketDestructor() {}

  // It knows no scheme, so it answers no challenge.
  static HttpAuthResult HttpAuthenticate(std::string_view /*challenge*/, const TalkSocketAddress& /*server*/,
                                         std::string_view /*method*/, std::string_view /*uri*/,
                                         std::string_view /*username*/, std::string_view /*password*/,
                                         HttpAuthContext& /*context*/, std::string& /*response*/) {
    return HAR_ERROR;
  }

 private:
  enum ProxyState {
    PS_INIT,
    PS_LEADER,  // waits for the status line
    PS_AUTHENTICATE,
    PS_SKIP_HEADERS,  // of a challenge that was answered
    PS_ERROR_HEADERS,
    PS_TUNNEL_HEADERS,
    PS_SKIP_BODY,
    PS_TUNNEL,
    PS_WAIT_CLOSE,  // before another attempt
    PS_ERROR
  };

  void OnConnectEvent() override;
  void OnCloseEvent(int error) override;
  void SendRequest();
  void ProcessInput(std::string& data) override;
  bool ProcessLine(std::string_view line);  // false: the handshake has failed
  bool endOfHeaders();
  void EndResponse();
  void Error(int error) { failHandshake(error); }

  TalkSocketAddress proxy_, dest_;
  std::string agent_, user_, pass_;
  std::string headers_;  // whole lines for the next request
  bool force_connect_ = false;
  std::size_t content_length_ = 0;  // still to skip
  bool expect_close_ = true;
  ProxyState state_ = PS_ERROR;
  HttpAuthContext context_;
};

}  // namespace carrom::legacy
