#include "app/MainApp.h"

#include <functional>
#include <map>
#include <stdexcept>

#include "app/CrashReport.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Storage.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppRater.h"
#include "records/AppSettings.h"
#include "records/TimeParser.h"
#include "scene/MultiPLayerIngameUIGovernor.h"
#include "service/CarromJabber.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"
#include "shell/OutGameParent.h"

namespace carrom {

namespace {
constexpr std::int64_t kTicksPerMillisecond = 10000;  // of an invitation's time
}

struct MainApp::Row {
  std::function<void(MainApp&, CallbackMessages)> subscribe;  // none: only the rules server tells of it
  std::function<void(MainApp&, const JabberEvent&)> act;
};

MainApp::MainApp() { m_mainApp = this; }
MainApp::~MainApp() = default;

void MainApp::OnStart() {
  using enum CallbackMessages;
  KnownPlayers::ownAddress = [] {
    return m_mainApp && m_mainApp->CurrentUser ? m_mainApp->CurrentUser->FriendJid->BareJid().Str() : "";
  };
  KnownPlayers::friends = [] {
    static const carrom::FriendStore nobody;
    return m_mainApp ? &m_mainApp->FriendStore : &nobody;
  };
  TalkThread::SetFailureHandling(engine::dataDirectory(), {});  // the thread itself goes on
  m_jabber = std::make_unique<CarromJabber>(networkConfiguration());
  for (const auto& [kind, row] : rows())
    if (row.subscribe) row.subscribe(*this, kind);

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

std::size_t MainApp::waitingEvents() {
  const std::lock_guard lock(queueMutex_);
  return m_jabberMessagesQueue.size();
}

void MainApp::PumpEvents() {
  stepReconnect();
  std::unique_lock lock(queueMutex_);
  if (m_jabberMessagesQueue.empty()) return;
  const JabberEvent event = std::move(m_jabberMessagesQueue.front());
  m_jabberMessagesQueue.pop_front();
  lock.unlock();
  try {
    if (const auto row = rows().find(event.kind); row != rows().end()) row->second.act(*this, event);
  } catch (const std::exception& error) {
    log("Message " + std::to_string(static_cast<int>(event.kind)) + " could not be handled");
    reportCrash("mainappupdate_exception", error);
  }
}

// Everything that comes from the service: the event of the connection, the kind under which it waits for the
// main thread, and who handles it there.
const std::map<CallbackMessages, MainApp::Row>& MainApp::rows() {
  using Action = std::function<void(MainApp&, const JabberEvent&)>;
  using enum CallbackMessages;
  using J = CarromJabber;

  static const auto from = []<class Facade, class... Args>(Event<Args...> Facade::*event) {
    return [event](MainApp& app, CallbackMessages kind) { app.relay((*app.m_jabber).*event, kind); };
  };
  static const std::nullptr_t noEvent = nullptr;
  static const auto raise = []<class... Args>(Event<Args...> MainApp::*event) -> Action {
    return [event](MainApp& app, const JabberEvent& message) {
      [&]<std::size_t... place>(std::index_sequence<place...>) {
        (app.*event)(message.get<std::decay_t<Args>>(place)...);
      }
      (std::index_sequence_for<Args...>());
    };
  };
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

  static const std::map<CallbackMessages, Row> all = {
      {MSG_CHAT_BLOCKED_INFO, {from(&J::OnChatBlocked), call(&AppDelegate::SendEventOnBlockChatListened)}},
      {MSG_LOGGEDOUT, {from(&J::LoggedOut), call(&MainApp::HandleLoggedOut)}},
      {MSG_LEADER_PLAYER_RECEIVED,
       {from(&J::OnLeaderPlayerReceived), call(&AppDelegate::OnLeaderPlayerReceived)}},
      {MSG_PLAYER_TURN_RECEIVED, {from(&J::OnPlayerTurnReceived), call(&AppDelegate::OnPlayerTurnReceived)}},
      {MSG_PLAYER_MONEY_UPDATE_RECEIVED,
       {from(&J::OnPlayerUpdateMoneyReceived), call(&MainApp::HandlePlayerMoneyUpdate)}},
      {MSG_TABLE_INFORMATION_RECEIVED,
       {from(&J::OnTableInformationReceived), call(&AppDelegate::OnTableInformationReceived)}},
      {MSG_TABLE_LEAVE_RECEIVED, {from(&J::OnTableLeaveReceived), call(&AppDelegate::OnTableLeaveReceived)}},
      {MSG_TABLE_SEAT_UPDATE_RECEIVED,
       {from(&J::OnTableSeatUpdateReceived), call(&MainApp::HandleTableSeatUpdate)}},
      {MSG_WINNER_RECEIVED, {from(&J::OnWinnerReceived), call(&MainApp::HandleWinnerReceived)}},
      {MSG_DEALER_MESSAGE_RECEIVED,
       {from(&J::OnDealerMessageReceived), call(&AppDelegate::OnDealerMessageReceived)}},
      {MSG_CHANGE_DEALER_RECEIVED,
       {from(&J::OnChangeDealerReceived), call(&AppDelegate::OnChangeDealerReceived)}},
      {MSG_TIP_DEALER_RECEIVED, {from(&J::OnTipDealerReceived), call(&AppDelegate::OnTipDealerReceived)}},
      {MSG_PLAYER_TURN_UPDATE_RECEIVED,
       {from(&J::OnPlayerTurnUpdateReceived), call(&AppDelegate::OnPlayerTurnUpdateReceived)}},
      {MSG_TABLE_PLAYER_MONEY_UPDATE_RECEIVED,
       {from(&J::OnTablePlayerMoneyUpdateReceived),
        call(&AppDelegate::handleTablePlayerMoneyUpdateReceived)}},
      {MSG_CHAT_ACTION_ERROR, {from(&J::OnChatActionError), call(&AppDelegate::onGameChatActionSetError)}},
      {MSG_CHAT_ACTION_SUCCESS,
       {from(&J::OnChatActionSuccess), call(&AppDelegate::onGameChatActionSetSuccess)}},
      {MSG_TIP_DEALER_SUCCESS, {from(&J::OnTipDealerSuccess), call(&AppDelegate::OnTipDealerSuccess)}},
      {MSG_TIP_DEALER_ERROR, {from(&J::OnTipDealerError), call(&AppDelegate::OnTipDealerError)}},
      {MSG_PLAYER_INFO_SUCCESS, {from(&J::OnPlayerInfoSuccess), call(&AppDelegate::OnGetPlayerInfoSuccess)}},
      {MSG_PLAYER_INFO_ERROR,
       {from(&J::OnPlayerInfoError),
        [](MainApp& app, const JabberEvent& message) {
          const auto& info = message.get<GetPlayerInfoTaskData>(0);
          app.m_appDelegate.OnGetPlayerInfoError(info.tableId, info.player);
        }}},
      {MSG_LEVEL_LIST_SUCCESS,
       {from(&J::OnLevelListSuccess), call(&AppDelegate::OnGetCarromLevelsListSuccess)}},
      {MSG_LEVEL_LIST_ERROR, {from(&J::OnLevelListError), call(&AppDelegate::OnGetCarromLevelsListError)}},
      {MSG_LEAVE_SUCCESS,
       {from(&J::OnPlayerLeaveTableSuccess), call(&AppDelegate::OnPlayerLeaveTableSuccess)}},
      {MSG_LEAVE_ERROR, {from(&J::OnPlayerLeaveTableError), call(&AppDelegate::OnPlayerLeaveTableError)}},
      {MSG_STAND_UP_SUCCESS,
       {from(&J::OnPlayerStandUpFromTableSuccess), call(&AppDelegate::OnPlayerStandUpFromTableSuccess)}},
      {MSG_STAND_UP_ERROR,
       {from(&J::OnPlayerStandUpFromTableError), call(&AppDelegate::OnPlayerStandUpFromTableError)}},
      {MSG_CHOOSE_INDEX_ERROR,
       {from(&J::OnSelectDesiredSeatError), call(&AppDelegate::OnSelectDesiredSeatError)}},
      {MSG_CHOOSE_INDEX_SUCCESS,
       {from(&J::OnSelectDesiredSeatSuccess), call(&AppDelegate::OnSelectDesiredSeatSuccess)}},
      {MSG_BLOCK_CHAT_SUCCESS, {from(&J::OnBlockChatSuccess), call(&MainApp::HandleBlockChatSuccess)}},
      {MSG_STRIKER_SHOT_SUCCESS, {from(&J::OnStrikerShotSuccess), call(&AppDelegate::onStrikerShotSuccess)}},
      {MSG_STRIKER_SHOT_ERROR, {from(&J::OnStrikerShotError), call(&MainApp::HandleStrikerShotError)}},
      {MSG_STRIKER_SHOT_RECEIVED,
       {from(&J::OnStrikerShotReceived), call(&AppDelegate::onStrikerShotReceived)}},
      {MSG_MOVE_STRIKER_SUCCESS, {noEvent, call(&AppDelegate::onMoveStrikerSuccess)}},
      {MSG_MOVE_STRIKER_RECIEVED,
       {from(&J::OnStrikerPosReceived), callSwapped(&AppDelegate::onMoveStrikerReceieved)}},
      {MSG_AIM_STRIKER_SUCCESS, {noEvent, callSwapped(&AppDelegate::onAimStrikerSuccess)}},
      {MSG_AIM_STRIKER_RECIEVED,
       {from(&J::OnAimDataReceived), callSwapped(&AppDelegate::onAimStrikerReceieved)}},
      {MASG_ROT_CARROMMEN_RECEIVED,
       {from(&J::OnRotateCarrommenDataReceived), callSwapped(&AppDelegate::onRotateCarrommenReceieved)}},
      {MSG_PLAY_AGAIN_SUCCESS, {from(&J::OnPlayAgainSuccess), call(&AppDelegate::OnPlayAgainSuccess)}},
      {MSG_PLAY_AGAIN, {from(&J::OnPlayAgain), call(&AppDelegate::OnPlayAgainReceived)}},
      {MSG_BUY_CHIPS_WAITING, {from(&J::BuyChipsWaiting), call(&AppDelegate::OnBuyChipsWaitingReceived)}},
      {MSG_QUEEN_STATE_CHANGE, {from(&J::OnQueenStateChange), call(&AppDelegate::OnQueenStateChange)}},
      {MSG_SCORE_UPDATE_RECEIVED,
       {from(&J::OnScoreUpdateReceived), call(&AppDelegate::OnScoreUpdateReceived)}},
      {MSG_CANCEL_MATCHMAKING_SUCCESS,
       {from(&J::OnCancelMatchMakingSuccess), call(&AppDelegate::OnPlayerLeaveTableSuccess)}},
      {MSG_LOGGEDIN, {from(&J::LoggedIn), call(&MainApp::HandleLoggedIn)}},
      {MSG_STATE_CHANGE,
       {from(&J::StateChange),
        [](MainApp& app, const JabberEvent&) { app.OnJabberStateChange(app.m_jabber->GetJabberState()); }}},
      {MSG_MESSAGE_RECEIVED,
       {from(&J::MessageRecieved),
        [](MainApp& app, const JabberEvent& message) {
          const auto& chat = message.get<MessageEventArgs>(0);
          app.m_appDelegate.OnMessageReceived(chat.jid, chat.text, chat.type, chat.delayed);
        }}},
      {MSG_NOTIFICATION_MESSAGE, {from(&J::IncomingNewNotification), call(&MainApp::HandleNotification)}},
      {MSG_ACTIVE_TABLES, {from(&J::OnActiveTableRetrieved), raise(&MainApp::OnActiveTableRetrieveSuccess)}},
      {MSG_ACTIVE_TABLES_ERROR,
       {from(&J::OnActiveTableRetrieveError), raise(&MainApp::OnActiveTableRetrieveError)}},
      {MSG_JOIN_TABLE_SUCCESS, {from(&J::OnJoinSuccess), call(&MainApp::HandleJoinTableSuccess)}},
      {MSG_JOIN_TABLE_ERROR, {from(&J::OnJoinError), raise(&MainApp::OnJoinPublicTableError)}},
      {MSG_CREATE_TABLE_SUCCESS,
       {from(&J::OnCreatePriveteTableSuccess), call(&MainApp::HandleCreateTableSuccess)}},
      {MSG_CREATE_TABLE_ERROR, {from(&J::OnCreatePriveteTableError), raise(&MainApp::OnCreateTableError)}},
      {MSG_GAME_STUFF_DATA_RECIEVED,
       {from(&J::OnGameStuffDataRecieved), call(&MainApp::HandleGameStuffUpdate)}},
      {MSG_PROMOTIONAL_GAMES_SUCCESS,
       {from(&J::OnPromotionalGamesSuccess), call(&AppDelegate::onPromotionalGamesList)}},
      {MSG_GET_PDMS_LIST_SUCCESS, {from(&J::OnGetPdmsListSuccess), call(&MainApp::HandlePdmsList)}},
      {MSG_PLAY_AGAIN_ERROR,
       {from(&J::OnPlayAgainError),
        [](MainApp& app, const JabberEvent& message) {
          app.OnPlayAgainToFireError(message.get<std::string>(1));
        }}},
      {MSG_INVITATION_LIST_SUCCESS,
       {from(&J::OnGetInvitationListSuccess), call(&MainApp::HandleInvitationList)}},
      {MSG_INVITATION_LIST_ERROR,
       {from(&J::OnGetInvitationListError), raise(&MainApp::OnInvitationListRetrieveError)}},
      {MSG_FRIEND_INVITATION_RECEIVED,
       {from(&J::OnFriendInvitationReceived), call(&MainApp::HandleFriendInvitationReceived)}},
      {INVITE_CANCELLED, {from(&J::onInviteCancellReceived), call(&MainApp::HandleInviteCancelled)}},
      {REMATCH_CANCELLED, {from(&J::onRematchCancelReceived), call(&MainApp::HandleRematchCancelled)}},
      {MSG_REPLY_INVITE_TO_PRIVATE_TABLE_ERROR,
       {from(&J::OnReplyInviteToPrivateTableError), call(&MainApp::HandleAcceptInviteError)}},
  };
  return all;
}

void MainApp::HandleCreateTableSuccess(const TableData& data) {
  m_tableId = data.tableId_;
  OnCreateTableSuccess(data);
  m_appDelegate.onCreateTableSuccess(data);
}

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

void MainApp::joinTable(std::int64_t bet, const std::string& gameType, const std::string& tableId,
                        bool isNewGame) {
  Platform::get().analytics->event("Start_Multiplayer_Game", {{"gametype", gameType}});
  m_jabber->JoinPublicTable(bet, tableId, AppData::PLATFORM, isNewGame, gameType);
}
void MainApp::CreateCarromTable(const TableData& data, bool isFreeStyle, std::int64_t bet,
                                const std::string& gameMode) {
  m_jabber->CreateCarromTable(data, AppData::PLATFORM, isFreeStyle, bet, gameMode);
}
void MainApp::StrikerShot(const Jid& tableId, const SendShotData& data) {
  bIsLocalServer ? m_localServer.sendLocalGameStrikerShot(data) : m_jabber->StrikerShot(tableId, data);
}
void MainApp::leaveTable(const std::string& tableId) {
  bIsLocalServer ? m_localServer.LeaveGame() : m_jabber->LeaveCarromTable(tableId);
}
// Who sits beside me needs no live moves.
void MainApp::sendMoveCarromPos(const Jid& toPlayer, const Jid& tableId, const StrikerMoveData& data) {
  if (!bIsLocalServer) m_jabber->moveStriker(toPlayer, tableId, data);
}
void MainApp::sendAimStriker(const Jid& toPlayer, const Jid& tableId, const StrikerAimData& data) {
  if (!bIsLocalServer) m_jabber->aimStriker(toPlayer, tableId, data);
}
void MainApp::sendRoateCarrommen(const Jid& toPlayer, const Jid& tableId, const RotateCarromenData& data) {
  if (!bIsLocalServer) m_jabber->rotateCarrommen(toPlayer, tableId, data);
}
void MainApp::PlayAgain(const Jid& tableId) { m_jabber->PlayAgain(tableId); }
void MainApp::BuyOkClickedRematchScreen(const Jid& tableId) { m_jabber->BuyOkClickedRematchScreen(tableId); }
void MainApp::CancelMatchMaking(const std::string& tableId) { m_jabber->CancelMatchMaking(tableId); }
void MainApp::GetActiveTables() { m_jabber->GetActiveTable(); }
void MainApp::RejoinTable(const Jid& tableId, bool join) {
  m_jabber->RejoinActiveTable(tableId, join, AppData::PLATFORM);
}
void MainApp::getTableLevels() { m_jabber->getTableLevels(); }
void MainApp::selectMySeatIndex(const std::string& tableId, const std::string& index) {
  m_jabber->SelectMySeat(tableId, index);
}
void MainApp::playerStandupFromTable(const std::string& tableId, bool now, int set) {
  m_jabber->PlayerStandupFromTable(tableId, now, set);
}
void MainApp::PlayerInfo(const Jid& tableId, const std::string& player) {
  m_jabber->PlayerInfo(tableId, player);
}
void MainApp::setGameChatAction(const std::string& tableId, const std::string& playerId,
                                const std::string& action) {
  m_jabber->setGameChatAction(tableId, playerId, action);
}
void MainApp::changeDealer(const std::string& tableId, const std::string& dealerCost, int index) {
  m_jabber->changeDealer(tableId, dealerCost, std::to_string(index));
}
void MainApp::tipDealer(const std::string& tableId, const std::string& tipAmount) {
  m_jabber->tipDealer(tableId, tipAmount);
}
void MainApp::SetLedgerData(const std::string&, bool) {}
void MainApp::setAnalyticsForCameraView(const std::string&, const std::string&) {}

// --- What the service says to all

void MainApp::HandleGameStuffUpdate(const GameStuffData& data) {
  MainApplication& shell = *MainApplication::mApp;
  shell.valueOfDragsForAllGames = data.friction_;
  shell.minimumValueForChips = data.minimumChipsForDialog_;
  if (const auto setUp = OutGameParent::m_OutGameParent)
    setUp->MultiplayerState = data.defaultMode_ == "freestyle" ? MultiPlayerScreenState::FREESTYLE
                                                               : MultiPlayerScreenState::BLACK_AND_WHITE;
  if (AppSettings::GetValueOrDefault<int>(AppData::HAS_BEEN_USED, 0) == 0) {  // later the player decides
    AppSettings::AddOrUpdateValue<int>(AppData::HAS_BEEN_USED, 1);
    AppSettings::Instance().PowerStrikerPosition = data.powerBarPosition_ == "left";
  }
  isTourneyActive = data.tourneyActive;
  tourneyEnable = data.tourneyEnable;
  tourneyMsg = data.tourneyMsg;
  privacyPolicyUrl = data.privacyPolicyUrl;
  termsAndConditionsUrl = data.termsAndCondition;
  shell.gamestuffSuccess(data);
}

void MainApp::HandleNotification(const Notification& notice) {
  MainApplication::screenSwitcher->getDialogManagerScript->showDefaultDialog("  " + notice.head + "  ",
                                                                             notice.notification);
}

void MainApp::HandlePdmsList(const std::vector<std::string>& phrases) {
  PdmList.clear();
  for (const std::string& phrase : phrases) PdmList.push_back(make<PDMMessage>(phrase, false, -1));
}

// --- Invitations

bool MainApp::GetGameInvitationsList() {
  if (std::exchange(gotinvitationList_, true)) return false;
  m_jabber->getInvitationList();
  return true;
}
void MainApp::replyInviteToPrivateTable(const std::string& tableId, bool accept) {
  m_jabber->replyInviteToPrivateTable(tableId, accept);
}
void MainApp::answerInvitation(const Handle<GameInvitationData>& invitation, bool accept) {
  std::erase(invitations_, invitation);
  replyInviteToPrivateTable(invitation->TableId().Str(), accept);
}

void MainApp::HandleInvitationList(const Handles<GameInvitationData>& list) {
  for (const auto& invitation : list) {
    invitation->Time = invitation->Time() * kTicksPerMillisecond;
    invitations_.push_back(invitation);
  }
  OnInvitationListRetrieveSuccess();
}

void MainApp::HandleFriendInvitationReceived(const std::string& tableId, const std::string& sender,
                                             const std::string&, const std::string& bootValue, bool destroy,
                                             bool isFreeStyle, const std::string& gameType) {
  const auto invitation = make<GameInvitationData>(Jid(tableId));
  const bool known =
      std::erase_if(invitations_, [&](const auto& other) { return invitation->Equals(other.get()); }) > 0;
  if (destroy) {
    if (!known) return;
    MainApplication::screenSwitcher->getDialogManagerScript->hideInviteDialog();
  } else {
    const auto contact = FriendStore.GetFriendByJabberId(sender);
    invitation->Sender = Jid(sender);
    invitation->SenderName = contact ? contact->FriendName() : "Someone ";
    invitation->BootValue = toLong(bootValue);
    invitation->Time = TimeParser::getCurrentTime() * kTicksPerMillisecond;
    invitation->isFreeStyleMode = isFreeStyle;
    invitation->GameType = gameType;
    invitations_.push_back(invitation);
  }
  m_appDelegate.onInvitationChanged(Jid(tableId));
}

void MainApp::HandleInviteCancelled(const AdminMsgData& message) {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  navigator.showPreviousScreenFromMatchMaking();
  navigator.getDialogManagerScript->showDefaultDialog("Invitation Cancelled", message.message);
}
void MainApp::HandleRematchCancelled(const AdminMsgData&) {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  navigator.showPreviousScreenFromMatchMaking();
  navigator.getDialogManagerScript->showDefaultDialog("Opponent Left", "Sorry your opponent has left");
}

void MainApp::HandleAcceptInviteError(const std::string&, const std::string& error) {
  m_appDelegate.setToJoinTableId({});  // else its end would count as that of the table to come
  OnAcceptInviteError(error);
}

}  // namespace carrom
