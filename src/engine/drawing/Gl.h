#pragma once

// All of OpenGL that the engine uses.
#define GL_GLEXT_PROTOTYPES
#include <GL/gl.h>
#include <GL/glext.h>

namespace engine {

// The number of the window that one draws into; what was made for another is lost with it. 0 without a
// window.
inline int glContext = 0;

}  // namespace engine
