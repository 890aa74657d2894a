/*
 * Lays out the settings panel: a card of rows, each with its name at the left and a switch or a
 * choice at the right end, then a foot with three buttons and an empty version label. The screen
 * component is added first, because the switches, choices and foot buttons are stored in its
 * fields or bound to its methods as they are made.
 */
#include "engine/Theme.h"
#include "shell/SettingScreenParent.h"
#include "shell/Tap.h"

namespace carrom {
namespace {

constexpr float kRow = 50;

// A line of the settings with its name; the control goes to its right end.
Object& addRow(Object& card, const char* icon, const char* name) {
  // Each child already in the card counts as one row, so with two there the next starts at 50 * 2
  // + 12 = 112. A child that is no row would leave a gap.
  const float place = kRow * static_cast<float>(card.childCount()) + 12;
  Object& row = group(card, name, acrossTop(kRow, place, 20));
  engine::icon(row, "Icon", at(kLeft, {22, 22}), icon, kGold);
  label(row, "Label", filling(36, 0, 0, 0), name, kTextType, kLeft);
  return row;
}

// Buttons of which one is chosen.
std::vector<Ref<Toggle>> addChoice(Object& row, std::initializer_list<const char*> names) {
  constexpr vec2 kChoice{68, 36};
  std::vector<Ref<Toggle>> made;
  // Starts so far left that the last button ends flush with the row's right end: three names stand
  // at -148, -74 and 0, two at -74 and 0.
  float x = -(kChoice.x + 6) * static_cast<float>(names.size() - 1);
  for (const char* name : names) {
    Picture& field = shape(row, name, at(kRight, kChoice, {x, 0}), kWell, Picture::kRoundEnds);
    auto& toggle = field.object().add<Toggle>();
    Picture& mark = shape(field.object(), "Mark", filling(), kTeal, Picture::kRoundEnds);
    mark.colourBelow = kTealBelow;
    label(field.object(), "Label", filling(4), name, {13, Weight::kStrong});
    toggle.mark = mark.object();
    toggle.choice = row;
    made.emplace_back(toggle);
    x += kChoice.x + 6;
  }
  return made;
}

}  // namespace

void buildSettings(Object& panel) {
  auto& screen = panel.add<SettingScreenParent>();
  night(panel);
  backButton(panel);
  label(panel, "Title", acrossTop(40, 22, 80), "Settings", {32, Weight::kHeavy});
  // Room for five rows and 12 units above and below them, 274 in all. A sixth row needs a larger
  // factor here.
  Object& card = engine::panel(panel, "Card", at(kCentre, {460, 5 * kRow + 24}, {0, 0}), kDialogCorner);
  const auto addSwitch = [&](const char* icon, const char* name) -> Toggle& {
    return toggle(addRow(card, icon, name), std::string(name) + " switch", at(kRight, {60, 32}), true);
  };
  screen.Sound = addSwitch("sound", "Sound and music");
  screen.Chat = addSwitch("chat", "Chat in a match");
  screen.Vibration = addSwitch("vibration", "Vibrate at my turn");
  screen.SentivityButtons = addChoice(addRow(card, "replay", "Speed of the aim"), {"Slow", "Normal", "Fast"});
  screen.colorButtons = addChoice(addRow(card, "board", "Board"), {"Light", "Dark"});

  Object& foot = group(panel, "Foot", acrossBottom(kTouch, 28, 60));
  tap(quietButton(foot, "Rules", at(kCentre, {120, 40}, {-135, 0}), "Rules"), screen,
      &SettingScreenParent::OnHelpClicked);
  tap(quietButton(foot, "About", at(kCentre, {120, 40}), "About"), screen,
      &SettingScreenParent::OnAboutClicked);
  tap(quietButton(foot, "Support", at(kCentre, {120, 40}, {135, 0}), "Support"), screen,
      &SettingScreenParent::OnSendNotificationClicked);
  screen.Version_ = label(panel, "Version", acrossBottom(18, 6, 60), "", kSmallType);
}

}  // namespace carrom
