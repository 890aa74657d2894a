/*
 * Builds the tourneys' home screen in code and wires each part into the script that will drive it.
 * The screen script is added first, then the header, the tabs with their two lists, the banner and
 * the wheel store their parts in its fields. Cards and played rows aren't built here: the lists
 * get builder functions, which make one on a given tile or row. Texts start empty and
 * state-dependent parts start hidden, since the scripts fill and show them later.
 */
#include "social/friends/FriendLooks.h"
#include "store/wheel/SpinWheel.h"
#include "tourney/TourneyParts.h"
#include "tourney/events/EventLists.h"
#include "tourney/events/EventScreen.h"

namespace carrom {
namespace {

using enum CashTourneyCampaignGameType;

constexpr vec2 kCard{190, 292};
constexpr float kTabsBelow = 78, kListBelow = kTabsBelow + kTouch, kBanner = 44;

// Returns the whole badge, so that the card can hide it, while the dot is found in it by the name
// "Light". The dot starts at 8 and is 7 wide, so the text begins at 15, right after it.
Object& addLiveBadge(Object& card) {
  Picture& badge = shape(card, "LiveNow", at(kTop, {54, 18}, {0, -44}), kDanger, Picture::kRoundEnds);
  badge.shadow = 4;
  shape(badge.object(), "Light", at(kLeft, vec2(7), {8, 0}), kWhite, Picture::kRoundEnds);
  label(badge.object(), "Text", filling(15, 0, 5, 0), "LIVE", {11, Weight::kHeavy, kWhite});
  return badge.object();
}

// The mode is a template argument because the strip takes a plain function that gets just the
// tile. Each mode thus makes a function of its own, with its colour, icon and name settled at
// compile time.
template <CashTourneyCampaignGameType mode>
OnGoingItemUI& buildCard(Object& tile) {
  Object& card = panel(tile, "Event", at(kCentre, kCard));
  card.get<Picture>()->colour = isPotFast(mode) ? rgb(0x3b3157) : rgb(0x1f5658);
  card.get<Picture>()->colourBelow = kPanel;
  auto& item = card.add<OnGoingItemUI>();
  icon(card, "Kind", at(kTopLeft, vec2(24), {12, -11}), modeIcon(mode), kSaffron);
  label(card, "Mode", at(kTopLeft, {136, 20}, {42, -6}), modeName(mode), {16, Weight::kHeavy}, kLeft);
  item.serialNo = label(card, "Serial", at(kTopLeft, {80, 14}, {42, -26}), "", kSmallType, kLeft);
  item.layoutView = group(card, "Layout", at(kTop, {166, 100}, {0, -48}));
  item.LiveNow = addLiveBadge(card);
  // The texts are stacked by hand: the prize starts at 152 and is 28 high, so the entry follows at
  // 180 and ends at 196, and the countdown's band starts at 203. A change of one height moves the
  // ones below it.
  item.prize = label(card, "Prize", acrossTop(28, 152, 12), "", {22, Weight::kHeavy, kSaffron});
  item.entry = label(card, "Entry", acrossTop(16, 180, 12), "", {12, Weight::kStrong, kCream});
  Object& band = shape(card, "Countdown", acrossTop(22, 203, 12), kWhite, 6).object();
  item.time = label(band, "Time", filling(4, 0, 2, 0), "", {11.5f, Weight::kHeavy, kWhite});

  // The three buttons share this one place, so no more than one of them may be active at a time.
  const Place below = acrossBottom(kTouch, 14, 12);
  Button& play = playButton(card, isPotFast(mode) ? "PlayPotFast" : "PlayNow", below, " PLAY NOW ");
  // The listener holds the card by reference, so its subscription is kept in the card itself. A
  // tap passes false, so an objection to the player's number still counts.
  item.subscriptions += play.clicked.listen([&item] {
    if (tapped()) item.onPlayClicked(false);
  });
  Button& ranks = button(card, "EventRanks", below, "LEADERBOARD");
  tap(ranks, item, &OnGoingItemUI::onClickLeaderBoard);
  Button& wait = faceButton(card, "Wait", below, "STARTS SOON", kDullFace);
  wait.depth = 0;
  item.playNowBtn = play.object();
  item.leaderBoardBtn = ranks.object();
  item.waitBtn = wait.object();
  // The card has no event yet, and without one there is no state to choose a button by.
  for (const auto& one : {item.playNowBtn, item.leaderBoardBtn, item.waitBtn}) one->setActive(false);
  return item;
}

// Fills the row from both ends: the medal and the texts are placed from the left, the figures and
// the round buttons from the right. The space between them takes up any change in the row's width.
PreviewItemUI& buildPlayedRow(Object& row) {
  constexpr float kLeftEnd = 88;
  auto& item = row.add<PreviewItemUI>();
  rowGround(row);
  // Both medals are made at the same spot, one for each mode, and the row's script holds them
  // separately to show the one that fits its event. The parent is returned so that the whole medal
  // is switched, not just the picture in it.
  const auto kind = [&](CashTourneyCampaignGameType mode) {
    return medal(row, at(kLeft, vec2(60), {16, 0}), modeIcon(mode)).object().parent();
  };
  item.eventTimeIcon = kind(TIMER_MODE);
  item.eventShotIcon = kind(SHOT_MODE);
  item.eventName = label(row, "Name", at(kLeft, {170, 26}, {kLeftEnd, 22}), "", {18, Weight::kHeavy}, kLeft);
  item.date = label(row, "Date", at(kLeft, {170, 18}, {kLeftEnd, -1}), "", kPaleType, kLeft);
  label(row, "Pool", at(kLeft, {84, 18}, {kLeftEnd, -22}), "Prize pool Rs.", kPaleType, kLeft);
  // "Prize pool Rs." is 84 wide, so the amount starts 85 after the left end of the texts.
  item.eventRewardAmount =
      label(row, "Amount", at(kLeft, {80, 18}, {kLeftEnd + 85, -22}), "", kTextType, kLeft);
  // A field is placed by the distance of its right edge from the row's. "Won" is 110 wide and
  // stands 126 in, so it reaches 236, and "Rank" at 244 leaves a gap of 8.
  const auto field = [&](const char* name, float width, float fromRight, Colour colour) -> Text& {
    Object& box = well(row, name, at(kRight, {width, 62}, {-fromRight, 0})).object();
    return label(box, "Text", filling(4), "", {16, Weight::kHeavy, colour});
  };
  item.rank = field("Rank", 80, 244, kCream);
  item.prizePool = field("Won", 110, 126, kSaffron);
  tap(roundButton(row, "PlayedRanks", at(kRight, vec2(kTouch), {-68, 0}), "trophy"), item,
      &PreviewItemUI::onClickLeaderBoard);
  tap(roundButton(row, "ShareWin", at(kRight, vec2(kTouch), {-16, 0}), "share"), item,
      &PreviewItemUI::onShareClick);
  return item;
}

// Places the player's details from the left and the buttons from the right. `right` is the
// distance already used up, so the order of the `add` calls is the order of the buttons from the
// edge inwards.
void buildHeader(Object& screen, EventScreen& script) {
  constexpr float kNext = kTouch + 1.5f * kGrid, kTokens = 92;
  tap(backArrow(screen), script, &EventScreen::onBackPressed);
  script.PlayerPic = avatar(screen, "Face", at(kTopLeft, vec2(50), {74, -12}));
  const auto text = [&](const char* name, float below, Type type) -> Text& {
    Text& made = label(screen, name, at(kTopLeft, {186, 20}, {132, -below}), "", type, kLeft);
    made.marked = false;
    return made;
  };
  script.PlayerName = text("Name", 11, kNameType);
  script.Mycash = text("Winnings", 30, {kTextType.size, Weight::kStrong, kGold});
  script.MobileNumber = text("MobileNumber", 47, kSmallType);

  float right = kMargin;
  const auto add = [&](const char* name, const char* itsIcon, void (EventScreen::*action)()) -> Object& {
    Button& made = roundButton(screen, name, at(kTopRight, vec2(kTouch), {-right, -kMargin}), itsIcon);
    tap(made, script, action);
    right += kNext;
    return made.object();
  };
  add("TourneyRules", "help", &EventScreen::onRuleBtnClick);
  add("OpenProfile", "player", &EventScreen::onProfileBtnClick);
  add("OpenWallet", "wallet", &EventScreen::onWalletBtnClick);
  // The counter hands back its text, so the button is put on the text's parent to make the whole
  // box answer a tap. The text is stretched with 34 kept free at its left.
  script.token =
      counter(screen, "OpenTokens", at(kTopRight, {kTokens, kTouch}, {-right, -kMargin}), "token", "");
  Object& tokens = *script.token->object().parent();
  script.token->object().rect()->stretch(34, 0, 10, 0);
  tap(tokens.add<Button>(), script, &EventScreen::onTokenBtnClick);
  // The counter isn't made by `add`, so its own width has to be added here before the next button
  // is placed.
  right += kTokens + 1.5f * kGrid;
  // Added last and so furthest in: while it is hidden, it leaves no hole among the other buttons.
  script.infoButton = add("NumberIssue", "info", &EventScreen::onInfoBtnClick);
  script.infoButton->child("Icon")->get<Picture>()->colour = kDanger;
  script.infoButton->setActive(false);
}

void buildTabs(Object& screen, EventScreen& script) {
  label(screen, "Title", at(kTopLeft, {140, kTouch}, {kMargin, -kTabsBelow}), "Tourneys", kHeadingType,
        kLeft);
  Object& tabs = group(screen, "Tabs", at(kTop, {310, kTouch}, {0, -kTabsBelow}));
  const TabLook current = tabButton(tabs, "CurrentTab", share(0, 2, kGrid), "CURRENT EVENTS");
  const TabLook played = tabButton(tabs, "PlayedTab", share(1, 2, kGrid), "PLAYED EVENTS");
  tap(current.button, script, &EventScreen::onClickOngoingTab);
  tap(played.button, script, &EventScreen::onClickPreviewEventTab);
  // Each tab has two looks, and the script needs all four, since it shows the selected look of one
  // tab with the unselected look of the other.
  script.onGoingActiveButton = current.selected;
  script.onGoingInActiveButton = current.unselected;
  script.previewEventActiveButton = played.selected;
  script.previewEventInActiveButton = played.unselected;

  // The cards go on to the edge of the window, each with half a gap on either side.
  constexpr float kGap = 10;
  // A tile is 190 + 10 = 200 wide with its card in the middle, 5 in from either side. Starting the
  // strip 5 before the margin puts the first card exactly on it.
  script.onGoingPanel = group(screen, "Current", filling(kMargin - kGap / 2, kBanner, 0, kListBelow));
  auto& events = script.onGoingPanel->add<OnGoingEventUI>();
  events.MyPanel = strip(*script.onGoingPanel, "Events", filling(), kCard.x + kGap, 0);
  events.timeAttackTemplate = buildCard<TIMER_MODE>;
  events.potFastTemplate = buildCard<SHOT_MODE>;

  script.previewEventPanel = column(screen, "Played", 700, kBanner + kGrid, kListBelow + 2 * kGrid);
  auto& past = script.previewEventPanel->add<PreviewEventUI>();
  past.scrollrect = rowList(*script.previewEventPanel, "Rows", filling(), 102, 8);
  past.scrollrect->whenEmpty("trophy", "No plays yet",
                             "Events that you have played are listed here once their prizes are paid.");
  past.itemTemplate = buildPlayedRow;
  // Must come after both panels and the four looks are set, as it switches every one of them. It
  // leaves the screen with one tab chosen before it is first enabled.
  script.onClickOngoingTab();
}

}  // namespace

void buildEventScreen(Object& screen) {
  auto& script = screen.add<EventScreen>();
  ground(screen);
  buildHeader(screen, script);
  buildTabs(screen, script);
  Object& banner =
      shape(screen, "Banner", at(kBottom, {608, 24}, {0, 8}), kWell, Picture::kRoundEnds).object();
  // The text has to lie directly in the banner, because the script shows and hides the banner as
  // the text's parent.
  script.EventMessage = label(banner, "Text", filling(14, 0, 14, 0), "", {12, Weight::kNormal, kPale});
  script.spinPanel = group(screen, "SpinPanel");
  buildSpinWheel(*script.spinPanel);
  // Stays hidden until the script finds wheel data that hasn't been claimed when the screen is
  // enabled.
  script.spinPanel->setActive(false);
}

}  // namespace carrom
