/*
 * Builds the objects of the match-making panel and fills the references through which
 * MatchMakingScriptNew later drives them. The screen component comes first, because the helpers
 * store what they make in its fields and bind buttons to its methods. Stage, header, centre,
 * cards, flying chips and bottoms follow in that order: later children lie over earlier ones, and
 * the chips need the pot and both stakes to exist. The counts of the pot and of the two stakes
 * share one object and one duration, and the end of the pot's count calls the screen back.
 */
#include "engine/system/Sound.h"
#include "scene/versus/MatchMakingScriptNew.h"
#include "scene/versus/VersusLayout.h"
#include "shell/Tweeners.h"
#include "shell/navigation/Tap.h"
#include "ui/Late.h"

namespace carrom {

namespace {

using Screen = MatchMakingScriptNew;

// The heap in the pot is as high as the number below it says.
class PotCount : public TweenValue {
 public:
  // Set by addPot right after the count is made; setValue uses it without a check.
  Ref<ChipPile> pile;
  void setValue(const double& value) override {
    TweenValue::setValue(value);
    // The largest of the three is the full heap in either direction: filling from 0 to 400, an
    // amount of 100 gives 0.25, and paying out from 400 to 0, an amount of 300 gives 0.75. Amounts
    // below 1 give an empty dish, which also keeps 0 from being divided by 0 when there is no
    // stake.
    pile->setShare(value < 1 ? 0 : static_cast<float>(value / std::max({from, to, value})));
  }
};

// Its tween stands on the screen's own object, so that all amounts move together whatever is hidden.
template <class Count>
Count& addCount(Screen& screen, Text& amount) {
  // Several counts end up on this one object, so each caller keeps the reference it gets instead
  // of looking the count up by type.
  Count& made = screen.object().add<Count>();
  made.targetText = amount;
  made.duration = Screen::kFlowTime;
  made.curve = easeInOut;
  return made;
}

// They fly for as long as the amounts count. Hidden with `from`.
Ref<Object> addChips(Object& from, Object& to, float direction) {
  Particles& chips = flyingChips(from, "FlyingChips", at(kCentre, {10, 10}), to);
  chips.count = 26;
  chips.lifetime = 0.75f;
  // Needs the lifetime set above. 3 - 0.75 leaves 2.25 seconds for sending chips off, so that even
  // the last one has landed when the amounts come to rest.
  chips.during = Screen::kFlowTime - chips.lifetime;
  chips.size = 22;
  chips.speed = 520;
  chips.direction = direction;
  chips.spread = 36;
  chips.object().setActive(false);
  return chips.object();
}

void addPot(Screen& screen) {
  Object& pot = group(screen.CenterPanel, "Pot", at(kBottom, {168, 170}, {0, 17}));
  screen.pot = pot;
  lamp(pot, at(kBottom, {220, 190}, {0, 10}), faded(kSaffron, 0.2f));
  picture(pot, "Dish", at(kBottom, {184, 67}, {0, 61}), "dish");
  Object& pile = group(pot, "Pile", at(kBottom, {120, 80}, {0, 83}));
  pile.setLocalScale(1.1f);
  // buildMatchMaking looks this child up by its name, so the two must change together. It has no
  // size and serves as a point only.
  group(pot, "Heap", at(kBottom, {0, 0}, {0, 104}));  // where chips fly to, and from
  label(pot, "Caption", acrossBottom(16, 43), "POT", kCaptionType);
  screen.BetAmount = counter(pot, "Amount", acrossBottom(42), "chip", "0");
  screen.BetAmount->size = 22;
  screen.BetAmount->weight = Weight::kHeavy;
  PotCount& count = addCount<PotCount>(screen, *screen.BetAmount);
  count.pile = pile.add<ChipPile>();
  // Only this count reports its end. The stakes run for the same kFlowTime, so one call stands for
  // all of them, and binding theirs as well would repeat it.
  on(count.finished, screen, &Screen::TweenValueFinished);
  screen.potCount = count;
}

// Between the cards, behind a match.
void addOutcome(Screen& screen) {
  // The gain, the trophy and the letters of addVersus all hang from the top of the centre panel at
  // nearly the same height, so two of them shown at once would cover each other.
  screen.gain = label(screen.CenterPanel, "Gain", at(kTop, {176, 60}, {0, -30}), "", {44, Weight::kHeavy});
  screen.gain->shadow = 0.6f;
  screen.gain->object().add<Entrance>(vec2(0, -30), 0.5f, 0.8f);
  Object& trophy = group(screen.CenterPanel, "Trophy", at(kTop, vec2(150), {0, -8}));
  trophy.add<Entrance>(vec2(0, -20), 0.4f, 0.5f);
  lamp(trophy, filling(-50), faded(kSaffron, 0.3f));
  picture(trophy, "Cup", filling(), "cup");
  piece(trophy, at(kTop, vec2(38), {0, -32}), PieceLook::QUEEN);
  screen.wonRules = label(trophy, "Rules", acrossBottom(24, -42, -10), "", {18, Weight::kHeavy, kGold});
  // Its upper edge is at -106 + 60 = -46, which leaves 4 below the rules, whose lower edge is at
  // -42. The negative margin makes it 150 + 22 = 172 wide, like the sentence of addGoal.
  screen.wonGoal = paragraph(trophy, "Goal", acrossBottom(60, -106, -11), "", kTextType, kTop);
  screen.trophy = trophy;
}

Object& addWinnerMark(Object& card) {
  Object& winner = group(card, "Winner");
  Picture& rays = picture(winner, "Rays", picturePlace(330), "rays");
  rays.colour = faded(kSaffron, 0.42f);
  rays.object().add<Rays>();
  // At 124 + 12 = 136 it is slightly larger than the seat's coloured rim of 132, and so reaches
  // just beyond it.
  shape(winner, "Rim", picturePlace(kSeatPicture + 12), kSaffron).ring = 7;
  Object& crown = picture(winner, "Crown", at(kTop, {68, 48}, {0, 18}), "crown").object();
  crown.add<Entrance>(vec2(0, 50), 1.6f, 0.6f);
  Picture& ribbon = shape(winner, "Ribbon", at(kTop, {112, 26}, {0, -136}), kSaffron, Picture::kRoundEnds);
  ribbon.colourBelow = kSaffronBelow;
  ribbon.shadow = 6;
  ribbon.object().add<Entrance>(vec2(0), 0.2f, 0.45f);
  label(ribbon.object(), "Label", filling(8, 0, 8, 0), "WINNER", {14, Weight::kHeavy, kButtonType.colour});
  Particles& scraps = confetti(winner, "Confetti", at(kTop, {60, 10}));
  scraps.direction = 90;
  scraps.speed = 240;
  scraps.spread = 170;
  scraps.fall = 260;
  winner.setActive(false);
  return winner;
}

// Seat 0 is always the player on this device's side of the data, `me`; the other seat fills
// `opponent`. The screen must already have its centre panel only for the chips, which are added
// later, once both stakes exist.
void addPlayer(Object& stage, Screen& screen, int seat) {
  Screen::Player& player = seat == 0 ? screen.me : screen.opponent;
  const Seat made = addSeat(stage, seat == 0 ? "MePanel" : "OppPanel", seat);
  player.panel = made.card;
  player.picture = made.picture;
  player.winner = addWinnerMark(made.card);

  Object& details = group(made.card, "Details");
  details.add<Group>();
  details.add<TweenCanavasAlpha>().from = 0;
  details.add<Entrance>(vec2(0, 24), 1.f, 0.3f);
  player.details = details;
  player.name = label(details, "Name", acrossTop(26, kBelowPicture, 12), "", kSeatNameType);
  player.name->marked = false;
  player.level = label(details, "Level", acrossTop(18, kBelowPicture + 26, 12), "", kPaleType);
  player.score = label(details, "Score", acrossBottom(40, 20, 12), "", {24, Weight::kHeavy, kGold});
  player.bet = counter(details, "Stake", acrossBottom(40, 18, 20), "chip", "0");
  player.bet->size = 18;
  player.betCount = addCount<TweenValue>(screen, *player.bet);
}

// What the screen shows in one of its states: a line at the lower edge, and something on the opponent's card.
struct Bottom {
  Screen& screen;
  Object &line, &card;

