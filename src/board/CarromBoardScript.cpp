/*
 * Runs the board from turn to turn: it prepares a turn, times it, follows the shot until all is
 * still and reports it, or replays a shot made elsewhere. onFrame acts on the striker's state;
 * setPlayerTurn leads through rePositionStriker to prepareTurn, which pins the bodies. During a
 * shot onPhysicsStep records positions in samples_, which report sends in the form that
 * setOpponentShot decodes and setCarormPosition plays. These steps share rigidBodies, filled in
 * onStart, and game_, emptied in Initialized, so onStart must come first.
 */
#include "board/CarromBoardScript.h"

#include <algorithm>

#include "app/MainApp.h"
#include "board/BoardSize.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "board/resetCarrommenPosition.h"
#include "board/restrictYDirection.h"
#include "board/showFPSLabel.h"
#include "board/triggerEnterCheck.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "rules/Judge.h"
#include "scene/GameManager.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"
#include "social/InvitationReceived.h"
#include "tourney/play/CashTourneyCampaignManager.h"

namespace carrom {

namespace {

using enum GameManager::GameType;

// Its x lies beyond kBoardHalf (38.8), so no place on the board equals it. Readers compare x with
// exactly this value, and must do so before held, which would pull the mark back to 38.8.
constexpr vec3 kOffBoard{50, 0, 0};  // stands for a piece that lies in a pocket
constexpr float kStillSpeed = 1;
constexpr float kStillTime = 0.2f;  // seconds of rest that end a shot
constexpr float kLongestShot = 5;   // seconds, at a table of two
constexpr float kReplayMargin = 2;  // seconds that the other board gets on top
constexpr float kHandFromMiddle = 37;
constexpr int kFrameRate = 60, kReplayFrameRate = 40;
constexpr float kIdleRing = 1.1f;        // shown full
constexpr std::int64_t kUsualTurn = 30;  // seconds
constexpr std::int64_t kTurnVibration = 300;
// Out of the nine pieces of one colour.
constexpr std::size_t kAllButTheLast = 8;

// An inactive body counts as still, so a pocketed piece that was switched off can't keep a shot
// open.
bool moves(const Object& object) {
  const auto body = object.get<Body>();
  return body && object.active() && body->speed() > kStillSpeed;
}

std::uint16_t idOf(const Body& body) { return static_cast<std::uint16_t>(pieceNumber(body.object())); }

// Passes the piece of that number, but never the striker.
auto numbered(int piece) {
  return [piece](const Body& body) { return CarromBoardScript::isPiece(body) && idOf(body) == piece; };
}

// At turn 0 the table is still waiting, so the first real turn is number 1.
bool firstTurnOfTable() {
  const CarromGame* table = CarromGame::getInstance();
  return table && table->turnNumber == 1;
}

bool contains(const std::vector<int>& pieces, int piece) {
  return std::find(pieces.begin(), pieces.end(), piece) != pieces.end();
}

// A piece that isn't solid takes part in nothing, but is still noticed.
void setSolid(const Body& body, bool solid) { body.object().get<CapsuleCollider>()->trigger = !solid; }

// A kinematic body stays where it is put; from here on the physics moves it and others can push
// it.
void letGo(Body& body) { body.setKinematic(false); }

// Samples tell no height. But before its first one off the board a body has been sinking into the pocket.
float heightAt(const GotiData::Samples& samples, float step) {
  constexpr float kSinking = 5;   // samples
  constexpr float kDepth = 2.2f;  // at their end
  // The index of the first off-board sample. With gone = 10 and step = 8, (10 - 8) / 5 = 0.4 of
  // the way is left, so sunk is 0.6 and the height 0.45 - 2.2 * 0.36 = -0.34. Five or more samples
  // before the mark the piece is at rest height; from the mark on it is at full depth, -1.75.
  const auto gone = std::ranges::find(samples, kOffBoard.x, &vec3::x) - samples.begin();
  if (gone == std::ssize(samples)) return kRestHeight;
  const float sunk = std::clamp(1 - (static_cast<float>(gone) - step) / kSinking, 0.f, 1.f);
  return kRestHeight - kDepth * sunk * sunk;
}

// Samples come from outside.
vec3 held(vec3 sample) { return glm::clamp(sample, vec3(-kBoardHalf), vec3(kBoardHalf)); }

}  // namespace

// The queen counts as a piece too.
bool CarromBoardScript::isPiece(const Body& body) { return body.object().tag != tags::kStriker; }

// True when the viewer sits at the near side; false without a table.
bool CarromBoardScript::IsRotateCamera() {
  const CarromGame* table = CarromGame::getInstance();
  return table && table->CameraAngle == 0;
}

// Empty for the other game types, which callers take as the sign that no level is in charge of the
// pieces.
Ref<LevelManager> CarromBoardScript::level() const {
  switch (gameManagerScript->gameTypeEnum) {
    case ONE_PLAYER_CAMPAIGN:
      return SinglePlayerCampaignManager::m_SinglePlayerCampaignManager;
    case CASH_TOURNEY_CAMPAIGN:
      return CashTourneyCampaignManager::m_CashTourneyCampaignManager;
    default:
      return {};
  }
}

void CarromBoardScript::onCreate() {
  resetCarrommenScript = carrommenParent->get<resetCarrommenPosition>();
  handScriptRef = hand->get<handScript>();
  strikerBehaviorScript = striker->get<StrikerBehaviorNew>();
  updateScoreLabel();
}

void CarromBoardScript::onStart() {
  isStartCalled = true;
  // The list is rebuilt from the groups of pieces, with the striker added last. Loops that mean
  // pieces only must therefore filter with isPiece or numbered.
  rigidBodies.clear();
  for (const Object* group : carrommenParent->children())
    for (Body* body : group->getAllBelow<Body>()) rigidBodies.emplace_back(body);
  resetCarrommenScript->setCarrommenArray();
  rigidBodies.push_back(striker->get<Body>());
}

// The white pieces go with the board's top.
void CarromBoardScript::onEnable() {
  if (const auto script = striker->get<restrictYDirection>())
    potted_ = script->OnCarromenPotted.listen([] {});
  constexpr const char* kLooks[] = {"Coin_white_v2", "Coin_white_v2 copy"};
  const int chosen = AppSettings::Instance().CarromColor;
  // Another stored value leaves the textures as they are and keeps the index below in range.
  if (chosen != 0 && chosen != 1) return;
  for (const Object* piece : carrommenParent->child(0)->children())
    piece->get<Model>()->setTexture(kLooks[chosen]);
}

void CarromBoardScript::onDisable() {
  potted_.end();
  // A replay cut short here would otherwise leave the target frame rate at 40.
  endReplay();
  if (CarromGame* table = CarromGame::getInstance()) table->myCarrommenRayLenght = -1;
  game_.myScore = game_.opponentScore = 0;
}

// Alone, the first turn starts right here; at a table it comes through setPlayerTurn, or through
// syncGame after a rejoin. isSideOne keeps its value in a multiplayer game that has no table.
void CarromBoardScript::Initialized() {
  if (!isStartCalled) return;
  const bool alone = gameManagerScript->gameTypeEnum != MULTIPLAYER;
  const bool atTable = !alone && CarromGame::getInstance();
  if (alone || atTable) isSideOne = alone || IsRotateCamera();
  // Must come before syncGame, which fills the pocketed pieces, the scores and isQueenCover; the
  // other way round they would be wiped out.
  forgetGame();
  if (isRejoin && atTable)
    syncGame();
  else
    isBreak = true;
  handScriptRef->setAimLineOfTable();
  if (!alone) return;
  resetCarrommenScript->isStartCalled = true;
  setCameraToInitialPosition();
  rePositionStriker();
}

void CarromBoardScript::forgetGame() {
  game_ = {};
  isSlider = isQueenCover = false;
  gotiDataReceived_.clear();
  foulCarrommen.clear();
  pottedCarromMen.clear();
  restrictYDirection::ReInitializeScore();
  initialPositionY = striker->position().y;
  // game_ is empty by now, so this shows 0 to 0. A level doesn't get that score.
  if (!level()) updateScoreLabel();
  navigator().SetPowerStrikerAndOppHUD(false);
}

void CarromBoardScript::updateScoreLabel() {
  // onCreate calls this too; without a screen switcher the score is just not shown.
  if (MainApplication::screenSwitcher) navigator().UpdateMultiplayerScore(game_.myScore, game_.opponentScore);
}

// Only the turn about the vertical axis changes. The camera is set afterwards, when the new angles
// are in place.
void CarromBoardScript::turnView(float angle) {
  const vec3 angles = viewParent->angles();
  viewParent->setAngles({angles.x, angle, angles.z});
  gameManagerScript->setCameraView();
}

// The sphere is a trigger around the whole opening formation. It is switched on only in
// setFirstTurn, for the player who starts.
void CarromBoardScript::letFormationTurn(bool may) {
  carrommenParent->get<SphereCollider>()->setEnabled(may);
}

void CarromBoardScript::tellOfNewLook() {
  gameManagerScript->StrikerTextureChange();
  gameManagerScript->HandTextureChange();
}

void CarromBoardScript::onFrame() {
  GameManager& director = *gameManagerScript;
  if (director.isStartCalled) director.resetScripts();
  if (!director.isScriptReset()) return;

  if (hand->active()) handScriptRef->M_Update();
  const auto play = level();
  if (play)
    play->m_Update();
  else if (resetCarrommenScript->running())
    resetCarrommenScript->m_Update();

  // Read after the hand, the level or the formation had their frame, so a state that they changed
  // is acted on now and not a frame later.
  tempState = strikerBehaviorScript->strikerState;
  // While a level isn't running, a shot isn't settled either, so nothing is put back or reported
  // for it.
  if (play && play->gameStatus != GameStatusEnum::GAME_RUNNING) return;
  switch (tempState) {
    case StrikerState::PLACE_STRIKER:
    case StrikerState::ROTATE_CARROMMEN:
    case StrikerState::READY_TO_SHOOT:
      runTurnTimer();
      break;
    case StrikerState::GAME_READY:
      if (!play && !resetCarrommenScript->isCarrommenSet) break;  // a level lays its pieces out at once
      strikerBehaviorScript->strikerState = StrikerState::READY_TO_SHOOT;
      handScriptRef->OnGenerateRays();
      // prepareTurn pinned the bodies; without a level they are let go only once the formation is
      // laid.
      forEachBody(any, letGo);
      break;
    case StrikerState::STRIKER_SHOT:
      settle();
      break;
    default:
      break;
  }
}

// Below one second, zero and negative values included, the usual 30 seconds hold. This also keeps
// runTurnTimer from dividing by zero.
float CarromBoardScript::secondsOfTurn() const {
  return static_cast<float>(timeDifference < 1 ? kUsualTurn : timeDifference);
}

void CarromBoardScript::runTurnTimer() {
  if (gameManagerScript->gameTypeEnum != MULTIPLAYER) return;
  // TimerVal falls from 1 to 0 over the turn: at 60 frames per second and 30 seconds each frame
  // takes off 1/1800. It runs on without a display, and nothing here ends the turn at 0.
  game_.TimerVal -= frameTime() / secondsOfTurn();
  const CarromGame* table = CarromGame::getInstance();
  const auto& hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  if (!table || !hud) return;
  // While the table waits both rings stay full; later only the ring of the player whose turn it is
  // runs down.
  const bool waiting = table->turnNumber == 0, mine = handScriptRef->isCurrentPlayer;
  hud->SetMyTimer(!waiting && mine ? game_.TimerVal : kIdleRing);
  hud->SetOppTimer(!waiting && !mine ? game_.TimerVal : kIdleRing);
}

// --- A shot

void CarromBoardScript::shootStriker(float forceValue) {
  letFormationTurn(false);
  handScriptRef->resetOnShootStriker();
  // The bodies must be free before the striker is shot below, since a kinematic body doesn't react
  // to forces or hits.
  ResetSliderProperty(forceValue);
  // report leaves isFinalShot set after a shot, and onPhysicsStep records nothing while it is.
  isSlider = game_.isFinalShot = false;
  // Kept until prepareTurn, which then ends the break.
  game_.wasShot = true;
  samples_.clear();
  countFrames_ = 0;
  shotTimer_ = 0;
  strikerBehaviorScript->shootStriker(forceValue);
}

void CarromBoardScript::ResetSliderProperty(float force) {
  // A force of 0 leaves the bodies as they are.
  if (force != 0) forEachBody(any, letGo);
}

void CarromBoardScript::onPhysicsStep() {
  if (strikerBehaviorScript->strikerState != StrikerState::STRIKER_SHOT || game_.isFinalShot) return;
  const auto type = gameManagerScript->gameTypeEnum;
  if (type != MULTIPLAYER && type != CASH_TOURNEY_CAMPAIGN) return;  // nobody sees the others again
  // Every third physics step is recorded, or every second one below 50 frames per second. The
  // count starts anew with each shot, so the first sample comes at the second or third step.
  if (++countFrames_ % (showFPSLabel::fps < 50 ? 2 : 3) != 0) return;
  // All bodies are sampled at the same moments, pocketed ones included, so one index means one
  // moment for all of them; the replay depends on that. The height is dropped, and heightAt makes
  // it up again.
  forEachBody(any, [&](const Body& body) {
    const bool gone = !body.object().active() || contains(pottedCarromMen, idOf(body));
    const vec3 position = body.object().position();
    samples_[idOf(body)].push_back(gone ? kOffBoard : vec3(position.x, 0, position.z));
  });
}

// True means at rest. At a table of players it also becomes true after 5 seconds, whatever still
// moves.
bool CarromBoardScript::checkRigidBodyVelocity() const {
  const auto type = gameManagerScript->gameTypeEnum;
  if (type == MULTIPLAYER && shotTimer_ > kLongestShot) return true;
  if (type != ONE_PLAYER_CAMPAIGN && type != CASH_TOURNEY_CAMPAIGN)
    return std::none_of(rigidBodies.begin(), rigidBodies.end(),
                        [](const auto& body) { return body && moves(body->object()); });
  // A level keeps its pieces in Goatie, so these are asked instead of rigidBodies, and empty
  // entries are passed over. Without a level or a mode there is nothing to wait for.
  const auto play = level();
  const auto mode = play ? play->mode() : nullptr;
  if (!mode) return true;
  return !moves(*striker) && std::none_of(mode->Goatie.begin(), mode->Goatie.end(),
                                          [](const auto& piece) { return piece && moves(*piece); });
}

void CarromBoardScript::settle() {
  shotTimer_ += frameTime();
  if (!checkRigidBodyVelocity()) return;
  // At 60 frames per second this takes about a dozen frames of rest. prepareTurn sets the time
  // back to 0.
  if (stillTime_ <= kStillTime) {
    stillTime_ += frameTime();
    return;
  }
  const auto type = gameManagerScript->gameTypeEnum;
  // Outside multiplayer the next turn is prepared at once. prepareTurn sets mayReport_ again on
  // this way, so a cash tourney still gets its report below.
  if (type != MULTIPLAYER) {
    rePositionStriker();
    tellOfNewLook();
  }
  // The next turn came while this shot was still rolling, so the shot isn't reported and the table
  // is asked to sync instead.
  if (type == MULTIPLAYER && game_.isTurnReceived && !gameManagerScript->isLocalMultiplayer) {
    mayReport_ = false;  // the table might take it for a shot of my next turn
    MainApp::m_mainApp->getAppDelegate().OnSyncCarromTable("Too late: your time was up.");
  }
  // The flag is taken down as it is read, so a shot is reported once at most until prepareTurn
  // sets it again.
  if ((type == MULTIPLAYER || type == CASH_TOURNEY_CAMPAIGN) && std::exchange(mayReport_, false))
    report(type == CASH_TOURNEY_CAMPAIGN);
  if (type != MULTIPLAYER) return;
  // The state must change first: setPlayerTurn puts a turn off while it is STRIKER_SHOT and would
  // do so again.
  strikerBehaviorScript->strikerState = StrikerState::NO_STATE;
  if (game_.isTurnReceived) setPlayerTurn(game_.isRetainShot);
}

void CarromBoardScript::report(bool isCashTourney) {
  using enum carrom::CarromenState;
  GotiData trajectories;
  filterCarromMenState(trajectories);
  foulCarrommen.clear();
  // The replay is given two seconds more than the shot took, up to 5 in all: 1.5 becomes 3.5, and
  // 4 becomes 5.
  shotTimer_ = std::min(shotTimer_ + kReplayMargin, kLongestShot);

  // Read and taken down in one step, so that a touch in this shot can't count against a later one.
  const bool touched = std::exchange(triggerEnterCheck::isFirstTouched, false);
  // These three states are fouls only together with a touch: LINE_FOUL without one is sent as
  // NO_STATE. Of the rest, whatever isn't POTTED_STATE or NO_STATE is a foul by itself.
  const bool planned = carromenState == LINE_FOUL || carromenState == OPPONENT_CARROMMEN_HIT ||
                       carromenState == LAST_COVER_HIT_FOUL;
  const bool isFoul = planned ? touched : carromenState != POTTED_STATE && carromenState != NO_STATE;
  if (!isFoul) carromenState = NO_STATE;

  // pottedList holds what the table has confirmed, so only newly pocketed pieces are sent.
  // setFoulFromScoreUpdate takes returned pieces out of it, so that they can be reported again.
  std::erase_if(pottedCarromMen, [&](int piece) { return contains(game_.pottedList, piece); });
  MainApp::m_mainApp->getAppDelegate().sendStrikerShot(
      trajectories.EncodeData(), pottedCarromMen, carromenState, shotTimer_, {}, game_.myScore, isFoul,
      resetCarrommenScript->getNextAvailablePosition(), isCashTourney);
  // Stops onPhysicsStep from recording any more of this shot.
  game_.isFinalShot = true;
}

void CarromBoardScript::filterCarromMenState(GotiData& target) const {
  for (const auto& [piece, samples] : samples_.pieces()) {
    // A body whose squared distance from the middle stays within 0.001 of the first is sent as a
    // single sample, and showReplay leaves such a body where it is. front() has something to
    // return because onPhysicsStep adds a sample with each entry.
    const float first = glm::dot(samples.front(), samples.front());
    const bool still = std::all_of(samples.begin(), samples.end(), [&](vec3 sample) {
      return std::abs(glm::dot(sample, sample) - first) <= 0.001f;
    });
    target[piece] = still ? GotiData::Samples{samples.front()} : samples;
  }
}

// --- The opponent's shot, and the board as the table knows it

void CarromBoardScript::setOpponentShot(const std::string& carromenPositionsReceived, const std::vector<int>&,
                                        CarromenState carromenStateReceived,
                                        const std::map<int, vec2>& foulCarrommenTemp, float, int) {
  gotiDataReceived_.clear();
  // Data that can't be decoded starts no replay and leaves the bodies alone; only the earlier
  // samples are gone.
  if (rigidBodies.empty() || !gotiDataReceived_.DecodeData(carromenPositionsReceived)) return;
  // The recorded paths already hold the result of each collision, so the bodies just follow them
  // and mustn't collide again. A score update or the next turn makes them solid.
  forEachBody(any, [](const Body& body) { setSolid(body, false); });
  isCarromPositionReceived = game_.wasShot = true;
  setTargetFrameRate(kReplayFrameRate);
  replayStep_ = 0;
  replayTime_ = 0;
  // As the bodies don't collide during a replay, the touches to be played are worked out from the
  // samples.
  replayTouches_ = touchesOf(gotiDataReceived_);
  carromenState = carromenStateReceived;
  letFormationTurn(false);
  handScriptRef->showRays(false);
  foulCarrommen = foulCarrommenTemp;
  if (CarromGame* table = CarromGame::getInstance()) {
    table->foulCaromman.clear();
    table->foulCarommanPosition.clear();
    for (const auto& [piece, position] : foulCarrommen) table->foulCaromman.push_back(piece);
  }
}

void CarromBoardScript::setCarormPosition() {
  // At the target rate of 40 a frame of 0.06 seconds is worth 2.4 samples: two are replayed, then
  // the bodies are put 0.4 of the way to the next. Unpaced, each call adds exactly one sample.
  replayTime_ += isPaced ? frameTime() * static_cast<float>(targetFrameRate()) : 1;
  for (; replayTime_ >= 1 && isCarromPositionReceived; --replayTime_) replaySample();
  // Before the first sample replayStep_ is 0, and showReplay would reach for the one before index
  // 0.
  if (isCarromPositionReceived && replayStep_ > 0) showReplay(replayTime_);
}

void CarromBoardScript::replaySample() {
  std::size_t longest = 0;
  for (const auto& [piece, samples] : gotiDataReceived_.pieces()) longest = std::max(longest, samples.size());
  // replayStep_ counts the samples shown, so the current one has the index replayStep_ - 1.
  // Touches carry such an index, hence the + 1 below.
  ++replayStep_;
  showReplay(0);
  for (const ReplayTouch& touch : replayTouches_)
    if (touch.step + 1 == replayStep_)
      forEachBody([&](const Body& body) { return idOf(body) == touch.piece; },
                  [&](const Body& body) {
                    body.object().get<restrictYDirection>()->playReplayedTouch(
                        touch.other == ReplayTouch::kFrame, touch.speed);
                  });
  // The longest list decides, since bodies that stood still have just one sample. Empty data ends
  // the replay at its first step.
  if (replayStep_ >= longest) endReplay();
}

// Puts the bodies between the last sample and the next.
void CarromBoardScript::showReplay(float wayToNext) {
  forEachBody(any, [&](Body& body) {
    const auto* samples = gotiDataReceived_.find(idOf(body));
    if (!samples || samples->size() < 2) return;
    // With 4 samples, step 2 goes from index 1 to index 2; from step 4 on both ends are index 3
    // and the body stays there.
    const vec3 from = (*samples)[std::min(replayStep_, samples->size()) - 1];
    if (from.x == kOffBoard.x) return updateScoreOpponent(body);
    const vec3 to = (*samples)[std::min(replayStep_, samples->size() - 1)];
    // The mark is no place to move to, so a body about to vanish stays at its last place while
    // heightAt lets it sink.
    const vec3 place = to.x == kOffBoard.x ? held(from) : glm::mix(held(from), held(to), wayToNext);
    const float height = heightAt(*samples, static_cast<float>(replayStep_ - 1) + wayToNext);
    body.object().setPosition({place.x, height, place.z});
  });
}

void CarromBoardScript::endReplay() {
  // Without a running replay this changes nothing, so it can be called at any time.
  if (std::exchange(isCarromPositionReceived, false)) setTargetFrameRate(kFrameRate);
}

void CarromBoardScript::updateScoreOpponent(Body& body) {
  if (!body.kinematic()) return;                     // it was counted already
  body.constraints = GameManager::basicConstraints;  // the striker was held, as it is between two shots
  // This lets the body fall and also marks it as counted, for showReplay comes here again at each
  // later step.
  body.setKinematic(false);
  body.velocity = {0, -10, 0};
  if (isPiece(body)) {  // the striker falls on, and sounds by itself
    body.object().get<restrictYDirection>()->sink();
    SoundManager::Play(SoundManager::getRandomMultiCarrommenPot(), body.object().position(), 1);
  }
  const std::string& tag = body.object().tag;
  // The queen and the striker aren't counted here.
  if (tag != tags::kWhite && tag != tags::kBlack) return;
  const int colour = tag == tags::kWhite ? restrictYDirection::kWhite : restrictYDirection::kBlack;
  const bool bySideTwo = GameManager::isFreestyle ? isSideOne : colour == restrictYDirection::kBlack;
  ++restrictYDirection::pottedThisTurn[bySideTwo][colour];
}

// False means that there is no table or no readable state. Otherwise the last sample of each piece
// gives its place, and a piece without samples is hidden like a pocketed one.
bool CarromBoardScript::SyncCarrommneToCurrentState() {
  const CarromGame* table = CarromGame::getInstance();
  gotiDataReceived_.clear();
  if (!table || !gotiDataReceived_.DecodeData(table->carromMensState_)) return false;
  forEachBody(isPiece, [&](Body& body) {
    const auto* samples = gotiDataReceived_.find(idOf(body));
    const bool shown = samples && samples->back().x != kOffBoard.x;
    if (shown) place(body, held(samples->back()));
    body.object().setActive(shown);
  });
  // These come last, when the other pieces are at their places, as each still needs an available
  // position.
  for (const int piece : table->foulCaromman) returnToBoard(piece);
  return true;
}

void CarromBoardScript::syncCarrommenState() {
  const CarromGame* table = CarromGame::getInstance();
  if (!table || SyncCarrommneToCurrentState()) return;
  // Without a readable state the board becomes the opening formation less the pieces that the
  // players have pocketed.
  resetCarrommenScript->isStartCalled = true;
  resetCarrommenScript->syncCarrommenToInitialPos();
  for (const auto& [seat, player] : table->activePlayers)
    for (const int piece : player->pottedCaromman) hide(piece);
}

void CarromBoardScript::hide(int piece) {
  forEachBody(numbered(piece), [](const Body& body) { body.object().setActive(false); });
}

void CarromBoardScript::returnToBoard(int piece) {
  forEachBody(numbered(piece), [&](Body& body) { setFoulCarrommen(body); });
}

void CarromBoardScript::setFoulCarrommen(Body& carromMen) {
  place(carromMen, resetCarrommenScript->getAvailablePosition(carromMen));
}

// Undoes what a fall into a pocket did: the piece is active, upright, at rest height, pinned,
// solid and out of the hole. The height of the given position is ignored.
void CarromBoardScript::place(Body& piece, vec3 position) const {
  Object& object = piece.object();
  object.setActive(true);
  object.setPosition({position.x, kRestHeight, position.z});
  object.setRotation(kNoTurn);
  piece.constraints = GameManager::basicConstraints;
  piece.setKinematic(true);
  setSolid(piece, true);
  if (const auto script = object.get<restrictYDirection>()) script->takeOutOfHole();
}

// --- Turns

void CarromBoardScript::setGameTimer(const CarromPlayerTurnStruct& turn) {
  // Milliseconds become seconds; a result below 1 makes secondsOfTurn use its usual 30.
  timeDifference = TimeParser::getTimeDifference(turn.m_timeoutEndTime) / 1000;
}

// retainShot says that the turn is mine. If it comes during a shot, the change is put off:
// isTurnReceived and isRetainShot are kept, and settle calls this again once the shot is over.
void CarromBoardScript::setPlayerTurn(bool retainShot) {
  if (gameManagerScript->isLocalMultiplayer) isSideOne = retainShot;
  game_.isTurnReceived = true;
  game_.isRetainShot = retainShot;
  handScriptRef->deactivaRotateAnimArrow();
  if (strikerBehaviorScript->strikerState != StrikerState::STRIKER_SHOT) {
    triggerEnterCheck::isFirstTouched = game_.isTurnReceived = isSlider = game_.isFinalShot = false;
    striker->setActive(true);
    hand->setActive(true);
    // Two sides with three colours each.
    std::fill_n(&restrictYDirection::pottedThisTurn[0][0], 6, 0);
    foulCarrommen.clear();
    pottedCarromMen.clear();
    samples_.clear();
    // A replay left running would go on moving bodies that the new turn puts in order.
    endReplay();
    shotTimer_ = 0;
    if (firstTurnOfTable()) {
      setFirstTurn(retainShot);
    } else {
      letFormationTurn(false);
      if (retainShot) Vibrate(kTurnVibration);
    }
    rePositionStriker();
  }
  game_.hasBegun = true;
  tellOfNewLook();
}

// Whoever has the first turn is side one, plays white where colours count and may turn the
// formation. The table exists here, as firstTurnOfTable has checked it.
void CarromBoardScript::setFirstTurn(bool retainShot) {
  isSideOne = retainShot;
  if (retainShot) {
    letFormationTurn(true);
    if (game_.isMyTurn) handScriptRef->offerRotation(true);
    Vibrate(kTurnVibration);
    navigator().SetPowerStrikerAndOppHUD(true);
  }
  if (!GameManager::isFreestyle) showNotice(retainShot ? "You Are white" : "You Are Black");
  turnView(CarromGame::getInstance()->CameraAngle);
}

void CarromBoardScript::rePositionStriker() {
  if (gameManagerScript->gameTypeEnum == MULTIPLAYER)
    contRepostionStrikerMultiplayer();
  else if (navigator().currentScreen != screenItendifier::MATCH_MAKING_SCREEN)
    contRepostionStriker(false);
}

void CarromBoardScript::contRepostionStriker(bool isResetBtnClicked) {
  // activeSelf asks for the piece's own switch, so a group that is merely hidden doesn't count as
  // cleared.
  const bool cleared = std::none_of(rigidBodies.begin(), rigidBodies.end(), [](const auto& body) {
    return body && isPiece(*body) && body->object().activeSelf();
  });
  if (cleared || isResetBtnClicked) {
    handScriptRef->PracticeModeTurnNumber = 0;
    resetCarrommenScript->syncCarrommenToInitialPos();
    handScriptRef->activateRotationAnimPractice();
  }
  // After a new formation the count goes from 0 to 1 and the arrow stays; from the second turn on
  // it is hidden.
  if (++handScriptRef->PracticeModeTurnNumber > 1) handScriptRef->deactivaRotateAnimArrow();
  timeDifference = kUsualTurn;
  game_.isRetainShot = true;
  prepareTurn();
  handScriptRef->InitializeResetOnTurnChangedPracticeMode(true);
  strikerBehaviorScript->resetPositionOnTurnPracticeMode();
  resetPositionInPracticeMode();
  handScriptRef->ResetOnTurnChangedPracticeMode(isResetBtnClicked);
  if (const auto play = level())
    play->resetCarrommenAfterTurn();
  else
    forEachBody(any, [](Body& body) { body.stop(); });
}

void CarromBoardScript::contRepostionStrikerMultiplayer() {
  carromenState = CarromenState::NO_STATE;
  prepareTurn();
  handScriptRef->InitializeResetingOnTurnChanged(game_.isRetainShot);
  strikerBehaviorScript->resetPositionOnTurnMultiplayerMode();
  RepositionStrikerAfterTurn();
  handScriptRef->resetOnTurnChangedMultiPlayerMode();
}

void CarromBoardScript::prepareTurn() {
  stillTime_ = 0;
  mayReport_ = true;
  Pot_CarromMen_Dictionary.clear();
  game_.TimerVal = 1;
  // The break lasts until a shot was made, my own or a replayed one; a turn that passes without a
  // shot leaves it open.
  if (std::exchange(game_.wasShot, false)) isBreak = false;
  resetCarrommenRotation();
}

// Pins every body with the usual constraints. GAME_READY in onFrame and ResetSliderProperty let
// them go again.
void CarromBoardScript::resetCarrommenRotation() {
  forEachBody(any, [](Body& body) {
    body.constraints = GameManager::basicConstraints;
    body.setKinematic(true);
    setSolid(body, true);  // a replay may have been left half-way
  });
}

void CarromBoardScript::resetPositionInPracticeMode() { goToBaseline(gameManagerScript->isPlayerOne); }

// On the near side I shoot from the near baseline, and the opponent from the far one.
void CarromBoardScript::RepositionStrikerAfterTurn() { goToBaseline(game_.isRetainShot == IsRotateCamera()); }

void CarromBoardScript::goToBaseline(bool near) {
  // The far place is the near one mirrored in z. The hand keeps its height and is turned by 180
  // degrees there.
  striker->setPosition(strikerBehaviorScript->initialPosition * vec3(1, 1, near ? 1 : -1));
  const vec3 place = handScriptRef->initialPosition;
  hand->setPosition({place.x, hand->position().y, near ? -kHandFromMiddle : kHandFromMiddle});
  hand->setAngles({0, near ? 0.f : 180.f, 0});
}

void CarromBoardScript::SetOppScoreBoard() {
  navigator().SetPowerStrikerAndOppHUD(false);
  if (handScriptRef->takesInput())
    handScriptRef->WaitToCallHorizontal();
  else
    handScriptRef->SetIsHighLighterOn(false);
}

void CarromBoardScript::Vibrate(std::int64_t milliseconds) {
  if (AppSettings::Instance().IsPlayerTurnVibrateEnabled)
    Platform::get().phone.call("Vibrate", {std::to_string(milliseconds)});
}

// --- What the table says

void CarromBoardScript::OnScoreUpdateListner(const ScoreUpdateStruct& update) {
  // The old fouls go first, or the sync would return them to the board; the new ones are placed by
  // setFoulFromScoreUpdate.
  if (CarromGame* table = CarromGame::getInstance()) table->foulCaromman.clear();
  SyncCarrommneToCurrentState();
  // A bare "%d" as the text asks for the queen's notice.
  if (update.foulText == "%d")
    showNotice("", inGameNotificationEnum::QUEEN_NOTIFY);
  else if (!update.foulText.empty())
    showNotice(update.foulText);
  endReplay();
  // Comes before the fouls, which take their pieces out of pottedList again.
  updateScore(update);
  setFoulFromScoreUpdate(update);
  updateScoreLabel();
}

void CarromBoardScript::updateScore(const ScoreUpdateStruct& update) {
  for (const PlayerInformation& player : update.playerInfo) {
    for (const int piece : player.pottedCaromman)
      if (!contains(game_.pottedList, piece)) game_.pottedList.push_back(piece);
    (MainApp::m_mainApp->isCurrentUser(player.playerJid.Str()) ? game_.myScore : game_.opponentScore) =
        player.playerScore;
  }
}

void CarromBoardScript::setFoulFromScoreUpdate(const ScoreUpdateStruct& update) {
  forEachBody(any, [](const Body& body) { setSolid(body, true); });
  if (CarromGame* table = CarromGame::getInstance()) {
    table->foulCaromman = update.foulCarrommen;
    table->foulCarommanPosition = update.foulCarrommenPosition;
  }
  for (const int piece : update.foulCarrommen) {
    std::erase(game_.pottedList, piece);
    returnToBoard(piece);
  }
}

void CarromBoardScript::onQueenPotChange(const QueenState& state) {
  const auto& hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  if (!GameManager::isFreestyle && state.QueenStateStr == "queen_success" && hud) hud->ActieWinOverlLay();
}

void CarromBoardScript::syncGame() {
  const CarromGame& table = *CarromGame::getInstance();
  MainApp& app = *MainApp::m_mainApp;
  for (const auto& [seat, player] : table.activePlayers)
    if (!app.isCurrentUser(player->contact->FriendJid->Str())) app.opponentPlayer = player;
  isBreak = false;
  syncCarrommenState();
  // isSideOne and the rules must be settled before SyncScoreAnim, which picks my side by them.
  isSideOne = IsRotateCamera();
  turnView(table.CameraAngle);
  const auto& turn = table.m_currentPlayerTurnInfo;
  // The whole length of the turn, not what is left of it, to match a ring that prepareTurn starts
  // at full.
  timeDifference = (turn.m_timeoutEndTime - turn.m_timeoutStartTime) / 1000;
  // A name that fits no rule set leaves isFreestyle as it was.
  if (const RuleSet* named = findRuleSet(&RuleSet::word, std::string_view(table.gameType_)))
    GameManager::isFreestyle = !named->byColour;
  // There must be a rule set for either value of byColour.
  const RuleSet& rules = *findRuleSet(&RuleSet::byColour, !GameManager::isFreestyle);
  syncPots(rules);
  SyncScoreAnim(rules);

  // setFirstTurn reads isMyTurn, so it is set before setPlayerTurn runs.
  game_.isMyTurn = app.isCurrentUser(turn.m_player);
  navigator().SetIsMyTurn(game_.isMyTurn);
  setPlayerTurn(game_.isMyTurn);
  navigator().SetPowerStrikerAndOppHUD(game_.isMyTurn);
  if (game_.isMyTurn && firstTurnOfTable()) handScriptRef->offerRotation(true);
}

void CarromBoardScript::syncPots(const RuleSet& rules) {
  restrictYDirection::ReInitializeScore();
  auto& potted = restrictYDirection::potted;
  for (const auto& [seat, player] : CarromGame::getInstance()->activePlayers) {
    const bool mine = seat == 1;
    if (rules.byColour && mine && player->pottedCaromman.size() == kAllButTheLast) isQueenCover = true;
    for (const int piece : player->pottedCaromman) {
      hide(piece);
      game_.pottedList.push_back(piece);
      // Where colours count the queen stays out of these counts; in freestyle she is counted, and
      // only the striker is left out.
      if (piece >= (rules.byColour ? kQueen : kStriker)) continue;
      const int colour = piece < kFirstBlack ? restrictYDirection::kWhite
                         : piece < kQueen    ? restrictYDirection::kBlack
                                             : restrictYDirection::kRed;
      // Where colours count, a piece is its owner's, whoever pocketed it.
      ++potted[rules.byColour ? colour : !mine][colour];
    }
  }
}

void CarromBoardScript::SyncScoreAnim(const RuleSet& rules) {
  const auto score = [&](int side) {
    const auto& [white, black, queen] = restrictYDirection::potted[side];
    return white * rules.white + black * rules.black + queen * rules.queen;
  };
  const int mine = rules.byColour && !isSideOne;
  game_.myScore = score(mine);
  game_.opponentScore = score(!mine);
  updateScoreLabel();
}

// --- Not reached by any flow

void CarromBoardScript::setCarrommenKinematic() {
  forEachBody(isPiece, [](Body& body) { body.setKinematic(true); });
}
void CarromBoardScript::setCarrommenDynamic() { forEachBody(isPiece, letGo); }

}  // namespace carrom
