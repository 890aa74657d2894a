/*
 * Shows a web page in a panel, through the platform's web view or, without one, with a text that
 * tells where the page has gone. `showPage` closes what was open, sets the address and opens the
 * panel; `startView` then places the view, loads the page and runs two scripts in it. `open_`
 * tells whether there is anything to close, since closing can be asked for by the phone, by a
 * change of screen or by `closePage`.
 */
#include "integrations/WebViewManager.h"

#include "base/Log.h"
#include "base/Text.h"
#include "platform/Platform.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogSteps.h"

namespace carrom {
namespace {

constexpr int kHeaderPixels = 90, kInsetEdge = 5;
constexpr float kInsetLeft = 0.3f, kInsetTop = 0.18055555f;  // of the screen

// A call puts its message into the address of a hidden frame and removes the frame at once.
// `SCHEME` is a placeholder that `startView` replaces before the script is run.
constexpr const char* kBridgeScript = R"(window.addEventListener('load', function () {
  window.Bridge = {
    call: function (msg) {
      var frame = document.createElement('iframe');
      frame.style.display = 'none';
      frame.src = 'SCHEME' + msg;
      document.documentElement.appendChild(frame);
      frame.parentNode.removeChild(frame);
    }
  };
});)";
// Uses the `Bridge` that the script above creates when the page has loaded, so both are needed.
constexpr const char* kClickScript = R"(window.addEventListener('load', function () {
  window.addEventListener('click', function () { Bridge.call('clicked'); });
});)";

WebView& webView() { return *Platform::get().webView; }

}  // namespace

WebViewManager::WebViewManager() {
  // Pairs the names by which the phone calls with the methods that answer, so a further hook needs
  // just a line here.
  static constexpr std::pair<const char*, void (WebViewManager::*)(const std::string&)> kHooks[] = {
      {"OnPageFinished", &WebViewManager::OnPageFinished},
      {"OnCloseURLHit", &WebViewManager::OnCloseURLHit},
      {"OnOtherGameLinkHit", &WebViewManager::OnOtherGameLinkHit},
      {"OnDeepLinkURLHit", &WebViewManager::OnDeepLinkURLHit}};
  Platform& platform = Platform::get();
  for (const auto& [name, hook] : kHooks)
    subscriptions += platform.phone.listen(name, std::bind_front(hook, this));
  subscriptions += platform.linkNotOpened.listen([this](const std::string& url) {
    // The report may concern a link that was opened elsewhere, so only the address of this panel
    // changes its text.
    if (url == Url) tellWhereabouts(false);
  });
  subscriptions +=
      MainApplication::screenSwitcher->OnScreenChange.listen([this](screenItendifier) { closeView(); });
}

void WebViewManager::showPage(const std::string& url, const std::string& title) {
  Object& panel = *findTagged(kTag);
  WebViewManager& manager = *panel.get<WebViewManager>();
  manager.closeView();
  // Comes after `closeView`, which sets the alpha to 0 when a page was open; the panel would
  // otherwise stay invisible.
  panel.get<Group>()->setAlpha(1);
  // `startView` reads the address, so it has to be set before the view is opened.
  manager.Url = url;
  manager.openView(true);
  manager.setTitle(title);
  panel.moveToLast();
}

bool WebViewManager::closePage() {
  const auto manager = find<WebViewManager>();
  if (!manager || !manager->open_) return false;
  manager->closeView();
  return true;
}

void WebViewManager::openView(bool ifFullScreen) {
  object().setActive(true);
  startView(ifFullScreen);
}

void WebViewManager::startView(bool ifFullScreen) {
  const vec2 screen = Engine::get().screen;
  const WebView::Margins whole{0, kHeaderPixels, 0, 0};
  // On a screen of 1000 by 1000 pixels the inset page starts 300 from the left and 180 from the
  // top; the fraction of 180.5 is cut off.
  const WebView::Margins inset{static_cast<int>(kInsetLeft * screen.x),
                               static_cast<int>(kInsetTop * screen.y), kInsetEdge, kInsetEdge};
  const WebView::Margins& margins = ifFullScreen ? whole : inset;
  WebView& view = webView();
  open_ = true;
  goWebView->setActive(true);
  header->rect()->anchorMin.x = ifFullScreen ? 0 : kInsetLeft;
  if (view.hasView())  // it has to fit above the page
    header->rect()->sizeDelta.y = static_cast<float>(margins.top) * Canvas::kHeight / screen.y;

  view.init([](const std::string& message) { logDetail("CallFromJS[" + message + "]"); });
  view.setMargins(margins);
  view.setVisible(true);
  // The check comes first, so an address that isn't allowed never reaches `load`, and the text
  // below then says that no browser has opened.
  const bool loads = WebView::allows(Url, WebView::Allowed::kWeb) && view.load(Url);
  view.evaluate(replaceAll(kBridgeScript, "SCHEME", WebView::kBridgeScheme));
  view.evaluate(kClickScript);

  standIn->setActive(!view.hasView());
  address->text = shorten(Url, 300, "…");
  // Only a first answer: if the platform later reports that the link wasn't opened, the listener
  // in the constructor corrects the text.
  tellWhereabouts(loads);
}

void WebViewManager::tellWhereabouts(bool opened) {
  whereabouts->text = opened ? "This page opens in your browser, outside the game."
                             : "No browser has opened. The page is at this address:";
}

void WebViewManager::closeView() {
  // Clears the flag and tests its old value in one step, so a second call, or a change of screen
  // with no page open, leaves the web view alone.
  if (!std::exchange(open_, false)) return;
  object().get<Group>()->setAlpha(0);
  goWebView->setActive(false);
  webView().close();
}

void WebViewManager::OnOtherGameLinkHit(const std::string& s) {
  closeView();
  openLink(s, AdminMsgData::EurlType::OUTLINE);
}

}  // namespace carrom
