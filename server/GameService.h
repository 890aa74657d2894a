#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "base/Event.h"
#include "base/Jid.h"
#include "server/Clock.h"
#include "xmpp/Fields.h"

namespace asio {
class io_context;
}

namespace carrom::server {

class Session;

// What a player asks of the service or of a table.
struct Request {
  const Jid& player;  // the full address of who asks
  const Jid& to;      // the service or the table; empty when the player names nobody
  const XmlElement& iq;
  const XmlElement& query;  // the first child
  Jid& from;                // who answers; `to`, unless an answer changes it
};

using Result = std::optional<XmlElement>;  // the `query` to answer with, or none for an empty answer
using Fill = std::function<void(Writer&)>;

// A `query` to answer with, in the request's namespace.
XmlElement answerTo(const Request& request, const Fill& fill = {});

// Thrown by an answer: the player gets an `error` in the request's namespace, with this text.
struct Refusal : std::runtime_error {
  std::optional<int> code;         // an attribute of the `error`
  std::vector<XmlElement> beside;  // further children of the `iq`
  Fill children;  // of the `error`; it is called when the answer has ended, so it owns its data

  explicit Refusal(const std::string& text, std::optional<int> itsCode = {}, Fill itsChildren = {})
      : std::runtime_error(text), code(itsCode), children(std::move(itsChildren)) {}
};

inline constexpr const char* kNotKept = "This can't be saved now. Please try again later.";

// Whether a player may log in as that: each part is short, and has nothing that would read as another part.
bool isPlayerAddress(const Jid& address);

// The other end of the game's connection, for one machine: lets players in, answers what they ask from a
// table by namespace, carries what they send each other, and pushes what it is told to. Whoever asks for
// something unknown gets an error. Every address that is no player's is the service's.
//
// It runs on a thread of its own. Everything but `port` and `run` is called there:
//
//   service.run([&] { service.push(player, stanza); });
class GameService {
 public:
  // On the loopback interface; 0 takes a free port. `prepare` is called before anybody is let in.
  using Prepare = std::function<void(GameService&)>;
  explicit GameService(std::uint16_t port = 0, const Prepare& prepare = {});
  ~GameService();
  GameService(const GameService&) = delete;
  GameService& operator=(const GameService&) = delete;

  std::uint16_t port() const { return port_; }

  // Runs a call on the service's thread, and returns or throws what it does.
  template <class Call>
  auto run(Call call) {
    std::packaged_task<decltype(call())()> task(std::move(call));
    auto result = task.get_future();
    post([&] { task(); });
    return result.get();
  }

  Clock clock;
  void later(std::chrono::milliseconds wait, Clock::Call call) { clock.after(wait, std::move(call)); }

  void keep(std::shared_ptr<void> part) { kept_.push_back(std::move(part)); }  // as long as the service lasts
  Event<> stopping;  // raised on the thread that ends the service, while its own still runs

  using Answer = std::function<Result(const Request&)>;
  std::map<std::string, Answer, std::less<>> answers;  // rows are added freely

  // Who is let in, what players may send each other (it has its true `from`, and a bounded size), and whether
  // anybody would miss the service.
  std::function<bool(const Jid&, const std::string& password)> admits = [](auto&, auto&) { return true; };
  std::function<bool(const XmlElement&)> carries = [](auto&) { return true; };
  std::function<bool()> inUse = [this] { return !players().empty(); };

  Event<const Jid&> arrived, left;                // players, by their full address
  Event<const Jid&, const XmlElement&> received;  // each stanza of a player who is in
  std::vector<Jid> players() const;
  bool isHere(const Jid& player) const { return find(player) != nullptr; }
  bool push(const Jid& player, const XmlElement& stanza);  // false: not there, or too large to be read

  // Switches for trouble.
  std::chrono::milliseconds delay{0};           // before anything is sent
  bool silent = false;                          // nothing is sent any more
  std::map<std::string, std::string> refusals;  // why a user isn't let in: the name of the condition
  void garble(std::string_view bytes);          // sent to every player as they are
  void cut();                                   // ends every connection
  void cut(const Jid& player);

 private:
  friend class Session;
  void post(std::function<void()> call);
  void handle(Session& from, const XmlElement& stanza, std::size_t bytes);
  std::shared_ptr<Session> find(const Jid& player) const;

  struct Network;
  std::unique_ptr<Network> network_;
  std::uint16_t port_ = 0;
  std::set<std::shared_ptr<Session>> sessions_;
  std::map<std::string, std::shared_ptr<Session>> players_;  // those that are in, by bare address
  int lastStream_ = 0;
  std::vector<std::shared_ptr<void>> kept_;
  std::thread thread_;
};

}  // namespace carrom::server
