#include "server/StandardAnswers.h"

#include <algorithm>
#include <memory>

#include "base/Settings.h"
#include "server/Accounts.h"
#include "server/GameService.h"
#include "server/Tables.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppTask.h"

namespace carrom::server {
namespace {

using X = XmppConstants;
using Result = std::optional<XmlElement>;

constexpr std::int64_t kFreshStart = 1000;  // chips for who can't pay the lowest stake
constexpr std::size_t kLongestName = 40, kLargestPicture = 1 << 20;
constexpr const char* kPhrases[] = {"Hello!",       "Good luck!", "Nice shot!", "Oops...",
                                    "Well played!", "Hurry up!",  "Thank you!", "One more game?"};

struct Services {
  GameService& service;
  Accounts accounts;
  Opponents opponents;
  Tables tables;

  Services(GameService& running, TableTimes times, const Premises& premises)
      : service(running),
        accounts(premises.folder),
        opponents(premises.game, premises.folder / "opponents", running.port()),
        tables(running, accounts, opponents, times) {
    // No player speaks under the address of a table, nor in the form of the service's pushes and answers.
    running.admits = [this](const Jid& player, const std::string& password) {
      return player.Domain() != setting("game_domain") && accounts.admits(player, password);
    };
    running.carries = [](const XmlElement& stanza) { return stanza.Name() == X::QN_MESSAGE; };
    running.inUse = [this] { return !tables.persons().empty(); };
    running.arrived.add([this](const Jid& player) { welcome(player); });
    accounts.changed.add([this](const Jid& player) { sendMoney(player); });
    tables.stoodUp.add([this](const Jid& player) { helpOut(player); });
  }

  void pushFromService(const Jid& player, std::string_view ns, const std::function<void(Writer&)>& fill) {
    XmlElement iq = XmppTask::MakeIq(X::STR_SET, player, "welcome");
    Writer query(iq.AddElement(XmlElement(QName(ns, "query"), true)));
    fill(query);
    service.push(player, iq);
  }

  // Tells players who come what they own, how the game is set up, and whom they can play with.
  void welcome(const Jid& player) {
    accounts.of(player).address = player;
    pushFromService(player, "carrom:iq:gamestuff", [](Writer& query) {
      query.text("defaultmode", "freestyle").number("minimumchips", kStakes[0]);
    });
    sendMoney(player);
    helpOut(player);
    pushFromService(player, "zelvo:game:contacts", [&](Writer& query) {
      for (const auto& [address, known] : accounts.all())
        if (!known.address.BareEquals(player) && !known.isOpponent) {
          query.child("friend")
              .text("name", known.name)
              .text("fb_id", known.address.Node())
              .text("jabber_id", address)
              .text("status", service.isHere(known.address) ? "online" : "offline")
              .number("money", known.money)
              .number("level", known.level());
        }
      query.empty("end");
    });
  }
  // Nobody stays without chips.
  void helpOut(const Jid& player) {
    Account& account = accounts.of(player);
    if (account.money >= kStakes[0] || !service.isHere(player)) return;
    account.money += kFreshStart;
    accounts.save();
    sendMoney(player, "Achievement");
  }
  void sendMoney(const Jid& player, const char* message = "Balance") {
    const Account& account = accounts.of(player);
    pushFromService(player, "carrom:iq:updatemoney", [&](Writer& query) {
      query.number("default", kStakes[0]).number("money", account.money).number("gems", account.gems);
      query.number("wins", account.wins).number("lost", account.losses);
      query.number("potscored", account.potted).number("winstreak", account.winStreak);
      query.text("message", message).number("level", account.level()).number("xp", account.xp);
      query.number("percentage", account.levelPercent());
      for (const char* mode : {"blackwhitemode", "freestylemode", "practicemode", "ingametutorial"})
        query.child(mode).flag("bool", true);
      query.number("practicecount", 3);
      addStakes(query);
    });
  }

  static void addStakes(Writer& query) {
    for (const int stake : kStakes)
      query.child("levels").number("level", stake).number("ticketcost", stake).flag("enabled", true);
  }

  Result stakes(const Request& request) { return answerTo(request, addStakes); }

  Result playerInfo(const Request& request) {
    const Account& known = accounts.of(Jid(Reader(&request.query).text("player")));
    return answerTo(request, [&](Writer& query) {
      query.number("money", known.money).number("wins", known.wins);
      query.number("totalgames", known.wins + known.losses).number("moneydiff", 0);
    });
  }

  std::vector<const Account*> ranked() const {
    std::vector<const Account*> rows;
    for (const auto& [address, account] : accounts.all())
      if (!account.isOpponent) rows.push_back(&account);
    std::stable_sort(rows.begin(), rows.end(), [](auto* a, auto* b) { return a->money > b->money; });
    return rows;
  }

  static Writer addRow(Writer& query, std::string_view name, std::size_t rank, std::string_view address,
                       const Account& known) {
    XmlElement& row = query.empty(name);
    row.AddAttr(QName("", "rank"), std::to_string(rank));
    Writer content(row);
    content.text(address, known.address.BareJid().Str())
        .text("name", known.name)
        .number("money", known.money);
    content.number("xp", known.xp).number("level", known.level());
    return content;
  }

