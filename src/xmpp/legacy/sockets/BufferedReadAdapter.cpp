#include "xmpp/legacy/sockets/BufferedReadAdapter.h"

namespace carrom::legacy {

int BufferedReadAdapter::Send(std::string_view bytes) {
  if (!buffering_) return DirectSend(bytes);
  SetError(SocketError::WouldBlock);
  return -1;
}

std::string BufferedReadAdapter::Recv(std::size_t most) {
  if (buffering_) {
    SetError(SocketError::WouldBlock);
    return {};
  }
  std::string bytes = buffer_.substr(0, most);
  buffer_.erase(0, most);
  if (bytes.size() < most) bytes += socket_->Recv(most - bytes.size());
  return bytes;
}

// A socket tells of its bytes once, so all are taken, however many buffers they fill.
void BufferedReadAdapter::OnReadEvent() {
  if (!buffering_) return socket_ReadEvent();
  for (const std::weak_ptr life(life_); !life.expired() && buffering_;) {
    if (buffer_.size() >= buffer_size_) buffer_.clear();
    const std::string bytes = socket_->Recv(buffer_size_ - buffer_.size());
    if (bytes.empty()) return;
    ProcessInput(buffer_ += bytes);
  }
}

void BufferedReadAdapter::finishHandshake(bool tellConnected) {
  buffering_ = false;
  if (buffer_.empty()) buffer_ = socket_->Recv(buffer_size_);
  const std::weak_ptr life(life_);
  if (tellConnected) socket_ConnectEvent();
  if (!life.expired() && !buffer_.empty()) socket_ReadEvent();
}

void BufferedReadAdapter::failHandshake(int error) {
  buffering_ = false;
  buffer_.clear();
  Close();
  SetError(error);
  socket_CloseEvent(error);
}

}  // namespace carrom::legacy
