/*
 * Hands out invite codes and pays tokens to both sides when one is redeemed. A player's code is
 * made when write first needs it, and redeem finds the inviter by it. Redeeming leaves a row in
 * referrals and pays the invited player at once; the same row then shows up in the inviter's list
 * of rewards, where claim pays it out and marks it.
 */
#include "server/economy/InviteCodes.h"

#include <random>

#include "server/economy/Calendar.h"
#include "server/economy/Portraits.h"
#include "server/economy/Tokens.h"

namespace carrom::server {
namespace {

constexpr int kReward = 10, kLongestList = 100;

std::string randomCode() {
  // I, L, O, 0 and 1 are left out. The 31 signs that remain give 31^6, about 887 million codes.
  constexpr std::string_view kLetters = "ABCDEFGHJKMNPQRSTUVWXYZ23456789";  // none looks like another
  std::random_device random;
  std::string code(6, ' ');
  for (char& letter : code) letter = kLetters[random() % kLetters.size()];
  return code;
}

}  // namespace

// The keys carry the rules: player as the key of referrals allows one redemption each, and UNIQUE
// keeps two players from sharing a code. NOCASE lets a code be typed in small letters.
InviteCodes::InviteCodes(Services& all) : Subject(all) {
  database.migrate("codes", {R"(
    CREATE TABLE inviteCodes (player TEXT PRIMARY KEY, code TEXT UNIQUE COLLATE NOCASE);
    CREATE TABLE referrals (player TEXT PRIMARY KEY, inviter TEXT, time INTEGER, claimed INTEGER DEFAULT 0);
    CREATE INDEX referralsByInviter ON referrals (inviter))"});
  answer("carrom:iq:redeemcode", &InviteCodes::redeem);
  answer("carrom:iq:rewarddata", &InviteCodes::rewards);
  answer("carrom:iq:reward", &InviteCodes::claim);
}

// For a new player the first pass finds nothing and inserts, and the second reads the row back. If
// the drawn code belongs to someone else, the insert is ignored and the next pass draws again.
std::string InviteCodes::codeOf(const Jid& player) {
  for (;;) {  // until one is drawn that nobody has
    if (const auto own = database.row("SELECT code FROM inviteCodes WHERE player = ?", keyOf(player)))
      return own->text(0);
    database.run("INSERT OR IGNORE INTO inviteCodes VALUES (?, ?)", keyOf(player), randomCode());
  }
}

void InviteCodes::write(const Jid& player, Writer& overview) {
  const std::string code = codeOf(player);
  overview.text("invite_code", code).text("supportid", code);
  overview.text("invite_reward", fill("When a friend redeems your code, each of you gets {0} tokens.",
                                      {std::to_string(kReward)}));
  // The two marks are independent: the first concerns the player as the one invited, the second as
  // the inviter with at least one unclaimed reward.
  if (database.row("SELECT 1 FROM referrals WHERE player = ?", keyOf(player)))
    overview.empty("already_redeemed");
  if (database.row("SELECT 1 FROM referrals WHERE inviter = ? AND NOT claimed LIMIT 1", keyOf(player)))
    overview.empty("claimable");
}

Result InviteCodes::redeem(const Request& request) {
  const std::string player = keyOf(request.player), code = Reader(&request.query).text("code");
  const auto inviter = database.row("SELECT player FROM inviteCodes WHERE code = ?", trim(code));
  if (!inviter) throw Refusal("There is no such invite code.");
  if (inviter->text(0) == player) throw Refusal("This is your own code. Share it with a friend.");
  // The insert is also the test for an earlier redemption, so it has to come before the tokens are
  // added.
  if (!database.run("INSERT OR IGNORE INTO referrals (player, inviter, time) VALUES (?, ?, ?)", player,
                    inviter->text(0), clock.seconds()))
    throw Refusal("You have already redeemed a code.");
  services.subject<Tokens>().add(request.player, kReward, "Invite code redeemed");
  return answerTo(request, [](Writer& query) { query.text("rtype", "TOKEN").number("reward", kReward); });
}

Result InviteCodes::rewards(const Request& request) {
  return answerTo(request, [&](Writer& query) {
    // Unclaimed rewards come first, as claimed is 0 for them, and within each group the newest.
    // With more than 100 rows it is therefore the oldest claimed ones that drop out first.
    for (const Row& row : database.rows("SELECT player, time, claimed FROM referrals WHERE inviter = ? "
                                        "ORDER BY claimed, rowid DESC LIMIT ?",
                                        keyOf(request.player), kLongestList)) {
      const Account invited = accounts.of(Jid(row.text(0)));
      Writer reward = query.child("reward");
      reward.text("id", row.text(0)).text("name", invited.name).text("date", dateOf(row.number(1)));
      reward.text("imageurl", services.subject<Portraits>().urlOf(invited.address)).number("amount", kReward);
      if (row.number(2)) reward.empty("claim");
    }
  });
}

Result InviteCodes::claim(const Request& request) {
  const std::string invited = Reader(&request.query).text("userid");
  // Check and mark are one statement: it changes a row only if this player invited that one and
  // hasn't claimed yet. A repeated claim changes nothing and is refused before any tokens are
  // added.
  if (!database.run("UPDATE referrals SET claimed = 1 WHERE player = ? AND inviter = ? AND NOT claimed",
                    invited, keyOf(request.player)))
    throw Refusal("There is no such reward to claim.");
  services.subject<Tokens>().add(request.player, kReward, "Invited " + accounts.of(Jid(invited)).name);
  return answerTo(request, [&](Writer& query) {
    query.text("rtype", "TOKEN").text("userid", invited).number("reward", kReward);
  });
}

}  // namespace carrom::server
