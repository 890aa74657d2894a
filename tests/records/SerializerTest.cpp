/*
 * Saves records to files and loads them back, whole, damaged or of the wrong type. campaign builds
 * a record with nested maps, empty lists and a world referred to twice; bytesOf gives its bytes,
 * which the tests compare, cut or damage. What can't be loaded comes back as an empty handle, and
 * its file is renamed.
 */
#include "records/Serializer.h"

#include <gtest/gtest.h>

#include <fstream>
#include <random>

#include "TemporaryFolder.h"
#include "base/Log.h"
#include "engine/system/Storage.h"
#include "records/CampaignRecords.h"
#include "records/Friend.h"

using namespace carrom;

namespace {

using Level = SinglePlayerCampaignInfoData;

Handle<SinglePlayerCampaignInfo> campaign() {
  const auto level = make<Level>();
  level->mode_id = 11;
  level->gameModeName = "पॉकेट";
  level->starRating = 3;
  level->raylength = 17.5f;
  // Empty lists are among the values here and below, since a pocket without entries must come back
  // as such and not disappear.
  level->ArrayOfPotsActive = {{1, {2, 3}}, {7, {}}};
  level->ArrayOfTimersForPockets = {30, -1};
  level->DictionaryOfPotsAssociatedWithCarromens = {{4, {2, 1}}};
  level->regionBeanData = {{{5, {{"white", 1}, {"queen", 2}}}, {6, {}}}};
  level->NeedToUpdateServer = true;
  level->ModeType = SinglePlayerCampaignGameType::POCKET_SHOT_POT_TIMER;

  const auto world = make<SinglePlayerCampaignWorld>();
  world->worldNumber = 1;
  // The second level has nothing but its defaults.
  world->LevelDataList = Handles<Level>{level, make<Level>()};

  const auto all = make<SinglePlayerCampaignInfo>();
  all->World = Handles<SinglePlayerCampaignWorld>{world};
  // The same handle as in World, so the file has to express that both are one object.
  all->WorldUpdate = {world};
  // A length of 200 doesn't fit in seven bits, so writing it as one signed byte would show.
  all->HashKey = std::string(200, 'h');
  all->AllModeDescriptionData = AllModeDescription{{{1, "Pot them all"}}};
  all->CurrentLevel = 2;
  return all;
}

std::string bytesOf(const SinglePlayerCampaignInfo& record, const TemporaryFolder& folder) {
  // The same file is overwritten at each call, which is harmless because its bytes are returned
  // before the next.
  Serializer::Save(folder / "bytes", record);
  return engine::readFile(folder / "bytes").value();
}

}  // namespace

TEST(Serializer, TheCampaignComesBackWithAllLevelsAndSharedWorlds) {
  const TemporaryFolder folder;
  const auto saved = campaign();
  Serializer::Save(folder / "c", *saved);
  const auto loaded = Serializer::Load<SinglePlayerCampaignInfo>(folder / "c");
  ASSERT_TRUE(loaded);
  EXPECT_EQ(loaded->HashKey, saved->HashKey());
  EXPECT_EQ(loaded->CurrentLevel, 2);
  EXPECT_EQ(loaded->AllModeDescriptionData, saved->AllModeDescriptionData());
  ASSERT_EQ(loaded->World().size(), 1u);
  EXPECT_EQ(loaded->World()[0], loaded->WorldUpdate.at(0)) << "one world, referred to twice";

  const auto& level = *loaded->World()[0]->LevelDataList().at(0);
  EXPECT_EQ(level.gameModeName, "पॉकेट");
  EXPECT_EQ(level.raylength, 17.5f);
  EXPECT_EQ(level.ArrayOfPotsActive, (std::map<int, std::vector<int>>{{1, {2, 3}}, {7, {}}}));
  EXPECT_EQ(level.ArrayOfTimersForPockets, (std::vector<int>{30, -1}));
  EXPECT_EQ(level.DictionaryOfPotsAssociatedWithCarromens.at(4).numberOfWhiteCarromenRestricted, 2);
  EXPECT_EQ(level.regionBeanData.regionBeanlist.at(0).carromenPositionsData.at(1).carromenType, "queen");
  EXPECT_EQ(level.ModeType, SinglePlayerCampaignGameType::POCKET_SHOT_POT_TIMER);
  // Equal bytes also cover the saved fields that aren't checked one by one above.
  EXPECT_EQ(bytesOf(*loaded, folder), bytesOf(*saved, folder)) << "nothing else was lost either";
}

