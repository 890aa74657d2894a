/*
 * Runs the real client over local sockets, against a game service that answers like the real thing
 * or a bare socket that says only what a test writes. Settings are filled in before the login;
 * after that, client, pump and service behaviour are reached through run(), and results come back
 * through waiting calls and records. The ping task shows how a request lives: it is sent, waits
 * for its reply and leaves a mark in the log when it is destroyed.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <filesystem>

#include "support/Player.h"
#include "xmpp/XmppTask.h"

using namespace carrom;
using carrom::server::GameService;
using carrom::testing::Player;
using carrom::testing::Record;
using enum XmppError;
using enum XmppState;
using ::testing::ElementsAre;
using X = XmppConstants;

namespace {

// A service that does only what a test writes down.
struct RawService {
  asio::io_context context;
  // Port 0 lets the system choose a free one, which port() then reports. The context must be
  // declared first, because the acceptor is built on it.
  asio::ip::tcp::acceptor acceptor{context, {asio::ip::address_v4::loopback(), 0}};
  std::uint16_t port() const { return acceptor.local_endpoint().port(); }
};

// Writes the type of its reply to the log, and "gone" when it is destroyed. The log is only
// referred to, so a test waits for the last "gone" before its log goes out of scope.
struct Ping : XmppTask {
  Record<std::string>& log;
  Ping(Task& parent, Record<std::string>& to) : XmppTask(parent, HL_SINGLE), log(to) {}
  ~Ping() override { log.add("gone"); }
  int ProcessStart() override {
    XmlElement iq = MakeIq(X::STR_GET, {}, "ping0");
    iq.AddElement(XmlElement(X::QN_RELAY_QUERY, true));
    return SendStanza(iq) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
  }
  // Blocked until HandleStanza has queued the reply; a stanza in the queue is what ends the task.
  int ProcessResponse() override { return HasStanza() ? STATE_DONE : STATE_BLOCKED; }
  bool HandleStanza(const XmlElement& stanza) override {
    // A stanza that is not the reply is left for other handlers.
    if (!MatchResponseIq(stanza, X::JID_EMPTY, "ping0")) return false;
    QueueStanza(stanza);
    log.add(stanza.Attr(X::QN_TYPE));
    return true;
  }
};

}  // namespace

TEST(Connection, BeginsWithExactlyTheseBytes) {
  RawService service;
  Player player(service.port(), "user1");
  player.settings.Host = "h.test";
  player.settings.Pass = "pass<>1";
  player.settings.Version = "1.2&3";
  player.settings.Platform = "android";
  // The second round logs in with an empty device, which must still send the element, closed in
  // itself.
  for (const std::string device : {"d1", ""}) {
    player.settings.DeviceId = device;
    player.logIn();
    auto socket = service.acceptor.accept();
    std::string bytes;
    // This may read past the closing tag, and anything that came along would fail the comparison
    // too. In the version, 1.2&3 has to arrive as 1.2&amp;3.
    asio::read_until(socket, asio::dynamic_buffer(bytes), "</zelvoauth>");
    const std::string sasl = " xmlns=\"urn:ietf:params:xml:ns:xmpp-sasl\"";
    const std::string token = device.empty() ? "/>" : ">" + device + "</devicetoken>";
    EXPECT_EQ(bytes,
              "<stream:stream to=\"h.test\" xml:lang=\"*\" version=\"1.0\" oversion=\"2.0\" "
              "xmlns:stream=\"http://etherx.jabber.org/streams\" xmlns=\"jabber:client\">\r\n"
              "<zelvoauth" +
                  sasl + "><resource" + sasl + ">Carrom</resource><auth" + sasl +
                  " mechanism=\"PLAIN\">AHVzZXIxAHBhc3M8PjE=</auth><version" + sasl +
                  ">1.2&amp;3</version><platform" + sasl + ">android</platform><devicetoken" + sasl + token +
                  "</zelvoauth>");
  }
}

TEST(Connection, OpensSurvivesACutAndOpensAgain) {
  GameService service;
  Player player(service.port());
  for (int round = 1; round <= 2; ++round) {
    player.logIn();
    ASSERT_TRUE(player.reached(STATE_OPEN, round));
    player.run([&] { EXPECT_EQ(player.client().jid().Str(), "ann@players.test/Carrom"); });
    service.run([&] { service.cut(); });
    ASSERT_TRUE(player.reached(STATE_CLOSED, round));
  }
  // Four states for each round, so the second login goes through the same steps as the first.
  EXPECT_THAT(player.states.wait(8), ElementsAre(STATE_START, STATE_OPENING, STATE_OPEN, STATE_CLOSED,
                                                 STATE_START, STATE_OPENING, STATE_OPEN, STATE_CLOSED));
}

TEST(Connection, AHundredLoginsLeaveNothingBehind) {
  GameService service;
  Player player(service.port());
  // Counts the open files of this process. The listing itself needs one, but it does so in both
  // counts.
  const auto open = [] {
    return std::distance(std::filesystem::directory_iterator("/proc/self/fd"),
                         std::filesystem::directory_iterator());
  };
  std::ptrdiff_t before = 0;
  for (int round = 1; round <= 100; ++round) {
    player.logIn();
    ASSERT_TRUE(player.reached(STATE_OPEN, round));
    // Odd rounds are ended by the client and even ones by the service, so both ways of closing are
    // tried fifty times.
    if (round % 2) {
      player.run([&] { player.pump().DoDisconnect(); });
    } else {
      service.run([&] { service.cut(); });
    }
    ASSERT_TRUE(player.reached(STATE_CLOSED, round));
    // Also after an odd round, so that the service holds no connection when the files are counted.
    service.run([&] { service.cut(); });
    // Taken after each way of closing has run once. What is opened a single time and then kept is
    // already in it, and the other 98 rounds may add nothing.
    if (round == 2) before = open();
  }
  EXPECT_EQ(open(), before);
}

TEST(Connection, TellsWhyItClosed) {
  GameService service;
  const struct {
    const char* condition;
    XmppError error;
  } refusals[] = {{"not-authorized", ERROR_UNAUTHORIZED},
                  {"temporary-auth-failure", ERROR_AUTH},
                  {"missing-username", ERROR_MISSING_USERNAME}};
  for (const auto& [condition, error] : refusals) {
    service.run([&] { service.refusals["ann"] = condition; });
    Player player(service.port());
    player.logIn();
    EXPECT_EQ(player.error().first, error) << condition;
  }

  // The refusal of "ann" from the last round is still set, but an empty password gives
  // ERROR_UNAUTHORIZED and not ERROR_MISSING_USERNAME.
  Player nobody(service.port());
  nobody.settings.Pass = "";
  nobody.logIn();
  EXPECT_EQ(nobody.error().first, ERROR_UNAUTHORIZED);

  // Another name, since "ann" is still refused. The second login under it pushes the first one
  // out.
  Player first(service.port(), "bob"), second(service.port(), "bob");
  first.logIn();
  ASSERT_TRUE(first.reached(STATE_OPEN));
  second.logIn();
  EXPECT_EQ(first.error().first, ERROR_STREAM);
  first.run([&] {
    const auto* text = first.client().GetStreamError()->FirstNamed(X::QN_XSTREAM_TEXT);
    EXPECT_EQ(text->BodyText(), "Replaced by new connection");
  });
  ASSERT_TRUE(second.reached(STATE_OPEN));
  service.run([&] { service.garble("<message></body>"); });
  EXPECT_EQ(second.error().first, ERROR_XML);

  // The service lives only until the end of this statement, so its port is known but nobody
  // listens there any more.
  std::uint16_t closed = RawService().port();
  Player early(closed);
  early.logIn();
  EXPECT_EQ(early.error(), std::pair(ERROR_SOCKET, ECONNREFUSED));
}

TEST(Connection, LooksUpTheHostAndKeepsItsAddresses) {
  GameService service;
  Player player(service.port());
  player.settings.Server = TalkSocketAddress::CreateTalkSocketAddress("localhost", service.port());
  player.logIn();
  ASSERT_TRUE(player.reached(STATE_OPEN));
  const std::string ip = player.settings.Server->ip();
  // Either kind of loopback address will do, as "localhost" may stand for both.
  EXPECT_TRUE(ip == "127.0.0.1" || ip == "::1") << ip;
  EXPECT_GT(TalkSocketAddress::DnsCacheSize(), 0u);

  Player lost(service.port());
  // Names under .invalid are reserved and never exist. The failed lookup ends the login without an
  // error code of its own.
  lost.settings.Server = TalkSocketAddress::CreateTalkSocketAddress("nowhere.invalid", service.port());
  lost.logIn();
  EXPECT_EQ(lost.error().first, ERROR_NONE);
}

TEST(Connection, ARequestIsAnsweredOrEndsWithTheConnection) {
  GameService service;
  // The answer has nothing to add, and the ping still gets a reply of type "result".
  service.run([&] { service.answers[std::string(X::ns_relay)] = [](const auto&) { return std::nullopt; }; });
  Player player(service.port());
  Record<std::string> log;
  player.logIn();
  player.run([&] { player.client().Create<Ping>(log).Start(); });  // waits for the login
  EXPECT_THAT(log.wait(2), ElementsAre("result", "gone"));
  // From here on no reply comes, so the next ping can end only with its connection: "gone" without
  // a "result" before it.
  service.run([&] { service.silent = true; });
  player.run([&] { player.client().Create<Ping>(log).Start(); });
  player.run([&] { player.pump().DoDisconnect(); });
  EXPECT_THAT(log.wait(3), ElementsAre("result", "gone", "gone"));
  player.run([&] { player.client().Create<Ping>(log).Start(); });  // after the end
  EXPECT_THAT(log.wait(4), ElementsAre("result", "gone", "gone", "gone"));
}

TEST(Connection, ATaskKnowsWhoMayAnswerItAndEndsWhenItsClientSaysSo) {
  GameService service;
  Player player(service.port());
  Record<std::string> log;
  player.logIn();
  ASSERT_TRUE(player.reached(STATE_OPEN));
  // Keeps the ping waiting, so that only Disconnected() can end it.
  service.run([&] { service.silent = true; });
  player.run([&] {
    auto& ping = player.client().Create<Ping>(log);
    const auto senders = [&](const Jid& to) {
      std::vector<std::string> matched;
      // The same reply from five senders. With JID_EMPTY it may come from nobody, the player's
      // domain or the player's own account; with Jid(), which is not the same here, only from
      // nobody; with an address, only from there.
      for (const char* from : {"", "players.test", "ann@players.test", "bob@players.test", "game.test"})
        if (ping.MatchResponseIq(XmppTask::MakeIq("result", {}, "1").AddAttr(X::QN_FROM, from), to, "1"))
          matched.push_back(from);
      return matched;
    };
    EXPECT_THAT(senders(X::JID_EMPTY), ElementsAre("", "players.test", "ann@players.test"));
    EXPECT_THAT(senders(Jid()), ElementsAre(""));
    EXPECT_THAT(senders(Jid("game.test")), ElementsAre("game.test"));
    // Two strings joined: the ping took id "0" and the client hands out "1" next.
    EXPECT_EQ(ping.TaskID + player.client().NextId(), "01");
    ping.Start();
  });
  player.run([&] { player.client().Disconnected(); });
  EXPECT_THAT(log.wait(1), ElementsAre("gone"));
}

TEST(Connection, AWriteWithoutAConnectionSaysThatItIsClosed) {
  int closed = 0;
  Player(1).run([&] {
    XmppSocket socket;
    socket.Closed.add([&] { ++closed; });
    EXPECT_FALSE(socket.Close());
    // True although nothing is connected: the caller learns of it through Closed, which is raised
    // once for both calls together.
    EXPECT_TRUE(socket.Write("x"));
  });
  EXPECT_EQ(closed, 1);
}

TEST(Connection, CarriesLargeStanzasAndGivesUpOnAPeerThatReadsNothing) {
  GameService service;
  Player player(service.port());
  Record<std::size_t> sizes;
  service.run([&] {
    service.received.add([&](const Jid&, const XmlElement& m) { sizes.add(m.BodyText().size()); });
  });
  XmlElement message(X::QN_MESSAGE);
  // 3 << 20 is 3145728 bytes of text, far more than one read or write on a socket carries.
  message.AddText(std::string(3 << 20, 'x'));
  player.logIn();
  player.run([&] { player.client().SendStanza(message); });
  EXPECT_THAT(sizes.wait(1), ElementsAre(3 << 20));

  RawService deaf;
  Player other(deaf.port());
  other.logIn();
  // Kept to the end of the test and never read from. If it were closed, the client would see a
  // lost connection instead of a full buffer.
  auto socket = deaf.acceptor.accept();
  // Says at once that the login has succeeded, without looking at what the client sent.
  asio::write(socket, asio::buffer(
                          std::string("<stream:stream xmlns:stream='http://etherx.jabber.org/streams' id='1' "
                                      "version='1.0'><success xmlns='urn:ietf:params:xml:ns:xmpp-sasl'/>")));
  ASSERT_TRUE(other.reached(STATE_OPEN));
  other.run([&] {
    // Twenty messages are 60 MiB. What the system doesn't take has to wait in the client, which
    // closes with ENOBUFS rather than let that grow without end.
    for (int i = 0; i < 20; ++i) other.client().SendStanza(message);
  });
  EXPECT_EQ(other.error(), std::pair(ERROR_SOCKET, ENOBUFS));
}
