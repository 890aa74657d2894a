/*
 * Parses addresses and turns host names into IPs without blocking the caller.
 * `CreateTalkSocketAddress` keeps named addresses in a program-wide list, so that those who ask
 * for the same name and port share one object and see the IP that a lookup put there. `Resolve`
 * looks up on a thread of its own, then returns to the server's thread to fill the shared cache,
 * set the IP and call back. `next` rotates that cache, whose front entry is the one to try. List
 * and cache have separate locks, and neither is taken while the other is held.
 */
#include "xmpp/sockets/TalkSocketAddress.h"

#include <algorithm>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/post.hpp>
#include <ctime>
#include <mutex>
#include <random>
#include <thread>
#include <tuple>

#include "base/Log.h"
#include "xmpp/sockets/PhysicalSocketServer.h"

namespace carrom {
namespace {

std::mutex mutex;  // guards the cache, and the IP of every address
std::vector<TalkSocketAddress::DNSCache> cache;

std::mutex recentMutex;
std::vector<std::shared_ptr<TalkSocketAddress>> recSocketAddressList_;  // those with a name, the latest first

// The callers lock, because `std::mutex` can't be taken twice by the same thread.
bool isCached(std::string_view host, std::string_view ip) {  // with the cache locked
  return std::ranges::any_of(cache, [&](const auto& entry) { return entry.host == host && entry.ip == ip; });
}

// The seed is the clock's second, 0 to 59, so two lookups within the same second put equal lists
// in the same order.
void ReShuffle(std::vector<std::string>& addresses) {
  std::ranges::shuffle(addresses, std::mt19937(static_cast<unsigned>(std::time(nullptr) % 60)));
}

// Blocks until the resolver answers, hence the separate thread in `Resolve`. A failed lookup gives
// an empty list, just like one that finds nothing.
std::vector<std::string> lookUp(const std::string& host) {
  asio::io_context context;
  asio::error_code error;
  std::vector<std::string> found;
  using asio::ip::tcp;  // addresses of a family that this machine can't reach are of no use
  for (const auto& entry : tcp::resolver(context).resolve(host, "", tcp::resolver::address_configured, error))
    found.push_back(entry.endpoint().address().to_string());
  if (error) log("============== Looking up " + host + ": " + error.message());
  if (!error && found.empty()) logDetail("adress is Null");
  ReShuffle(found);
  return found;
}

}  // namespace

TalkSocketAddress::TalkSocketAddress(std::string_view host, std::uint16_t port) : port_(port) { SetIP(host); }

std::shared_ptr<TalkSocketAddress> TalkSocketAddress::CreateTalkSocketAddress(std::string_view host,
                                                                              std::uint16_t port) {
  auto made = std::make_shared<TalkSocketAddress>(host, port);
  if (!made->IsUnresolved()) return made;
  // Held from the search to the insertion, or two threads could both miss a name and add it twice.
  const std::lock_guard lock(recentMutex);
  auto& recent = recSocketAddressList_;
  auto known = std::ranges::find_if(
      recent, [&](const auto& one) { return one->hostname() == host && one->port() == port; });
  if (known == recent.end()) known = recent.insert(known, std::move(made));
  // Moves the entry to the front and shifts those before it by one: with c found, a, b, c becomes
  // c, a, b.
  std::rotate(recent.begin(), known, known + 1);
  return recent.front();
}

// Returns a copy, since a lookup may replace the text as soon as the lock is released.
std::string TalkSocketAddress::ip() const {
  const std::lock_guard lock(mutex);
  return ip_;
}

void TalkSocketAddress::SetIP(std::string_view hostOrIp) {
  asio::error_code noIp;
  asio::ip::make_address(hostOrIp, noIp);
  hostname_ = noIp ? hostOrIp : "";
  SetResolvedIP(noIp ? "" : hostOrIp);
}

void TalkSocketAddress::SetResolvedIP(std::string_view ip) {
  const std::lock_guard lock(mutex);
  ip_ = ip;
}

void TalkSocketAddress::Resolve(std::shared_ptr<TalkSocketAddress> address, PhysicalSocketServer& server,
                                std::function<void(bool)> done) {
  if (!address->IsUnresolved()) {
    logDetail("nothing to resolve");
    // Posted rather than called, so that here too `done` runs after the caller has moved on.
    return asio::post(*server.context(), [done = std::move(done)] { done(true); });
  }
  // A lookup can hang for as long as it likes, so nothing may ever have to wait for this thread.
  std::thread([address = std::move(address), context = server.context(), done = std::move(done)]() mutable {
    auto found = lookUp(address->hostname());
    // The lookup thread changes nothing shared itself. The cache and the IP are set before `done`
    // runs, so the callback can rely on both; when nothing was found, the address keeps the IP it
    // had.
    asio::post(*context, [address = std::move(address), found = std::move(found), done = std::move(done)] {
      for (const auto& ip : found) {
        logDetail("address :" + ip);
        AddCachedHost(address->hostname(), ip);
      }
      if (!found.empty()) address->SetResolvedIP(found.front());
      done(!found.empty());
    });
  }).detach();
}

// With h:1, h:2, g:3 in the cache, asking for h moves h:1 to the end and returns h:2. The front is
// returned whichever host it belongs to, and a host that isn't cached moves nothing.
std::optional<TalkSocketAddress::DNSCache> TalkSocketAddress::next(std::string_view host) {
  const std::lock_guard lock(mutex);
  const auto used =
      std::find_if(cache.begin(), cache.end(), [&](const auto& entry) { return entry.host == host; });
  if (used != cache.end()) std::rotate(used, used + 1, cache.end());
  return cache.empty() ? std::nullopt : std::optional(cache.front());
}

void TalkSocketAddress::AddCachedHost(std::string_view host, std::string_view ip) {
  const std::lock_guard lock(mutex);
  // Checked under the same lock as the insertion, which keeps each pair of host and IP unique
  // however often a name is looked up.
  if (isCached(host, ip)) return;
  logDetail(" AddCachedHost ");
  cache.push_back({std::string(host), std::string(ip)});
}

bool TalkSocketAddress::FindCachedHostAndIP(std::string_view host, std::string_view ip) {
  const std::lock_guard lock(mutex);
  return isCached(host, ip);
}

// Removes the first match and no more. With a host given that is the one possible entry, as pairs
// are unique.
void TalkSocketAddress::RemoveCachedHost(std::string_view host, std::string_view ip) {
  const std::lock_guard lock(mutex);
  const auto failed = std::find_if(cache.begin(), cache.end(), [&](const auto& entry) {
    return entry.ip == ip && (host.empty() || entry.host == host);
  });
  if (failed != cache.end()) cache.erase(failed);
}

std::size_t TalkSocketAddress::DnsCacheSize() {
  const std::lock_guard lock(mutex);
  return cache.size();
}

std::string TalkSocketAddress::IPToString(std::uint32_t ip) { return asio::ip::address_v4(ip).to_string(); }

std::uint32_t TalkSocketAddress::StringToIP(std::string_view dotted) {
  asio::error_code noIp;
  return asio::ip::make_address_v4(dotted, noIp).to_uint();
}

// Text of an IPv6 address contains a colon, that of an IPv4 address doesn't.
int TalkSocketAddress::Family() const { return ip().find(':') == std::string::npos ? AF_INET : AF_INET6; }

// Two addresses made from different IPs both have an empty host name, and two unresolved names
// both have an empty IP. Such a match of empty texts must not count by itself, hence the checks
// for emptiness.
bool TalkSocketAddress::Equals(const TalkSocketAddress& other) const {
  const bool sameName = hostname_ == other.hostname_;
  const bool sameIp = EqualIPs(other);
  return EqualPorts(other) &&
         ((sameName && sameIp) || (sameName && !hostname_.empty()) || (sameIp && !ip().empty()));
}

bool TalkSocketAddress::LessThan(const TalkSocketAddress& other) const {
  return std::tuple(hostname_, ip(), port_) < std::tuple(other.hostname_, other.ip(), other.port_);
}

// The factor copies the port into both halves of the number: 80 gives 0x00500050. The hash follows
// the IP, so it changes when a lookup sets one.
std::uint32_t TalkSocketAddress::Hash() const {
  return static_cast<std::uint32_t>(std::hash<std::string>()(ip())) ^ port_ * 65537u;
}

}  // namespace carrom
