/*
 * Runs the client's XMPP over HTTP on local sockets, with the test in the connection manager's
 * place. Manager takes each request as a Posted that waits until the test answers, so the test
 * decides the order of answers and can leave a request hanging. The client lives in a Stack whose
 * time the test moves on, and its signals gather in a Record that can wait for a number of
 * entries. Further tests take the resend timers and the sorting of replies by themselves, and the
 * last one passes a login on to the game service.
 */
#include <random>

#include "base/Text.h"
#include "legacy/Loopback.h"
#include "legacy/Stack.h"
#include "xmpp/legacy/bosh/BoshSocket.h"
#include "xmpp/legacy/bosh/ConnectSession.h"
#include "xmpp/legacy/bosh/Response.h"
#include "xmpp/legacy/tasks/VCardTask.h"

using namespace carrom;
using namespace carrom::legacy;
using namespace carrom::testing;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using Failure = engine::HttpReply::Failure;

namespace {

// A request that waits for the test's answer.
struct Posted : Descriptor {
  std::string body;

  // A long body can come in several reads, so it reads on until the blank line is there and the
  // body has the length the header gives. head + 4 steps over the blank line, and + 16 over the
  // characters of "Content-Length: ". An empty read ends the loop too.
  explicit Posted(int accepted) : Descriptor(accepted) {
    std::string all;
    for (std::string more; !(more = read()).empty();) {
      const auto head = (all += more).find("\r\n\r\n");
      if (head == all.npos) continue;
      body = all.substr(head + 4);
      if (body.size() == std::stoul(all.substr(all.find("Content-Length: ") + 16))) break;
    }
  }
  // With Connection: close each answer ends its connection, and the client's next request comes as
  // a new one for Manager to accept.
  void answer(const std::string& text, const std::string& status = "200 OK") const {
    write(fill("HTTP/1.1 {0}\r\nConnection: close\r\nContent-Length: {1}\r\n\r\n",
               {status, std::to_string(text.size())}) +
          text);
  }
};

struct Manager : Descriptor {
  Manager() : Descriptor(SOCK_STREAM, kAnyPort) { listen(fd, 8); }
  Posted next() const {
    pollfd wanted{fd, POLLIN, 0};
    // After a minute without a request the test fails and doesn't hang.
    if (poll(&wanted, 1, 60000) <= 0) throw std::runtime_error("no request has come");
    return Posted(accept4(fd, nullptr, nullptr, SOCK_CLOEXEC));
  }
  XmppClientSettings settings() const {
    auto all = annAt(1);
    all.BoshUrl = "http://" + address().ToString() + "/http-bind";
    return all;
  }
};

const std::string kHeader = "<stream:stream to='players.test'>\r\n";
// The head of a stream that the reader must get before the features. The answers in these tests
// don't contain it, so the socket has to add it.
const std::string kMadeUp =
    "<stream:stream xmlns='jabber:client' xmlns:stream='http://etherx.jabber.org/streams' id='2571493049' "
    "from='players.test' version='1.0' xml:lang='en'>";

// Lets the tests write attributes in single quotes, which become the double ones of a real
// request. Every single quote in rest is changed, and rest must also close the element.
std::string body(const std::string& rest) {
  return "<body xmlns=\"http://jabber.org/protocol/httpbind\" " + replaceAll(rest, "'", "\"");
}

class Bosh : public ::testing::Test {
 protected:
  Bosh() {
    socket.Connected.add([this] { told.add("open"); });
    socket.EventRead.add([this] {
      std::string all;
      // Reads pieces of up to 100 until one is empty, so a long answer is told as one entry and
      // heard() can count answers.
      for (std::string piece; !(piece = socket.Read(100)).empty();) all += piece;
      told.add(all);
    });
    socket.Closed.add([this] { told.add("closed " + std::to_string(socket.GetError())); });
  }
  // Creates the session; the attributes go into the server's answer, where a test can set its
  // limits. Afterwards told holds two entries, so the first thing a test causes stands at place 2.
  void open(const std::string& attributes = "") {
    stack.run([&] { socket.Connect({}); });
    const Posted creation = manager.next();
    EXPECT_EQ(creation.body,
              body("content='text/xml; charset=utf-8' from='ann@players.test' hold='1' rid='101' "
                   "to='players.test' xmpp:version='1.0' wait='5' ack='1' xml:lang='en' "
                   "xmlns:xmpp='urn:xmpp:xbosh'/>"));
    creation.answer("<body sid='s=' " + attributes + "><stream:features/></body>");
    EXPECT_THAT(told.wait(2), ElementsAre("open", kMadeUp + "<stream:features/>"));
  }
  void write(const std::string& text) {
    stack.run([&] { socket.Write(text); });
  }
  std::string heard(std::size_t place) { return told.wait(place + 1).at(place); }

