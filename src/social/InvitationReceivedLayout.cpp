/*
 * Builds the notice bars and moves them in and out. buildNotifier makes the bars and hands them to
 * the notifier, which later calls slideIn, slideOut and hide. slideIn measures the text, fits the
 * bar to it and starts the tween; onUpdate turns the tween's factor into a position outside or
 * inside the edge. At the end of the way out the bar switches itself off and raises gone, on which
 * the notifier's queue depends.
 */
#include "social/InvitationReceivedLayout.h"

#include <algorithm>

#include "rules/Judge.h"
#include "shell/navigation/Tap.h"
#include "social/InvitationReceived.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

constexpr float kHeight = 30, kWidest = 456;  // the frame of the board, and no more
constexpr float kLineHeight = 20;  // of a bare line: the widest windows leave little room above the pieces
constexpr float kPadding = 14, kPicture = 24;
// Scores come in from the side, between the panel and the menu button. A panel that reaches down to there has
// them above it.
constexpr vec2 kScoreSize{140, 34};
constexpr float kScoreOrigin = 176, kScoreBelow = 200;
constexpr float kLeastForPicture = 110;
constexpr float kAnswerWidth = 72;

NoticeBar& bar(Object& parent, const std::string& name) {
  Object& object = panel(parent, name, at(kTop, {kWidest, kHeight}), kHeight / 2);
  // NoticeBar sets the position itself in onUpdate, so the panel's own entrance is removed.
  object.get<Entrance>()->destroy();
  Picture& ground = *object.get<Picture>();
  ground.solid = false;
  ground.setAlpha(1);
  ground.shadow = 4;
  ground.edgeColour = faded(kGold, 0.7f);
  object.setActive(false);
  auto& made = object.add<NoticeBar>();
  made.duration = 0.25f;
  made.label = label(object, "Text", filling(), "", {14, Weight::kStrong});
  made.label->marked = false;  // players' names stand in it
  made.label->lineHeight = 1.1f;
  return made;
}

NoticeBar& barWithPicture(Object& parent, const std::string& name, const std::string& usual) {
  NoticeBar& made = bar(parent, name);
  made.picture = avatar(made.object(), "Picture", at(kLeft, vec2(kPicture), {3, 0}), Texture::named(usual));
  return made;
}

// It looks as low as the bar, but takes touches from a finger's height.
Button& answerButton(Object& bar, const std::string& name, float right, const std::string& text, Colour above,
                     Colour below) {
  Object& area = group(bar, name, at(kTopRight, {kAnswerWidth, kTouch}, {-right, 0}));
  Picture& face = shape(area, "Face", acrossTop(kPicture, 3, 2), above, Picture::kRoundEnds);
  face.colourBelow = below;
  face.gloss = 0.18f;
  label(face.object(), "Label", filling(), text, {12, Weight::kHeavy, kButtonType.colour});
  return area.add<Button>();
}

}  // namespace

void NoticeBar::setPicture(Handle<Texture> texture) {
  // The first call remembers the picture from the layout; a null texture brings it back later, in
  // place of the last player's face.
  if (!usual_) usual_ = picture->texture;
  picture->texture = texture ? texture : *usual_;
}

void NoticeBar::slideIn(const std::string& text, Edge edge) {
  edge_ = edge;
  vec2 largest = edge == Edge::kSide ? kScoreSize : vec2(kWidest, kHeight);
  const Object& parent = *object().parent();
  // The default for a score without a column: the widest bar would end kGrid short of the right
  // edge.
  middle_ = parent.rect()->size().x - kGrid - largest.x / 2;
  below_ = kScoreBelow;
  bool above = false;  // the column
  if (edge == Edge::kSide && column) {
    const Rect &panel = *column->rect(), &room = *parent.rect();
    // Turns a corner of the column into the parent's space, measured from its upper left: x grows
    // to the right, and y is negative further down.
    const auto place = [&](vec2 corner) {  // from the room's upper left
      return vec2(parent.toLocal(column->toWorld(vec3(corner, 0)))) - vec2(room.min().x, room.max().y);
    };
    const vec2 lower = place(panel.min()), upper = place(panel.max());
    middle_ = (lower.x + upper.x) / 2;
    // A column whose lower edge is 260 below the top reaches past 200, so the score goes above it.
    // If its upper edge is at 60, the bar's foot comes to 60 - kGrid / 3.
    above = -lower.y > kScoreBelow;
    if (above) below_ = -upper.y - kGrid / 3;
    largest.x = std::min(largest.x, panel.size().x);
    // Has to come before the left margin is worked out, which depends on whether the picture is
    // active.
    if (largest.x < kLeastForPicture) picture->object().setActive(false);
  }
  const float padding = edge == Edge::kSide ? kPadding / 2 : kPadding;
  const float left = picture && picture->object().activeSelf() ? kPicture + 10 : padding;
  const float right = roomOnRight + (roomOnRight > 0 ? kGrid : padding);
  Rect& rect = *object().rect();
  rect.place(edge == Edge::kUpper ? kTop : edge == Edge::kLower ? kBottom : kTopLeft, largest);
  if (edge == Edge::kSide) rect.pivot = above ? kBottom : kTop;
  label->object().rect()->stretch(left, 2.5f, right, 2.5f);
  label->text = text;
  // One line is tried first; only if the text would shrink to its smallest size does it wrap.
  label->wraps = false;
  if (label->shownSize() <= label->smallest) label->wraps = true;  // too long for one line, however small
  // The bar is as wide as its text and margins need, up to the largest width. The text must be set
  // and stretched by now, as its printed size is used.
  rect.sizeDelta.x = std::min(largest.x, left + label->printedSize().x + 2 + right);
  if (above && !label->wraps) rect.sizeDelta.y = kHeight;
  if (!picture && !label->wraps) {
    rect.sizeDelta.y = kLineHeight;
    label->object().rect()->stretch(left, 0, right, 0);
  }
  if (edge == Edge::kUpper) clearHeadingsFor(object());
  object().setActive(true);
  restart();
}

