/*
 * Plays the part of the game service for a client that sits at an online table. say() puts a
 * message into the app as if it had come from the network and runs a few frames, and sit(),
 * sayTurn() and close() build the usual ones on top of it. The tests then look at the screen, the
 * dialogs, the controller and the current CarromGame. A table has to be opened with sit() or a
 * table message before turns and shots mean anything, since messages that name another table are
 * ignored.
 */
#include <numeric>
#include <random>

#include "game/GameFixture.h"

using namespace carrom;
using enum CallbackMessages;
using enum screenItendifier;

namespace {

// Ann at a table of the game service, whose part the test plays.
class OnlineMatchTest : public GameFixture {
 protected:
  // Starts switched off, so that a test can see an arriving table switch it on and a closed one
  // switch it off.
  CarromViewController& controller = controllerObject.add<CarromViewController>();

  void SetUp() override { controller.setEnabled(false); }

  // Args is deduced from the call, so a plain literal would travel on as a const char*. That is
  // why callers write std::string around ids and texts.
  template <class... Args>
  void say(CallbackMessages kind, Args... args) {
    app.BeginInvoke(kind, args...);
    frames(3);
  }
  void sayTurn(const std::string& player, int number) {
    CarromPlayerTurnStruct turn;
    turn.m_tableId = kTable;
    turn.m_player = player;
    turn.turnNumber = number;
    say(MSG_PLAYER_TURN_RECEIVED, turn);
  }
  // The same message opens a table and brings back a known one, so a test may call this again in
  // the middle of a match.
  void sit(std::string_view state) {
    CarromTableData table = onlineTable();
    table.SetCarromState(state);
    say(MSG_TABLE_INFORMATION_RECEIVED, table);
  }
  // The true says that the table is closed; the reason decides whether that takes effect at once.
  void close(const std::string& reason) {
    say(MSG_TABLE_SEAT_UPDATE_RECEIVED, std::string(kTable), SeatInfoStruct{}, true, reason, std::string());
  }
};

}  // namespace

TEST_F(OnlineMatchTest, TheTablesStateLeadsToItsScreen) {
  // The target depends on more than the state. A search screen stays while players are awaited but
  // gives way to "show_info", and "notify_turn" leads to the introduction unless a game is being
  // played already. An unknown state is treated like a new table.
  const struct {
    const char* state;
    screenItendifier from;
    bool playing;
    screenItendifier to;
  } cases[] = {
      {"wait_for_players", MULTI_PLAYER, false, MATCH_MAKING_SCREEN},
      {"wait_for_players", SEARCH_OPPONENT_MODE_SCREEN, false, SEARCH_OPPONENT_MODE_SCREEN},
      {"show_info", SEARCH_OPPONENT_MODE_SCREEN, false, MATCH_MAKING_SCREEN},
      {"notify_turn", MULTI_PLAYER, false, MATCH_MAKING_SCREEN},
      {"notify_turn", GAMEPLAY_SCREEN, true, GAMEPLAY_SCREEN},
      {"waiting_player_turn", MAIN_SCREEN, false, GAMEPLAY_SCREEN},
      {"reset", MAIN_SCREEN, false, GAMEPLAY_SCREEN},
      {"results", GAMEPLAY_SCREEN, true, REMATCH_SCREEN},
      {"rematch", MULTI_PLAYER, false, REMATCH_SCREEN},
      {"something else", MULTI_PLAYER, false, MATCH_MAKING_SCREEN},
  };
  for (const auto& one : cases) {
    // Both values are set anew for each row, because the row before has left its own screen and
    // flag behind.
    navigator.currentScreen = one.from;
    shell.isGamePlaying = one.playing;
    sit(one.state);
    EXPECT_EQ(navigator.currentScreen, one.to) << one.state << " from " << static_cast<int>(one.from);
    EXPECT_EQ(app.m_tableId, kTable);
  }
}

