#pragma once

#include <optional>

#include "campaign/FrameTimers.h"
#include "campaign/LevelManager.h"
#include "records/ServiceRecords.h"
#include "records/TableRecords.h"
#include "records/TourneyRecords.h"

namespace carrom {

enum class ReasonComplete { TIME_OVER, SHOTS_OVER, WIN };

// The rules of one play of an event, and its reports to the service. A foul undoes the shot. Each shot is
// sent with all later ones until it is acknowledged. The play ends once; its result is sent then, and again
// after each login while the waiting panel is shown.
class CashTourneyMode : public LevelMode {
 public:
  using Words = const std::string&;

  const Handle<Tourney> TourneyData;
  const std::string tourneyId;
  const float timeAllowed;
  int potCarrommenToWinCount = 0;  // pots at which the layout on the board is cleared
  std::vector<SendShotData> pendingShotData;
  std::string TimerValue_, CarromenValue_;  // as the HUD was last told

  // Lays the pieces out, numbered from `count` * 100 + 1 on; the first also gives the player the striker.
  void Initialized(const std::vector<UnitCarromen>& carromenData, int count);
  void InitializeCarromen(const std::vector<UnitCarromen>& carromenData, int countN);

  void SetCarrommentPotted(Object& piece, vec3 position) override;
  void checkForFoul();  // of the queen
  void resetCarromBoardState() override;
  virtual void CheckCarromRulesInsideUpdate() = 0;  // after each shot
  virtual void OnComplete(ReasonComplete reason);
  bool hasEnded() const { return result_.has_value(); }
  bool onCompleteSent() const { return !hasEnded(); }  // the result is still to be sent

  void updateGame() override;
  virtual void drawUI() = 0;
  virtual void resetGame() {}
  void OnModeDisable() override;
  void OnDisableParent() { LevelMode::OnModeDisable(); }

  virtual void SendShotPackect(SendShotData data);
  void CashStrikeShoSuccesstHit(const std::vector<SendShotData>& acknowledged);
  void SendWinnerPacket(int Score, Words eventId, float time, CashTourneyCampaignGameType gameType);
  void retryPostingData();

 protected:
  explicit CashTourneyMode(Handle<Tourney> event);
  virtual float elapsed() const = 0;  // seconds of play

  const std::vector<UnitCarromen> layout_;
  Subscriptions subscriptions_;

 private:
  void sendPending();

  std::optional<std::string> result_;  // as it was sent
  std::int64_t resendAt_ = 0;          // of the pending shots, by `TimeParser`; 0 while none is due
};

// TIME ATTACK: points until the time is up, and a shot that runs then still counts. A cleared board is laid
// out again while the clock waits.
class CashTourneyTimerMode : public CashTourneyMode {
 public:
  explicit CashTourneyTimerMode(Handle<Tourney> event);

  FrameCountdown m_Timer{timeAllowed};
  std::int64_t timeWait = 0;  // when the clock goes on, by `TimeParser`; 0 while it runs
  int count = 0;              // layouts after the first

  void OnCarrommenPotted(Words carrommenPottedName) override;
  void CheckCarromRulesInsideUpdate() override;
  void OnComplete(ReasonComplete reason) override;
  void updateGame() override;
  void drawUI() override;
  void SendShotPackect(SendShotData data) override;
  void OnResest();  // the next layout
  void ResumeGame();

 private:
  float elapsed() const override { return m_Timer.getCurrentTime(); }
};

// POT FAST: the time that it takes to clear the board once.
class CashTourneyShotMode : public CashTourneyMode {
 public:
  explicit CashTourneyShotMode(Handle<Tourney> event) : CashTourneyMode(std::move(event)) {}

  FrameStopwatch m_Timer;

  void CheckCarromRulesInsideUpdate() override;
  void OnComplete(ReasonComplete reason) override;
  void updateGame() override;
  void drawUI() override;

 private:
  float elapsed() const override { return m_Timer.getCurrentTime(); }
};

}  // namespace carrom
