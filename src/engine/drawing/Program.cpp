/*
 * Builds a shader program from a fixed vertex half and the fragment text that the caller gives,
 * and passes values to its uniforms. The constructor compiles both halves, attaches them and
 * links. `use` has to come before `set`, because the setters look names up in this program while
 * OpenGL writes to the one in use.
 */
#include "engine/drawing/Program.h"

#include <glm/gtc/type_ptr.hpp>
#include <stdexcept>

#include "engine/drawing/Gl.h"

namespace engine {
namespace {

// The normal goes on as the mesh has it, not turned by toWorld, so a fragment half that needs it
// in the world must turn it itself.
constexpr const char* kVertex = R"(#version 330 core
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 itsNormal;
layout(location = 2) in vec2 itsUv;
uniform mat4 toClip, toWorld;
uniform vec2 repeat;
out vec3 world, normal;
out vec2 uv;
void main() {
  vec4 place = toWorld * vec4(position, 1);
  world = place.xyz;
  normal = itsNormal;
  uv = itsUv * repeat;
  gl_Position = toClip * place;
})";

unsigned compile(unsigned kind, const char* text) {
  const unsigned shader = glCreateShader(kind);
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (good) return shader;
  char why[1000] = "";
  glGetShaderInfoLog(shader, sizeof why, nullptr, why);
  throw std::runtime_error(std::string("a shader doesn't compile: ") + why);
}

}  // namespace

Program::Program(const std::string& fragment) : id_(glCreateProgram()) {
  // These inputs must keep the names and types of the vertex half's outputs, or the two don't
  // link.
  const std::string text =
      "#version 330 core\nin vec3 world, normal;\nin vec2 uv;\nout vec4 result;\n" + fragment;
  for (const auto& [kind, source] :
       {std::pair{GL_VERTEX_SHADER, kVertex}, std::pair{GL_FRAGMENT_SHADER, text.c_str()}}) {
    const unsigned shader = compile(kind, source);
    glAttachShader(id_, shader);
    // This only marks it: an attached shader stays until the program itself is deleted.
    glDeleteShader(shader);
  }
  glLinkProgram(id_);
}
Program::~Program() { glDeleteProgram(id_); }

void Program::use() const { glUseProgram(id_); }
// Gives -1 for a name that the program lacks or makes no use of, and the glUniform calls ignore
// that.
int Program::at(const char* name) const { return glGetUniformLocation(id_, name); }
void Program::set(const char* name, int value) const { glUniform1i(at(name), value); }
void Program::set(const char* name, float value) const { glUniform1f(at(name), value); }
void Program::set(const char* name, vec2 value) const { glUniform2fv(at(name), 1, glm::value_ptr(value)); }
void Program::set(const char* name, vec3 value) const { glUniform3fv(at(name), 1, glm::value_ptr(value)); }
void Program::set(const char* name, vec4 value) const { glUniform4fv(at(name), 1, glm::value_ptr(value)); }
void Program::set(const char* name, const mat4& value) const {
  glUniformMatrix4fv(at(name), 1, GL_FALSE, glm::value_ptr(value));
}
void Program::set(const char* name, const std::vector<vec4>& values) const {
  // An empty vector has no front() to point at. Elements past the given ones keep their older
  // values, so a shader needs a count beside the array.
  if (!values.empty())
    glUniform4fv(at(name), static_cast<GLsizei>(values.size()), glm::value_ptr(values.front()));
}
void Program::set(const char* name, const Texture& texture, int unit) const {
  glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(unit));  // first: an upload binds the texture too
  glBindTexture(GL_TEXTURE_2D, texture.glId());
  if (texture.repeats)  // not told at the upload, which may have come long before
    for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
      glTexParameteri(GL_TEXTURE_2D, direction, GL_REPEAT);
  set(name, unit);
}

}  // namespace engine
