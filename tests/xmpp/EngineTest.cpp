/*
 * Feeds the XMPP engine with text and looks at what it writes, which states it passes through and
 * which handlers it calls. The test stream plays both the network and the session: it collects
 * output and states, and it sets the user, player domains and login before connecting. Tests
 * either go through the login step by step or start from an open stream whose login output has
 * been cleared away. The later ones cover the order of handlers, replies to unclaimed requests,
 * forged senders, damaged input and matching replies to requests.
 */
#include "xmpp/XmppEngine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <random>

#include "xmpp/Sasl.h"
#include "xmpp/XmppConstants.h"

using namespace carrom;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using enum XmppState;
using enum XmppError;
using X = XmppConstants;

namespace {

const std::string kHeader =
    "<stream:stream xmlns:stream='http://etherx.jabber.org/streams' xmlns='jabber:client' id='1' "
    "version='1.0'>";
const std::string kSuccess =
    "<success xmlns='urn:ietf:params:xml:ns:xmpp-sasl'><jid>ann@players.test/Carrom</jid></success>";

// An engine without a network: on this thread everything happens before a call returns.
struct Stream : XmppOutputHandler, XmppSessionHandler {
  std::vector<std::string> written;
  std::vector<XmppState> states;
  int closed = 0;
  XmppEngine engine;

  Stream() {
    engine.SetOutputHandler(this);
    engine.SetSessionHandler(this);
    engine.SetUser(Jid("ann@players.test"));
    engine.SetPlayerDomains({"players.test", "guests.test"});
    engine.SetSaslHandler(std::make_unique<PlainSasHandler>(
        PlainCredentials{Jid("ann@players.test"), "p", "", "", "", ""}, true));
  }
  // Goes through the whole login and then forgets what it wrote, so a test finds only its own
  // output. The states are kept.
  Stream& open() {
    engine.Connect();
    engine.HandleInput(kHeader + kSuccess);
    written.clear();
    return *this;
  }
  XmppError error() const {
    int subcode;
    return engine.GetError(subcode);
  }
  void WriteOutput(std::string_view bytes) override { written.emplace_back(bytes); }
  void CloseConnection() override { ++closed; }
  void OnStateChange(XmppState state) override { states.push_back(state); }
};

// Turns a function into a stanza handler; returning true claims the stanza.
struct Handler : XmppStanzaHandler {
  std::function<bool(const XmlElement&)> handle;
  explicit Handler(std::function<bool(const XmlElement&)> call) : handle(std::move(call)) {}
  bool HandleStanza(const XmlElement& stanza) override { return handle(stanza); }
};

}  // namespace

TEST(Engine, SendsWhatWaitedForTheLogin) {
  Stream stream;
  XmlElement message(X::QN_MESSAGE);
  stream.engine.Connect();
  stream.engine.SendStanza(message);
  // The first message is already waiting and must go out as it was when it was sent, without this
  // text.
  message.AddText("2");
  stream.engine.SendStanza(message);
  ASSERT_EQ(stream.written.size(), 1u);  // the header and the login
  stream.engine.HandleInput(kHeader);
  stream.engine.HandleInput(kSuccess);
  // Both waiting messages leave in one write, in the order they were sent.
  EXPECT_EQ(stream.written.back(), "<message/><message>2</message>");
  EXPECT_EQ(stream.engine.FullJid(), Jid("ann@players.test/Carrom"));
  EXPECT_THAT(stream.states, ElementsAre(STATE_OPENING, STATE_OPEN));
  // The user can't be changed once the login has begun.
  EXPECT_EQ(stream.engine.SetUser(Jid("bob@players.test")), XMPP_RETURN_BADSTATE);
  stream.engine.Disconnect();
  EXPECT_EQ(stream.written.back(), "</stream:stream>");
  EXPECT_EQ(stream.closed, 1);
  // After the end a stanza is refused, not kept for a later login.
  EXPECT_EQ(stream.engine.SendStanza(message), XMPP_RETURN_BADSTATE);
}

