#include "xmpp/legacy/sockets/NetworkManager.h"

#include <algorithm>

#include "platform/Platform.h"
#include "xmpp/legacy/helpers/OwnThread.h"

namespace carrom::legacy {

std::string Network::ToString() const {
  return "Net[" + Description.substr(0, Description.find(' ')) + ":" + TalkSocketAddress::IPToString(ip) +
         "]";
}

void NetworkManagerBase::MergeNetworkList(Networks new_networks, bool force_notification) {
  std::ranges::stable_sort(new_networks, [](auto& a, auto& b) { return a->CompareTo(*b) < 0; });
  bool changed = networks_.size() != new_networks.size();
  for (std::size_t i = 0; i < new_networks.size(); ++i) {
    const Network& found = *new_networks[i];
    const auto [entry, isNew] = networks_map_.try_emplace(found.Name, new_networks[i]);
    Network& known = *entry->second;
    changed = changed || known.ip != found.ip || known.gateway_ip != found.gateway_ip ||
              networks_[i]->Name != found.Name;
    known.ip = found.ip;
    known.gateway_ip = found.gateway_ip;
    if (isNew) networks_.insert(networks_.begin() + std::min(i, networks_.size()), entry->second);
  }
  if (changed || force_notification) NetworksChanged();
}

void BasicNetworkManager::StartUpdating() {
  sent_first_update_ = false;
  if (started_) return;
  thread_ = &ownThread();
  started_ = std::make_shared<char>();
  thread_->Post(*this, kUpdateNetworksMessage, std::make_unique<Look>(started_));
}

void BasicNetworkManager::OnMessage(Message& message) {
  const bool isLeftBehind = message.pdata && message.as<Look>().data.expired();
  if (!isLeftBehind) DoUpdateNetworks();
}

void BasicNetworkManager::DoUpdateNetworks() {
  if (!started_) return;
  thread_->PostDelayed(kNetworksUpdateIntervalMs, *this, kUpdateNetworksMessage,
                       std::make_unique<Look>(started_));
  if (Networks found; CreateNetworks(false, found)) {
    MergeNetworkList(std::move(found), !std::exchange(sent_first_update_, true));
  } else {
    NetworkError();
  }
}

bool BasicNetworkManager::CreateNetworks(bool, Networks& networks) {
  networks.push_back(std::make_shared<Network>("My", "des", StringToIp("127.0.0.1")));
  return Platform::get().phone.online();
}

void BasicNetworkManager::DumpNetworks(bool include_ignored) {
  Networks found;
  CreateNetworks(include_ignored, found);
}

}  // namespace carrom::legacy
