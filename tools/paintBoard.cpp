// Paints the pictures of the carrom board, seen from above, into a folder. Usage: paintBoard FOLDER
//   board.jpg, board_light.jpg    wood, print, frame and pockets, with all light and shadow that stands still
//   Coin_NAME.png    the tops of the pieces and of the striker, without light
//   turned.png, turned_striker.png    how these are turned: which way their surface leans
#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <functional>
#include <glm/glm.hpp>
#include <glm/gtc/constants.hpp>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "board/BoardSize.h"

using glm::vec2;
using glm::vec3;
using glm::vec4;
using namespace carrom;

namespace {

constexpr int kPixels = 1536;  // on a side
constexpr float kOuter = kBoardHalf + kFrameWidth;
constexpr float kPixel = 2 * kOuter / kPixels;  // in the board's units
const vec3 kLampColour(1, 0.8f, 0.62f);
const vec3 kToLamp = glm::normalize(vec3(-0.44f, 0.9f, 0.48f));

constexpr vec3 rgb(unsigned hex) {
  return vec3(float(hex >> 16 & 255), float(hex >> 8 & 255), float(hex & 255)) / 255.f;
}
float step(float from, float to, float x) { return glm::smoothstep(from, to, x); }

// --- Noise

float random(int x, int y) {
  std::uint32_t n = std::uint32_t(x) * 374761393u + std::uint32_t(y) * 668265263u;
  n = (n ^ (n >> 13)) * 1274126177u;
  return float((n ^ (n >> 16)) & 0xffffff) / float(0xffffff);
}
float noise(vec2 at) {  // 0 to 1
  const vec2 cell = glm::floor(at), f = at - cell, s = f * f * f * (f * (f * 6.f - 15.f) + 10.f);
  const int x = int(cell.x), y = int(cell.y);
  return glm::mix(glm::mix(random(x, y), random(x + 1, y), s.x),
                  glm::mix(random(x, y + 1), random(x + 1, y + 1), s.x), s.y);
}
float clouds(vec2 at, int octaves) {  // 0 to 1, mostly around a half
  float sum = 0, size = 0.5f;
  for (int i = 0; i < octaves; ++i, size /= 2, at = at * 2.03f + vec2(17.1f, 5.7f)) sum += noise(at) * size;
  return sum / (1 - 2 * size);
}

// --- Wood. The grain runs along x.

struct Wood {
  vec3 dark, light;
};

vec3 plain(const Wood& wood, vec2 at) {
  const float bend = clouds(at * vec2(0.018f, 0.05f), 3) * 7;
  const float v = at.y + bend;
  const float broad = clouds(vec2(at.x * 0.012f, v * 0.22f), 3);
  const float rings = 0.5f + 0.5f * std::sin(v * 2.1f + 5 * clouds(vec2(at.x * 0.02f, v * 0.3f), 2));
  const float streaks = clouds(vec2(at.x * 0.05f, v * 3.2f), 4);
  const float fibres = clouds(vec2(at.x * 0.5f, v * 14), 2);
  const float pores = step(0.74f, 0.9f, noise(vec2(at.x * 1.1f, v * 17)));
  const float ripple = clouds(vec2(at.x * 0.35f + v * 0.1f, v * 0.06f), 2);  // of light, across the grain
  const float tone = 0.6f + (broad - 0.5f) * 0.6f + (rings - 0.5f) * 0.1f + (streaks - 0.5f) * 0.5f +
                     (fibres - 0.5f) * 0.24f + (ripple - 0.5f) * 0.15f - pores * 0.12f;
  return glm::mix(wood.dark, wood.light, glm::clamp(tone, 0.f, 1.f));
}

vec3 veined(const Wood& wood, vec2 at) {
  const float v = at.y + clouds(at * vec2(0.03f, 0.3f), 3) * 2.6f;
  const float broad = clouds(vec2(at.x * 0.02f, v * 0.9f), 3);
  const float veins =
      std::pow(std::abs(std::sin(v * 2.6f + 7 * clouds(vec2(at.x * 0.025f, v * 0.5f), 3))), 6.f);
  const float fibres = clouds(vec2(at.x * 0.35f, v * 11), 3);
  const float pores = step(0.7f, 0.85f, noise(vec2(at.x * 0.9f, v * 15)));
  const float tone = 0.5f + (broad - 0.5f) * 1.1f + (fibres - 0.5f) * 0.45f - veins * 0.26f - pores * 0.12f;
  return glm::mix(wood.dark, wood.light, glm::clamp(tone, 0.f, 1.f));
}

struct Board {
  const char* name;
  Wood field, frame;
};
const Board kBoards[] = {
    {"board", {rgb(0xd8b077), rgb(0xf7e4bd)}, {rgb(0x3d170f), rgb(0xa05238)}},        // birch and rosewood
    {"board_light", {rgb(0xe6d3b1), rgb(0xfdf5e3)}, {rgb(0x7d4c25), rgb(0xcf9a5e)}},  // maple and teak
};

// --- Print

const vec3 kInk = rgb(0x2b1a12), kRed = rgb(0xb3261f), kSepia = rgb(0x8a5a34);

// What is printed at one point. Shapes tell how far the point lies inside them, in the board's units.
struct Print {
  vec3 colour{0};
  float cover = 0;
  void add(float inside, vec3 ink, float strength = 1) {
    const float part = glm::clamp(inside / kPixel + 0.5f, 0.f, 1.f) * strength;
    const float whole = part + cover * (1 - part);
    if (whole > 0) colour = (ink * part + colour * cover * (1 - part)) / whole;
    cover = whole;
  }
};

float ring(vec2 at, vec2 middle, float radius, float width) {
  return width / 2 - std::abs(glm::distance(at, middle) - radius);
}
float stroke(vec2 at, vec2 from, vec2 to, float width) {
  const vec2 way = to - from;
  const float along = glm::clamp(glm::dot(at - from, way) / glm::dot(way, way), 0.f, 1.f);
  return width / 2 - glm::distance(at, from + way * along);
}
// A slender head with its tip at `tip`.
float arrowHead(vec2 at, vec2 tip, vec2 direction, float length, float width) {
  const vec2 way = glm::normalize(direction), from = at - tip;
  const float back = -glm::dot(from, way), aside = std::abs(way.x * from.y - way.y * from.x);
  const float notch = length * 0.75f + aside * 0.5f;  // its back is hollow
  return std::min((back * width / 2 / length - aside) * 0.95f, notch - back);
}
// A star of so many points, as far out as `tip`, with notches between them. `side` tells the two halves of a
// point apart by its sign.
float star(vec2 at, float points, float tip, float notch, float turned, float& side) {
  const float part = 2 * glm::pi<float>() / points;
  const float angle = std::atan2(at.y, at.x) + turned;
  const float folded = angle - part * std::round(angle / part);
  side = folded;
  const vec2 p = glm::length(at) * vec2(std::cos(folded), std::abs(std::sin(folded)));
  const vec2 a(tip, 0), b(notch * std::cos(part / 2), notch * std::sin(part / 2));
  const vec2 edge = glm::normalize(b - a);
  return edge.y * (a.x - p.x) - edge.x * (a.y - p.y);
}

Print print(vec2 at) {
  constexpr float kEnd = 1.8f;  // radius of the end circles
  Print print;
  for (int side = 0; side < 4; ++side, at = vec2(-at.y, at.x)) {
    if (at.y > 12) continue;
    print.add(stroke(at, {-kBaselineHalf, -kBaseline - kEnd + 0.2f},
                     {kBaselineHalf, -kBaseline - kEnd + 0.2f}, 0.42f),
              kInk);
    print.add(stroke(at, {-kBaselineHalf, -kBaseline + kEnd - 0.08f},
                     {kBaselineHalf, -kBaseline + kEnd - 0.08f}, 0.16f),
              kInk);
    for (const float end : {-kBaselineHalf, kBaselineHalf}) {
      const vec2 middle(end, -kBaseline);
      print.add(ring(at, middle, kEnd - 0.08f, 0.16f), kInk);
      float half = 0;
      print.add(star(at - middle, 4, kEnd * 0.68f, 0.36f, 0, half), kRed, 0.75f);
    }
    // The arrow to the pocket, with its curl around the inner end.
    const vec2 tip(-32.6f, -32.6f), tail(-11.2f, -11.2f), out = glm::normalize(tip);
    print.add(stroke(at, tip - out * 1.5f, tail, 0.17f), kInk);
    print.add(arrowHead(at, tip, out, 3, 1.15f), kInk);
    const vec2 curl = tail + out * 3.2f, from = at - curl;
    const float open = glm::dot(glm::normalize(from + 1e-6f), out);
    if (open < 0.62f) print.add(ring(at, curl, 3.2f, 0.17f), kInk);
    for (const float hand : {-1.f, 1.f}) {
      const vec2 across = vec2(-out.y, out.x) * hand;
      const vec2 end = curl + 3.2f * (out * 0.62f + across * 0.785f);
      print.add(arrowHead(at, end + (out * 0.785f - across * 0.62f) * 0.9f, out * 0.785f - across * 0.62f,
                          1.7f, 0.8f),
                kInk);
    }
  }
  // The rose in the middle: thin lines around bare wood, so that nothing there can be taken for a piece.
  const vec2 middle(0);
  if (glm::length(at) < 10) {
    constexpr float kBare = 2.9f, kLine = 0.11f;
    const float outside = glm::length(at) - kBare;
    float side = 0;
    print.add(ring(at, middle, 9, 0.34f), kInk);
    print.add(ring(at, middle, 8.45f, 0.13f), kRed);
    const float large = star(at, 8, 8.2f, 3.4f, 0, side);
    print.add(std::min(large, outside), kSepia, side > 0 ? 0.2f : 0.05f);
    print.add(kLine / 2 - std::abs(large), kSepia, 0.85f);
    const float small = star(at, 8, 6.2f, 3.4f, glm::pi<float>() / 8, side);
    print.add(std::min(kLine / 2 - std::abs(small), -large), kSepia, 0.6f);
    print.add(ring(at, middle, kBare, kLine), kSepia, 0.85f);
  }
  return print;
}

// --- Light

// What the lamp makes of a surface that leans this way.
float light(vec2 lean) {
  return 0.3f + 0.7f * std::max(0.f, glm::dot(glm::normalize(vec3(lean.x, 1, lean.y)), kToLamp)) / kToLamp.y;
}
// How much of the lamp is mirrored by polished wood that is rounded in that direction only.
float gleam(vec2 lean, vec2 direction) {
  const vec3 mirror = kToLamp + vec3(0, 1, 0);
  const float off =
      (glm::dot(lean, direction) - glm::dot(vec2(mirror.x, mirror.z) / mirror.y, direction)) / 0.16f;
  return std::exp(-off * off);
}

vec3 playingField(const Board& board, vec2 at) {
  const Print ink = print(at);
  const vec3 wood = plain(board.field, at);
  vec3 colour = glm::mix(wood, ink.colour, ink.cover * 0.93f);  // the grain shows through a little
  // The frame keeps the lamp off a strip along its upper and left side, and some daylight off all four.
  constexpr float kHeight = 1.9f;
  const vec2 reach = vec2(kToLamp.x, kToLamp.z) / kToLamp.y * kHeight;
  const float left = (at.x + kBoardHalf) / -reach.x, top = (kBoardHalf - at.y) / reach.y;
  const float lit = step(0.3f, 1.4f, left) * step(0.3f, 1.4f, top);
  const float edge = kBoardHalf - std::max(std::abs(at.x), std::abs(at.y));
  const float open = 1 - 0.35f * std::exp(-edge / 0.35f) - 0.12f * std::exp(-edge / 2.5f);
  return colour * glm::mix(vec3(0.56f, 0.46f, 0.4f), vec3(1), lit) *
         glm::mix(vec3(0.7f, 0.4f, 0.3f), vec3(1), open);
}

vec3 frame(const Board& board, vec2 at) {
  const bool upright = std::abs(at.x) > std::abs(at.y);
  const float across = upright ? at.x : at.y, along = upright ? at.y : at.x;
  const float inner = std::abs(across) - kBoardHalf;
  constexpr float kCorner = 2.4f;
  const vec2 corner = glm::max(glm::abs(at) - (kOuter - kCorner), 0.f);
  const float outer = kCorner - glm::length(corner) -
                      std::min(0.f, kOuter - kCorner - std::max(std::abs(at.x), std::abs(at.y)));
  vec3 wood = veined(board.frame, {along, across + (upright ? 91.f : 7.f) * (across > 0 ? 1.f : -2.3f)});
  const vec2 outwards = upright ? vec2(across > 0 ? 1 : -1, 0) : vec2(0, across > 0 ? 1 : -1);
  const vec2 outmost = glm::length(corner) > 0 ? glm::normalize(corner) * glm::sign(at) : outwards;
  // Rounded towards the board and away from it.
  const float in = 1 - glm::clamp(inner / 0.75f, 0.f, 1.f), out = 1 - glm::clamp(outer / 1.1f, 0.f, 1.f);
  const vec2 lean = -outwards * in * in * 1.8f + outmost * out * out * 1.8f;
  const float joint = std::abs(std::abs(at.x) - std::abs(at.y)) / 1.414f;
  wood *= 1 - 0.55f * (1 - step(0.02f, 0.09f, joint));
  return wood * light(lean) * (1 - 0.5f * std::pow(in, 6.f)) + kLampColour * gleam(lean, outwards) * 0.3f;
}

// A net hangs in the pocket; this is how it looks from its middle on.
vec3 net(vec2 from) {
  const float away = glm::length(from) / kPocketRadius, angle = std::atan2(from.y, from.x);
  const float down = 1.3f * std::log(std::max(0.05f, away)) + 0.12f * noise(from * 1.3f);  // along a cord
  const float one = std::abs(std::sin(5 * (angle + down))), other = std::abs(std::sin(5 * (angle - down)));
  const float cord = 1 - step(0.16f, 0.5f, std::min(one, other));
  const float knot = 1 - step(0.2f, 0.7f, std::hypot(one, other));
  // The rim keeps the lamp off the upper left side.
  const float lit =
      step(-0.55f, 1.f, glm::dot(from / kPocketRadius, -glm::normalize(vec2(kToLamp.x, kToLamp.z))));
  const vec3 thread =
      glm::mix(rgb(0x7a5a38), rgb(0xeccf9c), knot) * (0.35f + 0.75f * lit) * step(0.05f, 0.7f, away);
  return glm::mix(rgb(0x120b08) * (0.6f + lit), thread, cord * 0.9f) * step(1.1f, 0.86f, away);
}

vec3 paint(const Board& board, vec2 at) {
  const float from = std::max(std::abs(at.x), std::abs(at.y));
  vec3 colour = from > kBoardHalf ? frame(board, at) : playingField(board, at);
  const vec2 pocket = at - glm::sign(at) * kPocketAt;
  const float away = glm::length(pocket);
  if (away < kPocketRadius + 1 && from < kBoardHalf) {
    // A ring of dark wood is let in around the hole.
    constexpr float kRing = 0.42f;
    const float ring = (away - kPocketRadius) / kRing;
    const float inside = glm::clamp((1 - ring) * kRing / kPixel + 0.5f, 0.f, 1.f);
    const vec2 lean = pocket / away * (ring - 0.5f) * 2.2f;
    const vec3 wood = veined(board.frame, {std::atan2(pocket.y, pocket.x) * 3, away * 2}) * 0.8f;
    colour = glm::mix(colour, wood * light(lean) + kLampColour * gleam(lean, pocket / away) * 0.25f, inside);
    const float hole = glm::clamp((kPocketRadius - away) / kPixel + 0.5f, 0.f, 1.f);
    colour = glm::mix(colour, net(pocket), hole);
  }
  // The lamp hangs to the upper left and is warm.
  const float glow = glm::distance(at, vec2(-10, 11)) / 62;
  return colour * glm::mix(vec3(1.06f, 1.045f, 1.01f), vec3(0.8f, 0.76f, 0.72f), glow * glow);
}

// --- Pieces. Distances from the middle are parts of the radius.

struct Turning {
  float grooves[3];
  float depth;
};
constexpr Turning kPiece{{0.2f, 0.45f, 0.7f}, 0.03f}, kStriker{{0.3f, 0.56f, 0.8f}, 0.02f};

// Which way the surface leans: red to the right, green up, half is level.
vec4 turned(const Turning& turning, vec2 at) {
  const float away = glm::length(at);
  constexpr float kWidth = 0.045f;
  float lean =
      0.1f * away + 1.5f * std::pow(glm::clamp((away - 0.8f) / 0.2f, 0.f, 1.f), 2.f);  // a rounded edge
  for (const float groove : turning.grooves) {
    const float off = (away - groove) / kWidth;
    lean -= 2 * off * std::exp(-off * off) * turning.depth / kWidth;
  }
  const vec2 way = away > 0 ? at / away * glm::clamp(lean, -1.f, 1.f) : vec2(0);
  return {way * 0.5f + 0.5f, 1, 1};
}

struct Coin {
  const char* name;
  const Turning& turning;
  vec3 light, dark;  // of the grain
  vec3 groove;
  vec3 band;  // between the outer two grooves
  float bandStrength = 0;
};
const Coin kCoins[] = {
    {"white_v2 copy", kPiece, rgb(0xfff7e4), rgb(0xf2e1bf), rgb(0xa97f4d), {}},
    {"white_v2", kPiece, rgb(0xf3cf8e), rgb(0xd9a65c), rgb(0x8a5a28), {}},
    {"black", kPiece, rgb(0x4a423d), rgb(0x2b2421), rgb(0xa08b74), {}},
    {"queen", kPiece, rgb(0xd93c37), rgb(0xb32320), rgb(0xf6cf8a), {}},
    {"striker", kStriker, rgb(0xfffaf0), rgb(0xf1e9d8), rgb(0x8d8371), rgb(0x1f9c93), 1},
    {"striker_two", kStriker, rgb(0xfffaf0), rgb(0xf1e9d8), rgb(0x8d8371), rgb(0xe28a25), 1},
};

vec4 paint(const Coin& coin, vec2 at) {
  const float away = glm::length(at);
  constexpr float kSoft = 0.016f;
  vec3 colour = glm::mix(coin.dark, coin.light, clouds({at.x * 2 + 9, at.y * 11}, 4));
  const auto& grooves = coin.turning.grooves;
  const float band = step(grooves[1], grooves[1] + kSoft, away) * step(grooves[2], grooves[2] - kSoft, away);
  colour = glm::mix(colour, coin.band, band * coin.bandStrength);
  for (const float groove : grooves)
    colour = glm::mix(colour, coin.groove, 0.85f * step(0.03f, 0.03f - kSoft, std::abs(away - groove)));
  return {colour * (1 - 0.25f * step(0.9f, 1, away)), step(1, 1 - kSoft, away)};
}

// --- Files

// Each point's colour is asked for with y up, from -1 to 1 on both axes.
void write(const std::string& path, int size, const std::function<vec4(vec2)>& colourAt) {
  std::vector<std::uint8_t> pixels(std::size_t(size * size * 4));
  std::vector<std::thread> painters;
  const int count = std::max(1, int(std::thread::hardware_concurrency()));
  for (int first = 0; first < count; ++first)
    painters.emplace_back([&, first] {
      for (int y = first; y < size; y += count)
        for (int x = 0; x < size; ++x) {
          const vec4 colour = colourAt((vec2(x, size - 1 - y) + 0.5f) * 2.f / float(size) - 1.f);
          for (int i = 0; i < 4; ++i)
            pixels[std::size_t((y * size + x) * 4 + i)] =
                std::uint8_t(glm::clamp(colour[i], 0.f, 1.f) * 255 + 0.5f);
        }
    });
  for (auto& painter : painters) painter.join();
  SDL_Surface* picture =
      SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), size, size, 32, size * 4, SDL_PIXELFORMAT_RGBA32);
  const bool jpeg = path.ends_with(".jpg");
  if (!picture || (jpeg ? IMG_SaveJPG(picture, path.c_str(), 95) : IMG_SavePNG(picture, path.c_str())) != 0)
    throw std::runtime_error(path + " can't be written: " + SDL_GetError());
  SDL_FreeSurface(picture);
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 2) throw std::runtime_error("usage: paintBoard FOLDER");
  const std::string folder = std::string(arguments[1]) + "/";
  for (const Board& board : kBoards)
    write(folder + board.name + ".jpg", kPixels, [&](vec2 at) { return vec4(paint(board, at * kOuter), 1); });
  constexpr int kSmall = 256;
  for (const Coin& coin : kCoins)
    write(folder + "Coin_" + coin.name + ".png", kSmall, [&](vec2 at) { return paint(coin, at); });
  write(folder + "turned.png", kSmall, [](vec2 at) { return turned(kPiece, at); });
  write(folder + "turned_striker.png", kSmall, [](vec2 at) { return turned(kStriker, at); });
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
