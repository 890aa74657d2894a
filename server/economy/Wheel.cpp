/*
 * Draws one of twelve weighted prizes for a player and pays it once. A row in spins carries the
 * state between the two steps: write draws a slice and stores it with a NULL day, and claim fills
 * in the day and pays. While the day is NULL, write shows the stored slice again, so asking anew
 * can't change the luck.
 */
#include "server/economy/Wheel.h"

#include <random>

#include "server/economy/Calendar.h"
#include "server/economy/Tokens.h"

namespace carrom::server {
namespace {

struct Slice {
  bool isTokens;
  int amount;
  int odds;  // of a hundred
};
// The index in this table is what spins stores and what the game gets as spinselecteditem, so a
// new order changes prizes that wait for their claim. The odds add up to 100.
constexpr Slice kSlices[] = {{false, 250, 12}, {true, 2, 12}, {false, 1000, 10}, {true, 10, 8},
                             {false, 500, 12}, {true, 3, 12}, {false, 5000, 2},  {true, 5, 10},
                             {false, 750, 10}, {true, 25, 2}, {false, 2000, 6},  {true, 15, 4}};

int drawSlice() {
  std::vector<int> odds;
  for (const Slice& slice : kSlices) odds.push_back(slice.odds);
  std::random_device random;
  return std::discrete_distribution(odds.begin(), odds.end())(random);
}

}  // namespace

Wheel::Wheel(Services& all) : Subject(all) {
  // The last prize of each player, and the day of its claim.
  database.migrate("wheel",
                   {"CREATE TABLE spins (player TEXT PRIMARY KEY, slice INTEGER, claimedOn INTEGER)"});
  answer("carrom:iq:bonus", &Wheel::claim);
}

void Wheel::write(const Jid& player, Writer& overview) {
  const auto last = database.row("SELECT slice, claimedOn FROM spins WHERE player = ?", keyOf(player));
  const bool waits = last && last->isNull(1);
  // A clock that is set back by a day brings no second prize; a claim still later was made by a wrong clock.
  const std::int64_t today = dayOf(clock.seconds()), tomorrow = today + 1;
  // After a claim on day 100 there is nothing new on days 99 and 100, and a new draw on day 101.
  // On day 98 the claim lies beyond tomorrow, so it is ignored.
  if (last && !waits && last->number(1) >= today && last->number(1) <= tomorrow) return;
  const int drawn = waits ? last->integer(0) : drawSlice();
  if (!waits) database.run("REPLACE INTO spins VALUES (?, ?, NULL)", keyOf(player), drawn);

  Writer spin = overview.child("spin");
  spin.number("spinselecteditem", drawn);
  Writer list = spin.child("spinlist");
  for (const Slice& slice : kSlices)
    list.child("spinitem")
        .text("spintype", slice.isTokens ? "TOKEN" : "GOLD")
        .number("spinval", slice.amount);
}

Result Wheel::claim(const Request& request) {
  const std::string player = keyOf(request.player);
  const auto drawn = database.row("SELECT slice FROM spins WHERE player = ? AND claimedOn IS NULL", player);
  if (!drawn) throw Refusal("There is no prize to claim. The wheel turns once a day.");
  // The claim is noted before the prize is paid, so a second request finds no row with a NULL day.
  database.run("UPDATE spins SET claimedOn = ? WHERE player = ?", dayOf(clock.seconds()), player);
  // The remainder keeps a stored index inside the table even if the table has become shorter.
  const Slice& prize = kSlices[static_cast<std::size_t>(drawn->number(0)) % std::size(kSlices)];
  if (prize.isTokens)
    services.subject<Tokens>().add(request.player, prize.amount, "Daily spin");
  else
    services.pay(request.player, {.chips = prize.amount}, "Balance");  // the game has its own dialog
  return answerTo(request);
}

}  // namespace carrom::server
