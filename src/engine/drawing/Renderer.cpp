#include "engine/drawing/Renderer.h"

#include <algorithm>

#include "engine/drawing/Gl.h"
#include "engine/drawing/Lamp.h"
#include "engine/system/Window.h"

namespace engine {
namespace {

constexpr std::size_t kMostShadows = 24;  // that lit things show; the shader has room for no more
constexpr float kLeastRim = 0.4f;         // of a shadow
constexpr float kLeastHeight = 0.5f;      // from which lit things show them
constexpr float kGround = 0.01f;          // shadows lie a little above it

// How much of the lamp a round thing (its place and radius) hides from a point below it.
const std::string kShade = R"(
uniform vec3 lamp;
uniform vec2 rim;  // of shadows: its least width, and what each unit of height adds
float shade(vec4 thing, vec3 at) {
  float height = thing.y - at.y;
  if (height < 0.01) return 0.0;
  vec2 middle = thing.xz + (thing.xz - lamp.xz) * height / (lamp.y - thing.y);
  float soft = rim.x + height * rim.y;
  float most = min(1.0, thing.w / soft) / (1 + height * rim.y);
  return most * (1 - smoothstep(thing.w - soft, thing.w + soft, distance(at.xz, middle)));
}
)";

const std::string kSurface = R"(
uniform sampler2D picture;
uniform vec4 colour;
uniform int isRound;
vec4 surface() {
  vec4 seen = texture(picture, uv) * colour;
  if (isRound != 0) {
    float away = length(uv * 2 - 1);
    seen.a *= clamp((1 - away) / max(fwidth(away), 0.0001), 0, 1);
  }
  return seen;
}
)";

const std::string kFlat = kSurface + "void main() { result = surface(); }";

const std::string kLit = kShade + kSurface + R"(
uniform mat4 toWorld;
uniform sampler2D relief;
uniform float gloss;
uniform vec3 lampColour, around, eye;
uniform vec4 shadows[24];
uniform int shadowCount;
void main() {
  vec4 seen = surface();
  vec2 lean = texture(relief, uv).rg * 2 - 1;
  vec3 outward = normalize(mat3(toWorld) * (normal + vec3(lean.x, 0, lean.y)));
  vec3 toLamp = normalize(lamp - world);
  float light = max(0, dot(outward, toLamp)) / toLamp.y;
  float shine = gloss * pow(max(0, dot(outward, normalize(toLamp + eye))), 60);
  float dark = 0;
  for (int i = 0; i < shadowCount; ++i) dark = max(dark, shade(shadows[i], world));
  light *= 1 - dark;
  shine *= 1 - dark;
  vec3 lit = seen.rgb * (around + lampColour * light) + lampColour * shine;
  result = vec4(lit * clamp(1 + world.y * 0.35, 0.1, 1), seen.a);  // it is dark below the ground
}
)";

const std::string kOnlyDepth = "void main() { result = vec4(1); }";

const std::string kShadow = kShade + R"(
uniform vec4 thing;
uniform float depth;
void main() { result = vec4(0.07, 0.03, 0.02, depth * shade(thing, world)); }
)";

// Lights what the program draws, and gives the lamp's place and the width of its shadows' rims.
struct Light {
  vec3 place{-30, 90, 30}, colour{0.7f}, around{0.3f};
  vec2 rim{kLeastRim, 0.2f};

  explicit Light(const Program& program) {
    if (!Lamp::list().empty()) {
      const Lamp& lamp = *Lamp::list().front();
      place = lamp.object().position();
      colour = lamp.colour;
      around = lamp.around;
      rim.y = lamp.size;
    }
    program.set("lamp", place);
    program.set("lampColour", colour);
    program.set("around", around);
    program.set("rim", rim);
  }
};

}  // namespace

Renderer::Renderer() : flat_(kFlat), lit_(kLit), shadow_(kShadow), onlyDepth_(kOnlyDepth) {}
Renderer::~Renderer() = default;