void NoticeBar::slideOut() {
  // A bar that is not shown stays as it is, so it raises no second gone.
  if (shown()) playReverse();
}

void NoticeBar::hide() {
  // Leaves at once and without gone; the caller has to see to what the end of the bar would have
  // set off.
  setEnabled(false);
  object().setActive(false);
}

void NoticeBar::onUpdate(float factor, bool atEnd) {
  Rect& rect = *object().rect();
  constexpr float kShadow = 8;
  // The factor runs from 0 outside to 1 in place. For a bar 30 high at the upper edge, 0 gives (30
  // + 8) - 1 = 37 above the edge and 1 gives 1 below it; the lower edge mirrors this.
  const vec2 outside = (rect.sizeDelta + kShadow) * (1 - factor);
  if (edge_ == Edge::kSide) {
    const float width = object().parent()->rect()->size().x, half = rect.sizeDelta.x / 2 + kShadow;
    // Comes from the nearer side: in a room 1000 wide, a middle of 900 starts beyond the right
    // edge and one of 300 beyond the left.
    rect.anchoredPosition = {glm::mix(middle_ > width / 2 ? width + half : -half, middle_, factor), -below_};
  } else
    rect.anchoredPosition = {0, (outside.y - 1) * (edge_ == Edge::kUpper ? 1.f : -1.f)};
  // The end of the way in needs nothing more; just the end of the way out switches the bar off,
  // and then tells the listeners.
  if (!atEnd || forward()) return;
  object().setActive(false);
  gone();
}

void buildNotifier(InvitationReceived& notifier) {
  Object& parent = notifier.object();
  notifier.queenPotText = kCoverQueen;
  notifier.FirstTurnText = "White begins.";

  notifier.TextNotify = bar(parent, "Notice");
  notifier.FriendOnline_ = barWithPicture(parent, "Presence", "player_avatar");
  notifier.AchievementUnlcokedGameObj = barWithPicture(parent, "Achievement", "achievement");
  notifier.TourneyNotify =
      barWithPicture(group(parent, "Side", filling(0, 0, 0, kScoreOrigin)), "Score", "combo");
  notifier.TourneyNotify->label->colour = kGold;

  Object& unlocked = notifier.AchievementUnlcokedGameObj->object();
  // Keeps the name clear of the caption: 72 for its width and 12 for its distance from the edge.
  notifier.AchievementUnlcokedGameObj->roomOnRight = 84;
  label(unlocked, "Caption", at(kRight, {72, kHeight}, {-12, -0.7f}), "UNLOCKED",
        {12, Weight::kHeavy, kGold});

  NoticeBar& invitation = barWithPicture(parent, "Invitation", "player_avatar");
  // Room for both answers, 2 * 72 + 2 = 146: accept covers 1 to 73 from the right edge and reject
  // 73 to 145.
  invitation.roomOnRight = 2 * kAnswerWidth + 2;
  tap(answerButton(invitation.object(), "Reject", kAnswerWidth + 1, "REJECT", kTeal, kTealBelow), notifier,
      &InvitationReceived::onReject);
  tap(answerButton(invitation.object(), "Accept", 1, "ACCEPT", kSaffron, kSaffronBelow), notifier,
      &InvitationReceived::OnAccept);
  notifier.FriendInviteNotify = invitation;

  const auto still = [&](const char* name, const char* text) {
    NoticeBar& made = bar(parent, name);
    made.label->text = text;
    return Ref<Object>(made.object());
  };
  notifier.PLayAgainNotification_ = still("PlayAgainNotification", "Opponent wants to play again.");
  notifier.ConnectingToFb = still("ConnectingToFb", "Connecting");
}

}  // namespace carrom
