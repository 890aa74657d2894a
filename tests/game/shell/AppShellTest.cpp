#include "campaign/levels/Progress.h"
#include "engine/drawing/Texture.h"
#include "game/ShellGame.h"
#include "match/CarromGame.h"
#include "records/AppData.h"
#include "records/DeviceHelper.h"
#include "service/CarromJabber.h"
#include "shell/LoginActivity.h"
#include "shell/MainActivity.h"
#include "social/legacy/Phrases.h"

using namespace carrom;
using enum screenItendifier;

namespace {

class AppShellTest : public ShellGame {
 protected:
  AppShellTest() { shell().object().get<MainActivity>()->setEnabled(true); }
  ~AppShellTest() override {
    std::filesystem::remove(userFile());
    Device::id = deviceId_;
  }

  static std::filesystem::path userFile() { return dataDirectory() / "CurrentUserSerialized"; }
  static std::string guestId() { return AppSettings::Instance().GuestId(); }
  static std::string guestName() { return AppSettings::GetValueOrDefault<std::string>("PlayerName", ""); }
  static bool agreed() { return AppSettings::GetValueOrDefault<int>("Norms", 0) == 1; }
  static void setDevice(const std::string& id) {
    Device::id = [id] { return id; };
  }

  // With a new record of the player, which the service has yet to fill.
  static void logIn() {
    core().CurrentUser = make<CurrentUser>(Gender::Unknown, "Asha", "1");
    core().OnLoggedInComplete();
  }
  // As far as the shell can tell: all objects are made anew, and only the files stay.
  void restart() {
    shell().object().destroy();
    loadScene("carrom");
    frames(3);
  }

 private:
  const std::function<std::string()> deviceId_ = Device::id;
};

}  // namespace

// --- What lies over the screens

TEST_F(AppShellTest, TheStatesOfTheConnectionAreOnlyToldOverScreensThatNeedIt) {
  const std::pair<XmppState, const char*> states[] = {
      {XmppState::STATE_START, "Connecting"},
      {XmppState::STATE_OPENING, "Connecting to the server"},
      {XmppState::STATE_CLOSED, "Connecting"},
      {XmppState::STATE_OPEN, "Searching for previous table"}};
  for (const auto there : {MAIN_SCREEN, SETTING_SCREEN, LOCAL_MULTIPLAYER, PRACTICE_MODE, MULTI_PLAYER}) {
    enter({there});
    for (const auto& [state, told] : states) {
      core().OnJabberStateChange(state);
      EXPECT_EQ(overlay(), there == MULTI_PLAYER ? told : "");
    }
  }
  core().OnActiveTableRetrieveError("no");
  EXPECT_EQ(overlay(), "");
}

TEST_F(AppShellTest, NobodyHasToWaitForTheService) {
  const std::function<void()> ways[] = {[this] { back(); }, [this] { press("PLAY OFFLINE"); }};
  for (const auto there : {MULTI_PLAYER, STORE_SCREEN_V2, MATCH_MAKING_SCREEN, GAMEPLAY_SCREEN})
    for (const auto& wayOut : ways) {
      enter({there});
      core().OnJabberStateChange(XmppState::STATE_START);
      frames(1);
      ASSERT_EQ(overlay(), "Connecting");
      wayOut();
      if (there == GAMEPLAY_SCREEN && &wayOut == ways) {
        EXPECT_EQ(screen(), there) << "a slip on the back key gives no match up";
        press("PLAY OFFLINE");
      }
      core().OnJabberStateChange(XmppState::STATE_START);  // the next try
      EXPECT_EQ(screen(), MAIN_SCREEN);
      EXPECT_EQ(overlay(), "");
    }
  beginLocalMatch();
  EXPECT_EQ(overlay(), "");
}

TEST_F(AppShellTest, AnAlertHidesADialogAndOutlastsTheWaitingSign) {
  enter({MULTI_PLAYER});
  pass(2);
  EXPECT_NO_THROW(widgets.whereToPress("Nearby"));
  showLoading();
  EXPECT_EQ(overlay(), "Loading");
  EXPECT_THROW(widgets.whereToPress("Nearby"), std::exception) << "it takes touches before it can be seen";
  enter({STORE_SCREEN_V2});
  EXPECT_EQ(overlay(), "") << "a new screen has come";

  dialogs().showDefaultDialog("Message", "Hello");
  shell().showMsgDialog("Reconnecting");
  showLoading();
  hideLoading();
  enter({MULTI_PLAYER});
  EXPECT_EQ(overlay(), "Reconnecting");
  EXPECT_THROW(widgets.whereToPress("OK"), std::exception);

  enter({MAIN_SCREEN});
  EXPECT_EQ(overlay(), "");
  EXPECT_EQ(dialog(), Dialog::DEFAULT_DIALOG);
}

