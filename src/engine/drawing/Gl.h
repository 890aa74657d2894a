#pragma once

// All of OpenGL that the engine uses.
#define GL_GLEXT_PROTOTYPES
#include <GL/gl.h>
#include <GL/glext.h>

namespace engine {

// The number of the window that one draws into; what was made for another is lost with it. 0 without a
// window.
inline int glContext = 0;

// While it stays the same, so does the mesh at each address.
inline int meshesFreed = 0;

// Lets the bound frame buffer keep its colours in that texture, which gets this size. Colours and rows have
// the window's own order where the driver allows it: a software renderer then blits them by a plain copy.
void attachColours(GLuint texture, int width, int height);

}  // namespace engine
