/*
 * Checks a player's record with its notices of change, and the store that sorts friends and finds
 * them by id, address or node. The store holds the same objects as the tests, so a test can change
 * a friend in place and see whether the store still finds him.
 */
#include "records/Friend.h"

#include <gmock/gmock.h>

#include "records/FriendStore.h"

using namespace carrom;
using testing::ElementsAre;

namespace {

Handle<Friend> player(std::string name, std::string id, std::string_view address = "") {
  return make<Friend>(Gender::Unknown, std::move(name), std::move(id), address);
}

std::vector<std::string> names(const FriendStore& store) {
  std::vector<std::string> all;
  for (const auto& one : store.RealBuddyList()) all.push_back(one->FriendName);
  return all;
}

std::vector<std::string> toldBy(Notifying& record, const std::function<void()>& change) {
  std::vector<std::string> told;
  // The listening ends with this function, before the list it writes to is gone.
  const auto listening = record.PropertyChanged.listen(
      [&](const Notifying&, std::string_view name) { told.emplace_back(name); });
  change();
  return told;
}

}  // namespace

TEST(Friend, TellsOfSomePropertiesOnlyWhenTheyChange) {
  const auto one = player("Asha", "7");
  EXPECT_THAT(toldBy(*one,
                     [&] {
                       // The first four values are those the record already has, and they stay
                       // silent. Xp is told even though 0 is no change, and Money isn't told at
                       // all. The names told can differ from the members': FriendId is told as
                       // "BuddyID".
                       one->Level = 1;
                       one->FriendId = "7";
                       one->FriendName = "Asha";
                       one->AvatarImage = Friend::DEFAULT_IMAGE_MALE();
                       one->Xp = 0;
                       one->Level = 2;
                       one->FriendId = "8";
                       one->Money = 5;
                     }),
              ElementsAre("xp", "Level", "BuddyID"));
}

TEST(Friend, IsOnlineByTheStatusTextInAnyCase) {
  const auto one = player("Asha", "7");
  EXPECT_THAT(toldBy(*one,
                     [&] {
                       // In these calls the answer is true just when the friend comes online;
                       // repeating the status gives false and no second notice.
                       EXPECT_FALSE(one->setStatus(""));
                       EXPECT_TRUE(one->setStatus("ONLINE"));
                       EXPECT_TRUE(one->IsOnline());
                       EXPECT_FALSE(one->setStatus("ONLINE"));
                     }),
              ElementsAre("IsOnline"));
  one->setStatus("offline");
  EXPECT_FALSE(one->IsOnline());
}

TEST(Friend, HasThePictureOfTheGameUntilThereIsAnother) {
  const auto one = player("Asha", "7");
  EXPECT_TRUE(Friend::DEFAULT_IMAGE_MALE()->starts_with("\x89PNG"));
  EXPECT_EQ(one->AvatarImage(), Friend::DEFAULT_IMAGE_MALE());
  const PictureBytes own = make<const std::string>("own");
  one->AvatarImage = own;
  // A change of gender leaves the player's own picture alone. It shows once that picture is taken
  // away and the default returns, now the female one.
  one->SetGender(Gender::Female);
  EXPECT_EQ(one->AvatarImage(), own);
  one->AvatarImage = PictureBytes();
  EXPECT_EQ(one->AvatarImage(), Friend::DEFAULT_IMAGE_FEMALE());
}

TEST(Friend, TheUserKeepsChipsApartAndTellsOfTheNameEachTime) {
  CurrentUser user(Gender::Unknown, "guest", "");
  EXPECT_EQ(user.FriendJid->Node(), "dummyjid");
  EXPECT_THAT(toldBy(user,
                     [&] {
                       // The same name as before, yet it is told, unlike with a Friend.
                       user.FriendName = "guest";
                       user.Money = 100;
                     }),
              ElementsAre("FriendName", "Money"));
  // The user's Money hides the Friend's member of that name. Code that holds the user as a Friend
  // reaches the other one, which stays 0.
  EXPECT_EQ(static_cast<Friend&>(user).Money, 0);
}

