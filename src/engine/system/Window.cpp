/*
 * Opens an SDL window with an OpenGL context, turns SDL's events into touches, text and engine
 * calls, and keeps the picture in a frame buffer of its own. In a frame, `readInput` settles
 * whether drawing is due, `addBelow` collects layers, `draw` renews the changed areas, and
 * `frameDone` saves pictures, copies the frame buffer to the window and waits. The layers must be
 * in before `draw`, which empties the list. `fitScreen` sets the size and bars on which both touch
 * positions and the final copy rest, and `upToDate_` tells whether that copy can be left out.
 */
#include "engine/system/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <ranges>
#include <stdexcept>
#include <thread>

#include "base/Log.h"
#include "engine/drawing/Gl.h"
#include "engine/drawing/Texture.h"
#include "engine/system/Input.h"

namespace engine {
namespace {

Input& input() {
  // Takes the events while the engine has no `Input`, so that callers needn't check.
  static Input nobody;
  Input* found = Engine::get().find<Input>();
  return found ? *found : nobody;
}

std::runtime_error failure(const char* what) {
  return std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

// For SDL: the left edge of a window that stands there.
int leftOf(Window::Place place, int width) {
  // Stays empty for the middle, or when SDL can't tell the bounds, and then the window is centred.
  // On a free width of 1920 from 0, a window 960 wide on the right begins at 960.
  SDL_Rect free{};  // of panels
  if (place != Window::Place::kMiddle) SDL_GetDisplayUsableBounds(0, &free);
  if (SDL_RectEmpty(&free)) return SDL_WINDOWPOS_CENTERED;
  return place == Window::Place::kLeft ? free.x : free.x + free.w - width;
}

// The same to the eye on finer screens. Two that stand side by side are smaller.
glm::ivec2 usualSize(Window::Place place) {
  SDL_Rect free{};
  SDL_GetDisplayUsableBounds(0, &free);
  // The tighter side decides: 2880 x 1800 free gives min(1.5, 1.67) = 1.5, so 1920 x 1080 in the
  // middle or 1440 x 810 at a side. Unknown bounds are 0 and give 1.
  const double scale = std::max(1.0, std::min(free.w / 1920.0, free.h / 1080.0));
  return (place == Window::Place::kMiddle ? glm::dvec2(1280, 720) : glm::dvec2(960, 540)) * scale;
}

}  // namespace

Window::Window(const std::string& title, int width, int height, Place place) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is no mouse, nor the other way round
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the press that chooses the window counts
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  // Nothing that no one would see, unless the user asks for it.
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, std::getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11",
                          SDL_HINT_DEFAULT);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw failure("No display");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  // The window's own buffer needs no depth, as layers are drawn into the frame buffer from
  // `bindPicture`, which has one.
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  const glm::ivec2 size = width > 0 ? glm::ivec2(width, height) : usualSize(place);
  window_ = SDL_CreateWindow(title.c_str(), leftOf(place, size.x), SDL_WINDOWPOS_CENTERED, size.x, size.y,
                             SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
  if (window_) context_ = SDL_GL_CreateContext(window_);
  // Covers a missing window as well. The destructor doesn't run after a throw here, so all is
  // undone by hand, and SDL's message is fetched before the clean-up calls can change it.
  if (!context_) {
    const auto error = failure("No window with OpenGL 3.3");
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw error;
  }
  static int contexts = 0;
  glContext = ++contexts;
  SDL_SetWindowMinimumSize(window_, 640, 360);
  SDL_StartTextInput();  // some drivers begin without
  SDL_GL_SetSwapInterval(1);
  fitScreen();
}

Window::~Window() {
  glContext = 0;
  SDL_GL_DeleteContext(context_);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::fitScreen() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  size_ = {std::max(1, width), std::max(1, height)};
  // A window of 1600 x 600 with a widest shape of 2 gets a screen of 1200 x 600 and bars of 200 at
  // the left and right. Sizes are kept at 1 or more, so neither side becomes zero.
  const vec2 screen = glm::ceil(glm::min(size_, vec2(size_.y * widest_, size_.x / narrowest_)));
  bars_ = glm::floor((size_ - screen) / 2.f);
  Engine::get().screen = screen;
  upToDate_ = false;
}

void Window::limitShape(float narrowest, float widest) {
  narrowest_ = narrowest;
  widest_ = widest;
  fitScreen();
}

void Window::readInput() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) take(event);
  // `shown_` moves only with drawn frames, so a hurried game draws again once more than half a
  // second has passed since the last one.
  dueForDrawing_ = !hurried || Clock::now() - shown_ > std::chrono::milliseconds(500);
}

