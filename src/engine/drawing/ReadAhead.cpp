/*
 * Reads the pictures in order of name on one thread, while `draw` follows in the same order. The
 * atomic state of an entry decides who reads it: whoever moves it on from kWaiting does, and the
 * other leaves that to them.
 */
#include "engine/drawing/ReadAhead.h"

#include <SDL2/SDL_image.h>

namespace engine {

ReadAhead::ReadAhead(const std::vector<std::string>& names) {
  for (const std::string& name : names) entries_.try_emplace(name);
  next_ = entries_.begin();
  IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);  // two threads must not do it at once
  thread_ = std::jthread([this](const std::stop_token& end) { read(end); });
}

void ReadAhead::read(const std::stop_token& end) {
  for (auto& [name, entry] : entries_) {
    if (end.stop_requested()) return;
    State state = State::kWaiting;
    if (!entry.state.compare_exchange_strong(state, State::kReading)) continue;
    entry.picture = readPicture(name);
    // Set after the picture is stored, so that whoever sees kRead can see the picture too.
    entry.state = State::kRead;
    entry.state.notify_all();
  }
}

std::optional<ReadAhead::Picture> ReadAhead::take(const std::string& name) {
  const auto found = entries_.find(name);
  if (found == entries_.end()) return std::nullopt;
  Entry& entry = found->second;
  if (State state = State::kWaiting; entry.state.compare_exchange_strong(state, State::kTaken))
    return std::nullopt;
  entry.state.wait(State::kReading);
  entry.state = State::kTaken;
  return std::exchange(entry.picture, std::nullopt);
}

void ReadAhead::draw() {
  constexpr int kMost = 400'000;  // pixels in a frame, or a larger picture alone
  // Relies on the order of the states, by which kTaken counts as ready too. Five pictures of 300
  // by 300 go in one frame, since the 360,000 pixels after the fourth are still below the limit.
  for (int pixels = 0; next_ != entries_.end() && next_->second.state >= State::kRead && pixels < kMost;
       ++next_) {
    const auto texture = Texture::named(next_->first);
    texture->glId();
    pixels += texture->width() * texture->height();
  }
}

}  // namespace engine
