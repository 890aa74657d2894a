/*
 * Presses the controls of the settings screen by name and checks what lands in the shared
 * AppSettings as well as what a newly built screen shows of it. The fixture opens the screen
 * before each test and puts the settings back afterwards, because AppSettings is one instance that
 * outlives a test. Other tests follow the dialogs and pages that the screen opens and the logout.
 * The older SettingScript menu is driven by direct calls on objects made in its test.
 */
#include "game/Lobby.h"
#include "records/AppData.h"
#include "scene/GameManager.h"
#include "shell/legacy/SettingScript.h"
#include "shell/lobby/SettingScreenParent.h"

using namespace carrom;
using enum screenItendifier;

namespace {

class SettingsScreenTest : public Lobby {
 protected:
  AppSettings& settings = AppSettings::Instance();

  SettingsScreenTest() { enter(SETTING_SCREEN); }
  ~SettingsScreenTest() override {
    // The three are listed by address, so the loop writes to the settings themselves and not to
    // copies.
    for (auto* kept : {&settings.IsGameSoundEnabled, &settings.isChatON, &settings.PowerStrikerPosition})
      *kept = true;
    settings.CarromSenstivity = 1;
    settings.CarromColor = 1;
    settings.clearFbLoginCredentials();
  }
  // Looked up anew with each call, since entering a board destroys the screens and a kept
  // reference would dangle.
  static SettingScreenParent& shownSettings() { return *findAll<SettingScreenParent>().at(0); }
  // Joins the names of the buttons whose mark, the first child of the first child, is active. A
  // result of just "Right" therefore also proves that no second button is marked.
  static std::string marked(const Ref<Object>& parent) {
    std::string names;
    for (const Object* button : parent->children())
      if (button->child(0)->child(0)->active()) names += button->name;
    return names;
  }
};

}  // namespace

TEST_F(SettingsScreenTest, ChoicesAreKeptAtOnceAndShownByANewScreen) {
  for (const char* control :
       {"Sound and music switch", "Chat in a match switch", "Fast", "Light", "PowerRight"})
    press(control);
  EXPECT_FALSE(settings.IsGameSoundEnabled || settings.isChatON || settings.PowerStrikerPosition);
  // Both choices rest at 1 between tests, so the 2 for Fast and the 0 for Light can only come from
  // the presses.
  EXPECT_EQ(settings.CarromSenstivity, 2);
  EXPECT_EQ(settings.CarromColor, 0);
  press("Back");
  EXPECT_EQ(screen(), MAIN_SCREEN);

  enter(PRACTICE_MODE);  // a board destroys all screens
  enter(MAIN_SCREEN);
  enter(SETTING_SCREEN);
  EXPECT_FALSE(shownSettings().Sound->on() || shownSettings().Chat->on());
  // The caption pressed and the object's name differ: Fast belongs to the button named Right, and
  // Normal below to the one named Center.
  EXPECT_EQ(marked(shownSettings().SentivityButtonsParent), "Right");
  EXPECT_EQ(marked(shownSettings().colorButtonParent), "Light");
  EXPECT_FALSE(settings.PowerStrikerPosition);
  EXPECT_EQ(marked(shownSettings().sideButtonParent), "PowerRight");
  press("Normal");
  EXPECT_EQ(marked(shownSettings().SentivityButtonsParent), "Center");
}

TEST_F(SettingsScreenTest, TheScreenComesBackBehindItsDialogs) {
  press("Rules");
  EXPECT_NE(closeDialog(), "");
  press("About");
  EXPECT_EQ(closeDialog(), "ABOUT");
  EXPECT_EQ(dialogText,
            "PLAYER ID: " + core().CurrentUser->FriendId() + "\nVERSION NO: " + AppData::VERSION());
  EXPECT_NO_THROW(press("Back"));
}

TEST_F(SettingsScreenTest, OnlyWebPagesAndTheSupportMailAreOpened) {
  core().termsAndConditionsUrl = "https://example.org/terms";
  told.clear();
  press("Terms");
  press("ClosePage");
  // None of these is a web address, so each has to end in a dialog and leave `told` alone. The
  // count of 2 further down proves it: one entry for Terms and one for Support.
  for (const char* other : {"file:///etc/passwd", "market://details", ""}) {
    core().privacyPolicyUrl = other;
    press("Privacy");
    EXPECT_EQ(closeDialog(), "Privacy Policies") << other;
  }
  press("Support");
  ASSERT_EQ(told.size(), 2u);
  EXPECT_EQ(told[0], "open https://example.org/terms");
  EXPECT_NE(told[1].find("?subject=Carrom%20Support&body="), std::string::npos);
  // The search starts at "mailto:", so it covers the whole mail link. Spaces and line breaks in it
  // have to be percent-encoded, like the %20 in the subject.
  EXPECT_EQ(told[1].find_first_of("+ \r\n", told[1].find("mailto:")), std::string::npos);
}

TEST_F(SettingsScreenTest, ADeviceWithoutMailShowsWhereToWrite) {
  platform.webView = std::make_unique<WebView>();
  setSetting("support_mail", "help@example.org");
  press("Support");
  EXPECT_EQ(closeDialog(), "Carrom Support");
  EXPECT_NE(dialogText.find("help@example.org"), std::string::npos);
}

TEST_F(SettingsScreenTest, LoggingOutForgetsTheSocialAccount) {
  EXPECT_FALSE(shown("Logout"));
  // The Logout button is missing while no account is stored. It is there once these two are set
  // and the screen has been entered again.
  settings.FacebookAccountId = "17";
  settings.FacebookAccessToken = "token";
  enter(MAIN_SCREEN);
  enter(SETTING_SCREEN);
  press("Logout");
  EXPECT_EQ(screen(), MAIN_SCREEN);
  EXPECT_EQ(settings.FacebookAccountId() + settings.FacebookAccessToken(), "");
}

TEST_F(SettingsScreenTest, TheOlderMenuKeepsItsChoicesAndOpensTheRules) {
  Object& object = Object::create("older menu");
  SettingScript& menu = object.add<SettingScript>();
  menu.cameraFont = Object::create("flat", object);
  menu.cameraSprite = Object::create("deep", object);
  for (const bool deep : {true, false}) {
    menu.OnCameraClicked();
    // The 7 is only the fallback for a missing entry, so a choice that was not stored cannot pass
    // for 0 or 1.
    EXPECT_EQ(AppSettings::GetValueOrDefault<int>("camera", 7), deep);
    EXPECT_TRUE(menu.cameraSprite->active() == deep && menu.cameraFont->active() != deep);
  }
  menu.OnSoundBtnClicked();
  EXPECT_FALSE(settings.IsGameSoundEnabled);
  menu.OnRulesClicked();
  // The click before the rules turned the sound off. With the rules dialog open this one must not
  // turn it on again.
  menu.OnSoundBtnClicked();
  EXPECT_FALSE(settings.IsGameSoundEnabled) << "not behind a dialog";

  GameManager::isFreestyle = false;
  dialogs().activateInGameRules();
  frames(2);
  EXPECT_EQ(text("Heading"), "Black & White");
  dialogs().activateDescriptionText("Other words");
  frames(2);
  EXPECT_EQ(text("DescriptionText"), "Other words");
}
