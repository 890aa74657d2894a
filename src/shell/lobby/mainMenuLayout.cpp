/*
 * Builds the main menu: a decorated board, the player's card and chips, the ways to play, and the
 * smaller buttons around them. Each part is made by its own function, which wires the taps to
 * mainMenuScriptNew and stores there the objects that the menu changes later. What depends on the
 * moment, such as the room for the ways to play or the video button, is settled by listeners on
 * the menu's `arranging` signal. The board fits itself to the window in every late frame.
 */
#include <cmath>

#include "integrations/AdManager.h"
#include "platform/Platform.h"
#include "shell/lobby/mainMenuScriptNew.h"

namespace carrom {
namespace {

using Menu = mainMenuScriptNew;
using Handler = void (Menu::*)();

constexpr float kIndent = 32, kWide = 304;  // of the buttons on the left

vec2 towards(float degrees) { return {std::cos(glm::radians(degrees)), std::sin(glm::radians(degrees))}; }

constexpr float kBoard = 520, kAskew = 17;

// The board is as high as the room below the chips, and lies in the middle beside the ways to play. The round
// buttons stand in the corners that it leaves free by lying askew. From a narrow window it sticks out.
class FitsBesideButtons : public Component {
 protected:
  // Fits the board at once, so that it isn't seen for a frame at the wrong size.
  void onEnable() override { onLateFrame(); }
  void onLateFrame() override {
    constexpr float kMostOutside = 0.3f;
    // A square of 520 turned by 17 degrees spans 520 * (cos 17 + sin 17), about 497 + 152 = 649,
    // in width and in height.
    const vec2 side = kBoard * towards(kAskew), window = object().parent()->rect()->size();
    const float left = kIndent + kWide + kMargin, room = window.x - left - kMargin;
    // At most 30% of the width may go past the room. With a room of 420 and a window 720 high, it
    // is the lesser of 644 and 600, so 180 go past it and the scale is 600 / 649.
    const float width = std::min(window.y - 76, room / (1 - kMostOutside));
    object().setLocalScale(width / (side.x + side.y));
    // A board narrower than the room is centred in it; a wider one starts at the left edge and
    // goes past the right. Half the window is taken off because the board is anchored to the
    // centre.
    object().rect()->anchoredPosition.x = left + std::max(room, width) / 2 - window.x / 2;
  }
};

// The board lies askew on the right, as one sees it from one's chair, and somebody aims the first shot.
void addBoard(Object& panel) {
  constexpr float kPiece = 21;
  Object& board = group(panel, "Board", at(kCentre, vec2(kBoard), {0, -26}));
  board.setLocalAngles({0, 0, kAskew});
  board.add<FitsBesideButtons>();
  picture(board, "Shadow", filling(-60), "board_shadow");
  picture(board, "Wood", filling(), "board").colour = rgb(0xd8d2c8);
  const auto lay = [&](int number, float away, float degrees) {
    piece(board, at(kCentre, vec2(kPiece - 0.5f), away * kPiece * towards(degrees)),
          number % 2 ? PieceLook::BLACK : PieceLook::WHITE);
  };
  // The pieces lie close-packed, 21 from centre to centre. The outer ring has its corners at 2
  // pieces' distance and the ones between at the square root of 3; the inner ring lies in the
  // directions of the corners. Odd numbers are black, which gives 6 and 6 outside, 3 and 3 inside,
  // and the queen in the middle.
  for (int i = 0; i < 12; ++i) lay(i, i % 2 ? 2 : std::sqrt(3.f), 30.f * static_cast<float>(i));
  for (int i = 0; i < 6; ++i) lay(i, 1, 30 + 60.f * static_cast<float>(i));
  piece(board, at(kCentre, vec2(kPiece - 0.5f)), PieceLook::QUEEN);

  // The group has no size and sits where the striker does, so turning it swings the dots around
  // the striker.
  Object& aim = group(board, "Aim", at(kCentre, {0, 0}, {-50, -0.338f * kBoard}));
  for (float away = 26; away < 126; away += 11)
    shape(aim, "Dot", at(kCentre, vec2(4), {0, away}), faded(kWhite, 0.9f), Picture::kRoundEnds);
  piece(aim, at(kCentre, vec2(30)), PieceLook::STRIKER);
  // From (-50, -176) the centre of the board lies at about -16 degrees, and the aim swings 8
  // degrees to either side of that.
  keepMoving<TweenRotation>(aim, vec3(0, 0, -8), vec3(0, 0, -24), 3, Tween::Style::kPingPong, easeInOut);
}

// A button that grows in, as the `place`th of its kind.
Object& grows(Button& button, Menu& menu, Handler act, int place) {
  on(button.clicked, menu, act);
  auto& tween = button.object().add<TweenScale>();
  tween.from = vec3(0);
  tween.duration = 0.28f;
  // Each place starts 0.05 seconds after the one before, so place 3 waits 0.15.
  tween.delay = 0.05f * static_cast<float>(place);
  tween.curve = overshoot;
  return button.object();
}

void addPlayer(Object& panel, Menu& menu) {
  on(playerCard(panel, at(kTopLeft, {200, 56}, {kMargin, -10}), menu, false).clicked, menu,
     &Menu::OnPlayerProfileClicked);
  menu.PlayerChips = counter(panel, "Chips", at(kTopRight, {120, 36}, {-68, -19}), "chip", "..");
}

// The ways to play share their room among those that are shown.
void arrangeWays(Object& centre) {
  const bool four = centre.child("Tourneys")->activeSelf();
  // Four ways take 4 * 56 + 3 * 11 = 257, the whole height of the group. Three take 3 * 72 + 2 *
  // 16 = 248 and start 4 lower, which leaves 5 below.
  const float gap = four ? 11 : 16, height = four ? 56 : 72;
  float below = four ? 0 : 4;
  // Tourneys comes last, so it leaves no hole when it is hidden.
  for (const char* way : {"PlayOnline", "TwoPlayers", "Campaign", "Tourneys"}) {
    at(kTop, {kWide, height}, {0, -below})(*centre.child(way)->rect());
    below += height + gap;
  }
}

void addWays(Object& panel, Menu& menu) {
  Object& centre = group(panel, "Center", at(kTopLeft, {kWide, 257}, {kIndent, -146}));
  menu.CenterPanel = centre;
  const auto add = [&](const char* name, const char* title, const char* text, Handler act, int place,
                       std::initializer_list<PieceLook> pieces) -> Object& {
    const bool bright = act == &Menu::OnMultiPlayerClicked;
    // The place at the top and the height are provisional: arrangeWays sets both whenever the menu
    // arranges itself.
    Object& way =
        grows(choice(centre, name, at(kTop, {kWide, 56}), "trophy", title, text, bright), menu, act, place);
    // The text runs from 76 to 272 of 304, which leaves 32 for the arrow and its margin.
    at(kLeft, {kWide - 108, 26}, {76, 9})(*way.child("Label")->rect());
    at(kLeft, {kWide - 108, 16}, {76, -11})(*way.child("Text")->rect());
    at(kLeft, {32, 32}, {24, 0})(*way.child("Icon")->rect());
    way.child("Label")->get<Text>()->size = 20;
    way.child("Icon")->get<Picture>()->colour = kSaffron;
    way.child("Icon")->setActive(pieces.size() == 0);
    icon(way, "Next", at(kRight, {16, 16}, {-14, 0}), "next", bright ? kButtonType.colour : kPale);
    const float size = pieces.size() > 1 ? 30 : 38, step = 18;
    // Centres the pieces on 40, where the icon has its centre too. Two pieces of 30, 18 apart,
    // span 48 and start at 16 and 34, overlapping by 12; a single one of 38 starts at 21.
    float x = 40 - (size + step * (static_cast<float>(pieces.size()) - 1)) / 2;
    for (const PieceLook look : pieces)
      piece(way, at(kLeft, vec2(size), {std::exchange(x, x + step), 0}), look);
    return way;
  };
  menu.tourneyButton = add("Tourneys", "Tourneys", "Events for prizes", &Menu::CashTourneyBtnClick, 0, {});
  menu.tourneyStatus = menu.tourneyButton->child("Text")->get<Text>();
  add("TwoPlayers", "Two players", "On this device", &Menu::OnLocalMultiplayerBtnClicked, 1,
      {PieceLook::WHITE, PieceLook::BLACK});
  add("PlayOnline", "Play online", "Find an opponent anywhere", &Menu::OnMultiPlayerClicked, 0,
      {PieceLook::STRIKER});
  add("Campaign", "Campaign", "Level by level", &Menu::OnSinglePLayerClicked, 2, {PieceLook::QUEEN});
  menu.subscriptions += menu.arranging.listen([&centre] { arrangeWays(centre); });
}

struct Entry {
  const char *name, *icon;
  Handler act;
};

void addSides(Object& panel, Menu& menu) {
  Object& left = group(panel, "Left", at(kBottomLeft, {kWide, kTouch}, {kIndent, 18}));
  menu.LeftPanel = left;
  for (const auto& [name, icon, act] : {Entry{"Store", "store", &Menu::OnStoreButtonClicked},
                                        {"Friends", "friends", &Menu::onClickChallangeButton},
                                        {"Ranks", "trophy", &Menu::OnLeaderBoardButtonClicked}}) {
    const int place = left.childCount();
    // Counting on from 3 lets these buttons grow in after the ways to play, which have places 0 to
    // 2.
    grows(iconButton(left, name, share(place, 3, 8), icon, name), menu, act, 3 + place);
  }

  Object& right = group(panel, "Right", at(kTopRight, {kTouch, 0}, {-kMargin, -kMargin}));
  menu.RightPanel = right;
  for (const auto& [name, icon, act] : {Entry{"Settings", "settings", &Menu::OnSettingButtonClicked},
                                        {"Messages", "bell", &Menu::OnMessageButtonClicked},
                                        {"Awards", "star", &Menu::OnAcheivementClicked}}) {
    const int place = right.childCount();
    const vec2 below{0, -(kTouch + 10) * static_cast<float>(place)};
    grows(roundButton(right, name, at(kTop, vec2(kTouch), below), icon), menu, act, 3 + place);
  }
  // Hangs on the Messages button, so the loop must have made that first.
  Object& badge =
      shape(right.child("Messages"), "Badge", at(kTopRight, {20, 20}, {4, 4}), kDanger, Picture::kRoundEnds)
          .object();
  menu.NotificationCountText = label(badge, "Count", filling(), "0", {11, Weight::kHeavy});
  badge.setActive(false);
}

// What the device can't do has no button.
void addBottom(Object& panel, Menu& menu) {
  Object& bottom = group(panel, "Bottom", at(kBottomRight, {0, kTouch}, {-kMargin, 18}));
  bottom.add<Entrance>(vec2(0, -24), 1.f, 0.4f);
  menu.BottomPanel = bottom;
  float x = 0;
  const auto add = [&](const Entry& entry) {
    on(roundButton(bottom, entry.name, at(kRight, vec2(kTouch), {x, 0}), entry.icon).clicked, menu,
       entry.act);
    // The row grows leftwards from the right edge. Video is added last and so stands at the left
    // end, where hiding it leaves no gap.
    x -= kTouch + 8;
  };
  add({"Account", "player", &Menu::OnFaceBookButtonClicked});
  const Platform& platform = Platform::get();
  if (platform.phone.methods.contains("share")) add({"Share", "share", &Menu::OnShareButtonClicked});
  add({"Video", "video", &Menu::OnWatchVideoClicked});
  menu.subscriptions +=
      menu.arranging.listen([&bottom] { bottom.child("Video")->setActive(AdManager::hasVideo()); });
}

}  // namespace

void buildMainMenu(Object& panel) {
  auto& menu = panel.add<Menu>();
  menu.defaultTexture = Texture::named("player_avatar");
  // The ground and the board come first, so that the buttons lie over them.
  ground(panel);
  addBoard(panel);
  addPlayer(panel, menu);
  gameTitle(panel, at(kTopLeft, {kWide, kGameTitle}, {kIndent, -73}), kLeft);
  addWays(panel, menu);
  addSides(panel, menu);
  addBottom(panel, menu);
}

}  // namespace carrom
