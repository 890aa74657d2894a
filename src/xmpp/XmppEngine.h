#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Jid.h"
#include "xmpp/Registration.h"
#include "xmpp/XmppStanzaParser.h"

namespace carrom {

struct SaslHandler;
struct SaslMechanism;
class XmppLoginTask;

enum class XmppState { STATE_NONE = 0, STATE_START = 1, STATE_OPENING = 2, STATE_OPEN = 3, STATE_CLOSED = 4 };

enum class XmppError {
  ERROR_NONE = 0,
  ERROR_XML = 1,     // malformed XML
  ERROR_STREAM = 2,  // the server says so, see `GetStreamError`
  ERROR_VERSION = 3,
  ERROR_UNAUTHORIZED = 4,  // the login was refused
  ERROR_TLS = 5,
  ERROR_AUTH = 6,  // no login was possible; worth another try
  ERROR_BIND = 7,
  ERROR_CONNECTION_CLOSED = 8,
  ERROR_DOCUMENT_CLOSED = 9,  // the server ended its stream
  ERROR_SOCKET = 10,          // the subcode has the socket's error
  ERROR_NETWORK_TIMEOUT = 11,
  ERROR_MISSING_USERNAME = 12,
  ERROR_REGISTERATION_CONFLICT = 13,
  REGISTRATION_SUCCESSFUL = 14,
  REGISTRATION_UNSUCCESSFUL = 15
};

enum XmppReturnStatus {
  XMPP_RETURN_OK = 0,
  XMPP_RETURN_BADARGUMENT = 1,
  XMPP_RETURN_BADSTATE = 2,
  XMPP_RETURN_PENDING = 3,
  XMPP_RETURN_UNEXPECTED = 4,
  XMPP_RETURN_NOTYETIMPLEMENTED = 5
};

// The order in which a stanza is offered. The first handler that claims it ends the search; those of
// `HL_PEEK` all see it before, those of `HL_NONE` and `HL_ALL` never do.
enum HandlerLevel {
  HL_NONE = 0,
  HL_PEEK = 1,
  HL_SINGLE = 2,
  HL_SENDER = 3,
  HL_TYPE = 4,
  HL_ALL = 5,
  HL_COUNT = 6
};

enum XmppStanzaError {
  XSE_BAD_REQUEST,
  XSE_CONFLICT,
  XSE_FEATURE_NOT_IMPLEMENTED,
  XSE_FORBIDDEN,
  XSE_GONE,
  XSE_INTERNAL_SERVER_ERROR,
  XSE_ITEM_NOT_FOUND,
  XSE_JID_MALFORMED,
  XSE_NOT_ACCEPTABLE,
  XSE_NOT_ALLOWED,
  XSE_PAYMENT_REQUIRED,
  XSE_RECIPIENT_UNAVAILABLE,
  XSE_REDIRECT,
  XSE_REGISTRATION_REQUIRED,
  XSE_SERVER_NOT_FOUND,
  XSE_SERVER_TIMEOUT,
  XSE_RESOURCE_CONSTRAINT,
  XSE_SERVICE_UNAVAILABLE,
  XSE_SUBSCRIPTION_REQUIRED,
  XSE_UNDEFINED_CONDITION,
  XSE_UNEXPECTED_REQUEST
};

struct XmppOutputHandler {
  virtual ~XmppOutputHandler() = default;
  virtual void WriteOutput(std::string_view bytes) = 0;
  virtual void CloseConnection() = 0;
  virtual void StartTls(const std::string& /*domainname*/) {}  // no login asks for it
};

struct XmppSessionHandler {
  virtual ~XmppSessionHandler() = default;
  virtual void OnStateChange(XmppState state) = 0;
};

struct XmppStanzaHandler {
  virtual ~XmppStanzaHandler() = default;
  virtual bool HandleStanza(const XmlElement& stanza) = 0;  // true: claimed
};

using XmppIqCookie = int;  // stands for a request of `SendIq`

struct XmppIqHandler {
  virtual ~XmppIqHandler() = default;
  virtual void IqResponse(XmppIqCookie cookie, const XmlElement& stanza) = 0;
};

// One stream to the service, from its header to its end: writes what is sent, reads what comes, logs in, and
// offers each stanza to the handlers. It knows no socket: bytes go to the output handler and come in by
// `HandleInput`.
//
// All that one call or one received stanza causes to be written leaves in one piece when it is done, and the
// session handler hears of a new state after that. Once closed, an engine stays closed, with the first error
// that it met. A handler that throws has claimed its stanza, and the stream goes on. An `iq` that asks for
// something and that nobody claims is answered with an error.
class XmppEngine : public RegistrationEvents, private XmppStanzaParser {
 public:
  explicit XmppEngine(bool inReg = false);
  ~XmppEngine() override;
  static std::unique_ptr<XmppEngine> Create(bool inReg) { return std::make_unique<XmppEngine>(inReg); }