// --- The service's answers

TEST_F(AppShellTest, WithoutAnActiveTableOnlyTheScreensOfAnOnlineMatchAreLeft) {
  const std::pair<screenItendifier, screenItendifier> cases[] = {
      {MATCH_MAKING_SCREEN, MAIN_SCREEN}, {SEARCH_OPPONENT_MODE_SCREEN, MAIN_SCREEN},
      {GAMEPLAY_SCREEN, MAIN_SCREEN},     {REMATCH_SCREEN, MAIN_SCREEN},
      {MULTI_PLAYER, MULTI_PLAYER},       {PRACTICE_MODE, PRACTICE_MODE}};
  for (const auto& [there, after] : cases) {
    enter({there});
    shell().isGamePlaying = true;
    core().OnJabberStateChange(XmppState::STATE_OPEN);
    core().OnActiveTableRetrieveSuccess(Jid());
    EXPECT_EQ(screen(), after);
    EXPECT_EQ(overlay(), "");
    EXPECT_FALSE(shell().isGamePlaying);
  }
}

TEST_F(AppShellTest, AMatchOnThisDeviceGoesOnWhateverTheAnswerAboutActiveTables) {
  beginLocalMatch();
  const CarromGame* game = CarromGame::getInstance();
  for (const Jid& table : {Jid(), Jid("table7@game.localhost")}) {
    core().OnActiveTableRetrieveSuccess(table);
    frames(5);
    EXPECT_EQ(screen(), GAMEPLAY_SCREEN);
    EXPECT_EQ(CarromGame::getInstance(), game);
    EXPECT_TRUE(shell().isGamePlaying);
  }
}

TEST_F(AppShellTest, ATableThatIsRefusedEndsTheSearchAndSaysWhy) {
  const struct {
    const char* reason;
    screenItendifier after;
    Dialog told;
  } cases[] = {{"buy_chips", MULTI_PLAYER, Dialog::RUN_OUT_OF_CHIPS},
               {"The table is full", MULTI_PLAYER, Dialog::DEFAULT_DIALOG},
               {"", MATCH_MAKING_SCREEN, Dialog::NONE}};
  for (auto* error : {&core().OnCreateTableError, &core().OnAcceptInviteError, &core().OnPlayAgainToFireError,
                      &core().OnJoinPublicTableError})
    for (const auto& [reason, after, told] : cases) {
      enter({MATCH_MAKING_SCREEN});
      (*error)(reason);
      EXPECT_EQ(screen(), after) << reason;
      EXPECT_EQ(dialog(), told) << reason;
      startOver();
    }
}

// --- The player's record

