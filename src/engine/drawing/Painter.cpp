/*
 * Collects a frame's shapes and letters in one ImGui draw list that is filled by hand. `begin`
 * empties the list, `enter` and `turn` set the object's place and directions, and each drawing
 * method then appends coloured corners and calls `finish`, which turns and fades them and records
 * their area and a digest of their look. `end` gives the window these marks with a function that
 * narrows the list to some areas and renders it. Letters come from the atlas, whose textures also
 * hold the white spot for plain shapes. Each `clip` needs its `unclip`.
 */
#include "engine/drawing/Painter.h"

#include <imgui.h>
#include <imgui_internal.h>

#include <backends/imgui_impl_opengl3.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <tuple>

#include "engine/drawing/Gl.h"
#include "engine/drawing/Texture.h"
#include "engine/system/Window.h"

namespace engine {
namespace {

constexpr float kPi = 3.14159265f;

ImVec2 point(vec2 from) { return {from.x, from.y}; }

ImU32 packed(Colour colour) {
  return ImGui::ColorConvertFloat4ToU32({colour.r, colour.g, colour.b, colour.a});
}

ImTextureID idOf(unsigned texture) {
  return (ImTextureID)std::uintptr_t{texture};  // a pointer or a number, by the version of the library
}

ImVec2 between(ImVec2 a, ImVec2 b, float t) { return ImLerp(a, b, t); }
ImDrawVert between(const ImDrawVert& a, const ImDrawVert& b, float t) {
  const auto colour = [](const ImDrawVert& vertex) { return ImGui::ColorConvertU32ToFloat4(vertex.col); };
  return {ImLerp(a.pos, b.pos, t), ImLerp(a.uv, b.uv, t),
          ImGui::ColorConvertFloat4ToU32(ImLerp(colour(a), colour(b), t))};
}

// What stays of a convex shape: where `inside` isn't negative.
template <class Corner, class Inside>
std::vector<Corner> cut(const std::vector<Corner>& shape, const Inside& inside) {
  std::vector<Corner> rest;
  for (std::size_t i = 0; i < shape.size(); ++i) {
    const Corner &a = shape[i], &b = shape[(i + 1) % shape.size()];
    const float da = inside(a), db = inside(b);
    if (da >= 0) rest.push_back(a);
    // With da = 3 and db = -1 the new corner lies 3 / 4 of the way from a to b. A corner right on
    // the line is kept by the test above and adds no second one here.
    if ((da > 0 && db < 0) || (da < 0 && db > 0)) rest.push_back(between(a, b, da / (da - db)));
  }
  return rest;
}
// Cuts it off along a line through `at`; what lies in the direction of `keep` stays.
std::vector<ImVec2> cut(const std::vector<ImVec2>& shape, vec2 at, vec2 keep) {
  return cut(shape, [=](ImVec2 corner) { return glm::dot(vec2(corner.x, corner.y) - at, keep); });
}

// The rows of pixels, counted from the top, between which things are seen, and from how far on they fade.
struct Fade {
  float top, bottom, fromTop, fromBottom;