  // The order matters: the socket's settings need the manager's address, and told is destroyed
  // after the stack, whose socket still refers to it.
  Manager manager;
  Record<std::string> told;
  Stack stack;
  BoshSocket& socket = stack.make<BoshSocket>(manager.settings());
};

}  // namespace

TEST_F(Bosh, CarriesASessionFromCreationToTermination) {
  open();
  // The header before auth must not reach the server, and the pair \r\n is taken out while the
  // single \n stays, as the expected body shows.
  write(kHeader + "<auth>a\r\nb &amp;\n</auth>");
  // A second header asks for a new stream and becomes request 103, which carries xmpp:restart and
  // no content.
  write(kHeader);
  const Posted auth = manager.next();
  EXPECT_EQ(auth.body, body("rid='102' sid='s='><auth>ab &amp;\n</auth></body>"));
  auth.answer("<body><success/></body>");
  const Posted restart = manager.next();
  EXPECT_EQ(restart.body, body("rid='103' sid='s=' xmlns:xmpp='urn:xmpp:xbosh' xml:lang='en' "
                               "to='players.test' xmpp:restart='true'/>"));
  restart.answer("<body><stream:features/></body>");
  // With nothing to say, the client leaves an empty request with the server, which can answer it
  // once it has news.
  const Posted held = manager.next();
  EXPECT_EQ(held.body, body("rid='104' sid='s='/>"));
  EXPECT_EQ(heard(2), "<success/>");
  EXPECT_EQ(heard(3), kMadeUp + "<stream:features/>");

  // Holds words that could mislead a search for tags or errors, a character of two bytes and 70000
  // dots; all of it must arrive unchanged both ways.
  const std::string chat = "<message><body>/stream:stream stream:features HTTP_ERROR é" +
                           std::string(70000, '.') + "</body></message>";
  write(chat);
  const Posted said = manager.next();  // on the second connection
  // The comparison stands inside EXPECT_TRUE so that a failure doesn't print 70000 characters
  // twice.
  EXPECT_TRUE(said.body == body("rid='105' sid='s='>" + chat + "</body>"));
  held.answer("<body>" + chat + "</body>");
  EXPECT_TRUE(heard(4) == chat);

  write("</stream:stream>");
  const Posted last = manager.next();
  EXPECT_EQ(last.body,
            body("rid='106' sid='s=' to='players.test' xmlns:xmpp='urn:xmpp:xbosh' type='terminate'/>"));
  last.answer("<body type='terminate'/>");
  EXPECT_EQ(heard(5), "closed 0");
  stack.run([&] { EXPECT_EQ(socket.state(), BoshSocket::STATE_CLOSED); });
}

TEST_F(Bosh, ACloseStillReachesTheServer) {
  stack.run([&] { socket.Close(); });  // before there is a session: nothing
  open();
  // The socket is given up while open, and must still send its terminate request and tell its end.
  stack.run([&] { socket.Destructor(); });
  EXPECT_THAT(manager.next().body, HasSubstr("type=\"terminate\""));
  EXPECT_EQ(heard(2), "closed 0");
}

TEST_F(Bosh, RepeatsARequestAfterARecoverableErrorAndEndsAtAnHttpError) {
  open();
  write("<a/>");
  const Posted first = manager.next();
  first.answer("<body type='error'/>");
  const Posted again = manager.next();
  // The same body means the same rid: a repeat is the old request again, not a new one.
  EXPECT_EQ(again.body, first.body);
  again.answer("gone", "404 Not Found");
  EXPECT_EQ(heard(2), "closed 10054");
}

