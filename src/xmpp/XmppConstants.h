#pragma once

#include <string_view>

#include "base/Jid.h"
#include "xmpp/xml/XmlElement.h"

namespace carrom {

// The vocabulary of the protocol: namespaces, words, and qualified names by namespace.
struct XmppConstants {
  using Text = std::string_view;
  using Name = const QName;

  static constexpr Text ns_client_ = "jabber:client";
  static constexpr Text ns_server_ = "jabber:server";
  static constexpr Text ns_stream_ = "http://etherx.jabber.org/streams";
  static constexpr Text ns_xstream_ = "urn:ietf:params:xml:ns:xmpp-streams";
  static constexpr Text ns_tls_ = "urn:ietf:params:xml:ns:xmpp-tls";
  static constexpr Text ns_sasl_ = "urn:ietf:params:xml:ns:xmpp-sasl";
  static constexpr Text ns_bind_ = "urn:ietf:params:xml:ns:xmpp-bind";
  static constexpr Text ns_dialback_ = "jabber:server:dialback";
  static constexpr Text ns_session_ = "urn:ietf:params:xml:ns:xmpp-session";
  static constexpr Text ns_stanza_ = "urn:ietf:params:xml:ns:xmpp-stanzas";
  static constexpr Text ns_privacy_ = "jabber:iq:privacy";
  static constexpr Text ns_roster_ = "jabber:iq:roster";
  static constexpr Text ns_vcard_ = "vcard-temp";
  static constexpr Text ns_avatar_hash_ = "google:avatar";
  static constexpr Text ns_vcard_update_ = "vcard-temp:x:update";
  static constexpr Text ns_zelvocall_ = "zelvo:call";
  static constexpr Text ns_iq_register_ = "http://jabber.org/features/iq-register";
  static constexpr Text NS_GOOGLE_AUTH = "google:auth";
  static constexpr Text NS_IQ_REGISTER = "jabber:iq:register";
  static constexpr Text NS_IQ_UNREGISTER = "jabber:iq:register";
  static constexpr Text NS_ROSTERSUBSYNC = "urn:carrom:rostersync";
  static constexpr Text NS_USERNAME = "username";
  static constexpr Text NS_PASSWORD = "password";
  static constexpr Text NS_CAPS = "http://jabber.org/protocol/caps";
  static constexpr Text kNSVCard = "vcard-temp:x:update";
  static constexpr Text kNSNickname = "http://jabber.org/protocol/nick";
  static constexpr Text kNSDelay = "jabber:x:delay";
  static constexpr Text kNSTimestamp = "google:timestamp";
  static constexpr Text NS_MUC = "http://jabber.org/protocol/muc";
  static constexpr Text NS_MUC_USER = "http://jabber.org/protocol/muc#user";
  static constexpr Text NS_IQ_OWNER = "http://jabber.org/protocol/muc#owner";
  static constexpr Text NS_JISP = "jisp:x:jep-0038";
  static constexpr Text NS_DATA = "jabber:x:data";
  static constexpr Text ns_relay = "google:relay";
  static constexpr Text NS_DEVICETOKEN = "jabber:iq:devicetoken";
  static constexpr Text NS_MEDIA = "urn:xmpp:media-element";
  static constexpr Text NS_REGISTER_DATA = "urn:xmpp:bob";

  static constexpr Text str_client_ = "client";
  static constexpr Text str_server_ = "server";
  static constexpr Text str_stream_ = "stream";
  static constexpr Text STR_GET = "get";
  static constexpr Text STR_SET = "set";
  static constexpr Text STR_RESULT = "result";
  static constexpr Text STR_ERROR = "error";
  static constexpr Text STR_ERROR_TOUT = "tout";
  static constexpr Text STR_FROM = "from";
  static constexpr Text STR_TO = "to";
  static constexpr Text STR_BOTH = "both";
  static constexpr Text STR_REMOVE = "remove";
  static constexpr Text STR_FOLDER = "folder";
  static constexpr Text STR_FILE = "file";
  static constexpr Text STR_UNAVAILABLE = "unavailable";
  static constexpr Text STR_INVISIBLE = "invisible";
  static constexpr Text STR_X = "x";
  static constexpr Text STR_VOICEMAIL = "voicemail";
  static constexpr Text STR_OUTGOINGVOICEMAIL = "outgoingvoicemail";
  static constexpr Text STR_TYPE = "type";
  static constexpr Text STR_ID = "id";
  static constexpr Text STR_NAME = "name";
  static constexpr Text STR_JID = "jid";
  static constexpr Text STR_SUBSCRIPTION = "subscription";
  static constexpr Text STR_ASK = "ask";
  static constexpr Text STR_SHOW_AWAY = "away";
  static constexpr Text STR_SHOW_CHAT = "chat";
  static constexpr Text STR_SHOW_DND = "dnd";
  static constexpr Text STR_SHOW_XA = "xa";
  static constexpr Text STR_SHOW_OFFLINE = "offline";
  static constexpr Text STR_SUBSCRIBE = "subscribe";
  static constexpr Text STR_SUBSCRIBED = "subscribed";
  static constexpr Text STR_UNSUBSCRIBE = "unsubscribe";
  static constexpr Text STR_UNSUBSCRIBED = "unsubscribed";

