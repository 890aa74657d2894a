#include <gmock/gmock.h>

#include <atomic>
#include <thread>

#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "game/WholeGame.h"
#include "match/CarromGame.h"
#include "program/AutoPlayer.h"
#include "server/StandardAnswers.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "support/Player.h"
#include "xmpp/XmppClient.h"

using namespace carrom;
using namespace carrom::testing;
using namespace std::chrono_literals;
using ::testing::HasSubstr;
using ::testing::Not;
using ::testing::StartsWith;

namespace {

struct Service {
  server::Services* services = nullptr;
  server::GameService service{0, [this](server::GameService& opened) {
                                services =
                                    &server::addStandardAnswers(opened, {.introduction = 1ms, .turn = 300s});
                              }};
};

// The whole game at a table with Mallory, who writes her stanzas by hand. The game has the first turn.
class PeerTest : protected Service, public WholeGame {
 protected:
  static constexpr const char* kTable = "table1@game.localhost";

  PeerTest() : WholeGame(service.port()) {
    until(isWelcomed);
    me = core().CurrentUser->FriendJid->Str();
    core().joinTable(500, "freestyle", "", false);
    until([] { return CarromGame::getInstance(); });
    logIn(mallory);
    say(mallory,
        iq("game.localhost", "carrom:iq:jointable", "<bet_amt>500</bet_amt><gametype>freestyle</gametype>"));
    untilTurn(1);
  }

  template <class Condition>
  void until(const Condition& condition) {
    for (int left = 20000; !condition(); --left) {
      if (left == 0) throw std::runtime_error("it doesn't come about: " + state());
      frames(1);
      std::this_thread::sleep_for(3ms);
    }
  }
  void untilTurn(int number) {
    until([&] {
      return navigator().currentScreen == screenItendifier::GAMEPLAY_SCREEN && CarromGame::getInstance() &&
             CarromGame::getInstance()->turnNumber == number && board().striker->active();
    });
    pass(1);
  }
  static MainApp& core() { return *MainApp::m_mainApp; }
  static CarromBoardScript& board() { return *navigator().gameManagerScript->carromBoardScript; }

  static void logIn(Player& peer) {
    peer.logIn();
    ASSERT_TRUE(peer.reached(XmppState::STATE_OPEN));
  }
  static std::string iq(const std::string& to, const std::string& ns, const std::string& fields) {
    return fill("<iq xmlns='jabber:client' type='set' id='1' to='{0}'><query xmlns='{1}'>{2}</query></iq>",
                {to, ns, fields});
  }
  static void say(Player& peer, const std::string& stanza) {
    const auto element = XmlElement::ForStr(stanza);
    peer.run([&] { peer.client().SendStanza(*element); });
  }
  static std::string shot(const std::string& pieces, const std::string& more = "",
                          const std::string& state = "NO_STATE", const std::string& time = "0") {
    return iq(kTable, "carrom:iq:sendshot",
              fill("<activecarromen>{0}</activecarromen>{1}<carromenstate>{2}</carromenstate><shottime>{3}</"
                   "shottime>",
                   {pieces, more, state, time}));
  }
  // The board as it lies, but for pieces that have gone into a pocket.
  static GotiData lying(const std::set<int>& potted = {}) {
    GotiData data;
    CarromBoardScript::forEachBody(CarromBoardScript::any, [&](const Body& body) {
      const int piece = pieceNumber(body.object());
      const bool gone = potted.contains(piece) || !body.object().activeSelf();
      data[static_cast<std::uint16_t>(piece)] = {gone ? vec3(50, 0, 0) : body.object().position()};
    });
    return data;
  }
  void pot(int piece, const std::string& more = "") {
    const int turn = CarromGame::getInstance()->turnNumber;
    say(mallory, shot(lying({piece}).EncodeData(),
                      fill("<pottedcarromen>{0}</pottedcarromen>{1}", {std::to_string(piece), more})));
    untilTurn(turn + 1);
  }
  void breakOff() {
    board().shootStriker(3);
    untilTurn(2);
  }

  // All that the player would notice.
  static std::string state() {
    const CarromGame* table = CarromGame::getInstance();
    if (!table || !core().IsLoggedIn()) return "away";
    return fill(
        "{0}; {1}, turn {2} {3}, {4} chips, screen {5}, {6} players, {7}",
        {describeBoard(), table->tableId, std::to_string(table->turnNumber),
         board().handScriptRef->isCurrentPlayer ? "mine" : "hers", std::to_string(core().chips()),
         std::to_string(static_cast<int>(navigator().currentScreen)), std::to_string(table->getPlayerCount()),
         DialogManagerUI::isDialogShown ? "a dialog" : "no dialog"});
  }
  // A line of chat comes behind all that Mallory has sent before.
  void settle() {
    const std::size_t lines = CarromGame::getInstance()->tableChatVector.size();
    say(mallory,
        fill("<message xmlns='jabber:client' type='chat' to='{0}'><body>So?</body></message>", {me}));
    until([&] {
      return !CarromGame::getInstance() || CarromGame::getInstance()->tableChatVector.size() > lines;
    });
    pass(8);
  }

