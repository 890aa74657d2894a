/*
 * Plays whole matches against a game service on this machine, with a second client as the
 * opponent. The game finds a table first, the opponent then joins it, and the tests check the way
 * back after a lost connection, the chat and the chosen bet. Service and clients work in real
 * time, so the tests wait for conditions with until() and don't count frames.
 */
#include <atomic>
#include <chrono>
#include <thread>

#include "game/WholeGame.h"
#include "match/CarromGame.h"
#include "server/StandardAnswers.h"
#include "service/CarromJabber.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/navigation/OutGameParent.h"

using namespace carrom;
using enum screenItendifier;

namespace {

// Has to come before WholeGame among the base classes: bases are built in that order, so the
// service is running when its port is passed on, and it is taken down after the game.
struct Service {
  server::GameService service;
  Service() {
    service.run([this] {
      server::addStandardAnswers(service, {std::chrono::milliseconds(300), std::chrono::milliseconds(40000)});
    });
  }
};

// The game and a service on this machine, at the speed of a player.
class PlayOnlineTest : private Service, public WholeGame {
 protected:
  PlayOnlineTest() : WholeGame(service.port()) {}

  template <class Condition>
  void until(const Condition& condition) {
    // Up to 3600 frames with a pause of 16 ms, so it gives up after a little less than a minute at
    // the earliest. The assertion ends this wait but not the test that called it.
    for (int left = 60 * 60; !condition(); --left) {
      ASSERT_GT(left, 0);
      frames(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }
  }
  static MainApp& core() { return *MainApp::m_mainApp; }

  // Somebody else, who wants to play as well.
  XmppClientSettings bob() const {
    XmppClientSettings settings;
    settings.User = "bob";
    settings.Pass = "secret";
    settings.Host = "guests.localhost";
    settings.Resource = "Carrom";
    settings.Server = TalkSocketAddress::CreateTalkSocketAddress("127.0.0.1", service.port());
    return settings;
  }
  // From the lobby: I look for a match first, then the other one does.
  void meet(CarromJabber& opponent) {
    pass(1.3f);
    press("Play Black and white");
    // The table must exist before the opponent looks for one, or the two could open a table each.
    until([] { return !core().m_tableId.empty(); });
    // Added before the login, so the event can't be missed.
    opponent.LoggedIn.add(
        [&opponent] { opponent.JoinPublicTable(0, "", "android", false, "blackandwhite"); });
    opponent.DoLogin();
  }
};

}  // namespace

TEST_F(PlayOnlineTest, AGuestFindsAnOpponentAndComesBackToTheTableAfterALostConnection) {
  until([] { return core().IsLoggedIn() && core().chips() > 0; });
  EXPECT_TRUE(core().isCurrentUser(core().CurrentUser->FriendJid()));
  EXPECT_EQ(core().CurrentUser->FriendJid->Domain(), "guests.localhost");
  pass(1);
  press("PlayOnline");
  CarromJabber opponent(bob());
  meet(opponent);
  until([] { return navigator().currentScreen == GAMEPLAY_SCREEN; });
  // A copy, to be compared with the table that the game holds after the connection was lost.
  const std::string table = core().m_tableId;
  EXPECT_EQ(CarromGame::getInstance()->getPlayerAtIndex(2)->contact->FriendJid->Node(), "bob");

  core().DoLogout(false);
  // Without this wait the next one could be satisfied by the old connection.
  until([] { return !core().IsLoggedIn(); });
  until([] { return core().IsLoggedIn(); });
  pass(1);
  until([] { return navigator().currentScreen == GAMEPLAY_SCREEN && CarromGame::getInstance(); });
  EXPECT_EQ(core().m_tableId, table);
  until([] { return !DialogManagerUI::isDialogShown; });

  // Also who didn't want to wait for the connection is taken back.
  core().DoLogout(false);
  until([] { return !core().IsLoggedIn(); });
  MainApplication::mApp->playOffline();
  // Playing offline leads to the main screen at once; the table takes the player back when the
  // connection returns.
  EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
  until([] { return navigator().currentScreen == GAMEPLAY_SCREEN && CarromGame::getInstance(); });
  EXPECT_EQ(core().m_tableId, table);
}

TEST_F(PlayOnlineTest, WhatTheOpponentSaysIsShownInABubble) {
  AppSettings::Instance().isChatON = true;
  until([] { return core().IsLoggedIn() && core().chips() > 0; });
  navigator().OpenMultiplayerScreen();
  CarromJabber opponent(bob());
  meet(opponent);
  until([] { return shown("ChatButton"); });

  // Sent once the chat button is there. The text has to appear as it was typed, its markup neither
  // obeyed nor removed.
  opponent.SendMessage(core().MyId(), "<b>Good luck</b> & fun", core().m_tableId);
  until([] { return shown("chatMessage"); });
  EXPECT_EQ(text("chatMessage"), "<b>Good luck</b> & fun");
  EXPECT_EQ(text("chatMessage/Sender"), CarromGame::getInstance()->opponent()->contact->FriendName());
}

TEST_F(PlayOnlineTest, TheTableHasTheBetThatWasChosenForAnybodyOrForAFriend) {
  until([] { return core().IsLoggedIn() && !core().getAppDelegate().getLevels().empty(); });
  // Declared before the client whose handler writes to it, so it is still there when the client
  // goes, and atomic because the handler may run on another thread.
  std::atomic<bool> isThere = false;
  CarromJabber challenged(bob());
  challenged.LoggedIn.add([&] { isThere = true; });
  challenged.DoLogin();
  until([&] { return isThere.load(); });

  for (const bool challenge : {false, true}) {
    navigator().OpenMultiplayerScreen();
    pass(1.3f);
    press("PlayPotTheQueen");
    OutGameParent& setUp = *OutGameParent::m_OutGameParent;
    // The mode below is set in both rounds but counts only for a friend: the public table keeps
    // "potthequeen", from the button that was pressed.
    setUp.IsChallengeFriend = challenge;
    setUp.TableData_.friendId_ = "bob@guests.localhost";
    setUp.gameMode = "blackandwhite";
    press("Plus");
    ASSERT_EQ(text("BetAmount"), "500");
    press("PlayBet");
    // My own seat is enough for these checks; the challenged friend doesn't have to sit down.
    until([] { return CarromGame::getInstance() && CarromGame::getInstance()->myPlayer(); });
    EXPECT_EQ(CarromGame::getInstance()->betAmount, 500);
    EXPECT_EQ(CarromGame::getInstance()->gameType_, challenge ? "blackandwhite" : "potthequeen");
    press("Back");
    until([] { return navigator().currentScreen == MULTI_PLAYER; });
  }
}
