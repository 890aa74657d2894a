/*
 * Sends the tourney requests to the service and copies its answers into the fields of MainApp
 * before a screen is opened on them. An entry is paid for in two steps: startCashTourney counts
 * the request, and HandleStartTourneySuccess takes the tokens once no request is left open.
 * Results go through unsentReports, which keeps them until the service has decided on them.
 * Screens are changed with showScreen, so a late answer fills the fields but leaves a running game
 * on the screen.
 */
#include <algorithm>
#include <limits>
#include <utility>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "app/UnsentReports.h"
#include "service/CarromJabber.h"
#include "store/wheel/SpinWheel.h"

namespace carrom {
namespace {

// Holds a sum at the ends of int instead of letting it wrap: 2147483648 becomes 2147483647.
int heldToInt(std::int64_t value) {
  return static_cast<int>(
      std::clamp<std::int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// A wheel without a winning slice is none.
std::optional<SpinWheelData> playable(const SpinWheelData& wheel) {
  // The negative index is ruled out first, then cmp_greater_equal compares int with size_t without
  // a conversion. With 8 slices, 7 is the last index that passes; a wheel without slices never
  // does.
  if (wheel.selectedIndex < 0 || std::cmp_greater_equal(wheel.selectedIndex, wheel._items.size())) return {};
  return wheel;
}

}  // namespace

void MainApp::getTourneyInfo() { m_jabber->getTourneyInfo(); }
void MainApp::getMoneyTransactionInfo() { m_jabber->getMoneyTransactionInfo(); }
void MainApp::getTokenTransactionInfo() { m_jabber->getTokenTransactionInfo(); }
void MainApp::startCashTourney(Text tourneyId) {
  unsentReports().sendResults(false);  // the service takes none for an earlier entry
  // Counted before the request leaves, so that its answer always finds it counted.
  ++unsentReports().entriesAsked;
  m_jabber->startTourney(tourneyId);
}
void MainApp::SrikerCashShot(const Jid& server, const std::vector<SendShotData>& shots) {
  m_jabber->StrikerCashShot(server, shots);
}
void MainApp::SendCTWinnerPacket(Text score, Text tourneyId) {
  // Kept on the disk before it is sent, so a result survives when the connection or the program
  // ends in between. A result that is sent again comes through here too, and keepResult doesn't
  // add it twice.
  unsentReports().keepResult(score, tourneyId);
  m_jabber->SentCTWinnerPacket(score, tourneyId);
}
void MainApp::leaveTourneyTable(Text tourneyId) { m_jabber->LeaveTourneyTable(tourneyId); }

void MainApp::HandleCashTourneySuccess(const CashTourneyStruct& overview) {
  tourneyStruct = make<CashTourneyStruct>(overview);
  tourneyList = overview.DailyTourneys;
  tourneyListSorted.clear();
  journeyList = overview.MyJourney;
  transactionList = overview.MyTransaction;
  MyCash = std::to_string(overview.MyCash);
  token = overview.token;
  MyCashBalance = std::to_string(overview.MyCashBalance);
  MyMobileNumber = overview.mobileNumber;
  MobError = overview.mobError;
  mobileError = overview.mobileError;
  supportId = overview.supportId;
  EventMessage = overview.message;
  spinData = playable(overview.SpinList);
  _spriteData = {{SpinWheelItem::Type::COINS, Coins}, {SpinWheelItem::Type::TOKEN, Diamonds}};
  // The wheel is told only after spinData and _spriteData hold the new offer.
  if (const auto wheel = find<SpinWheel>(true)) wheel->onNewOffer();
  showScreen(screenItendifier::CASH_TOURNEY_CAMPAIGN);
  inviteCode = overview.inviteCode;
  inviteMsg = overview.inviteMsg;
  redeemed = overview.redeemed;
  claimable = overview.claimable;
  showScreen(screenItendifier::CASH_TOURNEY_CAMPAIGN);
}

void MainApp::HandleCashTourneyError(Text error) {
  endWaiting();
  showScreen(screenItendifier::MAIN_SCREEN);
  showDefaultDialog("ERROR", error);
}

void MainApp::HandleMoneyTransactionSuccess(const MoneyTransactionStruct& history) {
  transactionList = history.MyTransaction;
  endWaiting();
  showScreen(screenItendifier::WALLET_SCREEN);
}

void MainApp::HandleTokenTransactionSuccess(const MoneyTransactionStruct& history) {
  tokenTransactionList = history.MyTransaction;
  endWaiting();
  showScreen(screenItendifier::TOKEN_TRANSACTION_SCREEN);
}

// Who has asked again before the answer came is given the earlier entry back.
void MainApp::HandleStartTourneySuccess(Text tourneyId) {
  int& asked = unsentReports().entriesAsked;
  // With two requests open, the first answer brings the count from 2 to 1 and costs nothing; the
  // second brings it to 0 and is charged. An answer that nobody counted stays at 0 and is charged
  // as well.
  asked = std::max(asked - 1, 0);
  for (const auto& event : tourneyList)
    if (event->TourneyId == tourneyId && asked == 0) {
      // Widened before the addition, since int would overflow before heldToInt could hold it.
      event->playedChance = heldToInt(std::int64_t{event->playedChance} + 1);
      addTokens(-std::int64_t{event->TokenCost});
    }
  OnStartTourneySuccess(tourneyId);
}

void MainApp::addTokens(std::int64_t count) { token = heldToInt(token + count); }

}  // namespace carrom
