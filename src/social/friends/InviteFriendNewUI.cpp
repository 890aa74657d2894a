/*
 * Shows a friend list of any length in a handful of reused rows and keeps it in step with login
 * answers, presence news and the search text. InitializeTable puts the friends of the chosen tab
 * into allFriends, currentFriendList holds those who pass the search, and fillRow puts one of them
 * into a row. Filling and scrolling share lowerIndex, the first friend below the rows. While
 * lastClicked, the open row, is set, what lies beneath it stands one pitch lower. The physics step
 * fetches pictures one after another.
 */
#include "social/friends/InviteFriendNewUI.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <unordered_set>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Log.h"
#include "scene/Faces.h"
#include "shell/LoginActivity.h"
#include "social/Challenge.h"
#include "social/InvitationReceived.h"
#include "ui/Fetch.h"
#include "ui/ImageCache.h"

namespace carrom {
namespace {

using enum InviteFriendNewUI::ScreenState;

constexpr float kPitch = InviteFriendNewUI::itemHeight;

float placeOf(int index) { return -kPitch * static_cast<float>(index); }
// The start of the slide is the row's place while nothing is open. It stays fixed during a slide,
// so rows can be compared by it at any moment.
float placeOf(const InviteFrienItemUI& row) { return row.slide().from.y; }

// The test owns its set of addresses, so it outlives the list. It tells friends apart by object,
// not by id.
auto among(const Handles<Friend>& friends) {
  std::unordered_set<const Friend*> all;
  for (const auto& one : friends) all.insert(one.get());
  return [all = std::move(all)](const Handle<Friend>& one) { return all.contains(one.get()); };
}

Handles<Friend> withoutUserAndStrangers(Handles<Friend> friends) {
  const auto user = core().CurrentUser;
  std::erase_if(friends, [&](const Handle<Friend>& one) {
    return one->isGlobalFriend || (user && one->FriendId() == user->FriendId());
  });
  return friends;
}

}  // namespace

Handles<Friend> challengeableFriends() { return withoutUserAndStrangers(core().FriendStore.RealBuddyList()); }

Handles<Friend> friendsOf(const SocialFriends& entries) {
  Handles<Friend> all;
  // A copy, because operator[] of a map is not const and adds an empty string for a missing key.
  for (auto entry : entries) {
    all.push_back(
        make<Friend>(Gender::Unknown, entry[LoginActivity::PlayerName], entry[LoginActivity::id], ""));
    all.back()->ImageUrl = entry[LoginActivity::url];
  }
  return all;
}

std::string InviteFriendNewUI::TextFormatter(const std::string& text) { return abridged(text, 18); }

// --- Coming and going

void InviteFriendNewUI::onCreate() {
  for (InviteFrienItemUI* row : listParent->getAllBelow<InviteFrienItemUI>()) buttonList.emplace_back(row);
  upperLimit = 2 * kPitch;
  // With eight rows this is two minus seven, so minus five pitches. A last row lower than that is
  // moved to the top end.
  lowerLimit = upperLimit + placeOf(rowCount() - 1);
}

void InviteFriendNewUI::onEnable() {
  for (const auto& row : buttonList) {
    row->selectionPanel->get<TweenPosition>()->playReverse();
    if (row->selectionPanel->activeSelf()) start(backTween2(row->selectionPanel));
  }
  if (const auto core = MainApp::m_mainApp) {
    news_ += core->OnNewFriendOnline.listen([this](const auto& player) { OnNewFriendOnline(player); });
    news_ += core->OnFriendListRetrieved.listen([this] { followStore(); });
    news_ += core->OnLeaderBoardSuccess.listen([this](const auto&...) { OnLeaderBoardSuccess(); });
    // A failed request takes the same path as an answered one; Initialized then decides by
    // isResponseAvaialable what to show.
    news_ += core->OnLeaderBoardError.listen([this](const auto&) { OnLeaderBoardSuccess(); });
    news_ += core->OnVCardRecievedWithFbIdAndImage.listen([this](const auto&...) { followStore(); });
  }
  if (isStartCalled) ResetUIOnEnable(true);
}

void InviteFriendNewUI::onStart() {
  isStartCalled = true;
  ResetUIOnEnable(true);
}

void InviteFriendNewUI::onDisable() {
  input->setValue("");
  news_.end();
  restartPictures();
  stopFinding();
}

// Leaving and entering anew ends the subscriptions before they are made again, so no event is
// heard twice. MyState is set first, since InitializeTable reads it when the list is refilled.
void InviteFriendNewUI::chooseTab(ScreenState tab) {
  MyState = tab;
  onDisable();
  onEnable();
}

void InviteFriendNewUI::onBackPressed() { navigator().leaveTo(screenItendifier::MULTI_PLAYER); }

void InviteFriendNewUI::ResetUIOnEnable(bool isReInitialized) {
  if (!object().active()) return;
  if (isReInitialized) isInitialized = false;
  navigator().isInviteScreenClicked = true;
  InviteFrienItemUI::isAlreadyClicked = false;
  input->setValue("");
  if (isInitialized) {
    closeOpenRow();
    scrollRect->toStart();
    start(reorderListOnStart());
  } else {
    Initialized();
  }
  withDialogs([this](DialogManagerUI& dialogs) { dialogs.inviteFriendScreen = this; });
}

void InviteFriendNewUI::Initialized() {
  // The flag goes up before any answer is there. When the leaderboard request is answered,
  // ResetUIOnEnable(true) lowers it and this runs again.
  if (std::exchange(isInitialized, true)) return;
  if (LoginActivity::isResponseAvaialable) return InitializeTable();
  ClearLists();
  if (navigator().currentScreen != screenItendifier::INVITE_SCREEN) return;  // it lies below the bet screen
  // ClearLists calls stopFinding, so the flag may go up only after it.
  finding_ = true;
  MainApplication::mApp->showMsgDialog("Finding friends");
}

void InviteFriendNewUI::stopFinding() {
  // The flag keeps this from hiding an alert that something else has put up.
  if (std::exchange(finding_, false) && MainApplication::mApp) hideAlert();
}

void InviteFriendNewUI::ClearLists() {
  notPlayingFriendStore.ClearStore();
  allFriends.clear();
  currentFriendList.clear();
  removeList.clear();
  restartPictures();
  reOrderList();
  stopFinding();
  noPlayerNotice->setActive(false);
  waiting->setActive(true);
}

// --- Who is listed

void InviteFriendNewUI::InitializeTable() {
  const bool inviting = MyState == INVITE_FRIEND;
  // Filled only while empty, so that coming back to the tab does not add the same people again.
  if (inviting && notPlayingFriendStore.RealBuddyList().empty())
    for (const auto& one : friendsOf(NotPlayingfriend)) notPlayingFriendStore.AddFriend(one);
  currentFriendList = allFriends =
      inviting ? withoutUserAndStrangers(notPlayingFriendStore.RealBuddyList()) : challengeableFriends();

  SelectedChalengeFriend->setActive(!inviting);
  UnSelectedChalengeFriend->setActive(inviting);
  SelectedInviteFriend->setActive(inviting);
  UnSelectedInviteFriend->setActive(!inviting);
  for (Object* part : Bottom->children()) part->setActive(inviting && !allFriends.empty());
  waiting->setActive(false);
  tabShown();

  restartPictures();
  reOrderList();
  if (inviting) {
    // OnSelectAllClicked applies the flag and then flips it: from false it unticks everyone,
    // writes SELECT ALL and leaves true for the next tap.
    IsAllSelected = false;
    OnSelectAllClicked();
  }
  sayIfEmpty();
  stopFinding();
}

void InviteFriendNewUI::sayIfEmpty() {
  const std::string& text = input->value();
  NoPlayerFoundText->text = text.empty() ? " OOPS! NO FRIEND AVAILABLE " : " No matches found with " + text;
  noPlayerNotice->setActive(currentFriendList.empty() && !waiting->activeSelf());
}

// The rows show what is known by now. Somebody new comes last, unless sorting disturbs nobody.
void InviteFriendNewUI::followStore() {
  if (!isInitialized || waiting->activeSelf() || MyState != CHALLENGE_FRIEND) return;
  // Friends are only added here. Someone who has left the store stays until the table is set up
  // again or cleared.
  Handles<Friend> added = challengeableFriends();
  std::erase_if(added, among(allFriends));
  allFriends.insert(allFriends.end(), added.begin(), added.end());
  checkArray(added);
  removeList.clear();
  // Sorting refills the rows from friend 0, so it is done just at the top of the list and with no
  // row open. Elsewhere it would swap what the user is looking at.
  if (!added.empty() && !lastClicked && heightInView(0) < 1) InitializeCurrentTable();
  while (lowerIndex < std::min(rowCount(), listed())) fillRow(lowerIndex++);
  for (const auto& row : buttonList)
    if (const auto player = row->MyData) {
      row->SetMyData(player);
      row->face().texture = faceOf(*player);
    }
  fitContent();
  scrollUp();
  sayIfEmpty();
}

void InviteFriendNewUI::setOnlineStatus(const std::string& id) {
  const auto player = core().FriendStore.GetFriend(id);
  if (const auto row = player ? rowOf(player->FriendId()) : nullptr) row->setOnline(player->IsOnline());
}

void InviteFriendNewUI::OnInputChange() {
  if (DialogManagerUI::isDialogShown) return;
  if (input->value().empty()) currentFriendList = allFriends;
  // Works both ways: it lists those who match again once letters are deleted, and collects in
  // removeList those to be taken out next. An empty text is found in any name.
  checkArray(allFriends);
  for (const auto& one : std::exchange(removeList, {})) std::erase(currentFriendList, one);
  reOrderList();
  sayIfEmpty();
}

void InviteFriendNewUI::checkArray(const Handles<Friend>& toCheckList) {
  const auto isListed = among(currentFriendList);
  for (const auto& one : toCheckList)
    if (one->FriendName->find(input->value()) == std::string::npos)
      removeList.push_back(one);
    else if (!isListed(one))
      currentFriendList.push_back(one);
}

Sequence InviteFriendNewUI::reorderListOnStart() {
  co_await seconds(0.5f);
  currentFriendList = allFriends;
  reOrderList();
}

// --- The rows

InviteFrienItemUI& InviteFriendNewUI::rowFor(int index) const {
  // With eight rows, friends 3, 11 and 19 share row 3. Without rows this would divide by zero.
  return *buttonList.at(static_cast<std::size_t>(index % rowCount()));
}

Ref<InviteFrienItemUI> InviteFriendNewUI::rowOf(const std::string& id) const {
  for (const auto& row : buttonList)
    if (row->MyData && row->friendID == id) return row;
  return {};
}

float InviteFriendNewUI::heightInView(int index) const {
  // Zero is the upper edge of the view and positive is above it: scrolled by three pitches, friend
  // 1 is two pitches above.
  return listParent->rect()->anchoredPosition.y + placeOf(index);
}

void InviteFriendNewUI::reOrderList() {
  closeOpenRow();
  // scrolled_ is set along with it, or the next onMove would take this jump for a movement.
  scrolled_ = listParent->rect()->anchoredPosition.y = 0;
  scrollRect->velocity = {0, 0};
  InitializeCurrentTable();
}

void InviteFriendNewUI::InitializeCurrentTable() {
  std::ranges::stable_partition(currentFriendList, [](const auto& one) { return one->IsOnline(); });
  lowerIndex = std::min(rowCount(), listed());
  for (int i = 0; i < lowerIndex; ++i) fillRow(i);
  for (int i = lowerIndex; i < rowCount(); ++i) {
    rowFor(i).MyData = nullptr;
    rowFor(i).object().setActive(false);
  }
  fitContent();
}

void InviteFriendNewUI::fillRow(int index) {
  InviteFrienItemUI& row = rowFor(index);
  if (lastClicked == &row) closeOpenRow();
  row.closeAtOnce();
  row.object().setActive(true);
  row.object().child("Type1")->setActive(MyState == CHALLENGE_FRIEND);
  row.object().child("Type2")->setActive(MyState == INVITE_FRIEND);
  row.SetMyData(currentFriendList.at(static_cast<std::size_t>(index)));
  updatePlayerPicScrolling(row, index);

  TweenPosition& slide = row.slide();
  slide.from = {0, placeOf(index), 0};
  slide.to = {0, placeOf(index + 1), 0};
  slide.reset();
  // Above the open row the closed place is right. Below it the row goes to the end of its slide at
  // once, one pitch lower, like its neighbours.
  if (!lastClicked || placeOf(index) > placeOf(*lastClicked)) return;
  slide.setFactor(1);
  slide.sample(1);
}

void InviteFriendNewUI::fitContent() {
  listParent->rect()->sizeDelta.y = -placeOf(listed() + (lastClicked ? 1 : 0));
}

// --- The open row

void InviteFriendNewUI::makeRoomFor(Ref<InviteFrienItemUI> row) {
  const float before = lastClicked ? placeOf(*lastClicked) : std::numeric_limits<float>::lowest();
  lastClicked = row;
  fitContent();
  if (!row) {
    for (const auto& other : buttonList) other->slide().playReverse();
    return;
  }
  // With friend 5 open, a touch on friend 2 slides 3, 4 and 5 down, while the rows after them are
  // down already. From 2 to 5, the same three slide back up.
  before < placeOf(*row) ? increseInbetweenItemHeight(before) : decreseInbetweenItemHeight(before);
  start(revealOpenRow());
}

void InviteFriendNewUI::increseInbetweenItemHeight(float prevIndex) {
  for (const auto& row : buttonList)
    if (placeOf(*row) >= prevIndex && placeOf(*row) < placeOf(*lastClicked)) row->slide().play();
}

void InviteFriendNewUI::decreseInbetweenItemHeight(float prevIndex) {
  for (const auto& row : buttonList)
    if (placeOf(*row) < prevIndex && placeOf(*row) >= placeOf(*lastClicked)) row->slide().playReverse();
}

Sequence InviteFriendNewUI::revealOpenRow() {
  constexpr float kSpeed = 700, kLongest = 0.4f;
  for (const double end = realNow() + kLongest; lastClicked && realNow() < end; co_await nextFrame()) {
    const float top = heightInView(0) + placeOf(*lastClicked), most = kSpeed * unscaledFrameTime();
    // The open row is two pitches high. In a view of five pitches at the start of the list, friend
    // 4 has a top of minus four, so 2 + 4 - 5 = 1 pitch is hidden.
    const float hiddenBelow = 2 * kPitch - top - scrollRect->object().rect()->size().y;
    if (top <= 0 && hiddenBelow <= 0) break;
    scrollRect->scroll({0, std::clamp(top > 0 ? -top : hiddenBelow, -most, most)});
  }
}

// Where it is above the view, what is seen stays where it is.
void InviteFriendNewUI::closeOpenRow() {
  const auto open = std::exchange(lastClicked, nullptr);
  if (!open) return;
  // Scrolled by 4.5 pitches with friend 3 open, friend 4 stands at 5, half a pitch below the
  // view's edge. Closing moves it up to 4, and a scroll of 3.5 keeps it half a pitch below.
  if (heightInView(0) + placeOf(*open) > kPitch) listParent->rect()->anchoredPosition.y -= kPitch;
  open->closeAtOnce();
  for (const auto& row : buttonList) row->slide().reset();
  fitContent();
}

void InviteFriendNewUI::OnBlackWhiteClicked() {
  if (!lastClicked) return;
  setUpChallenge(*lastClicked->MyData, "blackandwhite");
  createPrivateTable(0, navigator().cameForBlackAndWhite);
}

void InviteFriendNewUI::OnFreeStyleClicked() {
  if (!lastClicked) return;
  setUpChallenge(*lastClicked->MyData, "freestyle");
  createPrivateTable(0, navigator().cameForFreestyle);
}

// --- Scrolling

void InviteFriendNewUI::onMove() {
  // The direction has to decide. With eight rows and a scroll of 2.5 pitches, scrollUp gives the
  // row of friend 0 to friend 8, and scrollDown, whose limit is then 3 pitches, would give it
  // straight back.
  heightInView(0) > scrolled_ ? scrollUp() : scrollDown();
  scrolled_ = heightInView(0);
  showScrollBar();
}

// The topmost friend in the rows is lowerIndex - rowCount(), and by the modulo lowerIndex falls on
// the same row. It loops because a fast scroll may pass several pitches at once.
void InviteFriendNewUI::scrollUp() {
  while (lowerIndex < listed() && heightInView(lowerIndex - rowCount()) > upperLimit) fillRow(lowerIndex++);
}

void InviteFriendNewUI::scrollDown() {
  while (lowerIndex > rowCount() && heightInView(lowerIndex - 1) < lowerLimit)
    fillRow(--lowerIndex - rowCount());
}

void InviteFriendNewUI::DisableScrolling() {
  scrollRect->usable = false;
  scrollRect->velocity = {0, 0};
}

void InviteFriendNewUI::showScrollBar() {
  const float seen = scrollRect->object().rect()->size().y / std::max(listParent->rect()->size().y, 1.f);
  if (seen >= 1) return;
  // With 400 of 1600 units in view the thumb is 0.25 long, and a factor of 0.5 puts it from 0.375
  // to 0.625. In very long lists it stays at 0.08.
  const float length = std::max(seen, 0.08f), below = clamp01(scrollRect->factor().y) * (1 - length);
  ThumbImage->object().rect()->anchorMin.y = below;
  ThumbImage->object().rect()->anchorMax.y = below + length;
  stopTweens(scrollbarImage->object());
  scrollbarImage->object().get<Group>()->setAlpha(1);
}

void InviteFriendNewUI::onPhysicsStep() {
  loadNextPicture();
  Object& bar = scrollbarImage->object();
  // Opaque and not fading yet, so the fade is begun once and not restarted at each step.
  const bool fresh = bar.get<Group>()->alpha() == 1 && !bar.getOrAdd<TweenAlpha>().enabled();
  if (fresh && std::abs(scrollRect->velocity.y) < 0.2f) fadeTo(bar, 0, 0.5f);
}

// --- Pictures

void InviteFriendNewUI::updatePlayerPicScrolling(InviteFrienItemUI& item, int index) {
  const Friend& player = *currentFriendList.at(static_cast<std::size_t>(index));
  item.face().texture = faceOf(player);
  // The insertion is tested last, so an id is noted only when its picture is requested, once until
  // restartPictures.
  if (item.isCommon && !player.AvatarImage.own() && askedForPicture_.insert(item.friendID).second)
    core().requestVCardImage(player);
}

void InviteFriendNewUI::updateCurrentPic(const std::string& id, Handle<Texture> picSprite) {
  if (const auto row = rowOf(id)) row->face().texture = std::move(picSprite);
}

void InviteFriendNewUI::updateCurrentPicNewMethod(const std::string& id, int index) {
  updateCurrentPic(id, faceOf(*allFriends.at(static_cast<std::size_t>(index))));
}

void InviteFriendNewUI::restartPictures() {
  stopSequences("picture");
  // A download that is stopped cannot lower the flag itself, and while it is up loadNextPicture
  // starts nothing.
  isPicDownlaoding = false;
  currentPicCount = 0;
  askedForPicture_.clear();
}

void InviteFriendNewUI::loadNextPicture() {
  if (isPicDownlaoding || currentPicCount >= allFriends.size()) return;
  // The count moves on before the outcome is known, so a failed picture is not tried again until
  // restartPictures.
  const auto player = allFriends[currentPicCount++];
  if (player->IsGameFriend()) return updateCurrentPic(player->FriendId(), faceOf(*player));
  if (player->ImageUrl.empty()) return;
  isPicDownlaoding = true;
  start(downloadFbPic(player->ImageUrl, player, 0), "picture");
}

// Both arguments are taken by value, since the coroutine outlives the call and perhaps the entry
// in allFriends.
Sequence InviteFriendNewUI::downloadFbPic(std::string url, Handle<Friend> m_Friend, int) {
  const Fetched file = co_await fetch(url);
  // Lowered before the decoding, so the next download can start meanwhile.
  isPicDownlaoding = false;
  const auto texture = co_await ImageCache::decode(file.bytes);
  if (!texture) co_return;
  m_Friend->AvatarImage = make<const std::string>(texture->toPng());
  updateCurrentPic(m_Friend->FriendId(), texture);
}

// --- The invite tab

void InviteFriendNewUI::tickAll(bool ticked) {
  // The friends carry the choice, whether the search shows them or not; toggles exist for the few
  // rows only.
  for (const auto& one : allFriends) one->IsSelected = ticked;
  for (const auto& row : buttonList) row->ToggleItem->get<Toggle>()->setOn(ticked);
}

void InviteFriendNewUI::OnSelectAllClicked() {
  tickAll(IsAllSelected);
  SelectedButtonText->text = IsAllSelected ? "UN SELECT" : "SELECT ALL";
  IsAllSelected = !IsAllSelected;
}

void InviteFriendNewUI::OnSendInviteToFriendsClicked() {
  inviteFriendList.clear();
  IsAllSelected = false;
  tickAll(false);
}

// --- The rest

Sequence InviteFriendNewUI::backTween2(Ref<Object> obj) {
  co_await seconds(1);
  obj->setActive(false);
}

Sequence InviteFriendNewUI::Delay() {
  co_await seconds(0.5f);
  root->setActive(false);
}

void InviteFriendNewUI::resetTweenPosition(TweenPosition& tween) {
  tween.setFactor(0);
  tween.setEnabled(false);
}

void InviteFriendNewUI::DestroyAll() try {
  ClearLists();
  // With both flags down, the next Initialized waits for a new answer instead of filling the list.
  isInitialized = LoginActivity::isResponseAvaialable = false;
} catch (const std::exception& error) {
  log(std::string("exception caught ") + error.what());
}

}  // namespace carrom
