#pragma once

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>

namespace carrom {

enum class NetworkByteOrder { ORDER_NETWORK, ORDER_HOST };  // the first is big-endian

// Bytes that are written at the end and read from the front, on any thread. A read of a number past the end
// returns false and leaves both the value and the position as they were.
class ByteBuffer {
 public:
  ByteBuffer() = default;
  explicit ByteBuffer(std::string_view bytes, NetworkByteOrder order = NetworkByteOrder::ORDER_NETWORK)
      : bytes_(bytes), order_(order) {}

  bool CanRead() const {  // two bytes at least
    const std::lock_guard lock(mutex_);
    return pos_ + 1 < bytes_.size();
  }
  bool ReadUInt8(std::uint8_t& val) { return read(val); }
  bool ReadUInt16(std::uint16_t& val) { return read(val); }
  void WriteUInt8(std::uint8_t val) { write(val); }
  void WriteUInt16(std::uint16_t val) { write(val); }
  std::string Data() const {
    const std::lock_guard lock(mutex_);
    return bytes_;
  }

  // --- Not reached by any flow

  bool ReadByte(std::uint8_t& val) { return read(val); }
  bool ReadUInt32(std::uint32_t& val) { return read(val); }
  // These two move on by `len` even where less is left, so that the next number can't be read. The first
  // gives what there is, the second fills it up with zeros.
  bool ReadBytes(std::string& val, std::size_t len) {
    const std::lock_guard lock(mutex_);
    val = bytes_.substr(std::min(pos_, bytes_.size()), len);
    pos_ += std::min(len, SIZE_MAX / 2 - pos_);
    return true;
  }
  bool ReadString(std::string& val, std::size_t len) {
    ReadBytes(val, len);
    val.resize(len);
    return true;
  }
  void WriteUInt32(std::uint32_t val) { write(val); }
  void WriteString(std::string_view val) { WriteBytes(val); }
  void WriteBytes(std::string_view val) {
    const std::lock_guard lock(mutex_);
    bytes_ += val;
  }
  std::size_t Length() const {  // not yet read
    const std::lock_guard lock(mutex_);
    return left();
  }
  std::size_t available() const {  // all that is held
    const std::lock_guard lock(mutex_);
    return bytes_.size();
  }
  void Shift(std::size_t count) {  // drops the first bytes; the read position keeps its number
    const std::lock_guard lock(mutex_);
    bytes_.erase(0, count);
  }
  void Dispose() {
    const std::lock_guard lock(mutex_);
    std::string().swap(bytes_);
  }

 private:
  std::size_t left() const { return bytes_.size() - std::min(pos_, bytes_.size()); }
  template <class T>
  std::size_t place(std::size_t byte) const {  // of a byte in a number of this type, the lowest being 0
    const bool big = order_ == NetworkByteOrder::ORDER_NETWORK || std::endian::native == std::endian::big;
    return big ? sizeof(T) - 1 - byte : byte;
  }
  template <class T>
  bool read(T& val) {
    const std::lock_guard lock(mutex_);
    if (left() < sizeof(T)) return false;
    std::uint64_t number = 0;
    for (std::size_t i = 0; i < sizeof(T); ++i)
      number |= std::uint64_t{static_cast<std::uint8_t>(bytes_[pos_ + i])} << 8 * place<T>(i);
    pos_ += sizeof(T);
    val = static_cast<T>(number);
    return true;
  }
  template <class T>
  void write(T val) {
    const std::lock_guard lock(mutex_);
    for (std::size_t i = 0; i < sizeof(T); ++i) bytes_ += static_cast<char>(val >> 8 * place<T>(i));
  }

  mutable std::mutex mutex_;
  std::string bytes_;
  std::size_t pos_ = 0;
  NetworkByteOrder order_ = NetworkByteOrder::ORDER_NETWORK;
};

}  // namespace carrom
