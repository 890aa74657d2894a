/*
 * Keeps tokens as a ledger of gains and charges, with no stored balance. The sum is taken anew
 * each time, so rows must stay even when `history` no longer lists them. Both `add` and `history`
 * go through `of` first, which enters the welcome gift for a player without rows.
 */
#include "server/economy/Tokens.h"

#include "server/economy/Calendar.h"

namespace carrom::server {
namespace {

constexpr int kWelcomeGift = 20, kLongestHistory = 100;
constexpr const char* kAdd = "INSERT INTO tokens (player, amount, reason, time) VALUES (?, ?, ?, ?)";

}  // namespace

Tokens::Tokens(Services& all) : Subject(all) {
  database.migrate("tokens", {R"(
    CREATE TABLE tokens (id INTEGER PRIMARY KEY, player TEXT, amount INTEGER, reason TEXT, time INTEGER);
    CREATE INDEX tokensByPlayer ON tokens (player))"});
  answer("carrom:iq:tokentransaction", &Tokens::history);
}

std::int64_t Tokens::of(const Jid& player) {
  if (!database.row("SELECT 1 FROM tokens WHERE player = ? LIMIT 1", keyOf(player)))
    database.run(kAdd, keyOf(player), kWelcomeGift, "Welcome gift", clock.seconds());
  return database.number("SELECT sum(amount) FROM tokens WHERE player = ?", keyOf(player));
}

void Tokens::add(const Jid& player, int amount, const std::string& reason) {
  // Asking `of` brings the gift in before the first charge: a new player has 20, and -5 leaves 15.
  // Spending down to exactly 0 is allowed.
  if (of(player) + amount < 0) throw Refusal("You don't have enough tokens.");
  database.run(kAdd, keyOf(player), amount, reason, clock.seconds());
}

Result Tokens::history(const Request& request) {
  // Called for its gift alone, so that a new player's list isn't empty.
  of(request.player);
  return answerTo(request, [&](Writer& query) {
    Writer list = query.child("transactions");
    for (const Row& row : database.rows("SELECT amount, reason, time FROM tokens WHERE player = ? "
                                        "ORDER BY id DESC LIMIT ?",
                                        keyOf(request.player), kLongestHistory))
      list.child("transaction")
          .text("money", (row.number(0) > 0 ? "+" : "") + std::to_string(row.number(0)))
          .text("datetime", dateTimeOf(row.number(2)))
          .text("status", row.text(1));
  });
}

}  // namespace carrom::server
