#pragma once

#include <vector>

#include "base/Missing.h"
#include "engine/scene/Pose.h"

namespace engine {

// Triangles that models show, shared by all that hold its handle.
class Mesh {
 public:
  struct Vertex {
    vec3 position;
    vec3 normal;
    vec2 uv;  // in the texture: (0, 0) is its upper left corner
  };
  explicit Mesh(std::vector<Vertex> vertices);  // each three are a triangle
  ~Mesh();
  Mesh(const Mesh&) = delete;
  Mesh& operator=(const Mesh&) = delete;

  // One unit wide and long, lying with its face up; the texture's upper edge is at +z.
  static const carrom::Handle<Mesh>& square();

  void draw() const;  // only while drawing

 private:
  std::vector<Vertex> vertices_;
  mutable int context_ = 0;  // the window's that holds the buffer
  mutable unsigned array_ = 0, buffer_ = 0;
};

}  // namespace engine
