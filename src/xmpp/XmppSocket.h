#pragma once

#include <string>
#include <string_view>

#include "base/Event.h"
#include "xmpp/sockets/PhysicalSocket.h"

namespace carrom {

// The byte stream below a connection. Its events come on the thread on which it was made.
class XmppAsyncSocket {
 public:
  enum SocketState {
    STATE_CLOSED = 0,
    STATE_CLOSING = 1,
    STATE_CONNECTING = 2,
    STATE_OPEN = 3,
    STATE_TLS_CONNECTING = 4,
    STATE_TLS_OPEN = 5
  };

  Event<> Connected, EventRead, Closed;  // `Closed` comes once for each attempt to connect

  virtual ~XmppAsyncSocket() = default;
  virtual SocketState state() const = 0;
  virtual int GetError() const = 0;  // why it closed, 0 for a close in good order
  virtual bool Connect(const TalkSocketAddress& address) = 0;
  virtual std::string Read(std::size_t most) = 0;  // empty when everything is read
  virtual bool Write(std::string_view bytes) = 0;
  virtual bool Close() = 0;               // false when it was closed
  virtual void Destructor() { Close(); }  // closes for good

  // --- Not reached by any flow: no stream is ever encrypted

  Event<> SSLConnected;
  virtual bool StartTls(const std::string& /*domainname*/) { notImplemented(); }
  virtual int error() const { return 0; }
};

// The byte stream over TCP. Writing while it isn't open raises `Closed`.
class XmppSocket : public XmppAsyncSocket {
 public:
  XmppSocket();

  SocketState state() const override;
  int GetError() const override { return socket_.GetError(); }
  bool Connect(const TalkSocketAddress& address) override { return socket_.Connect(address) >= 0; }
  std::string Read(std::size_t most) override { return socket_.Recv(most); }
  bool Write(std::string_view bytes) override;
  bool Close() override;

 private:
  PhysicalSocket socket_;
};

}  // namespace carrom
