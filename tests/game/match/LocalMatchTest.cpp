/*
 * Plays whole local matches for two people through the app and checks turns, scores, screens and
 * what remains after leaving. begin() starts a game, shoot() sends a shot through match, and the
 * listener from SetUp counts the turns that come back and puts fouled pieces back on the paper
 * board. The tests share that board and the counters, so begin() has to come before shoot().
 * Results are looked at after frames() has let the events through.
 */
#include <numeric>
#include <random>

#include "game/GameFixture.h"
#include "records/AppSettings.h"
#include "scene/GameManager.h"

using namespace carrom;
using enum CarromAnimationEvent;

namespace {

// Two people on one device. The board is on paper: it knows which pieces lie on it, and shots pot some of
// them.
class LocalMatchTest : public GameFixture {
 protected:
  // SetUp switches it off. Starting a table switches it on, and leaving the table has to switch it
  // off again.
  CarromViewController& controller = controllerObject.add<CarromViewController>();
  std::vector<int> board;
  // turns counts from the last begin(), while lastSeat keeps the seat of the newest turn and isn't
  // reset.
  int turns = 0, lastSeat = 0;
  std::string toldOfShot;

  void SetUp() override {
    controller.setEnabled(false);
    // The payload is a std::any, so each cast has to name exactly the type that belongs to the
    // event.
    match.OnUpdateUIOnNetworkEvent.add([this](const CarromAnimations& item) {
      if (item.m_event == ANIMATE_PLAYER_TURN_RECEIVED) {
        ++turns;
        lastSeat = std::any_cast<CarromPlayerTurnStruct>(item.item).index;
      }
      if (item.m_event == ANIMATE_SCORE_UPDATE_RECEIVED) {
        const auto score = std::any_cast<ScoreUpdateStruct>(item.item);
        toldOfShot = score.foulText;
        // A zero is an empty slot. The other numbers are pieces that go back on the board, where
        // later shots can pot them again.
        for (const int piece : score.foulCarrommen)
          if (piece != 0) board.push_back(piece);
      }
    });
  }

  // Pieces are numbered 1 to 19. turns is cleared before the game starts, so that its first turn
  // is counted as 1.
  void begin(MultiPlayerScreenState rules) {
    board.resize(19);
    std::iota(board.begin(), board.end(), 1);
    turns = 0;
    app.StartLocalGame("Ann", "Ben", rules);
    frames(200);
    navigator.OnMatchMakingFinished();  // the introduction is over
    frames(110);
  }
  // The potted pieces go off the paper before the shot is sent, because the answer may put some of
  // them back. Erasing them afterwards would lose the returned ones.
  void shoot(const std::vector<int>& potted, bool foul = false) {
    for (const int piece : potted) std::erase(board, piece);
    match.sendStrikerShot("the board", potted, CarromenState::NO_STATE, 2.5f, {}, 0, foul,
                          std::vector<std::string>(5, "0,0,0"), false);
    frames(8);
  }
  bool over() const { return navigator.currentScreen == screenItendifier::REMATCH_SCREEN; }
  void leave() {
    app.leaveTable(app.m_tableId);
    frames(4);
  }
};

}  // namespace

TEST_F(LocalMatchTest, WholeMatchesComeToAWinnerAndBackToTheStart) {
  std::mt19937 random(3);
  // Every rule set is played five times with one generator, so the games differ from each other
  // but are the same in each run.
  for (const RuleSet& rules : ruleSets)
    for (int game = 0; game < 5; ++game) {
      begin(rules.screenState);
      ASSERT_EQ(turns, 1);
      EXPECT_EQ(lastSeat, 1);
      EXPECT_EQ(GameManager::gameMode, rules.word);
      int shots = 0;
      for (; !over(); ++shots) {
        ASSERT_EQ(turns, shots + 1) << "each shot is followed by one turn";
        ASSERT_LT(shots, 1000);
        std::shuffle(board.begin(), board.end(), random);
        // Between none and two pieces, and no more than are left: with one piece on the board a
        // draw of 2 becomes 1.
        const std::size_t count = std::min<std::size_t>(board.size(), random() % 3);
        shoot({board.begin(), board.begin() + static_cast<std::ptrdiff_t>(count)}, random() % 10 == 0);
      }
      EXPECT_TRUE(navigator.winnerInfo.winnerJid == kAnn ||
                  navigator.winnerInfo.winnerJid == "PlayerAtSeat2");
      // A shot after the end has to be ignored. turns equals shots here, because the winning shot
      // brought no new turn.
      shoot({});
      EXPECT_EQ(turns, shots) << "nobody moves after the end";

      leave();
      EXPECT_EQ(navigator.currentScreen, screenItendifier::LOCAL_MULTIPLAYER);
      EXPECT_EQ(CarromGame::getInstance(), nullptr);
      EXPECT_FALSE(app.bIsLocalServer);
      EXPECT_FALSE(controller.enabled());
      EXPECT_FALSE(shell.isGamePlaying);
    }
}