TEST(Serializer, TheUserComesBack) {
  const TemporaryFolder folder;
  CurrentUser user(Gender::Female, "Asha", "7");
  user.SetJid("fb_7@players/Carrom");
  user.Money = 5'000'000'000;
  user.gems = 10;
  // The length is given because the text begins with a zero byte, at which a plain C string would
  // end.
  user.AvatarImage = make<const std::string>(std::string("\0png", 4));
  Serializer::Save(folder / "u", user);
  const auto loaded = Serializer::Load<CurrentUser>(folder / "u");
  ASSERT_TRUE(loaded);
  EXPECT_EQ(loaded->FriendName, "Asha");
  EXPECT_EQ(loaded->FriendJid, user.FriendJid());
  EXPECT_EQ(loaded->Money, 5'000'000'000);
  EXPECT_EQ(loaded->Gender, Gender::Female);
  EXPECT_EQ(*loaded->AvatarImage(), std::string("\0png", 4));
}

TEST(Serializer, WhatCannotBeLoadedIsNoneAndIsKeptUnderAnotherName) {
  const TemporaryFolder folder;
  EXPECT_FALSE(Serializer::Load<CurrentUser>(folder / "none"));
  // A missing file is no damaged one: nothing is created under the other name.
  EXPECT_TRUE(std::filesystem::is_empty(folder.path));

  const auto whole = bytesOf(*campaign(), folder);
  for (const std::string& bytes :
       {std::string(), whole.substr(0, whole.size() / 2), whole}) {  // the last isn't a user
    // The unnamed stream closes at the end of the statement, so the bytes are in the file before
    // Load opens it.
    std::ofstream(folder / "u", std::ios::binary) << bytes;
    EXPECT_FALSE(Serializer::Load<CurrentUser>(folder / "u"));
    EXPECT_FALSE(std::filesystem::exists(folder / "u"));
    // The damaged file keeps its exact bytes, even when it is empty.
    EXPECT_EQ(engine::readFile(folder / "u.damaged"), bytes);
  }

  // Bytes after the end of the record are ignored.
  std::ofstream(folder / "c", std::ios::binary) << whole << "what an older and longer file left behind";
  EXPECT_TRUE(Serializer::Load<SinglePlayerCampaignInfo>(folder / "c"));
}

TEST(Serializer, TellsWhatDoesNotFit) {
  const TemporaryFolder folder;
  const auto saved = campaign();
  // The enumeration can hold 99 though no name belongs to it, so saving works and the loading has
  // to object.
  saved->World()[0]->LevelDataList().at(0)->ModeType = SinglePlayerCampaignGameType{99};
  Serializer::Save(folder / "c", *saved);
  std::string told;
  setLog([&](const std::string& line) { told += line; });
  EXPECT_FALSE(Serializer::Load<SinglePlayerCampaignInfo>(folder / "c"));
  // The log refers to the local text and must let go of it before the test ends.
  setLog({});
  EXPECT_NE(told.find("SinglePlayerCampaignInfoData.ModeType: 99 is no SinglePlayerCampaignGameType"),
            told.npos)
      << told;
}

TEST(Serializer, DamagedBytesNeverDoHarm) {
  const TemporaryFolder folder;
  const auto whole = bytesOf(*campaign(), folder);
  // A fixed seed damages the same bytes in each run, so a failure can be repeated.
  std::mt19937 random(7);
  int loaded = 0;
  for (int round = 0; round < 600; ++round) {
    auto bytes = whole;
    // One to four places are damaged: one in round 0, four in round 3.
    for (int i = 0; i <= round % 4; ++i) {
      const auto at = random() % bytes.size();
      // Every third round writes four bytes that read, lowest first, as 2147483647, a huge count
      // if they hit one. Close to the end fewer than four are replaced, and the file grows.
      if (round % 3 == 0)
        bytes.replace(at, 4, "\xff\xff\xff\x7f", 4);
      else
        bytes[at] = static_cast<char>(random());
    }
    std::ofstream(folder / "c", std::ios::binary) << bytes;
    if (const auto one = Serializer::Load<SinglePlayerCampaignInfo>(folder / "c")) {
      ++loaded;
      // Saving goes through all that was loaded, so a broken value inside would show here even if
      // loading let it pass.
      Serializer::Save(folder / "again", *one);
    }
  }
  EXPECT_GT(loaded, 0) << "some damage is only another number";
}
