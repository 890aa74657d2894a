/*
 * Lets connection tasks talk to a service and compares, as text, the request they send and the
 * event they raise with a table row. The task constants pair a call with the events to listen for,
 * under the words "done" and "failed"; the rows add the request, the answer and the line to be
 * told. The `show` overloads produce that text and stand in namespace carrom, where
 * argument-dependent lookup finds them from the helper templates. Messages and the masking of
 * logged traffic have tests of their own.
 */
#include "service/ConnectionTasks.h"
#include "service/DebugLog.h"

#include "TemporaryFolder.h"
#include "base/Log.h"
#include "engine/system/Storage.h"
#include "support/Conversation.h"

namespace carrom {

// What the tests look at in each record.
std::string show(const Handle<PromotionalGame>& game) { return game->Name + "@" + game->AppLink; }
// An empty field leaves two spaces in a row: "bob h1  none" is a card without file name and
// without picture.
std::string show(const FriendVCardEventArgs& card) {
  return fill("{0} {1} {2} {3}", {card.FBId, card.Hash, card.FileName, card.image ? *card.image : "none"});
}
std::string show(const VCardInfoStrt& card) { return card.m_nick; }
std::string show(const FriendInfo& known) {
  return fill("{0} {1} {2} {3}", {known.name_, std::to_string(static_cast<int>(known.Gender)),
                                  std::to_string(known.Money), std::to_string(known.Level)});
}
// The type is printed as its enum number, so reordering that enum changes the expected lines
// below.
std::string show(const MessageEventArgs& message) {
  return fill("{0} {1} {2} {3}",
              {message.jid.Str(), message.text, std::to_string(static_cast<int>(message.type)),
               message.delayed ? "late " + message.delay : "now"});
}

}  // namespace carrom

using namespace carrom;
using namespace carrom::testing;