TEST(Engine, ClosesWithTheFirstReason) {
  // In order: a wrong version, a missing id, no XML at all, a stanza in place of the login's
  // answer, an early end, an error followed by the end, a wrong closing tag, an undeclared prefix,
  // an attribute of 5 MiB that never ends, and a sound stream. The sixth would give
  // ERROR_DOCUMENT_CLOSED if the last reason counted.
  const struct {
    std::string input;
    XmppError error;
  } cases[] = {
      {"<stream:stream xmlns:stream='http://etherx.jabber.org/streams' id='1' version='1.1'>", ERROR_AUTH},
      {"<stream:stream xmlns:stream='http://etherx.jabber.org/streams' version='1.0'>", ERROR_AUTH},
      {"HTTP/1.1 400", ERROR_XML},
      {kHeader + "<iq/>", ERROR_AUTH},
      {kHeader + "</stream:stream>", ERROR_DOCUMENT_CLOSED},
      {kHeader + "<stream:error><x/></stream:error></stream:stream>", ERROR_STREAM},
      {kHeader + kSuccess + "<iq></message>", ERROR_XML},
      {kHeader + kSuccess + "<a:iq/>", ERROR_XML},
      {kHeader + kSuccess + "<iq x='" + std::string(5 << 20, 'x'), ERROR_XML},
      {kHeader + kSuccess, ERROR_NONE},
  };
  for (const auto& [input, error] : cases) {
    Stream stream;
    stream.engine.Connect();
    stream.engine.HandleInput(input);
    EXPECT_EQ(stream.error(), error) << input.substr(0, 200);
    EXPECT_EQ(stream.engine.GetState(), error == ERROR_NONE ? STATE_OPEN : STATE_CLOSED);
    // The connection goes as well. Its ERROR_SOCKET may fill an empty place but not replace an
    // earlier reason, and the closed state is told only once.
    stream.engine.ConnectionClosed(7);
    EXPECT_EQ(stream.error(), error == ERROR_NONE ? ERROR_SOCKET : error);
    EXPECT_EQ(std::count(stream.states.begin(), stream.states.end(), STATE_CLOSED), 1);
  }
}

TEST(Engine, OffersEachStanzaByLevelAndOrderUntilOneClaimsIt) {
  Stream stream;
  stream.open();
  std::string calls;
  const auto says = [&](std::string name, bool claims) {
    return Handler([&calls, name, claims](const XmlElement&) {
      calls += name;
      return claims;
    });
  };
  Handler none = says("n", true), peek = says("p", true), type = says("t", true), later = says("l", true);
  Handler removed = says("r", true);
  // Changes the engine while a stanza is being handed round: it takes off a handler of its own
  // level that has not had its turn, and sends twice.
  Handler single([&](const XmlElement& stanza) {
    calls += "s";
    stream.engine.RemoveStanzaHandler(removed);
    stream.engine.SendStanza(stanza);
    stream.engine.SendStanza(stanza);
    return false;
  });
  Handler failing([&](const XmlElement&) -> bool {
    calls += "f";
    throw std::runtime_error("not a number");
  });
  // Added first and called last, because the level comes before the order of adding.
  stream.engine.AddStanzaHandler(later, HL_TYPE);
  stream.engine.AddStanzaHandler(none, HL_NONE);
  stream.engine.AddStanzaHandler(single, HL_SINGLE);
  stream.engine.AddStanzaHandler(removed, HL_SINGLE);
  stream.engine.AddStanzaHandler(peek, HL_PEEK);
  stream.engine.HandleInput("<message/>");
  // Peek claims the stanza but may not keep it from the others. The single handler passes it on,
  // the removed one is skipped, and the one at HL_NONE is never asked.
  EXPECT_EQ(calls, "psl");
  // What was sent during the handling comes out as one write.
  EXPECT_THAT(stream.written, ElementsAre("<message/><message/>"));

  calls.clear();
  stream.engine.AddStanzaHandler(failing, HL_SENDER);
  stream.engine.HandleInput("<iq type='set' id='1'/><message/>");
  // The throw ends the round for that stanza, so "l" is missing, but the next stanza is offered as
  // usual and the stream stays open.
  EXPECT_EQ(calls, "psfpsf");
  EXPECT_EQ(stream.engine.GetState(), STATE_OPEN);
}

