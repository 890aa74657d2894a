#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/PictureBytes.h"
#include "records/PlayerRecords.h"

// What the service says about the player and the game outside a table: switches, defaults, notices,
// achievements, rewards, phone numbers.
namespace carrom {

// Which parts of the game the service offers. All are off until it says otherwise.
struct GameFeatureData {
  using Targeting = std::map<std::string, std::string>;  // of an advertisement

  bool blackWhiteGameModeEnable = false;
  std::string blackWhiteGameModeEnableMessage;  // shown while the mode is off, like the others
  bool inGameTutorialEnable = false;            // hints for placing and aiming
  std::string inGameTutorialEnableMessage;
  bool independenceModeEnable = false;
  bool practiceModeEnable = false;
  std::string practiceModeEnableMessage;
  int practiceMaxCount = 0;         // the hints end with this many games
  bool hasPracticeMaxCount = true;  // false: the service named none, and the old one holds
  bool freestyleModeEnable = false;
  std::string freestyleModeEnableMessage;
  bool inGameDFPADEnable = false;
  bool inGameExitAdds = false;
  std::string tutorialShotMode;
  std::optional<Targeting> dfpKeyValueParMapExitAdds;
  std::optional<Targeting> dfpKeyValueParMapMenuAfterResultAdds;
  std::optional<Targeting> dfpKeyValueParMapSinglePlayerAdds;
  std::optional<Targeting> dfpKeyValueParMapResultAdds;

  // --- Not reached by any flow: what the switches fall back to

  bool defaultblackWhiteGameModeEnable = false, defaultinGameTutorialEnable = false;
  bool defaultIndependenceModeEnable = false, defaultpracticeModeEnable = false;
  bool defaultfreestyleModeEnable = false;

  void setDefaultAll() {  // leaves free style as it is
    blackWhiteGameModeEnable = inGameTutorialEnable = practiceModeEnable = false;
    inGameDFPADEnable = independenceModeEnable = false;
  }
  void setBlackWhiteGameModeDefault() { blackWhiteGameModeEnable = defaultblackWhiteGameModeEnable; }
  bool getBlackWhiteGameModeDefault() const { return defaultblackWhiteGameModeEnable; }
  void setinGameTutorialEnableDefault() { inGameTutorialEnable = defaultinGameTutorialEnable; }
  bool getinGameTutorialEnableDefault() const { return defaultinGameTutorialEnable; }
  void setpracticeModeEnableDefault() { practiceModeEnable = defaultpracticeModeEnable; }
  bool getpracticeModeEnableDefault() const { return defaultpracticeModeEnable; }
  void setfreestyleModeEnableDefault() { freestyleModeEnable = defaultfreestyleModeEnable; }
  bool getfreestyleModeEnableDefault() const { return defaultfreestyleModeEnable; }
};

// The defaults of the game that the service sets.
struct GameStuffData {
  std::string powerBarPosition_ = "left";
  float friction_ = 0.7f;  // drag of the pieces
  std::string defaultMode_ = "freestyle";
  int minimumChipsForDialog_ = 1000;  // with fewer, chips are offered
  bool tourneyActive = false;         // the lobby shows the way to the tourneys
  bool tourneyEnable = false;
  std::string tourneyMsg;
  std::string termsAndCondition;  // addresses of two pages
  std::string privacyPolicyUrl;
  bool hasFriction = true, hasMinimumChips = true;  // false: the service named none, and the old one holds
};

struct updateMoneyStruct {
  std::string wins;
  std::string loses;
  std::string winStreak;
  std::string potScored;
  std::string adsAfterInterval;
};

// A stake that tables are offered for.
struct CarromLevelStruct {
  std::string m_bootVal;
  std::string m_numBlinds;
  std::string m_maxBet;
  std::string m_potlimit;
  std::string m_table_cost;
  bool isEnabled = false;
};

enum class MessageReceivedType {
  CHAT_MESSAGE,
  BOT_MESSAGE,
  GROUPCHAT_MESSAGE,
  SUBJECT_MESSAGE,
  SUBJECT_BODY_MESSAGE,
  CHAT_ERROR,
  BOT_ERROR
};

// A notice of the service.
struct Notification {
  std::string notification;
  std::string url;
  std::string type;
  std::string head;
  PictureBytes notificationImage;
  bool imageSetOrNot = false;
};
struct NotificationList {
  Handles<Notification> notificationList;
};

// A message of the game's makers.
struct AdminMsgData {
  enum class msgType { DAILY_REWARD, LEVEL_UP, DEFAULT, URL, ALERT, FB };
  enum class EurlType { NONE, INLINE, MARKET, OUTLINE };

  std::string message;
  std::string heading;
  msgType msgTypeEnum = msgType::DAILY_REWARD;
  std::string url;
  EurlType urlType = EurlType::NONE;
  std::string imageURl;

  static msgType typeOf(std::string_view word);
  // `attribute` is the link's type where it has one. "inline" opens inside the game.
  static EurlType urlTypeOf(const std::optional<std::string>& attribute, std::string_view url);
};

struct AchievementData {
  int index = 0;
  int denomination = 0;  // the goal
  int numeration = 0;    // how far the player is
  bool claimed = false;
  std::string name;
  std::string rewardMoney;
  std::string rewardXp;
  std::string achievementImageUrl;
  bool isLocked = true;
};

// The reward for a friend who joined.
struct RewardItemInfo {
  std::string date;
  std::string imageurl;
  std::string name;
  std::string rewardAmt;
  bool claim = false;  // can still be claimed
  std::string id;
};

// The player's result in a cash tourney, with the neighbours in rank.
struct CTWinnerData {
  std::vector<BuddyData> buddies;
  int MyRank = 0;
  double MyScore = 0;
  std::string eventId;
};

struct SendNumber {
  std::string mobileNumber;
};
struct VarifyOtp {
  std::string OTP;
  std::string mobileNumber;
};

}  // namespace carrom
