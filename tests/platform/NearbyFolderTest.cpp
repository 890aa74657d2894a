/*
 * Lets several phones publish themselves in shared folders and checks whom they find and lose. A
 * Device gathers what its phone calls back, each entry being the callback's name with its text.
 * aSecondLater moves the clock, steps that one phone and hands over the list, emptying it. An
 * expectation therefore covers what the device was told since it was last asked.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "base/Clock.h"
#include "platform/Phone.h"

using namespace carrom;
using ::testing::AllOf;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
namespace fs = std::filesystem;

namespace {

struct Device {
  Phone phone;
  std::vector<std::string> told;
  // Declared last, so the listeners go before the list they write to.
  Subscriptions listeners;

  Device(const fs::path& folder, const std::string& address) {
    stepClockByHand();
    for (const std::string name :
         {"NearByPublishedSuccess", "NearByPublishedFailed", "onNearByFriendFound", "onNearByFriendLost"})
      listeners += phone.listen(name, [this, name](const std::string& text) { told.push_back(name + text); });
    phone.findNearbyIn(folder);
    publish(address);
  }
  void publish(const std::string& address) {
    phone.call("SetupNeaerbyClient", {address, "hash", "A \"name\"", "40", "900", "3"});
  }
  std::vector<std::string> aSecondLater() {
    // The clock is common to all devices, but only this phone takes a step; the others notice
    // changes at their own.
    advanceClock(1000);
    phone.step();
    return std::exchange(told, {});
  }
};

auto found(const char* address) { return AllOf(HasSubstr("onNearByFriendFound"), HasSubstr(address)); }
auto lost(const char* address) { return AllOf(HasSubstr("onNearByFriendLost"), HasSubstr(address)); }

}  // namespace

TEST(NearbyFolderTest, GamesInOneFolderFindEachOtherAndLoseWhoLeaves) {
  const TemporaryFolder home;
  Device ann(home / "near", "ann@guests"), bob(home / "near", "bob@guests"),
      far(home / "other", "far@guests");
  // The exact list also shows that ann isn't told of herself, nor of far in the other folder. The
  // quotes in the name arrive escaped.
  EXPECT_THAT(ann.aSecondLater(),
              ElementsAre("NearByPublishedSuccess",
                          R"(onNearByFriendFound{"mHash":"hash","mLevel":"3","mXP":"40","mchips":"900",)"
                          R"("mplayerID":"bob@guests","mplayerName":"A \"name\""})"));
  // Publishing the same again is no news to those who have found him.
  bob.publish("bob@guests");
  EXPECT_THAT(ann.aSecondLater(), IsEmpty());

  ann.phone.call("disconnectGoogleApiClient");
  // Bob takes his first step only now, when ann has already left, so he must not find her.
  EXPECT_THAT(bob.aSecondLater(), Not(Contains(found("ann"))));
  ann.publish("ann@guests");
  // Leaving makes ann forget whom she had found: bob is reported to her anew.
  EXPECT_THAT(ann.aSecondLater(), ElementsAre("NearByPublishedSuccess", found("bob")));
  bob.phone.call("disconnectGoogleApiClient");
  EXPECT_THAT(ann.aSecondLater(), ElementsAre(lost("bob")));
}

TEST(NearbyFolderTest, WhatAKilledGameLeftBehindIsReportedLostAndRemoved) {
  const TemporaryFolder home;
  std::optional<Device> bob(std::in_place, home / "near", "bob@guests");
  // Bob alone has published so far, so the first entry is his file. It must be looked up before
  // ann adds hers.
  const fs::path file = fs::directory_iterator(home / "near")->path();
  Device ann(home / "near", "ann@guests");
  ann.aSecondLater();
  // A second name keeps the file alive when bob's orderly end removes the first. Renamed back, it
  // lies there as if he had been killed.
  fs::create_hard_link(file, home / "kept");
  bob.reset();
  fs::rename(home / "kept", file);
  EXPECT_THAT(ann.aSecondLater(), ElementsAre(lost("bob")));
  EXPECT_FALSE(fs::exists(file));
}

TEST(NearbyFolderTest, NothingIsPublishedWhereOthersCanLook) {
  const TemporaryFolder home;
  fs::create_directory(home / "open");
  fs::permissions(home / "open", fs::perms::all);
  // The link leads to a folder that exists, yet publishing through it is refused as well.
  fs::create_directory_symlink(home.path, home / "link");
  for (const char* name : {"open", "link"})
    EXPECT_THAT(Device(home / name, "ann@guests").aSecondLater(),
                ElementsAre(HasSubstr("NearByPublishedFailed")));
  EXPECT_TRUE(fs::is_empty(home / "open"));
}
