/*
 * Lets the player choose a bet among the offered levels and starts the match with it. Initialize
 * turns the service's levels into enableLevels and places the slider, whose value is the index
 * into that list; UpdateSlider then shows the amounts, stores the bet in OutGameParent and sends
 * betShown. News of money or levels runs refresh, which goes through Initialize again.
 * OnPlayClicked writes the bet and the rules back to OutGameParent before it opens a table.
 */
#include "store/BetScript.h"

#include <algorithm>
#include <limits>

#include "app/MainApp.h"
#include "base/Text.h"
#include "records/NumberFormatter.h"
#include "shell/MainApplication.h"
#include "shell/lobby/MultiPLayerScreen.h"
#include "shell/navigation/OutGameParent.h"
#include "shell/navigation/Tap.h"
#include "social/Challenge.h"

namespace carrom {
namespace {

constexpr std::int64_t kHighestBet = std::numeric_limits<std::int64_t>::max() / 2;  // the pot is twice that

OutGameParent& setUp() { return *OutGameParent::m_OutGameParent; }
AppDelegate& stakes() { return MainApp::m_mainApp->getAppDelegate(); }

}  // namespace

void BetScript::onEnable() {
  // Kept in the component, as showMatch reads it next and OnPlayClicked puts it back.
  rules_ = setUp().MultiplayerState;
  showMatch();
  Initialize(stakes().ReturnDefaultBet());
  for (Event<>* news : {&stakes().OnUpdateMoneyReceived, &stakes().OnLevelsChanged})
    news_ += news->listen([this] { refresh(); });
  if (stakes().getLevels().empty() && connected()) MainApp::m_mainApp->getTableLevels();
}

void BetScript::showMatch() {
  const bool challenged = setUp().IsChallengeFriend;
  // A challenge names its rules by their word, a match against anybody by the screen state.
  const RuleSet* rules = challenged ? findRuleSet(&RuleSet::word, std::string_view(setUp().gameMode))
                                    : findRuleSet(&RuleSet::screenState, rules_);
  matchText->text = rules ? titleOf(*rules) : "A match";
  if (challenged && !setUp().OppName.empty()) matchText->text += " against " + setUp().OppName;
}

// What the player has chosen stays chosen, as long as it is offered.
void BetScript::refresh() {
  const auto& levels = stakes().getLevels();
  const bool stays =
      !enableLevels.empty() && std::any_of(levels.begin(), levels.end(), [&](const auto& level) {
        return level.isEnabled && level.m_table_cost == chosen().cost;
      });
  Initialize(stays ? chosen().cost : stakes().ReturnDefaultBet());
}

// The cost is taken by value, since refresh passes that of an element of enableLevels, which the
// first line clears.
void BetScript::Initialize(std::string cost) {
  enableLevels.clear();
  std::vector<Level> offered;
  for (const CarromLevelStruct& level : stakes().getLevels()) {
    const auto bet = readInteger(level.m_table_cost);
    if (level.isEnabled && bet && *bet > 0 && *bet <= kHighestBet)
      offered.push_back({level.m_table_cost, *bet});
  }
  const auto wanted = std::ranges::find(offered, cost, &Level::cost);
  // enableLevels is still empty while the slider moves, so an UpdateSlider that this sets off
  // finds no levels and doesn't look one up by an unfinished index.
  BetSlider->setBounds(0, static_cast<float>(offered.size()) - 1);
  // A cost that isn't offered gives an index one past the last: with three levels it is 3, which
  // the bounds 0 to 2 bring back to 2.
  BetSlider->setValue(static_cast<float>(wanted - offered.begin()));
  enableLevels = std::move(offered);

  const bool any = !enableLevels.empty(), known = !stakes().getLevels().empty();
  any ? LevelsEnabled() : NoLevelsEnabled();
  for (Object* part : {&*BetAmountDisp, &*WinAmountDisp, &WinText->object()}) part->setActive(any);
  waiting->setActive(!known);
  DisplayText->text = any ? "YOUR BET" : known ? "YOU DO NOT HAVE SUFFICIENT CHIPS" : "";
  if (!any) {
    PLayButton->setActive(false);
    BuyChipsButton->setActive(known);
  }
  showChips(*MyChips, shownUser() ? shownUser()->Money() : 0);
  // This comes last, because what listens to betShown reads which parts are active.
  UpdateSlider();
}

void BetScript::UpdateSlider() {
  if (!enableLevels.empty()) {
    const std::int64_t bet = chosen().bet;
    BetAmountText->text = NumberFormatter::FormatLongNumber(bet);
    WinAmountText->text = NumberFormatter::FormatLongNumber(2 * bet);
    setUp().BetAmount = bet;
    checkIfBuyButtonRequired(bet);
  }
  betShown();
}

void BetScript::checkIfBuyButtonRequired(std::int64_t BetAmount) {
  const bool covered = MainApp::m_mainApp->chips() >= BetAmount;
  PLayButton->setActive(covered);
  BuyChipsButton->setActive(!covered);
}

void BetScript::OnSliderValueChange() {
  UpdateSlider();
  // The change is shown at once and again at the frame's end. While that second update waits,
  // further changes don't start another.
  if (!isResetSliderInProgress()) deferredUpdate_ = start(resetSlider());
}

Sequence BetScript::resetSlider() {
  co_await frameEnd();
  UpdateSlider();
}

// --- Leaving

void BetScript::OnPlayClicked() {
  tapped();
  if (enableLevels.empty()) return;
  setUp().BetAmount = chosen().bet;   // the news of a table may have stored another one meanwhile
  setUp().MultiplayerState = rules_;  // and a login its default rules
  if (setUp().IsChallengeFriend)
    createPrivateTable(setUp().BetAmount, navigator().cameForBlackAndWhite);
  else
    playWithWorld(setUp().BetAmount);
}

void BetScript::OnBuyChipsButtonClicked() {
  if (tapped()) navigator().SwitchToStoreV2();
}

void BetScript::OnBackClciked() {
  if (tapped()) rowOf(screenItendifier::BET_SCREEN).back(navigator());
}

// --- What no flow reaches

void BetScript::OnEndDrag() {
  for (const float stop : {0.3f, 0.6f, 1.f})
    if (BetSlider->value() <= stop) return BetSlider->setValue(stop);
}

}  // namespace carrom
