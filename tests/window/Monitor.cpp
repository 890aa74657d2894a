/*
 * Reads the window's pixels back from the X server and sends it events from outside the program's
 * own drawing. Each call takes display and window from the current SDL GL window, so one must be
 * current. Calls that change something end with XSync, so that the server has handled them before
 * the caller looks.
 */
#include "window/Monitor.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <X11/Xutil.h>

#include <stdexcept>

namespace monitor {
namespace {

auto handles() {
  SDL_SysWMinfo info{};
  SDL_VERSION(&info.version);
  if (!SDL_GetWindowWMInfo(SDL_GL_GetCurrentWindow(), &info)) throw std::runtime_error(SDL_GetError());
  return info.info.x11;
}

}  // namespace

Seen look() {
  const auto [display, window] = handles();
  XWindowAttributes size{};
  XGetWindowAttributes(display, window, &size);
  XImage* image = XGetImage(display, window, 0, 0, static_cast<unsigned>(size.width),
                            static_cast<unsigned>(size.height), AllPlanes, ZPixmap);
  Seen seen{size.width, size.height, {}};
  // Row by row, so that pixel (x, y) lies at y * width + x; the mask drops what lies above the 24
  // colour bits.
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) seen.pixels.push_back(XGetPixel(image, x, y) & 0xffffff);
  XDestroyImage(image);
  return seen;
}

void resize(int width, int height) {
  SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), width, height);
  XSync(handles().display, False);
}

void coverAndUncover() {
  const auto [display, window] = handles();
  const Window cover = XCreateSimpleWindow(display, window, 0, 0, 300, 300, 0, 0, 0xff00ff);
  XMapWindow(display, cover);
  // With the cover gone, the 300 × 300 units at the window's upper left corner are exposed again.
  XDestroyWindow(display, cover);
  XSync(display, False);
}

void pressToChoose() {
  const auto [display, window] = handles();
  XEvent event{};
  // The focus has to arrive before the press, as it does when a click chooses a window.
  event.xfocus = {FocusIn, 0, True, display, window, NotifyNormal, NotifyNonlinear};
  XSendEvent(display, window, False, FocusChangeMask, &event);
  event = {};
  event.xbutton.type = ButtonPress;
  event.xbutton.window = window;
  event.xbutton.button = Button1;
  XSendEvent(display, window, False, ButtonPressMask, &event);
  XSync(display, False);
}

}  // namespace monitor