namespace {

const Jid kService("game.test"), kTable("t1@game.test");

const auto kActive =
    asking<ActiveTableGetTask>([](auto& task) { return task.GetActiveTables(kService); },
                               as("done", &ActiveTableGetTask::OnActiveTableRetrieved),
                               as("failed", &ActiveTableGetTask::OnActiveTableRetrieveError));
// The `false` becomes `<choice>no</choice>` in the request and comes back as "no" in both events.
const auto kRejoin = asking<RejoinActiveTableTask>(
    [](auto& task) { return task.RejoinActiveTables(kTable, false, "android"); },
    as("done", &RejoinActiveTableTask::OnRejoinTableSuccess),
    as("failed", &RejoinActiveTableTask::OnRejoinTableError));
const auto kPromotions =
    asking<GamePromotionsTask>([](auto& task) { return task.GetPromotionalGames(kService, "android"); },
                               as("done", &GamePromotionsTask::OnPromotionalGamesSuccess),
                               as("failed", &GamePromotionsTask::OnPromotionalGamesError));
const auto kPhrases = asking<GetPdmsTask>([](auto& task) { return task.GetPdms(kService); },
                                          as("done", &GetPdmsTask::OnGetPdmsSuccess),
                                          as("failed", &GetPdmsTask::OnGetPdmsError));
// "chips1" is not part of the request, yet both events name it, so the task has to keep it until
// the answer comes.
const auto kReceipt = asking<PaymentReceiptTask>(
    [](auto& task) { return task.SendPaymentReceipt({}, "d", "android", "chips1", "t", "v3", "s"); },
    as("done", &PaymentReceiptTask::OnPaymentReceiptSuccess),
    as("failed", &PaymentReceiptTask::OnPaymentReceiptError));
const auto kToken = asking<DeviceTokenTask>(
    [](auto& task) { return task.SendDeviceToken("", "android_fcm"); },
    as("done", &DeviceTokenTask::DeviceTokenSuccess), as("failed", &DeviceTokenTask::DeviceTokenError));
// Hash and file name are told from this call, while the id in the answer wins over the one asked
// for: "bob2" replaces "bob", which is told only when the answer names nobody.
const auto kPicture = asking<FriendsVcardTask>(
    [](auto& task) { return task.SendGet(kService, "bob", "bob.png", "h1", ""); },
    as("done", &FriendsVcardTask::VCardUpdated), as("failed", &FriendsVcardTask::VCardError));
// The image travels as the bytes in `image`, Base64-encoded; the path in m_imagePath does not show
// up in the request.
const auto kMyCard = asking<FriendsVcardTask>(
    [](auto& task) {
      VCardInfoStrt card;
      card.m_id = "ann";
      card.m_nick = "Ann";
      card.m_imagePath = "me.png";
      card.image = make<const std::string>("abc");
      return task.SetVcard(kService, card);
    },
    as("done", &FriendsVcardTask::VCardSet));

// A row without a request reuses a call whose request an earlier row spells out. An empty answer
// differs from a null one: the rows with null all end in "failed", while an empty answer is enough
// for "done" when giving a table up or sending a token. A request that starts with a space has no
// recipient.
const Conversation kConversations[] = {
    {"the active table", kActive, "game.test get <query xmlns=\"game:iq:activetable\"/>",
     "<query xmlns='game:iq:activetable'><table>t1@game.test</table></query>", "done t1@game.test"},
    {"no active table", kActive, nullptr, "<query xmlns='game:iq:activetable'/>", "done nobody"},
    {"giving a table up", kRejoin,
     "t1@game.test get <query xmlns=\"game:iq:joinactivetable\"><platform>android</platform>"
     "<choice>no</choice></query>",
     "", "done t1@game.test no"},
    {"coming back in vain", kRejoin, nullptr, nullptr, "failed t1@game.test no 'No'"},
    {"promotions", kPromotions,
     "game.test get <query xmlns=\"game:iq:promotions\"><platform>android</platform></query>",
     "<query xmlns='game:iq:promotions'><app><name>N</name><applink>l</applink></app></query>", "done [N@l]"},
    {"an answer without promotions", kPromotions, nullptr, "", "failed ''"},
    {"phrases", kPhrases, "game.test get <query xmlns=\"game:iq:pdm\"/>",
     "<query xmlns='game:iq:pdm'><pdm>Hello</pdm><pdm/></query>", "done ['Hello','']"},
    {"no phrases", kPhrases, nullptr, nullptr, "failed 'Error in retrieving Pdms..!!'"},
    {"a receipt", kReceipt,
     " set <query xmlns=\"zelvo:iq:payment\"><deviceid>d</deviceid><platform>android</platform>"
     "<token>t</token><inappversion>v3</inappversion><signature>s</signature></query>",
     "<query xmlns='zelvo:iq:payment'/>", "done 'chips1'"},
    {"a refused receipt", kReceipt, nullptr, nullptr, "failed 'chips1' 'Payment receipt error' ''"},
    {"a device token", kToken,
     " set <query xmlns=\"jabber:iq:devicetoken\"><token/><platform>android_fcm</platform></query>", "",
     "done"},
    {"a picture", kPicture, "game.test get <query xmlns=\"zelvo:game:vcards\"><fb_id>bob</fb_id></query>",
     "<query xmlns='zelvo:game:vcards'><fb_id>bob2</fb_id><vcard>YWJj</vcard></query>",
     "done bob2 h1 bob.png abc"},
    {"no picture", kPicture, nullptr, "<query xmlns='zelvo:game:vcards'><vcard/></query>",
     "done bob h1  none"},
    {"an answer without a picture's place", kPicture, nullptr, "", "failed bob h1 bob.png none"},
    {"the player's own card", kMyCard,
     "game.test set <query xmlns=\"zelvo:game:vcards\"><fb_id>ann</fb_id><vcard xmlns=\"zelvo:game:vcards\">"
     "<PHOTO xmlns=\"zelvo:game:vcards\"><TYPE>png</TYPE><BINVAL>YWJj</BINVAL></PHOTO>"
     "<NICKNAME>Ann</NICKNAME></vcard></query>",
     "", "done Ann"},
};

// Nothing is asked here: the query arrives unrequested and the listener alone must pick it up. The
// gender F is told as the enum number 2.
const PushCase kPushes[] = {
    {hearing(&FriendsInfoTask::FriendsList),
     "<query xmlns='zelvo:game:contacts'><friend><name>Bob</name><gender>F</gender><money>1500</money>"
     "<level>7</level></friend><end/></query>",
     "told [Bob 2 1500 7] yes"},
    {hearing(&FacebookPostListenerTask::OnFbPostRequest),
     "<query xmlns='game:iq:fbpost'><post>Won!</post></query>", "told 'Won!'", false},
};

}  // namespace

