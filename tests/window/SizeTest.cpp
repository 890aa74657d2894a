#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/system/Window.h"

using namespace engine;

// Runs on a display of 1920 × 1080, and on one that is twice as fine.
TEST(WindowSize, IsTheSameShareOfEachScreenUnlessItIsAskedFor) {
  const struct {
    int width, height;
    Window::Place place;
    vec2 share;  // in pixels of the coarser display
  } cases[] = {{0, 0, Window::Place::kMiddle, {1280, 720}},
               {0, 0, Window::Place::kLeft, {960, 540}},
               {0, 0, Window::Place::kRight, {960, 540}},
               {700, 500, Window::Place::kLeft, {}}};
  for (const auto& [width, height, place, share] : cases) {
    Engine engine;
    engine.add<Window>("size", width, height, place);
    SDL_Rect display{};
    ASSERT_EQ(SDL_GetDisplayBounds(0, &display), 0);
    EXPECT_EQ(engine.screen,
              width > 0 ? vec2(width, height) : share * (static_cast<float>(display.w) / 1920));
  }
}
