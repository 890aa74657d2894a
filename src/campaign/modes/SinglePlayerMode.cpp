/*
 * Sets up one level and decides after each shot whether it goes on, is won or is lost. The
 * constructor turns the level's regions into start positions, lays out the pieces and opens the
 * first pockets. A fall records its pocket and counts points or quotas at once; pocket and order
 * rules wait until the manager calls `checkForFoul`, then `CheckCarromRulesInsideUpdate`, then
 * `storeQuotas`. Piece numbers link it all: piece n starts at `positions[n - 1]`, and its colour
 * follows from the level's counts.
 */
#include "campaign/modes/SinglePlayerMode.h"

#include <algorithm>
#include <random>

#include "base/Log.h"
#include "base/Text.h"
#include "board/StrikerBehaviorNew.h"
#include "campaign/levels/RegionData.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"

// How a level is set up and judged.
namespace carrom {
namespace {

using enum ModeRules::Limit;
using enum ModeRules::Pockets;
using enum ModeRules::Order;

constexpr int kPockets = ModeRules::kPockets;
// Shared by the two ordered rules, the one that undoes the shot and the one that returns single
// pieces.
constexpr const char* kWrongOrder = "Not the marked piece";

std::string outOf(int count, int limit, const char* slash = " / ") {
  return std::to_string(count) + slash + std::to_string(limit);
}

// Goes by the signs of x and z alone: x = -30, z = 30 gives 2. A position on an axis fits none of
// the tests and gives 4.
int pocketAt(vec3 position) {
  if (position.z > 0 && position.x > 0) return 1;
  if (position.z > 0 && position.x < 0) return 2;
  if (position.z < 0 && position.x < 0) return 3;
  return 4;
}

// Whatever is neither "white" nor "black" is taken for a queen, an empty text too.
PieceSet::Kind kindOf(const CarromenData& piece) {
  using enum PieceSet::Kind;
  return piece.carromenType == "white" ? WHITE : piece.carromenType == "black" ? BLACK : QUEEN;
}

}  // namespace

// --- The start

SinglePlayerMode::SinglePlayerMode(const ModeRules& itsRules, Level singlePlayerCampaignInfoPassed)
    : rules(itsRules),
      singlePlayerCampaignInfo(std::move(singlePlayerCampaignInfoPassed)),
      singlePlayerCampaignManagerref(SinglePlayerCampaignManager::m_SinglePlayerCampaignManager) {
  // Gives each pocket an entry, without which the lookups with `at` would throw.
  clearOldValuesforNumberOfwhiteandBlackcarromenPotted();
  logicForCreatingPositions();
  savedVelocity = savedAngularVelocity = std::vector(positions.size(), vec3(0));
  SinglePlayerCampaignInfo& campaign = MainApplication::mApp->SinglePLayerCampaign;
  // Playing an old level again doesn't move the campaign back: with level 12 reached, starting
  // level 5 leaves 12.
  campaign.CurrentLevel = std::max(campaign.CurrentLevel, singlePlayerCampaignInfo->levelNumber);
  campaign.CurrentWorld =
      std::max(campaign.CurrentWorld, singlePlayerCampaignInfo->worldNumberLevelBelongsTo);
  timeOver_ = m_Timer.OnComplete.listen([this] { M_Timer_OnComplete(); });
  if (rules.pockets == kOpenByTime) setPocketTimers();
  if (rules.opensPockets()) openStep(0);
  Initialized();
}

// Goes through all regions once for each kind, so that the numbers run by colour whatever the
// order in the file. With three white pieces, two black ones and a queen, the white get 1 to 3,
// the black 4 and 5, the queen 6. Regions and slots count from 1, and one outside the grid throws.
void SinglePlayerMode::logicForCreatingPositions() {
  const auto& regions = singlePlayerCampaignManagerref->area->get<RegionData>()->regionDataList;
  for (const Kind kind : {Kind::WHITE, Kind::BLACK, Kind::QUEEN})
    for (const RegionBean& region : regionBeanData.regionBeanlist)
      for (const CarromenData& one : region.carromenPositionsData)
        if (kindOf(one) == kind)
          positions.push_back(
              regions.at(region.regionNumber - 1).positionsOfCarromens.at(one.carromenPositionsData - 1));
}

void SinglePlayerMode::InitializeCarromen() {
  const SinglePlayerCampaignInfoData& level = *singlePlayerCampaignInfo;
  std::vector<Start> layout;
  for (int number = 1; const vec3& position : positions) {
    // Has to be worked out before `number++` below. The kind comes from the level's counts and not
    // from the region data, so the two must agree; a piece beyond both counts is a queen.
    const bool black = number <= level.NumberOfWhiteCarromens + level.NumberOfBlackCarromens;
    layout.push_back({isWhite(number++) ? Kind::WHITE : black ? Kind::BLACK : Kind::QUEEN, position});
  }
  layOut(layout, *singlePlayerCampaignManagerref->RigidBodyParent);
}

void SinglePlayerMode::Initialized() {
  InitializeCarromen();
  readyStriker(singlePlayerCampaignInfo->raylength);
}

void SinglePlayerMode::setPocketTimers() {
  using Mode = SinglePlayerMode;
  static constexpr std::array kEnds{&Mode::m_Timer_pot1_OnComplete, &Mode::m_Timer_pot2_OnComplete,
                                    &Mode::m_Timer_pot3_OnComplete, &Mode::m_Timer_pot4_OnComplete};
  // Only the first timer starts running; the end of each one restarts the next, and the fourth
  // goes back to the first. A level with fewer than four times throws here.
  for (std::size_t i = 0; i < m_Timer_pot.size(); ++i) {
    m_Timer_pot[i].endTime = static_cast<float>(singlePlayerCampaignInfo->ArrayOfTimersForPockets.at(i));
    m_Timer_pot[i].isInProgress = i == 0;
    m_Timer_pot[i].OnComplete.add([this, end = kEnds[i]] { (this->*end)(); });
  }
}

void SinglePlayerMode::clearOldValuesforNumberOfwhiteandBlackcarromenPotted() {
  for (int pocket = 1; pocket <= kPockets; ++pocket)
    numberOfWhiteCarromenPottedInParticularPot[pocket] = numberOfBlackrCarromenPottedInParticularPot[pocket] =
        0;
  // An undo of the very first shot then finds zeros to return to.
  storeQuotas();
}

void SinglePlayerMode::OnModeDisable() {
  LevelMode::OnModeDisable();
  PotActive({1, 2});
  Score = 0;
}

// --- While it is played

void SinglePlayerMode::letTimePass(float seconds) {
  // The pocket timers go first, so if the level's time ends in the same frame, it is judged by the
  // pockets that have just opened.
  for (FrameCountdown& timer : m_Timer_pot) timer.m_Update(seconds);
  m_Timer.m_Update(seconds);
  drawUI();
}

// A shot that is still rolling may win the level yet.
void SinglePlayerMode::M_Timer_OnComplete() {
  // Nothing is lost by skipping a rolling shot: `SetnumberOfShots` judges the level once all is at
  // rest, and `decide` compares the time again.
  if (navigator().gameManagerScript->m_strikerBehaviorScript->strikerState != StrikerState::STRIKER_SHOT)
    singlePlayerCampaignManagerref->checkForTimer();
}

void SinglePlayerMode::startPocketTimer(std::size_t next) {
  m_Timer_pot.at(next).Reset();
  // `next` is the index of a timer, while the step simply counts on; `openStep` wraps it.
  openStep(pocketcounter + 1);
}

void SinglePlayerMode::drawUI() {
  const auto hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  // Without a HUD the stored texts stay as they were, too.
  if (!hud) return;
  const SinglePlayerCampaignInfoData& level = *singlePlayerCampaignInfo;
  // The second condition doesn't depend on the pocket: without quotas the loop ends before its
  // first round, and the lookup below isn't reached.
  for (int pocket = 1; pocket <= kPockets && rules.pockets == kQuota; ++pocket) {
    const auto& [white, black] = level.DictionaryOfPotsAssociatedWithCarromens.at(pocket);
    Quota& sign = textToShowForPot.at(static_cast<std::size_t>(pocket - 1));
    sign = {"CW: " + outOf(numberOfWhiteCarromenPottedInParticularPot.at(pocket), white),
            "CB: " + outOf(numberOfBlackrCarromenPottedInParticularPot.at(pocket), black)};
    hud->SetPotCounter(pocket, 1, sign.white);
    hud->SetPotCounter(pocket, 2, sign.black);
  }
  // The cast drops the fraction: 12.9 seconds of 60 show as "12/60" in a timer level, and as "12 /
  // 60" where the row keeps the default slash.
  TimerValue_ = outOf(static_cast<int>(m_Timer.currentTime), level.TotalTimeAllocated, rules.slash);
  CarromenValue_ = outOf(numberOfCarromensPotted, potCarrommenToWinCount);
  ShotValue_ = outOf(numberOfShotsByPlayer, shotRestriction);
  ScoreValue_ = outOf(Score, scoreRestrictor);
  hud->SetTimerValue(TimerValue_);
  hud->SetPottedValue(CarromenValue_);
  if (rules.limits & kShots) hud->SetShotValue(ShotValue_);
  if (rules.countsPoints()) hud->SetPointValue(ScoreValue_);
  hud->SetModeName(level.gameModeName);
}

void SinglePlayerMode::markPockets() const {
  if (const auto hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor; hud && rules.opensPockets())
    hud->highLightPots(IndexOfPotActive);
}

// The counter keeps the full step and only the lookup wraps: with three steps, step 4 opens the
// pockets under key 1. Keys therefore have to run from 0 without a gap. The `max` avoids a
// division by zero, but a level without steps still throws in `at`.
void SinglePlayerMode::openStep(int step) {
  pocketcounter = step;
  PotActive(ArrayOfPotsActive.at(step % std::max(1, static_cast<int>(ArrayOfPotsActive.size()))));
  markPockets();
}

void SinglePlayerMode::HighLightCarromen(int NameOfGoatieToBeHighlighted) const {
  // The argument is the count of pots, so with two pieces down the third is marked. After the last
  // piece there is none to mark.
  if (const auto next = piece(NameOfGoatieToBeHighlighted + 1)) next->child("Highlight")->setActive(true);
}

// --- A piece falls

void SinglePlayerMode::SetCarrommentPotted(Object& piece, vec3 position) {
  // Recorded before the base class handles the fall, so that `OnCarrommenPotted` finds the pocket
  // of this piece and not of the one before.
  settingFlagForPocketRelatedMode(position);
  LevelMode::SetCarrommentPotted(piece, position);
}

void SinglePlayerMode::settingFlagForPocketRelatedMode(vec3 position) {
  flagForPocketModeOnlyIndexOfPocket = pocketAt(position);
}

// A piece's name is its number as text.
void SinglePlayerMode::OnCarrommenPotted(const std::string& carrommenPottedName) {
  if (rules.countsPoints()) CalculatePoints(toInt(carrommenPottedName));
  if (rules.pockets == kQuota) CarromBelongsToThisPocket(toInt(carrommenPottedName));
}

void SinglePlayerMode::CalculatePoints(int nameOfCarromenPotted) {
  const SinglePlayerCampaignInfoData& level = *singlePlayerCampaignInfo;
  // With nine white and nine black pieces, number 4 brings 20 points, number 12 brings 10 and
  // number 19, the queen, 50.
  const bool queen = nameOfCarromenPotted > level.NumberOfWhiteCarromens + level.NumberOfBlackCarromens;
  Score += queen                           ? ModeRules::kQueenPoints
           : isWhite(nameOfCarromenPotted) ? ModeRules::kWhitePoints
                                           : ModeRules::kBlackPoints;
}

// A piece that isn't white is held against the black quota, a queen included. A quota of 0 takes
// none.
bool SinglePlayerMode::hasRoom(int pocket, int number) const {
  const auto& [white, black] = singlePlayerCampaignInfo->DictionaryOfPotsAssociatedWithCarromens.at(pocket);
  return isWhite(number) ? numberOfWhiteCarromenPottedInParticularPot.at(pocket) < white
                         : numberOfBlackrCarromenPottedInParticularPot.at(pocket) < black;
}

// Only a piece that stays raises the pocket's count, so a refused one needs no correction there.
// With a white quota of 2, the third white piece goes back and the count stays at 2.
void SinglePlayerMode::CarromBelongsToThisPocket(int nameOfCarromenPotted) {
  int& pocket = flagForPocketModeOnlyIndexOfPocket;
  if (pocket == kNoPocket) return;
  if (hasRoom(pocket, nameOfCarromenPotted)) {
    ++(isWhite(nameOfCarromenPotted) ? numberOfWhiteCarromenPottedInParticularPot
                                     : numberOfBlackrCarromenPottedInParticularPot)[pocket];
  } else {
    SetGoatieToItsPositionIfFoul(nameOfCarromenPotted, "That pocket is full");
    pocket = kNoPocket;
  }
}

void SinglePlayerMode::SetGoatieToItsPositionIfFoul(int indexOfCarromenPotted, const char* why) {
  takeBack(why);
  // The piece returns to its own start; the manager's central spot is for when that is taken.
  putBack(indexOfCarromenPotted, positions.at(indexOfCarromenPotted - 1),
          singlePlayerCampaignManagerref->centralResetPositionForGoatie);
  uncount(indexOfCarromenPotted);
}

// --- After a shot

void SinglePlayerMode::storeQuotas() {
  whiteBeforeShot_ = numberOfWhiteCarromenPottedInParticularPot;
  blackBeforeShot_ = numberOfBlackrCarromenPottedInParticularPot;
}

// The base class doesn't know the quotas, so they have to be put back here along with the board.
void SinglePlayerMode::resetCarromBoardState() {
  LevelMode::resetCarromBoardState();
  numberOfWhiteCarromenPottedInParticularPot = whiteBeforeShot_;
  numberOfBlackrCarromenPottedInParticularPot = blackBeforeShot_;
}

// Empty exactly when the pieces that are down are 1 up to their count. With 1, 2 and 5 down the
// count is 3, so 5 is early; with 1, 3 and 2 none is, as the order within a shot doesn't matter.
std::vector<int> SinglePlayerMode::earlyPots() const {
  std::vector<int> early = carromenPotted;
  std::erase_if(early, [this](int number) { return number <= numberOfCarromensPotted; });
  return early;
}

bool SinglePlayerMode::putEarlyPotsBack() {
  // Listed before the loop, because `uncount` changes what the list is drawn from.
  const std::vector<int> early = earlyPots();
  for (const int number : early) SetGoatieToItsPositionIfFoul(number, kWrongOrder);
  return !early.empty();
}

void SinglePlayerMode::checkForFoul() {
  // Asks before any piece goes back: a single early piece is enough to return the whole board to
  // its stored state.
  if (rules.order != kUndoShot || earlyPots().empty()) return;
  takeBack(kWrongOrder);
  resetCarromBoardState();
}

// Only the last piece that fell is judged, by the pockets that are open now. A closed pocket stays recorded,
// and is looked at again after the next shot, except in an ordered level whose pots move the pockets on.
void SinglePlayerMode::judgePocket() {
  int& pocket = flagForPocketModeOnlyIndexOfPocket;
  // Nothing has fallen since the last judgement.
  if (pocket == kNoPocket) return;
  if (std::ranges::count(IndexOfPotActive, pocket) > 0) {
    pocket = kNoPocket;
    // The order is looked at only once the pocket is right.
    const bool carromenthrownout = rules.isOrdered() && putEarlyPotsBack();
    // Timers move the pockets on in the other kind, and a pot out of order doesn't earn a step:
    // with 1 and 2 open, a good pot in 1 opens the next set, an early one leaves them.
    if (rules.pockets == kOpenByPot && !carromenthrownout) openStep(pocketcounter + 1);
  } else if (isPotted(indexOfLastCarromenPotted)) {
    // A pocket that stays recorded leads here again after the next shot; the test above keeps a
    // piece that is already back from being uncounted twice.
    SetGoatieToItsPositionIfFoulForPocketMode(indexOfLastCarromenPotted);
    if (rules.pockets == kOpenByPot && rules.isOrdered()) pocket = kNoPocket;
  }
}

void SinglePlayerMode::CheckCarromRulesInsideUpdate() {
  // Comes before `decide`, so that a piece in a closed pocket can't help to win.
  if (rules.opensPockets()) judgePocket();
  // Means piece number 1, not whichever fell first: alone it goes back, but together with number 2
  // it stays, in either order.
  if (rules.order == kCover && carromenPotted == std::vector{1})
    SetGoatieToItsPositionIfFoul(1, "Foul - Pot cover chip");
  decide();
  // Here the early pieces go back after the decision, so they still count towards the win: with
  // three to pot, 1, 2 and 5 are enough. Where pockets open, `judgePocket` has dealt with them
  // already.
  if (rules.order == kPutBack && !rules.opensPockets()) putEarlyPotsBack();
  if (rules.isOrdered()) HighLightCarromen(numberOfCarromensPotted);
  drawUI();
}

// Winning is tested first, so a last shot that completes the level wins it although the shots or
// the time are used up. When both have run out, the time is given as the reason. A kind with
// `kNeverLost` has neither bit and can only be won.
void SinglePlayerMode::decide() {
  if (rules.countsPoints() ? Score >= scoreRestrictor : numberOfCarromensPotted >= potCarrommenToWinCount)
    OnWin();
  else if ((rules.limits & kTime) && m_Timer.currentTime >= timeAllowed)
    OnLoose(LooseTimerHeading, LooseTimerInsideContent, ReasonLoose::TIME_OVER);
  else if ((rules.limits & kShots) && numberOfShotsByPlayer >= shotRestriction)
    OnLoose(LooseShotHeading, LooseShotInsideContent, ReasonLoose::SHOTS_OVER);
}

// --- What no flow reaches

SinglePlayerMode::SinglePlayerMode()
    : rules(rulesOfId(0)), singlePlayerCampaignInfo(make<SinglePlayerCampaignInfoData>()) {
  pausedStriker = Object::create("");
}

void SinglePlayerMode::removeWithTimer() {
  OnModeDisable();
  // Ends the subscription, so the timer can't have the level judged after it has left the board.
  timeOver_.end();
}

int SinglePlayerMode::randInt(int min, int max) {
  std::random_device random;
  // The distribution includes both ends, hence the `- 1`: 1 and 4 give 1 to 3. An empty range such
  // as 5 and 5 gives `min`.
  return std::uniform_int_distribution(min, std::max(min, max - 1))(random);
}

void SinglePlayerMode::printCarromenPotted() const {
  for (const int number : carromenPotted) logDetail("Potted: " + std::to_string(number));
}
// Writes x and z only; the height is left out.
void SinglePlayerMode::printCarromenPositions() const {
  for (const auto& [number, place] : positionsNow())
    logDetail(fill("{0} at {1} {2}", {std::to_string(number), writeDecimal(place.x), writeDecimal(place.z)}));
}
void SinglePlayerMode::printSinglePlayerCampaignInfoBeforeSaving() const {
  logDetail("Level and stars: " +
            outOf(singlePlayerCampaignInfo->levelNumber, singlePlayerCampaignInfo->starRating));
}
void SinglePlayerMode::strikerPotted() const { logDetail("The striker is potted"); }

}  // namespace carrom
