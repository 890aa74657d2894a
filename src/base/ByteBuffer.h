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

// Bytes that are written at the end and read from the front. A read past the end returns false and leaves
// both the value and the position as they were.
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

 private:
  template <class T>
  std::size_t place(std::size_t byte) const {  // of a byte in a number of this type, the lowest being 0
    const bool big = order_ == NetworkByteOrder::ORDER_NETWORK || std::endian::native == std::endian::big;
    return big ? sizeof(T) - 1 - byte : byte;
  }
  template <class T>
  bool read(T& val) {
    const std::lock_guard lock(mutex_);
    if (bytes_.size() - pos_ < sizeof(T)) return false;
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
