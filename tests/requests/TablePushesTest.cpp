/*
 * Checks what the table, chat, invitation and account listeners tell when the service pushes a
 * stanza. The show functions turn records into short lines, picking the fields a test looks at,
 * and the rows of the table compare those lines with what a listener told. The last test has no
 * prepared stanzas: one player sends live moves through the service and the other must hear them,
 * which tests writing and reading together.
 */
#include "records/TimeParser.h"
#include "requests/economy/AccountPushes.h"
#include "requests/table/ChatTasks.h"
#include "requests/table/InvitationTasks.h"
#include "requests/table/RelayTasks.h"
#include "requests/table/RematchTasks.h"
#include "requests/table/ShotTasks.h"
#include "requests/table/TableTasks.h"
#include "support/Conversation.h"

namespace carrom {

// What the tests look at in each record.
std::string show(const StrikerMoveData& move) {
  // The last row of the table sends " true " with spaces around it and still reads as held. Its
  // second move_x, "abc", becomes 0 instead of spoiling the record, giving [1.5,0].
  return testing::show(move.moveX) + (move.isHeld ? " held by " : " left by ") + move.sender.Str();
}
std::string show(const StrikerAimData& aim) {
  // The three lists stand side by side without a separator, as their brackets already part them.
  return testing::show(aim.moveX) + testing::show(aim.moveY) + testing::show(aim.angle) + aim.sender.Str();
}
// The sender is left out, so the expected line for a turn ends with its time. An error mark would
// add a word and fail the comparison.
std::string show(const RotateCarromenData& turn) {
  return testing::show(turn.angle) + writeDecimal(turn.shotTime) + (turn.isError ? " bounced" : "");
}
// The kind of link is worked out from the address: one with the market scheme counts as MARKET.
std::string show(const AdminMsgData& notice) {
  return notice.message + (notice.urlType == AdminMsgData::EurlType::MARKET ? " at the store" : "");
}
// An achievement pushed without any mark for it reads as open, not locked.
std::string show(const AchievementData& reached) {
  return fill("{0} {1} {2} {3} {4}", {reached.name, reached.achievementImageUrl, reached.rewardXp,
                                      reached.rewardMoney, reached.isLocked ? "locked" : "open"});
}
std::string show(const Notification& news) { return news.notification + " " + news.head; }
// The stanza calls the second number lost, while the record calls it loses: 3 wins and 1 lost give
// "3/1".
std::string show(const updateMoneyStruct& record) { return record.wins + "/" + record.loses; }
// The row pushes only the friction, so the freestyle mode and the 1000 in its expected line are
// what the record holds when the stanza is silent.
std::string show(const GameStuffData& game) {
  return fill("{0} {1} {2}",
              {writeDecimal(game.friction_), game.defaultMode_, std::to_string(game.minimumChipsForDialog_)});
}
// What a missing field becomes depends on the push. In the table information Bob has no ray length
// and shows -1, while the player in the score update has none either and shows 0. Score and money
// are 0 in both cases. An empty address or name leaves its space behind, which is why some
// expected lines hold double spaces.
std::string show(const PlayerInformation& player) {
  return fill("{0} {1} {2} {3} {4}{5}",
              {player.playerJid.Str(), player.playerName, std::to_string(player.playerScore),
               std::to_string(player.playerMoney), writeDecimal(player.rayLength),
               testing::show(player.pottedCaromman)});
}
// The state is printed as the number behind the enum, so show_info appears as 1. The row's stanza
// gives no ray length for the table itself, and 17 is expected then. Of the foul pieces 5, x and
// 12 only the unreadable one is skipped, giving [5,12]. The text of chat_disable both turns the
// chat off and becomes the message shown here.
std::string show(const CarromTableData& table) {
  return fill("{0} {1} {2} {3} {4} {5} {6}",
              {table.tableId, std::to_string(static_cast<int>(table.tableState)), table.gameType_,
               writeDecimal(table.myCarrommenRayLenght), testing::show(table.foulCaromman),
               table.isOpponentChatEnable ? "chat" : table.chatErrorMsg, testing::show(table.playerInfo)});
}
// An empty timedout element counts by being there. After this record the listener tells whether
// the table is killed, the reason and the kill reason. The reason is told only along with kill:
// "unheard" comes out as '' in the row without it, "r" as 'r' in the row with it. A kill without a
// seat leaves index 0 and an empty event and name.
std::string show(const SeatInfoStruct& seat) {
  return fill("{0} {1} {2} {3} {4}", {std::to_string(seat.m_index), seat.m_event, seat.m_playerName,
                                      testing::show(seat.m_isTimedout), seat.m_killMessage});
}
// The start and end depend on the clock, so only their difference can be compared: a timeout of
// 40000 must lie between them. The shots are sent as "2,5" and expected as 2.5, so a comma is read
// as a decimal point.
std::string show(const CarromPlayerTurnStruct& turn) {
  return fill("{0} {1} {2} {3}ms",
              {turn.m_player, std::to_string(turn.turnNumber), writeDecimal(turn.shotsLeft),
               std::to_string(turn.m_timeoutEndTime - turn.m_timeoutStartTime)});
}
// A foul position stays one text, '0,0,1', and is not split at its commas.
std::string show(const ScoreUpdateStruct& score) {
  return fill("{0} {1} {2} {3}",
              {score.foulText, testing::show(score.foulCarrommen), testing::show(score.foulCarrommenPosition),
               testing::show(score.playerInfo)});
}
std::string show(const QueenState& queen) {
  return fill("{0} {1} {2} {3}", {queen.TableId.Str(), queen.PlayerId, queen.QueenStateStr,
                                  std::to_string(queen.QueenCoverPot)});
}
// The percentage is turned into a fraction: 45 becomes 0.45. In the row, the mark inside
// dfp_ad_show gives "menu", while loc_winner stands outside that element and adds nothing.
std::string show(const WinnerReceivedStruct& winner) {
  return fill("{0} {1} {2} {3}{4}",
              {winner.winnerJid, std::to_string(winner.xp), writeDecimal(winner.levelPercent),
               winner.resultScreenAdds ? "result" : "", winner.menuFromResultScreenAdd ? "menu" : ""});
}
// Needs at least one seat, since at(0) throws on an empty list.
std::string show(const MoneyDistributionStruct& money) {
  return fill("{0} {1} {2}", {money.m_tableId, std::to_string(money.m_seats.size()),
                              money.m_seats.at(0).m_winningInfoStruct.m_handInfo});
}
// The flags are written without a space, so "yesnosoon" is yes, no and the message "soon". " TRUE
// " passes in spite of its case and spaces, while "1" does not count as true.
std::string show(const GameFeatureData& features) {
  return testing::show(features.freestyleModeEnable) + testing::show(features.practiceModeEnable) +
         features.practiceModeEnableMessage;
}

}  // namespace carrom

