/*
 * Keeps a triangle mesh in memory and copies it to OpenGL at its first draw, and again when the
 * context has changed. context_ tells which context the ids belong to, and both draw and the
 * destructor compare it with glContext.
 */
#include "engine/Mesh.h"

#include <cstddef>

#include "engine/Gl.h"

namespace engine {

Mesh::Mesh(std::vector<Vertex> vertices, Corners corners)
    : vertices_(std::move(vertices)), corners_(std::move(corners)) {}
Mesh::~Mesh() {
  // Ids from a former context are left alone: in the present one the same numbers may name other
  // objects.
  if (!array_ || context_ != glContext) return;
  glDeleteVertexArrays(1, &array_);
  glDeleteBuffers(2, buffers_);
}

const carrom::Handle<Mesh>& Mesh::square() {
  static const vec3 up(0, 1, 0);
  static const carrom::Handle<Mesh> mesh =
      carrom::make<Mesh>(std::vector<Vertex>{{{-0.5f, 0, -0.5f}, up, {0, 1}},
                                             {{0.5f, 0, -0.5f}, up, {1, 1}},
                                             {{-0.5f, 0, 0.5f}, up, {0, 0}},
                                             {{0.5f, 0, 0.5f}, up, {1, 0}}},
                         Corners{0, 1, 2, 2, 1, 3});
  return mesh;
}

void Mesh::draw() const {
  if (context_ != glContext) {
    context_ = glContext;
    glGenVertexArrays(1, &array_);
    glGenBuffers(2, buffers_);
    // The vertex array records the attributes and the index buffer bound below, so later draws
    // need to bind nothing else.
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices_.size() * sizeof(Vertex)),
                 vertices_.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners_.size() * sizeof(corners_[0])),
                 corners_.data(), GL_STATIC_DRAW);
    const auto part = [](GLuint index, GLint count, std::size_t offset) {
      glEnableVertexAttribArray(index);
      glVertexAttribPointer(index, count, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                            reinterpret_cast<const void*>(offset));
    };
    part(0, 3, offsetof(Vertex, position));
    part(1, 3, offsetof(Vertex, normal));
    part(2, 2, offsetof(Vertex, uv));
  }
  glBindVertexArray(array_);
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(corners_.size()), GL_UNSIGNED_INT, nullptr);
}

}  // namespace engine
