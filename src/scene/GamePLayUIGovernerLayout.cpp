/*
 * Puts the in-game interface together in code and hands its parts to the governer. The root and
 * the governer come first, then the panels, slider, buttons, HUDs and menu, and the builders store
 * what they make in the governer's fields. The switchable parts start hidden, and the governer
 * later shows those that suit the kind of game. The places given here to the panels and the slider
 * are starting values, which the governer replaces.
 */
#include "scene/GamePLayUIGovernerLayout.h"

#include "board/BoardEffects.h"
#include "engine/Theme.h"
#include "records/AppSettings.h"
#include "scene/GameManager.h"
#include "scene/GamePLayUIGoverner.h"
#include "scene/ListOfCommonIngameEle.h"
#include "scene/MultiPLayerIngameUIGovernorLayout.h"
#include "scene/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/Tap.h"

namespace carrom {

namespace {

constexpr Colour kDark = rgb(0, 0.42f), kOrange = rgb(0xf2a134), kRed = rgb(0xd9483f);

Object& widget(Object& parent, const char* name, vec2 size, vec2 offset = {0, 0}) {
  Object& object = Object::createWidget(name, parent);
  object.rect()->place({0.5f, 0.5f}, size, offset);
  return object;
}

// Hides engine::shape within this namespace, so calls to the engine's own must be qualified.
Picture& shape(Object& parent, const char* name, vec2 size, Colour colour, vec2 offset = {0, 0}) {
  return widget(parent, name, size, offset).add<Picture>(colour, Picture::kRoundEnds);
}

// --- The menu: it slides in from the left, and a touch beside it closes it.

using Switched = void (GamePLayUIGoverner::*)(bool);

void addSwitch(Object& menu, const char* name, float below, bool on, GamePLayUIGoverner& governer,
               Switched changed) {
  Object& row = group(menu, name, acrossTop(kTouch, below, 3 * kGrid));
  label(row, "Label", filling(0, 0, 70, 0), name, kNameType, kLeft);
  Toggle& made = toggle(row, "Switch", at(kRight, {60, kTouch}), on);
  // Qualified because the parameter named on hides the function. It is connected after the toggle
  // has its starting value, so building the menu writes no setting.
  engine::on(made.changed, governer, changed);
}

void buildMenu(Object& root, GamePLayUIGoverner& governer) {
  constexpr float kWidth = 220;
  constexpr float kLine = kTouch + kGrid;
  const AppSettings& settings = AppSettings::Instance();
  Object& layer = group(root, "IngameMenuOpen");
  layer.setActive(false);
  governer.IngameMenuOpen = layer;
  Button& beside = engine::shape(layer, "Beside", filling(), rgb(0x0a1117, 0.35f)).object().add<Button>();
  beside.depth = 0;
  tap(beside, governer, &GamePLayUIGoverner::OnMenuClose);

  Object& menu = panel(layer, "MenuPanel", at(kLeft, {kWidth, 0}, {-kWidth, 0}), kDialogCorner);
  menu.get<Picture>()->setAlpha(1);
  auto& slide = menu.add<TweenPosition>();
  slide.from = menu.localPosition();
  // The panel starts at -220, just outside the left edge, and a way of 220 + 2 * kGrid leaves it 2
  // * kGrid inside.
  slide.to = slide.from + vec3(kWidth + 2 * kGrid, 0, 0);
  slide.duration = 0.2f;
  governer.menu = slide;

  label(menu, "Heading", acrossTop(kTouch, 2 * kGrid, 3 * kGrid), "Menu", kHeadingType, kLeft);
  tap(roundButton(menu, "CloseMenu", at(kTopRight, {36, 36}, {-2 * kGrid, -3 * kGrid}), "close"), governer,
      &GamePLayUIGoverner::OnMenuClose);
  float below = 2 * kGrid;
  // Moves the cursor down one line and returns it, so each call claims a new row. Gaps added to
  // the result don't carry over to the next row.
  const auto next = [&] { return below += kLine; };
  addSwitch(menu, "Sound", next(), settings.IsGameSoundEnabled, governer,
            &GamePLayUIGoverner::OnSoundClicked);
  addSwitch(menu, "Vibration", next(), settings.IsPlayerTurnVibrateEnabled, governer,
            &GamePLayUIGoverner::OnVibrateClicked);
  // Asked once, when the interface is built. Two people on one device have fixed sides, so the row
  // is left out and the buttons below move up.
  if (!governer.gameManagerScript->isLocalMultiplayer)
    addSwitch(menu, "Power on the right", next(), !settings.PowerStrikerPosition, governer,
              &GamePLayUIGoverner::OnRepositionUI);
  tap(button(menu, "Rules", acrossTop(kTouch, next() + kGrid, 3 * kGrid), "RULES"), governer,
      &GamePLayUIGoverner::OnHelpClicked);
  tap(dangerButton(menu, "BackToLobby", acrossTop(kTouch, next() + 2 * kGrid, 3 * kGrid), "LEAVE"), governer,
      &GamePLayUIGoverner::OnBackToLobbyClicked);
  // The panel was made with height 0 and gets its real one once the rows are placed. LEAVE sits 2
  // * kGrid below its row, so one more line plus 4 * kGrid leaves 3 * kGrid under it.
  menu.rect()->sizeDelta.y = next() + 4 * kGrid;
}

Object& hidden(Object& object) {
  object.setActive(false);
  return object;
}

void buildCommon(Object& root, GamePLayUIGoverner& governer) {
  constexpr vec2 kPanelSize{157, 210};
  auto& common = root.add<ListOfCommonIngameEle>();
  Object& mode = hidden(
      engine::shape(root, "NameOfMode", at(kTopRight, {kPanelSize.x, 32}), rgb(0x0f1820, 0.7f), 16).object());
  Text& name = paragraph(mode, "Label", filling(8, 0, 8, 0), "", {34 / 3.f, Weight::kHeavy, kGold});
  name.lineHeight = 1.1f;
  common.NameOfModeLabel = name;
  governer.NameOfMode = mode;
  // Both records point to the same panel. fitWindow later replaces the width of 157, while the
  // height of 210 stays.
  governer.BaseImage = common.BaseImageForDisplayGameObj =
      hidden(panel(root, "BaseImage", at(kRight, kPanelSize)));
  governer.BaseImageOpp = common.BaseImageForDisplayOppGameObj =
      hidden(panel(root, "BaseImageOpp", at(kLeft, kPanelSize)));
}

}  // namespace

Object& buildGamePlayUI(Object& parent) {
  return Object::build("GamePLayUI", parent, [](Object& root) {
    root.addRect().stretch();
    auto& governer = root.add<GamePLayUIGoverner>();
    // Needed before buildPowerSlider and buildMenu, which both read it, so the scene director must
    // be known to the screen switcher by now.
    governer.gameManagerScript = MainApplication::screenSwitcher->gameManagerScript;
    buildCommon(root, governer);
    buildPowerSlider(root, governer);
    // Both buttons can share this corner, as each kind of game calls for just one of them.
    const vec2 corner{3 * kGrid, 3 * kGrid};
    Button& menu = roundButton(root, "MenuButton", at(kBottomLeft, vec2(kTouch), corner), "menu");
    tap(menu, governer, &GamePLayUIGoverner::OnMenuOpen);
    governer.MenuButton = hidden(menu.object());
    Button& back = roundButton(root, "BackButton", at(kBottomLeft, vec2(kTouch), corner), "back");
    on(back.clicked, governer, &GamePLayUIGoverner::OnBackPressed);
    governer.BackButton = hidden(back.object());

    governer.MultiPlayer = hidden(buildMatchHud(root));
    governer.SinglePLayer = hidden(group(root, "SinglePLayer"));
    governer.SinglePLayer->add<SinglePLayerUIGovernor>();
    governer.CashTourney = hidden(group(root, "CashTourney"));
    buildMenu(root, governer);
  });
}

void buildPowerSlider(Object& parent, GamePLayUIGoverner& governer) {
  // A finger that leaves the slider shoots, so the touched area reaches well beyond the seen one:
  // 130 against 69 across.
  constexpr vec2 kTouched{130, 440}, kSeen{69, 360}, kGroove{24, 306}, kTrack{16, 268};
  constexpr float kKnob = 45;
  Object& object = widget(parent, "PowerStriker", kTouched);
  object.rect()->anchorMin = object.rect()->anchorMax = {0, 0.5f};
  Slider& slider = object.add<Slider>(Slider::Way::kUp);
  governer.slider_ = slider;

  // The order of the slider's children counts: panel, groove, pull and indicators must stay 0 to
  // 3, since powerIndicator fetches the last by number.
  Picture& panel = shape(object, "panel", kSeen, kPanel);
  panel.edgeColour = faded(kGold, 0.35f);
  panel.shadow = 8;
  for (int tick = -4; tick <= 4; ++tick) {
    // Nine ticks stand 268 / 8 = 33.5 apart, from -134 to 134, and those at -4, 0 and 4 are long.
    // Adding half the length to the offset lines up their left ends: they run from 18 to 27 or
    // from 18 to 23.
    const float length = tick % 4 == 0 ? 9 : 5;
    shape(panel.object(), "tick", {length, 2}, faded(kGold, 0.6f),
          {18 + length / 2, kTrack.y / 8 * static_cast<float>(tick)});
  }

  Object& groove = shape(object, "groove", kGroove, kDark).object();
  Object& track = widget(groove, "track", kTrack);
  Picture& bar = shape(track, "bar", {0, kTrack.x}, kGreen);  // reaches a little below the track
  // Anchored to both sides of the track, the bar with its width of 0 is exactly as wide as the
  // track, 16.
  bar.object().rect()->anchorMin.x = 0;
  bar.object().rect()->anchorMax.x = 1;
  bar.colourBelow = kGreen;
  slider.bar = bar.object();

  ArrowScriptTwo& hint = widget(object, "pull", kTrack).add<ArrowScriptTwo>();
  hint.managerScript = governer.gameManagerScript;
  for (std::size_t i = 0; i < hint.arrows.size(); ++i) {
    Picture& arrow = widget(hint.object(), "arrow", {20, 20}, {0, 18.f * static_cast<float>(i) - 70})
                         .add<Picture>(Texture::named("chevronUp"));
    // Filled from the back: the first arrow made is the lowest, at -70, and takes the last slot,
    // so arrows[0] is the topmost.
    hint.arrows[hint.arrows.size() - 1 - i] = arrow;
  }

  // What the first levels call the power.
  Picture& indicator = shape(widget(widget(object, "indicators", kSeen), "above", kSeen), "PowerIndicator",
                             {90, 26}, kWhite, {0, 198});
  // Must remain the indicator's first child, where OnsliderPointerDrag looks for it.
  Text& label = widget(indicator.object(), "label", {90, 26}).add<Text>("", 14.f);
  label.weight = Text::Weight::kHeavy;
  label.colour = kPanel;
  indicator.object().setActive(false);

  Picture& knob = shape(track, "knob", vec2(kKnob), kCream);
  knob.shadow = 4;
  shape(knob.object(), "ring", vec2(kKnob * 0.65f), kOrange).ring = 3.4f;
  slider.handle = knob.object();

  UISliderColorsMod& colours = object.add<UISliderColorsMod>();
  colours.sprite = bar;
  colours.colors = {kGreen, kOrange, kRed};
  colours.defaultColor = kGreen;

  on(slider.pressed, governer, &GamePLayUIGoverner::OnSliderPressed);
  on(slider.dragged, governer, &GamePLayUIGoverner::OnsliderPointerDrag);
  on(slider.left, governer, &GamePLayUIGoverner::OnSliderReleased);
  on(slider.released, governer, &GamePLayUIGoverner::OnSliderReleased);
  object.setActive(false);
}

}  // namespace carrom
