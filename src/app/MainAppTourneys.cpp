#include "app/MainApp.h"
#include "service/CarromJabber.h"

namespace carrom {

void MainApp::getTourneyInfo() { m_jabber->getTourneyInfo(); }
void MainApp::leaveTourneyTable(Text tourneyId) { m_jabber->LeaveTourneyTable(tourneyId); }

void MainApp::HandleStartTourneySuccess(Text tourneyId) { OnStartTourneySuccess(tourneyId); }
void MainApp::HandleCashTourneySuccess(const CashTourneyStruct&) {}
void MainApp::HandleCashTourneyError(Text) {}
void MainApp::HandleMoneyTransactionSuccess(const MoneyTransactionStruct&) {}
void MainApp::HandleTokenTransactionSuccess(const MoneyTransactionStruct&) {}

}  // namespace carrom