TEST(ConnectionTasks, AskAndTellWhatWasAnswered) { expectConversations(kConversations); }
TEST(ConnectionTasks, TellWhatIsPushed) { expectPushes(kPushes); }

TEST(ConnectionTasks, SortMessagesByTheirKind) {
  // The number in each line is the kind: 0 for chat and also for headline, 1 with a `<bot/>`, 4
  // for groupchat, 5 for an error. An error puts its code and text before the body,
  // "error:503:gone:hi"; without them the body follows "error:error" directly.
  const struct {
    const char* message;
    const char* told;
  } cases[] = {
      {"<message type='chat'><body>hi</body></message>", "told b@p.test hi 0 now"},
      {"<message type='chat'><body>hi</body><bot/></message>", "told b@p.test hi 1 now"},
      {"<message type='chat'><body>hi</body><x xmlns='jabber:x:delay' stamp='noon'/></message>",
       "told b@p.test hi 0 late noon"},
      {"<message type='groupchat'><body>hi</body><subject>s</subject></message>", "told b@p.test hi 4 now"},
      {"<message type='headline'><body>hi</body></message>", "told b@p.test hi 0 now"},
      {"<message type='error'><body>hi</body><error code='503'><text "
       "xmlns='urn:ietf:params:xml:ns:xmpp-stanzas'>gone</text></error></message>",
       "told b@p.test error:503:gone:hi 5 now"},
      {"<message type='error'><body>hi</body><error/></message>", "told b@p.test error:errorhi 5 now"},
  };
  server::GameService service;
  Player ann(service.port());
  ann.logIn();
  ASSERT_TRUE(ann.reached(XmppState::STATE_OPEN));
  Record<std::string> told;
  // The listener is attached before the first push, otherwise early messages would go unheard.
  ann.run([&] { hearing (&MessagePushTask::Message)(ann.client(), told); });
  std::vector<std::string> expected;
  for (const auto& [text, line] : cases) {
    // The wrapper gives the message the jabber:client namespace, which the texts above leave out.
    XmlElement message =
        *XmlElement::ForStr("<s xmlns='jabber:client'>" + std::string(text) + "</s>")->FirstElement();
    message.AddAttr(XmppConstants::QN_FROM, "b@p.test");
    service.run([&] { service.push(Jid("ann@players.test"), message); });
    expected.push_back(line);
  }
  // The messages arrive through the connection, so this waits until as many lines are told as were
  // pushed, and then compares their order too.
  EXPECT_EQ(told.wait(expected.size()), expected);
}

TEST(DebugLog, MasksSecretsInEachDirection) {
  const TemporaryFolder folder;
  DebugLog traffic(folder.path);
  std::string lines;
  setLog([&](const std::string& line) { lines += line; });
  // The secret "secret" is cut into "se" and "cret", with incoming traffic in between. The log has
  // to remember for each direction that it is inside an element to be masked.
  traffic.Output("<a:auth mechanism='PLAIN'>se");
  traffic.Input("<token>you</token><otp/><name>Ann</name>");
  traffic.Output("cret</a:auth><mobilenumber>555</mobilenumber>");
  // The callback holds a reference to `lines`, so it is removed before that string goes away.
  setLog({});
  // Only text is replaced; the empty `<otp/>` has none and stays as it is.
  EXPECT_THAT(lines, ::testing::HasSubstr("Complete XML Packet : <token>## TEXT REMOVED ##</token><otp/>"));
  const std::string log = engine::readFile(folder / "logs.txt").value() + lines;
  // The search covers the file and the logged lines together. The fragments are short, so any new
  // log wording that contains "se" or "you" fails here as well.
  for (const char* secret : {"se", "cret", "you", "555"})
    EXPECT_THAT(log, ::testing::Not(::testing::HasSubstr(secret)));
  // An ordinary name must survive, which shows that the masking doesn't swallow everything.
  EXPECT_THAT(log, ::testing::HasSubstr("Ann"));
}
