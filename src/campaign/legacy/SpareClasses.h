// The game runs its levels by the modes of `campaign/modes` today.
#pragma once

#include <map>

#include "engine/widgets/Text.h"
#include "records/CampaignRecords.h"
#include "ui/Script.h"

// What belongs to the campaign's modes, but is made or called by no flow.
namespace carrom {

class SinglePlayerCampaignManager;

// Kinds of levels that have no rules.
struct PointShotMode {};
struct PocketDurationShotPotTimerMode {};
struct PocketQuantityColorShot {};
struct TrickMode {
  Ref<SinglePlayerCampaignManager> singlePlayerCampaignManagerref;
};
struct QueenCoverShotMode {
  Ref<SinglePlayerCampaignManager> singlePlayerCampaignManagerref;
};
struct PocketPointMode {
  Ref<SinglePlayerCampaignManager> singlePlayerCampaignManagerref;
  int pocketcounter = 0;
};
class PotTimer : public Component {};

// Sets the count of a level's shots to 0 whenever it is shown or hidden.
class StartCarromenCounter : public Component {
 public:
  Ref<Object> singlePlayerCampaignManager;
  Ref<SinglePlayerCampaignManager> singlePlayerManagerScriptRef;
  int numberOfShotsRestriction = 0;  // 10 when it starts with none
  bool isStartCalled = false;

 protected:
  void onStart() override;
  void onEnable() override;
  void onDisable() override;

 private:
  Sequence waitForManager();
};

// For each region, the numbers of its slots in a random order.
struct RandomNumberGeneratorForSinglePlayerMode {
  std::map<int, std::vector<int>> dictionaryOfrandomNumberListForRegion;

  RandomNumberGeneratorForSinglePlayerMode(int sizeOfDictionary, int lengthofInsideRandomNumbers);
  static void ShuffleInPlace(std::vector<int>& list);  // none keeps its place
  int generateNewRandom(int regionNumber) const {
    return dictionaryOfrandomNumberListForRegion.at(regionNumber).at(0);
  }
  void removeNumber(int regionNumber, int n);
};

// Finds the objects below its own by their names.
class GamePlayUIComponent : public Component {
 public:
  bool IsUIElement = false;

  Ref<Object> ReturnDirectChildObject(const std::string& name) const { return object().child(name); }
  Ref<Object> ReturnSecondChildObject(const std::string& name) const;  // a grandchild

 protected:
  void onDisable() override { IsUIElement = false; }
};

// A HUD of loose labels, of which each kind of level shows some.
class GamePlayUIRef : public Component {
 public:
  using Kind = SinglePlayerCampaignGameType;
  static inline Ref<GamePlayUIRef> Instance;

  Ref<Text> timerLabel, carrommenPotCounter, shotCounter, scoreCounter;
  std::vector<Ref<Object>> potHighlighters;
  std::vector<Ref<Text>> particularPotCarromenCounterLabels;
  std::map<Kind, Ref<Text>> modeLabels;  // the name of each

  void deactivateAllSinglePlayerUI();
  void activateTimerMode() { activate(Kind::TIMER_MODE, "TC"); }
  void activateShotMode() { activate(Kind::SHOT_MODE, "TCS"); }
  void activateSequenceMode() { activate(Kind::SEQUENCE_MODE, "TC"); }
  void activateSequenceShotMode() { activate(Kind::SEQUENCE_SHOT_MODE, "TCS"); }
  void activatePointMode() { activate(Kind::POINT_MODE, "TCP"); }
  void activatePocketMode() { activate(Kind::POCKET_MODE, "TC"); }
  void activatePocketShotMode() { activate(Kind::POCKET_SHOT_MODE, "TCS"); }
  void activatePocketDurationShotMode() { activate(Kind::POCKET_DURATION_SHOT, "TCS"); }
  void activatePocketSequenceMode() { activate(Kind::POCKET_SEQUENCE_MODE, "TCS"); }
  void activatePocketSequencePotTimerMode() { activate(Kind::POCKET_SEQUENCE_POT_TIMER_MODE, "TS"); }
  void activatePocketQuantityColorMode() { activate(Kind::POCKET_QUANTITY_COLOR, "TCQ"); }
  void activateQueenCoverMode() { activate(Kind::QUEEN_COVER, "TC"); }
  void highLightPots(const std::vector<int>& pockets);
  void highLightPotsAndStartPortTimer(const std::vector<int>& pockets, int /*timerNumberToBeActivated*/) {
    highLightPots(pockets);
  }

 protected:
  void onStart() override { Instance = this; }

 private:
  void activate(Kind kind, std::string_view counters);
  void showCounters(std::string_view counters);  // Time, Carrom men, Shots, Points, the Quotas
};

}  // namespace carrom