TEST_F(OnlineMatchTest, AWholeMatchWithNoiseOnTheLine) {
  sit("show_info");
  navigator.OnMatchMakingFinished();
  frames(250);
  // The test keeps its own score and board by the shared rules, and these decide whose turn is
  // announced next.
  MatchScore score;
  std::vector<int> board(19);
  std::iota(board.begin(), board.end(), 1);
  std::mt19937 random(8);
  for (int move = 2; score.winner == 0; ++move) {
    // Random shots could go on for long, so the match is cut off as a failure instead of running
    // without end.
    ASSERT_LT(move, 2000);
    const bool mine = score.turn == 1;
    sayTurn(mine ? kAnn : kBob, move);
    ASSERT_EQ(navigator.GetIsMyTurn(), mine) << move;

    std::shuffle(board.begin(), board.end(), random);
    SendShotData shot;
    // At most two pieces, and no more than the board has. min is told to use long because its two
    // arguments have different types.
    shot.pottedCarromen.assign(board.begin(),
                               board.begin() + std::min<long>(random() % 3, std::ssize(board)));
    shot.activeCarromenPositions = "board " + std::to_string(move);
    shot.shotTime = 2;
    StrikerMoveData noise;
    // A stranger's move, a winner at another table and a shot that is just a number are mixed in
    // below. None of them may change the state or end the match.
    noise.sender = Jid("eve@guests");
    say(MSG_MOVE_STRIKER_RECIEVED, std::string(kTable), noise);
    if (mine) {
      match.sendStrikerShot(shot.activeCarromenPositions, shot.pottedCarromen, {}, 2, {}, 0, false, {},
                            false);
      say(MSG_WINNER_RECEIVED, std::string("table8@game"), WinnerReceivedStruct{});
      say(MSG_STRIKER_SHOT_SUCCESS, shot);
    } else {
      say(MSG_STRIKER_SHOT_RECEIVED, std::string(kTable), 7);  // no shot at all
      say(MSG_STRIKER_SHOT_RECEIVED, std::string(kTable), shot);
      // The shot lasts 2, and its replay has to be finished before the saved state is compared.
      frames(105);  // it is replayed
    }
    EXPECT_EQ(CarromGame::getInstance()->getLastState(), shot.activeCarromenPositions);
    // First the potted pieces leave the board, then the returned ones come back. The other way
    // round, a piece that was potted and given back would vanish.
    for (const int piece : shot.pottedCarromen) std::erase(board, piece);
    // judgeShot also carries score forward, so turn and winner for the next round of the loop come
    // from this call.
    for (const int piece : judgeShot(score, shot.pottedCarromen, false).returned)
      if (piece != 0) board.push_back(piece);
    ScoreUpdateStruct update;
    update.tableId = kTable;
    say(MSG_SCORE_UPDATE_RECEIVED, update);
  }
  WinnerReceivedStruct winner;
  // Bob is named whoever won by the test's own score, so that the match ends as a defeat for Ann
  // and the offer of chips appears.
  winner.winnerJid = kBob;
  say(MSG_WINNER_RECEIVED, std::string(kTable), winner);
  EXPECT_EQ(navigator.currentScreen, REMATCH_SCREEN);
  EXPECT_EQ(dialogs.currentDialogQueue.back().type, DialogManagerUI::dialogType::WANT_MORE_CHIPS);
}

// The connection is dropped, and the table as it comes back is played on.
TEST_F(OnlineMatchTest, ALostReplyDoesNotEndTheMatch) {
  int logouts = 0;
  app.OnLoggedOutHit.add([&] { ++logouts; });
  sit("waiting_player_turn");
  const auto shoot = [&] { match.sendStrikerShot("my shot", {}, {}, 2, {}, 0, false, {}, false); };
  shoot();
  // A second request has to wait behind the unanswered shot, since only a waiting request starts
  // the count that drops the connection.
  match.PlayAgain();
  // One millisecond more than a request may wait.
  advanceClock(20001);
  sayTurn(kBob, 5);  // waits for the reply that never comes
  EXPECT_EQ(logouts, 1);
  EXPECT_FALSE(navigator.GetIsMyTurn());

  // The table comes back afresh and the old shot no longer blocks the queue. Turn 5 can be told
  // again, and a new shot gets its answer without a second logout.
  sit("waiting_player_turn");
  sayTurn(kAnn, 5);
  EXPECT_TRUE(navigator.GetIsMyTurn());
  shoot();
  SendShotData shot;
  shot.activeCarromenPositions = "my shot";
  say(MSG_STRIKER_SHOT_SUCCESS, shot);
  EXPECT_EQ(CarromGame::getInstance()->getLastState(), "my shot");
  EXPECT_EQ(logouts, 1);
}

