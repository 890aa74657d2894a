/*
 * Checks that drawing only what has changed gives the same picture as drawing everything, and that
 * it costs nothing when nothing visible has changed. The fixture sets up one scene with widgets in
 * front of it; a test changes something, runs a frame and compares what the display then holds
 * with an earlier picture or with one drawn whole. The window's count of drawn pixels tells how
 * much work a frame did. Members are built in order, so the engine and its window come before
 * whatever is drawn.
 */
#include <SDL2/SDL_image.h>
#include <gtest/gtest.h>

#include <functional>

#include "TemporaryFolder.h"
#include "engine/drawing/Gl.h"
#include "engine/drawing/Lamp.h"
#include "engine/drawing/Renderer.h"
#include "engine/system/Input.h"
#include "engine/system/Storage.h"
#include "engine/system/Window.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Widgets.h"
#include "window/Monitor.h"

using namespace engine;
using carrom::make;

namespace {

const Texture::Pixel kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255}, kBlue{0, 0, 255, 255};

// Renderers may round otherwise at the edge of an area.
int differing(const monitor::Seen& a, const monitor::Seen& b) {
  // -1 fails both kinds of check in these tests, the one for more than 0 and the one for exactly
  // 0. Only the number of pixels is compared, so a picture without width and height will do.
  if (a.pixels.size() != b.pixels.size()) return -1;
  int count = 0;
  for (std::size_t i = 0; i < a.pixels.size(); ++i) {
    if (a.pixels[i] == b.pixels[i]) continue;
    // The difference in one colour channel, which begins at bit 0, 8 or 16. Whatever a pixel holds
    // above bit 23 doesn't count.
    const auto apart = [&](int by) {
      return std::abs(int(a.pixels[i] >> by & 255) - int(b.pixels[i] >> by & 255));
    };
    // A pixel counts once, by its worst channel: 0x102030 and 0x122030 are 2 apart and pass as
    // equal, 0x102030 and 0x132030 are not.
    count += std::max({apart(0), apart(8), apart(16)}) > 2;
  }
  return count;
}

// A lit disc with its shadow above a floor, and widgets in front of them.
class Redraw : public testing::Test {
 protected:
  Engine engine;
  Window& window = engine.add<Window>("redraw", 640, 480);
  Renderer& renderer = engine.add<Renderer>();
  Widgets& widgets = engine.add<Widgets>();

  Camera& camera = Object::create("camera").add<Camera>();
  Lamp& lamp = Object::create("lamp").add<Lamp>();
  Model& floor = model({0, 0, 0}, 9, {.texture = make<Texture>(2, 2, kGreen), .relief = {}});
  Model& disc =
      model({1, 1, 0}, 2, {.texture = make<Texture>(2, 2, kRed), .round = true, .lit = true, .relief = {}});
  RoundShadow& shadow = Object::create("shadow").add<RoundShadow>(disc.object());

  Object& canvas = Canvas::create("canvas");
  // Larger than the window but clear, so it hides nothing until a test gives it a solid colour.
  Picture& ground = widget(canvas, {2000, 2000}, {0, 0}).add<Picture>(kClear);
  Picture& veil = widget(canvas, {300, 200}, {-40, 30}).add<Picture>(Colour{1, 1, 1, 0.5f}, 20.f);
  Picture& face = widget(canvas, {50, 50}, {-150, 100}).add<Picture>(make<Texture>(2, 2, kRed));
  // The text is 200 wide and its frame 120, so the frame cuts it off, and moving the frame's edge
  // shows more or less of it.
  Object& frame = widget(canvas, {120, 60}, {100, -150}).add<Clip>().object();
  Text& text = widget(frame, {200, 60}, {0, 0}).add<Text>("1 and more", 30.f);

  Redraw() {
    window.paced = false;
    // From 20 above the floor, looking straight down.
    camera.object().setPosition({0, 20, 0});
    camera.object().setAngles({90, 0, 0});
    lamp.object().setPosition({-15, 15, 5});
    floor.still = true;
    veil.shadow = 10;
    // Lets the first drawing settle, so that a test begins with a finished picture on the display.
    frames(3);
  }
  static Model& model(vec3 place, float size, Material material) {
    Object& object = Object::create("model");
    object.setPosition(place);
    object.setLocalScale(size);
    return object.add<Model>(Mesh::square(), make<Material>(material));
  }
  static Object& widget(Object& parent, vec2 size, vec2 offset) {
    Object& object = Object::createWidget("widget", parent);
    object.rect()->place({0.5f, 0.5f}, size, offset);
    return object;
  }
  void frames(int count) {
    for (int i = 0; i < count; ++i) engine.frame(1 / 60.f);
  }
  // The picture to measure against: one frame without thrift. Thrift is on again afterwards, so
  // the next frame is an ordinary one.
  monitor::Seen drawnWhole() {
    window.thrifty = false;
    frames(1);
    window.thrifty = true;
    return monitor::look();
  }
};

