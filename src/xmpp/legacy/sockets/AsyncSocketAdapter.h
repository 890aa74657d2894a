#pragma once

#include <memory>
#include <string>
#include <utility>

#include "xmpp/sockets/TalkSocket.h"
#include "xmpp/threads/TalkThread.h"

namespace carrom::legacy {

using SocketPtr = std::shared_ptr<AsyncSocket>;

// A socket around another: it passes calls down and events up, and a derived class changes what it needs to.
// Its subscriptions end with it, also where somebody else keeps the inner socket.
class AsyncSocketAdapter : public AsyncSocket {
 public:
  explicit AsyncSocketAdapter(SocketPtr socket) : socket_(std::move(socket)) {
    listening_ += socket_->ConnectEvent.listen([this] { OnConnectEvent(); });
    listening_ += socket_->ReadEvent.listen([this] { OnReadEvent(); });
    listening_ += socket_->WriteEvent.listen([this] { socket_WriteEvent(); });
    listening_ += socket_->CloseEvent.listen([this](int error) { OnCloseEvent(error); });
  }

  TalkSocketAddress GetLocalAddress() const override { return socket_->GetLocalAddress(); }
  TalkSocketAddress GetRemoteAddress() const override { return socket_->GetRemoteAddress(); }
  int Bind(const TalkSocketAddress& address) override { return socket_->Bind(address); }
  int Connect(const TalkSocketAddress& address) override { return socket_->Connect(address); }
  int Send(std::string_view bytes) override { return socket_->Send(bytes); }
  int SendTo(std::string_view bytes, const TalkSocketAddress& to) override {
    return socket_->SendTo(bytes, to);
  }
  std::string Recv(std::size_t most) override { return socket_->Recv(most); }
  std::string RecvFrom(std::size_t most, TalkSocketAddress& from) override {
    return socket_->RecvFrom(most, from);
  }
  int Listen(int backlog) override { return socket_->Listen(backlog); }
  int Close() override { return socket_->Close(); }
  int GetError() const override { return socket_->GetError(); }
  void SetError(int error) override { socket_->SetError(error); }
  void SetOption(Option option, int value) override { socket_->SetOption(option, value); }
  ConnState GetState() const override { return socket_->GetState(); }
  int EstimateMTU() const override { return socket_->EstimateMTU(); }
  bool IsBlocking() const override { unsupported(); }  // nor are `GetOption` and `Accept` passed down

 protected:
  // The inner socket's events. A derived class may take these three for itself.
  virtual void OnConnectEvent() { socket_ConnectEvent(); }
  virtual void OnReadEvent() { socket_ReadEvent(); }
  virtual void OnCloseEvent(int error) { socket_CloseEvent(error); }

  // Each passes one on as this socket's own.
  void socket_ConnectEvent() { ConnectEvent(); }
  void socket_ReadEvent() { ReadEvent(); }
  void socket_WriteEvent() { WriteEvent(); }
  void socket_CloseEvent(int error) { CloseEvent(error); }

  const SocketPtr socket_;

 private:
  Subscriptions listening_;
};

// The place of real encryption. No class fills it.
class SSLAdapter : public AsyncSocketAdapter {
 public:
  using AsyncSocketAdapter::AsyncSocketAdapter;

  bool ignore_bad_cert() const { return ignore_bad_cert_; }
  void ignore_bad_cert(bool ignore) { ignore_bad_cert_ = ignore; }
  virtual int StartSSL(const std::string& hostname, bool restartable) = 0;

  static bool InitializeSSL() { return true; }
  static bool InitializeSSLThread() { return true; }
  static bool CleanupSSL() { return true; }

 private:
  bool ignore_bad_cert_ = false;
};

// Can't encrypt: asking it to throws.
class SChannelAdapter : public SSLAdapter, public MessageHandler {
 public:
  enum SSLState { SSL_NONE = 0, SSL_WAIT = 1, SSL_CONNECTING = 2, SSL_CONNECTED = 3, SSL_ERROR = 4 };
  struct SSLImpl {
    void *cred = nullptr, *ctx = nullptr;  // handles of the system
  };

  using SSLAdapter::SSLAdapter;
  int StartSSL(const std::string&, bool) override { unsupported(); }
  void OnMessage(Message&) override { unsupported(); }
};

}  // namespace carrom::legacy
