#pragma once

#include <string>

#include "xmpp/legacy/sockets/AsyncSocketAdapter.h"

namespace carrom::legacy {

// The base of sockets that begin with a handshake of their own. While it buffers, what arrives goes to
// `ProcessInput`, and the caller's reads and writes fail with `WouldBlock`. A buffer that has run full is
// dropped. Afterwards it is a plain adapter, which first delivers what came behind the handshake.
class BufferedReadAdapter : public AsyncSocketAdapter {
 public:
  static constexpr std::size_t kBufferSize = 1024;

  explicit BufferedReadAdapter(SocketPtr socket, std::size_t buffer_size = kBufferSize)
      : AsyncSocketAdapter(std::move(socket)), buffer_size_(buffer_size) {}

  int Send(std::string_view bytes) override;
  std::string Recv(std::size_t most) override;
  void BufferedReadAdapterDestructor() { std::string().swap(buffer_); }  // what it holds is lost

 protected:
  void BufferInput(bool on = true) {
    buffering_ = on;
    buffer_.clear();  // of a handshake that was broken off
  }
  int DirectSend(std::string_view bytes) { return socket_->Send(bytes); }  // the handshake's own

  virtual void ProcessInput(std::string& data) = 0;  // all that is held; it erases what it has used
  void OnReadEvent() override;

  // The two ends of every handshake. Who hears of them may end this socket, so they are a caller's last deed.
  void finishHandshake(bool tellConnected = true);
  void failHandshake(int error);

 private:
  const std::size_t buffer_size_;
  std::string buffer_;
  bool buffering_ = false;
  const std::shared_ptr<char> life_ = std::make_shared<char>();
};

}  // namespace carrom::legacy
