#include "game/ScriptedEconomy.h"
#include "integrations/DeepLink.h"
#include "integrations/NotificationPanel.h"
#include "integrations/WebViewManager.h"
#include "platform/DesktopLinks.h"
#include "platform/DeviceFacts.h"
#include "records/AppData.h"
#include "records/DeviceHelper.h"
#include "shell/lobby/mainMenuScriptNew.h"
#include "social/ShareLauncher.h"
#include "support/Customer.h"

using namespace carrom;
using enum screenItendifier;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::StartsWith;

namespace {

using Texts = std::vector<std::string>;

const std::string kGame = "http://localhost/carrom?";

// A device that has a view of its own, and writes down what it is asked.
struct RecordingView : WebView {
  Texts opened, steps, scripts;
  Bridge bridge;

  bool open(const std::string& url) override { return opened.push_back(url), true; }
  bool hasView() const override { return true; }
  void init(const Bridge& given) override { bridge = given, steps.push_back("init"); }
  void setMargins(Margins at) override {
    Texts sides;
    for (const int side : {at.left, at.top, at.right, at.bottom}) sides.push_back(std::to_string(side));
    steps.push_back(join(sides, " "));
  }
  void setVisible(bool visible) override { steps.push_back(visible ? "show" : "hide"); }
  bool load(const std::string& url) override { return steps.push_back(url), true; }
  void evaluate(const std::string& script) override { scripts.push_back(script), steps.push_back("script"); }
  void close() override { steps.push_back("close"); }
};

class Links : public ScriptedEconomy {
 protected:
  RecordingView& view = static_cast<RecordingView&>(*(platform.webView = std::make_unique<RecordingView>()));

  Links() { rest(); }

  static screenItendifier screen() { return navigator().currentScreen; }
  static DeepLink& links() { return *DeepLink::Instance(); }
  void rest() {  // long enough for a link that is due, and for what it asks
    roundTrip();
    pass(1);
    roundTrip();
  }
  void comeBackWith(const std::string& url) {
    engine.pause(true);
    holdLink(platform.phone, url);
    engine.pause(false);
  }
  void loseConnection() {
    core().DoLogout(false);
    untilRetryIsDue();
  }
  void logInAgain() {
    secondsToNextLogin();
    untilLoggedIn();
    rest();
  }
  void toMainMenu() {
    dialogs().HideAllDialogs();
    navigator().SwitchMainScreen();
    rest();
  }
};

// --- The keys

struct Key {
  const char* query;
  screenItendifier leadsTo;
  const char *asks = "", *with = "";
};

class EachKey : public Links, public ::testing::WithParamInterface<Key> {
 protected:
  const Key key = GetParam();

  EachKey() {
    service.run([&] { service.clock.set(carrom::testing::kNoon * 1000); });
    settings().DeepLink = "waits";  // every action clears it
  }
  ~EachKey() override { EXPECT_THAT(view.opened, IsEmpty()); }

  static bool acted() { return settings().DeepLink().empty(); }
  void expectItsStepOnce() {
    until(acted);
    rest();
    EXPECT_EQ(screen(), key.leadsTo);
    EXPECT_EQ(DeepLink::urlkey, split(key.query, '=').front());
    if (*key.asks) {
      EXPECT_THAT(requestsOf(key.asks), ::testing::Contains(HasSubstr(key.with)));
    }
    EXPECT_EQ(shown("Played"), DeepLink::urlkey == "cash_played_events");
    EXPECT_FALSE(waiting());

    settings().DeepLink = "waits";
    toMainMenu();
    loseConnection();
    logInAgain();
    engine.pause(false);
    rest();
    EXPECT_FALSE(acted());
  }
};

INSTANTIATE_TEST_SUITE_P(
    , EachKey,
    ::testing::Values(Key{"open_shop", STORE_SCREEN_V2}, Key{"open_online", MULTI_PLAYER},
                      Key{"open_offline", LOCAL_MULTIPLAYER_SELECTION},
                      Key{"open_single", ONE_PLAYER_CAMPAIGN}, Key{"open_leaderboard", PROFILE_SCREEN},
                      Key{"fb_login", MAIN_SCREEN}, Key{"cash_current_events", CASH_TOURNEY_CAMPAIGN},
                      Key{"cash_played_events", CASH_TOURNEY_CAMPAIGN},
                      Key{"cash_leaderboard=time_attack:8000448", EVENT_LEADER_BOARD,
                          "carrom:iq:eventleaderboard", "time_attack:8000448"},
                      Key{"invite_code=AB=CD", MAIN_SCREEN, "carrom:iq:redeemcode", ">AB=CD<"}),
    [](const auto& row) { return split(row.param.query, '=').front(); });

}  // namespace

