/*
 * Runs a loopback TCP service on its own thread: connections become sessions, and what players
 * send goes through `handle`. There a stanza first reaches the listeners of `received`, then
 * either goes on to the player it names or to the row of `answers` for its query's namespace,
 * whose result or exception becomes the reply. The sessions, the players and the clock are used
 * without a lock, so other threads have to come in through `run`, which hands its call to `post`.
 */
#include "server/GameService.h"

#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>

#include "base/Log.h"
#include "server/Database.h"
#include "server/Session.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppTask.h"
#include "xmpp/xml/XmlPrinter.h"

namespace carrom::server {

using X = XmppConstants;
using asio::ip::tcp;
using namespace std::chrono_literals;

namespace {

constexpr std::size_t kLongestPart = 128;           // of an address, in bytes
constexpr std::size_t kLargestCarried = 128 << 10;  // a second of aiming has 5 KB at 60 frames

// What the printer would leave out or change could make one name look like another.
bool isPart(std::string_view part, std::string_view forbidden) {
  if (part.size() > kLongestPart || part.find_first_of(forbidden) != part.npos) return false;
  std::string printed;
  XmlPrinter::PrintAttribute(printed, "a", part);
  // A part that the printer escapes or shortens no longer equals the text put together by hand,
  // and is refused. Tabs, line breaks and DEL are looked for separately, so they are refused even
  // where the printer lets them pass.
  return printed == " a=\"" + std::string(part) + '"' && part.find_first_of("\t\n\r\x7f") == part.npos;
}

// Works on its own copy of the reply. The refusal's `children` go inside the `error`, after its
// text and code; the elements of `beside` follow it as siblings.
XmlElement withError(XmlElement reply, std::string_view ns, const Refusal& refusal) {
  XmlElement& error = reply.AddElement(XmlElement(QName(ns, "error"), true)).AddText(refusal.what());
  if (refusal.code) error.AddAttr(X::QN_CODE, std::to_string(*refusal.code));
  if (Writer content(error); refusal.children) refusal.children(content);
  for (const XmlElement& other : refusal.beside) reply.AddElement(other);
  return reply;
}

}  // namespace

bool isPlayerAddress(const Jid& address) {
  constexpr std::string_view kSeparators = " '/:@";
  // The resource is the last part of an address, so a separator within it can't begin another
  // part; in the node or the domain it could.
  return address.IsValid() && !address.Node().empty() && isPart(address.Node(), kSeparators) &&
         isPart(address.Domain(), kSeparators) && isPart(address.Resource(), "");
}

XmlElement answerTo(const Request& request, const Fill& fill) {
  XmlElement query(QName(request.query.Name().Namespace(), "query"), true);
  Writer content(query);
  if (fill) fill(content);
  return query;
}

struct GameService::Network {
  // The timer and the acceptors are built on the context, so it has to be declared before them and
  // is destroyed after them.
  asio::io_context context;
  asio::steady_timer alarm{context};
  std::vector<tcp::acceptor> acceptors;  // "localhost" may stand for an address of either family

  explicit Network(std::uint16_t port) {
    acceptors.push_back({context, {asio::ip::address_v4::loopback(), port}});
    try {
      // Takes the port that the first acceptor really got: with 0 the system chooses one, and both
      // families must listen on the same number. The parameter hides the method, hence `this->`.
      acceptors.push_back({context, {asio::ip::address_v6::loopback(), this->port()}});
    } catch (const std::system_error&) {  // a machine without the newer one
    }
  }
  std::uint16_t port() const { return acceptors.front().local_endpoint().port(); }