using namespace carrom;
using namespace carrom::testing;
using server::GameService;

namespace {

// A null line expects silence: a shot time of NaN, money that is no number or an empty seat index
// makes the listener drop the whole push. A leave is told even though the seat beside it has the
// index x, so that index does not hold it back. In the first row the foul's x of "1,5" reads as
// 1.5 and its missing y as 0.
const PushCase kPushes[] = {
    {hearing(&SendShotListenerTask::OnSendShotReceived),
     "<query xmlns='carrom:iq:broadcast:sendshot'><activecarromen>Ab</activecarromen>"
     "<pottedcarromen>2</pottedcarromen><carromenstate>NO_STATE</carromenstate><carromenfoul>"
     "<carromenfoulname>5</carromenfoulname><carromenfoulpositionx>1,5</carromenfoulpositionx></carromenfoul>"
     "<shottime>2.5</shottime></query>",
     "told 't1@game.test' Ab [2] NO_STATE 2.5 0 5:1.5/0"},
    {hearing(&SendShotListenerTask::OnSendShotReceived),
     "<query xmlns='carrom:iq:broadcast:sendshot'><shottime>NaN</shottime></query>", nullptr},
    {hearing(&StrikerShotListenerTask::OnStrikerShotReceived),
     "<query xmlns='carrom:iq:broadcast:shot'><activecarromen><activecarromenname>b2</activecarromenname>"
     "<activecarromenpositionx>1.5</activecarromenpositionx></activecarromen></query>",
     "told 't1@game.test' 0 [] b2:1.5"},
    {hearing(&TableInformationListenerTask::OnTableInformationReceived),
     "<query xmlns='carrom:iq:tableinfo'><timeout>9223372036854775807</timeout>"
     "<tablestate>show_info</tablestate><game_type>freestyle</game_type><foulcarrommen>5</foulcarrommen>"
     "<foulcarrommen>x</foulcarrommen><foulcarrommen>12</foulcarrommen><chat_disable>off</chat_disable>"
     "<player><name>Ann</name><playerid>ann@p.test</playerid><money>7</money><playerray>12.5</playerray>"
     "<carromman>1</carromman></player><player><name>Bob</name></player></query>",
     "told t1@game.test 1 freestyle 17 [5,12] off [ann@p.test Ann 0 7 12.5[1], Bob 0 0 -1[]]"},
    {hearing(&TableInformationListenerTask::OnTableInformationReceived),
     "<query xmlns='carrom:iq:tableinfo'><player><money>much</money></player></query>", nullptr},
    {hearing(&TableUpdateListenerTask::OnTableLeaveReceived),
     "<query xmlns='carrom:iq:tableupdate'><leave>bob</leave><seat index='x'/></query>",
     "told 't1@game.test' 'bob'"},
    {hearing(&TableUpdateListenerTask::OnTableSeatUpdateReceived),
     "<query xmlns='carrom:iq:tableupdate'><seat index='2' event='join'><name>Bob</name></seat><timedout/>"
     "<reason>unheard</reason><killtablereason>k</killtablereason></query>",
     "told 't1@game.test' 2 join Bob yes  no '' 'k'"},
    {hearing(&TableUpdateListenerTask::OnTableSeatUpdateReceived),
     "<query xmlns='carrom:iq:tableupdate'><kill>Closed</kill><reason>r</reason></query>",
     "told 't1@game.test' 0   no Closed yes 'r' ''"},
    {hearing(&TableUpdateListenerTask::OnTableSeatUpdateReceived),
     "<query xmlns='carrom:iq:tableupdate'><seat index=''/></query>", nullptr},
    {hearing(&PlayerTurnListenerTask::OnPlayerTurnReceived),
     "<query xmlns='carrom:iq:broadcast:turn'><player>ann</player><timeout>40000</timeout>"
     "<movecount>3</movecount><strikershots>2,5</strikershots></query>",
     "told ann 3 2.5 40000ms"},
    {hearing(&ScoreUpdateListnerTask::OnScoreUpdateReceived),
     "<query xmlns='carrom:iq:broadcast:score'><foultext>F</foultext><player><playerid>a@p.test</playerid>"
     "<score>20</score><pottedcarrommen>4</pottedcarrommen></player><foulcarrommen>19</foulcarrommen>"
     "<foulposition>0,0,1</foulposition></query>",
     "told F [19] ['0,0,1'] [a@p.test  20 0 0[4]]"},
    {hearing(&QueenStateListenerTask::OnQueenStateChange),
     "<query xmlns='carrom:iq:broadcast:queenstate'><playerid>a</playerid>"
     "<queenstate>queen_success</queenstate></query>",
     "told t1@game.test/x a queen_success -1"},
    {hearing(&LeaderPlayerListenerTask::OnLeaderPlayerReceived),
     "<query xmlns='carrom:iq:broadcast:leader'><player>a</player></query>", "told 't1@game.test' 'a'"},
    {hearing(&WinnerReceivedListenerTask::OnWinnerReceived),
     "<query xmlns='game:iq:broadcast:winner'><win_jid>a</win_jid><xp>30</xp><percentage>45</percentage>"
     "<dfp_ad_show><loc_after_result/></dfp_ad_show><loc_winner/></query>",
     "told 't1@game.test' a 30 0.45 menu"},
    {hearing(&MoneyDistributionListenerTask::OnMoneyDistributionReceived),
     "<query xmlns='carrom:iq:winners'><seat><info hand='h'/></seat></query>", "told t1@game.test 1 h"},
    {hearing(&TablePlayerMoneyUpdateListenerTask::OnTablePlayerMoneyUpdateReceived),
     "<query xmlns='game:iq:broadcast:tablemoneyupdate'><player>a</player><money>5</money><freestylemode>"
     "<bool> TRUE "
     "</bool></freestylemode><practicemode><bool>1</bool><value>soon</value></practicemode></query>",
     "told 't1@game.test' 'a' '5' '' yesnosoon"},
    {hearing(&PlayAgainListenerTask::OnPlayAgain),
     "<query xmlns='carrom:iq:broadcast:playagain'><playerid>b</playerid></query>",
     "told t1@game.test/x 'b'"},
    {hearing(&BuyChipsWaitingListenerTask::BuyChipsWaiting),
     "<query xmlns='carrom:iq:broadcast:pleasewait'><playerid>b</playerid><msg>Wait</msg></query>",
     "told t1@game.test/x 'b' 'Wait'"},
    {hearing(&FriendInvitationListenerTask::OnFriendInvitationReceived),
     "<query xmlns='carrom:iq:invitation'><sender>b</sender><tabletype>Bob</tabletype>"
     "<ticketcost>100</ticketcost><isfreestyle>True</isfreestyle><gametype>freestyle</gametype></query>",
     "told 't1@game.test' 'b' 'Bob' '100' no yes 'freestyle'"},
    {hearing(&ReplyOfInvitationListenerTask::OnReplyOfInvitationReceived),
     "<query xmlns='carrom:iq:invitationreply'><friend>b</friend><accepted/></query>",
     "told 't1@game.test' 'b' yes"},
    {hearing(&InviteCancellReceivedListentask::onInviteCancellReceived),
     "<query xmlns='carrom:iq:broadcast:cancelinvite'><msg>No time</msg></query>", "told No time", false},
    {hearing(&RematchInviteCancellReceivedListentask::onRematchCancellReceived),
     "<query xmlns='carrom:iq:cancelrematch'/>", "told ", false},
    {hearing(&ChatIfoListner::OnBlocked),
     "<query xmlns='game:iq:broadcast:chataction'><blocked/><playerid>b</playerid></query>",
     "told yes '' 'b'"},
    {hearing(&PlayerUpdateMoneyListenerTask::OnPlayerUpdateMoneyReceived),
     "<query xmlns='carrom:iq:updatemoney'><money>900</money><wins>3</wins><lost>1</lost><level>2</level>"
     "<xp>120</xp><practicemode><bool>true</bool></practicemode><levels><level>100</level></levels></query>",
     "told '900' '' '' '2' '120' '120' noyes 3/1 [100 on] '0'"},
    {hearing(&GameStuffListenerTask::OnGameStuffDataRecieved),
     "<query xmlns='carrom:iq:gamestuff'><friction>0.5</friction></query>", "told 0.5 freestyle 1000"},
    {hearing(&NewAchivementListenerTask::OnNewAchivement),
     "<query xmlns='carrom:iq:broadcast:achievement'><name>First</name><url>u</url><xp>5</xp>"
     "<money>100</money></query>",
     "told First u 5 100 open"},
    {hearing(&NotificationListenerTask::IncomingNewNotification),
     "<query xmlns='zelvo:game:adminmessage1'><message>News</message><head>H</head></query>", "told News H",
     false},
    {hearing(&ServerNotificationListenerTask::IncomingServerNotification),
     "<query xmlns='zelvo:game:adminmessage'><message>M</message><url>market://x</url></query>",
     "told M at the store", false},
    {hearing(&MoveStrikerListenerTask::OnStrikerPosReceived),
     "<query><tableid>t1</tableid><move_x>1.5</move_x><move_x>abc</move_x><is_held> true </is_held></query>",
     "told 't1' [1.5,0] held by t1@game.test"},
};

}  // namespace

