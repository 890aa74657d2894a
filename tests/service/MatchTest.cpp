#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "engine/Storage.h"
#include "server/StandardAnswers.h"
#include "service/CarromJabber.h"
#include "support/Told.h"

using namespace carrom;
using namespace carrom::testing;
using server::GameService;
using ::testing::Contains;
using ::testing::ElementsAre;

namespace {

// A guest at the service, with all that a match tells them.
struct Guest {
  Record<std::string> told;
  CarromJabber jabber;

  Guest(std::uint16_t port, const std::string& name) : jabber(settings(port, name)) {
    jabber.LoggedIn.add([this] { told.add("in"); });
    note(told, "joined", jabber.OnJoinSuccess);
    note(told, "left", jabber.OnPlayerLeaveTableSuccess);
    note(told, "shot", jabber.OnStrikerShotReceived);
    note(told, "refused", jabber.OnStrikerShotError);
    jabber.OnTableInformationReceived.add([this](const CarromTableData& table) {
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
  static XmppClientSettings settings(std::uint16_t port, const std::string& name) {
    XmppClientSettings settings;
    settings.User = name;
    settings.Pass = "secret";
    settings.Host = "guests.localhost";
    settings.Resource = "Carrom";
    settings.Server = TalkSocketAddress::CreateTalkSocketAddress("127.0.0.1", port);
    return settings;
  }
  bool hears(const std::string& line) {
    const auto has = [&](const auto& all) { return std::find(all.begin(), all.end(), line) != all.end(); };
    return has(told.waitFor(has));
  }
  void shoot(const Jid& table, std::vector<int> potted) {
    SendShotData shot;
    shot.pottedCarromen = std::move(potted);
    shot.carromenState = CarromenState::POTTED_STATE;
    jabber.StrikerShot(table, shot);
  }
};

}  // namespace

// Two guests find each other at the service and play a match to its end, then ask for another.
TEST(Match, IsPlayedOverTheService) {
  TemporaryFolder folder;
  engine::setDataDirectory(folder.path);
  GameService service;
  service.run([&] { server::addStandardAnswers(service, {.introduction = std::chrono::milliseconds(1)}); });
  Guest ann(service.port(), "ann"), bob(service.port(), "bob");
  for (Guest* guest : {&ann, &bob}) {
    guest->jabber.DoLogin();
    ASSERT_TRUE(guest->hears("in"));
  }
  const Jid table("table1@game.localhost");
  ann.jabber.JoinPublicTable(100, "", "android", true, "freestyle");
  ASSERT_TRUE(ann.hears("joined 'table1@game.localhost'"));
  ASSERT_TRUE(ann.hears("table 0 with 1"));
  bob.jabber.JoinPublicTable(100, "", "android", true, "freestyle");
  ASSERT_TRUE(bob.hears("table 1 with 2"));  // both are introduced
  ASSERT_TRUE(bob.hears("turn 1 of ann"));
  ASSERT_TRUE(ann.hears("turn 1 of ann"));

  bob.shoot(table, {1});
  EXPECT_TRUE(bob.hears("refused 'It is not your turn.' no"));
  ann.jabber.aimStriker(Jid("bob@guests.localhost/Carrom"), table, {{1}, {2}, {3}});
  EXPECT_TRUE(bob.hears("aim by ann"));
  ann.shoot(table, {});
  EXPECT_TRUE(bob.hears("shot 'table1@game.localhost'  [] POTTED_STATE 0 0"));
  EXPECT_TRUE(ann.hears("score 0:0"));
  ASSERT_TRUE(bob.hears("turn 2 of bob"));
  bob.shoot(table, {1, 2, 3, 4, 5, 6, 7, 8});
  EXPECT_TRUE(ann.hears("score 0:160"));
  EXPECT_TRUE(ann.hears("winner bob 9900"));
  EXPECT_TRUE(bob.hears("winner bob 10100"));
  EXPECT_TRUE(bob.hears("owns 10100"));

  ann.jabber.PlayAgain(table);
  ASSERT_TRUE(bob.hears("again table1@game.localhost 'ann@guests.localhost/Carrom'"));
  bob.jabber.PlayAgain(table);
  const auto again = [](const auto& all) { return std::count(all.begin(), all.end(), "turn 1 of ann") == 2; };
  EXPECT_TRUE(again(bob.told.waitFor(again)));

  ann.jabber.LeaveCarromTable(table.Str());
  EXPECT_TRUE(ann.hears("left 'table1@game.localhost'"));
  EXPECT_TRUE(bob.hears("winner bob 10200"));
}
