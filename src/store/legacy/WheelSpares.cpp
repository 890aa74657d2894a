/*
 * Holds a wheel that turns by itself, a prize panel that glides in, and two fillers with made-up
 * slices. The wheel and the panel advance by a step in each frame, so their pace depends on the
 * frame rate.
 */
#include "store/legacy/WheelSpares.h"

namespace carrom {
namespace {

using enum SpinWheelItem::Type;

// The amounts rise by 2: from 2 to 24 if `least` is 2, from 0 to 22 if it is 0.
std::vector<SpinWheelItem> madeUpSlices(SpinWheelItem::Type even, SpinWheelItem::Type odd, int least) {
  std::vector<SpinWheelItem> slices;
  for (int i = 0; i < 12; ++i) slices.push_back({i % 2 ? odd : even, least + 2 * i});
  return slices;
}

}  // namespace

void SpinTheWheelModule::onFrame() {
  using enum MotionState;
  if (state == Rest) return;
  if (state != Stopping) object().turnBy({0, 0, frameTime() * (factor + object().rotation().z)});
  if (state == Accelaration) {
    // Tested before the step: with a limit of 720 and steps of 10, the state changes at 730 and
    // the factor ends at 740.
    if (factor > maxFactor) state = Constant;
    factor += interval;
  } else if (state == Constant) {
    currentTimer += frameTime();
    if (currentTimer > 0.6f * totalTimeForRotation) state = Retardation;
  } else if (state == Retardation && factor > 1) {
    factor -= interval;
  } else {
    state = Stopping;
  }
  currentTimer += frameTime();
}

void CollectPrizePanelScript::SetData(std::string youWonText, std::function<void()> action) {
  youWon->text = std::move(youWonText);
  action_ = std::move(action);
}

void CollectPrizePanelScript::onFrame() {
  // Takes away a twentieth of the height in each frame: 600 becomes 570, then 541.5.
  object().setLocalPosition(object().localPosition() * vec3(1, 0.95f, 1));
}

void CollectPrizePanelScript::onDisable() {
  object().setLocalPosition(home_);
  // Calls a copy, so the action may itself use `SetData` to set the next one.
  if (const auto action = action_) action();
}

void buildCollectPrizePanel(Object& panel) {
  // Placed before the script is added, since its `onCreate` records this spot as the one to return
  // to.
  at(kCentre, {300, 150}, {0, Canvas::kHeight})(panel.addRect());
  auto& script = panel.add<CollectPrizePanelScript>();
  Object& card = carrom::panel(panel, "Card", filling(), kDialogCorner);
  script.youWon = label(card, "YouWon", acrossTop(40, 20, 16), "", kHeadingType);
  on(playButton(card, "Collect", at(kBottom, {160, 48}, {0, 22}), "COLLECT").clicked, script,
     &CollectPrizePanelScript::OnClickCollectRewardPanel);
}

void SetDummyDataForWheel::onCreate() {
  const SpinWheel::Sprites sprites{{COINS, Coins}, {TOKEN, Diamonds}};
  Wheel->get<SpinWheel>()->SetData(SpinWheelData{madeUpSlices(COINS, TOKEN, 2), selectedIndex}, &sprites, {});
}

void WheelTestItems::onCreate() {
  data = madeUpSlices(TOKEN, COINS, 0);
  // Needs a child with a `WheelItemScript` for each of the twelve slices, in the same order.
  for (int i = 0; const SpinWheelItem& item : data)
    Wheel->child(i++)->get<WheelItemScript>()->SetData(item.val, item.type == COINS ? s1 : s2);
}

}  // namespace carrom