void Renderer::draw() {
  if (const Window* window = Engine::get().find<Window>(); window && !window->drawsFrame()) return;
  std::vector<Camera*> cameras = Camera::list();
  std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
  std::erase_if(still_, [&](const auto& kept) {
    if (std::find(cameras.begin(), cameras.end(), kept.first) != cameras.end()) return false;
    glDeleteFramebuffers(1, &spare_.frame);
    glDeleteTextures(1, &spare_.texture);
    spare_ = kept.second;
    return true;
  });

  glEnable(GL_SCISSOR_TEST);
  glEnable(GL_BLEND);
  glBlendEquation(GL_FUNC_ADD);
  glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDisable(GL_CULL_FACE);
  glDepthFunc(GL_LEQUAL);
  for (const Camera* camera : cameras) show(*camera);
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_DEPTH_TEST);
  glBindVertexArray(0);
  glUseProgram(0);
  glActiveTexture(GL_TEXTURE0);
  const vec2 screen = Engine::get().screen;
  glViewport(0, 0, static_cast<int>(screen.x), static_cast<int>(screen.y));
}

static void drawInto(glm::ivec4 part) {
  glViewport(part.x, part.y, part.z, part.w);
  glScissor(part.x, part.y, part.z, part.w);
}

void Renderer::show(const Camera& camera) {
  const glm::ivec4 view(glm::round(camera.viewInPixels()));
  if (view.z <= 0 || view.w <= 0) return;
  const mat4 toCamera = camera.toCamera();
  toClip_ = camera.projection() * toCamera;
  eye_ = -camera.object().forward();

  // Without a background, what other cameras drew shines through, so nothing can be kept.
  const bool keeps = camera.background.has_value();
  struct Seen {
    Drawing drawing;
    bool still;
    float distance;
  };
  std::vector<Seen> all;
  for (const Visible* thing : Visible::list()) {
    if (!camera.sees(*thing)) continue;
    Drawing drawing = thing->drawing(camera);
    drawing.order = thing->order;
    if (!thing->still) drawing.toWorld[3] += vec4(motion_.shift(thing->object()), 0);
    if (drawing.mesh && drawing.material)
      all.push_back({drawing, thing->still && keeps, (toCamera * drawing.toWorld[3]).z});
  }
  std::stable_sort(all.begin(), all.end(), [](const Seen& a, const Seen& b) {
    return std::pair(a.drawing.order, -a.distance) < std::pair(b.drawing.order, -b.distance);
  });

  drawInto(view);
  glDepthMask(GL_TRUE);
  glEnable(GL_DEPTH_TEST);
  glClear(GL_DEPTH_BUFFER_BIT);
  if (keeps) {
    std::vector<Drawing> still;
    for (const Seen& seen : all)
      if (seen.still) still.push_back(seen.drawing);
    showStill(camera, still, view);
  }
  drawShadows(camera);
  for (const Seen& seen : all)
    if (!seen.still) draw(seen.drawing);
}

