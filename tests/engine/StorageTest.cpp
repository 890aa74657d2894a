/*
 * Checks how preferences, plain files and protected texts come through restarts, damage and failed
 * writes, each test in a temporary folder of its own. A file is written under its name with ".new"
 * behind it first, so the tests put a folder or a pipe there to make a write fail or hang. For
 * writes that happen later, readFile gives the newest text at once, and an old file must not pass
 * for a newer text that was never written.
 */
#include "engine/system/Storage.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <fstream>

#include "TemporaryFolder.h"
#include "engine/system/LateFiles.h"

using namespace engine;

TEST(Storage, PreferencesAreThereAgainAfterARestart) {
  const TemporaryFolder folder;
  const auto file = folder / "profile" / "preferences.json";
  {
    // The scope closes before the file is opened again, so all values have to be on disk once this
    // object is destroyed.
    Preferences first(file);
    first.setInt("whole", -7);
    first.setFloat("part", 0.1f);
    first.setText("text", "शतरंज \"|\"\n");
    first.setText("gone", "x");
    first.remove("gone");
    EXPECT_EQ(first.getInt("text", 3), 3) << "another kind of value";
  }
  Preferences again(file);
  EXPECT_EQ(again.getInt("whole"), -7);
  EXPECT_EQ(again.getFloat("part"), 0.1f);
  EXPECT_EQ(again.getText("text"), "शतरंज \"|\"\n");
  EXPECT_EQ(again.getText("gone", "none"), "none");
}

TEST(Storage, DamagedPreferencesAreSetAsideAndStartAnew) {
  const TemporaryFolder folder;
  std::ofstream(folder / "p") << "{\"a\": 1, \"b";
  {
    Preferences preferences(folder / "p");
    // Nothing is picked out of the damaged file, not even the entry that was complete.
    EXPECT_FALSE(preferences.has("a"));
    preferences.setInt("a", 2);
  }
  EXPECT_EQ(Preferences(folder / "p").getInt("a"), 2);
  EXPECT_EQ(readFile(folder / "p.damaged"), "{\"a\": 1, \"b");
}

TEST(Storage, AFileThatCannotBeReplacedStaysAsItWas) {
  const TemporaryFolder folder;
  replaceFile(folder / "f", "old");
  std::filesystem::create_directory(folder / "f.new");  // stands in the way
  EXPECT_THROW(replaceFile(folder / "f", "new"), std::system_error);
  EXPECT_EQ(readFile(folder / "f"), "old");
}

TEST(Storage, AFileThatIsWrittenLaterReadsAsItWillBe) {
  const TemporaryFolder folder;
  const auto text = [](const char* content) { return std::make_shared<const std::string>(content); };
  replaceFile(folder / "f", "old");
  replaceFileLater(folder / "f", text("new"));
  const auto last = replaceFileLater(folder / "f", text("newest"));
  EXPECT_EQ(readFile(folder / "f"), "newest");
  EXPECT_TRUE(last.get());
  EXPECT_EQ(readFile(folder / "f"), "newest");

  // The first and the third write share one pointer. If the end of the first were taken for that
  // of the third, a read could give the text between them, or the file as it is at that moment.
  const auto twice = text("twice");
  replaceFileLater(folder / "f", twice);
  replaceFileLater(folder / "f", text("between"));
  const auto again = replaceFileLater(folder / "f", twice);
  while (again.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
    ASSERT_EQ(readFile(folder / "f"), "twice");

  std::filesystem::create_directory(folder / "f.new");  // stands in the way
  EXPECT_FALSE(replaceFileLater(folder / "f", text("lost")).get());
  finishFiles();
  EXPECT_FALSE(readFile(folder / "f")) << "the old one would be taken for the new one";
}

TEST(Storage, AtTheEndNoOldFileStaysInThePlaceOfOneThatIsNotWritten) {
  const TemporaryFolder folder;
  const auto text = [](const char* content) { return std::make_shared<const std::string>(content); };
  for (const char* name : {"changed", "same"}) replaceFile(folder / name, "old");
  // Opening a pipe to write blocks until somebody opens it to read. This holds the writer at the
  // first file, so that the two behind it are still waiting when dropFiles() is called.
  ASSERT_EQ(mkfifo((folder / "slow.new").c_str(), 0600), 0);  // who writes there waits for a reader
  replaceFileLater(folder / "slow", text("new"));
  // This text is on disk already, so the file is right even when the write is dropped, and it may
  // stay.
  replaceFileLater(folder / "same", text("old"));
  const auto last = replaceFileLater(folder / "changed", text("new"));

  // Declared before the thread, so it is destroyed after the thread has been joined, and the pipe
  // keeps its reader until then.
  std::fstream reader;
  std::jthread slow([&] {
    last.wait_for(std::chrono::seconds(10));  // until it is dropped
    reader.open(folder / "slow.new");
  });
  // Dropping the waiting writes makes the last result ready. That wakes the thread, which opens
  // the pipe and lets the blocked write go on.
  dropFiles();
  EXPECT_FALSE(readFile(folder / "changed"));
  EXPECT_EQ(readFile(folder / "same"), "old");
}

TEST(Storage, ProtectedTextsAreUnreadableForOthersAndWhenTamperedWith) {
  const TemporaryFolder folder;
  ProtectedStore store(folder / "s");
  store.write("token", "sesame");
  store.write("other", "");
  EXPECT_EQ(ProtectedStore(folder / "s").read("token"), "sesame");
  // An empty text is told apart from one that was never written.
  EXPECT_EQ(store.read("other"), "");
  EXPECT_EQ(store.read("none"), std::nullopt);

  for (const char* name : {"token", "key"}) {
    struct stat status {};
    ASSERT_EQ(stat((folder / "s" / name).c_str(), &status), 0);
    // The mask leaves the permission bits only: the owner may read and write, nobody else
    // anything.
    EXPECT_EQ(status.st_mode & 0777, 0600u) << name;
    EXPECT_EQ(readFile(folder / "s" / name)->find("sesame"), std::string::npos) << name;
  }

  // The content is untouched, but a text is bound to the name it was written under, so it can't be
  // read as another one.
  std::filesystem::rename(folder / "s" / "token", folder / "s" / "other");
  ProtectedStore again(folder / "s");
  EXPECT_EQ(again.read("other"), std::nullopt) << "a text under another name";
  again.write("other", "x");
  again.remove("other");
  EXPECT_EQ(again.read("other"), std::nullopt);
}
