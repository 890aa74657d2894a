#include "xmpp/legacy/helpers/ByteArrays.h"

#include "base/Text.h"

namespace carrom::legacy {

void ByteArray::Set(std::ptrdiff_t index, std::uint8_t value) {
  if (index >= 0 && index < std::ssize(data_)) data_[static_cast<std::size_t>(index)] = value;
}

std::string ByteArray::ToString() const {
  constexpr std::string_view kDigits = "0123456789ABCDEF";
  std::vector<std::string> pairs;
  for (const std::uint8_t byte : data_) pairs.push_back({kDigits[byte >> 4], kDigits[byte & 15]});
  return "TransactionID" + join(pairs, "-");
}

void ByteArrayPool::ArrayLength(std::size_t length) {
  const std::lock_guard lock(mutex_);
  if (BYTE_ARRAY_LENGHT.exchange(length) != length) queue_.clear();
}

Bytes ByteArrayPool::Pop(std::size_t len) {
  const std::lock_guard lock(mutex_);
  if (auto kept = take()) {
    if (kept->size() == len) return std::move(*kept);
    BYTE_ARRAY_LENGHT = len;
    queue_.clear();
  }
  return Bytes(len);
}

void ByteArrayPool::Push(Bytes array) {
  std::ranges::fill(array, 0);
  keep(std::move(array));
}

void PacketBuffer::Construct(View data, std::size_t capacity) {
  const Bytes before = std::exchange(data_, Bytes(capacity));  // the bytes may lie in it
  SetData(data);
}

void PacketBuffer::SetLength(std::size_t length) {
  SetCapacity(length);
  length_ = length;
}

void PacketBuffer::SetCapacity(std::size_t capacity) {
  if (capacity <= data_.size()) return;
  data_.reserve(capacity);
  data_.resize(capacity);
}

void PacketBuffer::TransferTo(PacketBuffer& buf) {
  buf.data_ = std::exchange(data_, {});
  buf.length_ = std::exchange(length_, 0);
}

void PacketBuffer::writeAt(std::size_t place, View data) {
  const Bytes copy(data.begin(), data.end());  // they may lie in the storage that is about to move
  SetLength(place + copy.size());
  std::ranges::copy(copy, Data().subspan(place).begin());
}

}  // namespace carrom::legacy
