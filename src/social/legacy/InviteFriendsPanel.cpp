/*
 * Fills a list with the friends of the chosen tab and narrows it to the names that begin with the
 * typed text. StartProcess sets the tabs, picks the friends and has their rows made; changing the
 * tab or hiding the panel empties the list through DestroyItems. A search hides rows instead of
 * destroying them, so they can come back when the text is gone.
 */
#include "social/legacy/InviteFriendsPanel.h"

#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "social/Challenge.h"

namespace carrom {

constexpr float kPitch = 80;

void FriendItem::onCreate() {
  isStartCalled = true;
  // MyData must be set by now, which InstantiateListElements does while it adds the row. The other
  // layout is destroyed, so a row can't change to a friend of the other kind later.
  const bool plays = MyData->IsGameFriend();
  (plays ? Type2 : Type1)->destroy();
  Object& layout = plays ? *Type1 : *Type2;
  findWidgets(layout);
  ToggleObject = layout.child("Toggle");
  Select(false);
  layout.setActive(true);
  StartProcess();
}

void FriendItem::Select(bool sel) {
  if (ToggleObject) ToggleObject->get<Toggle>()->setOn(sel);
}

void FriendItem::OnBlackAndWhiteClicked() { challenge(*MyData, "blackandwhite"); }
void FriendItem::OnFreeStyleClicked() { challenge(*MyData, "freestyle"); }

void InviteFriendsPanel::onStart() {
  isInitialized = true;
  StartProcess();
}

void InviteFriendsPanel::onEnable() {
  // Until onStart has run this does nothing, so the first showing doesn't fill the list twice.
  if (isInitialized) StartProcess();
}

void InviteFriendsPanel::chooseTab(ScreenState tab) {
  MyState = tab;
  DestroyItems();
  StartProcess();
}

void InviteFriendsPanel::StartProcess() {
  const bool inviting = MyState == ScreenState::INVITE_FRIEND;
  input->setValue("");
  SelectedInviteFriend->setActive(inviting);
  UnSelectedChalengeFriend->setActive(inviting);
  SelectedChalengeFriend->setActive(!inviting);
  UnSelectedInviteFriend->setActive(!inviting);
  for (const int part : {0, 1}) BottomPanel->child(part)->setActive(inviting);
  inviting ? ListNotPLayingFriends() : ListPlayingFriends();
  InstantiateListElements();
}

void InviteFriendsPanel::InstantiateListElements() {
  // With 0, 1 and 2 entries in LocalPosList, y is -60, -140 and -220.
  for (const auto& player : currentFriendList)
    addRow(-60 - kPitch * static_cast<float>(LocalPosList.size()),
           [&](Object& row) { row.get<FriendItem>()->SetFriendData(player); });
  Panel->setActive(true);  // a search may have been cut short
  showNamesThatBegin("");
}

void InviteFriendsPanel::DestroyItems() {
  stopSequences();
  // Stopping the sequences may cut CheckForInputText short before it clears this flag, and a flag
  // left set would keep the next search from starting it again.
  InsideWhile = false;
  destroyRows();
  select(false);
}

void InviteFriendsPanel::select(bool all) {
  IsSelected = all;
  // Rows that a search has hidden are switched too.
  for (const Object* row : rows()) row->get<FriendItem>()->Select(all);
  selectAllButton->child(0)->get<Text>()->text = all ? "UN SELECT" : "SELECT ALL";
}

void InviteFriendsPanel::OnSelectAllClicked() { select(!IsSelected); }

void InviteFriendsPanel::OnBackButtonClicked() {
  input->setValue("");
  navigator().SwitchToScreenPassed(navigator().previousScreen);
}

void InviteFriendsPanel::OnInputChange() {
  if (!DialogManagerUI::isDialogShown) OnSearchButtonClicked();
}

void InviteFriendsPanel::OnSearchButtonClicked() {
  if (!input->value().empty()) start(RefreshPanel());
}

void InviteFriendsPanel::showNamesThatBegin(const std::string& text) {
  int shown = 0;
  for (Object* row : rows()) {
    FriendItem& item = *row->get<FriendItem>();
    // Upper and lower case count as different, and an empty text matches every name.
    row->setActive(item.ReturnName().starts_with(text));
    if (row->activeSelf()) item.SetIndex(shown++);
  }
  toTop();
  // One pitch more than the rows shown: 3 matches give 320, none gives 80.
  setHeight(kPitch * static_cast<float>(shown + 1));
}

Sequence InviteFriendsPanel::RefreshPanel() {
  Panel->setActive(false);
  co_await frameEnd();
  Panel->setActive(true);
  // The text is read after the wait, so what was typed meanwhile counts.
  showNamesThatBegin(input->value());
  if (!InsideWhile) start(CheckForInputText());
}

Sequence InviteFriendsPanel::CheckForInputText() {
  InsideWhile = true;
  while (!input->value().empty()) co_await frameEnd();
  showNamesThatBegin("");
  InsideWhile = false;
}

}  // namespace carrom
