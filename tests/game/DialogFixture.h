/*
 * Runs the whole game with recorders in place of analytics, web view and ads, all of which write
 * into one list, `told`. Tests drive the game through its screens, or put invitations straight
 * into the core's message queue, and then read the texts on show or search the list. Helpers that
 * change something let frames pass before they return, except `send` and `befriend`, which leave
 * that to the caller.
 */
#pragma once

#include <algorithm>

#include "game/WholeGame.h"
#include "records/DeviceHelper.h"
#include "scene/versus/LocalMultiplayerScreen.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/navigation/OutGameParent.h"
#include "social/InvitationReceived.h"

// The whole game, with a look at its dialogs and bars and at what it tells the device.
class DialogFixture : public WholeGame {
 protected:
  using Texts = std::vector<std::string>;
  using Kind = carrom::DialogManagerUI::dialogType;

  // The recorders hold a reference to this list, so entries from all three stand in the order in
  // which they came.
  Texts told;  // events of the analytics with their values, pages that were opened, videos
  // Static because `Device` knows only the list and not the fixture. The constructor sets it to
  // true for each test, so a test that wants no videos must clear it afterwards.
  static inline bool hasVideos = false;

  // The recorders come in after `WholeGame` has been built, so what the game tells during its
  // start is not in `told`.
  explicit DialogFixture(int servicePort = 0) : WholeGame(servicePort) {
    hasVideos = true;
    platform.analytics = std::make_unique<Device>(told);
    platform.webView = std::make_unique<Device>(told);
    platform.ads = std::make_unique<Device>(told);
  }
  // `told` is destroyed before the base class is, so the recorder that refers to it must be
  // replaced here, while the list still exists.
  ~DialogFixture() override {
    platform.analytics = std::make_unique<carrom::Analytics>();  // it is told of the end, too
  }

  static carrom::MainApp& core() { return *carrom::MainApp::m_mainApp; }
  static carrom::DialogManagerUI& dialogs() { return *navigator().getDialogManagerScript; }
  static carrom::InvitationReceived& bars() { return *carrom::MainApplication::mApp->popUpScript; }

  // The texts that can be read on an object, between bars; empty while it is hidden.
  static std::string read(const std::string& name) {
    // Empty texts leave no bar behind: "Title", "" and "OK" give "Title|OK". An object that isn't
    // found gives an empty string as well.
    std::string all;
    if (const auto object = engine::findObject(name))
      for (const auto* text : object->getAllBelow<engine::Text>(false))
        if (!text->text.empty()) all += (all.empty() ? "" : "|") + text->text;
    return all;
  }
  static std::string dialog() { return read("Dialog"); }
  // Compares beginnings because entries carry values: "open " counts every page, whatever its
  // address.
  long timesTold(const std::string& beginning) const {
    return std::ranges::count_if(told, [&](const auto& one) { return one.starts_with(beginning); });
  }

  void back() {
    pass(0.4f);
    input.pressBack();
    frames(2);
  }
  // Changing the phone's flag isn't enough; the game keeps its own copy, and this returns only
  // when that copy has followed.
  void setNetwork(bool on) {
    platform.phone.networkAllowed = on;
    waitUntil([&] { return carrom::DeviceNetworkInformation::isNetworkAvailableBool == on; });
  }

  // Rules and names are set before the screen is switched, and the match begins only with the
  // press on Start.
  void beginLocalMatch(
      carrom::MultiPlayerScreenState rules = carrom::MultiPlayerScreenState::BLACK_AND_WHITE) {
    carrom::OutGameParent::m_OutGameParent->MultiplayerState = rules;
    carrom::LocalMultiplayerScreen::player_1_Name = "Ann";
    carrom::LocalMultiplayerScreen::player_2_Name = "Ben";
    navigator().SwitchToLocalMultiplayer();
    pass(0.5f);
    press("Start");
    waitUntil([] { return navigator().currentScreen == carrom::screenItendifier::GAMEPLAY_SCREEN; });
    pass(8);  // until the first notice has gone
  }

  // The one name serves for both name arguments and, with "@guests" added, as the address, which
  // is the form `send` uses for the sender.
  static carrom::Handle<carrom::Friend> befriend(const std::string& name, carrom::FriendStore& among) {
    const auto player = carrom::make<carrom::Friend>(carrom::Gender::Unknown, name, name, name + "@guests");
    player->Level = 7;
    among.AddFriend(player);
    return player;
  }
  // Each friend has a table of their own.
  void invite(const std::string& name, const std::string& game = "freestyle") {
    befriend(name, core().FriendStore);
    push(name, game, false);
  }
  // The table's address is made from the name, so this names the same table as the earlier
  // `invite` did.
  void withdraw(const std::string& name) { push(name, "", true); }
  void push(const std::string& name, const std::string& game, bool withdrawn) {
    send(name, game, withdrawn);
    frames(3);
  }
  // Only hands the message over. For "cy" and "freestyle" it carries the table "of_cy@game", the
  // sender "cy@guests", the bet "500" and true for the flag that is false just for
  // "blackandwhite".
  static void send(const std::string& name, const std::string& game, bool withdrawn) {
    core().BeginInvoke(carrom::CallbackMessages::MSG_FRIEND_INVITATION_RECEIVED, "of_" + name + "@game",
                       name + "@guests", std::string(), std::string("500"), withdrawn,
                       game != "blackandwhite", game);
  }
  static Texts inviters() {
    Texts names;
    for (const auto& invitation : core().getGamesList()) names.push_back(invitation->SenderName());
    return names;
  }

 private:
  // One type plays all three parts, though each part gets its own instance.
  struct Device : carrom::Analytics, carrom::WebView, carrom::Ads {
    explicit Device(Texts& texts) : told(texts) {}
    // Only the first value is kept: an event "level" with the values "3" and "9" becomes "level
    // 3".
    void event(const std::string& name, const Values& values) override {
      told.push_back(name + (values.empty() ? "" : " " + values.front().second));
    }
    void error(const std::string& id, const std::string& message) override {
      told.push_back(id + " " + message);
    }
    bool open(const std::string& url) override {
      told.push_back("open " + url);
      return true;
    }
    bool ready(carrom::Ads::Kind) const override { return hasVideos; }
    // No video is played: the request is noted and its failure is reported before the call
    // returns.
    void show(carrom::Ads::Kind kind, const std::string& placement) override {
      told.push_back("video " + placement);
      failed(kind, "There is no screen");
    }
    Texts& told;
  };
};
