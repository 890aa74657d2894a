#pragma once

#include <cstdint>

#include "ui/Theme.h"

namespace carrom {

// A player's card, on the profile screen and above a match. Whenever it is shown it is the user's own, and
// follows their record, until it is asked to show the opponent. Widgets that aren't set are left out.
class PlayerProfileScript : public Component {
 public:
  Ref<Picture> MyPic, LevelIndicator;
  Ref<Text> MyName, MyXP, MyLevel, MyChips, PotScored, WinPercentage, GameWon, WinStreak;
  Ref<Text> MyDiamonds, Achievements;  // their tiles are hidden on the opponent's card
  Ref<Slider> MyXpSlider;
  Ref<Object> BackButton, StoreButton;
  bool isMine = true;

  void SetDisplayData();
  void SetOppDisplayData();  // nothing while nobody else sits at the table
  void GetOpp();             // has the core look for the opponent's picture

  void OnSliderMoved();  // it only shows, and so goes back
  void OnStoreButtonClicked();
  void OnBackPressed();  // in a match it only closes the card

  // Without a sign, and with a blank before it where nothing was lost.
  static std::string winPercentage(int wins, int losses);

 protected:
  void onCreate() override;
  void onEnable() override;
  void onDisable() override { news_.end(); }

 private:
  struct Record {
    std::string name;
    int level;
    double xpPercent;
    std::int64_t chips;
    std::string wins, losses, streak, pots;  // as the service wrote them
  };

  void show(const Record& record, bool mine);
  void HandleUpdateUserInMainApplicationRecieved();

  Subscriptions news_;
  float progress_ = 0;  // towards the next level, 0 to 1
};

// Fills a panel with the card's widgets. `top` is left free above the numbers.
void buildProfileCard(Object& card, PlayerProfileScript& script, float top);

}  // namespace carrom
