/*
 * Shoots at a bare board and steps its physics by hand, to check that pieces stay flat, apart and
 * inside, or fall through a pocket. placeStriker prepares a stroke and expectOrder judges the
 * board after it. A body that is no longer running counts as potted. The fixed seed repeats the
 * same strokes on each run of a build.
 */
#include <gtest/gtest.h>

#include <random>

#include "game/BareBoard.h"

using namespace carrom;

namespace {

float radiusOf(const Body& body) {
  return body.object().tag == tags::kStriker ? kStrikerRadius : kPieceRadius;
}

struct StrokesTest : testing::Test {
  BareBoard board;
  std::mt19937 random{7};

  float between(float least, float most) {
    return std::uniform_real_distribution<float>(least, most)(random);
  }

  // A free spot on the baseline.
  void placeStriker() {
    Object& striker = board.striker.object();
    striker.setActive(true);
    // Draws again until the spot is free. Bodies that have stopped running are passed over, since
    // a potted piece blocks nothing.
    do {
      striker.setPosition({between(-kBaselineHalf, kBaselineHalf), kRestHeight, -kBaseline});
    } while (std::any_of(board.bodies.begin(), board.bodies.end(), [&](const Body* body) {
      return body != &board.striker && body->running() &&
             glm::distance(body->object().position(), striker.position()) < kPieceRadius + kStrikerRadius;
    }));
  }

  // All pieces lie flat on the board, beside each other; what is missing fell through a pocket.
  void expectOrder() const {
    for (const Body* body : board.bodies) {
      const vec3 at = body->object().position();
      if (!body->running()) {
        // The absolute values fold the four corners into one, so a single comparison serves all
        // pockets: (-x, z) is measured like (x, z).
        EXPECT_LT(glm::distance(vec2(std::abs(at.x), std::abs(at.z)), vec2(kPocketAt)), kPocketRadius);
        continue;
      }
      EXPECT_NEAR(at.y, kRestHeight, 0.05f) << body->object().name;
      EXPECT_LT(std::max(std::abs(at.x), std::abs(at.z)), kBoardHalf - radiusOf(*body) + 0.05f);
      for (const Body* other : board.bodies) {
        if (other == body || !other->running()) continue;
        EXPECT_GT(glm::distance(at, other->object().position()), radiusOf(*body) + radiusOf(*other) - 0.05f);
      }
    }
  }
};

}  // namespace

TEST_F(StrokesTest, NoPieceIsLostClimbsOrMovesByItself) {
  // Stops at the first stroke that fails, as the following ones would start from a broken board.
  for (int stroke = 0; stroke < 120 && !HasFailure(); ++stroke) {
    SCOPED_TRACE("stroke " + std::to_string(stroke));
    // 120 strokes give 15 fresh formations, each played on for eight strokes, so crowded and
    // thinned boards both occur.
    if (stroke % 8 == 0) board.layOut();
    placeStriker();
    board.shoot(towards(between(30, 150)), between(0.01f, 1));
    float time = 0, highest = 0;
    do {
      board.step();
      time += kPhysicsStep;
      // Looks at every step, because a piece that climbs and drops back would lie flat again at
      // the end.
      for (const Body* body : board.bodies) highest = std::max(highest, body->object().position().y);
    } while (!board.resting() && time < 10);
    EXPECT_LT(time, 5);
    EXPECT_LT(highest, 2.9f);
    expectOrder();

    board.hold();
    std::vector<vec3> before;
    for (Body* body : board.bodies) {
      before.push_back(body->object().position());
      // The bodies are set free without a push. Pieces left overlapping or tilted would now drift
      // apart, and 30 steps may move none by 0.02.
      body->setKinematic(false);
    }
    for (int i = 0; i < 30; ++i) board.step();
    for (std::size_t i = 0; i < before.size(); ++i)
      EXPECT_LT(glm::distance(before[i], board.bodies[i]->object().position()), 0.02f);
    board.hold();
  }
}

TEST_F(StrokesTest, PiecesFallIntoPocketsSlowlyAndStraightIn) {
  for (Body* body : board.bodies) body->object().setActive(false);
  for (Body* body : {board.bodies.front(), &board.striker})
    for (const float speed : {12.f, 60.f, 150.f, 300.f})
      for (const float side : {-0.5f, 0.f, 0.5f}) {
        // way points along the diagonal out to the corner, and aside lies at a right angle to it.
        // For side = 0.5 that is about (-0.35, 0, 0.35), a path half a unit off the middle of the
        // pocket.
        const vec3 way = glm::normalize(vec3(1, 0, 1)), aside = vec3(-way.z, 0, way.x) * side;
        body->object().setActive(true);
        // The fall before may have left the body tilted, so it is laid flat for each of the 24
        // tries.
        body->object().setRotation(kNoTurn);
        body->object().setPosition(vec3(kPocketAt, kRestHeight, kPocketAt) - way * 5.f + aside);
        body->setKinematic(false);
        body->velocity = way * speed;
        for (int i = 0; i < 200 && body->running(); ++i) board.step();
        EXPECT_FALSE(body->running()) << body->object().name << " at " << speed << ", " << side;
        body->object().setActive(false);
      }
}