TEST_P(EachKey, WaitsForALateLogin) {
  loseConnection();
  comeBackWith(kGame + key.query);
  comeBackWith("");
  frames(5);
  EXPECT_FALSE(acted());
  logInAgain();
  expectItsStepOnce();
}

TEST_P(EachKey, WaitsForTheEndOfARejoinedMatch) {
  carrom::testing::Guest bob(service.port(), "bob");
  ASSERT_TRUE(bob.logIn());
  core().joinTable(100, "freestyle", "", true);
  roundTrip();
  bob.join(100);
  ASSERT_TRUE(bob.hears("table 1 with 2"));
  service.run([&] { service.clock.advance(server::TableTimes().introduction); });
  ASSERT_TRUE(bob.hears("turn 1 of " + core().MyId().Node()));
  roundTrip();
  const std::string table = core().m_tableId;

  loseConnection();
  MainApplication::mApp->playOffline();  // as after a new start: the login finds the main menu
  comeBackWith(kGame + key.query);
  logInAgain();
  waitUntil([] { return screen() == GAMEPLAY_SCREEN; });
  EXPECT_FALSE(acted());
  bob.jabber.LeaveCarromTable(table);
  ASSERT_TRUE(bob.hears("left '" + table + "'"));
  roundTrip();
  waitUntil([] { return screen() != GAMEPLAY_SCREEN; });
  for (int left = 5; screen() != MULTI_PLAYER && screen() != MAIN_SCREEN && left > 0; --left) {
    EXPECT_FALSE(acted());
    navigator().goBack();
    rest();
  }
  EXPECT_EQ(NotificationPanel::ReturnNotificationListCount(), 2);
  if (!acted()) toMainMenu();
  expectItsStepOnce();
}

TEST_F(Links, OneThatWaitsForATableIsFollowedWhenTheWayBackIsRefused) {
  nameAClosedTable(1);
  loseConnection();
  comeBackWith(kGame + "open_shop");
  logInAgain();
  EXPECT_EQ(screen(), MAIN_SCREEN);
  pass(5);
  rest();
  EXPECT_EQ(screen(), STORE_SCREEN_V2);
}

TEST_F(Links, TheQueryIsSplitButNeverDecoded) {
  for (const auto& [url, expected] : std::vector<std::pair<std::string, std::string>>{
           {kGame + "open_shop", "[open_shop|]"},
           {kGame + "a=b=c&&d%5F+=e%20&#f=g", "[a|b=c][|][d%5F+|e%20][|]"},
           {kGame, "[|]"},
           {"http://localhost/carrom#a?b", "[|]"},
           {"http://localhost/carrom", "none"},
           {"localhost/carrom?a=http://b", "none"},
           {"http:///carrom?a", "none"},
           {"http://local host/carrom?a", "none"},
           {":?", "none"},
           {"", "none"}}) {
    const auto pairs = DeepLink::getQueryParameter(url);
    std::string found = pairs ? "" : "none";
    for (const auto& pair : pairs.value_or(DeepLink::Pairs()))
      found += "[" + pair.urlKey + "|" + pair.urlValue + "]";
    EXPECT_EQ(found, expected) << url;
  }
}

