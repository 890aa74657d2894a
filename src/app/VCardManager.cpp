#include "app/VCardManager.h"

#include <algorithm>

namespace carrom {

Event<const VCardGetData&> VCardManager::OnGetVCard;
std::deque<VCardGetData> VCardManager::queue_;

void VCardManager::GetVCard(const VCardGetData& request, bool prioritize) {
  if (std::find(queue_.begin(), queue_.end(), request) == queue_.end())
    queue_.insert(prioritize ? queue_.begin() : queue_.end(), request);
  GetNextVCard();
}

void VCardManager::OnVcardRetrieved(const std::string& userId) {
  const auto answered = std::find_if(queue_.begin(), queue_.end(),
                                     [&](const VCardGetData& request) { return request.UserId == userId; });
  OnVcardRetrieved(answered == queue_.end() ? std::nullopt : std::optional(*answered));
}

void VCardManager::OnVcardRetrieved(const std::optional<VCardGetData>& request) {
  if (request) std::erase(queue_, *request);
  IsGettingVCard = false;
  GetNextVCard();
}

void VCardManager::Clear() {
  queue_.clear();
  IsGettingVCard = false;
}

void VCardManager::GetNextVCard() {
  if (queue_.empty() || IsGettingVCard || OnGetVCard.empty()) return;
  IsGettingVCard = true;
  OnGetVCard(VCardGetData(queue_.front()));
}

}  // namespace carrom
