/*
 * Builds the panels that lie over a tourney's board and wires their buttons to the scripts that
 * run them. buildTourneyHud makes the HUD first, since buttons in the result and ranks panels call
 * it, and then the panels from the lowest to the topmost. The countdown, waiting and result
 * builders fill the fields of their scripts and return the outer object, which is what gets shown
 * and hidden. Some children are looked up later by name or by index, so names and order of
 * creation matter here.
 */
#include "scene/ListOfCommonIngameEle.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "shell/dialogs/DialogSteps.h"
#include "shell/navigation/Tap.h"
#include "social/InvitationReceived.h"
#include "tourney/entry/Entry.h"
#include "tourney/play/CashTourneyUI.h"
#include "tourney/play/Panels.h"
#include "tourney/ranks/LeaderBoards.h"

namespace carrom {
namespace {

constexpr float kButtonHeight = 9 * kGrid;

// The bars of a play's bonuses lie above all screens, so they end when its board is covered or left.
void dropScores() {
  // This also runs from onDisable, where the notifier may already be gone.
  if (const auto bars = notifier()) bars->dropScores();
}
class CoversBoard : public Component {
  void onEnable() override { dropScores(); }
};
class EndsWithPlay : public Component {
  void onDisable() override { dropScores(); }
};

// It stands below the middle, so that the pieces can be studied meanwhile.
Object& buildCountdown(Object& layers) {
  constexpr vec2 kPlace{0, -72};
  Object& layer = group(layers, "Countdown");
  layer.add<InputMask>();
  auto& script = layer.add<TimerScreen>();
  Picture& disc = shape(layer, "Disc", at(kCentre, vec2(112), kPlace), kPanel, Picture::kRoundEnds);
  disc.edgeColour = kGold;
  disc.edge = 3;
  disc.shadow = 14;
  disc.object().add<Entrance>(vec2(0), 0.8f);
  // Made hidden: TimerScreen::countDown shows one number at a time and restarts its tween. The
  // shrinking takes 1 second, the same as the wait there, so change both together.
  const auto number = [&](const char* text) -> Object& {
    Object& made = label(disc.object(), text, filling(), text, {78, Weight::kHeavy, kSaffron}).object();
    auto& shrinking = made.add<TweenScale>();
    shrinking.to = vec3(0);
    shrinking.duration = 1;
    shrinking.curve = easeIn;
    made.setActive(false);
    return made;
  };
  script.text_ = number("3");
  script.text_2 = number("2");
  script.text_1 = number("1");
  return layer;
}

Object& buildWaiting(Object& layers) {
  Object& card = dialog(layers, "ScorePanel", {380, 270});
  // The script sits on the card's parent, the object that is switched on and off, so its onEnable
  // and onDisable follow the panel.
  auto& script = card.parent()->add<CashTourneyWaitingScript>();
  script.GameOverTxt = label(card, "Heading", acrossTop(34, 20), "GAME OVER", kHeadingType).object();
  script.MyScore = well(card, "MyScore", acrossTop(76, 62, 5 * kGrid)).object();
  // SetUI and showSending look this child up by the name "Text", here and in the two groups below.
  label(script.MyScore, "Text", filling(6), "", {26, Weight::kHeavy, kSaffron});

  const Place below = acrossBottom(96, 4 * kGrid, 5 * kGrid);
  // Shares its place with NoInternet below; showSending shows one of the two.
  script.textBg = group(card, "Sending", below);
  label(script.textBg, "Text", acrossBottom(24, 8), "Sending your result", kPaleType);
  spinner(script.textBg, "Spinner", at(kTop, vec2(40), {0, -12}));

  script.NoInternet = group(card, "NoInternet", below);
  label(script.NoInternet, "Text", acrossTop(36), script.kNoConnection, kTextType);
  Object& ways = group(script.NoInternet, "Ways", acrossBottom(kButtonHeight));
  tap(button(ways, "QuitPlay", share(0, 2, 2 * kGrid), "QUIT"), script,
      &CashTourneyWaitingScript::onQuitClick);
  tap(playButton(ways, "RetrySending", share(1, 2, 2 * kGrid), "RETRY"), script,
      &CashTourneyWaitingScript::onRetryBtnClick);
  return *card.parent();
}

// The first and the last of an event have one neighbour only: the two stand in the middle.
class Centred : public Component {
  void onLateFrame() override {
    constexpr float kHalfATile = 82;
    // Relies on Better being child 0 and Worse child 1. For the leader Better is hidden, which
    // gives 0 - 82: the own tile moves to -82 and the worse one from 176 to 94, so the pair is
    // centred. With both or neither shown the shift is 0.
    const auto room = [this](int side) { return object().child(side)->activeSelf() ? kHalfATile : 0; };
    object().rect()->anchoredPosition.x = room(0) - room(1);
  }
};

TourneyResulyItemUI& buildStanding(Object& parent, const char* name, float x) {
  const bool own = x == 0;
  const float side = own ? 80 : 60;
  Object& tile = group(parent, name, at(kCentre, own ? vec2(176, 204) : vec2(150, 176), {x, 4}));
  rowGround(tile, own).colour = own ? rgb(0x1f5658) : kWell;
  tile.add<Entrance>(vec2(-x / 6, own ? -16 : 0), 1.f, 0.4f);
  auto& item = tile.add<TourneyResulyItemUI>();
  item.rankText = label(tile, "Rank", acrossTop(28, 8, 8), "", {own ? 22.f : 16.f, Weight::kHeavy, kGold});
  item.PlayerPic = avatar(tile, "Face", at(kTop, vec2(side), {0, -42}));
  item.name = label(tile, "Name", acrossBottom(22, 46, 8), "", kNameType);
  item.name->marked = false;
  item.scoreText = label(tile, "Score", acrossBottom(36, 10, 8), "",
                         {own ? 28.f : 22.f, Weight::kHeavy, own ? kSaffron : kCream});
  return item;
}

Object& buildResult(Object& layers, CashTourneyUI& hud) {
  constexpr float kSide = 5 * kGrid, kAgain = 226;
  Object& card = dialog(layers, "TourneyResult", {556, 384});
  auto& script = card.parent()->add<TourneyResultUI>();
  script.thisPlay = label(card, "ThisPlay", acrossTop(34, 18, 70), "", {26, Weight::kHeavy});
  label(card, "Line", acrossTop(18, 54, 70), "Your best play in this event ranks", kPaleType);
  tap(roundButton(card, "CloseResult", at(kTopRight, vec2(kTouch), vec2(-14)), "close"), hud,
      &CashTourneyUI::OnCrossEventResultClicked);
  Object& standings = group(card, "Standings");
  // Created in this order for Centred, which counts children; Mine comes last though it stands in
  // the middle.
  script.OtherItem = buildStanding(standings, "Better", -176);
  script.otherItemRight = buildStanding(standings, "Worse", 176);
  script.MyItem = buildStanding(standings, "Mine", 0);
  standings.add<Centred>();

  Object& row = group(card, "Ways", acrossBottom(kButtonHeight, 4.5f * kGrid, kSide));
  tap(button(row, "ResultRanks", at(kLeft, {170, kButtonHeight}), "LEADERBOARD"), hud,
      &CashTourneyUI::OnLeaderboardBtnClick);
  Button& again = faceButton(row, "PlayAgain", at(kRight, {kAgain, kButtonHeight}), "");
  tap(again, script, &TourneyResultUI::OnClickPlayAgainButton);
  // showFace dulls or brightens the button through this label's parent, so the label must stay its
  // direct child.
  script.playText = again.object().child("Label")->get<Text>();
  script.videoImage =
      icon(again.object(), "Video", at(kLeft, vec2(22), {30, 0}), "video", kButtonType.colour).object();
  // Ends 3 to the left of the play button: 226 for its width and 3 for the gap.
  Object& used = group(row, "Chances", at(kRight, {100, kButtonHeight}, {-kAgain - 3, 0}));
  script.chances = label(used, "Value", acrossTop(26, 4), "", {18, Weight::kHeavy});
  label(used, "Caption", acrossBottom(16, 4), "PLAYED", kSmallType);
  script.celebration = confetti(card.parent(), "Confetti").object();
  // Stays off until TourneyWinnerData finds a rank from 1 to 3.
  script.celebration->setActive(false);
  return *card.parent();
}

Object& buildRanks(Object& layers, CashTourneyUI& hud) {
  Object& page = group(layers, "EventRanksPanel");
  page.add<InputMask>();
  page.add<Entrance>(vec2(0));
  buildEventLeaderBoard(page);
  tap(roundButton(page, "CloseRanks", at(kTopRight, vec2(kTouch), vec2(-kMargin)), "close"), hud,
      &CashTourneyUI::OnCrossEventLeaderBoardClicked);
  return page;
}

}  // namespace

void buildTourneyHud(GamePLayUIGoverner& governer, Object& layers) {
  auto& hud = governer.CashTourney->add<CashTourneyUI>();
  ListOfCommonIngameEle& common = *governer.common;
  tap(roundButton(governer.buttons, "BoardRanks", at(kCentre, vec2(kTouch)), "trophy"), hud,
      &CashTourneyUI::OnLeaderboardBtnClick);
  // closeOverlay tests the last four panels in the reverse of this order, so a new or moved panel
  // needs its place there too.
  common.timerScreenObj = buildCountdown(layers);
  common.cashTourneyMyScoreGameObj = buildWaiting(layers);
  common.cashTourneyResultGameObj = buildResult(layers, hud);
  common.rulesPanelObj = buildTokenPanel(layers).object();
  common.EventLeaderBoardObj = buildRanks(layers, hud);
  // The score panel isn't among them, so its opening doesn't drop the bars of the last shot.
  for (const auto& cover : {common.cashTourneyResultGameObj, common.EventLeaderBoardObj})
    cover->add<CoversBoard>();
  hud.object().add<EndsWithPlay>();
}

}  // namespace carrom
