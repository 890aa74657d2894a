#pragma once

#include <string>
#include <vector>

namespace carrom {

// The stopwatches whose readings go into analytics.
enum class TimerType {
  MainMenu_Play,
  MainMenu_Settings,
  MainMenu_Profile,
  MainMenu_Achievements,
  MainMenu_Leaderboards,
  MainMenu_BuyChips,
  ProfileMenu_Back,
  ProfileMenu_Leaderboard,
  ProfileMenu_Achievements,
  Achievements_Back,
  Achievements_Leaderboard,
  Achievements_Profile,
  Leaderboards_Back,
  Leaderboards_Profile,
  Leaderboards_Achievements,
  Leaderboards_Info,
  PurchaseCancelled_SinceStarting,
  PurchaseSuccesfull_SinceStarting,
  PurchaseCompleted_SinceStarting,
  GamePlay_Sessionlength,
  PlayMenu_Freestyle,
  PlayMenu_Invite,
  PlayMenu_BlackAndWhite,
  PlayMenu_Back,
  OpponentProfileView,
  PracticeSessionMainMenu,
  OnePlayerCampaignGameLength
};

// One stopwatch of each type, moved on by frames. There are none until `InitTimers` makes them, all stopped
// at 0.
class TimeHelper {
 public:
  static TimeHelper& getInstance();

  void InitTimers();
  void startTimer(TimerType type);  // from 0
  void RestartTimer(TimerType type) { startTimer(type); }
  std::string stopTimer(TimerType type);  // the seconds; reads the same until the next start
  void Update(float frameTime);

 private:
  struct TimerClass {
    float dt = 0;
    bool isEnable = false;
  };
  std::vector<TimerClass> Timerdata;
};

// A stopwatch's reading as the analytics are told it: "0-60 seconds", "1-2 minutes", up to "8+ minutes".
std::string sessionLength(double seconds);

}  // namespace carrom
