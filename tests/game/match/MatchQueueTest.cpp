/*
 * Feeds network events and requests into one CarromGame and records what passes on to the table
 * controller. Requests go out one at a time, and pushes that come in meanwhile are held back until
 * the reply to the request in flight is here. The listeners from SetUp keep items as the
 * controller's queue would look, so a test posts events, compares items, and asks
 * requestInFlight() what is still open.
 */
#include "game/GameFixture.h"

using namespace carrom;
using enum CarromAnimationEvent;
using Items = std::vector<CarromAnimationEvent>;
using Out = OutgoingNetworkEventForGame;

namespace {

// The events of a table, and what of them reaches the table controller.
class MatchQueueTest : public GameFixture {
 protected:
  // Mirrors the controller's queue: normal events go to the end, fast ones to the front, and a
  // removal takes out those of its kind that still wait. Without the removal an outdated move
  // would stay in items.
  void SetUp() override {
    match.OnUpdateUIOnNetworkEvent.add(
        [this](const CarromAnimations& item) { items.push_back(item.m_event); });
    match.OnFastUpdateUIOnNetworkEvent.add(
        [this](const CarromAnimations& item) { items.insert(items.begin(), item.m_event); });
    match.OnRemoveNetworkEvent.add([this](CarromAnimationEvent kind) { std::erase(items, kind); });
    match.OnSyncCarromTable.add([this](const std::string& text) { synced = text; });
    app.OnLoggedOutHit.add([this] { ++logouts; });
  }
  // The player is compared without the resource, so tests may pass a bare id or one with "/phone"
  // behind it.
  CarromPlayerTurnStruct turnOf(const std::string& player) const {
    CarromPlayerTurnStruct turn;
    turn.m_tableId = kTable;
    turn.m_player = player;
    return turn;
  }
  ScoreUpdateStruct score() const {
    ScoreUpdateStruct one;
    one.tableId = kTable;
    return one;
  }
  void wait(double milliseconds) { advanceClock(milliseconds); }

  Items items;
  std::string synced;
  int logouts = 0;
  // Built before SetUp runs, so the table already exists when the listeners are added. Tests call
  // it directly or reach it through match.
  CarromGame game{onlineTable()};
};

}  // namespace

TEST_F(MatchQueueTest, AReplyGoesBeforeThePushesThatWaitForIt) {
  // Three requests in a row: the shot goes out at once, the other two wait behind it.
  game.setStrikerShot({});
  game.leaveTable();
  game.signalGetPlayerInfo(kBob);
  match.OnScoreUpdateReceived(score());
  match.OnPlayerTurnReceived(turnOf(kBob));
  match.onMoveStrikerSuccess(1, kTable);  // answers something else
  EXPECT_EQ(items, Items());
  EXPECT_EQ(game.requestInFlight(), Out::SEND_STRIKER_SHOT);

  SendShotData shot;
  shot.activeCarromenPositions = "the board";
  match.onStrikerShotSuccess(shot);
  // The reply is handled first and then the held events in the order in which they came. Bob's
  // turn therefore follows the score and decides the final game state.
  EXPECT_EQ(items, Items({ANIMATE_SCORE_UPDATE_RECEIVED, ANIMATE_PLAYER_TURN_RECEIVED}));
  EXPECT_EQ(game.getLastState(), "the board");
  EXPECT_EQ(game.m_gameState, CarromGameState::GAMESTATE_OTHER_PLAYER_TURN);
  // The player info request still waits behind the leave request, which needs its own reply first.
  EXPECT_EQ(game.requestInFlight(), Out::SEND_LEAVE) << "one request a pass";
}

TEST_F(MatchQueueTest, OfLiveMovesAndTurnsTheNewestStays) {
  StrikerMoveData move;
  move.sender = Jid(kBob);
  // Comes while no request is open, so it passes straight on into items.
  match.onMoveStrikerReceieved(move, kTable);  // waits at the controller
  game.setStrikerShot({});
  // All six events are held back by the shot. Of the moves with 1, 2 and 3 only the last survives,
  // and of the three turns one.
  for (const float x : {1.f, 2.f, 3.f}) {
    move.moveX = {x};
    match.onMoveStrikerReceieved(move, kTable);
    match.OnPlayerTurnReceived(turnOf(kAnn + std::string("/phone")));
  }
  EXPECT_EQ(items, Items()) << "the older one isn't replayed any more";

  float x = 0;
  match.OnUpdateUIOnNetworkEvent.add([&](const CarromAnimations& item) {
    if (item.m_event == ANIMATE_MOVE_STRIKER) x = std::any_cast<StrikerMoveData>(item.item).moveX.front();
  });
  match.onStrikerShotError("");
  EXPECT_EQ(items, Items({ANIMATE_MOVE_STRIKER, ANIMATE_PLAYER_TURN_RECEIVED}));
  EXPECT_EQ(x, 3);
  EXPECT_EQ(synced, "An Error occured while sending the shot");
  EXPECT_EQ(game.m_gameState, CarromGameState::GAMESTATE_TURN) << "whatever the resource is";
}

