/*
 * Builds the contents of a dialog's panel afresh each time it is shown. Each way of showing calls
 * begin, which empties the panel and sets its size, then adds its own parts from the top down, and
 * ends with finish, which adds the buttons, cross and diamonds and makes the dialog visible. That
 * order matters, because begin destroys whatever the panel holds and the buttons are measured
 * against the panel's width. The only state kept between showings is hiddenIn_, which lets one
 * dialog follow another without the shade fading in again.
 */
#include <algorithm>

#include "base/Text.h"
#include "engine/scene/Time.h"
#include "records/NumberFormatter.h"
#include "shell/dialogs/DialogView.h"
#include "shell/dialogs/RulesLayout.h"
#include "shell/navigation/Tap.h"
#include "ui/Theme.h"

namespace carrom {
namespace {

constexpr float kMargin = 5 * kGrid;  // between the edge of the panel and what it holds
constexpr float kWidth = 352, kBroad = 470, kHighest = 400;
constexpr float kHeadingHeight = 34, kCaptionHeight = 26, kButtonHeight = 46;
constexpr float kSymbol = 56;
// The button row stands 4.5 grid steps above the lower edge, so the 9 steps here leave the same
// 4.5 above it.
constexpr float kFoot = kButtonHeight + 9 * kGrid;  // the buttons with the room around them
constexpr Type kBodyType{44 / 3.f, Weight::kNormal, rgb(0xc3ced4)};

// The action is moved into the button's listener, so it doesn't depend on the caller's content
// living on. tapped() is asked at the moment of the click and can turn it down.
void whenPressed(Button& button, std::function<void()> press) {
  button.clicked.add([press = std::move(press)] {
    if (tapped()) press();
  });
}

void heading(Object& panel, const std::string& text, float below) {
  label(panel, "Heading", acrossTop(kHeadingHeight, below, kMargin + 2 * kGrid), std::string(trim(text)),
        kHeadingType);
}

// A disc that sits astride the upper edge of the panel.
Object& medallion(Object& panel, float size) {
  // Raised by half its size, the disc has its centre on the edge: one of 56 stands 28 above the
  // panel and reaches 28 into it. Callers start their text below that lower half.
  Picture& disc = shape(panel, "Symbol", at(kTop, vec2(size), {0, size / 2}), rgb(0x2c485c), size / 2);
  disc.colourBelow = kNight;
  disc.edgeColour = faded(kGold, 0.8f);
  disc.edge = 1.5f;
  disc.shadow = 8;
  return disc.object();
}

void buttons(Object& panel, std::vector<DialogContent::Answer> answers) {
  constexpr float kGap = 3 * kGrid, kLongest = 200;
  // false sorts before true, which puts the bright answer last and so on the right. The sort is
  // stable, so two answers of the same kind keep their order. The list is a copy; the caller's
  // stays as it was.
  std::ranges::stable_sort(answers, {}, &DialogContent::Answer::bright);
  const bool two = answers.size() == 2;
  Object& row = group(panel, two ? "TwoButtons" : "OneButton", acrossBottom(kButtonHeight, 4.5f * kGrid));
  const float width = two ? std::min(kLongest, (panel.rect()->size().x - 2 * kMargin - kGap) / 2) : 150;
  // Positions are centres measured from the middle of the row. Two buttons of 150 with a gap g
  // stand at -(150 + g) / 2 and +(150 + g) / 2, which centres the pair.
  float x = two ? -(width + kGap) / 2 : 0;
  for (const auto& answer : answers) {
    const auto make = answer.bright ? playButton : button;
    const std::string name = "Button" + std::to_string(row.childCount() + 1);
    whenPressed(make(row, name, at(kCentre, {width, kButtonHeight}, {x, 0}), answer.label), answer.press);
    x += width + kGap;
  }
}

// Long labels need broad buttons, and long texts read better in long lines.
float widthFor(const DialogContent& content) {
  // size() counts bytes, so letters outside ASCII reach a limit sooner. A label of 10 bytes still
  // fits the narrow panel, while one of 11 makes it 470 wide.
  constexpr std::size_t kShortLabel = 10, kShortHeading = 24, kShortText = 200;
  for (const auto& answer : content.answers)
    if (answer.label.size() > kShortLabel) return kBroad;
  return trim(content.heading).size() > kShortHeading || content.text.size() > kShortText ? kBroad : kWidth;
}

}  // namespace

DialogView& DialogView::build(Object& parent, std::string name) {
  // dialog() hands back the panel; its parent is the root that also holds the shade. The view sits
  // on that root, so hiding it hides both.
  Object& root = *dialog(parent, std::move(name), {}).parent();
  root.setActive(false);
  return root.add<DialogView>();
}

void DialogView::hide() {
  // The frame is noted only if the dialog was visible. Hiding one that is already hidden must not
  // pass for a change from one dialog to the next.
  if (shown()) hiddenIn_ = frameCount();
  object().setActive(false);
}

Object& DialogView::begin(vec2 size) {
  Object& panel = *object().child("Panel");
  for (Object* part : panel.children()) part->destroy();
  panel.rect()->sizeDelta = size;
  // showText and showInvitation may have moved the panel down to make room for a disc, so the
  // shift is undone here.
  panel.rect()->anchoredPosition = {0, 0};
  return panel;
}

void DialogView::finish(const DialogContent& content) {
  Object& panel = *object().child("Panel");
  buttons(panel, content.answers);
  if (content.cross)
    whenPressed(roundButton(panel, "Cross", at(kTopRight, vec2(kTouch), {12, 12}), "close"), content.cross);
  if (content.diamonds)
    counter(panel, "Diamonds", at(kTopRight, {104, 36}, {0, 36 + 1.5f * kGrid}), "diamond",
            NumberFormatter::FormatNumber(*content.diamonds));
  // From one dialog to the next the shade stays as it is.
  object().child("Shade")->get<Entrance>()->duration = hiddenIn_ == frameCount() ? 0 : 0.2f;
  object().setActive(true);
}

void DialogView::showText(const DialogContent& content) { showText(content, ""); }
void DialogView::showLevelRules(const DialogContent& content, const std::string& level) {
  showText(content, level);
}

void DialogView::showText(const DialogContent& content, const std::string& caption) {
  // The panel starts at its greatest height and is cut to fit once the text has been measured. The
  // width must be final from the start, since the line breaks and so the text's height depend on
  // it.
  Object& panel = begin({widthFor(content), kHighest});
  float top = 4 * kGrid;
  // A face is drawn only together with a symbol, because both sit on the same disc.
  if (!content.symbol.empty()) {
    Object& disc = medallion(panel, kSymbol);
    icon(disc, "Icon", at(kCentre, vec2(kSymbol * 0.6f)), content.symbol, kGold);
    if (content.face) avatar(disc, "Face", filling(3), content.face);
    top = kSymbol / 2 + kGrid;
    // Moves the panel down by 7 to make up for part of the disc above its edge.
    panel.rect()->anchoredPosition.y = -kSymbol / 8;
  }
  if (!trim(content.heading).empty()) {
    heading(panel, content.heading, top);
    top += kHeadingHeight;
  }
  if (!caption.empty()) {
    label(panel, "Caption", acrossTop(kCaptionHeight, top, kMargin), caption, {15, Weight::kStrong, kGold});
    top += kCaptionHeight;
  }
  top += kGrid;

  ScrollView& body = list(panel, "Body", filling(kMargin / 2, kFoot, kMargin / 2, top));
  Text& text = paragraph(body.content, "DescriptionText", filling(kMargin / 2, 0, kMargin / 2, 0),
                         content.text, kBodyType);
  text.smallest = 0;
  constexpr float kLeastText = 44;
  const float height = std::max(kLeastText, text.printedSize().y);
  body.content->rect()->sizeDelta.y = height;
  // Scrolling is on only when the parts need more than 400. A total of 520 gives a panel of 400
  // with a body that scrolls; a total of 300 gives a panel of exactly 300.
  body.vertical = top + height + kFoot > kHighest;
  panel.rect()->sizeDelta.y = std::min(kHighest, top + height + kFoot);
  finish(content);
}

void DialogView::showInvitation(const DialogContent& content, const Challenger& challenger) {
  constexpr float kFace = 92;
  Object& panel = begin({kWidth, 264});
  panel.rect()->anchoredPosition.y = -kFace / 5;
  Object& disc = medallion(panel, kFace);
  avatar(disc, "Face", filling(4), challenger.face);
  Picture& badge = shape(disc, "Level", at(kBottomRight, {30, 30}, {4, -2}), kSaffron, Picture::kRoundEnds);
  badge.colourBelow = kSaffronBelow;
  badge.shadow = 4;
  label(badge.object(), "Number", filling(2), std::to_string(challenger.level), {14, Weight::kHeavy, kNight});
  // Level 0 stands for not known, so its badge is hidden.
  badge.object().setActive(challenger.level > 0);

  label(panel, "Name", acrossTop(kHeadingHeight, 52, kMargin), std::string(trim(challenger.name)),
        kHeadingType)
      .marked = false;
  label(panel, "Wish", acrossTop(22, 86, kMargin), "wants to play with you", kBodyType);
  Object& table = well(panel, "Table", acrossTop(46, 122, kMargin)).object();
  const bool hasBet = challenger.bet > 0;
  // With a bet, the name of the game leaves 116 free on the right: 104 for the counter, 8 for its
  // distance from the edge and 4 between them.
  label(table, "Game", filling(14, 0, hasBet ? 116 : 14, 0), challenger.game, {15, Weight::kStrong, kGold},
        hasBet ? kLeft : kCentre);
  if (hasBet)
    counter(table, "Bet", at(kRight, {104, 30}, {-8, 0}), "chip",
            NumberFormatter::FormatNumber(challenger.bet));
  finish(content);
}

void DialogView::showRules(const DialogContent& content, RulesPage page) {
  Object& panel = begin({600, 444});
  heading(panel, content.heading, 2 * kGrid);
  buildRules(group(panel, "Rules", filling(3 * kGrid, kButtonHeight + 7 * kGrid, 3 * kGrid, 46)), page);
  finish(content);
}

}  // namespace carrom
