/*
 * Builds the friends screen and hands its parts to the component that runs it. The list column
 * gets a scroll view with a fixed set of rows, tabs, a search field and a bar of buttons, and
 * their events are tied to methods of the screen or the row. Each row holds two looks, one per
 * tab. Rows, tabs and buttons start hidden, and the screen shows them once it has friends to list;
 * tabShown then fits the layout to the tab.
 */
#include "social/friends/FriendLooks.h"
#include "social/friends/InviteFriendNewUI.h"
#include "ui/RowList.h"

namespace carrom {
namespace {

using Screen = InviteFriendNewUI;
using Row = InviteFrienItemUI;

constexpr int kRows = 8;  // those in view, and two beyond each end
constexpr float kBar = kTouch + 2 * kGrid, kTabs = 256;

// The word is a child of the dot, so both come and go with the one object that is returned.
Picture& presence(Object& head, const char* word, Colour colour) {
  Picture& dot = shape(head, word, at(kLeft, vec2(9), {238, -13}), colour, Picture::kRoundEnds);
  label(dot.object(), "Word", at(kLeft, {60, 20}, {14, 0}), word, {13, Weight::kStrong, colour}, kLeft);
  return dot;
}

void addRules(Object& parent, Row& row) {
  rulesButtons(parent, row,
               {&Row::OnBlackAndWhiteClicked, &Row::OnFreestyleClicked, &Row::OnPtTheQueenClicked});
}

// A second way to the rules. Its button is hidden, as a touch on the row is the quicker one.
void addSelectionPanel(Object& head, Row& row) {
  Button& opener = roundButton(head, "ChallengeButton", at(kRight, vec2(kTouch), {-150, 0}), "play");
  tap(opener, row, &Row::onClickChallenegBtn);
  opener.object().setActive(false);

  Object& sliding = group(head, "selectionPanel");
  rowGround(sliding).solid = true;
  // The right margin leaves room for the cross: it reaches in 16 + kTouch, and kTouch + 28 keeps a
  // gap of 12 beside it.
  addRules(group(sliding, "Rules", filling(16, 16, kTouch + 28, 16)), row);
  tap(roundButton(sliding, "Cross", at(kRight, vec2(kTouch), {-16, 0}), "close"), row, &Row::OnCrossBtnClick);
  auto& slide = sliding.add<TweenPosition>();
  // The place is read before the slide moves the panel. It starts kListWidest further right, which
  // is meant to be outside a row of any width.
  slide.to = sliding.localPosition();
  slide.from = slide.to + vec3(kListWidest, 0, 0);
  slide.reset();
  sliding.setActive(false);
  row.selectionPanel = sliding;
}

void addRow(Screen& screen) {
  Object& object = group(screen.listParent, "Friend");
  // fillRow looks these two up by name and shows the one that belongs to the tab.
  Object &head = group(object, "Type1"), &stranger = group(object, "Type2");
  auto& row = object.add<Row>();
  row.inviteScreen = screen;
  const PlayerLook player = expandingLook(row, head);
  row.name = player.name;
  row.level = player.level;
  row.levelParent = player.level->object().parent();
  row.chips = player.chips;
  row.onlineImage = presence(head, "Online", kGreen);
  row.offlineImage = presence(head, "Offline", faded(kPale, 0.7f));
  addRules(*row.gameModeSelection, row);
  addSelectionPanel(head, row);
  // The same duration as the growth in height, so the rows beneath move down in step with the one
  // that opens.
  object.add<TweenPosition>().duration = object.get<TweenRectHeight>()->duration;
  tap(*object.get<Button>(), row, &Row::onClick);

  const PlayerLook other = playerLook(stranger, false, 100);
  row.NotPlayingFriendName = other.name;
  row.NotPlayingFriendImage = other.face;
  Toggle& tick = toggle(stranger, "Toggle", at(kRight, {72, kTouch}, {-3 * kGrid, 0}), false);
  on(tick.changed, row, &Row::Select);
  row.ToggleItem = tick.object();
  object.setActive(false);
}

Object& addList(Object& middle, Screen& screen) {
  Object& area = group(middle, "List", filling(0, 0, 0, kBar));
  ScrollView& view = group(area, "View").add<ScrollView>();
  view.showsBar = false;  // the screen has one of its own, which fades
  screen.scrollRect = view;
  screen.listParent = view.content = group(view.object(), "Content", acrossTop(0));
  on(view.changed, screen, &Screen::onMove);
  on(view.dragEnded, screen, &Screen::OnRelease);
  for (int i = 0; i < kRows; ++i) addRow(screen);

  screen.scrollbarImage = shape(area, "ScrollBar", filling(), kWell, 2);
  Rect& bar = *screen.scrollbarImage->object().rect();
  bar.anchorMin.x = 1;
  // Both sides hang on the right edge of the area, so offsets of 6 and 10 make a strip 4 wide,
  // just outside the list.
  bar.setOffsets({6, 8}, {10, 0});
  // Transparent until showScrollBar raises the alpha at the first move.
  screen.scrollbarImage->object().add<Group>(0.f);
  screen.ThumbImage = shape(screen.scrollbarImage->object(), "Thumb", filling(), faded(kCream, 0.5f), 2);

  screen.noPlayerNotice = listNotice(area, "NoPlayerFound", "friends", "", "");
  screen.NoPlayerFoundText = screen.noPlayerNotice->child("Text")->get<Text>();
  screen.waiting = listNotice(area, "Waiting", "globe", "Waiting for the game service",
                              "Your friends are listed as soon as it answers.");
  return area;
}

Object& addTabs(Object& middle, Screen& screen) {
  Object& tabs = group(middle, "Tabs", at(kTopLeft, {kTabs, kTouch}));
  const TabLook first = tabButton(tabs, "ChallengeTab", share(0, 2, kGrid), "CHALLENGE"),
                second = tabButton(tabs, "InviteTab", share(1, 2, kGrid), "INVITE");
  screen.SelectedChalengeFriend = first.selected;
  screen.UnSelectedChalengeFriend = first.unselected;
  screen.SelectedInviteFriend = second.selected;
  screen.UnSelectedInviteFriend = second.unselected;
  tap(first.button, screen, &Screen::OnChallengeFriendClicked);
  tap(second.button, screen, &Screen::OnInviteFriendClicked);
  tabs.setActive(false);

  screen.Bottom = group(middle, "Bottom", acrossBottom(kTouch));
  Button &all = button(screen.Bottom, "SelectAll", share(0, 3, 8), "SELECT ALL"),
         &none = quietButton(screen.Bottom, "ResetSelection", share(1, 3, 8), "RESET"),
         &send = playButton(screen.Bottom, "Send", share(2, 3, 8), "SEND");
  screen.SelectedButtonText = all.object().child("Label")->get<Text>();
  tap(all, screen, &Screen::OnSelectAllClicked);
  tap(none, screen, &Screen::OnSendInviteToFriendsClicked);
  tap(send, screen, &Screen::OnSendClicked);
  // The children are hidden rather than the bar, because InitializeTable switches them one by one.
  for (Object* part : screen.Bottom->children()) part->setActive(false);
  return tabs;
}

}  // namespace

void buildFriendsScreen(Object& panel) {
  auto& screen = panel.add<Screen>();
  screen.root = panel;
  ground(panel);
  heading(panel, "Friends", "Choose whom to challenge");
  Button& back = backArrow(panel);
  tap(back, screen, &Screen::onBackPressed);
  screen.BackButton = back.object();

  Object& middle = listColumn(panel);
  middle.add<Entrance>();
  Object &area = addList(middle, screen), &tabs = addTabs(middle, screen);
  screen.input = searchField(middle, acrossTop(kTouch));
  on(screen.input->changed, screen, &Screen::OnInputChange);

  // The listeners outlive this function. What they capture are references to objects of the panel,
  // which remain; a local value captured this way would dangle. The screen holds the
  // subscriptions, so they end with it.
  screen.subscriptions += screen.tabShown.listen([&] {
    const bool inviting = screen.MyState == Screen::ScreenState::INVITE_FRIEND;
    tabs.setActive(inviting || !Screen::NotPlayingfriend.empty());
    // Follows the line above, as it reads whether the tabs are shown: the search field begins
    // right of them, or else takes the whole width.
    screen.input->object().rect()->setOffsets({tabs.activeSelf() ? kTabs + 2 * kGrid : 0, -kTouch}, {0, 0});
    area.rect()->stretch(0, inviting ? kBar : 0, 0, kBar);
  });
  Text& hint = *screen.noPlayerNotice->child("Hint")->get<Text>();
  const auto explain = [&] {
    hint.text = screen.input->value().empty() ? "Whoever else plays here becomes your friend."
                                              : "Capital letters count.";
  };
  screen.subscriptions += screen.input->changed.listen(explain);
  // Called once by hand, as the hint has to be right before anything is typed.
  explain();
}

}  // namespace carrom
