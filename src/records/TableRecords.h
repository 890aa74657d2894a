#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Jid.h"
#include "base/Words.h"
#include "records/StoreRecords.h"

// What one table's play carries between the service, the rules server on the device, the match and the board.
// One side fills a record and hands it over once; the other only reads it. Piece ids are 1 to 9 for white, 10
// to 18 for black, 19 for the queen and 20 for the striker; a position text is "x,y,z"; times are
// milliseconds of `TimeParser`.
namespace carrom {

inline constexpr std::string_view kLocalTableId = "LocalGameTableID";  // the two-player game on one device

// What holds at a table, unless its service says otherwise.
inline constexpr int kAimLine = 17;             // its length, behind the first touch
inline constexpr int kIntroductionTime = 6000;  // ms in which both players are shown before the first turn
inline constexpr int kTurnTime = 40000;         // ms

enum class ETableState {
  eTBLStateWaitForPlayer,
  eTBLStateShowInfo,
  eTBLStateNotifyTurn,
  eTBLStateWaitingForTurn,
  eTBLStateResults,
  eTBLStateReset,
  eTBLStateDestroy,
  eTBLStateRematch
};

enum class ChipsState { NO_CHIPS, NEED_CHIPS, GET_CHIPS };

// What became of a shot. The names travel in messages.
enum class CarromenState {
  LINE_FOUL,
  OPPONENT_CARROMMEN_HIT,
  LAST_COVER_HIT_FOUL,
  FOUL_STATE,
  POTTED_STATE,
  QUEEN_FOUL_STATE,
  QUEEN_FOUL_AND_GAME_FOUL_STATE,
  NO_STATE
};
extern const Words<CarromenState> carromenStateWords;

struct PlayerTurn {
  std::int64_t m_timeoutStartTime = 0;
  std::int64_t m_timeoutEndTime = 0;  // the deadline of the turn
  std::string m_chipsInfo;
  ChipsState m_chipsState = ChipsState::NO_CHIPS;
};

// Whose turn it is.
struct CarromPlayerTurnStruct : PlayerTurn {
  std::string m_tableId;
  std::string m_player;   // address of the player who moves now
  int turnNumber = 0;     // moves played so far
  int index = 0;          // online the mover's striker; in a local game the mover's seat, 1 or 2
  float shotsLeft = 0;    // on the mover's striker
  std::string urlSriker;  // picture of the mover's striker, in a local game
};

// A seated player.
struct PlayerInformation {
  int playerScore = 0;  // known from score updates only
  Jid playerJid;
  std::string playerName;
  std::int64_t playerMoney = 0;
  int gems = 0;
  int playerLevel = 0;
  float rayLength = 0;  // of the player's own aim line; a negative one leaves the table's
  std::string xp_;
  int roundsWon_ = 0;
  std::int64_t m_betAmount = 0;
  std::vector<int> pottedCaromman;
  std::string color_;  // "white" or "black"
  float angle_ = 0;    // turn of the board for this seat, in degrees
  std::string strikerUrl;
  std::string handUrl;
  bool isChatBlocked = false;
  std::string chatBlockMsg;
  std::string strikerIndex;
  std::string handIndex;
  std::string queenpot;
  std::string gamewon;
  std::string gameloss;
  std::string winstreak;
  std::string xpPercent;
};

// A table as the player finds it on sitting down or coming back.
struct CarromTableData {
  std::string tableId;  // its bare address
  std::vector<PlayerInformation> playerInfo;
  std::vector<int> foulCaromman;  // pieces that wait to be put back, and the place of each
  std::vector<std::string> foulCarommanPosition;
  std::string gameType_;           // "blackandwhite", "freestyle" or "potthequeen"
  float myCarrommenRayLenght = 0;  // of the aim line
  std::string state_;              // the pieces on the board, as trajectories
  int roundNumber_ = 0;
  bool isOpponentChatEnable = false;
  bool isOpponentChatBlocked = false;
  std::string chatErrorMsg;  // shown in place of the chat while it is off
  std::string chatBlockMsg;
  CarromPlayerTurnStruct turnInfo_;
  int betAmount = 0;
  int turnNumber = 0;
  ETableState tableState = ETableState::eTBLStateWaitForPlayer;
  bool isLocalGameTable = false;