  float seen(float y) const {
    const float above = fromTop > 0 ? (y - top) / fromTop : 1,
                below = fromBottom > 0 ? (bottom - y) / fromBottom : 1;
    return clamp01(std::min(above, below));
  }
};

// Fades the triangles from this index on. Colours run straight from corner to corner, so a triangle is cut
// where the fade begins and where it ends.
void fadeOut(ImDrawList& list, int firstIndex, const Fade& fade) {
  const std::vector<ImDrawIdx> before(list.IdxBuffer.begin() + firstIndex, list.IdxBuffer.end());
  ImDrawCmd* command = std::find_if(list.CmdBuffer.begin(), list.CmdBuffer.end(), [=](const ImDrawCmd& one) {
    return one.IdxOffset + one.ElemCount > static_cast<unsigned>(firstIndex);
  });
  // Each band cuts a triangle to at most five corners, so three bands make at most 15 from its
  // three indexes: five for each. If the numbers might not fit into an index, the shape stays as
  // it is, without a fade.
  const auto most = static_cast<std::size_t>(list.VtxBuffer.Size) + 5 * before.size();
  if (before.empty() || most - command->VtxOffset > std::numeric_limits<ImDrawIdx>::max()) return;
  list.IdxBuffer.resize(firstIndex);
  // A fade between rows 100 and 300 that takes 20 rows above and 40 below gives 100, 120, 260 and
  // 300. What lies outside the outer two is dropped.
  const float rows[] = {fade.top, fade.top + fade.fromTop, fade.bottom - fade.fromBottom, fade.bottom};
  const auto addPart = [&](const std::vector<ImDrawVert>& part, unsigned offset) {
    const unsigned first = static_cast<unsigned>(list.VtxBuffer.Size) - offset;
    for (ImDrawVert corner : part) {
      const auto alpha = static_cast<float>(corner.col >> IM_COL32_A_SHIFT) * fade.seen(corner.pos.y);
      corner.col = (corner.col & ~IM_COL32_A_MASK) | static_cast<ImU32>(alpha + 0.5f) << IM_COL32_A_SHIFT;
      list.VtxBuffer.push_back(corner);
    }
    for (unsigned i = 2; i < part.size(); ++i)
      for (const unsigned corner : {0u, i - 1, i})
        list.IdxBuffer.push_back(static_cast<ImDrawIdx>(first + corner));
  };
  for (; command != list.CmdBuffer.end(); ++command) {
    const int from = static_cast<int>(command->IdxOffset), to = from + static_cast<int>(command->ElemCount);
    // A command that also holds earlier shapes keeps its start; a later one begins where the new
    // indexes have got to.
    if (from >= firstIndex) command->IdxOffset = static_cast<unsigned>(list.IdxBuffer.Size);
    for (int i = std::max(from, firstIndex); i < to; i += 3) {
      std::vector<ImDrawVert> triangle;
      for (int corner = i; corner < i + 3; ++corner)
        triangle.push_back(list.VtxBuffer[static_cast<int>(
            command->VtxOffset + before[static_cast<std::size_t>(corner - firstIndex)])]);
      for (int band = 0; band < 3; ++band) {
        const float top = rows[band], bottom = rows[band + 1];
        if (bottom <= top) continue;
        const auto lower = cut(triangle, [=](const ImDrawVert& at) { return at.pos.y - top; });
        const auto part = cut(lower, [=](const ImDrawVert& at) { return bottom - at.pos.y; });
        if (part.size() > 2) addPart(part, command->VtxOffset);
      }
    }
    command->ElemCount = static_cast<unsigned>(list.IdxBuffer.Size) - command->IdxOffset;
  }
  // The buffers were filled past the list's own bookkeeping. Without this the next shape would
  // number its corners from the old end.
  list._VtxCurrentIdx = static_cast<unsigned>(list.VtxBuffer.Size) - list._CmdHeader.VtxOffset;
  list._VtxWritePtr = list.VtxBuffer.end();
  list._IdxWritePtr = list.IdxBuffer.end();
}

// The draw list's own leaves two pixels of each side straight, which makes a small disc look square.
void roundedPath(ImDrawList& list, vec2 from, vec2 to, float corner) {
  // A corner of 8 on a box of 20 by 10 becomes 4.9, so that a short straight piece is left between
  // two arcs.
  const float radius = std::min(corner, std::min(to.x - from.x, to.y - from.y) / 2 - 0.1f);
  if (radius < 0.5f) return list.PathRect(point(from), point(to));
  const vec2 low = from + radius, high = to - radius;
  // Angles run clockwise, as y points down: 6 to 9 goes from the left to the top. The whole path
  // runs clockwise too, which ImGui needs to put the smooth fringe outside the shape.
  list.PathArcToFast(point(low), radius, 6, 9);  // in twelfths of a turn
  list.PathArcToFast({high.x, low.y}, radius, 9, 12);
  list.PathArcToFast(point(high), radius, 0, 3);
  list.PathArcToFast({low.x, high.y}, radius, 3, 6);
}

// The pixels that a rectangle of the draw list touches, which counts from the top.
Area areaOf(const ImVec4& box, vec2 screen) {
  // Areas count rows from the bottom. On a screen 600 high, rows 20.5 to 40 from the top become
  // 560 to 580, rounded outwards so that a pixel touched in part belongs to it.
  const auto pixel = [](float place, float most) { return place > 0 ? std::min(place, most) : 0; };
  return {vec2(std::floor(pixel(box.x, screen.x)), std::floor(pixel(screen.y - box.w, screen.y))),
          vec2(std::ceil(pixel(box.z, screen.x)), std::ceil(pixel(screen.y - box.y, screen.y)))};
}

// What was painted in a frame, shape by shape.
struct Painted {
  std::vector<Mark> marks;
  std::vector<unsigned> ends;  // of each one's indexes in the draw list
  Digest textures;             // of the shape that is being made
  int vertices = 0;            // of those before it
  bool hidesAll = false;

