/*
 * Answers what players ask about each other and keeps their contact lists up to date. The lists
 * start from `listedFor`, to which the leaderboard adds ranks and the computer's players. A change
 * isn't sent as such: `tellOthers` notes in `unheard_` who has yet to hear of whom, and `newsFor`
 * takes a player's notes out and writes the entries as they read by then. `tellAll` does so for
 * everybody noted and then pauses, while an invitation fetches the news of one player ahead of
 * that.
 */
#include "server/People.h"

#include <algorithm>

#include "engine/drawing/PictureFile.h"
#include "records/JidToIdConvertor.h"
#include "server/play/ComputerPlayers.h"

namespace carrom::server {
namespace {

constexpr std::size_t kRichest = 100, kMostWhoAreHere = 100;  // in a list
constexpr std::size_t kLongestName = 40, kLargestPicture = 64 << 10;
constexpr int kLargestSide = 512;  // of a picture, in pixels
constexpr std::chrono::seconds kPause{1};

// Returns a writer on the new row, so that the leaderboard can chain its further columns to it.
// `address` is the name of the field that holds the player's address: `user` there, `id` in the
// list for revenge.
Writer addRow(Writer& query, std::string_view name, std::int64_t rank, std::string_view address,
              const Account& known) {
  XmlElement& row = query.empty(name);
  row.AddAttr(QName("", "rank"), std::to_string(rank));
  Writer content(row);
  content.text(address, known.address.Str()).text("name", known.name).number("money", known.money);
  content.number("xp", known.xp).number("level", known.level()).textIfAny("hash", known.avatar);
  return content;
}

constexpr const char* kContacts = "zelvo:game:contacts";

// The game's own have 200 pixels a side, and 8 kB.
void checkPicture(const std::string& bytes) {
  // Bytes above the limit are replaced by none, so they aren't parsed at all. The refusal then
  // depends on `isModest` being false for an empty file, as it does for Base64 that can't be
  // decoded, which `card` hands over as empty.
  const engine::PictureFile picture(bytes.size() <= kLargestPicture ? bytes : "");
  if (!picture.isModest() || std::max(picture.width, picture.height) > kLargestSide)
    throw Refusal("This picture is too large.");
}

bool isSocial(const Jid& player) { return player.Node().starts_with(JidToIdConvertor::FACEBOOK_ID_PREFIX); }

}  // namespace

People::People(Services& all) : Subject(all) {
  // Goes straight through `service.push`, since `services.push` would leave the stanza to
  // `afterCommit`: the news has to be on its way before this listener returns.
  services.tables.inviting.add([this](const Jid& player) {  // who then knows the name of the host
    if (const auto news = newsFor(player)) services.service.push(player, *news);
  });
  services.loggedIn.add([this](const Jid& player) {
    // The name comes first, because the contacts and the entries for the others are written from
    // the account.
    nameSocialPlayer(player);
    sendContacts(player);
    tellOthers(player);
  });
  services.left.add([this](const Jid& player) { tellOthers(player); });
  answer("zelvo:game:vcards", &People::card);
  answer("carrom:iq:playerinfo", &People::playerInfo);
  answer("carrom:iq:leaderboardplayerinfo", &People::playerInfo);
  answer("carrom:iq:leaderboard", &People::leaderboard);
  answer("carrom:iq:revenge", &People::revenge);
}

std::vector<Account> People::listedFor(const Jid& player) const {
  // Money downwards, then address upwards: the sort below and the count in `rankedFor` repeat this
  // order, and the three have to change together, or ranks won't fit their rows.
  auto listed = accounts.where("NOT isOpponent ORDER BY money DESC, address LIMIT ?", kRichest);
  const auto richest = std::ssize(listed);
  std::set<std::string> known;
  for (const Account& account : listed) known.insert(account.address.Str());
  auto others = services.tables.persons();
  // Cut before the player is added, so the own row can't be the one that falls away. A list has at
  // most 100 + 100 + 1 rows.
  others.resize(std::min(others.size(), kMostWhoAreHere));
  others.push_back(player);
  for (const Jid& other : others)
    if (known.insert(keyOf(other)).second)
      if (Account account = accounts.of(other); !account.isOpponent) listed.push_back(std::move(account));
  // Sorts only what was added behind the richest, who are in order already.
  std::sort(listed.begin() + richest, listed.end(), [](const Account& a, const Account& b) {
    return a.money != b.money ? a.money > b.money : a.address.Str() < b.address.Str();
  });
  return listed;
}

std::vector<People::Ranked> People::rankedFor(const Jid& player) const {
  std::vector<Ranked> rows;
  for (Account& account : listedFor(player)) {
    // The first 100 rows follow each other without a gap, so their index tells the rank. Behind
    // them people may be missing from the list, and the database counts: with 250 richer accounts
    // and 3 equal ones of a lower address, `ahead` is 253 and the rank 254.
    const std::int64_t ahead =
        rows.size() < kRichest
            ? std::ssize(rows)
            : database.number(
                  "SELECT (SELECT count(*) FROM accounts WHERE NOT isOpponent AND money > ?1) + "
                  "(SELECT count(*) FROM accounts WHERE NOT isOpponent AND money = ?1 AND address < ?2)",
                  account.money, account.address.Str());
    rows.push_back({ahead + 1, std::move(account)});
  }
  return rows;
}

// Those of them who are among the richest; of equals the computer's comes first.
std::vector<People::Ranked> People::withComputerPlayers(std::vector<Ranked> rows) {
  std::size_t top = kRichest;  // so many rows have their ranks without a gap
  for (Account& computer : computerAccounts()) {
    // Finds the first row that isn't richer. With persons at 500, 300 and 300, a computer's player
    // with 300 goes to index 1 and gets rank 2, and the two behind move from 2 and 3 to 3 and 4.
    const auto place =
        std::ranges::find_if(rows, [&](const Ranked& row) { return row.account.money <= computer.money; });
    const auto ahead = static_cast<std::size_t>(place - rows.begin());
    // Further down, the rank can't be told from the index. A row that is put in makes the part
    // without gaps one longer, hence the increment. Ending the loop here relies on
    // `computerAccounts` naming the richest first.
    if (ahead >= top++) break;
    // This includes the rows behind the gap: a rank of 254 becomes 255.
    for (auto behind = place; behind != rows.end(); ++behind) ++behind->rank;
    rows.insert(place, {static_cast<std::int64_t>(ahead) + 1, std::move(computer)});
  }
  return rows;
}

// A social player sends no card, and is called as the account is.
void People::nameSocialPlayer(const Jid& player) {
  if (isSocial(player))
    accounts.change(player, [&](Account& mine) { mine.name = JidToIdConvertor::getIdFromJabberId(player); });
}

// The chosen avatar stands for the hash of the picture.
void People::addContact(Writer& query, const Account& known) const {
  query.child("friend")
      .text("name", known.name)
      .text("fb_id", JidToIdConvertor::getIdFromJabberId(known.address))
      .text("jabber_id", known.address.Str())
      .textIfAny("vcard", known.avatar)
      .text("status", services.service.isHere(known.address) ? "online" : "offline")
      .number("money", known.money)
      .number("level", known.level());
}

void People::sendContacts(const Jid& player) {
  // The full list that follows holds the present entries, so news still waiting for this player is
  // dropped.
  unheard_.erase(keyOf(player));
  // The player's own entry is left out, except for a social player. An empty `end` closes the
  // list, as it does after news.
  services.push(player, kContacts, [&](Writer& query) {
    for (const Account& known : listedFor(player))
      if (!known.address.BareEquals(player) || isSocial(player)) addContact(query, known);
    query.empty("end");
  });
}

void People::tellOthers(const Jid& player) {
  // Opponents are kept out of the lists, so nobody needs to hear of them.
  if (accounts.of(player).isOpponent) return;
  for (const Jid& other : services.tables.persons())
    if (!other.BareEquals(player)) unheard_[keyOf(other)].insert(keyOf(player));
  // During the pause the notes stay, and the timer sends them. As they are sets, someone who comes
  // and goes within that second makes one entry.
  if (!isPausing_) tellAll();
}

void People::tellAll() {
  // Starts from the beginning each time, because `newsFor` removes the entry. It does so for a
  // player who has gone as well, and thus the loop ends.
  while (!unheard_.empty()) {
    const Jid player(unheard_.begin()->first);
    if (auto news = newsFor(player)) services.push(player, std::move(*news));
  }
  // A change at 0 s goes out at once; those at 0.2 s and 0.7 s wait and go out together at 1 s,
  // which begins the next pause.
  isPausing_ = true;
  clock.after(kPause, [this] {
    isPausing_ = false;
    // The flag is cleared before this, so if the sending fails, the next change tries again at
    // once.
    if (!unheard_.empty()) services.attempt([this] { tellAll(); });
  });
}

std::optional<XmlElement> People::newsFor(const Jid& player) {
  const auto unheard = unheard_.extract(keyOf(player));
  if (unheard.empty()) return {};
  return pushTo(player, kContacts, [&](Writer& query) {
    for (const std::string& changed : unheard.mapped()) addContact(query, accounts.of(Jid(changed)));
    query.empty("end");
  });
}

// The computer's players have no accounts, and their opponents at the tables have other figures there.
Account People::seen(const Jid& player) const {
  for (Account& computer : computerAccounts())
    if (computer.address.BareEquals(player)) return std::move(computer);
  return asOthersSee(accounts.of(player));
}

Result People::playerInfo(const Request& request) {
  const Account known = seen(Jid(Reader(&request.query).text("player")));
  return answerTo(request, [&](Writer& query) {
    query.number("money", known.money).number("wins", known.wins);
    query.number("totalgames", known.wins + known.losses).number("moneydiff", 0);
  });
}

Result People::leaderboard(const Request& request) {
  return answerTo(request, [&](Writer& query) {
    // `rows` is made from a copy, so persons have one rank among themselves and another with the
    // computer's players. After the loop below, 900, 700, 700 and 500 have the ranks 1, 2, 2 and
    // 4.
    auto persons = rankedFor(request.player), rows = withComputerPlayers(persons);
    // Equals share a rank: the game orders them by who is online, which would put #2 above #1.
    for (auto* listed : {&persons, &rows})
      for (std::size_t i = 1; i < std::min<std::size_t>(listed->size(), kRichest); ++i)
        if (const Ranked& above = (*listed)[i - 1]; above.account.money == (*listed)[i].account.money)
          (*listed)[i].rank = above.rank;
    for (const auto& [list, listed] : {std::pair("leader", &persons), std::pair("global_leader", &rows)})
      for (const auto& [rank, known] : *listed)
        addRow(query, list, rank, "user", known)
            .number("gems", known.gems)
            .number("totalwins", known.wins)
            .number("totalloses", known.losses)
            .number("winstreak", known.winStreak)
            .number("potscored", known.potted);
    // The player's own rank is the one among persons and computer's players together.
    for (const auto& [rank, known] : rows)
      if (known.address.BareEquals(request.player)) query.number("myrank", rank);
  });
}

Result People::revenge(const Request& request) {  // everybody else: who hasn't won against whom?
  return answerTo(request, [&](Writer& query) {
    // Counts the rows written, so leaving out the player's own makes no gap.
    int rank = 0;
    for (const Account& known : listedFor(request.player))
      if (!known.address.BareEquals(request.player)) addRow(query, "player", ++rank, "id", known);
  });
}

// Serves two requests: with a `vcard` inside, the player's own card is stored; without one, the
// card for `fb_id` is looked up.
Result People::card(const Request& request) {
  const Reader query(&request.query);
  if (const Reader card = query.child("vcard")) {
    const std::string picture = card.child("PHOTO").text("BINVAL"), name = card.text("NICKNAME");
    // Checked before anything is stored. An empty picture skips the check and is handed to
    // `setPicture` as it is.
    if (!picture.empty()) checkPicture(fromBase64(picture).value_or(""));
    services.tables.checkPace(request.player);
    accounts.setPicture(request.player, picture);
    // An empty nickname keeps the old name, and an opponent's name stays in any case; the avatar
    // is replaced even by an empty one.
    accounts.change(request.player, [&](Account& mine) {
      if (!mine.isOpponent && !name.empty()) mine.name = shorten(name, kLongestName);
      mine.avatar = shorten(card.text("ID"), kLongestName);
    });
    tellOthers(request.player);
    return answerTo(request);
  }
  const std::string id = query.text("fb_id");
  // Several addresses can share a node; the order makes the choice the same each time.
  const auto known = accounts.where("node = ? ORDER BY address LIMIT 1", id);
  const bool isPerson = !known.empty() && !known.front().isOpponent;
  // Three cases: a person's picture comes from the account, an opponent gets the computer's card
  // for the node that others see, and an unknown id is itself taken as the node.
  const std::string node = known.empty() ? id : asOthersSee(known.front()).address.Node();
  return answerTo(request, [&](Writer& found) {
    found.text("fb_id", id);
    found.text("vcard", isPerson ? accounts.picture(known.front().address) : computerCard(node));
  });
}

}  // namespace carrom::server
