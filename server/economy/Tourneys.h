#pragma once

#include "server/Services.h"
#include "server/economy/TourneyEvent.h"

namespace carrom::server {

// Events from entry to prize, for play money. It believes a score. A result belongs to the player's last
// entry and counts once; the best play ranks, among persons and the computer's players. Three minutes after
// its end an event is paid, once: that is done when somebody next asks, so it needs no running service.
//
// The answer to an entry may be lost with the connection, or come too late for the player's patience. So an
// entry is given back when nothing was heard of its play, and the player enters again, or looks at the events
// after another login. A result that comes after the prizes are paid gives its tokens back.
class Tourneys : public Subject {
 public:
  explicit Tourneys(Services& all);

 private:
  struct Standing {
    Jid player;
    std::string name;
    std::int64_t rating;
    bool isComputer;
    int rank = 0;  // from 1 on
  };
  std::vector<Standing> computersIn(const TourneyEvent& event);
  std::vector<Standing> ranking(const TourneyEvent& event, int first, int last);  // those of these ranks
  int rankOf(const Jid& player, const TourneyEvent& event);                       // 0 for who has no result
  int countIn(const TourneyEvent& event);                                         // of those who have a rank

  int playsOf(const Jid& player, const TourneyEvent& event);
  std::optional<Row> lastPlayOf(const Jid& player, const TourneyEvent& event);  // its id, score and finish
  bool isOver(const TourneyEvent& event);
  void payEndedEvents();
  void hearOfPlay(const Jid& player, const std::string& eventId);
  void giveBackUnheardEntry(const Jid& player, bool onlyAfterLogin);
  void giveBackLateEntry(const Request& result);

  void writeEvent(const Jid& player, const TourneyEvent& event, Writer row);
  void writePastPlays(const Jid& player, Writer list);
  void writeWallet(const Jid& player, Writer list);

  Result overview(const Request& request);
  Result wallet(const Request& request);
  Result leaderboard(const Request& request);
  Result enter(const Request& request);
  Result shots(const Request& request);
  Result result(const Request& request);
  Result leave(const Request& request);
};

}  // namespace carrom::server
