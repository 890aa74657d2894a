#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Programs.h"
#include "TemporaryFolder.h"
#include "engine/drawing/Texture.h"
#include "server/StandardAnswers.h"
#include "support/Guest.h"
#include "support/Peer.h"

using namespace carrom;
using namespace carrom::testing;
using namespace std::chrono_literals;
using ::testing::AllOf;
using ::testing::Gt;
using ::testing::HasSubstr;
using ::testing::Lt;
using ::testing::Not;

namespace {

const std::string kService = "game.localhost";

std::string times(int count, const std::string& text) {
  std::string all;
  while (count-- > 0) all += text;
  return all;
}
int countOf(const std::string& what, const std::string& text) {
  return static_cast<int>((text.size() - replaceAll(text, what, "").size()) / what.size());
}
std::string message(const std::string& to, const std::string& content, const std::string& attributes = "") {
  return "<message type='chat' to='" + to + "' " + attributes + ">" + content + "</message>";
}

// Ann, with the game's own connection, is in a match against Mallory, and has the turn. Eve and Victor sit
// nowhere.
struct Scene {
  server::Services* services = nullptr;
  server::GameService service{0, [this](server::GameService& opened) {
                                services =
                                    &server::addStandardAnswers(opened, {.introduction = 1ms, .turn = 1h});
                              }};
  const std::uint16_t port = service.port();
  Guest ann{port, "ann"};
  Peer mallory{port, "mallory"}, eve{port, "eve"}, victor{port, "victor"};
  const std::string hers = "ann@guests.localhost";

