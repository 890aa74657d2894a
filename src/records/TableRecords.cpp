/*
 * Turns the words that travel in messages into the enum values of a table's state and of a shot's
 * outcome. Each table pairs a word with one value, and a new enumerator needs its own row here.
 */
#include "records/TableRecords.h"

namespace carrom {
namespace {

const Words<ETableState> tableStateWords = {
    {"wait_for_players", ETableState::eTBLStateWaitForPlayer},
    {"show_info", ETableState::eTBLStateShowInfo},
    {"notify_turn", ETableState::eTBLStateNotifyTurn},
    {"waiting_player_turn", ETableState::eTBLStateWaitingForTurn},
    {"results", ETableState::eTBLStateResults},
    {"reset", ETableState::eTBLStateReset},
    {"destroy", ETableState::eTBLStateDestroy},
    {"rematch", ETableState::eTBLStateRematch},
};

}  // namespace

// The `extern` declaration in the header gives this constant external linkage; without it, a
// namespace-scope `const` would be private to this source.
const Words<CarromenState> carromenStateWords = {
    {"LINE_FOUL", CarromenState::LINE_FOUL},
    {"OPPONENT_CARROMMEN_HIT", CarromenState::OPPONENT_CARROMMEN_HIT},
    {"LAST_COVER_HIT_FOUL", CarromenState::LAST_COVER_HIT_FOUL},
    {"FOUL_STATE", CarromenState::FOUL_STATE},
    {"POTTED_STATE", CarromenState::POTTED_STATE},
    {"QUEEN_FOUL_STATE", CarromenState::QUEEN_FOUL_STATE},
    {"QUEEN_FOUL_AND_GAME_FOUL_STATE", CarromenState::QUEEN_FOUL_AND_GAME_FOUL_STATE},
    {"NO_STATE", CarromenState::NO_STATE},
};

void CarromTableData::SetCarromState(std::string_view word) {
  // The present state goes in as the fallback, so an unknown word leaves it as it was.
  tableState = tableStateWords.read(word, tableState);
}

}  // namespace carrom
