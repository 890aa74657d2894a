#include "server/Session.h"

#include <asio/write.hpp>

#include "base/Text.h"
#include "server/GameService.h"
#include "xmpp/XmlPrinter.h"
#include "xmpp/XmppConstants.h"

namespace carrom::server {

using X = XmppConstants;

Session::Session(GameService& service, asio::ip::tcp::socket socket)
    : XmppStanzaParser(nullptr), service_(service), socket_(std::move(socket)) {
  socket_.set_option(asio::ip::tcp::no_delay(true));
}

void Session::read() {
  socket_.async_read_some(asio::buffer(arriving_),
                          [me = shared_from_this()](asio::error_code failure, std::size_t n) {
                            if (failure) return me->close();
                            me->Parse({me->arriving_.data(), n});
                            if (me->socket_.is_open()) me->read();
                          });
}

void Session::StartStream(const XmlElement& header) {
  domain_ = header.Attr(X::QN_TO);
  std::string text = "<stream:stream";
  const auto add = [&](std::string_view name, std::string_view value) {
    XmlPrinter::PrintAttribute(text, name, value);
  };
  add("xmlns:stream", X::ns_stream_);
  add("xmlns", X::ns_client_);
  add("from", domain_);
  add("id", std::to_string(++service_.lastStream_));
  add("version", "1.0");
  write(text + ">");
}

void Session::Stanza(const XmlElement& stanza) {
  if (closing_) return;
  if (!player_.IsEmpty()) return service_.handle(*this, stanza);
  if (stanza.Name() != X::QN_SASL_ZELVOAUTH) return end("not-authorized", "");
  logIn(stanza);
}

void Session::logIn(const XmlElement& login) {
  const auto text = [&](const QName& name) {
    const auto* child = login.FirstNamed(name);
    return child ? child->BodyText() : "";
  };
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
    closing_ = true;
    return send(failure);
  }
  if (const auto before = service_.find(player)) {
    before->player_ = {};  // who hasn't left, but is here on this connection now
    before->end("conflict", "Replaced by new connection");
  }
  player_ = player;
  service_.players_[player.BareJid().Str()] = shared_from_this();
  service_.playerDomains_.insert(domain_);
  XmlElement success(X::QN_SASL_SUCCESS, true);
  success.AddElement(X::QN_SASL_JID).AddText(player_.Str());
  send(success);
  service_.arrived(player_);
}

void Session::send(const XmlElement& stanza) {
  std::string text;
  XmlPrinter::PrintXml(text, stanza, {{"stream", X::ns_stream_}, {"", X::ns_client_}});
  write(text);
}

void Session::write(std::string_view bytes) {
  if (service_.silent) return;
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
                    });
}

void Session::end(std::string_view condition, std::string_view text) {
  XmlElement error(X::QN_STREAM_ERROR);
  error.AddElement(XmlElement(QName(X::ns_xstream_, condition), true));
  if (!text.empty()) error.AddElement(XmlElement(X::QN_XSTREAM_TEXT, true)).AddText(text);
  closing_ = true;
  send(error);
  flush();
}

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