  static inline const Jid JID_EMPTY;

  static inline Name QN_STREAM_STREAM{ns_stream_, "stream"};
  static inline Name QN_STREAM_FEATURES{ns_stream_, "features"};
  static inline Name QN_STREAM_ERROR{ns_stream_, "error"};

  static inline Name QN_XSTREAM_TEXT{ns_xstream_, "text"};

  static inline Name QN_TLS_STARTTLS{ns_tls_, "starttls"};
  static inline Name QN_TLS_PROCEED{ns_tls_, "proceed"};

  static inline Name QN_IQ_REGISTER{ns_iq_register_, "register"};

  static inline Name QN_SASL_MECHANISMS{ns_sasl_, "mechanisms"};
  static inline Name QN_SASL_MECHANISM{ns_sasl_, "mechanism"};
  static inline Name QN_SASL_AUTH{ns_sasl_, "auth"};
  static inline Name QN_SASL_ZELVOAUTH{ns_sasl_, "zelvoauth"};
  static inline Name QN_SASL_DEVICETOKEN{ns_sasl_, "devicetoken"};
  static inline Name QN_SASL_PLATFORM{ns_sasl_, "platform"};
  static inline Name QN_SASL_RESOURCE{ns_sasl_, "resource"};
  static inline Name QN_SASL_VERSION{ns_sasl_, "version"};
  static inline Name QN_SASL_CHALLENGE{ns_sasl_, "challenge"};
  static inline Name QN_SASL_RESPONSE{ns_sasl_, "response"};
  static inline Name QN_SASL_ABORT{ns_sasl_, "abort"};
  static inline Name QN_SASL_SUCCESS{ns_sasl_, "success"};
  static inline Name QN_SASL_JID{ns_sasl_, "jid"};
  static inline Name QN_SASL_FAILURE{ns_sasl_, "failure"};
  static inline Name QN_SASL_ABORTED{ns_sasl_, "aborted"};
  static inline Name QN_SASL_INCORRECT_ENCODING{ns_sasl_, "incorrect-encoding"};
  static inline Name QN_SASL_INVALID_AUTHZID{ns_sasl_, "invalid-authzid"};
  static inline Name QN_SASL_INVALID_MECHANISM{ns_sasl_, "invalid-mechanism"};
  static inline Name QN_SASL_MECHANISM_TOO_WEAK{ns_sasl_, "mechanism-too-weak"};
  static inline Name QN_SASL_NOT_AUTHORIZED{ns_sasl_, "not-authorized"};
  static inline Name QN_SASL_TEMPORARY_AUTH_FAILURE{ns_sasl_, "temporary-auth-failure"};

  static inline Name QN_MISSING_USERNAME{NS_GOOGLE_AUTH, "missing-username"};