TEST_F(Redraw, EachChangeIsOnTheDisplayAfterOneFrame) {
  const auto replace = [](auto& handle, auto... values) {  // by one that may well get its address
    // The old object has to go before the new one is made. Were it still alive, the new one could
    // not get its address, and a renderer that tells objects apart by address alone would pass
    // unnoticed.
    handle = {};
    handle = make<std::remove_reference_t<decltype(*handle)>>(values...);
  };
  // Both signs of the side give three vertices with the same normals and texture coordinates; only
  // the positions tell the two meshes apart.
  const auto triangle = [](float side) {
    return std::vector<Mesh::Vertex>{{{0, 0, 0}, {0, 1, 0}, {.5f, .5f}},
                                     {{side, 0, 0}, {0, 1, 0}, {.5f, .5f}},
                                     {{0, 0, side}, {0, 1, 0}, {.5f, .5f}}};
  };
  // The changes add up and run in this order. The face is destroyed halfway and the camera at the
  // very end, so an entry that uses one of them must stand before that.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"a widget moves", [&] { face.object().rect()->anchoredPosition += vec2(70, -9); }},
      {"it turns",
       [&] {
         face.object().setLocalAngles({0, 0, 30});
       }},
      {"its pixels", [&] { face.texture->setPixels(1, 1, {kBlue}); }},
      {"its texture", [&] { replace(face.texture, 2, 2, kGreen); }},
      {"its texture again", [&] { replace(face.texture, 2, 2, kRed); }},
      {"it goes behind another", [&] { face.object().moveToFirst(); }},
      {"a colour", [&] { veil.colour.r = 0; }},
      {"a new letter", [&] { text.text = "1 aZd more"; }},
      {"the edge of a list", [&] { frame.rect()->sizeDelta.x = 90; }},
      {"two places at once",
       [&] {
         text.colour = face.colour = {0.5f, 0.5f, 0, 1};
       }},
      {"many places at once",
       [&] {
         // Twelve small squares in four columns and three rows, far apart from each other. The
         // sixth, with i = 5, is in column 1 and row 1: x = 170 - 270 + 5 = -95 and y = 170 - 190
         // = -20.
         for (float i = 0; i < 12; ++i)
           widget(canvas, {6, 6}, {std::fmod(i, 4.f) * 170 - 270 + i, std::floor(i / 4) * 170 - 190})
               .add<Picture>(Colour{1, 0, 1, 0.5f});
       }},
      {"a widget goes", [&] { face.object().destroy(); }},
      {"a thing moves",
       [&] {
         disc.object().setPosition({2, 1, 1});
       }},
      {"its pixels", [&] { disc.material->texture->setPixels(1, 1, {kBlue}); }},
      {"its colour", [&] { disc.material->colour.b = 0.6f; }},
      {"its relief", [&] { disc.material->relief = make<Texture>(2, 2, kRed); }},
      {"it turns",
       [&] {
         disc.object().setAngles({20, 45, 0});
       }},
      {"its outline", [&] { disc.material->round = false; }},
      {"its mesh", [&] { replace(disc.mesh, triangle(1)); }},
      {"its mesh again", [&] { replace(disc.mesh, triangle(-1)); }},
      {"its shadow", [&] { shadow.depth = 0.9f; }},
      {"the lamp",
       [&] {
         lamp.object().setPosition({10, 15, -5});
       }},
      {"what stands still", [&] { floor.material->texture->setPixels(1, 1, {kRed}); }},
      {"the background", [&] { camera.background = vec4(0, 0, 1, 1); }},
      {"the camera zooms", [&] { camera.size = 7; }},
      {"it takes half the window",
       [&] {
         camera.view = {0.5f, 0, 0.5f, 1};
       }},
      {"a ground hides it",
       [&] {
         // Covers the scene completely. The next entry zooms from 7 to 4 and clears the ground
         // within the same frame, so a scene kept from before the cover would come out at the
         // wrong size.
         ground.colour = {0.2f, 0.2f, 0.2f, 1};
       }},
      {"it comes out changed", [&] { camera.size = 4, ground.colour = kClear; }},
      {"it goes", [&] { camera.object().destroy(); }},
  };
  monitor::Seen before = monitor::look();
  for (const auto& [what, change] : changes) {
    SCOPED_TRACE(what);
    change();
    frames(1);
    const monitor::Seen after = monitor::look();
    // Without this, a change that nobody can see would pass the comparison below.
    EXPECT_GT(differing(before, after), 0);
    // The next round starts from the whole drawing, so an error in one round is not carried into
    // the next.
    before = drawnWhole();
    EXPECT_EQ(differing(before, after), 0);
    // Nothing has changed since, so this frame must leave the window alone.
    frames(1);
    EXPECT_EQ(window.drawnPixels(), 0);
  }
}

