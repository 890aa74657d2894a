/*
 * Turns what each camera sees into a `Sight`, sorted and split into still and moving things, and
 * hands the window a layer with marks and a function that draws given areas. When that is called,
 * `show` sets up OpenGL, brings the camera's still picture up to date, copies it in with the
 * depths of its things, and adds shadows and moving things. `toClip_` and `eye_` carry the camera
 * at work to the functions that draw, so `show` sets them first. For a camera without a background
 * no picture is kept, and all that it sees goes with the moving things.
 */
#include "engine/drawing/Renderer.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/Gl.h"
#include "engine/drawing/Lamp.h"
#include "engine/system/Window.h"

namespace engine {
namespace {

// The 24 in the `shadows` array of kLit has to change with it.
constexpr std::size_t kMostShadows = 24;  // that lit things show; the shader has room for no more
constexpr float kLeastRim = 0.4f;         // of a shadow
constexpr float kLeastHeight = 0.5f;      // from which lit things show them
constexpr float kGround = 0.01f;          // shadows lie a little above it
constexpr int kRehearsalFrame = 3;        // the window shows something by then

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

// On the edge of the circle `away` is 1, and fwidth tells how much it changes from pixel to pixel,
// so alpha fades out over the last pixel: at 0.99 with a change of 0.02 it is halved. The circle
// fits uv from 0 to 1, which takes a repeat of 1.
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

// Dividing by toLamp.y gives level ground a light of 1 however slanting the lamp's rays are. Where
// shadows overlap the darkest counts, not their sum. The loop stops at `shadowCount`, as later
// elements may be left from an earlier drawing.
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

// Drawn as a dark colour whose alpha is the shade, so the square that carries it doesn't show
// outside the shadow.
const std::string kShadow = kShade + R"(
uniform vec4 thing;
uniform float depth;
void main() { result = vec4(0.07, 0.03, 0.02, depth * shade(thing, world)); }
)";

// Lights what the program draws, and gives the lamp's place and the width of its shadows' rims.
struct Light {
  vec3 place{-30, 90, 30}, colour{0.7f}, around{0.3f};
  vec2 rim{kLeastRim, 0.2f};

  // Sets uniforms, so the program must be in use already. Only the first lamp of the list counts;
  // without one the values above stand. The least rim is the same either way.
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

// Without the last digits, in which a piece at rest may tremble for ever. Adding 0 makes one of 0 and -0.
template <class Vector>
Vector roughly(const Vector& value) {
  // The result stays in steps and serves for comparing, not for drawing: 1 and 1.00001 both give
  // 4096, while 1.0002 gives 4097.
  constexpr float kSteps = 4096;  // to a unit
  return glm::round(value * kSteps) + 0.f;
}
mat4 roughly(const mat4& value) {
  return {roughly(value[0]), roughly(value[1]), roughly(value[2]), roughly(value[3])};
}

Digest lookOf(const Drawing& drawing) {
  const auto versionOf = [](const auto& texture) { return texture ? texture->version() : 0; };
  const Material& material = *drawing.material;
  return Digest().add(drawing.mesh, roughly(drawing.toWorld), roughly(drawing.repeat), drawing.order,
                      versionOf(material.texture), material.colour, material.round, material.repeat,
                      material.lit, versionOf(material.relief), material.gloss);
}

// The part of a view that a thing can touch. Only of squares, which signs and lines are made of, is the
// outline known.
Area reachOf(const Drawing& drawing, const mat4& toClip, const Area& view) {
  if (drawing.mesh != Mesh::square().get()) return view;
  const mat4 whole = toClip * drawing.toWorld;
  vec2 low(1), high(-1);
  for (const float x : {-0.5f, 0.5f})
    for (const float z : {-0.5f, 0.5f}) {
      const vec4 corner = whole * vec4(x, 0, z, 1);
      // A corner with a w of 0 or less has no place on the screen, so the whole view is taken. The
      // negation also catches a w that isn't a number.
      if (!(corner.w > 0) || !std::isfinite(corner.x + corner.y)) return view;  // as behind the camera
      const vec2 seen = glm::clamp(vec2(corner) / corner.w, -1.f, 1.f);
      low = glm::min(low, seen);
      high = glm::max(high, seen);
    }
  const auto pixel = [&](vec2 seen) {
    return view.from + glm::ivec2((seen + 1.f) / 2.f * vec2(view.size()));
  };
  // Turning into integers cuts fractions off, and an area ends at the first pixel outside it,
  // hence the margins. In a view 200 wide that begins at 0, -0.5 to 0.5 gives 50 and 150, widened
  // to 49 and 152.
  return Area{pixel(low) - 1, pixel(high) + 2}.within(view);
}

// A frame buffer with a texture of that size, to be drawn into.
std::pair<unsigned, unsigned> frameWithTexture(glm::ivec2 size) {
  // The new frame buffer stays bound, which `Sheet` relies on to attach its depths. Whoever wants
  // to draw elsewhere has to bind that again.
  unsigned frame = 0, texture = 0;
  glGenTextures(1, &texture);
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  attachColours(texture, size.x, size.y);
  return {frame, texture};
}

// Such a frame buffer with depths too, for a short while.
struct Sheet {
  unsigned frame = 0, texture = 0, depth = 0;

