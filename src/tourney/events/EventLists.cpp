/*
 * Shows the current events as a strip of cards and the played ones as a list. Each card works out
 * its event's state every frame from the clock, and shows the button that fits: play, leaderboard
 * or wait. When a state changes, the card tells the strip, which sorts and refills itself in its
 * late frame. A tap on play goes through the checks, leaves the event with the navigator and opens
 * the information screen; the service's answer comes back to the cards as well.
 */
#include "tourney/events/EventLists.h"

#include <cmath>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Text.h"
#include "shell/navigation/Tap.h"
#include "tourney/TourneyParts.h"
#include "tourney/entry/Entry.h"

namespace carrom {
namespace {

constexpr std::int64_t kSecond = 1000;

struct Countdown {
  std::string state;
  std::int64_t left;
};
// An event counts as live once less than a whole second is missing to its start: 1000 ms ahead it
// still waits, at 999 ms `left` already runs to the end. At the exact end it is live with 0 left,
// and after that `left` is negative.
Countdown countdownOf(std::int64_t startTime, std::int64_t endTime) {
  const std::int64_t now = TimeParser::getCurrentTime();
  if (startTime - now >= kSecond) return {kStartsIn, startTime - now};
  return {endTime >= now ? kEndsIn : kEnded, endTime - now};
}

std::string entryText(const Tourney& event) {
  if (event.TokenCost > 0)
    return "Entry: " + std::to_string(event.TokenCost) + (event.TokenCost == 1 ? " token" : " tokens");
  const Entry entry = entryOf(event);
  return std::string(entry == Entry::kFree    ? "Free entry"
                     : entry == Entry::kVideo ? "Watch & play"
                                              : "No chance left") +
         "  ·  " + chancesOf(event) + " played";
}

}  // namespace

// --- A card

void OnGoingItemUI::onCreate() {
  on(core().OnStartTourneySuccess, *this, &OnGoingItemUI::OnStartTourneySuccess);
  on(core().OnStartTourneyError, *this, &OnGoingItemUI::OnStartTourneyError);
  on(navigator().getDialogManagerScript->MobileErrorPlay, *this, &OnGoingItemUI::MobileErrorPlay);
}

void OnGoingItemUI::SetMyData(const Handle<Tourney>& eventData, int index) {
  Data = eventData;
  modeType = Data->modeType;
  object().name = tourneyId = Data->TourneyId;
  startTime = Data->startTime;
  endTime = Data->endTime;
  index_ = index;
  serialNo->text = serialOf(tourneyId);
  prize->text = "Rs. " + Data->TotalPrize;
  entry->text = entryText(*Data);
  drawLayout(*layoutView, *Data);
  setFace(*time->object().parent(), index % 2 == 1 ? "Timer_Bg_Orange" : "Timer_Bg_Purple");
  onFrame();
}

void OnGoingItemUI::onFrame() {
  staus = setEventTime();
  updateTime();
  LiveNow->child("Light")->setActive(std::fmod(timeNow(), 2) < 1);
}

std::string OnGoingItemUI::setEventTime() {
  const Countdown now = countdownOf(startTime, endTime);
  leagueDiff = now.left;
  return now.state;
}

void OnGoingItemUI::updateTime() {
  // Hours aren't broken into days. 3725000 ms make 3725 s, shown as 01H 02M 05S, and 90000 s show
  // as 25H.
  const std::int64_t left = leagueDiff / kSecond;
  time->text = staus == kEnded
                   ? "This event has ended"
                   : fill("{0}: {1}H {2}M {3}S ",
                          {staus, twoDigits(left / 3600), twoDigits(left / 60 % 60), twoDigits(left % 60)});

  const bool live = staus == kEndsIn;
  const Ref<Object> due = live ? playNowBtn : staus == kEnded ? leaderBoardBtn : waitBtn;
  // The text above changes every frame, the rest only with the state: while the right button is
  // already on, there is nothing more to do.
  if (due->activeSelf()) return;
  // sortList has stored the state that the strip was sorted by, so a difference means that this
  // card now stands in the wrong group.
  if (events && staus != Data->status) events->stateChanged(*this);
  for (const auto& one : {playNowBtn, leaderBoardBtn, waitBtn}) one->setActive(one == due);
  object().setLocalScale(live ? 1.f : 0.8f);
  LiveNow->setActive(live);
}

void OnGoingItemUI::onPlayClicked(bool forced) {
  if (!passes(kService)) return;
  if (!isPlayable(*Data)) return showDefaultDialog("ERROR", "This event can't be played.");
  if (core().MyMobileNumber.empty()) return navigator().SwitchNumberverificationScreen();
  // `forced` skips this check alone. The dialog is given the event's id, and MobileErrorPlay uses
  // it to resume only the card that was tapped.
  if (core().MobError && !forced)
    return navigator().getDialogManagerScript->ShowMobileErrorDialog("Linked Mobile Issue",
                                                                     core().mobileError, tourneyId);
  if (Data->PrizeDetail.empty()) Data->SetPrizeData(Data->PrizeData);
  if (Data->carromenData.carromenDetail.empty()) Data->setCarromenData(Data->carromen_Data);
  Data->TourneyName = isPotFast(modeType) ? "PotFast" : "TimerMode";
  // InformationScreen::onEnable reads this, and the prizes filled in above, so all of it has to be
  // ready before the switch.
  navigator().InfoDataReceived = Data;
  navigator().SwitchInformationScreen();
}

void OnGoingItemUI::onClickLeaderBoard() { askEventLeaderBoard(tourneyId); }

void OnGoingItemUI::MobileErrorPlay(const std::string& id) {
  if (id == tourneyId) onPlayClicked(true);
}
void OnGoingItemUI::OnStartTourneySuccess(const std::string& id) {
  if (id == tourneyId) openGrantedPlay(id);
}
void OnGoingItemUI::OnStartTourneyError(const std::string& message) { showRefusedStart(message); }

// --- The strip

std::string OnGoingEventUI::setEventTime(const Tourney& event) {
  return countdownOf(event.startTime, event.endTime).state;
}

void OnGoingEventUI::onEnable() {
  const std::string& notice = core().tourneyMsg;
  MyPanel->whenEmpty("trophy", "No events", notice.empty() ? "There is no event just now." : notice);
  sortList();
  SetPanel();
}

// States are stored first, so that the three passes agree on them even if the clock moves on.
// Events keep their order within a group: waiting A, live B, ended C, live D become B, D, C, A.
void OnGoingEventUI::sortList() {
  MainApp& app = core();
  app.tourneyListSorted.clear();
  for (const auto& event : app.tourneyList) event->status = setEventTime(*event);
  for (const std::string& state : {kEndsIn, kEnded, kStartsIn})
    for (const auto& event : app.tourneyList)
      if (event->status == state) app.tourneyListSorted.push_back(event);
}

void OnGoingEventUI::SetPanel() {
  // Cleared before the filling, since SetMyData already runs a card's first frame: a change
  // noticed there raises the flag again and is dealt with in the next late frame.
  stale_ = false;
  liveNo = 0;
  fillRows(*MyPanel, core().tourneyListSorted, [this](Object& tile, const Handle<Tourney>& event) {
    OnGoingItemUI& card = (isPotFast(event->modeType) ? potFastTemplate : timeAttackTemplate)(tile);
    card.events = this;
    card.SetMyData(event, MyPanel->count());
    if (event->TourneyId == goneLive_) liveNo = card.index_;
  });
  goneLive_.clear();
  PanelWidth = MyPanel->view().content->rect()->size().x;
  MyPanel->view().toStart();
  // Ends a scroll still waiting from an earlier filling, which would otherwise run beside the new
  // one.
  stopSequences();
  start(AutoScroll());
}

Sequence OnGoingEventUI::AutoScroll() {
  constexpr int kInSight = 3, kCard = 200;
  co_await seconds(0.25f);
  if (liveNo <= kInSight) co_return;
  MyPanel->view().toStart();
  // With liveNo at 4, the first value that gets here, the strip moves by 200 * 2 = 400.
  MyPanel->view().scroll({-kCard * (liveNo - 2), 0});
}

void OnGoingEventUI::stateChanged(const OnGoingItemUI& card) {
  // Only noted here, because the card is still in the middle of updateTime and refilling would
  // rebuild the rows under it.
  stale_ = true;
  if (card.staus == kEndsIn) goneLive_ = card.tourneyId;
}

// The strip stays where it is: an event ends a second after the next has gone live and been scrolled to.
void OnGoingEventUI::onLateFrame() {
  if (!stale_) return;
  // Read before SetPanel, which sends the view back to its start.
  const vec2 place = MyPanel->view().factor();
  sortList();
  SetPanel();
  MyPanel->view().setFactor(place);
}

void OnGoingEventUI::OnAlertOkClick() {
  if (alertDialog) alertDialog->setActive(false);
}

void OnGoingEventUI::setData() {
  fillRows(*MyPanel, core().tourneyList, [this](Object& tile, const auto&) { timeAttackTemplate(tile); });
}

// --- Played events

void PreviewItemUI::setData(const Handle<Journey>& journey) {
  const bool potFast = isPotFast(journey->modeType);
  EventData = journey;
  eventName->text = modeName(journey->modeType);
  eventName_ = potFast ? "Pot Fast" : "Time Attack";
  eventShotIcon->setActive(potFast);
  eventTimeIcon->setActive(!potFast);
  eventRewardAmount->text = std::to_string(journey->PrizeMoney);
  prizePool->text = "You Won\n" + std::to_string(journey->MyPrize) + "/-";
  rank->text = "Rank\n" + std::to_string(journey->MyRank);
  date->text = journey->date;
}

void PreviewItemUI::onClickLeaderBoard() { askEventLeaderBoard(EventData->JourneyID); }

void PreviewItemUI::onShareClick() {
  shareText("I won " + std::to_string(EventData->MyPrize) + " in play money in Vodave Didi Rorireravu - " +
            eventName_ + ". Download and Play Brimble 3D " + downloadLink());
}

void PreviewEventUI::onEnable() {
  fillRows(*scrollrect, core().journeyList,
           [this](Object& row, const Handle<Journey>& journey) { itemTemplate(row).setData(journey); });
}

}  // namespace carrom
