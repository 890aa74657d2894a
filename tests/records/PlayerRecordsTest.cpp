/*
 * Checks the order of leaderboard rows and when two invitations are equal. A row has only an
 * address and chips as text; who is online comes from KnownPlayers, whose two functions the test
 * replaces for its duration.
 */
#include "records/PlayerRecords.h"

#include <gmock/gmock.h>

#include "records/FriendStore.h"

using namespace carrom;
using testing::ElementsAre;

namespace {

Handle<LeaderboardItemInfo> row(std::string address, std::string money) {
  auto made = make<LeaderboardItemInfo>();
  made->JidStr = std::move(address);
  made->Money = std::move(money);
  return made;
}

}  // namespace

TEST(PlayerRows, StandOnlineFirstThenByChips) {
  FriendStore friends;
  friends.AddFriend(make<Friend>(Gender::Unknown, "Asha", "1", "asha@x"));
  friends.GetFriend("1")->setStatus("online");
  const auto before = std::pair(KnownPlayers::ownAddress, KnownPlayers::friends);
  KnownPlayers::ownAddress = [] { return "me@x"; };
  KnownPlayers::friends = [&] { return &friends; };

  // Among them are chips that aren't a number, an empty handle, and a friend's address with a
  // resource that the store doesn't have.
  Handles<LeaderboardItemInfo> rows = {row("a@x", "500"),  row("b@x", "no number"), {},
                                       row("c@x", "1500"), row("d@x", "500"),       row("asha@x/phone", "10"),
                                       row("me@x", "20")};
  // Negative means standing before: 1500 goes before 500, yet behind asha, who has 10 but is
  // online.
  EXPECT_LT(rows[3]->CompareTo(rows[0].get()), 0);
  EXPECT_GT(rows[3]->CompareTo(rows[5].get()), 0);
  EXPECT_LT(rows[1]->CompareTo(nullptr), 0);
  sortRows(rows);
  std::vector<std::string> order;
  for (const auto& one : rows) order.push_back(one ? one->JidStr() : "none");
  // The player's own row counts as online. Equal chips, as with a and d, keep their order;
  // unreadable chips come after all numbers, and the empty handle last.
  EXPECT_THAT(order, ElementsAre("me@x", "asha@x/phone", "c@x", "a@x", "d@x", "b@x", "none"));

  // One function refers to the local store, so it must not outlive the test.
  std::tie(KnownPlayers::ownAddress, KnownPlayers::friends) = before;
}

TEST(Invitation, EqualsAnotherToTheSameTable) {
  const GameInvitationData one(Jid("t@tables/a")), same(Jid("t@tables/b")), other(Jid("u@tables")),
      none{Jid()};
  EXPECT_TRUE(one.Equals(&same));
  EXPECT_FALSE(one.Equals(&other));
  EXPECT_FALSE(one.Equals(nullptr));
  // An invitation without an address equals itself but not one that has an address.
  EXPECT_FALSE(none.Equals(&one));
  EXPECT_TRUE(none.Equals(&none));
}
