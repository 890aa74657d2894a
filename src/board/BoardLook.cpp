/*
 * Builds the materials, meshes and flat pictures of the board and hangs them on objects that
 * already exist. dressBoard first fills the shared materials by name, then walks the tree and
 * picks a dressing function for each object: by tag where it has a body, by name elsewhere. These
 * functions share meshes through shape and look materials up through show, so the materials must
 * be there before the first of them runs. An object that already has something visible is passed
 * over, so dressBoard can run again when pieces are added.
 */
#include "board/BoardLook.h"

#include <cmath>
#include <functional>
#include <numbers>
#include <span>

#include "board/BoardSize.h"
#include "board/Pieces.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Lamp.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Resource.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Text.h"

namespace carrom {
namespace {

using namespace engine;

// Half the width of board and frame together, 38.8 + 2.7 = 41.5; partOfBoard spreads its picture
// over this square.
constexpr float kOuter = kBoardHalf + kFrameWidth;
constexpr float kFrameHeight = 1.9f;
constexpr float kPi = std::numbers::pi_v<float>;

// --- Materials

Handle<Material> picture(const std::string& name, vec4 colour = vec4(1)) {
  auto material = make<Material>();
  material->texture = Texture::named(name);
  material->colour = colour;
  return material;
}
Handle<Material> dots(vec4 colour) {
  auto material = picture("aim_dot", colour);
  // Repeating is a setting of the texture, not of the material; it lets the one dot run on along a
  // line.
  material->texture->repeats = true;
  return material;
}
Handle<Material> coin(const std::string& name, const std::string& relief, float gloss) {
  auto material = picture("Coin_" + name);
  material->round = material->lit = true;
  material->relief = Texture::named(relief);
  material->gloss = gloss;
  return material;
}

constexpr vec4 kFoul{0.93f, 0.22f, 0.18f, 1}, kMarked{0.04f, 0.78f, 0.36f, 1};

// Each entry holds a function, so no material or texture is made until dressBoard finds the name
// still empty.
const struct {
  const char* name;
  Handle<Material> (*make)();
} kMaterials[] = {
    {"night", [] { return picture("night"); }},
    {"board shadow", [] { return picture("board_shadow"); }},
    {"board", [] { return picture("board"); }},
    {"light board", [] { return picture("board_light"); }},
    {"white piece", [] { return coin("white_v2 copy", "turned", 0.25f); }},
    {"black piece", [] { return coin("black", "turned", 0.4f); }},
    {"queen", [] { return coin("queen", "turned", 0.4f); }},
    {"striker", [] { return coin("striker", "turned_striker", 0.5f); }},
    {"aim", [] { return dots(vec4(1)); }},
    {"aim foul", [] { return dots(kFoul); }},
    {"aim circle", [] { return picture("aim_ring"); }},
    {"aim circle foul", [] { return picture("aim_ring", kFoul); }},
    {"guide", [] { return picture("aim_guide"); }},
    {"not here", [] { return picture("glow_ring", kFoul); }},
    {"mark", [] { return picture("glow_ring", kMarked); }},
};

// --- Shapes

using Triangles = std::vector<vec3>;

void addQuad(Triangles& to, vec3 a, vec3 b, vec3 c, vec3 d) { to.insert(to.end(), {a, b, c, a, c, d}); }

// Shows the picture of the whole board, seen from above, at its place.
Handle<Mesh> partOfBoard(const Triangles& corners) {
  // The place in the picture follows from x and z alone: x = -41.5 gives 0 and 41.5 gives 1, while
  // z runs the other way. A wall therefore takes the colour of the edge it hangs from.
  std::vector<Mesh::Vertex> vertices;
  for (const vec3& corner : corners)
    vertices.push_back({corner, {0, 1, 0}, {0.5f + corner.x / 2 / kOuter, 0.5f - corner.z / 2 / kOuter}});
  return make<Mesh>(vertices);
}

// Four flat squares as wide as a pocket, 3 units below the surface, so that a look through a hole
// ends on the board's picture.
Triangles nets() {
  constexpr float kDepth = 3;
  Triangles corners;
  for (const float x : {-kPocketAt, kPocketAt})
    for (const float z : {-kPocketAt, kPocketAt}) {
      const vec3 middle(x, -kDepth, z), right(kPocketRadius, 0, 0), up(0, 0, kPocketRadius);
      addQuad(corners, middle - right - up, middle + right - up, middle + right + up, middle - right + up);
    }
  return corners;
}

// Walks once around the board and joins neighbouring points with three quads: the top of the wood,
// the inner wall down to the surface and the outer wall down to one frame height below it.
Triangles frame() {
  constexpr float kRound = 2.2f;
  constexpr int kSteps = 8;  // of a rounded corner
  constexpr vec3 kDown(0, -kFrameHeight, 0);
  Triangles corners;
  vec3 lastIn, lastOut;
  // Nine points for each corner make 36; i = 36 leads back to corner 0, step 0 and closes the
  // ring. The first pass has no predecessor and only sets lastIn and lastOut.
  for (int i = 0; i <= 4 * (kSteps + 1); ++i) {
    const int corner = i / (kSteps + 1) % 4, step = i % (kSteps + 1);
    const vec3 sign(corner == 0 || corner == 3 ? 1 : -1, 0, corner < 2 ? 1 : -1);
    const float angle = kPi / 2 * (static_cast<float>(corner) + static_cast<float>(step) / kSteps);
    // The inner point is the same for all nine steps of a corner, so the inner edge stays sharp
    // and the top's quads shrink to triangles there. The outer point follows an arc: at corner 0,
    // step 0 it has x = 39.3 + 2.2 = 41.5 and z = 39.3.
    const vec3 in = kBoardHalf * sign - kDown;
    const vec3 out = (kOuter - kRound) * sign + kRound * vec3(std::cos(angle), 0, std::sin(angle)) - kDown;
    if (i > 0) {
      addQuad(corners, lastIn, lastOut, out, in);
      addQuad(corners, lastIn, in, in + kDown, lastIn + kDown);
      addQuad(corners, lastOut, out, out + 2.f * kDown, lastOut + 2.f * kDown);
    }
    lastIn = in;
    lastOut = out;
  }
  return corners;
}

// A disc that lies on the board while its object is at rest height. Its upper side is a square, cut round by
// the material.
Handle<Mesh> disc(float radius) {
  constexpr int kSides = 24;
  // 0.9 - 0.45 = 0.45. Heights count from the object, which rests half a piece above the surface,
  // so the disc reaches from -0.45 to 0.45.
  constexpr float kTop = kPieceHeight - kRestHeight;
  std::vector<Mesh::Vertex> vertices;
  const auto add = [&](vec2 at, float y, vec3 normal, float out) {
    vertices.push_back(
        {{at.x * radius * out, y, at.y * radius * out}, normal, {0.5f + at.x / 2, 0.5f - at.y / 2}});
  };
  for (const vec2& at : {vec2(-1, -1), vec2(1, -1), vec2(-1, 1), vec2(-1, 1), vec2(1, -1), vec2(1, 1)})
    add(at, kTop, {0, 1, 0}, 1);
  for (int side = 0; side < kSides; ++side) {
    const auto at = [&](int number) {
      const float angle = 2 * kPi * static_cast<float>(number) / kSides;
      // The wall takes its colour from 0.95 of the way to the picture's edge, still inside the
      // round piece. The factor 1.03 below then moves the wall itself out to 0.98 of the radius,
      // just under the rim.
      return vec2(std::cos(angle), std::sin(angle)) * 0.95f;
    };
    for (const auto& [number, y] : {std::pair(side, kTop),
                                    {side + 1, kTop},
                                    {side, -kRestHeight},
                                    {side, -kRestHeight},
                                    {side + 1, kTop},
                                    {side + 1, -kRestHeight}})
      add(at(number), y, {at(number).x, 0, at(number).y}, 1.03f);
  }
  return make<Mesh>(vertices);
}

// Builds a mesh on the first request and hands out the same one afterwards. The name is the whole
// key, so whatever changes the shape must be part of it.
const Handle<Mesh>& shape(const std::string& name, const std::function<Handle<Mesh>()>& build) {
  auto& mesh = resource<Mesh>(name);
  if (!mesh) mesh = build();
  return mesh;
}

// --- Dressing

Model& show(Object& object, const Handle<Mesh>& mesh, const char* material, int order = 0) {
  Model& model = object.add<Model>(mesh, resource<Material>(material));
  model.order = order;
  return model;
}
// A flat picture that lies at this height.
Model& lay(Object& object, const char* material, vec2 size, vec3 at, int order = 0) {
  // The new child bears the material's name.
  Object& picture = Object::create(material, object);
  picture.setLocalPosition(at);
  picture.setLocalScale({size.x, 1, size.y});
  return show(picture, Mesh::square(), material, order);
}

// The light that is painted on the board comes from the upper left for all who sit around it: what carries
// this turns with the viewer, by quarters, in which the board looks the same.
class TurnsWithViewer : public Component {
 protected:
  void onLateFrame() override {
    for (const Camera* camera : Camera::list()) {
      // -0.3 is a view about 17 degrees below the horizontal; flatter ones are skipped. The first
      // camera that looks down further decides, and without one the last angle stays.
      if (camera->object().forward().y > -0.3f) continue;  // it doesn't look at the board
      const vec3 up = camera->object().up();
      // An up of x = 0.6, z = 0.8 gives 36.9 degrees, or 0.41 quarters, and so no turn; an up
      // along negative z gives 180 degrees and two quarters.
      const float side = std::round(glm::degrees(std::atan2(up.x, up.z)) / 90);
      return object().setLocalAngles({0, 90 * side, 0});
    }
  }
};

// The whole board; one of two lies on the table.
void dressTop(Object& top, const char* material) {
  // The surface comes from the floor's own collider, so the holes are seen exactly where the
  // physics has them. Both tops use the same name: the first one dressed builds the mesh, the
  // other differs only in its material.
  const auto mesh = shape("board", [&] {
    Triangles corners = top.parent()->child("floor")->get<MeshCollider>()->corners();
    for (const Triangles& part : {nets(), frame()}) corners.insert(corners.end(), part.begin(), part.end());
    return partOfBoard(corners);
  });
  show(top, mesh, material).still = true;
  top.add<TurnsWithViewer>();
}

void dressTable(Object& model) {
  // The surroundings go beside the floor, not below it, so dressBoard still finds the floor bare
  // on its next run. This check keeps them from being added twice.
  if (model.child("surroundings")) return;
  Object& around = Object::create("surroundings", model);
  around.add<TurnsWithViewer>();
  lay(around, "night", {212, 95.4f}, {0, -8, 0}, -2).still = true;
  lay(around, "board shadow", {128, 128}, {0, -7, 0}, -1).still = true;
  Object& lamp = Object::create("lamp", around);
  lamp.setLocalPosition({-132, 270, 144});
  Lamp& light = lamp.add<Lamp>();
  light.colour = {0.76f, 0.73f, 0.68f};
  light.around = {0.26f, 0.26f, 0.28f};
}

void dressDisc(Object& piece, const char* material, float radius) {
  // The radius in the name gives pieces and striker separate meshes, "disc 1.650000" and "disc
  // 2.178000".
  show(piece, shape("disc " + std::to_string(radius), [&] { return disc(radius); }), material);
  // What is added here goes onto or below the children, so the list being walked doesn't change.
  for (Object* child : piece.children()) {
    if (child->name == "shadow") child->add<RoundShadow>(piece, radius, 0.8f);
    if (child->name == "Highlight")
      lay(*child, radius == kStrikerRadius ? "not here" : "mark", vec2(radius * 3.2f), {0, 1, 0}, 1);
  }
}

// A pocket can be marked, and two signs count what fell into it: white pieces, then black ones. They lie on
// the frame, where they hide no piece.
void dressPot(Object& pot) {
  lay(*pot.child("Highlight"), "mark", vec2(3.6f * kPocketRadius), {0, 0.1f, 0}, 1);
  // Points from the corner to the middle of the board: a pot at negative x and positive z gives 1
  // for x and -1 for z.
  const vec3 inwards = -glm::sign(pot.localPosition());
  const struct {
    const char* name;
    float right;
    Colour plate, ink;
  } signs[] = {{"PotLabel1", -5.1f, rgb(0xfff7e4), rgb(0x2b1a12)},
               {"PotLabel2", 5.1f, rgb(0x3a322e), rgb(0xf6ead2)}};
  for (const auto& sign : signs) {
    Object& text = Object::createWidget("text", pot.child(sign.name));
    text.rect()->setSize({9.6f, 2.4f});
    text.setLocalAngles({90, 0, 0});
    // In x the signs stand at 2.5 and 12.7 for a pot at negative x and at -12.7 and -2.5 for one
    // at positive x, so white comes first in both cases. In z they lie 2.35 + 1.35 = 3.7 outwards;
    // counted from a pocket's middle at 36.45 that is 40.15, the centre line of the wood.
    text.setLocalPosition(
        {7.6f * inwards.x + sign.right, kFrameHeight + 0.1f, -(kPocketRadius + kFrameWidth / 2) * inwards.z});
    text.add<Picture>(sign.plate, Picture::kRoundEnds).shadow = 0.4f;
    text.add<Text>("", 2.f, Weight::kStrong).colour = sign.ink;
  }
}

struct Look {
  std::string_view key;
  void (*dress)(Object&);
};
constexpr Look kLooksByName[] = {
    {"Pot1", dressPot},
    {"Pot2", dressPot},
    {"Pot3", dressPot},
    {"Pot4", dressPot},
    {"floor", [](Object& floor) { dressTable(*floor.parent()); }},
    {"carromBoardTop1", [](Object& top) { dressTop(top, "light board"); }},
    {"carromBoardTop2", [](Object& top) { dressTop(top, "board"); }},
    {"hand", [](Object& hand) { hand.add<Line>(resource<Material>("guide"), 0.8f); }},
    {"strikerCloneToCastRay",
     [](Object& circle) { lay(circle, "aim circle", vec2(2.28f * kStrikerRadius), vec3(0), 1); }},
};
constexpr Look kLooksOfBodies[] = {
    // by tag
    {tags::kWhite, [](Object& piece) { dressDisc(piece, "white piece", kPieceRadius); }},
    {tags::kBlack, [](Object& piece) { dressDisc(piece, "black piece", kPieceRadius); }},
    {tags::kQueen, [](Object& piece) { dressDisc(piece, "queen", kPieceRadius); }},
    {tags::kStriker,
     [](Object& striker) {
       dressDisc(striker, "striker", kStrikerRadius);
       striker.add<Line>(resource<Material>("aim"), 1.25f);
     }},
};

}  // namespace

Object& addPicture(Object& parent, const char* name, const char* texture, float width) {
  auto material = make<Material>();
  material->texture = Texture::named(texture);
  // The width sets x, and the picture's own proportions set z: 200 by 100 pixels at width 8 become
  // 8 by 4.
  const float height =
      static_cast<float>(material->texture->height()) / static_cast<float>(material->texture->width());
  Object& object = Object::create(name, parent);
  object.setLocalScale(width * vec3(1, 1, height));
  object.add<Model>(Mesh::square(), material).order = 2;
  return object;
}

void dressBoard(Object& board) {
  // The reference leads into the store of resources, so the assignment fills the entry for whoever
  // asks by this name later.
  for (const auto& [name, make] : kMaterials)
    if (auto& material = resource<Material>(name); !material) material = make();
  // Dressing adds objects to the tree, so the walk is finished and its result kept before the
  // first object is dressed.
  std::vector<Object*> all;
  board.visit([&](const Object& object) { all.push_back(const_cast<Object*>(&object)); });
  for (Object* object : all) {
    // Objects with a body are matched by tag alone, since the pieces on the table have numbers for
    // names.
    const bool moves = static_cast<bool>(object->get<Body>());
    for (const Look& look :
         moves ? std::span<const Look>(kLooksOfBodies) : std::span<const Look>(kLooksByName))
      if (look.key == (moves ? object->tag : object->name) && !object->getBelow<Visible>())
        look.dress(*object);
  }
}

}  // namespace carrom