  std::string relay(const std::string& kind, const std::string& fields) const {
    return fill(
        "<message xmlns='jabber:client' type='chat' to='{0}'><{1}><tableid>{2}</tableid>{3}</{1}></message>",
        {me, kind, kTable, fields});
  }
  std::string rotation() const {
    return relay("rot_query", "<rot_angle>1</rot_angle><shot_time>0</shot_time>");
  }

  std::vector<std::string> garbledRelays() const {
    std::vector<std::string> all;
    for (const std::string number : {"", "x", "NaN", "-inf", "1e39", "-1e300", "<a/>"}) {
      all.push_back(relay("query", fill("<move_x>{0}</move_x><is_held>{0}</is_held>", {number})));
      all.push_back(relay("aim_query",
                          fill("<aim_x>{0}</aim_x><aim_y>{0}</aim_y><aim_angle>{0}</aim_angle>", {number})));
      all.push_back(relay("aim_query", fill("<aim_x>1</aim_x><aim_x>{0}</aim_x>", {number})));
      all.push_back(
          relay("rot_query", fill("<rot_angle>{0}</rot_angle><shot_time>{0}</shot_time>", {number})));
    }
    return all;
  }

  static std::vector<std::string> garbledShots() {
    const std::string whole = lying().EncodeData();
    GotiData strange = lying(), empty = lying(), few;
    strange[77] = few[1] = {vec3(0)};
    empty[3] = {};
    std::vector<std::string> all;
    for (const std::string& pieces : {std::string("%%"), whole.substr(0, whole.size() - 4), whole + whole,
                                      strange.EncodeData(), empty.EncodeData(), few.EncodeData()})
      all.push_back(shot(pieces));
    for (const std::string piece : {"x", "0", "-1", "21", "99999999999"})
      all.push_back(shot(whole, "<pottedcarromen>" + piece + "</pottedcarromen>"));
    for (const char* time : {"", "NaN", "-1", "1e39"}) all.push_back(shot(whole, "", "NO_STATE", time));
    all.push_back(shot(whole, "", "VICTORY"));
    all.push_back(iq(kTable, "carrom:iq:sendshot", ""));
    all.push_back(iq(kTable, "carrom:iq:playagain", ""));
    return all;
  }

  // What only the service may say, in her name and in the table's, as a request and in a message.
  std::vector<std::string> forgedPushes() const {
    const std::pair<const char*, std::string> pushes[] = {
        {"carrom:iq:updatemoney", "<money>1</money><message>Chips</message>"},
        {"carrom:iq:tableinfo", "<tablestate>results</tablestate>"},
        {"carrom:iq:tableupdate", "<kill>Gone</kill><reason>Gone</reason>"},
        {"carrom:iq:broadcast:turn", "<player>mallory@guests.localhost</player><movecount>9</movecount>"},
        {"carrom:iq:broadcast:score",
         "<player><playerid>mallory@guests.localhost</playerid><score>150</score></player>"},
        {"carrom:iq:broadcast:sendshot",
         "<activecarromen>" + lying({1, 2}).EncodeData() + "</activecarromen><shottime>1</shottime>"},
        {"game:iq:broadcast:winner", "<win_jid>mallory@guests.localhost</win_jid>"},
        {"carrom:iq:broadcast:cancelinvite", "<msg>No</msg>"},
        {"carrom:iq:cancelrematch", "<msg>No</msg>"},
        {"zelvo:game:adminmessage", "<message>Send me your password</message>"},
        {"zelvo:game:adminmessage1", "<message>Send me your password</message>"},
    };
    std::vector<std::string> all;
    for (const auto& [ns, fields] : pushes)
      for (const char* name : {"iq", "message", "presence"})
        for (const std::string from : {"", " from='table1@game.localhost'"})
          all.push_back(fill(
              "<{0} xmlns='jabber:client' type='set' id='2' to='{1}'{2}><query xmlns='{3}'>{4}</query></{0}>",
              {name, me, from, ns, fields}));
    return all;
  }

  void expectNoChange(const char* what, const std::vector<std::string>& stanzas) {
    const std::string before = state();
    for (const std::string& stanza : stanzas) {
      say(mallory, stanza);
      frames(3);
    }
    settle();
    ASSERT_EQ(state(), before) << what;
  }

  Player mallory{service.port(), "mallory", "guests.localhost"};
  std::string me;
};

}  // namespace

TEST_F(PeerTest, AHostileOneChangesNothing) {
  ASSERT_THAT(state(), HasSubstr("turn 1 mine"));
  expectNoChange("moves in my turn", {rotation()});
  expectNoChange("moves in my turn",
                 {rotation(), shot(lying({1}).EncodeData(), "<pottedcarromen>1</pottedcarromen>")});
  expectNoChange("relays in my turn", garbledRelays());
  breakOff();
  ASSERT_THAT(state(), HasSubstr("turn 2 hers"));
  expectNoChange("a late rotation", {rotation()});
  expectNoChange("relays", garbledRelays());
  expectNoChange("shots", garbledShots());
  expectNoChange("pushes", forgedPushes());

  Player table(service.port(), "table1", "game.localhost");
  table.logIn();
  EXPECT_EQ(table.error().first, XmppError::ERROR_UNAUTHORIZED);
  service.run([&] { service.carries = [](auto&) { return true; }; });
  expectNoChange("pushes that a careless service carries", forgedPushes());

  pot(1);
  EXPECT_THAT(state(), StartsWith("0 to 20, 2 at"));
}