void Window::take(const SDL_Event& event) {
  Engine& engine = Engine::get();
  // SDL counts y downwards from the top, the screen upwards from its lower left corner. With a
  // height of 600 and bars of (200, 0), (300, 100) becomes (100, 500).
  const auto at = [&](auto x, auto y) {  // from the upper left corner
    return vec2(static_cast<float>(x), size_.y - static_cast<float>(y)) - bars_;
  };
  switch (event.type) {
    case SDL_QUIT:
      engine.quit();
      break;
    case SDL_WINDOWEVENT:
      upToDate_ = false;  // uncovered, moved or restored, it may have lost what it showed
      switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
          fitScreen();
          break;
        case SDL_WINDOWEVENT_MINIMIZED:
          // The exchange lets a repeated event pass without effect, so each pause is matched by
          // one resume.
          if (!std::exchange(minimised_, true)) engine.pause(true);
          break;
        case SDL_WINDOWEVENT_RESTORED:
          if (std::exchange(minimised_, false)) engine.pause(false);
          break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
          engine.loseFocus();
          break;
      }
      break;
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) input().press(0, at(event.button.x, event.button.y));
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.state & SDL_BUTTON_LMASK) input().drag(0, at(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) input().release(0, at(event.button.x, event.button.y));
      break;
    case SDL_MOUSEWHEEL: {
      int x = 0, y = 0;
      SDL_GetMouseState(&x, &y);
      input().turnWheel(at(x, y), {event.wheel.preciseX, event.wheel.preciseY});
      break;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      // SDL gives finger positions as fractions of the window, from 0 to 1.
      const vec2 place = at(event.tfinger.x * size_.x, event.tfinger.y * size_.y);
      if (event.type == SDL_FINGERDOWN) {
        // The lowest free number from 1 up: when 1, 2 and 3 are down and 2 is lifted, the next
        // finger is 2 again. Moves and lifts of fingers not in the map are ignored.
        int id = 1;
        while (
            std::any_of(fingers_.begin(), fingers_.end(), [&](auto& finger) { return finger.second == id; }))
          ++id;
        fingers_[event.tfinger.fingerId] = id;
        input().press(id, place);
      } else if (const auto finger = fingers_.find(event.tfinger.fingerId); finger != fingers_.end()) {
        if (event.type == SDL_FINGERMOTION) {
          input().drag(finger->second, place);
        } else {
          input().release(finger->second, place);
          fingers_.erase(finger);
        }
      }
      break;
    }
    case SDL_TEXTINPUT:
      input().type(event.text.text);
      break;
    case SDL_KEYDOWN:
      switch (event.key.keysym.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
          // A held key counts once here, while a held backspace goes on deleting.
          if (!event.key.repeat) input().pressBack();
          break;
        case SDLK_BACKSPACE:
          input().type("\b");
          break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
          input().type("\n");
          break;
      }
      break;
  }
}

void Window::addBelow(Layer layer) {
  // Layers come from the top down, so whatever follows one that hides all would be invisible.
  if (!covered()) layers_.push_back(std::move(layer));
}

