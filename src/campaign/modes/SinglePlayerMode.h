#pragma once

#include <array>

#include "campaign/FrameTimers.h"
#include "campaign/LevelManager.h"
#include "campaign/levels/Progress.h"
#include "campaign/modes/ModeRules.h"

namespace carrom {

class SinglePlayerCampaignManager;

// What a level has last told its HUD.
struct LevelTexts {
  struct Quota {
    std::string white, black;
  };
  std::string TimerValue_, CarromenValue_, ShotValue_, ScoreValue_;
  std::array<Quota, ModeRules::kPockets> textToShowForPot;
};

// How a level has ended, for the service's ledger.
struct SinglePlayerLedgerStruct {
  float currentTime = 0, totalTime = 0;
  int stars = 0;
  int shotsPlayed = 0, totalShots = 0;
  int CarromenPotted = 0, totalCarromen = 0;
  std::string result;  // "win" or "Loose"
  int CurrentLevel = 0;
};

// One campaign level on the board: lays its pieces out, judges each shot by its row of `ModeRules`, and ends
// it. Pieces are numbered from 1: the white ones, the black ones, then the queen. The pockets are numbered
// from the far right one, against the clock.
class SinglePlayerMode : public LevelMode, public LevelTexts {
 public:
  enum class ReasonLoose { TIME_OVER, SHOTS_OVER, WIN };
  using Level = Handle<SinglePlayerCampaignInfoData>;
  static constexpr int kNoPocket = -1;
  static constexpr const char *LooseTimerHeading = "You Loose", *LooseTimerInsideContent = "Time is Over";
  static constexpr const char *LooseShotHeading = "You Loose", *LooseShotInsideContent = "Shots are Over";

  SinglePlayerMode(const ModeRules& itsRules, Level singlePlayerCampaignInfoPassed);

  const ModeRules& rules;
  const Level singlePlayerCampaignInfo;
  const std::string levelOwner = campaignOwner;  // whose record was in use when the level began
  const RegionBeanData& regionBeanData = singlePlayerCampaignInfo->regionBeanData;
  const std::map<int, std::vector<int>>& ArrayOfPotsActive = singlePlayerCampaignInfo->ArrayOfPotsActive;
  const float timeAllowed = static_cast<float>(singlePlayerCampaignInfo->TotalTimeAllocated);
  const int potCarrommenToWinCount = singlePlayerCampaignInfo->NumberOfCarromensToWin;
  const int shotRestriction = singlePlayerCampaignInfo->NumberOfShots;
  const int scoreRestrictor = singlePlayerCampaignInfo->ScoreRestrictor;
  std::vector<vec3> positions;  // where each piece starts

  FrameCountdown m_Timer{timeAllowed};
  int numberOfShotsByPlayer = 0;
  int Score = 0;
  ReasonLoose reasonLoose = ReasonLoose::TIME_OVER;

  int pocketcounter = 0;  // the step of the open pockets; after the level's last comes its first again
  std::vector<int> IndexOfPotActive{1, 2};
  int flagForPocketModeOnlyIndexOfPocket = kNoPocket;  // of the last fall
  std::map<int, int> numberOfWhiteCarromenPottedInParticularPot, numberOfBlackrCarromenPottedInParticularPot;

  // --- While it is played

  void updateGame() override { letTimePass(frameTime()); }
  void letTimePass(float seconds);
  void drawUI();             // the values beside the board
  void markPockets() const;  // the open ones
  void SetCarrommentPotted(Object& piece, vec3 position) override;
  void OnCarrommenPotted(const std::string& carrommenPottedName) override;
  bool hasRoom(int pocket, int number) const;  // its quota would take that piece

  // --- After a shot, in this order

  void checkForFoul();
  void CheckCarromRulesInsideUpdate();  // also when the time runs out between two shots
  void storeQuotas();                   // an undo returns to them

  void resetCarromBoardState() override;
  void OnModeDisable() override;

  // --- The end

  void OnWin();
  void OnLoose(const std::string& heading, const std::string& content, ReasonLoose reason);
  static int starsFor(float seconds, float allowed);

  void clearOldValuesforNumberOfwhiteandBlackcarromenPotted();

