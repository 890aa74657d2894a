/*
 * Plays the result of a level as a chain of steps, in which the ends of tweens call the later
 * ones. Enabling the screen hides the pieces of the show and takes the path for a win or a loss;
 * three frames later the text, the chips, the flair and the empty stars start. PutGoldenStarOnWin
 * then adds the golden stars, and its first call also starts the wait that frees the HUD and
 * counts the result towards an advert. In a cash tourney the reason comes from CashTourneyUI, and
 * nothing is counted.
 */
#include "campaign/modes/WInLooseScreenSinglePlayer.h"

#include "app/MainApp.h"
#include "campaign/levels/Progress.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"
#include "tourney/play/CashTourneyUI.h"
#include "ui/Theme.h"

namespace carrom {
namespace {

using enum SinglePlayerMode::ReasonLoose;

// Indexed by the number that StartStarAnimation passes to TextMessages, and used as names of
// children of TextImages, so order and spelling both matter.
constexpr const char* kOutcomes[] = {"Win", "TimeOver", "ShotsOver"};

bool inTourney() { return navigator().currentScreen == screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY; }
SinglePLayerUIGovernor& hud() { return *SinglePLayerUIGovernor::m_SinglePLayerUIGovernor; }
int resultsCounted() { return AppSettings::GetValueOrDefault<int>(AppData::SHOW_AD_AFTER, 0); }

int playedLevel() {
  const auto level = navigator().singlePlayerCampaignInfoRecievedFromUI;
  return level ? level->levelNumber : 0;
}

// A second call undoes the first, which is why showWayOn remembers which button is bright.
void exchangeColours(Picture& one, Picture& other) {
  std::swap(one.colour, other.colour);
  std::swap(one.colourBelow, other.colourBelow);
  std::swap(one.edgeColour, other.edgeColour);
  std::swap(one.gloss, other.gloss);
  std::swap(one.lip, other.lip);
}

// Shows an object, with all its tweens from their beginning.
void play(Object& object) {
  object.setActive(true);
  for (Tween* tween : object.getAllBelow<Tween>()) {
    tween->reset();
    tween->restart();
  }
}

}  // namespace

SinglePlayerMode::ReasonLoose WInLooseScreenSinglePlayer::reason() {
  return inTourney() ? static_cast<SinglePlayerMode::ReasonLoose>(CashTourneyUI::m_CashTourneyUI->Reason_)
                     : hud().ReturnReasonLoose();
}

void WInLooseScreenSinglePlayer::onEnable() {
  numberOfWinOrLoose = resultsCounted();
  // Coming back from a dialog must not play the show again or reset the stars. ResetIsnimated has
  // to be called before another result can play.
  if (Isnimated) return;
  SetCameraForChipsAnimation(false);
  resetObjects();
  if (inTourney()) return CheckForCashTourneyComplete();
  // Raised for the length of the show; WaitForAnimFinished lowers it, or onDisable if the screen
  // goes away sooner.
  hud().SetIsAnimatingWinOrLoosePopUp(true);
  reason() == WIN ? OnWin() : OnLoose();
  Isnimated = true;
}

// A dialog may take its place before the stars are in; the buttons must work when it comes back.
void WInLooseScreenSinglePlayer::onDisable() {
  SetCameraForChipsAnimation(false);
  if (SinglePLayerUIGovernor::m_SinglePLayerUIGovernor) hud().SetIsAnimatingWinOrLoosePopUp(false);
}

void WInLooseScreenSinglePlayer::resetObjects() {
  for (Object* row : TopStars->children()) {
    for (Object* star : row->children()) star->setActive(false);
    row->setActive(false);
  }
  for (Object* text : TextImages->children()) text->setActive(false);
  Flair->setActive(false);
  CenterChips->setActive(false);
}

void WInLooseScreenSinglePlayer::CheckForCashTourneyComplete() { reason() == WIN ? OnWin() : OnLoose(); }

void WInLooseScreenSinglePlayer::OnLoose() {
  StarRating = 0;
  RightButton->usable = false;
  // A level that was passed before offers the next one even after a loss; otherwise the button
  // becomes a skip.
  showWayOn(!isPassed(campaign(), playedLevel()));
  start(StartStarAnimation());
}

void WInLooseScreenSinglePlayer::OnWin() {
  const auto stored = levelNumbered(campaign(), playedLevel());
  StarRating = stored ? stored->starRating : 0;
  RightButton->usable = true;
  SoundManager::Play(SoundManager::OnWin, object(), 1);
  showWayOn(false);
  start(StartStarAnimation());
}

void WInLooseScreenSinglePlayer::showWayOn(bool skip) {
  Object& button = *BottomPanel->child("NextOrSkip");
  // The colours are swapped when the state changes, not on each call, so two losses in a row leave
  // the bright look on Replay.
  if (std::exchange(replayIsBright_, skip) != skip)
    exchangeColours(*button.get<Picture>(), *BottomPanel->child("Replay")->get<Picture>());
  // Stays empty without a known level, and then the arrow is shown in place of the price.
  const std::string price = skip && playedLevel() > 0 ? SinglePLayerUIGovernor::priceOfSkip() : "";
  button.child("Label")->get<Text>()->text = skip ? "SKIP" : "NEXT";
  button.child("Arrow")->setActive(price.empty());
  button.child("Price")->setActive(!price.empty());
  button.child("Price")->getBelow<Text>()->text = price;
  // A skip can always be pressed, while NEXT needs a following level in the campaign.
  button.get<Button>()->usable = skip || levelNumbered(campaign(), playedLevel() + 1);
}

Sequence WInLooseScreenSinglePlayer::StartStarAnimation() {
  for (int i = 0; i < 3; ++i) co_await frameEnd();
  currentGoldenStarNumber = 0;
  TextMessages(reason() == WIN ? 0 : reason() == TIME_OVER ? 1 : 2);
  CenterChipAnimate();
  AnimateFlair();
  AnimateTopStars();
}

void WInLooseScreenSinglePlayer::TextMessages(int childNumber) {
  play(*TextImages->child(kOutcomes[childNumber]));
}
void WInLooseScreenSinglePlayer::CenterChipAnimate() { play(*CenterChips); }

void WInLooseScreenSinglePlayer::AnimateFlair() {
  Flair->get<Picture>()->colour = reason() == WIN ? faded(kSaffron, 0.7f) : faded(kPale, 0.2f);
  Flair->setActive(true);
}

void WInLooseScreenSinglePlayer::AnimateTopStars() {
  TopStars->child("Slots")->setActive(true);
  for (Object* slot : TopStars->child("Slots")->children()) play(*slot);
}

void WInLooseScreenSinglePlayer::AnimateGoldenStar(int number) {
  play(*TopStars->child("Golden")->child(number));
}

// Counts its calls from 0. With a StarRating of 2, the calls at 0 and 1 bring a golden star and
// the one at 2 brings none. The first call starts the wait even when no star was earned, so a loss
// frees the HUD too.
void WInLooseScreenSinglePlayer::PutGoldenStarOnWin() {
  TopStars->child("Golden")->setActive(true);
  if (currentGoldenStarNumber < StarRating) AnimateGoldenStar(currentGoldenStarNumber);
  if (currentGoldenStarNumber++ == 0) start(WaitForAnimFinished());
}

// The camera is switched on one frame ahead of the sparks that belong to the given star.
Sequence WInLooseScreenSinglePlayer::ActivateStarParent(int childNumber) {
  SetCameraForChipsAnimation(true);
  co_await frameEnd();
  TopStars->child("Sparks")->setActive(true);
  TopStars->child("Sparks")->child(childNumber)->setActive(true);
}

Sequence WInLooseScreenSinglePlayer::WaitForAnimFinished() {
  co_await realSeconds(1);
  if (inTourney()) co_return;
  hud().SetIsAnimatingWinOrLoosePopUp(false);
  numberOfWinOrLoose = resultsCounted() + 1;
  const auto core = MainApp::m_mainApp;
  // With an interval of 3, the first two results store 1 and 2; the third stores 0 and asks for
  // the advert. An interval of 0 or less never makes one due, and the count just goes on.
  const bool due = core && core->adsAfterInterval > 0 && numberOfWinOrLoose >= core->adsAfterInterval;
  AppSettings::AddOrUpdateValue<int>(AppData::SHOW_AD_AFTER, due ? 0 : numberOfWinOrLoose);
  if (due) navigator().ShowAdAfterSinglePlayer();
}

}  // namespace carrom
