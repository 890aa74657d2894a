#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace carrom {

class PhysicalSocketServer;

// Where a socket connects to: a host name or an IP address (both families, as text), and a port.
//
// All addresses that a lookup finds go to a cache that the whole program shares. Logins take its first entry,
// and an entry that failed is removed, so that the next login tries the host's next address; an empty cache
// means that the name has to be looked up again.
class TalkSocketAddress {
 public:
  TalkSocketAddress() = default;
  TalkSocketAddress(std::string_view host, std::uint16_t port);

  // Looks nothing up: a host name is only kept. The same name and port always give the same address, with the
  // IP that it was last resolved to; an IP always gives a new one.
  static std::shared_ptr<TalkSocketAddress> CreateTalkSocketAddress(std::string_view host,
                                                                    std::uint16_t port);

  const std::string& hostname() const { return hostname_; }  // empty for an address made from an IP
  std::string ip() const;                                    // empty until the host name is resolved
  std::uint16_t port() const { return port_; }
  bool IsUnresolved() const { return !hostname_.empty(); }
  std::string IPAsString() const { return hostname_.empty() ? ip() : hostname_; }
  std::string PortAsString() const { return std::to_string(port_); }
  std::string ToString() const { return IPAsString() + ":" + PortAsString(); }

  void SetPort(std::uint16_t port) { port_ = port; }
  void SetIP(std::string_view hostOrIp);
  void SetResolvedIP(std::string_view ip);

  // Looks the host name up without keeping the caller waiting: caches all its addresses, in an order that
  // differs from time to time, and takes the first. Then calls back on the thread of `server`, with false
  // when nothing was found; not at all when that thread has ended.
  static void Resolve(std::shared_ptr<TalkSocketAddress> address, PhysicalSocketServer& server,
                      std::function<void(bool)> done);

  struct DNSCache {
    std::string host, ip;
    bool operator==(const DNSCache&) const = default;
  };
  // The entry to connect to, after the first one of `host` has gone to the end.
  static std::optional<DNSCache> next(std::string_view host);
  static void AddCachedHost(std::string_view host, std::string_view ip);
  static void RemoveCachedHost(std::string_view host, std::string_view ip);  // an empty host means any
  static std::size_t DnsCacheSize();

  // --- Not reached by any flow

  // An IPv4 address as a number has its first octet in the highest byte; what is no such address counts as 0.
  TalkSocketAddress(std::uint32_t ip, std::uint16_t port) : ip_(IPToString(ip)), port_(port) {}
  static std::shared_ptr<TalkSocketAddress> CreateTalkSocketAddress(std::uint32_t ip, std::uint16_t port) {
    return std::make_shared<TalkSocketAddress>(ip, port);
  }
  static std::string IPToString(std::uint32_t ip);
  static std::uint32_t StringToIP(std::string_view dotted);
  std::uint32_t IpAddressToIP() const { return StringToIP(ip()); }

  explicit TalkSocketAddress(std::string_view host) : TalkSocketAddress(host, 0) {}
  static bool FindCachedHostAndIP(std::string_view host, std::string_view ip);
  void Clear() { hostname_.clear(), port_ = 0; }  // the IP stays
  int Family() const;                             // `AF_INET6` or, also without an IP, `AF_INET`

  // Equal are addresses on the same port that share an IP or a host name, or that both have neither.
  bool Equals(const TalkSocketAddress& other) const;
  bool EqualIPs(const TalkSocketAddress& other) const { return ip() == other.ip(); }
  bool EqualPorts(const TalkSocketAddress& other) const { return port_ == other.port_; }
  bool LessThan(const TalkSocketAddress& other) const;  // by host name, IP and port
  std::uint32_t Hash() const;

 private:
  std::string hostname_, ip_;
  std::uint16_t port_ = 0;
};

}  // namespace carrom
