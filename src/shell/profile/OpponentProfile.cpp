/*
 * Builds the sliding card for either of its two classes and handles the end of a slide. Showing
 * plays the card's tween forward and close() plays the same tween back, so both ends arrive in
 * OnTweenFinished, which tells them apart by where the card stands.
 */
#include "shell/profile/OpponentProfile.h"

#include "shell/navigation/Tap.h"

namespace carrom {
namespace {

Text& addNumber(Object& card, const char* caption, float below) {
  Object& line = well(card, caption, acrossTop(32, below, 18)).object();
  label(line, "Caption", filling(12, 0, 12, 0), caption, kPaleType, kLeft);
  Text& value = label(line, "Value", filling(100, 0, 12, 0), "", kNumberType, kRight);
  value.marked = false;
  return value;
}

template <class Card>
Card& buildCard(Object& parent) {
  Object& origin = group(parent, "OpponentProfile", at(kCentre, vec2(0)));
  Object& card = panel(origin, "Card", at(kCentre, {280, 290}), kDialogCorner);
  card.setActive(false);
  Card& script = card.add<Card>();
  // Shifts the origin against the rest position, so that a card at m_to lies in the middle of the
  // parent: a rest at (2200, -300) shifts it by (-2200, 300).
  origin.setLocalPosition(origin.localPosition() - script.m_to);
  card.setLocalPosition(script.m_from);

  script.picTexture = avatar(card, "Picture", at(kTop, vec2(96), {0, -20}));
  script.nameLabel = label(card, "Name", acrossTop(32, 122, 18), "", kHeadingType);
  script.nameLabel->marked = false;
  script.levelLabel = addNumber(card, "Level", 164);
  script.XpLabel = addNumber(card, "Experience", 202);
  script.coinsLabel = addNumber(card, "Chips", 240);
  tap(roundButton(card, "Close", at(kTopRight, vec2(kTouch), vec2(-12)), "close"), script, &Card::close);

  auto& slide = card.add<TweenPosition>();
  slide.from = script.m_from;
  slide.to = script.m_to;
  script.subscriptions += slide.finished.listen([&script] { script.OnTweenFinished(); });
  return script;
}

}  // namespace

void OpponentCard::OnTweenFinished() {
  TweenPosition& slide = *object().get<TweenPosition>();
  slide.setEnabled(false);
  const vec3 place = object().localPosition();
  // Neither class's own path reaches this height. A slide that was given another, upward end does,
  // and its tween then gets the card's own path back.
  if (place.y >= goneAt_.y) {
    slide.from = m_from;
    slide.to = m_to;
    slide.reset();
  }
  // With limits (-2, 20), a card resting at x -5 stays, and one sent back to x 900 is hidden.
  if (place.y >= goneAt_.y || place.x > goneAt_.x) object().setActive(false);
}

void OpponentCard::close() {
  object().get<TweenPosition>()->playReverse();
  if (leaderboardTween) leaderboardTween->playReverse();
}

OpponentProfile& buildOpponentProfile(Object& parent) { return buildCard<OpponentProfile>(parent); }
OpponentProfileUI& buildOpponentProfileUI(Object& parent) { return buildCard<OpponentProfileUI>(parent); }

}  // namespace carrom
