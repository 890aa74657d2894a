#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "ui/Script.h"

namespace carrom {

// Where the pieces were during a shot: samples by piece id, seen from above, so that y is always 0. All
// pieces that moved have equally many samples, one that lay still has a single one.
//
// As text it is what one player's board tells the other's, and what a table keeps of its board: Base64 of a
// record for each piece, in the order in which they were added: its id, the number of samples (a byte each),
// then x and z of each sample as big-endian 16-bit numbers in hundredths of a unit, counted from -40.
class GotiData {
 public:
  using Samples = std::vector<vec3>;
  static constexpr float PRECISION_CONST = 100;
  static constexpr int COORDINATE_OVERHEAD_CONST = 4000;

  // A record holds 255 samples. Of longer lists every second, third … sample is written, and the last one.
  std::string EncodeData() const;
  // Adds the pieces of the text, in place of those that are here already. False when it holds none: an empty
  // or broken text changes nothing.
  bool DecodeData(std::string_view data);

  Samples& operator[](std::uint16_t id);        // adds the piece when it isn't here
  const Samples* find(std::uint16_t id) const;  // none when it isn't here, or has no samples
  const std::vector<std::pair<std::uint16_t, Samples>>& pieces() const { return pieces_; }
  void clear() { pieces_.clear(); }

 private:
  std::vector<std::pair<std::uint16_t, Samples>> pieces_;
};

}  // namespace carrom
