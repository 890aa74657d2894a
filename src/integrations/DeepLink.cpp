/*
 * Takes a link from the phone, keeps it until the player can see a free main menu, and then
 * performs the first known key of its query. `_deepLink` holds the waiting link and `seat_` tells
 * whether the search for a running table has been answered, so that a link doesn't get in the way
 * of rejoining. `onLateFrame` watches both and hands the link to `PerformDeepLinkOnUrl`. Links
 * that aren't the game's own, or have no known key, go to `openLink`.
 */
#include "integrations/DeepLink.h"

#include <algorithm>
#include <cctype>

#include "app/MainApp.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "campaign/levels/XMLHelper.h"
#include "match/CarromGame.h"
#include "match/CarromViewController.h"
#include "platform/DeviceFacts.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "scene/CanvasScript.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/dialogs/DialogSteps.h"
#include "shell/lobby/mainMenuScriptNew.h"

namespace carrom {
namespace {

using Menu = mainMenuScriptNew;
using Keys = DeepLinkData;

// Makes a plain function out of each menu button, so that it fits the table below. The link's
// value isn't used, and without a menu nothing happens.
template <void (Menu::*button)()>
void press(const std::string&) {
  if (const auto menu = Menu::m_mainMenuScript) (*menu.*button)();
}
template <void (MainApp::*request)(const std::string&)>
void ask(const std::string& value) {
  (*MainApp::m_mainApp.*request)(value);
  showLoading();
}
void offerSocialLogin(const std::string&) {
  CanvasScript::m_CanvasScript->OpenFacebookAdminMessage("Login with Facebook to challenge your friends.");
}

constexpr struct Action {
  std::string_view key;
  void (*step)(const std::string& value);
} kActions[] = {
    {Keys::FB_LOGIN, offerSocialLogin},
    {Keys::OPEN_SHOP, press<&Menu::OnStoreButtonClicked>},
    {Keys::OPEN_ONLINE_MULTIPLAYER, press<&Menu::OnMultiPlayerClicked>},
    {Keys::OPEN_OFFLINE_MULTIPLAYER, press<&Menu::OnLocalMultiplayerBtnClicked>},
    {Keys::OPEN_SINGLE_PLAYER, press<&Menu::OnSinglePLayerClicked>},
    {Keys::OPEN_LEADERBOARD, press<&Menu::OnLeaderBoardButtonClicked>},
    {Keys::CASH_CURRENT_EVENTS, press<&Menu::CashTourneyBtnClick>},  // that screen reads `urlkey`
    {Keys::CASH_PLAYED_EVENTS, press<&Menu::CashTourneyBtnClick>},
    {Keys::CASH_LEADERBOARD, ask<&MainApp::getEventLeaderBoard>},
    {Keys::REFFERAL_CODE, ask<&MainApp::SendInviteCode>},
};

// Gives a pointer into the constant table, or null for a key that isn't in it.
const Action* actionOf(std::string_view key) {
  const auto found = std::ranges::find(kActions, key, &Action::key);
  return found == std::end(kActions) ? nullptr : found;
}

// True for an empty text, so callers must test for that themselves.
bool consistsOf(std::string_view text, std::string_view signs) {  // and of letters and digits
  // Unsigned, because `std::isalnum` is undefined for negative values, which letters beyond ASCII
  // can have.
  return std::ranges::all_of(text, [&](unsigned char letter) {
    return std::isalnum(letter) || signs.find(static_cast<char>(letter)) != signs.npos;
  });
}

// It begins with a scheme, and where "//" follows, with a host.
bool isAbsolute(std::string_view url) {
  const auto colon = url.find(':');
  // The first character is read only after a colon was found, so the text can't be empty here.
  if (colon == url.npos || !std::isalpha(static_cast<unsigned char>(url.front())) ||
      !consistsOf(url.substr(0, colon), "+-."))
    return false;
  if (!url.substr(colon).starts_with("://")) return true;
  const auto rest = url.substr(colon + 3), host = rest.substr(0, rest.find_first_of("/?#"));
  return !host.empty() && consistsOf(host, "-._~%:@[]");
}

bool isLoggedIn() {
  const auto core = MainApp::m_mainApp;
  return core && core->IsLoggedIn() && !core->isLoggedOut();
}

bool isInLobby() {
  const auto navigator = MainApplication::screenSwitcher;
  // With a game and its view both there, the player sits at a table, even if the switcher still
  // names the main screen.
  const bool seated = CarromGame::getInstance() && CarromViewController::Instance;
  return navigator && navigator->currentScreen == screenItendifier::MAIN_SCREEN && !seated;
}

// Nothing lies over it, and all its buttons work: the campaign's doesn't while its file is read.
bool seesMainMenu() {
  const auto menu = Menu::m_mainMenuScript;
  // `isInLobby` must come first: it makes sure that there is a screen switcher, which is used
  // further on.
  return isInLobby() && menu && menu->running() && menu->started() && !DialogManagerUI::isDialogShown &&
         MainApplication::screenSwitcher->GetAlertScreenState() == AlertScreenState::NONE &&
         !XMLHelper::isParsingInProgress;
}

Phone& phone() { return Platform::get().phone; }

}  // namespace

bool DeepLinkData::ISUrlKeyValid(std::string_view keyValue) { return actionOf(keyValue) != nullptr; }

// --- The stored link

void DeepLink::onCreate() {
  // Reading takes the link off the phone, so this object holds the only copy and has to outlive
  // scene changes.
  _deepLink = getDeepLinkQueryData("");
  object().surviveSceneLoads();
}

void DeepLink::onEnable() {
  MainApp& core = *MainApp::m_mainApp;
  subscriptions += core.OnActiveTableRetrieveSuccess.listen(
      [this](const Jid& tableId) { OnActiveTableRetrieveSuccess(tableId); });
  // A failed search counts as an answer without a table; otherwise the link would wait on.
  subscriptions +=
      core.OnActiveTableRetrieveError.listen([this](const std::string&) { seat_ = Seat::kJustTold; });
  // After a logout the link waits for the answer that follows the next login.
  subscriptions += core.OnLoggedOutHit.listen([this] { seat_ = Seat::kUnknown; });
}

void DeepLink::OnActiveTableRetrieveSuccess(const Jid& tableId) {
  // An empty id means that there is no table to go back to.
  seat_ = tableId.IsEmpty() ? Seat::kJustTold : Seat::kRejoining;
}

void DeepLink::onLateFrame() {
  switch (seat_) {
    case Seat::kUnknown:
      break;
    case Seat::kJustTold:  // the answer's other listeners take overlays down, and may change the screen
      // Nothing is performed in this frame; the settled case is reached in the next one at the
      // earliest.
      seat_ = Seat::kSettled;
      break;
    case Seat::kRejoining:  // the lobby stays until the table has come
      // Leaving the lobby settles it. The link then still waits until the player is back at the
      // main menu.
      if (!isInLobby()) seat_ = Seat::kSettled;
      break;
    case Seat::kSettled:
      // Tested each late frame until all of it holds. Performing empties `_deepLink`, so it
      // happens once.
      if (!_deepLink.empty() && isLoggedIn() && seesMainMenu()) PerformDeepLinkOnUrl();
      break;
  }
}

void DeepLink::onPause(bool paused) {
  if (paused) return;
  std::string link = getDeepLinkQueryData("");
  // Coming back without a new link leaves a waiting one as it is; a new one replaces it.
  if (link.empty()) return;
  _deepLink = std::move(link);
  // A link to somewhere else needs no menu and is opened at once. The game's own wait for
  // `onLateFrame`.
  if (!IsCarromDeepLinkURL(_deepLink)) PerformDeepLinkOnUrl();
}

std::string DeepLink::getDeepLinkQueryData(const std::string& urlfordeeplink) {
  // Two uses in one: a given link only has its marks filled in, while an empty one asks the phone
  // for the link it was opened with.
  if (!urlfordeeplink.empty()) return checkAndUpdate(urlfordeeplink);
  const std::string link = phone().call("geturl");
  // Removed after reading, or the next return to the game would deliver the same link again.
  phone().call("removeurl");
  return link;
}

// --- Performing a link

void DeepLink::PerformDeepLinkOnUrl() { PerformDeepLinkOnUrl(std::exchange(_deepLink, {})); }

void DeepLink::PerformDeepLinkOnUrl(const std::string& deepLinkUrl) {
  constexpr std::size_t kLongest = 8192;  // a longer one is left to the opener, which refuses it
  if (deepLinkUrl.empty()) return;
  if (deepLinkUrl.size() <= kLongest && IsCarromDeepLinkURL(deepLinkUrl)) {
    if (!isLoggedIn()) {
      // Put back, because the overload without arguments has already emptied the field.
      _deepLink = deepLinkUrl;
      return;
    }
    const auto pairs = getQueryParameter(deepLinkUrl);
    // A link that can't be split into pairs is dropped here. One whose pairs hold no known key
    // goes on to the opener.
    if (!pairs || DeepLinkAction(*pairs)) return;
  }
  openLink(deepLinkUrl, AdminMsgData::EurlType::OUTLINE);
}

bool DeepLink::IsCarromDeepLinkURL(std::string_view deepLinkUrl) {
  return deepLinkUrl.find(setting("deep_link_host") + "/carrom") != deepLinkUrl.npos;
}

std::optional<DeepLink::Pairs> DeepLink::getQueryParameter(std::string_view urlLink) {
  const std::string_view url = trim(urlLink);
  if (url.find('?') == url.npos || !isAbsolute(url)) return {};
  const std::string_view address = url.substr(0, url.find('#'));
  // May find nothing: a "?" that stands only behind the "#" has passed the test above.
  const auto mark = address.find('?');
  Pairs pairs;
  for (const std::string& item : split(mark == address.npos ? "" : address.substr(mark + 1), '&')) {
    const auto equals = item.find('=');
    // Split at the first "=", so "a=b=c" gives the key "a" and the value "b=c".
    pairs.push_back({item.substr(0, equals), equals == item.npos ? "" : item.substr(equals + 1)});
  }
  return pairs;
}

bool DeepLink::DeepLinkAction(const Pairs& queryParam) {
  if (MainApp::m_mainApp->isLoggedOut() || queryParam.empty()) return false;
  AppSettings::Instance().DeepLink = "";
  for (const DeepLinkStruct& pair : queryParam) {
    // Set before the step runs, since the screen it opens may read it. When no key is known, the
    // last one stays here.
    urlkey = pair.urlKey;
    if (const Action* action = actionOf(urlkey)) {
      action->step(pair.urlValue);
      // Only the first known key counts: in "x=1&y=2&z=3" with y and z known, z is ignored.
      return true;
    }
  }
  return false;
}

// --- For other uses of links

std::string DeepLink::checkAndUpdate(std::string urlLinkNew) {
  using Mark = DeepLinkModifiers;
  const auto core = MainApp::m_mainApp;
  // All values are fetched up front, whether or not the link has their marks. Without a user the
  // id is empty, and its mark is simply removed.
  const std::pair<std::string_view, std::string> values[] = {
      {Mark::APP_NAME, "Carrom"},
      {Mark::DEVICE_ID, DeviceHelper::GetDeviceId()},
      {Mark::USER_ID, core && core->CurrentUser ? core->CurrentUser->FriendId() : ""},
      {Mark::TOKEN, AppSettings::Instance().FacebookAccessToken()},
      {Mark::OPERATOR, DeviceHelper::getCarrierName()},
      {Mark::APP_VERSION, AppData::VERSION()},
      {Mark::DEVICE_OEM, deviceName()},
      {Mark::DEVICE_ID_2, uniQueID()},
      {Mark::DEVICE_MODEL, deviceModel()},
      {Mark::LATITUDE, "LATITUDE"},
      {Mark::LONGITUDE, "LONGITUDE"},
      {Mark::SOURCE, "playstore"},
  };
  // One mark after another, so a mark inside a value put in earlier is replaced too.
  for (const auto& [mark, value] : values) urlLinkNew = replaceAll(std::move(urlLinkNew), mark, value);
  return urlLinkNew;
}

std::string DeepLink::uniQueID() {
  // The inner call runs first, and its answer is handed to the outer one as an argument.
  return phone().call("getString", {phone().call("getContentResolver"), "android_id"});
}

bool DeepLink::inviteThroughWhatsapp(const std::string& message, const std::string& url) {
  return phone().call("shareOnWatsApp", {message, url}) != "error";
}

// The invitation code is left out, although `kActions` has a step for it.
bool DeepLink::matchUrlKey(std::string_view key) { return key != Keys::REFFERAL_CODE && actionOf(key); }

void PushCreator::cretePushItem(const std::string& listener) const {
  if (!listener.empty()) phone().call("setListener", {listener});
}

}  // namespace carrom