// What comes before the end is still shown; a reason ends the table at once.
TEST_F(OnlineMatchTest, AClosedTableIsCleanlyOver) {
  sit("show_info");
  frames(250);
  sayTurn(kBob, 1);
  SendShotData shot;
  shot.shotTime = 1;
  // An open request normally holds pushes back. The end of the table must get through all the
  // same.
  match.signalGetPlayerInfo(kTable, kBob);  // never answered
  say(MSG_STRIKER_SHOT_RECEIVED, std::string(kTable), shot);
  close("");
  // say() has run only three frames, so the replay of a shot that lasts 1 is still going on and
  // the game has to stay until it is over. Sixty frames later it is gone.
  EXPECT_NE(CarromGame::getInstance(), nullptr);
  frames(60);
  EXPECT_EQ(CarromGame::getInstance(), nullptr);
  EXPECT_FALSE(controller.enabled());
  // There is no table any more that could take this turn, and the message must do no harm.
  sayTurn(kAnn, 3);  // too late

  sit("show_info");
  frames(3);
  EXPECT_TRUE(controller.enabled());
  match.signalGetPlayerInfo(kTable, kBob);
  // With a reason nothing is waited for: the game is gone within the three frames of say(), and
  // the text is told in a dialog.
  close("You were away for too long");
  EXPECT_EQ(CarromGame::getInstance(), nullptr);
  EXPECT_FALSE(controller.enabled());
  EXPECT_EQ(dialogs.currentDialogQueue.back().descriptionText, "You were away for too long");
}

TEST_F(OnlineMatchTest, OneTableAfterAnother) {
  // In the first round the awaited table arrives, in the second a different one. In both the
  // waiting has to end with that arrival.
  for (const std::string next : {"private@game", "table9@game"}) {  // the private one may be full
    sit("show_info");
    match.setToJoinTableId(Jid("private@game"));
    close("gone");
    EXPECT_NE(CarromGame::getInstance(), nullptr) << "the next table takes its place";
    say(MSG_LEAVE_SUCCESS, std::string(kTable));
    EXPECT_EQ(navigator.currentScreen, MULTI_PLAYER);
    CarromTableData table = onlineTable();
    table.tableId = next;
    say(MSG_TABLE_INFORMATION_RECEIVED, table);
    say(MSG_TABLE_SEAT_UPDATE_RECEIVED, next, SeatInfoStruct{}, true, std::string("full"), std::string());
    // The closing table is removed at once this time. Had the id to join been kept, the game would
    // have stayed as it did after "gone".
    EXPECT_EQ(CarromGame::getInstance(), nullptr) << "nothing waits to be joined any more";
  }
}

