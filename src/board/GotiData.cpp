/*
 * Packs the sample lists of a shot into Base64 text and unpacks them again. Encoding thins all
 * lists by one common stride, so that samples at the same index still belong to the same moment.
 * Decoding replaces lists by id and leaves the other pieces alone.
 */
#include "board/GotiData.h"

#include "base/ByteBuffer.h"
#include "base/Text.h"

namespace carrom {

namespace {

constexpr std::size_t kMostSamples = 255;

// Cuts off what is finer than a hundredth: 12.34 becomes about 5234. A huge or NaN coordinate
// becomes 0, since casting it to int would be undefined; it reads back as -40.
std::uint16_t toWire(float coordinate) {
  const float scaled = coordinate * GotiData::PRECISION_CONST + GotiData::COORDINATE_OVERHEAD_CONST;
  return std::abs(scaled) < 1e9f ? static_cast<std::uint16_t>(static_cast<int>(scaled)) : 0;
}

float readCoordinate(ByteBuffer& buffer) {
  std::uint16_t value = 0;
  buffer.ReadUInt16(value);
  return static_cast<float>(value - GotiData::COORDINATE_OVERHEAD_CONST) / GotiData::PRECISION_CONST;
}

std::vector<vec3> everyNth(const std::vector<vec3>& samples, std::size_t n) {
  std::vector<vec3> some;
  // Stops short of the last sample, which is added below, so it never appears twice.
  for (std::size_t i = 0; i + 1 < samples.size(); i += n) some.push_back(samples[i]);
  if (!samples.empty()) some.push_back(samples.back());
  return some;
}

}  // namespace

std::string GotiData::EncodeData() const {
  std::size_t longest = 0;
  for (const auto& [id, samples] : pieces_) longest = std::max(longest, samples.size());
  // Rounded up so that the last sample still fits: 509 samples give stride 2 and 255 written, 510
  // give stride 3.
  const std::size_t stride = longest > kMostSamples ? (longest - 2) / (kMostSamples - 1) + 1 : 1;

  ByteBuffer buffer;
  for (const auto& [id, all] : pieces_) {
    const auto samples = everyNth(all, stride);
    buffer.WriteUInt8(static_cast<std::uint8_t>(id));
    buffer.WriteUInt8(static_cast<std::uint8_t>(samples.size()));
    for (const vec3& sample : samples) {
      buffer.WriteUInt16(toWire(sample.x));
      buffer.WriteUInt16(toWire(sample.z));
    }
  }
  return toBase64(buffer.Data());
}

bool GotiData::DecodeData(std::string_view data) {
  ByteBuffer buffer(fromBase64(data).value_or(""));
  bool found = false;
  while (buffer.CanRead()) {
    std::uint8_t id = 0, count = 0;
    buffer.ReadUInt8(id);
    buffer.ReadUInt8(count);
    std::vector<vec3> samples(count);
    for (vec3& sample : samples) {
      sample.x = readCoordinate(buffer);
      sample.z = readCoordinate(buffer);
    }
    (*this)[id] = std::move(samples);
    found = true;
  }
  return found;
}

GotiData::Samples& GotiData::operator[](std::uint16_t id) {
  for (auto& [piece, samples] : pieces_)
    if (piece == id) return samples;
  // Adding may move the list, so a reference from an earlier call must not be kept across this.
  return pieces_.emplace_back(id, Samples()).second;
}

const GotiData::Samples* GotiData::find(std::uint16_t id) const {
  for (const auto& [piece, samples] : pieces_)
    if (piece == id && !samples.empty()) return &samples;
  return nullptr;
}

}  // namespace carrom
