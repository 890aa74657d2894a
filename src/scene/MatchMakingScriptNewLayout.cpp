/*
 * Lays out the panel that the search and the result share, and hands its parts to
 * `MatchMakingScriptNew`. Each player gets a card with picture, name, level, stake and a hidden
 * mark for the winner, and the pot stands between the cards. Two streams of chips for each player
 * join stake and pot, one for each direction. The lines at the lower edge start hidden, and the
 * script shows one by its name.
 */
#include "engine/Particles.h"
#include "engine/Sound.h"
#include "engine/Theme.h"
#include "scene/MatchMakingScriptNew.h"
#include "shell/Tap.h"

namespace carrom {

namespace {

constexpr vec2 kCard{184, 236};
// A card is 184 wide, so its inner edge is 104 from the middle; the pot, 136 wide, keeps 36 free
// on each side.
constexpr float kAside = 196, kUp = 18;  // of the cards, from the middle of the screen

Ref<Object> addChips(Object& from, Object& to) {
  Object& object = group(from, "Chips", at(kCentre, {30, 20}));
  auto& chips = object.add<Particles>(Texture::named("icons/chip"));
  chips.count = 18;
  chips.during = 0.9f;
  chips.lifetime = 0.7f;
  chips.size = 20;
  chips.speed = 90;
  // A round is shorter than the 3 seconds of a flow, so it starts again until the object is
  // hidden.
  chips.again = true;
  chips.target = to;
  object.setActive(false);
  return object;
}

void addPlayer(Object& panel, MatchMakingScriptNew::Player& player, const char* name, float side,
               Object& pot) {
  constexpr float kPicture = 112;
  Object& card = engine::panel(panel, name, at(kCentre, kCard, {side * kAside, kUp}), kDialogCorner);
  card.add<Entrance>(vec2(side * 40, 0), 1.f, 0.3f);
  player.picture = avatar(card, "Picture", at(kTop, vec2(kPicture), {0, -20}));
  player.picture->edgeColour = faded(kGold, 0.5f);
  player.picture->edge = 2;
  player.name = label(card, "Name", acrossTop(24, 138, 12), "", {56 / 3.f, Weight::kHeavy});
  player.name->marked = false;
  player.level = label(card, "Level", acrossTop(18, 162, 12), "", kPaleType);
  player.bet = counter(card, "Stake", at(kBottom, {120, 32}, {0, 14}), "chip", "0");

  Object& winner = group(card, "Winner");
  winner.setActive(false);
  player.winner = winner;
  // Around the picture by 7 on each side: 126 against 112 in size, and 13 against 20 from the top.
  Picture& ring = shape(winner, "Ring", at(kTop, vec2(kPicture + 14), {0, -13}), kSaffron);
  ring.ring = 5;
  // Reaches from 107 to 135 below the top, across the picture's lower edge at 132 and short of the
  // name at 138.
  Picture& ribbon = shape(winner, "Ribbon", at(kTop, {112, 28}, {0, -107}), kSaffron, Picture::kRoundEnds);
  ribbon.colourBelow = kSaffronBelow;
  ribbon.shadow = 6;
  icon(ribbon.object(), "Icon", at(kLeft, {18, 18}, {10, 0}), "trophy", kButtonType.colour);
  label(ribbon.object(), "Label", filling(28, 0, 8, 0), "WINNER", {12, Weight::kHeavy, kButtonType.colour});
  auto& confetti = group(winner, "Confetti", at(kTop, {60, 10}, {0, -60})).add<Particles>();
  confetti.colours = {kSaffron, kTeal, kDanger, kCream};
  confetti.count = 60;

  Object& stake = *player.bet->object().parent();
  player.pays = addChips(stake, pot);
  player.wins = addChips(pot, stake);
}

// The lines at the lower edge.
void addBottoms(Object& panel, MatchMakingScriptNew& screen) {
  screen.bottoms = group(panel, "Bottoms", at(kBottom, {520, 48}, {0, 40}));
  constexpr vec2 kButton{210, 46};
  // Two buttons of 210 at 114 to either side leave a gap of 18 and take 438 of the 520.
  constexpr float kAsideOfMiddle = 114;
  using Screen = MatchMakingScriptNew;
  // The name has to match what the script hands to `showBottom`, or the line stays hidden.
  const auto line = [&](const char* name) -> Object& {
    Object& made = group(screen.bottoms, name);
    made.setActive(false);
    made.add<Entrance>();
    return made;
  };
  const auto waits = [&](const char* name, const char* text) {
    Object& made = line(name);
    spinner(made, "Spinner", at(kTop, {26, 26}, {0, 6}));
    label(made, "Text", at(kBottom, {400, 24}, {0, -6}), text, kNameType);
  };
  Object& rematch = line("BottomRematch");
  tap(playButton(rematch, "Rematch", at(kCentre, kButton, {-kAsideOfMiddle, 0}), "REMATCH"), screen,
      &Screen::OnRematchPressed);
  tap(button(rematch, "NewOpponent", at(kCentre, kButton, {kAsideOfMiddle, 0}), "NEW OPPONENT"), screen,
      &Screen::OnNewOppPressed);
  Object& left = line("BottomOpponentLeft");
  label(left, "Text", at(kCentre, {kButton.x, 30}, {-kAsideOfMiddle, 0}), "Your opponent has left",
        kNameType);
  tap(playButton(left, "AnotherOpponent", at(kCentre, kButton, {kAsideOfMiddle, 0}), "NEW OPPONENT"), screen,
      &Screen::OnNewOppPressed);
  tap(playButton(line("BottomPlayAgain"), "PlayAgain", at(kCentre, kButton), "PLAY AGAIN"), screen,
      &Screen::OnPlayAgainPressed);
  waits("BottomWaitingForOppResponce", "Waiting for the opponent's answer");
  waits("SearchingForOpponent", "Searching for an opponent");
}

}  // namespace

void buildMatchMaking(Object& panel) {
  night(panel);
  auto& screen = panel.add<MatchMakingScriptNew>();
  tap(roundButton(panel, "Back", at(kTopLeft, vec2(kTouch), {3 * kGrid, -3 * kGrid}), "back"), screen,
      &MatchMakingScriptNew::OnBackPressed);
  screen.HeaderText = label(panel, "Header", acrossTop(36, 22, 80), "", {26, Weight::kHeavy});
  screen.VsLabel =
      label(panel, "Versus", at(kCentre, {120, 60}, {0, kUp + 44}), "VS", {44, Weight::kHeavy, kSaffron})
          .object();
  screen.BetAmount = counter(panel, "Pot", at(kCentre, {136, 44}, {0, kUp - 30}), "chip", "0");
  Object& pot = *screen.BetAmount->object().parent();
  pot.get<Picture>()->setAlpha(1);  // chips disappear behind it
  addPlayer(panel, screen.me, "MePanel", -1, pot);
  addPlayer(panel, screen.opponent, "OppPanel", 1, pot);
  // The pot is built first, since the cards' chips need it as source and target, and then goes
  // last to lie over them.
  pot.moveToLast();
  addBottoms(panel, screen);
  screen.sound = panel.add<SoundSource>("", 1.f, true);
  // Stays off until `playLoop` gives it a clip.
  screen.sound->setEnabled(false);
}

}  // namespace carrom
