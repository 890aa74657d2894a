/*
 * Builds the template row with all of its parts, and the empty panel that receives the copies.
 * Each add function makes one part as a direct child of the row, and the order of the calls is
 * fixed by `RowPart`, since a part is found by its number. Inside a part, children are found by
 * name, so a name changed here must change in `PlayerPanel` as well. The heights fit together with
 * the steps of `RowPanel::stack` and the lifts of `PlayerPanel`.
 */
#include "board/BoardEffects.h"
#include "scene/hud/RowPanel.h"
#include "ui/Theme.h"

namespace carrom {

namespace {

constexpr float kSide = 1.25f * kGrid;  // between a block and the card's edge
constexpr float kChipsHeight = 18, kAboveChips = 11;
constexpr Type kCaptionType{32 / 3.f, Weight::kHeavy, kPale};
constexpr Type kScoreType{24, Weight::kHeavy};

// As wide as the parent, with its middle this far above the parent's.
Place across(float height, float above = 0, float margin = kSide) {
  // The anchors span the parent, so the width follows it, less the margin on both sides: a row
  // with a margin of 1 is 108 wide in a panel of 110. A negative margin makes it wider than the
  // parent.
  return [=](Rect& rect) {
    rect.anchorMin = kLeft;
    rect.anchorMax = kRight;
    rect.sizeDelta = {-2 * margin, height};
    rect.anchoredPosition = {0, above};
  };
}

// A ring that turns red as it empties.
void addRing(Object& timer) {
  Picture& ring = timeRing(timer, "Ring", filling());
  ring.object().add<TimerColor>().colors = {kDanger, kDanger, kSaffron, kSaffron, kSaffron, kSaffron};
  // The groove is the timer's own picture, so that the ring is a child of the timer.
  Object& groove = *ring.object().parent();
  // The colour has to be taken over before the groove goes, and the ring moved out of it, as it
  // would be destroyed along with its parent.
  timer.add<Picture>(groove.get<Picture>()->colour).ring = ring.ring;
  ring.object().setParent(timer, false);
  groove.destroy();
}

// A piece stays round in any rectangle.
Picture& piece(Object& parent, const char* name, const Place& place) {
  Picture& made = picture(parent, name, place, "Coin_black");
  made.corner = Picture::kRoundEnds;
  made.edgeColour = faded(kCream, 0.55f);
  return made;
}

void addProgress(Object& parent, const Place& place, Colour colour) {
  Picture& bar = progress(parent, "Progress", place, colour);
  bar.setFill(0);
  // The bar's parent is the groove, which `showProgress` hides when there is no target.
  bar.object().parent()->get<Picture>()->colour = faded(kCream, 0.1f);
}

void addCounter(Object& row) {
  Object& block = group(row, "Counter", across(58));
  well(block, "Box", at(kBottom, {85, 32}));
  label(block, "Value", at(kBottom, {85, 32}), "0", {20, Weight::kHeavy});
  paragraph(group(block, "Caption", acrossTop(26, -1, -kGrid)), "Text", filling(), "", kCaptionType)
      .lineHeight = 1.1f;
  // Hidden inside the block, where `dropHiddenParts` doesn't reach them, as it looks at direct
  // children of the row only.
  for (const auto& [name, colour] : {std::pair{"ShotsMark", kTeal}, {"PointsMark", kGold}})
    shape(block, name, at(kBottom, {52, 2}), colour, 1).object().setActive(false);
}

void addLevelTimer(Object& row) {
  Object& timer = group(row, "LevelTimer", at(kCentre, vec2(64)));
  label(timer, "Seconds", filling(9), "", {20, Weight::kHeavy}).smallest = 12;
  addRing(timer);
}

void addMatchTimer(Object& row) {
  constexpr float kBadge = 26;
  Object& timer = group(row, "Timer", at(kCentre, vec2(84), {0, -46}));
  avatar(group(timer, "Face", filling(8)), "Picture", filling());
  addRing(timer);
  // Far enough down to leave room for the name, which has a row of its own. In a match the timer's
  // middle is at 88, the name's at 24 and this one's at -3.
  Object& turn = shape(timer, "Turn", at(kCentre, {82, 20}, {0, -91}), kWell, Picture::kRoundEnds).object();
  label(turn, "Text", filling(4, 0, 4, 0), "", kCaptionType);
  Picture& seconds = shape(timer, "Seconds", at(kBottomRight, vec2(kBadge)), kNight, Picture::kRoundEnds);
  seconds.edge = 1.5f;
  label(seconds.object(), "Text", filling(), "", {40 / 3.f, Weight::kHeavy});
  piece(timer, "Colour", at(kBottomLeft, vec2(kBadge))).shadow = 3;
}

// The other player's score in small, for the time in which their own panel makes room for the slider. It is the
// last on the card, below the level, so that nothing moves when it comes and goes.
void addRival(Object& block) {
  // Hangs from the foot of the block, so it moves along when `shortenScore` changes the height.
  Object& rival = well(block, "Rival", acrossBottom(RowPanel::kRivalHeight)).object();
  // The right margin of 28 is only a start; `showRival` sets it by the width of the score.
  label(rival, "Name", filling(6, 7, 28, 7), "", {32 / 3.f, Weight::kStrong, kPale}, kTopLeft).marked = false;
  label(rival, "Score", filling(6, 5, 6, 5), "", {40 / 3.f, Weight::kHeavy}, kTopRight);
  addProgress(rival, acrossBottom(4, 7, 6), kPale);
}

void addChips(Object& block, float below) {
  // Begins 11 below the field, at 63 under one of 52.
  Text& chips = label(block, "Chips", acrossTop(kChipsHeight, below + kAboveChips, -4), "",
                      {40 / 3.f, Weight::kStrong});
  icon(chips.object(), "Icon", at(kCentre, vec2(16)), "chip");
}

void addFreeStyle(Object& row) {
  constexpr float kField = 52, kHeight = 149;
  // 41 is half the height that `stack` gives the row, so the block begins at the row's top edge
  // and its surplus hangs down. From that edge the field ends at 52, the chips at 81, and the
  // rival's box begins at 111; the level's row comes to lie in the gap.
  Object& block = group(row, "FreeStyle", across(kHeight, 41 - kHeight / 2));
  well(block, "Field", acrossTop(kField));
  addChips(block, kField);
  addProgress(block, acrossTop(5, kField - 12, 6), kSaffron);
  label(block, "Target", acrossTop(kField - 10, 5, 4), "", kScoreType, kTop).smallest = 14;
  // Takes the place of the bar, from 33 to 47, and is shown when there is no target and so no bar.
  Text& goal = label(block, "Goal", acrossTop(14, kField - 19, 3), "POINTS", kCaptionType);
  goal.colour = kGold;
  goal.object().setActive(false);
  addRival(block);
}

void addBlackAndWhite(Object& row) {
  constexpr float kField = 66, kHeight = 187;
  constexpr int kColumns = 5;
  // In fractions of the field, so that the slots grow with it. A cell is 0.188 wide and 0.4 high.
  constexpr vec2 kBorder{0.03f, 0.1f}, kCell = (vec2(1) - 2.f * kBorder) / vec2(kColumns, 2);
  Object& block = group(row, "BlackAndWhite", across(kHeight, 41 - kHeight / 2));
  Object& field = well(block, "Field", acrossTop(kField)).object();
  for (int i = 0; i < 2 * kColumns; ++i) {
    Picture& slot = piece(field, "Slot", filling());
    slot.colour = faded(kNight, 0.6f);
    slot.edgeColour = faded(kCream, 0.3f);
    Rect& rect = *slot.object().rect();
    // The first five lie in the upper line. Slot 7 is the third of the lower one and begins at
    // 0.03 + 0.188 * 2.08 = 0.421 across and 0.132 up. The last, at the lower right, is the
    // queen's.
    rect.anchorMin = kBorder + kCell * (vec2(i % kColumns, i < kColumns ? 1 : 0) + 0.08f);
    rect.anchorMax = rect.anchorMin + kCell * 0.84f;
    // A separate picture over the slot, so the empty place stays visible while the piece is
    // hidden.
    piece(slot.object(), "Piece", filling()).object().add<Entrance>(vec2(0), 2.f, 0.3f);
  }
  addChips(block, kField);
  addRival(block);
}

void addLabel(Object& row) {
  Text& text = label(group(row, "Label", across(28, 0, kGrid)), "Text", filling(), "", kNameType);
  // Names and levels turn this off again.
  text.wraps = true;
}

void addChatMessage(Object& row) {
  Picture& bubble = shape(row, "chatMessage", at(kCentre, {168, 50}), kCream, kPanelCorner);
  bubble.shadow = 8;
  bubble.object().add<Entrance>(vec2(0, -16), 0.92f);
  // The 22 above leave room for the sender, whose line goes from 7 to 21. `showBubble` derives its
  // border from these margins.
  Text& line = paragraph(bubble.object(), "Text", filling(10, 8, 10, 22), "",
                         {40 / 3.f, Weight::kStrong, kNight}, kTopLeft);
  line.lineHeight = 1.2f;
  line.marked = false;
  label(bubble.object(), "Sender", acrossTop(14, 7, 10), "", {32 / 3.f, Weight::kHeavy, kTealBelow}, kLeft)
      .marked = false;
  // A square set on its corner, which sticks out below; `showBubble` moves it sideways.
  shape(bubble.object(), "Tail", at(kBottom, vec2(12), {0, -6}), kCream, 2)
      .object()
      .setLocalAngles({0, 0, 45});
}

void addBonusText(Object& row) {
  Object& bonus =
      shape(row, "bonusText", at(kCentre, {56, 26}, {0, 30}), kSaffron, Picture::kRoundEnds).object();
  label(bonus, "Text", filling(6, 0, 6, 0), "", {16, Weight::kHeavy, kNight});
}

}  // namespace

// The parts are added in the order of `RowPart`, by which they are found.
Object& buildRowTemplate(Object& parent) {
  Object& row = group(parent, "GeneralLeftMenuItem", across(RowPanel::kRowHeight, 0, 1));
  // Hidden before the parts come in, so none of them is active in the scene while it is built.
  // `RowPanel::copy` turns the row on.
  row.setActive(false);
  addCounter(row);
  shape(row, "TimerGround", at(kCentre, vec2(RowPanel::kRowHeight)), kWell, Picture::kRoundEnds);
  well(row, "SingleGround", across(RowPanel::kRowHeight + 2 * kGrid));
  addLevelTimer(row);
  addMatchTimer(row);
  label(well(group(row, "Level", across(32)), "Field", filling()).object(), "Text", filling(4, 0, 4, 0), "",
        {44 / 3.f, Weight::kHeavy, kGold});
  addFreeStyle(row);
  addBlackAndWhite(row);
  addLabel(row);
  addChatMessage(row);
  addBonusText(row);
  for (Object* part : row.children()) part->setActive(false);
  return row;
}

RowPanel& buildRowPanel(Object& parent, std::string name, vec2 size) {
  Object& object = group(parent, std::move(name), at(kCentre, size));
  object.setActive(false);
  // Positions in the panel count from its left edge; `addNote` and `showBubble` rely on that.
  object.rect()->pivot = kLeft;
  object.add<Entrance>();
  auto& made = object.add<RowPanel>();
  // Made before any row, so it is the first child. Its height is provisional, as `fitCard` sets it
  // by the rows.
  made.card = panel(object, "Card", across(size.y, 0, 0));
  made.card->get<Entrance>()->destroy();  // it comes with its rows
  return made;
}

}  // namespace carrom
