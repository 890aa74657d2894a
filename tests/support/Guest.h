/*
 * Logs a player in through the game's own client and turns what its events report into short lines
 * in one record, which a test can wait for or compare in order. The handlers are added in the
 * constructor, ahead of logIn, so the login itself is heard too. Calls such as join and shoot
 * return nothing; what comes of them shows up later as lines in told.
 */
#pragma once

#include "service/CarromJabber.h"
#include "support/Told.h"

namespace carrom::testing {

// A guest at the service, with all that a match tells them.
struct Guest {
  // Both stand before jabber, so they are built before it and destroyed after it; its handlers
  // write into them.
  Record<std::string> told, opponents;  // the second: who sits in the second seat
  CarromJabber jabber;

  Guest(std::uint16_t port, const std::string& name, const std::string& password = "secret")
      : jabber(settings(port, name, password)) {
    jabber.LoggedOut.add([this](auto&) { told.add("out"); });
    note(told, "no table", jabber.OnJoinError);
    jabber.OnTableSeatUpdateReceived.add([this](auto&, auto&, bool closes, auto&...) {
      if (closes) told.add("closed");
    });
    jabber.LoggedIn.add([this] { told.add("in"); });
    note(told, "joined", jabber.OnJoinSuccess);
    note(told, "left", jabber.OnPlayerLeaveTableSuccess);
    note(told, "shot", jabber.OnStrikerShotReceived);
    note(told, "refused", jabber.OnStrikerShotError);
    jabber.OnTableInformationReceived.add([this](const CarromTableData& table) {
      // Comes before the line in told, so whoever has heard a table "with 2" finds the opponent
      // already here. Repeated messages repeat the name.
      if (table.playerInfo.size() == 2) opponents.add(table.playerInfo[1].playerName);
      told.add("table " + std::to_string(static_cast<int>(table.tableState)) + " with " +
               std::to_string(table.playerInfo.size()));
    });
    jabber.OnPlayerTurnReceived.add([this](const CarromPlayerTurnStruct& turn) {
      told.add("turn " + std::to_string(turn.turnNumber) + " of " + Jid(turn.m_player).Node());
    });
    jabber.OnScoreUpdateReceived.add([this](const ScoreUpdateStruct& score) {
      told.add("score " + std::to_string(score.playerInfo.at(0).playerScore) + ":" +
               std::to_string(score.playerInfo.at(1).playerScore));
    });
    jabber.OnWinnerReceived.add([this](const std::string&, const WinnerReceivedStruct& winner) {
      told.add("winner " + Jid(winner.winnerJid).Node() + " " + std::to_string(winner.money));
    });
    jabber.OnAimDataReceived.add(
        [this](const std::string&, const StrikerAimData& aim) { told.add("aim by " + aim.sender.Node()); });
    note(told, "again", jabber.OnPlayAgain);
    jabber.OnPlayerUpdateMoneyReceived.add(
        [this](const std::string& money, auto&...) { told.add("owns " + money); });
  }
  static XmppClientSettings settings(std::uint16_t port, const std::string& name,
                                     const std::string& password) {
    XmppClientSettings settings;
    settings.User = name;
    settings.Pass = password;
    settings.Host = "guests.localhost";
    settings.Resource = "Carrom";
    settings.Server = TalkSocketAddress::CreateTalkSocketAddress("127.0.0.1", port);
    return settings;
  }
  // Looks through all lines since the start, so an old one counts at once. The wait also returns
  // when its sixty seconds are over, and the second look tells a match from that.
  bool hears(const std::string& line) {
    const auto has = [&](const auto& all) { return std::find(all.begin(), all.end(), line) != all.end(); };
    return has(told.waitFor(has));
  }
  // An "out" doesn't end the wait, so a failed login gives false only after the full time.
  bool logIn() {
    jabber.DoLogin();
    return hears("in");
  }
  void join(std::int64_t stake, const std::string& rules = "freestyle") {
    jabber.JoinPublicTable(stake, "", "android", true, rules);
  }
  void shoot(const Jid& table, std::vector<int> potted) {
    SendShotData shot;
    shot.pottedCarromen = std::move(potted);
    shot.carromenState = CarromenState::POTTED_STATE;
    jabber.StrikerShot(table, shot);
  }
};

}  // namespace carrom::testing