void Renderer::showStill(const Camera& camera, const std::vector<Drawing>& things, glm::ivec4 view) {
  StillLook look{{view.z, view.w}, toClip_, *camera.background, {}};
  for (const Drawing& drawing : things) {
    const auto& texture = drawing.material->texture;
    look.things.push_back({drawing, *drawing.material, texture ? texture->version() : 0});
  }
  if (!still_.contains(&camera)) still_[&camera] = std::exchange(spare_, {});
  StillPicture& picture = still_[&camera];
  if (picture.look != look) {
    picture.look = std::move(look);
    drawStill(picture);
    drawInto(view);
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.frame);
  glBlitFramebuffer(0, 0, view.z, view.w, view.x, view.y, view.x + view.z, view.y + view.w,
                    GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
  // Still things hide what moves behind them.
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  onlyDepth_.use();
  onlyDepth_.set("toClip", toClip_);
  for (const Drawing& drawing : things) {
    if (drawing.order != 0) continue;
    onlyDepth_.set("toWorld", drawing.toWorld);
    drawing.mesh->draw();
  }
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

namespace {

// A frame buffer with a texture of that size, to be drawn into.
std::pair<unsigned, unsigned> frameWithTexture(glm::ivec2 size) {
  unsigned frame = 0, texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  return {frame, texture};
}

}  // namespace

// Drawn larger and scaled down, so that edges and thin lines come out smooth.
void Renderer::drawStill(StillPicture& picture) {
  const glm::ivec2 size = picture.look.size, fine = size * (size.y <= 1440 ? 2 : 1);
  const auto [frame, texture] = frameWithTexture(fine);
  unsigned depth = 0;
  glGenRenderbuffers(1, &depth);
  glBindRenderbuffer(GL_RENDERBUFFER, depth);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, fine.x, fine.y);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
  drawInto({0, 0, fine});
  const vec4 background = picture.look.background;
  glClearColor(background.r, background.g, background.b, background.a);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  for (const auto& thing : picture.look.things) draw(thing.drawing);

  glDeleteFramebuffers(1, &picture.frame);
  glDeleteTextures(1, &picture.texture);
  std::tie(picture.frame, picture.texture) = frameWithTexture(size);
  glScissor(0, 0, size.x, size.y);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
  glBlitFramebuffer(0, 0, fine.x, fine.y, 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
  glDeleteFramebuffers(1, &frame);
  glDeleteTextures(1, &texture);
  glDeleteRenderbuffers(1, &depth);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

void Renderer::drawShadows(const Camera& camera) {
  glEnable(GL_DEPTH_TEST);
  shadow_.use();
  shadow_.set("toClip", toClip_);
  const Light light(shadow_);
  glDepthMask(GL_FALSE);
  for (const RoundShadow* shadow : RoundShadow::list()) {
    if (!shadow->thing || !camera.sees(*shadow)) continue;
    const vec3 at = shadow->thing->position() + motion_.shift(*shadow->thing);
    if (at.y < 0 || at.y >= light.place.y) continue;
    const vec3 middle = at + (at - light.place) * (at.y / (light.place.y - at.y));
    const float width = 2 * (shadow->radius + light.rim.x + at.y * light.rim.y);
    shadow_.set("toWorld", glm::scale(glm::translate(mat4(1), {middle.x, kGround, middle.z}), vec3(width)));
    shadow_.set("thing", vec4(at, shadow->radius));
    shadow_.set("depth", shadow->depth);
    Mesh::square()->draw();
  }
  glDepthMask(GL_TRUE);
}

void Renderer::draw(const Drawing& drawing) {
  const Material& material = *drawing.material;
  drawing.order == 0 ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
  const Program& program = material.lit ? lit_ : flat_;
  program.use();
  program.set("toClip", toClip_);
  program.set("toWorld", drawing.toWorld);
  program.set("repeat", drawing.repeat * material.repeat);
  program.set("picture", material.texture ? *material.texture : white_, 0);
  program.set("colour", material.colour);
  program.set("isRound", material.round);
  if (material.lit) {
    const Light light(program);
    program.set("relief", material.relief ? *material.relief : level_, 1);
    program.set("gloss", material.gloss);
    program.set("eye", eye_);
    std::vector<vec4> shadows;  // of what hangs above it
    for (const RoundShadow* shadow : RoundShadow::list()) {
      if (!shadow->thing || shadows.size() == kMostShadows) continue;
      const vec3 at = shadow->thing->position();
      if (at.y > drawing.toWorld[3].y + kLeastHeight) shadows.emplace_back(at, shadow->radius);
    }
    program.set("shadows", shadows);
    program.set("shadowCount", static_cast<int>(shadows.size()));
  }
  drawing.mesh->draw();
}

}  // namespace engine
