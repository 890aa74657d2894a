/*
 * Builds both rule screens from one base: a title, a back button and three cards, each of which
 * starts a game with its rules. The online lobby adds the player's panel, the chips and a row of
 * round buttons, and hands the script the fields that it fills later. Whether the screen is local
 * or animated isn't decided here but through SetAnimateScreen_.
 */
#include "engine/Theme.h"
#include "shell/MultiPLayerScreen.h"
#include "shell/Tap.h"

namespace carrom {
namespace {

using Screen = MultiPLayerScreen;

// One of the three ways to play: its pieces, its name, what it is about.
void addRules(Object& panel, Screen& screen, float x, const char* name, const char* about,
              std::initializer_list<const char*> pieces, void (Screen::*act)()) {
  constexpr vec2 kCard{196, 214};
  constexpr float kPiece = 44;
  Object& card = engine::panel(panel, name, at(kCentre, kCard, {x, 4}), kDialogCorner);
  // Centres the row. Pieces are 44 wide but only 31.68 apart, so they overlap: three stand at
  // -31.68, 0 and 31.68, two at -15.84 and 15.84, a single one at 0.
  float at_ = -0.5f * kPiece * 0.72f * static_cast<float>(pieces.size() - 1);
  for (const char* piece : pieces) {
    Picture& made = picture(card, "Piece", at(kTop, vec2(kPiece), {at_, -24}), piece);
    made.shadow = 3;
    made.corner = Picture::kRoundEnds;
    at_ += kPiece * 0.72f;
  }
  label(card, "Name", acrossTop(24, 82, 10), name, {18, Weight::kHeavy});
  paragraph(card, "About", acrossTop(42, 108, 16), about, kSmallType);
  Button& play = button(card, std::string("Play ") + name, at(kBottom, {150, kTouch}, {0, 14}), "PLAY");
  tap(play, screen, act, kNoDialog);
  // The order of the cards here is the order in which they come in.
  screen.parts.emplace_back(card);
}

Screen& buildRules(Object& panel, const char* title) {
  auto& screen = panel.add<Screen>();
  night(panel);
  backButton(panel);
  label(panel, "Title", acrossTop(40, 22, 80), title, {32, Weight::kHeavy});
  // Cards 196 wide at a distance of 212 leave gaps of 16.
  addRules(panel, screen, -212, "Black and white", "Each pockets the pieces of one colour",
           {"Coin_white_v2 copy", "Coin_black"}, &Screen::OnPlayWithBlackAndWhiteClicked);
  addRules(panel, screen, 0, "Free style", "Every piece counts points, the first with 160 wins",
           {"Coin_white_v2 copy", "Coin_queen", "Coin_black"}, &Screen::OnPlayWithFreeStyleClicked);
  addRules(panel, screen, 212, "Pot the queen", "Pocket the queen, and cover her", {"Coin_queen"},
           &Screen::OnPlayWithPotTheQueenClicked);
  return screen;
}

}  // namespace

// The script's player fields stay unset here, which updateUserInfo allows for.
void buildLocalSelection(Object& panel) { buildRules(panel, "Two players"); }

void buildMultiplayerLobby(Object& panel) {
  Screen& screen = buildRules(panel, "Play online");
  Object& player = engine::panel(panel, "Player", at(kBottomLeft, {230, 56}, {16, 16}));
  screen.PlayerPic = avatar(player, "Picture", at(kLeft, {44, 44}, {6, 0}));
  screen.PlayerName = label(player, "Name", acrossTop(24, 6, 60), "", kNameType, kLeft);
  screen.PlayerLevel = label(player, "Level", acrossBottom(20, 6, 60), "", kSmallType, kLeft);
  screen.PlayerChips = counter(panel, "Chips", at(kTopRight, {120, 34}, {-16, -20}), "chip", "");
  float x = -16;
  const auto add = [&](const char* name, const char* icon, void (Screen::*act)(), int gates) {
    tap(roundButton(panel, name, at(kBottomRight, {kTouch, kTouch}, {x, 20}), icon), screen, act, gates);
    // The row grows to the left from the corner: -16, -70, -124, -178, -232. The first one added
    // stands furthest right.
    x -= 54;
  };
  // Ranks and Store have the gate kOnline as well; the other three only kNoDialog.
  add("Ranks", "trophy", &Screen::OnLeaderBoardButtonClicked, kNoDialog | kOnline);
  add("Store", "store", &Screen::OnStoreButtonClicked, kNoDialog | kOnline);
  add("Bets", "chip", &Screen::GoToBetScreen, kNoDialog);
  add("Nearby", "search", &Screen::OnNearbyClicked, kNoDialog);
  add("Friends", "friends", &Screen::OnPlayWithFriendsClicked, kNoDialog);
}

}  // namespace carrom
