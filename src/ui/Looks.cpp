/*
 * Builds the parts that screens have in common, such as columns, headings, counters, medals,
 * notices, coins and chips. A builder makes its objects beneath the given parent, styles them and
 * returns a reference for the caller to adjust. What moves later is left to small components on
 * those objects, which work frame by frame. The headings share one piece of state, the bar set by
 * `clearHeadingsFor`, and each of them gives way while that bar is active.
 */
#include "ui/Looks.h"

#include <cmath>

#include "records/NumberFormatter.h"

namespace carrom {
namespace {

// Counts in its object's text, once that has been seen.
class CountedChips : public Component {
 public:
  // Until a frame has run since it was enabled, the number is set at once. Later a new number
  // starts a count from what is shown at that moment, even in the middle of another count; the
  // same number again leaves a running count alone.
  void show(std::int64_t chips) {
    if (!seen_) to_ = shown_ = chips;
    if (chips != to_) {
      from_ = shown_;
      to_ = chips;
      passed_ = 0;
    }
    write();
  }

 private:
  static constexpr float kCounting = 0.8f;  // seconds

  void onFrame() override {
    seen_ = true;
    if (shown_ == to_) return;
    passed_ += unscaledFrameTime();
    // What is still to go, measured back from the target. From 1000 to 2000, with the easing at
    // 0.75, 250 are left and 1750 is shown. When the easing reaches 1 nothing is left, so the
    // count ends on exactly `to_` whatever was rounded before.
    const double left =
        (static_cast<double>(to_) - static_cast<double>(from_)) * (1 - easeOut(clamp01(passed_ / kCounting)));
    shown_ = to_ - static_cast<std::int64_t>(left);
    write();
  }
  void onDisable() override { seen_ = false; }
  void write() { object().get<Text>()->text = NumberFormatter::FormatLongNumber(shown_); }

  std::int64_t from_ = 0, to_ = 0, shown_ = 0;
  float passed_ = 0;
  bool seen_ = false;
};

class Column : public Component {
 public:
  explicit Column(float widest) : widest_(widest) { fit(); }

 private:
  void fit() {
    // The parent's width less a margin on both sides. It is measured anew in each frame, so the
    // column follows when the parent changes its size.
    const float room = object().parent()->rect()->size().x - 2 * kMargin;
    object().rect()->sizeDelta.x = std::min(room, widest_);
  }
  void onEnable() override { fit(); }
  void onFrame() override { fit(); }
  float widest_;
};

Ref<Object> barAbove;

// The line fades, and the title moves to its place, out from under a bar; on the way back the line comes
// last.
class GivesWay : public Widget {
 public:
  explicit GivesWay(bool isTitle) : isTitle_(isTitle) {}

 private:
  static constexpr float kStep = 23, kSeconds = 0.2f;
  static constexpr float kFading = 0.2f;  // this share of the time belongs to the line
  static float wanted() { return barAbove && barAbove->active() ? 1 : 0; }

  // Takes its final place at once; only a change that comes while it is enabled is animated.
  void onEnable() override { away_ = wanted(); }
  void onFrame() override { away_ = moveTowards(away_, wanted(), unscaledFrameTime() / kSeconds); }
  void affect(Below& below) const override {
    // `away_` runs from 0 to 1 in 0.2 seconds. Up to 0.2, the first 0.04 seconds, only the line
    // fades; from there to 1 the title moves down by 23. On the way back the same formulas give
    // the reverse order.
    if (isTitle_)
      below.shift.y -= kStep * easeOut(clamp01((away_ - kFading) / (1 - kFading)));
    else
      below.alpha *= 1 - clamp01(away_ / kFading);
  }

