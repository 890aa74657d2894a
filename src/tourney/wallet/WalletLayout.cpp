/*
 * Builds the four wallet screens in code: wallet, token history, tourney profile and referral
 * rewards. Each builder adds its script to the screen, lays out the widgets and stores references
 * to them in the script's fields, through which the script fills and switches them later. A list
 * starts as an empty column; the script gets a `rowTemplate` function, which builds the widgets of
 * one row and returns the row's component.
 */
#include "shell/navigation/Tap.h"
#include "tourney/wallet/Histories.h"
#include "tourney/wallet/Referrals.h"

namespace carrom {
namespace {

constexpr Type kAmountType{18, Weight::kHeavy, kSaffron};

// --- Histories

void addTransaction(TransactionRow& item, const char* itsIcon, float behind) {
  Object& row = item.object();
  // The money label is 130 wide and ends `behind` short of the right edge, so the row's own texts
  // must leave both free.
  const RowLook look = listRow(row, false, 0, behind + 130);
  // A medal takes the place of the face that `listRow` made. `look.face` must not be used after
  // this.
  look.face.object().destroy();
  medal(row, at(kLeft, vec2(44), {14, 0}), itsIcon);
  item.eventMode = look.title;
  item.eventName = look.line;
  item.eventMoney = label(row, "Money", at(kRight, {130, 26}, {-behind, 0}), "", kAmountType, kRight);
}

TransactionRow& buildWalletRow(Object& row) {
  // The info button is kTouch wide and stands 2 * kGrid from the edge; another 2 * kGrid parts it
  // from the money.
  constexpr float kBehind = kTouch + 4 * kGrid;
  auto& item = row.add<HistoryItemUI>();
  addTransaction(item, "trophy", kBehind);
  // Raised to make room for the status. The money, 26 high around 9, reaches down to -4, which is
  // where the status, 16 high around -12, begins.
  item.eventMoney->object().rect()->anchoredPosition.y = 9;
  item.status = label(row, "Status", at(kRight, {130, 16}, {-kBehind, -12}), "", kSmallType, kRight);
  Button& info = roundButton(row, "Note", at(kRight, vec2(kTouch), {-2 * kGrid, 0}), "info");
  tap(info, item, &HistoryItemUI::onInfoClick);
  // Mind the names: `statusMessage` is the button, and `infoMessage` is the bubble with the text.
  item.statusMessage = info.object();
  // The bubble covers title, line and money. It begins at 66, past the medal, which ends at 14 +
  // 44 = 58, and stops before the button, which therefore stays in reach while the bubble is open.
  item.infoMessage = shape(row, "Bubble", filling(66, 7, kBehind - 4, 7), kCream, 10).object();
  item.infoMessage->add<Group>();
  item.infoMessage->add<Entrance>(vec2(16, 0));
  paragraph(item.infoMessage, "Text", filling(12, 2, 12, 2), "", {kTextType.size, Weight::kStrong, kNight});
  item.infoMessage->setActive(false);
  return item;
}

TransactionRow& buildTokenRow(Object& row) {
  auto& item = row.add<TokenHistoryItemUI>();
  addTransaction(item, "token", 4 * kGrid);
  return item;
}

void buildHistory(TransactionList& script, const char* title, const char* itsIcon, const char* hint) {
  Object& screen = script.object();
  ground(screen);
  tap(backArrow(screen), script, &TransactionList::OnBackPressed);
  // The heading gets no line of its own; the empty one is kept for the script to write the total
  // into.
  script.totalCash = heading(screen, title).line;
  script.scrollrect = rowList(listColumn(screen), "Rows", filling(), 64, 6);
  script.scrollrect->whenEmpty(itsIcon, "Nothing here yet", hint);
}

// --- Referrals

RewardItemUi& buildRewardRow(Object& row) {
  auto& item = row.add<RewardItemUi>();
  const RowLook look = listRow(row, false, 0, 240);
  item.texture2D = look.face;
  item.name = look.title;
  item.date = look.line;
  icon(row, "Token", at(kRight, vec2(24), {-146, 0}), "token");
  // Counted from the right edge, the token's icon lies between 146 and 170 and the amount between
  // 176 and 246. Whoever widens the button below has to move both.
  item.amount = label(row, "Amount", at(kRight, {70, 26}, {-176, 0}), "", kAmountType, kRight);
  // The button and the claimed mark share one place, as `showClaim` leaves just one of them
  // active.
  const Place right = at(kRight, {116, kTouch}, {-kMargin, 0});
  Button& claim = playButton(row, "Claim", right, "CLAIM");
  tap(claim, item, &RewardItemUi::onClaimBtnClick);
  item.claimBtn = claim.object();
  item.unClaimedBtn = shape(row, "Claimed", right, kWell, Picture::kRoundEnds).object();
  icon(item.unClaimedBtn, "Icon", at(kLeft, vec2(18), {14, 0}), "tick", kGreen);
  label(item.unClaimedBtn, "Label", filling(32, 0, 10, 0), "CLAIMED", {13, Weight::kHeavy, kPale});
  return item;
}

void buildHoldings(Object& card, TourneyProfileScript& script) {
  constexpr float kLine = 62;
  script.playerPic = avatar(card, "Face", at(kTop, vec2(92), {0, -20}));
  script.name = label(card, "Name", acrossTop(32, 118, kMargin), "", kHeadingType);
  script.name->marked = false;
  // How far down the card the next row begins. Each call of `add` makes a row 56 high and moves
  // this on by 62, so the rows begin at 162, 224 and 286, in the order of the calls.
  float below = 162;
  const auto add = [&](const char* name, const char* itsIcon, const char* title,
                       void (TourneyProfileScript::*action)()) -> Object& {
    Object& row = well(card, name, acrossTop(kLine - 6, below, kMargin)).object();
    below += kLine;
    icon(row, "Icon", at(kLeft, vec2(26), {14, 0}), itsIcon, kGold);
    label(row, "Label", filling(52, 0, 40, 0), title, kNameType, kLeft);
    icon(row, "Arrow", at(kRight, vec2(18), {-10, 0}), "next", kPale);
    tap(row.add<Button>(), script, action);
    return row;
  };
  const auto value = [](Object& row) -> Text& {
    return label(row, "Value", at(kRight, {70, 26}, {-36, 0}), "", kAmountType, kRight);
  };
  script.cash = value(add("MyWallet", "wallet", "Winnings (Rs.)", &TourneyProfileScript::onCashBtnClick));
  script.tokens = value(add("MyTokens", "token", "Tokens", &TourneyProfileScript::onTokenTransBtnClick));
  Object& rewards = add("MyRewards", "gift", "Referral rewards", &TourneyProfileScript::onTokenBtnClick);
  // This row has no value at its right end, so the dot can stand there, beside the arrow. The
  // script switches it when the page is opened.
  script.alert =
      shape(rewards, "Alert", at(kRight, vec2(14), {-38, 0}), kDanger, Picture::kRoundEnds).object();
  keepMoving<TweenScale>(*script.alert, vec3(1), vec3(1.3f), 0.6f, Tween::Style::kPingPong, easeInOut);
}

void buildInvitation(Object& card, TourneyProfileScript& script) {
  medal(card, at(kTop, vec2(48), {0, -16}), "friends");
  script.message = paragraph(card, "Message", acrossTop(56, 68, kMargin), "", kTextType);
  Picture& field = well(card, "Code", acrossTop(46, 130, kMargin));
  field.edgeColour = faded(kGold, 0.5f);
  script.inviteCode = label(field.object(), "Text", filling(8), "", {18, Weight::kHeavy, kGold});
  Object& ways = group(card, "Ways", acrossTop(kTouch, 188, kMargin));
  tap(button(ways, "WhatsApp", share(0, 2, 2 * kGrid), "WHATSAPP"), script,
      &TourneyProfileScript::OnWhatsAppClick);
  tap(playButton(ways, "ShareCode", share(1, 2, 2 * kGrid), "SHARE"), script,
      &TourneyProfileScript::OnShareClick);

  shape(card, "Rule", acrossTop(1, 254, kMargin), faded(kGold, 0.2f));
  label(card, "Caption", acrossTop(18, 270, kMargin), "A FRIEND'S CODE", kCaptionType, kLeft);
  // The script switches the children of this group by their index, so they have to be added in
  // this order: field, button, notice. Anything new belongs after them.
  script.bottom = group(card, "Redeem", acrossTop(kTouch, 298, kMargin));
  // The 118 on the right are the button's 108 and a gap of 10.
  script.code = textInput(script.bottom, "FriendCode", filling(0, 0, 118, 0), "Type it here");
  script.code->limit = 24;
  // Submitting the field runs the same handler as the button, so an empty code is stopped in both
  // cases.
  on(script.code->submitted, script, &TourneyProfileScript::onRedeemBtnClick);
  tap(button(script.bottom, "RedeemCode", at(kRight, {108, kTouch}), "REDEEM"), script,
      &TourneyProfileScript::onRedeemBtnClick);
  // Fills the whole group, over the field and the button. That works because it is never active
  // together with them once the script has been enabled.
  Object& done = well(script.bottom, "Redeemed", filling()).object();
  icon(done, "Icon", at(kLeft, vec2(20), {14, 0}), "tick", kGreen);
  label(done, "Text", filling(44, 0, 8, 0), "You have redeemed a code.", kTextType, kLeft);
}

}  // namespace

void buildWalletScreen(Object& screen) {
  auto& script = screen.add<HistoryEventUI>();
  buildHistory(script, "Wallet", "wallet", "Prizes come here a few minutes after an event has ended.");
  script.rowTemplate = buildWalletRow;
  script.balance = counter(screen, "Balance", at(kTopRight, {184, 36}, {-kMargin, -19}), "wallet", "");
  // `counter` returns only its text. The icon is a sibling of that text and is found by name
  // through their parent.
  script.balance->object().parent()->child("Icon")->get<Picture>()->colour = kGold;
}

void buildTokenHistoryScreen(Object& screen) {
  auto& script = screen.add<TokenHistoryEventUI>();
  buildHistory(script, "Tokens", "token",
               "Tokens come from the daily wheel, and from friends whom you invite.");
  script.rowTemplate = buildTokenRow;
}

void buildTourneyProfile(Object& screen) {
  auto& script = screen.add<TourneyProfileScript>();
  ground(screen);
  tap(backArrow(screen), script, &TourneyProfileScript::OnBackPressed);
  heading(screen, "Tourney profile", "Invite friends, and earn tokens");
  // Both cards lie in one column, at most 700 wide, and take half of it each, with 2 * kGrid
  // between them.
  Object& middle = column(screen, "Middle", 700, 6 * kGrid, kHeaderHeight + 2 * kGrid);
  buildHoldings(panel(middle, "Holdings", share(0, 2, 2 * kGrid)), script);
  buildInvitation(panel(middle, "Invitation", share(1, 2, 2 * kGrid)), script);
}

void buildRewardScreen(Object& screen) {
  auto& script = screen.add<RewardScreen>();
  ground(screen);
  tap(backArrow(screen), script, &RewardScreen::onBackBtnClick);
  heading(screen, "Referral rewards", "One for each friend who redeems your code");
  script.scrollrect = rowList(listColumn(screen), "Rows", filling(), 78, 7);
  script.scrollrect->whenEmpty("gift", "No rewards yet",
                               "Share your code. Each friend who redeems it earns you tokens.");
  // Runs when the rewards have come: `OnRewardDataSuccess` has it build the row and then calls
  // `setData` on the component that it returns.
  script.rowTemplate = buildRewardRow;
}

}  // namespace carrom
