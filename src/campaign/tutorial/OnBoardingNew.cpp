/*
 * Runs the tutorial as a state machine: onFrame looks at onBoardingState and gives each frame to
 * the welcome, a demonstration, the player's input or the watch over a shot. Sequences run beside
 * it; they wait, then set the next state, and BY_PASS keeps onFrame idle meanwhile. onStart saves
 * the first poses once, resetOnBoarding puts them back, and both call start(), which clears the
 * progress of a run. For a hint, notificationState is set first, then a panel slides in with the
 * text found for it.
 */
#include "campaign/tutorial/OnBoardingNew.h"

#include "base/Text.h"
#include "campaign/tutorial/OnBoardingUIScript.h"
#include "engine/widgets/Tween.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"

// The tutorial from its welcome to its end, and the hints on the way.
namespace carrom {
namespace {

using enum OnBoardingNew::onBoardStateEnum;
using Step = OnBoardingNew::notifiactionenum;
using Verdict = OnBoardingNew::StrikerForceAppliedEnum;

constexpr float kRightForce = 10;  // a miss is blamed on the force above it, and below it

// Both ends of a range count, in the order of the enum, so a step added between two others may
// fall into a range. byPassThirdAgain lies in none and leaves the panel's text as it is.
constexpr struct {
  Step from, to;
  const char *onTheLeft, *onTheRight = onTheLeft;
} kHints[] = {
    {Step::first, Step::byPassFirst, "Hold down the striker.\nDrag to move \nleft and right."},
    {Step::second, Step::byPassSeconAgain, "Move the line to \naim at the \nBlack Carrommen.",
     "Move the line to\n aim at the\n Black Carrommen."},
    {Step::third, Step::byPassThird, "Adjust the power.\nDrag and release.\n to make a strike.",
     "Adjust the power.\nDrag and release\n to make a strike."},
    {Step::TempSecond, Step::TempSecond, "Move the line to\n aim at the \nBlack Carrommen."},
    {Step::TempThird, Step::TempThird, "Adjust the power.\nDrag and release to \nmake a strike.",
     "Adjust the power.\nDrag and release to\n make a strike."},
};

// None where the panel keeps its text.
const char* hintFor(Step step, Verdict verdict, bool onTheLeft) {
  if (step == Step::fourth && verdict == Verdict::LOW) return "Oops, try with more power.";
  if (step == Step::fourth && verdict == Verdict::HIGH) return "Oops, try with less power.";
  for (const auto& hint : kHints)
    if (step >= hint.from && step <= hint.to) return onTheLeft ? hint.onTheLeft : hint.onTheRight;
  return nullptr;
}

DialogManagerUI& dialogs() { return *navigator().getDialogManagerScript; }
Analytics& analytics() { return *Platform::get().analytics; }

bool isPraiseDue() { return dialogs().isCurrentDialog(DialogManagerUI::dialogType::PRACTICE_MODE_GAME); }
void praise() { dialogs().showOnBoardingDialog("Well Done!!!", "Let’s go Live."); }
void markAsEnded() { AppSettings::AddOrUpdateValue<int>("TutorialEnd", 1); }

}  // namespace

OnBoardingUIScript& OnBoardingNew::ui() { return *OnBoardingUIScript::m_OnBoardingUIScript; }

bool OnBoardingNew::isInterrupted() {
  return DialogManagerUI::isDialogShown || CanvasScript::m_CanvasScript->MsgDialog->active();
}

// --- Beginning

void OnBoardingNew::onCreate() {
  for (const auto& disc : {striker, goti})
    disc->get<Body>()->drag = MainApplication::mApp->valueOfDragsForAllGames;
  dialogs().onBoardinScriptNewScript = this;
}

void OnBoardingNew::onStart() {
  // Some poses are local and some are in the world; resetOnBoarding has to restore each with the
  // matching setter.
  StrikerPosition = striker->localPosition();
  TempRotationStriker = striker->localRotation();
  CarromenPosition = goti->position();
  TempCarromenRotation = goti->rotation();
  strikerParentInitialPosition = strikerParent->position();
  strikerParentInitialRotation = strikerParent->rotation();
  handInitialPosition = GamePlayHand->localPosition();
  handInitialRotation = GamePlayHand->localRotation();
  handCloneInitialPosition = handClone->localPosition();
  arrowPointingDottedLineInitialRotation = ArrowPointingDottedLine->rotation();

  // The stop gets an x equal to its own width. start() copies its position into the end of the
  // slide, so this has to come before that call.
  Rect& stop = *ui().PanelToTweenRef1->rect();
  stop.anchoredPosition.x = stop.size().x;
  TweenPosition& slide = *ui().LeftToRightPopUpGui->get<TweenPosition>();
  slide.setStartToCurrent();
  slide.duration = 1;

  onBoardingState = NO_STATE;
  // Until this is set onEnable does nothing, so there is no reset before there are saved poses to
  // go back to.
  isStartCalled = true;
  // Has to precede the write of TutorialPlayed: the button depends on that value, so it stays
  // hidden in the very first run and is there in later ones.
  activateSkipButton();
  AppSettings::AddOrUpdateValue<int>("TutorialPlayed", 1);
  start();
  hideLoading();
}

void OnBoardingNew::onEnable() {
  if (!isStartCalled) return;
  resetOnBoarding();
  hideLoading();
}

void OnBoardingNew::onDisable() {
  if (ParentOnBoarding) ParentOnBoarding->setActive(false);
}

void OnBoardingNew::activateSkipButton() {
  ui().SkipButton->setActive(AppSettings::GetValueOrDefault<int>("TutorialPlayed", 0) == 1);
}

void OnBoardingNew::start() {
  // Replaces only the TutorialRun part; onBoardingState, the last force and its verdict belong to
  // the class itself and survive. tempObj and the initial poses are among what is cleared, so they
  // are set after this.
  static_cast<TutorialRun&>(*this) = {};
  tempObj = rightLimit;
  initialStrikerPos = striker->position();
  initialStrikerRotation = striker->rotation();
  initialGotiPos = goti->position();
  initialGotiRotation = goti->rotation();

  ArrowPointingDottedLine->setActive(false);
  StrikerCloneForDottedLine->setActive(false);
  handTextureObj->material->colour.a = alphaValue;
  strikerGrip->setEnabled(true);
  TweenPosition& slide = *ui().LeftToRightPopUpGui->get<TweenPosition>();
  slide.setEnabled(false);
  slide.to = ui().PanelToTweenRef1->localPosition();
  analytics().event("Tutorial_start");
}

void OnBoardingNew::resetOnBoarding() {
  reInitializeStriker();  // out of the pockets; they are put in their places at once
  // Before deactivateAllObjects, which starts a sequence of its own. A sequence cut off here can
  // leave flags set, such as IsInsideWhileLoopInAnimattedDottedLine; start() at the end clears
  // them, or the dotted line would not march again.
  stopSequences();
  strikerParent->setPosition(strikerParentInitialPosition);
  strikerParent->setRotation(strikerParentInitialRotation);
  striker->setLocalPosition(StrikerPosition);
  striker->setLocalRotation(TempRotationStriker);
  goti->setPosition(CarromenPosition);
  goti->setRotation(TempCarromenRotation);
  GamePlayHand->setLocalPosition(handInitialPosition);
  handClone->setLocalPosition(handCloneInitialPosition);
  for (const auto& hand : {GamePlayHand, handClone}) hand->setLocalRotation(handInitialRotation);
  // Overrides the position just given to the hand and measures from the striker, which therefore
  // has to be home by now.
  placeHandBehindStriker();
  ArrowPointingDottedLine->setRotation(arrowPointingDottedLineInitialRotation);

  deactivateAllObjects();
  onBoardingState = NO_STATE;
  destroyDottedLine();
  activateSkipButton();
  start();
}

void OnBoardingNew::deactivateAllObjects() {
  ui().LeftToRightPopUpGui->setActive(false);
  ui().LeftToRightPopUpGui->get<TweenPosition>()->setFactor(1);
  start(TweenPanelBack());
  arrowParent->setActive(false);
  strikerRayEndPoint = {};
  showLines(false);
  ui().SliderNew->object().setActive(false);
}

// --- From state to state

void OnBoardingNew::onFrame() {
  // Stops the clock along with the states, so Totaltimer leaves out the time under dialogs.
  // Sequences aren't halted by this return.
  if (isInterrupted()) return;
  Totaltimer += frameTime();
  holdOnBoard();
  switch (onBoardingState) {
    case NO_STATE:
      return welcome();
    case STARTING:
      // showHint changes notificationState, so this happens once; a second later the sequence it
      // starts sets ANIMATE_MOVE_STRIKER.
      if (notificationState == Step::first) showHint(Step::byPassFirst);
      return;
    case ANIMATE_MOVE_STRIKER:
      return AnimationHorizontalMoveOfStriker();
    case STRIKER_MOVING:
      return CarromInput(false);
    case ANIMATE_AIM_STRIKER:
      for (const auto& limit : {centerLimit, leftLimit, rightLimit}) limit->setActive(false);
      OnGenerateRays();
      return RotationAnimation();
    case STRIKER_AIMING:
      return CarromInput(true);
    case SHOT_STRIKER:
      CarromInput(true);
      return WaitingForPlayerToShootStriker();
    case NOT_POTTED:
      NotifyOnGotiNotPotted();
      // Left at once, so that a miss is told once and not in every frame.
      onBoardingState = BY_PASS;
      return;
    case GO_LIVE_DIALOG_SHOWN:
      return praise();
    case BY_PASS:
    case COMPLETED:
      return;
  }
}

void OnBoardingNew::welcome() {
  if (isPraiseDue()) return;
  dialogs().showDefaultDialog("Tutorial!",
                              "Welcome to Brimble ! Before starting the game, let’s teach you the controls.");
  GamePlayHand->setActive(false);
  onBoardingState = STARTING;
}

// If the arrows are still up after 0.1 seconds, or the aim has been demonstrated already, the
// player gets the striker back. Otherwise the demonstration of the aim follows 3.1 seconds after
// the start.
Sequence OnBoardingNew::SettingOnBoardingStateToAnimateAimStriker() {
  onBoardingState = BY_PASS;
  co_await seconds(0.1f);
  if (arrowParent->activeSelf() || AnimateRotateLeft == kTurned) {
    onBoardingState = STRIKER_MOVING;
    co_return;
  }
  co_await seconds(3);
  onBoardingState = ANIMATE_AIM_STRIKER;
}

// --- Hints

void OnBoardingNew::showHint(Step step) {
  notificationState = step;
  chooseToShowNotification();
}

void OnBoardingNew::takeHintBack(Step step) {
  notificationState = step;
  start(TweenPanelBack());
}

void OnBoardingNew::chooseToShowNotification() {
  start(AppSettings::Instance().PowerStrikerPosition ? TweenPanelRightToLeft() : TweenPanelLeftToRight());
}

// A force of 12 gives HIGH and asks for less power, 7 gives LOW and asks for more. Exactly 10
// keeps the earlier verdict, which even a restart doesn't clear.
void OnBoardingNew::NotifyOnGotiNotPotted() {
  if (PrevStrikerForceApplied != kRightForce)
    StrikerForceAppliedPrevState = PrevStrikerForceApplied > kRightForce ? Verdict::HIGH : Verdict::LOW;
  showHint(Step::fourth);
}

Sequence OnBoardingNew::slideHintIn(bool fromLeft) {
  Object& panel = *(fromLeft ? ui().LeftToRightPopUpGui : ui().RightToLeftPopUpGui);
  panel.setActive(true);
  if (const char* hint = hintFor(notificationState, StrikerForceAppliedPrevState, fromLeft))
    (fromLeft ? ui().TextLeftToRightGui : ui().TextRightToLeftGui)->text = hint;
  panel.get<TweenPosition>()->restart();
  if (onBoardingState == STARTING) {
    co_await seconds(1);
    onBoardingState = ANIMATE_MOVE_STRIKER;
  }
  // Only the hint after a miss goes back by itself here, after two seconds in which the slider's
  // own hint is shown with it.
  if (notificationState != Step::fourth) co_return;
  activatePowerSliderAnimationComponent();
  co_await seconds(2);
  takeHintBack(Step::fourth);
}

// The panel on the right stays until the next hint.
Sequence OnBoardingNew::TweenPanelBack() {
  if (const Object& panel = *ui().LeftToRightPopUpGui; panel.activeSelf())
    panel.get<TweenPosition>()->playReverse();
  co_await seconds(0.1f);
}

Sequence OnBoardingNew::HideFourthNotifictionAfterDalay() {
  if (notificationState != Step::fourth) co_return;
  co_await seconds(1);
  takeHintBack(Step::fourth);
}

// --- The end

std::string OnBoardingNew::getTimerStr() const {
  return bucket(Totaltimer,
                {{15, "0-15 sec"}, {30, "15-30 sec"}, {45, "30-45 sec"}, {60, "45-60 sec"}, {180, "1-3 min"}},
                "3+ min");
}

void OnBoardingNew::succeed() {
  // A second call in the same run ends here, so the event is sent once; start() clears the flag
  // for the next run.
  if (std::exchange(isAnalyticsSent, true)) return;
  analytics().event("tutorial_end",
                    {{"Shot_number", std::to_string(shotCount)}, {"Time_taken", getTimerStr()}});
  // With the practice dialog up, only the event is sent: the state stays, and the tutorial isn't
  // marked as ended.
  if (isPraiseDue()) return;
  start(TweenPanelBack());
  onBoardingState = GO_LIVE_DIALOG_SHOWN;
  markAsEnded();
  praise();
}

// COMPLETED keeps onFrame idle, and the next onEnable begins again from NO_STATE. Going back
// passes false, which leaves TutorialEnd as it was.
void OnBoardingNew::leave(bool ended) {
  object().setActive(false);
  onBoardingState = COMPLETED;
  if (ended) markAsEnded();
}

void OnBoardingNew::activateGame() {
  leave(true);
  navigator().SwitchMainScreen();
}

void OnBoardingNew::activateOnePlayerCampaign() {
  leave(true);
  navigator().SwitchToLevelSelectionScreen();
}

// Unlike the other ways out this doesn't call leave, so the state stays and TutorialEnd isn't
// written here.
void OnBoardingNew::activatePracticeGame() { navigator().SwitchToPracticeMode(); }

void OnBoardingNew::switchToPreviousScreen() {
  analytics().event("Tutorial_back");
  leave(false);
  navigator().SwitchToScreenPassed(navigator().previousScreen);
  // That one may need a connection which is gone by now.
  if (navigator().currentScreen == screenItendifier::ONBOARDING_SCREEN) navigator().SwitchMainScreen();
}

}  // namespace carrom