  Result leaderboard(const Request& request) {
    return answerTo(request, [&](Writer& query) {
      const auto rows = ranked();
      for (const char* list : {"leader", "global_leader"})
        for (std::size_t i = 0; i < rows.size(); ++i)
          addRow(query, list, i + 1, "user", *rows[i])
              .number("gems", rows[i]->gems)
              .number("totalwins", rows[i]->wins)
              .number("totalloses", rows[i]->losses)
              .number("winstreak", rows[i]->winStreak)
              .number("potscored", rows[i]->potted);
      for (std::size_t i = 0; i < rows.size(); ++i)
        if (rows[i]->address.BareEquals(request.player)) query.number("myrank", static_cast<int>(i) + 1);
    });
  }

  Result revenge(const Request& request) {  // everybody else: who hasn't won against whom?
    return answerTo(request, [&](Writer& query) {
      std::size_t rank = 0;
      for (const Account* known : ranked())
        if (!known->address.BareEquals(request.player)) addRow(query, "player", ++rank, "id", *known);
    });
  }

  Result phrases(const Request& request) {
    return answerTo(request, [](Writer& query) {
      for (const char* phrase : kPhrases) query.text("pdm", phrase);
    });
  }

  Result card(const Request& request) {
    const Reader query(&request.query);
    const std::string id = query.text("fb_id");
    if (const Reader card = query.child("vcard")) {
      Account& mine = accounts.of(request.player);
      const std::string picture = card.child("PHOTO").text("BINVAL"), name = card.text("NICKNAME");
      if (picture.size() > kLargestPicture) throw Refusal("This picture is too large.");
      mine.picture = picture;
      if (!mine.isOpponent && !name.empty()) mine.name = shorten(name, kLongestName);
      mine.avatar = shorten(card.text("ID"), kLongestName);
      accounts.save();
      return answerTo(request);
    }
    return answerTo(request, [&](Writer& answer) {
      answer.text("fb_id", id);
      const auto& all = accounts.all();
      const auto known = std::find_if(all.begin(), all.end(),
                                      [&](const auto& row) { return row.second.address.Node() == id; });
      answer.text("vcard", known == all.end() ? "" : known->second.picture);
    });
  }
};

Result nothing(const Request&) { return {}; }
Result accepted(const Request& request) { return answerTo(request); }

}  // namespace

void addStandardAnswers(GameService& service, TableTimes times, const Premises& premises) {
  const auto all = std::make_shared<Services>(service, times, premises);
  const auto ofTables = [&](auto answer) {
    return [all, answer](const Request& request) { return (all->tables.*answer)(request); };
  };
  const auto ofServices = [&](auto answer) {
    return [all, answer](const Request& request) { return (*all.*answer)(request); };
  };
  const std::pair<std::string_view, GameService::Answer> rows[] = {
      {X::ns_relay, nothing},  // a ping
      {X::NS_DEVICETOKEN, nothing},
      {"zelvo:iq:payment", accepted},
      {"carrom:iq:ledgerdata", accepted},
      {"game:iq:promotions", accepted},
      {"game:iq:pdm", ofServices(&Services::phrases)},
      {"zelvo:game:vcards", ofServices(&Services::card)},
      {"carrom:iq:levels", ofServices(&Services::stakes)},
      {"zelvo:iq:zelvogamelevels", ofServices(&Services::stakes)},
      {"carrom:iq:playerinfo", ofServices(&Services::playerInfo)},
      {"carrom:iq:leaderboardplayerinfo", ofServices(&Services::playerInfo)},
      {"carrom:iq:leaderboard", ofServices(&Services::leaderboard)},
      {"carrom:iq:revenge", ofServices(&Services::revenge)},
      {"carrom:iq:jointable", ofTables(&Tables::join)},
      {"carrom:iq:createtable", ofTables(&Tables::create)},
      {"carrom:iq:invitations", ofTables(&Tables::invitations)},
      {"carrom:iq:invitefriend", ofTables(&Tables::invite)},
      {"carrom:iq:invitereply", ofTables(&Tables::replyInvitation)},
      {"game:iq:activetable", ofTables(&Tables::activeTable)},
      {"game:iq:joinactivetable", ofTables(&Tables::comeBack)},
      {"game:iq:playertableinfo", ofTables(&Tables::whereIs)},
      {"carrom:iq:leavetable", ofTables(&Tables::leave)},
      {"carrom:iq:cancelmatchmaking", ofTables(&Tables::leave)},
      {"carrom:iq:standup", ofTables(&Tables::standUp)},
      {"carrom:iq:chooseindex", ofTables(&Tables::seat)},
      {"carrom:iq:sendshot", ofTables(&Tables::shot)},
      {"carrom:iq:playagain", ofTables(&Tables::playAgain)},
      {"carrom:iq:pleasewait", ofTables(&Tables::pleaseWait)},
      {"game:iq:chatactions", ofTables(&Tables::chatAction)},
      {"game:iq:chataction", accepted},
  };
  for (const auto& [ns, answer] : rows) service.answers.emplace(ns, answer);
}

}  // namespace carrom::server