TEST_F(LocalMatchTest, AFoulIsToldByTheNameOfWhoCommittedItAndTheOtherOneMoves) {
  begin(MultiPlayerScreenState::BLACK_AND_WHITE);
  // The rows are one game, so their order matters: each starts with the board and the seat that
  // the row before left. Ann's foul gives Ben the turn, his early 19 gives it back, and her eight
  // pieces with 19 let her go on until she misses the cover.
  const struct {
    std::vector<int> potted;
    bool isFoul;
    const char* told;
    int next;
  } shots[] = {{{}, true, "Ann committed a foul", 2},
               {{19}, false, "Ben potted the Queen too early", 1},
               {{1, 2, 3, 4, 5, 6, 7, 8, 19}, false, "", 1},
               {{}, false, "Ann didn't cover the Queen", 2},
               {{10, 11, 12, 13, 14, 15, 16, 17, 18}, false, "Ben potted the cover chip", 1}};
  for (const auto& [potted, isFoul, told, next] : shots) {
    shoot(potted, isFoul);
    EXPECT_EQ(toldOfShot, told);
    EXPECT_EQ(lastSeat, next) << told;
  }
}

TEST_F(LocalMatchTest, ASeatTellsItsScoreUntilTheGameIsCleared) {
  LocalGameServer server(app);
  server.StartLocalServerGame("Ann", "Ben", MultiPlayerScreenState::FREESTYLE);
  SendShotData shot;
  // An empty shot by Ann hands the turn to seat 2, so the next shot is Ben's.
  server.sendLocalGameStrikerShot(shot);
  shot.pottedCarromen = {12, 19};
  server.sendLocalGameStrikerShot(shot);
  const LocalPlayer ben = server.GetPlayerState(2).value();
  // Of 12 and 19 only 12 is listed as potted and the score is 10, while 19 still waits for its
  // cover.
  EXPECT_EQ(std::tie(ben._Name, ben.m_blackOrWhite, ben.myScore, ben._PottedGoti, ben.IsExpectingCover),
            std::tuple("Ben", BlackOrWhite::BLACK, 10, std::vector{12}, true));
  // Seats count from 1 to 2, and a number on either side of that gives no player.
  EXPECT_FALSE(server.GetPlayerState(0) || server.GetPlayerState(3));
  server.ClearGame();
  EXPECT_FALSE(server.GetPlayerState(1));
}

TEST_F(LocalMatchTest, AFinishedGameIsKeptForTheLedger) {
  auto& ledger = AppSettings::Instance().LedgerDataToUpload;
  ledger = "";
  begin(MultiPlayerScreenState::POT_THE_QUEEN);
  // Piece 19 together with 1 ends this kind of game in a single shot, which makes a ledger line
  // quickly.
  shoot({19, 1});
  const std::string line = ledger;
  EXPECT_TRUE(line.starts_with("0,0,0,0,r-pq-LocalGameTableID,1,")) << line;

  ledger = "";
  // Ten minutes later by the clock the line has to be the same, so what it tells of time is
  // measured from the start of its own game.
  advanceClock(600000);
  begin(MultiPlayerScreenState::POT_THE_QUEEN);  // once more, without leaving
  shoot({19, 1});
  EXPECT_EQ(std::string(ledger), line) << "each game has its own time";

  // Twenty-one lines are kept.
  for (const int kept : {20, 21, 21}) {
    // Builds a ledger of kept entries, for 20 a "1" and nineteen times "|1". The finished game
    // still finds room after 20 entries and changes the text, while a ledger of 21 stays as it is,
    // also on the second try.
    std::string stored = "1";
    for (int i = 1; i < kept; ++i) stored += "|1";
    ledger = stored;
    leave();
    begin(MultiPlayerScreenState::POT_THE_QUEEN);
    shoot({19, 1});
    EXPECT_EQ(std::string(ledger) == stored, kept == 21) << kept;
  }
}

