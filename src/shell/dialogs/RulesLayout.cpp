/*
 * Lays out the pages of the rules, three cards to a page, each with a small board drawn from data.
 * Drawings are put together with operator+ from helpers such as hit, pot and row, in board units,
 * and draw turns them into pixels. pages() builds the whole set on first use and keeps it, and
 * buildRules shows one page and adds the tabs that switch between them. The order of the pages
 * must match the RulesPage enum, because its values serve both as index and as tab position.
 */
#include "shell/dialogs/RulesLayout.h"

#include <cmath>

#include "shell/navigation/Tap.h"
#include "ui/Theme.h"

namespace carrom {
namespace {

// --- Drawings. The board reaches from -1 to 1 with its frame, and the player sits below.

constexpr float kBaseline = -0.67f, kPocket = 0.87f;
constexpr const char *kWhitePiece = "Coin_white_v2 copy", *kBlackPiece = "Coin_black", *kQueen = "Coin_queen",
                     *kStriker = "Coin_striker";

struct Piece {
  const char* picture;
  vec2 place;
};
struct Way {
  vec2 from, to;
  Colour colour = kTealBelow;
};
struct Tag {
  const char* text;
  vec2 place;
  Colour colour = kTealBelow;
};
struct Drawing {
  std::vector<Piece> pieces;
  std::vector<Way> ways{};
  std::vector<Tag> tags{};
  bool slider = false;
};

// Joins two drawings, with the parts of the right one after those of the left. Within each kind
// the later parts are added to the board later. The slider appears if either side has it.
Drawing operator+(Drawing one, const Drawing& other) {
  one.pieces.insert(one.pieces.end(), other.pieces.begin(), other.pieces.end());
  one.ways.insert(one.ways.end(), other.ways.begin(), other.ways.end());
  one.tags.insert(one.tags.end(), other.tags.begin(), other.tags.end());
  one.slider |= other.slider;
  return one;
}

constexpr float kPieceSize = 0.2f, kStrikerSize = 0.25f;

Drawing lying(std::vector<Piece> pieces) { return {std::move(pieces)}; }
Drawing tag(const char* text, vec2 place, Colour colour = kTealBelow) {
  return {{}, {}, {{text, place, colour}}};
}
Drawing foul(vec2 place) { return tag("FOUL", place, kDanger); }

// The striker goes from the baseline to a piece.
Drawing hit(float x, Piece piece, Colour colour = kTealBelow) {
  const vec2 striker{x, kBaseline};
  // The way stops half a piece, 0.1, short of the piece's centre, so its tip touches the rim and
  // isn't hidden under the piece. The piece must not lie exactly on the striker's place, as a
  // vector of length zero can't be normalized.
  const vec2 reach = glm::normalize(piece.place - striker) * kPieceSize / 2.f;
  return {{{kStriker, striker}, piece}, {{striker, piece.place - reach, colour}}};
}
// The piece goes on into the far pocket of its side.
Drawing pot(float x, Piece piece) {
  // copysign takes the side from the piece: x = -0.34 gives the pocket at (-0.87, 0.87), x = 0.3
  // the one at (0.87, 0.87). The way ends at 0.94 of that, about 0.82, just short of the pocket's
  // centre.
  const vec2 pocket{std::copysign(kPocket, piece.place.x), kPocket};
  return hit(x, piece) + Drawing{{}, {{piece.place, pocket * 0.94f, kSaffronBelow}}};
}
Drawing row(const char* picture, int count, vec2 middle) {
  Drawing drawing;
  // Spreads the pieces evenly around the middle, 0.224 apart, a little more than the 0.2 of a
  // piece. Five get the factors -4, -2, 0, 2 and 4, so they lie from -0.448 to 0.448; four get -3,
  // -1, 1 and 3 and leave the middle free.
  for (int i = 0; i < count; ++i)
    drawing.pieces.push_back(
        {picture, middle + vec2((static_cast<float>(2 * i + 1 - count)) * kPieceSize * 0.56f, 0)});
  return drawing;
}
Drawing rosette() {
  Drawing drawing = lying({{kQueen, {0, 0}}});
  // Six pieces at steps of 60 degrees and a distance of one piece size touch the queen and their
  // neighbours. Even numbers are white and odd ones black, so the colours alternate around the
  // ring.
  for (int i = 0; i < 6; ++i) {
    const float angle = glm::radians(60.f * static_cast<float>(i));
    drawing.pieces.push_back(
        {i % 2 ? kBlackPiece : kWhitePiece, vec2(std::cos(angle), std::sin(angle)) * kPieceSize});
  }
  return drawing;
}

void draw(Object& board, const Drawing& drawing) {
  // One unit is half the board's width: on a board of 160 it is 80 pixels, which makes a piece 16
  // and the striker 20 across.
  const float unit = board.rect()->size().x / 2;
  // Ways are drawn first, then pieces, then tags. pot relies on this: its second way starts at the
  // centre of the piece, which covers that beginning.
  for (const Way& way : drawing.ways) {
    constexpr float kDash = 7;
    const vec2 along = (way.to - way.from) * unit;
    const float length = glm::length(along);
    Object& line = group(board, "Way", at(kCentre, {4, length}, (way.from + way.to) / 2.f * unit));
    // The line is built upright and then turned. A way straight up has an angle of 0, and one to
    // the right gets atan2(-1, 0), which is -90 degrees.
    line.setLocalAngles({0, 0, glm::degrees(std::atan2(-along.x, along.y))});
    // Dashes stand every 7 pixels and keep 7 free at both ends. A way of 30 has them at 7, 14 and
    // 21; one of 14 or less shows its tip alone.
    for (float below = kDash; below < length - kDash; below += kDash)
      shape(line, "Dash", at(kTop, {2.6f, 4.6f}, {0, -below}), way.colour, 1.3f);
    picture(line, "Tip", at(kTop, {10, 9}, {0, 1}), "rules/tip").colour = way.colour;
  }
  for (const Piece& piece : drawing.pieces) {
    // This compares pointers, not text, so a striker gets its larger size only if the drawing
    // names it with kStriker itself.
    const float size = (piece.picture == kStriker ? kStrikerSize : kPieceSize) * unit;
    Picture& made = picture(board, "Piece", at(kCentre, vec2(size), piece.place * unit), piece.picture);
    made.corner = Picture::kRoundEnds;
    made.edgeColour = rgb(0x2b1a12, 0.8f);
    made.shadow = 2;
  }
  for (const Tag& one : drawing.tags) {
    Picture& pill = shape(board, "Tag", at(kCentre, {100, 19}, one.place * unit), one.colour, 9.5f);
    pill.shadow = 3;
    const Text& text = label(pill.object(), "Text", filling(), one.text, {11.5f, Weight::kHeavy, kWhite});
    // The pill is fitted to its printed text with 6 on each side. It is never narrower than its
    // height of 19, so even a single digit gets a full circle.
    pill.object().rect()->sizeDelta.x = std::max(19.f, text.printedSize().x + 12);
  }
  if (drawing.slider) {
    Picture& groove = shape(board, "Slider", at(kLeft, {22, 1.5f * unit}, {-12, 0}), kNight, 11);
    groove.edgeColour = faded(kGold, 0.6f);
    shape(groove.object(), "Power", filling(8, 8, 8, 0.5f * unit), kDanger, 3).colourBelow = kGreen;
    shape(groove.object(), "Knob", at(kTop, {20, 20}, {0, -0.35f * unit}), kCream, 10).shadow = 3;
  }
}

// --- The rules

struct Rule {
  const char* title;
  const char* text;
  Drawing drawing;
};
// The titles are pointers to string literals, so a page owns no text. The layout counts on exactly
// three rules, as showPage divides the width by 3.
struct Page {
  RulesPage page;
  const char* title;
  Rule rules[3];
};

const std::vector<Page>& pages() {
  using enum RulesPage;
  // The queen already lies in the left pocket with a red 1 beside her, and the given piece is on
  // its way to the right one with a 2, which shows the order of the two shots.
  const auto cover = [](const char* piece) {
    return lying({{kQueen, {-0.8f, 0.8f}}}) + tag("1", {-0.52f, 0.66f}, kDanger) +
           pot(-0.2f, {piece, {0.36f, 0.2f}}) + tag("2", {0.66f, 0.1f});
  };
  const auto points = [] {
    return lying({{kWhitePiece, {-0.3f, 0.42f}}, {kBlackPiece, {-0.3f, 0}}, {kQueen, {-0.3f, -0.42f}}}) +
           tag("+20", {0.2f, 0.42f}) + tag("+10", {0.2f, 0}) + tag("+50", {0.2f, -0.42f}, kDanger);
  };
  const vec2 middle{0, kBaseline};
  // Built once and never changed afterwards, so references to its pages stay valid; the tabs hold
  // on to them. A new page has to stand at the place of its enum value, or buildRules opens the
  // wrong one.
  static const std::vector<Page> all = {
      {kShot,
       "The shot",
       {{"1  Place", "Drag the striker along your baseline.",
         rosette() +
             Drawing{{{kStriker, middle}}, {{middle, {-0.6f, kBaseline}}, {middle, {0.6f, kBaseline}}}}},
        {"2  Aim", "Drag on the board to turn the aim. A red line warns of a foul.",
         hit(-0.3f, {kWhitePiece, {0.3f, 0.16f}}) + lying({{kBlackPiece, {-0.4f, 0.3f}}})},
        {"3  Shoot", "Pull the power slider up and let it go. Pot a piece, and you shoot again.",
         pot(-0.3f, {kWhitePiece, {0.3f, 0.16f}}) + Drawing{{{kBlackPiece, {-0.4f, 0.3f}}}, {}, {}, true}}}},
      {kBlackAndWhite,
       "Black and white",
       {{"Pot your colour", "White begins. A piece always counts for the player of its colour.",
         pot(0.25f, {kWhitePiece, {-0.34f, 0.16f}}) +
             lying({{kBlackPiece, {0.3f, 0.3f}}, {kBlackPiece, {0.45f, -0.1f}}, {kQueen, {0.06f, 0.1f}}})},
        {"Then the queen", "Pot her when one of your pieces is left, and cover her with that piece.",
         cover(kWhitePiece)},
        {"Nine to win", "The first to pot all nine pieces wins the match.",
         row(kWhitePiece, 5, {0, 0.26f}) + row(kWhitePiece, 4, {0, 0.04f}) + tag("9 / 9", {0, -0.34f})}}},
      {kFreestyle,
       "Free style",
       {{"Any piece counts", "White is worth 20 points, black 10, and the queen 50.", points()},
        {"Cover the queen", "She only counts when you pot another piece with your next shot.",
         cover(kBlackPiece)},
        {"160 points win", "Be the first to get there. The last piece must wait for the queen.",
         row(kWhitePiece, 4, {0, 0.3f}) + row(kBlackPiece, 3, {-0.11f, 0.06f}) +
             row(kQueen, 1, {0.32f, 0.06f}) + tag("160", {0, -0.34f})}}},
      {kPotTheQueen,
       "Pot the queen",
       {{"Free the queen", "Strike any piece. Only the queen earns you another shot.",
         rosette() + hit(0.3f, {kWhitePiece, {kPieceSize / 2, -kPieceSize * 0.866f}})},
        {"Pot her", "If your next shot pots nothing, she goes back to the middle.",
         pot(0.25f, {kQueen, {-0.34f, 0.16f}}) +
             lying({{kBlackPiece, {0.36f, 0.2f}}, {kWhitePiece, {0.4f, -0.2f}}})},
        {"Cover her and win", "Pot any piece right after her, and the match is yours.", cover(kBlackPiece)}}},
      {kFouls,
       "Fouls",
       {{"Striker in a pocket", "A foul ends your turn, and one of your potted pieces comes back.",
         Drawing{{{kStriker, {0.8f, 0.8f}}}, {{{0, kBaseline}, {0.74f, 0.68f}, kDanger}}} +
             foul({-0.15f, 0.35f})},
        {"Behind the line", "Don't strike a piece behind your baseline directly: play off the frame.",
         hit(-0.45f, {kWhitePiece, {0.4f, -0.83f}}, kDanger) + foul({0, -0.36f})},
        {"The wrong colour", "In Black and white, don't aim at your opponent's pieces.",
         hit(-0.2f, {kBlackPiece, {0.25f, 0.1f}}, kDanger) + lying({{kWhitePiece, {-0.42f, 0.05f}}}) +
             foul({0.25f, 0.44f})}}},
      {kTourney,
       "Tourney",
       {{"Two kinds of event", "TIME ATTACK: most points win. POT FAST: clear the board in the least time.",
         pot(-0.3f, {kWhitePiece, {0.3f, 0.16f}}) + lying({{kBlackPiece, {-0.4f, 0.3f}}})},
        {"Keep a streak", "In TIME ATTACK three pots in a row earn 50 points more, six earn 100.",
         row(kWhitePiece, 3, {-0.25f, 0.3f}) + tag("+50", {0.42f, 0.3f}) +
             row(kWhitePiece, 3, {-0.25f, -0.14f}) + row(kBlackPiece, 3, {-0.25f, -0.36f}) +
             tag("+100", {0.42f, -0.25f})},
        {"Play with style", "A rebound or a combo earns 10 more, potting the queen 50.",
         pot(-0.3f, {kQueen, {0.3f, 0.16f}}) + tag("+50", {-0.3f, 0.4f})}}},
  };
  return all;
}

void showPage(Object& sheet, const Page& page) {
  constexpr float kGap = 1.5f * kGrid, kBoard = 160;
  // The old cards go first, so the same call serves for the first page and for every turn to
  // another.
  for (Object* card : sheet.children()) card->destroy();
  // Three cards and the two gaps between them fill the sheet's width exactly.
  const vec2 size{(sheet.rect()->size().x - 2 * kGap) / 3, sheet.rect()->size().y};
  float left = 0;
  for (const Rule& rule : page.rules) {
    Object& card = well(sheet, "Rule", at(kLeft, size, {left, 0})).object();
    card.add<Entrance>(vec2(0, -8));
    Picture& board = picture(card, "Drawing", at(kTop, vec2(kBoard), {0, -12}), "board");
    board.corner = 6;
    draw(board.object(), rule.drawing);
    // The board starts 12 down and is 160 high, so it ends at 172. The title runs from 178 to 202,
    // and the text begins at 203; a change to kBoard moves both along.
    label(card, "Title", acrossTop(24, kBoard + 18, 6), rule.title, {15, Weight::kHeavy, kGold});
    paragraph(card, "Text", filling(8, 4, 8, kBoard + 43), rule.text, {12.5f, Weight::kNormal, kCream}, kTop);
    left += size.x + kGap;
  }
}

}  // namespace

void buildRules(Object& parent, RulesPage page) {
  // at() throws for a value that has no page, where plain indexing would read past the end.
  const Page& first = pages().at(static_cast<std::size_t>(page));
  // The tourney's rules stand alone: no tabs are made, and the player can't turn to the pages of a
  // match.
  if (page == RulesPage::kTourney) return showPage(group(parent, "Page", filling(0, 16, 0, 24)), first);

  // The sheet leaves room for the tabs at the top. Both hang on the same parent, so they are
  // removed together when the dialog empties its panel.
  Object& sheet = group(parent, "Page", filling(0, 0, 0, kTouch + 2));
  Object& tabs = group(parent, "Tabs", acrossTop(kTouch));
  shape(tabs, "Groove", filling(0, 5, 0, 5), kWell, Picture::kRoundEnds);
  // The tourney has no tab, hence one less: six pages share the width among five tabs.
  const float width = tabs.rect()->size().x / static_cast<float>(pages().size() - 1);
  for (const Page& one : pages()) {
    if (one.page == RulesPage::kTourney) continue;
    // The tab's place comes from the enum value, not from a count. That leaves no hole only
    // because the skipped kTourney is the last value.
    Object& tab =
        group(tabs, one.title, at(kLeft, {width, kTouch}, {width * static_cast<float>(one.page), 0}));
    Toggle& toggle = tab.add<Toggle>();
    toggle.choice = tabs;
    // Every tab carries its title twice, a pale label for the resting state and a white one on the
    // teal shape that marks the chosen tab.
    toggle.unmarked = label(tab, "Label", filling(), one.title, {13, Weight::kStrong, kPale}).object();
    Picture& chosen = shape(tab, "Chosen", filling(2, 7, 2, 7), kTeal, Picture::kRoundEnds);
    chosen.colourBelow = kTealBelow;
    label(chosen.object(), "Label", filling(), one.title, {13, Weight::kHeavy, kWhite});
    toggle.mark = chosen.object();
    // The state is set before the listener is added, so marking the first tab can't build a page;
    // the call after the loop does that once.
    toggle.setOn(one.page == page);
    toggle.show();
    // Turning to another tab also switches the old one off, and that change is ignored here. The
    // captured references outlive the loop: the sheet belongs to the scene, and the page to the
    // static list.
    toggle.changed.add([&sheet, &one](bool on) {
      if (on && tapped()) showPage(sheet, one);
    });
  }
  showPage(sheet, first);
}

}  // namespace carrom
