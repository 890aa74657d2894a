/*
 * Stands between the match service, the table on this device and the screens. Information about a
 * table makes a new CarromGame, and the state of that game picks the screen and wakes or feeds the
 * table controller. What the service reports later is checked against the current game's id and
 * posted to it; shots and aiming samples go the other way, through the same game. An invitation to
 * a further table waits in toJoinTableId_ until the present one has been left. Without a current
 * game, most items for a table are simply dropped.
 */
#include "match/AppDelegate.h"

#include <algorithm>
#include <limits>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Log.h"
#include "base/Text.h"
#include "match/CarromGame.h"
#include "match/CarromViewController.h"
#include "records/AppSettings.h"
#include "records/NumberFormatter.h"
#include "rules/RuleSet.h"
#include "scene/GameManager.h"
#include "scene/versus/MatchMakingScriptNew.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/navigation/OutGameParent.h"
#include "social/InvitationReceived.h"
#include "tourney/play/CashTourneyCampaignManager.h"

namespace carrom {
namespace {

using enum screenItendifier;

constexpr int kMainScene = 1;
constexpr const char* kGameController = "GameController(Clone)";  // carries app shell and table controller

// Before a screen switcher exists the main screen counts as the current one, so the lists of table
// screens and busy screens both answer false.
bool shows(const std::vector<screenItendifier>& screens) {
  const auto current = MainApplication::screenSwitcher ? navigator().currentScreen : MAIN_SCREEN;
  return std::find(screens.begin(), screens.end(), current) != screens.end();
}

const std::vector<screenItendifier> kTableScreens = {MATCH_MAKING_SCREEN, SEARCH_OPPONENT_MODE_SCREEN,
                                                     GAMEPLAY_SCREEN, REMATCH_SCREEN};

// Where a push about money takes nobody away: boards, the search for an opponent, the result of a match.
const std::vector<screenItendifier> kBusyScreens = {MATCH_MAKING_SCREEN,
                                                    ONBOARDING_SCREEN,
                                                    GAMEPLAY_SCREEN,
                                                    SEARCH_OPPONENT_MODE_SCREEN,
                                                    REMATCH_SCREEN,
                                                    PRACTICE_MODE,
                                                    ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN,
                                                    CASH_TOURNEY_CAMPAIGN_GAME_PLAY};

// launchGame reads this flag to tell a board that is already running from one still to be started.
void setGamePlaying(bool playing) {
  if (const auto shell = MainApplication::mApp) shell->isGamePlaying = playing;
}

// Looks the controller up through its object's name because Instance is empty in the case that
// matters. If an Instance exists, nothing is changed.
void wakeTableController() {
  const auto home = findObject(kGameController);
  const auto controller = home ? home->get<CarromViewController>() : nullptr;
  if (controller && !CarromViewController::Instance) controller->setEnabled(true);
}
void disableTableController() {
  if (const auto controller = CarromViewController::Instance) controller->setEnabled(false);
}

// Text that is no number, such as an empty one, leaves the earlier value in place; a number is
// kept as the text it came in.
void takeIfNumber(Property<std::string>& kept, const std::string& text) {
  if (readInteger(text)) kept = text;
}

// Stops at the ends of the range: balances come from outside.
std::int64_t difference(std::int64_t from, std::int64_t less) {
  using Limits = std::numeric_limits<std::int64_t>;
  std::int64_t result = 0;
  if (!__builtin_sub_overflow(from, less, &result)) return result;
  // Reached only on overflow, whose direction follows from the sign of what is taken away. For 0
  // less the smallest value the true result lies above the range, so the largest value is
  // returned; the smallest value less 1 stays at the smallest.
  return less < 0 ? Limits::max() : Limits::min();
}

}  // namespace

void AppDelegate::retrieveSettings() {
  const AppSettings& settings = AppSettings::Instance();
  friendsActivityNotificationKey = settings.IsFriendsNotificationActivityEnabled;
  playerActivityNotificationKey = settings.IsPlayerNotificationActivityEnabled;
  isAllSoundsEnabled = settings.IsGameSoundEnabled;
  timerOverNotificationSoundKey = settings.IsTimeOverSoundEnabled;
  playerTurnTickSoundKey = settings.IsPlayerTurnSoundSoundEnabled;
  playerTurnVibrateKey = settings.IsPlayerTurnVibrateEnabled;
  effectSoundKey = settings.IsGameEffectSoundsEnabled;
}

// --- The life of a table

bool AppDelegate::matchTableId(std::string_view tableId) const {
  const CarromGame* game = CarromGame::getInstance();
  if (!game) return false;
  // The local table matches every id, even an empty one; isOfAnotherTable has to sort out foreign
  // ids in that case. Other tables are compared by bare id, so a differing resource after the
  // slash does not matter, and an empty id never matches.
  if (game->tableId == kLocalTableId) return true;
  const Jid table(tableId);
  return !table.IsEmpty() && table.BareEquals(Jid(game->tableId));
}

// While two people play on this device, the service may still speak of a table that was left before.
bool AppDelegate::isOfAnotherTable(std::string_view tableId) const {
  return MainApp::m_mainApp->bIsLocalServer && tableId != kLocalTableId;
}

void AppDelegate::OnTableInformationReceived(const CarromTableData& tableData) {
  MainApp::m_mainApp->m_tableId = tableData.tableId;
  // Compared before the new game is made, while the earlier one can still be asked. Fresh
  // information on the same table keeps a waiting invitation; a first table or a different one
  // clears it. With "A" open, data for "A" keeps it and data for "B" drops it.
  const CarromGame* last = CarromGame::getInstance();
  if (!last || last->tableId != tableData.tableId) toJoinTableId_ = {};  // joined, or given up for this one
  game_ = make<CarromGame>(tableData);
  showCarromTable();
}

void AppDelegate::showCarromTable() {
  if (const auto match = OutGameParent::m_OutGameParent) match->BetAmount = game_->betAmount;
  if (const auto screen = MatchMakingScriptNew::m_MatchMakingScriptNew) {
    screen->SetOppData();
    screen->SetMyData();
  }
  OnShowGameTable();
  // An unknown game type finds no rule set and leaves the three GameManager values as they were.
  if (const RuleSet* rules = findRuleSet(&RuleSet::word, std::string_view(game_->gameType_))) {
    GameManager::isFreestyle = !rules->byColour;
    GameManager::gameMode = rules->word;
    GameManager::gameModeForGamePlay = rules->mode == EGameMode::gamePotTheQueen
                                           ? GameManager::GamePlayMode::eGamePlayModePotTheQ
                                           : GameManager::GamePlayMode::eGamePlayModeNone;
  }
  // Has to come before the switch, since launchGame hands the game to
  // CarromViewController::Instance and takes another branch if there is none.
  wakeTableController();

  using enum ETableState;
  // Each state leads to one screen, and a state not listed changes nothing. The checks with shows
  // keep repeated information from opening a screen that is already up.
  switch (game_->tableState_) {
    case eTBLStateWaitForPlayer:
      if (!shows({SEARCH_OPPONENT_MODE_SCREEN, MATCH_MAKING_SCREEN})) navigator().onOpponentFound(false);
      break;
    case eTBLStateShowInfo:
      navigator().onOpponentFound(true);
      break;
    case eTBLStateWaitingForTurn:
    case eTBLStateReset:
      // Set before falling through, because launchGame tests the flag: a player who comes back in
      // these states goes straight to the running board. In eTBLStateNotifyTurn the flag keeps
      // whatever value it had.
      setGamePlaying(true);
      [[fallthrough]];
    case eTBLStateNotifyTurn:
      launchGame();
      break;
    case eTBLStateResults:
    case eTBLStateDestroy:
    case eTBLStateRematch:
      enableRamatchScreen();
      break;
  }
}

void AppDelegate::enableRamatchScreen() {
  if (!shows({REMATCH_SCREEN})) navigator().SwitchToRematchScreen();
}

// The board may be up already: the player comes back to it.
void AppDelegate::launchGame() {
  // Three cases: a board in play gets the new game and is brought up again; a controller whose
  // board is not yet in play is first told of the opponent, then given the game; with no
  // controller the navigator is told, and the game stays in game_.
  if (findObject(kGameController) && MainApplication::mApp && MainApplication::mApp->isGamePlaying) {
    if (const auto controller = CarromViewController::Instance)
      controller->setCarromGame(*game_);  // what it still had to show is older than this
    MainApplication::launchGame(true);
  } else if (const auto controller = CarromViewController::Instance) {
    controller->OnOpponentFound();
    controller->setCarromGame(*game_);
  } else {
    navigator().onOpponentFound(true);
  }
}

void AppDelegate::leaveTable(const std::string& tableId) {
  if (!matchTableId(tableId)) return;
  CarromGame::getInstance()->leaveTable();
  // With the id cleared, the answer to this leave is not mistaken for a late one about an earlier
  // table: OnPlayerLeaveTableSuccess takes a match on m_tableId as a sign that the player already
  // sits elsewhere.
  MainApp::m_mainApp->m_tableId.clear();
}

void AppDelegate::OnPlayerLeaveTableSuccess(const std::string& tableId) {
  if (isOfAnotherTable(tableId)) return;
  const bool matches = matchTableId(tableId);
  // A late answer for a table left earlier must not close the present one. If "A" was left and the
  // game and m_tableId are both "B", the answer for "A" ends here. An empty id does not count as
  // late and goes on.
  const bool atNextTable = !matches && !tableId.empty() && matchTableId(MainApp::m_mainApp->m_tableId);
  if (atNextTable) return;
  if (matches) {
    CarromGame::getInstance()->post(In::TABLE_LEAVE_SUCCESS, tableId);
    setGamePlaying(false);
  }
  // A result is left by way of the promoted games; without any, that way leads on to the lobby.
  const bool waiting = shows(kTableScreens) || (shows({PROMOTION_SCREEN}) && games_.empty());
  // While a game exists the controller is switched off first. Then, without a screen switcher, the
  // main scene is loaded; otherwise only a player still on a waiting screen is moved, to the local
  // mode after a local table and to the game modes after another.
  if (CarromGame::getInstance()) {
    disableTableController();
    if (!MainApplication::screenSwitcher)
      loadScene(kMainScene);
    else if (waiting && matches && tableId == kLocalTableId)
      navigator().SwitchToLocalMultiplayer();
    else if (waiting)
      navigator().SwitchToOnGameModeScreen();
  } else if (waiting) {
    navigator().showPreviousScreenFromMatchMaking();
  }
  // The invitation is accepted only now that the old table is left. The id is not cleared here;
  // OnTableInformationReceived does that when the new table arrives.
  if (toJoinTableId_.IsEmpty()) return;
  OnRetrievingTable();
  MainApp::m_mainApp->replyInviteToPrivateTable(toJoinTableId_.Str(), true);
}

void AppDelegate::OnTableSeatUpdateReceived(Text table, const SeatInfoStruct& seat, bool killtable,
                                            Text killReason, Text killTableReason) {
  // A kill closes the table only if no invitation is waiting; with one, it is posted as an
  // ordinary seat update. post checks the table again, so updates for other tables are dropped
  // there.
  if (killtable && matchTableId(table) && !isOfAnotherTable(table) && toJoinTableId_.IsEmpty())
    hideCarromTable(seat.m_killMessage, killReason, killTableReason);
  else
    post(table, In::TABLE_SEAT_UPDATE_RECEIVED, seat);
}

// The table is closed. With a reason for the player, or while the players are still being introduced, it ends
// at once; else as soon as the table controller has shown all that came before.
void AppDelegate::hideCarromTable(const std::string& msg, const std::string& reason,
                                  const std::string& killTableReason) {
  setGamePlaying(false);
  // The caller must have matched the table first, as OnTableSeatUpdateReceived does, because the
  // game is dereferenced without a test.
  CarromGame& game = *CarromGame::getInstance();
  // True while the players are being introduced and no turn has been played: the match-making
  // screen is up, the table only shows its info and the game is merely created. There is nothing
  // left to show then, so the game is destroyed rather than closed.
  const bool neverBegun = shows({MATCH_MAKING_SCREEN}) &&
                          game.tableState_ == ETableState::eTBLStateShowInfo &&
                          game.m_gameState == CarromGameState::GAMESTATE_TABLECREATED;
  if (reason.empty() && !neverBegun && CarromViewController::Instance) {
    game.close({msg, killTableReason});
  } else {
    game.destroy();
    disableTableController();
  }
  if (!reason.empty())
    withDialogs([&](DialogManagerUI& dialogs) { dialogs.showConnectionErrorDialog(reason, false); });
  else
    showNotice("", inGameNotificationEnum::OPPONENT_LEFT);
}

void AppDelegate::PlayAgain() {
  if (CarromGame* game = CarromGame::getInstance()) game->PlayAgain();
}

void AppDelegate::onInvitationChanged(const Jid& removedTableId) {
  // Only the waiting invitation is forgotten: with "A" waiting, the removal of "B" leaves it
  // alone. Listeners are told in both cases.
  if (toJoinTableId_.BareEquals(removedTableId)) toJoinTableId_ = {};
  OnInvitationChanged();
}

// --- What the player does

void AppDelegate::sendStrikerShot(const std::string& carromenPositions,
                                  const std::vector<int>& pottedCarromens, CarromenState carromenState,
                                  float shotTimer, const std::map<int, vec2>& foulGoti, int myScore,
                                  bool isFoul, const std::vector<std::string>& foulPositions,
                                  bool isCashTourney) {
  SendShotData shot;
  shot.activeCarromenPositions = carromenPositions;
  shot.pottedCarromen = pottedCarromens;
  shot.carromenState = carromenState;
  shot.shotTime = shotTimer;
  shot.foulGoti = foulGoti;
  shot.myScore = myScore;
  shot.isFoul = isFoul;
  shot.foulPositionsList = foulPositions;
  shot.isCashTourney = isCashTourney;
  // A shot in a cash tourney goes to the campaign's own mode and never touches CarromGame. Any
  // other shot is dropped if there is no game.
  if (isCashTourney) {
    CashTourneyCampaignManager::m_CashTourneyCampaignManager->cashTourneyMode->SendShotPackect(shot);
  } else if (CarromGame* game = CarromGame::getInstance()) {
    game->setStrikerShot(shot);
  }
}

// Who sits beside me needs no live samples.
bool AppDelegate::relays(const std::string& tableId) const {
  return !MainApp::m_mainApp->bIsLocalServer && matchTableId(tableId);
}
void AppDelegate::sendMoveCarromPosition(const std::string& tableId, int index,
                                         const std::vector<float>& moveXList, bool isHeld) {
  if (relays(tableId)) CarromGame::getInstance()->sendMoveCarromPosition(tableId, index, {moveXList, isHeld});
}
void AppDelegate::sendAimStriker(const std::string& tableId, int index, const std::vector<float>& moveXList,
                                 const std::vector<float>& moveYList, const std::vector<float>& angleList) {
  if (relays(tableId))
    CarromGame::getInstance()->sendAIMSTRIKER(tableId, index, {moveXList, moveYList, angleList});
}
void AppDelegate::sendRotateCarrommen(const std::string& tableId, int index,
                                      const std::vector<float>& angleList, float shotTime) {
  if (relays(tableId)) CarromGame::getInstance()->sendROTATECARROMMEN(tableId, index, {angleList, shotTime});
}

void AppDelegate::signalGetPlayerInfo(const std::string& tableId, const std::string& player) {
  if (matchTableId(tableId)) CarromGame::getInstance()->signalGetPlayerInfo(player);
}

// --- What the service says about a match

void AppDelegate::post(std::string_view tableId, In kind, Payload item) {
  // Both tests are needed. In local play matchTableId accepts a service id such as "t7", and
  // isOfAnotherTable then rejects it.
  if (matchTableId(tableId) && !isOfAnotherTable(tableId))
    CarromGame::getInstance()->post(kind, std::move(item));
}
// For items that are not checked against a table id: whichever game is current gets them, and
// without one they are lost.
void AppDelegate::postAnyway(In kind, Payload item) {
  if (CarromGame* game = CarromGame::getInstance()) game->post(kind, std::move(item));
}
template <class Samples>
void AppDelegate::postRelay(std::string_view tableId, In kind, const Samples& samples) {
  const CarromGame* game = CarromGame::getInstance();
  // Samples count only when they come from the player at index 2 and it is not my turn. The sender
  // is compared by bare id, and post still checks the table.
  const auto opponent = game ? game->getPlayerAtIndex(2) : nullptr;
  if (!opponent || CarromGame::isMyTurn(game->m_currentPlayerTurnInfo)) return;
  if (opponent->contact->FriendJid->BareEquals(samples.sender)) post(tableId, kind, samples);
}
// The template's body is visible only in this file, so each sample type used elsewhere needs its
// instantiation here; a new type without one fails at link time.
template void AppDelegate::postRelay(std::string_view, In, const StrikerMoveData&);
template void AppDelegate::postRelay(std::string_view, In, const StrikerAimData&);
template void AppDelegate::postRelay(std::string_view, In, const RotateCarromenData&);

// --- Chat

void AppDelegate::OnMessageReceived(const Jid& fromJid, const std::string& message, MessageReceivedType type,
                                    bool delay) {
  MainApp& app = *MainApp::m_mainApp;
  Handle<Friend> contact = app.FriendStore.GetFriendByJabberId(fromJid);
  // The table's players are searched only if the sender is no friend, so a friend's own contact is
  // preferred.
  if (const auto player = contact ? nullptr : getPlayerForJabberIdFromAll(fromJid)) contact = player->contact;
  bool handled = false;
  // A listener can set handled, and the message is then neither shown nor saved here.
  OnChatMessageReceived(fromJid, message, type, delay, handled);
  if (handled) return;
  // A sender who is neither friend nor player gets a dialog only. Messages of known senders are
  // saved under the bare id, so one person's chat stays together across devices.
  if (!contact) return showMessageNotification(fill("{0} says: {1}", {"", message}));
  app.addChatToDataBase(fromJid.BareJid().Str(), contact->FriendName,
                        static_cast<int>(GameMessageType::RECEIVED_MSG), message, false);
}

Handle<CarromPlayer> AppDelegate::getPlayerForJabberIdFromAll(const Jid& jid) {
  const CarromGame* game = CarromGame::getInstance();
  // Searches the active players of the current table and nobody else; without a game the answer is
  // null.
  return game ? game->getPlayerForJabberIdFromActive(jid) : nullptr;
}

void AppDelegate::showMessageNotification(const std::string& text) { showDefaultDialog("Message", text); }

// --- Money, stakes, and what else concerns the user and no table

void AppDelegate::OnPlayerUpdateMoneyReceived(const std::string& money, const std::string& gems,
                                              const std::string& message, const std::string& level,
                                              const std::string& xp, const std::string& diffNextLevel,
                                              const GameFeatureData& featureData,
                                              const updateMoneyStruct& stats,
                                              const std::vector<CarromLevelStruct>& levels,
                                              const std::string& defaultBet) {
  // The key is the message sent along with the money. In the texts {0} stands for the chips added
  // and {1} for the diamonds.
  static const std::map<std::string_view, const char*> notices = {
      {"Chips", "Congratulations! Your last purchase of {0} chips was successful."},
      {"Diamonds", "Congratulations! Your last purchase of {1} diamonds was successful."},
      {"ChipsDiamonds",
       "Congratulations! Your last purchase of combo(chips : {0} and Diamonds : {1}) was successful."},
      {"Achievement", "Congratulations! you  have been awarded by {0} chips"},
  };
  MainApp& app = *MainApp::m_mainApp;
  levels_ = levels;
  if (readInteger(defaultBet)) DefaultBet_ = defaultBet;
  app.gameFeatureAllowed = make<GameFeatureData>(featureData);

  std::int64_t chips = 0, diamonds = 0;  // that were added
  if (const auto user = app.CurrentUser) {
    // The old values are kept for two uses: as the fallback for unreadable text and as the base of
    // the gain. With 500 chips, "800" gives a gain of 300, while a text that is no number leaves
    // 500 and a gain of 0.
    const std::int64_t chipsBefore = user->Money;
    const int diamondsBefore = user->gems;
    user->Money = toLong(money, chipsBefore);
    user->gems = toInt(gems, diamondsBefore);
    chips = difference(user->Money, chipsBefore);
    // Widened before subtracting, since the difference of two int values may not fit in an int.
    diamonds = user->gems - std::int64_t{diamondsBefore};
    user->Level = toInt(level, user->Level);
    user->Xp = toInt(xp, user->Xp);
    user->xpNextLevel = toInt(diffNextLevel, user->xpNextLevel);
    takeIfNumber(user->Wins, stats.wins);
    takeIfNumber(user->Loses, stats.loses);
    takeIfNumber(user->WinStreak, stats.winStreak);
    takeIfNumber(user->PotScored, stats.potScored);
    // Comes after all the fields are set, so the shell and the saved copy hold the complete new
    // state.
    if (const auto shell = MainApplication::mApp) {
      shell->updateCurrentUser(user);
      shell->saveSerializedCurrentUser();
    }
  }

  // A known message shows its notice. An empty one may lead to the promotion screen, unless the
  // player is busy, and any other text does neither.
  if (const auto notice = notices.find(message); notice != notices.end())
    showMoneyNotification(fill(notice->second, {std::to_string(chips), std::to_string(diamonds)}), true);
  else if (message.empty() && MainApplication::screenSwitcher && !shows(kBusyScreens))
    navigator().SwitchToPromoScreen();
  OnUpdateMoneyReceived();
}

void AppDelegate::showMoneyNotification(Text text, bool) { showGain("Message", text); }

void AppDelegate::onPurchaseThemeSuccess(std::int64_t themeCost) {
  // With a game open the cost is passed to it; otherwise it comes off the user's balance, which
  // stops at the end of the range instead of wrapping.
  if (CarromGame* game = CarromGame::getInstance()) return game->updateMyMoneyInGame(themeCost);
  auto& money = MainApp::m_mainApp->CurrentUser->Money;
  money = difference(money, themeCost);
}

void AppDelegate::OnHandleSkipCurrentDataSuccess(const std::string& currentWorld,
                                                 const std::string& currentLevel, const std::string& rating,
                                                 const std::vector<SkipLevelWorldStruct>&) {
  // The service counts from one and the lists from zero: "1" gives 0. A "0" would become -1 and,
  // once cast, the largest index, which at refuses instead of reading out of bounds.
  const auto fromOne = [](const std::string& text) { return static_cast<std::size_t>(toInt(text) - 1); };
  MainApplication& shell = *MainApplication::mApp;
  const auto& levels = shell.SinglePLayerCampaign.World().at(fromOne(currentWorld))->LevelDataList();
  SinglePlayerCampaignInfoData& level = *levels.at(fromOne(currentLevel));
  level.starRating = toInt(rating, level.starRating);
  // Moves on to the level after the skipped one, still counted from one: "4" gives 5. Listeners
  // are called last and so see both the rating and the new level.
  shell.SinglePLayerCampaign.CurrentLevel = toInt(currentLevel) + 1;
  shell.FireOnSinglePlayerCampaignUpdated();
}

void AppDelegate::HandleSkipLevelDataError(const std::string& text) {
  withDialogs([&](DialogManagerUI& dialogs) { dialogs.ShowBuyDiamonds("SKIP LEVEL", text); });
}

void AppDelegate::onHandleCurrentAchievementSuccess(Text, Text index) { logDetail("Index is " + index); }

// --- Not reached by any flow

void AppDelegate::tipDealer(int chips) {
  if (CarromGame* game = CarromGame::getInstance()) game->tipDealer(chips);
}
void AppDelegate::changeDealer(int buyValue, int index) {
  if (CarromGame* game = CarromGame::getInstance()) game->changeDealer(buyValue, index);
}
void AppDelegate::selectDesiredSeat(Text table, int index) {
  if (!matchTableId(table)) return;
  OnSetSitting();
  if (CarromGame* game = CarromGame::getInstance()) game->selectDesiredSeatAtIndex(index);
}
void AppDelegate::standUpFromTable(Text table, bool now, int set) {
  if (matchTableId(table)) CarromGame::getInstance()->standUpFromTable(now, set);
}
void AppDelegate::setGameChatAction(const Jid& table, Text player, Text action) {
  if (CarromGame* game = CarromGame::getInstance()) game->setGameChatAction(table, player, action);
}
void AppDelegate::buyChipsOkClicked() {
  if (CarromGame* game = CarromGame::getInstance()) game->buyChipsOkClicked();
}

const CarromLevelStruct* AppDelegate::getCarromLevelInfoFromBootAmount(int bootValue) const {
  // A boot value that is no number reads as an empty optional and equals no bet. The pointer
  // returned leads into levels_, so it must not be kept beyond the next money update, which
  // replaces that list.
  const auto found = std::ranges::find_if(
      levels_, [&](const auto& level) { return readInteger(level.m_bootVal) == bootValue; });
  return found == levels_.end() ? nullptr : &*found;
}

std::string AppDelegate::getChipsInFormat(std::int64_t chips) {
  // Only the size is shown, without a sign: -500 is formatted as 500. Going through difference
  // turns the smallest value into the largest, where plain negation would overflow.
  return NumberFormatter::FormatNumber(chips < 0 ? difference(0, chips) : chips);
}

// This and the accessors below need a current user, because they dereference CurrentUser directly.
void AppDelegate::setMoney(std::int64_t chips) { MainApp::m_mainApp->CurrentUser->Money = chips; }
std::int64_t AppDelegate::getMoney() const { return MainApp::m_mainApp->CurrentUser->Money; }
void AppDelegate::setGems(int diamonds) { MainApp::m_mainApp->CurrentUser->gems = diamonds; }
std::string AppDelegate::getMyLevel() const {
  return std::to_string(MainApp::m_mainApp->CurrentUser->Level());
}
// Text that reads as 0, or as no number at all, is stored as "0"; anything else is kept as it
// came.
void AppDelegate::setMyLevel(Text level) { m_level = toInt(level, 0) == 0 ? "0" : level; }

}  // namespace carrom
