#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "base/Missing.h"
#include "records/SpinWheel.h"

// Cash tourneys: the events on offer, those the player took part in, and the wallet.
namespace carrom {

enum class CashTourneyCampaignGameType { TIMER_MODE, SHOT_MODE };

struct UnitCarromen {
  std::string CarromenColor;  // "White", "Black" or "Queen"
  glm::vec3 Location{};
};

// The pieces of an event's board, and how many there are of each colour.
struct CarromenDataDetail {
  int NumberOfWhiteCarromens_ = 0;
  int NumberOfBlackCarromens_ = 0;
  int NumberOfQueen_ = 0;
  std::vector<UnitCarromen> carromenDetail;
};

struct Prize {
  int startRank = 0;
  int endRank = 0;  // included
  int cashPrize = 0;
};

// An event that can be entered. Board and prizes come as texts and are read when they are needed.
struct Tourney {
  CashTourneyCampaignGameType modeType = CashTourneyCampaignGameType::TIMER_MODE;
  std::string TourneyName;  // the kind of play in the service's words
  int TokenCost = 0;
  std::string TourneyId;
  std::string TotalPrize;
  std::string status;
  std::int64_t startTime = 0;  // these two in milliseconds of `TimeParser`
  std::int64_t endTime = 0;
  bool isParticipating = false;
  int currentUser = 0;
  int maxUser = 0;
  int freeChance = 0;
  int totalChance = 0;
  int playedChance = 0;
  CarromenDataDetail carromenData;
  std::vector<Prize> PrizeDetail;
  int timeAllocated = 0;  // seconds
  std::string PrizeData;
  std::string carromen_Data;

  void setMode();  // `modeType` from the name

  // Adds the pieces of "White^1.25^-3.5|Queen^0^0". A piece without all three fields is left out.
  void setCarromenData(std::string_view text);
  // Adds the rows of "1^1^500|2^10^50": first rank, last rank, cash for each. Anything else is left out.
  void SetPrizeData(std::string_view text);
};

// An event that the player took part in.
struct Journey {
  std::string JourneyID;
  int PrizeMoney = 0;  // of the whole event
  int MyPrize = 0;
  int MyRank = 0;
  int TotalPlayer = 0;
  int PlayingPlayer = 0;
  std::string date;
  std::string TimeSlot;
  CashTourneyCampaignGameType modeType = CashTourneyCampaignGameType::TIMER_MODE;
  std::string TourneyName;
  std::string TourneyId;

  void setMode();
};

// A row of the wallet, or of the tokens.
struct TransactionHistory {
  std::string date;
  std::string mode;
  std::string money;
  std::string status;
  std::string statusMessage;
};

struct MoneyTransactionStruct {
  Handles<TransactionHistory> MyTransaction;
};

// The tourney lobby.
struct CashTourneyStruct {
  int MyCash = 0;
  std::string inviteMsg;
  int token = 0;
  int MyCashBalance = -1;  // -1 where the service sent none
  Handles<Tourney> DailyTourneys;
  Handles<Journey> MyJourney;
  Handles<TransactionHistory> MyTransaction;
  std::string mobileNumber;  // the verified one
  std::string message;
  std::string supportId;
  std::string inviteCode;
  SpinWheelData SpinList;
  std::string mobileError;
  bool mobError = false;
  bool redeemed = false;
  bool claimable = false;

  void setScoreConstants(std::string_view) {}  // the points of a tourney are fixed in the game
};

}  // namespace carrom
