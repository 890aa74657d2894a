/*
 * Builds the widgets that stand around the board of a match and hands them to those who switch,
 * fill or destroy them later. buildMatchHud makes the root with its governor, the warning sound,
 * the chat buttons and two notices that start hidden. A player's panel is filled separately, for a
 * search or for a match; both begin with the same ring and picture, and their text starts at
 * kBelowRing. What must change later is stored in PlayerPanel, while a bubble or a profile is
 * returned for the caller to keep.
 */
#include "scene/MultiPLayerIngameUIGovernorLayout.h"

#include "board/BoardEffects.h"
#include "engine/Sound.h"
#include "engine/Theme.h"
#include "match/CarromPlayer.h"
#include "records/NumberFormatter.h"
#include "scene/MultiPLayerIngameUIGovernor.h"
#include "shell/Tap.h"

namespace carrom {

namespace {

constexpr float kRing = 68, kMargin = 2 * kGrid;

// The picture with its ring; the text that stands below begins at this depth.
constexpr float kBelowRing = kMargin + kRing + kGrid;
void addPicture(PlayerPanel& player) {
  player.ring = timeRing(player.object, "Timer", at(kTop, vec2(kRing), {0, -kMargin}));
  player.ring->object().add<TimerColor>().colors = {kDanger, rgb(0xf2a134), rgb(0xf2a134), rgb(0xf2a134)};
  // The picture goes under the ring's parent, not under the ring, so what is done to the ring's
  // object doesn't reach it.
  player.picture = avatar(player.ring->object().parent(), "Picture", filling(8));
}

// Two rows of dark places, in which the potted pieces lie.
void addPieces(PlayerPanel& player, Object& field) {
  constexpr int kColumns = 5;
  constexpr float kSize = 14;
  for (int i = 0; i < 2 * kColumns; ++i) {
    Picture& place =
        shape(field, "Place", at(kCentre, vec2(kSize)), rgb(0x0a1117, 0.75f), Picture::kRoundEnds);
    place.edgeColour = rgb(0xffffff, 0.08f);
    Rect& rect = *place.object().rect();
    // Half a column more than there are places centres the row: the five stand at 0.75/5.5, or
    // 0.14, up to 4.75/5.5, or 0.86, with the third at exactly 0.5.
    rect.anchorMin = rect.anchorMax = {(static_cast<float>(i % kColumns) + 0.75f) / (kColumns + 0.5f),
                                       i < kColumns ? 0.73f : 0.27f};
    Object& piece = shape(place.object(), "Piece", filling(-1), kWhite, Picture::kRoundEnds).object();
    piece.add<Entrance>(vec2(0), 2.f, 0.3f);
    piece.setActive(false);
    // Piece i lies in place i, so index 9, the queen's, is the right end of the lower row.
    player.pieces.emplace_back(piece);
  }
}

// Mask, shade and box hang under one layer, so switching that layer shows or hides them together.
Object& buildNotice(Object& parent, const char* name, const std::string& text, float dark) {
  Object& layer = group(parent, name);
  layer.add<InputMask>();
  shape(layer, "Shade", filling(), rgb(0x0a1117, dark));
  Object& box = panel(layer, "Box", at(kCentre, {300, 110}), kDialogCorner);
  paragraph(box, "Text", filling(16, 46, 16, 10), text, kNameType);
  spinner(box, "Spinner", at(kBottom, {28, 28}, {0, 14}));
  layer.setActive(false);
  return layer;
}

}  // namespace

void buildPlayerPanel(PlayerPanel& player, bool byColour, bool isGuest) {
  Object& panel = *player.object;
  addPicture(player);
  float below = kBelowRing;
  // Each call takes the next strip and moves below past it, so the order of the calls is the order
  // on the panel, and a row that is left out leaves no gap.
  const auto row = [&](float height, float gap) {
    const Place place = acrossTop(height, below, 8);
    below += height + gap;
    return place;
  };
  player.name = label(panel, "Name", row(20, kGrid), "", kNameType);
  player.name->marked = false;
  Object& field = well(panel, "Content", row(40, kGrid)).object();
  if (byColour)
    addPieces(player, field);
  else
    player.target = label(field, "Target", filling(4, 0, 4, 0), "0/160", {20, Weight::kHeavy, kCream});
  if (!isGuest) player.chips = label(panel, "Chips", row(16, 0), "", {12, Weight::kStrong, kGold});
  // One line where colours count and one for a known player: 2 for both, 0 for a guest who plays
  // for points, whose level text then stays none.
  const int lines = byColour + !isGuest;
  if (lines > 0)
    player.level =
        label(panel, "Level", row(16.f * static_cast<float>(lines), 0), "", {12, Weight::kStrong, kPale});
  // The height follows from the rows taken: 176 + 6 * kGrid with pieces, chips and two lines of
  // level, but 128 + 6 * kGrid for a guest who plays for points.
  panel.rect()->sizeDelta.y = below + kGrid;
}

// Sets only the ring and the picture of the panel's parts; name, score, chips and level need
// buildPlayerPanel first.
void buildSearchPanel(PlayerPanel& player) {
  player.object->rect()->sizeDelta.y = 142;
  addPicture(player);
  player.ring->setFill(1);
  paragraph(player.object, "Searching", acrossTop(46, kBelowRing, 8), "SEARCHING FOR OPPONENT....",
            {12, Weight::kStrong, kCream});
}

Object& buildBubble(Object& panel, const std::string& text) {
  Object& bubble = group(panel, "chatMessage", acrossBottom(84, -94));
  bubble.add<Group>();
  shape(bubble, "Ground", filling(), kCream, 12).shadow = 8;
  Text& line = paragraph(bubble, "Text", filling(10, 6, 10, 6), text, {12, Weight::kNormal, rgb(0x14202b)});
  line.marked = false;
  bubble.add<Entrance>(vec2(0, 16));
  return bubble;
}

Ref<Object> buildProfile(MultiPLayerIngameUIGovernor& hud, const CarromPlayer& player,
                         const Handle<Texture>& face) {
  const std::pair<const char*, std::string> lines[] = {
      {"Level", player.playerLevel},       {"Chips", NumberFormatter::FormatLongNumber(player.totalChips)},
      {"Games won", player.gamewon},       {"Games lost", player.gameloss},
      {"Wins in a row", player.winstreak}, {"Queens covered", player.queenpot}};
  // The six lines take 6 * 27 = 162, which makes the box 274 + 4 * kGrid high. The 6 is written
  // out here and in the inset of the name, so another entry in lines must change both.
  constexpr float kLine = 27, kAbove = 112;
  Object& box = dialog(hud.object(), "ProfileScreen", {300, kAbove + 6 * kLine + 4 * kGrid});
  avatar(box, "Picture", at(kTopLeft, {76, 76}, {20, -20}), face);
  label(box, "Name", filling(108, kAbove + 6 * kLine - 64, 64, 24), player.contact->FriendName,
        {56 / 3.f, Weight::kHeavy}, kLeft)
      .marked = false;
  tap(roundButton(box, "CloseProfile", at(kTopRight, {40, 40}, {-14, -14}), "close"), hud,
      &MultiPLayerIngameUIGovernor::OnCrossprofileClicked);
  float below = kAbove;
  for (const auto& [title, value] : lines) {
    Object& line = group(box, title, acrossTop(kLine, below, 24));
    label(line, "Title", filling(), title, kPaleType, kLeft);
    label(line, "Value", filling(), value.empty() ? "–" : value, kNumberType, kRight);
    below += kLine;
  }
  // The dialog's outer layer is returned, not the box, so that destroying it takes all of it away.
  // The cross destroys ProfileScreen, so the caller has to keep the result there.
  return box.parent();
}

Object& buildMatchHud(Object& parent) {
  Object& hud = group(parent, "MultiPlayer");
  auto& governor = hud.add<MultiPLayerIngameUIGovernor>();
  governor.warning = hud.add<SoundSource>("TimerNormal", 1.f, true);
  governor.warning->setEnabled(false);
  // Both faces of the chat button share one place and one handler, so at most one should be active
  // at a time.
  const auto chat = [&](const char* name, const char* icon) {
    Button& made = roundButton(hud, name, at(kBottomRight, vec2(kTouch), {-3 * kGrid, 3 * kGrid}), icon);
    tap(made, governor, &MultiPLayerIngameUIGovernor::OnChatButtonClciked);
    made.object().setActive(false);
    return Ref<Object>(made.object());
  };
  governor.ChatButton = chat("ChatButton", "chat");
  governor.ChatOffButton = chat("ChatOffButton", "block");
  governor.winOverlay = buildNotice(hud, "WinOverlay", "The match is decided", 0.35f);
  governor.TopLayerObj = buildNotice(hud, "ConnectionLost", "", 0.62f);
  return hud;
}

}  // namespace carrom