  void accept(GameService& service, tcp::acceptor& acceptor) {
    acceptor.async_accept([&](asio::error_code failure, tcp::socket socket) {
      // Closing an acceptor ends its pending wait with a failure too. That must not lead to
      // `makeRoom`, which would go on trying.
      if (!acceptor.is_open()) return;
      if (failure) return makeRoom(service, acceptor);
      // Waits for the next connection before this one starts. The handlers hold references into
      // `acceptors`, so that vector must not grow once accepting has begun.
      accept(service, acceptor);
      (*service.sessions_.insert(std::make_shared<Session>(service, std::move(socket))).first)->start();
    });
  }
  // The descriptors have run out: those go who are slow with their login.
  void makeRoom(GameService& service, tcp::acceptor& acceptor) {
    // Goes through a copy, so that a `close` which takes its session out of the set can't upset
    // the loop.
    for (const auto& session : std::set(service.sessions_))
      if (session->player().IsEmpty() && service.clock.steady() - session->opened() > 2s) session->close();
    // Trying again at once would fail in the same way while no descriptor is free.
    service.later(100ms, [&] { accept(service, acceptor); });
  }
};

// The order counts. The ports are bound first, then `prepare` runs on the caller's thread, and
// accepting and the service's thread start after it. So `prepare` may fill the tables freely, but
// must not call `run`, which would wait for a thread that doesn't exist yet.
GameService::GameService(std::uint16_t port, const Prepare& prepare)
    : clock([this](Clock::Steady::duration wait) {
        // Setting a new time cancels the wait before it, whose handler then gets an error and
        // doesn't ring.
        network_->alarm.expires_after(wait);
        network_->alarm.async_wait([this](asio::error_code replaced) {
          if (!replaced) clock.ring();
        });
      }),
      network_(std::make_unique<Network>(port)),
      port_(network_->port()) {
  if (prepare) prepare(*this);
  for (auto& acceptor : network_->acceptors) network_->accept(*this, acceptor);
  thread_ = std::thread([this] {
    // An exception from a handler leaves `run` but doesn't stop the context, so the loop goes back
    // in and serves the handlers that remain.
    while (!network_->context.stopped()) {
      try {
        network_->context.run();
      } catch (const std::exception& failure) {
        log(std::string("Game service: ") + failure.what());
      }
    }
  });
}

GameService::~GameService() {
  // Listeners of `stopping` may still use `run`. Acceptors and sessions are closed on the
  // service's thread, which owns them, and the clock is touched from here only after the join. The
  // service can't be destroyed on its own thread, which would have to join itself.
  stopping();
  run([&] {
    for (auto& acceptor : network_->acceptors) acceptor.close();
    cut();
  });
  network_->context.stop();
  thread_.join();
  clock.clear();  // its calls may hold sessions, which can't outlast the network
}

void GameService::post(std::function<void()> call) {
  // On the service's own thread the call is made in place: if it were queued, `run` would wait for
  // a result that its own thread has yet to produce.
  if (std::this_thread::get_id() == thread_.get_id()) return call();
  asio::post(network_->context, std::move(call));
}

std::shared_ptr<Session> GameService::find(const Jid& player) const {
  // The key has no resource, so `a@b/x` and `a@b/y` find the same session.
  const auto found = players_.find(player.BareJid().Str());
  return found == players_.end() ? nullptr : found->second;
}

std::vector<Jid> GameService::players() const {
  std::vector<Jid> all;
  for (const auto& [address, session] : players_) all.push_back(session->player());
  return all;
}

bool GameService::push(const Jid& player, const XmlElement& stanza) {
  const auto session = find(player);
  return session && session->send(stanza);
}

void GameService::garble(std::string_view bytes) {
  for (const auto& session : sessions_) session->write(bytes);
}

void GameService::cut() {
  for (const auto& session : std::set(sessions_)) session->close();
}

void GameService::cut(const Jid& player) {
  if (const auto session = find(player)) session->close();
}

void GameService::handle(Session& from, const XmlElement& stanza, std::size_t bytes) {
  const Jid player = from.player();  // whoever hears of the stanza may end the session
  received(player, stanza);
  const Jid to(stanza.Attr(X::QN_TO));
  const auto* query = stanza.FirstElement();
  const auto answer = query ? answers.find(query->Name().Namespace()) : answers.end();
  // A row in `answers` goes before a player named in `to`. Above 131072 bytes no receiver is
  // looked for, and the stanza goes on as one addressed to the service.
  if (const auto receiver = answer == answers.end() && bytes <= kLargestCarried ? find(to) : nullptr) {
    XmlElement carried(stanza);
    // Overwrites whatever `from` the player wrote, before `carries` and the receiver see it.
    carried.SetAttr(X::QN_FROM, player.Str());
    if (carries(carried) && receiver->carry(carried)) return;
  }
  const auto& type = stanza.Attr(X::QN_TYPE);
  // A result or an error must stay unanswered, or two ends could answer each other without end.
  if (stanza.Name() != X::QN_IQ || !query || type == X::STR_RESULT || type == X::STR_ERROR) return;

  const std::string& ns = query->Name().Namespace();
  // An answer can change this through `Request::from`. `reply` reads it when called, so the change
  // holds for a refusal as well.
  Jid sender = to;
  const auto reply = [&](std::string_view itsType) {
    XmlElement iq = XmppTask::MakeIq(itsType, player, stanza.Attr(X::QN_ID));
    if (!sender.IsEmpty()) iq.AddAttr(X::QN_FROM, sender.Str());
    return iq;
  };
  const auto refuse = [&](const Refusal& refusal) {
    push(player, withError(reply(X::STR_ERROR), ns, refusal));
  };
  try {
    if (answer == answers.end()) throw Refusal("Nobody here knows " + ns);
    auto result = answer->second({player, to, stanza, *query, sender});
    XmlElement iq = reply(X::STR_RESULT);
    if (result) iq.AddElement(std::move(*result));
    // The push also fails when the player has gone meanwhile; the error then finds nobody either.
    if (!push(player, iq)) throw Refusal("The answer is too large.");
  } catch (const Refusal& refusal) {
    // A `Refusal` is a `std::exception` too, so it has to be caught before the general case, which
    // would keep its text but lose its code and elements.
    refuse(refusal);
  } catch (const DatabaseError& failure) {
    log(std::string("Game service: ") + failure.what());
    refuse(Refusal(kNotKept));
  } catch (const std::exception& failure) {
    refuse(Refusal(failure.what()));
  }
}

}  // namespace carrom::server
