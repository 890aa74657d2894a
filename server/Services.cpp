/*
 * Builds the parts of the service and ties them to the hooks and events of `GameService`. Answers
 * and listeners run in database transactions: an exception from an answer passes on to
 * `GameService::handle`, which makes an error of it, while `attempt` logs it and goes on. What is
 * pushed from here is handed to `afterCommit`, so players hear of changes once these are kept.
 */
#include "server/Services.h"

#include "base/Log.h"
#include "base/Settings.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppTask.h"

namespace carrom::server {
namespace {

using X = XmppConstants;

constexpr std::int64_t kFreshStart = 1000;  // chips for who can't pay the lowest stake

}  // namespace

void writeStakes(Writer& query) {
  for (const int stake : kStakes)
    query.child("levels").number("level", stake).number("ticketcost", stake).flag("enabled", true);
}

// Only builds the stanza; the caller decides how it is sent.
XmlElement pushTo(const Jid& player, std::string_view ns, const Fill& fill) {
  XmlElement iq = XmppTask::MakeIq(X::STR_SET, player, "welcome");
  Writer query(iq.AddElement(XmlElement(QName(ns, "query"), true)));
  if (fill) fill(query);
  return iq;
}

Services::Services(GameService& running, TableTimes times, const Premises& premises)
    : service(running),
      clock(running.clock),
      database(premises.folder.empty() ? "" : premises.folder / "accounts.db"),
      accounts(database, premises.folder),
      opponents(premises.game, premises.folder / "opponents", running.port()),
      tables(running, database, accounts, opponents, times),
      http(running, premises.httpPort) {
  database.migrate("levels", {"CREATE TABLE knownLevels (player TEXT PRIMARY KEY, level INTEGER)"});
  // No player speaks under the address of a table, nor in the form of the service's pushes and answers.
  service.admits = [this](const Jid& player, const std::string& password) {
    if (player.Domain() == setting("game_domain") || !accounts.admits(player, password)) return false;
    // The mark keeps these accounts out of contacts and leaderboards.
    if (opponents.logsInWith(password))
      attempt([&] { accounts.change(player, [](Account& account) { account.isOpponent = true; }); });
    return true;
  };
  service.carries = [this](const XmlElement& stanza) {
    // An `iq` from one player to another isn't carried, so `GameService::handle` treats it as a
    // question to the service.
    return stanza.Name() == X::QN_MESSAGE && tables.carries(stanza);
  };
  service.inUse = [this] { return !tables.persons().empty(); };
  service.arrived.add([this](const Jid& player) { welcome(player); });
  service.left.add([this](const Jid& player) { left(player); });
  tables.paid.add([this](const Jid& player) { sendMoney(player); });
  // At the table the chips may have run out, and news of a new level was held back until now.
  tables.stoodUp.add([this](const Jid& player) {
    helpOut(player);
    tellLevel(player);
  });
  clock.after({}, [this] { keepSpare(); });  // behind the tables that the subjects add
}

void Services::keepSpare() {
  // The next round is booked before the work, so an exception from it doesn't end the series.
  clock.after(std::chrono::minutes(1), [this] { keepSpare(); });
  database.keepSpare();
}

Services::~Services() {
  while (!subjects_.empty()) subjects_.pop_back();  // the later ones may use the earlier
}

void Services::PlayerEvent::add(std::function<void(const Jid&)> listener) {
  // Each listener has an attempt of its own, so one that fails doesn't keep the others from their
  // turn.
  event_.add([this, listener = std::move(listener)](const Jid& player) {
    services_.attempt([&] { listener(player); });
  });
}

void Services::answer(std::string_view ns, GameService::Answer call) {
  service.answers[std::string(ns)] = [this, call = std::move(call)](const Request& request) {
    Result result;
    database.transaction([&] { result = call(request); });
    return result;
  };
}

bool Services::attempt(const std::function<void()>& work) try {
  database.transaction(work);
  return true;
} catch (const std::exception& failure) {
  log(std::string("Game service: ") + failure.what());
  return false;
}

void Services::push(const Jid& player, std::string_view ns, const Fill& fill) {
  // Spares the work of `fill`, which may read the database, when the player isn't here.
  if (service.isHere(player)) push(player, pushTo(player, ns, fill));
}

void Services::push(const Jid& player, XmlElement stanza) {
  // The stanza is finished now and kept by value; whether the player is still here is seen again
  // when it is sent.
  database.afterCommit([this, player, stanza = std::move(stanza)] { service.push(player, stanza); });
}

void Services::sendMoney(const Jid& player, const std::string& message, const Fill& more) {
  push(player, "carrom:iq:updatemoney", [&](Writer& query) {
    // `fill` runs at once, inside the caller's transaction, so after `pay` these are the new
    // figures.
    const Account account = accounts.of(player);
    query.number("default", kStakes[0]).number("money", account.money).number("gems", account.gems);
    query.number("wins", account.wins).number("lost", account.losses);
    query.number("potscored", account.potted).number("winstreak", account.winStreak);
    query.text("message", message).number("level", account.level()).number("xp", account.xp);
    query.number("percentage", account.levelPercent());
    if (more) more(query);
    // Lets the subjects add their own fields to the same stanza.
    writingMoney(player, query);
    for (const char* mode : {"blackwhitemode", "freestylemode", "practicemode", "ingametutorial"})
      query.child(mode).flag("bool", true);
    query.number("practicecount", 3);
    writeStakes(query);
  });
}

bool Services::canPay(const Jid& player, const Payment& payment) const {
  const Account account = accounts.of(player);
  // Chips lying on a table can't be spent: with 1000 chips and 300 at stake, a payment of -700
  // passes and one of -800 doesn't. A payment that takes no chips isn't held up by the stakes.
  return account.gems + payment.gems >= 0 &&
         (payment.chips >= 0 || account.money - tables.atStake(player) + payment.chips >= 0);
}

void Services::pay(const Jid& player, const Payment& payment, const std::string& message, const Fill& more) {
  // Tries again with the chips alone: if these could be paid, the gems are lacking. If both are
  // short, the text asks for chips. Nothing has been changed at this point.
  if (!canPay(player, payment)) throw Refusal(canPay(player, {payment.chips}) ? "buy_gems" : "buy_chips");
  accounts.change(player, [&](Account& account) {
    account.money += payment.chips;
    account.gems += payment.gems;
    account.xp += payment.xp;
  });
  // Without a message the player isn't told from here, and the caller has to see to it.
  if (!message.empty()) sendMoney(player, message, more);
}

// Tells players who come how the game is set up and what they own.
void Services::welcome(const Jid& player) {
  // The set-up and the money go first, and `loggedIn` comes last, so what the subjects push
  // follows them. The steps are separate attempts: if one fails, the others still take place.
  attempt([&] {
    push(player, "carrom:iq:gamestuff", [&](Writer& query) {
      query.text("defaultmode", "freestyle").number("minimumchips", kStakes[0]);
      writingSetUp(player, query);
    });
    sendMoney(player);
  });
  helpOut(player);
  tellLevel(player);
  loggedIn(player);
}

// Nobody stays without chips.
void Services::helpOut(const Jid& player) {
  attempt([&] {
    // Chips that are left stay: 40, if that is below the lowest stake, become 1040.
    if (service.isHere(player) && accounts.of(player).money < kStakes[0])
      pay(player, {.chips = kFreshStart}, "Achievement");
  });
}

// Once for each new level, and not while the player still sits at a table.
void Services::tellLevel(const Jid& player) {
  attempt([&] {
    const int level = accounts.of(player).level();
    // The first time, the present level is noted without a bonus; later the row is there and stays
    // as it is.
    database.run("INSERT OR IGNORE INTO knownLevels VALUES (?, ?)", keyOf(player), level);
    if (tables.isSeated(player) || !service.isHere(player)) return;
    // Changes a row only upwards. From a known 3 to 5 there is one notice, and the next call finds
    // 5 < 5 false and sends none. Returning early above leaves the old level in place, so the
    // notice is put off, not lost.
    if (database.run("UPDATE knownLevels SET level = ?1 WHERE player = ?2 AND level < ?1", level,
                     keyOf(player)))
      push(player, "zelvo:game:adminmessage", [](Writer& query) { query.text("type", "levelbonus"); });
  });
}

}  // namespace carrom::server
