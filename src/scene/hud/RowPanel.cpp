/*
 * Makes rows as copies of a template and arranges them on a card. `add` copies the template, shows
 * one part and records the row; `stack` then places the rows by what they show, destroys the
 * hidden parts and fits the card. Further parts have to be shown before that. Notes are copies
 * too, but they are not recorded, so stacking and the card ignore them, and they end by
 * themselves.
 */
#include "scene/hud/RowPanel.h"

#include <algorithm>
#include <limits>

#include "engine/widgets/Text.h"

namespace carrom {

namespace {

constexpr float kTallRow = 82;     // of labels and scores
constexpr float kCardBorder = 10;  // above the first row and below the last

// Finds a part by its number, which holds only while the row has all of its parts. Once
// `dropHiddenParts` has run, the numbers no longer match, so a row is stacked once.
Object& partOf(Object& row, RowPart part) { return *row.child(static_cast<int>(part)); }

// Ends the row of a note.
class Fading : public Component {
  void onEnable() override { start(RowPanel::fadeAway(object())); }
  void onDisable() override { object().destroyLater(0); }
};

// The dial of a level grows with the panel; in a narrow one it still has room for three digits.
void sizeDial(Object& row, float panelWidth) {
  constexpr float kLeastHeight = 50;
  // A panel of 200 gives a dial of 80; one of 110 would give 44 and gets 50.
  for (const RowPart part : {RowPart::kTimerGround, RowPart::kLevelTimer})
    partOf(row, part).rect()->setSize(vec2(std::max(panelWidth / 2.5f, kLeastHeight)));
}

void dropHiddenParts(Object& row) {
  for (Object* part : row.children())
    if (!part->activeSelf()) part->destroy();
}

}  // namespace

Object& RowPanel::show(Object& row, RowPart part) {
  Object& shown = partOf(row, part);
  shown.setActive(true);
  return shown;
}

Object& RowPanel::copy(RowPart part) {
  Object& row = buildRowTemplate(object());
  row.name = "Row";
  row.setActive(true);
  return show(row, part);
}

Object& RowPanel::add(RowPart part) {
  Object& shown = copy(part);
  rows_.push_back(shown.parent());
  return shown;
}

void RowPanel::stack(float labelsBelow) {
  using enum RowPart;
  // For a match with timer, name, score and level the rows lie at 0, 70 + 20 = 90, 2 * 70 + 5 =
  // 145 and 3 * 70 + 20 = 230 below the middle. A level's timer takes 105, so the rows after it
  // begin at 105 and 175.
  float timers = 0;  // the height of those of a match
  float used = 0;    // by those of a level
  float before = 0;  // rows
  for (const Ref<Object>& row : rows_) {
    const auto shows = [&](RowPart part) { return partOf(*row, part).activeSelf(); };
    Rect& rect = *row->rect();
    float below = 0;
    if (shows(kMatchTimer)) {
      timers += kRowHeight;
    } else if (shows(kLevelTimer)) {
      sizeDial(*row, object().rect()->size().x);
      used += 1.5f * kRowHeight;
    } else if (shows(kFreeStyle) || shows(kBlackAndWhite)) {
      below = timers * before + 5;
      rect.sizeDelta.y = kTallRow;
    } else if (shows(kLabel)) {
      below = kRowHeight * before + labelsBelow;
      rect.sizeDelta.y = kTallRow;
    } else {
      below = used;
      used += kRowHeight;
    }
    rect.anchoredPosition = {0, -below};
    dropHiddenParts(*row);
    ++before;
  }
  fitCard();
}

void RowPanel::fitCard() {
  // The limits start the wrong way round, so without rows the bottom stays above the top and the
  // card is hidden.
  float bottom = std::numeric_limits<float>::max(), top = std::numeric_limits<float>::lowest();
  for (const Ref<Object>& row : rows_)
    row->eachChild([&](const Object& part) {
      const float middle = row->localPosition().y + part.localPosition().y;
      bottom = std::min(bottom, middle + part.rect()->min().y);
      top = std::max(top, middle + part.rect()->max().y);
    });
  card->setActive(bottom < top);
  if (bottom < top) card->rect()->setOffsets({0, bottom - kCardBorder}, {0, top + kCardBorder});
}

Object& RowPanel::addNote(RowPart part, const std::string& text, vec2 position) {
  Object& note = copy(part);
  note.child("Text")->get<Text>()->text = text;
  Object& row = *note.parent();
  dropHiddenParts(row);
  // In a panel of 110, a note 168 wide gets its middle at 26 at most.
  position.x = std::min(position.x, object().rect()->size().x - note.rect()->size().x / 2);
  row.rect()->setLocalPosition(position);
  row.add<Group>();
  row.add<Fading>();
  return note;
}

Sequence RowPanel::fadeAway(Ref<Object> row) {
  co_await seconds(2);
  // The row may be destroyed during either wait, so it is tested after each.
  if (row) row->get<Group>()->crossFade(0.1f, 2);
  co_await seconds(2);
  if (row) row->destroy();
}

void RowPanel::setHeight(float height) {
  Rect& rect = *object().rect();
  rect.sizeDelta.y = height;
  rect.anchoredPosition.y = height / 2;
}

void RowPanel::clear() {
  rows_.clear();
  for (Object* child : object().children())
    if (child != &*card) child->destroy();
  fitCard();
}

}  // namespace carrom