  bool isTitle_;
  float away_ = 0;
};

}  // namespace

Object& column(Object& parent, std::string name, float widest, float bottom, float top) {
  Object& made = group(parent, std::move(name), filling(0, bottom, 0, top));
  // Both anchors meet in the middle, so `sizeDelta.x` is the width itself, which is what Column
  // sets.
  made.rect()->anchorMin.x = made.rect()->anchorMax.x = 0.5f;
  made.add<Column>(widest);
  return made;
}

Object& listColumn(Object& screen) { return column(screen, "Middle", kListWidest, 2 * kGrid, kHeaderHeight); }

Place share(int index, int count, float gap) {
  // The gap is spread so that all shares come out equally wide. With two shares and a gap of 16,
  // the first ends 8 before the middle and the second begins 8 after it; the outer edges stay
  // flush with the parent.
  const float left = static_cast<float>(index) / static_cast<float>(count),
              right = static_cast<float>(index + 1) / static_cast<float>(count);
  return [=](Rect& rect) {
    rect.anchorMin = {left, 0};
    rect.anchorMax = {right, 1};
    rect.setOffsets({gap * left, 0}, {-gap * (1 - right), 0});
  };
}

void ground(Object& panel) { night(panel).get<Picture>()->solid = true; }

Heading heading(Object& parent, std::string title, std::string line) {
  constexpr float kAside = 150;  // leaves room for the way back, and for the chips
  Text& above = label(parent, "Title", acrossTop(38, 10, kAside), std::move(title), {28, Weight::kHeavy});
  above.object().add<GivesWay>(true);
  return {above, headingLine(parent, "Subtitle", acrossTop(18, 47, kAside), std::move(line))};
}

void clearHeadingsFor(Object& bar) { barAbove = bar; }

Text& headingLine(Object& parent, std::string name, const Place& place, std::string text, vec2 align) {
  Text& made =
      label(parent, std::move(name), place, std::move(text), {kTextType.size, Weight::kStrong, kGold}, align);
  made.object().add<GivesWay>(false);
  return made;
}

Object& gameTitle(Object& parent, const Place& place, vec2 align) {
  Object& title = group(parent, "Title", place);
  title.add<Group>();
  label(title, "Above", acrossTop(18, 0, 2), "Brimble", {16, Weight::kHeavy, kGold}, align).shadow = 0.5f;
  label(title, "Name", acrossBottom(60), "Carrom", kTitleType, align).shadow = 0.5f;
  return title;
}

Text& chipsCounter(Object& parent) {
  return counter(parent, "Chips", at(kTopRight, {120, 36}, {-kMargin, -19}), "chip", "..");
}

Button& iconButton(Object& parent, std::string name, const Place& place, const std::string& itsIcon,
                   std::string text) {
  Button& made = quietButton(parent, std::move(name), place, std::move(text));
  Picture& face = *made.object().get<Picture>();
  face.colour = rgb(0x111c25, 0.92f);
  face.edgeColour = faded(kGold, 0.18f);
  // Pushes the label that `quietButton` made to the right, which leaves the left end to the icon.
  made.object().child("Label")->rect()->stretch(30, 0, 8, 0);
  icon(made.object(), "Icon", at(kLeft, {18, 18}, {13, 0}), itsIcon, kGold);
  return made;
}

Picture& lamp(Object& parent, const Place& place, Colour colour) {
  Picture& made = picture(parent, "Lamp", place, "lamp");
  made.fit = Picture::Fit::kStretch;
  made.colour = colour;
  return made;
}

Picture& medal(Object& parent, const Place& place, const std::string& itsIcon) {
  Picture& ring = shape(parent, "Medal", place, kWell, Picture::kRoundEnds);
  ring.edgeColour = faded(kGold, 0.5f);
  // The icon measures 0.56 of the ring, so 24.64 in a ring of 44. It is the icon that is returned,
  // not the ring.
  return icon(ring.object(), "Icon", at(kCentre, ring.object().rect()->size() * 0.56f), itsIcon, kGold);
}

Object& listNotice(Object& parent, std::string name, const std::string& itsIcon, std::string text,
                   std::string hint) {
  Object& notice = group(parent, std::move(name), at(kCentre, {520, 180}, {0, 16}));
  notice.add<Entrance>(vec2(0));
  label(notice, "Text", acrossTop(28, 100), std::move(text), {18, Weight::kHeavy}).marked = false;
  medal(notice, at(kTop, vec2(16 * kGrid)), itsIcon);
  paragraph(notice, "Hint", acrossTop(60, 132, 80), std::move(hint), kPaleType, kTop);
  // Starts hidden; the caller activates it when there is nothing to list.
  notice.setActive(false);
  return notice;
}

void Rays::onFrame() {
  constexpr float kRunOut = 4;  // seconds
  const float seconds = unscaledFrameTime();
  // While driven it reaches full speed from rest in half a second; afterwards it takes four
  // seconds to run out. Without a `driven` function it counts as not driven.
  speed_ = driven && driven() ? moveTowards(speed_, kFastest, 2 * kFastest * seconds)
                              : moveTowards(speed_, 0, kFastest / kRunOut * seconds);
  // Kept within one turn, as a float that grew on and on would lose its fine steps.
  angle_ = std::fmod(angle_ - speed_ * seconds, 360.f);
  if (speed_ > 0) object().setLocalAngles({0, 0, angle_});
}

Picture& piece(Object& parent, const Place& place, PieceLook look) {
  // Indexed by the value of PieceLook, so the order here has to follow that enum.
  static constexpr const char* kTextures[] = {"Coin_white_v2 copy", "Coin_black", "Coin_queen",
                                              "Coin_striker"};
  Picture& made = picture(parent, "Coin", place, kTextures[static_cast<int>(look)]);
  made.corner = Picture::kRoundEnds;
  made.shadow = made.object().rect()->size().x / 9;
  made.edgeColour = look == PieceLook::BLACK ? faded(kCream, 0.3f) : rgb(0x2b1a12, 0.3f);
  return made;
}

// Later calls have to meet the same component, since it remembers the number from which to count
// on.
void showChips(Text& text, std::int64_t chips) { text.object().getOrAdd<CountedChips>().show(chips); }

// The stacks grow one after another; those behind are drawn first.
ChipPile::ChipPile() {
  constexpr vec2 kChip{44, 26.4f};
  constexpr float kThick = 5.4f;
  static constexpr struct {
    vec2 foot;
    int height;
  } kStacks[] = {{{0, 14}, 8}, {{-38, 7}, 5}, {{38, 7}, 6}, {{-2, -3}, 3}};
  // The chips become children of this object stack by stack, 8 + 5 + 6 + 3 = 22 in all. `setShare`
  // relies on that order.
  for (const auto& [foot, height] : kStacks)
    for (int i = 0; i < height; ++i) {
      // The sideways shift runs through -1, 0 and 1 in turn, so that a stack looks slightly
      // uneven. The top chip of the first stack lies at 14 + 7 * 5.4 = 51.8.
      const vec2 place = foot + vec2(i * 7 % 3 - 1, kThick * static_cast<float>(i));
      picture(object(), "Chip", at(kBottom, kChip, place), "chip_flat")
          .object()
          .add<Entrance>(vec2(0, 12), 1.f, 0.15f);
    }
}

void ChipPile::setShare(float share) {
  // Rounded up, so the smallest share above 0 still shows one chip, and only 0 shows none. Half of
  // 22 gives 11: the whole first stack and three chips of the second. Each child counts as a chip,
  // so nothing else should be put beneath this object.
  const float shown = std::ceil(share * static_cast<float>(object().childCount()));
  for (int i = 0; i < object().childCount(); ++i) object().child(i)->setActive(static_cast<float>(i) < shown);
}

}  // namespace carrom
