#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "base/Missing.h"
#include "base/Notifying.h"

// The single-player campaign: worlds, their levels with goals, limits and the pieces at the start, and the
// player's place in it. The whole tree is kept in a record file. Levels, worlds and pockets count from 1.
namespace carrom {

enum class SinglePlayerCampaignGameType {  // kept in files by number: new ones go to the end
  TIMER_MODE,
  SHOT_MODE,
  SEQUENCE_MODE,
  POINT_MODE,
  POCKET_MODE,
  POCKET_DURATION_SHOT,
  POCKET_SEQUENCE_MODE,
  POCKET_SEQUENCE_POT_TIMER_MODE,
  SEQUENCE_SHOT_MODE,
  TRICK_MODE,
  POCKET_SHOT_MODE,
  POCKET_QUANTITY_COLOR,
  QUEEN_COVER,
  POINT_SHOT_MODE,
  POCKET_QUANTITY_COLOR_SHOT,
  QUEEN_COVER_SHOT,
  POCKET_POINT_MODE,
  POCKET_SHOT_POT_TIMER
};

// How many pieces of each colour must go into a pocket.
struct AssociatedCarromensWithPot {
  int numberOfWhiteCarromenRestricted = 0;
  int numberOfBlackCarromenRestricted = 0;
};

// The pieces at the start of a level: each lies in a slot of a region of the board.
struct CarromenData {
  std::string carromenType;  // "white", "black" or "queen"
  int carromenPositionsData = 0;
};
struct RegionBean {
  int regionNumber = 0;
  std::vector<CarromenData> carromenPositionsData;
};
struct RegionBeanData {
  std::vector<RegionBean> regionBeanlist;
};
struct CarromenPositionData {
  int regionNumber = 0;
  int carromenPositionInRegion = 0;
};

struct SinglePlayerCampaignInfoData {  // a level
  int mode_id = 0;                     // its mode's number in the level file
  std::string gameModeName;
  int starRating = 0;
  int levelNumber = 0;  // within its world
  float raylength = 0;  // of the aim line
  int TotalTimeAllocated = 0;
  int NumberOfCarromensToWin = 0;
  int NumberOfShots = 0;
  int NumberOfWhiteCarromens = 0;  // these three count the pieces at the start
  int NumberOfBlackCarromens = 0;
  int NumberOfQueen = 0;
  int ScoreRestrictor = 0;                            // points to reach
  std::map<int, std::vector<int>> ArrayOfPotsActive;  // the open pockets at each step
  std::vector<int> ArrayOfTimersForPockets;           // seconds
  std::map<int, AssociatedCarromensWithPot> DictionaryOfPotsAssociatedWithCarromens;  // by pocket
  RegionBeanData regionBeanData;
  bool NeedToUpdateServer = false;  // the service doesn't know the result yet
  int worldNumberLevelBelongsTo = 0;
  SinglePlayerCampaignGameType ModeType = SinglePlayerCampaignGameType::TIMER_MODE;
  bool IsCurrentLevel = false;

  bool checksForData() const {  // all pieces at the start are to be potted
    return std::int64_t{NumberOfWhiteCarromens} + NumberOfBlackCarromens + NumberOfQueen ==
           NumberOfCarromensToWin;
  }
};

struct SinglePlayerCampaignWorld : Notifying {
  std::string timerMode = "timerMode";
  Property<SinglePlayerCampaignGameType> ModeType{*this, "ModeType"};
  Property<Handles<SinglePlayerCampaignInfoData>> LevelDataList{*this, "Level"};
  Property<int> worldNumber{*this, "worldNumber"};

  static SinglePlayerCampaignGameType GetModeType(const std::string& /*name*/) {
    return SinglePlayerCampaignGameType::TIMER_MODE;
  }
};

// The rules of each mode, shown before a level.
struct ModeDescriptionData {
  int mode_id = 0;
  std::string mode_description;
  bool operator==(const ModeDescriptionData&) const = default;
};
struct AllModeDescription {
  std::vector<ModeDescriptionData> modeDescriptionDataList;
  bool operator==(const AllModeDescription&) const = default;
};

struct SinglePlayerCampaignInfo : Notifying {  // the whole campaign
  Property<Handles<SinglePlayerCampaignWorld>> World{*this, "World"};
  Property<int> worldCount{*this, "worldCount"};
  Property<int> PLayedCount{*this, "PLayedCount"};
  Property<std::string> HashKey{*this, "HashKey"};
  Handles<SinglePlayerCampaignWorld>
      WorldUpdate;  // worlds with levels whose results the service doesn't know
  Property<AllModeDescription> AllModeDescriptionData{*this, "AllModeDescriptionData"};
  int CurrentLevel = 1;
  int CurrentWorld = 1;
  bool UpdatedFromServer = true;
};

// What it costs to skip a level of a world, in diamonds; both ends of a range belong to it.
struct SkipLevelStruct {
  int minLevel = 0;
  int maxLevel = 0;
  int gems = 0;
};
struct SkipLevelWorldStruct {
  int worldNumber = 0;
  std::vector<SkipLevelStruct> skipLevelStructList;
};

struct LevelStarRatingStruct {
  int worldNumber = 0, LevelNumber = 0, StarRating = 0;
};

}  // namespace carrom
