#pragma once

#include "records/TourneyRecords.h"
#include "ui/RowList.h"

// The two tabs of the tourneys' home screen. Each has rows only while it is shown.
namespace carrom {

class OnGoingEventUI;

// The states of an event, as its countdown names them.
inline const std::string kStartsIn = "STARTS IN", kEndsIn = "ENDS IN", kEnded = "ENDED";

// The card of a current event. It counts down to the start or the end, and has the button of its state.
class OnGoingItemUI : public Component {
 public:
  // Set with the layout.
  Ref<OnGoingEventUI> events;
  Ref<Text> time;  // its parent is the band behind it
  Ref<Text> serialNo, prize, entry;
  Ref<Object> leaderBoardBtn, playNowBtn, waitBtn, layoutView;
  Ref<Object> LiveNow;  // its "Light" blinks

  Handle<Tourney> Data = make<Tourney>();
  std::string tourneyId, staus;
  CashTourneyCampaignGameType modeType = CashTourneyCampaignGameType::TIMER_MODE;
  std::int64_t startTime = 0, endTime = 0;
  std::int64_t leagueDiff = 0;  // what the countdown shows, in milliseconds
  int index_ = 0;               // in the strip, from 1

  void SetMyData(const Handle<Tourney>& eventData, int index);
  std::string setEventTime();  // the state now
  void updateTime();

  // Leads to the event's screen, by way of the number where that is needed. `forced` plays although the
  // service objects to the number.
  void onPlayClicked(bool forced);
  void onClickLeaderBoard();

  void MobileErrorPlay(const std::string& id);
  void OnStartTourneySuccess(const std::string& id);
  void OnStartTourneyError(const std::string& message);

 protected:
  void onCreate() override;
  void onFrame() override;
};

// The strip of current events: live ones, then ended ones, then those to come. It is laid out anew whenever
// one of them changes its state, and scrolls to one that has just gone live.
class OnGoingEventUI : public Component {
 public:
  using Template = OnGoingItemUI& (*)(Object& tile);

  // Set with the layout.
  Template timeAttackTemplate = nullptr, potFastTemplate = nullptr;
  Ref<RowList> MyPanel;  // it says itself when there is no event
  Ref<Object> alertDialog;

  int liveNo = 0;  // the place of the card that last turned live, from 1
  float PanelWidth = 0;

  static std::string setEventTime(const Tourney& event);  // its state now
  static void sortList();                                 // into the core's `tourneyListSorted`
  void SetPanel();
  void stateChanged(const OnGoingItemUI& card);

  void scrollingPanel() { MyPanel->view().refresh(); }
  float GetNoOfPages() const { return std::max(1.f, PanelWidth / object().rect()->size().x); }
  void OnAlertOkClick();
  void setData();  // a blank card for each event

 protected:
  void onEnable() override;
  void onLateFrame() override;
  void onDisable() override { MyPanel->clear(); }

 private:
  Sequence AutoScroll();

  bool stale_ = false;
  std::string goneLive_;  // the id of the event that has, since the last layout
};

// An event that the player took part in.
class PreviewItemUI : public Component {
 public:
  Ref<Text> eventName, eventRewardAmount, prizePool, date, rank;
  Ref<Object> eventTimeIcon, eventShotIcon;
  Handle<Journey> EventData;
  std::string eventName_;  // for the text that is shared

  void setData(const Handle<Journey>& journey);
  void onClickLeaderBoard();
  void onShareClick();
};

class PreviewEventUI : public Component {
 public:
  PreviewItemUI& (*itemTemplate)(Object& row) = nullptr;
  Ref<RowList> scrollrect;

 protected:
  void onEnable() override;
  void onDisable() override { scrollrect->clear(); }
};

}  // namespace carrom