// For an inactivity of 30 the end comes at 31000 ms: after 30999 there are still just the two
// entries of open(), and one more millisecond closes. The wait is the largest 32-bit int, so
// reckoning with it must not overflow.
TEST_F(Bosh, GivesUpAfterTheSilenceThatTheServerAllows) {
  open("inactivity='30' wait='2147483647'");
  write("<a/>");
  stack.pass(30999);
  EXPECT_EQ(told.wait(0).size(), 2u);
  stack.pass(1);
  EXPECT_EQ(told.wait(0).back(), "closed 10054");
}

TEST(BoshConnection, ResendsWhenItsTimersSaySo) {
  Manager manager;
  Stack stack;
  auto& connection = stack.make<ConnectSession>(manager.settings());
  stack.run([&] { connection.Send("one", true); });
  // A deque grows at its end without moving the requests it already holds.
  std::deque<Posted> requests;
  const auto accepted = [&] {
    return requests.emplace_back(accept4(manager.fd, nullptr, nullptr, SOCK_CLOEXEC)).body;
  };
  // Pins a timer to the millisecond. For 6000 it passes 5999, when the request must still be the
  // same object, then 1, when it must be another. The pointers are only compared, never followed.
  const auto expectResendAfter = [&](int milliseconds) {
    const auto current = [&] {
      const void* request = nullptr;
      stack.run([&] { request = connection.GetRequestSocket(); });
      return request;
    };
    const void* before = current();
    stack.pass(milliseconds - 1);
    ASSERT_EQ(current(), before) << milliseconds;
    stack.pass(1);
    ASSERT_NE(current(), before) << milliseconds;
    EXPECT_EQ(accepted(), "one");
  };
  const auto fail = [&](Failure kind) {
    stack.run([&] { connection.HandleRequestError(kind, ConnectSession::kNoStatus); });
  };
  EXPECT_EQ(accepted(), "one");
  stack.run([&] { connection.Send("two", true); });
  fail(Failure::kNone);  // an error status without a body
  expectResendAfter(6000);
  // The wait doubles from 2 seconds up to 64 and then stays there; a failure of the other kind in
  // the second round doesn't break the series.
  for (const int seconds : {2, 4, 8, 16, 32, 64, 64}) {
    fail(seconds == 4 ? Failure::kBroken : Failure::kUnreachable);
    expectResendAfter(seconds * 1000);
  }
  stack.run([&] { connection.OnReadEvent("<body type='error'/>"); });
  fail(Failure::kTimeout);
  // After the error reply and the timeout the wait is 2 seconds again, not 64.
  expectResendAfter(2000);
  stack.run([&] { connection.SetResponseReceived(); });
  // This text has waited since before the first failure and goes out only now that the answer to
  // the first counts as received.
  EXPECT_EQ(manager.next().body, "two");
}

