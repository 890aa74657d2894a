/*
 * Merges the service's friend entries into FriendStore and the user's own entry into CurrentUser.
 * HandleFriendList sorts each entry into one of three cases: the user, a friend already known, or
 * a new one. Pictures are requested only where a hash shows a need, and a change of status goes
 * through HandleFriendPresence, which also keeps the store sorted.
 */
#include "app/MainApp.h"
#include "records/AppSettings.h"
#include "service/CarromJabber.h"

// The friends, as the service tells of them.
namespace carrom {

// FriendStore comes first, so a friend who is also nearby is found as the friend. The handle is
// empty when neither store has the address.
Handle<Friend> MainApp::knownPlayer(const Jid& address) const {
  const auto known = FriendStore.GetFriendByJabberId(address);
  return known ? known : nearByFriendStore.GetFriendByJabberId(address);
}

void MainApp::HandleFriendList(const std::vector<FriendInfo>& friends, bool ended) {
  for (const FriendInfo& entry : friends) {
    // Players are looked up by this id, so an entry without one can't be matched.
    if (entry.fbId_.empty()) continue;
    if (CurrentUser && entry.fbId_ == CurrentUser->FriendId()) {
      takeOwnEntry(entry);
    } else if (const auto known = FriendStore.GetFriend(entry.fbId_)) {
      // The record is changed in place, so whoever holds a handle to it sees the new values.
      known->FriendName = entry.name_;
      known->SetGender(entry.Gender);
      known->SetJid(entry.jabberId_);
      known->isGlobalFriend = false;
      // The new hash is stored and the old one compared in one step. From "a1" to "b2" a picture
      // is requested; from "a1" to "a1", or to an empty hash, none is.
      if (std::exchange(known->Hash, entry.vcardhash_) != entry.vcardhash_ && !known->Hash.empty())
        requestVCardImage(*known);  // it is another picture now
      HandleFriendPresence(entry);
    } else {
      const auto added = make<Friend>(entry.Gender, entry.name_, entry.fbId_, entry.jabberId_);
      added->Money = entry.Money;
      added->Level = static_cast<int>(entry.Level);
      added->Hash = entry.vcardhash_;
      added->setStatus(entry.Status);
      FriendStore.AddFriend(added);
      // For a new friend the hash kept in the settings is compared, so a picture already known
      // under that node isn't requested again.
      const std::string node = added->FriendJid->Node();
      if (!added->Hash.empty() && AppSettings::Instance().GetBuddyHash(node) != added->Hash)
        requestVCardImage(*added);
    }
  }
  if (ended) OnFriendListRetrieved();
}

// It is the only source of a social player's name.
void MainApp::takeOwnEntry(const FriendInfo& entry) {
  if (!bIsLocalServer) CurrentUser->SetJid(entry.jabberId_);  // that game knows the player by the old one
  CurrentUser->SetGender(entry.Gender);
  CurrentUser->FriendName = entry.name_;
  CurrentUser->setStatus(entry.Status);
  CurrentUser->Hash = entry.vcardhash_;
  // A guest, or a user who already has a picture of their own, needs no card from the service.
  if (!isGuestLoggedIn() && !CurrentUser->AvatarImage.own()) {
    const Jid own(entry.jabberId_);
    VCardManager::GetVCard(own.Node(), entry.vcardhash_, own.Domain(), true);
  }
}

void MainApp::HandleFriendPresence(const FriendInfo& entry) {
  const auto known = FriendStore.GetFriend(entry.fbId_);
  if (!known) return;
  // The event depends on what setStatus returns, but the sorting follows in either case.
  if (known->setStatus(entry.Status)) OnNewFriendOnline(known);
  FriendStore.SortFriendList();
}

void MainApp::getLeaderboardFriendTableInfo(Text jid) {
  const auto known = FriendStore.GetFriendByJabberId(jid);
  // Only a friend who is online is worth a request. For others an answer with just the address
  // goes through the usual handler, so the caller's listeners still hear back.
  if (known && known->IsOnline()) return m_jabber->getLeaderboardFriendTableInfo(jid);
  PlayerTableInfo nowhere;
  nowhere.m_player = jid;
  HandlePlayerLeaderBoardInfo(nowhere);
}

}  // namespace carrom
