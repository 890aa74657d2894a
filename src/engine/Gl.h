#pragma once

// All of OpenGL that the renderer uses.
#define GL_GLEXT_PROTOTYPES
#include <GL/gl.h>
#include <GL/glext.h>