TEST(FriendStore, KeepsTheOrderOfNamesWhateverTheirCaseAndAccents) {
  FriendStore store;
  int id = 0;
  // AddFriend answers whether the id was already there, so false means a new friend.
  for (const char* name : {"Zoe", "", "émile", "Bob", "alice", "Frank"})
    EXPECT_FALSE(store.AddFriend(player(name, "id" + std::to_string(++id))));
  // Compared by bytes, "Bob" would stand before "alice" and "émile" after "Zoe". Here é counts as
  // e, and the friend without a name comes last.
  EXPECT_THAT(names(store), ElementsAre("alice", "Bob", "émile", "Frank", "Zoe", ""));
  // Bob's record stays; the later list has no "Twin".
  EXPECT_TRUE(store.AddFriend(player("Twin", "ID4"))) << "the id is Bob's but for its case";

  store.GetFriend("ID4")->setStatus("online");
  store.GetFriend("id1")->setStatus("online");
  store.SortFriendList();
  // Those online come first, and each group keeps the order of names.
  EXPECT_THAT(names(store), ElementsAre("Bob", "Zoe", "alice", "émile", "Frank", ""));

  // A different object with another name will do: the id decides, whatever its case.
  EXPECT_TRUE(store.RemoveFriend(*player("any", "ID1")));
  EXPECT_FALSE(store.RemoveFriend(*player("any", "ID1")));
}

TEST(FriendStore, FindsAFriendWhoseIdOrAddressHasChanged) {
  FriendStore store;
  const auto asha = player("Asha", "1", "asha@guests"), bob = player("Bob", "2", "bob@guests");
  store.AddFriend(bob);
  store.AddFriend(asha);
  // Now both have the node "bob", and the old node finds nobody. Asha wins by the order of names,
  // although bob was added first. The full addresses still tell them apart.
  asha->SetJid("bob@players");
  EXPECT_FALSE(store.getFriendByNode("asha"));
  EXPECT_EQ(store.getFriendByNode("bob"), asha) << "the first in the list";
  EXPECT_EQ(store.GetFriendByJabberId("bob@guests"), bob);
  bob->FriendId = "3";
  EXPECT_FALSE(store.GetFriend("2"));
  // Removal works by the new id and takes the address along, so adding him again counts as new.
  EXPECT_TRUE(store.RemoveFriend(*bob));
  EXPECT_FALSE(store.GetFriendByJabberId("bob@guests"));
  EXPECT_FALSE(store.AddFriend(bob));
  store.ClearStore();
  // A store that has been cleared must not take in a friend whose id changes afterwards.
  asha->FriendId = "4";
  EXPECT_FALSE(store.GetFriend("4"));
}

// Each look-up that goes through the list would make this take minutes.
TEST(FriendStore, TakesFriendsByTheTensOfThousands) {
  constexpr int kMany = 50000;
  FriendStore store;
  for (int round = 0; round < 2; ++round)
    for (int i = kMany; i-- > 0;) {
      // Ids run from 99999 down to 50000, all of five digits, so names sort like numbers. Each
      // friend who comes online therefore moves to the very front, ahead of all before him. In the
      // second round each id is known and the list doesn't grow.
      const std::string id = std::to_string(kMany + i);
      EXPECT_EQ(store.AddFriend(player(id, id, id + "@guests")), round == 1);
      store.GetFriend(id)->setStatus("online");
      store.SortFriendList();
    }
  ASSERT_EQ(store.RealBuddyList().size(), std::size_t{kMany});
  EXPECT_EQ(store.RealBuddyList().front()->FriendId(), std::to_string(kMany));
}

TEST(FriendStore, FindsByAddressWithoutItsResource) {
  FriendStore store;
  // He must not turn up when an empty address or node is looked for.
  store.AddFriend(player("No address", "1"));
  const auto asha = player("Asha", "2", "fb_2@players/phone");
  store.AddFriend(asha);
  EXPECT_EQ(store.GetFriendByJabberId("fb_2@players/tablet"), asha);
  EXPECT_EQ(store.getFriendByNode("fb_2"), asha);
  // Another domain or another case is another address; unlike ids, addresses and nodes are
  // compared exactly.
  for (const char* other : {"", "fb_2@guests", "FB_2@players"})
    EXPECT_FALSE(store.GetFriendByJabberId(other));
  EXPECT_FALSE(store.getFriendByNode("FB_2"));
  EXPECT_FALSE(store.getFriendByNode(""));
  EXPECT_FALSE(store.GetFriend(""));
}
