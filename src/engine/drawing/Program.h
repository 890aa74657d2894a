#pragma once

#include <string>
#include <vector>

#include "engine/drawing/Texture.h"
#include "engine/scene/Pose.h"

namespace engine {

// A shader program. Its fragment half is given; meshes come in through one common vertex half, which needs
// `toClip`, `toWorld` and `repeat`, and passes on `uv`, `world` and `normal`.
class Program {
 public:
  explicit Program(const std::string& fragment);  // throws std::runtime_error when it doesn't compile
  ~Program();
  Program(const Program&) = delete;
  Program& operator=(const Program&) = delete;

  void use() const;
  // Of the program in use. Names that it doesn't know are passed over.
  void set(const char* name, int value) const;
  void set(const char* name, float value) const;
  void set(const char* name, vec2 value) const;
  void set(const char* name, vec3 value) const;
  void set(const char* name, vec4 value) const;
  void set(const char* name, const mat4& value) const;
  void set(const char* name, const std::vector<vec4>& values) const;
  // Puts a texture to that sampler.
  void set(const char* name, const Texture& texture, int unit) const;

 private:
  int at(const char* name) const;
  unsigned id_;
};

}  // namespace engine
