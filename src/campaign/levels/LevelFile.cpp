/*
 * Turns the XML text of a campaign into records and refuses one whose levels couldn't be set out
 * and won. Reading is lenient: a missing number becomes 0 or `kAbsent`, and incomplete entries are
 * dropped. `checkLevels` then goes over the finished record and needs nothing from the XML, so
 * what reading let through is judged there. A failed check throws from `require`, and
 * `checkLevels` puts the number of the level before the message. The element lists hold plain
 * pointers into the parsed document, so the root in `readLevelFile` must outlive them.
 */
#include "campaign/levels/LevelFile.h"

#include <algorithm>
#include <stdexcept>

#include "board/BoardSize.h"
#include "campaign/levels/Progress.h"
#include "campaign/levels/RegionData.h"
#include "campaign/modes/ModeRules.h"
#include "xmpp/Fields.h"

namespace carrom {
namespace {

using Level = SinglePlayerCampaignInfoData;
using Elements = std::vector<const XmlElement*>;

// Marks a missing key or position, where 0 could be a real value. A written -1 counts as missing
// too.
constexpr int kAbsent = -1;
constexpr int kMostPieces = 19;  // the next number is the striker's
constexpr int kPockets = ModeRules::kPockets;

// The condition is worked out before the call, so a test that guards another must stand before it
// in the same `&&` or in an earlier `require`.
void require(bool holds, const std::string& otherwise) {
  if (!holds) throw std::runtime_error(otherwise);
}

// --- Reading

// The children of that name, or of any.
Elements children(const XmlElement& parent, std::string_view name = {}) {
  Elements found;
  for (const auto* child = parent.FirstElement(); child; child = child->NextElement())
    if (name.empty() || child->Name().LocalPart() == name) found.push_back(child);
  return found;
}

// The entries of all lists of that name.
Elements entries(const XmlElement& parent, std::string_view list, std::string_view name = {}) {
  // Joins the lists in document order: two lists with 2 and 3 entries give 5. No such list gives
  // an empty result, not an error.
  Elements found;
  for (const auto* one : children(parent, list))
    std::ranges::copy(children(*one, name), back_inserter(found));
  return found;
}

std::vector<int> numbers(const Elements& elements) {
  std::vector<int> all;
  for (const auto* one : elements)
    all.push_back(Reader::exactly<int>(one->Name().LocalPart(), one->BodyText()));
  return all;
}

// Of several values the last one counts.
int number(const XmlElement& parent, std::string_view name, int absent = 0) {
  // Converts all values of that name, so the earlier ones go through `Reader::exactly` as well,
  // though the last is returned.
  const std::vector<int> all = numbers(children(parent, name));
  return all.empty() ? absent : all.back();
}
std::string text(const XmlElement& parent, std::string_view name) {
  const Elements all = children(parent, name);
  return all.empty() ? "" : all.back()->BodyText();
}

template <class Value>
void addEntry(std::map<int, Value>& to, int key, Value value) {
  // An entry without a key is dropped without a word, since the test stops before `emplace`. A key
  // that is already there makes `emplace` report false, which throws instead of keeping either
  // value.
  require(key == kAbsent || to.emplace(key, std::move(value)).second, "a list has an entry twice");
}

void readRegion(const XmlElement& element, Level& level) {
  RegionBean region{number(element, "number", kAbsent), {}};
  for (const auto* one : children(element, "carromen")) {
    const CarromenData piece{text(*one, "typeofcarromen"),
                             number(*one, "positionofcarromeninregion", kAbsent)};
    // Adds 1 or 0. The colour is counted before the position is looked at, so a coloured piece
    // without a position, or in a region dropped below, makes the totals differ from the layout
    // and `checkLayout` rejects the level.
    level.NumberOfWhiteCarromens += piece.carromenType == "white";
    level.NumberOfBlackCarromens += piece.carromenType == "black";
    level.NumberOfQueen += piece.carromenType == "queen";
    if (piece.carromenPositionsData != kAbsent) region.carromenPositionsData.push_back(piece);
  }
  if (region.regionNumber != kAbsent && !region.carromenPositionsData.empty())
    level.regionBeanData.regionBeanlist.push_back(std::move(region));
}

Handle<Level> readLevel(const XmlElement& element, int world) {
  static constexpr std::pair<const char*, int Level::*> kNumbers[] = {
      {"mode_id", &Level::mode_id},
      {"starrating", &Level::starRating},
      {"levelnumber", &Level::levelNumber},
      {"totaltimeallocated", &Level::TotalTimeAllocated},
      {"numberofcarromenstowin", &Level::NumberOfCarromensToWin},
      {"numberofshots", &Level::NumberOfShots},
      {"scorerestrictor", &Level::ScoreRestrictor}};
  const auto made = make<Level>();
  Level& level = *made;
  // `mode_id` must be filled here before `rulesOfId` looks it up below. A missing element leaves
  // 0, which `checkLevel` refuses where the mode needs more, as for the time.
  for (const auto& [name, field] : kNumbers) level.*field = number(element, name);
  level.worldNumberLevelBelongsTo = world;
  level.ModeType = rulesOfId(level.mode_id).type;
  level.gameModeName = text(element, "gamemodename");
  level.raylength = static_cast<float>(number(element, "raylength"));
  // The timers have no key: their order in the document alone tells which is which.
  level.ArrayOfTimersForPockets = numbers(entries(element, "listoftimersforpockets", "timerforpot"));
  for (const auto* step : entries(element, "listofpotsactive"))
    addEntry(level.ArrayOfPotsActive, number(*step, "index", kAbsent), numbers(children(*step, "potnumber")));
  for (const auto* quota : entries(element, "listofpotsassociatedwithcarromens"))
    addEntry(level.DictionaryOfPotsAssociatedWithCarromens, number(*quota, "potnumber", kAbsent),
             {number(*quota, "wccount"), number(*quota, "bccount")});
  for (const auto* region : entries(element, "regionlist")) readRegion(*region, level);
  return made;
}

// --- Checking

void checkLayout(const Level& level) {
  // Places of the pieces accepted so far. Each new piece is compared with these, so every pair is
  // tested once.
  std::vector<vec3> taken;
  std::map<std::string, int> colours;
  for (const auto& [region, pieces] : level.regionBeanData.regionBeanlist)
    for (const auto& [colour, slot] : pieces) {
      // Must come before the lookup of the place, which is then asked for existing slots only.
      require(region >= 1 && region <= RegionData::kRegions && slot >= 1 && slot <= RegionData::kSlots,
              "there is no such slot");
      const vec3 place = RegionData::slot(region, slot);
      // Centres closer than two radii overlap; pieces that just touch, at exactly two radii, pass.
      require(
          std::ranges::none_of(taken, [&](vec3 other) { return distance(place, other) < 2 * kPieceRadius; }),
          "two pieces lie on each other");
      taken.push_back(place);
      ++colours[colour];
    }
  require(!taken.empty() && taken.size() <= kMostPieces, "it needs 1 to 19 pieces");
  // A colour that isn't on the board is created here with 0, so a level without a queen compares 0
  // with 0. Together with the size of `taken` this ties the goal to the pieces that really lie
  // there.
  require(colours["white"] == level.NumberOfWhiteCarromens &&
              colours["black"] == level.NumberOfBlackCarromens && colours["queen"] == level.NumberOfQueen &&
              level.checksForData() && std::ssize(taken) == level.NumberOfCarromensToWin,
          "its pieces differ from its goal");
}

void checkSteps(const Level& level) {
  const auto isPocket = [](int pocket) { return pocket >= 1 && pocket <= kPockets; };
  require(!level.ArrayOfPotsActive.empty(), "it opens no pockets");
  // The map is sorted by step, so counting along finds any gap: steps 0, 1, 3 fail at 3, where 2
  // was expected. A first step other than 0 fails at once.
  for (int expected = 0; const auto& [step, pockets] : level.ArrayOfPotsActive)
    require(step == expected++ && !pockets.empty() && std::ranges::all_of(pockets, isPocket),
            "a step of its pockets is missing or wrong");
}

void checkQuotas(const Level& level) {
  // Wide sums, because several quotas near the limit of an int would overflow one.
  std::int64_t white = 0, black = 0;
  for (int pocket = 1; pocket <= kPockets; ++pocket) {
    const auto quota = level.DictionaryOfPotsAssociatedWithCarromens.find(pocket);
    require(quota != level.DictionaryOfPotsAssociatedWithCarromens.end(), "a pocket has no quota");
    // A negative quota counts as 0, so it can't use up what another pocket takes.
    white += std::max(0, quota->second.numberOfWhiteCarromenRestricted);
    black += std::max(0, quota->second.numberOfBlackCarromenRestricted);
  }
  // The queen falls under the black quotas: 4 black pieces and a queen need black quotas of at
  // least 5 in all.
  require(
      white >= level.NumberOfWhiteCarromens && black >= level.NumberOfBlackCarromens + level.NumberOfQueen,
      "its pockets don't take all its pieces");
}

void checkLevel(const Level& level) {
  const ModeRules& rules = rulesOfId(level.mode_id);
  // Comes first because the quotas and points below rely on piece counts that agree with the
  // board.
  checkLayout(level);
  require(level.TotalTimeAllocated > 0, "it has no time");
  require(level.starRating >= 0 && level.starRating <= 3, "its stars aren't 0 to 3");
  require(level.raylength >= 0, "its aim line points backwards");
  if (rules.limits & ModeRules::kShots) require(level.NumberOfShots > 0, "it has no shots");
  if (rules.opensPockets()) checkSteps(level);
  // The size is tested before the minimum, which would otherwise read past the end of a short
  // list. Timers beyond the last pocket are ignored.
  if (const auto& timers = level.ArrayOfTimersForPockets; rules.pockets == ModeRules::kOpenByTime)
    require(timers.size() >= kPockets && *std::min_element(timers.begin(), timers.begin() + kPockets) > 0,
            "it lacks a timer");
  if (rules.pockets == ModeRules::kQuota) checkQuotas(level);
  if (rules.order == ModeRules::kCover) require(level.NumberOfCarromensToWin > 1, "nothing covers its piece");
  // The most that the board can yield, with each piece pocketed once. A goal above it could not be
  // met.
  const int points = level.NumberOfWhiteCarromens * ModeRules::kWhitePoints +
                     level.NumberOfBlackCarromens * ModeRules::kBlackPoints +
                     level.NumberOfQueen * ModeRules::kQueenPoints;
  if (rules.countsPoints())
    require(level.ScoreRestrictor > 0 && level.ScoreRestrictor <= points, "its points can't be reached");
}

}  // namespace

Handle<SinglePlayerCampaignInfo> readLevelFile(std::string_view document) {
  const auto root = XmlElement::ForStr(document);
  require(root.has_value(), "it isn't well-formed");
  const auto record = make<SinglePlayerCampaignInfo>();
  for (const auto* entry : entries(*root, "modedescription"))
    record->AllModeDescriptionData->modeDescriptionDataList.push_back(
        {number(*entry, "mode_id"), text(*entry, "mode_description")});
  const Elements worlds = children(*root, "worlds");
  require(!worlds.empty(), "it has no worlds");
  // Of several `worlds` elements the last counts. Its children are worlds and their children
  // levels, whatever their names.
  for (const auto* element : children(*worlds.back())) {
    const auto world = make<SinglePlayerCampaignWorld>();
    record->World->push_back(world);
    // The world is already in the list, so the first gets number 1, and after the loop
    // `worldCount` is the number of worlds.
    world->worldNumber = record->worldCount = static_cast<int>(record->World->size());
    for (const auto* level : children(*element))
      world->LevelDataList->push_back(readLevel(*level, world->worldNumber));
  }
  checkLevels(*record);
  return record;
}

void checkLevels(const SinglePlayerCampaignInfo& record) {
  // The first world must have a level; a later one may be empty.
  require(!record.World->empty() && !record.World->front()->LevelDataList->empty(), "it has no levels");
  // Numbers run on across worlds: if the first ends at 20, the next begins at 21. `expected` is
  // raised before the test, so the message names the position: a third level numbered 5 is
  // reported as level 3.
  for (int expected = 0; const auto& level : levelsOf(record)) try {
      require(level->levelNumber == ++expected, "it has another number");
      checkLevel(*level);
    } catch (const std::exception& error) {
      throw std::runtime_error("level " + std::to_string(expected) + ": " + error.what());
    }
}

}  // namespace carrom
