/*
 * Builds the physical table: board, frame, pockets, pieces and striker, with their shapes,
 * materials and starting places. `buildTable` sets up the physics and creates the pieces, the
 * marked places and the striker, but not the board. That is made by `buildBoard`, which
 * `addBoardTemplates` registers by name along with the single pieces. `ring` gives the formation
 * to both the pieces and the places, so the two agree. Lengths are in board units with the floor
 * at height 0, and the near side is at negative z.
 */
#include "board/BoardLayout.h"

#include <cmath>
#include <numbers>

#include "board/BoardSize.h"
#include "board/Pieces.h"

namespace carrom {
namespace {

using namespace engine;

constexpr float kPi = std::numbers::pi_v<float>;

// --- How it feels. Tried with strokes of all strengths.
constexpr float kGravity = 600;
constexpr float kDrag = 0.7f, kSpinDrag = 2;
// The striker weighs three times as much as a piece, so it keeps much of its speed when it hits
// one.
constexpr float kStrikerMass = 15, kPieceMass = 5;
struct Material {
  float friction, bounce;
};
constexpr Material kPlastic{0.1f, 0.95f}, kWood{0.1f, 0}, kFrame{0.5f, 0.8f};
constexpr float kNetBounce = 0.1f;

// --- The board

void setMaterial(Collider& collider, Material material) {
  collider.friction = material.friction;
  collider.bounce = material.bounce;
}

// A square with a hole at each pocket, and the walls of the holes. These begin a little below the rim, where
// nothing that lies on the board can stumble over them.
std::vector<vec3> floorTriangles() {
  constexpr float kPatch = 5, kInner = kPocketAt - kPatch, kOuter = kPocketAt + kPatch;
  constexpr float kWallTop = -0.1f, kWallEnd = -5;
  constexpr int kSides = 32;  // of a hole
  std::vector<vec3> corners;
  const auto quad = [&](vec3 a, vec3 b, vec3 c, vec3 d) {
    // Two triangles, with the corners in order around the quad. By that order the normals of the
    // floor point up and those of the pocket walls towards the middle of the hole; the other
    // triangles here keep to it.
    corners.insert(corners.end(), {a, b, c, a, c, d});
  };
  // Four lines each way cut the floor into nine fields. Those in the corners are squares of side
  // 10 around a pocket, so the pocket's radius must stay below 5.
  constexpr float kLines[] = {-kOuter, -kInner, kInner, kOuter};
  for (int i = 0; i < 3; ++i)
    for (int k = 0; k < 3; ++k) {
      const float x0 = kLines[i], x1 = kLines[i + 1], z0 = kLines[k], z1 = kLines[k + 1];
      // A field in the middle of either direction has no pocket: five of nine are plain.
      if (i == 1 || k == 1) {
        quad({x0, 0, z0}, {x0, 0, z1}, {x1, 0, z1}, {x1, 0, z0});
        continue;
      }
      const vec3 middle((x0 + x1) / 2, 0, (z0 + z1) / 2);
      const vec3 square[] = {{x1, 0, z1}, {x0, 0, z1}, {x0, 0, z0}, {x1, 0, z0}};  // by quarter
      const auto rim = [&](int side) {
        // The remainder makes the last point the very same as the first, so that rounding leaves
        // no crack in the rim.
        const float angle = 2 * kPi * static_cast<float>(side % kSides) / kSides;
        return middle + kPocketRadius * vec3(std::cos(angle), 0, std::sin(angle));
      };
      for (int side = 0; side < kSides; ++side) {
        const vec3 a = rim(side), b = rim(side + 1);
        const int quarter = side / (kSides / 4);
        const vec3 top(0, kWallTop, 0), end(0, kWallEnd, 0);
        quad(a + top, a + end, b + end, b + top);
        // The eight rim pieces of a quarter share one corner of the square. After the last of
        // them, at sides 7, 15, 23 and 31, a larger triangle fills what remains between this
        // corner and the next.
        corners.insert(corners.end(), {a, b, square[quarter]});
        if ((side + 1) % (kSides / 4) == 0)
          corners.insert(corners.end(), {b, square[(quarter + 1) % 4], square[quarter]});
      }
    }
  return corners;
}

void buildFrame(Object& frame) {
  constexpr float kThick = 8, kLow = -4, kHigh = 8;
  for (int side = 0; side < 4; ++side) {
    Object& object = Object::create("side", frame);
    object.tag = tags::kBoundary;
    // One wall is described, at positive z, and turned by a quarter for each side.
    object.setLocalAngles({0, 90.f * static_cast<float>(side), 0});
    // The walls are longer than the board by their thickness at both ends, so they overlap at the
    // corners and leave no gap.
    auto& box = object.add<BoxCollider>(vec3(2 * (kBoardHalf + kThick), kHigh - kLow, kThick));
    box.center = {0, (kLow + kHigh) / 2, kBoardHalf + kThick / 2};
    setMaterial(box, kFrame);
    // Behind the pockets hangs the net, which catches what is driven in.
    box.bounceAt = [](vec3 point) {
      // At a wall one coordinate is about `kBoardHalf`, so the smaller one tells how far along the
      // wall the point lies. Near a corner it is large too, and there the bounce drops from 0.8 to
      // 0.1.
      const bool pocket = std::min(std::abs(point.x), std::abs(point.z)) > kPocketAt - kPocketRadius;
      return pocket ? kNetBounce : kFrame.bounce;
    };
  }
}

void buildPots(Object& pots) {
  constexpr float kSigns[4][2] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
  for (int i = 0; i < 4; ++i) {
    Object& pot = Object::create("Pot" + std::to_string(i + 1), pots);
    pot.setLocalPosition({kSigns[i][0] * kPocketAt, 0, kSigns[i][1] * kPocketAt});
    // Its round top reaches what is on its way down, and nothing that still lies on the rim.
    constexpr float kTop = 0.35f, kRadius = 1.7f, kHeight = 24;
    auto& hole = pot.add<CapsuleCollider>(kRadius, kHeight);
    // The centre lies half the height below the top, so the trigger reaches from 0.35 down to
    // -23.65.
    hole.center = {0, kTop - kHeight / 2, 0};
    hole.trigger = true;
    for (const char* name : {"Highlight", "PotLabel1", "PotLabel2"})
      Object::create(name, pot).setActive(false);
  }
}

void buildBoard(Object& root) {
  constexpr float kScale = 200;
  root.setLocalScale(kScale);
  root.tag = tags::kBoard;
  root.layer = kGhostLayer;
  // The root is scaled by 200, so sizes on it are divided by that. This thin trigger covers the
  // board from 0.05 to 0.15 above the floor.
  auto& touched = root.add<BoxCollider>(vec3(2 * kBoardHalf, 0.1f, 2 * kBoardHalf) / kScale);
  touched.center = {0, 0.1f / kScale, 0};
  touched.trigger = true;

  Object& model = Object::create("model", root);
  // Undoes the scale of the root, so that everything below `model` is built in plain board units.
  model.setLocalScale(1 / kScale);
  Object& floor = Object::create("floor", model);
  floor.tag = tags::kSurface;
  setMaterial(floor.add<MeshCollider>(floorTriangles()), kWood);
  buildFrame(Object::create("frame", model));
  buildPots(Object::create("pots", model));
  Object::create("carromBoardTop1", model).setActive(false);
  Object::create("carromBoardTop2", model);
  Object::create("leftRefPoint", model).setLocalPosition({-kBoardHalf - kFrameWidth, 0, 0});
}

// --- Pieces

// Stands on the floor while the object is at rest height. All are so tall that they touch at their straight
// sides, and none climbs on another.
CapsuleCollider& addShape(Object& object, float radius) {
  constexpr float kTall = 4.8f;
  auto& shape = object.add<CapsuleCollider>(radius, kTall);
  // At rest height the centre comes to 2.4 and the lower end to 0, whatever the radius. The radius
  // must stay below 2.4, or no straight side is left.
  shape.center = {0, kTall / 2 - kRestHeight, 0};
  setMaterial(shape, kPlastic);
  return shape;
}

Body& addBody(Object& object, float mass) {
  Body& body = object.add<Body>();
  body.mass = mass;
  body.drag = kDrag;
  body.angularDrag = kSpinDrag;
  // Keeps a fast body from passing through a wall or a piece between two steps.
  body.continuous = true;
  // It can't tip over, but still spins about the upright axis.
  body.constraints = kFreezeRotationX | kFreezeRotationZ;
  // Forces don't move it until this is switched off.
  body.setKinematic(true);
  return body;
}

void buildPiece(Object& piece, const char* tag) {
  piece.tag = tag;
  piece.layer = kPieceLayer;
  addShape(piece, kPieceRadius);
  addBody(piece, kPieceMass);
  Object::create("shadow", piece);
  Object::create("Highlight", piece).setActive(false);
  // A trigger 0.3 wider than the piece, inactive until something turns it on.
  Object& around = Object::create("collider", piece);
  around.layer = kPieceLayer;
  around.setActive(false);
  addShape(around, kPieceRadius + 0.3f).trigger = true;
}

// --- The opening formation: around the queen six pieces, around them twelve; colours take turns in each
// ring.

constexpr float kSlot = 2 * kPieceRadius + 0.04f;  // from one place to the next

struct Place {
  vec3 position;
  std::string_view tag;
};
std::vector<Place> ring(bool outer) {
  std::vector<Place> places;
  const int count = outer ? 12 : 6;
  for (int i = 0; i < count; ++i) {
    // Place 0 lies at positive z; the others follow at steps of 60 degrees in the inner ring and
    // 30 in the outer.
    const float angle = 2 * kPi * static_cast<float>(i) / static_cast<float>(count) + kPi / 2;
    // The outer ring is a hexagon: its corners are 2 slots from the queen and the middles of its
    // sides √3 slots. That puts neighbours exactly one slot apart, as in the inner ring; a plain
    // circle would not pack so tightly. The corners have even numbers and are white.
    const float distance = !outer ? kSlot : i % 2 == 0 ? 2 * kSlot : std::sqrt(3.f) * kSlot;
    places.push_back({vec3(distance * std::cos(angle), kRestHeight, distance * std::sin(angle)),
                      i % 2 == 0 ? tags::kWhite : tags::kBlack});
  }
  return places;
}

void buildPieces(Object& parent) {
  parent.tag = tags::kWhite;
  parent.layer = kGhostLayer;
  // The farthest centres of the closed formation are 2 slots out, so this radius takes in the
  // pieces whole. It is off at first.
  auto& formation = parent.add<SphereCollider>(3 * kSlot);
  formation.trigger = true;
  formation.setEnabled(false);
  // The names depend on the order of creation: white pieces are "1" to "9", black ones "10" to
  // "18" and the queen "19". The striker of the table follows as "20".
  int number = 1;
  const auto add = [&](Object& below, const char* tag, vec3 position) {
    Object::build(std::to_string(number++), below, [&](Object& piece) {
      buildPiece(piece, tag);
      piece.setLocalPosition(position);
    });
  };
  // Each colour takes 3 places of the inner ring and 6 of the outer. Spreading puts the inner ones
  // 4 slots from the queen and the outer white ones 7.2, while the height stays.
  for (const auto& [name, tag] :
       {std::pair("whiteCarrommenParent", tags::kWhite), std::pair("blackCarrommenParent", tags::kBlack)}) {
    Object& below = Object::create(name, parent);
    // They lie in wider rings at first, from where a game draws them together.
    for (const bool outer : {false, true})
      for (const Place& place : ring(outer))
        if (place.tag == tag)
          add(below, tag, place.position * vec3(outer ? 3.6f : 4.f, 1, outer ? 3.6f : 4.f));
  }
  add(parent, tags::kQueen, {0, kRestHeight, 0});
}

void buildPlaces(Object& circle, bool outer) {
  // These are bare markers at the closed positions, tagged with the colour that belongs there.
  for (const Place& place : ring(outer)) {
    Object& object = Object::create("place", circle);
    object.tag = place.tag;
    object.setLocalPosition(place.position);
  }
}

}  // namespace

void buildStriker(Object& striker) {
  striker.tag = tags::kStriker;
  striker.setLocalPosition({0, kRestHeight, -kBaseline});
  addShape(striker, kStrikerRadius);
  addBody(striker, kStrikerMass);
  Object::create("shadow", striker);
  Object::create("Highlight", striker).setActive(false);

  // A disc above all pieces that is easier to touch than the striker.
  constexpr float kWide = 3.2f, kAbove = 5.5f;
  constexpr int kSides = 12;
  // Twelve points at each of two heights, measured from the striker. The pieces' shapes are 4.8
  // tall, so the disc stays clear of them.
  std::vector<vec3> disc;
  for (int side = 0; side < kSides; ++side)
    for (const float height : {kAbove, kAbove + 0.2f}) {
      const float angle = 2 * kPi * static_cast<float>(side) / kSides;
      disc.emplace_back(kWide * std::cos(angle), height, kWide * std::sin(angle));
    }
  striker.add<MeshCollider>(disc).trigger = true;
}

void addBoardTemplates() {
  auto& templates = Engine::get().templates;
  templates["CaromBoard"] = buildBoard;
  templates["whiteGoatie"] = [](Object& piece) { buildPiece(piece, tags::kWhite); };
  templates["BlackGoatie"] = [](Object& piece) { buildPiece(piece, tags::kBlack); };
  templates["Queen"] = [](Object& piece) { buildPiece(piece, tags::kQueen); };
}

void buildTable(Object& root) {
  Physics& physics = Physics::get();
  // This holds for the whole physics world, not just for what lies below `root`.
  physics.gravity = {0, -kGravity, 0};
  // The ghost layer is separated from itself as well, so two ghosts don't collide either.
  for (const int layer : {0, kPieceLayer, kGhostLayer}) physics.separateLayers(kGhostLayer, layer);

  Object::create("viewParent", root);
  buildPieces(Object::create("carrommenParent", root));
  buildPlaces(Object::create("innerCircle", root), false);
  buildPlaces(Object::create("outerCircle", root), true);
  Object::create("queenPos", root).setLocalPosition({0, kRestHeight, 0});

  Object& striker = Object::create("20", root);
  buildStriker(striker);
  Object& clone = Object::create("strikerClone", root);
  clone.tag = tags::kStrikerClone;
  clone.layer = kGhostLayer;
  // Both have the same parent, so the local position carries over; the striker must be built
  // before. The clone has the same shape and mass, but its layer lets it pass through the pieces.
  clone.setLocalPosition(striker.localPosition());
  addShape(clone, kStrikerRadius);
  addBody(clone, kStrikerMass);
  Object::create("strikerCloneToCastRay", root);
  Object::create("hand", root).setLocalPosition({0, 3, -37});
}

}  // namespace carrom
