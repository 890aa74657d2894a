/*
 * Reads the texts that describe a tourney: the mode from its name, and the board and prizes from
 * rows parted by '|' with fields parted by '^'. Both setters append, so a second call on the same
 * record adds its rows again.
 */
#include "records/TourneyRecords.h"

#include "base/Text.h"

namespace carrom {
namespace {

constexpr float kPieceHeight = 2.5324f;  // of a piece that lies on the board

CashTourneyCampaignGameType modeOf(const std::string& name) {
  // "pot_fast" anywhere in the name means shots; any other name, even an empty one, means the
  // timer.
  return name.find("pot_fast") == name.npos ? CashTourneyCampaignGameType::TIMER_MODE
                                            : CashTourneyCampaignGameType::SHOT_MODE;
}

// Calls `use` with the fields of each row that has at least three.
template <class Use>
void eachRow(std::string_view text, Use use) {
  for (const auto& row : split(text, '|'))
    if (const auto fields = split(row, '^'); fields.size() >= 3) use(fields);
}

}  // namespace

void Tourney::setMode() { modeType = modeOf(TourneyName); }
void Journey::setMode() { modeType = modeOf(TourneyName); }

void Tourney::setCarromenData(std::string_view text) {
  eachRow(text, [this](const std::vector<std::string>& fields) {
    // "White^1.25^-3.5" adds one to the white count and a piece at x 1.25, z -3.5, with the fixed
    // height as y. A piece of another colour is still placed, but not counted.
    const auto& color = fields[0];
    carromenData.NumberOfWhiteCarromens_ += color == "White";
    carromenData.NumberOfBlackCarromens_ += color == "Black";
    carromenData.NumberOfQueen_ += color == "Queen";
    carromenData.carromenDetail.push_back(
        {color,
         {static_cast<float>(toDouble(fields[1])), kPieceHeight, static_cast<float>(toDouble(fields[2]))}});
  });
}

void Tourney::SetPrizeData(std::string_view text) {
  eachRow(text, [this](const std::vector<std::string>& fields) {
    const auto first = readInteger(fields[0]), last = readInteger(fields[1]), cash = readInteger(fields[2]);
    if (first && last && cash) PrizeDetail.push_back({toInt(fields[0]), toInt(fields[1]), toInt(fields[2])});
  });
}

}  // namespace carrom
