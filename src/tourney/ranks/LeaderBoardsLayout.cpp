/*
 * Builds the objects of the leaderboards and ties them to their scripts. Both kinds of row start
 * from addPlayer(); buildChipsRow() then adds markers, level, chips and a button, buildEventRow()
 * score and prize. The boards keep these builders as rowTemplate and call them when an answer
 * brings rows. The scripts find several parts by name or through a parent, so the nesting made
 * here matters to them.
 */
#include "social/friends/FriendLooks.h"
#include "tourney/ranks/LeaderBoards.h"

namespace carrom {
namespace {

constexpr float kBadge = 54, kFaceAt = kBadge + 4 * kGrid, kFace = 62;  // or less, in a low row
// The offsets are gaps to the right edge: the prize covers 18 to 108 and the score 118 to 208,
// which leaves 10 between them.
constexpr float kPrizeAt = 18, kScoreAt = 118, kColumn = 90;            // from the right

// Ground, badge, face and name; gives the face.
Picture& addPlayer(LeaderBoardItemUI& item, float nameAbove) {
  Object& row = item.object();
  // The row must have its height by now, since the face is measured from it.
  const float side = row.rect()->size().y - 3 * kGrid;
  // There are two grounds: showPlayer() finds this one as the row's own Picture and turns it off
  // when the user's ground is on.
  rowGround(row);
  item.highlighted = rowGround(group(row, "Own"), true);
  Object& badge = shape(row, "Badge", at(kLeft, {kBadge, 30}, {12, 0}), kWhite, Picture::kRoundEnds).object();
  // The label has to be a child of the badge, whose colour showPlayer() sets through the label's
  // parent.
  item.Rank = label(badge, "Rank", filling(4, 0, 4, 0), "", {16, Weight::kHeavy});
  item.nameText = label(row, "Name", at(kLeft, {240, 26}, {kFaceAt + kFace + 12, nameAbove}), "",
                        {18, Weight::kStrong}, kLeft);
  item.nameText->marked = false;
  // A face smaller than 62 is centred in that width, so that names begin at the same x: a side of
  // 50 is moved in by 6 and leaves 6 behind it.
  return avatar(group(row, "Face", at(kLeft, vec2(side), {kFaceAt + (kFace - side) / 2, 0})), "Image",
                filling());
}

LeaderBoardItemUI& buildChipsRow(Object& row) {
  auto& item = row.add<LeaderBoardItemUI>();
  item.picTexture = addPlayer(item, 11);
  for (const auto& [name, colour] : {std::pair{"Online", kGreen}, {"Offline", rgb(0x66747c)}}) {
    // The markers go beside the image under one parent, where showMarker() looks for them by these
    // names; both are off until it picks one.
    Picture& marker = shape(item.picTexture->object().parent(), name, at(kBottomRight, vec2(16)), colour,
                            Picture::kRoundEnds);
    marker.edgeColour = kPanel;
    marker.edge = 2;
    marker.object().setActive(false);
  }
  const float left = item.nameText->object().rect()->offsetMin().x;
  label(row, "Caption", at(kLeft, {36, 18}, {left, -12}), "Level", kPaleType, kLeft);
  item.levelText = label(row, "Level", at(kLeft, {60, 18}, {left + 36, -12}), "", kPaleType, kLeft);
  item.chipsText = counter(row, "Chips", at(kRight, {124, 36}, {-kMargin, 0}), "chip", "");
  item.chipsText->object().parent()->get<Picture>()->shadow = 0;
  Button& whole = row.add<Button>();
  // One press does both: OnClick() opens the card, onClick() asks where the player sits.
  tap(whole, item, &LeaderBoardItemUI::OnClick);
  on(whole.clicked, item, &LeaderBoardItemUI::onClick);
  return item;
}

LeaderBoardItemUI& buildEventRow(Object& row) {
  auto& item = row.add<LeaderBoardItemUI>();
  // Setting texture2D and no picTexture makes this an event row. It has no level label either, so
  // setEventData() can fill it but SetMayData() can't.
  item.texture2D = addPlayer(item, 0);
  item.score =
      label(row, "Score", at(kRight, {kColumn, 26}, {-kScoreAt, 0}), "", {20, Weight::kHeavy}, kRight);
  item.chipsText = label(row, "Prize", at(kRight, {kColumn, 26}, {-kPrizeAt, 0}), "",
                         {18, Weight::kHeavy, kSaffron}, kRight);
  return item;
}

// The same result may stand in the list above, so this one says what it is.
LeaderBoardItemUI& buildOwnResult(Object& row) {
  LeaderBoardItemUI& item = buildEventRow(row);
  Rect& name = *item.nameText->object().rect();
  // The event row has its name in the middle; here it moves up to make room for the caption.
  name.anchoredPosition.y = 9;
  label(row, "Caption", at(kLeft, {240, 18}, {name.offsetMin().x, -12}), "Your result", kPaleType, kLeft);
  return item;
}

}  // namespace

void buildLeaderBoard(Object& page) {
  constexpr float kPrompt = 24;
  auto& script = page.add<LeaderBoardScreenUI>();
  ground(page);
  script.BackButton = backButton(page).object();
  Text& line = heading(page, "Leaderboard", " by chips").line;
  line.object().rect()->place(kTop, {100, 18}, {54, -47});
  line.align = kLeft;
  script.CurrentPanelTextGameObj =
      headingLine(page, "CurrentPanelText", at(kTop, {100, 18}, {-46, -47}), "", kRight);

  Object& sheet = group(page, "Sheet");
  Object& middle = listColumn(sheet);
  Object& tabs = group(middle, "Tabs", at(kTopLeft, {280, kTouch}));
  const TabLook friends = tabButton(tabs, "FriendsTab", share(0, 2, kGrid), "FRIENDS");
  const TabLook global = tabButton(tabs, "GlobalTab", share(1, 2, kGrid), "GLOBAL");
  on(friends.button.clicked, script, &LeaderBoardScreenUI::SwitchToLeaderBoardFriendList);
  on(global.button.clicked, script, &LeaderBoardScreenUI::SwitchToLeaderBoardGlobalList);
  script.UnSelectedButtonFriendList = friends.unselected;
  script.UnSelectedButtonGlobalList = global.unselected;
  for (Object* cover : {&friends.unselected, &global.unselected})
    cover->get<Picture>()->colour = rgb(0x111c25);
  tap(playButton(middle, "Challenge", at(kTopRight, {150, kTouch}), "CHALLENGE"), script,
      &LeaderBoardScreenUI::onClickChallangeButton, kService);

  script.scrollrect = rowList(middle, "Rows", filling(0, kPrompt, 0, kTouch + 2 * kGrid), 74, 6);
  // AnimatePanel() expects the entrance on the content and starts it anew with each answer.
  script.scrollrect->view().content->add<Entrance>(vec2(0, -300), 1.f, 0.5f);
  script.rowTemplate = buildChipsRow;
  script.FBConnectObj = label(middle, "Connect", acrossBottom(kPrompt, -kGrid),
                              "With a social account its friends are ranked here too.", kSmallType)
                            .object();
  on(script.FBConnectObj->add<Touchable>().clicked, script, &LeaderBoardScreenUI::OnFBLoginButtonClicked);

  // The card hangs on the page and not on the sheet, so it stays when the tween takes the sheet,
  // with list and tabs, 1500 to the left.
  script.opponentProfile = buildOpponentProfile(page);
  auto& away = sheet.add<TweenPosition>();
  away.to = {-1500, 0, 0};
  script.opponentProfile->leaderboardTween = away;
}

void buildEventLeaderBoard(Object& page) {
  constexpr float kOwnRow = 58, kHeads = 22;
  auto& script = page.add<EventLeaderBoard>();
  ground(page);
  script.line = heading(page, "Event leaderboard").line;
  Object& middle = listColumn(page);
  Object& heads = group(middle, "Heads", acrossTop(kHeads));
  label(heads, "Rank", at(kLeft, {kBadge, kHeads}, {12, 0}), "RANK", kCaptionType);
  script.pointText =
      label(heads, "Score", at(kRight, {kColumn, kHeads}, {-kScoreAt, 0}), "", kCaptionType, kRight);
  label(heads, "Prize", at(kRight, {kColumn, kHeads}, {-kPrizeAt, 0}), "PRIZE (Rs.)", kCaptionType, kRight);

  script.scrollrect = rowList(middle, "Rows", filling(0, kOwnRow + 2 * kGrid, 0, kHeads), 78, 7);
  script.scrollrect->whenEmpty("trophy", "No results yet", "Nobody has played this event yet.");
  script.rowTemplate = buildEventRow;
  // The own result and the note lie in the same place; the script shows one of them at a time.
  script.myData = buildOwnResult(group(middle, "MyRow", acrossBottom(kOwnRow)));
  script.msg = well(middle, "NotPlayed", acrossBottom(kOwnRow)).object();
  label(script.msg, "Text", filling(), "You have no result in this event.", kPaleType);
}

void buildEventLeaderBoardScreen(Object& screen) {
  // The panel form ends here; a screen of its own also needs the way back.
  buildEventLeaderBoard(screen);
  tap(backArrow(screen), screen.add<LeaderBoardScript>(), &LeaderBoardScript::OnBackPressed);
}

}  // namespace carrom
