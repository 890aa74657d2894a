/*
 * Builds the pause screen and the result of a level, and binds their buttons to the HUD. The
 * result screen carries a WInLooseScreenSinglePlayer, which is handed the stars, texts, chips and
 * buttons made here. The tweens of the stars report to it as they finish, so it can time what
 * follows by their landing. The HUD finds some of these objects by name, so a name changed here
 * has to change there too.
 */
#include "campaign/modes/WInLooseScreenSinglePlayer.h"
#include "platform/Platform.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/Tweeners.h"
#include "shell/navigation/Tap.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

using Hud = SinglePLayerUIGovernor;
using Result = WInLooseScreenSinglePlayer;

constexpr float kRoundButton = 9 * kGrid;
constexpr Type kHintType{32 / 3.f, Weight::kStrong, kPale};

// A round button with a word below it.
Button& wayOut(Object& row, const char* name, const char* itsIcon, float x) {
  Button& made = roundButton(row, name, at(kCentre, vec2(kRoundButton), {x, 0}), itsIcon);
  // The name is also the word on the screen, so changing one changes the other.
  label(made.object(), "Hint", at(kBottom, {64, 14}, {0, -18}), name, kHintType);
  return made;
}

// The diamond and the number at the right end of a button.
Object& addPrice(Object& button) {
  Object& price = shape(button, "Price", at(kRight, {54, 28}, {-9, 1}), kWell, Picture::kRoundEnds).object();
  icon(price, "Diamond", at(kLeft, vec2(17), {7, 0}), "diamond");
  // The 24 kept free at the left is the room of the diamond, which starts at 7 and is 17 wide.
  label(price, "Value", filling(24, 0, 6, 0), "", kNumberType);
  return price;
}

void slideIn(Object& object, vec2 way, float seconds) {
  // The object must already stand in its final place, which is read here. A way of {-40, 0} lets
  // it start 40 to the left and end where it was laid out.
  const vec3 place = object.localPosition();
  addTween<TweenPosition>(object, place + vec3(way, 0), place, seconds, 0, overshoot);
}

// Three rows of three: the empty slots, the golden stars that fly onto them, and the sparks of their landing.
void buildStars(Object& panel, Result& result) {
  constexpr struct {
    vec2 place;
    float size, turn;
    void (Result::*landed)();
  } kStars[] = {{{-88, -10}, 84, 14, &Result::OnLeftGoldenStarAnimFinished},
                {{0, 8}, 108, 0, &Result::OnMiddleGoldenStarAnimFinished},
                {{88, -10}, 84, -14, &Result::OnRightGoldenStarAnimFinished}};
  result.TopStars = group(panel, "TopStars", at(kTop, {300, 0}, {0, -14}));
  Object &slots = group(result.TopStars, "Slots"), &golden = group(result.TopStars, "Golden"),
         &sparks = group(result.TopStars, "Sparks");
  // The slots come in one after another, at 0.1, 0.43 and 0.76 seconds. The golden stars get no
  // wait of their own.
  for (float delay = 0.1f; const auto& [place, size, turn, landed] : kStars) {
    const auto star = [&, &spot = place, &side = size, &angle = turn](
                          Object& row, const char* look, float from, float wait, Curve curve) -> Tween& {
      Object& made = picture(row, "Star", at(kCentre, vec2(side), spot), look).object();
      made.setLocalAngles({0, 0, angle});
      made.add<Group>();
      addTween<TweenCanavasAlpha>(made, 0.f, 1.f, 0.2f, wait, easeOut);
      // The scale tween is the one returned, so the callbacks follow its 0.25 seconds and not the
      // shorter fade.
      return addTween<TweenScale>(made, vec3(from), vec3(1), 0.25f, wait, std::move(curve));
    };
    on(star(slots, "star_empty", 0, delay, overshoot).finished, result, &Result::PutGoldenStarOnWin);
    // Starting at three times its size, the star shrinks onto its slot. Its landing tells both the
    // method of its own place and the one shared by all three.
    Tween& flight = star(golden, "star_gold", 3, 0, easeIn);
    on(flight.finished, result, landed);
    on(flight.finished, result, &Result::OnStarTweenScaleFinished);
    auto& burst = group(sparks, "Burst", at(kCentre, vec2(size / 3), place))
                      .add<Particles>(Texture::named("icons/star"));
    burst.colours = {kSaffron, kGold, kCream};
    burst.count = 14;
    burst.lifetime = 0.7f;
    burst.spread = 360;
    burst.speed = 190;
    burst.size = 12;
    delay += 0.33f;
  }
}

// A heading and a line for each outcome; they come from both sides.
void buildTexts(Object& panel, Result& result) {
  constexpr struct {
    const char *name, *heading, *line;
    Colour colour;
  } kTexts[] = {{"Win", "LEVEL CLEARED", "The quicker you are, the more stars you earn.", kSaffron},
                {"TimeOver", "TIME IS OVER", "The clock stops while the game is paused.", kCream},
                {"ShotsOver", "SHOTS ARE OVER", "Every shot counts, so take your time to aim.", kCream}};
  result.TextImages = group(panel, "TextImages", at(kTop, {380, 64}, {0, -72}));
  for (const auto& [name, heading, line, colour] : kTexts) {
    Object& texts = group(result.TextImages, name);
    texts.add<Entrance>(vec2(0));
    slideIn(label(texts, "Heading", acrossTop(40), heading, {32, Weight::kHeavy, colour}).object(), {-40, 0},
            0.35f);
    slideIn(label(texts, "Line", acrossBottom(20), line, kPaleType).object(), {40, 0}, 0.35f);
  }
}

