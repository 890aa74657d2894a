#pragma once

#include <deque>
#include <optional>
#include <string>

#include "base/Event.h"

namespace carrom {

// A request for a player's picture.
struct VCardGetData {
  std::string UserId;  // the node of the player's address
  std::string Hash;    // of the picture, as far as it is known
  std::string Domain;

  bool operator==(const VCardGetData& other) const {
    return UserId == other.UserId && Domain == other.Domain;
  }
  std::string ToString() const {
    return "VCard User = " + UserId + ", Domain = " + Domain + ", Hash = " + Hash;
  }
};

// Collects requests for pictures from anywhere, each once, and lets one out at a time.
class VCardManager {
 public:
  static Event<const VCardGetData&> OnGetVCard;  // the next one is to be fetched

  static void GetVCard(const VCardGetData& request, bool prioritize);
  static void GetVCard(std::string userId, std::string hash, std::string domain, bool prioritize) {
    GetVCard({std::move(userId), std::move(hash), std::move(domain)}, prioritize);
  }
  static void OnVcardRetrieved(const std::string& userId);  // the next one goes out, whoever this is about
  static void OnVcardRetrieveError(const std::string& userId) { OnVcardRetrieved(userId); }
  static void OnVcardRetrieved(const std::optional<VCardGetData>& request);  // of that domain only
  static void OnVcardRetrieveError(const std::optional<VCardGetData>& request) { OnVcardRetrieved(request); }
  static void GetNextVCard();  // nothing while one is out, or nobody listens
  static void Clear();

 private:
  static std::deque<VCardGetData> queue_;
  static inline bool IsGettingVCard = false;
};

}  // namespace carrom