  void SetCarromState(std::string_view word);  // an unknown word changes nothing
};

struct ScoreUpdateStruct {
  std::string tableId;
  std::string foulText;  // what was wrong with the last shot
  std::vector<int> foulCarrommen;
  std::vector<std::string> foulCarrommenPosition;
  std::vector<PlayerInformation> playerInfo;  // address, score and potted pieces
};

// Somebody sat down, stood up, left or was removed.
struct SeatInfoStruct {
  bool m_cardsSeen = false;
  int m_index = 0;
  std::string m_playerJid;
  std::string m_playerName;
  std::string m_playerVcardHash;
  std::string m_level;
  std::string m_money;
  bool m_hasCards = false;
  std::vector<std::string> m_cards;
  std::string m_state;
  std::string m_giftIndex = "-1";
  std::string m_rank;
  bool m_isTimedout = false;
  std::string m_killMessage;  // said when the table closes
  std::string m_killType;
  std::string m_event;  // "join", "watch", "pack" or "getchips"
};

// Where an advertisement may show.
struct AdvertisementProperty {
  std::map<std::string, std::string> dfpKeyValueParMap;
};

struct WinnerReceivedStruct {
  std::string winnerJid;
  float levelPercent = 0;  // 0 to 1
  std::int64_t money = 0;
  std::int64_t xp = 0;
  std::int64_t level = 0;
  std::optional<AdvertisementProperty> resultScreenAdds;
  std::optional<AdvertisementProperty> menuFromResultScreenAdd;
  bool isLocalGame = false;
};

// What a shot did: the player's own on its way out, or the opponent's coming in.
struct SendShotData {
  std::string TourneyId;
  bool isCashTourney = false;
  bool isFoul = false;
  std::string activeCarromenPositions;  // trajectories of the moving pieces
  std::vector<int> pottedCarromen;
  std::vector<std::string> foulPositionsList;
  CarromenState carromenState = CarromenState::LINE_FOUL;
  float shotTime = 0;  // seconds that a replay takes
  int myScore = 0;
  int PlaydChance = 0;  // the tourney chance that the shot belongs to
  std::map<int, glm::vec2> foulGoti;
};

// Samples of what the opponent is doing right now, oldest first. The bare address of the player who sent them
// comes with them.
struct StrikerMoveData {
  std::vector<float> moveX;
  bool isHeld = false;
  float shotTime = 0;
  Jid sender = {};
};
struct StrikerAimData {  // the three lists belong together
  std::vector<float> moveX;
  std::vector<float> moveY;
  std::vector<float> angle;
  float shotTime = 0;
  Jid sender = {};
};
struct RotateCarromenData {
  std::vector<float> angle;  // steps, in radians
  float shotTime = 0;
  bool isError = false;
  Jid sender = {};
};

// The queen's state at a table changed.
struct QueenState {
  Jid TableId;
  std::string PlayerId;
  std::string QueenStateStr;  // "queen_success" once she is covered
  int QueenCoverPot = 0;
};

struct KillReasonStruct {
  std::string killreason;  // the message shown
  std::string killTableReason;
};

struct PlayerInfoInside {
  std::string playerId;
  std::string MSG;
};

struct GameChatActionStruct {
  std::string m_tableId;
  std::string m_playerId;
  std::string m_action;  // "block" or "unblock"
  std::string m_error;
};

// A table to create, to invite a friend to, or just created.
struct TableData {
  std::string tableId_;
  std::string friendId_;  // address of the friend
  std::string bootValue_;
  std::string playerMoney_;
  std::string maxPlayers_;
  int index_ = 0;
  bool fast_ = false;
  bool noLimitTable_ = false;
  GameDealerInfo m_gameDealerInfo;
};

struct RecvGiftInfo {
  std::string fromId_;
  std::string toId_;
  int giftIndex_ = 0;
};

struct SendGiftInfo {
  std::string tableId_;
  std::vector<std::string> toIds_;
  std::string giftIndex_;
  std::string giftCost_;

  void addToId(std::string id) { toIds_.push_back(std::move(id)); }
};

// Winnings in the form of a card table; the service may still send them.
struct WiningInfoStruct {
  std::vector<std::string> m_kickers;
  std::vector<std::string> m_cards;
  std::string m_handInfo;
};
struct WinningPlayersStruct {
  std::string m_wonamount;
  std::vector<std::string> m_cards;
  WiningInfoStruct m_winningInfoStruct;
};
struct MoneyDistributionStruct {
  std::string m_tableId;
  std::vector<WinningPlayersStruct> m_seats;
};

struct StrikerShotData {
  float handpositionX = 0, handpositionY = 0, force = 0, angle = 0, strikerX = 0;
  std::map<std::string, glm::vec2> activeCarromenPositions;
  std::vector<int> pottedCarromen;
  std::vector<CarromenState> carromenState;
};

// Of card tables.
struct CarromTableInfoStruct {
  std::string m_tableId, m_tableType, m_maxPlayers, m_bootValue;
  bool m_fastTable = false;
  std::int64_t m_tableTimeout = 0;
  bool m_standUpNextRound = false;
  std::vector<SeatInfoStruct> m_seats;
  std::string m_currentTurnKey;
  PlayerTurn playerTurn;
  std::string m_tableState, m_dealerIndex, m_cardsPerPlayer, m_potValue, m_leaderPlayer;
  bool m_nolimit = false;
  GameDealerInfo m_gameDealerInfo;
  std::string m_toPlayer, m_fromPlayer;
};
struct CarromPlayerStruct {
  std::string m_playerId;
  int m_playerIndex = 0;
  std::string m_winAmount, m_winReason;
  std::vector<std::string> m_cards;
};
struct CarromResultStruct {
  std::string m_tableId;
  std::vector<CarromPlayerStruct> m_players;
  std::int64_t m_timeout = 0;
  bool m_isForcedShow = false;
  std::string m_winnerPlayerId, m_winReason;
  bool m_displayResult = false;
};
struct HandCardsInfoStruct {
  std::string m_tableId, m_wildcard, m_floorcard;
  std::vector<std::string> m_cards;
};

}  // namespace carrom
