/*
 * Takes one prize from offer to claim: the spin click makes it due, and claim() marks it claimed
 * and reports it to the core. onEnable copies the core's offer into the slices, the click starts
 * the sequence that turns the wheel to the chosen slice, and the end of that sequence slides the
 * claim button in. The claim click, onDisable and onFocusLost meet in claim(), which acts only on
 * a due prize. SetData must come before a spin, since the spin and the claim read what it stores.
 */
#include "store/wheel/SpinWheel.h"

#include "app/MainApp.h"
#include "app/ShellAccess.h"

namespace carrom {
namespace {

// Slides a button by so many of its own heights, from where it stands.
void slide(Object& button, float heights) {
  auto& tween = *button.get<TweenPosition>();
  tween.setStartToCurrent();
  tween.to = tween.from + vec3(0, heights * button.rect()->size().y, 0);
  tween.restart();
}

void putBack(Object& button) {
  // A button that slide() has never moved has no start taken for its tween, so it is left where it
  // stands.
  if (auto& tween = *button.get<TweenPosition>(); tween.enabled() || tween.factor() > 0) tween.reset();
}

std::string winningAmount(const SpinWheelData& data) {
  // A negative index becomes a huge unsigned one, so it gives the empty text too, and
  // OnClickSpinTheWheel then refuses to spin.
  const auto index = static_cast<std::size_t>(data.selectedIndex);
  return index < data._items.size() ? std::to_string(data._items[index].val) : "";
}

}  // namespace

void WheelItemScript::onCreate() {
  image = object().child("Kind")->get<Picture>();
  val = object().child("Amount")->get<Text>();
  isStartCalled = true;
  SetValuesToUi();
}

void WheelItemScript::SetData(int itsPrize, Handle<Texture> itsSprite) {
  prize = itsPrize;
  sprite = std::move(itsSprite);
  // Data that comes before onCreate is only kept; onCreate shows it once it has found the picture
  // and the text.
  if (isStartCalled) SetValuesToUi();
}

void WheelItemScript::SetValuesToUi() {
  val->text = std::to_string(prize);
  image->texture = sprite;
  image->setAlpha(sprite ? 1 : 0);
}

void LightItemScript::onCreate() {
  myImage = object().get<Picture>();
  myOriginalColor = myImage->colour;
  index = object().siblingIndex();
}

void LightItemScript::onEnable() {
  shouldDecreaseDelay = false;
  delay = 1;
  routineStarted = start(LightTransitionRoutine());
}

Sequence LightItemScript::LightTransitionRoutine() {
  while (true) {
    // Odd lights are on in the first half and even ones in the second. The delay changes only
    // after both, so the halves stay equal: 1 second each, or 0.2 when fast.
    for (const int lit : {1, 0}) {
      myImage->colour = index % 2 == lit ? myOriginalColor : rgb(0x000000);
      co_await seconds(delay);
    }
    delay = shouldDecreaseDelay ? 0.2f : 1;
    co_await nextFrame();
  }
}

// --- The wheel

void SpinWheel::onNewOffer() {
  // A prize that is still due, or a wheel that still turns, isn't replaced by a new overview.
  if (prize_ != Prize::kClaimed || spinning || !core().spinData) return;
  prize_ = Prize::kOffered;
  stopSequences();
  if (running()) onEnable();
}

void SpinWheel::onEnable() {
  spinning = false;
  for (Object* burst : particlePanel->children()) burst->setActive(false);
  if (MainApp::m_mainApp) SetData(core().spinData, &core()._spriteData, {});
  hideClaimButton();
  putBack(*spinBtn1);
  spinBtn1->setActive(prize_ == Prize::kOffered);
}

void SpinWheel::onDisable() {
  claim();
  spinning = false;
}

void SpinWheel::onFocusLost() {
  if (claim()) hideClaimButton();
}

void SpinWheel::SetData(const std::optional<SpinWheelData>& data, const Sprites* sprites,
                        std::function<void()> action) {
  if (!data || !sprites) return;
  spinWheelData = *data;
  _spriteData = *sprites;
  const int count = static_cast<int>(data->_items.size());
  anglePerItem = count > 0 ? static_cast<float>(360 / count) : 0;
  OnCollectPrizeClicked = std::move(action);
  // The listeners read `anglePerItem` to build the slices, and SetValuesToUi then fills them by
  // index, so this order matters.
  arranging(count);
  SetValuesToUi();
  claimBtn->child("Amount")->get<Text>()->text = " " + winningAmount(spinWheelData);
}

void SpinWheel::SetValuesToUi() {
  for (int i = 0; const SpinWheelItem& item : spinWheelData._items) {
    Object& slice = *Wheel->child(i++);
    slice.get<WheelItemScript>()->SetData(item.val, _spriteData[item.type]);
    slice.setActive(true);
    if (i - 1 != spinWheelData.selectedIndex) continue;
    Picture& won = *claimBtn->child("Kind")->get<Picture>();
    won.texture = _spriteData[item.type];
    won.setAlpha(won.texture ? 1 : 0);
  }
}

void SpinWheel::OnClickSpinTheWheel() {
  if (prize_ != Prize::kOffered || winningAmount(spinWheelData).empty()) return;
  // Due before the first turn, so that hiding the panel in mid-spin still claims. With slices 45
  // degrees apart, slice 3 and 5 turns, the end is at 3 * 45 + 5 * 360 = 1935 degrees.
  prize_ = Prize::kDue;
  slide(*spinBtn1, -1);
  blinkFast(true);
  const auto turns = static_cast<float>(randomTime);
  start(SpinTheWheel(turns, anglePerItem * static_cast<float>(spinWheelData.selectedIndex) + turns * 360));
}

Sequence SpinWheel::SpinTheWheel(float time, float maxAngle) {
  spinning = true;
  const float from = object().localAngles().z;
  const Curve curve = animationCurves.at(static_cast<std::size_t>(animationCurve));
  for (float passed = 0; passed < time;) {
    object().setLocalAngles({0, 0, from + (maxAngle - from) * curve(passed / time)});
    passed += frameTime();
    co_await nextFrame();
  }
  blinkFast(false);
  // The loop ends before it draws the curve at 1, so the exact angle is set here.
  object().setLocalAngles({0, 0, maxAngle});
  spinning = false;
  // A loss of focus during the spin has claimed the prize already; then no button comes.
  if (prize_ != Prize::kDue) co_return;
  claimBtn->setActive(true);
  slide(*claimBtn, 1);
}

void SpinWheel::onClickClaimBtn() {
  if (spinning || !claim()) return;
  start(ParticleEffect());
  claimBtn->get<TweenPosition>()->playReverse();
  start(onTweenFinish());
}

// Hiding the parent disables the wheel too, so onDisable claims a prize that is still due.
void SpinWheel::onCrossClick() {
  // The core needs the offer of a claimed prize until the service has answered.
  if (prize_ == Prize::kOffered && MainApp::m_mainApp) core().spinData.reset();
  object().parent()->setActive(false);
}

Sequence SpinWheel::ParticleEffect() {
  for (int i = 0; i < particlePanel->childCount(); ++i) {
    particlePanel->child(i)->setActive(true);
    co_await seconds(0.5f);
    particlePanel->child(i)->setActive(false);
  }
}

Sequence SpinWheel::onTweenFinish() {
  co_await seconds(1.1f);
  hideClaimButton();
}

bool SpinWheel::claim() {
  if (prize_ != Prize::kDue) return false;
  // Changed before the core is called, so that another way into claim() finds nothing due.
  prize_ = Prize::kClaimed;
  if (MainApp::m_mainApp) core().getClaimReward(winningAmount(spinWheelData));
  return true;
}

void SpinWheel::hideClaimButton() {
  putBack(*claimBtn);
  claimBtn->setActive(false);
  keptNote->setActive(claimed() && !connected());
}

void SpinWheel::blinkFast(bool fast) {
  for (auto* light : LightPanel->getAllBelow<LightItemScript>()) light->SetDecreaseDelayTo(fast);
}

}  // namespace carrom