  void add(const ImDrawList& list, vec2 screen) {
    const ImDrawVert *first = list.VtxBuffer.begin() + std::exchange(vertices, list.VtxBuffer.Size),
                     *end = list.VtxBuffer.end();
    // Emptied even when the shape turns out to have no corners, or its textures would count for
    // the next one.
    Digest look = std::exchange(textures, {});
    if (first == end) return;
    ImVec4 box(INFINITY, INFINITY, -INFINITY, -INFINITY);
    for (const ImDrawVert* vertex = first; vertex != end; ++vertex) {
      const float x = vertex->pos.x, y = vertex->pos.y;
      if (x < box.x) box.x = x;
      if (y < box.y) box.y = y;
      if (x > box.z) box.z = x;
      if (y > box.w) box.w = y;
    }
    const ImVec4& clip = list._CmdHeader.ClipRect;
    // The corners' bytes hold their place, colour and spot in the texture, but not which texture;
    // that is why `textures` goes in as well.
    look.add(clip).addBytes(first, static_cast<std::size_t>(end - first) * sizeof *first);
    marks.push_back({areaOf(box, screen).within(areaOf(clip, screen)), look});
    ends.push_back(static_cast<unsigned>(list.IdxBuffer.Size));
  }

  // Leaves the list with the commands for those shapes that reach into the areas, cut off at their edges.
  void narrow(ImDrawList& list, const std::vector<Area>& areas, vec2 screen) const {
    // The old commands are gone after this, so a second call in the same frame could draw no more
    // than the first one left.
    ImVector<ImDrawCmd> all;
    all.swap(list.CmdBuffer);
    for (const Area& area : areas)
      for (const ImDrawCmd& command : all) {
        const Area clip = areaOf(command.ClipRect, screen).within(area);
        if (clip.empty()) continue;
        ImDrawCmd part = command;
        const vec2 from(clip.from), to(clip.to);
        part.ClipRect = {from.x, screen.y - to.y, to.x, screen.y - from.y};
        const unsigned stop = command.IdxOffset + command.ElemCount;
        // The first shape that ends beyond the command's start. With ends at 6, 18 and 30, a
        // command that starts at 6 begins with the second shape.
        auto shape = static_cast<std::size_t>(std::ranges::upper_bound(ends, part.IdxOffset) - ends.begin());
        for (bool follows = false; part.IdxOffset < stop; ++shape, part.IdxOffset += part.ElemCount) {
          const bool marked = shape < ends.size();  // not one that failed half-way
          part.ElemCount = (marked ? std::min(ends[shape], stop) : stop) - part.IdxOffset;
          const bool reaches = marked && marks[shape].area.meets(clip);
          // Neighbours that both reach into the area share a command, as their indexes follow each
          // other. With ends at 6, 18 and 30, if just the first and third do, two commands come
          // out: 6 indexes from 0 and 12 from 18.
          if (reaches && follows)
            list.CmdBuffer.back().ElemCount += part.ElemCount;
          else if (reaches)
            list.CmdBuffer.push_back(part);
          follows = reaches;
        }
      }
  }
};

}  // namespace

// --- The letters that were drawn so far, and a white spot for plain shapes, in a few textures

struct Painter::Atlas {
  // Whether nothing shines through a texture. Asked each frame of the same few, so the answer is kept.
  bool isOpaque(const Texture& texture) {
    // The GL number is part of the key because another texture may later be made at the same
    // address.
    auto& [version, opaque] = opacities[{&texture, texture.glId()}];
    if (std::exchange(version, texture.version()) != texture.version())
      opaque = std::ranges::all_of(texture.pixels(), [](const auto& pixel) { return pixel[3] == 255; });
    return opaque;
  }
  std::map<std::pair<const Texture*, unsigned>, std::pair<int, bool>> opacities;

  Painted painted;
  std::vector<Fade> fades;  // of each clip

  static constexpr int kSide = 1024;
  static constexpr std::size_t kMostPages = 6;
  struct Spot {
    int number = 0;  // no other letter has had it, though one may have had its place
    unsigned page = 0;
    vec2 from, to;  // in the texture, 0 to 1
    // A size of 0 marks a letter without a picture, which `letters` skips. The offset leads from
    // the pen to the picture's upper left corner.
    vec2 size, offset;
    bool coloured = false;
  };

