/*
 * Plays online without a hand at the device. A coroutine, run(), goes through the stages in order,
 * from the login to the table, the result and the rematch, and waits between them for flags and
 * screens. The flags come from events: follow() and the other listeners set them when something is
 * heard, and the coroutines look at them later. Beside that, onFrame() prints the board of a turn
 * once the board shows what the table has announced. Scripts use agreeToLogin() and isWelcomed()
 * too, so neither depends on an AutoPlayer.
 */
#include "program/AutoPlayer.h"

#include <cmath>
#include <iostream>
#include <sstream>

#include "app/MainApp.h"
#include "base/Log.h"
#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "board/resetCarrommenPosition.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "match/CarromGame.h"
#include "match/CarromViewController.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "scene/versus/MatchMakingScriptNew.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/dialogs/MessageDialog.h"
#include "shell/lobby/MultiPLayerScreen.h"
#include "shell/navigation/OutGameParent.h"

namespace carrom {
namespace {

constexpr float kMoment = 1.5f;  // seconds that a player takes to make up their mind

bool atTable() { return CarromGame::getInstance() != nullptr; }
bool showsResult() { return navigator().currentScreen == screenItendifier::REMATCH_SCREEN; }

// Who was called to a table has somebody waiting there, who sees a shot only after it has come to rest here.
// So own shots run fast, and the other's aren't watched to their end. After an own one comes a rest while it
// is replayed over there: who ran ahead would have shots left out.
void spareTheOtherPlayer(const GameManager& director) {
  // At 3, a shot that would roll for six seconds is over in two.
  constexpr float kHaste = 3;
  constexpr int kGlance = 1, kRest = 3;  // seconds
  const bool shooting = director.m_strikerBehaviorScript->strikerState == StrikerState::STRIKER_SHOT;
  // Set anew in each frame of play, so the clock is back at 1 as soon as the striker has left
  // STRIKER_SHOT.
  setTimeScale(shooting ? kHaste : 1);
  const auto table = CarromViewController::getInstance();
  if (!table) return;
  // While the own shot runs, the rest is set again in each frame and so counts from the shot's
  // end. The other's time is cut just when it lies more than a second ahead: without that
  // condition it would be put off again in each frame and never come.
  if (shooting)
    table->setNextTime(kRest);
  else if (director.carromBoardScript->isCarromPositionReceived &&
           table->getNextTime() > TimeParser::getCurrentTime() + kGlance * 1000)
    table->setNextTime(kGlance);
}

}  // namespace

std::string describeBoard() {
  const CarromBoardScript& board = *navigator().gameManagerScript->carromBoardScript;
  std::pair scores(board.ReturnMyScore(), board.ReturnOppScore());
  // Each board knows its scores as mine and the opponent's. Swapping them on one of the two sides
  // gives both programs the same order, so that their outputs can be compared.
  if (!CarromBoardScript::IsRotateCamera()) std::swap(scores.first, scores.second);
  std::ostringstream text;
  text << scores.first << " to " << scores.second;
  // Rounds to the nearest whole number: -3.2 becomes -320, and 10.45 becomes 1045.
  const auto hundredths = [](float coordinate) {
    return std::lround(coordinate * 100);
  };  // as boards tell each other
  CarromBoardScript::forEachBody(CarromBoardScript::isPiece, [&](const Body& body) {
    const Object& piece = body.object();
    if (piece.activeSelf())
      text << ", " << pieceNumber(piece) << " at " << hundredths(piece.position().x) << ' '
           << hundredths(piece.position().z);
  });
  return text.str();
}

// Meant to be called again in each frame until it says true. Each call deals with what has
// appeared by then, the tutorial or the message, and the game may need several calls to get from
// one to the other.
bool agreeToLogin() {
  AppSettings::AddOrUpdateValue<int>("Norms", 1);
  AppSettings::AddOrUpdateValue<int>("TutorialEnd", 1);
  if (const auto tutorial = OnBoardingNew::m_OnBoarding) {
    navigator().getDialogManagerScript->HideAllDialogs();
    tutorial->activateGame();
  }
  const auto canvas = CanvasScript::m_CanvasScript;
  if (canvas && canvas->MsgDialog->active()) canvas->MsgDialog->get<MessageDialog>()->onOKButtonClick();
  return canvas && canvas->started();
}

// The order counts: before the screen switcher is there, the later questions aren't asked at all.
bool isWelcomed() {
  return MainApplication::screenSwitcher && connected() && !core().getAppDelegate().getLevels().empty();
}

void AutoPlayer::onStart() {
  // The table may come with another scene, and the coroutine has to live through that change.
  object().surviveSceneLoads();
  // The simple player sits on the same object and takes the turns by itself; run() only brings it
  // to a table. The random seed makes its slips differ from one start to the next.
  object().add<SimplePlayer>(std::random_device{}(), wish_.slip);
  start(run());
}

// Tells a turn when three things agree: the table has announced it, the board has been reset with
// its pieces set out, and the game's own turn number has caught up. Until then it tries again in
// the next frame.
void AutoPlayer::onFrame() {
  if (!atTable() || navigator().currentScreen != screenItendifier::GAMEPLAY_SCREEN) return;
  const GameManager& director = *navigator().gameManagerScript;
  // This comes before the returns below, because a shot has to be hurried while the board isn't
  // ready to be told.
  if (!wish_.table.empty()) spareTheOtherPlayer(director);
  const int turn = CarromGame::getInstance()->turnNumber;
  if (!director.isScriptReset() || !director.resetCarrommenScriptRef->isCarrommenSet) return;
  if (director.m_strikerBehaviorScript->strikerState == StrikerState::STRIKER_SHOT) return;  // a late one
  // Zero stands for "nothing to tell" in untoldTurn_, so a turn number of 0 would match it by
  // mistake.
  if (turn == 0 || turn != untoldTurn_) return;
  untoldTurn_ = 0;
  std::cout << "match " << match_ << " turn " << turn << ": " << describeBoard() << std::endl;
}

// What the table says, at the moment when it is heard: the board may show it much later.
void AutoPlayer::follow(const CarromAnimations& item) {
  using enum CarromAnimationEvent;
  // The cast throws if the event carries something other than a turn.
  if (item.m_event == ANIMATE_PLAYER_TURN_RECEIVED)
    untoldTurn_ = std::any_cast<const CarromPlayerTurnStruct&>(item.item).turnNumber;
  // With the shot the announced board is out of date, so a turn that hasn't been told by now is
  // dropped.
  if (item.m_event == ANIMATE_STRIKER_SHOT_RECEIVED) untoldTurn_ = 0;
  if (item.m_event == ANIMATE_PLAY_AGAIN_RECEIVED) challenged_ = true;
}

// The listeners are set up before the login is agreed to, so that no answer of the service comes
// too early for them.
Sequence AutoPlayer::run() {
  co_await until([] { return static_cast<bool>(MainApp::m_mainApp); });
  subscriptions +=
      core().OnActiveTableRetrieveSuccess.listen([this](const Jid& table) { unseated_ = table.IsEmpty(); });
  subscriptions += core().OnJoinPublicTableError.listen([this](const std::string& reason) {
    log("There is no table: " + reason);
    failed_ = true;
    Engine::get().quit();
  });
  AppDelegate& match = core().getAppDelegate();
  subscriptions +=
      match.OnUpdateUIOnNetworkEvent.listen([this](const CarromAnimations& item) { follow(item); });
  subscriptions +=
      match.OnShowGameTable.listen([this] { untoldTurn_ = CarromGame::getInstance()->turnNumber; });
  while (!agreeToLogin()) co_await nextFrame();
  // A table from before may still stand, and asking for another would give its match away.
  co_await until([this] { return isWelcomed() && (unseated_ || atTable()); });
  co_await seconds(kMoment);
  // A table that still stands is played on as it is, unless the wish names one: then that one is
  // joined in any case.
  if (!atTable() || !wish_.table.empty()) join();
  co_await until(atTable);

  for (; atTable(); ++match_) {
    co_await until([] { return showsResult() || !atTable(); });
    // The wait also ends when the table is gone. Then there is no result to tell, and the program
    // ends.
    if (!showsResult()) break;
    const std::string& winner = navigator().winnerInfo.winnerJid;
    std::cout << "match " << match_ << (core().isCurrentUser(winner) ? " won" : " lost") << ", winner "
              << Jid(winner).Node() << ", chips " << core().chips() << std::endl;
    co_await seconds(kMoment);
    // Counting starts at 1, so a wish of 0 matches is never met here, and the play goes on as long
    // as the table stands.
    if (match_ == wish_.matches) {
      navigator().LeaveTable();
      // Frames go on for a moment after leaving, before the engine is told to quit.
      co_await seconds(kMoment);
      break;
    }
    co_await playAgain();
  }
  Engine::get().quit();
}

// A named table is asked for directly. Otherwise the rules are put where the lobby keeps its
// choice, and playWithWorld() finds an opponent for the stake; so the state has to be set first.
void AutoPlayer::join() const {
  navigator().getDialogManagerScript->HideAllDialogs();
  if (!wish_.table.empty())
    return core().joinTable(wish_.stake, std::string(wish_.rules->word), wish_.table, false);
  OutGameParent::m_OutGameParent->MultiplayerState = wish_.rules->screenState;
  playWithWorld(wish_.stake);
}

// Gets from the result to the next match, or returns when the table is gone; the loop in run()
// tells the two apart.
Sequence AutoPlayer::playAgain() {
  // A guest waits here for the other's request. It may have come already, while run() was still
  // pausing over the result, and then there is nothing to wait for.
  if (!wish_.table.empty() && !challenged_) {
    co_await until([this] { return challenged_ || !atTable(); });
    co_await seconds(kMoment);
  }
  // The table may have gone during the waits, so it is looked for again before a button is
  // pressed.
  if (const auto screen = MatchMakingScriptNew::m_MatchMakingScriptNew; screen && atTable())
    challenged_ ? screen->AcceptRequestForRematch() : screen->OnRematchPressed();
  co_await until([] { return !showsResult() || !atTable(); });
  // Cleared only after the result has left the screen. Clearing it on entry would lose a request
  // that came early, and a guest would wait for it in vain.
  challenged_ = false;
}

}  // namespace carrom
