/*
 * Fills the panels of both players and keeps them up to date, together with the chat and the
 * screens above the board. On enabling, the director's game type decides: a match or practice
 * waits for the InGameUIGoverner and then ActivatePanels fills both sides, while a search shows
 * just my panel. From then on callers push in scores and timers, and onLateFrame reads turn,
 * invitations and late chips from the game each frame. The two panels depend on each other, as a
 * score is also shown to its rival. onDisable ends the subscriptions and clears both.
 */
#include "scene/hud/MultiPLayerIngameUIGovernor.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "board/CarromBoardScript.h"
#include "board/StrikerBehaviorNew.h"
#include "board/handScript.h"
#include "board/resetCarrommenPosition.h"
#include "engine/system/Sound.h"
#include "engine/widgets/Text.h"
#include "match/CarromGame.h"
#include "match/CarromViewController.h"
#include "records/AppSettings.h"
#include "records/NumberFormatter.h"
#include "scene/Faces.h"
#include "scene/GameManager.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/RowPanel.h"
#include "shell/MainApplication.h"
#include "shell/navigation/Tap.h"
#include "shell/profile/PlayerProfileScript.h"
#include "social/chat/ChatScreenPanel.h"

namespace carrom {

namespace {

constexpr std::size_t kLongestLine = 128;  // of chat, in characters

// Looked up on each call, so it follows a change of gameMode. Null when no rule set has that word.
const RuleSet* rules() { return findRuleSet(&RuleSet::word, std::string_view(GameManager::gameMode)); }
// 0 means that no rules were found; showScore then doesn't take a match for decided.
int target() { return rules() ? rules()->target : 0; }
bool isLocal() { return MainApp::m_mainApp && core().bIsLocalServer; }
GameManager& director() { return *MainApplication::screenSwitcher->gameManagerScript; }

Handle<CurrentUser> user() { return MainApplication::mApp ? MainApplication::mApp->m_currentUser : nullptr; }

// Null while there is no game, so callers check it or fall back to a placeholder.
Handle<CarromPlayer> me() {
  const CarromGame* game = CarromGame::getInstance();
  return game ? game->myPlayer() : nullptr;
}

Handle<CarromPlayer> opponent() {
  const CarromGame* game = CarromGame::getInstance();
  return game ? game->opponent() : nullptr;
}

PlayerPanel::Match matchOfPanels() {
  return {.byColour = !GameManager::isFreestyle, .target = target(), .hasAccounts = !isLocal()};
}

// On one device the first player has a name of their choice, too.
std::string myName() {
  if (isLocal() && me()) return me()->contact->FriendName;
  // The two placeholders tell the cases apart: with the # there is no user at all, without it the
  // user has no name yet.
  if (!user()) return "*Player*#";
  return user()->FriendName->empty() ? "*Player*" : user()->FriendName();
}

std::string opponentName() { return opponent() ? opponent()->contact->FriendName() : "OppName"; }

std::string myChips() {
  return user() ? NumberFormatter::FormatLongNumber(user()->Money) + "  CHIPS" : "##CHIPS";
}

}  // namespace

// --- Setting up, and clearing away

void MultiPLayerIngameUIGovernor::onCreate() {
  SetInGameGovernerInsance();
  GetRefs();
  // Added here and not in onEnable, which runs again at each showing and would add the handlers
  // once more.
  mine_.faceTapped.add([this] { OnMyProfileBtnClick(); });
  theirs_.faceTapped.add([this] { OnOppProfileBtnClick(); });
}

// Needs the finished layout: the panels with their RowPanel, and on mine the sound that buildSides
// adds. The refs are copies, so an element that is replaced later isn't noticed here.
void MultiPLayerIngameUIGovernor::GetRefs() {
  const ListOfCommonIngameEle& common = *ListOfCommonIngameEle::m_ListOfCommonIngameEle;
  mine_.panel = common.BaseImageForDisplayGameObj->get<RowPanel>();
  theirs_.panel = common.BaseImageForDisplayOppGameObj->get<RowPanel>();
  warning = common.BaseImageForDisplayGameObj->get<SoundSource>();
  TopLayerObj = common.TopLayerObj;
  winOverlay = common.winOverlay;
  ChatButton = common.ChatButtonGameObj;
  ChatOffButton = common.ChatButtonOffGameObj;
  ChatSCreen = common.ChatScreenObj;
  ProfileScreen = common.ProfileScreenObj;
  IngameFriendInvitesScreenGameObj = common.IngameFriendInvitesScreenGameObj;
  InviteButton = common.InviteScreenButtonGameObj;
}

void MultiPLayerIngameUIGovernor::onEnable() {
  if (const auto shell = MainApplication::mApp)
    whileShown_ += shell->onUpdateUserInMainApplicationRecieved.listen(
        [this] { HandleUpdateUserInMainApplicationRecieved(); });
  // Other kinds of game get no panels from here, though they too have the subscription above.
  const auto type = director().gameTypeEnum;
  if (type == GameManager::MULTIPLAYER || type == GameManager::PRACTICE_MODE) SetForMultiplayer();
  if (type == GameManager::ONE_ON_ONE) SetForSearchingForOpp();
}

void MultiPLayerIngameUIGovernor::onDisable() {
  // Comes first, so that no update writes into panels that are being cleared.
  whileShown_.end();
  ChatList.clear();
  ResetChatButtonTextGameObj(false);
  if (warning) warning->setEnabled(false);
  mine_.clear();
  theirs_.clear();
  for (const auto& part : {ChatSCreen, IngameFriendInvitesScreenGameObj, InviteButton}) show(part, false);
  if (ChatSCreen) ChatSCreen->get<ChatScreenPanel>()->clearMessages();
}

void MultiPLayerIngameUIGovernor::SetForMultiplayer() {
  ChatMessageCount = 0;
  // Wiped at the start of a match and not in onDisable, so the last result can still be read after
  // the board is gone.
  lastScores = {};
  if (MainApp::m_mainApp)
    whileShown_ +=
        core().OnOpponentImageDownloadedSuccess.listen([this] { HandleOnOpponentImageDownloadedSuccess(); });
  StartProcess();
}

// Runs once or twice: without the governer it starts WaitForInstances, which calls it again as
// soon as the instance is found, and then the panels are filled.
void MultiPLayerIngameUIGovernor::StartProcess() {
  if (StaticRefrenceInGameGoverner)
    ActivatePanels();
  else
    start(WaitForInstances());
}

Sequence MultiPLayerIngameUIGovernor::WaitForInstances() {
  // Looks for the instance once per frame. After a find it still waits for one more frame end
  // before the loop stops.
  for (co_await frameEnd(); !StaticRefrenceInGameGoverner; co_await frameEnd()) SetInGameGovernerInsance();
  StartProcess();
}

void MultiPLayerIngameUIGovernor::SetInGameGovernerInsance() {
  StaticRefrenceInGameGoverner = InGameUIGoverner::m_InGameUIGoverner;
}

// Both panels must be built before the scores go in, because showScore writes to the player's
// panel and to the rival's. The turn comes last, when there is something to arrange.
void MultiPLayerIngameUIGovernor::ActivatePanels() {
  if (const RuleSet* rule = rules()) SetModeName(std::string(rule->label));
  if (!isLocal()) SetChatButton();
  SetMyLeftScorePanel();
  SetOppPanel();
  if (const auto board = director().carromBoardScript) {  // a match that is joined again has its scores
    MyScoreUpdate(GameManager::isFreestyle, board->ReturnMyScore());
    OppScoreUpdate(GameManager::isFreestyle, board->ReturnOppScore());
  }
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  navigator.SetPowerStrikerAndOppHUD(navigator.GetIsMyTurn());
}

void MultiPLayerIngameUIGovernor::SetForSearchingForOpp() {
  mine_.buildForSearch();
  mine_.showFace(myFace());
  mine_.panel->object().setActive(true);
}

void MultiPLayerIngameUIGovernor::SetModeName(const std::string& name) {
  Text& label = *ListOfCommonIngameEle::m_ListOfCommonIngameEle->NameOfModeLabel;
  label.text = name;
  // The box around the label is hidden after the build, so setting the text alone would show
  // nothing.
  label.object().parent()->setActive(true);
}

// --- The players

void MultiPLayerIngameUIGovernor::SetMyLeftScorePanel() {
  mine_.buildForMatch(matchOfPanels());
  mine_.showName(myName());
  mine_.showChips(myChips());
  mine_.showFace(myFace());
  mine_.panel->object().setActive(true);
  // The face above is shown with what there is. GetMyImage shows it again once the picture has
  // arrived.
  if (MainApp::m_mainApp && !core().myPicTex2D) start(GetMyImage());
}

void MultiPLayerIngameUIGovernor::GetOpp() {
  if (!opponent()) return;
  // The core must know the opponent before it is asked for the picture. Without an opponent, it
  // keeps what it had.
  core().opponentPlayer = opponent();
  core().SetOppImage();
}

// Fills the panel but, unlike SetMyLeftScorePanel, doesn't activate it: that is left to
// SetOpponetScoreBoard or, on one device, to the slider.
void MultiPLayerIngameUIGovernor::SetOppPanel() {
  GetOpp();
  const auto player = opponent();
  theirs_.buildForMatch(matchOfPanels());
  theirs_.showName(opponentName());
  theirs_.showChips(player ? NumberFormatter::FormatLongNumber(player->totalChips) + " CHIPS" : "OppChips");
  theirs_.showFace(opponentFace());
  SetCarromenTypeForOppAndMe();
}

// Runs again before each score, so a colour that becomes known after the panels were built still
// counts. Without my player the colours stay as they were.
void MultiPLayerIngameUIGovernor::SetCarromenTypeForOppAndMe() {
  if (const auto player = me()) {
    // Case doesn't matter, and whatever isn't white counts as black. The opponent gets the other
    // colour without being asked for theirs.
    const bool white = lower(player->Color) == "white";
    mine_.colour = white ? BlackOrWhite::WHITE : BlackOrWhite::BLACK;
    theirs_.colour = white ? BlackOrWhite::BLACK : BlackOrWhite::WHITE;
  }
  mine_.showLevel(user() ? std::to_string(user()->Level()) : "1");
  if (const auto player = opponent())
    theirs_.showLevel(std::to_string(toInt(player->playerLevel, 1)));  // a table may tell none
}

void MultiPLayerIngameUIGovernor::HandleUpdateUserInMainApplicationRecieved() {
  if (user() && !user()->FriendName->empty()) mine_.showName(myName());
  showMyChips();
  mine_.showFace(myFace());
}

// The stake of a lost match isn't gone before the last shot has been seen.
void MultiPLayerIngameUIGovernor::showMyChips() {
  // While the view lags behind the match the flag stays set, and onLateFrame calls this again each
  // frame. The call that finds the view caught up clears the flag and shows the chips.
  areChipsDue_ = CarromViewController::isBehind();
  if (!areChipsDue_ && user() && !user()->FriendName->empty()) mine_.showChips(myChips());
}

Sequence MultiPLayerIngameUIGovernor::GetMyImage() {
  co_await until([] { return static_cast<bool>(core().myPicTex2D); });
  mine_.showFace(myFace());
}

// Started by the signal of the download. It reads the picture one frame end later, and leaves the
// face alone if there is none.
Sequence MultiPLayerIngameUIGovernor::GetOppPic() {
  co_await frameEnd();
  if (core().opponentPicTex2D) theirs_.showFace(opponentFace());
}

void MultiPLayerIngameUIGovernor::SetOpponetScoreBoard(bool Set) {
  if (theirs_.panel && !isLocal()) theirs_.panel->object().setActive(Set);
}

// --- How the match stands

void MultiPLayerIngameUIGovernor::showScore(PlayerPanel& player, bool isFreestyle, int score) {
  SetCarromenTypeForOppAndMe();
  // The address tells whose score it is, so the argument has to be mine_ or theirs_ itself and not
  // a copy.
  const bool isMine = &player == &mine_;
  lastScores[isMine ? 0 : 1] = score;
  if (isFreestyle)
    player.showPoints(score);
  else
    player.showPieces(score);
  (isMine ? theirs_ : mine_).showRival(isMine ? myName() : opponentName(), score);
  // Points can jump past the target, pieces have to meet it: with a target of 25, 27 points cover
  // the board in free style, but a count of 27 pieces would not.
  if (target() > 0 && (isFreestyle ? score >= target() : score == target())) ActieWinOverlLay();
}

void MultiPLayerIngameUIGovernor::SetMyTimer(float val) {
  if (!running()) return;
  mine_.showTime(val);
  // Sounds from just below 0.3 down to 0.05: 0.29 is heard, 0.3 and 0.04 are not. The 1.1 of a
  // waiting player is silent as well, and so is any time while the top layer covers the board.
  warning->setEnabled(val >= 0.05f && val < 0.3f && AppSettings::Instance().IsGameSoundEnabled &&
                      !TopLayerObj->activeSelf());
}

void MultiPLayerIngameUIGovernor::onLateFrame() {
  // The board tells no time while the pieces run.
  if (director().m_strikerBehaviorScript->strikerState == StrikerState::STRIKER_SHOT)
    warning->setEnabled(false);
  showTurn();
  // Tries again until the last shot has been seen; see showMyChips.
  if (areChipsDue_) showMyChips();
  // The other player's score has one place at a time.
  const bool both = mine_.panel->object().active() && theirs_.panel->object().active();
  for (PlayerPanel* player : {&mine_, &theirs_}) player->showRivalBox(!both);
  showInvitations();
  // Comes last, when turn, chips and rival box of this frame are in and the panels have their
  // final content.
  mine_.fitWidth();
  theirs_.fitWidth();
}

void MultiPLayerIngameUIGovernor::showTurn() {
  using enum PlayerPanel::Turn;
  const GameManager& game = director();
  const float length = game.carromBoardScript->secondsOfTurn();
  // Both are needed: the pieces are set out, and the board has begun. Until then neither player is
  // shown as playing or waiting.
  const bool begun = game.resetCarrommenScriptRef->isCarrommenSet && game.carromBoardScript->hasBegun();
  const bool isMine = game.handScriptRef->isCurrentPlayer;
  // On one device the opponent plays here, too. If it isn't my turn there, mine waits and theirs
  // gets kPlaysHere; in a match between devices theirs gets kPlaysElsewhere.
  const auto far = isLocal() ? kPlaysHere : kPlaysElsewhere;
  mine_.showTurn(!begun ? kNotBegun : isMine ? kPlaysHere : kWaits, length);
  theirs_.showTurn(!begun ? kNotBegun : isMine ? kWaits : far, length);
}

void MultiPLayerIngameUIGovernor::showInvitations() {
  // Read anew each frame, so the button follows the list without a signal. Without a core it
  // counts as empty, which hides the button.
  const std::size_t waiting = MainApp::m_mainApp ? core().getGamesList().size() : 0;
  InviteButton->setActive(waiting > 0);
  InviteButton->getBelow<Text>()->text = std::to_string(waiting);
}

void MultiPLayerIngameUIGovernor::OnConnectionLost(bool SetTopLayer, const std::string& Text) {
  if (!TopLayerObj) return;
  TopLayerObj->setActive(SetTopLayer);
  // The parameter hides the type of the same name, hence the engine:: in front.
  TopLayerObj->child("Panel")->get<engine::Text>()->text = Text;
  // Silenced when the connection comes back as well; the next SetMyTimer decides again.
  warning->setEnabled(false);
  // Asks first whether the chat is open, because closing it also brings back a chat button, which
  // a match on one device doesn't have.
  if (SetTopLayer && ChatSCreen->activeSelf()) OnCrossChatClicked();
  if (SetTopLayer) CloseFriendInviteScreen();
}

// --- Chat

void MultiPLayerIngameUIGovernor::addChat(const GameMessageStruct& MsgStrct) {
  if (!running() || !AppSettings::Instance().isChatON) return;
  // The list keeps the whole message, and just the bubble is shortened. Lines from both players
  // appear at my panel; the last argument tells mine (true) from the opponent's (false).
  ChatList.push_back(MsgStrct);
  mine_.showBubble(MsgStrct.m_playerName, shorten(MsgStrct.m_message, kLongestLine, "..."), false);
}

void MultiPLayerIngameUIGovernor::createChatMessage(const std::string& msg) {
  // Shows the bubble without storing the line; that is what keepChat is for.
  if (running()) mine_.showBubble(myName(), shorten(msg, kLongestLine, "..."), true);
}

void MultiPLayerIngameUIGovernor::ResetChatButtonTextGameObj(bool Val_) {
  // The waiting lines go even when Val_ is true, so this can't be used to bring up a preview of
  // them.
  MessagesOpp.clear();
  if (ChatButton) ChatButton->child("Preview")->setActive(Val_);
}

Sequence MultiPLayerIngameUIGovernor::ShowMessage() {
  while (!MessagesOpp.empty()) {
    ChatButton->child("Preview")->setActive(true);
    ChatButton->child("Preview/Text")->get<Text>()->text = MessagesOpp.front();
    // Taken out before the wait, so lines that are added meanwhile queue up behind it. Two lines
    // take twenty seconds, and then the preview is hidden.
    MessagesOpp.pop_front();
    co_await seconds(10);
  }
  ResetChatButtonTextGameObj(false);
}

void MultiPLayerIngameUIGovernor::OnChatButtonClciked() {
  // While the chat is off, a tap asks the server to lift the block and opens nothing.
  // OnChatBlockSuccess then sets the buttons.
  if (!AppSettings::Instance().isChatON) return core().TellServerToBlockChat("false");
  if (core().PdmList.empty()) return;
  show(ChatSCreen, true);
  show(ChatButton, false);
}

void MultiPLayerIngameUIGovernor::OnCrossChatClicked() {
  show(ChatSCreen, false);
  // Chooses between the two buttons instead of just showing ChatButton, as the chat may have been
  // switched off while its screen was open.
  SetChatButton();
}

void MultiPLayerIngameUIGovernor::OnChatBlockSuccess() {
  if (ChatSCreen) ChatSCreen->get<ChatScreenPanel>()->OnChatBlockSuccess();
  SetChatButton();
}

void MultiPLayerIngameUIGovernor::SetChatButton() {
  const bool on = AppSettings::Instance().isChatON;
  show(ChatButton, on);
  show(ChatOffButton, !on);
}

void MultiPLayerIngameUIGovernor::showProfile(bool ofOpponent) {
  // Players on one device have no accounts to show. One card serves both players and is filled
  // again at each tap.
  if (isLocal() || !tapped()) return;
  ProfileScreen->setActive(true);
  PlayerProfileScript& card = *ProfileScreen->child("Profile")->get<PlayerProfileScript>();
  ofOpponent ? card.SetOppDisplayData() : card.SetDisplayData();
}

// --- What no flow reaches

void MultiPLayerIngameUIGovernor::MyFreestyleScoreUpdate(const std::string& Val) {
  MyScoreUpdate(true, toInt(Val));
}
void MultiPLayerIngameUIGovernor::OppFreestyleScoreUpdate(const std::string& Val) {
  OppScoreUpdate(true, toInt(Val));
}
// The object must carry a RowPanel, as the ones that buildSides makes do; the same holds for
// PutElements.
void MultiPLayerIngameUIGovernor::ResizeBaseImageHeight(float HeightOfBaseImage, Object& panel) {
  panel.get<RowPanel>()->setHeight(HeightOfBaseImage);
}
void MultiPLayerIngameUIGovernor::PutElements(Object& panel) { panel.get<RowPanel>()->stack(); }
Sequence MultiPLayerIngameUIGovernor::destroyMessage(Ref<Object> bubble) {
  return RowPanel::fadeAway(bubble);
}
void MultiPLayerIngameUIGovernor::RepositionUI() { GamePLayUIGoverner::m_GamePLayUIGoverner->RepositionUI(); }

}  // namespace carrom
