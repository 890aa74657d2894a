/*
 * Runs one panel on both sides of a match: the search for an opponent before it and the result
 * behind it, chosen by the navigator's current screen. StartProcess sets State and starts Animate,
 * which waits frame by frame until OpponentFound sets FOUND_OPPONENT. Then the stakes count into
 * the pot, and once TweenValueFinished has marked the flow as stopped, the match begins. A rematch
 * goes through the same steps from askForRematch. The opponent's name, level and the bet are kept
 * in OutGameParent, not in the labels, so they must be noted there before SetOppData writes them.
 */
#include "scene/versus/MatchMakingScriptNew.h"

#include <filesystem>

#include "app/MainApp.h"
#include "base/Text.h"
#include "integrations/AdManager.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "records/NumberFormatter.h"
#include "scene/Faces.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "scene/versus/LocalMultiplayerScreen.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"
#include "shell/Tweeners.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/lobby/LobbyParts.h"
#include "shell/lobby/MultiPLayerScreen.h"
#include "shell/navigation/OutGameParent.h"
#include "ui/Late.h"

namespace carrom {

namespace {

using enum screenItendifier;
using enum MatchMakingScriptNew::MatchMakingStates;
using Flow = MatchMakingScriptNew::ChipsValueTweening;
using FriendType = OutGameParent::FriendType;

constexpr int kFaceFrames = 11, kFaces = 7;  // each face that goes by during the search is shown so long

OutGameParent& match() { return *OutGameParent::m_OutGameParent; }
bool isLocal() { return MainApp::m_mainApp && core().bIsLocalServer; }
double bet() { return static_cast<double>(match().BetAmount); }

// Those of the table, or else of the one that was asked for.
const RuleSet* rules() {
  // Null is a proper answer, as for a friend's challenge before there is a table, so callers test
  // the result before they read from it.
  if (const CarromGame* game = CarromGame::getInstance(); game && game->myPlayer())  // not one that was left
    return findRuleSet(&RuleSet::word, std::string_view(game->gameType_));
  if (navigator().currentScreen == REMATCH_SCREEN)
    return findRuleSet(&RuleSet::word, std::string_view(GameManager::gameMode));
  return match().IsChallengeFriend ? nullptr : findRuleSet(&RuleSet::screenState, match().MultiplayerState);
}

std::string levelText(const std::string& level, int seat) {
  // On one device the place at the board stands where the level would, whatever level was passed.
  if (isLocal()) return "Player " + std::to_string(seat);
  return level.empty() ? "" : " Lv. " + level;
}

std::string opponentsName() {
  return match().OppName.empty() ? "Your opponent" : shorten(match().OppName, 24, "…");
}

// Keeps what SetOppData and the texts at the bottom need even after the opponent has left the
// seat.
void noteOpponent(const CarromPlayer& player) {
  match().OppName = player.contact->FriendName;
  match().OppLevel = player.playerLevel;
}

Handle<Texture> challengedFace() {
  // Only the id is known before the friend sits down, and the face is looked up by it.
  return faceOf(Friend(Gender::Unknown, "", "", match().TableData_.friendId_));
}

void show(TweenValue& amount, double chips) {
  // A count that is still running would write over the value.
  amount.setEnabled(false);
  amount.setValue(chips);
}

void clear(const MatchMakingScriptNew::Player& player) {
  player.name->text = player.level->text = "";
  show(*player.betCount, MainApp::m_mainApp ? toDouble(core().getAppDelegate().ReturnDefaultBet()) : 0);
}

void count(TweenValue& amount, double from, double to) {
  amount.from = from;
  amount.to = to;
  amount.restart();
}

}  // namespace

void MatchMakingScriptNew::onEnable() {
  if (const auto shell = MainApplication::mApp)
    news_ += shell->onUpdateUserInMainApplicationRecieved.listen(
        [this] { HandleUpdateUserInMainApplicationRecieved(); });
  news_ +=
      core().OnOpponentImageDownloadedSuccess.listen([this] { HandleOnOpponentImageDownloadedSuccess(); });
  ResetWinnerImage();
  showBottom("");
  // On one device nothing is at stake.
  for (Text* amount : {&*me.bet, &*opponent.bet, &*MyChips}) amount->object().parent()->setActive(!isLocal());
  pot->setActive(!isLocal());
  const bool search = navigator().currentScreen == MATCH_MAKING_SCREEN;
  // The lobby, which lies below, stays in sight until the players come.
  const bool fromLobby =
      search && navigator().previousScreen == MULTI_PLAYER && !navigator().ReturnIsOppFound();
  // Written at every opening, as the last one may have left the other delay.
  object().get<Late>()->delay = fromLobby ? kEntranceDelay : Late::kAtOnce;
  search ? showSearch() : showResult();
}

void MatchMakingScriptNew::onDisable() {
  // onEnable listens anew each time, so without this the news would be handled twice after the
  // second opening.
  news_.end();
  State = NONE;
  ResetWinnerScreen();
  ResetWinnerImage();
  // The shell may already be gone when the panel is torn down.
  if (!MainApplication::screenSwitcher) return;
  const auto next = navigator().currentScreen;
  // Only on the way back to the lobby or the search for a mode are the players forgotten; a match
  // still needs them for its result.
  if (next == SEARCH_OPPONENT_MODE_SCREEN || next == MULTI_PLAYER) clearBoth();
}

// --- What is known of both

void MatchMakingScriptNew::SetMyData() {
  const auto user = shownUser();
  const auto player = isLocal() ? seatedPlayer(true) : nullptr;
  const std::string name = player ? player->contact->FriendName() : user ? user->FriendName() : "";
  me.picture->texture = myFace();
  me.name->text = name.empty() ? "You" : name;
  me.level->text = levelText(user ? std::to_string(user->Level()) : "", 1);
  showChips(*MyChips, user ? user->Money() : 0);
  // Only before the flow: during it or after it, an update of the user would undo the counts.
  if (ChipsValTweenState == Flow::READY) putStakes();
  writeBottoms();
}

void MatchMakingScriptNew::SetOppData() {
  opponent.name->text = match().OppName;
  opponent.level->text = levelText(match().OppLevel, 2);
  rulesText->text = rules() ? titleOf(*rules()) : "";
  goalText->text = rules() && isLocal() ? goalOf(*rules()) : "";
  writeBottoms();
}

// Any of them may be shown at any time, by the news of the table.
void MatchMakingScriptNew::writeBottoms() {
  const std::string stake = NumberFormatter::FormatNumber(match().BetAmount) + " chips";
  // Exactly the bet is enough: 500 chips cover a bet of 500. An unknown user counts as not
  // covered. This changes only words and colours, not what the buttons do.
  const bool covered = shownUser() && shownUser()->Money() >= match().BetAmount;
  rematchText->text =
      covered ? "Another match for " + stake + "?" : "Too few chips: a rematch takes " + stake;
  askedText->text =
      opponentsName() + " wants to play again" + (covered ? "" : ", but you have too few chips");
  rematchText->colour = askedText->colour = covered ? kCream : kSaffron;
  const bool anybody = match().FriendType_ == FriendType::NOT_FRIEND && !match().IsChallengeFriend;
  searchText->text = anybody                   ? "Searching for an opponent"
                     : match().OppName.empty() ? "Waiting for your friend"
                                               : "Waiting for " + match().OppName;
  waitingText->text = opponentsName() + " has been asked for a rematch";
  // The flag tells a declined rematch from a plain departure; showSearch and showResult lower it.
  leftText->text =
      opponentsName() + (match().IsRematchRequestSentFromMySide ? " has declined the rematch" : " has left");
}

void MatchMakingScriptNew::HandleOnOpponentImageDownloadedSuccess() {
  // Until a challenged friend is seated, the face found by the friend's id stays.
  if (!match().IsChallengeFriend || seatedPlayer(false)) opponent.picture->texture = opponentFace();
}

void MatchMakingScriptNew::ClearMyData() { clear(me); }

void MatchMakingScriptNew::ClearOppData() {
  // The notes go as well as the labels, or the next SetOppData would bring the old name back.
  match().OppName = match().OppLevel = "";
  clear(opponent);
}

void MatchMakingScriptNew::clearBoth() {
  ClearMyData();
  ClearOppData();
  show(*potCount, 0);
}

// True is for the time before a match, false for its result. On one device the score labels
// meanwhile tell who has which colour or shot; with false they are emptied for the scores.
void MatchMakingScriptNew::SetHeading(bool check) {
  rulesText->object().setActive(check);  // the verdict takes its place
  HeaderText->text = !check                                          ? ""
                     : isLocal()                                     ? "TWO PLAYERS"
                     : match().FriendType_ == FriendType::NOT_FRIEND ? "PLAY WITH WORLD"
                                                                     : "PLAY WITH FRIEND";
  VsLabel->setActive(check);
  const bool colours = rules() && rules()->byColour;
  me.score->text = !check || !isLocal() ? "" : colours ? "White" : "First shot";
  opponent.score->text = !check || !isLocal() ? "" : colours ? "Black" : "Second shot";
}

// Leaves at most one bottom on; a name that no child has hides them all.
void MatchMakingScriptNew::showBottom(const std::string& name) {
  for (Object* child : object().children())
    if (child->name.starts_with("Bottom")) child->setActive(child->name == name);
}

void MatchMakingScriptNew::showOpponentsDetails(bool shown) {
  Object& details = *opponent.details;
  // Details that are already on don't fade in a second time.
  if (shown && details.activeSelf()) return;
  details.setActive(shown);
  if (shown) details.get<TweenCanavasAlpha>()->restart();
}

// --- Before the match

void MatchMakingScriptNew::showSearch() {
  opponent.picture->texture = match().IsChallengeFriend ? challengedFace() : guestFace(0);
  match().IsRematchRequestSentFromMySide = false;
  // A challenged friend whose name is known is shown at once; anyone else stays unknown until
  // found.
  const bool known = match().IsChallengeFriend && !match().OppName.empty();
  showOpponentsDetails(known);
  unknown->setActive(!known);
  SetHeading(true);
  StartProcess(SEARCHING_FOR_OPPONENT);
  playLoop(SoundManager::PlayerScrollSound);
  start(AnimateSearchingForOpp());
  // The opponent may have sat down before this panel opened. It comes after StartProcess, which
  // would otherwise set the state back to searching.
  if (navigator().ReturnIsOppFound()) OpponentFound();
}

Sequence MatchMakingScriptNew::AnimateSearchingForOpp() {
  const std::vector<Ref<Object>> parts{HeaderPanel, me.panel, CenterPanel, opponent.panel};
  for (const auto& part : parts) part->setActive(false);
  co_await seconds(kEntranceDelay);
  for (const auto& part : parts) part->setActive(true);
  // The opponent may have come during the delay, and then another bottom is already shown.
  if (State == SEARCHING_FOR_OPPONENT) showBottom("BottomSearchingForOpponent");
}

void MatchMakingScriptNew::StartProcess(MatchMakingStates state) {
  State = state;
  // Must come before SetMyData, which puts the stakes in place only in this state.
  ChipsValTweenState = Flow::READY;
  SetMyData();
  SetOppData();
  // Two of these running side by side would both start the match.
  animation_.stop();
  animation_ = start(Animate());
}

// The faces of players go by until one of them stays; then the stakes flow, and the game begins.
Sequence MatchMakingScriptNew::Animate() {
  for (int frame = 0; State != FOUND_OPPONENT; ++frame) {
    const bool cycles = State == SEARCHING_FOR_OPPONENT && match().FriendType_ == FriendType::NOT_FRIEND;
    // Frame 11 sets face 0, frame 22 face 1 and frame 77 face 6; frame 88 begins again with face
    // 0. A friend or a rematch keeps the one face.
    if (cycles && frame > 0 && frame % kFaceFrames == 0)
      opponent.picture->texture = guestFace((frame / kFaceFrames - 1) % kFaces);
    co_await frameEnd();
  }
  tellOnce("firstMatchFound", "First_Match_found ");
  showOpponentsDetails(true);
  showBottom("BottomGetReady");
  StartTweenBetValue();
  // A table that closes meanwhile ends the wait too, as the game is then gone.
  co_await until([this] { return ChipsValTweenState == Flow::STOP || !CarromGame::getInstance(); });
  if (CarromGame::getInstance()) co_await seconds(kPause);
  co_await frameEnd();
  // Set before the branch: with NONE on this screen, isCalledOff tells the back button that the
  // search is over.
  State = NONE;
  CarromGame::getInstance() ? navigator().OnMatchMakingFinished() : callOff();
}

// The table was closed before the game began, so both keep their stakes.
void MatchMakingScriptNew::callOff() {
  // Wherever the counts stopped, the pot goes back to 0 and both bets to their full amount.
  putStakes();
  ResetWinnerScreen();
  DisableRematchButton();
}

bool MatchMakingScriptNew::isCalledOff() const {
  // While a search or a start is under way State has another value, so NONE here means that
  // Animate has ended without a match.
  return object().active() && State == NONE && navigator().currentScreen == MATCH_MAKING_SCREEN;
}

void MatchMakingScriptNew::OpponentFound() {
  const auto player = seatedPlayer(false);
  if (!player) return;
  core().opponentPlayer = player;
  // Before SetOppData, which reads these notes and not the seat.
  noteOpponent(*player);
  match().TableData_ = {};
  match().TableData_.friendId_ = player->contact->FriendJid->Str();
  SetOppData();
  // The texts are fresh by now; going on would start the flow of the stakes again.
  if (State == FOUND_OPPONENT) return;  // the table only tells of itself again
  if (!isLocal()) core().SetOppImage();
  opponent.picture->texture = opponentFace();
  // After a rematch was asked for, signs of the last result may still be there.
  ResetWinnerImage();
  ResetWinnerScreen();
  SetHeading(true);
  SoundManager::Play(SoundManager::PlayerFoundSound, object().position(), 1);
  // Starts Animate anew; its search loop ends before the first frame, and the stakes flow at once.
  StartProcess(FOUND_OPPONENT);
}

// --- The chips

void MatchMakingScriptNew::putStakes() {
  show(*potCount, 0);
  for (const Player* player : {&me, &opponent}) show(*player->betCount, bet());
}

// With a bet of 500 the pot counts from 0 to 1000 while each player's stake counts from 500 to 0.
void MatchMakingScriptNew::StartTweenBetValue() {
  ChipsValTweenState = Flow::PROGRESS;
  count(*potCount, 0, 2 * bet());
  for (const Player* player : {&me, &opponent}) {
    count(*player->betCount, bet(), 0);
    player->pays->setActive(true);
  }
  EnableOrDisableChipsSound(true);
}

// The reverse for one side: with a bet of 500 the pot falls from 1000 to 0 and the winner's count
// rises from 0 to 1000. The loser's stays at the 0 that showResult has set.
void MatchMakingScriptNew::StartTweenBetValOnWin(bool meWin) {
  const Player& winner = meWin ? me : opponent;
  ChipsValTweenState = Flow::PROGRESS;
  count(*potCount, 2 * bet(), 0);
  count(*winner.betCount, 0, 2 * bet());
  winner.wins->setActive(true);
  EnableOrDisableChipsSound(true);
}

void MatchMakingScriptNew::TweenValueFinished() {
  // Animate waits for this value before it lets the match begin.
  ChipsValTweenState = Flow::STOP;
  ResetWinnerScreen();
}

// Stops the chips on their way, for both players, and their sound. The verdict, the gain and the
// trophy are left to ResetWinnerImage.
void MatchMakingScriptNew::ResetWinnerScreen() {
  for (const Player* player : {&me, &opponent})
    for (const auto& chips : {player->pays, player->wins}) chips->setActive(false);
  EnableOrDisableChipsSound(false);
}

void MatchMakingScriptNew::ResetWinnerImage() {
  for (const Player* player : {&me, &opponent}) player->winner->setActive(false);
  for (Object* sign : {&verdict->object(), &gain->object(), &*trophy}) sign->setActive(false);
}

void MatchMakingScriptNew::EnableOrDisableChipsSound(bool enable) {
  // Nothing is at stake on one device, so there the chips make no sound even when it is asked for.
  playLoop(enable && !isLocal() ? SoundManager::ChipsCollectionSound : "");
}

void MatchMakingScriptNew::playLoop(const std::string& clip) {
  // Search and chips share this one source, so a new loop ends the old one. It is off while the
  // clip changes and comes on again only with a clip and with game sounds allowed.
  sound->setEnabled(false);
  sound->clip = clip;
  sound->setEnabled(!clip.empty() && AppSettings::Instance().IsGameSoundEnabled());
}

// --- Behind the match

void MatchMakingScriptNew::showResult() {
  DialogManagerUI& dialogs = *navigator().getDialogManagerScript;
  // A rules dialog left open from the match would lie over the result.
  if (dialogs.isCurrentDialog(DialogManagerUI::dialogType::RULES)) dialogs.OnOkClicked(false);
  match().IsRematchRequestSentFromMySide = false;
  State = NONE;
  // Before SetMyData, which would else put the stakes back.
  ChipsValTweenState = Flow::STOP;
  if (const auto player = seatedPlayer(false)) noteOpponent(*player);  // the match may have been rejoined
  for (const auto& part : {HeaderPanel, me.panel, CenterPanel, opponent.panel}) part->setActive(true);
  opponent.picture->texture = opponentFace();
  showOpponentsDetails(true);
  SetMyData();
  SetOppData();
  SetHeading(false);
  goalText->text = "";
  // The state in which the flow before the match ended, and from which showWinner counts.
  show(*potCount, 2 * bet());
  for (const Player* player : {&me, &opponent}) show(*player->betCount, 0);
  showBottom(isLocal() ? "BottomLocalAgain" : "BottomRematch");
  if (!isLocal() && !CarromGame::getInstance()) DisableRematchButton();  // closed during a visit to the store

  if (isLocal() && rules()) {
    wonRules->text = titleOf(*rules());
    wonGoal->text = goalOf(*rules());
    const auto [mine, theirs] = MultiPLayerIngameUIGovernor::lastScores;
    // One is singular: 1 gives "1 piece" or "1 point", 3 gives "3 pieces" or "3 points".
    const auto scored = [](int score) {
      return std::to_string(score) + (rules()->byColour ? " piece" : " point") + (score == 1 ? "" : "s");
    };
    // After SetHeading, which empties both labels.
    me.score->text = scored(mine);
    opponent.score->text = scored(theirs);
  }
  const std::string& winner = navigator().winnerInfo.winnerJid;
  // Without a known winner there is no verdict, and the pot stays full.
  if (!winner.empty()) showWinner(core().isCurrentUser(winner));
}

void MatchMakingScriptNew::showWinner(bool meWin) {
  const Player& winner = meWin ? me : opponent;
  winner.winner->setActive(true);
  verdict->text = isLocal() ? shorten(winner.name->text, 16, "…") + " wins!"
                  : meWin   ? "You win!"
                            : "You lose";
  verdict->colour = meWin || isLocal() ? kSaffron : kCream;
  verdict->object().setActive(true);
  // The gain is one bet, although the winner's count rises by two, since half of the pot was the
  // winner's own stake: "+500" beside 1000.
  gain->text = (meWin ? "+" : "−") + NumberFormatter::FormatLongNumber(match().BetAmount);
  gain->colour = meWin ? kGreen : kPale;
  gain->object().setActive(!isLocal() && match().BetAmount > 0);
  trophy->setActive(isLocal());
  // On one device somebody in front of it has won in any case.
  if (meWin || isLocal()) SoundManager::Play(SoundManager::OnWin, object().position(), 1);
  if (meWin) tellOnce("wonFirstGame", "Won_First_Game ");
  StartTweenBetValOnWin(meWin);
}

// --- Buttons

void MatchMakingScriptNew::OnBackPressed() {
  // Asked first, because a called-off match is still on the matchmaking screen and would be taken
  // for a running search.
  if (isCalledOff()) {
    OnNewOppPressed();
  } else if (navigator().currentScreen == MATCH_MAKING_SCREEN) {
    // Without a table there is nothing to cancel or to leave yet.
    if (core().m_tableId.empty()) return;
    if (State == FOUND_OPPONENT)
      navigator().ShowGameLeaveWarningDialogInScreenSwitcher();
    else
      core().CancelMatchMaking(core().m_tableId);
  } else if (navigator().currentScreen == REMATCH_SCREEN) {
    if (navigator().winnerInfo.resultScreenAdds) AdManager::ShowInterstitialAd("Game_Over");
    // Read before the table is left, as isLocal asks for the present state of the server.
    const bool local = isLocal();
    navigator().LeaveTable();
    local ? navigator().SwitchToLocalMultiplayer() : navigator().SwitchToPromoScreen();
  }
}

void MatchMakingScriptNew::OnNewOppPressed() {
  clearBoth();
  navigator().LeaveTable();
  setUpForAnyone();
  navigator().SwitchToPromoScreen();
}

void MatchMakingScriptNew::OnRematchPressed() {
  // Raised before askForRematch, which rewrites the bottom texts, so that a later refusal reads as
  // declined.
  match().IsRematchRequestSentFromMySide = true;
  showBottom("BottomWaitingForOppResponce");
  askForRematch(REMATCH_WITH_OPP);
}

void MatchMakingScriptNew::AcceptRequestForRematch() {
  showBottom("");
  if (core().m_tableId.empty()) return;
  askForRematch(ACCEPT_REMATCH_REQUEST);
  navigator().SwitchMatchMaking();
}

void MatchMakingScriptNew::askForRematch(MatchMakingStates state) {
  ResetWinnerImage();
  ResetWinnerScreen();
  SetHeading(true);
  // Set before StartProcess, whose texts then name this opponent instead of a search for anybody.
  match().IsChallengeFriend = true;
  StartProcess(state);
  // The request goes out last, so that an answer finds State already set.
  core().getAppDelegate().PlayAgain();
}

void MatchMakingScriptNew::OnDenyForRematch() {
  navigator().LeaveTable();
  showBottom("");
}

// Takes the place of the rematch bottom; its words were prepared by writeBottoms.
void MatchMakingScriptNew::DisableRematchButton() { showBottom("BottomOpponentLeft"); }

// Names and mode are still held by the local screen's static fields, so nothing is asked again.
void MatchMakingScriptNew::OnPlayAgainPressed() { LocalMultiplayerScreen::PlayAgain(); }

bool MatchMakingScriptNew::FileOrDirectoryExists(const std::string& name) {
  // With an error code the check doesn't throw: a path that can't be examined counts as absent.
  std::error_code unreadable;
  return std::filesystem::exists(name, unreadable);
}

}  // namespace carrom
