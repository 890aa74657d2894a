#pragma once

#include <queue>
#include <string>

#include "app/Script.h"

namespace carrom {

// The one queue of dialogs. The first one is shown, the others wait.
class DialogManagerUI : public Component {
 public:
  enum class dialogType {
    CREDITS_DIALOG,
    CONNECTION_ERROR,
    RUN_OUT_OF_CHIPS,
    WANT_MORE_CHIPS,
    LEVEL_UP,
    FACEBOOK_CONNECT,
    FRIEND_INVITE,
    RULES,
    COMBINED_RULES,
    CASH_TOURNEY_RULES,
    DAILYBONUS,
    DEFAULT_DIALOG,
    QUIT_DIALOG,
    NO_NETWORK_DIALOG,
    URL_DISPLAY,
    PRACTICE_MODE_GAME,
    PURCHASE_STORE_ITEM,
    NONE,
    ACHIEVEMENT_V2,
    SKIP_LEVEL,
    FULL_CHANCE,
    MOBILE_ERROR,
    MOBILE_ERROR_DEBUG,
    BUY_DIAMONDS,
    VIDEO_TAPJOY_ON_LOOSE,
    CASH_ERROR
  };
  struct dialogProperty {
    std::string descriptionText;
    std::string headingText;
    dialogType type = dialogType::NONE;
  };

  static inline bool isDialogShown = false;  // the board takes no touches then

  std::queue<dialogProperty> currentDialogQueue;

  void showDialog(dialogProperty property) { currentDialogQueue.push(std::move(property)); }
  void showDefaultDialog(const std::string& heading, const std::string& description) {
    showDialog({description, spaced(heading), dialogType::DEFAULT_DIALOG});
  }
  void ShowBuyDiamonds(const std::string& heading, const std::string& description) {
    showDialog({description, spaced(heading), dialogType::BUY_DIAMONDS});
  }
  void showMoreChipsWanted() {
    showDialog({"You want to buy more chips.", " More Chips ", dialogType::WANT_MORE_CHIPS});
  }
  void showConnectionErrorDialog(const std::string& text, bool /*isLevelLoaded*/) {
    showDialog({text, spaced("Connection Error"), dialogType::CONNECTION_ERROR});
  }
  void showQuitDialog(const std::string& heading, const std::string& description) {
    showDialog({description, spaced(heading), dialogType::QUIT_DIALOG});
  }
  void showRunOutOfChips() {}
  void showNoNetworkAvaialbeDialog() {}
  void hideConnectionErrorDialog() {}
  void hideInviteDialog() {}
  void HideCurrentDialog() {}
  void ShowDialogFromInactiveState() {}
  void OnOkClicked(bool /*retry*/) {}
  bool isCurrentDialog(dialogType type) const {
    return !currentDialogQueue.empty() && currentDialogQueue.front().type == type;
  }
  void showRulesDialog() {}
  void disableQuitDialog() {}
  void closeChatDialog() {}

 private:
  static std::string spaced(const std::string& heading) { return "  " + heading + "  "; }
};

}  // namespace carrom
