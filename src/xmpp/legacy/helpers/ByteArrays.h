#pragma once

#include <atomic>
#include <bit>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "xmpp/sockets/SocketPools.h"

namespace carrom::legacy {

using Bytes = std::vector<std::uint8_t>;

// Bytes of a fixed number, equal to others of the same content.
class ByteArray {
 public:
  explicit ByteArray(Bytes data) : data_(std::move(data)) {}

  std::size_t Length() const { return data_.size(); }
  const Bytes& Data() const { return data_; }
  std::uint8_t operator[](std::size_t index) const { return data_.at(index); }
  void Set(std::ptrdiff_t index, std::uint8_t value);  // outside the array nothing happens
  std::string ToString() const;                        // "TransactionID01-AB"
  bool Equals(const ByteArray& other) const { return *this == other; }
  bool operator==(const ByteArray&) const = default;
  std::size_t Hash() const { return std::hash<const void*>()(this); }  // of this object, not of its content

 private:
  Bytes data_;
};

// Zeroed arrays of one length, for any thread. Asking for another length empties it.
class ByteArrayPool : public BoundedPool<Bytes> {
 public:
  std::size_t ArrayLength() const { return BYTE_ARRAY_LENGHT; }
  void ArrayLength(std::size_t length);
  Bytes Pop(std::size_t len);
  void Push(Bytes array);

 private:
  std::atomic<std::size_t> BYTE_ARRAY_LENGHT = 0;
};

// The first `Length` bytes of a storage that grows to exactly what is asked for, and never shrinks.
class PacketBuffer {
 public:
  using View = std::span<const std::uint8_t>;

  PacketBuffer() = default;
  explicit PacketBuffer(View data, std::size_t capacity = 0) { Construct(data, capacity); }
  PacketBuffer(const PacketBuffer& other) : PacketBuffer(other.used()) {}  // without spare room
  PacketBuffer& operator=(const PacketBuffer&) = default;

  std::span<std::uint8_t> Data() { return data_; }  // all of the storage
  std::size_t Length() const { return length_; }
  std::size_t Capacity() const { return data_.size(); }

  void Construct(View data, std::size_t capacity);  // anew, with at least so much storage
  void SetData(View data) { writeAt(0, data); }
  void AppendData(View data) { writeAt(length_, data); }
  void SetLength(std::size_t length);
  void SetCapacity(std::size_t capacity);
  void TransferTo(PacketBuffer& buf);  // hands over the storage itself, and is empty then

  bool operator==(const PacketBuffer& other) const { return std::ranges::equal(used(), other.used()); }
  bool Equals(const PacketBuffer& other) const { return this == &other; }

 private:
  View used() const { return View(data_).first(length_); }
  void writeAt(std::size_t place, View data);

  Bytes data_;
  std::size_t length_ = 0;
};

// Between the host's order of bytes and the network's, which has the highest first.
struct ByteOrder {
  static constexpr bool IsHostBigEndian() { return std::endian::native == std::endian::big; }
  static std::uint16_t HostToNetwork16(std::uint16_t n) {
    return IsHostBigEndian() ? n : __builtin_bswap16(n);
  }
  static std::uint32_t HostToNetwork32(std::uint32_t n) {
    return IsHostBigEndian() ? n : __builtin_bswap32(n);
  }
  static std::uint64_t HostToNetwork64(std::uint64_t n) {
    return IsHostBigEndian() ? n : __builtin_bswap64(n);
  }
  static std::uint16_t NetworkToHost16(std::uint16_t n) { return HostToNetwork16(n); }
  static std::uint32_t NetworkToHost32(std::uint32_t n) { return HostToNetwork32(n); }
  static std::uint64_t NetworkToHost64(std::uint64_t n) { return HostToNetwork64(n); }
};

}  // namespace carrom::legacy
