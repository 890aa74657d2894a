#include "app/MainApp.h"

#include <functional>
#include <map>
#include <stdexcept>

#include "app/CrashReport.h"
#include "base/Log.h"
#include "base/Text.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/AppRater.h"
#include "scene/MultiPLayerIngameUIGovernor.h"
#include "shell/MainApplication.h"

namespace carrom {

void MainApp::OnStart() {
  using enum CallbackMessages;
  relay(m_localServer.OnLocalGameScoreUpdateReceived, MSG_SCORE_UPDATE_RECEIVED);
  relay(m_localServer.OnLocalGameTableInformationReceived, MSG_TABLE_INFORMATION_RECEIVED);
  relay(m_localServer.OnLocalGameWinnerReceived, MSG_WINNER_RECEIVED);
  relay(m_localServer.OnLocalGamePlayerTurnReceived, MSG_PLAYER_TURN_RECEIVED);
  relay(m_localServer.OnLocalServerStrikerShotSuccess, MSG_STRIKER_SHOT_SUCCESS);
  relay(m_localServer.OnLocalServerPlayerLeaveTableSuccess, MSG_LEAVE_SUCCESS);
  relay(m_localServer.OnLocalServerTableSeatUpdateReceived, MSG_TABLE_SEAT_UPDATE_RECEIVED);
}

template <class... Args>
void MainApp::relay(Event<Args...>& event, CallbackMessages kind) {
  subscriptions +=
      event.listen([this, kind](Args... args) { BeginInvoke(kind, std::decay_t<Args>(args)...); });
}

bool MainApp::isCurrentUser(const Jid& jid) const {
  return CurrentUser && CurrentUser->FriendJid->IsValid() && CurrentUser->FriendJid->BareEquals(jid);
}

// --- What has come for the main thread

void MainApp::queue(JabberEvent event) {
  const std::lock_guard lock(queueMutex_);
  m_jabberMessagesQueue.push_back(std::move(event));
}

void MainApp::PumpEvents() {
  std::unique_lock lock(queueMutex_);
  if (m_jabberMessagesQueue.empty()) return;
  const JabberEvent event = std::move(m_jabberMessagesQueue.front());
  m_jabberMessagesQueue.pop_front();
  lock.unlock();
  try {
    dispatch(event);
  } catch (const std::exception& error) {
    log("Message " + std::to_string(static_cast<int>(event.kind)) + " could not be handled");
    reportCrash("mainappupdate_exception", error);
  }
}

void MainApp::dispatch(const JabberEvent& event) {
  using Action = std::function<void(MainApp&, const JabberEvent&)>;
  using enum CallbackMessages;

  // Calls an operation of the core or of the match owner with the event's arguments, taken by its own types.
  static const auto call = []<class Target, class... Args>(void (Target::*handler)(Args...)) -> Action {
    return [handler](MainApp& app, const JabberEvent& message) {
      Target* target = nullptr;
      if constexpr (std::is_same_v<Target, AppDelegate>)
        target = &app.m_appDelegate;
      else
        target = &app;
      [&]<std::size_t... place>(std::index_sequence<place...>) {
        (target->*handler)(message.get<std::decay_t<Args>>(place)...);
      }
      (std::index_sequence_for<Args...>());
    };
  };
  // The same for live samples, which come behind the table's id.
  static const auto callSwapped =
      []<class Samples>(void (AppDelegate::*handler)(const Samples&, const std::string&)) -> Action {
    return [handler](MainApp& app, const JabberEvent& message) {
      (app.m_appDelegate.*handler)(message.get<Samples>(1), message.get<std::string>(0));
    };
  };

  static const std::map<CallbackMessages, Action> rows = {
      {MSG_CHAT_BLOCKED_INFO, call(&AppDelegate::SendEventOnBlockChatListened)},
      {MSG_LOGGEDOUT, call(&MainApp::HandleLoggedOut)},
      {MSG_JOIN_TABLE_SUCCESS,
       [](MainApp& app, const JabberEvent& message) { app.m_tableId = message.get<std::string>(0); }},
      {MSG_LEADER_PLAYER_RECEIVED, call(&AppDelegate::OnLeaderPlayerReceived)},
      {MSG_PLAYER_TURN_RECEIVED, call(&AppDelegate::OnPlayerTurnReceived)},
      {MSG_PLAYER_MONEY_UPDATE_RECEIVED, call(&MainApp::HandlePlayerMoneyUpdate)},
      {MSG_TABLE_INFORMATION_RECEIVED, call(&AppDelegate::OnTableInformationReceived)},
      {MSG_TABLE_LEAVE_RECEIVED, call(&AppDelegate::OnTableLeaveReceived)},
      {MSG_TABLE_SEAT_UPDATE_RECEIVED, call(&MainApp::HandleTableSeatUpdate)},
      {MSG_WINNER_RECEIVED, call(&MainApp::HandleWinnerReceived)},
      {MSG_DEALER_MESSAGE_RECEIVED, call(&AppDelegate::OnDealerMessageReceived)},
      {MSG_CHANGE_DEALER_RECEIVED, call(&AppDelegate::OnChangeDealerReceived)},
      {MSG_TIP_DEALER_RECEIVED, call(&AppDelegate::OnTipDealerReceived)},
      {MSG_PLAYER_TURN_UPDATE_RECEIVED, call(&AppDelegate::OnPlayerTurnUpdateReceived)},
      {MSG_TABLE_PLAYER_MONEY_UPDATE_RECEIVED, call(&AppDelegate::handleTablePlayerMoneyUpdateReceived)},
      {MSG_CHAT_ACTION_ERROR, call(&AppDelegate::onGameChatActionSetError)},
      {MSG_CHAT_ACTION_SUCCESS, call(&AppDelegate::onGameChatActionSetSuccess)},
      {MSG_TIP_DEALER_SUCCESS, call(&AppDelegate::OnTipDealerSuccess)},
      {MSG_TIP_DEALER_ERROR, call(&AppDelegate::OnTipDealerError)},
      {MSG_PLAYER_INFO_SUCCESS, call(&AppDelegate::OnGetPlayerInfoSuccess)},
      {MSG_PLAYER_INFO_ERROR,
       [](MainApp& app, const JabberEvent& message) {
         const auto& info = message.get<GetPlayerInfoTaskData>(0);
         app.m_appDelegate.OnGetPlayerInfoError(info.tableId, info.player);
       }},
      {MSG_LEVEL_LIST_SUCCESS, call(&AppDelegate::OnGetCarromLevelsListSuccess)},
      {MSG_LEVEL_LIST_ERROR, call(&AppDelegate::OnGetCarromLevelsListError)},
      {MSG_LEAVE_SUCCESS, call(&AppDelegate::OnPlayerLeaveTableSuccess)},
      {MSG_LEAVE_ERROR, call(&AppDelegate::OnPlayerLeaveTableError)},
      {MSG_STAND_UP_SUCCESS, call(&AppDelegate::OnPlayerStandUpFromTableSuccess)},
      {MSG_STAND_UP_ERROR, call(&AppDelegate::OnPlayerStandUpFromTableError)},
      {MSG_CHOOSE_INDEX_ERROR, call(&AppDelegate::OnSelectDesiredSeatError)},
      {MSG_CHOOSE_INDEX_SUCCESS, call(&AppDelegate::OnSelectDesiredSeatSuccess)},
      {MSG_BLOCK_CHAT_SUCCESS, call(&MainApp::HandleBlockChatSuccess)},
      {MSG_STRIKER_SHOT_SUCCESS, call(&AppDelegate::onStrikerShotSuccess)},
      {MSG_STRIKER_SHOT_ERROR, call(&MainApp::HandleStrikerShotError)},
      {MSG_STRIKER_SHOT_RECEIVED, call(&AppDelegate::onStrikerShotReceived)},
      {MSG_MOVE_STRIKER_SUCCESS, call(&AppDelegate::onMoveStrikerSuccess)},
      {MSG_MOVE_STRIKER_RECIEVED, callSwapped(&AppDelegate::onMoveStrikerReceieved)},
      {MSG_AIM_STRIKER_SUCCESS, callSwapped(&AppDelegate::onAimStrikerSuccess)},
      {MSG_AIM_STRIKER_RECIEVED, callSwapped(&AppDelegate::onAimStrikerReceieved)},
      {MASG_ROT_CARROMMEN_RECEIVED, callSwapped(&AppDelegate::onRotateCarrommenReceieved)},
      {MSG_PLAY_AGAIN_SUCCESS, call(&AppDelegate::OnPlayAgainSuccess)},
      {MSG_PLAY_AGAIN, call(&AppDelegate::OnPlayAgainReceived)},
      {MSG_BUY_CHIPS_WAITING, call(&AppDelegate::OnBuyChipsWaitingReceived)},
      {MSG_QUEEN_STATE_CHANGE, call(&AppDelegate::OnQueenStateChange)},
      {MSG_SCORE_UPDATE_RECEIVED, call(&AppDelegate::OnScoreUpdateReceived)},
      {MSG_CANCEL_MATCHMAKING_SUCCESS, call(&AppDelegate::OnPlayerLeaveTableSuccess)},
  };
  if (const auto row = rows.find(event.kind); row != rows.end()) row->second(*this, event);
}

void MainApp::HandleLoggedOut() { OnLoggedOutHit(); }

void MainApp::HandleTableSeatUpdate(const std::string& tableId, const SeatInfoStruct& seat, bool destroy,
                                    const std::string& killReason, const std::string& killTableReason) {
  if (destroy && tableId == kLocalTableId) m_localServer.ClearGame();
  m_appDelegate.OnTableSeatUpdateReceived(tableId, seat, destroy, killReason, killTableReason);
}

void MainApp::HandlePlayerMoneyUpdate(const std::string& money, const std::string& gems,
                                      const std::string& message, const std::string& level,
                                      const std::string& xp, const std::string& diffNextLevel,
                                      const GameFeatureData& features, const updateMoneyStruct& stats,
                                      const std::vector<CarromLevelStruct>& levels,
                                      const std::string& defaultBet) {
  adsAfterInterval = toInt(stats.adsAfterInterval, adsAfterInterval);
  m_appDelegate.OnPlayerUpdateMoneyReceived(money, gems, message, level, xp, diffNextLevel, features, stats,
                                            levels, defaultBet);
}

void MainApp::HandleWinnerReceived(const std::string& tableId, const WinnerReceivedStruct& winner) {
  m_appDelegate.OnWinnerReceived(tableId, winner);
  AppRater::IncrementGameCount();
}

void MainApp::HandleStrikerShotError(const std::string& error, bool isCashTourney) {
  // A tourney sends its shots again, and the rules server on this device takes every shot.
  if (!isCashTourney && !bIsLocalServer) m_appDelegate.onStrikerShotError(error);
}

// The player's own block or its end, once the service knows of it.
void MainApp::HandleBlockChatSuccess(const std::string& isBlocked) {
  const std::string word = lower(trim(isBlocked));
  if (word != "true" && word != "false" && !word.empty())
    throw std::invalid_argument("neither true nor false: " + isBlocked);
  if (CarromGame* game = CarromGame::getInstance()) {
    game->setMyChatBlock(word == "true");
    m_appDelegate.SendEventOnBlockChatSuccess(isBlocked);
  }
  if (const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor) hud->OnChatBlockSuccess();
}

// --- What a match asks of the service

void MainApp::StartLocalGame(const std::string& player1Name, const std::string& player2Name,
                             MultiPlayerScreenState gameMode) {
  if (!CurrentUser && MainApplication::mApp) CurrentUser = MainApplication::mApp->m_currentUser;
  const RuleSet* rules = findRuleSet(&RuleSet::screenState, gameMode);
  Platform::get().analytics->event("Start_Local_Multiplayer_Game",
                                   {{"gamemode", rules ? std::string(rules->screenStateName) : ""}});
  m_localServer.StartLocalServerGame(player1Name, player2Name, gameMode);
  bIsLocalServer = true;
}

void MainApp::StrikerShot(const Jid&, const SendShotData& data) {
  if (bIsLocalServer) m_localServer.sendLocalGameStrikerShot(data);
}
void MainApp::leaveTable(const std::string&) {
  if (bIsLocalServer) m_localServer.LeaveGame();
}

void MainApp::answerInvitation(const Handle<GameInvitationData>& invitation, bool accept) {
  std::erase(invitations_, invitation);
  replyInviteToPrivateTable(invitation->TableId().Str(), accept);
}
void MainApp::joinTable(std::int64_t, const std::string&, const std::string&, bool) {}
void MainApp::sendMoveCarromPos(const Jid&, const Jid&, const StrikerMoveData&) {}
void MainApp::sendAimStriker(const Jid&, const Jid&, const StrikerAimData&) {}
void MainApp::sendRoateCarrommen(const Jid&, const Jid&, const RotateCarromenData&) {}
void MainApp::PlayAgain(const Jid&) {}
void MainApp::BuyOkClickedRematchScreen(const Jid&) {}
void MainApp::CancelMatchMaking(const std::string&) {}
void MainApp::GetActiveTables() {}
void MainApp::replyInviteToPrivateTable(const std::string&, bool) {}
void MainApp::selectMySeatIndex(const std::string&, const std::string&) {}
void MainApp::playerStandupFromTable(const std::string&, bool, int) {}
void MainApp::PlayerInfo(const Jid&, const std::string&) {}
void MainApp::setGameChatAction(const std::string&, const std::string&, const std::string&) {}
void MainApp::changeDealer(const std::string&, const std::string&, int) {}
void MainApp::tipDealer(const std::string&, const std::string&) {}
void MainApp::SetLedgerData(const std::string&, bool) {}
void MainApp::setAnalyticsForCameraView(const std::string&, const std::string&) {}

void MainApp::DoLogout(bool) { BeginInvoke(CallbackMessages::MSG_LOGGEDOUT); }

}  // namespace carrom