  // Without an argument the line stays empty, and the caller keeps the returned text in the screen
  // so that it can be written later.
  Text& says(const char* text = "") const {
    Text& made = label(line, "Text", acrossTop(22, 0), text, {15, Weight::kStrong});
    made.marked = false;
    return made;
  }
  // One button in the middle, or two side by side.
  void offers(decltype(&button) make, const char* name, const char* text, float side,
              void (Screen::*act)()) const {
    // With a side of -1 or 1 the middle of a button is 116 from the centre. Being 216 wide, it
    // begins 8 from the centre, which leaves a gap of 16 between two buttons; 0 puts a single one
    // in the middle.
    tap(make(line, name, at(kBottom, {216, 48}, {side * 116, 0}), text), screen, act);
  }
  void waits() const { spinner(line, "Spinner", at(kBottom, {30, 30}, {0, 16})); }
  // The tag begins 168 + 28 = 196 below the upper edge of the card, and so lies over the line of
  // the level, which runs from 194 to 212.
  void tags(const char* text, Colour colour) const {
    Picture& tag =
        shape(card, "Tag", at(kTop, {140, 26}, {0, -kBelowPicture - 28}), colour, Picture::kRoundEnds);
    tag.shadow = 6;
    tag.object().add<Entrance>(vec2(0, -10), 0.5f, 0.25f);
    label(tag.object(), "Label", filling(8, 0, 8, 0), text, {13, Weight::kHeavy, kButtonType.colour});
  }
};

// Whoever shows one of the bottoms takes the others away.
class Alone : public Component {
  void onEnable() override {
    // Only siblings that carry Alone are switched off, so the header and the stage stay. The
    // object skips itself, or it would vanish as soon as it was shown.
    for (Object* other : object().parent()->children())
      if (other != &object() && other->get<Alone>()) other->setActive(false);
  }
};

// Makes a hidden bottom with two places to fill: a line at the lower edge, and a card on a stage
// of its own. That stage has the same measures as the one with the players, so the card falls
// exactly on the opponent's.
Bottom addBottom(Screen& screen, const char* name) {
  Object& all = group(screen.object(), name);
  all.setActive(false);
  all.add<Alone>();
  Object& line = group(all, "Line", at(kBottom, {600, 78}, {0, 15}));
  line.add<Entrance>();
  return {screen, line, group(stageOf(all), "Card", seatPlace(1))};
}

// Rings spread from the picture while nobody has been found.
void addSearch(Screen& screen) {
  const Bottom search = addBottom(screen, "BottomSearchingForOpponent");
  screen.searchText = search.says();
  search.waits();
  constexpr int kRings = 2;
  for (int i = 0; i < kRings; ++i) {
    Picture& ring = shape(search.card, "Ring", picturePlace(kSeatPicture + 10), kCream);
    ring.ring = 2;
    // The first ring starts at 0 and the second at 0.5, half a round of 1.6 seconds apart. Scale
    // and alpha of a ring must share duration and start, so that it has faded out completely when
    // it jumps back to its small size.
    const float begun = static_cast<float>(i) / kRings;
    keepMoving<TweenScale>(ring.object(), vec3(1), vec3(1.42f), 1.6f, Tween::Style::kLoop, linear)
        .setFactor(begun);
    keepMoving<TweenAlpha>(ring.object(), 0.6f, 0.f, 1.6f, Tween::Style::kLoop, linear).setFactor(begun);
  }
  Text& unknown = label(search.card, "Unknown", acrossBottom(80, 26), "?", {56, Weight::kHeavy, kPale});
  screen.unknown = unknown.object();
  keepMoving<TweenAlpha>(unknown.object(), 0.25f, 0.7f, 0.8f, Tween::Style::kPingPong, easeInOut);
}

// A bar that fills until the board comes.
class TimeToBoard : public Component {
  // Empties the bar each time it is shown, or the next match would begin with a full one.
  void onEnable() override { object().get<Picture>()->setFill(0); }
  void onFrame() override {
    Picture& bar = *object().get<Picture>();
    // The whole takes 3 + 1 = 4 seconds, so a frame of 0.02 seconds adds 0.005. Unscaled time
    // keeps the bar going at its pace if the game's time is slowed. It only displays the wait and
    // starts nothing itself.
    bar.setFill(bar.fill() + unscaledFrameTime() / (Screen::kFlowTime + Screen::kPause));
  }
};

void addBottoms(Screen& screen) {
  addSearch(screen);

  const Bottom ready = addBottom(screen, "BottomGetReady");
  ready.says("Get ready");
  progress(ready.line, "Progress", at(kBottom, {280, 10}, {0, 30}), kSaffron).object().add<TimeToBoard>();

  const Bottom rematch = addBottom(screen, "BottomRematch");
  screen.rematchText = rematch.says();
  rematch.offers(button, "NewOpponent", "NEW OPPONENT", -1, &Screen::OnNewOppPressed);
  rematch.offers(playButton, "Rematch", "REMATCH", 1, &Screen::OnRematchPressed);

  const Bottom asked = addBottom(screen, "BottomPlayAgain");
  screen.askedText = asked.says();
  asked.offers(dangerButton, "DenyRematch", "DECLINE", -1, &Screen::OnDenyForRematch);
  asked.offers(playButton, "AcceptRematch", "ACCEPT", 1, &Screen::AcceptRequestForRematch);
  asked.tags("REMATCH?", kTealBelow);

  const Bottom waiting = addBottom(screen, "BottomWaitingForOppResponce");
  screen.waitingText = waiting.says();
  waiting.waits();
  waiting.tags("DECIDING…", kTealBelow);

  const Bottom left = addBottom(screen, "BottomOpponentLeft");
  screen.leftText = left.says();
  left.offers(playButton, "AnotherOpponent", "NEW OPPONENT", 0, &Screen::OnNewOppPressed);
  // Added before the tag, so that it darkens the card but not the tag. Its corners match those of
  // the card in addSeat.
  shape(left.card, "Shade", filling(), faded(kNight, 0.6f), kDialogCorner).object().add<Entrance>(vec2(0));
  left.tags("LEFT THE TABLE", kDangerBelow);

  const Bottom again = addBottom(screen, "BottomLocalAgain");
  again.offers(button, "ChangePlayers", "CHANGE PLAYERS", -1, &Screen::OnBackPressed);
  again.offers(playButton, "PlayAgain", "PLAY AGAIN", 1, &Screen::OnPlayAgainPressed);
  // This bottom has no text above its buttons, so the line moves up from 15 to 25.
  again.line.rect()->anchoredPosition.y += 10;
}

}  // namespace

void buildMatchMaking(Object& panel) {
  auto& screen = panel.add<Screen>();
  panel.add<Late>(Screen::kEntranceDelay);
  Object& stage = addStage(panel);
  tap(backArrow(panel), screen, &Screen::OnBackPressed);

  Object& header = group(panel, "HeaderPanel");
  header.add<Entrance>(vec2(0, 40), 1.f, 0.3f);
  screen.HeaderPanel = header;
  const Heading lines = heading(header, "");
  screen.HeaderText = lines.title;
  screen.rulesText = lines.line;
  // Below the bar of an achievement, which often comes with it.
  screen.verdict = label(header, "Verdict", acrossTop(44, 37, 150), "", {34, Weight::kHeavy});
  screen.verdict->marked = false;
  screen.verdict->object().add<Entrance>(vec2(0), 1.8f, 0.4f);
  screen.MyChips = chipsCounter(header);

  screen.CenterPanel = group(stage, "CenterPanel");
  screen.CenterPanel->add<Entrance>(vec2(0, -40), 1.f, 0.3f);
  screen.VsLabel = addVersus(*screen.CenterPanel);
  screen.goalText = addGoal(*screen.CenterPanel);
  addPot(screen);
  addOutcome(screen);
  for (const int seat : {0, 1}) addPlayer(stage, screen, seat);
  // The centre panel was made before the cards and would lie below them; as the last child it lies
  // over both.
  screen.CenterPanel->moveToLast();
  for (Screen::Player* player : {&screen.me, &screen.opponent}) {
    const bool left = player == &screen.me;
    // At the end that is next to the pot, so that no chip hides the amount.
    Object& stake =
        group(player->bet->object().parent(), "End", at(left ? kRight : kLeft, {0, 0}, {left ? -20 : 20, 0}));
    Object& heap = *screen.pot->child("Heap");
    // The angles of the two sides mirror each other around 90: 60 and 120 towards the pot, 110 and
    // 70 away from it. Change them in pairs.
    player->pays = addChips(stake, heap, left ? 60 : 120);
    player->wins = addChips(heap, stake, left ? 110 : 70);
  }

  // These come after the stage, so that their cards lie over the opponent's card.
  addBottoms(screen);
  screen.sound = panel.add<SoundSource>("", 1.f, true);
  screen.sound->setEnabled(false);
}

}  // namespace carrom
