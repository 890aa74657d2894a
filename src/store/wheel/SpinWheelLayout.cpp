/*
 * Builds the objects of the spin panel and hands them to the wheel script, which later moves,
 * shows and fills them. The slices aren't built here at once: they follow from the `arranging`
 * event, each time the wheel takes data, and replace the old ones. The pointer watches the angle
 * of the wheel in each frame and leans when a peg passes. The panel stays hidden while it is
 * built, because the wheel uses its parts as soon as it is enabled.
 */
#include <cmath>

#include "shell/SoundManager.h"
#include "shell/navigation/Tap.h"
#include "store/StoreParts.h"
#include "store/wheel/SpinWheel.h"

namespace carrom {
namespace {

constexpr float kFace = 320, kRim = 376;  // across
constexpr vec2 kHub{-112, -6};            // seen from the middle of the screen
constexpr vec2 kSlot{212, 136};           // in which the buttons come and go

// Is pushed aside by each peg between two slices, and clicks.
class Pointer : public Component {
 public:
  explicit Pointer(SpinWheel& wheel) : wheel_(wheel) {}

 private:
  void onFrame() override {
    lean_ *= std::exp(-14 * frameTime());
    if (wheel_->spinning && wheel_->anglePerItem > 0) {
      const float turned = std::fmod(wheel_->object().localAngles().z + 360, 360.f);
      // Rounding changes the slice halfway between two, just where arrangeSlices puts the peg. At
      // 45 degrees a slice, 350 / 45 rounds to 8, and the remainder by 8 slices makes that slice 0
      // again. A positive angle implies at least one slice, so the divisor isn't zero.
      const long slice = std::lround(turned / wheel_->anglePerItem) % wheel_->Wheel->childCount();
      if (std::exchange(slice_, slice) != slice) {
        // The lean takes about 0.044 seconds to fall from 26 to 14, so pegs that follow faster
        // renew it without another click.
        if (lean_ < 14) SoundManager::Play(SoundManager::ButtonTabOn, {}, 0.35f);
        lean_ = 26;
      }
    }
    object().setLocalAngles({0, 0, -lean_});
  }

