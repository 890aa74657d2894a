#include "records/FriendStore.h"

#include <unicode/ucol.h>

#include <algorithm>
#include <memory>

#include "base/Text.h"

namespace carrom {
namespace {

template <class Test>
Handle<Friend> first(const Handles<Friend>& friends, Test test) {
  const auto found = std::find_if(friends.begin(), friends.end(), test);
  return found == friends.end() ? nullptr : *found;
}

auto hasId(std::string_view id) {
  return [id = lower(id)](const Handle<Friend>& one) { return lower(one->FriendId()) == id; };
}

}  // namespace

int compareNames(std::string_view a, std::string_view b) {
  using Collator = std::unique_ptr<UCollator, decltype(&ucol_close)>;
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
  if (x.FriendName->empty() != y.FriendName->empty()) return x.FriendName->empty() ? 1 : -1;
  return x.CompareTo(y);
}

bool FriendStore::AddFriend(Handle<Friend> one) {
  if (first(m_friendList, hasId(one->FriendId()))) return true;
  const auto next = std::find_if(m_friendList.begin(), m_friendList.end(),
                                 [&](const Handle<Friend>& other) { return one->CompareTo(*other) < 0; });
  m_friendList.insert(next, std::move(one));
  return false;
}

bool FriendStore::RemoveFriend(const Friend& one) {
  const auto found = std::find_if(m_friendList.begin(), m_friendList.end(), hasId(one.FriendId()));
  if (found == m_friendList.end()) return false;
  m_friendList.erase(found);
  return true;
}

void FriendStore::SortFriendList() {
  std::ranges::stable_sort(
      m_friendList, [](const auto& x, const auto& y) { return FriendListSorter::Compare(*x, *y) < 0; });
}

Handle<Friend> FriendStore::GetFriend(std::string_view id) const {
  return id.empty() ? nullptr : first(m_friendList, hasId(id));
}

Handle<Friend> FriendStore::getFriendByNode(std::string_view node) const {
  if (node.empty()) return nullptr;
  return first(m_friendList, [node](const Handle<Friend>& one) { return one->FriendJid->Node() == node; });
}

Handle<Friend> FriendStore::GetFriendByJabberId(const Jid& address) const {
  if (address.IsEmpty()) return nullptr;
  return first(m_friendList, [&](const Handle<Friend>& one) { return one->FriendJid->BareEquals(address); });
}

std::function<std::string()> KnownPlayers::ownAddress = [] { return std::string(); };
std::function<const FriendStore*()> KnownPlayers::friends = [] {
  static const FriendStore none;
  return &none;
};

}  // namespace carrom
