#pragma once

#include "base/Text.h"
#include "game/DialogFixture.h"

// The whole game at its main menu, with the service's news by hand.
class Lobby : public DialogFixture {
 protected:
  Lobby() { pass(1); }

  static carrom::OutGameParent& setUp() { return *carrom::OutGameParent::m_OutGameParent; }
  static carrom::screenItendifier screen() { return navigator().currentScreen; }

  // The heading of the dialog that is shown, which is then closed; empty when there is none.
  std::string closeDialog() {
    pass(0.5f);
    if (!carrom::DialogManagerUI::isDialogShown) return "";
    const auto first = dialogs().currentDialogQueue.front();
    dialogText = first.descriptionText;
    dialogs().OnOkClicked(false);
    pass(0.5f);
    return std::string(carrom::trim(first.headingText));
  }
  std::string dialogText;  // of the last one that was closed

  // A cost that begins with "!" is that of a level which isn't enabled.
  static std::vector<carrom::CarromLevelStruct> levels(const std::vector<std::string>& costs) {
    std::vector<carrom::CarromLevelStruct> all(costs.size());
    for (std::size_t i = 0; i < costs.size(); ++i) {
      all[i].isEnabled = !costs[i].starts_with('!');
      all[i].m_table_cost = costs[i].substr(all[i].isEnabled ? 0 : 1);
    }
    return all;
  }
  void pushMoney(std::int64_t chips, const std::vector<std::string>& costs = {"100", "500", "2000"},
                 const std::string& defaultBet = "500") {
    core().getAppDelegate().OnPlayerUpdateMoneyReceived(std::to_string(chips), "7", "Balance", "12", "340",
                                                        "45", {}, {}, levels(costs), defaultBet);
    frames(2);
  }
  void enter(carrom::screenItendifier wanted) {
    navigator().switchScreen(wanted);
    pass(1.3f);
  }
};
