/*
 * Drives the tourney screens and whole plays by pressing their buttons and making strokes on the
 * board. The constructor leaves the tourneys' home open; begin() goes from a live event's card to
 * a running board, shootWell() and playToEnd() carry the play on, and untilRanked() waits for what
 * follows its end. The service is changed through service.run, while the client's state is read
 * from its singletons, so a helper that presses a button also waits for the answer.
 */
#pragma once

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/CarromBoardScript.h"
#include "board/handScript.h"
#include "game/ScriptedEconomy.h"
#include "program/SimplePlayer.h"
#include "program/TourneyScript.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "support/Customer.h"
#include "tourney/entry/Entry.h"
#include "tourney/events/EventLists.h"
#include "tourney/events/EventScreen.h"
#include "tourney/play/CashTourneyCampaignManager.h"
#include "tourney/play/CashTourneyPointCalculator.h"
#include "tourney/play/CashTourneyUI.h"
#include "tourney/play/Panels.h"

namespace carrom {

using enum screenItendifier;
using enum CashTourneyCampaignGameType;

// A new player on the home screen of the tourneys, at a service whose clock stands at noon.
class TourneyGame : public ScriptedEconomy {
 protected:
  SimplePlayer& player = Object::create("player").add<SimplePlayer>(7);

  TourneyGame() {
    player.setEnabled(false);
    player.board = navigator().gameManagerScript->carromBoardScript;
    setClock(testing::kNoon);
    openHome();
  }
  ~TourneyGame() override { DialogManagerUI::SetIsDialogShown(false); }

  void setClock(std::int64_t seconds) {
    // The service's clock is set in milliseconds: 5 seconds become 5000.
    service.run([&] { service.clock.set(seconds * 1000); });
  }
  void openHome() {
    navigator().SwitchMainScreen();
    dialogs().HideAllDialogs();
    dialogs().EnableCameras();
    pass(2);
    ask("Tourneys");
    core().spinData.reset();
    EventScreen::m_EventScreen->spinPanel->setActive(false);
  }

  static screenItendifier screen() { return navigator().currentScreen; }
  void ask(const std::string& button) {  // and waits for the answer
    press(button);
    roundTrip();
    frames(5);
  }
  void back() {
    pass(0.4f);
    input.pressBack();
    frames(2);
  }
  // The text is taken before OK is clicked, since the click may close the dialog or bring another.
  std::string answerDialog() {  // gives what it said
    const std::string said = dialog();
    dialogs().OnOkClicked();
    return said;
  }
  // Compares a label's whole text: "Play" isn't found in "Play again".
  static bool says(const std::string& words) {
    return std::ranges::any_of(findAll<engine::Text>(), [&](auto* label) { return label->text == words; });
  }

  // Gives the first card that is live, has this mode and is paid or free as asked: with paid false
  // its TokenCost must not be above 0. It throws if there is none, so callers may use the
  // reference at once.
  static OnGoingItemUI& card(CashTourneyCampaignGameType mode, bool paid = false) {
    for (OnGoingItemUI* one : findAll<OnGoingItemUI>())
      if (one->staus == kEndsIn && one->modeType == mode && (one->Data->TokenCost > 0) == paid) return *one;
    throw std::runtime_error("no such event is live");
  }
  void confirmNumber() {
    navigator().SwitchNumberverificationScreen();
    findObject("Number")->get<TextInput>()->setValue("9876543210");
    ask("Submit");
    until(copyOneTimeCode);
    ask("Verify");
  }

  // --- A play

  static CashTourneyUI& hud() { return *CashTourneyUI::m_CashTourneyUI; }
  static CashTourneyMode& play() {
    return *CashTourneyCampaignManager::m_CashTourneyCampaignManager->cashTourneyMode;
  }
  static int points() { return CashTourneyPointCalculator::Instance()->getTotalScore(); }
  static bool sliderShown() { return GamePLayUIGoverner::m_GamePLayUIGoverner->ReturnSlider().active(); }

  // Two waits in this order: first for the countdown, during which the slider must be hidden, then
  // for the end of the pause.
  void untilBegun() {
    waitUntil([&] { return screen() == CASH_TOURNEY_CAMPAIGN_GAME_PLAY && shown("Countdown"); });
    EXPECT_FALSE(sliderShown());
    waitUntil([] { return !hud().ReturnNeedToPause(); });
  }
  // Enters a free event at the service; the game takes it for one with this layout and time.
  void begin(CashTourneyCampaignGameType mode, const std::string& layout, int seconds = 60) {
    if (core().MyMobileNumber.empty()) confirmNumber();
    Tourney& event = *card(mode).Data;
    event.carromenData = {};
    event.carromen_Data = layout;
    event.timeAllocated = seconds;
    event.freeChance = event.totalChance;
    card(mode).onPlayClicked(false);
    ask("Start");
    untilBegun();
  }

  void shoot(const PlannedStroke& stroke) {
    player.playAtOnce(stroke);
    waitUntil(
        [&] { return player.board->strikerBehaviorScript->strikerState != StrikerState::STRIKER_SHOT; });
    frames(3);
  }
  // The end is tested twice, because the wait also stops when the play ends meanwhile, and then no
  // shot may follow.
  void shootWell() {
    waitUntil([&] { return play().hasEnded() || (player.mayShoot() && !hud().ReturnNeedToPause()); });
    if (!play().hasEnded()) shoot(player.plan());
  }
  // The piece falls while a shot runs, wherever that goes.
  static void sink(int number) { play().piece(number)->setPosition({kPocketAt, kRestHeight, kPocketAt}); }
  void miss() { shoot({0, 0, 0.05f}); }
  // The vector goes from the striker at x = -20, z = -kBaseline to the pocket at x = -kPocketAt, z
  // = kPocketAt: -kPocketAt - (-20) makes 20 - kPocketAt.
  void potStriker() { shoot({-20, 90 - directionOf(vec3(20 - kPocketAt, 0, kPocketAt + kBaseline)), 0.7f}); }
  void playToEnd() {
    // The count turns an endless play into an error: it throws if 300 shots haven't ended it.
    for (int shots = 0; !play().hasEnded(); ++shots) {
      if (shots == 300) throw std::runtime_error("the play doesn't end");
      shootWell();
    }
  }
  void untilRanked() {
    until([] { return hud().OnCompletePanel->active(); });
    roundTrip();
  }
};

}  // namespace carrom
