/*
 * Writes game data to the detailed log as plain lines of text. One entry point lists the global
 * leaderboard held in memory; the other loads the saved campaign and goes through its modes, then
 * its worlds and their levels. Both only read, and do nothing when their data is absent.
 * Everything passes through line, which makes one log entry of each call.
 */
#include <locale>
#include <sstream>

#include "app/MainApp.h"
#include "base/Log.h"
#include "campaign/levels/Progress.h"
#include "records/Serializer.h"
#include "shell/navigation/ScreenSwitcherScript.h"

// What the navigator writes to the detailed log for whoever looks into a fault.
namespace carrom {
namespace {

// Joins its arguments without separators, so callers put the spaces and commas in their own words.
template <class... Words>
void line(const Words&... words) {
  std::ostringstream text;
  // A global locale may group digits; the classic one keeps 12500 from becoming "12,500".
  text.imbue(std::locale::classic());
  (text << ... << words);
  logDetail(text.str());
}

void report(const SinglePlayerCampaignInfoData& level) {
  line("Level ", level.levelNumber, " of world ", level.worldNumberLevelBelongsTo, ": ", level.gameModeName,
       ", mode ", level.mode_id, ", type ", static_cast<int>(level.ModeType));
  // Flags come out as 1 or 0, since the stream isn't set to write words for them.
  line("  stars ", level.starRating, ", current ", level.IsCurrentLevel, ", unsent ",
       level.NeedToUpdateServer);
  line("  aim line ", level.raylength, ", seconds ", level.TotalTimeAllocated, ", shots ",
       level.NumberOfShots, ", pieces to pot ", level.NumberOfCarromensToWin, ", points ",
       level.ScoreRestrictor);
  line("  white ", level.NumberOfWhiteCarromens, ", black ", level.NumberOfBlackCarromens, ", queen ",
       level.NumberOfQueen);
  // A step with several pockets gives a line for each, and one with none leaves no trace.
  for (const auto& [step, pockets] : level.ArrayOfPotsActive)
    for (const int pocket : pockets) line("  step ", step, " opens pocket ", pocket);
  for (const int time : level.ArrayOfTimersForPockets) line("  pocket timer ", time);
  for (const auto& [pocket, takes] : level.DictionaryOfPotsAssociatedWithCarromens)
    line("  pocket ", pocket, " takes white ", takes.numberOfWhiteCarromenRestricted, ", black ",
         takes.numberOfBlackCarromenRestricted);
  for (const RegionBean& region : level.regionBeanData.regionBeanlist)
    for (const CarromenData& piece : region.carromenPositionsData)
      line("  region ", region.regionNumber, ", slot ", piece.carromenPositionsData, ": ",
           piece.carromenType);
}

}  // namespace

void ScreenSwitcherScript::OnGlobalLeaderBoardListClicked() {
  const auto core = MainApp::m_mainApp;
  if (!core || !core->GlobalLeaderBoard) return;
  for (const auto& row : *core->GlobalLeaderBoard)
    line(row->Name(), ": wins ", row->totalWins(), ", losses ", row->totalLoses(), ", streak ",
         row->winStreak(), ", pots ", row->potScored());
}

void ScreenSwitcherScript::onXmlHelperClicked() {
  // Read afresh from the cache file at each call, so the log shows what was saved, not what has
  // changed in memory since.
  const auto saved = Serializer::Load<SinglePlayerCampaignInfo>(campaignCacheFile());
  if (!saved) return;
  for (const ModeDescriptionData& mode : saved->AllModeDescriptionData().modeDescriptionDataList)
    line("Mode ", mode.mode_id, ": ", mode.mode_description);
  for (const auto& world : saved->World()) {
    line("World ", world->worldNumber(), ", type ", static_cast<int>(world->ModeType()));
    for (const auto& level : world->LevelDataList()) report(*level);
  }
}

}  // namespace carrom