  void advance(std::chrono::milliseconds by) {
    service.run([&] { service.clock.advance(by); });
  }
  bool isHere(const Peer& peer) {
    return service.run([&] { return service.isHere(Jid(peer.address)); });
  }
  // What Victor gets of what Eve says.
  std::string passes(const std::string& stanzas) {
    victor.news();
    eve.say(stanzas);
    eve.news();
    return victor.news();
  }
  std::string uploadPicture(Peer& peer, const std::string& picture) {
    return peer.ask(kService, "zelvo:game:vcards",
                    "<vcard><PHOTO><BINVAL>" + picture + "</BINVAL></PHOTO></vcard>");
  }
};

struct Attack {
  const char* name;
  void (*run)(Scene&);
};
void PrintTo(const Attack& attack, std::ostream* out) { *out << attack.name; }

const Attack kAttacks[] = {
    {"TablesOnOtherDomains",
     [](Scene& s) {
       EXPECT_EQ(s.eve.join(100, "guests.localhost"), "table2@game.localhost");
       EXPECT_EQ(s.victor.join(1000, ""), "table3@game.localhost");
     }},
    {"MessagesFromOutsideTheTable",
     [](Scene& s) {
       const std::string line = message(s.victor.address, "<body>psst</body>");
       EXPECT_THAT(s.passes(line), Not(HasSubstr("psst")));
       s.eve.join(100), s.victor.join(1000);
       EXPECT_THAT(s.passes(line), Not(HasSubstr("psst")));
       s.victor.join(100);
       EXPECT_THAT(s.passes(line), HasSubstr("psst"));
     }},
    {"AFloodOfRelays",
     [](Scene& s) {
       ASSERT_TRUE(beginMatch(s.eve, s.victor, 100));
       const auto aim = [&](int samples) {
         return message(s.victor.address,
                        "<aim_query>" + times(samples, "<aim_x>1.234567</aim_x>") + "</aim_query>");
       };
       EXPECT_EQ(countOf("<message", s.passes(times(40, aim(3 * 144)))), 40)
           << "a whole turn on a fast screen";
       EXPECT_LT(countOf("<message", s.passes(times(10000, aim(1)))), 3000);
       s.advance(10s);
       EXPECT_EQ(countOf("<message", s.passes(aim(10000) + aim(1))), 1);
     }},
    {"AFloodOfRequestsThatReachOthers",
     [](Scene& s) {
       const std::string him = "<friend>" + s.victor.address + "</friend>";
       s.eve.join(100);
       EXPECT_EQ(
           countOf("<sender>", s.passes(Peer::iq(s.eve.table, "carrom:iq:invitefriend", times(500, him)))),
           1);
       EXPECT_LT(countOf("<sender>", s.passes(times(500, Peer::iq(kService, "carrom:iq:createtable", him)))),
                 100);
       s.advance(1min);
       EXPECT_LT(
           countOf("<friend>", s.passes(times(500, Peer::iq(kService, "zelvo:game:vcards", "<vcard/>")))),
           100);
       s.advance(1min);
       ASSERT_TRUE(beginMatch(s.eve, s.victor, 100));
       const std::string block = "<block/><playerid>" + s.victor.address + "</playerid>";
       EXPECT_LT(
           countOf("<msg>", s.passes(times(250, Peer::iq(s.eve.table, "carrom:iq:pleasewait") +
                                                    Peer::iq(s.eve.table, "game:iq:chatactions", block)))),
           100);
     }},
    {"InvitationsFromManyAccounts",
     [](Scene& s) {
       const std::string him = "<friend>" + s.victor.address + "</friend>";
       for (int i = 0; i < 30; ++i) {
         Peer host(s.port, "host" + std::to_string(i));
         host.ask(kService, "carrom:iq:createtable", him);
         if (i == 29) {
           EXPECT_EQ(host.next("msg"), "victor can't play now.");
         }
       }
       EXPECT_THAT(countOf("<sender>", s.victor.news()), AllOf(Gt(9), Lt(20)));
     }},
    {"InvitationsTakenBackAtOnce",
     [](Scene& s) {
       const std::string him = "<friend>" + s.victor.address + "</friend>";
       const std::string heard = s.passes(times(40, Peer::iq(kService, "carrom:iq:createtable", him)));
       const int shown = countOf("<sender>", heard);
       EXPECT_THAT(shown, AllOf(Gt(0), Lt(30)));
       EXPECT_EQ(countOf("<destroy", heard), shown) << "he is told of no others";
     }},
    {"AHostWhoTakesNoNo",
     [](Scene& s) {
       const auto ask = [&](Peer& host) {  // whether he hears of it; he refuses
         const std::string made =
             host.ask(kService, "carrom:iq:createtable", "<friend>" + s.victor.address + "</friend>");
         const std::string table = split(split(made, '"').at(1), '"').front();
         if (s.victor.news().find("<sender>") == std::string::npos) return false;
         s.victor.ask(host.table = table, "carrom:iq:invitereply", "<deny/>");
         return true;
       };
       for (const bool heard : {true, true, true, false, false}) EXPECT_EQ(ask(s.eve), heard);
       Peer other(s.port, "other");
       EXPECT_TRUE(ask(other));
       s.advance(1min);
       EXPECT_TRUE(ask(s.eve));
     }},
    {"NamesThatAreNoNodes",
     [](Scene& s) {
       const std::string huge(1500000, 'x'), guests = "guests.localhost";
       const std::vector<std::string> logins[] = {
           {huge, guests, "a"},         {std::string(200, 'x'), guests, "a"},
           {s.hers + "/", guests, "a"}, {"ann/x", guests, "a"},
           {"ann\xff", guests, "a"},    {"ann\x01", guests, "a"},
           {"ann ", guests, "a"},       {"ann", guests + "/x", "a"},
           {"x", "ann@" + guests, "a"}, {"x", guests, std::string(2000, 'x')},
           {"table1", kService, "a"},   {"ann", "another.localhost", "a"}};
       for (const auto& login : logins)
         EXPECT_FALSE(Peer(s.port).logIn(login[0], login[1], login[2])) << shorten(join(login, " "), 60);
       EXPECT_TRUE(Peer(s.port).logIn("zoë_1.b-c"));
     }},
    {"StanzasThatBreakTheReceiversStream",
     [](Scene& s) {
       for (const std::string& stanza : {
                message(s.hers, "", "xmlns:p='u' xmlns:q='u' p:a='1' q:a='2'"),
                message(s.hers, "<body>" + std::string(1100000, '>') + "</body>"),
                message(s.hers, "<p:1 xmlns:p='jabber:client'/>"),
                message(s.hers, "<p: xmlns:p='jabber:client'/>"),
            }) {
         Peer again(s.port, "mallory");
         again.say(stanza);
         again.news();
       }
       ASSERT_TRUE(beginMatch(s.eve, s.victor, 100));
       EXPECT_THAT(s.passes(s.eve.shot(0, "<foulposition>" + std::string(500000, '>') + "</foulposition>")),
                   Not(HasSubstr("sendshot")));
     }},
    {"PicturesThatAreNoFaces",
     [](Scene& s) {
       const auto isTaken = [&](const std::string& picture) {
         return s.uploadPicture(s.eve, toBase64(picture)).find("error") == std::string::npos;
       };
       const std::string face = engine::Texture(512, 512).toPng();
       EXPECT_TRUE(isTaken(face) && isTaken(""));
       EXPECT_FALSE(isTaken(face + std::string(64 << 10, 'A')));
       EXPECT_FALSE(isTaken(engine::Texture(1, 513).toPng()));
       EXPECT_FALSE(isTaken("<html>"));
       EXPECT_THAT(s.victor.ask(kService, "zelvo:game:vcards", "<fb_id>eve</fb_id>"), HasSubstr("<vcard/>"));
     }},
    {"AFloodOfComingAndGoing",
     [](Scene& s) {
       const auto heard = [&] { return countOf("<friend>", s.victor.news()); };
       s.advance(2s);
       heard();
       s.service.run([&] {
         for (int i = 0; i < 1000; ++i) s.services->left(Jid(s.eve.address));
       });
       const int atOnce = heard();
       s.advance(2s);
       EXPECT_THAT(atOnce + heard(), AllOf(Gt(0), Lt(10)));

       Peer host(s.port, "zoe");
       host.say(Peer::iq(kService, "carrom:iq:createtable", "<friend>" + s.victor.address + "</friend>"));
       EXPECT_TRUE(s.victor.hears("<sender>"));
       EXPECT_THAT(s.victor.passed, HasSubstr("<name>zoe</name>")) << "or Someone would invite";
     }},
    {"AStanzaOfCountlessElements",
     [](Scene& s) {
       s.eve.say("<message>" + times(200000, "<a/>"));
       EXPECT_TRUE(s.eve.ends());
     }},
    {"AnswersThatAreNeverRead",
     [](Scene& s) {
       constexpr int kAsked = 50;
       s.service.run(
           [&] { s.services->accounts.setPicture(Jid(s.victor.address), std::string(1000000, 'A')); });
       const auto handled = std::make_shared<std::atomic<int>>(0);
       s.service.run([&] {
         s.service.received.add([handled](const Jid& player, auto&) { *handled += player.Node() == "eve"; });
       });
       s.eve.say(times(kAsked, Peer::iq(kService, "zelvo:game:vcards", "<fb_id>victor</fb_id>")));
       ASSERT_TRUE(comesAbout([&] { return *handled > 0; }));
       for (int round = 0; round < kAsked; ++round) s.victor.news();
       EXPECT_LT(*handled, kAsked / 2);
       for (int i = 0; i < kAsked; ++i)
         ASSERT_TRUE(s.eve.hears("</vcard>")) << "who is merely slow gets them all";

       XmlElement large(QName("jabber:client", "message"));
       large.AddText(std::string(1000000, 'A'));
       for (int i = 0; i < kAsked; ++i) s.service.run([&] { s.service.push(Jid(s.eve.address), large); });
       EXPECT_TRUE(comesAbout([&] { return !s.isHere(s.eve); }));
     }},
    {"ConnectionsThatNeverLogIn",
     [](Scene& s) {
       Peer silent(s.port), last(s.port, "last");
       s.advance(1min);
       EXPECT_TRUE(silent.ends());
       EXPECT_TRUE(s.isHere(last));
     }},
    {"ASeatAtAPrivateTable",
     [](Scene& s) {
       Peer host(s.port, "host");
       const std::string made =
           host.ask(kService, "carrom:iq:createtable", "<friend>" + s.victor.address + "</friend>");
       const std::string table = "table2@game.localhost", wanted = "<tableid>" + table + "</tableid>";
       ASSERT_THAT(made, HasSubstr(wanted));
       EXPECT_THAT(s.eve.ask(kService, "carrom:iq:jointable", wanted), HasSubstr("no longer open"));
       EXPECT_THAT(s.eve.ask(table, "carrom:iq:invitereply", "<accept/>"), HasSubstr("no longer open"));
       EXPECT_THAT(s.victor.ask(kService, "carrom:iq:jointable", wanted), Not(HasSubstr("error")));
     }},
    {"ABlockLiftedByTheBlocked",
     [](Scene& s) {
       ASSERT_TRUE(beginMatch(s.eve, s.victor, 100));
       const std::string her = "<playerid>" + s.eve.address + "</playerid>";
       const std::string line = message(s.victor.address, "<body>psst</body>");
       s.victor.ask(s.eve.table, "game:iq:chatactions", her + "<block/>");
       EXPECT_THAT(s.eve.ask(s.eve.table, "game:iq:chatactions", her + "<unblock/>"), HasSubstr("error"));
       EXPECT_THAT(s.passes(line + message(s.victor.address, "<aim_query/>")),
                   AllOf(Not(HasSubstr("psst")), HasSubstr("aim_query")));
       s.victor.ask(s.eve.table, "game:iq:chatactions", her + "<unblock/>");
       EXPECT_THAT(s.passes(line), HasSubstr("psst"));
     }},
    {"SpendingWhatIsAtStake",
     [](Scene& s) {
       s.service.run([&] {
         s.services->answer("urn:buy", [&s](const server::Request& request) {
           s.services->pay(request.player, {.chips = Reader(&request.query).number<int>("chips")}, "Bought");
           return server::answerTo(request);
         });
       });
       EXPECT_THAT(s.mallory.ask(kService, "urn:buy", "<chips>-9501</chips>"), HasSubstr("buy_chips"));
       EXPECT_THAT(s.mallory.ask(kService, "urn:buy", "<chips>-9500</chips>"), Not(HasSubstr("error")));
     }},
    {"ThousandsOfAccounts",
     [](Scene& s) {
       s.service.run([&] {
         s.services->database.run(
             "WITH RECURSIVE n(i) AS (VALUES (1) UNION ALL SELECT i + 1 FROM n WHERE i < 8000) "
             "INSERT INTO accounts (address, node, salt, passwordHash, name, isOpponent, money) "
             "SELECT i || '@guests.localhost', i, '', '', 'Somebody', 0, 1000000 + i FROM n");
       });
       Peer late(s.port, "zed");
       const std::string welcome = late.news(), board = late.ask(kService, "carrom:iq:leaderboard");
       EXPECT_LT(welcome.size() + board.size(), 200000u);
       for (const std::string& list : {welcome, board}) EXPECT_THAT(list, HasSubstr(s.victor.address));
       EXPECT_THAT(board, AllOf(HasSubstr("<user>8000@"), HasSubstr("<user>zed@"), HasSubstr("<myrank>80")));
     }},
};

class Hostile : public ::testing::TestWithParam<Attack> {};

}  // namespace

TEST_P(Hostile, HarmsNobodyAndTheMatchBesideItEndsRightly) {
  TemporaryFolder folder;
  engine::setDataDirectory(folder.path);
  Scene scene;
  Guest& ann = scene.ann;
  ASSERT_TRUE(ann.logIn());
  ann.join(500);
  ASSERT_TRUE(ann.hears("table 0 with 1"));
  const Jid table(scene.mallory.join(500));
  ASSERT_TRUE(ann.hears("turn 1 of ann"));

  GetParam().run(scene);

  ann.shoot(table, {1, 2, 3, 4, 5, 6, 7, 8});
  EXPECT_TRUE(ann.hears("winner ann 10500"));
  EXPECT_THAT(ann.told.wait(0), Not(::testing::Contains("out")));
}
INSTANTIATE_TEST_SUITE_P(Player, Hostile, ::testing::ValuesIn(kAttacks), ::testing::PrintToStringParamName());
