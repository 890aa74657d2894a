/*
 * Keeps friends in one list and in three hash tables, by id, by node and by whole address. Those
 * added wait in `arrived_` until somebody reads the list; then they are sorted by name and merged
 * in one pass. A listener on each friend files it anew when its id or address changes. Look-ups
 * need only the tables, unless several friends share a key: then the order of the list decides.
 */
#include "records/FriendStore.h"

#include <unicode/ucol.h>

#include <algorithm>
#include <memory>
#include <utility>

#include "base/Text.h"

namespace carrom {
namespace {

// The prefix keeps the key from being empty, and `file` leaves out empty keys. So a friend with an
// empty id is still filed, and a second one counts as a duplicate.
std::string keyOf(std::string_view id) { return "id " + lower(id); }  // an empty one is one too

// The line break keeps node and domain apart: "ab" with "c" must not give the same key as "a" with
// "bc".
std::string textOf(const Jid& address) {
  return address.IsEmpty() ? "" : address.Node() + '\n' + address.Domain();
}

int compareByName(const Friend& x, const Friend& y) {
  // With this settled, `CompareTo` gets two names or none, and its 0 for a missing name can't
  // upset the sort.
  if (x.FriendName->empty() != y.FriendName->empty()) return x.FriendName->empty() ? 1 : -1;
  return x.CompareTo(y);
}

template <class Compare>
void sort(Handles<Friend>& friends, Compare compare) {
  std::ranges::stable_sort(friends, [=](const auto& x, const auto& y) { return compare(*x, *y) < 0; });
}

}  // namespace

int compareNames(std::string_view a, std::string_view b) {
  using Collator = std::unique_ptr<UCollator, decltype(&ucol_close)>;
  // The collator is opened once, at the first comparison. Where ICU can't open one, names are
  // compared by their bytes.
  static const Collator order = [] {
    UErrorCode error = U_ZERO_ERROR;
    const std::string_view language = uloc_getDefault();
    const bool none = language.find("POSIX") != language.npos;  // its order would be that of the bytes
    return Collator(ucol_open(none ? "" : nullptr, &error), &ucol_close);
  }();
  UErrorCode error = U_ZERO_ERROR;
  return order ? ucol_strcollUTF8(order.get(), a.data(), static_cast<int>(a.size()), b.data(),
                                  static_cast<int>(b.size()), &error)
               : a.compare(b);
}

int FriendListSorter::Compare(const Friend& x, const Friend& y) {
  if (x.IsOnline() != y.IsOnline()) return x.IsOnline() ? -1 : 1;
  return compareByName(x, y);
}

// Who has arrived stands before the first one whose name comes later.
const Handles<Friend>& FriendStore::RealBuddyList() const {
  // The flag is set again here, so a full sort happens once for each request by `SortFriendList`,
  // at the next reading.
  if (!std::exchange(isSorted_, true)) sort(m_friendList, FriendListSorter::Compare);
  if (arrived_.empty()) return m_friendList;
  sort(arrived_, compareByName);
  Handles<Friend> all;
  all.reserve(m_friendList.size() + arrived_.size());
  auto next = arrived_.begin();
  // Ann and Dan merged with the arrivals Bob and Eve give Ann, Bob, Dan, Eve. The strict
  // comparison puts an arrival behind a listed friend of the same name.
  for (const auto& one : m_friendList) {
    while (next != arrived_.end() && (*next)->CompareTo(*one) < 0) all.push_back(*next++);
    all.push_back(one);
  }
  all.insert(all.end(), next, arrived_.end());
  arrived_.clear();
  m_friendList = std::move(all);
  return m_friendList;
}

void FriendStore::ClearStore() {
  m_friendList.clear();
  arrived_.clear();
  known_.clear();
  filed_ = {};
}

void FriendStore::file(Known& known, const Keys& keys) {
  for (std::size_t key = 0; key < keys.size(); ++key) {
    if (known.keys[key] == keys[key]) continue;
    if (const auto old = filed_[key].find(known.keys[key]); old != filed_[key].end()) {
      std::erase(old->second, known.one);
      // `find` relies on this: an entry in the table has at least one friend.
      if (old->second.empty()) filed_[key].erase(old);
    }
    if (!keys[key].empty()) filed_[key][keys[key]].push_back(known.one);
  }
  known.keys = keys;
}

bool FriendStore::AddFriend(Handle<Friend> one) {
  if (find(kId, keyOf(one->FriendId()))) return true;
  // An unordered_map keeps its elements in place when it grows, so the listener may hold this
  // reference until the entry is erased.
  Known& known = known_[one.get()];
  const auto refile = [this, &known] {
    const Jid& address = known.one->FriendJid;
    file(known, {keyOf(known.one->FriendId()), address.Node(), textOf(address)});
  };
  known.one = one;
  known.changes = one->PropertyChanged.listen([refile](const Notifying&, std::string_view name) {
    if (name == "BuddyID" || name == "FriendJid") refile();
  });
  refile();
  arrived_.push_back(std::move(one));
  return false;
}

bool FriendStore::RemoveFriend(const Friend& one) {
  const auto found = find(kId, keyOf(one.FriendId()));
  if (!found) return false;
  // Merges the arrivals first, as the friend to remove may still be among them and not in
  // `m_friendList`.
  RealBuddyList();
  std::erase(m_friendList, found);
  // Empty keys take the friend out of all three tables. This must come before the entry is erased,
  // as it holds the old keys.
  file(known_.at(found.get()), {});
  known_.erase(found.get());
  return true;
}

void FriendStore::SortFriendList() {
  m_friendList.insert(m_friendList.end(), arrived_.begin(), arrived_.end());
  arrived_.clear();
  isSorted_ = false;
}

// Of several the first in the list.
Handle<Friend> FriendStore::find(Key key, const std::string& text) const {
  const auto found = filed_[key].find(text);
  if (found == filed_[key].end()) return nullptr;
  if (found->second.size() == 1) return found->second.front();
  return *std::ranges::find_if(
      RealBuddyList(), [&](const Handle<Friend>& one) { return known_.at(one.get()).keys[key] == text; });
}

Handle<Friend> FriendStore::GetFriend(std::string_view id) const {
  // An empty id has to be stopped here, since `keyOf` would turn it into a key that may be filed.
  return id.empty() ? nullptr : find(kId, keyOf(id));
}

Handle<Friend> FriendStore::getFriendByNode(std::string_view node) const {
  return find(kNode, std::string(node));
}

Handle<Friend> FriendStore::GetFriendByJabberId(const Jid& address) const {
  return find(kAddress, textOf(address));
}

std::function<std::string()> KnownPlayers::ownAddress = [] { return std::string(); };
// Until another function is set, callers get an empty store and not null.
std::function<const FriendStore*()> KnownPlayers::friends = [] {
  static const FriendStore none;
  return &none;
};

}  // namespace carrom