void Window::draw() {
  // Emptied even when nothing is drawn, or the layers would pile up into the next frame.
  const std::vector<Layer> layers = std::exchange(layers_, {});
  drawnPixels_ = 0;
  drawn_ = drawsFrame();
  if (!drawn_) return;
  if (!thrifty) changes_.forget();
  changes_.begin(Engine::get().screen);
  // Back to front, the lowest layer first, in the same order as they are drawn below.
  for (const Layer& layer : layers | std::views::reverse)
    for (const Mark& mark : layer.marks) changes_.add(mark);
  const std::vector<Area> areas = changes_.end();
  // The picture stands as it was, and `upToDate_` keeps its value, so `frameDone` needn't show it
  // again.
  if (areas.empty()) return;

  bindPicture();
  glEnable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 1);
  for (const Area& area : areas) {
    glScissor(area.from.x, area.from.y, area.size().x, area.size().y);
    // `back()` is the lowest layer. If it hides all, clearing first would be wasted.
    if (layers.empty() || !layers.back().hidesAll) glClear(GL_COLOR_BUFFER_BIT);
    drawnPixels_ += area.size().x * area.size().y;
  }
  for (const Layer& layer : layers | std::views::reverse) layer.draw(areas);
  upToDate_ = false;
}

void Window::bindPicture() {
  if (frame_ == 0) {
    glGenFramebuffers(1, &frame_);
    glGenTextures(1, &colours_);
    glGenRenderbuffers(1, &depths_);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  const glm::ivec2 size(Engine::get().screen);
  // Storage is made anew only for another size. `pictureSize_` begins at zero, so the first call
  // gets past this.
  if (std::exchange(pictureSize_, size) == size) return;
  attachColours(colours_, size.x, size.y);
  glBindRenderbuffer(GL_RENDERBUFFER, depths_);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, size.x, size.y);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depths_);
}

void Window::frameDone() {
  // Leaves before the wait too, so skipped frames follow each other without a pause.
  if (!drawn_) return;
  takePictures();
  if (!upToDate_ && !minimised_) show();
  if (paced) waitForNext();
  const auto now = Clock::now();
  frameLength_ = std::chrono::duration<float>(now - shown_).count();
  shown_ = now;
}

void Window::show() {
  const glm::ivec2 size = pictureSize_, from(bars_), to = from + size;
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
  glDisable(GL_SCISSOR_TEST);
  glViewport(0, 0, static_cast<int>(size_.x),
             static_cast<int>(size_.y));  // some drivers learn the size by it
  // After a swap the back buffer's content is undefined, so the bars have to be blackened each
  // time.
  if (size != glm::ivec2(size_)) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  glBlitFramebuffer(0, 0, size.x, size.y, from.x, from.y, to.x, to.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  SDL_GL_SwapWindow(window_);
  upToDate_ = true;
}

void Window::waitForNext() {
  constexpr int kLeastRate = 60;
  const std::chrono::duration<double> frame(1.0 / std::max(targetFrameRate(), kLeastRate));
  const auto length = std::chrono::duration_cast<Clock::duration>(frame);
  // With frames of 16 ms, due at 100 and now at 150, this gives max(116, 134) = 134: no sleep now,
  // and the next frame is due at 150. The lag never exceeds one frame.
  due_ = std::max(due_ + length, Clock::now() - length);  // a late frame is not made up for by a rush
  std::this_thread::sleep_until(due_);
}

void Window::takePictures() {
  if (pictures_.empty()) return;
  const int width = pictureSize_.x, height = pictureSize_.y;
  std::vector<Texture::Pixel> rows(static_cast<std::size_t>(width * height)), pixels;
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
  // OpenGL delivers the bottom row first, so the rows are copied from the last to the first.
  for (auto row = rows.end(); row != rows.begin(); row -= width)
    pixels.insert(pixels.end(), row - width, row);
  // What blending left in alpha would make the file see-through.
  for (auto& pixel : pixels) pixel[3] = 255;
  Texture picture;
  picture.setPixels(width, height, std::move(pixels));
  const std::string png = picture.toPng();
  // The list is emptied, as a waiting path makes `drawsFrame` true.
  for (const auto& path : std::exchange(pictures_, {}))
    if (!(std::ofstream(path, std::ios::binary) << png).flush())
      carrom::log("The picture " + path + " can't be written");
}

}  // namespace engine