  std::vector<unsigned> pages;
  int x = 0, y = 0, rowHeight = 0, numbers = 0;
  std::map<std::tuple<int, unsigned, int, int>, Spot> spots;

  Atlas() { restart(); }
  ~Atlas() { glDeleteTextures(static_cast<GLsizei>(pages.size()), pages.data()); }

  // Nothing in the draw list needs the old pages by now, since `begin` empties it right after.
  // `numbers` goes on counting, so a new letter in an old place still changes a shape's digest.
  void restart() {
    if (!pages.empty()) glDeleteTextures(static_cast<GLsizei>(pages.size()), pages.data());
    pages.clear();
    spots.clear();
    addPage();
  }
  void addPage() {
    unsigned page = 0;
    glGenTextures(1, &page);
    glBindTexture(GL_TEXTURE_2D, page);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    const std::vector<std::uint8_t> clear(kSide * kSide * 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, kSide, kSide, 0, GL_RGBA, GL_UNSIGNED_BYTE, clear.data());
    const std::vector<std::uint8_t> white(4 * 4 * 4, 255);
    // Plain shapes point at (2, 2), the middle of this patch, where smooth sampling meets nothing
    // but white.
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 4, 4, GL_RGBA, GL_UNSIGNED_BYTE, white.data());
    pages.push_back(page);
    // Letters start beside the white patch, and the first row is high enough that the next one
    // lies below it.
    x = 6;
    y = 0;
    rowHeight = 6;
  }

  const Spot& find(Glyph glyph, float size, int quarters) {
    const auto key = std::make_tuple(glyph.face, glyph.id, static_cast<int>(std::lround(size * 8)), quarters);
    const auto known = spots.find(key);
    if (known != spots.end()) return known->second;
    const GlyphPicture picture = drawGlyph(glyph, size, static_cast<float>(quarters) / 4);
    Spot spot;
    // Blanks and pictures too big for a page get a spot without a size. It is stored as well, so
    // they aren't drawn anew each time.
    if (picture.width > 0 && picture.width < kSide - 2 && picture.height < kSide - 2) {
      // Two more than the picture, for a clear pixel on each side: at x = 1000 a width of 30 would
      // end at 1032, so it moves to a new row.
      if (x + picture.width + 2 > kSide) {
        x = 0;
        y += rowHeight;
        rowHeight = 0;
      }
      if (y + picture.height + 2 > kSide) addPage();
      glBindTexture(GL_TEXTURE_2D, pages.back());
      glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
      glTexSubImage2D(GL_TEXTURE_2D, 0, x + 1, y + 1, picture.width, picture.height, GL_RGBA,
                      GL_UNSIGNED_BYTE, picture.pixels.data());
      spot.size = {picture.width, picture.height};
      spot.from = vec2(x + 1, y + 1) / float(kSide);
      spot.to = spot.from + spot.size / float(kSide);
      x += picture.width + 2;
      rowHeight = std::max(rowHeight, picture.height + 2);
    }
    spot.number = ++numbers;
    spot.page = pages.back();
    spot.offset = {picture.left, -picture.top};
    spot.coloured = picture.coloured;
    // A map doesn't move its entries, so the reference holds while others are added, until
    // `restart`.
    return spots[key] = spot;
  }
};

// --- Frames

namespace {
ImDrawListSharedData& shared() {
  static ImDrawListSharedData data;
  return data;
}
}  // namespace

Painter::Painter() {
  ImGui::CreateContext();
  ImGui::GetIO().IniFilename = nullptr;
  ImGui_ImplOpenGL3_Init("#version 330 core");
  ImGui_ImplOpenGL3_NewFrame();
  atlas_ = std::make_unique<Atlas>();
  shared().TexUvWhitePixel = {2.f / Atlas::kSide, 2.f / Atlas::kSide};
  shared().InitialFlags =
      ImDrawListFlags_AntiAliasedFill | ImDrawListFlags_AntiAliasedLines | ImDrawListFlags_AllowVtxOffset;
  shared().SetCircleTessellationMaxError(0.2f);
  list_ = std::make_unique<ImDrawList>(&shared());
}
Painter::~Painter() {
  list_.reset();
  atlas_.reset();
  ImGui_ImplOpenGL3_Shutdown();
  ImGui::DestroyContext();
}

