/*
 * Takes a guest from the login button to the login itself: the button opens a panel, and the panel
 * hands the typed name to the core. Both steps first see to it that a guest id is stored. Besides
 * this, the code logs out through the core and turns a friends list in JSON into the entries of
 * the invite screen.
 */
#include "shell/LoginActivity.h"

#include <nlohmann/json.hpp>

#include "app/MainApp.h"
#include "base/Text.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "shell/MainApplication.h"
#include "shell/navigation/Tap.h"
#include "social/InvitationReceived.h"
#include "social/friends/InviteFriendNewUI.h"
#include "ui/Theme.h"

namespace carrom {
namespace {

// The id is all that ties a guest to an account, so one that exists stays.
void ensureGuestId() {
  auto& id = AppSettings::Instance().GuestId;
  if (id().empty()) id = DeviceHelper::GetDeviceId();
}

}  // namespace

void LoginActivity::LoginAsGuestClicked() {
  ensureGuestId();
  MainApplication::mApp->showGuestPanel();
}

void LoginActivity::processLogin() {
  MainApp::m_mainApp->DoLogout(true);
  MainApplication::mApp->popUpScript->ConnectingToFb->setActive(false);
}

void LoginActivity::getFrindsDetail(const std::string& friends) {
  using Json = nlohmann::json;
  // With exceptions off, broken text gives a discarded value, which is no array, so the list held
  // so far stays.
  const Json list = Json::parse(friends, nullptr, false);
  if (!list.is_array()) return;
  SocialFriends all;
  for (const Json& entry : list) {
    // A path that is missing or holds no string gives an empty text: an entry with id "7" and name
    // "Al" but no picture gets an empty url. The test comes first because a constant value must
    // not be read at a missing path.
    const auto text = [&](const char* path) {
      const Json::json_pointer place(path);
      return entry.contains(place) && entry[place].is_string() ? entry[place].get<std::string>() : "";
    };
    all.push_back({{id, text("/id")}, {PlayerName, text("/name")}, {url, text("/picture/data/url")}});
  }
  InviteFriendNewUI::NotPlayingfriend = std::move(all);
}

// The input's own submit ends here and just copies the name to the label; the login needs OnClick.
void GuestLogin2::OnSubmit() { uiLable->text = uiInput->value(); }

void GuestLogin2::OnClick() {
  if (trim(uiInput->value()).empty()) {
    uiLable->text = "name cant be empty";
    return;
  }
  OnSubmit();
  ensureGuestId();
  MainApp::m_mainApp->doLoginAsGuest(uiInput->value(), "");
  // The script sits on the outer object, so input and label go with it. This has to stay the last
  // step.
  object().destroy();
}

Object& buildGuestPanel(Object& canvas) {
  Object& box = dialog(canvas, "GuestLoginPanel", {60 * kGrid, 34 * kGrid});
  auto& script = box.parent()->add<GuestLogin2>();
  script.uiInput = textInput(box, "Input", acrossTop(kTouch, 5 * kGrid, 5 * kGrid), "Your name");
  script.uiLable = label(box, "Status", acrossTop(5 * kGrid, 14 * kGrid, 5 * kGrid), "", kPaleType);
  script.subscriptions += script.uiInput->submitted.listen([&script] { script.OnSubmit(); });
  tap(playButton(box, "Login", at(kBottom, {30 * kGrid, 9 * kGrid}, {0, 5 * kGrid}), "PLAY"), script,
      &GuestLogin2::OnClick);
  return *box.parent();
}

}  // namespace carrom
