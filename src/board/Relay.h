#pragma once

#include <cstddef>
#include <optional>
#include <utility>
#include <vector>

namespace carrom {

// One kind of live samples between two boards. The player's board gathers them and sends them now and then;
// the other board plays each batch back, one sample a frame. A new batch ends the one before.
template <class Sample>
class Relay {
 public:
  void gather(Sample sample) { gathered_.push_back(sample); }
  std::vector<Sample> take() { return std::exchange(gathered_, {}); }

  void receive(std::vector<Sample> batch) {
    received_ = std::move(batch);
    next_ = 0;
  }
  bool playing() const { return next_ < received_.size(); }
  std::optional<Sample> next() { return playing() ? std::optional(received_[next_++]) : std::nullopt; }
  void stop() { receive({}); }

 private:
  std::vector<Sample> gathered_, received_;
  std::size_t next_ = 0;
};

}  // namespace carrom
