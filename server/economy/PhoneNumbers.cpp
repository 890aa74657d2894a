/*
 * Links a ten-digit number to a player by means of a short-lived code. askCode keeps the code in
 * memory and pushes it to the player, and verify compares what comes back and writes the number to
 * the database. Only verified numbers reach the table, which of and write read.
 */
#include "server/economy/PhoneNumbers.h"

#include <random>

namespace carrom::server {

using namespace std::chrono_literals;

PhoneNumbers::PhoneNumbers(Services& all) : Subject(all) {
  database.migrate("phones", {R"(
    CREATE TABLE phones (player TEXT PRIMARY KEY, number TEXT);
    CREATE INDEX phonesByNumber ON phones (number))"});
  answer("carrom:iq:askotp", &PhoneNumbers::askCode);
  answer("carrom:iq:verifyotp", &PhoneNumbers::verify);
}

std::string PhoneNumbers::of(const Jid& player) {
  const auto kept = database.row("SELECT number FROM phones WHERE player = ?", keyOf(player));
  return kept ? kept->text(0) : "";
}

void PhoneNumbers::write(const Jid& player, Writer& overview) {
  const std::string number = of(player);
  overview.textIfAny("mobilenumber", number);
  // A player without a number looks for the empty text here, which no row holds, so the count is 0
  // and no warning appears.
  if (database.number("SELECT count(*) FROM phones WHERE number = ?", number) > 1)
    overview.text("merror", "Your mobile number is also linked to another account.");
}

Result PhoneNumbers::askCode(const Request& request) {
  const std::string number = Reader(&request.query).text("mobilenumber");
  if (number.size() != 10 || number.find_first_not_of("0123456789") != number.npos)
    throw Refusal("* Enter 10 digit mobile number");
  // The remainder runs from 0 to 8999, so the code has four digits, 1000 to 9999, and never a
  // leading zero.
  const std::string code = std::to_string(1000 + std::random_device()() % 9000);
  // Held back until the commit, so a request that fails leaves the earlier code in force. The
  // function owns copies, as it runs later than this line. A new code replaces the player's last
  // one.
  database.afterCommit([this, player = keyOf(request.player), number, code] {
    sent_[player] = {number, code, clock.steady() + 1min};
  });
  services.push(request.player, "zelvo:game:adminmessage1", [&](Writer& query) {
    query.text("head", "Your code");
    query.text("message", "Your code is " + code + ". It is good for one minute.");
  });
  return answerTo(request, [&](Writer& query) { query.text("mobilenumber", number); });
}

Result PhoneNumbers::verify(const Request& request) {
  const Reader asked(&request.query);
  const std::string player = keyOf(request.player);
  const auto sent = sent_.find(player);
  if (sent == sent_.end() || clock.steady() > sent->second.end) throw Refusal("This code has expired");
  const std::string number = sent->second.number;
  if (asked.text("mobilenumber") != number) throw Refusal("The code is for another number");
  if (trim(asked.text("otp")) != sent->second.code) throw Refusal("Wrong code");
  database.run("REPLACE INTO phones VALUES (?, ?)", player, number);
  // A code works once, but it is dropped only after the number is really stored; if that fails,
  // the player can try it again.
  database.afterCommit([this, player] { sent_.erase(player); });
  return answerTo(request, [&](Writer& query) { query.text("mobilenumber", number); });
}

}  // namespace carrom::server
