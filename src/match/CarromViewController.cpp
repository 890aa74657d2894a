/*
 * Plays what happens at the table one item at a time. Listeners set up in onEnable take in the app
 * delegate's events; onFrame takes the front item off the queue once the time held for the one
 * before has passed, and a table in step() says what it does and how long it holds up the rest.
 * Effects go mostly to the board, the hand and the screen switcher, which are fetched when needed
 * and may be absent. Chat and block notices bypass the queue and act at once. The match itself
 * lives in CarromGame; what is copied from it here is a snapshot.
 */
#include "match/CarromViewController.h"

#include <algorithm>
#include <map>

#include "app/CrashReport.h"
#include "app/MainApp.h"
#include "board/handScript.h"
#include "board/resetCarrommenPosition.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "scene/GameManager.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "social/InvitationReceived.h"

namespace carrom {
namespace {

using Item = CarromAnimationEvent;

constexpr std::int64_t kOpeningTime = 4000;  // ms that the players' introduction lasts
constexpr float kLongestReplay = 5;          // seconds

template <class T>
const T& get(const Payload& item) {
  // Throws std::bad_any_cast when the payload holds another type. applyAnimatedMoves relies on
  // that to catch an item whose kind and payload don't fit.
  return std::any_cast<const T&>(item);
}

// The other player says how long a replay takes: only whole seconds count, and not too many.
std::int64_t replayTime(float seconds) {
  // The cast cuts off the fraction before the multiplication: 3.7 s gives 3000 ms, 0.8 s gives 0
  // and 9 s is capped to 5000. Zero, negative and NaN values fail the comparison and give 0.
  return seconds > 0 ? static_cast<std::int64_t>(std::min(seconds, kLongestReplay)) * 1000 : 0;
}

// The table doesn't wait for a slow device: its first turns may come while the players are still being
// introduced here, or the pieces set out.
bool boardIsComing() {
  // True just in two cases: on the match-making screen once an opponent is found, and on the
  // gameplay screen until the scripts are reset and the pieces set. Elsewhere, or with no
  // director, it is false, so that items aren't held back for a board that isn't on its way.
  const auto navigator = MainApplication::screenSwitcher;
  const auto director = navigator ? navigator->gameManagerScript : nullptr;
  if (!director) return false;
  if (navigator->currentScreen == screenItendifier::MATCH_MAKING_SCREEN) return navigator->ReturnIsOppFound();
  return navigator->currentScreen == screenItendifier::GAMEPLAY_SCREEN &&
         (!director->isScriptReset() || !director->resetCarrommenScriptRef->isCarrommenSet);
}

bool needsBoard(Item kind) {
  // Moves and aims of the striker aren't in this list, so they are taken off the queue even while
  // the board is still being prepared.
  return kind == Item::ANIMATE_PLAYER_TURN_RECEIVED || kind == Item::ANIMATE_STRIKER_SHOT_RECEIVED ||
         kind == Item::ANIMATE_SCORE_UPDATE_RECEIVED || kind == Item::ANIMATE_ROT_CARROMMEN_RECEIVED;
}

// It gives each player their side, so no later turn can stand in for it.
bool isFirstTurn(const CarromAnimations& item) {
  // The pointer form of any_cast gives null for another payload type instead of throwing, so items
  // of all kinds can be tested.
  const auto* turn = std::any_cast<CarromPlayerTurnStruct>(&item.item);
  return turn && turn->turnNumber == 1;
}

}  // namespace

// --- What each item does

struct CarromViewController::Step {
  // A plain function pointer, so the lambdas in the table can capture nothing and reach the
  // controller through their first argument.
  void (*effect)(CarromViewController&, const Payload&);
  std::int64_t (*hold)(const Payload&) = nullptr;  // ms before the next item
  bool fromOpponent = false;  // who may send anything: a failure is no reason to start over
};

// Gives none for a kind without a row. The pointer leads into a static map that is built on the
// first call and not changed later, so it stays valid.
const CarromViewController::Step* CarromViewController::step(Item kind) {
  using Me = CarromViewController;
  // Ignores the payload: how long a move or an aim takes is read from the hand's timer at the
  // moment the item is applied.
  static const auto oneReplay = [](const Payload&) { return replayTime(handScript::moveStrikerTimer); };
  // Reads the number that setPlayerTurn stored, so a rotation counts from when the first turn is
  // applied until the second one is. Outside that span it has neither effect nor hold.
  static const auto turnsFormation = [] {  // only the first turn of a game does
    return CarromGame::getInstance() && CarromGame::getInstance()->turnNumber == 1;
  };

  static const std::map<Item, Step> rows = {
      {Item::ANIMATE_TABLE_INFO_DIALOG,
       {[](Me&, const Payload&) {}, [](const Payload&) { return kOpeningTime; }}},
      {Item::ANIMATE_PLAYER_TURN_RECEIVED,
       {[](Me& me, const Payload& turn) { me.takeTurn(get<CarromPlayerTurnStruct>(turn)); }}},
      {Item::ANIMATE_STRIKER_SHOT_RECEIVED,
       {[](Me& me, const Payload& shot) { me.strikerShotReceived(get<SendShotData>(shot)); },
        [](const Payload& shot) { return replayTime(get<SendShotData>(shot).shotTime); }, true}},
      {Item::ANIMATE_MOVE_STRIKER,
       {[](Me& me, const Payload& move) { me.moveStrikerReceived(get<StrikerMoveData>(move)); }, oneReplay,
        true}},
      {Item::ANIMATE_AIM_STRIKER,
       {[](Me& me, const Payload& aim) { me.aimStrikerReceived(get<StrikerAimData>(aim)); }, oneReplay,
        true}},
      {Item::ANIMATE_ROT_CARROMMEN_RECEIVED,
       {[](Me& me, const Payload& turn) {
          if (turnsFormation()) me.rotateCarromemenReceived(get<RotateCarromenData>(turn));
        },
        [](const Payload& turn) {
          return turnsFormation() ? replayTime(get<RotateCarromenData>(turn).shotTime) : 0;
        },
        true}},
      {Item::ANIMATE_SCORE_UPDATE_RECEIVED, {[](Me& me, const Payload& score) {
         if (const auto board = me.getStrikerBehaviorScript())
           board->OnScoreUpdateListner(get<ScoreUpdateStruct>(score));
       }}},
      {Item::ANIMATE_QUEEN_STATE_CHANGE, {[](Me& me, const Payload& state) {
         if (const auto board = me.getStrikerBehaviorScript())
           board->onQueenPotChange(get<QueenState>(state));
       }}},
      {Item::ANIMATE_WINNER_RECEIVED,
       {[](Me& me, const Payload& winner) { me.setWinner(get<WinnerReceivedStruct>(winner)); }}},
      {Item::BACK_TO_LOBBY_RECEIVED, {[](Me& me, const Payload&) { me.HandleBackToLobbyPressed(); }}},
      {Item::ANIMATE_PLAY_AGAIN_RECEIVED, {[](Me&, const Payload&) {
         showNotice("Opponent wants to play again.", inGameNotificationEnum::PLAY_AGAIN);
       }}},
      {Item::ANIMATE_BUY_CHIPS_RECEIVED,
       {[](Me& me, const Payload& item) { me.showMessageNotification(get<PlayerInfoInside>(item).MSG); }}},
  };
  const auto found = rows.find(kind);
  return found == rows.end() ? nullptr : &found->second;
}

void CarromViewController::onFrame() {
  // Who comes back to a match that is over isn't kept waiting for its opening.
  if (isOpening_ &&
      std::ranges::count(m_animationArray, Item::ANIMATE_WINNER_RECEIVED, &CarromAnimations::m_event))
    m_nextItemProcessTime = 0;
  // At most one item goes per frame. The comparison is strict: with a hold until 13000 the next
  // item goes at 13001 at the earliest.
  if (m_nextItemProcessTime < TimeParser::getCurrentTime()) applyAnimatedMoves();
}

bool CarromViewController::isBehind() {
  // The time test is the exact opposite of the one in onFrame, so this stays true through the last
  // item's hold even when the queue is already empty. Without an enabled controller it is false.
  return Instance && (!Instance->m_animationArray.empty() ||
                      Instance->m_nextItemProcessTime >= TimeParser::getCurrentTime());
}

// True means that an item has left the queue, even if its kind has no row or its effect failed.
bool CarromViewController::applyAnimatedMoves() {
  if (m_animationArray.empty()) return false;
  // The item stays at the front and holds up those behind it too, which keeps the order; the next
  // frame tries again.
  if (needsBoard(m_animationArray.front().m_event) && boardIsComing()) return false;
  // Taken out before its effect runs, because an effect may clear the queue, as going back to the
  // lobby does. It also means that a failing item isn't tried again.
  const CarromAnimations item = std::move(m_animationArray.front());
  m_animationArray.pop_front();
  isOpening_ = item.m_event == Item::ANIMATE_TABLE_INFO_DIALOG;
  const Step* row = step(item.m_event);
  if (!row) return true;
  try {
    // Worked out before the effect, so a payload of the wrong type throws before anything is
    // changed. At time 10000 a shot of 3.7 s sets 13000. A hold of 0 leaves the old time as it is.
    if (const std::int64_t hold = row->hold ? row->hold(item.item) : 0)
      m_nextItemProcessTime = TimeParser::getCurrentTime() + hold;
    row->effect(*this, item.item);
  } catch (const std::exception& error) {
    // A failed item from the opponent is reported and dropped, and the queue goes on. Failure in
    // another kind may leave this table incomplete, hence the logout.
    reportCrash("carromviewcontroller_exception", error);
    if (!row->fromOpponent) MainApp::m_mainApp->DoLogout(false);  // on coming back the table is whole again
  }
  return true;
}

Ref<CarromBoardScript> CarromViewController::getStrikerBehaviorScript() {
  const auto navigator = MainApplication::screenSwitcher;
  // Looked up on demand and then kept. As long as there is no board the next call tries again, so
  // callers must test the result.
  if (!strikerBehaviorScript && navigator && navigator->gameManagerScript)
    strikerBehaviorScript = navigator->gameManagerScript->getCarromBoardScriptRef();
  return strikerBehaviorScript;
}

Ref<handScript> CarromViewController::hand() {
  const auto board = getStrikerBehaviorScript();
  return board ? board->handScriptRef : nullptr;
}

void CarromViewController::strikerShotReceived(const SendShotData& shot) {
  // With no board the shot is skipped, but its hold still applies, since that comes from the
  // payload.
  if (const auto board = getStrikerBehaviorScript())
    board->setOpponentShot(shot.activeCarromenPositions, shot.pottedCarromen, shot.carromenState,
                           shot.foulGoti, shot.shotTime, shot.myScore);
}
void CarromViewController::moveStrikerReceived(const StrikerMoveData& move) {
  if (hand()) hand()->receiveMovePacket(move.moveX, move.isHeld);
}
void CarromViewController::aimStrikerReceived(const StrikerAimData& aim) {
  if (hand()) hand()->receiveAimPacket(aim.moveX, aim.moveY, aim.angle);
}
void CarromViewController::rotateCarromemenReceived(const RotateCarromenData& turn) {
  // A turn marked as an error moves nothing, though the time it states has already been held.
  if (!turn.isError && hand()) hand()->receiveRotateCarrommen(turn.angle);
}

void CarromViewController::takeTurn(const CarromPlayerTurnStruct& turn) {
  const bool mine = CarromGame::isMyTurn(turn);
  // Goes first, so the turn number and the board are up to date before the switcher changes what
  // the screen shows.
  setPlayerTurn(mine, turn);
  if (const auto navigator = MainApplication::screenSwitcher) {
    navigator->SetIsMyTurn(mine);
    navigator->SetPowerStrikerAndOppHUD(mine);
  }
}

void CarromViewController::setPlayerTurn(bool isPlayerOne, const CarromPlayerTurnStruct& turn) {
  // Stored before the board is looked for: rotations are judged by this number, and it must be
  // right even when there is no board yet.
  if (CarromGame* game = CarromGame::getInstance()) game->turnNumber = turn.turnNumber;
  const auto board = getStrikerBehaviorScript();
  if (!board) return;
  board->setGameTimer(turn);
  // From the second turn on the board is told directly. The first turn takes the way below,
  // through the script that sets out the pieces.
  if (turn.turnNumber != 1) return board->setPlayerTurn(isPlayerOne);
  isFirstTimeTurn = false;  // the pieces are set out first
  // Written before the reset is started, so that whose turn it is stands ready when the pieces are
  // being set out.
  resetCarrommenPosition::isMyTurn = isPlayerOne;
  if (board->resetCarrommenScript) board->resetCarrommenScript->ResetFirstTime();
}

void CarromViewController::setWinner(const WinnerReceivedStruct& winner) {
  if (const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor) hud->deActieWinOverlLay();
  // None for an unknown game mode; then a local game ends without being counted in the analytics.
  const RuleSet* rules = findRuleSet(&RuleSet::word, std::string_view(GameManager::gameMode));
  if (winner.isLocalGame && rules) Platform::get().analytics->event(std::string(rules->localFinish));

  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  // Set before the switch, so the rematch screen finds the result when it opens. If that screen is
  // already showing, just the result is replaced.
  navigator.winnerInfo = winner;
  if (navigator.currentScreen != screenItendifier::REMATCH_SCREEN) navigator.SwitchToRematchScreen();

  const MainApp& app = *MainApp::m_mainApp;
  // Reaches a user who lost a network game and can't afford the minimum: with a minimum of 500,
  // one with 499 gets the dialog and one with 500 doesn't. A local game never leads here.
  if (!winner.isLocalGame && !app.isCurrentUser(winner.winnerJid) && navigator.getDialogManagerScript &&
      app.CurrentUser->Money < MainApplication::mApp->minimumValueForChips)
    navigator.getDialogManagerScript->showMoreChipsWanted();
}

// --- The table

void CarromViewController::onEnable() {
  Instance = this;
  // Must come before the listeners are added, since it empties the queue and would throw away
  // events they had just put there.
  if (const CarromGame* game = CarromGame::getInstance()) setCarromGame(*game);
  AppDelegate& match = MainApp::m_mainApp->getAppDelegate();
  // The subscriptions are collected in table_ and end together in Destroy; as they capture this,
  // they mustn't outlive the controller.
  table_ += match.OnUpdateUIOnNetworkEvent.listen(
      [this](const CarromAnimations& item) { updateUIOnNetworkEvent(item); });
  table_ += match.OnFastUpdateUIOnNetworkEvent.listen(
      [this](const CarromAnimations& item) { fastUpdateUIOnNetworkEvent(item); });
  table_ += match.OnRemoveNetworkEvent.listen([this](Item kind) {
    // Withdraws what still waits, for instance when a newer turn replaces an older one. An item
    // already applied is not undone.
    std::erase_if(m_animationArray, [kind](const CarromAnimations& item) {
      return item.m_event == kind && !isFirstTurn(item);
    });
  });
  table_ += match.OnSyncCarromTable.listen([this](const std::string& text) { OnSyncCarromTable(text); });
  table_ += match.OnBlockChatListened.listen(
      [this](bool isBlocked, const std::string& text, const std::string& player) {
        OnBlockChatListened(isBlocked, text, Jid(player));
      });
  table_ += match.OnChatMessageReceived.listen(
      [this](const Jid& from, const std::string& message, MessageReceivedType, bool, bool& handled) {
        // The answer goes back through the reference, telling the sender of the event whether the
        // line belonged to this table.
        handled = handleReceivedMessage(from, message);
      });
}

// What has come since it was enabled stays, and waits behind the introduction.
void CarromViewController::onStart() {
  const CarromGame* game = CarromGame::getInstance();
  if (!game) return;
  // Needed as a starting value, because setTableState changes nothing for a game state that its
  // map lacks.
  m_tableState = TS_TABLE_CREATED;
  setTableState(*game);
  fastUpdateUIOnNetworkEvent({Item::ANIMATE_TABLE_INFO_DIALOG, {}});
  if (showPage_ != SHOW_PAGE::NONE) OnLoggedout(showPage_);
}

void CarromViewController::onDisable() {
  // Listening ends before the queue is cleared, so no event can slip in behind the clearing.
  Destroy();
  m_animationArray.clear();
  if (MainApplication::mApp && MainApplication::mApp->popUpScript)
    MainApplication::mApp->popUpScript->clearAllInGameNotification(false);
}

void CarromViewController::Destroy() {
  // From here on isBehind answers false, whatever is still in the queue.
  Instance = nullptr;
  table_.end();
}

void CarromViewController::setCarromGame(const CarromGame& game) {
  // While logged out nothing is copied and the queue is left alone.
  if (!MainApp::m_mainApp->IsLoggedIn()) return;
  // What still waited belongs to the state that is being replaced.
  m_animationArray.clear();
  m_tableId = game.tableId;
  m_maxPlayers = game.maxPlayers;
  m_isPrivateTable = game.isPrivateTable;
  m_standupNextRound = game.standupNextRound;
  m_moneyInPot = game.m_moneyInPot;
  m_resultTimeoutTime = game.resultTimeoutTime;
  setTableState(game);
  // Filled in before checkTableState, which may put a copy of it in the queue.
  initializePlayerTurnInfo(game.m_currentPlayerTurnInfo);
  checkTableState();
}

void CarromViewController::OnOpponentFound() { MainApplication::screenSwitcher->onOpponentFound(true); }

void CarromViewController::HandleBackToLobbyPressed() {
  if (MainApplication::mApp && MainApplication::mApp->popUpScript)
    MainApplication::mApp->popUpScript->ImediateDisablePlayAgain();
  showNotice("", inGameNotificationEnum::OPPONENT_LEFT);
  // Lets the requests that still wait go out before the controller is switched off. Afterwards
  // getInstance gives none, so a second call skips this.
  if (CarromGame* game = CarromGame::getInstance()) game->destroy();
  setEnabled(false);

  // Closed before its first turn, a table has no winner whose screen would lead on.
  const auto navigator = MainApplication::screenSwitcher;
  // Asked after the table is gone. From another screen, such as the rematch screen, the user isn't
  // moved and gets no message.
  if (navigator && navigator->currentScreen == screenItendifier::GAMEPLAY_SCREEN) {
    navigator->SwitchToOnGameModeScreen();
    showMessageNotification("Your opponent has left the table.");
  }
}

void CarromViewController::showMessageNotification(const std::string& text) {
  MainApp::m_mainApp->getAppDelegate().showMessageNotification(text);
}

void CarromViewController::OnSyncCarromTable(const std::string& text) {
  showNotice(text);
  // The notice appears even with no board to bring in line.
  if (const auto board = getStrikerBehaviorScript()) board->syncCarrommenState();
}

// --- Chat

void CarromViewController::OnBlockChatListened(bool isBlocked, const std::string& text, const Jid& jid) {
  CarromGame* game = CarromGame::getInstance();
  if (!game) return;
  if (const auto player = game->getPlayerForJabberIdFromActive(jid)) {
    // Recorded before updateChatBlockMsg runs, which works from these flags and may replace the
    // text set here.
    player->isChatBlock = isBlocked;
    if (isBlocked) game->chatBlockMsg = text;
  }
  game->updateChatBlockMsg();
  // Shown even when the address belongs to nobody seated; then no flag has changed.
  showNotice(text);
  if (const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor) hud->OnChatBlockSuccess();
}

bool CarromViewController::handleReceivedMessage(const Jid& fromJid, const std::string& message) {
  CarromGame* game = CarromGame::getInstance();
  if (!game) return false;
  // Addresses are compared without their resources. A match means that the player wrote directly,
  // which makes the line private.
  auto player = game->getPlayerForJabberIdFromAll(fromJid);
  const bool isPrivate = static_cast<bool>(player);
  if (!isPrivate) {
    // Neither a player nor this table: the message is left for others to handle.
    if (!Jid(game->tableId).BareEquals(fromJid)) return false;
    player = game->getPlayerForFbId(fromJid.Resource());  // a line to the table names its writer so
  }

  GameMessageStruct line;
  line.m_tableId = fromJid;
  // A writer who can't be found still gets a line, under the full sender address and the name
  // "Player".
  line.m_sender = player ? player->contact->FriendJid->Str() : fromJid.Str();
  line.m_playerName = player ? player->contact->FriendName() : "Player";
  line.m_message = message;
  line.m_type = GameMessageType::RECEIVED_MSG;
  line.m_isPrivate = isPrivate;
  game->addMessageToTableChatVector(line);
  // A private line is kept twice, in the table's chat and with its player. The flag is set only if
  // a player was found, so there is one here.
  if (isPrivate) player->privateChatVector.push_back(line);
  const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  // A private line needs the chat screen, a table line the open chat dialog. If neither shows it,
  // it is still stored above and counts as handled.
  if (hud && (isPrivate ? hud->ReturnChatScreen() : findObject(Const::GO_CHAT_DIALOG))) hud->addChat(line);
  return true;
}

// --- What is kept, though nothing is decided by it

void CarromViewController::setTableState(const CarromGame& game) {
  using enum CarromGameState;
  static const std::map<CarromGameState, CarromTableState> states = {
      {GAMESTATE_TABLECREATED, TS_TABLE_CREATED},
      {GAMESTATE_TURN, TS_MY_TURN},
      {GAMESTATE_OTHER_PLAYER_TURN, TS_OTHER_PLAYER_TURN},
      {GAMESTATE_GAME_RESULT, TS_RESULTS},
      {GAMESTATE_GAME_RESET, TS_GAME_RESET},
  };
  // A game state without an entry keeps the previous table state.
  if (const auto found = states.find(game.m_gameState); found != states.end()) m_tableState = found->second;
}

void CarromViewController::setTurnInfo(const CarromPlayerTurnStruct& turn) {
  // Takes over the table and the two times; the other fields keep what they had.
  playerTurnInfo.m_tableId = turn.m_tableId;
  playerTurnInfo.m_timeoutStartTime = turn.m_timeoutStartTime;
  playerTurnInfo.m_timeoutEndTime = turn.m_timeoutEndTime;
}

void CarromViewController::initializePlayerTurnInfo(const CarromPlayerTurnStruct& turn) {
  copyTurn(turn, playerTurnInfo);
}

void CarromViewController::checkTableState() {
  // Goes by the order in which the states are declared, so moving one across TS_GAME_RESET changes
  // which tables start with this item.
  if (m_tableState > TS_GAME_RESET) m_animationArray.push_back({Item::ANIMATE_PLAYER_TURN, playerTurnInfo});
}

void CarromViewController::OnLoggedout(SHOW_PAGE page) {
  // Remembered beyond the queue, which is emptied on disabling, so that onStart can queue the item
  // again.
  showPage_ = page;
  m_animationArray.push_back({Item::ANIMATE_LOGGEDOUT, {}});
}

// --- Not reached by any flow

void CarromViewController::playerInformation(const CarromPlayer& player) {
  MainApp::m_mainApp->getAppDelegate().signalGetPlayerInfo(m_tableId, player.contact->FriendJid->Str());
}

void CarromViewController::syncGame(const CarromGame& game, const std::string& message) {
  if (!message.empty()) showMessageNotification(message);
  setCarromGame(game);
}

}  // namespace carrom