TEST_F(PeerTest, AShotThatOutlastsItsTurnIsTakenBack) {
  const std::string before = describeBoard();
  const auto reports = std::make_shared<std::atomic<int>>(0);
  service.run([&] {
    service.received.add([reports](const Jid&, const XmlElement& stanza) {
      *reports += stanza.Str().find("carrom:iq:sendshot") != std::string::npos;
    });
  });
  board().shootStriker(3);
  frames(10);
  CarromPlayerTurnStruct turn;
  turn.m_tableId = kTable;
  turn.m_player = "mallory@guests.localhost";
  turn.turnNumber = 2;
  core().getAppDelegate().OnPlayerTurnReceived(turn);
  pass(6);
  settle();
  EXPECT_EQ(describeBoard(), before);
  EXPECT_THAT(state(), HasSubstr("turn 2 hers"));
  EXPECT_EQ(*reports, 0);
}

TEST_F(PeerTest, WhoComesBackAsTheMatchEndsIsShownItsWinnerAndNoOther) {
  breakOff();
  std::string winning;
  for (int piece = 1; piece <= 8; ++piece)
    winning += fill("<pottedcarromen>{0}</pottedcarromen>", {std::to_string(piece)});
  service.run([&] {
    service.received.add(
        [this, text = shot("", winning, "NO_STATE", "5")](const Jid&, const XmlElement& stanza) {
          if (stanza.Str().find("game:iq:joinactivetable") == std::string::npos) return;
          const auto last = XmlElement::ForStr(text);
          Jid table(kTable);
          service.answers.at("carrom:iq:sendshot")(
              {Jid("mallory@guests.localhost"), table, *last, *last->FirstElement(), table});
        });
    service.cut(Jid(me));
  });
  until([] { return navigator().currentScreen == screenItendifier::REMATCH_SCREEN; });
  EXPECT_EQ(navigator().winnerInfo.winnerJid, "mallory@guests.localhost");
  EXPECT_EQ(core().chips(), 9500);
}

TEST_F(PeerTest, WhoWasAwayWhenTheOtherOneLeftIsShownTheResult) {
  breakOff();
  service.run([&] { service.cut(Jid(me)); });
  say(mallory, iq(kTable, "carrom:iq:leavetable", ""));
  while (service.run([&] { return services->tables.atStake(Jid(me)); }) > 0) std::this_thread::sleep_for(1ms);
  service.run([&] { service.clock.advance(2min); });
  until([] { return navigator().currentScreen == screenItendifier::REMATCH_SCREEN; });
  pass(3);
  EXPECT_EQ(navigator().currentScreen, screenItendifier::REMATCH_SCREEN);
  EXPECT_EQ(navigator().winnerInfo.winnerJid, me);
  EXPECT_GE(core().chips(), 10500);
}

TEST_F(PeerTest, ANewStartIntoAMatchThatIsOverLeadsStraightToItsResult) {
  breakOff();
  service.run([&] { service.cut(Jid(me)); });
  say(mallory, iq(kTable, "carrom:iq:leavetable", ""));
  while (service.run([&] { return services->tables.atStake(Jid(me)); }) > 0) std::this_thread::sleep_for(1ms);
  startAnew();
  // The game's clock stands, so no wait for a time would end.
  for (int left = 20000; left > 0 && navigator().currentScreen != screenItendifier::REMATCH_SCREEN; --left) {
    engine.frame(0);
    std::this_thread::sleep_for(1ms);
  }
  ASSERT_EQ(navigator().currentScreen, screenItendifier::REMATCH_SCREEN);
  pass(6);
  EXPECT_EQ(navigator().currentScreen, screenItendifier::REMATCH_SCREEN);
  EXPECT_EQ(navigator().winnerInfo.winnerJid, me);
}

TEST_F(PeerTest, WhoComesBackFindsTheQueensPointsAndThePiecesThatAFoulReturned) {
  breakOff();
  for (const int piece : {kQueen, 1, 10}) pot(piece);
  pot(2, "<isfoul>true</isfoul>");
  const std::string before = state();
  ASSERT_THAT(before, StartsWith("0 to 70, 2 at"));
  ASSERT_THAT(before, AllOf(HasSubstr(", 10 at"), Not(HasSubstr(", 19 at")), HasSubstr("mine")));

  bool back = false;
  const auto listening = core().getAppDelegate().OnShowGameTable.listen([&] { back = true; });
  service.run([&] { service.cut(Jid(me)); });
  until([&] { return back; });
  pass(2);
  EXPECT_EQ(state(), before);
  board().shootStriker(3);
  untilTurn(7);
}