  explicit Sheet(glm::ivec2 size) {
    std::tie(frame, texture) = frameWithTexture(size);
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
  }
  // It owns its OpenGL names, which a copy would delete a second time.
  Sheet(const Sheet&) = delete;
  ~Sheet() {
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &texture);
    glDeleteRenderbuffers(1, &depth);
  }
};

// A driver translates a shader anew for each way in which it is used, which takes up to a third of a second
// in all. This small scene, on the object of its camera, has one thing for each of the usual ways.
Camera& buildRehearsal() {
  constexpr struct {
    int side;  // of its texture; whether that is a power of two counts
    bool repeats, lit, still;
    int order;
  } kThings[] = {{6, false, false, true, -1}, {4, false, false, true, -1}, {6, false, false, true, 0},
                 {4, false, true, false, 0},  {4, true, false, false, 0},  {4, false, false, false, 0},
                 {4, false, false, false, 1}, {6, false, false, false, 1}};
  Object& stage = Object::create("Rehearsal");
  for (const auto& thing : kThings) {
    const auto material = carrom::make<Material>();
    material->texture = material->relief = carrom::make<Texture>(thing.side, thing.side);
    material->texture->repeats = thing.repeats;
    material->lit = thing.lit;
    Model& model = stage.add<Model>(Mesh::square(), material);
    model.still = thing.still;
    model.order = thing.order;
  }
  // The stage casts a shadow itself, so that the shadow program gets its turn too.
  stage.add<RoundShadow>(stage, 1.f, 1.f);
  Camera& camera = stage.add<Camera>();
  camera.view = {0, 0, 0.05f, 0.05f};
  camera.setProjection(glm::rotate(mat4(1), glm::radians(90.f), vec3(1, 0, 0)));  // from above
  return camera;
}

}  // namespace

// Compiles four programs, so an OpenGL context has to be current by then.
Renderer::Renderer() : flat_(kFlat), lit_(kLit), shadow_(kShadow), onlyDepth_(kOnlyDepth) {}
Renderer::~Renderer() = default;

