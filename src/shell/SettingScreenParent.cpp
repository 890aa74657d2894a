/*
 * Shows the stored settings on toggles and writes changes back as soon as the player makes them.
 * onStart ties each toggle to its setting, and StartProcess copies the stored values to the
 * toggles with showing_ raised, so that the listeners ignore changes made by the code itself. The
 * click handlers open the rules, an about dialog and a support mail.
 */
#include "shell/SettingScreenParent.h"

#include "app/MainApp.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"

namespace carrom {

void SettingScreenParent::onStart() {
  AppSettings& settings = AppSettings::Instance();
  const auto keep = [this](const Ref<Toggle>& toggle, auto store) {
    // store is copied into the listener, because the call to keep is long over when the player
    // taps.
    subscriptions += toggle->changed.listen([this, store](bool on) {
      if (!showing_) store(on);
    });
  };
  keep(Sound, [&](bool on) {
    settings.IsGameSoundEnabled = on;
    CanvasScript::m_CanvasScript->OnSoundChange();
  });
  keep(Chat, [&](bool on) { settings.isChatON = on; });
  keep(Vibration, [&](bool on) { settings.IsPlayerTurnVibrateEnabled = on; });
  for (int i = 0; i < static_cast<int>(SentivityButtons.size()); ++i)
    keep(SentivityButtons[static_cast<std::size_t>(i)], [&settings, i](bool on) {
      // Going from button 0 to button 2 can report two changes; only the one switched on stores
      // its index, whatever their order.
      if (on) settings.CarromSenstivity = i;
    });
  for (int i = 0; i < static_cast<int>(colorButtons.size()); ++i)
    keep(colorButtons[static_cast<std::size_t>(i)], [&settings, i](bool on) {
      if (on) settings.CarromColor = i;
    });
}

void SettingScreenParent::StartProcess() {
  const AppSettings& settings = AppSettings::Instance();
  showing_ = true;
  Sound->setOn(settings.IsGameSoundEnabled());
  Chat->setOn(settings.isChatON());
  Vibration->setOn(settings.IsPlayerTurnVibrateEnabled());
  const auto choose = [](const std::vector<Ref<Toggle>>& buttons, int chosen) {
    // A stored index outside the list leaves all buttons off.
    for (std::size_t i = 0; i < buttons.size(); ++i) buttons[i]->setOn(static_cast<int>(i) == chosen);
  };
  choose(SentivityButtons, settings.CarromSenstivity());
  choose(colorButtons, settings.CarromColor());
  Version_->text = "Version " + AppData::VERSION();
  // Has to be lowered after the last setOn; while it is raised, no change is stored.
  showing_ = false;
}

void SettingScreenParent::OnHelpClicked() {
  MainApplication::screenSwitcher->getDialogManagerScript->showRulesDialog();
}

void SettingScreenParent::OnAboutClicked() {
  const auto core = MainApp::m_mainApp;
  // Without a user the dialog still opens, with the id left blank.
  const std::string id = core && core->CurrentUser ? core->CurrentUser->FriendId() : "";
  MainApplication::screenSwitcher->getDialogManagerScript->showDefaultDialog(
      "ABOUT", "PLAYER ID: " + id + "\nVERSION NO: " + AppData::VERSION());
}

void SettingScreenParent::OnSendNotificationClicked() {
  const auto core = MainApp::m_mainApp;
  const std::string id = core && core->CurrentUser ? core->CurrentUser->FriendJid().Node() : "";
  const bool guest = AppSettings::Instance().FacebookAccountId().empty();
  const std::string body = "********** DO NOT DELETE************* \r\n User id : " + id +
                           "\r\n Login : " + (guest ? "GUEST" : "FACEBOOK") +
                           "\r\n Version : " + AppData::VERSION() + "\r\n " + std::string(44, '*') +
                           " \r\n\r\n\r\n";
  // Escaping keeps the spaces and line breaks of the body from breaking the link's query; the
  // address goes in just as the settings give it.
  Platform::get().webView->open("mailto:" + setting("support_mail") +
                                "?subject=" + escapeUrl("Carrom Support") + "&body=" + escapeUrl(body));
}

}  // namespace carrom
