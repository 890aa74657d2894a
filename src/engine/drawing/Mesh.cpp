/*
 * Holds triangles in memory and uploads them when they are first drawn in a window. A new window
 * gets a new buffer, so a mesh can outlive the window it was first drawn in.
 */
#include "engine/drawing/Mesh.h"

#include <cstddef>

#include "engine/drawing/Gl.h"

namespace engine {

Mesh::Mesh(std::vector<Vertex> vertices) : vertices_(std::move(vertices)) {}
Mesh::~Mesh() {
  // From here on the address may be used again; who remembers meshes by address can tell by this
  // count.
  ++meshesFreed;
  // After a change of window these numbers may belong to something else.
  if (!array_ || context_ != glContext) return;
  glDeleteVertexArrays(1, &array_);
  glDeleteBuffers(1, &buffer_);
}

const carrom::Handle<Mesh>& Mesh::square() {
  static const carrom::Handle<Mesh> mesh = [] {
    std::vector<Vertex> vertices;
    // Corner (0, 0), the texture's upper left, lands at (-0.5, 0, 0.5).
    for (const vec2& corner : {vec2(0, 0), vec2(1, 0), vec2(0, 1), vec2(0, 1), vec2(1, 0), vec2(1, 1)})
      vertices.push_back({{corner.x - 0.5f, 0, 0.5f - corner.y}, {0, 1, 0}, corner});
    return carrom::make<Mesh>(vertices);
  }();
  return mesh;
}

void Mesh::draw() const {
  if (context_ != glContext) {
    context_ = glContext;
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &buffer_);
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices_.size() * sizeof(Vertex)),
                 vertices_.data(), GL_STATIC_DRAW);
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
  glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(vertices_.size()));
}

}  // namespace engine