TEST_F(Links, WhatIsNoLinkIntoTheGameGoesToTheOpenerOrIsRefusedAloud) {
  const Texts foreign = {kGame + "Open_Shop", kGame + "open%5Fshop", "https://localhost/other?open_shop",
                         "market://details?id=kite"};
  for (const std::string& url : foreign) links().PerformDeepLinkOnUrl(url);
  for (const char* idle : {"", "http://localhost/carrom", "localhost/carrom?open_shop"})
    links().PerformDeepLinkOnUrl(idle);
  EXPECT_EQ(takeDialog(), "");
  for (const std::string& bad : {std::string("file:///etc/passwd"), kGame + std::string(1 << 20, '&')}) {
    comeBackWith(bad);
    rest();
    const std::string said = dialog();
    EXPECT_THAT(said, StartsWith("NOT OPENED"));
    EXPECT_LT(said.size(), 300u);
    toMainMenu();
  }
  EXPECT_EQ(view.opened, foreign);
  EXPECT_EQ(screen(), MAIN_SCREEN);

  navigator().SwitchSettingScreen();
  comeBackWith(kGame + "x=1&open_offline&open_shop&");
  rest();
  EXPECT_EQ(screen(), SETTING_SCREEN);
  toMainMenu();
  EXPECT_EQ(screen(), LOCAL_MULTIPLAYER_SELECTION) << "the first known key wins";
}

TEST_F(Links, TheOtherOperationsSpeakToThePhone) {
  Texts called;
  std::string answer = "ok";
  for (const std::string method : {"shareOnWatsApp", "setListener", "getContentResolver", "getString"})
    platform.phone.methods[method] = [&, method](const Texts& texts) {
      called.push_back(method + " " + join(texts, ","));
      return answer;
    };
  EXPECT_EQ(DeepLink::uniQueID(), "ok");
  EXPECT_TRUE(DeepLink::inviteThroughWhatsapp("Come", "here"));
  EXPECT_TRUE(DeepLink::InviteWahtsappIOSOnly("a") && DeepLink::InviteThroughFacebook("b"));
  for (const char* listener : {"", "Pushes"}) PushCreator().cretePushItem(listener);
  EXPECT_THAT(called, ElementsAre("getContentResolver ", "getString ok,android_id",
                                  "shareOnWatsApp Come,here", "setListener Pushes"));

  settings().FacebookAccessToken = "t&n";
  EXPECT_EQ(DeepLink::getDeepLinkQueryData(
                "$appName$ $DEVID$ $FBID$ $FBTOKEN$ [$operator$] $appVersion$ $deviceOem$ "
                "$deviceId2$ $deviceModel$ $latitude$ $longitude$ $source$ $appName$ "
                "$osVersion$$networkType$$advertisingId$"),
            fill("Carrom {0} {1} t&n [] 1.0 {2} ok {3} LATITUDE LONGITUDE playstore Carrom "
                 "$osVersion$$networkType$$advertisingId$",
                 {DeviceHelper::GetDeviceId(), core().CurrentUser->FriendId(), deviceName(), deviceModel()}));
  answer = "error";
  EXPECT_FALSE(DeepLink::inviteThroughWhatsapp("", ""));

  EXPECT_TRUE(DeepLink::matchUrlKey("fb_login") && DeepLinkData::ISUrlKeyValid("invite_code"));
  EXPECT_FALSE(DeepLink::matchUrlKey("invite_code") || DeepLink::matchUrlKey("open"));
  holdLink(platform.phone, "open_offline");
  links().object().destroy();
  links().OnOpenSceneSuccess();
  EXPECT_EQ(screen(), LOCAL_MULTIPLAYER_SELECTION);
}

TEST_F(Links, SharingCopiesItsTextAndSaysSo) {
  Texts copied;
  bool hasClipboard = true;
  shareByCopying(platform.phone, "Invitation", [&](const std::string& text) {
    if (hasClipboard) copied.push_back(text);
    return hasClipboard;
  });
  mainMenuScriptNew::m_mainMenuScript->OnShareButtonClicked();
  MainApplication::mApp->ShareVia("I won", "Header", "package");
  Object::create("share").add<ShareLauncher>().NativeSharing("");
  EXPECT_TRUE(DeepLink::inviteThroughWhatsapp("Come", "here"));
  EXPECT_THAT(copied, ElementsAre("Invitation", "I won",
                                  "Play this awesome game. Get it at: " + AppData::Share_Url(), "Come here"));
  frames(1);
  EXPECT_THAT(takeDialog(), ::testing::AllOf(StartsWith("COPIED"), HasSubstr("Come here")));

  hasClipboard = false;
  EXPECT_FALSE(DeepLink::inviteThroughWhatsapp("Come", "here"));
  frames(1);
  EXPECT_EQ(takeDialog(), "");
}

