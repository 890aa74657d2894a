/*
 * Builds the lobby's page: the board as a backdrop, the player's card and counters, the ways to
 * play, a row of quick buttons and the messages button. The menu component is added first, and the
 * parts it works with are stored in it as they are made. Gates are given to tap() along with the
 * handler, so calling a handler directly goes past them.
 */
#include "engine/Theme.h"
#include "shell/Tap.h"
#include "shell/mainMenuScriptNew.h"

namespace carrom {
namespace {

using Menu = mainMenuScriptNew;

// The board lies askew on the right, as one sees it from one's chair.
void buildBoard(Object& panel) {
  constexpr float kBoard = 520, kPiece = 22;
  Object& board = group(panel, "Board", at(kRight, {kBoard, kBoard}, {170, -30}));
  board.setLocalAngles({0, 0, 16});
  picture(board, "Shadow", filling(-60), "board_shadow");
  picture(board, "Wood", filling(), "board");
  // Puts a piece at a distance and an angle in degrees from the board's centre. The first of the
  // inner ring, at 22 and 30 degrees, lands at about (19, 11).
  const auto piece = [&](const char* texture, float across, float turned) {
    const float angle = glm::radians(turned);
    picture(board, "Piece", at(kCentre, vec2(kPiece), across * vec2(std::cos(angle), std::sin(angle))),
            texture);
  };
  piece("Coin_queen", 0, 0);
  // Six pieces one piece's width from the queen, 60 degrees apart, touch both the queen and their
  // neighbours.
  for (int i = 0; i < 6; ++i)
    piece(i % 2 ? "Coin_black" : "Coin_white_v2 copy", kPiece, 30.f + 60.f * static_cast<float>(i));
  // The outer twelve close the hexagon. Odd ones stand straight behind an inner piece, at 2 * 22 =
  // 44; even ones sit in the gaps between, at about the square root of 3 times 22, or 38. With the
  // inner ring that makes nine of each colour.
  for (int i = 0; i < 12; ++i)
    piece(i % 2 ? "Coin_black" : "Coin_white_v2 copy", i % 2 ? 2 * kPiece : 1.73f * kPiece,
          30.f * static_cast<float>(i));
  // Laid after the board and before the buttons, so that it tints only the backdrop.
  shape(panel, "Evening", filling(), rgb(0x14202b, 0.28f));
}

void buildPlayer(Object& panel, Menu& menu) {
  Button& card = quietButton(panel, "Player", at(kTopLeft, {222, 56}, {12, -12}), "");
  tap(card, menu, &Menu::OnPlayerProfileClicked);
  menu.PlayerPic = avatar(card.object(), "Picture", at(kLeft, {46, 46}, {5, 0}));
  menu.PlayerName = label(card.object(), "Name", filling(62, 0, 14, 0), "", kNameType, kLeft);

  // Counted from the right edge, the diamonds take 62 to 166 and the chips 174 to 294, which
  // leaves a gap of 8. If one grows, its neighbour has to move.
  menu.PlayerDiamonds = counter(panel, "Diamonds", at(kTopRight, {104, 34}, {-62, -14}), "diamond", "");
  menu.PlayerChips = counter(panel, "Chips", at(kTopRight, {120, 34}, {-174, -14}), "chip", "");
  tap(roundButton(panel, "Settings", at(kTopRight, {kTouch, kTouch}, {-12, -10}), "settings"), menu,
      &Menu::OnSettingButtonClicked);
}

}  // namespace

// Must fill in the menu's references before the menu is enabled, because onEnable() uses them
// unchecked.
void buildMainMenu(Object& panel) {
  auto& menu = panel.add<Menu>();
  night(panel);
  buildBoard(panel);
  buildPlayer(panel, menu);
  label(panel, "Title", at(kTopLeft, {300, 60}, {40, -76}), "Carrom", kTitleType, kLeft);

  constexpr vec2 kChoice{294, 56};
  constexpr float kStep = 64;
  Object& centre = group(panel, "Center", at(kTopLeft, {kChoice.x, 4 * kStep}, {40, -144}));
  menu.CenterPanel = centre;
  // The lambda keeps its own row count, so the order of the calls is the order on the page: the
  // third, "Campaign", gets row 2 and lies 128 down. Each row is 56 high with a gap of 8, and the
  // group has height for four.
  auto add = [&, row = 0](const char* name, const char* icon, const char* title, const char* text,
                                void (Menu::*act)(), int gates) mutable {
    Button& made = choice(centre, name, at(kTopLeft, kChoice, {0, -kStep * static_cast<float>(row)}), icon,
                          title, text, row == 0);
    // Scaling works about the pivot; with it in the centre the button grows from its middle and
    // not from a corner.
    made.object().rect()->movePivot(kCentre);
    ++row;
    tap(made, menu, act, gates);
    return Ref<Object>(made.object());
  };
  add("PlayOnline", "globe", "Play online", "Find an opponent anywhere", &Menu::OnMultiPlayerClicked,
      kNoDialog | kTutorial | kOnline);
  add("TwoPlayers", "friends", "Two players", "On this device", &Menu::OnLocalMultiplayerBtnClicked,
      kNoDialog | kTutorial);
  add("Campaign", "star", "Campaign", "Level by level", &Menu::OnSinglePLayerClicked, kNoDialog | kTutorial);
  // Comes last because rows have fixed places: while it is hidden, no gap shows in the column.
  menu.tourneyButton = add("Tourneys", "trophy", "Tourneys", "Events for prizes", &Menu::CashTourneyBtnClick,
                           kNoDialog | kTutorial | kOnline);
  // The status is a label inside the row, found by its name; it has to be called "Text" there.
  menu.tourneyStatus = menu.tourneyButton->descendant("Text")->get<Text>();

  Object& bottom = group(panel, "Bottom", at(kBottomLeft, {420, 40}, {40, 22}));
  menu.BottomPanel = bottom;
  // Buttons 92 wide start 100 apart, at 0, 100, 200 and 300, so the last ends at 392 within the
  // group's 420. The name is also the caption.
  auto quick = [&, x = 0.f](const char* name, void (Menu::*act)(), int gates) mutable {
    Button& made = quietButton(bottom, name, at(kLeft, {92, 38}, {x, 0}), name);
    made.object().rect()->movePivot(kCentre);
    x += 100;
    tap(made, menu, act, gates);
  };
  quick("Store", &Menu::OnStoreButtonClicked, kNoDialog | kOnline);
  quick("Friends", &Menu::onClickChallangeButton, kNoDialog | kOnline);
  quick("Ranks", &Menu::OnLeaderBoardButtonClicked, kNoDialog | kOnline);
  quick("Awards", &Menu::OnAcheivementClicked, kNoDialog | kOnline);

  // Has no buttons, but AnimateScreen() walks through this panel too and needs it to exist.
  menu.LeftPanel = group(panel, "Left", at(kLeft, {0, 0}));
  Object& right = group(panel, "Right", at(kBottomRight, {110, kTouch}, {-12, 18}));
  menu.RightPanel = right;
  const auto round = [&](const char* name, const char* icon, float x, void (Menu::*act)()) -> Object& {
    Button& made = roundButton(right, name, at(kRight, {kTouch, kTouch}, {x, 0}), icon);
    made.object().rect()->movePivot(kCentre);
    tap(made, menu, act, kNoDialog);
    return made.object();
  };
  Object& messages = round("Messages", "bell", 0, &Menu::OnMessageButtonClicked);
  Object& badge =
      shape(messages, "Badge", at(kTopRight, {18, 18}, {3, 3}), kDanger, Picture::kRoundEnds).object();
  // The label has to be a direct child of the badge: SetNotificationCount() shows and hides the
  // label's parent.
  menu.NotificationCountText = label(badge, "Count", filling(), "0", kSmallType);
  badge.setActive(false);
}

}  // namespace carrom
