#pragma once

#include <array>
#include <asio/ip/tcp.hpp>
#include <deque>
#include <memory>
#include <string>
#include <string_view>

#include "base/Jid.h"
#include "xmpp/XmppStanzaParser.h"

namespace carrom::server {

class GameService;

// One connection to the service, from its stream header to its end.
class Session : public std::enable_shared_from_this<Session>, private XmppStanzaParser {
 public:
  Session(GameService& service, asio::ip::tcp::socket socket);

  const Jid& player() const { return player_; }  // empty before the login
  void read();
  void send(const XmlElement& stanza);
  void write(std::string_view bytes);
  void end(std::string_view condition, std::string_view text);  // tells why, then closes
  void close();

 private:
  void StartStream(const XmlElement& header) override;
  void Stanza(const XmlElement& stanza) override;
  void EndStream() override { close(); }
  void XmlError() override { end("not-well-formed", ""); }
  void logIn(const XmlElement& login);
  void flush();

  GameService& service_;
  asio::ip::tcp::socket socket_;
  std::array<char, 4096> arriving_{};
  std::deque<std::string> delayed_;
  std::string waiting_, leaving_;
  std::string domain_;
  Jid player_;
  bool closing_ = false;
};

}  // namespace carrom::server