// Pictures may be handed to the driver before anybody knows what they are for.
TEST_F(Redraw, ATextureRepeatsThoughItWasDrawnBefore) {
  const auto dot = [] {
    auto made = make<Texture>();
    made->setPixels(2, 1, {kRed, kBlue});
    return made;
  };
  Line& line = Object::create("line").add<Line>(make<Material>(Material{.texture = dot(), .relief = {}}), 1);
  line.from = {-4, 2, 0}, line.to = {-1, 2, 0};
  frames(1);
  const monitor::Seen before = monitor::look();
  // Set on a texture that has already been drawn once, with nothing else changed.
  line.material->texture->repeats = true;
  frames(1);
  const monitor::Seen after = monitor::look();
  EXPECT_GT(differing(before, after), 0);
  // A fresh texture that repeats from its first frame on gives the picture that the late change
  // has to match.
  line.material->texture = dot();
  line.material->texture->repeats = true;
  frames(1);
  EXPECT_EQ(differing(after, monitor::look()), 0);
}

TEST_F(Redraw, ASmallChangeCostsLittleAndAHiddenOneNothing) {
  // Three small things in different places lose their red at once. Together they may cost less
  // than a quarter of the window, 76800 pixels.
  face.colour.r = text.colour.r = disc.material->colour.r = 0;
  frames(1);
  EXPECT_GT(window.drawnPixels(), 0);
  EXPECT_LT(window.drawnPixels(), 640 * 480 / 4);

  // The solid ground is drawn in a frame of its own; after that the disc moves where nobody can
  // see it.
  ground.colour = kWhite;
  frames(1);
  disc.object().setPosition({0, 1, 0});
  frames(1);
  EXPECT_EQ(window.drawnPixels(), 0);
}

TEST_F(Redraw, AnUncoveredWindowGetsItsPictureBack) {
  const monitor::Seen before = monitor::look();
  monitor::coverAndUncover();
  // Makes sure that the cover really spoiled the picture. Otherwise the last check would hold even
  // if nothing were drawn again.
  ASSERT_GT(differing(before, monitor::look()), 0);
  frames(1);
  EXPECT_EQ(differing(before, monitor::look()), 0);
}

TEST_F(Redraw, ThePictureStaysBetweenItsBarsWhateverTheWindowDoes) {
  // The narrowest and the widest shape are the same, 4 to 3, so any other window gets bars.
  window.limitShape(4 / 3.f, 4 / 3.f);
  const monitor::Seen before = monitor::look();
  for (const int bar : {100, 30, 0}) {  // the screen keeps its size, so nothing in it changes
    monitor::resize(640 + 2 * bar, 480);
    frames(1);
    monitor::Seen expected{640 + 2 * bar, 480, std::vector<std::uint32_t>(std::size_t(640 + 2 * bar) * 480)};
    // Each row of the old picture goes between two black bars. With a bar of 100 the window is 840
    // wide, and row 2 is copied to 2 * 840 + 100 = 1780.
    for (int y = 0; y < 480; ++y)
      std::copy_n(before.pixels.begin() + y * 640, 640, expected.pixels.begin() + y * expected.width + bar);
    EXPECT_EQ(differing(expected, monitor::look()), 0) << bar;
  }
  // Again 4 to 3, so there are no bars and everything grows by 1.25: the pixel at (520, 400) moves
  // to (650, 500).
  monitor::resize(800, 600);
  frames(2);
  const monitor::Seen larger = monitor::look();
  EXPECT_EQ(differing(larger, drawnWhole()), 0);
  EXPECT_EQ(larger.pixels.at(500 * 800 + 650), before.pixels.at(400 * 640 + 520));  // the floor
}

