/*
 * Connects what arrives unasked, such as turns, shots, scores and invitations, to the events of
 * the game's connection. Each registration names a listener class and relays its event to one of
 * `CarromJabber` with the same arguments, so the game subscribes to that one object and need not
 * know the listeners.
 */
#include "requests/economy/AccountPushes.h"
#include "requests/table/ChatTasks.h"
#include "requests/table/InvitationTasks.h"
#include "requests/table/RelayTasks.h"
#include "requests/table/RematchTasks.h"
#include "requests/table/ShotTasks.h"
#include "requests/table/TableTasks.h"
#include "service/CarromJabber.h"
#include "service/Dispatch.h"

namespace carrom {

using J = CarromJabber;

// The order decides who is asked first: `MoveStrikerListenerTask` takes every `query` without a namespace of
// its own.
void CarromJabber::InitListeners() {
  // Runs first, so whatever the base class registers comes ahead of the game's own listeners.
  Jabber::InitListeners();
  // The listener class is deduced from the event pointer, and both events must have identical
  // arguments or the call does not compile. An event inherited from a base would deduce that base,
  // so such a listener needs `listen` with its class spelled out.
  const auto hear = [this]<class Listener, class... Args>(Event<Args...> Listener::*from,
                                                          Event<Args...> J::*to) {
    listen<Listener>(*this, client(), relay(from, to));
  };
  hear(&FriendInvitationListenerTask::OnFriendInvitationReceived, &J::OnFriendInvitationReceived);
  hear(&LeaderPlayerListenerTask::OnLeaderPlayerReceived, &J::OnLeaderPlayerReceived);
  hear(&MoneyDistributionListenerTask::OnMoneyDistributionReceived, &J::OnMoneyDistributionReceived);
  hear(&PlayerTurnListenerTask::OnPlayerTurnReceived, &J::OnPlayerTurnReceived);
  hear(&PlayerUpdateMoneyListenerTask::OnPlayerUpdateMoneyReceived, &J::OnPlayerUpdateMoneyReceived);
  hear(&GameStuffListenerTask::OnGameStuffDataRecieved, &J::OnGameStuffDataRecieved);
  hear(&TableInformationListenerTask::OnTableInformationReceived, &J::OnTableInformationReceived);
  hear(&ScoreUpdateListnerTask::OnScoreUpdateReceived, &J::OnScoreUpdateReceived);
  // One listener with two events, so both relays go into a single `listen` call; two calls of
  // `hear` would register it twice.
  listen<TableUpdateListenerTask>(
      *this, client(), relay(&TableUpdateListenerTask::OnTableLeaveReceived, &J::OnTableLeaveReceived),
      relay(&TableUpdateListenerTask::OnTableSeatUpdateReceived, &J::OnTableSeatUpdateReceived));
  hear(&TablePlayerMoneyUpdateListenerTask::OnTablePlayerMoneyUpdateReceived,
       &J::OnTablePlayerMoneyUpdateReceived);
  hear(&SendShotListenerTask::OnSendShotReceived, &J::OnStrikerShotReceived);
  hear(&ChatIfoListner::OnBlocked, &J::OnChatBlocked);
  hear(&StrikerAimListnerTask::OnAimDataReceived, &J::OnAimDataReceived);
  hear(&CarrommenRoateListenertask::onRotateCarrommenDataReceived, &J::OnRotateCarrommenDataReceived);
  // This event and the rematch one below carry the same `AdminMsgData`, so the compiler would not
  // notice if their targets were swapped.
  hear(&InviteCancellReceivedListentask::onInviteCancellReceived, &J::onInviteCancellReceived);
  hear(&RematchInviteCancellReceivedListentask::onRematchCancellReceived, &J::onRematchCancelReceived);
  hear(&NotificationListenerTask::IncomingNewNotification, &J::IncomingNewNotification);
  hear(&ServerNotificationListenerTask::IncomingServerNotification, &J::IncomingServerNotification);
  // A new listener for a `query` without its own namespace has to be registered above this line,
  // as the aim and rotation listeners are, or it would not get its turn.
  hear(&MoveStrikerListenerTask::OnStrikerPosReceived, &J::OnStrikerPosReceived);
  hear(&WinnerReceivedListenerTask::OnWinnerReceived, &J::OnWinnerReceived);
  hear(&NewAchivementListenerTask::OnNewAchivement, &J::OnNewAchievement);
  hear(&PlayAgainListenerTask::OnPlayAgain, &J::OnPlayAgain);
  hear(&BuyChipsWaitingListenerTask::BuyChipsWaiting, &J::BuyChipsWaiting);
  hear(&QueenStateListenerTask::OnQueenStateChange, &J::OnQueenStateChange);
}

}  // namespace carrom
