#pragma once

#include <random>

#include "engine/widgets/Picture.h"

namespace engine {

// A burst of little pictures out of its rectangle: confetti, sparks, chips. They fall, or fly to a target.
class Particles : public Widget {
 public:
  explicit Particles(carrom::Handle<Texture> itsTexture = {}) : texture(std::move(itsTexture)) {}

  carrom::Handle<Texture> texture;  // without one they are scraps of paper
  std::vector<Colour> colours{kWhite};
  int count = 30;
  float lifetime = 1.4f;  // seconds
  float during = 0.1f;    // the last one leaves so much later than the first
  float size = 8;
  float speed = 260;     // at first, in units a second
  float direction = 90;  // in degrees; 90 is up
  float spread = 120;
  float fall = 420;    // how much faster downwards after each second
  Ref<Object> target;  // where they gather at the end
  bool again = false;  // another burst follows each one

  carrom::Event<> finished;

  void play();  // also whenever it is shown
  bool playing() const { return !all_.empty(); }

 protected:
  void onEnable() override { begins_ = true; }
  void onDisable() override { all_.clear(); }
  void onFrame() override;
  void paint(Painter& painter) override;

 private:
  struct Particle {
    vec2 from, speed;
    float start, turn, spin, size;
    Colour colour;
  };
  std::vector<Particle> all_;
  bool begins_ = false;  // with the next frame, when all is set
  double startedAt_ = 0;
  std::minstd_rand chance_;
};

}  // namespace engine
