#include "xmpp/legacy/sockets/PacketSocketFactory.h"

#include <sys/socket.h>

#include "xmpp/legacy/helpers/OwnThread.h"
#include "xmpp/legacy/sockets/AsyncHttpsProxySocket.h"
#include "xmpp/legacy/sockets/SocksProxySockets.h"
#include "xmpp/legacy/sockets/SslSockets.h"

namespace carrom::legacy {

BasicPacketSocketFactory::BasicPacketSocketFactory() : BasicPacketSocketFactory(ownThread()) {}

int BasicPacketSocketFactory::BindSocket(AsyncSocket& socket, const TalkSocketAddress& local_address,
                                         std::uint16_t min_port, std::uint16_t max_port) {
  if (min_port == 0 && max_port == 0) return socket.Bind(local_address);
  int result = -1;
  for (int port = min_port; result < 0 && port <= max_port; ++port)
    result = socket.Bind({local_address.ip(), static_cast<std::uint16_t>(port)});
  return result;
}

SocketPtr BasicPacketSocketFactory::bound(int type, const TalkSocketAddress& address, std::uint16_t min_port,
                                          std::uint16_t max_port) {
  const SocketPtr socket = socket_factory_.CreateAsyncSocket(type);
  return socket && BindSocket(*socket, address, min_port, max_port) >= 0 ? socket : nullptr;
}

PacketSocketPtr BasicPacketSocketFactory::CreateUdpSocket(const TalkSocketAddress& address,
                                                          std::uint16_t min_port, std::uint16_t max_port) {
  const SocketPtr socket = bound(SOCK_DGRAM, address, min_port, max_port);
  return socket ? std::make_shared<AsyncUDPSocket>(socket) : nullptr;
}

PacketSocketPtr BasicPacketSocketFactory::CreateServerTcpSocket(const TalkSocketAddress& local_address,
                                                                std::uint16_t min_port,
                                                                std::uint16_t max_port, bool ssl) {
  SocketPtr socket = bound(SOCK_STREAM, local_address, min_port, max_port);
  if (!socket) return nullptr;
  if (ssl) socket = std::make_shared<AsyncSSLSocket>(socket);
  socket->SetOption(TalkSocket::OPT_NODELAY, 1);
  return std::make_shared<AsyncTCPSocket>(socket, true);
}

PacketSocketPtr BasicPacketSocketFactory::CreateClientTcpSocket(const TalkSocketAddress& local_address,
                                                                const TalkSocketAddress& remote_address,
                                                                const ProxyInfo& proxy_info,
                                                                const std::string& user_agent, bool ssl) {
  SocketPtr socket = bound(SOCK_STREAM, local_address, 0, 0);
  if (!socket) return nullptr;
  const auto& [type, proxy, username, password] = proxy_info;
  if (type == PROXY_HTTPS)
    socket = std::make_shared<AsyncHttpsProxySocket>(socket, user_agent, proxy, username, password);
  if (type == PROXY_SOCKS5)
    socket = std::make_shared<AsyncSocksProxySocket>(socket, proxy, username, password);
  if (ssl) socket = std::make_shared<AsyncSSLSocket>(socket);
  if (socket->Connect(remote_address) < 0) return nullptr;
  socket->SetOption(TalkSocket::OPT_NODELAY, 1);
  return std::make_shared<AsyncTCPSocket>(socket, false);
}

}  // namespace carrom::legacy
