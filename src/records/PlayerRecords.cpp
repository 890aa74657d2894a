/*
 * Finds out which listed players are online, puts leaderboard rows in order and tells whether two
 * invitations ask to the same table. A row doesn't store the online state: `isOnline` looks it up
 * by address each time, with the device's own player counted as online.
 */
#include "records/PlayerRecords.h"

#include <algorithm>
#include <tuple>

#include "base/Text.h"
#include "records/FriendStore.h"

namespace carrom {

bool PlayerRow::isOnline() const {
  if (!JidStr->empty() && JidStr == KnownPlayers::ownAddress()) return true;
  const auto known = KnownPlayers::friends()->GetFriendByJabberId(JidStr);
  return known && known->IsOnline();
}

int PlayerRow::CompareTo(const PlayerRow* other) const {
  if (!other) return -1;
  if (const bool online = isOnline(); online != other->isOnline()) return online ? -1 : 1;
  return toLong(Money) > toLong(other->Money) ? -1 : 1;
}

void sortRows(Handles<LeaderboardItemInfo>& rows) {
  struct Keyed {
    Handle<LeaderboardItemInfo> row;
    bool online;
    std::int64_t money;
  };
  std::vector<Keyed> keyed;
  // Each row's state and chips are worked out once, before sorting, so they can't change between
  // comparisons.
  for (auto& row : rows) keyed.push_back({row, row && row->isOnline(), row ? toLong(row->Money) : 0});
  std::stable_sort(keyed.begin(), keyed.end(), [](const Keyed& a, const Keyed& b) {
    // False sorts before true, hence the negations; the swapped `money` puts larger amounts first.
    return std::tuple(!a.row, !a.online, b.money) < std::tuple(!b.row, !b.online, a.money);
  });
  std::transform(keyed.begin(), keyed.end(), rows.begin(), [](const Keyed& one) { return one.row; });
}

bool GameInvitationData::Equals(const GameInvitationData* other) const {
  return this == other || (other && TableId->IsValid() && TableId->BareEquals(other->TableId));
}

}  // namespace carrom
