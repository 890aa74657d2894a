#pragma once

#include "WholeGame.h"
#include "base/Text.h"
#include "shell/DialogManagerUI.h"
#include "shell/OutGameParent.h"

// The whole game at its main menu, with a record of what it tells the device, and the service's news by hand.
class Lobby : public WholeGame {
 protected:
  struct Told : carrom::Analytics {
    std::vector<std::string> events;  // each with its values behind it
    void event(const std::string& name, const Values& values) override {
      events.push_back(name);
      for (const auto& [key, value] : values) events.back() += " " + value;
    }
  };
  struct Pages : carrom::WebView {
    std::vector<std::string> opened;
    void open(const std::string& url) override { opened.push_back(url); }
  };

  explicit Lobby(int servicePort = 0) : WholeGame(servicePort) {
    platform.analytics = std::make_unique<Told>();
    platform.webView = std::make_unique<Pages>();
    pass(1);
  }

  long told(const std::string& event) const {
    return std::ranges::count(static_cast<Told&>(*platform.analytics).events, event);
  }
  std::vector<std::string>& opened() const { return static_cast<Pages&>(*platform.webView).opened; }
  static carrom::MainApp& core() { return *carrom::MainApp::m_mainApp; }
  static carrom::OutGameParent& setUp() { return *carrom::OutGameParent::m_OutGameParent; }
  static carrom::screenItendifier screen() { return navigator().currentScreen; }

  // The heading of the dialog that is shown, which is then closed; empty when there is none.
  std::string closeDialog() {
    pass(0.5f);
    if (!carrom::DialogManagerUI::isDialogShown) return "";
    carrom::DialogManagerUI& dialogs = *navigator().getDialogManagerScript;
    const auto dialog = dialogs.currentDialogQueue.front();
    dialogText = dialog.descriptionText;
    dialogs.OnOkClicked(false);
    pass(0.5f);
    return std::string(carrom::trim(dialog.headingText));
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
