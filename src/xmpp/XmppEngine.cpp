#include "xmpp/XmppEngine.h"

#include <algorithm>

#include "base/Log.h"
#include "xmpp/Sasl.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppLoginTask.h"
#include "xmpp/xml/XmlPrinter.h"

namespace carrom {
namespace {

using X = XmppConstants;

struct Condition {
  const QName& name;
  const char *type, *code;
};
const Condition kConditions[] = {
    // by XmppStanzaError
    {X::QN_STANZA_BAD_REQUEST, "modify", "400"},
    {X::QN_STANZA_CONFLICT, "cancel", "409"},
    {X::QN_STANZA_FEATURE_NOT_IMPLEMENTED, "cancel", "501"},
    {X::QN_STANZA_FORBIDDEN, "auth", "403"},
    {X::QN_STANZA_GONE, "modify", "302"},
    {X::QN_STANZA_INTERNAL_SERVER_ERROR, "wait", "500"},
    {X::QN_STANZA_ITEM_NOT_FOUND, "cancel", "404"},
    {X::QN_STANZA_JID_MALFORMED, "modify", "400"},
    {X::QN_STANZA_NOT_ACCEPTABLE, "cancel", "406"},
    {X::QN_STANZA_NOT_ALLOWED, "cancel", "405"},
    {X::QN_STANZA_PAYMENT_REQUIRED, "auth", "402"},
    {X::QN_STANZA_RECIPIENT_UNAVAILABLE, "wait", "404"},
    {X::QN_STANZA_REDIRECT, "modify", "302"},
    {X::QN_STANZA_REGISTRATION_REQUIRED, "auth", "407"},
    {X::QN_STANZA_REMOTE_SERVER_NOT_FOUND, "cancel", "404"},
    {X::QN_STANZA_REMOTE_SERVER_TIMEOUT, "wait", "502"},
    {X::QN_STANZA_RESOURCE_CONSTRAINT, "wait", "500"},
    {X::QN_STANZA_SERVICE_UNAVAILABLE, "cancel", "503"},
    {X::QN_STANZA_SUBSCRIPTION_REQUIRED, "auth", "407"},
    {X::QN_STANZA_UNDEFINED_CONDITION, "wait", "500"},
    {X::QN_STANZA_UNEXPECTED_REQUEST, "wait", "400"},
};

struct Entered {
  int& depth;
  explicit Entered(int& count) : depth(count) { ++depth; }
  ~Entered() { --depth; }
};

}  // namespace

XmppEngine::XmppEngine(bool inReg)
    : XmppStanzaParser(TalkThread::Current()), login_task_(std::make_unique<XmppLoginTask>(*this, inReg)) {
  relayRegistrationOf(*login_task_);
}
XmppEngine::~XmppEngine() = default;

XmppReturnStatus XmppEngine::set(const std::function<void()>& change) {
  if (state_ != XmppState::STATE_START) return XMPP_RETURN_BADSTATE;
  change();
  return XMPP_RETURN_OK;
}
XmppReturnStatus XmppEngine::SetOutputHandler(XmppOutputHandler* handler) {
  return set([&] { output_handler_ = handler; });
}
XmppReturnStatus XmppEngine::SetSessionHandler(XmppSessionHandler* handler) {
  return set([&] { session_handler_ = handler; });
}
XmppReturnStatus XmppEngine::SetSaslHandler(std::unique_ptr<SaslHandler> handler) {
  return set([&] { sasl_handler_ = std::move(handler); });
}
XmppReturnStatus XmppEngine::SetUser(const Jid& user) {
  return set([&] { user_jid_ = user; });
}
XmppReturnStatus XmppEngine::SetTlsServer(const std::string& proxy_hostname,
                                          const std::string& proxy_domain) {
  return set([&] {
    tls_server_hostname_ = proxy_hostname;
    tls_server_domain_ = proxy_domain;
  });
}
XmppReturnStatus XmppEngine::SetRequestedResource(const std::string& resource) {
  return set([&] { requested_resource_ = resource; });
}
XmppReturnStatus XmppEngine::SetPlayerDomains(std::vector<std::string> domains) {
  return set([&] { playerDomains_ = std::move(domains); });
}

XmppReturnStatus XmppEngine::Connect() {
  if (state_ != XmppState::STATE_START) return XMPP_RETURN_BADSTATE;
  enter([&] {
    state_ = XmppState::STATE_OPENING;
    advanceLogin(nullptr);
  });
  return XMPP_RETURN_OK;
}

XmppReturnStatus XmppEngine::HandleInput(std::string_view bytes) {
  if (state_ != XmppState::STATE_OPENING && state_ != XmppState::STATE_OPEN) return XMPP_RETURN_BADSTATE;
  enter([&] { Parse(bytes); });
  return XMPP_RETURN_OK;
}

XmppReturnStatus XmppEngine::ConnectionClosed(int socketError) {
  enter([&] {
    close(socketError ? XmppError::ERROR_SOCKET : XmppError::ERROR_CONNECTION_CLOSED, socketError);
  });
  return XMPP_RETURN_OK;
}

XmppReturnStatus XmppEngine::Disconnect() {
  enter([&] {
    if (state_ == XmppState::STATE_OPEN) output_ += "</stream:stream>";
    close(XmppError::ERROR_NONE);
  });
  return XMPP_RETURN_OK;
}

XmppReturnStatus XmppEngine::AddStanzaHandler(XmppStanzaHandler& handler, HandlerLevel level) {
  if (state_ == XmppState::STATE_CLOSED) return XMPP_RETURN_BADSTATE;
  stanza_handlers[level].push_back(&handler);
  return XMPP_RETURN_OK;
}

XmppReturnStatus XmppEngine::RemoveStanzaHandler(XmppStanzaHandler& handler) {
  for (auto& handlers : stanza_handlers) {
    const auto found = std::ranges::find(handlers, &handler);
    if (found == handlers.end()) continue;
    handlers.erase(found);
    return XMPP_RETURN_OK;
  }
  return XMPP_RETURN_BADARGUMENT;
}

XmppReturnStatus XmppEngine::SendStanza(const XmlElement& stanza) {
  if (state_ == XmppState::STATE_CLOSED) return XMPP_RETURN_BADSTATE;
  enter([&] { login_task_ ? login_task_->OutgoingStanza(stanza) : write(stanza); });
  return XMPP_RETURN_OK;
}

XmppReturnStatus XmppEngine::SendStanzaError(const XmlElement& request, XmppStanzaError code,
                                             std::string_view) {
  XmlElement reply(request.Name());
  reply.AddAttr(X::QN_TYPE, X::STR_ERROR);
  for (const auto& [name, value] : request.Attributes())
    if (name != X::QN_TO && name != X::QN_TYPE) reply.AddAttr(name == X::QN_FROM ? X::QN_TO : name, value);
  for (const auto* child = request.FirstChild(); child; child = child->NextChild()) {
    if (const auto* text = child->AsText()) {
      reply.AddText(*text);
    } else {
      reply.AddElement(*child->AsElement());
    }
  }
  if (static_cast<std::size_t>(code) < std::size(kConditions)) {
    const Condition& condition = kConditions[code];
    auto& error = reply.AddElement(X::QN_ERROR);
    error.AddAttr(X::QN_CODE, condition.code).AddAttr(X::QN_TYPE, condition.type);
    error.AddElement(XmlElement(condition.name, true));
  }
  return SendStanza(reply);
}

XmppError XmppEngine::GetError(int& subcode) const {
  subcode = subcode_;
  return error_code_;
}

void XmppEngine::poll() {
  enter(XmppState::STATE_OPENING, [] {});
}

void XmppEngine::enter(XmppState before, const std::function<void()>& work) {
  {
    const Entered entered(engine_entered_);
    work();
  }
  const bool closing = state_ != before && state_ == XmppState::STATE_CLOSED;
  if (output_handler_ && (closing || engine_entered_ == 0)) {
    const std::string output = std::exchange(output_, {});
    if (!output.empty()) output_handler_->WriteOutput(output);
    if (closing) output_handler_->CloseConnection();
  }
  if (engine_entered_ == 0 && session_handler_ && state_ != before) session_handler_->OnStateChange(state_);
}

void XmppEngine::close(XmppError error, int subcode) {
  if (state_ == XmppState::STATE_CLOSED) return;
  error_code_ = error;
  subcode_ = subcode;
  state_ = XmppState::STATE_CLOSED;
}

void XmppEngine::write(const XmlElement& stanza) {
  XmlPrinter::PrintXml(output_, stanza, {{"stream", X::ns_stream_}, {"", X::ns_client_}});
}

void XmppEngine::advanceLogin(const XmlElement* element, bool isStart) {
  login_task_->IncomingStanza(element, isStart);
  if (!login_task_->IsDone()) return;
  login_task_.reset();
  sasl_handler_.reset();  // and the password with it
}

void XmppEngine::StartStream(const XmlElement& stream) {
  if (state_ == XmppState::STATE_CLOSED) return;
  enter([&] { login_task_ ? advanceLogin(&stream, true) : close(XmppError::ERROR_XML); });
}

void XmppEngine::EndStream() {
  enter([&] { close(XmppError::ERROR_DOCUMENT_CLOSED); });
}

void XmppEngine::XmlError() {
  enter([&] { close(XmppError::ERROR_XML); });
}

void XmppEngine::Stanza(const XmlElement& stanza) {
  if (state_ == XmppState::STATE_CLOSED) return;
  enter([&] { IncomingStanza(stanza); });
}

void XmppEngine::IncomingStanza(const XmlElement& stanza) {
  if (stanza.Name() == X::QN_STREAM_ERROR) {
    stream_error_ = stanza;
    close(XmppError::ERROR_STREAM);
  } else if (login_task_) {
    advanceLogin(&stanza);
    if (state_ != XmppState::STATE_OPEN) return;  // no task believes a peer that hasn't granted the login
  } else if (forged(stanza)) {
    return;
  } else if (!answersIq(stanza)) {
    offer(HL_PEEK, stanza);
  }
  route(stanza);
}

bool XmppEngine::forged(const XmlElement& stanza) const {
  if (stanza.Name() != X::QN_IQ || playerDomains_.empty()) return false;
  const Jid from(stanza.Attr(X::QN_FROM));
  return !from.Node().empty() && !from.BareEquals(user_jid_) && !from.BareEquals(bound_jid_) &&
         std::find(playerDomains_.begin(), playerDomains_.end(), from.Domain()) != playerDomains_.end();
}

void XmppEngine::route(const XmlElement& stanza) {
  for (const auto level : {HL_SINGLE, HL_SENDER, HL_TYPE})
    if (offer(level, stanza)) return;
  const auto& type = stanza.Attr(X::QN_TYPE);
  if (stanza.Name() == X::QN_IQ && type != X::STR_ERROR && type != X::STR_RESULT)
    SendStanzaError(stanza, XSE_FEATURE_NOT_IMPLEMENTED);
}

bool XmppEngine::offer(HandlerLevel level, const XmlElement& stanza) {
  const auto handlers = stanza_handlers[level];  // handlers come and go while they handle
  for (XmppStanzaHandler* handler : handlers) {
    const auto& current = stanza_handlers[level];
    if (std::find(current.begin(), current.end(), handler) == current.end()) continue;
    bool claimed = true;
    try {
      claimed = handler->HandleStanza(stanza);
    } catch (const std::exception& failure) {
      log("A stanza couldn't be handled: " + std::string(failure.what()));
    }
    if (claimed && level != HL_PEEK) return true;
  }
  return false;
}

void XmppEngine::InternalSendStart(const std::string& to) {
  const auto attribute = [&](std::string_view name, std::string_view value) {
    XmlPrinter::PrintAttribute(output_, name, value);
  };
  output_ += "<stream:stream";
  attribute("to", tls_server_hostname_.empty() ? to : tls_server_hostname_);
  attribute("xml:lang", lang_.empty() ? "*" : lang_);
  attribute("version", "1.0");
  attribute("oversion", "2.0");
  attribute("xmlns:stream", X::ns_stream_);
  attribute("xmlns", X::ns_client_);
  output_ += ">\r\n";
}

std::unique_ptr<SaslMechanism> XmppEngine::GetSaslMechanism(std::string_view name) const {
  return sasl_handler_ ? sasl_handler_->CreateSaslMechanism(name) : nullptr;
}

XmppReturnStatus XmppEngine::SetUseTls(bool useTls) {
  return set([&] { tls_needed_ = useTls; });
}

XmppReturnStatus XmppEngine::SendRaw(std::string_view text) {
  if (state_ == XmppState::STATE_CLOSED || login_task_) return XMPP_RETURN_BADSTATE;
  enter([&] { output_ += text; });
  return XMPP_RETURN_OK;
}

XmppReturnStatus XmppEngine::SendIq(const XmlElement& stanza, XmppIqHandler* handler, XmppIqCookie* cookie) {
  if (state_ == XmppState::STATE_CLOSED) return XMPP_RETURN_BADSTATE;
  const auto& type = stanza.Attr(X::QN_TYPE);
  if (!handler || stanza.Name() != X::QN_IQ || (type != X::STR_GET && type != X::STR_SET) ||
      !stanza.HasAttr(X::QN_ID))
    return XMPP_RETURN_BADARGUMENT;
  iq_entries.push_back({++lastCookie_, stanza.Attr(X::QN_ID), stanza.Attr(X::QN_TO), handler});
  if (cookie) *cookie = lastCookie_;
  return SendStanza(stanza);
}

XmppReturnStatus XmppEngine::RemoveIqHandler(XmppIqCookie cookie, XmppIqHandler** handler) {
  const auto found = std::ranges::find(iq_entries, cookie, &XmppIqEntry::cookie);
  if (found == iq_entries.end()) return XMPP_RETURN_BADARGUMENT;
  if (handler) *handler = found->handler;
  iq_entries.erase(found);
  return XMPP_RETURN_OK;
}

bool XmppEngine::answersIq(const XmlElement& stanza) {
  if (iq_entries.empty() || stanza.Name() != X::QN_IQ || !stanza.HasAttr(X::QN_ID)) return false;
  if (const auto& type = stanza.Attr(X::QN_TYPE); type != X::STR_RESULT && type != X::STR_ERROR) return false;
  const auto found = std::ranges::find_if(iq_entries, [&](const XmppIqEntry& entry) {
    return entry.id == stanza.Attr(X::QN_ID) && entry.to == stanza.Attr(X::QN_FROM);
  });
  if (found == iq_entries.end()) return false;
  const XmppIqEntry entry = std::move(*found);
  iq_entries.erase(found);
  try {
    entry.handler->IqResponse(entry.cookie, stanza);
  } catch (const std::exception& failure) {
    log("A reply couldn't be handled: " + std::string(failure.what()));
  }
  return true;
}

}  // namespace carrom
