/*
 * Lays out two screens for inviting friends and the rows of their lists. Each public builder
 * passes a lambda to Object::build, which puts the screen component on the page, creates its
 * widgets and connects their taps to the component's methods. The component keeps references to
 * these widgets and a function that makes its rows, so buildFriendItem and buildFrndsItem are
 * handed over here and not called. buildPage supplies the ground, the heading and the column that
 * both screens start from.
 */
#include "scene/Faces.h"
#include "social/friends/FriendLooks.h"
#include "social/legacy/InviteFriendsPanel.h"
#include "social/legacy/InviteFrndScreen.h"
#include "ui/RowList.h"

namespace carrom {
namespace {

constexpr float kRowHeight = 72;

// Both forms of the row are built at once, each in a group of its own: Type1 carries the rules
// buttons, Type2 the toggle. The item keeps both, and neither is hidden here.
void buildFriendItem(Object& row) {
  shapeRow(row, kRowHeight, 60);
  rowGround(row);
  auto& item = row.add<FriendItem>();
  item.Type1 = group(row, "Type1");
  playerLook(*item.Type1, true, 310);
  rulesButtons(group(item.Type1, "Rules", at(kRight, {290, 44}, {-12, 1})), item,
               {&FriendItem::OnBlackAndWhiteClicked, &FriendItem::OnFreeStyleClicked});
  item.Type2 = group(row, "Type2");
  playerLook(*item.Type2, false, 100);
  toggle(item.Type2, "Toggle", at(kRight, {72, kTouch}, {-16, 0}), false);
}

Object& buildFrndsItem(Object& grid, const Friend& player, Object& tab) {
  Object& row = group(grid, "Row");
  shapeRow(row, kRowHeight, kRowHeight / 2);
  rowGround(row);
  auto& item = row.add<InviteFrndsItem>();
  // Each row gets the same tab object, so a change made to it through one row shows for the others
  // too.
  item.gameModeSelectionTab = tab;
  tap(row.add<Button>(), item, &InviteFrndsItem::onItemClicked);
  avatar(row, "Pic", at(kLeft, vec2(50), {12, 0}), faceOf(player));
  label(row, "name", filling(76, 0, 76, 0), player.FriendName(), kNameType, kLeft).marked = false;
  const Place level = at(kRight, vec2(40), {-16, 0});
  // The level's ground and its text hang on the same condition and have to be switched together.
  // For somebody who isn't a game friend neither is active, though the text is still filled in.
  shape(row, "LevelBg", level, kWell, Picture::kRoundEnds).object().setActive(player.IsGameFriend());
  label(row, "levelText", level, std::to_string(player.Level()), kCaptionType)
      .object()
      .setActive(player.IsGameFriend());
  return row;
}

Object& buildPage(Object& page) {
  page.addRect().stretch();
  ground(page);
  heading(page, "Friends");
  return listColumn(page);
}

}  // namespace

InviteFriendsPanel& buildInviteFriendsPanel(Object& parent) {
  using Screen = InviteFriendsPanel;
  const auto build = [](Object& page) {
    auto& screen = page.add<Screen>();
    Object& middle = buildPage(page);
    tap(backArrow(page), screen, &Screen::OnBackButtonClicked);
    // More than kTouch stays free above and below the list, for the bar at the top and the panel
    // at the bottom.
    screen.useList(list(middle, "Friends", filling(0, kTouch + 16, 0, kTouch + 10)));
    screen.Button = buildFriendItem;

    Object& bar = group(middle, "Bar", acrossTop(kTouch));
    const TabLook playing = tabButton(bar, "ChallengeTab", share(0, 4, kGrid), "CHALLENGE"),
                  others = tabButton(bar, "InviteTab", share(1, 4, kGrid), "INVITE");
    tap(playing.button, screen, &Screen::OnChallengeFriendClicked);
    tap(others.button, screen, &Screen::OnInviteFriendClicked);
    screen.SelectedChalengeFriend = playing.selected;
    screen.UnSelectedChalengeFriend = playing.unselected;
    screen.SelectedInviteFriend = others.selected;
    screen.UnSelectedInviteFriend = others.unselected;

    // The tabs take the first two of four parts, so the second of two halves is what they leave
    // free.
    Object& search = group(bar, "Searching", share(1, 2, kGrid));
    screen.input = searchField(search, filling(0, 0, kTouch + kGrid, 0));
    on(screen.input->changed, screen, &Screen::OnInputChange);
    tap(roundButton(search, "Find", at(kRight, vec2(kTouch)), "next"), screen,
        &Screen::OnSearchButtonClicked);

    screen.BottomPanel = group(middle, "Bottom", acrossBottom(kTouch, 8));
    Button& all = button(screen.BottomPanel, "SelectAll", share(0, 2, 8), "SELECT ALL");
    screen.selectAllButton = all.object();
    tap(all, screen, &Screen::OnSelectAllClicked);
    tap(playButton(screen.BottomPanel, "Send", share(1, 2, 8), "SEND"), screen, &Screen::OnSendClicked);
  };
  // The component is fetched from the finished page, so the lambda itself has to add it there.
  return *Object::build("InviteFriendsPanel", parent, build).get<Screen>();
}

InviteFrndScreen& buildInviteFrndScreen(Object& parent, Object& menuUI, Object& matchMakingUI) {
  using Screen = InviteFrndScreen;
  const auto build = [&](Object& page) {
    auto& screen = page.add<Screen>();
    screen.menuUI = menuUI;
    screen.matchMakingUI = matchMakingUI;
    screen.nguiCamera = Object::create("Camera", page);
    screen.nguiCamera->add<TweenPosition>().to = {kListWidest, 0, 0};
    screen.scrollView = list(buildPage(page), "Friends", filling());
    Object& content = *screen.scrollView->content;
    screen.playingGrid = group(content, "Playing", acrossTop(0, kRowHeight / 2));
    screen.notPlayingGrid = group(content, "NotPlaying", acrossTop(0));
    screen.midWaySprite = shape(content, "MidWay", acrossTop(2), faded(kGold, 0.4f)).object();

    Object& tab = group(content, "GameModeTab", at(kTop, {400, 48}));
    rulesButtons(tab, screen, {&Screen::OnBlackWhiteClicked, &Screen::OnFreeStyleClicked});
    tab.setActive(false);
    // The closure is kept beyond this call. That works because tab refers to an object in the
    // page's content and not to a local one.
    screen.addRow = [&tab](Object& grid, const Friend& player) -> Object& {
      return buildFrndsItem(grid, player, tab);
    };
  };
  return *Object::build("InviteFrndScreen", parent, build).get<Screen>();
}

}  // namespace carrom
