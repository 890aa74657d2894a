#pragma once

#include <deque>

#include "engine/drawing/Texture.h"
#include "tourney/play/CashTourneyMode.h"

namespace carrom {

// Drives the play of the event that the navigator holds. Each play has a mode of its own.
class CashTourneyCampaignManager : public LevelManager {
 public:
  using Words = const std::string&;

  static inline Ref<CashTourneyCampaignManager> m_CashTourneyCampaignManager;

  CashTourneyCampaignManager() { m_CashTourneyCampaignManager = this; }

  CashTourneyCampaignGameType cashTourneyCampaignModeActivated = CashTourneyCampaignGameType::TIMER_MODE;
  Handle<CashTourneyMode> cashTourneyMode;  // of the current play, or the last
  Handle<Tourney> CashTourneyData;
  std::string CurrentTourneyPlayed;

  Handle<LevelMode> mode() const override { return cashTourneyMode; }
  void InitializeCashTourneyCampaignMode();  // lays the pieces out
  void checkForTimer();                      // after each shot, once all is at rest

  // Tells the service, and leaves for the home screen whatever it answers; after a few seconds also when it
  // doesn't.
  void quit();
  static void leave();

  // --- Notices of its own, one in four seconds, which no flow asks for

  std::deque<std::string> CashTourneyPopUp;
  bool isPopUpProgress = false;

  void ShowPopup(Words text, Words imageName);
  void checkForNextpopUp();
  Sequence executeCashTourneyNotify(std::string text);
  static std::string TextFormatter(Words text);
  static Handle<Texture> setCashTourneyImage(Words text);  // the picture that the bar shows with it

 protected:
  void onDisable() override;

 private:
  Sequence awaitLeave();
  Subscriptions leaving_;
};

}  // namespace carrom
