/*
 * Feeds readLevelFile with the packaged level file and with small texts built from nested tags,
 * and checks the levels that come out or the error that is thrown. The helpers each write one
 * element, and fileWith puts a valid level around whatever a test adds. A bad case therefore
 * differs from a good file by its addition alone. The packaged file is checked as a campaign too:
 * its layouts, the change of modes and the growth of the goals.
 */
#include <gmock/gmock.h>

#include <set>

#include "base/Text.h"
#include "campaign/levels/LevelFile.h"
#include "campaign/levels/Progress.h"
#include "campaign/modes/ModeRules.h"
#include "engine/system/Assets.h"

namespace carrom {
namespace {

using namespace ::testing;

std::string tag(const std::string& name, const std::string& content) {
  return "<" + name + ">" + content + "</" + name + ">";
}
std::string tag(const std::string& name, int value) { return tag(name, std::to_string(value)); }
// Each call writes a whole region list with one piece, so a level with several pieces holds
// several lists, which the reader has to join.
std::string man(const std::string& colour, int slot, int region = 2) {
  return tag("regionlist",
             tag("r", tag("number", region) + tag("carromen", tag("typeofcarromen", colour) +
                                                                  tag("positionofcarromeninregion", slot))));
}
// The index counts from 0 and the pocket from 1, so step(0, 5) names a fifth pocket.
std::string step(int index, int pocket) {
  return tag("listofpotsactive", tag("s", tag("index", index) + tag("potnumber", pocket)));
}
std::string goal(int pieces) { return tag("numberofcarromenstowin", pieces); }

// A timer level with one piece, and whatever follows.
std::string fileWith(const std::string& more) {
  // What a test appends comes after these values, and a repeated single value replaces the earlier
  // one. That is how goal(2) overrides the goal(1) written here.
  const std::string level =
      tag("levelnumber", 1) + tag("totaltimeallocated", " +60 ") + goal(1) + man("white", 1);
  return tag("any", tag("worlds", "<!-- a note -->" + tag("w", "<!-- another -->" + tag("l", level + more))));
}

TEST(LevelFile, ThePackagedOneIsAWholeCampaign) {
  const auto record = readLevelFile(engine::readAsset(kPackagedLevelFile).value());
  const auto levels = levelsOf(*record);
  ASSERT_EQ(record->worldCount(), 1);
  ASSERT_GE(levels.size(), 60u);
  // A layout is the set of its region and slot pairs without the colours, so two levels that
  // differ in colour alone would count as the same.
  std::set<std::set<std::pair<int, int>>> layouts;
  std::map<int, std::vector<int>> piecesByMode;
  int modeBefore = -1;
  for (const auto& level : levels) {
    SCOPED_TRACE(level->levelNumber);
    std::set<std::pair<int, int>> slots;
    for (const auto& [region, pieces] : level->regionBeanData.regionBeanlist)
      for (const auto& piece : pieces) slots.emplace(region, piece.carromenPositionsData);
    EXPECT_TRUE(layouts.insert(slots).second);
    // exchange hands back the mode of the level before while it stores this one, so two neighbours
    // with the same mode fail. The -1 lets the first level pass.
    EXPECT_NE(std::exchange(modeBefore, level->mode_id), level->mode_id);
    piecesByMode[level->mode_id].push_back(level->NumberOfCarromensToWin);
    for (const auto& [index, pockets] : level->ArrayOfPotsActive) EXPECT_THAT(pockets, Contains(Le(2)));
    if (rulesOfId(level->mode_id).order == ModeRules::kCover) {
      EXPECT_EQ(level->NumberOfWhiteCarromens, 1);
    }
    EXPECT_THAT(record->AllModeDescriptionData->modeDescriptionDataList,
                Contains(Field(&ModeDescriptionData::mode_id, level->mode_id)));
  }
  EXPECT_GE(piecesByMode.size(), 12u);
  // The numbers were gathered in the order of the levels, so front is a mode's earliest goal. A
  // mode with a single level would fail, as its front is its back.
  for (const auto& [mode, pieces] : piecesByMode) EXPECT_LT(pieces.front(), pieces.back()) << mode;
}

TEST(LevelFile, PassesOverWhatIsNoEntryAndTakesTheLastValue) {
  const auto record =
      readLevelFile(fileWith(tag("mode_id", 1) + tag("mode_id", 9) + tag("numberofshots", 3) + step(0, 2) +
                             tag("listofpotsactive", tag("s", tag("potnumber", 4))) +
                             tag("listoftimersforpockets", tag("other", "x") + tag("timerforpot", 20))));
  ASSERT_THAT(levelsOf(*record), SizeIs(1));
  const auto level = levelNumbered(*record, 1);
  EXPECT_EQ(level->ModeType, SinglePlayerCampaignGameType::POCKET_SHOT_MODE);
  // The file has " +60 ", so blanks and a plus sign are no error in a number.
  EXPECT_EQ(level->TotalTimeAllocated, 60);
  EXPECT_THAT(level->ArrayOfPotsActive, ElementsAre(Pair(0, ElementsAre(2))));
  EXPECT_THAT(level->ArrayOfTimersForPockets, ElementsAre(20));
}

TEST(LevelFile, OneBadLevelFailsItAll) {
  std::string crowd = goal(20);
  // Gives 19 different slots, such as 1 to 9 in steps of 2, then 23 to 31. With the white piece of
  // fileWith that makes 20, which agrees with goal(20), so the count itself is what fails.
  for (int i = 0; i < 19; ++i) crowd += man("black", 1 + i % 5 * 2 + i / 5 * 22, 5);
  const std::pair<std::string, const char*> cases[] = {
      {"<open>", "well-formed"},
      {tag("raylength", "1.5"), "raylength"},
      {tag("levelnumber", 2), "another number"},
      {goal(2), "differ"},
      {goal(2) + man("White", 5), "differ"},
      {goal(2) + man("black", -1), "differ"},
      {crowd, "1 to 19"},
      {goal(2) + man("black", 155), "no such slot"},
      {goal(2) + man("black", 5, 7), "no such slot"},
      {goal(2) + man("black", 1), "on each other"},
      {goal(2) + man("black", 2), "on each other"},
      {tag("totaltimeallocated", 0), "no time"},
      {tag("mode_id", 1), "no shots"},
      {tag("mode_id", 3), "points"},
      {tag("mode_id", 3) + tag("scorerestrictor", 21), "points"},
      {tag("mode_id", 4), "no pockets"},
      {tag("mode_id", 4) + step(1, 1), "step"},
      {tag("mode_id", 4) + step(0, 5), "step"},
      {step(0, 1) + step(0, 2), "twice"},
      {tag("mode_id", 7) + step(0, 1), "timer"},
      {tag("mode_id", 10), "quota"},
      {tag("mode_id", 11), "covers"},
  };
  for (const auto& one : cases)
    EXPECT_THAT([&] { readLevelFile(fileWith(one.first)); },
                ThrowsMessage<std::runtime_error>(HasSubstr(one.second)))
        << one.first;
  // Without a single level there is nothing to play, so an empty file fails as well.
  EXPECT_THROW(readLevelFile("<any/>"), std::runtime_error);
  EXPECT_THROW(readLevelFile("<any><worlds/></any>"), std::runtime_error);
}

}  // namespace
}  // namespace carrom
