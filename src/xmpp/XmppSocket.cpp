/*
 * Passes a physical socket's events on as those of the byte stream and folds its states into
 * closed, connecting and open.
 */
#include "xmpp/XmppSocket.h"

namespace carrom {

XmppSocket::XmppSocket() {
  socket_.ConnectEvent.add([this] { Connected(); });
  socket_.ReadEvent.add([this] { EventRead(); });
  socket_.CloseEvent.add([this](int) { Closed(); });
}

XmppAsyncSocket::SocketState XmppSocket::state() const {
  switch (socket_.GetState()) {
    case TalkSocket::CS_CONNECTING:
      return STATE_CONNECTING;
    case TalkSocket::CS_CONNECTED:
      return STATE_OPEN;
    default:
      return STATE_CLOSED;
  }
}

bool XmppSocket::Write(std::string_view bytes) {
  if (state() == STATE_OPEN) {
    socket_.Send(bytes);
  } else if (!Close()) {
    // While connecting, Close has already raised the event itself; this is for a socket that was
    // closed before.
    Closed();
  }
  return true;
}

bool XmppSocket::Close() {
  if (state() == STATE_CLOSED) return false;
  socket_.Close();
  Closed();
  return true;
}

}  // namespace carrom
