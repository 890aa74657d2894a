#pragma once

#include <cstdint>
#include <string>

#include "xmpp/legacy/sockets/PacketSockets.h"

namespace carrom::legacy {

enum ProxyType { PROXY_NONE = 0, PROXY_HTTPS = 1, PROXY_SOCKS5 = 2, PROXY_UNKNOWN = 3 };

struct ProxyInfo {
  ProxyType type = PROXY_NONE;
  TalkSocketAddress address = {};
  std::string username = {}, password = {};
};

// Each gives none when there is no socket, or it can't be bound, or can't begin to connect. Ports from 0 to 0
// mean the address's own. `ssl` means the hellos of `AsyncSSLSocket`, which encrypt nothing.
struct PacketSocketFactory {
  virtual ~PacketSocketFactory() = default;
  virtual PacketSocketPtr CreateUdpSocket(const TalkSocketAddress& address, std::uint16_t min_port,
                                          std::uint16_t max_port) = 0;
  // The socket is bound, but not told to listen.
  virtual PacketSocketPtr CreateServerTcpSocket(const TalkSocketAddress& local_address,
                                                std::uint16_t min_port, std::uint16_t max_port, bool ssl) = 0;
  virtual PacketSocketPtr CreateClientTcpSocket(const TalkSocketAddress& local_address,
                                                const TalkSocketAddress& remote_address,
                                                const ProxyInfo& proxy_info, const std::string& user_agent,
                                                bool ssl) = 0;
};

// Builds on the sockets of a factory that outlives it. That of a thread makes datagram sockets only.
class BasicPacketSocketFactory : public PacketSocketFactory {
 public:
  BasicPacketSocketFactory();  // on a `TalkThread`
  explicit BasicPacketSocketFactory(TalkThread& thread) : socket_factory_(thread.socketserver()) {}
  explicit BasicPacketSocketFactory(SocketFactory& factory) : socket_factory_(factory) {}

  PacketSocketPtr CreateUdpSocket(const TalkSocketAddress& address, std::uint16_t min_port,
                                  std::uint16_t max_port) override;
  PacketSocketPtr CreateServerTcpSocket(const TalkSocketAddress& local_address, std::uint16_t min_port,
                                        std::uint16_t max_port, bool ssl) override;
  PacketSocketPtr CreateClientTcpSocket(const TalkSocketAddress& local_address,
                                        const TalkSocketAddress& remote_address, const ProxyInfo& proxy_info,
                                        const std::string& user_agent, bool ssl) override;

  SocketFactory& socket_factory() const { return socket_factory_; }
  // Tries the ports from the lowest up; gives the last result, or -1 where there is none to try.
  static int BindSocket(AsyncSocket& socket, const TalkSocketAddress& local_address, std::uint16_t min_port,
                        std::uint16_t max_port);
  void BasicPacketSocketFactoryDestructor() {}

 private:
  SocketPtr bound(int type, const TalkSocketAddress& address, std::uint16_t min_port, std::uint16_t max_port);

  SocketFactory& socket_factory_;
};

}  // namespace carrom::legacy
