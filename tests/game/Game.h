/*
 * Puts the core, shell, navigator and dialogs together on a bare engine and brings them to the
 * state after a login, without a service. Members are built in the order they are declared and
 * destroyed in reverse, so that order matters. The constructor then links them, sets the user,
 * starts the app and pumps the login message through it.
 */
#pragma once

#include "TemporaryFolder.h"
#include "app/MainApp.h"
#include "base/Clock.h"
#include "engine/system/Storage.h"
#include "match/CarromGame.h"
#include "match/CarromViewController.h"
#include "records/AppSettings.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"

// The game without a window: core, app shell and navigator, and the player Ann. The clock follows the frames.
struct Game {
  static constexpr const char* kAnn = "ann@guests";
  static constexpr const char* kBob = "bob@guests";
  static constexpr const char* kTable = "table7@game";

  // Comes first so that folder, setting and clock are ready before the engine and its components
  // exist, and so that it outlives them.
  struct Data {
    TemporaryFolder folder;
    Data() {
      engine::setDataDirectory(folder.path);
      carrom::AppSettings::AddOrUpdateValue<int>("TutorialEnd", 1);
      carrom::stepClockByHand();
    }
    ~Data() {
      // Runs while `folder` still exists, so the data directory no longer points there when the
      // folder is destroyed.
      engine::setDataDirectory(std::filesystem::temp_directory_path());
    }  // preferences are written to the last
  } data;
  engine::Engine engine;
  engine::Object& controllerObject = engine::Object::create("GameController(Clone)");
  carrom::MainApplication& shell = controllerObject.add<carrom::MainApplication>();
  carrom::MainApp& app = controllerObject.add<carrom::MainApp>();
  carrom::ScreenSwitcherScript& navigator =
      engine::Object::create("navigator").add<carrom::ScreenSwitcherScript>();
  carrom::DialogManagerUI& dialogs = navigator.object().add<carrom::DialogManagerUI>();
  carrom::AppDelegate& match = app.getAppDelegate();

  Game() {
    carrom::MainApplication::screenSwitcher = navigator;
    navigator.getDialogManagerScript = dialogs;
    app.CurrentUser = carrom::make<carrom::CurrentUser>(carrom::Gender::Unknown, "Ann", "ann");
    app.CurrentUser->FriendJid = carrom::Jid(kAnn);
    app.OnStart();
    // `BeginInvoke` hands over the message and `PumpEvents` handles it, so the login has been
    // dealt with when the constructor returns.
    app.BeginInvoke(carrom::CallbackMessages::MSG_LOGGEDIN);
    app.PumpEvents();
  }

  void frames(int count, float seconds = 0.02f) {
    for (int i = 0; i < count; ++i) engine.frame(seconds);
  }

  // Ann and Bob at a table of the game service.
  static carrom::CarromTableData onlineTable() {
    // Bob has index 0 and Ann index 1; a caller with another user replaces the address at index 1.
    // Bob's address carries a resource, "/Carrom", and Ann's has none.
    carrom::CarromTableData table;
    table.tableId = kTable;
    table.gameType_ = "blackandwhite";
    table.playerInfo.resize(2);
    table.playerInfo[0].playerJid = carrom::Jid(kBob + std::string("/Carrom"));
    table.playerInfo[0].playerName = "Bob";
    table.playerInfo[1].playerJid = carrom::Jid(kAnn);
    table.playerInfo[1].playerName = "Ann";
    return table;
  }
};
