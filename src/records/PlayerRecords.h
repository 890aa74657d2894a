#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/Jid.h"
#include "base/Notifying.h"
#include "base/PictureBytes.h"
#include "records/TimeParser.h"

// Other players as lists and screens show them: leaderboards, the revenge list, invitations, profiles.
namespace carrom {

// Where a listed player sits.
struct PlayerTableInfo {
  bool m_join = false;  // the table can be joined
  std::string m_tableId;
  std::string m_TableType;
  std::string m_bootValue;
  std::string m_message;
  std::string m_player;  // the player who was asked about
};

// A row of a list of players.
struct PlayerRow : Notifying {
  Property<std::string> Rank{*this, "Rank"};
  Property<std::string> JidStr{*this, "JidStr"};
  Property<std::string> Name{*this, "Name"};
  Property<std::string> Gender{*this, "Gender"};
  std::string Hash;  // of the picture; in a row of an event the picture's address
  Property<std::string> Money{*this, "Money"};
  Property<bool> IsOpened{*this, "IsOpened"};
  Property<PictureBytes> Image{*this, "Image"};
  std::optional<PlayerTableInfo> playerTableInfo_;
  Property<bool> Join{*this, "Join"};  // these five say where the player sits
  Property<std::string> TableId{*this, "TableId"};
  std::string m_TableType;
  Property<std::string> BootValue{*this, "BootValue"};
  Property<std::string> Message{*this, "Message"};
  Property<std::string> Player{*this, "Player"};
  Property<std::string> Xp{*this, "Xp"};
  Property<std::string> level{*this, "Level"};

  // Below 0 when this row stands first: online players before the others, then those with more chips. Two
  // equal rows come after each other both ways, so a sort needs `sortRows`.
  int CompareTo(const PlayerRow* other) const;
  bool isOnline() const;  // the player of this device always is
};

struct LeaderboardItemInfo : PlayerRow {
  Property<std::string> Gems{*this, "Gems"};
  Property<std::string> totalWins{*this, "totalWins"};  // in a row of an event the score
  Property<std::string> totalLoses{*this, "totalLoses"};
  Property<std::string> winStreak{*this, "winStreak"};
  Property<std::string> potScored{*this, "potScored"};
};

struct RevengeItemInfo : PlayerRow {};

// The order of `CompareTo`; equal rows keep their places, missing ones go to the end.
void sortRows(Handles<LeaderboardItemInfo>& rows);

// Lists that know their age.
struct LeaderboardItemInfoList : Handles<LeaderboardItemInfo> {
  std::int64_t CreatedAt = TimeParser::getCurrentTime();
};
struct RevengeItemInfoList : Handles<RevengeItemInfo> {
  std::int64_t CreatedAt = TimeParser::getCurrentTime();
};

// A friend asks the player to a private table.
struct GameInvitationData : Notifying {
  explicit GameInvitationData(Jid table) { TableId = std::move(table); }

  Property<Jid> TableId{*this, "TableId"};
  Property<Jid> Sender{*this, "Sender"};
  Property<std::string> SenderName{*this, "SenderName"};
  Property<std::int64_t> Time{*this, "Time"};  // of its arrival, in units of 100 ns
  Property<std::int64_t> BootValue{*this, "BootValue"};
  Property<bool> isFreeStyleMode{*this, "GameMode"};
  Property<std::string> GameType{*this, "GameType"};

  // Both ask to the same table. An invitation without a table equals none but itself.
  bool Equals(const GameInvitationData* other) const;
};

struct Achievement {
  std::string aName;
  std::string aUrl;
  std::string aDescription;
};

// A player's profile.
struct GetPlayerInfoTaskData {
  Jid tableId;  // where it was asked for
  std::string player;
  std::string money;
  std::string wins;
  std::string totalGames;
  std::string moneydiff;  // chips won or lost
  std::optional<std::vector<Achievement>> achievements;
  std::string chatBlockStatus;  // "blocked", "unblocked" or nothing
};

struct PlayerAvatarData {
  std::string id;
  PictureBytes image;
  std::string fileName;
};

// A player near one's own rank in a cash tourney.
struct BuddyData {
  std::string Name;
  int Rank = 0;
  double Score = 0;
  std::string imageUrl;
};

struct RequestInfoStruct {
  std::string m_tableId, m_sender, m_name, m_time, m_pointValue;
};

}  // namespace carrom
