/*
 * Fetches, caches and shows the leaderboards and the revenge list, and ties their rows to player
 * records. An ordinary board is served from memory for half an hour through the same handler that
 * takes the service's answer, so both paths bind rows and raise events alike. The board of an
 * event works differently: its rows are shown at once, and its pictures are then downloaded one
 * after another from a queue. A new event board replaces that queue, which ends the work on the
 * old one.
 */
#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Text.h"
#include "records/AppSettings.h"
#include "records/JidToIdConvertor.h"
#include "service/CarromJabber.h"
#include "shell/LoginActivity.h"
#include "tourney/play/CashTourneyUI.h"
#include "ui/Fetch.h"
#include "ui/ImageCache.h"

// The leaderboards and the revenge list.
namespace carrom {
namespace {

template <class List>
bool isFresh(const std::optional<List>& list) {
  constexpr std::int64_t kFreshFor = 30 * 60 * 1000;  // milliseconds
  // No list gives -1, which is never fresh. A negative age, as after the clock was set back,
  // counts as stale too. The limit is 1800000 ms: a list of 29 minutes (1740000) is used, one of
  // 31 (1860000) isn't.
  const std::int64_t age = list ? TimeParser::getCurrentTime() - list->CreatedAt : -1;
  return age >= 0 && age <= kFreshFor;
}

}  // namespace

// --- Asking

void MainApp::getLeaderBoard() {
  isInsideGetLeaderBoard = true;
  // One request brings both lists, so one stale list is enough to ask again.
  if (!isFresh(LeaderBoard) || !isFresh(GlobalLeaderBoard)) return m_jabber->getLeaderBoard();
  // The handler assigns its arguments to these very members, so it is given copies.
  HandleLeaderBoardSuccess(LeaderboardItemInfoList(*LeaderBoard), LeaderboardItemInfoList(*GlobalLeaderBoard),
                           myRankLeaderBoard);
}

void MainApp::getRevengeList() {
  // As above, the handler writes to RevengeList, hence the copy.
  isFresh(RevengeList) ? HandleRevengeListSuccess(RevengeItemInfoList(*RevengeList))
                       : m_jabber->getRevengeList();
}

void MainApp::getEventLeaderBoard(Text eventId) { m_jabber->getEventLeaderBoard(eventId); }

// --- The answers

void MainApp::HandleLeaderBoardSuccess(const LeaderboardItemInfoList& friends,
                                       const LeaderboardItemInfoList& global, Text myRank) {
  myRankLeaderBoard = myRank;
  isInsideGetLeaderBoard = false;
  LoginActivity::isResponseAvaialable = true;
  LeaderBoard = friends;
  GlobalLeaderBoard = global;
  // Everybody's list goes first so that the friends' list has the last word on a player who is in
  // both: isGlobalFriend ends up false and the money is that of the friends' row.
  for (const auto& row : global) bindRow(*row, RowOf::kEverybody);
  for (const auto& row : friends) bindRow(*row, RowOf::kFriends);
  OnLeaderBoardSuccess(friends, global);
}

void MainApp::HandleLeaderBoardError(Text error) {
  // A failure ends the wait just as an answer does, so both flags are set as on success.
  isInsideGetLeaderBoard = false;
  LoginActivity::isResponseAvaialable = true;
  if (MainApplication::screenSwitcher) hideLoading();
  OnLeaderBoardError(error);
}

void MainApp::HandleRevengeListSuccess(const RevengeItemInfoList& list) {
  RevengeList = list;
  for (const auto& row : list) bindRow(*row, RowOf::kRevenge);
  OnRevengeListSuccess(list);
}

void MainApp::HandlePlayerLeaderBoardInfo(const PlayerTableInfo& info) {
  // Without a friends' board the loop runs over an empty list. The first row of that player is
  // updated, and the event is raised even if there is none.
  for (const auto& row : LeaderBoard.value_or(LeaderboardItemInfoList())) {
    if (row->JidStr() != info.m_player) continue;
    const auto known = FriendStore.GetFriendByJabberId(info.m_player);
    row->BootValue = info.m_bootValue;
    row->Join = info.m_join;
    row->TableId = info.m_tableId;
    row->Player = info.m_player;
    row->Message = known && known->IsOnline() ? info.m_message : "Friend Is Offline";
    break;
  }
  OnLeaderBoardPlayerInfoRetrieved(info);
}

// --- A row and its player

void MainApp::bindRow(PlayerRow& row, RowOf list) {
  // Finds or makes the player behind a row, takes over what this kind of list may change, and
  // gives the row the player's picture. A row whose address has no node is left as it is.
  const Jid address(row.JidStr());
  if (address.Node().empty()) return;
  const bool mine = isCurrentUser(address);
  // The user's own row is tied to CurrentUser, not to a second record of the same person.
  Handle<Friend> player = mine ? Handle<Friend>(CurrentUser) : FriendStore.GetFriendByJabberId(address);
  const bool isNew = !player;
  if (isNew) {
    player = make<Friend>(GenderParser::GetGenderFromString(row.Gender()), row.Name(),
                          JidToIdConvertor::getIdFromJabberId(address), row.JidStr());
    player->Hash = row.Hash;
  }
  // Friends' rows overwrite money and flag each time. Everybody's rows do so only for a player
  // made just now, so a known friend isn't turned into a stranger. Revenge rows touch neither.
  if (list == RowOf::kFriends || (isNew && list == RowOf::kEverybody)) {
    player->isGlobalFriend = list == RowOf::kEverybody;
    player->Money = toLong(row.Money());  // as others see it; the user's own chips stand apart
  }
  if (isNew || list == RowOf::kFriends) FriendStore.AddFriend(player);
  // The user's own level isn't taken from a row, which may come from a list kept for a while.
  if (!mine) player->Level = toInt(row.level());
  findRowPicture(row, player);
  row.Image = player->AvatarImage();
}

void MainApp::findRowPicture(const PlayerRow& row, const Handle<Friend>& player) {
  const Jid address(row.JidStr());
  const bool guest = address.Node().starts_with("guest");
  // A guest without a hash has no picture to look for.
  if (guest && row.Hash.empty()) return;
  const bool unchanged = AppSettings::Instance().GetBuddyHash(address.Node()) == row.Hash;
  // A search starts when the hash differs from the one kept in the settings, or when the player
  // has no picture of their own yet.
  if (!unchanged || !player->AvatarImage.own()) start(findPicture(player, row.Hash, guest && unchanged));
}

// --- The leaderboard of an event

void MainApp::HandleEventLeaderBoardSuccess(const LeaderboardItemInfoList& rows, Text myRank, Text eventId,
                                            Text mode) {
  myRankEventLeaderBoard = myRank;
  isInsideGetLeaderBoard = false;
  EventLeaderBoard = rows;
  if (const auto navigator = MainApplication::screenSwitcher) {
    // During a tourney game the board opens inside the game's own display, so the player isn't
    // taken off the table. Anywhere else it gets its own screen.
    if (navigator->currentScreen != screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY) {
      showScreen(screenItendifier::EVENT_LEADER_BOARD);
    } else {
      hideLoading();
      const auto hud = CashTourneyUI::m_CashTourneyUI;
      if (hud && hud->EventLeaderboardObj) hud->EventLeaderboardObj->setActive(true);
    }
  }
  // The rows go out before the pictures, so listeners have them when OnEventLBImage names a row by
  // its id.
  OnEventLeaderBoardSuccess(rows, myRank, eventId, mode);
  DownloadAndCacheImages(rows);
}

void MainApp::DownloadAndCacheImages(const LeaderboardItemInfoList& rows) {
  // A new queue is made and the old one isn't emptied: a download still under way holds the old
  // handle and sees by comparing that its board is gone.
  downloadData = make<std::deque<downloadableData>>();
  for (const auto& row : rows) downloadData->push_back({row->JidStr(), row->Hash});
  CheckAndDownload();
}

// Delivers what is known, up to the first picture that has to be downloaded.
void MainApp::CheckAndDownload() {
  // With A cached, B without an address and C still to load, A is delivered, B is dropped
  // silently, and C's download starts. C stays at the head until that download is over.
  while (!downloadData->empty()) {
    const downloadableData head = downloadData->front();
    const auto cached = EventLBImageCache.find(head.id);
    if (cached == EventLBImageCache.end() && !head.TempUrl.empty()) {
      start(downloadEventLBImage(head.id));
      return;
    }
    downloadData->pop_front();
    if (cached != EventLBImageCache.end()) OnEventLBImage(head.id, cached->second);
  }
}

Sequence MainApp::downloadEventLBImage(std::string id) {
  // Holding the queue keeps it alive while this sequence waits, even if another board replaces it.
  const auto waiting = downloadData;
  const Fetched file = co_await fetch(waiting->front().TempUrl);
  const auto texture = co_await ImageCache::decode(file.bytes);
  // Only a picture that can be decoded is cached. That happens before the queue is compared, so
  // the download isn't wasted when the board has changed.
  if (texture) EventLBImageCache.try_emplace(id, file.bytes);
  if (waiting != downloadData) co_return;  // another leaderboard has come, with downloads of its own
  // After a failure the head must go, or CheckAndDownload would start the same download again
  // without end. After a success it stays, and CheckAndDownload finds it in the cache, removes it
  // and delivers it.
  if (!EventLBImageCache.contains(id)) downloadData->pop_front();
  CheckAndDownload();
}

void MainApp::HandleEventLeaderBoarderror(Text error) {
  // The error is recognised by its exact text; others are ignored here. A change of that wording
  // would stop the return to the main screen.
  if (error != "Task timeout, try after some time.") return;
  MainApplication::screenSwitcher->SwitchMainScreen();
  withDialogs([](DialogManagerUI& dialogs) { dialogs.showNoNetworkAvaialbeDialog(); });
}

}  // namespace carrom
