/*
 * Sends the opponent's live packets to the hand and checks what the watching player sees. A packet
 * carries lists whose entries are shown over the following frames, so the tests run a few frames
 * between sending and looking. The fixture first passes the turn to the opponent.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "game/Table.h"

using namespace carrom;

namespace {

// Ann watches Bob, who sits on the far side.
struct LiveRelayTest : testing::Test {
  Table table{GameManager::MULTIPLAYER};
  LiveRelayTest() {
    table.board().setPlayerTurn(false);
    table.frames(5);
  }
  vec3 striker() const { return table.director->striker->position(); }
  vec3 hand() const { return table.director->hand->position(); }
};

}  // namespace

TEST_F(LiveRelayTest, ShowsTheOpponentsStrikerSlide) {
  table.hand().receiveMovePacket({1, 2, 3}, true);
  table.frame();
  EXPECT_NEAR(striker().x, 1, 1e-4f);
  table.frames(9);
  EXPECT_NEAR(striker().x, 3, 1e-4f);
  EXPECT_NEAR(hand().z, 28 + 8.822f, 1e-3f) << "the hand stays behind it";
  // A place far outside is held at the end of the baseline, x = 25.
  table.hand().receiveMovePacket({900}, false);
  table.frame();
  EXPECT_NEAR(striker().x, 25, 1e-4f);
}

TEST_F(LiveRelayTest, ShowsTheOpponentAim) {
  // The lists have 3, 4 and 5 entries, so the third of each, 6, 35 and 160, is the last one shown.
  table.hand().receiveAimPacket({0, 5, 6}, {37, 36, 35, 34}, {180, 170, 160, 150, 140});
  table.frames(10);
  EXPECT_NEAR(hand().x, 6, 1e-4f) << "as far as all three lists go";
  EXPECT_NEAR(hand().z, 35, 1e-4f);
  EXPECT_NEAR(table.director->hand->angles().y, 160, 1e-3f);
  table.hand().receiveAimPacket({1}, {-37}, {0});
  table.frames(3);
  EXPECT_NEAR(hand().z, 35, 1e-4f) << "nobody aims from the other's side";
}

TEST_F(LiveRelayTest, TurnsTheFormationAllTheWayBeforeTheShot) {
  const auto turned = [&] { return table.board().carrommenParent->angles().y; };
  const float before = turned();
  table.hand().receiveRotateCarrommen({1, 1, 1});
  table.frame();
  EXPECT_NEAR(turned() - before, 15, 0.01f) << "one step a frame";
  // Five steps of 15 degrees make 75. One has been shown, and the shot must bring the other four,
  // 60 degrees, in a single frame.
  table.hand().receiveRotateCarrommen({1, 1});
  GotiData shot;
  shot[20] = {{0, 0, 28}, {0, 0, 27}, {0, 0, 26}};
  table.board().setOpponentShot(shot.EncodeData(), {}, CarromenState::NO_STATE, {}, 2, 0);
  table.frame();
  EXPECT_NEAR(turned() - before, 75, 0.01f);
  table.frames(5);
  EXPECT_NEAR(turned() - before, 75, 0.01f);
}

TEST_F(LiveRelayTest, DropsWhatIsNoNumber) {
  const vec3 before = striker(), aimed = hand();
  const mat4 formation = table.board().carrommenParent->toWorld();
  // One bad entry drops the whole packet: the striker does not even go to the valid 1 before it.
  table.hand().receiveMovePacket({1, NAN}, true);
  table.hand().receiveAimPacket({1}, {30}, {INFINITY});
  table.hand().receiveRotateCarrommen({NAN});
  table.frames(5);
  EXPECT_EQ(striker(), before);
  EXPECT_EQ(hand(), aimed);
  EXPECT_EQ(table.board().carrommenParent->toWorld(), formation);
}