TEST(TablePushes, AreToldAndAcknowledged) { expectPushes(kPushes); }

// Two connections at the service hear each other's moves, with the sender's address.
TEST(TablePushes, LiveMovesReachTheOpponent) {
  GameService service;
  // The service must stand first, as the players need its port, and it is destroyed after them.
  Player ann(service.port(), "ann"), bob(service.port(), "bob");
  Record<std::string> told;
  for (Player* player : {&ann, &bob}) {
    player->logIn();
    // Both connections must be open before a move is sent, or there is no way to reach Bob.
    ASSERT_TRUE(player->reached(XmppState::STATE_OPEN));
  }
  bob.run([&] {
    // The order of attaching differs from the order of sending below on purpose of no one
    // listener: what is told follows the moves as they arrive.
    hearing (&StrikerAimListnerTask::OnAimDataReceived)(bob.client(), told);
    hearing (&CarrommenRoateListenertask::onRotateCarrommenDataReceived)(bob.client(), told);
    hearing (&MoveStrikerListenerTask::OnStrikerPosReceived)(bob.client(), told);
  });
  // The moves go to Bob's full address, not to the table, so the table has to travel inside the
  // stanza for the listener to tell it.
  const Jid toBob("bob@players.test/Carrom"), table("t1@game.test");
  ann.run([&] {
    auto& move = ann.client().Create<MoveStrikerTask>();
    // The data must be given before Start. The list holds the positions and the flag says that the
    // striker is still held.
    move.MoveStriker(toBob, table, {{1.5f, -2, 0}, true});
    move.Start();
    auto& aim = ann.client().Create<StrikerAimTask>();
    aim.AimStriker(toBob, table, {{1, 2}, {3, 4}, {90.25f, 0}});
    aim.Start();
    auto& turn = ann.client().Create<CarromenRotatetask>();
    turn.RotateCarrommen(toBob, table, {{0.5f}, 1.25f});
    turn.Start();
  });
  // The order is checked too: move, aim, turn, as Ann sent them. The numbers are exact in binary,
  // so they come back as the same text after being written and read. The sender is Ann's bare
  // address, without a resource.
  EXPECT_THAT(told.wait(3), ::testing::ElementsAre("told 't1@game.test' [1.5,-2,0] held by ann@players.test",
                                                   "told 't1@game.test' [1,2][3,4][90.25,0]ann@players.test",
                                                   "told 't1@game.test' [0.5]1.25"));
}
