#pragma once

#include <array>
#include <asio/ip/tcp.hpp>
#include <deque>
#include <memory>
#include <string>
#include <string_view>

#include "base/Jid.h"
#include "server/Clock.h"
#include "xmpp/XmppStanzaParser.h"

namespace carrom::server {

class GameService;

// One connection to the service, from its stream header to its end. It costs a bounded time and memory
// whatever the other end does: it ends where the login doesn't come or a stanza is too large, and nothing is
// read from a player who lets the answers pile up.
class Session : public std::enable_shared_from_this<Session>, private XmppStanzaParser {
 public:
  Session(GameService& service, asio::ip::tcp::socket socket);

  const Jid& player() const { return player_; }  // empty before the login
  Clock::Steady::time_point opened() const { return opened_; }
  void start();
  bool send(const XmlElement& stanza);   // false: it is too large for the game to read, and is left out
  bool carry(const XmlElement& stanza);  // the same for another player's, which may not read back at all
  void write(std::string_view bytes);
  void end(std::string_view condition, std::string_view text);  // tells why, then closes
  void close();

 private:
  void StartStream(const XmlElement& header) override;
  void Stanza(const XmlElement& stanza) override;
  void EndStream() override { close(); }
  void XmlError() override { end("not-well-formed", ""); }
  void read();
  void take(std::string_view bytes);
  void work();
  void logIn(const XmlElement& login);
  void closeLater(bool ifLoggedIn);
  std::size_t unsent() const { return waiting_.size() + leaving_.size(); }
  void flush();

  GameService& service_;
  asio::ip::tcp::socket socket_;
  std::array<char, 4096> arriving_{};
  std::size_t bytes_ = 0, tags_ = 0;  // of the stanza that is arriving, give or take one reading
  std::deque<std::pair<XmlElement, std::size_t>> unhandled_;  // with their bytes
  std::deque<std::string> delayed_;
  std::string waiting_, leaving_;
  std::string domain_;
  Jid player_;
  const Clock::Steady::time_point opened_;
  bool reading_ = false, closing_ = false, overrun_ = false;
};

}  // namespace carrom::server
