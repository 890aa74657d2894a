/*
 * Shows dialogs one at a time from a queue whose front is the one on the screen. showDialog queues
 * a kind and, once it is in front, has present fill its view and DisableCameras put the dimmer
 * behind. Closing hides the views, pops the front and, by way of EnableCameras, calls showDialog
 * for the next. The answers test which kind is in front, so they must do their work before close
 * pops it.
 */
#include "shell/legacy/DialogManager.h"

#include <algorithm>

#include "app/MainApp.h"
#include "engine/drawing/Texture.h"
#include "platform/Platform.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/dialogs/DialogSteps.h"
#include "social/friends/InviteFriendNewUI.h"
#include "store/legacy/StoreItem.h"

namespace carrom {
namespace {

using enum DialogManager::dialogType;
using D = DialogManager;

// One row for each kind that present shows, found by the kind's number, so the rows and the enum
// must stay in step. A row without yes gets a single OK button and needs no act.
struct OlderRow {
  const char *object, *heading, *text = "";
  const char* yes = nullptr;  // a second button, beside the one that closes
  void (D::*act)() = nullptr;
  const char* no = "CANCEL";
};

// In the order of the kinds.
constexpr OlderRow kOlderRows[] = {
    {"creditsDialog", "Credits", "Thank you for playing."},
    {"connectionErrorDialog", "Connection Error", "You have lost Internet connection."},
    {"outOfChipsDialog", "More Chips", "You have run out of Chips.", "BUY CHIPS", &D::onBuyChipsClicked},
    {"levelUpDialog", "Level Up", "You have reached a new level."},
    {"facebookConnectDialog", "Sign In", "Sign in to play with your friends.", "CONNECT",
     &D::onFBConnectClicked},
    {"friendInviteDialog", "Friend Invite", "", "ACCEPT", &D::OnInvitationAccepted},
    {"rulesDialog", "Rules"},
    {"combinedRulesDialog", "Rules"},
    {"dailyBonusDialog", "Daily Bonus"},
    {"defaultDialog", "Message"},
    {"QuitDialog", "Quit Game", "Sure you want to quit.", "YES", &D::onAcceptClicked, "NO"},
    {"urlOpenDialog", "Message", "", "GO", &D::HandleURLDialogGo, "BACK"},
    {"practiceModeDialog", "Practice", "Try your shots on a board of your own.", "PRACTICE OFFLINE",
     &D::onPracticeModeClicked},
    {"StoreItemPurchase", "Buy", "", "ACCEPT", &D::OnItemPurchaseAcceptClicked},
};

// Avoids a doubled word: a game called "Quick match" ends the sentence as it is, while "Carrom"
// becomes "Carrom match."
std::string challenge(const GameInvitationData& invitation) {
  const std::string game = challengerOf(invitation).game;
  return invitation.SenderName() + " has challenged you for a " + game +
         (game.ends_with("match") ? "." : " match.");
}

// The store's tile that was tapped last, if there is one.
void buySelectedItem() {
  if (const auto tile = VirtualStoreItemsDialog::selectedVirtualItem)
    MainApp::m_mainApp->PurchaseStoreItem(tile->productID, false);
}

}  // namespace

bool DialogManager::isCurrentDialog(dialogType type) const {
  return !currentDialogQueue.empty() && currentDialogQueue.front() == type;
}
bool DialogManager::isQueueContainDialogType(dialogType type) const {
  return std::ranges::count(currentDialogQueue, type) > 0;
}

void DialogManager::showDialog(dialogType type) {
  // The invitation may be gone when its turn comes, as close leads here again for the next in the
  // queue. Its dialog is then skipped.
  if (type == FRIEND_INVITE && !oldestInvitation()) return closeIf(type);
  // Empties the queue first, so that the error is in front and shows at once.
  if (type == CONNECTION_ERROR) HideAllDialogs();
  if (!isQueueContainDialogType(type)) currentDialogQueue.push_back(type);
  if (type != CONNECTION_ERROR && !isDialogEnabled) return;
  bDialogIsActive = true;
  // The kind in front is filled and shown anew when asked for again; any other waits until close
  // reaches it.
  if (!isCurrentDialog(type)) return;
  playDialogSound();
  // ONWIN_TIME_MODE is numbered after the last row, so present would read past the table.
  if (type != ONWIN_TIME_MODE) present(type);
  DisableCameras(true);
  if (type == CONNECTION_ERROR) MainApplication::mApp->hideMsgDialog(false);
}

void DialogManager::present(dialogType type) {
  const OlderRow& row = kOlderRows[static_cast<int>(type)];
  DialogContent content{row.heading, row.text};
  // QUIT_DIALOG gets NO and then YES, CREDITS_DIALOG only OK.
  content.answers.push_back({row.yes ? row.no : "OK", [this] { OnOkClicked(); }, !row.yes});
  if (row.yes) content.answers.push_back({row.yes, [this, &row] { (this->*row.act)(); }});
  if (type == DAILYBONUS) content.text = dialyBonusStr;
  if (type == URL_DISPLAY) content.text = urlHttp;
  if (type == PURCHASE_STORE_ITEM) {
    content.text = purchaseStoreHeader;
    content.symbol = "store";
    if (VirtualStoreItemsDialog::selectedVirtualItem)
      content.face = VirtualStoreItemsDialog::VirtualItemImage;
  }
  if (type == FRIEND_INVITE) {
    // Kept so that the answer goes to the invitation on the screen, even if others arrive
    // meanwhile.
    invitation_ = oldestInvitation();
    content.text = challenge(*invitation_);
    content.symbol = "player";
    content.face = inviterFace(*invitation_);
    askForPicture(*invitation_);
  }
  Ref<DialogView>& view = views_[type];
  if (!view) view = DialogView::build(object(), row.object);
  if (type == RULES || type == COMBINED_RULES)
    view->showRules(content, RulesPage::kShot);
  else
    view->showText(content);
  // The face is set only with a selected tile, whose index showItem needs.
  if (type == PURCHASE_STORE_ITEM && content.face) showItem(*view);
}

// The sheet has the items' pictures row by row, from its top.
void DialogManager::showItem(const DialogView& view) {
  ItemToPurchase = view.object().descendant("Face")->get<Picture>();
  const Texture& sheet = *ItemToPurchase->texture;
  const glm::ivec2 icon(VirtualStore::ITEM_ICON_WIDTH, VirtualStore::ITEM_ICON_HEIGHT);
  // A sheet smaller than an icon would give zero cells, and the divisions below need at least one.
  const glm::ivec2 cells = glm::max(glm::ivec2(sheet.width(), sheet.height()) / icon, 1);
  const int index = VirtualStoreItemsDialog::selectedVirtualItem->Index;
  // Index counts rows from the top but part starts at the bottom, so the row is turned round. With
  // 4 by 2 cells, index 5 is column 1 of the lower row: place (1, 0), size (0.25, 0.5), part
  // (0.25, 0, 0.25, 0.5).
  const vec2 size = 1.f / vec2(cells), place(index % cells.x, cells.y - 1 - index / cells.x);
  ItemToPurchase->part = vec4(place * size, size);
}

void DialogManager::DisableCameras(bool isBlurEnabled) {
  isDialogShown = true;
  if (inviteFriendScreen) inviteFriendScreen->DisableScrolling();
  if (isBlurEnabled) BlurCameras();
}

void DialogManager::EnableCameras() {
  if (inviteFriendScreen) inviteFriendScreen->EnableScrolling();
  // While another dialog waits, or an alert is up, the dimmer and isDialogShown are left as they
  // are.
  if (!currentDialogQueue.empty()) return showDialog(currentDialogQueue.front());
  if (navigator().GetAlertScreenState() == AlertScreenState::ALERT) return;
  isDialogShown = false;
  removeBlurCameras();
}

void DialogManager::BlurCameras() {
  if (!dimmer_) dimmer_ = shape(object(), "Dimmer", filling(), faded(kNight, 0.3f)).object();
  dimmer_->get<Picture>()->solid = true;
  dimmer_->moveToFirst();
  dimmer_->setActive(true);
}
void DialogManager::removeBlurCameras() {
  if (dimmer_) dimmer_->setActive(false);
}
void DialogManager::hideAllUIScreen() { hideAll(screenParent); }

Sequence DialogManager::disableDialogs(float) {
  isDialogEnabled = false;
  co_await seconds(0.1f);
  isDialogEnabled = true;
}

// The front must go before EnableCameras, which would otherwise show the same dialog again. The
// active flag is cleared earlier still, since showDialog sets it for the next one.
void DialogManager::close() {
  bDialogIsActive = false;
  for (const auto& [type, view] : views_) view->hide();
  if (!currentDialogQueue.empty()) currentDialogQueue.pop_front();
  EnableCameras();
}
void DialogManager::closeIf(dialogType type) {
  if (isCurrentDialog(type)) close();
}

void DialogManager::HideAllDialogs() {
  // Noted before the queue is cleared, so that enqueInviteDialogInQueue can bring the invitation
  // back once.
  invitationKept_ |= isQueueContainDialogType(FRIEND_INVITE);
  currentDialogQueue.clear();
  close();
}
void DialogManager::enqueInviteDialogInQueue() {
  if (std::exchange(invitationKept_, false)) showDialog(FRIEND_INVITE);
}
void DialogManager::DisableQuitDialog() {
  // closeIf deals with a dialog in front, whose view must be hidden; the erase then removes one
  // that waits behind another.
  closeIf(QUIT_DIALOG);
  std::erase(currentDialogQueue, QUIT_DIALOG);
}
void DialogManager::OnSecondPlayerQuitCloseDialogs() {
  if (isCurrentDialog(QUIT_DIALOG) || isCurrentDialog(RULES)) close();
}

// --- The answers

void DialogManager::OnOkClicked() {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  if (isCurrentDialog(DAILYBONUS)) Platform::get().analytics->event("Daily_Bonus_Ok");
  // Closing an invitation declines it. The exchange empties invitation_, so no later answer
  // replies to it again.
  if (isCurrentDialog(FRIEND_INVITE) && invitation_) replyTo(std::exchange(invitation_, {}), false);
  if (isCurrentDialog(CONNECTION_ERROR) && !isLoadedLevel &&
      navigator.currentScreen != screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN)
    navigator.SwitchMainScreen();
  close();
}

void DialogManager::OnInvitationAccepted() {
  // Offline, the dialog stays open and its invitation unanswered.
  if (!invitation_ || !Platform::get().phone.online()) return;
  // Read before the exchange below empties invitation_. Without chips the reply is a refusal, and
  // the dialog about chips follows.
  const auto sender = senderOf(*invitation_);
  const bool plays = hasChipsToPlay();
  replyTo(std::exchange(invitation_, {}), plays);
  close();
  if (!plays)
    showDialog(RUN_OUT_OF_CHIPS);
  else if (sender)
    MainApplication::screenSwitcher->setMatchMakingForPrivateTable(sender->FriendId());
}

void DialogManager::onAcceptClicked() {
  reportEndOfSession();
  leaveControlledTable();
  endPlaying();
  MainApplication::screenSwitcher->SwitchMainScreen();
  OnOkClicked();
}

void DialogManager::HandleURLDialogGo() {
  openLink(urlHttp, urlType);
  OnOkClicked();
}

void DialogManager::OnItemPurchaseAcceptClicked() {
  buySelectedItem();
  OnOkClicked();
}

// Defined here because it shares buySelectedItem, which is local to this file.
void DialogManagerUI::OnItemPurchaseAcceptClicked() {
  buySelectedItem();
  OnOkClicked(false);
}

void DialogManager::onActiveGameClicked() {
  start(ActivateGame());
  OnOkClicked();
}
void DialogManager::onPracticeModeClicked() {
  start(ActivatePracticeGame());
  OnOkClicked();
}
Sequence DialogManager::ActivateGame() { co_await frameEnd(); }
Sequence DialogManager::ActivatePracticeGame() { co_await frameEnd(); }

}  // namespace carrom
