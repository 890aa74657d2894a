/*
 * Runs the table, seat, chat, invitation and leaderboard requests as conversations with the
 * service. The show functions turn a told record into a line, and the constants below them hold
 * requests used by several rows or built with arguments. A row sends its request, compares the
 * stanza that leaves the client, gives the service's answer and compares what the listener tells.
 * The last test calls a task directly, to check the codes it returns for a bad argument and for a
 * call that comes too late.
 */
#include "requests/table/ChatTasks.h"
#include "requests/table/InvitationTasks.h"
#include "requests/table/PlayerTasks.h"
#include "requests/table/RematchTasks.h"
#include "requests/table/SeatTasks.h"
#include "requests/table/ShotTasks.h"
#include "support/Conversation.h"

namespace carrom {

// What the tests look at in each record.
std::string show(const TableData& table) {
  // The dealing time is not printed. The row for creating a table sends the lowest 64-bit number
  // as that time, and reaching "Dora" shows that the answer was still read to the end.
  return fill("{0} {1} {2} {3}", {table.tableId_, table.friendId_, std::to_string(table.index_),
                                  table.m_gameDealerInfo.m_dealerName});
}
std::string show(const GetPlayerInfoTaskData& info) {
  // The achievements are held by a pointer that may be null, so "none" is told apart from a count
  // of 0. An answer with both blocked and unblocked shows as unblocked. A refusal still hands over
  // the record with the table and the player asked for, and the money and the status empty.
  return fill("{0} {1} {2} {3} {4}",
              {info.tableId.Str(), info.player, info.money, info.chatBlockStatus,
               info.achievements ? std::to_string(info.achievements->size()) : "none"});
}
std::string show(const PlayerTableInfo& table) {
  return fill("{0} {1} {2}", {testing::show(table.m_join), table.m_tableId, table.m_player});
}
std::string show(const GameChatActionStruct& done) {
  // After a success the player and the action are those of the answer: the row asks for a block,
  // is answered with unblock and expects "bob unblock". After a refusal only the table is filled,
  // which leaves two trailing spaces in the expected line.
  return fill("{0} {1} {2}", {done.m_tableId, done.m_playerId, done.m_action});
}
// A level without an enabled element is on, and one that says "no" is off, so the stakes read "100
// on" and "500 off".
std::string show(const ZelvoGameLevelStruct& level) { return level.m_bootVal + " " + level.usercanjoin; }
// TableId is dereferenced without a check, so it must be set even for an empty invitation. The row
// with one expects game.test there, the address of the service that answered, with a boot value of
// 0.
std::string show(const Handle<GameInvitationData>& one) {
  return fill("{0} {1} {2} {3}",
              {one->TableId->Str(), one->SenderName(), std::to_string(one->BootValue()), one->GameType()});
}
// Writes what the leaderboard and revenge rows share. Its own name keeps the overloads below from
// calling themselves when they pass a row on to it.
std::string showRow(const PlayerRow& row) {
  return fill("{0}.{1} {2}", {row.Rank(), row.Name(), row.JidStr()});
}
std::string show(const Handle<LeaderboardItemInfo>& row) { return showRow(*row) + " " + row->totalWins(); }
std::string show(const Handle<RevengeItemInfo>& row) { return showRow(*row); }
// The element type is named outright because the list has a type of its own, from which a template
// might not deduce it. The rows then go through the overload for their handle above.
std::string show(const LeaderboardItemInfoList& rows) {
  return testing::show<Handle<LeaderboardItemInfo>>(rows);
}
std::string show(const RevengeItemInfoList& rows) { return testing::show<Handle<RevengeItemInfo>>(rows); }

}  // namespace carrom

using namespace carrom;
using namespace carrom::testing;
using server::GameService;

