/*
 * Fills the queries of the connection's own requests and turns answers, pushes and chat messages
 * into events. A request method stores what its events must repeat, then hands ask() or
 * askOwnServer() a lambda that writes the query; succeeded() or failed() later raises an event
 * from the answer and the stored values. Chat takes another path: outgoing messages are built
 * whole and passed to prepare(), while incoming ones are queued by HandleStanza() and told from
 * ProcessStart().
 */
#include "service/ConnectionTasks.h"

#include "base/Words.h"

namespace carrom {

using X = XmppConstants;

RequestKind ActiveTableGetTask::kind{"game:iq:activetable", X::STR_GET, "ActiveTableGetTask", "", ""};
RequestKind RejoinActiveTableTask::kind{
    "game:iq:joinactivetable", X::STR_GET, "RejoinActiveTableTask", "", "", false};
RequestKind GamePromotionsTask::kind{
    "game:iq:promotions", X::STR_GET, "GamePromotionsTask", "", "GamePromotionsTask task timeout.", false};
RequestKind GetPdmsTask::kind{"game:iq:pdm", X::STR_GET, "GetPdmsTask", "", "GetPdmsTask Task timeout."};
RequestKind PaymentReceiptTask::kind{"zelvo:iq:payment", X::STR_SET, "PaymentRecieptTask",
                                     "Payment receipt error", "Task timeout!!"};
RequestKind DeviceTokenTask::kind{X::NS_DEVICETOKEN, X::STR_SET, "SetDeviceTokenTask", "", "", false};

XmppReturnStatus RejoinActiveTableTask::RejoinActiveTables(const Jid& tableId, bool join, Text platform) {
  tableId_ = tableId;
  rejoin_ = join;
  return ask(tableId,
             [&](Writer& query) { query.text("platform", platform).text("choice", join ? "yes" : "no"); });
}

void GamePromotionsTask::succeeded(const Answer& answer) {
  // An answer without a query counts as a failure; failed() then reports an empty text if a stanza
  // came, and answer.error if none did.
  if (!answer.query) return failed(answer);
  Handles<PromotionalGame> games;
  for (const Reader& app : answer.query.each("app"))
    games.push_back(
        make<PromotionalGame>(PromotionalGame{app.text("name"), app.text("imageurl"), app.text("applink")}));
  OnPromotionalGamesSuccess(games);
}

void GetPdmsTask::failed(const Answer& answer) {
  OnGetPdmsError(answer.iq ? "Error in retrieving Pdms..!!" : answer.error);
}

XmppReturnStatus PaymentReceiptTask::SendPaymentReceipt(const Jid& server, Text deviceId, Text platform,
                                                        Text productId, Text purchaseToken, Text version,
                                                        Text signature) {
  productId_ = productId;
  return askOwnServer(
      [&](Writer& query) {
        query.text("deviceid", deviceId).text("platform", platform).text("token", purchaseToken);
        query.text("inappversion", version).text("signature", signature);
      },
      server);
}

void PaymentReceiptTask::failed(const Answer& answer) {
  const auto* error = answer.iq ? answer.iq->FirstNamed(X::QN_ERROR) : nullptr;  // only the stream's own
  // The text is that of the error element, or answer.error when no stanza came, and kind.errorText
  // replaces either if it is empty. The code comes from the element alone.
  std::string text = answer.iq ? answer.iq->TextNamed(X::QN_ERROR) : answer.error;
  if (text.empty()) text = kind.errorText;
  OnPaymentReceiptError(productId_, text, error ? error->Attr(X::QN_CODE) : "");
}

// --- Players

Gender GenderParser::GetGenderFromString(std::string_view text) {
  static const Words<Gender> words{
      {"male", Gender::Male}, {"m", Gender::Male}, {"female", Gender::Female}, {"f", Gender::Female}};
  // Lowering comes first because the keys are in lower case: "F" is looked up as "f" and gives
  // Female.
  return words.read(lower(text), Gender::Unknown);
}

RequestKind FriendsVcardTask::kind{"zelvo:game:vcards", X::STR_GET, "vcard", "", "", false};

XmppReturnStatus FriendsVcardTask::SendGet(const Jid& server, Text fbId, Text file_name, Text hash,
                                           Text domain) {
  // VCardError sends this record back as it is, and succeeded() takes from it the hash, the file
  // name and, if the answer has no id, the id.
  asked_.FBId = fbId;
  asked_.FileName = file_name;
  asked_.Hash = hash;
  return ask(server, [&](Writer& query) { query.textIfAny("domain", domain).text("fb_id", fbId); });
}

XmppReturnStatus FriendsVcardTask::SetVcard(const Jid& gameServer, const VCardInfoStrt& vcard) {
  // Being set also marks the task as a publishing one: succeeded() tests it to tell the two uses
  // apart.
  vcard_ = vcard;
  return ask(
      gameServer,
      [&](Writer& query) {
        query.text("fb_id", vcard.m_id);
        Writer card = query.declaredChild("vcard");
        // TYPE is what follows the last dot of the path: "me/face.png" gives "png". Without a dot
        // rfind() returns npos, adding 1 wraps to 0, and the whole path is sent.
        card.declaredChild("PHOTO")
            .text("TYPE", vcard.m_imagePath.substr(vcard.m_imagePath.rfind('.') + 1))
            .text("BINVAL", vcard.image ? toBase64(*vcard.image) : "");
        card.textIfAny("NICKNAME", vcard.m_nick).textIfAny("ID", vcard.id);
      },
      X::STR_SET);
}

void FriendsVcardTask::succeeded(const Answer& answer) {
  if (vcard_) return VCardSet(*vcard_);
  const Reader card = answer.query.child("vcard");
  if (!card) return failed(answer);
  FriendVCardEventArgs found{answer.query.text("fb_id", asked_.FBId), asked_.Hash, {}, {}};
  // FileName and image are filled in only for a body that decodes to at least one byte. Otherwise
  // VCardUpdated is still raised with both left empty, so a listener must check image before using
  // it.
  if (const auto image = fromBase64(card.body()); image && !image->empty()) {
    found.FileName = asked_.FileName;
    found.image = make<const std::string>(*image);
  }
  VCardUpdated(found);
}

void FriendsInfoTask::received(const Push& push) {
  std::vector<FriendInfo> friends;
  for (const Reader& known : push.query.each("friend")) {
    FriendInfo one{known.text("name"),
                   known.text("fb_id"),
                   known.text("jabber_id"),
                   known.text("vcard"),
                   GenderParser::GetGenderFromString(known.text("gender")),
                   0,
                   0,
                   known.text("status")};
    one.SetMoney(known.text("money"));
    one.SetLevel(known.text("level"));
    friends.push_back(std::move(one));
  }
  // Raised for a page without friends too; a listener that wants the whole list has to collect
  // pages until the flag is true.
  FriendsList(friends, push.query.has("end"));
}

// --- Chat

XmppReturnStatus MessageOutTask::Send(const Jid& jid, Text text, Text tableId) {
  XmlElement message = chatTo(jid);
  message.AddAttr(X::QN_TABLE_ID, tableId);
  Writer(message).text("body", text);
  return prepare(std::move(message));
}

XmppReturnStatus MessageOutTask::SendGroup(const Jid& jid, Text text) {
  return sendToRoom(jid, text, XmlElement(QName(X::NS_JISP, "x"), true));
}
XmppReturnStatus MessageOutTask::SendBot(const Jid& jid, Text text) {
  return sendToRoom(jid, text, XmlElement(X::QN_BOT));
}
XmppReturnStatus MessageOutTask::sendToRoom(const Jid& jid, Text text, XmlElement mark) {
  XmlElement message = chatTo(jid);
  Writer(message.SetAttr(X::QN_TYPE, "groupchat")).text("body", text);
  message.AddElement(std::move(mark));
  return prepare(std::move(message));
}

bool MessagePushTask::HandleStanza(const XmlElement& stanza) {
  // Messages without a body are refused and left to other tasks. The rest are only queued here and
  // told when the task runs.
  if (stanza.Name() != X::QN_MESSAGE || !stanza.FirstNamed(X::QN_BODY)) return false;
  QueueStanza(stanza);
  return true;
}

int MessagePushTask::ProcessStart() {
  // One message is told per run. Returning STATE_START has the task run again for the next one,
  // and an empty queue blocks it.
  const auto message = NextStanza();
  if (!message) return STATE_BLOCKED;
  tell(*message);
  return STATE_START;
}

namespace {

std::string describe(const XmlElement& error) {
  // With code 404 and a text element "Gone" this gives "404:Gone:", and for a message "Hi" tell()
  // makes "error:404:Gone:Hi" of it.
  if (!error.HasAttr(X::QN_CODE)) return "error";
  const auto* text = error.FirstNamed(X::QN_STANZA_TEXT);
  return error.Attr(X::QN_CODE) + ":" + (text ? text->BodyText() + ":" : error.BodyText());
}

}  // namespace

void MessagePushTask::tell(const XmlElement& message) {
  using enum MessageReceivedType;
  const Reader content(&message);
  const std::string& type = message.Attr(X::QN_TYPE);
  const auto* delay = message.FirstNamed(X::kQnDelayX);
  const bool bot = content.has("bot");
  // CHAT_MESSAGE stands unless a branch below replaces it, so a missing or unfamiliar type is told
  // as chat, as is type "error" without an error element.
  MessageEventArgs told{
      Jid(message.Attr(X::QN_FROM)), content.text("body"), CHAT_MESSAGE, delay != nullptr, {}};
  if (const auto* error = message.FirstNamed(X::QN_ERROR); error && type == X::STR_ERROR) {
    told.text = "error:" + describe(*error) + told.text;
    told.type = bot ? BOT_ERROR : CHAT_ERROR;
  } else if (type == "normal") {
    return NormalMessage({told.jid, told.text, content.text("subject")});
  } else if (type == "groupchat") {
    told.type = content.has("subject") ? SUBJECT_BODY_MESSAGE : GROUPCHAT_MESSAGE;
  } else if (type == "chat" && bot) {
    told.type = BOT_MESSAGE;
  } else if (type == "chat") {
    // For plain chat a delay element counts only with a stamp; for the other kinds told through
    // Message its presence is enough.
    told.delayed = delay && delay->HasAttr(X::kQnStamp);
    if (told.delayed) told.delay = delay->Attr(X::kQnStamp);
  }
  Message(told);
}

}  // namespace carrom
