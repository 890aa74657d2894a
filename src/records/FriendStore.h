#pragma once

#include <string_view>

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
// resource. A look-up with an empty text finds none.
class FriendStore {
 public:
  const Handles<Friend>& RealBuddyList() const { return m_friendList; }
  void ClearStore() { m_friendList.clear(); }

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
  Handles<Friend> m_friendList;
};

// What the records need to know of the player of this device. The application core sets both.
struct KnownPlayers {
  static std::function<std::string()> ownAddress;  // without its resource
  static std::function<const FriendStore*()> friends;
};

}  // namespace carrom
