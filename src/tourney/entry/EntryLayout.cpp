/*
 * Builds the object trees of the information screen, the pay panel and the number screen. Each
 * builder puts the script on its object, creates the widgets, stores references to them in the
 * script's fields and binds the buttons to its methods. Texts left empty here are written by the
 * scripts later. The information screen builds the pay panel along with itself. Some children are
 * found again by name or by position, so names and the order of creation matter.
 */
#include "shell/navigation/Tap.h"
#include "tourney/TourneyParts.h"
#include "tourney/entry/InformationScreen.h"
#include "tourney/entry/NumberVarification.h"

namespace carrom {
namespace {

constexpr float kButtonHeight = 9 * kGrid;

// --- The information screen

InformationItemUI& buildPrizeRow(Object& row) {
  auto& item = row.add<InformationItemUI>();
  row.add<Picture>(kWell, 8.f);
  // The row already hangs in the list here, so its place decides the trophy's colour: saffron at
  // index 0, faded from index 1 on. SetData leaves the colour alone.
  const bool first = row.siblingIndex() == 0;
  icon(row, "Icon", at(kLeft, vec2(18), {10, 0}), "trophy", first ? kSaffron : faded(kPale, 0.6f));
  item.range = label(row, "Range", filling(38, 0, 100, 0), "", kNumberType, kLeft);
  item.amount =
      label(row, "Amount", filling(90, 0, 12, 0), "", {kNumberType.size, Weight::kHeavy, kGold}, kRight);
  return item;
}

// Both modes' rules are built in the same place, and InformationScreen::onEnable activates the one
// that fits the event. The group is 3 * 44 = 132 high: three rules lie at 0, 44 and 88, and a
// fourth would start at its lower edge.
Object& buildRulesOf(Object& card, const char* name,
                     std::initializer_list<std::pair<const char*, const char*>> rules) {
  constexpr float kLine = 44;
  Object& all = group(card, name, acrossBottom(3 * kLine, 2 * kGrid, 3 * kGrid));
  for (float below = 0; const auto& [itsIcon, text] : rules) {
    Object& rule = group(all, "Rule", acrossTop(kLine, below));
    medal(rule, at(kLeft, vec2(32)), itsIcon);
    paragraph(rule, "Text", filling(42, 0, 0, 0), text, {12.5f}, kLeft).lineHeight = 1.25f;
    below += kLine;
  }
  return all;
}

// InformationScreen::showEntry addresses this button's children by number: 0 is the label that
// comes with the button, 1 the video icon, 2 the plain text, 3 the token. Another order, or a new
// child between them, would switch the wrong ones on and off.
void buildStartButton(Object& parent, InformationScreen& script) {
  Button& start = faceButton(parent, "Start", share(1, 2, 2 * kGrid), "");
  Object& face = start.object();
  face.child("Label")->rect()->stretch(34, 0, 12, 0);
  icon(face, "Video", at(kCentre, vec2(22), {-88, 0}), "video", kButtonType.colour);
  label(face, "Plain", filling(12, 0, 12, 0), "", kButtonType);
  Object& token = icon(face, "Token", at(kCentre, vec2(24), {-6, 0}), "token").object();
  // The verb hangs on the token, so it comes and goes with it and needs no switch of its own. It
  // starts 108 to the left and is 100 wide, which leaves a gap of 8.
  label(token, "Verb", at(kLeft, {100, 24}, {-108, 0}), "PLAY", kButtonType, kRight);
  script.startBtn = face;
  tap(start, script, &InformationScreen::onPlayClick);
}

// --- The pay panel

Text& addSum(Object& card, const char* caption, float below) {
  Object& row = well(card, "Sum", acrossTop(34, below, 5 * kGrid)).object();
  label(row, "Caption", filling(12, 0, 90, 0), caption, kTextType, kLeft);
  icon(row, "Token", at(kRight, vec2(18), {-10, 0}), "token");
  return label(row, "Value", filling(170, 0, 34, 0), "", kNameType, kRight);
}

// --- The number screen

struct Step {
  TextInput& field;
  Button& button;
};
Step addStep(Object& parent, const char* name, const char* caption, const char* whenEmpty,
             const char* action) {
  constexpr float kButton = 130;
  label(parent, "Caption", acrossTop(18), caption, kCaptionType, kLeft);
  Object& row = group(parent, "Step", acrossTop(kTouch, 22));
  TextInput& field = textInput(row, name, filling(0, 0, kButton + 2 * kGrid, 0), whenEmpty);
  field.digitsOnly = true;
  // The limit serves the number and the code alike. It is wider than a number's ten digits, so
  // eleven or twelve can be typed, and OnOkButtonClick turns them down.
  field.limit = 12;
  field.label->size = kNameType.size;
  return {field, faceButton(row, action, at(kRight, {kButton, kTouch}), action)};
}

}  // namespace

void buildInformationScreen(Object& screen) {
  auto& script = screen.add<InformationScreen>();
  ground(screen);
  tap(backArrow(screen), script, &InformationScreen::onBackPressed);
  const Heading head = heading(screen, "");
  script.title = head.title;
  script.line = head.line;

  Object& middle = column(screen, "Middle", 700, kMargin, kHeaderHeight + kGrid);
  Object& cards = group(middle, "Cards", filling(0, kButtonHeight + 2.5f * kGrid, 0, 0));
  Object& rules = panel(cards, "Rules", share(0, 2, 2 * kGrid));
  script.layoutView = group(rules, "Layout", at(kTop, {264, 158}, {0, -3 * kGrid}));
  script.timeAttackRule =
      buildRulesOf(rules, "TimeAttack",
                   {{"clock", "Score until the time is up. A cleared board is laid out again."},
                    {"star", "White earns 20, black 10. Streaks, combos and the queen add more."},
                    {"replay", "A striker in a pocket undoes the shot. Your best play counts."}});
  script.potAttackRule =
      buildRulesOf(rules, "PotFast",
                   {{"bolt", "Pot every piece on the board, in any order."},
                    {"clock", "The least time on the stopwatch wins."},
                    {"replay", "A striker in a pocket undoes the shot. Your best play counts."}});

  Object& prizes = panel(cards, "Prizes", share(1, 2, 2 * kGrid));
  label(prizes, "Caption", acrossTop(16, 14), "PRIZE POOL", kCaptionType);
  script.totalAmount = label(prizes, "Pool", acrossTop(42, 30, kMargin), "", {32, Weight::kHeavy, kSaffron});
  // The extra 10 and 12 repeat the insets of the trophy and the amount in buildPrizeRow, so that
  // the heads line up with their columns.
  label(prizes, "Ranks", acrossTop(16, 84, kMargin + 10), "RANK", kSmallType, kLeft);
  label(prizes, "Each", acrossTop(16, 84, kMargin + 12), "EACH WINS", kSmallType, kRight);
  script.scrollrect = rowList(prizes, "Bands", filling(kMargin, 12, kMargin, 104), 36, 4);
  script.scrollrect->whenEmpty("trophy", "No prizes", "This event is played for the honour.");
  script.rowTemplate = buildPrizeRow;

  Object& buttons = group(middle, "Buttons", acrossBottom(kButtonHeight));
  tap(button(buttons, "Leaderboard", share(0, 2, 2 * kGrid), "LEADERBOARD"), script,
      &InformationScreen::onLeaderboardClick);
  buildStartButton(buttons, script);
  script.tokenPanel = buildTokenPanel(screen);
}

TourneyTokenPanel& buildTokenPanel(Object& parent) {
  Object& card = dialog(parent, "TokenPanel", {350, 290});
  // The dialog is switched off before its script goes on, while the script's fields are still
  // empty; they are filled further down. The script sits on the card's parent, so close() takes
  // away the whole dialog and not just the card.
  card.parent()->setActive(false);
  auto& pay = card.parent()->add<TourneyTokenPanel>();
  label(card, "Heading", acrossTop(kTouch, 16), "ENTRY FEE", kHeadingType);
  tap(roundButton(card, "ClosePay", at(kTopRight, vec2(kTouch), vec2(-12)), "close"), pay,
      &TourneyTokenPanel::close);
  pay.currentToken = addSum(card, "Your Tokens :-", 76);
  pay.torneyCost = addSum(card, "Tourney Cost :-", 116);
  pay.remainingCost = addSum(card, "", 156);
  pay.text_ = pay.remainingCost->object().parent()->child("Caption")->get<Text>();

  // Pay and Invite share this place, so at most one of them may be active at a time.
  const Place below = at(kBottom, {210, kButtonHeight}, {0, 5 * kGrid});
  Button& ok = playButton(card, "Pay", below, "");
  tap(ok, pay, &TourneyTokenPanel::PayClicked);
  pay.panelOkBtn = ok.object();
  pay.BtnText = ok.object().child("Label")->get<Text>();
  // The right inset of 70 pulls the label to the left of the token. On a width of 210 the token
  // spans 102 to 124, and the amount starts at 129.
  pay.BtnText->object().rect()->stretch(12, 0, 70, 0);
  icon(ok.object(), "Token", at(kCentre, vec2(22), {8, 0}), "token");
  pay.tokenPanelBtnAmt = label(ok.object(), "Amount", filling(129, 0, 12, 0), "", kButtonType, kLeft);
  Button& invite = playButton(card, "Invite", below, "INVITE & EARN");
  tap(invite, pay, &TourneyTokenPanel::onInviteAndEarnClick);
  pay.panelInviteBtn = invite.object();
  return pay;
}

void buildNumberScreen(Object& screen) {
  constexpr float kSide = 5 * kGrid;
  auto& script = screen.add<NumberVarification>();
  ground(screen);
  tap(backArrow(screen), script, &NumberVarification::onBackPressed);
  heading(screen, "Your mobile number", "Confirm it once, and every event is open to you");

  Object& card = panel(screen, "Card", at(kCentre, {470, 330}, {0, -14}), kDialogCorner);
  medal(card, at(kTopLeft, vec2(44), {kSide, -20}), "lock");
  // Placed like a full line, then moved in by 56: the medal's 44 and a gap of 12. The height stays
  // 44, from 20 to 64 below the top.
  paragraph(card, "Why", acrossTop(44, 20, kSide), "Prizes belong to a number. A one-time code confirms it.",
            kTextType, kLeft)
      .object()
      .rect()
      ->setOffsets({kSide + 56, -64}, {-kSide, -20});

  Object& first = group(card, "NumberPanel", acrossTop(90, 82, kSide));
  const Step number = addStep(first, "Number", "1  MOBILE NUMBER", "Ten digits", "Submit");
  script.phonNumber = number.field;
  script.submitBtn = number.button.object();
  tap(number.button, script, &NumberVarification::OnOkButtonClick);
  on(number.field.submitted, script, &NumberVarification::OnOkButtonClick);
  script.InValidText = label(first, "Invalid", acrossBottom(20, 2), "",
                             {kTextType.size, Weight::kStrong, rgb(0xff8a80)}, kLeft);

  Object& second = group(card, "OtpPanel", acrossTop(130, 180, kSide));
  script.otpPanel = second;
  const Step code = addStep(second, "Code", "2  ONE-TIME CODE", "The code that you were sent", "Verify");
  script.OTP = code.field;
  script.otpVerifyBtn = code.button.object();
  tap(code.button, script, &NumberVarification::sendOTPToserver);
  on(code.field.submitted, script, &NumberVarification::sendOTPToserver);
  Object& last = group(second, "Countdown", acrossBottom(kTouch, 6));
  // Measured from the right, the text ends at 196, the timer spans 192 to 140 and the button takes
  // 130, so sentence and seconds read as one line.
  script.wrongOtp = paragraph(last, "Wrong", filling(0, 0, 196, 0), "", kPaleType, kRight);
  script.TimerText = label(last, "Timer", at(kRight, {52, 24}, {-140, 0}), "", kNameType, kLeft);
  Button& resend = quietButton(last, "NewCode", at(kRight, {130, kTouch}), "New code");
  script.resendBtn = resend.object();
  // A new code goes through the first step's handler, so the number is read from its field and
  // checked again.
  tap(resend, script, &NumberVarification::OnOkButtonClick);

  Object& support = group(screen, "Support", at(kBottom, {300, 20}, {0, 22}));
  label(support, "Caption", share(0, 2, kGrid), "Support ID", kPaleType, kRight);
  script.id = label(support, "Id", share(1, 2, kGrid), "", kTextType, kLeft);
}

}  // namespace carrom
