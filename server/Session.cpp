/*
 * Carries one connection over a socket: what is read passes through the parser into a queue of
 * stanzas, and from there to the login or to the service, while answers gather in a buffer that
 * leaves one write at a time. The queue rests while too much is unsent, and a finished write sets
 * it going again. Pending reads and writes hold a shared pointer to the session, so it outlives
 * its removal from the service. Once `closing_` is set, no further stanza is handled, and the
 * connection closes when its last bytes are out.
 */
#include "server/Session.h"

#include <algorithm>
#include <asio/write.hpp>

#include "base/Log.h"
#include "base/Text.h"
#include "server/GameService.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/xml/XmlPrinter.h"

namespace carrom::server {

using X = XmppConstants;

namespace {

constexpr std::chrono::seconds kPatience{30};  // for the login, and for the last words to be read
constexpr std::size_t kLargestLogin = 32 << 10;
constexpr std::size_t kMostTags = 50000;  // in a stanza: each takes far more memory than its few bytes
// Unsent bytes at which a player's requests have to wait, and at which the connection is given up.
constexpr std::size_t kBusy = 1 << 20, kMostUnsent = 16 << 20;
// The game counts a stanza along with what it reads behind it.
constexpr std::size_t kLargestSent = PullParserThread::kMostBytes / 4 * 3;

std::string print(const XmlElement& stanza) {
  std::string text;
  XmlPrinter::PrintXml(text, stanza, {{"stream", X::ns_stream_}, {"", X::ns_client_}});
  return text;
}

std::string streamHeader(std::initializer_list<std::pair<const char*, std::string_view>> attributes = {}) {
  std::string text = "<stream:stream";
  XmlPrinter::PrintAttribute(text, "xmlns:stream", X::ns_stream_);
  XmlPrinter::PrintAttribute(text, "xmlns", X::ns_client_);
  for (const auto& [name, value] : attributes) XmlPrinter::PrintAttribute(text, name, value);
  return text + ">";
}

}  // namespace

Session::Session(GameService& service, asio::ip::tcp::socket socket)
    : XmppStanzaParser(nullptr),
      service_(service),
      socket_(std::move(socket)),
      opened_(service.clock.steady()) {
  asio::error_code ignored;  // the other end has gone already
  socket_.set_option(asio::ip::tcp::no_delay(true), ignored);
}

void Session::start() {
  closeLater(false);
  read();
}

// Holds the session weakly, so the timer doesn't keep a finished one alive. With false it spares a
// player who has logged in by then; with true it closes in either case.
void Session::closeLater(bool ifLoggedIn) {
  service_.later(kPatience, [weak = weak_from_this(), ifLoggedIn] {
    if (const auto me = weak.lock(); me && (ifLoggedIn || me->player_.IsEmpty())) me->close();
  });
}

void Session::read() {
  reading_ = true;
  socket_.async_read_some(asio::buffer(arriving_),
                          [me = shared_from_this()](asio::error_code failure, std::size_t n) {
                            if (failure) return me->close();
                            me->take({me->arriving_.data(), n});
                            // Cleared only after `take`, because a stanza found in there calls
                            // `work`, which would otherwise start a second read into `arriving_`
                            // while the parser is still going through it.
                            me->reading_ = false;
                            me->work();
                          });
}

void Session::take(std::string_view bytes) {
  if (closing_) return;
  bytes_ += bytes.size();
  tags_ += static_cast<std::size_t>(std::ranges::count(bytes, '<'));
  if (tags_ > kMostTags || (player_.IsEmpty() && bytes_ > kLargestLogin)) return end("policy-violation", "");
  Parse(bytes);
}

// Handles what has arrived, and reads on, as far as the player takes the answers.
void Session::work() {
  while (socket_.is_open() && !closing_ && !unhandled_.empty() && unsent() < kBusy) {
    const auto [stanza, bytes] = std::move(unhandled_.front());
    unhandled_.pop_front();
    try {
      player_.IsEmpty() ? logIn(stanza) : service_.handle(*this, stanza, bytes);
    } catch (const std::exception& failure) {
      log(std::string("Game service: ") + failure.what());
      if (player_.IsEmpty()) end("internal-server-error", "");  // no refusal: the game tries again
    }
  }
  // While closing it still reads, and `take` drops the bytes, so that the other end's hanging up
  // is noticed. Otherwise it reads on only with an empty queue: a backlog has to be worked off
  // first.
  if (socket_.is_open() && !reading_ && (closing_ || unhandled_.empty())) read();
}

void Session::StartStream(const XmlElement& header) {
  domain_ = header.Attr(X::QN_TO);
  write(
      streamHeader({{"from", domain_}, {"id", std::to_string(++service_.lastStream_)}, {"version", "1.0"}}));
}

void Session::Stanza(const XmlElement& stanza) {
  tags_ = 0;
  // The first stanza to end in a reading is charged with the bytes counted so far, and those
  // behind it with none: three stanzas in one reading of 900 bytes count as 900, 0 and 0.
  unhandled_.emplace_back(stanza, std::exchange(bytes_, 0));
  work();
}

void Session::logIn(const XmlElement& login) {
  if (login.Name() != X::QN_SASL_ZELVOAUTH) return end("not-authorized", "");
  const auto text = [&](const QName& name) {
    const auto* child = login.FirstNamed(name);
    return child ? child->BodyText() : "";
  };
  // Three parts with zero bytes between them: the first isn't looked at, the second is the
  // player's name and the third goes to `admits`. With another number of parts the login ends as
  // "not-authorized".
  const auto credential = split(fromBase64(text(X::QN_SASL_AUTH)).value_or(""), '\0');
  const bool complete = credential.size() == 3 && !credential[1].empty() && !credential[2].empty();
  const Jid player = complete ? Jid(credential[1], domain_, text(X::QN_SASL_RESOURCE)) : Jid();
  const auto refused = complete ? service_.refusals.find(credential[1]) : service_.refusals.end();
  const bool listed = refused != service_.refusals.end();
  if (listed || !isPlayerAddress(player) || !service_.admits(player, credential[2])) {
    XmlElement failure(X::QN_SASL_FAILURE, true);
    const std::string condition = listed ? refused->second : "not-authorized";
    const bool nameless = condition == X::QN_MISSING_USERNAME.LocalPart();
    failure.AddElement(QName(nameless ? X::NS_GOOGLE_AUTH : X::ns_sasl_, condition));
    // Set before sending, so that the connection closes as soon as the failure is written. If that
    // hangs, the timer from `start` still finds no player and closes it.
    closing_ = true;
    send(failure);
    return;
  }
  if (const auto before = service_.find(player)) {
    // Without a player, the old session's `close` neither erases the entry made below nor raises
    // `left`.
    before->player_ = {};  // who hasn't left, but is here on this connection now
    before->end("conflict", "Replaced by new connection");
  }
  player_ = player;
  service_.players_[player.BareJid().Str()] = shared_from_this();
  XmlElement success(X::QN_SASL_SUCCESS, true);
  success.AddElement(X::QN_SASL_JID).AddText(player_.Str());
  send(success);
  service_.arrived(player_);
}

bool Session::send(const XmlElement& stanza) {
  const std::string text = print(stanza);
  if (text.size() > kLargestSent) return false;
  write(text);
  return true;
}

bool Session::carry(const XmlElement& stanza) {
  const std::string text = print(stanza);
  if (text.size() > kLargestSent || !XmlElement::ForStr(streamHeader() + text + "</stream:stream>"))
    return false;
  write(text);
  return true;
}

void Session::write(std::string_view bytes) {
  if (service_.silent || overrun_) return;
  if (unsent() > kMostUnsent) {
    overrun_ = closing_ = true;
    return service_.later({}, [me = shared_from_this()] { me->close(); });  // who pushes expects no goings
  }
  // Bytes go straight on only when nothing delayed is left; after the delay drops to zero they
  // would otherwise overtake older ones.
  if (service_.delay.count() == 0 && delayed_.empty()) {
    waiting_ += bytes;
    return flush();
  }
  delayed_.emplace_back(bytes);
  service_.later(service_.delay, [me = shared_from_this()] {
    me->waiting_ += me->delayed_.front();
    me->delayed_.pop_front();
    me->flush();
  });
}

// `leaving_` has to stay untouched until its write is done, so bytes that come meanwhile gather in
// `waiting_` and follow together. With nothing to write, a closing session is closed here, unless
// delayed bytes are still due.
void Session::flush() {
  if (!socket_.is_open() || !leaving_.empty()) return;
  if (waiting_.empty()) {
    if (closing_ && delayed_.empty()) close();
    return;
  }
  leaving_ = std::exchange(waiting_, {});
  asio::async_write(socket_, asio::buffer(leaving_),
                    [me = shared_from_this()](asio::error_code failure, std::size_t) {
                      if (failure) return me->close();
                      me->leaving_.clear();
                      me->flush();
                      me->work();
                    });
}

void Session::end(std::string_view condition, std::string_view text) {
  XmlElement error(X::QN_STREAM_ERROR);
  error.AddElement(XmlElement(QName(X::ns_xstream_, condition), true));
  if (!text.empty()) error.AddElement(XmlElement(X::QN_XSTREAM_TEXT, true)).AddText(text);
  closing_ = true;
  closeLater(true);
  send(error);
  flush();
}

// A second call stops at the closed socket, so `left` is raised once at most. The entries go
// first, so that its listeners no longer find the player among those who are here.
void Session::close() {
  if (!socket_.is_open()) return;
  asio::error_code ignored;
  socket_.shutdown(asio::ip::tcp::socket::shutdown_both, ignored);
  socket_.close(ignored);
  service_.sessions_.erase(shared_from_this());
  if (player_.IsEmpty()) return;
  service_.players_.erase(player_.BareJid().Str());
  service_.left(player_);
}

}  // namespace carrom::server
