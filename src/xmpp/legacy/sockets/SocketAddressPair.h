#pragma once

#include <utility>

#include "xmpp/sockets/TalkSocketAddress.h"

namespace carrom::legacy {

// The two ends of a connection, ordered by the source first.
class SocketAddressPair {
 public:
  SocketAddressPair() = default;
  SocketAddressPair(TalkSocketAddress src, TalkSocketAddress dest)
      : src_(std::move(src)), dest_(std::move(dest)) {}

  const TalkSocketAddress& source() const { return src_; }
  const TalkSocketAddress& destination() const { return dest_; }
  std::uint32_t Hash() const { return src_.Hash() ^ dest_.Hash(); }
  bool Equals(const SocketAddressPair& other) const {
    return src_.Equals(other.src_) && dest_.Equals(other.dest_);
  }
  bool LessThan(const SocketAddressPair& p) const {
    return src_.LessThan(p.src_) || (!p.src_.LessThan(src_) && dest_.LessThan(p.dest_));
  }

 private:
  TalkSocketAddress src_, dest_;
};

}  // namespace carrom::legacy