// Four moves are tried: from a stranger, from Ann herself, from Bob at another table and from Bob
// at this one. Only the last gets through, so both sender and table have to fit.
TEST_F(MatchQueueTest, LiveMovesCountOnlyFromThePlayerOpposite) {
  StrikerAimData aim;
  aim.sender = Jid("eve@guests");
  match.onAimStrikerReceieved(aim, kTable);
  aim.sender = Jid(kAnn);
  match.onAimStrikerReceieved(aim, kTable);
  aim.sender = Jid(kBob);
  match.onAimStrikerReceieved(aim, "table8@game");
  EXPECT_EQ(items, Items());
  match.onAimStrikerReceieved(aim, kTable);
  EXPECT_EQ(items, Items({ANIMATE_AIM_STRIKER}));
}

TEST_F(MatchQueueTest, AnEventThatFailsIsLostAndNoOther) {
  game.setStrikerShot({});
  // A bare 5 is no payload for a seat update, so handling it fails. The score behind it and the
  // end of the request must not suffer from that.
  game.post(IncomingNetworkEventForGame::TABLE_SEAT_UPDATE_RECEIVED, 5);
  match.OnScoreUpdateReceived(score());
  game.post(IncomingNetworkEventForGame::STRIKER_SHOT_SUCCESS);
  EXPECT_EQ(items, Items({ANIMATE_SCORE_UPDATE_RECEIVED}));
  EXPECT_EQ(game.requestInFlight(), Out::SEND_NONE);
}

// The connection is dropped when a request has waited too long behind one without a reply.
TEST_F(MatchQueueTest, ALostReplyLeadsToANewConnection) {
  game.setStrikerShot({});
  // The wait is measured from the oldest request in the queue. The shot alone may take the 60000
  // ms; the first PlayAgain starts the count, the second doesn't restart it, and after exactly
  // 20000 ms the connection still stands. One more millisecond drops it.
  wait(60000);
  game.PlayAgain();
  wait(20000);
  game.PlayAgain();
  frames(1, 0);
  EXPECT_EQ(logouts, 0);
  wait(1);
  match.OnScoreUpdateReceived(score());
  frames(1, 0);
  EXPECT_EQ(logouts, 1);
  // Dropping the connection doesn't answer the shot, so it stays in flight.
  EXPECT_EQ(game.requestInFlight(), Out::SEND_STRIKER_SHOT);
}

// Each request, and the reply to it that lets the next one go.
TEST_F(MatchQueueTest, EveryRequestEnds) {
  const Jid table(kTable);
  GetPlayerInfoTaskData info;
  info.tableId = table;
  GameChatActionStruct action;
  GameDealerInfo dealer;
  action.m_tableId = dealer.m_tableId = kTable;
  // The functions capture the structs above by reference, so those have to live as long as the
  // table. One row holds a request and its two possible replies.
  const struct {
    const char* what;
    std::function<void()> ask, success, error;
  } cases[] = {
      {"shot", [&] { game.setStrikerShot({}); }, [&] { match.onStrikerShotSuccess({}); },
       [&] { match.onStrikerShotError("no"); }},
      {"leave", [&] { match.leaveTable(kTable); },
       [&] { game.post(IncomingNetworkEventForGame::TABLE_LEAVE_SUCCESS); },
       [&] { match.OnPlayerLeaveTableError(kTable); }},
      {"player", [&] { match.signalGetPlayerInfo(kTable, kBob); },
       [&] { match.OnGetPlayerInfoSuccess(info); }, [&] { match.OnGetPlayerInfoError(table, kBob); }},
      {"seat", [&] { match.selectDesiredSeat(kTable, 1); },
       [&] { match.OnSelectDesiredSeatSuccess(kTable, "1"); },
       [&] { match.OnSelectDesiredSeatError(kTable, "1", "taken"); }},
      {"stand up", [&] { match.standUpFromTable(kTable, true, 0); },
       [&] { match.OnPlayerStandUpFromTableSuccess(kTable, true); },
       [&] { match.OnPlayerStandUpFromTableError(kTable); }},
      {"chat", [&] { match.setGameChatAction(table, kBob, "block"); },
       [&] { match.onGameChatActionSetSuccess(action); }, [&] { match.onGameChatActionSetError(action); }},
      {"dealer", [&] { match.changeDealer(5, 1); }, [&] { match.OnChangeDealerSuccess(dealer); },
       [&] { match.OnChangeDealerError(dealer); }},
      {"gift", [&] { game.purchaseGiftAtIndex(1, 5, kBob, false); }, [&] { match.OnBuyGiftItemSuccess(1); },
       [&] { match.OnBuyGiftItemError(1); }},
      {"tip", [&] { match.tipDealer(5); }, [&] { match.OnTipDealerSuccess(dealer); },
       [&] { match.OnTipDealerError(dealer); }},
  };
  // Every request is made twice, once for each reply. The second asking also shows that the first
  // reply left nothing behind that blocks the queue.
  for (const auto& one : cases)
    for (const auto& reply : {one.success, one.error}) {
      one.ask();
      EXPECT_NE(game.requestInFlight(), Out::SEND_NONE) << one.what;
      reply();
      EXPECT_EQ(game.requestInFlight(), Out::SEND_NONE) << one.what;
    }
}