TEST_F(LocalMatchTest, LeavingDuringTheIntroductionBringsNoTurn) {
  app.StartLocalGame("Ann", "Ben", MultiPlayerScreenState::FREESTYLE);
  // begin() runs 200 frames before it ends the introduction, so 150 are still inside it. The 300
  // that follow would be enough for a turn that had outlived the game.
  frames(150);
  leave();
  frames(300);
  EXPECT_EQ(turns, 0);
  EXPECT_EQ(CarromGame::getInstance(), nullptr);

  // Beginning anew during the introduction leaves one game.
  app.StartLocalGame("Ann", "Ben", MultiPlayerScreenState::FREESTYLE);
  frames(150);
  // The second start takes the place of the first. Two games side by side would bring two turns,
  // and seat 2 would not surely be Cid's.
  app.StartLocalGame("Ann", "Cid", MultiPlayerScreenState::BLACK_AND_WHITE);
  frames(400);
  EXPECT_EQ(turns, 1);
  EXPECT_EQ(CarromGame::getInstance()->getPlayerAtIndex(2)->contact->FriendName(), "Cid");
}

// The user left a table of the game service just before, and its answers come late.
TEST_F(LocalMatchTest, WhatIsSaidOfAnotherTableChangesNothing) {
  using enum CallbackMessages;
  begin(MultiPlayerScreenState::FREESTYLE);
  CarromPlayerTurnStruct turn;
  turn.m_tableId = kTable;
  turn.index = 2;
  app.BeginInvoke(MSG_PLAYER_TURN_RECEIVED, turn);
  app.BeginInvoke(MSG_LEAVE_SUCCESS, std::string(kTable));
  app.BeginInvoke(MSG_TABLE_SEAT_UPDATE_RECEIVED, std::string(kTable), SeatInfoStruct{}, true,
                  std::string("over"), std::string());
  // This message names no table, so it can't be told apart by an id. It still must not sync the
  // running local game.
  app.BeginInvoke(MSG_STRIKER_SHOT_ERROR, std::string("no answer"), false);
  int synced = 0;
  const auto listening = match.OnSyncCarromTable.listen([&](const std::string&) { ++synced; });
  frames(6);
  EXPECT_EQ(synced, 0);
  EXPECT_EQ(turns, 1);
  EXPECT_EQ(navigator.currentScreen, screenItendifier::GAMEPLAY_SCREEN);
  // The local game goes on from where it was: a potted piece keeps seat 1 at the table, although
  // the foreign turn had named seat 2.
  shoot({3});
  EXPECT_EQ(turns, 2);
  EXPECT_EQ(lastSeat, 1);
}

TEST_F(LocalMatchTest, ATableOfTheServiceTakesItsPlace) {
  app.StartLocalGame("Ann", "Ben", MultiPlayerScreenState::FREESTYLE);
  frames(150);
  // The table arrives while the local introduction runs. The first local turn, which would have
  // come within the next 300 frames, has to be dropped with its game.
  app.BeginInvoke(CallbackMessages::MSG_TABLE_INFORMATION_RECEIVED, onlineTable());
  frames(300);
  EXPECT_EQ(CarromGame::getInstance()->tableId, kTable);
  EXPECT_EQ(turns, 0);
}

// The player left for a private table, which was full.
TEST_F(LocalMatchTest, AfterwardsASearchCanBeCancelled) {
  begin(MultiPlayerScreenState::FREESTYLE);
  // A table that is still to be joined must not outlive leave(), or the cancelled search below
  // would not lead back to the menu.
  match.setToJoinTableId(Jid("private@game"));
  leave();
  navigator.currentScreen = screenItendifier::SEARCH_OPPONENT_MODE_SCREEN;
  app.BeginInvoke(CallbackMessages::MSG_CANCEL_MATCHMAKING_SUCCESS, std::string(kTable));
  frames(2);
  EXPECT_EQ(navigator.currentScreen, screenItendifier::MULTI_PLAYER);
}

// The table closes although nobody shows it any more.
TEST_F(LocalMatchTest, LeavingEndsTheTableWithoutATableController) {
  begin(MultiPlayerScreenState::FREESTYLE);
  controller.setEnabled(false);
  match.leaveTable("");  // as the dialog in the game does
  frames(4);
  EXPECT_EQ(CarromGame::getInstance(), nullptr);
}
