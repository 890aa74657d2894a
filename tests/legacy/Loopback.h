#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

#include "xmpp/sockets/TalkSocketAddress.h"

// The system's sockets, for the other end of a test.
namespace carrom::testing {

struct SystemAddress : sockaddr_in {
  socklen_t size = sizeof(sockaddr_in);

  explicit SystemAddress(const TalkSocketAddress& address = {"127.0.0.1", 0})
      : sockaddr_in{AF_INET, htons(address.port()), {htonl(address.IpAddressToIP())}, {}} {}
  sockaddr* raw() { return reinterpret_cast<sockaddr*>(static_cast<sockaddr_in*>(this)); }
  TalkSocketAddress talk() const { return {ntohl(sin_addr.s_addr), ntohs(sin_port)}; }
};

struct Descriptor {
  const int fd;

  explicit Descriptor(int opened) : fd(opened) {}
  explicit Descriptor(int type, const TalkSocketAddress& local)
      : fd(socket(AF_INET, type | SOCK_CLOEXEC, 0)) {
    SystemAddress address(local);
    if (bind(fd, address.raw(), address.size) != 0)
      throw std::runtime_error("can't bind " + local.ToString());
  }
  Descriptor(const Descriptor&) = delete;
  ~Descriptor() { close(fd); }

  TalkSocketAddress address() const {
    SystemAddress local;
    getsockname(fd, local.raw(), &local.size);
    return local.talk();
  }
  bool connectTo(const TalkSocketAddress& peer) const {
    SystemAddress address(peer);
    return connect(fd, address.raw(), address.size) == 0;
  }
  void write(std::string_view bytes) const { send(fd, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  // Empty at the end of the stream, or when nothing has come in time.
  std::string read(int milliseconds = 60000) const {
    SystemAddress sender;
    return readFrom(sender, milliseconds);
  }
  std::string readFrom(SystemAddress& sender, int milliseconds = 60000) const {
    pollfd wanted{fd, POLLIN, 0};
    std::string bytes(65536, '\0');
    const auto count = poll(&wanted, 1, milliseconds) > 0
                           ? recvfrom(fd, bytes.data(), bytes.size(), 0, sender.raw(), &sender.size)
                           : 0;
    return bytes.substr(0, count > 0 ? static_cast<std::size_t>(count) : 0);
  }
};

inline const TalkSocketAddress kAnyPort("127.0.0.1", 0);

}  // namespace carrom::testing
