/*
 * Shows the kept settings, changes them, and opens the pages and dialogs that belong to them.
 * StartProcess runs each time the screen is enabled and sets the controls from what is kept. A tap
 * on a choice goes through keep, which stores the value and flushes the preferences, and then the
 * control is marked afresh. Rows of choices share markChosen, which goes by the order of the
 * buttons, so the layout must add them in the order used here.
 */
#include "shell/lobby/SettingScreenParent.h"

#include "app/MainApp.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "campaign/levels/XMLHelper.h"
#include "engine/system/Storage.h"
#include "integrations/WebViewManager.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/lobby/mainMenuScriptNew.h"
#include "shell/navigation/Tap.h"

namespace carrom {
namespace {

AppSettings& settings() { return AppSettings::Instance(); }
// Null before there is an app; the callers then go on with an empty id.
Handle<CurrentUser> user() { return MainApp::m_mainApp ? MainApp::m_mainApp->CurrentUser : nullptr; }

// The screen promises that a change is saved at once.
template <class T>
void keep(Preference<T>& setting, T value) {
  setting = value;
  preferences().flush();
}

// Puts the mark on the child at place `chosen` and takes it off the others. The marked button
// can't be tapped again until another is chosen. A place outside the row leaves every button
// unmarked and usable. Each child needs a Touchable and a "Field/Mark", so nothing but choices may
// stand in the parent.
void markChosen(const Object& parent, int chosen) {
  for (Object* button : parent.children()) {
    const bool marked = button->siblingIndex() == chosen;
    button->child("Field/Mark")->setActive(marked);
    button->get<Touchable>()->usable = !marked;
  }
}

// The value to keep is the place of the button's name among the names.
void choose(const Object& button, Preference<int>& kept, const std::vector<std::string>& names) {
  // "Dark" among {"Light", "Dark"} is found at 1, so 1 is kept. StartProcess later uses that
  // number as a place in the row, so names and buttons must have the same order.
  const auto found = std::ranges::find(names, button.name);
  if (found != names.end()) keep(kept, static_cast<int>(found - names.begin()));
  markChosen(*button.parent(), button.siblingIndex());
}

// The address comes from the service.
void openPage(const std::string& url, const std::string& title) {
  if (WebView::allows(url, WebView::Allowed::kWeb)) return WebViewManager::showPage(url, title);
  navigator().getDialogManagerScript->showDefaultDialog(title, "This page is not available right now.");
}

}  // namespace

void SettingScreenParent::StartProcess() {
  SetSenstivityButton();
  SetCarromColorButton();
  // The left side is the first button, so true becomes place 0.
  markChosen(*sideButtonParent, settings().PowerStrikerPosition ? 0 : 1);
  Logout->setActive(hasSocialAccount());
  LogIn->setActive(!hasSocialAccount());
  accountText->text = hasSocialAccount() ? "Social account" : "Guest account";
  Version_->text = AppData::VERSION();
  SetSoundButtonTexture();
  SetChatButtonTexture();
}

void SettingScreenParent::SetSenstivityButton() {
  markChosen(*SentivityButtonsParent, settings().CarromSenstivity);
}
void SettingScreenParent::SetCarromColorButton() { markChosen(*colorButtonParent, settings().CarromColor); }
void SettingScreenParent::SetSoundButtonTexture() { Sound->setOn(settings().IsGameSoundEnabled); }
void SettingScreenParent::SetChatButtonTexture() { Chat->setOn(settings().isChatON); }

// --- Choices

void SettingScreenParent::OnSoundButtonClicked() {
  tapped();
  keep(settings().IsGameSoundEnabled, !settings().IsGameSoundEnabled);
  // OnSoundChange is given no value, so the new one is stored before the call.
  CanvasScript::m_CanvasScript->OnSoundChange();
  SetSoundButtonTexture();
}

void SettingScreenParent::OnChatMessageButtonClicked() {
  tapped();
  keep(settings().isChatON, !settings().isChatON);
  SetChatButtonTexture();
}

void SettingScreenParent::OnSenstivityButtonClicked(const Object& GameObj) {
  // The kept numbers are 0, 1 and 2 in this order; another order would change the meaning of what
  // players have already kept.
  choose(GameObj, settings().CarromSenstivity, {"Left", "Center", "Right"});
}

void SettingScreenParent::OnBoardColorButtonClicked(const Object& GameObj) {
  choose(GameObj, settings().CarromColor, {"Light", "Dark"});
}

void SettingScreenParent::keepSide(bool left) {
  AppSettings::AddOrUpdateValue<int>(AppData::HAS_BEEN_USED, 1);
  keep(settings().PowerStrikerPosition, left);
  markChosen(*sideButtonParent, left ? 0 : 1);
}

void SettingScreenParent::OnLogoutClicked() {
  tapped();
  // Both account buttons lead here, and the account decides which way it goes. The credentials are
  // cleared before ParseData, which is to read the guest's data and not that of the account just
  // left. The buttons are swapped by hand because StartProcess runs only when the screen is
  // enabled.
  if (hasSocialAccount()) {
    Logout->setActive(false);
    LogIn->setActive(true);
    MainApplication::mApp->showMsgDialog("Disconnecting");
    settings().clearFbLoginCredentials();
    XMLHelper::ParseData();  // of the guest
    MainApp& core = *MainApp::m_mainApp;
    core.myPicTex2D = nullptr;
    core.myPicMat = nullptr;
    core.DoLogout(true);
  } else {
    onPlayerNotloggedIn();
  }
  navigator().SwitchMainScreen();
}

// --- What there is to read

void SettingScreenParent::TermAndCondition() {
  openPage(MainApp::m_mainApp->termsAndConditionsUrl, "Term And Condition");
}
void SettingScreenParent::PrivacyPolicies() {
  openPage(MainApp::m_mainApp->privacyPolicyUrl, "Privacy Policies");
}

// The dialog brings the screen back when it closes.
void SettingScreenParent::OnHelpClicked() {
  tapped();
  object().setActive(false);
  navigator().getDialogManagerScript->showRulesDialog(DialogManagerUI::dialogType::COMBINED_RULES);
}

void SettingScreenParent::OnAboutClicked() {
  tapped();
  // Hidden while the dialog is up; when the screen is enabled again, StartProcess reads the
  // settings anew.
  object().setActive(false);
  const std::string id = user() ? user()->FriendId() : "";
  navigator().getDialogManagerScript->showDefaultDialog(
      "ABOUT", "PLAYER ID: " + id + "\nVERSION NO: " + AppData::VERSION());
}

void SettingScreenParent::OnSendNotificationClicked() {
  tapped();
  const std::string id = user() ? user()->FriendJid().Node() : "";
  const bool guest = MainApp::m_mainApp && MainApp::m_mainApp->isGuestLoggedIn();
  const std::string body = "********** DO NOT DELETE************* \r\n User id : " + id +
                           "\r\n Login : " + (guest ? "GUEST" : "FACEBOOK") +
                           "\r\n Version : " + AppData::VERSION() + "\r\n " + std::string(44, '*') +
                           " \r\n\r\n\r\n";
  const std::string address = setting("support_mail");
  // Subject and body are escaped because they hold spaces and line breaks, which can't stand in an
  // address as they are.
  const std::string mail =
      "mailto:" + address + "?subject=" + MyEscapeURL("Carrom Support") + "&body=" + MyEscapeURL(body);
  if (Platform::get().webView->open(mail)) return;
  // Reached when no mail could be opened: the player gets the address to write to, and the id only
  // if there is one.
  navigator().getDialogManagerScript->showDefaultDialog(
      "Carrom Support", "Please write to " + address + (id.empty() ? "" : " and give your user id:\n" + id));
}

std::string SettingScreenParent::MyEscapeURL(const std::string& url) {
  tapped();
  return escapeUrl(url);
}

void SettingScreenParent::OnCrossButtonClicked() {
  tapped();
  object().setActive(false);
  navigator().leaveTo(navigator().previousScreen);
}

}  // namespace carrom
