/*
 * Runs the screen before a match and the one behind it, with the same two player cards. `onEnable`
 * picks by the current screen: a search, which `OpponentFound` ends by starting the flow of stakes
 * into the pot, or a result, which pays the pot to the winner. `State` tells later calls what is
 * under way. One sequence at a time drives the cards, hence `stopSequences` before each new one.
 * On a shared device stakes and chips are hidden and the levels stay blank.
 */
#include "scene/MatchMakingScriptNew.h"

#include "app/MainApp.h"
#include "engine/Sound.h"
#include "engine/Theme.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "scene/Faces.h"
#include "scene/LocalMultiplayerScreen.h"
#include "scene/MultiPLayerIngameUIGovernor.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"
#include "shell/OutGameParent.h"
#include "shell/SoundManager.h"

namespace carrom {

namespace {

using enum screenItendifier;
using FriendType = OutGameParent::FriendType;

constexpr float kFlowTime = 3, kPause = 1;   // seconds in which the chips flow, and before the board comes
// A face stays for 11 frames, so all 7 take 77; frame 77 begins again with face 0.
constexpr int kFaceFrames = 11, kFaces = 7;  // each face that goes by during the search is shown so long

ScreenSwitcherScript& navigator() { return *MainApplication::screenSwitcher; }
OutGameParent& match() { return *OutGameParent::m_OutGameParent; }
bool isLocal() { return MainApp::m_mainApp && MainApp::m_mainApp->bIsLocalServer; }
Handle<CurrentUser> user() { return MainApplication::mApp ? MainApplication::mApp->m_currentUser : nullptr; }
Handle<CarromPlayer> atSeat(int seat) {
  const CarromGame* game = CarromGame::getInstance();
  return game ? game->getPlayerAtIndex(seat) : nullptr;
}
std::string levelText(const std::string& level) { return level.empty() || isLocal() ? "" : "Lv. " + level; }

// The preference is 0 until the event has gone out and 1 from then on, so an event is told once
// for each preference, not once for each match.
void tellOnce(const std::string& preference, const std::string& event) {
  if (AppSettings::GetValueOrDefault<int>(preference, 0) != 0) return;
  Platform::get().analytics->event(event);
  AppSettings::AddOrUpdateValue<int>(preference, 1);
}

}  // namespace

void MatchMakingScriptNew::onCreate() {
  if (MainApplication::mApp)
    subscriptions +=
        MainApplication::mApp->onUpdateUserInMainApplicationRecieved.listen([this] { SetMyData(); });
  subscriptions += MainApp::m_mainApp->OnOpponentImageDownloadedSuccess.listen(
      [this] { opponent.picture->texture = opponentFace(); });
}

void MatchMakingScriptNew::onEnable() {
  CanvasScript::m_CanvasScript->StopMusic();
  SetMyData();
  SetOppData();
  for (const Player* player : {&me, &opponent}) {
    player->winner->setActive(false);
    player->bet->object().parent()->setActive(!isLocal());
    player->picture->object().parent()->rect()->sizeDelta.y = isLocal() ? 186 : 236;
  }
  BetAmount->object().parent()->setActive(!isLocal());
  // 62 is the layout's `kUp` + 44, which makes room for the pot below; without a pot the label
  // sits at 18, level with the cards.
  VsLabel->rect()->anchoredPosition.y = isLocal() ? 18 : 62;
  if (navigator().currentScreen == MATCH_MAKING_SCREEN)
    startSearch();
  else
    showResult();
}

// A flow that is cut off midway doesn't reach its own last lines, so the loop and the chips are
// ended here as well.
void MatchMakingScriptNew::onDisable() {
  State = MatchMakingStates::NONE;
  playLoop("");
  for (const Player* player : {&me, &opponent})
    for (const auto& chips : {player->pays, player->wins}) chips->setActive(false);
  // The screen that comes next has to be set before this one is disabled, as it decides on the
  // music.
  const auto next = navigator().currentScreen;
  if (next == MAIN_SCREEN || next == MULTI_PLAYER) CanvasScript::m_CanvasScript->StartOutGameMusic();
}

// --- What is known of both

void MatchMakingScriptNew::SetMyData() {
  // Seat 1 is this side and seat 2 the opponent; only a shared device takes this side's name from
  // the seat.
  const auto player = isLocal() ? atSeat(1) : nullptr;
  const auto known = user();
  me.picture->texture = myFace();
  me.name->text = player ? player->contact->FriendName() : known ? known->FriendName() : "";
  me.level->text = levelText(known ? std::to_string(known->Level()) : "");
}

void MatchMakingScriptNew::SetOppData() {
  opponent.name->text = match().OppName;
  opponent.level->text = levelText(match().OppLevel);
  // During the search the picture belongs to `search`, which changes it by itself.
  if (State != MatchMakingStates::SEARCHING_FOR_OPPONENT) opponent.picture->texture = opponentFace();
}

void MatchMakingScriptNew::showBets(vec3 amounts) {
  const auto show = [](Text& text, float amount) { text.text = std::to_string(std::llround(amount)); };
  show(*BetAmount, amounts[0]);
  show(*me.bet, amounts[1]);
  show(*opponent.bet, amounts[2]);
}

void MatchMakingScriptNew::showBottom(const std::string& name) {
  for (Object* line : bottoms->children()) line->setActive(line->name == name);
}

void MatchMakingScriptNew::playLoop(const std::string& clip) {
  // The source is off while its clip changes. The sound setting is read here, so a change to it
  // counts from the next clip.
  sound->setEnabled(false);
  sound->clip = clip;
  sound->setEnabled(!clip.empty() && AppSettings::Instance().IsGameSoundEnabled());
}

// Moves the three amounts together, straight from one set to the other, so their sum holds
// throughout.
Sequence MatchMakingScriptNew::flow(vec3 from, vec3 to) {
  if (!isLocal()) playLoop("ChipsCollectionSound");
  for (float time = 0; time < kFlowTime; time += frameTime()) {
    showBets(glm::mix(from, to, easeInOut(time / kFlowTime)));
    co_await nextFrame();
  }
  // The loop ends before it reaches the full share, so the last amounts are set exactly.
  showBets(to);
  playLoop("");
}

// --- Before the match

void MatchMakingScriptNew::showHeading() {
  const bool world = match().FriendType_ == FriendType::NOT_FRIEND && !match().IsChallengeFriend;
  HeaderText->text = isLocal() ? "TWO PLAYERS" : world ? "PLAY WITH WORLD" : "PLAY WITH FRIEND";
  VsLabel->setActive(true);
}

void MatchMakingScriptNew::startSearch() {
  showHeading();
  const float bet = static_cast<float>(match().BetAmount);
  showBets({0, bet, bet});
  if (navigator().ReturnIsOppFound()) return OpponentFound();
  State = MatchMakingStates::SEARCHING_FOR_OPPONENT;
  showBottom("SearchingForOpponent");
  playLoop("PlayerScrollSound");
  stopSequences();
  start(search());
}

// The faces of players go by until one of them stays.
Sequence MatchMakingScriptNew::search() {
  // For a friend the loop ends at once and the picture stays as it is.
  for (int frame = 0; match().FriendType_ == FriendType::NOT_FRIEND; ++frame) {
    if (frame % kFaceFrames == 0) opponent.picture->texture = guestFace(frame / kFaceFrames % kFaces);
    co_await nextFrame();
  }
}

void MatchMakingScriptNew::OpponentFound() {
  showBottom("");
  const auto player = atSeat(2);
  if (!player) return;
  // A rematch gets past this, since `askForRematch` has set another state.
  if (State == MatchMakingStates::FOUND_OPPONENT) return;  // the table only tells of itself again
  MainApp& core = *MainApp::m_mainApp;
  // Set before `SetOppData`, which would otherwise keep the last face of the search.
  State = MatchMakingStates::FOUND_OPPONENT;
  showHeading();
  core.opponentPlayer = player;
  match().OppName = player->contact->FriendName;
  match().OppLevel = player->playerLevel;
  match().TableData_ = {};
  match().TableData_.friendId_ = player->contact->FriendJid->Str();
  if (!isLocal()) core.SetOppImage();
  SetMyData();
  SetOppData();
  for (const Player* one : {&me, &opponent}) one->winner->setActive(false);
  SoundManager::Play("PlayerFoundSound", object().position(), 1);
  stopSequences();
  start(startMatch());
}

// With a bet of 50 the amounts go from 0, 50, 50 to 100, 0, 0 in 3 seconds, and the board comes a
// second later.
Sequence MatchMakingScriptNew::startMatch() {
  tellOnce("firstMatchFound", "First_Match_found ");
  const float bet = static_cast<float>(match().BetAmount);
  for (const Player* player : {&me, &opponent}) player->pays->setActive(!isLocal());
  co_await flow({0, bet, bet}, {2 * bet, 0, 0});
  for (const Player* player : {&me, &opponent}) player->pays->setActive(false);
  co_await seconds(kPause);
  // Cleared before the board comes, so that the next call of `OpponentFound` isn't taken for a
  // repeat.
  State = MatchMakingStates::NONE;
  navigator().OnMatchMakingFinished();
}

// --- Behind the match

void MatchMakingScriptNew::showResult() {
  State = MatchMakingStates::NONE;
  HeaderText->text = "";
  VsLabel->setActive(false);
  match().IsRematchRequestSentFromMySide = false;
  DialogManagerUI& dialogs = *navigator().getDialogManagerScript;
  if (dialogs.isCurrentDialog(DialogManagerUI::dialogType::RULES)) dialogs.OnOkClicked(false);
  showBottom(isLocal() ? "BottomPlayAgain" : "BottomRematch");
  const RuleSet* rules = findRuleSet(&RuleSet::word, std::string_view(GameManager::gameMode));
  // `levelText` gives nothing on a shared device, so the scores take its line, if the rules count
  // up to a target.
  if (isLocal() && rules && rules->target > 0) {
    const auto [mine, theirs] = MultiPLayerIngameUIGovernor::lastScores;
    const std::string unit = rules->byColour ? " pieces" : " points";
    me.level->text = std::to_string(mine) + unit;
    opponent.level->text = std::to_string(theirs) + unit;
  }
  const std::string& winner = navigator().winnerInfo.winnerJid;
  if (winner.empty()) return;
  const bool won = MainApp::m_mainApp->isCurrentUser(winner);
  (won ? me : opponent).winner->setActive(true);
  if (won || isLocal()) SoundManager::Play("OnWin", object().position(), 1);
  if (won) tellOnce("wonFirstGame", "Won_First_Game ");
  stopSequences();
  start(payWinner(won));
}

Sequence MatchMakingScriptNew::payWinner(bool isMe) {
  const float pot = 2 * static_cast<float>(match().BetAmount);
  Object& chips = *(isMe ? me : opponent).wins;
  chips.setActive(!isLocal());
  // With a bet of 50, the pot of 100 goes whole to the winner's amount and the other stays 0.
  co_await flow({pot, 0, 0}, {0, isMe ? pot : 0, isMe ? 0 : pot});
  chips.setActive(false);
}

void MatchMakingScriptNew::OnBackPressed() {
  MainApp& core = *MainApp::m_mainApp;
  if (navigator().currentScreen == MATCH_MAKING_SCREEN) {
    if (core.m_tableId.empty()) return;
    if (State == MatchMakingStates::FOUND_OPPONENT)
      navigator().ShowGameLeaveWarningDialogInScreenSwitcher();
    else
      core.CancelMatchMaking(core.m_tableId);
  } else if (navigator().currentScreen == REMATCH_SCREEN) {
    if (navigator().winnerInfo.resultScreenAdds)
      Platform::get().ads->show(Ads::Kind::kInterstitial, "Game_Over");
    // Read before `LeaveTable`, so the next screen follows the match that was just played.
    const bool local = isLocal();
    navigator().LeaveTable();
    local ? navigator().SwitchToLocalMultiplayer() : navigator().SwitchToPromoScreen();
  }
}

// Clears what is left of the last opponent, so that the next search shows its heading for the
// world and lets the faces go by.
void MatchMakingScriptNew::OnNewOppPressed() {
  match().OppName = match().OppLevel = "";
  match().IsChallengeFriend = false;
  match().FriendType_ = FriendType::NOT_FRIEND;
  navigator().LeaveTable();
  navigator().SwitchToPromoScreen();
}

void MatchMakingScriptNew::OnRematchPressed() {
  match().IsRematchRequestSentFromMySide = true;
  askForRematch(MatchMakingStates::REMATCH_WITH_OPP);
  showBottom("BottomWaitingForOppResponce");
}

void MatchMakingScriptNew::AcceptRequestForRematch() {
  showBottom("");
  if (MainApp::m_mainApp->m_tableId.empty()) return;
  askForRematch(MatchMakingStates::ACCEPT_REMATCH_REQUEST);
  navigator().SwitchMatchMaking();
}

// The table's next information shows both players again.
void MatchMakingScriptNew::askForRematch(MatchMakingStates state) {
  // Stops a payout that may still run, with its loop, before the stakes are shown as they were
  // before the match.
  stopSequences();
  playLoop("");
  const float bet = static_cast<float>(match().BetAmount);
  showBets({0, bet, bet});
  for (const Player* player : {&me, &opponent})
    for (const auto& object : {player->winner, player->wins}) object->setActive(false);
  // Makes `showHeading` say that it is played with a friend, even if the two met in a search.
  match().IsChallengeFriend = true;
  showHeading();
  State = state;
  MainApp::m_mainApp->getAppDelegate().PlayAgain();
}

void MatchMakingScriptNew::OnDenyForRematch() {
  navigator().LeaveTable();
  showBottom("");
}

void MatchMakingScriptNew::DisableRematchButton() { showBottom("BottomOpponentLeft"); }

void MatchMakingScriptNew::OnPlayAgainPressed() { LocalMultiplayerScreen::PlayAgain(); }

}  // namespace carrom
