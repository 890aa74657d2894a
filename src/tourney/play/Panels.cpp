/*
 * Runs the panels of a tourney play. The countdown steps through its numbers and resumes the play.
 * The waiting panel turns login events into either a sending or a no-connection view, and asks for
 * the result to be posted after a login. The result panel takes the service's answer, fills the
 * player's tile and up to two neighbours, and then checks each frame whether the event has ended,
 * which closes the way into another play. Listeners live just while their panel is enabled.
 */
#include "tourney/play/Panels.h"

#include <charconv>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "platform/Platform.h"
#include "scene/Faces.h"
#include "shell/SoundManager.h"
#include "tourney/entry/Entry.h"
#include "tourney/events/EventLists.h"
#include "tourney/play/CashTourneyUI.h"

namespace carrom {
namespace {

// Who stands left and right of the player: two as the service has sent them, else the nearest in rank.
struct Neighbours {
  // Both point into the result's buddies, so they hold only as long as that result does; null
  // means nobody stands on that side.
  const BuddyData *better = nullptr, *worse = nullptr;
};
Neighbours neighboursIn(const CTWinnerData& result) {
  if (result.buddies.size() == 2) return {&result.buddies[0], &result.buddies[1]};
  Neighbours nearest;
  for (const BuddyData& buddy : result.buddies) {
    // With MyRank 5 and others at 2, 4, 7 and 9, better ends at 4 and worse at 7. An equal rank
    // falls to the better side.
    if (buddy.Rank > result.MyRank) {
      if (!nearest.worse || buddy.Rank < nearest.worse->Rank) nearest.worse = &buddy;
    } else if (!nearest.better || buddy.Rank > nearest.better->Rank) {
      nearest.better = &buddy;
    }
  }
  return nearest;
}

}  // namespace

// --- The countdown

Sequence TimerScreen::countDown() {
  for (const Ref<Object>& number : std::vector{text_, text_2, text_1}) {
    number->setActive(true);
    number->get<TweenScale>()->restart();
    SoundManager::Play(SoundManager::ButtonTabOn, {}, 1);
    co_await realSeconds(1);
  }
  CashTourneyUI::m_CashTourneyUI->ResumeGameOnStartAfterPopPup();
  CashTourneyUI::releaseDialogFlag();
  // Comes last, since it triggers onDisable, which resets the numbers for the next countdown.
  object().setActive(false);
}

void TimerScreen::onDisable() {
  for (const auto& number : {text_, text_2, text_1}) {
    number->setActive(false);
    // Undoes the shrinking, also when the countdown is cut short.
    number->setLocalScale(1);
  }
}

// --- The score on its way

void CashTourneyWaitingScript::onEnable() {
  listening_ += core().OnLoggedInComplete.listen([this] { OnLoggedInHit(); });
  listening_ += core().OnLoggedOutHit.listen([this] { OnLoggedOutHit(); });
}

void CashTourneyWaitingScript::showSending(bool sending, const char* text) {
  textBg->setActive(sending);
  NoInternet->setActive(!sending);
  // Without a text the words of the last call stay.
  if (text) (sending ? textBg : NoInternet)->child("Text")->get<Text>()->text = text;
}

void CashTourneyWaitingScript::SetUI(const std::string& Score) {
  MyScore->child("Text")->get<Text>()->text = Score;
  showSending(connected());
}

// A connection that has outlasted the network needs no login, so none would send the result.
void CashTourneyWaitingScript::onRetryBtnClick() {
  if (connected()) return OnLoggedInHit();
  const bool network = Platform::get().phone.online();
  // Online but not logged in: the view says so and a login is started. Its completion reaches
  // OnLoggedInHit, which posts the result.
  showSending(network, network ? "Trying Login " : kNoConnection);
  if (network) MainApplication::mApp->checkLogin();
}

void CashTourneyWaitingScript::OnLoggedInHit() {
  showSending(true, "Fetching Data ");
  tryPostingData();
}

void CashTourneyWaitingScript::onQuitClick() {
  navigator().getDialogManagerScript->showQuitDialog("Quit Game",
                                                     "Your result isn't sent yet.\nSure you want to quit.");
}

// --- The rank

void TourneyResulyItemUI::show(const std::string& player, int rank, double score) {
  char digits[32];
  // 15 significant digits in general form drop needless zeros: 120.0 shows as "120" and 37.4 as
  // "37.4". The longest outcome fits into the 32 characters, so the error code isn't looked at.
  scoreText->text.assign(digits,
                         std::to_chars(digits, std::end(digits), score, std::chars_format::general, 15).ptr);
  rankText->text = "RANK " + std::to_string(rank);
  name->text = player;
  object().setActive(true);
}

void TourneyResulyItemUI::SetMyData(int rank, double score) {
  show(playerName(), rank, score);
  setMyImage();
}

void TourneyResulyItemUI::setMyImage() { PlayerPic->texture = myFace(); }

void TourneyResulyItemUI::SetData(const BuddyData& data) {
  show(data.Name, data.Rank, data.Score);
  setOtherImage(data, *PlayerPic);
}

void TourneyResultUI::onEnable() {
  listening_ =
      core().OnStartTourneySuccess.listen([this](const std::string& id) { OnStartTourneySuccess(id); });
}

void TourneyResultUI::TourneyWinnerData(const CTWinnerData& data_) {
  constexpr int kCelebrated = 3;  // ranks
  eventId = data_.eventId;
  tourneyData = listedTourney(eventId);
  // Set after tourneyData, which onFrame reads once this is true.
  set = true;
  const Entry entry = entryOf(*tourneyData);
  showFace(entry == Entry::kVideo      ? "WATCH & PLAY"
           : entry == Entry::kNoneLeft ? "CHANCE COMPLETED"
                                       : "PLAY AGAIN",
           entry == Entry::kVideo, entry != Entry::kNoneLeft);
  chances->text = chancesOf(*tourneyData);
  chances->object().parent()->setActive(entry != Entry::kTokens);
  // Called at once, so that an event already over replaces the face chosen above without waiting
  // for the next frame.
  onFrame();

  MyItem->SetMyData(data_.MyRank, data_.MyScore);
  celebration->setActive(data_.MyRank >= 1 && data_.MyRank <= kCelebrated);
  const auto [better, worse] = neighboursIn(data_);
  better ? OtherItem->SetData(*better) : OtherItem->object().setActive(false);
  worse ? otherItemRight->SetData(*worse) : otherItemRight->object().setActive(false);
}

void TourneyResultUI::showFace(const char* text, bool video, bool open) {
  playText->text = text;
  playText->object().rect()->stretch(video ? 38 : 12, 0, 12, 0);
  videoImage->setActive(video);
  setFace(*playText->object().parent(), open ? kBrightFace : kDullFace);
}

void TourneyResultUI::onFrame() {
  if (!set) return;
  status = setEventTime();
  setPlayStatus();
}

std::string TourneyResultUI::setEventTime() const {
  // A rest below 1000 already counts as ended.
  return TimeParser::getTimeDifference(tourneyData->endTime) >= 1000 ? kEndsIn : kEnded;
}

void TourneyResultUI::setPlayStatus() {
  if (status == kEnded) showFace("EVENT ENDED", false, false);
}

void TourneyResultUI::OnClickPlayAgainButton() {
  if (status == kEnded) return showDefaultDialog("EVENT NOT LIVE!", "Event has ended");
  // Looked up again, so that the entry is judged by the list as it is at the tap and not as it was
  // when the result came.
  const Handle<Tourney> event = listedTourney(eventId);
  navigator().InfoDataReceived = event;
  if (entryOf(*event) == Entry::kTokens)
    CashTourneyUI::m_CashTourneyUI->RulesScreendObj->setActive(true);
  else if (!enterTourney(*event))
    showDefaultDialog("NO MORE CHANCE", "No More Chances Available.");
}

void TourneyResultUI::OnStartTourneySuccess(const std::string& id) { openGrantedPlay(id); }

void TourneyResultUI::OnAlertOkClick() {
  if (alertDialog) alertDialog->setActive(false);
}

Sequence TourneyResultUI::SwitchSinglePLayerAfterDelay(Handle<Tourney> event) {
  // The handle is taken by value, so it outlives the three waits whatever the caller does with its
  // own.
  for (int i = 0; i < 3; ++i) co_await frameEnd();
  openPlay(event);
}

}  // namespace carrom