// --- Notices

namespace {

class Notices : public Links {
 protected:
  void notify(const std::string& heading, const std::string& more = "") {
    push("zelvo:game:adminmessage",
         "<type>alert</type><head>" + heading + "</head><message>Words</message>" + more);
  }
  static std::string badge() {
    const auto count = mainMenuScriptNew::m_mainMenuScript->NotificationCountText;
    return count->running() ? count->text : "";
  }
  static RowList& list() { return *NotificationPanel::m_NotificationPanel->Panel; }
  static NotificationButton& row(int number) { return *list().row(number - 1).get<NotificationButton>(); }
  static int pictureWidth(int number) {
    return row(number).Icon->running() ? row(number).Icon->texture->width() : 0;
  }
  void openList() {
    pass(1);
    press("Messages");
    ASSERT_EQ(screen(), NOTIFICATION_SCREEN);
  }
};

}  // namespace

TEST_F(Notices, TheyOutlastABoardAndTheirLinksWork) {
  EXPECT_EQ(badge(), "2");
  navigator().SwitchToPracticeMode();
  pass(0.5f);
  ASSERT_FALSE(mainMenuScriptNew::m_mainMenuScript);
  notify("&lt;color=red&gt;Late", "<url>https://example.org/news</url>");
  toMainMenu();
  EXPECT_EQ(badge(), "3");

  openList();
  notify(std::string(100'000, 'W'));
  ASSERT_EQ(list().count(), 4);
  EXPECT_EQ(badge(), "4");
  EXPECT_EQ(list().row(2).rect()->anchoredPosition.y, -280);
  EXPECT_EQ(list().view().content->rect()->sizeDelta.y, 440);
  EXPECT_FALSE(row(1).Icon || row(1).DownloadButton->active() || row(3).Heading->marked);
  EXPECT_LE(row(4).Heading->printedSize().x, row(4).Heading->object().rect()->size().x + 0.1f);
  until([] { return pictureWidth(2) > 0; });
  row(3).OnDownLoadClicked();
  EXPECT_THAT(view.opened, ElementsAre("https://example.org/news"));
  row(2).OnDownLoadClicked();
  EXPECT_EQ(screen(), STORE_SCREEN_V2);
}

TEST_F(Notices, NoTextLeavesItsRow) {
  openList();
  for (const std::string& words : {std::string(100'000, 'W'), join(Texts(5000, "word"), " "),
                                   join(Texts(300, "&lt;size=90&gt;line"), "\n")}) {
    push("zelvo:game:adminmessage",
         "<type>alert</type><head>" + words + "</head><message>" + words + "</message><url>a</url>");
    frames(2);
    const NotificationButton& last = row(list().count());
    for (const auto& text : {last.Heading, last.Message}) {
      const vec2 room = text->object().rect()->size();
      EXPECT_FALSE(text->marked);
      EXPECT_LE(text->printedSize().x, room.x + 0.1f) << words.substr(0, 20);
      EXPECT_LE(text->printedSize().y, room.y + 0.1f) << words.substr(0, 20);
    }
  }
  EXPECT_EQ(list().count(), 5);
}

TEST_F(Notices, APictureIsKeptByItsAddressAndOnlyWhenItIsOne) {
  for (const char* path : {"3", "words", "3"}) notify("News", "<imageurl>" + web / path + "</imageurl>");
  const auto times = [&](const char* path) { return std::ranges::count(fetched.wait(0), path); };
  openList();
  until([] { return pictureWidth(3) == 3 && pictureWidth(5) == 3; });
  untilFailed(web / "words");
  EXPECT_EQ(pictureWidth(4), 0);

  const Ref<NotificationButton> failed = row(4);
  notify("Later");
  EXPECT_TRUE(failed && list().count() == 6) << "a new notice leaves the rows before it as they are";

  press("Back");
  openList();
  EXPECT_EQ(pictureWidth(5), 3);
  until([&] { return times("words") == 2; });
  EXPECT_EQ(times("3"), 1);

  navigator().SwitchToPracticeMode();
  pass(0.5f);
  EXPECT_FALSE(NotificationPanel::GetTexture(3)) << "a board needs the memory";
}

TEST_F(Notices, ALogoutLeavesNothingOfAListThatIsLoading) {
  LoopbackServer silent([](const std::string&) { return ""; });
  notify("Slow", "<imageurl>" + silent / "picture" + "</imageurl>");
  openList();
  until([&] { return silent.unanswered == 1 && pictureWidth(2) > 0; });
  loseConnection();
  EXPECT_EQ(list().count(), 0);
  EXPECT_EQ(NotificationPanel::ReturnNotificationListCount(), 0);
  EXPECT_EQ(badge(), "");
  until([&] { return silent.hangUps == 1; });

  links().PerformDeepLinkOnUrl(kGame + "open_offline");  // as a notice's button does
  navigator().SwitchMainScreen();
  logInAgain();
  EXPECT_EQ(NotificationPanel::ReturnNotificationListCount(), 2);
  EXPECT_FALSE(NotificationPanel::GetTexture(2));
  EXPECT_EQ(screen(), LOCAL_MULTIPLAYER_SELECTION);
  EXPECT_THAT(view.opened, IsEmpty());
}

// --- Web pages

TEST_F(Links, APageGetsItsMarginsAndScripts) {
  navigator().SwitchSettingScreen();
  pass(0.5f);
  press("Terms");
  EXPECT_THAT(view.steps,
              ElementsAre("init", "0 90 0 0", "show", core().termsAndConditionsUrl, "script", "script"));
  EXPECT_THAT(view.scripts, ElementsAre(HasSubstr("'bridge:' + msg"), HasSubstr("call('clicked')")));
  EXPECT_EQ(text("PageTitle"), "Term And Condition");
  EXPECT_FALSE(shown("Outside"));
  view.bridge("clicked");
  EXPECT_THAT(logged.wait(0), ::testing::Contains("CallFromJS[clicked]"));

  pass(0.4f);
  input.pressBack();
  frames(2);
  EXPECT_EQ(view.steps.back(), "close");
  EXPECT_EQ(screen(), SETTING_SCREEN);
  press("Privacy");
  EXPECT_EQ(text("PageTitle"), "Privacy Policies");
  navigator().SwitchMainScreen();
  EXPECT_EQ(view.steps.back(), "close");
  EXPECT_FALSE(shown("WebPage"));

  view.steps.clear();
  engine.screen = {1080, 1920};
  find<WebViewManager>()->Url = "file:///etc/passwd";
  find<WebViewManager>()->openView(false);
  EXPECT_THAT(view.steps, ElementsAre("init", "324 346 5 5", "show", "script", "script"));
}

TEST_F(Links, ThreeOfAPagesHooksCloseItAndOneOpensItsLink) {
  for (const std::string hook :
       {"OnPageFinished", "OnCloseURLHit", "OnOtherGameLinkHit", "OnDeepLinkURLHit"}) {
    WebViewManager::showPage("https://example.org", "Page");
    platform.phone.callBack(hook, kGame + "open_shop=" + hook);
    frames(2);
    EXPECT_EQ(shown("WebPage"), hook == "OnPageFinished") << hook;
    EXPECT_EQ(view.steps.back() == "close", hook != "OnPageFinished") << hook;
  }
  EXPECT_THAT(view.opened, ElementsAre(kGame + "open_shop=OnOtherGameLinkHit"));
  EXPECT_EQ(screen(), MAIN_SCREEN);
}
