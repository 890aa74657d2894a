#include "app/MainApp.h"
#include "service/CarromJabber.h"

namespace carrom {

void MainApp::getLeaderBoard() { m_jabber->getLeaderBoard(); }
void MainApp::getEventLeaderBoard(Text eventId) { m_jabber->getEventLeaderBoard(eventId); }

void MainApp::HandleLeaderBoardSuccess(const LeaderboardItemInfoList& friends,
                                       const LeaderboardItemInfoList& global, Text) {
  OnLeaderBoardSuccess(friends, global);
}
void MainApp::HandleEventLeaderBoardSuccess(const LeaderboardItemInfoList& rows, Text myRank, Text eventId,
                                            Text mode) {
  OnEventLeaderBoardSuccess(rows, myRank, eventId, mode);
}
void MainApp::HandlePlayerLeaderBoardInfo(const PlayerTableInfo& info) {
  OnLeaderBoardPlayerInfoRetrieved(info);
}
void MainApp::HandleRevengeListSuccess(const RevengeItemInfoList& list) { OnRevengeListSuccess(list); }

}  // namespace carrom
