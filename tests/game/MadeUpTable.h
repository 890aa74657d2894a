/*
 * Hands table news straight to the app delegate, with no service or connection involved. `seat`
 * describes the table and its players, and `giveTurn` then names who plays; both use the same
 * table id. `MainApp` and its current user must exist first.
 */
#pragma once

#include "app/MainApp.h"
#include "match/CarromGame.h"

// A table of the game service whose news a test makes up: I am Ann and play black, Bob plays white.
struct MadeUpTable {
  static constexpr const char* kId = "table7@game";
  static constexpr const char* kBob = "bob@guests";

  static std::string me() { return carrom::MainApp::m_mainApp->CurrentUser->FriendJid->Str(); }

  // Whoever isn't `kBob` becomes Ann with black. Two players give a table that shows its info; any
  // other number gives one that waits for players.
  static void seat(const std::vector<std::string>& players, const char* rules) {
    using enum carrom::ETableState;
    carrom::CarromTableData table;
    table.tableId = kId;
    table.gameType_ = rules;
    table.tableState = players.size() == 2 ? eTBLStateShowInfo : eTBLStateWaitForPlayer;
    for (const std::string& player : players) {
      carrom::PlayerInformation& one = table.playerInfo.emplace_back();
      one.playerJid = carrom::Jid(player);
      one.playerName = player == kBob ? "Bob" : "Ann";
      one.color_ = player == kBob ? "white" : "black";
      one.playerMoney = 11200;
      one.playerLevel = 9;
      one.m_betAmount = 500;
    }
    carrom::MainApp::m_mainApp->getAppDelegate().OnTableInformationReceived(table);
  }

  // The number is passed on as it is, so the test is responsible for the sequence.
  static void giveTurn(const std::string& player, int number) {
    carrom::CarromPlayerTurnStruct turn;
    turn.m_tableId = kId;
    turn.m_player = player;
    turn.turnNumber = number;
    carrom::MainApp::m_mainApp->getAppDelegate().OnPlayerTurnReceived(turn);
  }
};