void Renderer::draw() {
  Window* window = Engine::get().find<Window>();
  if (!window || !window->drawsFrame()) return;
  std::vector<Camera*> cameras = Camera::list();
  std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
  // The cameras of these pictures may be gone, so their pointers are compared but not followed.
  // The picture moves to `spare_`, whose former OpenGL objects have to be deleted first; if
  // several cameras go at once, the last picture stays.
  std::erase_if(still_, [&](const auto& kept) {
    if (std::find(cameras.begin(), cameras.end(), kept.first) != cameras.end()) return false;
    glDeleteFramebuffers(1, &spare_.frame);
    glDeleteTextures(1, &spare_.texture);
    spare_ = kept.second;
    return true;
  });

  if (cameras.empty() && frameCount() == kRehearsalFrame) {
    const Camera& camera = buildRehearsal();
    if (const Sight sight = sightOf(camera); !sight.view.empty()) {
      // Making it also binds it, so `show` draws there and not into the window. When it is deleted
      // at the end of the block, OpenGL goes back to frame buffer 0.
      const Sheet unseen(sight.view.size());
      show(std::vector{sight}, std::vector{sight.view});
    }
    camera.object().destroy();
  }

  std::vector<Sight> sights;
  for (const Camera* camera : cameras)
    if (Sight sight = sightOf(*camera); !sight.view.empty()) sights.push_back(std::move(sight));
  // Given no areas, `show` gets only as far as `stillPictureOf`.
  if (window->covered()) {
    // What stands still is made ready all the same, so that a board is there at once.
    if (!sights.empty()) show(sights, {});
    return;
  }
  Window::Layer layer;
  // Has to come before `sights` is moved into the function below. That function holds plain
  // pointers to the cameras, so they must live until the window has called it.
  for (const Sight& sight : sights) addMarks(sight, layer.marks);
  layer.draw = [this, sights = std::move(sights)](const std::vector<Area>& areas) { show(sights, areas); };
  window->addBelow(std::move(layer));
}

void Renderer::show(const std::vector<Sight>& sights, const std::vector<Area>& areas) {
  glEnable(GL_SCISSOR_TEST);
  glEnable(GL_BLEND);
  glBlendEquation(GL_FUNC_ADD);
  // Alpha has factors of its own so that an opaque target stays opaque: 0.5 drawn over 1 gives 0.5
  // + 1 * 0.5 = 1, where the factors for colours would give 0.75.
  glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDisable(GL_CULL_FACE);
  // Equal depths pass, so among things in one plane the one drawn later shows.
  glDepthFunc(GL_LEQUAL);
  // With the mask off, glClear would leave the depths as they were.
  glDepthMask(GL_TRUE);
  for (const Sight& sight : sights) {
    toClip_ = sight.toClip;
    // Points towards the camera: one direction for the whole view, not one for each point.
    eye_ = -sight.camera->object().forward();
    const StillPicture* still = sight.camera->background ? &stillPictureOf(sight) : nullptr;
    for (const Area& area : areas)
      if (area.meets(sight.view)) show(sight, still, area.within(sight.view));
  }
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_DEPTH_TEST);
  glBindVertexArray(0);
  glUseProgram(0);
  glActiveTexture(GL_TEXTURE0);
}

// The viewport stays that of the whole view, so things keep their place and size however small the
// part is. The scissor protects the pixels outside it.
static void drawInto(const Area& view, const Area& part) {
  glViewport(view.from.x, view.from.y, view.size().x, view.size().y);
  glScissor(part.from.x, part.from.y, part.size().x, part.size().y);
}

Renderer::Sight Renderer::sightOf(const Camera& camera) const {
  // Place and size become two corners: {10, 20, 300, 200} runs from (10, 20) to (310, 220).
  const glm::ivec4 view(glm::round(camera.viewInPixels()));
  Sight sight{&camera, {{view.x, view.y}, {view.x + view.z, view.y + view.w}}, mat4(1), {}, {}};
  if (sight.view.empty()) return sight;
  const mat4 toCamera = camera.toCamera();
  sight.toClip = camera.projection() * toCamera;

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
    // Column 3 holds the translation, so the shift moves the thing without turning it, and the
    // sorting below goes by the shifted place.
    if (!thing->still) drawing.toWorld[3] += vec4(motion_.shift(thing->object()), 0);
    if (drawing.mesh && drawing.material)
      all.push_back({drawing, thing->still && keeps, (toCamera * drawing.toWorld[3]).z});
  }
  // Lower orders come first, and within one order the greater z as the camera has it: order 0 at
  // 8, order 0 at 5, then order 1 at 9. Ties keep the order of the list.
  std::stable_sort(all.begin(), all.end(), [](const Seen& a, const Seen& b) {
    return std::pair(a.drawing.order, -a.distance) < std::pair(b.drawing.order, -b.distance);
  });
  // The sorting holds within each list, but the still things are drawn first as a whole: one of
  // order 1 comes before a moving one of order 0.
  for (const Seen& seen : all) (seen.still ? sight.still : sight.moving).push_back(seen.drawing);
  return sight;
}

