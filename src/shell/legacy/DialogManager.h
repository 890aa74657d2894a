// The game shows its dialogs by `DialogManagerUI` today.
#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "engine/widgets/Picture.h"
#include "records/ServiceRecords.h"
#include "ui/Script.h"

namespace carrom {

class DialogView;
class InviteFriendNewUI;

// An older queue of dialogs, which no screen uses: each kind has an object and a text of its own, and waits
// once at most. It doesn't give way to an alert. Its operations are those of `DialogManagerUI`.
class DialogManager : public Component {
 public:
  enum class dialogType {
    CREDITS_DIALOG,
    CONNECTION_ERROR,
    RUN_OUT_OF_CHIPS,
    LEVEL_UP,
    FACEBOOK_CONNECT,
    FRIEND_INVITE,
    RULES,
    COMBINED_RULES,
    DAILYBONUS,
    DEFAULT_DIALOG,
    QUIT_DIALOG,
    URL_DISPLAY,
    PRACTICE_MODE_GAME,
    PURCHASE_STORE_ITEM,
    ONWIN_TIME_MODE  // shows nothing, but holds the queue
  };

  static inline bool isDialogShown = false;

  std::deque<dialogType> currentDialogQueue;
  bool isDialogEnabled = true;  // false: all but a connection error wait
  bool isLoadedLevel = false;   // after a connection error the player stays on the screen
  std::string cameFrom = "Main_Menu";
  std::string dialyBonusStr;
  std::string purchaseStoreHeader;  // the price of the store's tile that was tapped last
  Ref<Picture> ItemToPurchase;      // its picture, while the dialog has one
  AdminMsgData::EurlType urlType = AdminMsgData::EurlType::NONE;
  std::string urlHttp;
  std::vector<Ref<Object>> screenParent;
  Ref<InviteFriendNewUI> inviteFriendScreen;

  void showDialog(dialogType type);
  bool isCurrentDialog(dialogType type) const;
  bool isQueueContainDialogType(dialogType type) const;
  bool isQueueNull() const { return false; }
  bool isAnyDialogOpen() const { return bDialogIsActive; }
  void SetDialogState(bool OpenState) { bDialogIsActive = OpenState; }
  Sequence disableDialogs(float time);  // for a tenth of a second, whatever the time

  void OnOkClicked();
  void onBackPressed() { OnOkClicked(); }
  void OnInvitationAccepted();
  void onAcceptClicked();  // leaves the game for the main screen
  void HandleURLDialogGo();
  void OnItemPurchaseAcceptClicked();
  void OnCancelPurchaseClicked() { close(); }
  void onGetChipsClicked() { close(); }
  void onFBConnectClicked() { close(); }
  void onActiveGameClicked();
  void onPracticeModeClicked();
  Sequence ActivateGame();  // these two end with the frame
  Sequence ActivatePracticeGame();
  void onBuyChipsClicked() {}

  void HideAllDialogs();
  void enqueInviteDialogInQueue();
  void hideConnectionErrorDialog() { closeIf(dialogType::CONNECTION_ERROR); }
  void HideStoreItemPurchasePopUp() { closeIf(dialogType::PURCHASE_STORE_ITEM); }
  void hideInviteDialog() { closeIf(dialogType::FRIEND_INVITE); }
  void DisableQuitDialog();
  void OnSecondPlayerQuitCloseDialogs();
  void disablePracticeDialog() {}

  void DisableCameras(bool isBlurEnabled);
  void EnableCameras();
  void BlurCameras();  // the dimmer behind the dialogs, which keeps touches from the screens
  void removeBlurCameras();
  void hideAllUIScreen();

 private:
  void present(dialogType type);
  void showItem(const DialogView& view);
  void close();
  void closeIf(dialogType type);

  std::map<dialogType, Ref<DialogView>> views_;
  Ref<Object> dimmer_;
  Handle<GameInvitationData> invitation_;  // that is shown
  bool invitationKept_ = false;
  bool bDialogIsActive = false;
};

}  // namespace carrom
