#pragma once

#include "records/TableRecords.h"
#include "rules/Judge.h"
#include "ui/Script.h"

namespace carrom {

class MainApp;

// Takes the place of the game service while two people play on one device: seats them, judges their shots and
// names the winner. It says so in the records that the service would send, through its events; whoever
// listens puts them into the queue of the main thread, so that they are handled later and one by one.
class LocalGameServer {
 public:
  explicit LocalGameServer(MainApp& app);

  Event<const CarromTableData&> OnLocalGameTableInformationReceived;
  Event<const CarromPlayerTurnStruct&> OnLocalGamePlayerTurnReceived;
  Event<const SendShotData&> OnLocalServerStrikerShotSuccess;  // the shot has arrived
  Event<const ScoreUpdateStruct&> OnLocalGameScoreUpdateReceived;
  Event<const std::string&, const WinnerReceivedStruct&> OnLocalGameWinnerReceived;
  Event<const std::string&> OnLocalServerPlayerLeaveTableSuccess;
  Event<const std::string&, const SeatInfoStruct&, bool, const std::string&, const std::string&>
      OnLocalServerTableSeatUpdateReceived;

  // Shows the table, and six seconds later gives the first turn to player 1.
  void StartLocalServerGame(const std::string& player1Name, const std::string& player2Name,
                            MultiPlayerScreenState gameMode);
  void sendLocalGameStrikerShot(const SendShotData& shotData);
  void LeaveGame();  // says that the player has left and that the table closes
  void ClearGame();  // ready for the next game

 private:
  Sequence resendTableInfo(CarromTableData tableData);
  CarromTableData CreateTableData() const;
  PlayerInformation GetPlayerInformationForSeat(int seat) const;
  void SendPlayerTurn();
  void BroadCastGameScorePacket(const Verdict& verdict, const std::vector<std::string>& positions);
  void SendWinner();
  void keepInLedger();

  struct Player {
    std::string id, name;
  };
  const Player& player(int seat) const { return players_.at(static_cast<std::size_t>(seat - 1)); }

  MainApp& app_;
  std::array<Player, 2> players_;
  MatchScore match_;
  SequenceHandle tableInfoSequence;
  std::int64_t _gameStartTimeInMS = 0;
};

}  // namespace carrom
