/*
 * Makes drawings of models and lines: a mesh, a material and the matrix that places them. A line
 * becomes a square stretched along its way and turned about it towards the camera.
 */
#include "engine/drawing/Visible.h"

#include <algorithm>

#include "engine/drawing/Camera.h"

namespace engine {

void Model::setTexture(carrom::Handle<Texture> texture) {
  // A material put in from outside since the last call is copied first, so others that share it
  // don't change; there must be one to copy.
  if (!own_ || material != own_) material = own_ = carrom::make<Material>(*material);
  material->texture = std::move(texture);
}

Drawing Model::drawing(const Camera&) const { return {mesh.get(), material.get(), object().toWorld()}; }

Drawing Line::drawing(const Camera& camera) const {
  const vec3 way = to - from;
  const float length = glm::length(way);
  if (length < 1e-4f) return {};
  const vec3 along = way / length;
  const vec3 eye = camera.orthographic ? -camera.object().forward() : camera.object().position() - from;
  const vec3 across = glm::cross(along, eye);
  if (glm::length(across) < 1e-4f) return {};  // it points at the viewer
  const vec3 left = glm::normalize(across), up = glm::cross(left, along);
  const mat4 toWorld(vec4(along * length, 0), vec4(up, 0), vec4(left * width, 0), vec4((from + to) / 2.f, 1));
  const bool repeats = material && material->texture && material->texture->repeats;
  return {Mesh::square().get(), material.get(), toWorld, {repeats ? length / width : 1, 1}};
}

}  // namespace engine
