#pragma once

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <string>
#include <string_view>

#include "base/Text.h"

namespace carrom::testing {

// A bare connection to a service, without a thread: it writes any bytes, and reads only when it is asked to.
class Peer {
 public:
  explicit Peer(std::uint16_t port) : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    const sockaddr_in place{AF_INET, htons(port), {htonl(INADDR_LOOPBACK)}, {}};
    const timeval patience{60, 0};
    const int yes = 1;
    for (const int way : {SO_RCVTIMEO, SO_SNDTIMEO})
      setsockopt(socket_, SOL_SOCKET, way, &patience, sizeof patience);
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    ended_ = connect(socket_, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0;
  }
  Peer(std::uint16_t port, const std::string& name) : Peer(port) { logIn(name); }
  Peer(const Peer&) = delete;
  ~Peer() { close(socket_); }

  bool logIn(const std::string& name, const std::string& domain = "guests.localhost",
             const std::string& resource = "Carrom") {
    address = name + "@" + domain;
    say(
        fill("<stream:stream xmlns:stream='http://etherx.jabber.org/streams' xmlns='jabber:client' to='{0}'>"
             "<zelvoauth "
             "xmlns='urn:ietf:params:xml:ns:xmpp-sasl'><resource>{1}</resource><auth>{2}</auth></zelvoauth>",
             {domain, resource, toBase64('\0' + name + '\0' + "secret")}));
    return hears("</success>");
  }

  void say(std::string_view bytes) const { send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  static std::string iq(const std::string& to, const std::string& ns, const std::string& fields = "",
                        const std::string& id = "unheeded") {
    return fill("<iq type='set' id='{0}' to='{1}'><query xmlns='{2}'>{3}</query></iq>", {id, to, ns, fields});
  }
  // The answer from its id on; nothing where the connection ends. What came before it is in `passed`.
  std::string ask(const std::string& to, const std::string& ns, const std::string& fields = "") {
    const std::string id = "asked" + std::to_string(++asked_);
    say(iq(to, ns, fields, id));
    return hears("id=\"" + id + '"') ? upTo("</iq>") : "";
  }
  // All that has come and wasn't read yet.
  std::string news() {
    passed.clear();
    ask("game.localhost", "game:iq:pdm");
    return passed;
  }

  // Reads up to the end of that text; false when the connection ends before, or stays silent for long.
  bool hears(std::string_view text) { return !(passed = upTo(text)).empty(); }
  bool ends() { return !hears("what never comes") && ended_; }
  // The text of the next element of that name.
  std::string next(const std::string& name) {
    const std::string text = hears("<" + name + ">") ? upTo("<") : "";
    return text.substr(0, text.size() - 1);
  }

  // Asks for a public table, and gives its address.
  std::string join(std::int64_t stake, const std::string& to = "game.localhost") {
    const auto parts =
        split(ask(to, "carrom:iq:jointable", "<bet_amt>" + std::to_string(stake) + "</bet_amt>"), '"');
    return table = parts.size() > 1 ? parts[1] : "";
  }
  // The shot that pots these pieces; the first eight win a match.
  std::string shot(int pieces, const std::string& more = "") const {
    std::string fields = "<carromenstate>NO_STATE</carromenstate>" + more;
    for (int piece = 1; piece <= pieces; ++piece)
      fields += "<pottedcarromen>" + std::to_string(piece) + "</pottedcarromen>";
    return iq(table, "carrom:iq:sendshot", fields);
  }

  std::string address, table, passed;

 private:
  std::string upTo(std::string_view text) {
    for (std::size_t from = 0;;) {
      if (const auto found = unread_.find(text, from); found != unread_.npos) {
        std::string read = unread_.substr(0, found + text.size());
        unread_.erase(0, read.size());
        return read;
      }
      from = unread_.size() - std::min(unread_.size(), text.size());
      char bytes[1 << 16];
      const auto count = TEMP_FAILURE_RETRY(recv(socket_, bytes, sizeof bytes, 0));
      if (count <= 0) {
        ended_ = count == 0 || errno != EAGAIN;
        return "";
      }
      unread_.append(bytes, static_cast<std::size_t>(count));
    }
  }

  const int socket_;
  std::string unread_;
  int asked_ = 0;
  bool ended_ = false;
};

// Seats two at a table of their own; the first one has the turn.
inline bool beginMatch(Peer& first, Peer& second, std::int64_t stake) {
  first.join(stake);
  return second.join(stake) == first.table && first.hears("broadcast:turn") && second.hears("broadcast:turn");
}

}  // namespace carrom::testing