TEST_F(AppShellTest, WhatTheServiceToldOfThePlayerIsThereAfterARestart) {
  logIn();
  core().CurrentUser->Money = 5'000'000'000;
  core().CurrentUser->gems = 7;
  core().CurrentUser->Level = 12;
  frames(1);
  logIn();  // and the connection ends before the service has said anything
  core().CurrentUser->FriendJid = Jid("asha@guests.localhost");
  frames(1);

  restart();
  for (const auto& user : {shell().m_currentUser, core().CurrentUser}) {
    EXPECT_EQ(user->FriendName(), "Asha");
    EXPECT_EQ(user->Money(), 5'000'000'000);
    EXPECT_EQ(user->gems(), 7);
    EXPECT_EQ(user->Level(), 12);
  }
}

TEST_F(AppShellTest, TheChosenSideOfThePowerSliderIsThereAfterARestart) {
  for (const int chosen : {1, 0}) {
    AppSettings::Instance().PowerStrikerPosition = false;
    AppSettings::AddOrUpdateValue<int>(AppData::HAS_BEEN_USED, chosen);
    restart();
    EXPECT_EQ(AppSettings::Instance().PowerStrikerPosition(), !chosen);
  }
}

TEST_F(AppShellTest, NewMoneyIsToldAlsoWhenItCannotBeSaved) {
  logIn();
  frames(1);
  const auto file = dataDirectory() / "CurrentUserSerialized";
  std::filesystem::remove(file);
  std::filesystem::create_directories(file / "in the way");
  int told = 0;
  AppDelegate& match = core().getAppDelegate();
  const Subscription counting = match.OnUpdateMoneyReceived.listen([&] { ++told; });
  core().CurrentUser->Money = -5;
  match.OnPlayerUpdateMoneyReceived("9223372036854775807", "7", "Chips", "1", "0", "0", {}, {}, {}, "");
  EXPECT_EQ(told, 1);
  ASSERT_EQ(dialog(), Dialog::DEFAULT_DIALOG);
  EXPECT_NE(dialogs().currentDialogQueue.front().descriptionText.find("of 9223372036854775807 chips"),
            std::string::npos);
  std::filesystem::remove_all(file);
}

TEST_F(AppShellTest, APhraseThatCannotBeSavedStopsNothing) {
  const auto file = dataDirectory() / "PDM.txt";
  std::filesystem::create_directories(file / "in the way");
  EXPECT_NO_THROW(addOwnPhrase("Lost"));
  std::filesystem::remove_all(file);
  addOwnPhrase("Kept");
  EXPECT_EQ(ownPhrases(), std::vector<std::string>{"Kept"});
}

TEST_F(AppShellTest, ADamagedRecordGivesANewGuestAndIsPutAside) {
  shell().m_currentUser->Money = 999;
  shell().saveSerializedCurrentUser();
  const std::string whole = *readFile(userFile());
  for (const std::string& damaged : {whole.substr(0, whole.size() / 2), std::string("\0\xff{]", 4)}) {
    replaceFile(userFile(), damaged);
    restart();
    const CurrentUser& user = *shell().m_currentUser;
    EXPECT_EQ(std::tuple(user.FriendName(), user.Money(), user.gems(), user.Level()),
              std::tuple("guest", 100, 10, 1));
    EXPECT_EQ(readFile(userFile().string() + ".damaged"), damaged);
  }
}

// --- Consent and the guest's id

TEST_F(AppShellTest, AGuestGetsIdAndNameFromTheDeviceOnlyAfterAgreeing) {
  const std::pair<const char*, const char*> names[] = {
      {"0123456789abcdef", "guest_89abcdef"}, {"12345678", "guest_12345678"}, {"ab", "guest_ab"}};
  for (const auto& [device, name] : names) {
    setDevice(device);
    AppSettings::Instance().GuestId = "";
    AppSettings::AddOrUpdateValue<int>("Norms", 0);
    shell().checkLogin();
    frames(1);
    EXPECT_EQ(guestId(), "");
    press("AGREE");
    EXPECT_TRUE(agreed());
    EXPECT_FALSE(shown("MsgDialog"));
    EXPECT_EQ(guestId(), std::string("guest_") + device);
    EXPECT_EQ(guestName(), name);
  }
  EXPECT_TRUE(Texture::fromBytes(readFile(dataDirectory() / "player_avatar.png").value_or("")));
}

TEST_F(AppShellTest, TheQuestionForConsentWaitsForTheEndOfAGame) {
  const auto isAsked = [&] {
    frames(5);
    const bool asked = canvas().MsgDialog->active();
    canvas().MsgDialog->setActive(false);
    return asked;
  };
  const auto isAskedAtOnce = [&] {
    shell().checkLogin();
    return isAsked();
  };
  navigator().singlePlayerCampaignInfoRecievedFromUI = levelNumbered(campaign(), 1);
  for (const auto& [there, atOnce] : {std::pair{ONBOARDING_SCREEN, true},
                                      {ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN, false},
                                      {PRACTICE_MODE, false}}) {
    SCOPED_TRACE(static_cast<int>(there));
    enter({there});
    dialogs().HideAllDialogs();
    if (dialog() == Dialog::RULES) dialogs().OnOkClicked();
    EXPECT_EQ(isAskedAtOnce(), atOnce);
    dialogs().showDefaultDialog("NO INTERNET", "");
    EXPECT_TRUE(isAskedAtOnce()) << "a game stands still below a dialog, which may have asked for the login";
    dialogs().OnOkClicked();
    isAskedAtOnce();
    enter({MAIN_SCREEN});
    EXPECT_EQ(isAsked(), !atOnce);
  }
  beginLocalMatch();
  EXPECT_FALSE(isAskedAtOnce());
  enter({REMATCH_SCREEN});
  EXPECT_FALSE(isAsked()) << "over the result";
  core().leaveTable(core().m_tableId);
  enter({MAIN_SCREEN});
  EXPECT_TRUE(isAsked());
}

TEST_F(AppShellTest, WhoDoesNotAgreeLeavesNoTrace) {
  shell().checkLogin();
  frames(1);
  press("EXIT");
  EXPECT_TRUE(engine.quitting());
  EXPECT_FALSE(agreed());
  EXPECT_EQ(guestId(), "");
}

TEST_F(AppShellTest, AGuestIdThatExistsIsNeverOverwritten) {
  AppSettings::Instance().GuestId = "guest_first";
  shell().checkLogin();
  EXPECT_FALSE(shown("MsgDialog"));

  canvas().object().get<LoginActivity>()->LoginAsGuestClicked();
  frames(1);
  shell().guestPanel->getBelow<TextInput>()->setValue("  ");
  press("Login");
  EXPECT_EQ(text("Status"), "name cant be empty");
  shell().guestPanel->getBelow<TextInput>()->setValue("Ravi");
  press("Login");
  EXPECT_EQ(guestId(), "guest_first");
}