void Painter::begin(vec2 screen) {
  screen_ = screen;
  // This may replace the first page, so it has to come before that page is pushed below.
  if (atlas_->pages.size() > Atlas::kMostPages) atlas_->restart();
  shared().ClipRectFullscreen = {0, 0, screen.x, screen.y};
  atlas_->painted = {};
  atlas_->fades.clear();
  list_->_ResetForNewFrame();
  list_->PushTextureID(idOf(atlas_->pages.front()));
  list_->PushClipRectFullScreen();
}

void Painter::end() {
  // Reads the list when it is called, so the list has to stay as `end` left it until then.
  const auto draw = [this](const std::vector<Area>& areas) {
    atlas_->painted.narrow(*list_, areas, screen_);
    ImDrawData data;
    data.Valid = true;
#if IMGUI_VERSION_NUM < 18980
    ImDrawList* lists[] = {list_.get()};
    data.CmdLists = lists;
#else
    data.CmdLists.push_back(list_.get());
#endif
    data.CmdListsCount = 1;
    data.TotalVtxCount = list_->VtxBuffer.Size;
    data.TotalIdxCount = list_->IdxBuffer.Size;
    data.DisplaySize = point(screen_);
    data.FramebufferScale = {1, 1};
    ImGui_ImplOpenGL3_RenderDrawData(&data);
  };
  Engine::get().find<Window>()->addBelow({atlas_->painted.marks, draw, atlas_->painted.hidesAll});
}

void Painter::enter(const mat4& world, float alpha, float sink) {
  // The matrix has y up and the screen has it down, so y changes its sign; `down` is the object's
  // y axis reversed.
  const vec2 right(world[0].x, -world[0].y), down(-world[1].x, world[1].y);
  space_.scale = {glm::length(right), glm::length(down)};
  space_.right = space_.scale.x > 0 ? right / space_.scale.x : vec2(1, 0);
  space_.down = space_.scale.y > 0 ? down / space_.scale.y : vec2(0, 1);
  space_.origin = vec2(world[3].x, screen_.y - world[3].y);
  // Allows for rounding: a turn below about a quarter of a degree still counts as upright.
  space_.upright = space_.right.x > 0.99999f && space_.down.y > 0.99999f;
  alpha_ = alpha;
  sink_ = sink;
}

void Painter::turn(vec2 place, float degrees) {
  const float angle = glm::radians(degrees), across = std::cos(angle), up = std::sin(angle);
  const vec2 there = place * space_.scale * vec2(1, -1), right = space_.right, down = space_.down;
  space_.origin += right * there.x + down * there.y;
  space_.right = right * across - down * up;
  space_.down = down * across + right * up;
  // Turning back inside a turned space doesn't make it upright again; `turned` restores the old
  // one.
  space_.upright &= degrees == 0;
}

// --- Places. Upright objects are drawn where they stand, on whole pixels; turned ones are turned by
// `finish`.

vec2 Painter::place(vec2 local) const {
  const vec2 there = local * space_.scale * vec2(1, -1);
  // Turned places are measured from the origin, which `finish` adds after turning.
  return space_.upright ? space_.origin + there : there;
}
Box Painter::place(Box box) const {
  // The size is rounded apart from the corner, so a moving box doesn't change its size by a pixel.
  // At a scale of 2, a width of 10.3 is 21 pixels wherever it stands.
  const vec2 size = glm::round(box.size() * space_.scale);
  const vec2 corner = place(vec2(box.min.x, box.max.y));
  const vec2 from = space_.upright ? glm::round(corner) : corner;
  return {from, from + size};
}
// Each shape ends here: what doesn't isn't drawn.
void Painter::finish(int firstVertex) const {
  for (int i = firstVertex; !space_.upright && i < list_->VtxBuffer.Size; ++i) {
    ImVec2& at = list_->VtxBuffer[i].pos;
    at = point(space_.origin + space_.right * at.x + space_.down * at.y);
  }
  Painted& painted = atlas_->painted;
  if (!atlas_->fades.empty()) {
    const Fade& fade = atlas_->fades.back();
    const ImDrawVert *first = list_->VtxBuffer.begin() + firstVertex, *end = list_->VtxBuffer.end();
    if (std::any_of(first, end, [&](const ImDrawVert& vertex) { return fade.seen(vertex.pos.y) < 1; }))
      fadeOut(*list_, painted.ends.empty() ? 0 : static_cast<int>(painted.ends.back()), fade);
  }
  painted.add(*list_, screen_);
}
// Shapes are drawn in white and get their colour here. The alpha they had is kept as a factor, as
// it holds the smooth rim. This must come before `finish`, which turns the corners, so that the
// shade turns with the object, and which takes the digest with the colours.
void Painter::tint(int firstVertex, float top, float bottom, Shade shade) const {
  shade.above.a *= alpha_;
  shade.below.a *= alpha_;
  const bool plain = shade.above == shade.below || bottom <= top;
  for (int i = firstVertex; i < list_->VtxBuffer.Size; ++i) {
    ImDrawVert& vertex = list_->VtxBuffer[i];
    const float t = plain ? 0 : clamp01((vertex.pos.y - top) / (bottom - top));
    Colour colour = glm::mix(shade.above, shade.below, t);
    colour.a *= static_cast<float>(vertex.col >> IM_COL32_A_SHIFT) / 255;
    vertex.col = packed(colour);
  }
}

