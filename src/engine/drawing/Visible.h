#pragma once

#include <string>

#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"
#include "engine/scene/Listed.h"

namespace engine {

class Camera;

// One thing to be drawn.
struct Drawing {
  const Mesh* mesh = nullptr;
  const Material* material = nullptr;
  mat4 toWorld{1};
  vec2 repeat{1, 1};  // of the texture, besides that of the material
  int order = 0;      // that of the thing
  bool operator==(const Drawing&) const = default;
};

// Something that cameras show. Things hide each other by their distance; one whose `order` isn't 0 lies
// behind all others, or above them.
class Visible : public Listed<Visible> {
 public:
  int order = 0;
  // Stands still, so it is drawn once and kept. Changing it all the same costs much time.
  bool still = false;

  virtual Drawing drawing(const Camera& camera) const = 0;
};

// A mesh.
class Model : public Visible {
 public:
  explicit Model(carrom::Handle<Mesh> itsMesh = {}, carrom::Handle<Material> itsMaterial = {})
      : mesh(std::move(itsMesh)), material(std::move(itsMaterial)) {}

  carrom::Handle<Mesh> mesh;
  carrom::Handle<Material> material;

  // Gives this model a material of its own that differs in the texture.
  void setTexture(carrom::Handle<Texture> texture);
  void setTexture(const std::string& name) { setTexture(Texture::named(name)); }

  Drawing drawing(const Camera&) const override;

 private:
  carrom::Handle<Material> own_;
};

// A line between two points of the world, as wide as that from wherever one looks. The texture's upper edge
// is its left side; it starts at the first point, and repeats after each width when the texture does.
class Line : public Visible {
 public:
  explicit Line(carrom::Handle<Material> itsMaterial = {}, float itsWidth = 0.1f)
      : material(std::move(itsMaterial)), width(itsWidth) {}

  vec3 from, to;
  carrom::Handle<Material> material;
  float width;

  Drawing drawing(const Camera& camera) const override;
};

}  // namespace engine