TEST_F(Redraw, AListFadesOnlyWhereItGoesOn) {
  // Black behind and no veil in front, so the brightness seen is that of the white content alone.
  ground.colour = {0, 0, 0, 1};
  veil.colour = kClear;
  ScrollView& list = widget(canvas, {100, 200}, {0, 0}).add<ScrollView>();
  // The content is 400 high in a list of 200. Moved down by 100, its upper edge meets the list's,
  // so the list starts at its beginning and can scroll by 200.
  list.content = widget(list.object(), {100, 400}, {0, -100});
  list.content->add<Picture>(kWhite);
  const auto bright = [&](int row) {  // at the list's left end, seen from its upper edge
    frames(1);
    // The list covers columns 270 to 370 and rows 140 to 340 of the window; column 275 is just
    // inside its left end.
    return static_cast<int>(monitor::look().pixels.at(static_cast<std::size_t>((140 + row) * 640 + 275)) &
                            255);
  };
  // An edge of 0 is one where the content goes on: black at the very edge, half bright 10 pixels
  // further in and white in the middle. An edge of 255 is sharp and stays white right up to it.
  const auto expectSeen = [&](int upperEdge, int lowerEdge) {
    EXPECT_NEAR(bright(1), upperEdge, 25);
    EXPECT_NEAR(bright(10), upperEdge == 0 ? 128 : 255, 12);
    EXPECT_EQ(bright(100), 255);
    EXPECT_NEAR(bright(190), lowerEdge == 0 ? 128 : 255, 12);
    EXPECT_NEAR(bright(198), lowerEdge, 25);
  };
  // At the beginning only the lower edge fades, halfway both do, and at the end only the upper
  // one.
  expectSeen(255, 0);
  list.scroll({0, 100});
  expectSeen(0, 0);
  list.scroll({0, 100});
  expectSeen(0, 255);
}

TEST_F(Redraw, AFrameThatIsNotDrawnStillHasItsPictureAndItsLength) {
  const TemporaryFolder folder;
  window.savePicture(folder.path / "still.png");
  frames(1);
  // The picture must be saved although the frame drew nothing, so this case has to be the one that
  // is tested.
  ASSERT_EQ(window.drawnPixels(), 0);
  monitor::Seen saved;
  SDL_Surface* read = IMG_Load((folder.path / "still.png").c_str());
  SDL_Surface* picture = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGB888, 0);
  const auto* pixels = static_cast<const std::uint32_t*>(picture->pixels);
  // Four bytes for each pixel leave no padding between the rows, so the surface can be copied in
  // one piece.
  saved.pixels.assign(pixels, pixels + picture->w * picture->h);
  SDL_FreeSurface(picture);
  SDL_FreeSurface(read);
  EXPECT_EQ(differing(saved, monitor::look()), 0);

  window.paced = true;
  float passed = 0;
  for (int i = 0; i < 12; ++i) frames(1), passed += window.frameLength();
  // Twelve frames at 60 a second take 12/60 of a second; two frames' worth is allowed for inexact
  // timing. Frames that returned at once because nothing was drawn would fall far short.
  EXPECT_GE(passed, 10 / 60.f);
}

TEST_F(Redraw, ThePressThatChoosesTheWindowCounts) {
  // The fixture has no input of its own, and it must be there before the press is sent.
  engine.add<Input>();
  monitor::pressToChoose();
  frames(1);
  EXPECT_TRUE(pointerDown());
}

// So a board that was shown behind the splash opens at once.
TEST_F(Redraw, WhatStandsStillIsDrawnBehindWidgetsToo) {
  const auto buffers = [] {
    int count = 0;
    // OpenGL knows a name as a framebuffer only once it has been bound, so this counts those in
    // use among the first 63 names.
    for (GLuint name = 1; name < 64; ++name) count += glIsFramebuffer(name);
    return count;
  };
  ground.colour = {0, 0, 0, 1};
  frames(2);
  const int before = buffers();
  Camera& another = Object::create("another").add<Camera>();
  another.object().setPosition({0, 20, 0});
  another.object().setAngles({90, 0, 0});
  frames(1);
  EXPECT_EQ(window.drawnPixels(), 0);
  // The new camera has prepared a framebuffer of its own, though the ground hides all it sees and
  // the window drew no pixel.
  EXPECT_EQ(buffers(), before + 1);
}

}  // namespace