  Ref<SpinWheel> wheel_;
  long slice_ = 0;
  float lean_ = 0;  // degrees
};

// Slice i stands at the top when the wheel has turned by i angles.
void arrangeSlices(SpinWheel& wheel, Object& wedges, int count) {
  static constexpr Colour kPaints[] = {rgb(0xb5322e), rgb(0x1d7c78), rgb(0xd9821f), rgb(0x274a6b)};
  for (const Object* parent : {&wedges, wheel.Wheel.get()})
    for (Object* old : parent->children()) old->destroy();
  // Slices narrower than 30 degrees get smaller contents: at 20 degrees the picture shrinks from
  // 36 to 24.
  const float angle = wheel.anglePerItem, scale = std::min(1.f, angle / 30);
  for (int i = 0; i < count; ++i) {
    const float turn = -angle * static_cast<float>(i);
    // The paints repeat after four, so with 5 or 9 slices the last one would have the same paint
    // as slice 0 beside it. Paint 1 differs from that and from paint 3 on its other side.
    const bool meetsFirst = i > 0 && i == count - 1 && i % 4 == 0;
    Picture& wedge = shape(wedges, "Wedge", filling(), kPaints[meetsFirst ? 1 : i % 4], Picture::kRoundEnds);
    wedge.fillStyle = Fill::kRound;
    wedge.setFill(angle / 360);
    wedge.object().setLocalAngles({0, 0, turn + angle / 2});

    Object::build("Slice", wheel.Wheel, [&](Object& slice) {
      slice.addRect().stretch();
      slice.setLocalAngles({0, 0, turn});
      picture(slice, "Kind", at(kCentre, vec2(36 * scale), {0, 96}), "spinWheel_chips");
      label(slice, "Amount", at(kCentre, {62 * scale, 26}, {0, 132}), "", {20, Weight::kHeavy}).shadow = 0.6f;
      Object& edge = group(slice, "Edge");
      edge.setLocalAngles({0, 0, angle / 2});
      shape(edge, "Spoke", at(kTop, {2, kFace / 2}), faded(kGold, 0.85f));
      shape(edge, "Peg", at(kTop, vec2(9), {0, -4}), kCream, Picture::kRoundEnds).shadow = 2;
      // Comes after "Kind" and "Amount", which its onCreate looks up.
      slice.add<WheelItemScript>();
    });
  }
}

Object& addLights(Object& frame) {
  constexpr int kLights = 24;
  Object& lights = group(frame, "Lights");
  for (int i = 0; i < kLights; ++i) {
    // The half step puts the first light at 7.5 degrees and leaves the top to the pointer. The
    // count must stay even, or the last light and the first would blink together.
    const float angle = glm::radians(360.f * (static_cast<float>(i) + 0.5f) / kLights);
    // The radius is 173, about midway between the 160 of the face and the 188 of the rim.
    const vec2 place = (kFace + kRim - 4) / 4 * vec2(std::sin(angle), std::cos(angle));
    Picture& light = picture(lights, "Light", at(kCentre, vec2(30), place), "wheel/bulb");
    light.colour = rgb(0xffedb0);
    // The colour must be set by now, since onCreate keeps it as the one to show when the light is
    // on.
    light.object().add<LightItemScript>();
    // A light that is off is black: its glass still shows.
    shape(light.object(), "Glass", at(kCentre, vec2(10)), rgb(0xffd27a, 0.42f), Picture::kRoundEnds);
  }
  return lights;
}

Object& addBursts(Object& panel) {
  Object& bursts = group(panel, "Bursts");
  for (const vec2& place : {kHub, kHub + vec2(-90, 90), vec2(200, 40), kHub + vec2(60, -90)}) {
    Particles& burst = confetti(bursts, "Burst", at(kCentre, vec2(24), place));
    burst.count = 110;
    // Together with `during` this makes 0.5 seconds, as long as ParticleEffect shows a burst.
    burst.lifetime = 0.48f;
    burst.during = 0.02f;
    burst.spread = 360;
    burst.speed = 720;
    burst.size = 13;
    burst.object().setActive(false);
  }
  return bursts;
}

void addButtons(Object& side, SpinWheel& wheel) {
  Object& slot = group(side, "Slot", at(kCentre, kSlot, {0, -52}));
  slot.add<Clip>();
  const Place low = at(kBottom, {176, 52}, {0, 18});

  Object& spin = group(slot, "SpinOffer", at(kCentre, kSlot));
  paragraph(spin, "Text", acrossTop(48, 4, 8), "One free spin a day.\nEvery slice wins.");
  tap(playButton(spin, "Spin", low, "SPIN"), wheel, &SpinWheel::OnClickSpinTheWheel);
  spin.add<TweenPosition>().curve = easeIn;
  wheel.spinBtn1 = spin;

  // Waits one slot height below, where the clip hides it. A spin slides the offer down by 136, and
  // its end slides this one up from -136 to 0.
  Object& claim = group(slot, "Prize", at(kCentre, kSlot, {0, -kSlot.y}));
  Button& take = playButton(claim, "Claim", low, "CLAIM");
  tap(take, wheel, &SpinWheel::onClickClaimBtn);
  wheel.subscriptions += take.clicked.listen([&claim] { celebrate(claim); });
  picture(claim, "Kind", at(kTop, vec2(50), {-38, -6}), "spinWheel_chips");
  label(claim, "Amount", at(kTop, {104, 50}, {38, -6}), "", {34, Weight::kHeavy, kSaffron}, kLeft);
  claim.add<TweenPosition>();
  claim.setActive(false);
  wheel.claimBtn = claim;

  wheel.keptNote = paragraph(slot, "Kept", acrossTop(72, 4, 8),
                             "No connection.\nYour prize comes when\nyou are online again.")
                       .object();
  wheel.keptNote->setActive(false);
}

}  // namespace

void buildSpinWheel(Object& spinPanel) {
  // Kept for the last step: if the panel was shown, showing it again enables the wheel, whose
  // onEnable needs the buttons, the note and the bursts.
  const bool shown = spinPanel.activeSelf();
  spinPanel.setActive(false);  // until the wheel has all its parts

  Object& behind = group(spinPanel, "Ground");
  ground(behind);
  behind.add<Entrance>(vec2(0));
  lamp(behind, at(kCentre, vec2(720), kHub), faded(kSaffron, 0.3f));
  Picture& rays = picture(behind, "Rays", at(kCentre, vec2(640), kHub), "rays");
  rays.colour = faded(kGold, 0.4f);
  shape(behind, "Back", at(kCentre, vec2(kRim - 8), kHub), rgb(0x4a1d15), Picture::kRoundEnds).shadow = 20;

  Object& turning = group(spinPanel, "SpinWheel", at(kCentre, vec2(kFace), kHub));
  auto& wheel = turning.add<SpinWheel>();
  rays.object().add<Rays>().driven = [&wheel] { return wheel.spinning; };
  // A group of its own, because SetValuesToUi takes the children of `Wheel` by index and expects
  // only slices there.
  Object& wedges = group(turning, "Wedges");
  wheel.Wheel = group(turning, "Slices");
  wheel.animationCurves = {[](float time) {  // a push, then a long run out
    const float left = 1 - time;
    // Goes from 0 to 1. The second factor cancels the slope of the cube at 0, so the wheel starts
    // from rest; at half time 0.875 of the way is done.
    return 1 - std::pow(left, 3.f) * (1 + 3 * time * std::pow(left, 12.f));
  }};
  wheel.subscriptions += wheel.arranging.listen([&](int count) { arrangeSlices(wheel, wedges, count); });

  // Stands beside the turning object, not in it, so the lights and the pointer don't turn with the
  // wheel.
  Object& frame = picture(spinPanel, "Frame", at(kCentre, vec2(kRim), kHub), "wheel/frame").object();
  wheel.LightPanel = addLights(frame);
  Object& pointer = picture(frame, "Pointer", at(kTop, {36, 54}, {0, 14}), "wheel/pointer").object();
  pointer.rect()->movePivot({0.5f, 0.7f});
  pointer.add<Pointer>(wheel);

  Object& side = group(spinPanel, "Side", at(kCentre, {kSlot.x, 260}, {196, 0}));
  side.add<Entrance>(vec2(24, 0));
  label(side, "Title", acrossTop(48, 52), "Daily Spin", {38, Weight::kHeavy}).shadow = 0.5f;
  label(side, "Caption", acrossTop(18, 36), "CHIPS AND TOKENS", kCaptionType);
  addButtons(side, wheel);

  wheel.particlePanel = addBursts(spinPanel);
  tap(roundButton(spinPanel, "CloseWheel", at(kTopRight, vec2(kTouch), vec2(-kMargin)), "close"), wheel,
      &SpinWheel::onCrossClick);
  spinPanel.setActive(shown);
}

}  // namespace carrom