TEST(Engine, AnswersWhatNobodyClaims) {
  // A request that nobody claims goes back to its sender with the same id and content and an error
  // added; one without a type is treated alike. Results and errors get no reply, or two sides
  // could answer each other for ever. A request from another player is dropped without a word.
  const struct {
    const char *stanza, *reply;
  } cases[] = {
      {"<iq type='set' id='7' from='t1@game.test' to='ann@players.test'><query "
       "xmlns='urn:x'>a<b/></query></iq>",
       "<iq type=\"error\" id=\"7\" to=\"t1@game.test\"><query xmlns=\"urn:x\">a<b/></query>"
       "<error code=\"501\" type=\"cancel\"><feature-not-implemented "
       "xmlns=\"urn:ietf:params:xml:ns:xmpp-stanzas\"/></error></iq>"},
      {"<iq/>",
       "<iq type=\"error\"><error code=\"501\" type=\"cancel\"><feature-not-implemented "
       "xmlns=\"urn:ietf:params:xml:ns:xmpp-stanzas\"/></error></iq>"},
      {"<iq type='result' id='7'/>", nullptr},
      {"<iq type='error' id='7'/>", nullptr},
      {"<message/><presence/>", nullptr},
      {"<iq type='set' from='eve@guests.test/Carrom'/>", nullptr},
  };
  for (const auto& [stanza, reply] : cases) {
    Stream stream;
    stream.open().engine.HandleInput(stanza);
    if (reply) {
      EXPECT_THAT(stream.written, ElementsAre(reply));
    } else {
      EXPECT_THAT(stream.written, IsEmpty()) << stanza;
    }
  }
}

TEST(Engine, WritesNoErrorElementForAConditionThatItDoesntKnow) {
  Stream stream;
  // One past a known condition. The stanza still becomes an error, only without saying which.
  stream.open().engine.SendStanzaError(XmlElement(X::QN_IQ), XmppStanzaError(XSE_UNEXPECTED_REQUEST + 1));
  EXPECT_THAT(stream.written, ElementsAre("<iq type=\"error\"/>"));
}

TEST(Engine, OffersWhatTheLoginHasSeenOnlyOnceItIsGranted) {
  // A request before the login is granted reaches no handler, while the success itself does. A
  // stream error is offered too, but it ends the stream, so the request behind it is not.
  const std::pair<std::string, const char*> cases[] = {
      {"<iq type='set'/>", ""}, {kSuccess, "success"}, {"<stream:error/><iq/>", "error"}};
  for (const auto& [input, offered] : cases) {
    Stream stream;
    std::string heard;
    Handler listener([&](const XmlElement& stanza) {
      heard += stanza.Name().LocalPart();
      return false;
    });
    stream.engine.AddStanzaHandler(listener, HL_TYPE);
    stream.engine.Connect();
    stream.engine.HandleInput(kHeader + input);
    EXPECT_EQ(heard, offered);
  }
}

TEST(Engine, BelievesNoOtherPlayerWhoSpeaksForTheService) {
  Stream stream;
  stream.open();
  std::string heard;
  Handler listener([&](const XmlElement& stanza) {
    heard += stanza.Attr(X::QN_ID);
    return true;
  });
  stream.engine.AddStanzaHandler(listener, HL_TYPE);
  stream.engine.HandleInput(
      "<iq id='a' from='eve@players.test/Carrom'/><iq id='b' from='eve@guests.test'/>"
      "<iq id='1' from='t1@game.test'/><iq id='2' from='players.test'/><iq id='3' from='ann@players.test/x'/>"
      "<iq id='4'/><message id='5' from='eve@players.test/Carrom'/>");
  // "a" and "b" are missing: requests from other accounts in the two player domains. The service,
  // the domain itself, the player's own account on another device and a stanza without a sender
  // are heard, and so is a message from a player, since only iq stanzas are held back.
  EXPECT_EQ(heard, "12345");
}

