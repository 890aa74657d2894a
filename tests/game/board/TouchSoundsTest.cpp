/*
 * Compares the touches of a real shot with what is heard when that shot is replayed to the
 * opponent. TouchCounter sits on each body and adds up real contacts. replay() passes the turn,
 * hands over the samples, and returns the volumes that listenUntil gathers until the replay ends.
 * Sources stay in known, so each one is reported once.
 */
#include <gtest/gtest.h>

#include "board/ReplayTouches.h"
#include "engine/system/Sound.h"
#include "game/Table.h"

using namespace carrom;

namespace {

// Counts what the physics tells of a body's touches; one between two bodies counts for the higher number.
struct TouchCounter : Component {
  int& count;
  explicit TouchCounter(int& total) : count(total) {}
  void onContactBegin(const Contact& contact) override {
    // If 3 and 7 touch, both may be told, but only 7 counts it, since 3 < 7. A touch of the frame
    // has no second counter and counts at once.
    count += contact.object.tag == tags::kBoundary ||
             (isPiece(contact.object.tag) && pieceNumber(contact.object) < pieceNumber(object()));
  }
};

struct TouchSoundsTest : testing::Test {
  // Declared before the table, because the counters on its bodies keep a reference to this number
  // and must be gone before it is.
  int touches = 0;
  Table table{GameManager::MULTIPLAYER};
  std::vector<Ref<SoundSource>> known;

  TouchSoundsTest() {
    table.engine.add<Sound>(false);
    for (const auto& body : CarromBoardScript::rigidBodies) body->object().add<TouchCounter>(touches);
  }
  // The volumes of all that starts to sound until then.
  std::vector<float> listenUntil(const std::function<bool()>& done) {
    std::vector<float> volumes;
    table.waitUntil([&] {
      for (SoundSource* source : findAll<SoundSource>()) {
        // A reference whose source is gone matches nothing, so a new source at the same address is
        // still taken as new.
        if (std::ranges::any_of(known, [&](const auto& old) { return old && old.get() == source; })) continue;
        known.emplace_back(source);
        volumes.push_back(source->volume);
      }
      return done();
    });
    return volumes;
  }
  void passTurn(bool mine) {
    table.board().setPlayerTurn(mine);
    table.frames(5);
    // One look marks what sounds right now as known, so that it is not counted for the shot that
    // follows.
    listenUntil([] { return true; });
  }
  std::vector<float> replay(const GotiData& shot) {
    passTurn(false);
    table.board().setOpponentShot(shot.EncodeData(), {}, CarromenState::NO_STATE, {}, 5, 0);
    return listenUntil([&] { return !table.board().isCarromPositionReceived; });
  }
};

}  // namespace

TEST_F(TouchSoundsTest, TheOpponentHearsAboutAsManyTouchesAsAShotHad) {
  const struct {
    float x, aside, power;
  } strokes[] = {{3, -5, 0.75f}, {-20, 30, 0.6f}, {15, -60, 0.9f},
                 {-8, 5, 0.45f}, {22, -25, 1},    {0, 75, 0.3f}};
  for (const auto& [x, aside, power] : strokes) {
    SCOPED_TRACE(aside);
    passTurn(true);
    touches = 0;
    table.shoot(x, aside, power);
    const int real = touches;
    table.game->post(IncomingNetworkEventForGame::STRIKER_SHOT_SUCCESS, SendShotData());
    GotiData shot;
    table.board().filterCarromMenState(shot);
    const int heard = static_cast<int>(replay(shot).size());
    ASSERT_GT(real, 0);
    // From half to one and a half times the real number will do: for 10 touches, 5 to 15 sounds.
    EXPECT_GE(2 * heard, real);
    EXPECT_LE(2 * heard, 3 * real);
  }
}

TEST_F(TouchSoundsTest, AReplayedTouchIsHeardOnceAndLouderWithSpeed) {
  // No sample touches the side. With step 6 the gaps are 15, 9, 3, 2.4, 7.2 and 12, so the rebound
  // must be worked out from the turn between the third and the fourth.
  const auto rebound = [&](float step) {  // off the right side, between the third sample and the fourth
    GotiData shot;
    for (const float away : {2.5f, 1.5f, 0.5f, 0.4f, 1.2f, 2.f})
      shot[kStriker].emplace_back(kBoardHalf - kStrikerRadius - away * step, 0, 20);
    return replay(shot);
  };
  const auto soft = rebound(0.5f), hard = rebound(6);
  ASSERT_EQ(soft.size(), 1u);
  ASSERT_EQ(hard.size(), 1u);
  EXPECT_LT(2 * soft[0], hard[0]);

  GotiData past;  // two pieces that lie against each other, and a striker that just misses them
  past[1] = {{0, 0, 0}};
  past[2] = {{-2 * kPieceRadius, 0, 0}};
  // The striker passes piece 1 with a gap of 0.3. The samples step from z = 2 to z = -4, so the
  // nearest point lies between two of them and must not be taken for a touch.
  for (float z = 20; z > -20; z -= 6) past[kStriker].emplace_back(kPieceRadius + kStrikerRadius + 0.3f, 0, z);
  EXPECT_TRUE(touchesOf(past).empty());
}

TEST_F(TouchSoundsTest, APieceThatTheOpponentPotsIsHeardOnce) {
  GotiData shot;
  const vec3 gone(50, 0, 0);
  shot[1] = {{20, 0, 20}, {21, 0, 21}, gone, gone, gone};
  EXPECT_EQ(replay(shot).size(), 1u);
}

TEST_F(TouchSoundsTest, TheStrikerLeavesTheFrameAlongTheDrawnReboundAndIsHeardOnce) {
  passTurn(true);
  table.director->striker->setPosition({24, kRestHeight, -kBaseline});
  table.director->hand->setAngles({0, 50, 0});
  // Draws the guide for the striker and hand just placed. Its direction is read before the shot,
  // to be compared with the velocity after the rebound.
  table.hand().OnGenerateRays();
  const Line& guide = *table.hand().rayLineCarrommen;
  const float drawn = directionOf(guide.to - guide.from);
  table.board().shootStriker(powerFactor(0.2f));
  // Ends with the poll that finds boundaryStrike set, so the velocity is read soon after the
  // rebound.
  const auto heard = listenUntil([&] { return !table.board().boundaryStrike; });
  EXPECT_NEAR(directionOf(table.piece(kStriker).velocity), drawn, 0.5f);
  ASSERT_EQ(heard.size(), 1u);
  EXPECT_LT(heard[0], 1);
}
