/*
 * Lays out the form for two players on one device and hands its parts to `LocalMultiplayerScreen`.
 * Two like cards take the names, and two like lines of pieces explain the rules, one by worth and
 * one by colour. The text that names the rules starts empty, and the screen fills it when it is
 * enabled.
 */
#include "engine/Theme.h"
#include "scene/Faces.h"
#include "scene/LocalMultiplayerScreen.h"
#include "shell/Tap.h"

namespace carrom {

namespace {

// The cards stand 122 to either side of the middle; with a width of 220 that leaves 24 between
// them.
constexpr vec2 kCard{220, 190};
constexpr std::size_t kLongestName = 20;

TextInput& addPlayer(Object& panel, const char* name, float x, int face) {
  Object& card = engine::panel(panel, name, at(kCentre, kCard, {x, 10}), kDialogCorner);
  card.add<Entrance>(vec2(x < 0 ? -24 : 24, 0));
  avatar(card, "Picture", at(kTop, {84, 84}, {0, -18}), guestFace(face));
  label(card, "Label", acrossTop(20, 108, 16), name, kPaleType);
  TextInput& input = textInput(card, std::string(name) + " name", acrossBottom(kTouch, 14, 16), "Name");
  input.limit = kLongestName;
  input.label->align = input.emptyLabel->align = kCentre;
  return input;
}

// Both kinds of pieces, each with a word.
Ref<Object> addPieces(Object& panel, const char* name, const char* white, const char* black) {
  Object& line = group(panel, name, at(kCentre, {300, 28}, {0, -108}));
  const auto piece = [&](const char* texture, float x, const char* text) {
    Picture& made = picture(line, "Piece", at(kLeft, {22, 22}, {x, 0}), texture);
    made.corner = Picture::kRoundEnds;
    made.edgeColour = faded(kCream, 0.6f);
    label(line, "Text", at(kLeft, {110, 24}, {x + 30, 0}), text, kPaleType, kLeft);
  };
  piece("Coin_white_v2 copy", 20, white);
  // The first text runs from 50 to 160, where this piece begins; its own text ends at 300, the
  // width of the line.
  piece("Coin_black", 160, black);
  return line;
}

}  // namespace

void buildLocalMultiplayer(Object& panel) {
  night(panel);
  backButton(panel);
  auto& screen = panel.add<LocalMultiplayerScreen>();
  label(panel, "Title", acrossTop(40, 24, 80), "Two players", {32, Weight::kHeavy});
  screen.rules = label(panel, "Rules", acrossTop(20, 66, 80), "", {kTextType.size, Weight::kStrong, kGold});
  screen.player1Input = addPlayer(panel, "Player 1", -122, 0);
  screen.player2Input = addPlayer(panel, "Player 2", 122, 1);
  // Both lines take the same place, since the screen shows just one of them.
  screen.points = addPieces(panel, "Points", "20 points", "10 points");
  screen.colours = addPieces(panel, "Colours", "Player 1", "Player 2");
  tap(playButton(panel, "Start", at(kBottom, {240, 48}, {0, 34}), "START"), screen,
      &LocalMultiplayerScreen::OnStartGameClicked);
}

}  // namespace carrom
