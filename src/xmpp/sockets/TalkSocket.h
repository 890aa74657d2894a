#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/Event.h"
#include "xmpp/sockets/TalkSocketAddress.h"

namespace carrom {

// What sockets report of their own accord; the system's errors come with the system's numbers.
struct SocketError {
  static constexpr int Success = 0, AccessDenied = 10013, WouldBlock = 10035, MessageSize = 10040,
                       ConnectionReset = 10054, NotConnected = 10057, ConnectionRefused = 10061;
};

[[noreturn]] void notImplemented();  // throws std::logic_error

// A socket of any kind. What a kind has no use for throws.
class TalkSocket {
 public:
  enum ConnState { CS_CLOSED = 0, CS_CONNECTING = 1, CS_CONNECTED = 2 };
  enum Option { OPT_DONTFRAGMENT = 0, OPT_RCVBUF = 1, OPT_SNDBUF = 2, OPT_NODELAY = 3 };
  enum { EClosed = 0, EResolving = 1, EConnecting = 2, EConnectingSecure = 3, EConnected = 4 };

  TalkSocket() = default;
  TalkSocket(const TalkSocket&) = delete;
  TalkSocket& operator=(const TalkSocket&) = delete;
  virtual ~TalkSocket() = default;

  virtual int Connect(const TalkSocketAddress& address) = 0;  // below 0: it can't even begin
  virtual int Send(std::string_view bytes) = 0;               // how many were taken
  virtual std::string Recv(std::size_t most) = 0;             // what has arrived; empty when there is nothing
  virtual int Close() = 0;
  virtual int GetError() const = 0;
  virtual void SetError(int error) = 0;
  virtual ConnState GetState() const = 0;

  virtual TalkSocketAddress GetLocalAddress() const { unsupported(); }
  virtual TalkSocketAddress GetRemoteAddress() const { unsupported(); }
  virtual int Bind(const TalkSocketAddress&) { unsupported(); }
  virtual int Listen(int) { unsupported(); }
  virtual int SendTo(std::string_view, const TalkSocketAddress&) { unsupported(); }
  virtual std::string RecvFrom(std::size_t, TalkSocketAddress&) { unsupported(); }
  virtual int GetOption(Option) const { unsupported(); }
  virtual void SetOption(Option, int) { unsupported(); }
  virtual int EstimateMTU() const { unsupported(); }
  virtual bool IsBlocking() const { return false; }

 protected:
  [[noreturn]] static void unsupported() { notImplemented(); }
};

// A socket that tells of itself, on the thread on which it was made.
class AsyncSocket : public TalkSocket {
 public:
  Event<> ReadEvent, WriteEvent, ConnectEvent;
  Event<int> CloseEvent;  // with the socket's error, 0 when the peer closed in good order

  virtual std::unique_ptr<AsyncSocket> Accept(TalkSocketAddress&) { unsupported(); }
};

// Types and families are the system's: `SOCK_STREAM`, `SOCK_DGRAM`, `AF_INET`. None: it can't be made.
struct SocketFactory {
  virtual ~SocketFactory() = default;
  virtual std::unique_ptr<TalkSocket> CreateSocket(int type, int family) = 0;
  virtual std::unique_ptr<AsyncSocket> CreateAsyncSocket(int type) = 0;
};

}  // namespace carrom
