/*
 * Decides how a tourney may be entered and takes the player from that choice to the board. entryOf
 * picks tokens, a free chance or a video; enterTourney then asks the service, after the video if
 * there is one. The tourney asked for waits in `askedFor` until openGrantedPlay opens it. The pay
 * panel leads into the same path, and layoutOf and isPlayable tell which pieces and events can be
 * used.
 */
#include "tourney/entry/Entry.h"

#include <algorithm>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "board/BoardSize.h"
#include "integrations/AdManager.h"
#include "platform/Platform.h"
#include "shell/dialogs/DialogSteps.h"
#include "shell/navigation/Tap.h"
#include "tourney/TourneyParts.h"

namespace carrom {
namespace {

Handle<Tourney> askedFor;  // until the service has agreed

void askForPlay(const std::string& eventId) {
  askService([&](MainApp& app) {
    // Set inside the request, so a failed check for network or login leaves `askedFor` as it was.
    askedFor = listedTourney(eventId);
    app.startCashTourney(eventId);
  });
}

}  // namespace

int kindOf(const UnitCarromen& piece) {
  const std::string& colour = piece.CarromenColor;
  // The numbers are cast to PieceLook when a layout is drawn; -1 marks an unknown colour, which
  // layoutOf drops.
  return colour == "White" ? 0 : colour == "Black" ? 1 : colour == "Queen" ? 2 : -1;
}

std::vector<UnitCarromen> layoutOf(const Tourney& event) {
  constexpr std::size_t kMost = 99;  // the next layout is numbered from 101 on
  constexpr float kReach = kBoardHalf - kPieceRadius;
  Tourney read;
  read.carromenData = event.carromenData;
  // The text form is read only when the event has no parsed pieces, and into a local copy, so the
  // event itself stays unchanged.
  if (read.carromenData.carromenDetail.empty()) read.setCarromenData(event.carromen_Data);

  std::vector<UnitCarromen> layout;
  for (const UnitCarromen& one : read.carromenData.carromenDetail) {
    // Taking absolute values folds the board into one quarter, so a single pocket test serves the
    // four corners.
    const vec2 aside = glm::abs(vec2(one.Location.x, one.Location.z));
    const bool lies =
        aside.x <= kReach && aside.y <= kReach && glm::distance(aside, vec2(kPocketAt)) > kPocketRadius;
    if (lies && kindOf(one) >= 0 && layout.size() < kMost) layout.push_back(one);
  }
  return layout;
}

bool isPlayable(const Tourney& event) {
  return !layoutOf(event).empty() && (isPotFast(event.modeType) || event.timeAllocated > 0);
}

Handle<Tourney> listedTourney(const std::string& eventId) {
  // An unknown id gives an empty tourney, not null. If an id is listed twice, the last one counts.
  auto found = make<Tourney>();
  for (const auto& event : core().tourneyList)
    if (event->TourneyId == eventId) found = event;
  return found;
}

Entry entryOf(const Tourney& event) {
  // A token cost goes before the chances. Without one, 1 free chance of 3 in total gives kFree at
  // 0 played, kVideo at 1 and 2, and kNoneLeft at 3.
  if (event.TokenCost > 0) return Entry::kTokens;
  if (event.playedChance < event.freeChance) return Entry::kFree;
  return event.playedChance < event.totalChance ? Entry::kVideo : Entry::kNoneLeft;
}

std::string chancesOf(const Tourney& event) {
  return std::to_string(event.playedChance) + "/" + std::to_string(event.totalChance);
}

bool enterTourney(const Tourney& event) {
  // Keeps its own copy of the id, since the video may end after the event is gone.
  const auto begin = [id = event.TourneyId] { askForPlay(id); };
  const Entry entry = entryOf(event);
  if (entry == Entry::kNoneLeft) return false;
  if (entry != Entry::kVideo)
    begin();
  else if (passes(kService))  // nobody watches one for nothing
    AdManager::ShowRewardVideoAd("IAP_Store", begin, [begin](const std::string&) { begin(); });
  // False means only that no chance is left; a failed check for network or login still gives true,
  // so the caller shows no second dialog.
  return true;
}

void chooseToEnter(const Tourney& event) {
  if (const Entry entry = entryOf(event); entry != Entry::kTokens) {
    const bool potFast = event.TourneyName == "PotFast";
    const char* watched = entry != Entry::kFree ? "true" : potFast ? " false" : "false";
    Platform::get().analytics->event("Play_Tourney_game", {{potFast ? "shot_mode" : "time_mode", watched}});
  }
  if (enterTourney(event)) return;
  withDialogs([&](DialogManagerUI& dialogs) {
    dialogs.tourneyId = event.TourneyId;
    dialogs.ShowFullChanceDialog("NO MORE CHANCE", "No More Chances Available.");
  });
}

void openGrantedPlay(const std::string& eventId) {
  if (!askedFor) return;
  // An answer for another tourney only removes the loading sign, and `askedFor` goes on waiting.
  // An empty id is taken as an answer to the pending request.
  if (!eventId.empty() && eventId != askedFor->TourneyId) return hideLoading();
  // Emptied as it is handed over, so a repeated answer doesn't open the play twice.
  openPlay(std::exchange(askedFor, {}));
}

void openPlay(const Handle<Tourney>& event) {
  navigator().InfoDataReceived = event;
  navigator().gameDirector->setActive(false);  // it sets a board up once each time that it is shown
  navigator().OpenCashTourneyGamePlayCampaign(event->modeType, event);
}

void showRefusedStart(const std::string& message) {
  hideLoading();
  navigator().SwitchToCashTourneyScreen();
  showDefaultDialog("NO MORE CHANCE", readable(message));
}

// --- The pay panel

void TourneyTokenPanel::onEnable() {
  // Without a new choice the panel keeps the tourney it had.
  if (const auto chosen = navigator().InfoDataReceived) data = chosen;
  const std::int64_t held = core().token, cost = data->TokenCost;
  const bool enough = held >= cost;
  panelOkBtn->setActive(enough);
  panelInviteBtn->setActive(!enough);
  text_->text = enough ? "Remaining Tokens :-" : "Extra Token needed :-";
  currentToken->text = std::to_string(held);
  torneyCost->text = std::to_string(cost);
  // The same number serves both cases: 80 held for a cost of 50 leaves 30, in green; 30 held lacks
  // 20, in red.
  remainingCost->text = std::to_string(std::abs(held - cost));
  remainingCost->colour = enough ? kGreen : kDanger;
  if (!enough) return;
  BtnText->text = "PAY ";
  tokenPanelBtnAmt->text = torneyCost->text;
}

void TourneyTokenPanel::PayClicked() {
  close();
  // With a token cost this goes straight to the service, without a video or an analytics event.
  chooseToEnter(*data);
}

void TourneyTokenPanel::onInviteAndEarnClick() {
  endPlaying();
  navigator().SwitchTourneyProfileScreen();
}

void TourneyDetail::onPlayClicked() {
  showLoading();
  tapped();
  navigator().OpenCashTourneyGamePlayCampaign(CashTourneyCampaignGameType::TIMER_MODE, Data);
}

}  // namespace carrom
