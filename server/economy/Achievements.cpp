/*
 * Keeps a row for each goal a player has reached, and pays its reward when the player claims it.
 * The end of a match leads through announce to unlock, which compares the account with the table
 * of goals and writes the missing rows; the player then gets a notice for each new one. A request
 * for the list runs unlock too, but sends no notices. A claim looks only at the kept rows, so a
 * goal must have passed through unlock before it can be paid.
 */
#include "server/economy/Achievements.h"

#include <algorithm>

namespace carrom::server {
namespace {

int matches(const Account& account) { return account.wins + account.losses; }
int wins(const Account& account) { return account.wins; }
int streak(const Account& account) { return account.winStreak; }
int pots(const Account& account) { return account.potted; }
int level(const Account& account) { return account.level(); }

}  // namespace

struct Achievements::Goal {
  int index;         // by which it is kept
  const char* name;  // is all that the player is told of what to do
  const char* picture;
  // Reads the present figure off the account; the goal is reached at count or above.
  int (*progress)(const Account&);
  int count;
  Payment reward;

  std::string file() const { return "achievements/" + std::string(picture) + ".png"; }
};

// Kept rows refer to a goal by its index, so renumbering one here would hand its rows, claimed or
// not, to another goal. Each index has to be unique, as claim takes the first match.
const Achievements::Goal Achievements::kGoals[] = {
    {1, "Play an online match", "matches1", matches, 1, {500, 2}},
    {2, "Win an online match", "wins1", wins, 1, {1000, 5}},
    {3, "Pot 20 pieces online", "pots20", pots, 20, {1000, 5}},
    {4, "Win 3 in a row", "streak3", streak, 3, {2000, 10}},
    {5, "Reach level 3", "level3", level, 3, {2500, 10}},
    {6, "Win 10 matches", "wins10", wins, 10, {5000, 15}},
    {7, "Pot 100 pieces online", "pots100", pots, 100, {5000, 15}},
    {8, "Play 25 matches", "matches25", matches, 25, {5000, 15}},
    {9, "Win 7 in a row", "streak7", streak, 7, {15000, 30}},
    {10, "Reach level 10", "level10", level, 10, {20000, 40}},
    {11, "Pot 500 pieces online", "pots500", pots, 500, {20000, 40}},
    {12, "Win 50 matches", "wins50", wins, 50, {25000, 50}},
};

Achievements::Achievements(Services& all) : Subject(all) {
  database.migrate("achievements", {"CREATE TABLE achievements (player TEXT, goal INTEGER, "
                                    "claimed INTEGER DEFAULT 0, PRIMARY KEY (player, goal))"});
  for (const Goal& goal : kGoals) services.http.serveAsset("/" + goal.file(), goal.file());
  services.tables.matchEnded.add([this](const MatchResult& result) {
    for (const Jid& player : result.players) announce(player);
  });
  answer("carrom:iq:achievement", &Achievements::list);
  answer("carrom:iq:claimachievement", &Achievements::claim);
}

std::string Achievements::pictureOf(const Goal& goal) const { return services.http.urlOf("/" + goal.file()); }

// One call can return several goals: an account with 100 pieces potted and no rows yet gets both
// index 3 and index 7. The insert stands last in the condition, so a row is written only for a
// goal that is met, and the goal counts as new only if that row wasn't there before.
std::vector<const Achievements::Goal*> Achievements::unlock(const Account& account) {
  std::vector<const Goal*> reached;
  for (const Goal& goal : kGoals)
    if (!account.isOpponent && goal.progress(account) >= goal.count &&
        database.run("INSERT OR IGNORE INTO achievements (player, goal) VALUES (?, ?)",
                     keyOf(account.address), goal.index))
      reached.push_back(&goal);
  return reached;
}

void Achievements::announce(const Jid& player) {
  for (const Goal* goal : unlock(accounts.of(player)))
    services.push(player, "carrom:iq:broadcast:achievement", [&](Writer& query) {
      query.text("name", goal->name).text("url", pictureOf(*goal)).number("xp", goal->reward.xp);
      query.number("money", goal->reward.chips).flag("lock", false);
    });
}

Result Achievements::list(const Request& request) {
  const Account account = accounts.of(request.player);
  unlock(account);  // what was reached in another way than by a match
  return answerTo(request, [&](Writer& query) {
    for (const Goal& goal : kGoals) {
      const auto reached = database.row("SELECT claimed FROM achievements WHERE player = ? AND goal = ?",
                                        keyOf(request.player), goal.index);
      Writer row = query.child("achievement");
      row.number("index", goal.index).text("name", goal.name).text("url", pictureOf(goal));
      // A kept goal shows as full whatever the account says now: with goal 4 reached and the
      // streak back at 0, numer is still 3.
      row.number("denom", goal.count).number("numer", reached ? goal.count : goal.progress(account));
      row.flag("lock", !reached);
      if (reached && reached->number(0)) row.empty("claimed");
    }
  });
}

Result Achievements::claim(const Request& request) {
  const int index = Reader(&request.query).number<int>("index");
  const std::string player = keyOf(request.player);
  // An unknown index leaves goal at the end of the table, so it must not be read before the check
  // below.
  const Goal* goal = std::ranges::find(kGoals, index, &Goal::index);
  const auto reached =
      database.row("SELECT claimed FROM achievements WHERE player = ? AND goal = ?", player, index);
  if (goal == std::end(kGoals) || !reached) throw Refusal("You haven't reached this achievement yet.");
  if (reached->number(0)) throw Refusal("You have already claimed this reward.");
  database.run("UPDATE achievements SET claimed = 1 WHERE player = ? AND goal = ?", player, index);
  services.pay(request.player, goal->reward, "Achievement");
  return answerTo(request, [&](Writer& query) { query.number("index", index); });
}

}  // namespace carrom::server
