/*
 * Builds the settings screen: a card of switches and options on the left, the board and account
 * cards on the right, and a row of links at the foot. The helpers make the rows and choices, wire
 * their taps to SettingScreenParent and hand it the parts that it updates. StartProcess uses these
 * parts as soon as the screen is enabled, so all of them must be set by then. The names of the
 * choices matter as well as their order, since the screen looks some of them up.
 */
#include "shell/lobby/LobbyParts.h"
#include "shell/lobby/SettingScreenParent.h"
#include "shell/navigation/Tap.h"

namespace carrom {
namespace {

using Screen = SettingScreenParent;

constexpr float kBoardCard = 236, kAccountCard = 84, kGap = 12;

// A line of the settings with its name; the control goes to its right end.
Object& addRow(Object& card, const char* icon, const char* name) {
  constexpr float kRow = 74;
  // The number of rows so far gives the place: they start at 9, 83, 157 and 231. Rows must
  // therefore go into a card before anything else does.
  const int index = card.childCount();
  Object& row = group(card, name, acrossTop(kRow, kRow * static_cast<float>(index) + 9, 20));
  // Qualified because the parameter `icon` hides the function.
  carrom::icon(row, "Icon", at(kLeft, {24, 24}), icon, kGold);
  label(row, "Label", filling(36, 0, 0, 0), name, {15, Weight::kStrong}, kLeft);
  if (index > 0) shape(row, "Line", acrossTop(1), faded(kGold, 0.14f));
  return row;
}

// One of several buttons of which one is chosen; gives its mark.
Picture& addChoice(Object& parent, const char* name, const Place& place, std::function<void(Object&)> act) {
  Object& button = group(parent, name, place);
  button.add<Touchable>().clicked.add([&button, act] { act(button); });
  return shape(group(button, "Field"), "Mark", filling(), kTeal, Picture::kRoundEnds);
}

struct Option {
  const char *name, *text;
};
// The groove may hold nothing but choices, because markChosen goes through all its children and
// counts places by them.
Object& addOptions(Object& row, const std::vector<Option>& options, const std::function<void(Object&)>& act) {
  Object& groove =
      shape(row, "Options", at(kRight, {186, kTouch}), rgb(0x111b23), Picture::kRoundEnds).object();
  for (const auto& [name, text] : options) {
    Picture& mark =
        addChoice(groove, name, share(groove.childCount(), static_cast<int>(options.size()), 0), act);
    mark.colourBelow = kTealBelow;
    mark.object().rect()->stretch(3, 3, 3, 3);
    // The label hangs on the button, two levels above the mark, so that it stays visible when the
    // mark is switched off.
    label(mark.object().ancestor(2), "Label", filling(4), text, {13, Weight::kStrong});
  }
  return groove;
}

void addGame(Object& middle, Screen& screen) {
  // Leaves 236 + 12 = 248 free on the right for the side cards; of a column 700 wide, this card
  // gets 452.
  Object& card = panel(middle, "Game", filling(0, 0, kBoardCard + kGap, 0), kDialogCorner);
  const auto addSwitch = [&](const char* icon, const char* name, void (Screen::*act)()) -> Toggle& {
    Toggle& made =
        toggle(addRow(card, icon, name), std::string(name) + " switch", at(kRight, {60, kTouch}), true);
    on(made.clicked, screen, act);
    return made;
  };
  screen.Sound = addSwitch("sound", "Sound and music", &Screen::OnSoundButtonClicked);
  screen.Chat = addSwitch("chat", "Chat in a match", &Screen::OnChatMessageButtonClicked);
  // The first word of each pair is the name that OnSenstivityButtonClicked looks up, the second is
  // what the player reads. Only the second can change freely.
  screen.SentivityButtonsParent = addOptions(
      addRow(card, "replay", "Aim speed"), {{"Left", "Slow"}, {"Center", "Normal"}, {"Right", "Fast"}},
      [&screen](Object& button) { screen.OnSenstivityButtonClicked(button); });
  screen.sideButtonParent =
      addOptions(addRow(card, "play", "Power slider"), {{"PowerLeft", "Left"}, {"PowerRight", "Right"}},
                 [&screen](Object& button) {
                   // The handlers are named for the side that the controls move away from: the
                   // first button, "Left", calls OnRepositionUIRight, which keeps the left side.
                   button.siblingIndex() == 0 ? screen.OnRepositionUIRight() : screen.OnRepositionUILeft();
                 });
}

void addBoards(Object& side, Screen& screen) {
  Object& card = panel(side, "Boards", filling(0, kAccountCard + kGap, 0, 0), kDialogCorner);
  addRow(card, "board", "Board");
  Object& boards = group(card, "Options", acrossBottom(128, 12, 12));
  screen.colorButtonParent = boards;
  // Here the second word of an Option is the texture, and the name is also the label. The first
  // element spells out its type so that the type of the list can be deduced.
  for (const auto& [name, texture] : {Option{"Light", "board_light"}, {"Dark", "board"}}) {
    Picture& mark = addChoice(boards, name, share(boards.childCount(), 2, 4),
                              [&screen](Object& button) { screen.OnBoardColorButtonClicked(button); });
    mark.corner = kPanelCorner;
    mark.colourBelow = kTealBelow;
    Object& button = *mark.object().ancestor(2);
    // Of the 128 in height the picture takes 6 to 98 from the top, and the label 100 to 126.
    picture(button, "Picture", at(kTop, vec2(92), {0, -6}), texture).corner = 7;
    label(button, "Label", acrossBottom(26, 2), name, {13, Weight::kStrong});
  }
}

void addAccount(Object& side, Screen& screen) {
  Object& card = panel(side, "Account", acrossBottom(kAccountCard), kDialogCorner);
  // Keeps 140 free on the right, where the button takes 108 and its margin 16.
  screen.accountText = paragraph(card, "Kind", filling(20, 8, 140, 8), "", {15, Weight::kStrong}, kLeft);
  const Place place = at(kRight, {108, kTouch}, {-16, 1});
  // Both buttons have the same place, as the screen shows just one of them at a time.
  Button &in = button(card, "LogIn", place, "LOG IN"), &out = dangerButton(card, "Logout", place, "LOG OUT");
  for (Button* either : {&in, &out}) on(either->clicked, screen, &Screen::OnLogoutClicked);
  screen.LogIn = in.object();
  screen.Logout = out.object();
}

}  // namespace

void buildSettings(Object& panel) {
  constexpr float kWidest = 700;
  auto& screen = panel.add<Screen>();
  ground(panel);
  on(backArrow(panel).clicked, screen, &Screen::OnCrossButtonClicked);
  heading(panel, "Settings", "Changes are saved at once");
  label(panel, "VersionCaption", at(kTopRight, {100, 16}, {-kMargin - 4, -21}), "Version", kSmallType,
        kRight);
  screen.Version_ =
      label(panel, "Version", at(kTopRight, {100, 16}, {-kMargin - 4, -37}), "", kSmallType, kRight);

  Object& middle = column(panel, "Middle", kWidest, 84, kHeaderHeight + 6);
  addGame(middle, screen);
  Object& side = group(middle, "Side", filling());
  // With both anchors on the right edge, the offsets alone give the width of 236, however wide the
  // column is.
  side.rect()->anchorMin.x = 1;
  side.rect()->setOffsets({-kBoardCard, 0}, {0, 0});
  addBoards(side, screen);
  addAccount(side, screen);

  Object& foot = group(column(panel, "Below", kWidest, 0, 0), "Foot", acrossBottom(kTouch, 22));
  const auto add = [&](const char* name, const char* icon, void (Screen::*act)()) {
    // The 5 is the number of links added below and must change with them.
    on(iconButton(foot, name, share(foot.childCount(), 5, 8), icon, name).clicked, screen, act);
  };
  add("Rules", "help", &Screen::OnHelpClicked);
  add("About", "info", &Screen::OnAboutClicked);
  add("Support", "send", &Screen::OnSendNotificationClicked);
  add("Terms", "edit", &Screen::TermAndCondition);
  add("Privacy", "lock", &Screen::PrivacyPolicies);
}

}  // namespace carrom
