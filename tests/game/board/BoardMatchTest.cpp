/*
 * Plays a whole local match under each rule set and compares the board with the score as it goes.
 * The fixture listens to the match: a turn event appends a seat to seats, a score event replaces
 * last. The test loop runs frames until the rematch screen and calls checkPieces after new turns,
 * once the shot is over.
 */
#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "engine/system/Input.h"
#include "game/GameFixture.h"
#include "program/SimplePlayer.h"
#include "scene/GameManager.h"
#include "scene/GameManagerLayout.h"

using namespace carrom;

namespace {

// Two beginners on one device, at the real board.
class BoardMatchTest : public GameFixture {
 protected:
  BoardMatchTest() {
    engine.add<Input>();
    engine.add<Physics>();
    controllerObject.add<CarromViewController>().setEnabled(false);
    Object& scene = buildGameScene();
    navigator.gameDirector = scene;
    navigator.gameManagerScript = scene.get<GameManager>();
    navigator.OnScreenChange.add([&scene](screenItendifier screen) {
      if (screen != screenItendifier::GAMEPLAY_SCREEN) scene.setActive(false);
    });
    navigator.object().add<SimplePlayer>().board = board();
    // The event is tested before the cast, because std::any_cast throws when the payload has
    // another type.
    match.OnUpdateUIOnNetworkEvent.add([this](const CarromAnimations& item) {
      if (item.m_event == CarromAnimationEvent::ANIMATE_PLAYER_TURN_RECEIVED)
        seats.push_back(std::any_cast<CarromPlayerTurnStruct>(item.item).index);
      if (item.m_event == CarromAnimationEvent::ANIMATE_SCORE_UPDATE_RECEIVED)
        last = std::any_cast<ScoreUpdateStruct>(item.item);
    });
  }

  // The board shows the pieces that nobody has potted.
  void checkPieces() const {
    std::set<int> potted;
    for (const PlayerInformation& player : last.playerInfo)
      potted.insert(player.pottedCaromman.begin(), player.pottedCaromman.end());
    CarromBoardScript::forEachBody(CarromBoardScript::isPiece, [&](const Body& body) {
      const int piece = pieceNumber(body.object());
      // The queen is left out, so it may be on or off the board here whatever the potted lists
      // say.
      if (piece != kQueen) {
        EXPECT_EQ(body.object().activeSelf(), !potted.contains(piece)) << piece;
      }
    });
  }
  CarromBoardScript& board() const { return *navigator.gameManagerScript->carromBoardScript; }
  void second() { frames(50); }

  std::vector<int> seats;  // whose turns there were
  ScoreUpdateStruct last;
};

}  // namespace

TEST_F(BoardMatchTest, PlaysToTheEndInEachRuleSet) {
  for (const RuleSet& rules : ruleSets) {
    seats.clear();
    // Without this the first checks would use the potted pieces of the match before.
    last = {};
    app.StartLocalGame("Ann", "Ben", rules.screenState);
    for (int i = 0; i < 4; ++i) second();
    navigator.OnMatchMakingFinished();
    std::size_t checked = 0;  // turns
    const double start = timeNow();
    while (navigator.currentScreen != screenItendifier::REMATCH_SCREEN) {
      ASSERT_LT(timeNow(), start + 1000) << rules.word;
      frames(5);
      const StrikerState state = board().strikerBehaviorScript->strikerState;
      // Compares once for new turns and never during a shot, when the score may lag behind the
      // board. If seats grew from 3 to 5 within the five frames, one check covers both turns.
      if (seats.size() == checked || state == StrikerState::STRIKER_SHOT || state == StrikerState::NO_STATE)
        continue;
      checkPieces();
      checked = seats.size();
    }
    // Fails if a turn was announced after the last comparison.
    EXPECT_EQ(checked, seats.size());
    EXPECT_NE(std::count(seats.begin(), seats.end(), 2), 0);
    app.leaveTable(app.m_tableId);
    second();
  }
}