// All that the functions below read belongs in here.
void Renderer::addMarks(const Sight& sight, std::vector<Mark>& marks) const {
  const Camera& camera = *sight.camera;
  // This digest goes with the whole view, so a change to a lamp, a shadow or a still thing
  // concerns all of it. Moving things get marks of their own, which keep a change to the part they
  // can touch.
  Digest look;
  // A background of -1 tells a camera without one from a camera with a real colour. The forward
  // direction belongs here because `eye_` comes from it.
  look.add(sight.view, sight.toClip, camera.object().forward(), camera.background.value_or(vec4(-1)));
  // Meshes go into the digests as pointers, and a new one may get the address of one that was
  // freed.
  look.add(meshesFreed);
  for (const Drawing& drawing : sight.still) look.add(lookOf(drawing));
  for (const Lamp* lamp : Lamp::list())
    look.add(lamp->object().position(), lamp->colour, lamp->around, lamp->size);
  for (const RoundShadow* shadow : RoundShadow::list())
    if (shadow->thing)
      look.add(roughly(shadow->thing->position()), roughly(motion_.shift(*shadow->thing)), shadow->radius,
               shadow->depth, camera.sees(*shadow));
  marks.push_back({sight.view, look});
  for (const Drawing& drawing : sight.moving)
    marks.push_back({reachOf(drawing, sight.toClip, sight.view), lookOf(drawing)});
}

void Renderer::show(const Sight& sight, const StillPicture* still, const Area& area) {
  drawInto(sight.view, area);
  glEnable(GL_DEPTH_TEST);
  // What an earlier camera drew in the same place must not hide what this one sees. The scissor
  // limits the clearing to the area.
  glClear(GL_DEPTH_BUFFER_BIT);
  if (still) showStill(sight, *still, area);
  drawShadows(*sight.camera);
  for (const Drawing& drawing : sight.moving) draw(drawing);
}

const Renderer::StillPicture& Renderer::stillPictureOf(const Sight& sight) {
  // The material is copied by value, as a change to it leaves the pointer in the drawing the same.
  // The background has to exist, which `show` checks before it calls this.
  StillLook look{sight.view.size(), toClip_, *sight.camera->background, {}};
  for (const Drawing& drawing : sight.still) {
    const auto& texture = drawing.material->texture;
    look.things.push_back({drawing, *drawing.material, texture ? texture->version() : 0});
  }
  // A new camera starts with the spare picture and its look, and if that look fits, nothing is
  // drawn. The exchange empties `spare_`, so that the OpenGL names have one owner.
  if (!still_.contains(sight.camera)) still_[sight.camera] = std::exchange(spare_, {});
  StillPicture& picture = still_[sight.camera];
  if (picture.look != look) {
    // Comes first, since `drawStill` takes the size, the background and the things from there.
    picture.look = std::move(look);
    drawStill(picture);
  }
  return picture;
}

