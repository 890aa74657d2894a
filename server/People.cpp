#include "server/People.h"

#include <algorithm>
#include <set>

#include "records/JidToIdConvertor.h"
#include "server/play/ComputerPlayers.h"

namespace carrom::server {
namespace {

constexpr std::size_t kRichest = 100, kMostWhoAreHere = 100;  // in a list
constexpr std::size_t kLongestName = 40, kLargestPicture = 1 << 20;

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

bool isSocial(const Jid& player) { return player.Node().starts_with(JidToIdConvertor::FACEBOOK_ID_PREFIX); }

}  // namespace

People::People(Services& all) : Subject(all) {
  services.loggedIn.add([this](const Jid& player) {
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
  auto listed = accounts.where("NOT isOpponent ORDER BY money DESC, address LIMIT ?", kRichest);
  const auto richest = std::ssize(listed);
  std::set<std::string> known;
  for (const Account& account : listed) known.insert(account.address.Str());
  auto others = services.tables.persons();
  others.resize(std::min(others.size(), kMostWhoAreHere));
  others.push_back(player);
  for (const Jid& other : others)
    if (known.insert(keyOf(other)).second)
      if (Account account = accounts.of(other); !account.isOpponent) listed.push_back(std::move(account));
  std::sort(listed.begin() + richest, listed.end(), [](const Account& a, const Account& b) {
    return a.money != b.money ? a.money > b.money : a.address.Str() < b.address.Str();
  });
  return listed;
}

std::vector<People::Ranked> People::rankedFor(const Jid& player) const {
  std::vector<Ranked> rows;
  for (Account& account : listedFor(player)) {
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
    const auto place =
        std::ranges::find_if(rows, [&](const Ranked& row) { return row.account.money <= computer.money; });
    const auto ahead = static_cast<std::size_t>(place - rows.begin());
    if (ahead >= top++) break;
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
  services.push(player, kContacts, [&](Writer& query) {
    for (const Account& known : listedFor(player))
      if (!known.address.BareEquals(player) || isSocial(player)) addContact(query, known);
    query.empty("end");
  });
}

void People::tellOthers(const Jid& player) {
  const Account account = accounts.of(player);
  if (account.isOpponent) return;
  for (const Jid& other : services.tables.persons())
    if (!other.BareEquals(player))
      services.push(other, kContacts, [&](Writer& query) {
        addContact(query, account);
        query.empty("end");
      });
}

Result People::playerInfo(const Request& request) {
  const Account known = accounts.of(Jid(Reader(&request.query).text("player")));
  return answerTo(request, [&](Writer& query) {
    query.number("money", known.money).number("wins", known.wins);
    query.number("totalgames", known.wins + known.losses).number("moneydiff", 0);
  });
}

Result People::leaderboard(const Request& request) {
  return answerTo(request, [&](Writer& query) {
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
    for (const auto& [rank, known] : rows)
      if (known.address.BareEquals(request.player)) query.number("myrank", rank);
  });
}

Result People::revenge(const Request& request) {  // everybody else: who hasn't won against whom?
  return answerTo(request, [&](Writer& query) {
    int rank = 0;
    for (const Account& known : listedFor(request.player))
      if (!known.address.BareEquals(request.player)) addRow(query, "player", ++rank, "id", known);
  });
}

Result People::card(const Request& request) {
  const Reader query(&request.query);
  if (const Reader card = query.child("vcard")) {
    const std::string picture = card.child("PHOTO").text("BINVAL"), name = card.text("NICKNAME");
    if (picture.size() > kLargestPicture) throw Refusal("This picture is too large.");
    services.tables.checkPace(request.player);
    accounts.setPicture(request.player, picture);
    accounts.change(request.player, [&](Account& mine) {
      if (!mine.isOpponent && !name.empty()) mine.name = shorten(name, kLongestName);
      mine.avatar = shorten(card.text("ID"), kLongestName);
    });
    tellOthers(request.player);
    return answerTo(request);
  }
  const std::string id = query.text("fb_id");
  const auto known = accounts.where("node = ? ORDER BY address LIMIT 1", id);
  return answerTo(request, [&](Writer& found) {
    found.text("fb_id", id)
        .text("vcard", known.empty() ? computerCard(id) : accounts.picture(known.front().address));
  });
}

}  // namespace carrom::server
