/*
 * Queues picture requests and raises OnGetVCard for one at a time. A request stays queued while it
 * is out; its answer or error removes it, clears the flag and sends the front one. The queue and
 * the set of keys change together.
 */
#include "app/VCardManager.h"

#include <algorithm>
#include <set>

namespace carrom {
namespace {

std::set<std::pair<std::string, std::string>> waiting;  // who is in the queue, which may be long

std::pair<std::string, std::string> keyOf(const VCardGetData& request) {
  return {request.UserId, request.Domain};
}

}  // namespace

Event<const VCardGetData&> VCardManager::OnGetVCard;
std::deque<VCardGetData> VCardManager::queue_;

void VCardManager::GetVCard(const VCardGetData& request, bool prioritize) {
  // A request already waiting keeps its place, even when asked for again with priority.
  if (waiting.insert(keyOf(request)).second)
    queue_.insert(prioritize ? queue_.begin() : queue_.end(), request);
  GetNextVCard();
}

void VCardManager::OnVcardRetrieved(const std::string& userId) {
  const auto answered = std::find_if(queue_.begin(), queue_.end(),
                                     [&](const VCardGetData& request) { return request.UserId == userId; });
  OnVcardRetrieved(answered == queue_.end() ? std::nullopt : std::optional(*answered));
}

void VCardManager::OnVcardRetrieved(const std::optional<VCardGetData>& request) {
  // Looked up by value, since a priority request may have gone in ahead of the one that is out.
  if (request && waiting.erase(keyOf(*request)) > 0)
    queue_.erase(std::find(queue_.begin(), queue_.end(), *request));
  IsGettingVCard = false;
  GetNextVCard();
}

void VCardManager::Clear() {
  queue_.clear();
  waiting.clear();
  IsGettingVCard = false;
}

void VCardManager::GetNextVCard() {
  if (queue_.empty() || IsGettingVCard || OnGetVCard.empty()) return;
  IsGettingVCard = true;
  // A copy, because a handler may answer at once and so erase the front element.
  OnGetVCard(VCardGetData(queue_.front()));
}

}  // namespace carrom