TEST_F(OnlineMatchTest, TheAnswerToLeavingMovesOnlyWhoIsStillAtTheTable) {
  // Gives the screen on which the player stands after the service has confirmed the leaving.
  const auto answeredOn = [&](screenItendifier screen, bool tableClosed) {
    sit("show_info");
    if (tableClosed) close("gone");
    // Set after sitting down and closing, because both of these may switch the screen themselves.
    navigator.currentScreen = screen;
    navigator.previousScreen = MULTI_PLAYER;
    say(MSG_LEAVE_SUCCESS, std::string(kTable));
    return navigator.currentScreen;
  };
  for (const bool closed : {false, true}) {
    SCOPED_TRACE(closed ? "closed before the answer" : "still open");
    // These four belong to the table, so the player is led away from them. Whoever has already
    // gone elsewhere is left there.
    for (const auto own : {MATCH_MAKING_SCREEN, SEARCH_OPPONENT_MODE_SCREEN, GAMEPLAY_SCREEN, REMATCH_SCREEN})
      EXPECT_EQ(answeredOn(own, closed), MULTI_PLAYER) << static_cast<int>(own);
    for (const auto other :
         {MAIN_SCREEN, STORE_SCREEN_V2, SETTING_SCREEN, ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN})
      EXPECT_EQ(answeredOn(other, closed), other);
    EXPECT_EQ(answeredOn(PROMOTION_SCREEN, closed), MULTI_PLAYER) << "there is nothing to promote";
  }

  sit("show_info");
  // An answer about a table that was left earlier must neither move the player nor switch off the
  // present one.
  say(MSG_LEAVE_SUCCESS, std::string("earlier@game"));
  EXPECT_EQ(navigator.currentScreen, MATCH_MAKING_SCREEN);
  EXPECT_TRUE(controller.enabled());
}

TEST_F(OnlineMatchTest, MoneyArrivesWithItsNotice) {
  // The fields go by position. The "4" becomes the level, while "x" is no number and leaves the
  // experience at 70.
  const auto push = [&](const char* message, const std::string& money, const std::string& gems) {
    say(MSG_PLAYER_MONEY_UPDATE_RECEIVED, money, gems, std::string(message), std::string("4"),
        std::string("x"), std::string(), GameFeatureData{}, updateMoneyStruct{},
        std::vector<CarromLevelStruct>(2), std::string("500"));
  };
  CurrentUser& user = *app.CurrentUser;
  user.Money = 1000;
  user.gems = 5;
  user.Xp = 70;
  // The rows build on each other, because a notice tells the difference to the amount before. For
  // the combo that is 1501 - 1500 = 1 chip and 10 - 9 = 1 diamond, for the achievement 1601 - 1501
  // = 100 chips. "many" can't be read as a number and leaves the 10 diamonds.
  const struct {
    const char* message;
    const char *money, *gems;
    std::int64_t chips;
    int diamonds;
    const char* notice;
  } cases[] = {
      {"Chips", "1500", "5", 1500, 5, "Congratulations! Your last purchase of 500 chips was successful."},
      {"Diamonds", "", "9", 1500, 9, "Congratulations! Your last purchase of 4 diamonds was successful."},
      {"ChipsDiamonds", "1501", "10", 1501, 10,
       "Congratulations! Your last purchase of combo(chips : 1 and Diamonds : 1) was successful."},
      {"Achievement", "1601", "many", 1601, 10, "Congratulations! you  have been awarded by 100 chips"},
      {"welcome back", "7", "8", 7, 8, nullptr},
  };
  for (const auto& one : cases) {
    // Emptied so that the front dialog is the one of this message, and so that the last row can
    // show that an unknown message brings none.
    dialogs.currentDialogQueue = {};
    push(one.message, one.money, one.gems);
    EXPECT_EQ(user.Money(), one.chips);
    EXPECT_EQ(user.gems(), one.diamonds);
    ASSERT_EQ(dialogs.currentDialogQueue.empty(), one.notice == nullptr) << one.message;
    if (one.notice) {
      EXPECT_EQ(dialogs.currentDialogQueue.front().descriptionText, one.notice);
    }
  }
  EXPECT_EQ(user.Level(), 4);
  EXPECT_EQ(user.Xp(), 70);
  EXPECT_EQ(match.getLevels().size(), 2u);

  // A promotion may take over the main screen but not interrupt someone at a table. The first pair
  // is written out because the type of the others follows from it.
  for (const auto& [from, to] : {std::pair(MAIN_SCREEN, PROMOTION_SCREEN),
                                 {GAMEPLAY_SCREEN, GAMEPLAY_SCREEN},
                                 {MATCH_MAKING_SCREEN, MATCH_MAKING_SCREEN},
                                 {REMATCH_SCREEN, REMATCH_SCREEN}}) {
    navigator.currentScreen = from;
    push("", "7", "8");
    EXPECT_EQ(navigator.currentScreen, to);
  }
}

