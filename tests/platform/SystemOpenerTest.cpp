/*
 * Checks which argument the started program receives and how its failure comes back. The script
 * writes to a file beside itself and ends with code 3; the opener's steps then raise notOpened,
 * whose handler puts the link into failed. The test waits for that before it reads the file.
 */
#include "platform/SystemOpener.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "TemporaryFolder.h"
#include "engine/system/Storage.h"

using namespace carrom;

namespace {

// In the place of the desktop's program stands one that writes down its arguments, and fails.
class SystemOpenerTest : public testing::Test {
 protected:
  TemporaryFolder folder;
  const std::filesystem::path program = folder / "opener";
  Event<const std::string&> notOpened;
  std::vector<std::string> failed;

  SystemOpenerTest() {
    // Each argument gets its own angle brackets, so a link torn into two words would show as two
    // pairs.
    engine::replaceFile(program, "#!/bin/sh\nprintf '<%s>' \"$@\" > \"$0.got\"\nexit 3\n");
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    notOpened.add([this](const std::string& url) { failed.push_back(url); });
  }
};

}  // namespace

TEST_F(SystemOpenerTest, HandsOverALinkAsOneWordAndTellsWhenNothingHasOpenedIt) {
  // The last link shows what is encoded: space, backquote, dollar, line break and both quotes. The
  // %20 and & of the others stay as they are.
  const std::pair<std::string, std::string> cases[] = {
      {"https://a.test/x?y=1&z=%20#top", "<https://a.test/x?y=1&z=%20#top>"},
      {"market://details?id=a", "<market://details?id=a>"},
      {"mailto:help@a.test?subject=A%20B", "<mailto:help@a.test?subject=A%20B>"},
      {"http://a.test/ --new `id` $x\n'\"", "<http://a.test/%20--new%20%60id%60%20%24x%0A%27%22>"}};
  SystemOpener opener(notOpened, program);
  for (const auto& [url, got] : cases) {
    ASSERT_TRUE(opener.open(url));
    // Two minutes are only the limit; the loop ends as soon as a failure is told.
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(2);
    for (; failed.empty() && std::chrono::steady_clock::now() < end; opener.step())
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // The event names the link as it was given, not in its encoded form.
    EXPECT_EQ(std::exchange(failed, {}), std::vector{url});
    EXPECT_EQ(engine::readFile(folder / "opener.got").value_or(""), got);
  }
}

TEST_F(SystemOpenerTest, OpensNothingWithoutItsProgramNorAnOption) {
  EXPECT_FALSE(SystemOpener(notOpened, folder / "missing").open("https://a.test"));
  // A text that begins with a dash could be taken by the program for an option.
  EXPECT_FALSE(SystemOpener(notOpened, program).open("--manual"));
}
