/*
 * Shows one friend in a row of the friends screen and answers its touches. SetMyData comes first
 * and can be called again for another friend; the buttons for the rules then challenge whoever the
 * row holds. Opening is shared with the screen, which knows the row touched last and makes room
 * below the open one.
 */
#include "social/friends/InviteFrienItemUI.h"

#include "records/NumberFormatter.h"
#include "social/Challenge.h"
#include "social/friends/InviteFriendNewUI.h"

namespace carrom {

void InviteFrienItemUI::SetMyData(const Handle<Friend>& Data_) {
  MyData = Data_;
  friendID = MyData->FriendId();
  m_friendJID = MyData->FriendJid->Str();
  isCommon = MyData->IsGameFriend();
  // Both looks get the name, whichever of them the friend needs.
  name->text = NotPlayingFriendName->text = InviteFriendNewUI::TextFormatter(MyData->FriendName());
  levelParent->setActive(true);
  // A friend who isn't in the game has only the check box to set; level, chips and the online mark
  // are left as they were.
  if (!isCommon) return ToggleItem->get<Toggle>()->setOn(MyData->IsSelected);
  level->text = std::to_string(MyData->Level());
  chips->text = NumberFormatter::FormatLongNumber(MyData->Money);
  setOnline(MyData->IsOnline());
}

void InviteFrienItemUI::setOnline(bool isOnline_) {
  isOnline = isOnline_;
  onlineImage->object().setActive(isOnline);
  offlineImage->object().setActive(!isOnline);
}

void InviteFrienItemUI::onClick() {
  // takesClick is asked first, so a touch on a friend who can't be challenged also starts the
  // one-second lock.
  if (!takesClick(isAlreadyClicked) || !isCommon) return;
  const auto before = InviteFriendNewUI::lastClicked;
  if (before) before->playTweenReverse();
  // Touching the open row closes it and asks for no room. With row A open, a touch on row B closes
  // A, moves the room to B and opens B.
  inviteScreen->makeRoomFor(before == this ? nullptr : this);
  if (before != this) playTweenForward();
}

void InviteFrienItemUI::OnBlackAndWhiteClicked() { challenge(*MyData, "blackandwhite"); }
void InviteFrienItemUI::OnFreestyleClicked() { challenge(*MyData, "freestyle"); }
void InviteFrienItemUI::OnPtTheQueenClicked() { challenge(*MyData, "potthequeen"); }

void InviteFrienItemUI::Select(bool sel) {
  if (!MyData) return;
  std::erase(inviteScreen->inviteFriendList, friendID);
  if (sel) OnCheckClicked();
  for (const auto& player : inviteScreen->allFriends)
    if (player->FriendId() == friendID) player->IsSelected = ToggleItem->get<Toggle>()->on();
}

void InviteFrienItemUI::OnCheckClicked() { inviteScreen->inviteFriendList.push_back(friendID); }

void InviteFrienItemUI::onClickChallenegBtn() {
  for (const auto& row : inviteScreen->buttonList) {
    row->selectionPanel->get<TweenPosition>()->playReverse();
    start(backTween2(row->selectionPanel));
  }
}

Sequence InviteFrienItemUI::backTween2(Ref<Object> panel) {
  co_await seconds(1);
  panel->setActive(false);
  selectionPanel->setActive(true);
  selectionPanel->get<TweenPosition>()->play();
}

void InviteFrienItemUI::OnCrossBtnClick() {
  selectionPanel->get<TweenPosition>()->playReverse();
  start(backTween());
}

Sequence InviteFrienItemUI::backTween() {
  co_await seconds(1);
  selectionPanel->setActive(false);
}

}  // namespace carrom