void buildResultButtons(Object& panel, Result& result, Hud& hud) {
  Object& row = group(panel, "BottomPanel", acrossBottom(kRoundButton, 7 * kGrid));
  result.BottomPanel = row;
  tap(wayOut(row, "Home", "home", -158), hud, &Hud::OnHomeClicked);
  tap(wayOut(row, "Levels", "levels", -98), hud, &Hud::SwitchToLevelSelectionScreen);
  // The round buttons stand 60 apart, at -158, -98 and -38. This one is 172 wide around 96, so it
  // runs from 10 to 182.
  Button& next = playButton(row, "NextOrSkip", at(kCentre, {172, kRoundButton + 4}, {96, 0}), "NEXT");
  tap(next, hud, &Hud::OnSkipOrNextClicked);
  next.object().child("Label")->rect()->stretch(12, 0, 40, 0);
  icon(next.object(), "Arrow", at(kRight, vec2(22), {-26, 1}), "next", kButtonType.colour);
  addPrice(next.object());
  tap(wayOut(row, "Replay", "replay", -38), hud, &Hud::OnReplayClickedSinglePlayer);

  result.RightButton = roundButton(panel, "Share", at(kTopRight, vec2(kTouch), {12, 12}), "share");
  tap(*result.RightButton, hud, &Hud::OnShareButtonClicked);
  // The button shows only where the phone offers the method that OnShareButtonClicked calls; both
  // places use the name "share".
  result.RightButton->object().setActive(Platform::get().phone.methods.contains("share"));
}

}  // namespace

Object& buildPauseScreen(Object& layers, Hud& hud) {
  constexpr float kSide = 6 * kGrid, kHigh = 9 * kGrid;
  Object& panel = dialog(layers, "PauseScreen", {330, 290});
  label(panel, "Heading", acrossTop(6 * kGrid, 4 * kGrid), "PAUSED", kHeadingType);
  tap(playButton(panel, "Resume", acrossTop(kHigh, 13 * kGrid, kSide), "RESUME"), hud, &Hud::ResumeGame);
  Button& skip = button(panel, "Skip", acrossTop(kHigh, 24.5f * kGrid, kSide), "SKIP LEVEL");
  tap(skip, hud, &Hud::OnSkipClicked);
  addPrice(skip.object());
  icon(skip.object(), "Passed", at(kRight, vec2(22), {-20, 1}), "tick");

  Object& row = group(panel, "Buttons", acrossBottom(kRoundButton, 7.5f * kGrid));
  tap(wayOut(row, "Levels", "levels", -108), hud, &Hud::OnBackToLobbyClicked);
  tap(wayOut(row, "Replay", "replay", -36), hud, &Hud::OnReplayClickedSinglePlayer);
  tap(wayOut(row, "Rules", "help", 36), hud, &Hud::OnHelpClicked);
  Button& sound = wayOut(row, "Sound", "sound", 108);
  tap(sound, hud, &Hud::OnSoundClicked);
  Object& on = *sound.object().child("Icon");
  // GetRefFromPauseScreen looks for SoundOn and SoundOff by name. Both icons share one centre and
  // size, and showSoundSwitch shows one of them at a time.
  on.name = "SoundOn";
  icon(sound.object(), "SoundOff", at(kCentre, on.rect()->size()), "sound-off", kPale);
  return *panel.parent();
}

Object& buildLevelResult(Object& layers, Hud& hud) {
  Object& panel = dialog(layers, "LevelResult", {430, 290});
  // The stars reach over the top edge: the middle one has its centre at -14 + 8 = -6 and half its
  // size is 54, so it ends 48 above the panel. The lower place leaves room for that.
  panel.rect()->anchoredPosition.y = -4 * kGrid;
  Object& screen = *panel.parent();
  auto& result = screen.add<Result>();
  result.thump = addTween<TweenScale>(panel, vec3(0.97f), vec3(1), 0.18f, 0, overshoot);

  Picture& rays = picture(screen, "Flair", at(kCentre, vec2(420), {0, 50}), "rays");
  // Made after the panel, the rays take over its place in the order, which puts them behind it.
  rays.object().setSiblingIndex(panel.siblingIndex());
  rays.object().add<Entrance>(vec2(0), 0.5f, 0.5f);
  rays.object().add<Rays>();
  result.Flair = rays.object();

  Object& chips = group(panel, "CenterChips", at(kTop, {120, 40}, {0, -148}));
  piece(chips, at(kCentre, vec2(32), {-30, 0}), PieceLook::WHITE);
  piece(chips, at(kCentre, vec2(32), {30, 0}), PieceLook::BLACK);
  // Made last, so the queen lies over the other two. It covers -19 to 19 and they begin at -14 and
  // 14, so each is overlapped by 5.
  piece(chips, at(kCentre, vec2(38)), PieceLook::QUEEN);
  slideIn(chips, {0, -16}, 0.4f);
  result.CenterChips = chips;

  buildTexts(panel, result);
  buildResultButtons(panel, result, hud);
  buildStars(panel, result);
  result.CameraForChipsAnimation = confetti(screen, "Confetti").object();
  return screen;
}

}  // namespace carrom
