/*
 * Reads and writes the settings in a data directory of the test's own. The settings are one object
 * for the whole process, so a fresh profile comes from pointing the storage at a new folder.
 * Pointing it at the same folder again opens the files anew, which shows what has really been
 * stored.
 */
#include "records/AppSettings.h"

#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "engine/system/Storage.h"

using namespace carrom;

namespace {

class AppSettingsTest : public testing::Test {
 protected:
  AppSettingsTest() { engine::setDataDirectory(folder.path); }
  ~AppSettingsTest() override { engine::setDataDirectory("/"); }  // closes the files before the folder goes

  TemporaryFolder folder;
  AppSettings& settings = AppSettings::Instance();
};

}  // namespace

TEST_F(AppSettingsTest, AFreshProfileReadsItsDefaults) {
  EXPECT_FALSE(settings.NearbyEnable);
  for (auto* on : {&settings.PushNotificationOn, &settings.IsPlayerTurnVibrateEnabled,
                   &settings.PowerStrikerPosition, &settings.isChatON, &settings.IsGameSoundEnabled,
                   &settings.IsFriendsNotificationActivityEnabled, &settings.IsTimeOverSoundEnabled,
                   &settings.IsPlayerTurnSoundSoundEnabled, &settings.IsGameEffectSoundsEnabled})
    EXPECT_TRUE(*on);
  for (auto* off : {&settings.IsPlayerNotificationActivityEnabled, &settings.DoNotShowAgainRateAndReview})
    EXPECT_FALSE(*off);
  for (auto* text :
       {&settings.FacebookAccountId, &settings.FacebookAccessToken, &settings.FacebookTokenExpirationTime,
        &settings.PushToken, &settings.FirstLoggedInTime, &settings.GuestId, &settings.GuestIdOLD,
        &settings.GuestName, &settings.GuestImagePath, &settings.GiftsHash, &settings.LedgerDataToUpload,
        &settings.SPLedgerDataToUpload, &settings.DeepLink})
    EXPECT_EQ((*text)(), "");
  EXPECT_EQ(settings.LastLoginID(), "dummyjid");
  EXPECT_EQ(settings.CarromSenstivity, 1);
  EXPECT_EQ(settings.CarromColor, 1);
  EXPECT_EQ(settings.FBLoginAskTimes, 0);
  EXPECT_EQ(settings.GameCount, 0);
}

TEST_F(AppSettingsTest, ValuesLastAndEmptyOnesReadAsTheDefault) {
  settings.isChatON = false;
  // Too large for 32 bits, so a narrower number on the way to the file would show.
  settings.GameCount = 5'000'000'000;
  // For the colour -1 counts as empty, as "" does for the login: both read as the default
  // afterwards, 1 and "dummyjid".
  settings.CarromColor = -1;
  settings.LastLoginID = "";
  engine::setDataDirectory(folder.path);  // opens the files again
  EXPECT_FALSE(settings.isChatON);
  EXPECT_EQ(settings.GameCount, 5'000'000'000);
  EXPECT_EQ(settings.CarromColor, 1);
  EXPECT_EQ(settings.LastLoginID(), "dummyjid");
  // Written past the settings, straight to the key of isChatON: a 5 reads as on, not just a 1.
  engine::preferences().setInt("EnableChat", 5);
  EXPECT_TRUE(settings.isChatON);
}

TEST_F(AppSettingsTest, ACredentialLeavesThePlainFileAtItsFirstRead) {
  // The token is put into the plain preferences directly, as if it had been left there. Reading it
  // through the settings must return it and also take it out of that file.
  engine::preferences().setText("FBAccessTokenKey", "sesame");
  EXPECT_EQ(settings.FacebookAccessToken(), "sesame");
  // A credential set through the settings must not enter the plain file either.
  settings.GuestId = "guest_1";
  // Brings the file on disk up to date, since the next line reads the file itself.
  engine::preferences().flush();
  const auto plain = engine::readFile(folder / "preferences.json").value_or("");
  EXPECT_EQ(plain.find("sesame"), plain.npos);
  EXPECT_EQ(plain.find("guest_1"), plain.npos);

  // After reopening, the token can no longer come from the plain file, so this shows that it was
  // kept elsewhere and not just dropped.
  engine::setDataDirectory(folder.path);
  EXPECT_EQ(settings.FacebookAccessToken(), "sesame");
  // Takes away the Facebook token but leaves the guest's id, and the reopening shows that both
  // results last.
  settings.clearFbLoginCredentials();
  engine::setDataDirectory(folder.path);
  EXPECT_EQ(settings.FacebookAccessToken(), "");
  EXPECT_EQ(settings.GuestId(), "guest_1");
}

TEST_F(AppSettingsTest, APlayersIdCannotOverwriteAPreference) {
  EXPECT_TRUE(settings.SetBuddyHash("12345", "abc"));
  EXPECT_EQ(settings.GetBuddyHash("12345"), "abc");
  settings.SPLedgerDataToUpload = "1|2";
  // Ids that look like keys of the program's own are refused with false, and the ledger text set
  // above stays "1|2".
  for (const char* key : {"spledgerData", "guest_id_New", "TutorialEnd", "HashKey", "game_count1.0"})
    EXPECT_FALSE(settings.SetBuddyHash(key, "x")) << key;
  EXPECT_EQ(settings.SPLedgerDataToUpload(), "1|2");
}
