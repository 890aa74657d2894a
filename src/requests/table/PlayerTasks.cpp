/*
 * Fetches player profiles, a friend's whereabouts, rankings and the levels on offer, and copies
 * the answers into records. Each request kind pairs a namespace with its texts, and the succeeded
 * method of the task reads the matching answer. What an answer is not relied on to repeat, such as
 * the player asked for, is kept in the task between the request and the answer. The leaderboard
 * and revenge lists share one row reader, since their rows differ only in the address element and
 * some extra fields.
 */
#include "requests/table/PlayerTasks.h"

#include "requests/AccountFields.h"

namespace carrom {

using X = XmppConstants;

RequestKind GetPlayerInfoTask::kind{
    .ns = "carrom:iq:playerinfo", .type = X::STR_SET, .idPrefix = "GetPlayerInfoTask", .timeoutText = ""};
// The id prefix is the same as that of the table request above; the namespace tells the two apart.
RequestKind GetPlayerInfoLeaderBoardTask::kind{.ns = "carrom:iq:leaderboardplayerinfo",
                                               .type = X::STR_SET,
                                               .idPrefix = "GetPlayerInfoTask",
                                               .timeoutText = ""};
RequestKind LeaderboardFriendInfoTask::kind{.ns = "game:iq:playertableinfo",
                                            .type = X::STR_GET,
                                            .idPrefix = "LeaderboardFriendInfoTask",
                                            .timeoutText = "Task timeout!!"};
RequestKind GetCarromLeaderBoardTask::kind{.ns = "carrom:iq:leaderboard",
                                           .type = X::STR_GET,
                                           .idPrefix = "GetLeaderBoard",
                                           .errorText = "Error occured while creating private table",
                                           .timeoutText = "Task timeout, try after some time.",
                                           .needsQuery = false};
RequestKind GetCarromRevengeTask::kind{.ns = "carrom:iq:revenge",
                                       .type = X::STR_GET,
                                       .idPrefix = "GetRevenge",
                                       .errorText = "Error occured while creating private table",
                                       .timeoutText = "Task timeout, try after some time.",
                                       .needsQuery = false};
RequestKind GetCarromLevelsTask::kind{.ns = "carrom:iq:levels",
                                      .type = X::STR_GET,
                                      .idPrefix = "GetCarromLevelsTask",
                                      .errorText = "Can't retrive game levels from server.",
                                      .timeoutText = ""};
RequestKind GetZelvoGameLevelsTask::kind{.ns = "zelvo:iq:zelvogamelevels",
                                         .type = X::STR_GET,
                                         .idPrefix = "GetZelvoGameLevelsTask",
                                         .errorText = "Can't retrive game levels from server.",
                                         .timeoutText = ""};

XmppReturnStatus GetPlayerInfoTask::GetPlayerInfo(const Jid& table, Text player) {
  // Stored before sending, because the error event hands out this record and the success path
  // takes the player from it.
  asked_.tableId = table;
  asked_.player = player;
  return ask(table, [&](Writer& query) { query.text("player", player); });
}

void GetPlayerInfoTask::succeeded(const Answer& answer) {
  const Reader& query = answer.query;
  GetPlayerInfoTaskData info;
  // The address comes from whoever answered, without its resource, and not from the stored
  // request.
  info.tableId = answer.from.BareJid();
  info.player = asked_.player;
  info.money = query.text("money");
  info.wins = query.text("wins");
  info.totalGames = query.text("totalgames");
  info.moneydiff = query.text("moneydiff");
  // If both elements are present the later name, "unblocked", stays; with neither the status keeps
  // its default.
  for (const char* status : {"blocked", "unblocked"})
    if (query.has(status)) info.chatBlockStatus = status;
  for (const Reader& one : query.each("achievement")) {
    // The list is created at the first achievement, so a player with none leaves the optional
    // unset rather than holding an empty list. Readers must test it before use.
    if (!info.achievements) info.achievements.emplace();
    // The values are matched by position, so their order must follow the fields of the achievement
    // record.
    info.achievements->push_back({one.text("name"), one.text("imageurl"), one.text("description")});
  }
  OnPlayerInfoSuccess(info);
}

XmppReturnStatus LeaderboardFriendInfoTask::getLeaderboardFriendInfo(Text player, const Jid& server) {
  player_ = player;
  // Only the part before the @ is sent: for "ann@host/phone" the query holds "ann". The stored
  // player keeps the full text, and that is what the events report.
  return ask(server, [&](Writer& query) { query.text("player", Jid(player).Node()); });
}

void LeaderboardFriendInfoTask::succeeded(const Answer& answer) {
  PlayerTableInfo table;
  table.m_join = answer.query.has("join");
  table.m_tableId = answer.query.text("tableid");
  table.m_TableType = answer.query.text("tabletype");
  table.m_bootValue = answer.query.text("bootvalue");
  table.m_message = answer.query.text("text");
  table.m_player = player_;
  OnGetLeaderboardFriendInfoSuccess(table);
}

namespace {

// Fills the fields that both kinds of row share. The caller names the element that holds the
// player's address, "user" or "id". The rank is an attribute of the row itself, unlike the other
// values, and everything stays text.
void readRow(PlayerRow& row, const Reader& known, std::string_view address) {
  row.Rank = known.attribute("rank");
  row.JidStr = known.text(address);
  row.Name = known.text("name");
  row.Gender = known.text("gender");
  row.Hash = known.text("hash");
  row.Money = known.text("money");
  row.Xp = known.text("xp");
  row.level = known.text("level");
}

// Reads the rows with the given element name, in the order in which the query yields them; a name
// that does not occur gives an empty list.
LeaderboardItemInfoList leaders(const Reader& query, std::string_view name) {
  LeaderboardItemInfoList rows;
  for (const Reader& known : query.each(name)) {
    auto& row = *rows.emplace_back(make<LeaderboardItemInfo>());
    readRow(row, known, "user");
    row.Gems = known.text("gems");
    row.totalWins = known.text("totalwins");
    row.totalLoses = known.text("totalloses");
    row.winStreak = known.text("winstreak");
    row.potScored = known.text("potscored");
  }
  return rows;
}

}  // namespace

void GetCarromLeaderBoardTask::succeeded(const Answer& answer) {
  // Both rankings come in the same query and are separated only by element name, so one answer
  // serves both lists.
  OnGetLeaderBoardSuccess(leaders(answer.query, "leader"), leaders(answer.query, "global_leader"),
                          answer.query.text("myrank"));
}

void GetCarromRevengeTask::succeeded(const Answer& answer) {
  RevengeItemInfoList rows;
  // Revenge rows carry the shared fields only, without the gems, wins and streaks of the
  // leaderboard.
  for (const Reader& known : answer.query.each("player"))
    readRow(*rows.emplace_back(make<RevengeItemInfo>()), known, "id");
  OnGetRevengeSuccess(rows);
}

void GetCarromLevelsTask::succeeded(const Answer& answer) { OnLevelListSuccess(stakesOf(answer.query)); }

void GetZelvoGameLevelsTask::succeeded(const Answer& answer) {
  std::vector<ZelvoGameLevelStruct> levels;
  // Despite the plural, each "levels" element is one level. The braces fill the struct by
  // position, so reordering its fields would silently mix up these texts.
  for (const Reader& known : answer.query.each("levels"))
    levels.push_back({known.text("level"), known.text("maxblinds"), known.text("maxbet"),
                      known.text("potlimit"), known.text("usercanjoin")});
  OnLevelListSuccess(levels);
}

}  // namespace carrom
