/*
 * Builds the objects around a board in one pass and wires their touches to the governors. The
 * builders share two stores, the governer and its ListOfCommonIngameEle: each puts there the parts
 * that are needed later, so both must exist before the first builder runs. The shared elements
 * come first, then a group for each kind of game, then the layers with menu and result screens. At
 * the end completeElements gives the elements that are still empty a layer and hides the whole
 * list.
 */
#include "scene/hud/GamePLayUIGovernerLayout.h"

#include "board/BoardEffects.h"
#include "campaign/tutorial/OnBoardingLayout.h"
#include "engine/system/Sound.h"
#include "scene/GameManager.h"
#include "scene/ListOfCommonIngameEle.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "scene/hud/MultiPLayerIngameUIGovernorLayout.h"
#include "scene/hud/PowerSlider.h"
#include "scene/hud/RowPanel.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/navigation/Tap.h"
#include "tourney/play/CashTourneyUI.h"
#include "ui/Theme.h"

namespace carrom {

namespace {

using Governer = GamePLayUIGoverner;
constexpr float kRound = Picture::kRoundEnds;

// Returns the slider's object, which the caller keeps as PowerStrikerGameObj. The governer must
// have its gameManagerScript by now, as the hint takes it over here.
Object& buildSlider(Object& parent, Governer& governer) {
  Slider& slider = buildPowerSlider(parent, "PowerStriker");
  governer.slider_ = slider;
  ArrowScriptTwo& hint = slider.object().child("pull")->add<ArrowScriptTwo>();
  hint.managerScript = governer.gameManagerScript;
  // Down is negative: the first arrow lies 34 below the centre, the next ones at 52, 70 and so on,
  // so the array runs from top to bottom.
  for (float above = -34; Ref<Widget> & arrow : hint.arrows) {
    arrow = picture(hint.object(), "arrow", at(kCentre, vec2(20), {0, above}), "chevronUp");
    above -= 18;
  }

  on(slider.pressed, governer, &Governer::OnSliderPressed);
  on(slider.dragged, governer, &Governer::OnsliderPointerDrag);
  on(slider.left, governer, &Governer::OnSliderReleased);
  on(slider.released, governer, &Governer::OnSliderReleased);
  return slider.object();
}

// Both panels, and the name of the rules above mine.
void buildSides(Object& sides, Governer& governer) {
  ListOfCommonIngameEle& common = *governer.common;
  Object& mode = shape(sides, "NameOfMode", at(kTop, {0, 32}, {0, -2 * kGrid}), kWell, kRound).object();
  common.NameOfModeGameObj = mode;
  // SetModeName shows the box through the parent of this label, so the label has to stay its
  // direct child.
  common.NameOfModeLabel =
      paragraph(mode, "Label", filling(8, 0, 8, 0), "", {34 / 3.f, Weight::kHeavy, kGold});
  common.NameOfModeLabel->lineHeight = 1.1f;

  common.BaseImageForDisplayGameObj = buildRowPanel(sides, "BaseImage", Governer::kSizeOfHud).object();
  // GetRefs looks for this sound on my panel and keeps it as the warning. It starts disabled, and
  // SetMyTimer switches it on when my time runs short.
  common.BaseImageForDisplayGameObj->add<SoundSource>("TimerNormal", 1.f, true).setEnabled(false);
  common.BaseImageForDisplayOppGameObj = buildRowPanel(sides, "BaseImageOpp", Governer::kSizeOfHud).object();
}

void buildButtons(Object& parent, Governer& governer) {
  ListOfCommonIngameEle& common = *governer.common;
  // The three buttons are built on the same spot, so they exclude each other: whoever shows one
  // has to see that the others are hidden.
  governer.buttons = group(parent, "Buttons", at(kBottom, vec2(kTouch), {0, 3 * kGrid}));
  Button& menu = roundButton(governer.buttons, "MenuButton", at(kCentre, vec2(kTouch)), "menu");
  tap(menu, governer, &Governer::OnMenuOpen);
  common.MenuButtonGameObj = menu.object();
  Button& back = roundButton(governer.buttons, "BackButton", at(kCentre, vec2(kTouch)), "back");
  on(back.clicked, governer, &Governer::OnBackPressed);
  common.BackButtonSingleplayer = back.object();
  // It has no action yet. buildGamePlayUI ties it to the level's governor, and just for a one
  // player campaign.
  common.PauseButtonGameObj =
      roundButton(governer.buttons, "PauseButton", at(kCentre, vec2(kTouch)), "pause").object();
}

// It slides in from the side, and a touch beside it closes it.
void buildMenu(Object& layers, Governer& governer) {
  constexpr float kWidth = 264, kBorder = 3 * kGrid, kLine = kTouch + kGrid;
  ListOfCommonIngameEle& common = *governer.common;
  Object& layer = group(layers, "IngameMenuOpen");
  common.IngameMenuOpenGameObj = layer;
  Object& shade = shape(layer, "Beside", filling(), faded(kNight, 0.5f)).object();
  shade.add<Entrance>(vec2(0));
  Button& beside = shade.add<Button>();
  beside.depth = 0;
  tap(beside, governer, &Governer::OnMenuClose);

  // The menu moves from the edge of the window, wherever that is, by the width of this.
  Object& edge = group(layer, "MenuReference", at(kLeft, {kWidth + kBorder, 0}));
  common.RefPanelForMenuGameObj = edge;
  // It starts at -264, its full width left of the edge. Moved by the width of the reference, 264 +
  // kBorder, it comes to rest kBorder inside the edge.
  Object& menu = panel(edge, "MenuPanel", at(kLeft, {kWidth, 0}, {-kWidth, 0}), kDialogCorner);
  common.MainPanelForMenuGameObj = menu;
  // A panel brings an Entrance of its own. Here TweenPosition does the moving, so the Entrance
  // goes and the picture is set to full alpha directly.
  menu.get<Entrance>()->destroy();
  menu.get<Picture>()->setAlpha(1);
  menu.add<TweenPosition>().duration = 0.2f;

  // Distance from the top of the menu to the top of the current line.
  float below = 2.5f * kGrid;
  label(menu, "Heading", acrossTop(kTouch, below, kBorder), "Menu", kHeadingType, kLeft);
  tap(roundButton(menu, "CloseMenu", at(kTopRight, vec2(kTouch), {-kBorder, -below}), "close"), governer,
      &Governer::OnMenuClose);
  below += kGrid;
  // Steps down first and places then, so the first line lies at 2.5 + 1 + 1 grids plus one kTouch.
  // Each call uses up a line: call it once per row, in the order of the rows.
  const auto next = [&] { return acrossTop(kTouch, below += kLine, kBorder); };

  // The whole line is the button; of the switch it has only the two faces.
  const auto addSwitch = [&](const char* name, const char* itsIcon, void (Governer::*action)(),
                             Ref<Object>& onFace, Ref<Object>& offFace) {
    Object& line = well(menu, name, next()).object();
    icon(line, "Icon", at(kLeft, vec2(20), {10, 0}), itsIcon, kGold);
    label(line, "Label", filling(38, 0, 58, 0), name, kNumberType, kLeft);
    Toggle& faces = toggle(line, "Switch", at(kRight, {60, 32}), false);
    onFace = faces.mark;
    offFace = faces.unmarked;
    // The two faces outlive the Toggle. Whoever holds their refs shows the one that fits the
    // setting.
    faces.destroy();
    tap(line.add<Button>(), governer, action);
  };
  addSwitch("Sound", "sound", &Governer::OnSoundClicked, common.SoundOnGameObj, common.SoundOffGameObj);
  addSwitch("Vibration", "vibration", &Governer::OnVibrateClicked, common.VibrateOnGameObj,
            common.VibrateOffGameObj);
  // With two people on one device the slider changes sides with the turn, so there is no side to
  // choose. Both refs then stay empty, and their users must check them.
  if (!governer.isLocalMatch())
    addSwitch("Power on the right", "next", &Governer::OnRepositionUI, governer.sliderOnTheRight,
              governer.sliderOnTheLeft);
  below += kGrid;
  tap(button(menu, "Rules", next(), "RULES"), governer, &Governer::OnHelpClicked);
  below += kGrid;
  tap(dangerButton(menu, "BackToLobby", next(), "LEAVE"), governer, &Governer::OnBackToLobbyClicked);
  // At this point below is the top of the last line, so its height and a margin are added. With
  // three switches that makes 6 * kTouch + 14.5 * kGrid; without the third, one kLine less.
  menu.rect()->sizeDelta.y = below + kTouch + 4 * kGrid;
}

// Each element that has no look of its own is an empty layer, and all wait to be shown.
void completeElements(ListOfCommonIngameEle& common, Object& layers) {
  // An element that a builder has set keeps its object and is merely hidden; an empty one gets a
  // group under its own name.
  const auto complete = [&](Ref<Object>& element, const char* name) {
    if (!element) element = group(layers, name);
    element->setActive(false);
  };
#define CARROM_COMPLETE(name, getter) complete(common.name, #name);
  CARROM_IN_GAME_ELEMENTS(CARROM_COMPLETE)
#undef CARROM_COMPLETE
  common.RefPanelForMenuGameObj->setActive(true);  // they come with the menu's layer
  common.MainPanelForMenuGameObj->setActive(true);
}

}  // namespace

Object& buildGamePlayUI(Object& parent) {
  return Object::build("GamePLayUI", parent, [](Object& root) {
    root.addRect().stretch();
    auto& governer = root.add<Governer>();
    governer.gameManagerScript = MainApplication::screenSwitcher->gameManagerScript;

    Object& elements = group(root, "ListOfCommonUIElements");
    auto& common = elements.add<ListOfCommonIngameEle>();
    // Has to be set before buildSides, buildButtons and buildMenu, which dereference it.
    governer.common = common;
    common.GeneralLeftMenuItemGameObj = buildRowTemplate(elements);
    governer.sides = group(elements, "Sides");
    buildSides(*governer.sides, governer);
    common.PowerStrikerGameObj = buildSlider(elements, governer);
    buildButtons(elements, governer);

    Object& modes = group(root, "Modes");
    governer.MultiPlayer = group(modes, "MultiPlayer");
    governer.SinglePLayer = group(modes, "SinglePLayer");
    governer.CashTourney = group(modes, "CashTourney");
    // The groups are made inactive before their governors are added. MultiPLayerIngameUIGovernor
    // takes its refs from the common elements at its first enabling, and most of those are built
    // further down.
    for (Object* mode : modes.children()) mode->setActive(false);
    auto& match = governer.MultiPlayer->add<MultiPLayerIngameUIGovernor>();
    auto& level = governer.SinglePLayer->add<SinglePLayerUIGovernor>();

    Object& layers = group(root, "Layers");
    if (MainApplication::screenSwitcher->currentScreen == screenItendifier::ONBOARDING_SCREEN)
      common.OnBoardingGameObj = buildTutorialUI(layers);
    buildMenu(layers, governer);
    buildMatchElements(match, common, *governer.buttons, layers);
    if (governer.gameManagerScript->gameTypeEnum == GameManager::ONE_PLAYER_CAMPAIGN) {
      common.PauseScreenGameObj = buildPauseScreen(layers, level);
      common.OnWinOnLooseGameObj = buildLevelResult(layers, level);
      tap(*common.PauseButtonGameObj->get<Button>(), level, &SinglePLayerUIGovernor::OnPauseClicked);
    }
    if (governer.gameManagerScript->gameTypeEnum == GameManager::CASH_TOURNEY_CAMPAIGN)
      buildTourneyHud(governer, layers);
    // Must stay last: run earlier, it would put empty layers where the builders above set their
    // own objects, and those would then not be hidden.
    completeElements(common, layers);
  });
}

}  // namespace carrom
