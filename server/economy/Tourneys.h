#pragma once

#include "server/Services.h"
#include "server/economy/TourneyEvent.h"

namespace carrom::server {

// Events from entry to prize, for play money. It believes a score. A result belongs to the player's last
// entry and counts once; the best play ranks, among persons and the computer's players. Three minutes after
// its end an event is paid, once: that is done when somebody next asks, so it needs no running service.
//
// The answer to an entry may be lost with the connection. So an entry is given back when nothing was heard of
// its play, and the player, after another login, looks at the events or enters again.
class Tourneys : public Subject {
 public:
  explicit Tourneys(Services& all);

 private:
  struct Standing {
    Jid player;
    std::string name;
    TourneyEvent::Score score;
    bool isComputer;
  };
  std::vector<Standing> rankingOf(const TourneyEvent& event);  // the best first
  int playsOf(const Jid& player, const TourneyEvent& event);
  bool isPaid(const TourneyEvent& event);
  void payEndedEvents();
  void hearOfPlay(const Jid& player, const std::string& eventId);
  void giveBackLostEntry(const Jid& player);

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
