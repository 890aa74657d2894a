#include "match/CarromGame.h"

namespace carrom {

CarromGame::CarromGame(const CarromTableData& tableInfo) : tableId(tableInfo.tableId) { m_Instance = this; }
CarromGame::~CarromGame() {
  if (m_Instance == this) m_Instance = nullptr;
}

Handle<CarromPlayer> CarromGame::getPlayerAtIndex(int key) const {
  const auto found = activePlayers.find(key);
  return found == activePlayers.end() ? Handle<CarromPlayer>() : found->second;
}

}  // namespace carrom
