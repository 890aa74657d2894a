#pragma once

#include <optional>

#include "records/TableRecords.h"
#include "rules/Judge.h"
#include "ui/Script.h"

namespace carrom {

class MainApp;

// One of the two who share the device, with their score.
struct LocalPlayer : SeatScore {
  std::string _playerID, _Name;
  BlackOrWhite m_blackOrWhite = BlackOrWhite::NONE;
};

// Takes the place of the game service while two people play on one device: seats them, judges their shots and
// names the winner. It says so in the records that the service would send, through its events; whoever
// listens puts them into the queue of the main thread, so that they are handled later and one by one.
class LocalGameServer {
 public:
  static constexpr std::string_view LOCAL_TABLE_ID = kLocalTableId, PLAYER_2_ID = "PlayerAtSeat2";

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
  void Reset();      // ready for the next game, with the same rules
  void ClearGame() { Reset(); }
  std::optional<LocalPlayer> GetPlayerState(int seatIndex) const;  // 1 or 2; none between two games

  // The pieces and their points in free style, as the judge has them.
  static constexpr int WHITE_GOTI_START = 1, WHITE_GOTI_END = 9, BLACK_GOTI_START = 10, BLACK_GOTI_END = 18;
  static constexpr int QUEEN_GOTI = kQueen, STRIKER_GOTI = kStriker;
  static constexpr int WHITE_GOTI_POINT = ruleSets[1].white, BLACK_GOTI_POINT = ruleSets[1].black;
  static constexpr int QUEEN_GOTI_POINT = ruleSets[1].queen;
  static constexpr int TURN_TIMEOUT = 30;  // nothing goes by it

 private:
  Sequence resendTableInfo(CarromTableData tableData);
  CarromTableData CreateTableData() const;
  PlayerInformation GetPlayerInformationForSeat(int seat) const;
  std::string GetLoginPlayerID() const;
  void SendPlayerTurn();
  void processLocalGameStrikerShot(const SendShotData& shotData);
  bool CheckResultAndSendWinnerIfRequired();
  void PrintScore() const;
  void BroadCastGameScorePacket(const Verdict& verdict, const std::vector<std::string>& positions);
  void SendWinner();
  void keepInLedger();
  void HandleStrikerShotSuccess(const SendShotData& data) { OnLocalServerStrikerShotSuccess(data); }
  void SendLeaveTableSuccess();
  void ProcessLeaveTable();

  struct Player {
    std::string id, name;
  };

  MainApp& app_;
  std::vector<Player> players_;  // by seat
  MatchScore match_;
  SequenceHandle tableInfoSequence;
  std::int64_t _gameStartTimeInMS = 0;
};

}  // namespace carrom
