#pragma once

#include <array>
#include <string>
#include <string_view>
#include <unordered_map>

#include "base/Missing.h"
#include "records/Friend.h"

namespace carrom {

// The order of names in the language of the device: letters first, then accents, then capitals.
int compareNames(std::string_view a, std::string_view b);

// Online players first, each part by name, those without a name last. Below 0 when `x` stands before `y`.
struct FriendListSorter {
  static int Compare(const Friend& x, const Friend& y);
};

// Friends in the order of their names. Ids are compared without regard to case, addresses without their
// resource. A look-up with an empty text finds none. However many there are, only who reads the list waits
// for its order.
class FriendStore {
 public:
  FriendStore() = default;
  FriendStore(const FriendStore&) = delete;

  const Handles<Friend>& RealBuddyList() const;
  void ClearStore();

  bool AddFriend(Handle<Friend> one);    // true when there is one with this id already; then nothing changes
  bool RemoveFriend(const Friend& one);  // by id; false when there is none
  void SortFriendList();                 // in the order of `FriendListSorter`

  Handle<Friend> GetFriend(std::string_view id) const;
  Handle<Friend> getFriendByNode(std::string_view node) const;
  Handle<Friend> GetFriendByJabberId(std::string_view address) const {
    return GetFriendByJabberId(Jid(address));
  }
  Handle<Friend> GetFriendByJabberId(const Jid& address) const;

 private:
  // The id, the node and the whole address, as they are looked up.
  enum Key { kId, kNode, kAddress };
  using Keys = std::array<std::string, 3>;
  struct Known {
    Handle<Friend> one;
    Keys keys;
    Subscription changes;
  };
  void file(Known& known, const Keys& keys);
  Handle<Friend> find(Key key, const std::string& text) const;

  mutable Handles<Friend> m_friendList, arrived_;  // these are still to take their places
  mutable bool isSorted_ = true;
  std::unordered_map<const Friend*, Known> known_;
  std::array<std::unordered_map<std::string, Handles<Friend>>, 3> filed_;
};

// What the records need to know of the player of this device. The application core sets both.
struct KnownPlayers {
  static std::function<std::string()> ownAddress;  // without its resource
  static std::function<const FriendStore*()> friends;
};

}  // namespace carrom
