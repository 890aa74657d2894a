/*
 * Runs a live service with logged-in players and checks what each player hears: answers and
 * refusals to queries, messages carried between players, and stanzas pushed by the service. A
 * request goes from the player's thread to the service, and its reply comes back through a
 * listening task into a record on which the test waits. The service's handlers, delay and player
 * list are touched inside its run, and each client inside its own player's run.
 */
#include "server/GameService.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/Player.h"
#include "xmpp/XmppTask.h"

using namespace carrom;
using carrom::server::GameService;
using carrom::testing::Player;
using carrom::testing::Record;
using ::testing::ElementsAre;
using X = XmppConstants;

namespace {

// Writes down every stanza that comes.
struct Ear : XmppTask {
  Record<std::string>& heard;
  Ear(Task& parent, Record<std::string>& record) : XmppTask(parent, HL_TYPE), heard(record) {}
  // Blocked keeps the task alive to hear stanzas; a task that is done would be removed.
  int ProcessStart() override { return STATE_BLOCKED; }
  bool HandleStanza(const XmlElement& stanza) override {
    // Kept out of the record, as one more entry would upset the exact lists below.
    if (stanza.Name() == XmppConstants::QN_SASL_SUCCESS) return false;
    const auto* child = stanza.FirstElement();
    // A missing attribute leaves its place empty, so an error without a sender reads "error  2
    // ...", with two spaces.
    heard.add(stanza.Attr(X::QN_TYPE) + " " + stanza.Attr(X::QN_FROM) + " " + stanza.Attr(X::QN_ID) + " " +
              (child ? child->BodyText() : ""));
    return true;
  }
};

struct Notes {
  Record<std::string> heard;
};
struct Listening : Notes, Player {  // the notes outlast the player's thread, which writes them
  Listening(std::uint16_t port, const std::string& user) : Player(port, user) {
    logIn();
    run([&] { client().Create<Ear>(heard); });
    EXPECT_TRUE(reached(XmppState::STATE_OPEN));
  }
  void send(XmlElement stanza, const QName& child, const std::string& text) {
    stanza.AddElement(XmlElement(child, true)).AddText(text);
    // The lambda refers to the local stanza, so run has to finish it before this returns.
    run([&] { client().SendStanza(stanza); });
  }
};

}  // namespace

TEST(GameService, AnswersCarriesAndPushes) {
  GameService service;
  service.run([&] {
    // Handlers are found by the query's namespace. What they return becomes a result; a Refusal
    // becomes an error that carries its text.
    service.answers["urn:sum"] = [](const server::Request& request) -> std::optional<XmlElement> {
      const std::string& numbers = request.query.BodyText();
      if (numbers.empty()) throw server::Refusal("No numbers, " + request.player.Node());
      XmlElement sum(QName("urn:sum", "query"), true);
      // The "=3" is fixed text; nothing is added up here.
      sum.AddText(numbers + "=3 at " + request.to.Str());
      return sum;
    };
    service.delay = std::chrono::milliseconds(2);  // changes no order
  });
  Listening ann(service.port(), "ann"), bob(service.port(), "bob");
  const QName sum("urn:sum", "query"), other("urn:other", "query");
  ann.send(XmppTask::MakeIq(X::STR_GET, Jid("t1@game.test"), "1"), sum, "1+2");
  ann.send(XmppTask::MakeIq(X::STR_SET, {}, "2"), sum, "");
  ann.send(XmppTask::MakeIq(X::STR_GET, Jid("game.test"), "3"), other, "?");
  service.run([&] { service.delay = std::chrono::milliseconds(0); });
  EXPECT_THAT(ann.heard.wait(3),
              ElementsAre("result t1@game.test 1 1+2=3 at t1@game.test", "error  2 No numbers, ann",
                          "error game.test 3 Nobody here knows urn:other"));

  XmlElement message(X::QN_MESSAGE);
  // The sender claimed here is replaced: bob hears ann's own full address.
  message.AddAttr(X::QN_TO, "bob@players.test/Carrom").AddAttr(X::QN_FROM, "t1@game.test");
  ann.send(message, X::QN_BODY, "hello");
  EXPECT_THAT(bob.heard.wait(1), ElementsAre(" ann@players.test/Carrom  hello"));

  XmlElement push = XmppTask::MakeIq(X::STR_SET, {}, "7");
  service.run([&] {
    // An address without a resource is enough to find bob. Eve never logged in, so push returns
    // false.
    EXPECT_TRUE(service.push(Jid("bob@players.test"), push));
    EXPECT_FALSE(service.push(Jid("eve@players.test"), push));
    EXPECT_EQ(service.players().size(), 2u);
  });
  EXPECT_THAT(bob.heard.wait(2), ElementsAre(::testing::_, "set  7 "));
}

TEST(GameService, APlayerWhoComesAgainHasNotLeft) {
  int left = 0;
  GameService service;
  service.run([&] { service.left.add([&](const Jid&) { ++left; }); });
  Listening lost(service.port(), "ann"), back(service.port(), "ann");
  service.run([&] {
    // The second login took the place of the first. Had that counted as leaving, left would be 2
    // after the cut.
    EXPECT_EQ(service.players().size(), 1u);
    service.cut();
    EXPECT_EQ(left, 1);
  });
}