  static inline Name QN_STANZA_BAD_REQUEST{ns_stanza_, "bad-request"};
  static inline Name QN_STANZA_CONFLICT{ns_stanza_, "conflict"};
  static inline Name QN_STANZA_FEATURE_NOT_IMPLEMENTED{ns_stanza_, "feature-not-implemented"};
  static inline Name QN_STANZA_FORBIDDEN{ns_stanza_, "forbidden"};
  static inline Name QN_STANZA_GONE{ns_stanza_, "gone"};
  static inline Name QN_STANZA_INTERNAL_SERVER_ERROR{ns_stanza_, "internal-server-error"};
  static inline Name QN_STANZA_ITEM_NOT_FOUND{ns_stanza_, "item-not-found"};
  static inline Name QN_STANZA_JID_MALFORMED{ns_stanza_, "jid-malformed"};
  static inline Name QN_STANZA_NOT_ACCEPTABLE{ns_stanza_, "not-acceptable"};
  static inline Name QN_STANZA_NOT_ALLOWED{ns_stanza_, "not-allowed"};
  static inline Name QN_STANZA_PAYMENT_REQUIRED{ns_stanza_, "payment-required"};
  static inline Name QN_STANZA_RECIPIENT_UNAVAILABLE{ns_stanza_, "recipient-unavailable"};
  static inline Name QN_STANZA_REDIRECT{ns_stanza_, "redirect"};
  static inline Name QN_STANZA_REGISTRATION_REQUIRED{ns_stanza_, "registration-required"};
  static inline Name QN_STANZA_REMOTE_SERVER_NOT_FOUND{ns_stanza_, "remote-server-not-found"};
  static inline Name QN_STANZA_REMOTE_SERVER_TIMEOUT{ns_stanza_, "remote-server-timeout"};
  static inline Name QN_STANZA_RESOURCE_CONSTRAINT{ns_stanza_, "resource-constraint"};
  static inline Name QN_STANZA_SERVICE_UNAVAILABLE{ns_stanza_, "service-unavailable"};
  static inline Name QN_STANZA_SUBSCRIPTION_REQUIRED{ns_stanza_, "subscription-required"};
  static inline Name QN_STANZA_UNDEFINED_CONDITION{ns_stanza_, "undefined-condition"};
  static inline Name QN_STANZA_UNEXPECTED_REQUEST{ns_stanza_, "unexpected-request"};
  static inline Name QN_STANZA_TEXT{ns_stanza_, "text"};

  static inline Name QN_BIND_BIND{ns_bind_, "bind"};
  static inline Name QN_BIND_RESOURCE{ns_bind_, "resource"};
  static inline Name QN_BIND_JID{ns_bind_, "jid"};

  static inline Name QN_MESSAGE{ns_client_, "message"};
  static inline Name QN_BODY{ns_client_, "body"};
  static inline Name QN_BOT{ns_client_, "bot"};
  static inline Name QN_SUBJECT{ns_client_, "subject"};
  static inline Name QN_THREAD{ns_client_, "thread"};
  static inline Name QN_PRESENCE{ns_client_, "presence"};
  static inline Name QN_SHOW{ns_client_, "show"};
  static inline Name QN_STATUS{ns_client_, "status"};
  static inline Name QN_LANG{ns_client_, "lang"};
  static inline Name QN_PRIORITY{ns_client_, "priority"};
  static inline Name QN_IQ{ns_client_, "iq"};
  static inline Name QN_ERROR{ns_client_, "error"};
  static inline Name QN_USERNAME{ns_client_, "username"};

  static inline Name QN_SESSION_SESSION{ns_session_, "session"};

  static inline Name QN_ROSTER_QUERY{ns_roster_, "query"};
  static inline Name QN_ROSTER_ITEM{ns_roster_, "item"};
  static inline Name QN_ROSTER_GROUP{ns_roster_, "group"};

  static inline Name QN_VCARD{ns_vcard_, "vCard"};
  static inline Name QN_VCARD_PHOTO{ns_vcard_, "PHOTO"};
  static inline Name QN_VCARD_PHOTO_BINVAL{ns_vcard_, "BINVAL"};
  static inline Name QN_VCARD_NICKNAME{ns_vcard_, "NICKNAME"};

  static inline Name QN_NAME{"", "name"};
  static inline Name QN_ENCODING{"", "encoding"};
  static inline Name QN_VERSION{"", "version"};
  static inline Name QN_OVERSION{"", "oversion"};
  static inline Name QN_TO{"", "to"};
  static inline Name QN_FROM{"", "from"};
  static inline Name QN_TYPE{"", "type"};
  static inline Name QN_TABLE_ID{"", "tableid"};
  static inline Name QN_ID{"", "id"};
  static inline Name QN_CODE{"", "code"};
  static inline Name QN_VALUE{"", "value"};
  static inline Name QN_ACTION{"", "action"};
  static inline Name QN_ORDER{"", "order"};
  static inline Name QN_MECHANISM{"", "mechanism"};
  static inline Name QN_ASK{"", "ask"};
  static inline Name QN_JID{"", "jid"};
  static inline Name QN_SUBSCRIPTION{"", "subscription"};
  static inline Name QN_TITLE1{"", "title1"};
  static inline Name QN_TITLE2{"", "title2"};
  static inline Name QN_SOURCE{"", "source"};
  static inline Name QN_NODE{"", "node"};
  static inline Name QN_CATEGORY{"", "category"};
  static inline Name QN_VAR{"", "var"};
  static inline Name QN_VER{"", "ver"};
  static inline Name QN_EXT{"", "ext"};
  static inline Name kQnStamp{"", "stamp"};
  static inline Name kQnMilliseconds{"", "ms"};
  static inline Name QN_SECONDS{"", "seconds"};
  static inline Name QN_AFFILIATION{"", "affiliation"};
  static inline Name QN_ROLE{"", "role"};
  static inline Name QN_NICK{"", "nick"};
  static inline Name QN_LABEL{"", "label"};

