/*
 * Gives the bound frame buffer a texture to keep its colours in.
 */
#include "engine/drawing/Gl.h"

#include <SDL2/SDL.h>

namespace engine {

void attachColours(GLuint texture, int width, int height) {
  if (SDL_GL_ExtensionSupported("GL_MESA_framebuffer_flip_y"))
    glFramebufferParameteri(GL_FRAMEBUFFER, GL_FRAMEBUFFER_FLIP_Y_MESA, GL_TRUE);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_BGRA, GL_UNSIGNED_BYTE, nullptr);
  // The default filter wants mipmaps; without them the texture would be incomplete and couldn't be
  // sampled.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

}  // namespace engine
