#include "campaign/levels/LevelFile.h"
#include "engine/system/Assets.h"
#include "game/ServedGame.h"
#include "game/campaign/Levels.h"
#include "records/AppData.h"
#include "server/play/Campaign.h"

namespace carrom {
namespace {

using namespace ::testing;

constexpr const char* kSync = "carrom:iq:singleplayerinfo";

class ProgressTest : public Playing<ServedGame> {
 protected:
  ~ProgressTest() override { AppSettings::AddOrUpdateValue("HashKey", AppData::LEVEL_DEFAULT_HASH_ID()); }

  static std::string tag() { return AppSettings::GetValueOrDefault<std::string>("HashKey", ""); }
  static std::string renamedFile() {
    return replaceAll(*readAsset(kPackagedLevelFile), "Beat the Clock", "Hurry");
  }
  void publish(const std::string& file, const std::string& itsTag) {
    service.run([&] { services->subject<server::Campaign>().publish(file, itsTag); });
  }
  void sync() {
    MainApplication::mApp->startCommunicatioWithServerForSinglePLayer(campaign());
    roundTrip();
  }
  void logInAgain() {
    secondsToNextLogin();
    core().PdmList.clear();
    untilLoggedIn();
    roundTrip();
  }
  void winLevel(int number) {
    begin(level(number));
    win();
  }
  void setOnline(bool online) {
    platform.phone.networkAllowed = online;
    MainApplication::mApp->NetworkAvailableListner(online ? "True" : "False");
  }
  static void choose(const std::string& socialAccount) {
    settings().FacebookAccountId = socialAccount;
    settings().FacebookAccessToken = socialAccount.empty() ? "" : "token";
  }
  static void forgetSocialAccount() {
    choose("");
    XMLHelper::ParseData();
  }
  void comeAs(const std::string& socialAccount) {
    choose(socialAccount);
    core().DoLogout(true);
    until([] { return !core().IsLoggedIn(); });
    untilLoggedIn();
    roundTrip();
  }
};

TEST_F(ProgressTest, AWinOfflineOutlastsAKillAndReachesTheServiceWithTheNextLogin) {
  platform.phone.networkAllowed = false;
  MainApplication::mApp->NetworkAvailableListner("False");
  cut();
  winLevel(1);
  winLevel(2);
  startAnew();
  EXPECT_EQ(progress(), "3!3!0 at 3");

  platform.phone.networkAllowed = true;
  MainApplication::mApp->NetworkAvailableListner("True");
  logInAgain();
  EXPECT_EQ(progress(), "330 at 3");
  EXPECT_THAT(replaceAll(requestsOf(kSync).back(), std::string(" xmlns=\"") + kSync + '"', ""),
              HasSubstr("<update><worlds><world><level><levelnumber>1</levelnumber><star>3</star></level>"
                        "<level><levelnumber>2</levelnumber><star>3</star></level><worldname>1</worldname>"));
  EXPECT_THAT(requestsOf("carrom:iq:ledgerdata"), Contains(HasSubstr("<data>sp,win,2,")));

  replaceFile(campaignCacheFile(), "damaged");
  AppSettings::AddOrUpdateValue<std::string>("HashKey", "of the damaged one");
  startAnew();
  EXPECT_EQ(tag(), AppData::LEVEL_DEFAULT_HASH_ID());
  roundTrip();
  EXPECT_EQ(progress(), "330 at 3") << "the service has kept them";
}

TEST_F(ProgressTest, EachAccountHasItsOwnStarsWhoeverLogsInNext) {
  comeAs("Ann");
  setOnline(false);
  cut();
  winLevel(1);
  navigator().SwitchSettingScreen();
  press("Logout");
  EXPECT_EQ(progress(), "000 at 1");
  winLevel(1);
  winLevel(2);
  startAnew();
  EXPECT_EQ(progress(), "3!3!0 at 3");

  setOnline(true);
  untilLoggedIn();
  roundTrip();
  EXPECT_EQ(progress(), "330 at 3");
  comeAs("Ann");
  EXPECT_EQ(progress(), "300 at 2");
  comeAs("ann");
  EXPECT_EQ(progress(), "000 at 1");
}

TEST_F(ProgressTest, WhatHasNoOwnerAndAnEarlierVersionsRecordGoToTheLastLogin) {
  const std::string guest = settings().LastLoginID, ann = "fb_Ann@players.localhost";
  const struct {
    std::string last, next, now, hers;  // who has logged in last, and who would log in now
  } cases[] = {
      {"", "", "3!00 at 2", "none"},        {"", "Ann", "3!00 at 2", "none"},
      {guest, "", "3!00 at 2", "none"},     {guest, "Ann", "000 at 1", "000 at 1"},
      {"Ann", "", "000 at 1", "3!00 at 2"}, {"Ann", "Ann", "3!00 at 2", "3!00 at 2"},
  };
  setOnline(false);
  cut();
  winLevel(1);
  const std::string old = *readFile(campaignCacheFile());
  const auto starsOf = [](const std::string& owner) {
    const auto record = std::filesystem::exists(campaignCacheFile(owner)) ? loadCampaign(owner) : nullptr;
    if (!record) return std::string("none");
    carryProgress(*record, campaign());
    return progress();
  };
  for (const auto& [last, next, now, hers] : cases) {
    SCOPED_TRACE(last + ", " + next);
    forgetCampaigns();
    replaceFile(campaignCacheFile(""), old);
    settings().LastLoginID = last;
    choose(next);
    startAnew();
    EXPECT_EQ(progress(), now);
    EXPECT_EQ(starsOf(ann), hers);
  }

  // On a full disk it is claimed too, before another account comes.
  forgetCampaigns();
  replaceFile(campaignCacheFile(""), old);
  settings().LastLoginID = "Ann";
  std::filesystem::create_directories(campaignCacheFile(ann) += ".new");
  startAnew();
  EXPECT_FALSE(std::filesystem::exists(campaignCacheFile("")));
  EXPECT_EQ(starsOf(ann), "3!00 at 2");
  forgetCampaigns();

  // Both files are there, and the one without an owner has a win that the other lacks.
  winLevel(2);
  replaceFile(campaignCacheFile(""), old);
  startAnew();
  EXPECT_EQ(progress(), "3!3!0 at 3");
  EXPECT_FALSE(std::filesystem::exists(campaignCacheFile("")));

  // The very first login is hers.
  forgetCampaigns();
  replaceFile(campaignCacheFile(""), old);
  settings().LastLoginID = "";
  startAnew();
  winLevel(2);
  setOnline(true);
  untilLoggedIn();
  roundTrip();
  EXPECT_EQ(progress(), "330 at 3");
  comeAs("");
  EXPECT_EQ(progress(), "000 at 1");
}

TEST_F(ProgressTest, ALevelCountsForWhoBeganItAndALateAnswerForWhoAsked) {
  comeAs("Ann");
  winLevel(1);
  roundTrip();
  core().getSinglePLayerCampaignInfo();
  forgetSocialAccount();
  roundTrip();
  EXPECT_EQ(progress(), "000 at 1");

  comeAs("Ann");
  begin(level(2));
  forgetSocialAccount();
  frames(1);
  win();
  EXPECT_EQ(progress(), "000 at 1");
  comeAs("Ann");
  EXPECT_EQ(progress(), "330 at 3");
}

TEST_F(ProgressTest, NoAnswerTakesAWinThatTheServiceHasNotConfirmed) {
  const std::pair<const char*, const char*> cases[] = {{"", "02!0 at 3"},    {"11", "12!0 at 3"},
                                                       {"12", "120 at 3"},   {"031", "031 at 4"},
                                                       {"141", "32!0 at 3"}, {"1x", "32!0 at 3"}};
  for (const auto& [answer, expected] : cases) {
    for (const auto& [number, stars] : {std::pair{1, 3}, {2, 2}, {3, 0}}) level(number)->starRating = stars;
    level(2)->NeedToUpdateServer = true;
    campaign().CurrentLevel = 3;
    MainApplication::mApp->logicForUpdatingStars({answer});
    EXPECT_EQ(progress(), expected) << answer;
  }
}

TEST_F(ProgressTest, AChangedTagBringsTheNewFileAndAWinDuringItsDownloadStays) {
  publish(renamedFile(), "next");
  begin(level(1));
  core().getSinglePLayerCampaignInfo();
  until([] { return MainApplication::mApp->isXmlNew || tag() == "next"; });
  mode().OnWin();
  until([] { return level(1)->gameModeName == "Hurry"; });
  roundTrip();
  startAnew();
  roundTrip();
  EXPECT_EQ(level(1)->gameModeName, "Hurry");
  EXPECT_EQ(progress(), "300 at 2");
  EXPECT_EQ(tag(), "next");
  EXPECT_FALSE(std::filesystem::exists(downloadedLevelFile()));
}

TEST_F(ProgressTest, ANewFileReachesEachAccountWithItsNextLogin) {
  comeAs("Ann");
  comeAs("");
  publish(renamedFile(), "next");
  sync();
  until([] { return level(1)->gameModeName == "Hurry"; });
  comeAs("Ann");
  until([] { return level(1)->gameModeName == "Hurry"; });
}

TEST_F(ProgressTest, ADownloadThatEndsDuringALoadOrBeforeAKillIsRead) {
  winLevel(1);
  XMLHelper::ParseData();
  replaceFile(downloadedLevelFile(), renamedFile());
  core().FireOnNewXmlDownloaded();
  frames(1);
  EXPECT_EQ(level(1)->gameModeName, "Hurry");

  replaceFile(downloadedLevelFile(), replaceAll(renamedFile(), "Hurry", "Run"));
  startAnew();
  EXPECT_EQ(level(1)->gameModeName, "Run");
  EXPECT_THAT(progress(), MatchesRegex("3!?00 at 2"));
}

TEST_F(ProgressTest, ABrokenFileOrAnEmptyTagChangesNothing) {
  winLevel(1);
  publish(renamedFile(), "");
  sync();
  EXPECT_FALSE(MainApplication::mApp->isXmlNew);
  publish(replaceAll(renamedFile(), "<levelnumber>60<", "<levelnumber>6<"), "broken");
  sync();
  until([] { return !MainApplication::mApp->isXmlNew; });
  EXPECT_THAT(logged.wait(0), Contains(HasSubstr("level 60")));
  startAnew();
  EXPECT_EQ(level(1)->gameModeName, "Beat the Clock");
  EXPECT_EQ(tag(), AppData::LEVEL_DEFAULT_HASH_ID());
  EXPECT_EQ(progress(), "300 at 2");
}

TEST_F(ProgressTest, AWinThatCanNotBeSavedIsShownAndOutlastsALogin) {
  cut();
  std::filesystem::remove(campaignCacheFile());
  std::filesystem::create_directories(campaignCacheFile() / "in the way");
  winLevel(1);
  EXPECT_TRUE(shown("LevelResult"));
  EXPECT_THAT(logged.wait(0), Contains(HasSubstr("guests.localhost couldn't be saved")));
  logInAgain();
  EXPECT_EQ(progress(), "300 at 2");
}

TEST_F(ProgressTest, ASkipCostsDiamondsOnceAndIsSavedAtOnce) {
  const auto skip = [this] {
    core().SkipLevelData();
    roundTrip();
    const std::string told = dialog();
    dialogs().HideAllDialogs();
    return std::to_string(core().CurrentUser->gems()) + " " + told;
  };
  const int before = core().CurrentUser->gems();
  EXPECT_EQ(skip(), std::to_string(before - 10) + " ");
  startAnew();
  EXPECT_EQ(progress(), "000 at 2");
  roundTrip();
  EXPECT_EQ(progress(), "000 at 2");

  navigator().singlePlayerCampaignInfoRecievedFromUI = level(1);
  EXPECT_EQ(skip(), std::to_string(before - 10) + " ") << "the question was about the first level";
  campaign().CurrentLevel = 1;
  EXPECT_EQ(skip(), std::to_string(before - 10) + " SKIP LEVEL: You have passed this level already.");
  sync();
  const Jid me = core().MyId();
  service.run([&] { services->pay(me, {.gems = 19 - before}, "Balance"); });
  navigator().singlePlayerCampaignInfoRecievedFromUI = level(2);
  EXPECT_EQ(skip(), "9 SKIP LEVEL: You need 10 diamonds to skip this level.");
  EXPECT_EQ(progress(), "000 at 2");
}

}  // namespace
}  // namespace carrom
