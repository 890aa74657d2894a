#include "xmpp/XmppClient.h"

#include "xmpp/Sasl.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/threads/TalkThread.h"

namespace carrom {

XmppReturnStatus XmppClient::Connect(const XmppClientSettings& settings, const std::string& lang,
                                     std::unique_ptr<XmppAsyncSocket> socket,
                                     std::unique_ptr<PreXmppAuth> pre_auth, bool inReg) {
  if (!socket) return XMPP_RETURN_BADARGUMENT;
  if (socket_) return XMPP_RETURN_BADSTATE;
  OnStateChange(XmppState::STATE_START);
  settings_ = settings;
  socket_ = std::move(socket);
  socket_->Connected.add([this] { engine_->Connect(); });
  socket_->EventRead.add([this] { onRead(); });
  socket_->Closed.add([this] { engine_->ConnectionClosed(socket_->GetError()); });
  pre_auth_ = std::move(pre_auth);
  engine_ = XmppEngine::Create(inReg);
  relayRegistrationOf(*engine_);
  engine_->SetSessionHandler(this);
  engine_->SetOutputHandler(this);
  engine_->SetRequestedResource(settings.Resource);
  engine_->SetUseTls(settings.UseTLS);
  engine_->SetTlsServer(settings.Host, settings.Server ? settings.Server->ToString() : "");
  engine_->SetLanguage(lang);
  engine_->SetUser(Jid(settings.User, settings.Host, ""));
  engine_->SetPlayerDomains(settings.PlayerDomains);
  return XMPP_RETURN_OK;
}

XmppReturnStatus XmppClient::Disconnect() {
  if (!socket_) return XMPP_RETURN_BADSTATE;
  socket_->Destructor();
  return engine_->Disconnect();
}

XmppReturnStatus XmppClient::SendStanza(const XmlElement& stanza) {
  return engine_ ? engine_->SendStanza(stanza) : XMPP_RETURN_BADSTATE;
}

void XmppClient::AddXmppTask(XmppStanzaHandler& task, HandlerLevel level) {
  if (engine_) engine_->AddStanzaHandler(task, level);
}

void XmppClient::RemoveXmppTask(XmppStanzaHandler& task) {
  if (engine_) engine_->RemoveStanzaHandler(task);
}

const Jid& XmppClient::jid() const { return engine_ ? engine_->FullJid() : XmppConstants::JID_EMPTY; }

void XmppClient::poll() {
  if (engine_) engine_->poll();
}

XmppError XmppClient::GetError(int& subcode) const {
  subcode = pre_engine_subcode_;
  return engine_ && pre_engine_error_ == XmppError::ERROR_NONE ? engine_->GetError(subcode)
                                                               : pre_engine_error_;
}

int XmppClient::Process(int state) {
  if (state == STATE_PRE_XMPP_LOGIN) return awaitPreAuth();
  return state == STATE_START_XMPP_LOGIN ? ProcessStartXmppLogin() : Task::Process(state);
}

int XmppClient::ProcessStart() {
  if (pre_auth_) {
    pre_auth_->AuthDone.add([this] { Wake(); });
    pre_auth_->StartPreXmppAuth(engine_->GetUser(),
                                settings_.Server ? *settings_.Server : TalkSocketAddress(),
                                std::exchange(settings_.Pass, {}), settings_.AuthCookie);
    return STATE_PRE_XMPP_LOGIN;
  }
  if (engine_) {
    PlainCredentials credentials{engine_->GetUser(), std::exchange(settings_.Pass, {}),
                                 settings_.Resource, settings_.Platform,
                                 settings_.Version,  settings_.DeviceId};
    engine_->SetSaslHandler(std::make_unique<PlainSasHandler>(std::move(credentials), settings_.AllowPlain));
  }
  return STATE_START_XMPP_LOGIN;
}

int XmppClient::awaitPreAuth() {
  if (GetState() == XmppState::STATE_CLOSED) return giveUp();
  if (!pre_auth_->IsAuthDone()) return STATE_BLOCKED;
  if (pre_auth_->IsAuthorized()) {
    settings_.AuthCookie = pre_auth_->GetAuthCookie();
    engine_->SetSaslHandler(std::move(pre_auth_));
    return STATE_START_XMPP_LOGIN;
  }
  if (pre_auth_->HadError()) {
    pre_engine_error_ = XmppError::ERROR_AUTH;
    pre_engine_subcode_ = pre_auth_->GetError();
  } else {
    pre_engine_error_ = XmppError::ERROR_UNAUTHORIZED;
    captcha_challenge_ = pre_auth_->GetCaptchaChallenge();
  }
  pre_auth_.reset();  // and the password with it
  return giveUp();
}

int XmppClient::ProcessStartXmppLogin() {
  const auto& server = settings_.Server;
  const bool possible = server && socket_ && GetState() != XmppState::STATE_CLOSED;
  if (possible && server->IsUnresolved() && lookup_ != RESOLVED) {
    if (lookup_ == RESOLVING) return STATE_BLOCKED;
    lookup_ = RESOLVING;
    const auto done = [this, life = std::weak_ptr<char>(life_)](bool) {
      if (life.expired()) return;
      lookup_ = RESOLVED;
      Wake();
    };
    TalkSocketAddress::Resolve(server, TalkThread::Current()->socketserver(), done);
    return STATE_BLOCKED;
  }
  return possible && socket_->Connect(*server) ? STATE_RESPONSE : giveUp();
}

int XmppClient::giveUp() {
  if (engine_) engine_->Disconnect();  // nothing can be sent any more
  EnsureClosed();
  return STATE_ERROR;
}

int XmppClient::ProcessResponse() {
  return delivering_signal_ || GetState() != XmppState::STATE_CLOSED ? STATE_BLOCKED : STATE_DONE;
}

void XmppClient::OnStateChange(XmppState state) {
  if (state == XmppState::STATE_CLOSED) {
    EnsureClosed();
  } else {
    StateChange(state);
  }
  Wake();
}

void XmppClient::EnsureClosed() {
  if (std::exchange(signal_closed_, true)) return;
  delivering_signal_ = true;
  StateChange(XmppState::STATE_CLOSED);
  delivering_signal_ = false;
}

void XmppClient::WriteOutput(std::string_view bytes) {
  LogOutput(LogEventArgs(std::string(bytes)));
  socket_->Write(bytes);
}

void XmppClient::onRead() {
  constexpr std::size_t kBlock = 4096;
  for (std::string bytes; !(bytes = socket_->Read(kBlock)).empty();) {
    LogInput(LogEventArgs(bytes));
    engine_->HandleInput(bytes);
  }
}

}  // namespace carrom
