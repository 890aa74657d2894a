/*
 * Fills a `RowPanel` with the rows of one player and keeps references to the widgets in them.
 * `buildForMatch` or `buildForSearch` adds the rows, lifts their blocks and lets the panel stack
 * them; after that the show methods write into the kept widgets, and return early where the
 * current rows lack one. `clear` comes before another build, since the list of pieces is appended
 * to. `colour` is a plain field, so `showLevel` and `showPieces` must be called again after it
 * changes. `showTurn` reads what `showTime` has left in the ring, so the time goes first.
 */
#include "scene/hud/PlayerPanel.h"

#include <algorithm>
#include <cmath>

#include "scene/hud/RowPanel.h"
#include "ui/Theme.h"

namespace carrom {

namespace {

constexpr float kAboveMiddle = 50;  // of the panel
constexpr float kLift = 84;     // of all blocks in their rows: the card begins below the name of the rules
constexpr float kHurry = 0.3f;  // of a turn

// NONE would give a black piece, so callers check for it first.
Handle<Texture> pieceOf(BlackOrWhite colour) {
  return Texture::named(colour == BlackOrWhite::WHITE ? "Coin_white_v2 copy" : "Coin_black");
}

void SetTextureForBlackAndWhite(Picture& piece, Handle<Texture> look) {
  piece.texture = std::move(look);
  piece.object().setActive(true);
}

// Moves the block within its row, so `stack`, which places the row itself, doesn't undo it. The
// timer of a match has -46 from the template and gets 84 + 50, which puts it 88 above the middle
// of its row.
Object& raised(Object& block, float rise) {
  block.rect()->anchoredPosition.y += kLift + rise;
  return block;
}

void write(const Ref<Text>& label, const std::string& text) {
  if (label) label->text = text;
}

// Without a target there is no bar.
void showProgress(Object& holder, int score, int target) {
  Object& groove = *holder.child("Progress");
  // Hiding the groove hides the bar in it, and the check below keeps a target of 0 out of the
  // division.
  groove.setActive(target > 0);
  if (target > 0)
    groove.child("Bar")->get<Picture>()->setFill(static_cast<float>(score) / static_cast<float>(target));
}

}  // namespace

void PlayerPanel::addTimer(float rise) {
  timer_ = raised(panel->add(RowPart::kMatchTimer), rise);
  face_ = timer_->child("Face/Picture")->get<Picture>();
  ring_ = timer_->child("Time")->get<Picture>();
  // The ground copies the timer's place, so this follows the lift. It must also be shown before
  // `stack`, which destroys the parts that are still hidden.
  Rect& ground = *RowPanel::show(*timer_->parent(), RowPart::kTimerGround).rect();
  ground.place(kCentre, timer_->rect()->size(), timer_->rect()->anchoredPosition);
  // `showTurn` brings out the first two and `showLevel` the third, once there is something to say.
  for (const char* badge : {"Turn", "Seconds", "Colour"}) timer_->child(badge)->setActive(false);
  // The handler keeps `this`, so the `PlayerPanel` has to stay where it is for as long as the
  // timer lives.
  timer_->add<Button>().clicked.add([this] { faceTapped(); });
}

Text& PlayerPanel::addLabel(float rise, float height) {
  Object& block = raised(panel->add(RowPart::kLabel), rise);
  block.rect()->sizeDelta.y = height;
  return *block.child("Text")->get<Text>();
}

// Fills either `pieces_` or `target_`, never both in one build. The other stays empty, which makes
// `showPieces` or `showPoints` do nothing, so both can be called below without asking for the kind
// of match.
void PlayerPanel::addScore() {
  content_ = raised(panel->add(match_.byColour ? RowPart::kBlackAndWhite : RowPart::kFreeStyle), 0);
  if (match_.byColour) {
    for (Object* slot : content_->child("Field")->children())
      pieces_.push_back(slot->child("Piece")->get<Picture>());
  } else {
    target_ = content_->child("Target")->get<Text>();
    content_->child("Goal")->setActive(match_.target == 0);
  }
  if (match_.target == 0)  // they have the room of the bar, too
    for (Text* text : content_->child("Rival")->getAllBelow<Text>()) text->align.y = 0.5f;
  showPieces(0);
  showPoints(0);

  if (match_.hasAccounts) {
    chips_ = content_->child("Chips")->get<Text>();
  } else {
    content_->child("Chips")->setActive(false);
    // Takes away the room of the chips and moves the rival's box up, as that hangs from the foot
    // of the block.
    shortenScore(match_.byColour ? 40 : 51);
  }
}

// A line for the level and one for the colour, as far as they count.
void PlayerPanel::addLevel() {
  // With accounts and colours the label has two lines and is 36 high; with one of them it has a
  // single line of 20. With neither there is no row, and `level_` stays empty. The rises differ
  // because the field above is 66 high with pieces and 52 with points.
  if (match_.hasAccounts)
    level_ = match_.byColour ? addLabel(6, 36) : addLabel(36, 20);
  else if (match_.byColour)
    level_ = addLabel(38, 20);
  else
    return;
  level_->object().name = "Level";
  level_->size = kPaleType.size;
  level_->colour = kPale;
  level_->wraps = false;
  // Needs the timer for its badge and the pieces to know whether colours count, so `addLevel` runs
  // after both are built.
  showLevel("1");
}

void PlayerPanel::buildForMatch(const Match& match) {
  // Comes first, as `addScore` and `addLevel` choose their rows by it. The order of the calls
  // below is the order of the rows, and `stack` computes positions from it.
  match_ = match;
  panel->setHeight(3 * RowPanel::kRowHeight);
  addTimer(50);
  ring_->setFill(0.5f);

  name_ = addLabel(30, 22);
  name_->object().name = "Name";
  name_->marked = name_->wraps = false;

  addScore();
  addLevel();
  panel->stack();
  // Replaces the position that `setHeight` has set, half of 210, and so has to come after it.
  panel->object().rect()->anchoredPosition.y = kAboveMiddle;
}

// Has a face and a ring, but no name, score or level.
void PlayerPanel::buildForSearch() {
  panel->setHeight(142 - RowPanel::kRowHeight / 2);
  addTimer(0);
  Text& searching = addLabel(-30, 52);
  searching.text = "SEARCHING FOR OPPONENT....";
  searching.size = 12;
  searching.smallest = 9;
  panel->stack();
  panel->object().rect()->anchoredPosition.y = kAboveMiddle;
}

// The references aren't reset: the panel destroys the rows they point into, and the show methods
// test them before use.
void PlayerPanel::clear() {
  pieces_.clear();
  colour = BlackOrWhite::NONE;
  timeRuns_ = false;
  if (panel) panel->clear();
}

void PlayerPanel::showFace(Handle<Texture> face) {
  if (face_) face_->texture = std::move(face);
}
void PlayerPanel::showName(const std::string& name) { write(name_, name); }
void PlayerPanel::showChips(const std::string& text) { write(chips_, text); }

void PlayerPanel::showLevel(const std::string& level) {
  if (!level_) return;
  // Pieces exist in a match by colour alone. For a white player at level 7 the text is "LEVEL 7"
  // with "White" on a second line; without accounts it is just "White".
  const bool counts = !pieces_.empty() && colour != BlackOrWhite::NONE;
  level_->text = match_.hasAccounts ? "LEVEL " + level + (counts ? "\n " : "") : "";
  if (counts)
    level_->text +=
        colour == BlackOrWhite::WHITE ? "<color=#e7c27d>White</color>" : "<color=#e7c27d>Black</color>";
  Object& badge = *timer_->child("Colour");
  badge.setActive(counts);
  if (counts) badge.get<Picture>()->texture = pieceOf(colour);
}

// With 12 points of 25 it writes "12/25" and fills the bar to 0.48; without a target it writes
// "12".
void PlayerPanel::showPoints(int points) {
  if (!target_) return;
  target_->text = std::to_string(points);
  if (match_.target > 0) target_->text += "/" + std::to_string(match_.target);
  showProgress(*content_, points, match_.target);
}

void PlayerPanel::showPieces(int count) {
  for (int place = 0; const Ref<Picture>& piece : pieces_) {
    // Compares addresses, so the loop has to go by reference. The queen is in the last slot and
    // thus appears with a count of 10 only; a count of 3 shows the first three and hides the other
    // seven. While the colour is NONE, ordinary pieces are left as they are.
    const bool isQueen = &piece == &pieces_.back();
    if (place++ >= count) {
      piece->object().setActive(false);
    } else if (isQueen || colour != BlackOrWhite::NONE) {
      SetTextureForBlackAndWhite(*piece, isQueen ? Texture::named("Coin_queen") : pieceOf(colour));
    }
  }
}

void PlayerPanel::showRival(const std::string& name, int score) {
  if (!content_) return;
  Object& rival = *content_->child("Rival");
  Text &who = *rival.child("Name")->get<Text>(), &points = *rival.child("Score")->get<Text>();
  who.text = "vs " + name;
  points.text = std::to_string(score);
  // The name ends 8 before the score, so the score must have its new text before it is measured.
  who.object().rect()->stretch(6, 7, points.printedSize().x + 8, 7);
  showProgress(rival, score, match_.target);
}

void PlayerPanel::showRivalBox(bool shown) {
  Object* rival = content_ ? &*content_->child("Rival") : nullptr;
  // The height is changed by a difference, so a second call with the same value would shorten or
  // lengthen the card again.
  if (!rival || rival->activeSelf() == shown) return;
  constexpr float kRoom = RowPanel::kRivalHeight + kGrid;
  rival->setActive(shown);
  shortenScore(shown ? -kRoom : kRoom);
  panel->fitCard();
}

// At its foot.
void PlayerPanel::shortenScore(float by) {
  // Moving the middle up by half of the loss keeps the top edge in place: 149 less 51 gives 98,
  // with the middle 25.5 higher. A negative amount lengthens the block downwards.
  content_->rect()->sizeDelta.y -= by;
  content_->rect()->anchoredPosition.y += by / 2;
}

void PlayerPanel::showTime(float left) {
  if (!ring_) return;
  ring_->setFill(left);
  timeRuns_ = left <= 1;
}

void PlayerPanel::showTurn(Turn turn, float secondsOfATurn) {
  if (!name_) return;
  static constexpr struct {
    const char* text;
    Colour ground, ink;
    bool plays;
  } kLooks[] = {{"GET READY", kWell, kPale, false},
                {"WAITING", kWell, kPale, false},
                {"YOUR TURN", kSaffron, kNight, true},
                {"PLAYING", kTeal, kNight, true}};
  const auto& look = kLooks[static_cast<int>(turn)];
  Object& pill = *timer_->child("Turn");
  pill.setActive(true);
  pill.get<Picture>()->colour = look.ground;
  Text& word = *pill.child("Text")->get<Text>();
  word.text = look.text;
  word.colour = look.ink;
  ring_->setAlpha(look.plays ? 1 : 0);
  panel->card->get<Picture>()->edgeColour = look.plays ? faded(look.ground, 0.85f) : faded(kGold, 0.35f);

  Object& badge = *timer_->child("Seconds");
  badge.setActive(look.plays && timeRuns_);
  badge.get<Picture>()->colour = ring_->fill() < kHurry ? kDanger : kNight;
  badge.get<Picture>()->edgeColour = ring_->colour;
  // Rounds up, so that 0 appears only when the time is over: a quarter of 15 seconds is 3.75 and
  // shows as 4.
  badge.child("Text")->get<Text>()->text =
      std::to_string(static_cast<int>(std::ceil(ring_->fill() * secondsOfATurn)));
}

// It stands above the chat button and points to it. It grows with its text: upwards, and where the card is
// narrow towards the board.
void PlayerPanel::showBubble(const std::string& sender, const std::string& text, bool own) {
  constexpr vec2 kLargest{168, 150};
  constexpr float kFoot = -217, kToChatButton = 28;  // from the middle of the panel
  if (bubble_) bubble_->destroy();
  Object& bubble = panel->addNote(RowPart::kChatMessage, text, {70, 0});
  bubble_ = bubble.parent();
  Text& name = *bubble.child("Sender")->get<Text>();
  name.text = sender;
  Text& line = *bubble.child("Text")->get<Text>();
  if (own) {
    for (Picture* ground : bubble.getAllBelow<Picture>()) ground->colour = kTealBelow;
    name.colour = line.colour = kCream;
  }

  Rect& rect = *bubble.rect();
  const float card = panel->object().rect()->size().x;
  // What the bubble needs around its text, with 2 to spare; taken before the size changes.
  const vec2 border = rect.size() - line.object().rect()->size() + vec2(2);
  // The text is measured at the greatest width, where it wraps as late as it can. The bubble then
  // shrinks around it, but not below the width of the card.
  rect.sizeDelta = kLargest;
  rect.sizeDelta = glm::clamp(line.printedSize() + border, vec2(card, 0), kLargest);

  // The outer edge stays on the card's edge and the surplus goes inwards. On the left, with a card
  // of 110 and a bubble of 150, the shift is 20: the middle lies at 75 and the bubble reaches from
  // 0 to 150. The tail is placed from the bubble's middle, so the shift is taken off again: 28 -
  // 20 = 8.
  const float inwards = panel->object().localPosition().x < 0 ? 1 : -1;
  const float shift = inwards * (rect.size().x - card) / 2;
  rect.pivot = kBottom;
  rect.setLocalPosition({card / 2 + shift - bubble_->localPosition().x, kFoot});
  bubble.child("Tail")->rect()->anchoredPosition.x = inwards * kToChatButton - shift;
}

// The chip stands before its number where there is room for both.
void PlayerPanel::fitWidth() {
  if (!chips_) return;
  constexpr float kRoom = 20;
  Rect& rect = *chips_->object().rect();
  const float printed = chips_->printedSize().x;
  const bool fits = printed + kRoom + 2 * kGrid < rect.size().x;
  rect.anchoredPosition.x = fits ? kRoom / 2 : 0;
  Object& chip = *chips_->object().child("Icon");
  chip.setActive(fits);
  // Counted from the middle of the number, which has itself moved 10 to the right. A number 40
  // wide puts the chip's middle 31 to the left, which leaves 3 between them.
  chip.rect()->anchoredPosition.x = -(printed + kRoom + 2) / 2;
}

}  // namespace carrom
