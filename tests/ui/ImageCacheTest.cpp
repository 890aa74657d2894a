/*
 * Runs the image cache against a small web server on this machine and a temporary folder, and
 * checks the pictures, the files and the number of requests. load draws frames until its callback
 * has come, since the answer arrives later than the call. restart replaces the engine but keeps
 * the folder, so what is loaded afterwards without a new request came from the files.
 */
#include "ui/ImageCache.h"

#include <gtest/gtest.h>

#include "LoopbackServer.h"
#include "TemporaryFolder.h"
#include "engine/system/LateFiles.h"
#include "engine/system/Storage.h"
#include "ui/CachePath.h"
#include "ui/Fetch.h"

using namespace carrom;

namespace {

class ImageCacheTest : public testing::Test {
 protected:
  ImageCacheTest() { setDataDirectory(folder / "data"); }
  // Runs while the members still live, so the folder is there until the files are finished.
  ~ImageCacheTest() override { engine::finishFiles(); }

  std::string answer(const std::string& request) {
    ++requests;
    // The space after the path ends it, so a longer path with the same start doesn't match.
    const auto is = [&](const std::string& path) { return request.starts_with("GET /" + path + " "); };
    if (is("small")) return LoopbackServer::reply("200 OK", small);
    if (is("large")) return LoopbackServer::reply("200 OK", large);
    if (is("words")) return LoopbackServer::reply("200 OK", "<html>no picture</html>");
    if (is("cut")) return "HTTP/1.1 200 OK\r\nContent-Length: 9999\r\n\r\n" + large;
    // The body is a proper picture, so only the status can make this load fail.
    return LoopbackServer::reply("404 Not Found", large);
  }
  // Has no time limit: a condition that never comes true keeps the test here.
  void runUntil(const std::function<bool()>& done) {
    while (!done()) {
      engine->frame(0.01f);
      std::this_thread::yield();
    }
  }
  CachedImage load(const ImageSource& source) {
    std::optional<CachedImage> got;
    ImageCache::load(source, Object::create("owner").add<Component>(), [&](auto& image) { got = image; });
    runUntil([&] { return got.has_value(); });
    return *got;
  }
  void restart() {
    engine::finishFiles();
    // The old engine is destroyed before the new one is built, so two never exist at once.
    engine.emplace();
  }

  TemporaryFolder folder;
  // The pictures and the count stand before the server, whose handler uses them, and so outlive
  // it.
  const std::string small = Texture(2, 2).toPng(), large = Texture(8, 8).toPng();
  std::atomic<int> requests = 0;
  LoopbackServer server{[this](const std::string& request) { return answer(request); }};
  std::optional<Engine> engine{std::in_place};
};

TEST_F(ImageCacheTest, APictureIsFetchedAgainOnlyWhenItsAddressChanges) {
  EXPECT_TRUE(load(ImageSource::named("Cup", server / "small")).inFile);
  EXPECT_EQ(readFile(folder / "data/Cup.png"), small);
  EXPECT_EQ(readFile(folder / "data/Cup.txt"), server / "small");
  restart();
  EXPECT_EQ(load(ImageSource::named("Cup", server / "small")).texture->width(), 2);
  EXPECT_EQ(requests, 1);
  EXPECT_EQ(load(ImageSource::named("Cup", server / "large")).texture->width(), 8);
  EXPECT_EQ(readFile(folder / "data/Cup.png"), large);
}

TEST_F(ImageCacheTest, AFailureLeavesTheOldPicture) {
  load(ImageSource::named("Cup", server / "small"));
  replaceFile(folder / "secret.png", large);
  for (const std::string& url :
       {server / "missing", server / "words", server / "cut", "file://" + (folder / "secret.png").string()}) {
    EXPECT_FALSE(load(ImageSource::named("Cup", url))) << url;
    EXPECT_EQ(readFile(folder / "data/Cup.png"), small) << url;
    // The address must stay with the old picture; otherwise the next load would take that picture
    // for the one at the new address.
    EXPECT_EQ(readFile(folder / "data/Cup.txt"), server / "small") << url;
  }
}

TEST_F(ImageCacheTest, ADamagedFileIsFetchedAgain) {
  load(ImageSource::named("Cup", server / "small"));
  restart();
  // The address beside it still matches, so only the cut content can cause the new download.
  replaceFile(folder / "data/Cup.png", small.substr(0, 20));
  EXPECT_TRUE(load(ImageSource::named("Cup", server / "small")));
  EXPECT_EQ(readFile(folder / "data/Cup.png"), small);
}

TEST_F(ImageCacheTest, ANameFromOutsideTouchesNoOtherFile) {
  for (const std::string name : {"../x", "..", "/tmp/x", "a/b", "a\\b", "", ".hidden", "PDM", "logs",
                                 "Banner", "ShapeName", "player_avatar", "preferences.json"})
    EXPECT_FALSE(cachePath(name, ".txt")) << name;
  // The length is given because the literal alone would end at the zero and leave just "a".
  EXPECT_FALSE(cachePath(std::string("a\0b", 3), ".png"));
  EXPECT_FALSE(cachePath(std::string(300, 'a'), ".png"));
  EXPECT_EQ(cachePath("Mr. Queen", ".png"), folder / "data/Mr. Queen.png");
  // "logs" is refused above but allowed here: that name is taken only in the data folder.
  EXPECT_EQ(cachePath("logs", ".png", folder / "faces"), folder / "faces/logs.png");

  // A refused name costs only the file; the picture is still shown.
  const CachedImage shown = load(ImageSource::named("../x", server / "small"));
  EXPECT_TRUE(shown && !shown.inFile);
  EXPECT_FALSE(std::filesystem::exists(folder / "x.png"));
}

TEST_F(ImageCacheTest, WidgetsShareOneDownloadAndShowTheLastThatWasAskedFor) {
  const auto widget = [] { return Ref<Picture>(Object::createWidget("picture", {}).add<Picture>()); };
  const auto gone = widget(), first = widget(), second = widget(), reused = widget();
  ImageCache::show(*gone, ImageSource::named("Gone", server / "small"));
  for (const auto& picture : {first, second, reused})
    ImageCache::show(*picture, ImageSource::at(server / "small"));
  // Its download is already asked for and must still end in Gone.png, though nobody is left to
  // show it.
  gone->object().destroy();
  // The later, empty request must win over the picture that is still on its way to this widget.
  ImageCache::show(*reused, ImageSource::at(""));
  runUntil([&] { return first->texture && second->texture; });
  EXPECT_EQ(requests, 1);
  EXPECT_EQ(first->texture, second->texture);
  EXPECT_FALSE(reused->texture);
  EXPECT_EQ(readFile(folder / "data/Gone.png"), small);
}

TEST_F(ImageCacheTest, AFileBeyondItsCapDoesNotCome) {
  struct Asker : Component {
    std::optional<Fetched> got;
    Sequence ask(std::string url, std::size_t largest) { got = co_await fetch(url, largest); }
  };
  // One byte below the size of the picture must fail and the exact size must pass, so the cap
  // itself is allowed.
  for (const std::size_t largest : {large.size() - 1, large.size()}) {
    auto& asker = Object::create("asker").add<Asker>();
    asker.start(asker.ask(server / "large", largest));
    runUntil([&] { return asker.got.has_value(); });
    EXPECT_EQ(static_cast<bool>(*asker.got), largest == large.size());
  }
}

}  // namespace
