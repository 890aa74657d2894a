#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Programs.h"
#include "TemporaryFolder.h"
#include "engine/system/FileLock.h"

using namespace carrom::testing;
using ::testing::AllOf;
using ::testing::HasSubstr;

TEST(Profile, AGameThatFindsItInUseSaysSoAndEnds) {
  const TemporaryFolder folder;
  ASSERT_TRUE(engine::lockForThisProgram(folder / "lock"));
  Program game({"carrom", "--no-window", "--profile", folder.path}, folder / "output.txt");
  EXPECT_EQ(game.end(), 1);
  EXPECT_THAT(game.said(),
              AllOf(HasSubstr("already open"), HasSubstr(folder.path), HasSubstr("--profile DIR")));
}