void Renderer::showStill(const Sight& sight, const StillPicture& picture, const Area& area) {
  // The picture begins at 0 where the view begins at its own corner: in a view from (100, 50), an
  // area from (130, 70) is copied from (30, 20).
  const glm::ivec2 from = area.from - sight.view.from, to = from + area.size();
  glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.frame);
  glDisable(GL_SCISSOR_TEST);  // with it, it is no plain copy
  glBlitFramebuffer(from.x, from.y, to.x, to.y, area.from.x, area.from.y, area.to.x, area.to.y,
                    GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glEnable(GL_SCISSOR_TEST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
  // Still things hide what moves behind them.
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  onlyDepth_.use();
  onlyDepth_.set("toClip", toClip_);
  for (const Drawing& drawing : sight.still) {
    // Things of other orders are drawn without a depth test, so they leave no depths here either.
    if (drawing.order != 0) continue;
    onlyDepth_.set("toWorld", drawing.toWorld);
    drawing.mesh->draw();
  }
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

// Drawn larger and scaled down, so that edges and thin lines come out smooth. It goes band by band, since
// getting the memory for all of it at once takes longer than the drawing.
void Renderer::drawStill(StillPicture& picture) {
  constexpr int kBand = 96;  // rows of the picture
  const glm::ivec2 size = picture.look.size;
  // With 2, four samples go into each pixel, which the linear copy below averages. Pictures of
  // more than 1440 rows are drawn at their own size.
  const int fine = size.y <= 1440 ? 2 : 1;
  const glm::ivec2 band = fine * glm::ivec2(size.x, kBand);
  // Both the sheet and the picture get bound below. Without going back to this target, all that
  // follows would land in one of them.
  GLint target = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
  glDeleteFramebuffers(1, &picture.frame);
  glDeleteTextures(1, &picture.texture);
  std::tie(picture.frame, picture.texture) = frameWithTexture(size);
  const Sheet sheet(band);
  const vec4 background = picture.look.background;
  glClearColor(background.r, background.g, background.b, background.a);

  // The scissor still set from elsewhere would cut off both the clearing and the copying.
  glDisable(GL_SCISSOR_TEST);
  for (int low = 0; low < size.y; low += kBand) {
    const int rows = std::min(kBand, size.y - low);
    glBindFramebuffer(GL_FRAMEBUFFER, sheet.frame);
    // Moves the view down so that the band's first row falls on row 0 of the sheet. A picture of
    // 200 rows takes bands from 0, 96 and 192, the last with 8 rows; for the second, at twice the
    // size, the viewport begins at -192.
    glViewport(0, -fine * low, fine * size.x, fine * size.y);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    for (const auto& thing : picture.look.things) draw(thing.drawing);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, picture.frame);
    glBlitFramebuffer(0, 0, band.x, fine * rows, 0, low, size.x, low + rows, GL_COLOR_BUFFER_BIT, GL_LINEAR);
  }
  glEnable(GL_SCISSOR_TEST);
  // The viewport isn't put back, as `drawInto` sets it before anything else is drawn.
  glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(target));
}

void Renderer::drawShadows(const Camera& camera) {
  glEnable(GL_DEPTH_TEST);
  shadow_.use();
  shadow_.set("toClip", toClip_);
  const Light light(shadow_);
  // Shadows are tested against depths but leave none, or they would hide what is drawn later just
  // below them.
  glDepthMask(GL_FALSE);
  for (const RoundShadow* shadow : RoundShadow::list()) {
    if (!shadow->thing || !camera.sees(*shadow)) continue;
    const vec3 at = shadow->thing->position() + motion_.shift(*shadow->thing);
    // A thing below the ground casts nothing on it. From the lamp's height upwards the ray never
    // comes down to the ground, and the division below would be by 0 or less.
    if (at.y < 0 || at.y >= light.place.y) continue;
    // Follows the ray from the lamp through the thing down to height 0. With the lamp at x -30 and
    // y 90, a thing at x 10 and y 10 gives 10 + 40 * 10 / 80 = 15.
    const vec3 middle = at + (at - light.place) * (at.y / (light.place.y - at.y));
    // `shade` fades to 0 at the radius plus the soft rim, so the square has to reach that far:
    // radius 1.2 at height 10, with a rim of 0.4 and 0.2, gives 2 * (1.2 + 0.4 + 2) = 7.2.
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
  // Other orders go over whatever is there already, so for them the sorting in `sightOf` alone
  // decides.
  drawing.order == 0 ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
  const Program& program = material.lit ? lit_ : flat_;
  program.use();
  program.set("toClip", toClip_);
  program.set("toWorld", drawing.toWorld);
  program.set("repeat", drawing.repeat * material.repeat);
  // A program keeps its uniforms from one drawing to the next, so a missing picture has to be
  // replaced, not left out. White leaves the colour as it is, and `level_` below gives a lean of
  // 128 / 255 * 2 - 1, nearly 0.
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
      // Judged once for the whole thing by its own place: for one at height 0, what hangs at 0.4
      // is left out and what hangs at 0.6 counts.
      if (at.y > drawing.toWorld[3].y + kLeastHeight) shadows.emplace_back(at, shadow->radius);
    }
    program.set("shadows", shadows);
    program.set("shadowCount", static_cast<int>(shadows.size()));
  }
  drawing.mesh->draw();
}

}  // namespace engine