  static inline Name QN_XML_LANG{XmlConstants::NS_XML, "lang"};

  static inline Name QN_XMLNS_CLIENT{XmlConstants::NS_XMLNS, "client"};
  static inline Name QN_XMLNS_SERVER{XmlConstants::NS_XMLNS, "server"};
  static inline Name QN_XMLNS_STREAM{XmlConstants::NS_XMLNS, "stream"};

  static inline Name QN_IQ_REGISTER_QUERY{NS_IQ_REGISTER, "query"};
  static inline Name QN_IQ_REGISTER_TYPE{NS_IQ_REGISTER, "type"};
  static inline Name QN_DISCO_USERNAME{NS_IQ_REGISTER, "username"};
  static inline Name QN_DISCO_PASSWORD{NS_IQ_REGISTER, "password"};
  static inline Name QN_INSTRUCTION{NS_IQ_REGISTER, "instructions"};
  static inline Name QN_REGISTER_QUERY{NS_IQ_REGISTER, "query"};

  static inline Name QN_IQ_UNREGISTER_QUERY{NS_IQ_UNREGISTER, "query"};
  static inline Name QN_DISCO_REMOVE{NS_IQ_UNREGISTER, "remove"};

  static inline Name QN_ROSTERSUBSYNC{NS_ROSTERSUBSYNC, "x"};
  static inline Name QN_ROSTERSUBSYNC_ITEM{NS_ROSTERSUBSYNC, "item"};

  static inline Name QN_CAPS_C{NS_CAPS, "c"};

  static inline Name kQnVCardX{kNSVCard, "x"};
  static inline Name kQnVCardPhoto{kNSVCard, "photo"};
  static inline Name kQnVCardNickName{kNSVCard, "nickname"};

  static inline Name kQnNickname{kNSNickname, "nick"};

  static inline Name kQnDelayX{kNSDelay, "x"};

  static inline Name kQnTime{kNSTimestamp, "time"};

  static inline Name QN_MUC_X{NS_MUC, "x"};
  static inline Name QN_HISTORY{NS_MUC, "history"};

  static inline Name QN_MUC_USER{NS_MUC_USER, "x"};
  static inline Name QN_MUC_USER_ITEM{NS_MUC_USER, "item"};
  static inline Name QN_MUC_USER_STATUS{NS_MUC_USER, "status"};

  static inline Name QN_JISP{NS_JISP, "x"};

  static inline Name QN_IQ_OWNER_QUERY{NS_IQ_OWNER, "query"};

  static inline Name QN_MUC_DATA{NS_DATA, "x"};
  static inline Name QN_REGISTER_FIELD{NS_DATA, "field"};
  static inline Name QN_VALUE_NS_DATA{NS_DATA, "value"};
  static inline Name QN_INSTRUCTION_NS_DATA{NS_DATA, "instructions"};
  static inline Name QN_REGISTER_FIELD_VALUE{NS_DATA, "value"};
  static inline Name QN_X_DATA{NS_DATA, "x"};

  static inline Name QN_RELAY_QUERY{ns_relay, "query"};

  static inline Name QN_DEVICETOKEN_QUERY{NS_DEVICETOKEN, "query"};
  static inline Name QN_DEVICETOKEN_TOKEN{NS_DEVICETOKEN, "token"};
  static inline Name QN_DEVICE_OS_TOKEN{NS_DEVICETOKEN, "platform"};

  static inline Name QN_MEDIA{NS_MEDIA, "media"};

  static inline Name QN_REGISTER_DATA{NS_REGISTER_DATA, "data"};
};

}  // namespace carrom