TEST(BoshReply, IsClassifiedForTheState) {
  // The state takes part in the choice, and the type is read from the outer body alone: a message
  // with type='terminate' inside it is plain payload. A body without its closing tag yields no
  // data.
  const struct {
    const char* text;
    SOCKET_STATE state;
    RESP_TYPE type;
    const char* payload = "";
  } rows[] = {
      {"<body sid='1'> </body>", SESSION_CREATE_INIT, SESSION_CREATE_RESP, " "},
      {"<body condition=''/>", SESSION_CREATE_INIT, NONE_TYPE},
      {"<body type='terminate'/>", SESSION_CREATE_INIT, TERMINATE_RESP},
      {"<?xml version='1.0'?>\n<body\ttype = \"terminate\" />", SESSION_CREATED, TERMINATE_RESP},
      {"<body type='terminate' condition='item-not-found'/>", TERMINATE_INIT, TERMINATE_ERR_RESP},
      {"HTTP_ERROR: 404", NONE_STATE, TERMINATE_ERR_RESP},
      {"<body type='error' type='again'/>", SESSION_CREATED, RECOVERABLE_ERR_RESP},
      {"<body></body>", SESSION_CREATED, NODATA_RESP},
      {"<body a='>'><m><body>é</body></m></body>", SESSION_CREATED, DATA_RESP, "<m><body>é</body></m>"},
      {"<body><m type='terminate'/></body>", TERMINATE_INIT, NONE_TYPE, "<m type='terminate'/>"},
      {"<body type='terminate'><cut/>", SESSION_CREATED, NODATA_RESP},
      {"<html><body>log in first</body></html>", SESSION_CREATED, NODATA_RESP},
      {"", SESSION_CREATED, NODATA_RESP},
  };
  // The fixed seed makes a failing text come again in the next run.
  std::mt19937 random(1);
  for (const auto& row : rows) {
    const auto reply = Response::GetResponseMesg(row.text, row.state);
    EXPECT_EQ(reply.GetResponseType(), row.type) << row.text;
    EXPECT_EQ(reply.GetXmppData(), row.payload) << row.text;
    // Cuts each text byte by byte, even inside a two-byte character, and also puts one of eight
    // markup characters at a random place. Whatever type comes out, the payload must be a piece of
    // the input.
    for (std::string text = row.text; !text.empty(); text.pop_back()) {
      std::string garbled = text;
      garbled[random() % text.size()] = "<>'\"=/?&"[random() % 8];
      for (const auto& bad : {text, garbled})
        EXPECT_THAT(bad, HasSubstr(Response::GetResponseMesg(bad, row.state).GetXmppData()));
    }
  }
  // An equals sign inside the quotes belongs to the value, and entities are decoded: &amp; comes
  // out as &.
  EXPECT_EQ(Response::GetResponseMesg("<body sid='a b==' x:y=\"'&amp;\"/>", NONE_STATE).GetAttrs(),
            (Response::Attributes{{"sid", "a b=="}, {"x:y", "'&"}}));
}

// The test stands before the service as its BOSH front.
TEST(BoshLogin, ReachesTheServiceAndGetsItsAnswerAlsoAfterALostReply) {
  server::GameService service;
  service.run([&] { service.answers["vcard-temp"] = [](auto&) { return std::nullopt; }; });
  const Descriptor stream(SOCK_STREAM, kAnyPort);
  ASSERT_TRUE(stream.connectTo({"127.0.0.1", service.port()}));
  // Passes the payload of a request to the service and collects its answer until the given text
  // appears or the stream ends, then wraps it in a body as a manager would.
  const auto relay = [&](const Posted& request, std::string_view until) {
    stream.write(Response::GetResponseMesg(request.body, SESSION_CREATED).GetXmppData());
    std::string answer;
    for (std::string more; answer.find(until) == answer.npos && !(more = stream.read()).empty();)
      answer += more;
    return "<body>" + answer + "</body>";
  };
  // The client's requests carry no stream header, so the test opens the stream to the service
  // itself.
  stream.write(
      "<stream:stream xmlns:stream='http://etherx.jabber.org/streams' xmlns='jabber:client' "
      "to='players.test'>");
  ASSERT_THAT(stream.read(), ::testing::EndsWith(">"));

  Manager manager;
  Record<std::string> told;
  Stack stack;
  auto& pump = stack.make<XmppPump>();
  stack.run([&] { pump.DoLogin(manager.settings(), std::make_unique<BoshSocket>(manager.settings())); });
  manager.next().answer("<body sid='1'> </body>");
  const Posted login = manager.next();
  login.answer(relay(login, "</success>"));
  for (const bool lost : {false, true}) {
    const Posted held = manager.next();
    stack.run([&] {
      auto& task = pump.client().Create<VCardTask>(true);
      task.VCardSetOk.add([&] { told.add("stored for " + pump.client().jid().Str()); });
      task.SendSet({});
      task.Start();
    });
    held.answer("<body/>");
    const Posted request = manager.next();
    const std::string reply = relay(request, "result");
    // The request has been relayed once by now. In the lost round its answer is held back for 6000
    // ms until the client repeats the request, and the repeat gets the kept answer without
    // reaching the service again.
    if (lost) {
      stack.pass(6000);
      const Posted again = manager.next();
      EXPECT_EQ(again.body, request.body);
      again.answer(reply);
    } else {
      request.answer(reply);
    }
    // lost counts as 0 or 1: the first round waits for one entry and reads place 0, the second
    // waits for two and reads place 1.
    EXPECT_EQ(told.wait(1 + lost).at(lost), "stored for ann@players.test/Carrom");
  }
}
