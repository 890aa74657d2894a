/*
 * Shows a five-second animation in place of a rewarded video. show opens one sheet at a time and
 * starts play on it; play builds the picture once and then sets each moving part from the elapsed
 * time alone. The reward is reported after the last frame, while closing the sheet is reported
 * through its callback.
 */
#include "platform/DesktopAds.h"

#include <cmath>

#include "ui/Looks.h"

namespace carrom {
namespace {

constexpr float kLength = 5;  // seconds

// How far something is that happens between two moments.
float between(float time, float from, float to) { return clamp01((time - from) / (to - from)); }

}  // namespace

// The sheet's callback and the running sequence use this object, so the sheet must not outlive it.
DesktopAds::~DesktopAds() {
  if (sheet_) sheet_->close();
}

void DesktopAds::show(Kind kind, const std::string&) {
  // An interstitial ends here too, as ready refuses it.
  if (!ready(kind) || sheet_) return failed(kind, "Nothing can be shown now");
  sheet_ = DeviceSheet::open("StandInVideo", [this] { closed(Kind::kRewardedVideo); });
  sheet_->start(play());
}

Sequence DesktopAds::play() {
  Object& screen = sheet_->object();
  ground(screen);
  lamp(screen, at(kCentre, vec2(700), {-120, 0}), faded(kSaffron, 0.25f));
  Object& board = group(screen, "Board", at(kCentre, vec2(320), {-120, 0}));
  picture(board, "Shadow", filling(-38), "board_shadow");
  picture(board, "Wood", filling(), "board");
  Object& queen = piece(board, at(kCentre, vec2(17)), PieceLook::QUEEN).object();
  Object& striker = piece(board, at(kCentre, vec2(22)), PieceLook::STRIKER).object();
  Object& cheer = confetti(screen, "Cheer").object();

  gameTitle(screen, at(kCentre, {230, kGameTitle}, {190, 45}), kCentre);
  Text& slogan =
      label(screen, "Slogan", at(kCentre, {230, 28}, {190, -6}), "", {20, Weight::kHeavy, kSaffron});
  paragraph(screen, "Text", at(kCentre, {210, 44}, {190, -52}),
            "On a phone you would see an advertisement here.");
  label(screen, "Mark", at(kTopLeft, {200, kTouch}, {kMargin + 8, -kMargin}), "STAND-IN VIDEO", kCaptionType,
        kLeft);
  on(roundButton(screen, "CloseVideo", at(kTopRight, vec2(kTouch), vec2(-kMargin)), "close").clicked, *sheet_,
     &DeviceSheet::dismiss);
  Picture& bar = progress(screen, "Time", acrossBottom(6, kMargin, kMargin), kSaffron);

  constexpr vec2 kBeside{50, -108}, kBaseline{-84, -108}, kQueen{24, 12}, kPocket{135, 135};
  // At the touch the middles are half of 17 + 22 apart, which is 19.5. That puts the striker at
  // about (10.9, -2.5).
  const vec2 way = glm::normalize(kPocket - kQueen), contact = kQueen - 19.5f * way;
  for (float time = 0; time < kLength; time += unscaledFrameTime()) {
    // Each stage keeps its end value because between is clamped. From 1.4 the striker rests on the
    // baseline, from 1.8 it shoots, and at 2.1 it meets the queen.
    const vec2 placed = glm::mix(kBeside, kBaseline, easeInOut(between(time, 0.2f, 1.4f)));
    const vec2 shot = glm::mix(placed, contact, between(time, 1.8f, 2.1f));
    const float run = easeOut(between(time, 2.1f, 3.1f));
    // Until the touch run is 0. Then the striker rolls on by 44 while the queen covers the whole
    // way to the pocket.
    striker.setLocalPosition({shot + 44 * run * way, 0});
    queen.setLocalPosition({glm::mix(kQueen, kPocket, run), 0});
    queen.setLocalScale(1 - 0.99f * between(time, 2.8f, 3.1f));
    board.setLocalAngles({0, 0, 10 - 3 * time});
    cheer.setActive(time > 3);
    slogan.text = time < 1.8f ? "Aim." : time < 3 ? "Aim. Flick." : "Aim. Flick. Queen!";
    bar.setFill(time / kLength);
    co_await nextFrame();
  }
  // The reward is told before the sheet is dismissed. The sheet is tested again, since it may be
  // gone by then.
  rewarded();
  if (sheet_) sheet_->dismiss();
}

}  // namespace carrom