namespace {

// Requests about one table go to its own address, the others to the service.
const Jid kTable("t1@game.test"), kService("game.test");
// Must stay below kTable: constants in one file are set up in the order they are written, and this
// one reads the other.
const std::string kTableId = kTable.Str();

// Builds a fresh record at each call, so no request can change the shot of another row. Inside the
// function the variable hides the function's name.
SendShotData shot() {
  SendShotData shot;
  shot.activeCarromenPositions = "AbC=";
  // Written as one element per piece, 3 and then 19, not as a joined list.
  shot.pottedCarromen = {3, 19};
  shot.foulPositionsList = {"0,0,1.5"};
  shot.carromenState = CarromenState::POTTED_STATE;
  // Piece 4 with its x and y. The small x checks the exponent form of a number: 1.5e-5 must be
  // written as 1.5E-05. The stanza still says isfoul false, because that flag is separate from the
  // foul lists and is not set here.
  shot.foulGoti = {{4, {1.5e-5f, -2}}};
  shot.shotTime = 2.25f;
  shot.myScore = 30;
  return shot;
}

// In the answer to a shot the state appears twice, and the last one counts: LINE_FOUL followed by
// NO_STATE is told as NO_STATE. A piece number that can't be read makes the whole answer a failure
// with an empty message, while a refusal carries 'No'.
const auto kSendShot = asking<ShotSendTask>([](auto& task) { return task.GetStrikerShot(kTable, shot()); },
                                            as("done", &ShotSendTask::OnSendShotSuccess),
                                            as("failed", &ShotSendTask::OnSendShotError));
// Builds the request from its arguments, so that two rows can show what is written and what is
// left out. With a bet of 0, no new game and no type, the stanza holds only the table and the
// platform. With a bet of 100 and no table, the tableid element is missing instead and newgame
// says True.
const auto kJoin = [](std::int64_t bet, std::string table, bool isNew, std::string type) {
  // The arguments are captured by value, since the request is run long after this call has
  // returned.
  return asking<JoinPublicTableTask>(
      [=](auto& task) { return task.JoinPublicTable(bet, kService, table, "android", isNew, type); },
      as("done", &JoinPublicTableTask::OnJoinSuccess), as("failed", &JoinPublicTableTask::OnJoinError));
};
// Creates a table for a friend with a bet of 500. The row for nobody passes an empty record, a bet
// of 0 and no type, and the friend, the bet and the type all drop out of its stanza. The freestyle
// flag is written in both rows, as True or False. An empty index in the answer is a failure with a
// fixed message, not an index of 0.
const auto kCreate = asking<CreatePrivateCarromTableTask>(
    [](auto& task) {
      TableData data;
      data.friendId_ = "bob@players.test";
      return task.CreatePrivateCarromTable(data, kService, "android", false, 500, "blackandwhite");
    },
    as("done", &CreatePrivateCarromTableTask::onCreatePriveteTableSuccess),
    as("failed", &CreatePrivateCarromTableTask::onCreatePriveteTableError));
// The 3 is sent only when the player stands up later, as the content of a next element. Standing
// up at once sends a bare query, and the 3 has no effect.
const auto kStandUp = [](bool now) {
  return asking<PlayerStandUpTableTask>([=](auto& task) { return task.StandUpFromTable(kTableId, now, 3); },
                                        as("done", &PlayerStandUpTableTask::OnPlayerStandUpFromTableSuccess),
                                        as("failed", &PlayerStandUpTableTask::OnPlayerStandUpFromTableError));
};
// Asks for seat 2, but the answer decides: a 1 in it is told as '1'. A refusal names the seat
// asked for, '2', along with the error.
const auto kSeat =
    asking<SelectDesiredSeatTask>([](auto& task) { return task.SelectDesiredSeat(kTableId, "2"); },
                                  as("done", &SelectDesiredSeatTask::OnSelectDesiredSeatSuccess),
                                  as("failed", &SelectDesiredSeatTask::OnSelectDesiredSeatError));
// Two lists and the player's own rank are told. The global_leader rows land in the second list, so
// the first stays empty in the row that has them.
const auto kLeaders =
    asking<GetCarromLeaderBoardTask>([](auto& task) { return task.GetLeaderBoard(kService); },
                                     as("done", &GetCarromLeaderBoardTask::OnGetLeaderBoardSuccess),
                                     as("failed", &GetCarromLeaderBoardTask::OnGetLeaderBoardError));
// One bad value spoils the whole list: a time of "soon" gives the fixed error message, and no
// invitation is told. An invitation that is merely empty is kept in the list.
const auto kInvitations =
    asking<GetInvitationListTask>([](auto& task) { return task.GetInvitationList(kService); },
                                  as("done", &GetInvitationListTask::OnGetInvitationListSuccess),
                                  as("failed", &GetInvitationListTask::OnGetInvitationListError));
// The player is sent with the resource, just as given, unlike the friend in an invitation, whose
// resource is cut off.
const auto kPlayerInfo = asking<GetPlayerInfoTask>(
    [](auto& task) { return task.GetPlayerInfo(kTable, "bob@players.test/Carrom"); },
    as("done", &GetPlayerInfoTask::OnPlayerInfoSuccess), as("failed", &GetPlayerInfoTask::OnPlayerInfoError));
const auto kChat = asking<GameChatActionsTask>(
    [](auto& task) { return task.PerformAction(kTableId, "bob@players.test", "block"); },
    as("done", &GameChatActionsTask::OnChatActionSuccess),
    as("failed", &GameChatActionsTask::OnChatActionError));

const Conversation kConversations[] = {
    {"a shot", kSendShot,
     "t1@game.test set <query xmlns=\"carrom:iq:sendshot\"><activecarromen>AbC=</activecarromen>"
     "<pottedcarromen>3</pottedcarromen><pottedcarromen>19</pottedcarromen>"
     "<foulposition>0,0,1.5</foulposition><carromenstate>POTTED_STATE</carromenstate><carromenfoul>"
     "<carromenfoulname>4</carromenfoulname><carromenfoulpositionx>1.5E-05</carromenfoulpositionx>"
     "<carromenfoulpositiony>-2</carromenfoulpositiony></carromenfoul><isfoul>false</isfoul>"
     "<shottime>2.25</shottime><myscore>30</myscore></query>",
     "<query xmlns='carrom:iq:sendshot'><activecarromen>Xy</activecarromen><pottedcarromen>3</pottedcarromen>"
     "<carromenstate>LINE_FOUL</carromenstate><carromenstate>NO_STATE</carromenstate></query>",
     "done Xy [3] NO_STATE 0 0"},
    {"a shot refused", kSendShot, nullptr, nullptr, "failed 'No' no"},
    {"a shot with a wrong answer", kSendShot, nullptr,
     "<query xmlns='carrom:iq:sendshot'><pottedcarromen>x</pottedcarromen></query>", "failed '' no"},
    {"a shot in the older form",
     asking<StrikerShotTask>(
         [](auto& task) {
           // Fields left alone here, such as the hand position and the angle, are still written,
           // as 0.
           StrikerShotData older;
           older.force = 0.5f;
           // The piece's name and its two positions become three elements within one
           // activecarromen.
           older.activeCarromenPositions = {{"w1", {1, 2}}};
           // This older record holds a list of states, where the newer one above holds a single
           // state.
           older.carromenState = {CarromenState::NO_STATE};
           return task.GetStrikerShot(kTable, older);
         },
         as("done", &StrikerShotTask::OnStrikerShotSuccess)),
     "t1@game.test set <query xmlns=\"carrom:iq:strikershot\"><handpositionx>0</handpositionx>"
     "<handpositiony>0</handpositiony><angle>0</angle><force>0.5</force><strikerx>0</strikerx>"
     "<activecarromen><activecarromenname>w1</activecarromenname>"
     "<activecarromenpositionx>1</activecarromenpositionx><activecarromenpositiony>2</"
     "activecarromenpositiony>"
     "</activecarromen><carromenstate>NO_STATE</carromenstate></query>",
     "<query xmlns='carrom:iq:strikershot'><force>2</force><pottedcarromen>3</pottedcarromen></query>",
     "done 2 [3]"},
    {"joining any table", kJoin(100, "", true, "freestyle"),
     "game.test set <query xmlns=\"carrom:iq:jointable\"><platform>android</platform><bet_amt>100</bet_amt>"
     "<newgame>True</newgame><gametype>freestyle</gametype></query>",
     "<query xmlns='carrom:iq:jointable'/>", "done 'game.test'"},
    {"joining one table", kJoin(0, "t2@game.test", false, ""),
     "game.test set <query xmlns=\"carrom:iq:jointable\"><tableid xmlns=\"carrom:iq:jointable\">t2@game.test"
     "</tableid><platform>android</platform></query>",
     nullptr, "failed 'No'"},
    {"creating a table", kCreate,
     "game.test set <query xmlns=\"carrom:iq:createtable\"><friend>bob@players.test</friend>"
     "<platform>android</platform><bet_amt>500</bet_amt><isfreestyle>False</isfreestyle>"
     "<gametype>blackandwhite</gametype></query>",
     "<query xmlns='carrom:iq:createtable'><friend>bob</friend><index>2</index>"
     "<dealer_info><name>Dora</name><dealing_since>-9223372036854775808</dealing_since></dealer_info></"
     "query>",
     "done game.test bob 2 Dora"},
    {"creating a table for nobody",
     asking<CreatePrivateCarromTableTask>(
         [](auto& task) { return task.CreatePrivateCarromTable({}, kService, "android", true, 0, ""); },
         as("failed", &CreatePrivateCarromTableTask::onCreatePriveteTableError)),
     "game.test set <query xmlns=\"carrom:iq:createtable\"><platform>android</platform>"
     "<isfreestyle>True</isfreestyle></query>",
     nullptr, "failed 'No'"},
    {"creating a table with a wrong answer", kCreate, nullptr,
     "<query xmlns='carrom:iq:createtable'><index/></query>",
     "failed 'Error occured while creating private table. Please try again.'"},
    {"leaving",
     asking<PlayerLeaveTableTask>([](auto& task) { return task.LeaveTable(kTableId); },
                                  as("done", &PlayerLeaveTableTask::OnPlayerLeaveTableSuccess),
                                  as("failed", &PlayerLeaveTableTask::OnPlayerLeaveTableError)),
     "t1@game.test set <query xmlns=\"carrom:iq:leavetable\"/>", "<query xmlns='carrom:iq:leavetable'/>",
     "done 't1@game.test'"},
    {"cancelling a search",
     asking<CancelMatchMakingTask>([](auto& task) { return task.LeaveTable(kTableId); },
                                   as("done", &CancelMatchMakingTask::OnCancelMatchMakingSuccess),
                                   as("failed", &CancelMatchMakingTask::OnCancelMatchMakingError)),
     "t1@game.test set <query xmlns=\"carrom:iq:cancelmatchmaking\"/>", nullptr, "failed 't1@game.test'"},
    {"standing up now", kStandUp(true), "t1@game.test set <query xmlns=\"carrom:iq:standup\"/>",
     "<query xmlns='carrom:iq:standup'/>", "done 't1@game.test' yes"},
    {"standing up later", kStandUp(false),
     "t1@game.test set <query xmlns=\"carrom:iq:standup\"><next xmlns=\"carrom:iq:standup\">3</next></query>",
     nullptr, "failed 't1@game.test'"},
    {"a seat", kSeat, "t1@game.test set <query xmlns=\"carrom:iq:chooseindex\"><index>2</index></query>",
     "<query xmlns='carrom:iq:chooseindex'><index>1</index></query>", "done 't1@game.test' '1'"},
    {"a seat refused", kSeat, nullptr, nullptr, "failed 't1@game.test' '2' 'No'"},
    {"a rematch",
     asking<PlayAgainTask>([](auto& task) { return task.PlayAgain(kTable); },
                           as("done", &PlayAgainTask::OnPlayAgainSuccess),
                           as("failed", &PlayAgainTask::OnPlayAgainError)),
     "t1@game.test set <query xmlns=\"carrom:iq:playagain\"/>", "", "done t1@game.test"},
    {"buying chips for a rematch",
     asking<PlayerChipsBuyingRematchScreenTask>(
         [](auto& task) { return task.PlayerChipsBuyingRematchScreen(kTable); },
         as("done", &PlayerChipsBuyingRematchScreenTask::OnPlayerChipsBuyingRematchScreenSuccess),
         as("failed", &PlayerChipsBuyingRematchScreenTask::OnPlayerChipsBuyingRematchScreenCancel)),
     "t1@game.test set <query xmlns=\"carrom:iq:pleasewait\"/>", nullptr, "failed t1@game.test 'No'"},
    {"inviting",
     asking<InviteFriendsToPrivateTableTask>(
         [](auto& task) { return task.InviteFriend(kTableId, {Jid("bob@players.test/Carrom")}); },
         as("done", &InviteFriendsToPrivateTableTask::OnInviteFriendsToPrivateTableSuccess),
         as("failed", &InviteFriendsToPrivateTableTask::OnInviteFriendsToPrivateTableError)),
     "t1@game.test set <query xmlns=\"carrom:iq:invitefriend\"><friend>bob@players.test</friend></query>",
     "<query xmlns='carrom:iq:invitefriend'/>", "done 't1@game.test' [bob@players.test/Carrom]"},
    {"declining",
     asking<ReplyInviteToPrivateTableTask>(
         [](auto& task) { return task.ReplyInvite(kTableId, false); },
         as("done", &ReplyInviteToPrivateTableTask::OnReplyInviteToPrivateTableSuccess),
         as("failed", &ReplyInviteToPrivateTableTask::OnReplyInviteToPrivateTableError)),
     "t1@game.test set <query xmlns=\"carrom:iq:invitereply\"><deny/></query>", nullptr,
     "failed 't1@game.test' 'No'"},
    {"invitations", kInvitations, "game.test get <query xmlns=\"carrom:iq:invitations\"/>",
     "<query xmlns='carrom:iq:invitations'><invitation><tableid>t7@game.test</tableid><name>Bob</name>"
     "<ticketcost>500</ticketcost><gametype>freestyle</gametype></invitation><invitation/></query>",
     "done [t7@game.test Bob 500 freestyle,game.test  0 ]"},
    {"no invitations", kInvitations, nullptr, "", "done []"},
    {"invitations with a wrong answer", kInvitations, nullptr,
     "<query xmlns='carrom:iq:invitations'><invitation><time>soon</time></invitation></query>",
     "failed 'Error occured while retrieving invitation list'"},
    {"a profile", kPlayerInfo,
     "t1@game.test set <query "
     "xmlns=\"carrom:iq:playerinfo\"><player>bob@players.test/Carrom</player></query>",
     "<query xmlns='carrom:iq:playerinfo'><money>70</money><blocked/><unblocked/>"
     "<achievement><name>First</name></achievement></query>",
     "done t1@game.test bob@players.test/Carrom 70 unblocked 1"},
    {"a profile refused", kPlayerInfo, nullptr, nullptr,
     "failed t1@game.test bob@players.test/Carrom   none"},
    {"a profile from the service",
     asking<GetPlayerInfoLeaderBoardTask>([](auto& task) { return task.GetPlayerInfo(kService, "bob"); },
                                          as("done", &GetPlayerInfoTask::OnPlayerInfoSuccess)),
     "game.test set <query xmlns=\"carrom:iq:leaderboardplayerinfo\"><player>bob</player></query>",
     "<query xmlns='carrom:iq:leaderboardplayerinfo'/>", "done game.test bob   none"},
    {"a friend's table",
     asking<LeaderboardFriendInfoTask>(
         [](auto& task) { return task.getLeaderboardFriendInfo("bob@players.test", kService); },
         as("done", &LeaderboardFriendInfoTask::OnGetLeaderboardFriendInfoSuccess)),
     "game.test get <query xmlns=\"game:iq:playertableinfo\"><player>bob</player></query>",
     "<query xmlns='game:iq:playertableinfo'><join/><tableid>t9</tableid></query>",
     "done yes t9 bob@players.test"},
    {"the leaderboard", kLeaders, "game.test get <query xmlns=\"carrom:iq:leaderboard\"/>",
     "<query xmlns='carrom:iq:leaderboard'><global_leader rank='7'><user>bob@players.test</user>"
     "<name>Bob</name><totalwins>4</totalwins></global_leader><myrank>8</myrank></query>",
     "done [] [7.Bob bob@players.test 4] '8'"},
    {"no leaderboard", kLeaders, nullptr, "", "done [] [] ''"},
    {"the revenge list",
     asking<GetCarromRevengeTask>([](auto& task) { return task.GetRevenge(kService); },
                                  as("done", &GetCarromRevengeTask::OnGetRevengeSuccess)),
     "game.test get <query xmlns=\"carrom:iq:revenge\"/>",
     "<query xmlns='carrom:iq:revenge'><player rank='1'><id>bob</id><name>Bob</name></player></query>",
     "done [1.Bob bob]"},
    {"the stakes",
     asking<GetCarromLevelsTask>([](auto& task) { return task.GetCarromLevels(kService); },
                                 as("done", &GetCarromLevelsTask::OnLevelListSuccess)),
     "game.test get <query xmlns=\"carrom:iq:levels\"/>",
     "<query xmlns='carrom:iq:levels'><levels><level>100</level></levels>"
     "<levels><level>500</level><enabled>no</enabled></levels></query>",
     "done [100 on,500 off]"},
    {"the older stakes",
     asking<GetZelvoGameLevelsTask>([](auto& task) { return task.GetZelvoGameLevels(kService); },
                                    as("failed", &GetZelvoGameLevelsTask::OnLevelListError)),
     "game.test get <query xmlns=\"zelvo:iq:zelvogamelevels\"/>", nullptr, "failed 'No'"},
    {"blocking a chat", kChat,
     "t1@game.test set <query "
     "xmlns=\"game:iq:chatactions\"><playerid>bob@players.test</playerid><block/></query>",
     "<query xmlns='game:iq:chatactions'><playerid>bob</playerid><unblock/></query>",
     "done t1@game.test bob unblock"},
    {"blocking a chat refused", kChat, nullptr, nullptr, "failed t1@game.test  "},
    {"the older blocking",
     asking<BlockChatTask>([](auto& task) { return task.BlockChat(kTable, "true"); },
                           as("done", &BlockChatTask::OnBlockChatSuccess)),
     "t1@game.test get <query xmlns=\"game:iq:chataction\"><block>true</block></query>",
     "<query xmlns='game:iq:chataction'/>", "done 'false'"},
};

}  // namespace

TEST(TableRequests, AskAndTellWhatWasAnswered) { expectConversations(kConversations); }

// The return code depends on when the call is made as well as on its argument, so one task is used
// for all three calls and their order matters.
TEST(TableRequests, RefuseWhatCantBeSent) {
  GameService service;
  Player ann(service.port());
  ann.logIn();
  // Ends the test here if the login fails, as the calls below need an open connection.
  ASSERT_TRUE(ann.reached(XmppState::STATE_OPEN));
  ann.run([&] {
    auto& task = ann.client().Create<PlayerLeaveTableTask>();
    // The bad call must not use the task up, since the next line gives it a real table and expects
    // success.
    EXPECT_EQ(task.LeaveTable(""), XMPP_RETURN_BADARGUMENT);
    EXPECT_EQ(task.LeaveTable(kTableId), XMPP_RETURN_OK);
    task.Start();
    // Lets the started task take its step now, inside this block, so that the next call finds it
    // already under way.
    ann.pump().RunTasks();
    // The same empty address now gives another code: once the task is running, its state is
    // checked before its argument.
    EXPECT_EQ(task.LeaveTable(""), XMPP_RETURN_BADSTATE);
  });
}