TEST_F(OnlineMatchTest, ChatLinesReachTheTableOrADialog) {
  sit("show_info");
  const auto& lines = CarromGame::getInstance()->getTableChatVector();
  // One line comes from Bob's device, the other through the table's room under his nickname. Both
  // have to find the same player.
  match.OnMessageReceived(Jid(kBob + std::string("/phone")), "hello", {}, false);
  match.OnMessageReceived(Jid(kTable + std::string("/bob")), "to all", {}, false);
  ASSERT_EQ(lines.size(), 2u);
  for (const auto& line : lines) EXPECT_EQ(line.m_playerName, "Bob");
  EXPECT_TRUE(dialogs.currentDialogQueue.empty());
  controller.Destroy();
  match.OnMessageReceived(Jid(kBob), "unseen", {}, false);
  EXPECT_TRUE(dialogs.currentDialogQueue.empty()) << "who sits at the table is no stranger";
  controller.setEnabled(false);
  controller.setEnabled(true);
  match.OnMessageReceived(Jid("eve@guests"), "buy this", {}, false);
  // Still two: neither the line that came without a controller nor the stranger's was added to the
  // table's chat.
  EXPECT_EQ(lines.size(), 2u);
  EXPECT_EQ(dialogs.currentDialogQueue.back().descriptionText, " says: buy this");
}

TEST_F(OnlineMatchTest, WhoBlockedTheChatIsSaid) {
  const char* const byMe = "You have blocked the chat. Unblock to enable the chat feature.";
  const char* const byBob = "Opponent has blocked your chat.";
  CarromTableData table = onlineTable();
  // Both sides block each other, and then the own block is the one that is told. Bob's message
  // appears as soon as Ann's block is lifted.
  table.playerInfo[0].isChatBlocked = table.playerInfo[1].isChatBlocked = true;
  say(MSG_TABLE_INFORMATION_RECEIVED, table);
  CarromGame& game = *CarromGame::getInstance();
  EXPECT_EQ(game.chatBlockMsg, byMe);
  say(MSG_BLOCK_CHAT_SUCCESS, std::string("False"));
  EXPECT_EQ(game.chatBlockMsg, byBob);
  EXPECT_FALSE(game.isOpponentChatBlocked);
  // An answer that is neither true nor false leaves the block as it was.
  say(MSG_BLOCK_CHAT_SUCCESS, std::string("perhaps"));
  EXPECT_FALSE(game.isOpponentChatBlocked);
  say(MSG_CHAT_BLOCKED_INFO, false, std::string("Bob talks again"), std::string(kBob));
  EXPECT_FALSE(game.getPlayerAtIndex(2)->isChatBlock);
}

TEST_F(OnlineMatchTest, ASkippedLevelIsMarked) {
  auto& campaign = shell.SinglePLayerCampaign;
  const auto world = make<SinglePlayerCampaignWorld>();
  world->LevelDataList = Handles<SinglePlayerCampaignInfoData>{make<SinglePlayerCampaignInfoData>(),
                                                               make<SinglePlayerCampaignInfoData>()};
  campaign.World = Handles<SinglePlayerCampaignWorld>{world};
  // World and level are text and count from one, so "1" and "2" mean the first world and its entry
  // [1].
  match.OnHandleSkipCurrentDataSuccess("1", "2", "3", {});
  EXPECT_EQ(world->LevelDataList()[1]->starRating, 3);
  EXPECT_EQ(campaign.CurrentLevel, 3);
  // A rating that is no number leaves the stars that are there.
  match.OnHandleSkipCurrentDataSuccess("1", "2", "a lot", {});
  EXPECT_EQ(world->LevelDataList()[1]->starRating, 3);
  // There is just one world, so "2" points past the end. A level that is no number ends in the
  // same exception.
  EXPECT_THROW(match.OnHandleSkipCurrentDataSuccess("2", "1", "3", {}), std::out_of_range);
  EXPECT_THROW(match.OnHandleSkipCurrentDataSuccess("1", "x", "3", {}), std::out_of_range);
}
