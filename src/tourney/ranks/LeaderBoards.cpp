/*
 * Runs the chips board, with a tab for friends and one for all players, and the board of a single
 * event. On the first, showTab() empties the list and marks an answer as awaited, request() asks
 * the core, and then either OnLeaderBoardSuccess() builds the rows or giveUp() says that none
 * came. Both lists come in one answer, and Type_ picks one when it arrives. The event board sends
 * no request itself: it fills when the core announces a result while it is shown.
 */
#include "tourney/ranks/LeaderBoards.h"

#include <algorithm>

#include "app/MainApp.h"
#include "base/Text.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "shell/LoginActivity.h"
#include "shell/MainApplication.h"
#include "shell/navigation/OutGameParent.h"
#include "shell/navigation/Tap.h"

namespace carrom {
namespace {

bool isMine(const Handle<LeaderboardItemInfo>& entry) {
  return core().isCurrentUser(std::string_view(entry->JidStr()));
}

// The core keeps a list for half an hour. The own row says what the player has by now, and whoever was passed
// since, or has passed the player, moves by a place.
void renewOwnRow(const Handles<LeaderboardItemInfo>& entries) {
  const auto own = std::ranges::find_if(entries, isMine);
  const auto user = core().CurrentUser;
  if (own == entries.end() || !user) return;
  // The record is changed through its handle. Once Money is renewed, a second run over it finds
  // before equal to now and moves nobody.
  LeaderboardItemInfo& mine = **own;
  const std::int64_t before = toLong(mine.Money()), now = user->Money();
  int rank = toInt(mine.Rank()), lowest = 0;  // of those who have passed the player; ranks can have gaps
  for (const auto& other : entries) {
    if (isMine(other)) continue;
    const std::int64_t chips = toLong(other->Money());
    const int place = toInt(other->Rank());
    // Say the player had 100 chips at rank 3 and now has 250. Someone with 200 at rank 2 was
    // passed: the player takes rank 2 and the other gets 3.
    if (chips > before && chips <= now) rank = std::min(rank, place);
    // Down from 100 to 40 at rank 3, with someone at 50 chips and rank 9: counting gives 4, but
    // the player belongs behind all who have passed, so lowest makes it 9 and the other moves up
    // to 8.
    if (chips > now && chips <= before) {
      ++rank;
      lowest = std::max(lowest, place);
    }
    // This is 1 for who was passed, -1 for who has passed the player and 0 for the rest. After a
    // rise, someone with just as many chips isn't moved, and the rank is shared.
    if (const int lost = (now > chips) - (before > chips)) other->Rank = std::to_string(place + lost);
  }
  mine.Money = std::to_string(now);
  mine.level = std::to_string(user->Level());
  mine.Xp = std::to_string(user->Xp());
  if (now != before) mine.Rank = std::to_string(std::max(rank, lowest));
}

}  // namespace

// --- Friends and all players

void LeaderBoardScreenUI::onEnable() {
  MainApp& app = core();
  // Listening has to begin before request(), which can bring kept lists at once.
  listening_ += app.OnLeaderBoardSuccess.listen(
      [this](const auto& friends, const auto& global) { OnLeaderBoardSuccess(friends, global); });
  listening_ += app.OnLeaderBoardPlayerInfoRetrieved.listen(
      [this](const PlayerTableInfo& info) { OnLeaderBoardPlayerInfoRetrieved(info); });
  listening_ +=
      app.OnNewFriendOnline.listen([this](const Handle<Friend>& player) { OnNewFriendOnline(player); });
  listening_ += app.OnLeaderBoardError.listen([this](const std::string&) { giveUp(); });
  listening_ += app.OnLoggedOutHit.listen([this] { giveUp(); });
  Type_ = LeaderBoardType::LOCAL;
  IsTweenFinished = true;
  showTab();
  request();
}

void LeaderBoardScreenUI::onDisable() {
  listening_.end();
  destroy();
  // Both slides go back to their start, so that the next showing has the list in its place and the
  // card away.
  for (const auto& slide :
       {opponentProfile->object().get<TweenPosition>(), opponentProfile->leaderboardTween}) {
    slide->setEnabled(false);
    slide->setFactor(0);
    slide->sample(0);
  }
  opponentProfile->object().setActive(false);
}

void LeaderBoardScreenUI::destroy() {
  listItems.clear();
  itemList.clear();
  achievementCount = 0;
  scrollrect->clear();
}

void LeaderBoardScreenUI::switchTo(LeaderBoardType tab) {
  if (!IsTweenFinished) return;
  // With the slide on, the tabs stay locked until it has ended or giveUp() frees them.
  IsTweenFinished = !AnimatePanel_;
  Type_ = tab;
  showTab();
  // A request under way brings both lists and so serves the new tab too. Without a connection
  // request() still has to run, since it ends the wait.
  if (!core().isInsideGetLeaderBoard || !connected()) request();
  tapped();
}

void LeaderBoardScreenUI::showTab() {
  const bool global = Type_ == LeaderBoardType::GLOBAL;
  UnSelectedButtonFriendList->setActive(global);
  UnSelectedButtonGlobalList->setActive(!global);
  CurrentPanelTextGameObj->text = global ? "GLOBAL -" : "FRIENDS -";
  FBConnectObj->setActive(AppSettings::Instance().FacebookAccessToken().empty());
  destroy();
  scrollrect->wait();
  awaited_ = true;
}

// Lists that the core has kept come at once, also without a login.
void LeaderBoardScreenUI::request() {
  core().getLeaderBoard();
  if (!connected()) giveUp();
}

void LeaderBoardScreenUI::giveUp() {
  // Once the lists have come nothing is awaited, so a late error, a logout or the call in
  // request() leaves the rows alone.
  if (!std::exchange(awaited_, false)) return;
  IsTweenFinished = true;
  scrollrect->whenEmpty("offline", "The leaderboard didn't come", "Tap a tab to try again.");
  destroy();
}

void LeaderBoardScreenUI::OnLeaderBoardSuccess(const LeaderboardItemInfoList& friends,
                                               const LeaderboardItemInfoList& global) {
  const bool everybody = Type_ == LeaderBoardType::GLOBAL;
  Handles<LeaderboardItemInfo> entries = everybody ? global : friends;
  renewOwnRow(entries);
  sortRows(entries);
  // This comes after the renewal, as the own chips may have changed; equal chips keep the order
  // from sortRows().
  std::ranges::stable_sort(entries, std::greater(), [](const auto& entry) { return toLong(entry->Money()); });

  awaited_ = false;
  scrollrect->whenEmpty("friends", "No friends yet", "Your friends are ranked here by their chips.");
  destroy();
  // The own row stays out of listItems, so the first listed player still gets place 1.
  if (everybody && std::ranges::none_of(entries, isMine)) addOwnRow();
  for (const auto& entry : entries) {
    // The first entry of a player wins, and places count rows: A, B, A, C get 1, 2, none and 3.
    if (listItems.contains(entry->JidStr())) continue;
    LeaderBoardItemUI& row = addRow(*entry, static_cast<int>(listItems.size()) + 1);
    listItems[entry->JidStr()] = itemList.emplace_back(row);
    row.subscriptions +=
        entry->PropertyChanged.listen([this](const Notifying& record, std::string_view name) {
          OnPropertyChanged(static_cast<const LeaderboardItemInfo&>(record), name);
        });
  }
  scrollrect->view().toStart();
  if (AnimatePanel_) AnimatePanel();
}

LeaderBoardItemUI& LeaderBoardScreenUI::addRow(const LeaderboardItemInfo& entry, int place) {
  LeaderBoardItemUI& row = rowTemplate(scrollrect->addRow());
  row.SetMayData(entry, *this, place,
                 core().FriendStore.GetFriendByJabberId(std::string_view(entry.JidStr())));
  ++achievementCount;
  return row;
}

void LeaderBoardScreenUI::addOwnRow() {
  const auto user = core().CurrentUser;
  if (!user) return;
  // It lives only for this call: the row takes its values and doesn't listen for later changes.
  LeaderboardItemInfo own;
  own.Rank = core().myRankLeaderBoard;
  own.Name = user->FriendName();
  own.Money = std::to_string(user->Money());
  own.level = std::to_string(user->Level());
  own.Xp = std::to_string(user->Xp());
  own.JidStr = user->FriendJid->Str();
  addRow(own, toInt(own.Rank()));
}

void LeaderBoardScreenUI::AnimatePanel() {
  Entrance& slide = *scrollrect->view().content->get<Entrance>();
  // Off and on again makes the entrance start over. The timer of an earlier one is stopped, or it
  // could unlock the tabs too soon.
  slide.setEnabled(false);
  slide.setEnabled(true);
  stopSequences();
  start(DelayIsTweenFinished());
}

Sequence LeaderBoardScreenUI::DelayIsTweenFinished() {
  co_await seconds(scrollrect->view().content->get<Entrance>()->duration);
  OnTweenFinished();
}

void LeaderBoardScreenUI::OnLeaderBoardPlayerInfoRetrieved(const PlayerTableInfo& info) {
  if (const auto row = listItems.find(info.m_player); row != listItems.end())
    row->second->TableId = info.m_tableId;
}

void LeaderBoardScreenUI::OnNewFriendOnline(const Handle<Friend>& player) {
  for (const auto& [address, row] : listItems)
    if (row->MyInfo == player) row->setUserOnline(player->IsOnline());
}

void LeaderBoardScreenUI::OnPropertyChanged(const LeaderboardItemInfo& entry, std::string_view name) {
  if (name != "JidStr") return;
  if (const auto player = core().FriendStore.GetFriendByJabberId(std::string_view(entry.JidStr())))
    OnNewFriendOnline(player);
}

void LeaderBoardScreenUI::onClickChallangeButton() {
  OutGameParent::m_OutGameParent->FriendType_ = OutGameParent::FriendType::MY_FRIEND;
  navigator().InviteFriendClicked();
}

void LeaderBoardScreenUI::OnFBLoginButtonClicked() {
  CanvasScript::m_CanvasScript->object().get<LoginActivity>()->LoginViaFBClicked();
}

Sequence LeaderBoardScreenUI::DelayBeforeMakingEleTrue() {
  co_await frameEnd();
  for (Object* row : scrollrect->view().content->children()) row->setActive(true);
}

// --- An event

void EventLeaderBoard::onEnable() {
  // Neither the own result nor the note may show before an answer tells which is due.
  clear();
  listening_ = core().OnEventLeaderBoardSuccess.listen(
      [this](const auto&... answer) { OnEventLeaderBoardSuccess(answer...); });
}

void EventLeaderBoard::onDisable() {
  listening_.end();
  clear();
}

void EventLeaderBoard::clear() {
  myData->object().setActive(false);
  msg->setActive(false);
  scrollrect->clear();
}

void EventLeaderBoard::OnEventLeaderBoardSuccess(const LeaderboardItemInfoList& rows, const std::string&,
                                                 const std::string& eventId, const std::string& mode) {
  const bool potFast = mode == "pot_fast";
  pointText->text = potFast ? "TIME" : "POINTS";
  line->text = (potFast ? "Pot Fast " : "Time Attack ") + serialOf(eventId);
  fillRows(*scrollrect, rows,
           [this](Object& row, const auto& entry) { rowTemplate(row).setEventData(*entry); });
  scrollrect->view().toStart();
  const auto own = std::ranges::find_if(rows, isMine);
  // Exactly one of the two is on, as they share one place in the layout.
  msg->setActive(own == rows.end());
  myData->object().setActive(own != rows.end());
  if (own != rows.end()) myData->setMyEventData(**own);
}

void LeaderBoardScript::OnBackPressed() { navigator().onEventScreenBackPressed(); }

}  // namespace carrom