void Painter::clip(Box box, vec2 fade) {
  // The clip rectangle can't be turned, so a turned box is clipped to the upright one around its
  // corners.
  vec2 low(INFINITY), high(-INFINITY);
  for (const vec2& corner : {box.min, box.max, vec2(box.min.x, box.max.y), vec2(box.max.x, box.min.y)}) {
    const vec2 there = corner * space_.scale * vec2(1, -1),
               pixel = space_.origin + space_.right * there.x + space_.down * there.y;
    low = glm::min(low, pixel);
    high = glm::max(high, pixel);
  }
  low = glm::round(low), high = glm::round(high);
  list_->PushClipRect(point(low), point(high), true);
  fade *= space_.scale.y;
  std::vector<Fade>& fades = atlas_->fades;
  // Without a fade of its own, a clip keeps the one around it; a new fade takes its place until
  // `unclip`. The lower edge's fade comes first in `fade` but last in `Fade`.
  fades.push_back(fade == vec2(0) && !fades.empty() ? fades.back() : Fade{low.y, high.y, fade.y, fade.x});
}
void Painter::unclip() {
  list_->PopClipRect();
  atlas_->fades.pop_back();
}
bool Painter::sees(Box box) const {
  const ImVec4& window = list_->_CmdHeader.ClipRect;
  // The farthest corner's distance from the pivot covers each way the box may be turned, with 40
  // pixels to spare. So the answer may be yes for something just outside.
  const float reach = glm::length(glm::max(glm::abs(box.min), glm::abs(box.max)) * space_.scale) + 40;
  return space_.origin.x + reach > window.x && space_.origin.x - reach < window.z &&
         space_.origin.y + reach > window.y && space_.origin.y - reach < window.w;
}

// --- Shapes

void Painter::shape(Box box, float corner, Shade shade, Part part, Image image) {
  const auto [from, to] = place(box);
  const vec2 size = to - from, middle = (from + to) / 2.f;
  if (size.x <= 0 || size.y <= 0 || part.fill <= 0) return;
  // What the ground of a screen hides needn't be drawn: without a graphics card each layer costs
  // milliseconds.
  const bool fillsScreen = space_.upright && list_->_ClipRectStack.Size == 1 && corner == 0 &&
                           part.fill >= 1 && from.x <= 0 && from.y <= 0 && to.x >= screen_.x &&
                           to.y >= screen_.y;
  const bool solid = std::min(shade.above.a, shade.below.a) * alpha_ >= 1;
  if (fillsScreen && solid && (!image.texture || atlas_->isOpaque(*image.texture))) {
    // Drops what this frame has drawn so far. No clip is open here, so `begin` clears no fade that
    // a later `unclip` would miss.
    begin(screen_);
    atlas_->painted.hidesAll = true;
  }
  roundedPath(*list_, from, to, corner * space_.scale.y);
  const std::vector<ImVec2> whole(list_->_Path.begin(), list_->_Path.end());
  list_->_Path.Size = 0;

  std::vector<std::vector<ImVec2>> shapes;
  const float angle = part.fill * 2 * kPi;
  const vec2 passed(-std::cos(angle), -std::sin(angle));  // from a clock's hand to what it has gone over
  if (part.style == Fill::kWhole || part.fill >= 1) {
    shapes = {whole};
  } else if (part.style == Fill::kRight) {
    shapes = {cut(whole, {from.x + size.x * part.fill, 0}, {-1, 0})};
  } else if (part.style == Fill::kUp) {
    shapes = {cut(whole, {0, to.y - size.y * part.fill}, {0, 1})};
  } else if (part.fill <= 0.5f) {
    // Up to a half, one convex piece does: at 0.25 the hand points right and the upper right
    // quarter stays.
    shapes = {cut(cut(whole, middle, {1, 0}), middle, passed)};
  } else {
    // More than a half wouldn't be convex, so the right half and what the hand has passed of the
    // left are separate pieces. They overlap by half a pixel to hide the seam.
    shapes = {cut(whole, middle, {1, 0}), cut(cut(whole, middle + vec2(0.5f, 0), {-1, 0}), middle, passed)};
  }

  const int first = list_->VtxBuffer.Size;
  if (image.texture) list_->PushTextureID(idOf(image.texture->glId()));
  for (const auto& convex : shapes)
    if (convex.size() > 2)
      list_->AddConvexPolyFilled(convex.data(), static_cast<int>(convex.size()), IM_COL32_WHITE);
  if (image.texture) {
    const vec4& uv = image.part;  // seen from below, while the texture's first row is the upper one
    // Spread over the whole box, so a shape that is cut shows just its part of the picture. The
    // upper half, {0, 0.5, 1, 0.5}, becomes rows 0 to 0.5. The last argument keeps the rim's
    // corners within that part.
    ImGui::ShadeVertsLinearUV(list_.get(), first, list_->VtxBuffer.Size, point(from), point(to),
                              {uv.x, 1 - uv.y - uv.w}, {uv.x + uv.z, 1 - uv.y}, true);
    list_->PopTextureID();
    atlas_->painted.textures.add(image.texture->version());
  }
  tint(first, from.y, to.y, shade);
  finish(first);
}

