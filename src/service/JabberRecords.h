#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/Jid.h"
#include "base/PictureBytes.h"
#include "base/Text.h"
#include "records/Friend.h"
#include "records/ServiceRecords.h"
#include "xmpp/XmppEngine.h"

// What the connection tells beside the game's own results.
namespace carrom {

// A login has ended, or could not begin.
struct LoggedOutEventArgs {
  // The service let a newer login of the same account take the place of this one.
  static constexpr int REPLACED = 100;

  XmppError error = XmppError::ERROR_NONE;
  bool checkMaintainance = false;  // no address of the service is left to try
  int subcode = 0;                 // the socket's error, or `REPLACED`
  int login = 0;                   // the number of the login that this is about, see `Jabber::LoginNumber`
};

// A chat message.
struct MessageEventArgs {
  Jid jid;  // who sent it
  std::string text;
  MessageReceivedType type = MessageReceivedType::CHAT_MESSAGE;
  bool delayed = false;  // it had waited at the service
  std::string delay;     // since when
};

struct NormalMessageEventArgs {
  Jid jid;
  std::string bodytext, subjectText;
};

// What a request about the roster was made for.
enum RosterOutType { BUDDYLIST = 0, ADDBUDDY = 1, ADDCALLBUDDY = 2, REMOVEBUDDY = 3 };

// A contact of the roster.
struct RosterUpdateEventArgs {
  Jid jid;
  std::string subscribe;  // who sees whose presence
  std::string name, groupname;
  RosterOutType type = BUDDYLIST;
};

// A contact was added to the roster, or removed from it.
struct SubscriptionEventArgs {
  Jid jid;
  bool iAdd = false;
  RosterOutType type = BUDDYLIST;
};

// An app that the game's makers promote.
struct PromotionalGame {
  std::string Name, ImageUrl, AppLink;
};

struct GenderParser {
  static Gender GetGenderFromString(std::string_view text);  // "male", "m", "female", "f" in any letter case
};

// A friend, as the service lists them.
struct FriendInfo {
  std::string name_;
  std::string fbId_;  // the player's id
  std::string jabberId_;
  std::string vcardhash_;  // of the picture
  carrom::Gender Gender = carrom::Gender::Unknown;
  std::int64_t Money = 0;
  std::int64_t Level = 0;
  std::string Status;

  // What is no number counts as 0.
  void SetMoney(std::string_view text) { Money = toLong(text); }
  void SetLevel(std::string_view text) { Level = toInt(text); }
};

// A player's picture has come, or has not.
struct FriendVCardEventArgs {
  std::string FBId;
  std::string Hash;      // as it was asked for
  std::string FileName;  // likewise; empty where no picture came
  PictureBytes image;
};

// The name and the picture that the player shows to others.
struct VCardInfoStrt {
  std::string m_hash;
  std::string m_imagePath;  // its extension names the type of the picture
  Jid m_jid;
  std::string m_phone;
  std::string m_nick;
  std::string m_id;  // the player's id
  bool m_mine = false;
  PictureBytes image;
  std::string id;  // of the chosen avatar
};

// --- Not reached by any flow

struct BasicContactInfo {
  std::string item, name = {};  // the contact's id, and how it is shown
};

// Payloads of messages to the thread of the login.
struct MessageSend {
  Jid jid = {};
  std::string str = {}, nick = {}, tableid = {};
};
struct MessageSyncronize {
  Jid jid;
  bool sync = false;
};
struct GenericStrt {
  Jid m_jid = {};
  std::string m_str1 = {}, m_str2 = {}, m_str3 = {}, m_str4 = {}, m_str5 = {}, m_str6 = {}, m_str7 = {};
  bool m_bool = false;
  double timestamp = 0;
  int m_int = 0;
  std::vector<BasicContactInfo> m_vec1 = {}, m_vec2 = {};
  std::vector<std::string> m_vecMsgIds = {};
};

struct GameConstants {};

}  // namespace carrom