  // No flow reaches these.
  SinglePlayerMode();  // of no level: it has no pieces, and an empty object for a striker
  std::vector<vec3> savedVelocity, savedAngularVelocity;  // a zero for each piece
  void removeWithTimer();                                 // leaves the board, and hears no more of its time
  void PositionCarromen() {}
  void setGameRules() {}
  void resetGame() { m_Timer.Reset(timeAllowed, true); }
  void OnShotCompleted(int shots) { numberOfShotsByPlayer = shots; }
  void commoncodeForLoose(const SinglePlayerLedgerStruct&) {}
  static int randInt(int min, int max);  // below `max`
  void printCarromenPotted() const;
  void printCarromenPositions() const;
  void printSinglePlayerCampaignInfoBeforeSaving() const;
  void strikerPotted() const;

 private:
  void logicForCreatingPositions();
  void InitializeCarromen();
  void Initialized();
  void setPocketTimers();
  void M_Timer_OnComplete();
  void m_Timer_pot1_OnComplete() { startPocketTimer(1); }
  void m_Timer_pot2_OnComplete() { startPocketTimer(2); }
  void m_Timer_pot3_OnComplete() { startPocketTimer(3); }
  void m_Timer_pot4_OnComplete() { startPocketTimer(0); }
  void startPocketTimer(std::size_t next);  // and opens the next pockets

  bool isWhite(int number) const { return number <= singlePlayerCampaignInfo->NumberOfWhiteCarromens; }
  void settingFlagForPocketRelatedMode(vec3 position);
  void CalculatePoints(int nameOfCarromenPotted);
  void CarromBelongsToThisPocket(int nameOfCarromenPotted);
  void SetGoatieToItsPositionIfFoul(int indexOfCarromenPotted, const char* why);  // it no longer counts
  void SetGoatieToItsPositionIfFoulForPocketMode(int number) {
    SetGoatieToItsPositionIfFoul(number, "Not a marked pocket");
  }
  void HighLightCarromen(int NameOfGoatieToBeHighlighted) const;  // by its place in `Goatie`
  void PotActive(std::vector<int> pockets) { IndexOfPotActive = std::move(pockets); }
  void openStep(int step);

  std::vector<int> earlyPots() const;  // whose numbers are above the count of the pots
  bool putEarlyPotsBack();             // whether there were any
  void judgePocket();
  void decide();

  SinglePlayerLedgerStruct ledgerOf(std::string result) const;
  void commoncodeForWin(const SinglePlayerLedgerStruct& structs);
  void commonCodeForLoose() const { tellAnalytics("Single_Player_Campaign_Level_Fail "); }
  void tellAnalytics(const std::string& event) const;
  void PostLedgerDataToServer(SinglePlayerLedgerStruct structs) const;
  static void saveSinglePlayerCampaignInfoAfterWin();

  Ref<SinglePlayerCampaignManager> singlePlayerCampaignManagerref;
  Subscription timeOver_;
  std::array<FrameCountdown, ModeRules::kPockets> m_Timer_pot;  // one runs at a time
  std::map<int, int> whiteBeforeShot_, blackBeforeShot_;
};

// The modes by their names.
template <SinglePlayerCampaignGameType type>
struct ModeOf : SinglePlayerMode {
  explicit ModeOf(Level level) : SinglePlayerMode(*findRules(type), std::move(level)) {}
};
using TimerMode = ModeOf<SinglePlayerCampaignGameType::TIMER_MODE>;
using ShotMode = ModeOf<SinglePlayerCampaignGameType::SHOT_MODE>;
using SequenceMode = ModeOf<SinglePlayerCampaignGameType::SEQUENCE_MODE>;
using PointMode = ModeOf<SinglePlayerCampaignGameType::POINT_MODE>;
using PocketMode = ModeOf<SinglePlayerCampaignGameType::POCKET_MODE>;
using PocketDurationShotMode = ModeOf<SinglePlayerCampaignGameType::POCKET_DURATION_SHOT>;
using PocketSequenceMode = ModeOf<SinglePlayerCampaignGameType::POCKET_SEQUENCE_MODE>;
using PocketSequencePotTimerMode = ModeOf<SinglePlayerCampaignGameType::POCKET_SEQUENCE_POT_TIMER_MODE>;
using SequenceShotMode = ModeOf<SinglePlayerCampaignGameType::SEQUENCE_SHOT_MODE>;
using PocketShot = ModeOf<SinglePlayerCampaignGameType::POCKET_SHOT_MODE>;
using PocketQuantityColor = ModeOf<SinglePlayerCampaignGameType::POCKET_QUANTITY_COLOR>;
using QueenCoverMode = ModeOf<SinglePlayerCampaignGameType::QUEEN_COVER>;

}  // namespace carrom
