/*
 * Fills the two player panels around a board and keeps names, scores, timers, chat and profiles up
 * to date. `onEnable` borrows the panels' base objects from the common list and builds rows below
 * them, and `onDisable` destroys those rows and empties both panels. Names, pictures and rings are
 * tested for before they are written, since a panel may lack them. `showScore` refreshes the
 * players first, as the colour decides on the pieces. On a shared device chat, profiles and levels
 * are left out.
 */
#include "scene/MultiPLayerIngameUIGovernor.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "board/CarromBoardScript.h"
#include "engine/Sound.h"
#include "engine/Theme.h"
#include "match/CarromGame.h"
#include "records/AppSettings.h"
#include "records/NumberFormatter.h"
#include "scene/Faces.h"
#include "scene/GameManager.h"
#include "scene/ListOfCommonIngameEle.h"
#include "scene/MultiPLayerIngameUIGovernorLayout.h"
#include "shell/MainApplication.h"
#include "shell/Tap.h"

namespace carrom {

namespace {

constexpr int kPlaces = 10;  // for potted pieces

const RuleSet* rules() { return findRuleSet(&RuleSet::word, std::string_view(GameManager::gameMode)); }

std::string levelLine(const std::string& level, BlackOrWhite colour) {
  const std::string text = level.empty() ? "" : "LEVEL " + level;
  // Level 7 with white gives "LEVEL 7" and "White" on a line below; without a level the colour
  // stands alone.
  if (colour == BlackOrWhite::NONE) return text;
  return text + (text.empty() ? "" : "\n") +
         (colour == BlackOrWhite::WHITE ? "<color=#f6ead2>White</color>" : "<color=#e7c27d>Black</color>");
}

}  // namespace

void MultiPLayerIngameUIGovernor::onCreate() {
  if (const auto shell = MainApplication::mApp)
    subscriptions += shell->onUpdateUserInMainApplicationRecieved.listen([this] {
      showPlayers();
      showPictures();
    });
  if (const auto core = MainApp::m_mainApp)
    subscriptions += core->OnOpponentImageDownloadedSuccess.listen([this] { showPictures(); });
}

void MultiPLayerIngameUIGovernor::onEnable() {
  const ListOfCommonIngameEle& common = *ListOfCommonIngameEle::m_ListOfCommonIngameEle;
  mine_.object = common.BaseImageForDisplayGameObj;
  theirs_.object = common.BaseImageForDisplayOppGameObj;
  if (MainApplication::screenSwitcher->gameManagerScript->gameTypeEnum == GameManager::MULTIPLAYER)
    showMatch();
  else
    buildSearchPanel(mine_);
  // Comes after the panels are built, as it passes over pictures that don't exist yet.
  showPictures();
  mine_.object->setActive(true);
}

void MultiPLayerIngameUIGovernor::onDisable() {
  ChatList_.clear();
  for (PlayerPanel* player : {&mine_, &theirs_}) {
    // Just the rows go; the base objects belong to the common list.
    for (Object* row : player->object ? player->object->children() : std::vector<Object*>()) row->destroy();
    *player = {};
  }
}

void MultiPLayerIngameUIGovernor::showMatch() {
  const bool byColour = !GameManager::isFreestyle, local = MainApp::m_mainApp->bIsLocalServer;
  buildPlayerPanel(mine_, byColour, local);
  buildPlayerPanel(theirs_, byColour, local);
  if (const RuleSet* rule = rules()) {
    Text& name = *ListOfCommonIngameEle::m_ListOfCommonIngameEle->NameOfModeLabel;
    name.text = rule->label;
    name.object().parent()->setActive(true);
  }
  // On a shared device there is no one to chat with and `showProfile` does nothing, so no buttons
  // are bound.
  if (!local) {
    SetChatButton();
    const auto opens = [this](const PlayerPanel& player, void (MultiPLayerIngameUIGovernor::*profile)()) {
      tap(player.picture->object().add<Button>(), *this, profile);
    };
    opens(mine_, &MultiPLayerIngameUIGovernor::OnMyProfileBtnClick);
    opens(theirs_, &MultiPLayerIngameUIGovernor::OnOppProfileBtnClick);
  }
  const CarromGame* game = CarromGame::getInstance();
  const auto opponent = game ? game->getPlayerAtIndex(2) : nullptr;
  if (opponent && !local) {
    MainApp::m_mainApp->opponentPlayer = opponent;
    if (!MainApp::m_mainApp->opponentPicTex2D) MainApp::m_mainApp->SetOppImage();
  }
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  const CarromBoardScript& board = *navigator.gameManagerScript->carromBoardScript;
  MyScoreUpdate(!byColour, board.ReturnMyScore());
  OppScoreUpdate(!byColour, board.ReturnOppScore());
  navigator.SetPowerStrikerAndOppHUD(navigator.GetIsMyTurn());
}

// --- The players

void MultiPLayerIngameUIGovernor::showPlayers() {
  const CarromGame* game = CarromGame::getInstance();
  const auto me = game ? game->getPlayerAtIndex(1) : nullptr;
  const auto opponent = game ? game->getPlayerAtIndex(2) : nullptr;
  if (me && !GameManager::isFreestyle) {
    // The case doesn't matter, and anything but white, even an empty text, counts as black for
    // this side.
    const bool white = lower(me->Color) == "white";
    mine_.colour = white ? BlackOrWhite::WHITE : BlackOrWhite::BLACK;
    theirs_.colour = white ? BlackOrWhite::BLACK : BlackOrWhite::WHITE;
  }
  const bool local = MainApp::m_mainApp->bIsLocalServer;
  const auto show = [&](PlayerPanel& player, const std::string& name, std::int64_t chips,
                        const std::string& level) {
    if (player.name) player.name->text = name;
    if (player.chips) player.chips->text = NumberFormatter::FormatLongNumber(chips) + " CHIPS";
    if (player.level) player.level->text = levelLine(local ? "" : level, player.colour);
  };
  const auto user = MainApplication::mApp ? MainApplication::mApp->m_currentUser : nullptr;
  // A shared device names this side after its seat. Elsewhere the user's record is used, and while
  // its name is empty the panel keeps what it shows.
  if (local && me)
    show(mine_, me->contact->FriendName, 0, "");
  else if (user && !user->FriendName->empty())
    show(mine_, user->FriendName, user->Money, std::to_string(user->Level()));
  if (opponent) show(theirs_, opponent->contact->FriendName, opponent->totalChips, opponent->playerLevel);
}

void MultiPLayerIngameUIGovernor::showPictures() {
  if (mine_.picture) mine_.picture->texture = myFace();
  if (theirs_.picture) theirs_.picture->texture = opponentFace();
}

void MultiPLayerIngameUIGovernor::showScore(PlayerPanel& player, bool isFreeStyle, int score) {
  // Comes first, because the textures below depend on the player's colour.
  showPlayers();
  // Index 0 is this side and 1 the opponent; the result screen reads the pair after the match.
  lastScores[&player == &theirs_] = score;
  const RuleSet* rule = rules();
  if (isFreeStyle && player.target) player.target->text = std::to_string(score) + "/160";
  // A score of 3 shows places 0 to 2. A piece gets its texture only as it appears, and place 9,
  // the tenth, gets the queen.
  for (int place = 0; place < static_cast<int>(player.pieces.size()); ++place) {
    Object& piece = *player.pieces[static_cast<std::size_t>(place)];
    if (place < score && !piece.activeSelf())
      piece.get<Picture>()->texture =
          Texture::named(place == kPlaces - 1                   ? "Coin_queen"
                         : player.colour == BlackOrWhite::WHITE ? "Coin_white_v2 copy"
                                                                : "Coin_black");
    piece.setActive(place < score);
  }
  // Reaching or passing the target ends it; a target of 0 means none, and would otherwise be met
  // at once.
  if (rule && rule->target > 0 && score >= rule->target) ActieWinOverlLay();
}

// A ring that doesn't run is full, and bright only for who is to shoot.
void MultiPLayerIngameUIGovernor::showTime(PlayerPanel& player, float left) {
  if (!player.ring) return;
  const bool shoots = MainApp::m_mainApp->bIsLocalServer ||
                      MainApplication::screenSwitcher->GetIsMyTurn() == (&player == &mine_);
  player.ring->setFill(left);
  // Up to 1 the ring runs and is bright. Above 1, say 2, it stands full, and fades to 0.15 for who
  // isn't to shoot.
  player.ring->setAlpha(left > 1 && !shoots ? 0.15f : 1);
}

void MultiPLayerIngameUIGovernor::SetOpponetScoreBoard(bool isOpponentsTurn) {
  if (!MainApp::m_mainApp->bIsLocalServer) theirs_.object->setActive(isOpponentsTurn);
}

void MultiPLayerIngameUIGovernor::SetMyTimer(float left) {
  showTime(mine_, left);
  // Sounds from below 0.3 of the time down to 0.05, so 0.2 sounds, while 0.3 and 0.04 are silent.
  warning->setEnabled(left >= 0.05f && left < 0.3f && AppSettings::Instance().IsGameSoundEnabled);
}

void MultiPLayerIngameUIGovernor::OnConnectionLost(bool lost, const std::string& text) {
  TopLayerObj->setActive(lost);
  TopLayerObj->getBelow<Text>()->text = text;
  // The timer may not be updated while the connection is lost, and the warning would go on.
  warning->setEnabled(false);
  if (lost && ChatSCreen) ChatSCreen->setActive(false);
}

// --- Chat

void MultiPLayerIngameUIGovernor::addChat(const GameMessageStruct& line) {
  // With chat off a line is dropped, neither shown nor kept for later.
  if (!AppSettings::Instance().isChatON) return;
  ChatList_.push_back(line);
  showBubble(line.m_message);
}
void MultiPLayerIngameUIGovernor::createChatMessage(const std::string& text) { showBubble(text); }

void MultiPLayerIngameUIGovernor::showBubble(const std::string& text) {
  if (bubble_) bubble_->destroy();
  constexpr std::size_t kLongest = 128;
  bubble_ = buildBubble(*mine_.object, shorten(text, kLongest, "..."));
  // An older `endBubble` works on the same field and would take the new bubble down too early.
  stopSequences("bubble");
  start(endBubble(), "bubble");
}

Sequence MultiPLayerIngameUIGovernor::endBubble() {
  co_await seconds(2);
  // The fade lasts as long as the wait below, so the bubble goes 4 seconds after it came.
  bubble_->get<Group>()->crossFade(0.1f, 2);
  co_await seconds(2);
  bubble_->destroy();
}

void MultiPLayerIngameUIGovernor::OnChatButtonClciked() {
  MainApp& core = *MainApp::m_mainApp;
  // With chat off the tap only asks the server to lift the block; the buttons stay as they are.
  if (!AppSettings::Instance().isChatON) return core.TellServerToBlockChat("false");
  if (core.PdmList.empty() || !ChatSCreen) return;
  ChatSCreen->setActive(true);
  ChatButton->setActive(false);
}
void MultiPLayerIngameUIGovernor::OnCrossChatClicked() {
  if (ChatSCreen) ChatSCreen->setActive(false);
  ChatButton->setActive(true);
}
void MultiPLayerIngameUIGovernor::SetChatButton() {
  const bool on = AppSettings::Instance().isChatON;
  ChatButton->setActive(on);
  ChatOffButton->setActive(!on);
}

void MultiPLayerIngameUIGovernor::showProfile(int seat) {
  const CarromGame* game = CarromGame::getInstance();
  const auto player = game ? game->getPlayerAtIndex(seat) : nullptr;
  if (!player || MainApp::m_mainApp->bIsLocalServer) return;
  // The old profile goes first, so that two never lie over each other.
  if (ProfileScreen) ProfileScreen->destroy();
  ProfileScreen = buildProfile(*this, *player, seat == 1 ? myFace() : opponentFace());
}

}  // namespace carrom
