#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/Event.h"
#include "xmpp/threads/TalkThread.h"

namespace carrom::legacy {

struct NetworkSession {
  virtual ~NetworkSession() = default;
  virtual bool HasQuality() const = 0;
  virtual float GetCurrentQuality() const = 0;
};

// An interface of the device. Its name is its key; addresses have their first octet in the highest byte.
struct Network {
  std::string Name, Description;
  std::uint32_t ip = 0, gateway_ip = 0;
  bool ignored = false;

  std::string ToString() const;
  int CompareTo(const Network& other) const { return Name.compare(other.Name); }
};
using Networks = std::vector<std::shared_ptr<Network>>;

struct Host {
  std::string Name;
  legacy::Networks Networks;

  static inline Host* gLocalHost = nullptr;
  static std::string GetHostName() { notImplemented(); }
};

struct NetworkManager {
  Event<> NetworksChanged, NetworkError;

  virtual ~NetworkManager() = default;
  virtual void StartUpdating() = 0;
  virtual void StopUpdating() = 0;
  virtual const Networks& GetNetworks() const = 0;  // the live list
};

// Keeps every network that it has ever seen, as the same object and in its place.
class NetworkManagerBase : public NetworkManager {
 public:
  const Networks& GetNetworks() const override { return networks_; }
  void MergeNetworkList(Networks new_networks, bool force_notification);
  void NetworkManagerBaseDestructor() {}

 protected:
  virtual void DoUpdateNetworks() = 0;

 private:
  Networks networks_;
  std::map<std::string, std::shared_ptr<Network>> networks_map_;
};

// Looks every two seconds, on the `TalkThread` that started it. The first look after each start is announced,
// and each that finds the device without a network raises `NetworkError`. All it ever finds is the loopback
// network.
class BasicNetworkManager : public NetworkManagerBase, public MessageHandler {
 public:
  static constexpr int kUpdateNetworksMessage = 1;
  static constexpr std::uint32_t kNetworksUpdateIntervalMs = 2000;

  void StartUpdating() override;
  void StopUpdating() override { started_.reset(); }
  void OnMessage(Message& message) override;

  static bool CreateNetworks(bool include_ignored, Networks& networks);  // whether the device has a network
  static std::uint32_t StringToIp(std::string_view dotted) { return TalkSocketAddress::StringToIP(dotted); }
  static bool IsIgnoredNetwork(const Network&) { return false; }
  static void DumpNetworks(bool include_ignored);  // looks, and writes nothing

 private:
  using Look = TypedMessageData<std::weak_ptr<char>>;  // one that outlasts its start is none

  void DoUpdateNetworks() override;

  TalkThread* thread_ = nullptr;   // it may have ended since a stop
  std::shared_ptr<char> started_;  // none: it is stopped
  bool sent_first_update_ = false;
};

}  // namespace carrom::legacy