TEST(Engine, SurvivesDamagedStreams) {
  // A healthy stream with an escape, a letter of three bytes and a CDATA section, so that damage
  // can hit each of them.
  const std::string sound =
      kHeader + kSuccess +
      "<iq type='set' id='1' from='t@g'><query xmlns='carrom:iq:sendshot'><f n='1'>2 &amp; "
      "3</f></query></iq><message><body>\xe0\xa4\xa8<![CDATA[x]]></body></message> ";
  // A fixed seed, so that a failing round comes back on the next run.
  std::mt19937 random(1);
  // A number from 0 to end - 1; end must not be 0. The stream can't get that short, as four cuts
  // of at most 19 bytes take 76.
  const auto below = [&](std::size_t end) {
    return std::uniform_int_distribution<std::size_t>(0, end - 1)(random);
  };
  for (int round = 0; round < 3000; ++round) {
    std::string bytes = sound;
    // One to four damages: a byte replaced, up to 19 bytes cut out, or up to 19 bytes of the
    // healthy stream put in at a random place.
    for (auto damages = below(4) + 1; damages > 0; --damages) {
      const auto at = below(bytes.size()), length = below(20);
      switch (below(3)) {
        case 0:
          bytes[at] = static_cast<char>(below(256));
          break;
        case 1:
          bytes.erase(at, length);
          break;
        case 2:
          bytes.insert(at, sound, below(sound.size()), length);
          break;
      }
    }
    Stream stream;
    stream.engine.Connect();
    for (std::size_t at = 0; at < bytes.size();) {
      // Pieces of 1 to 60 bytes, so tags and letters are split between calls. The last piece may
      // be shorter, as substr stops at the end.
      const auto length = below(60) + 1;
      stream.engine.HandleInput(std::string_view(bytes).substr(at, length));
      at += length;
    }
    stream.engine.HandleInput("?>]]>-->\"'></<");  // no stream goes on like this
    // Many rounds are closed before the last input, so input after the end must be harmless as
    // well.
    ASSERT_EQ(stream.engine.GetState(), STATE_CLOSED) << round << ": " << bytes;
  }
}

TEST(Engine, HandsTheFirstReplyFromTheAskedAddressToItsHandler) {
  struct Replies : XmppIqHandler {
    std::vector<std::string> texts;
    void IqResponse(XmppIqCookie, const XmlElement& stanza) override { texts.push_back(stanza.BodyText()); }
  } replies;
  Stream stream;
  XmppEngine& engine = stream.engine;
  // Raw text is refused before the login, not kept back as stanzas are.
  EXPECT_EQ(engine.SendRaw(" "), XMPP_RETURN_BADSTATE);
  EXPECT_EQ(stream.open().engine.SendRaw("<raw/>"), XMPP_RETURN_OK);
  EXPECT_THAT(stream.written, ElementsAre("<raw/>"));

  XmlElement iq(X::QN_IQ);
  iq.AddAttr(X::QN_TO, "game.test").AddAttr(X::QN_TYPE, "get");
  // Without an id no reply could be matched to the request.
  EXPECT_EQ(engine.SendIq(iq, &replies), XMPP_RETURN_BADARGUMENT);
  XmppIqCookie withdrawn = 0;
  engine.SendIq(iq.SetAttr(X::QN_ID, "1"), &replies);
  // The cookie is what takes the handler back; it works once, and the second try is refused.
  engine.SendIq(iq.SetAttr(X::QN_ID, "2"), &replies, &withdrawn);
  EXPECT_EQ(engine.RemoveIqHandler(withdrawn), XMPP_RETURN_OK);
  EXPECT_EQ(engine.RemoveIqHandler(withdrawn), XMPP_RETURN_BADARGUMENT);
  // Five stanzas, of which only the fourth counts. The first comes from another address, the
  // second is a request and not a reply, and the third belongs to the withdrawn handler. An error
  // is a reply too, so "first" is delivered, and "second" finds nobody waiting for id 1.
  engine.HandleInput(
      "<iq type='result' id='1' from='other.test'>foreign</iq><iq type='set' id='1' "
      "from='game.test'>asks</iq>"
      "<iq type='result' id='2' from='game.test'>withdrawn</iq><iq type='error' id='1' "
      "from='game.test'>first</iq>"
      "<iq type='result' id='1' from='game.test'>second</iq>");
  EXPECT_THAT(replies.texts, ElementsAre("first"));
}