  // Before `Connect` only; afterwards they change nothing and say so.
  XmppReturnStatus SetOutputHandler(XmppOutputHandler* handler);
  XmppReturnStatus SetSessionHandler(XmppSessionHandler* handler);
  XmppReturnStatus SetSaslHandler(std::unique_ptr<SaslHandler> handler);
  XmppReturnStatus SetUser(const Jid& user);
  // The stream is addressed to that host name, or without one to the user's domain.
  XmppReturnStatus SetTlsServer(const std::string& proxy_hostname, const std::string& proxy_domain);
  XmppReturnStatus SetUseTls(bool useTls);  // only a wish: the login has no step that would encrypt
  XmppReturnStatus SetRequestedResource(const std::string& resource);
  XmppReturnStatus SetPlayerDomains(std::vector<std::string> domains);
  void SetLanguage(const std::string& language) { lang_ = language; }

  XmppReturnStatus Connect();  // the transport is open: sends the header and the login
  XmppReturnStatus HandleInput(std::string_view bytes);
  XmppReturnStatus ConnectionClosed(int socketError);
  XmppReturnStatus Disconnect();

  XmppReturnStatus AddStanzaHandler(XmppStanzaHandler& handler, HandlerLevel level);
  XmppReturnStatus RemoveStanzaHandler(XmppStanzaHandler& handler);

  XmppReturnStatus SendStanza(const XmlElement& stanza);  // kept until the login has succeeded
  XmppReturnStatus SendStanzaError(const XmlElement& request, XmppStanzaError code,
                                   std::string_view text = {});  // the text isn't sent

  XmppState GetState() const { return state_; }
  XmppError GetError(int& subcode) const;
  const XmlElement* GetStreamError() const { return stream_error_ ? &*stream_error_ : nullptr; }
  const Jid& GetUser() const { return user_jid_; }
  const std::string& GetRequestedResource() const { return requested_resource_; }
  const Jid& FullJid() const { return bound_jid_; }  // as the service granted it
  std::string NextId() { return std::to_string(next_id_++); }
  void poll();  // writes what waits, and tells the state again unless the login is under way

  // --- Not reached by any flow

  XmppReturnStatus SendRaw(std::string_view text);  // refused until the login has succeeded
  // Sends a "get" or "set" with an id. The first reply with that id from that address goes to the handler.
  XmppReturnStatus SendIq(const XmlElement& stanza, XmppIqHandler* handler, XmppIqCookie* cookie = nullptr);
  XmppReturnStatus RemoveIqHandler(XmppIqCookie cookie, XmppIqHandler** handler = nullptr);
  bool GetUseTls() const { return tls_needed_; }
  bool IsEncrypted() const { return false; }
  void GetRegisterErrorStrings(std::string_view, std::string_view, std::string_view, std::string_view) const {
  }

 private:
  friend class XmppLoginTask;

  struct XmppIqEntry {
    XmppIqCookie cookie;
    std::string id, to;
    XmppIqHandler* handler;
  };

  void StartStream(const XmlElement& stream) override;
  void Stanza(const XmlElement& stanza) override;
  void EndStream() override;
  void XmlError() override;

  void enter(const std::function<void()>& work) { enter(state_, work); }
  void enter(XmppState before, const std::function<void()>& work);
  XmppReturnStatus set(const std::function<void()>& change);
  void close(XmppError error, int subcode = 0);
  void advanceLogin(const XmlElement* element, bool isStart = false);
  void IncomingStanza(const XmlElement& stanza);
  void route(const XmlElement& stanza);
  bool answersIq(const XmlElement& stanza);
  bool offer(HandlerLevel level, const XmlElement& stanza);
  bool forged(const XmlElement& stanza) const;
  void write(const XmlElement& stanza);
  void InternalSendStart(const std::string& to);
  std::unique_ptr<SaslMechanism> GetSaslMechanism(std::string_view name) const;

  XmppState state_ = XmppState::STATE_START;
  XmppError error_code_ = XmppError::ERROR_NONE;
  int subcode_ = 0;
  std::optional<XmlElement> stream_error_;

  Jid user_jid_, bound_jid_;
  std::string requested_resource_, tls_server_hostname_, tls_server_domain_, lang_;
  std::vector<std::string> playerDomains_;
  int next_id_ = 0;
  bool tls_needed_ = true;

  std::unique_ptr<SaslHandler> sasl_handler_;
  std::unique_ptr<XmppLoginTask> login_task_;  // until the login is done
  XmppOutputHandler* output_handler_ = nullptr;
  XmppSessionHandler* session_handler_ = nullptr;
  std::array<std::vector<XmppStanzaHandler*>, HL_COUNT> stanza_handlers;
  std::vector<XmppIqEntry> iq_entries;
  XmppIqCookie lastCookie_ = 0;
  std::string output_;
  int engine_entered_ = 0;
};

}  // namespace carrom