void Painter::outline(Box box, float corner, float thickness, Colour colour) {
  const float width = std::max(1.f, thickness * space_.scale.y);
  Box edge = place(box);
  // A stroke lies on both sides of its path: 4 pixels wide, it needs a path 2 pixels inside the
  // box. The corner shrinks by as much.
  edge = edge.grown(-width / 2);
  const int first = list_->VtxBuffer.Size;
  roundedPath(*list_, edge.min, edge.max, corner * space_.scale.y - width / 2);
  list_->PathStroke(IM_COL32_WHITE, ImDrawFlags_Closed, width);
  tint(first, 0, 0, colour);
  finish(first);
}

void Painter::ring(Box box, float thickness, Shade shade, float fill) {
  if (fill <= 0) return;
  const Box there = place(box);
  const vec2 middle = there.middle(), size = there.size();
  const float width = thickness * space_.scale.y, radius = (std::min(size.x, size.y) - width) / 2;
  if (radius <= 0) return;
  const int first = list_->VtxBuffer.Size;
  const float start = -kPi / 2, stop = start + 2 * kPi * std::min(fill, 1.f);
  const int steps = std::max(8, static_cast<int>(radius * (stop - start) / 4));
  list_->PathArcTo(point(middle), radius, start, stop, steps);
  if (fill >= 1) {
    // The last point falls on the first, and a closed stroke would get a piece without length.
    list_->_Path.pop_back();
    list_->PathStroke(IM_COL32_WHITE, ImDrawFlags_Closed, width);
  } else {
    list_->PathStroke(IM_COL32_WHITE, 0, width);
    for (const float side : {start, stop}) {  // half a disc at each end, and a little more to hide the seam
      constexpr float kMore = 0.35f;
      const vec2 end = middle + radius * vec2(std::cos(side), std::sin(side));
      const float from = side + (side == start ? -kPi : 0) - kMore;
      list_->PathArcTo(point(end), width / 2, from, from + kPi + 2 * kMore, 12);
      list_->PathFillConvex(IM_COL32_WHITE);
    }
  }
  tint(first, there.min.y, there.max.y, shade);
  finish(first);
}

