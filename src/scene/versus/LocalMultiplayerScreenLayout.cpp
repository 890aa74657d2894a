/*
 * Builds the screen on which two people enter their names: a card with a text input for each seat,
 * the goal, the worth of the pieces and the start button. The screen component is added first,
 * because the parts are stored in its fields and their listeners in its subscriptions. What is
 * typed goes straight into the screen's names, so the start button has nothing to collect.
 */
#include "scene/Faces.h"
#include "scene/versus/LocalMultiplayerScreen.h"
#include "scene/versus/VersusLayout.h"
#include "shell/navigation/Tap.h"

namespace carrom {

namespace {

using Screen = LocalMultiplayerScreen;

constexpr std::size_t kLongestName = 20;

// Seats count from 0 and names from 1: seat 0 is "Player 1", has the face of this device's player
// and shoots first.
TextInput& addPlayer(Object& stage, Screen& screen, int seat, void (Screen::*entered)(const std::string&)) {
  const std::string name = "Player " + std::to_string(seat + 1);
  const Seat made = addSeat(stage, name, seat);
  made.picture.texture = seat == 0 ? myFace() : avatarOf("");
  label(made.card, "Label", acrossTop(26, kBelowPicture, 12), name, kSeatNameType);
  label(made.card, "Turn", acrossTop(18, kBelowPicture + 26, 12), seat == 0 ? "plays first" : "plays second",
        kPaleType);
  TextInput& input =
      textInput(made.card, name + " name", acrossBottom(kTouch + 3, 16, 14), "Tap to type a name");
  input.limit = kLongestName;
  input.label->align = input.emptyLabel->align = kCentre;
  input.label->size = kNameType.size;
  input.label->weight = kNameType.weight;
  // The handler is copied into the listener, as the parameter ends with this call; screen and
  // input are held by reference and must outlive it.
  screen.subscriptions +=
      input.changed.listen([&screen, &input, entered] { (screen.*entered)(input.value()); });
  return input;
}

Object& addColourMarks(Object& parent) {
  // The points are those of freestyle whatever mode is chosen, since the marks are only shown
  // there.
  const RuleSet& rules = *findRuleSet(&RuleSet::mode, EGameMode::gameFreeStyle);
  Object& marks = group(parent, "ColourMarks", at(kBottom, {156, 56}, {0, 18}));
  for (const auto& [look, points] : {std::pair{PieceLook::BLACK, rules.black},
                                     {PieceLook::QUEEN, rules.queen},
                                     {PieceLook::WHITE, rules.white}}) {
    // The children are counted before the new mark joins them, which gives the places 0, 1 and 2.
    Object& mark = group(marks, "Mark", share(marks.childCount(), 3, 0));
    piece(mark, at(kTop, vec2(32)), look);
    label(mark, "Text", acrossBottom(18), "+" + std::to_string(points), kCaptionType);
  }
  return marks;
}

}  // namespace

void buildLocalMultiplayer(Object& panel) {
  auto& screen = panel.add<Screen>();
  Object& stage = addStage(panel);
  tap(backArrow(panel), screen, &Screen::OnHomePressed);
  screen.rules = heading(panel, "Two players").line;
  screen.player1Input = addPlayer(stage, screen, 0, &Screen::OnPlayer_1_NameEntered);
  screen.player2Input = addPlayer(stage, screen, 1, &Screen::OnPlayer_2_NameEntered);
  screen.subscriptions += screen.player1Input->submitted.listen([&screen] {
    if (screen.player2Input->value().empty()) screen.player2Input->focus();
  });
  addVersus(stage);
  screen.goal = addGoal(stage);
  screen.colourMarks = addColourMarks(stage);
  tap(playButton(panel, "Start", at(kBottom, {256, 52}, {0, 24}), "START"), screen,
      &Screen::OnStartGameClicked);
}

}  // namespace carrom
