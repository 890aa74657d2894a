/*
 * Keeps the marks of a settings menu in step with two stored choices, the sound and the camera's
 * view, and sends a "Settings_menu" event for the buttons handled here. The preferences are the
 * source of truth: a handler changes the stored value first, then redraws its mark from it.
 * Enabling the menu refreshes only the sound mark; the account and the camera marks wait for a
 * call to setInfo.
 */
#include "shell/legacy/SettingScript.h"

#include "app/MainApp.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "scene/Faces.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"

namespace carrom {
namespace {

constexpr const char* kCamera = "camera";  // a preference

// Without a stored preference the view counts as flat, and so does a number other than 1.
bool viewHasDepth() { return AppSettings::GetValueOrDefault<int>(kCamera, 0) == 1; }

}  // namespace

void SettingScript::tell(const std::string& parameter, const std::string& value) {
  Platform::get().analytics->event("Settings_menu", {{parameter, value}});
}

void SettingScript::onEnable() {
  showSound();
  if (playerTexture) playerTexture->object().setActive(true);
}

void SettingScript::onDisable() {
  if (playerTexture) playerTexture->object().setActive(false);
}

void SettingScript::showSound() {
  if (soundSprite)
    soundSprite->texture =
        Texture::named(AppSettings::Instance().IsGameSoundEnabled ? "icons/sound" : "icons/sound-off");
}

void SettingScript::showCamera() {
  cameraSprite->setActive(viewHasDepth());
  cameraFont->setActive(!viewHasDepth());
}

void SettingScript::setInfo() {
  if (const auto app = MainApp::m_mainApp) {
    // A missing user counts as a guest too, so FriendName() is reached only when there is a user.
    const bool guest = app->isGuestLoggedIn() || !app->CurrentUser;
    playerName->text = guest ? "Facebook Account" : app->CurrentUser->FriendName();
    fbConnect->text = guest ? "Connect" : "Disconnect";
    if (playerTexture) {
      playerTexture->texture = myFace();
      playerTexture->corner = Picture::kRoundEnds;
    }
  }
  showCamera();
}

void SettingScript::OnSoundBtnClicked() {
  LogAnalyticsEventOnSettingMenu("Sound");
  // While a dialog is shown the press has been reported already, but the sound stays as it was.
  if (DialogManagerUI::isDialogShown) return;
  AppSettings::Instance().IsGameSoundEnabled = !AppSettings::Instance().IsGameSoundEnabled;
  showSound();
}

void SettingScript::OnShareClicked() {
  Platform::get().phone.call("share");
  LogAnalyticsEventOnSettingMenu("Share");
}

void SettingScript::OnCameraClicked() {
  LogAnalyticsEventOnSettingMenu("Camera");
  // Reported before the choice is stored, so the test still sees the old view: with 0 stored it
  // sends "3D", and the next line then writes 1.
  LogAnalyticsEventOnSettingCamera(viewHasDepth() ? "2D" : "3D");
  AppSettings::AddOrUpdateValue<int>(kCamera, viewHasDepth() ? 0 : 1);
  showCamera();
}

void SettingScript::OnRulesClicked() {
  LogAnalyticsEventOnSettingMenu("Rules");
  navigator().getDialogManagerScript->showRulesDialog(DialogManagerUI::dialogType::COMBINED_RULES);
}

}  // namespace carrom