void Painter::shadow(Box box, float corner, float reach, float strength) {
  constexpr int kRings = 6, kSteps = 5;  // along the fall-off, and round each corner
  const Box there = place(box.moved({0, -reach * 0.4f}));
  const float blur = reach * space_.scale.y,
              round = std::min(corner * space_.scale.y, std::min(there.size().x, there.size().y) / 2);
  const int first = list_->VtxBuffer.Size, around = 4 * (kSteps + 1);
  // Space for exactly 720 indexes and 144 corners, which the loops below must fill.
  list_->PrimReserve((kRings - 1) * around * 6, kRings * around);
  const ImVec2 white = shared().TexUvWhitePixel;
  // Read after the reservation, which may begin a new vertex offset and count from 0 again.
  const auto base = list_->_VtxCurrentIdx;
  for (int ring = 0; ring < kRings; ++ring) {
    const float t = static_cast<float>(ring) / (kRings - 1), distance = blur * (2 * t - 1) * 0.8f;
    // Darkness falls smoothly from 1 over 0.5 halfway to 0, level at both ends. A radius can't be
    // negative, so rings far inside have sharp corners.
    const float radius = std::max(0.f, round + distance), dark = (1 - t) * (1 - t) * (1 + 2 * t);
    const Box edge = there.grown(distance - radius);
    const ImU32 colour = packed({0, 0, 0, strength * dark});
    for (int corner4 = 0; corner4 < 4; ++corner4)
      for (int step = 0; step <= kSteps; ++step) {
        const float angle = kPi / 2 * (static_cast<float>(corner4) + static_cast<float>(step) / kSteps);
        const vec2 centre(corner4 == 0 || corner4 == 3 ? edge.max.x : edge.min.x,
                          corner4 < 2 ? edge.max.y : edge.min.y);
        list_->PrimWriteVtx(point(centre + radius * vec2(std::cos(angle), std::sin(angle))), white, colour);
      }
  }
  for (int ring = 0; ring + 1 < kRings; ++ring)
    for (int i = 0; i < around; ++i) {
      const int next = (i + 1) % around;
      for (const int vertex : {ring * around + i, ring * around + next, (ring + 1) * around + next,
                               ring * around + i, (ring + 1) * around + next, (ring + 1) * around + i})
        list_->PrimWriteIdx(static_cast<ImDrawIdx>(base + static_cast<unsigned>(vertex)));
    }
  // Black with full alpha leaves the rings' darkness as it is and brings in the object's own
  // alpha.
  tint(first, 0, 0, Colour{0, 0, 0, 1});
  finish(first);
}

void Painter::line(vec2 from, vec2 to, float thickness, Colour colour) {
  const int first = list_->VtxBuffer.Size;
  const ImVec2 ends[] = {point(place(from)), point(place(to))};
  list_->AddPolyline(ends, 2, IM_COL32_WHITE, 0, std::max(1.f, thickness * space_.scale.y));
  tint(first, 0, 0, colour);
  finish(first);
}

// --- Text

void Painter::letters(const Lines& lines, float size, float drawnSize, const std::vector<vec2>& starts,
                      const std::vector<Colour>& colours, Colour colour) {
  if (drawnSize <= 0 || alpha_ * colour.a <= 0) return;
  const int first = list_->VtxBuffer.Size;
  // Letters drawn at 24 pixels that should be 30 are stretched by 1.25.
  const float grown = size * space_.scale.y / drawnSize;
  const bool steady = space_.upright && grown == 1;
  for (const Lines::Letter& letter : lines.letters) {
    vec2 pen = place(starts[static_cast<std::size_t>(letter.line)] + letter.at * size);
    int quarters = 0;
    if (steady) {  // letters stand on a quarter of a pixel, lines on a whole one
      // A pen at 10.3 becomes pixel 10 and quarter 1. Rounding down and the mask also suit places
      // left of 0: -0.3 becomes pixel -1 and quarter 3.
      quarters = static_cast<int>(std::floor(pen.x * 4 + 0.5f));
      pen = {std::floor(static_cast<float>(quarters) / 4), std::round(pen.y)};
      quarters &= 3;
    }
    const Atlas::Spot& spot = atlas_->find(letter.glyph, drawnSize, quarters);
    if (spot.size.x == 0) continue;
    atlas_->painted.textures.add(spot.number);
    Colour ink = letter.colour >= 0 ? colours[static_cast<std::size_t>(letter.colour)] : colour;
    if (spot.coloured) ink = kWhite;
    ink.a = colour.a * alpha_;
    const vec2 from = pen + spot.offset * grown, to = from + spot.size * grown;
    const bool elsewhere = idOf(spot.page) != list_->_CmdHeader.TextureId;
    if (elsewhere) list_->PushTextureID(idOf(spot.page));
    list_->PrimReserve(6, 4);
    list_->PrimRectUV(point(from), point(to), point(spot.from), point(spot.to), packed(ink));
    if (elsewhere) list_->PopTextureID();
  }
  // The letters of one call are a single shape; their colours are final, so there is no `tint`.
  finish(first);
}

}  // namespace engine
