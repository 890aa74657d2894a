/*
 * Tests what the core knows about other people: friends, their pictures, players nearby,
 * leaderboards and the pictures of events. Results are either produced by the service and a guest
 * or put straight into the core's queue, and the tests then compare the stores, the files on disk
 * and the requests that were sent. A picture can come from memory, from the avatar or opponent
 * folder, by a card request or from the web, so counting requests is as important as the picture
 * itself. Folders and settings outlive a single test, so the fixture clears or restores them.
 */
#include <ctime>

#include "LoopbackServer.h"
#include "app/SocialPicture.h"
#include "engine/drawing/Texture.h"
#include "engine/system/LateFiles.h"
#include "game/ServedGame.h"
#include "records/AppData.h"
#include "scene/Faces.h"
#include "shell/LoginActivity.h"
#include "social/legacy/InviteFriendsPanel.h"
#include "support/Guest.h"
#include "ui/ImageCache.h"

using namespace carrom;
using carrom::testing::Guest;
using enum CallbackMessages;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::SizeIs;
namespace fs = std::filesystem;

namespace {

using Texts = std::vector<std::string>;

// Pictures are told apart by their width.
PictureBytes pictureOf(int width) {
  return make<const std::string>(Texture(width, 8, {9, 9, 9, 255}).toPng());
}
// A missing picture has width 0, so one comparison covers both whether there is a picture and
// which one it is.
int pictureWidth(const PictureBytes& picture) {
  return picture ? ImageCache::textureOf(picture)->width() : 0;
}
int pictureWidth(const fs::path& file) {
  const auto bytes = readFile(file);
  return bytes ? Texture::fromBytes(*bytes)->width() : 0;
}

class PeopleTest : public ServedGame {
 protected:
  PeopleTest() {
    // Pictures requested by the login must be in before the folders are emptied, or they would be
    // written into them afterwards.
    untilPicturesHaveCome();
    for (const auto& folder : {avatars, opponents}) clear(folder);
    heard_ += core().OnNewFriendOnline.listen(
        [this](const Handle<Friend>& one) { heard.push_back(one->FriendName() + " " + one->getStatus()); });
  }
  ~PeopleTest() override {
    // Settings are kept beyond the test, so those that some tests change are put back for the next
    // ones.
    settings().NearbyEnable = false;
    setSetting("social_lookup_address", "/social/");
  }

  static void clear(const fs::path& folder) {
    // A write that is still waiting would bring the folder back after its removal.
    finishFiles();
    fs::remove_all(folder);
  }
  template <class... Args>
  void tell(CallbackMessages kind, Args... args) {
    core().BeginInvoke(kind, std::move(args)...);
    // The callers check the effects right after tell(), so the queued result has to be handed on
    // here and not at some later frame.
    core().ApplicationPause(false);
  }
  void pictureComes(const std::string& id, const PictureBytes& picture, const std::string& hash = "h1") {
    untilPicturesHaveCome();  // else it would be taken for the answer to a request that is on its way
    tell(MSG_FRIEND_VCARD, FriendVCardEventArgs{id, hash, "", picture});
    // Decoding runs in the background. Once it is done, one more frame lets those who wait for the
    // picture take it.
    until([&] { return ImageCache::decode(picture).await_ready(); });
    frames(1);
  }
  Handle<Friend> befriend(const std::string& id) {
    tell(MSG_FRIEND_LIST, std::vector{FriendInfo{id, id, id + "@guests", "", {}, 0, 1, "online"}}, true);
    return core().FriendStore.GetFriend(id);
  }
  void phoneSays(const std::string& name, const std::string& text) {
    platform.phone.callBack(name, text);
    frames(1);
  }
  // The experience is inserted as raw JSON, so a caller has to bring the quotes along, as the
  // default does.
  static std::string profileOf(const std::string& address, const std::string& xp = "\"40\"") {
    return R"({"mplayerName":"Near","mHash":"","mXP":)" + xp +
           R"(,"mchips":"5000000000","mLevel":3,"mplayerID":")" + address + "\"}";
  }
  static void playAgainst(const std::string& id) {
    // The opponent gets a new record without a picture, so a face that shows up was found by the
    // core and not left over from an earlier match.
    core().opponentPlayer = make<CarromPlayer>(make<Friend>(Gender::Unknown, id, id, id + "@guests/Carrom"));
    core().SetOppImage();
  }
  static LeaderboardItemInfoList rowsOf(const std::vector<std::pair<std::string, std::string>>& players) {
    LeaderboardItemInfoList rows;
    for (const auto& [address, hash] : players) {
      auto& row = *rows.emplace_back(make<LeaderboardItemInfo>());
      row.JidStr = address;
      row.Hash = hash;
      // Each row has money and a level that differ from the user's, so a value that spreads from a
      // row to the wrong record is noticed.
      row.Money = "777";
      row.level = "6";
    }
    return rows;
  }
  long timesAskedFor(const std::string& id) {
    untilPicturesHaveCome();
    return std::ranges::count_if(requestsOf("zelvo:game:vcards"), [&](const std::string& query) {
      // The id is matched together with the brackets around it, so "far" isn't found inside a
      // longer name. Queries that hold a PHOTO carry a picture instead of asking for one and
      // aren't counted.
      return query.find(">" + id + "<") != query.npos && query.find("PHOTO") == query.npos;
    });
  }

  const fs::path avatars = AppData::AVATAR_DIRECTORY(), opponents = AppData::OPPONENT_AVATAR_DIRECTORY();
  Texts heard;

 private:
  // Declared after the list it writes to, so the listener ends first.
  Subscriptions heard_;
};

}  // namespace

// --- Friends

TEST_F(PeopleTest, WhoComesIsListedWithNameFaceAndLevelAndIsHeardOfWhenGoing) {
  std::optional<Guest> bob(std::in_place, service.port(), "bob");
  ASSERT_TRUE(bob->logIn());
  bob->jabber.SetVCard({"", "b.png", {}, "", "Bobby", "bob", true, pictureOf(21), "4"});
  until([] {
    const auto known = core().FriendStore.GetFriend("bob");
    return known && known->AvatarImage.own();
  });
  const auto known = core().FriendStore.GetFriend("bob");
  EXPECT_EQ(known->FriendName(), "Bobby");
  EXPECT_TRUE(known->IsOnline() && !known->isGlobalFriend);
  EXPECT_EQ(faceOf(*known)->width(), 21);
  // Faces are shared by bare address: a fresh record without a picture, and with a resource in its
  // address, finds the same texture.
  EXPECT_EQ(faceOf(Friend(Gender::Unknown, "", "", "bob@guests.localhost/Carrom")), faceOf(*known));
  EXPECT_EQ(pictureWidth(avatars / "bob.png"), 21);
  // The hash is stored after the picture's file, so it may come a little later than the picture.
  until([] { return settings().GetBuddyHash("bob") == "4"; });
  EXPECT_THAT(heard, IsEmpty()) << "a new friend, and the same presence again, are no news";

  service.run([&] {
    // Bob is paid before he is cut off, and the new level 5 is checked after the user's next
    // login, when the friend list has been fetched again.
    services->pay(Jid("bob@guests.localhost"), {.xp = 450}, "");
    service.cut(Jid("bob@guests.localhost"));
  });
  until([&] { return !heard.empty(); });
  EXPECT_THAT(heard, ElementsAre("Bobby offline"));

  cut();
  EXPECT_THAT(core().FriendStore.RealBuddyList(), IsEmpty());
  EXPECT_FALSE(LoginActivity::isResponseAvaialable);
  secondsToNextLogin();
  untilLoggedIn();
  EXPECT_EQ(core().FriendStore.GetFriend("bob")->Level(), 5);
  EXPECT_TRUE(LoginActivity::isResponseAvaialable);
}

TEST_F(PeopleTest, TheOwnEntryNamesTheUserButLeavesTheAddressOfALocalGame) {
  const Jid address = core().CurrentUser->FriendJid;
  // The first entry has the user's own id and so updates the user; the second has no id and must
  // be skipped.
  const std::vector own{FriendInfo{"Ann", core().CurrentUser->FriendId(), "new@guests", "", {}, 1, 9, ""},
                        FriendInfo{"Nobody", "", "nobody@guests", "", {}, 1, 1, ""}};
  // In a local game the name is taken over but the address stays. The same list is told again
  // afterwards to show that only this flag held the address back.
  core().bIsLocalServer = true;
  tell(MSG_FRIEND_LIST, own, true);
  core().bIsLocalServer = false;
  EXPECT_EQ(core().CurrentUser->FriendName(), "Ann");
  EXPECT_EQ(core().CurrentUser->FriendJid(), address);
  EXPECT_FALSE(core().FriendStore.getFriendByNode("nobody"));
  tell(MSG_FRIEND_LIST, own, true);
  EXPECT_EQ(core().CurrentUser->FriendJid->Str(), "new@guests");
}

TEST_F(PeopleTest, TheFriendsOfASocialAccountReachBothInviteScreens) {
  // The second account has no name and a number where the picture should be, so it is kept with
  // empty texts. The broken answer after it must leave the earlier list as it was.
  LoginActivity::getFrindsDetail(
      R"([{"id":"1","name":"Al","picture":{"data":{"url":"u"}}}, {"id":"2","picture":3}])");
  LoginActivity::getFrindsDetail("[broken");
  const SocialFriends both = {{{"id", "1"}, {"name", "Al"}, {"url", "u"}},
                              {{"id", "2"}, {"name", ""}, {"url", ""}}};
  EXPECT_EQ(InviteFriendsPanel::NotPlayingfriend, both);
  EXPECT_EQ(InviteFriendNewUI::NotPlayingfriend, both);
  cut();
  EXPECT_THAT(InviteFriendNewUI::NotPlayingfriend, IsEmpty());
}

// --- Pictures

TEST_F(PeopleTest, APictureReachesEveryRecordOfItsPlayerAndOnlyWhatDecodesIsKept) {
  // The player is known in three places, as friend, as player nearby and as opponent, and a single
  // card has to reach all three and both folders.
  const auto known = befriend("cy");
  phoneSays("onNearByFriendFound", profileOf("cy@guests/Carrom"));
  playAgainst("cy");
  pictureComes("cy", pictureOf(11));
  // Something that isn't a picture changes nothing: neither the shown picture nor the hash, which
  // is still awaited as h1 below.
  pictureComes("cy", make<const std::string>("<html>no picture</html>"), "h2");

  EXPECT_EQ(pictureWidth(known->AvatarImage.own()), 11);
  EXPECT_EQ(pictureWidth(core().nearByFriendStore.getFriendByNode("cy")->AvatarImage.own()), 11);
  EXPECT_EQ(opponentFace(), faceOf(*known)) << "it is decoded once";
  EXPECT_EQ(pictureWidth(avatars / "cy.png"), 11);
  EXPECT_EQ(pictureWidth(opponents / "cy.png"), 11);
  until([] { return settings().GetBuddyHash("cy") == "h1"; });
  // At this moment the hash may be empty or already h3, depending on the write. What counts is
  // that h1 is gone before the file changes, since it would no longer describe it.
  pictureComes("cy", pictureOf(18), "h3");
  EXPECT_NE(settings().GetBuddyHash("cy"), "h1") << "the game may end before the new one is written";

  playAgainst("stranger");
  EXPECT_EQ(opponentFace(), avatarOf("stranger@guests")) << "and not the last opponent's";
  pictureComes("stranger", pictureOf(12));
  EXPECT_EQ(settings().GetBuddyHash("stranger"), "") << "the avatar directory has no such picture";
  // Another opponent in between makes the core find the stranger's picture again, which it does
  // without a second request.
  playAgainst("cy");
  playAgainst("stranger");
  EXPECT_EQ(opponentFace()->width(), 12);
  EXPECT_EQ(timesAskedFor("stranger"), 1) << "and not again for the second match";
}

TEST_F(PeopleTest, APictureThatCantBeWrittenIsShownAllTheSameAndItsHashIsNotKept) {
  const auto known = befriend("di");
  // A directory that isn't empty stands where the file should go, so the picture can't be written
  // in either folder. It is then shown from memory, and without a kept hash.
  for (const auto& folder : {avatars, opponents}) fs::create_directories(folder / "di.png" / "in the way");
  playAgainst("di");
  ASSERT_EQ(timesAskedFor("di"), 1);
  pictureComes("di", pictureOf(13));
  EXPECT_EQ(opponentFace()->width(), 13);
  EXPECT_EQ(settings().GetBuddyHash("di"), "");
  EXPECT_EQ(timesAskedFor("di"), 1);

  // This id would give the file name "...png". The picture must not be stored under such a name.
  playAgainst("..");
  pictureComes("..", pictureOf(14));
  EXPECT_FALSE(fs::exists(opponents / "...png"));
}

TEST_F(PeopleTest, ASocialPictureIsLookedUpAgainAfterTwoDaysAndAFailureLeavesTheOldOne) {
  carrom::testing::Record<std::string> requests;
  // Atomic, because the server's handler reads it while the test sets it for each case.
  std::atomic<const char*> lookup = "";
  std::string home;
  const std::string fresh = *pictureOf(32);
  LoopbackServer web([&](const std::string& request) {
    const std::string path = split(request, ' ').at(1);
    const bool isLookup = path == "/v2.1/5/picture?width=200&height=200&redirect=false";
    requests.add(isLookup ? "lookup" : path);
    // The tilde stands for the server's own address, which is known only after the server has been
    // started. An empty lookup is answered with an error.
    const std::string answer = isLookup         ? replaceAll(lookup.load(), "~", home)
                               : path == "/new" ? fresh
                                                : "junk";
    return LoopbackServer::reply(answer.empty() ? "500 No" : "200 OK", answer);
  });
  home = web / "";
  setSetting("social_lookup_address", home);
  const auto sidecarAged = [&](int hours) {
    const std::time_t then = std::time(nullptr) - hours * 3600;
    char time[32];
    std::strftime(time, sizeof time, AppData::DATE_TIME_FORMAT, std::localtime(&then));
    // The sidecar's hash is the address the kept picture came from, so a lookup that returns the
    // same address needs no download.
    return "{\n\"fbid\" : \"5\",\n\"hash\" : \"" + home + "old\",\n\"time\" : \"" + time + "\"\n}";
  };
  constexpr const char *kOld = R"({"z":{"width":1,"height":2,"url":"~old"},"a":0})",
                       *kNew = R"({"z":{"width":1,"height":2,"url":"~new"},"a":0})";
  const struct {
    std::string sidecar;  // empty: nothing is kept
    const char* lookup;
    Texts asked;
    int shown, kept;
    bool freshThen;
  } cases[] = {
      {"", kNew, {"lookup", "/new"}, 32, 32, true},
      {"", "", {"lookup"}, 0, 0, false},
      {"", "{broken", {"lookup"}, 0, 0, false},
      {"", R"({"d":{"a":1,"b":2,"url":"file:///etc/passwd"}})", {"lookup"}, 0, 0, false},
      {sidecarAged(46), kNew, {}, 31, 31, true},
      {sidecarAged(50), kOld, {"lookup"}, 31, 31, true},
      {sidecarAged(50), kNew, {"lookup", "/new"}, 32, 32, true},
      {sidecarAged(50), "", {"lookup"}, 31, 31, false},
      {sidecarAged(50), R"({"d":{"a":1,"b":2,"url":"~junk"}})", {"lookup", "/junk"}, 0, 31, false},
      {"{broken", kNew, {"lookup", "/new"}, 32, 32, true},
  };
  tell(MSG_FRIEND_LIST, std::vector{FriendInfo{"Eve", "5", "fb_5@players", "", {}, 0, 1, ""}}, true);
  const auto eve = core().FriendStore.GetFriend("5");
  for (const auto& one : cases) {
    SCOPED_TRACE(one.sidecar + one.lookup);
    clear(avatars);
    if (!one.sidecar.empty()) {
      replaceFile(avatars / "fb_5.png", *pictureOf(31));
      replaceFile(avatars / "fb_5.txt", one.sidecar);
    }
    lookup = one.lookup;
    // Without this the picture of the previous case would still be shown and hide a failure.
    eve->AvatarImage = nullptr;
    // The record grows over all cases, so only the requests from here on belong to this one.
    const auto before = std::ssize(requests.wait(0));
    core().requestVCardImage(*eve);
    untilPicturesHaveCome();
    const Texts all = requests.wait(0);
    EXPECT_EQ(Texts(all.begin() + before, all.end()), one.asked);
    EXPECT_EQ(pictureWidth(eve->AvatarImage.own()), one.shown);
    EXPECT_EQ(pictureWidth(avatars / "fb_5.png"), one.kept);
    EXPECT_EQ(SocialPicture::read(avatars / "fb_5.png").fresh, one.freshThen);
    if (one.asked.empty()) {
      EXPECT_EQ(readFile(avatars / "fb_5.txt"), one.sidecar) << "or it would never age";
    }
  }
  // Social players are served by the lookup alone, and no card is requested for them.
  EXPECT_EQ(timesAskedFor("fb_5"), 0);
}

TEST_F(PeopleTest, ASocialPlayerGetsNameAndFaceFromTheService) {
  settings().FacebookAccountId = "Meera";
  settings().FacebookAccessToken = "token";
  // The account is put into the settings first, because the login that follows the logout reads it
  // from there.
  core().DoLogout(true);
  until([] { return core().CurrentUser->FriendName() == "Meera" && core().CurrentUser->AvatarImage.own(); });
  EXPECT_EQ(myFace()->width(), 200);
  EXPECT_EQ(core().CurrentUser->FriendJid->Str(), "fb_Meera@players.localhost");
}

// --- Players nearby

TEST_F(PeopleTest, PlayersNearbyAreKeptOnceByTheirBareAddress) {
  Texts lost;
  const auto listener =
      core().OnNearByFriendLost.listen([&](const Handle<Friend>& one) { lost.push_back(one->FriendId()); });
  for (const std::string& profile :
       Texts{"", "{broken", "[1]", R"({"mplayerID":"half@guests"})", profileOf(core().MyId().Str()),
             profileOf(""), profileOf("fay@guests/one", "\"abc\""), profileOf("FAY@guests/two")})
    phoneSays("onNearByFriendFound", profile);
  ASSERT_THAT(core().nearByFriendStore.RealBuddyList(), SizeIs(1));
  const Friend& fay = *core().nearByFriendStore.RealBuddyList().front();
  // An experience that isn't a number becomes 0, and the money is beyond the range of 32 bits.
  EXPECT_EQ(std::tuple(fay.Xp(), fay.Money, fay.Level()), std::tuple(0, 5000000000, 3));
  EXPECT_EQ(core().nNearbyFriendCount, 1);
  EXPECT_EQ(timesAskedFor("fay"), 1);

  // Broken profiles and unknown players are ignored, while fay is found although her resource is
  // yet another one.
  for (const std::string& profile : Texts{"{", "{}", profileOf("gil@guests"), profileOf("fay@guests/three")})
    phoneSays("onNearByFriendLost", profile);
  EXPECT_THAT(lost, ElementsAre("fay@guests"));
  EXPECT_EQ(core().nNearbyFriendCount, 0);

  for (const auto& [reason, said] :
       {std::pair{"cancelled", ""}, {"other", "Unable to connect with Nearby"}}) {
    phoneSays("NearByPublishedSuccess", "");
    EXPECT_TRUE(settings().NearbyEnable && core().isNearBySubscribed);
    phoneSays("NearByPublishedFailed", reason);
    EXPECT_FALSE(settings().NearbyEnable || core().isNearBySubscribed || core().bIsNearbySuccess);
    EXPECT_THAT(dialog(), HasSubstr(said));
    // An empty text is part of every dialog, so the check above proves nothing for "cancelled".
    // This one demands that no dialog is open then.
    EXPECT_EQ(dialog().empty(), *said == 0);
  }
}

TEST_F(PeopleTest, TheLocationIsReadOnceAndItsServiceIsNotLeftRunning) {
  struct Device : Location {
    Status now = Status::kStopped;
    int readings = 0;
    bool enabledByUser() const override { return true; }
    void start(float, float) override { now = Status::kInitializing; }
    void stop() override { now = Status::kStopped; }
    Status status() const override { return now; }
    // Counts the readings, so the test sees that a running service is read exactly once.
    Reading last() override { return ++readings, Reading(); }
  };
  using enum Location::Status;
  // The service may start, fail or stay in its initial state for good. It has to be stopped in
  // each case, and in the last one the core must give up by itself.
  for (const auto& [comesTo, readings] : {std::pair{kRunning, 1}, {kFailed, 0}, {kInitializing, 0}}) {
    platform.location = std::make_unique<Device>();
    auto& device = static_cast<Device&>(*platform.location);
    tell(MSG_LOGGEDIN);
    roundTrip();
    elapse(2);
    // Set only after the core has started the device, because start() puts it back to
    // initializing.
    device.now = comesTo;
    untilPicturesHaveCome();
    waitUntil([&] { return device.now == kStopped; });
    EXPECT_EQ(device.readings, readings);
  }
}

// --- Leaderboards

TEST_F(PeopleTest, RowsAreBoundToPlayersAndNeverTouchTheUsersChips) {
  const std::int64_t chips = core().chips();
  const std::string me = core().CurrentUser->FriendJid->Str();
  replaceFile(avatars / "guest_kept.png", *pictureOf(15));
  settings().SetBuddyHash("guest_kept", "same");
  // "both" is in the friends' list and in the global one, and must remain a friend and be asked
  // for once. The row without an address must do no harm.
  tell(MSG_LEADER_BOARD_SUCCESS, rowsOf({{me, ""}, {"both@guests", ""}, {"guest_kept@guests", "same"}}),
       rowsOf({{"both@guests", ""}, {"far@guests", ""}, {"guest_bare@guests", ""}, {"", ""}}),
       std::string("4"));

  const FriendStore& known = core().FriendStore;
  EXPECT_EQ(core().chips(), chips);
  EXPECT_EQ(core().CurrentUser->Level(), 1);
  // The user's row fills a separate record in the store, so its 777 shows up there while the
  // user's own chips and level stay as they were.
  EXPECT_EQ(known.GetFriendByJabberId(me)->Money, 777);
  EXPECT_FALSE(known.GetFriend("both")->isGlobalFriend);
  EXPECT_TRUE(known.GetFriend("far")->isGlobalFriend);
  EXPECT_EQ(known.GetFriend("far")->Level(), 6);
  until([] { return pictureWidth(core().LeaderBoard->back()->Image()) == 15; });
  // The kept picture is used because its hash equals the row's, and a guest without a hash isn't
  // asked for at all. The user's own picture isn't requested either.
  for (const auto& [id, times] : {std::pair<std::string, int>{"both", 1},
                                  {"far", 1},
                                  {"guest_kept", 0},
                                  {"guest_bare", 0},
                                  {Jid(me).Node(), 0}})
    EXPECT_EQ(timesAskedFor(id), times) << id;

  pictureComes("both", pictureOf(16));
  EXPECT_EQ(pictureWidth(core().LeaderBoard->at(1)->Image()), 16);
  // For a friend who is offline the answer is given at once, so no request may follow.
  core().getLeaderboardFriendTableInfo("both@guests");
  EXPECT_EQ(core().LeaderBoard->at(1)->Message(), "Friend Is Offline");
  roundTrip();
  EXPECT_THAT(requestsOf("game:iq:playertableinfo"), IsEmpty());
}

TEST_F(PeopleTest, ListsAreToldAgainForHalfAnHourAndAnErrorEndsTheWaiting) {
  constexpr std::int64_t kHalfHour = 30 * 60 * 1000;
  int told = 0;
  Subscriptions listeners;
  listeners += core().OnLeaderBoardSuccess.listen([&](auto&, auto&) { ++told; });
  listeners += core().OnRevengeListSuccess.listen([&](auto&) { ++told; });
  core().getRevengeList();
  roundTrip();
  // One request of each kind has been made by now, that for the leaderboard by the login and that
  // for the revenge list just above.
  std::size_t requests = 1;
  // Exactly half an hour is still fresh, and a millisecond more is not. A list from the future, as
  // after the clock was set back, is asked for again. Either way each list is told once.
  for (const auto& [age, asks] : {std::pair{kHalfHour, false}, {kHalfHour + 1, true}, {-1000, true}}) {
    core().GlobalLeaderBoard->CreatedAt = core().RevengeList->CreatedAt = TimeParser::getCurrentTime() - age;
    told = 0;
    core().getLeaderBoard();
    core().getRevengeList();
    EXPECT_EQ(core().isInsideGetLeaderBoard, asks);
    roundTrip();
    requests += asks;
    EXPECT_EQ(told, 2);
    EXPECT_THAT(requestsOf("carrom:iq:leaderboard"), SizeIs(requests)) << age;
    EXPECT_THAT(requestsOf("carrom:iq:revenge"), SizeIs(requests)) << age;
  }

  core().isInsideGetLeaderBoard = true;
  LoginActivity::isResponseAvaialable = false;
  // The error has to undo everything that the waiting set: the flag, the missing response and the
  // loading screen.
  showLoading();
  tell(MSG_LEADER_BOARD_ERROR, std::string("No"));
  EXPECT_FALSE(core().isInsideGetLeaderBoard);
  EXPECT_TRUE(LoginActivity::isResponseAvaialable);
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::NONE);
}

TEST_F(PeopleTest, ThePicturesOfAnEventComeInRowOrderAndEachIsDownloadedOnce) {
  const std::string picture = *pictureOf(17);
  std::atomic<int> downloads = 0;
  LoopbackServer web([&](const std::string& request) {
    ++downloads;
    return LoopbackServer::reply("200 OK", request.find("/junk") == request.npos ? picture : "junk");
  });
  Texts come;
  const auto listener =
      core().OnEventLBImage.listen([&](const std::string& id, auto&) { come.push_back(id); });
  const auto show = [&](const LeaderboardItemInfoList& rows) {
    tell(MSG_EVENT_LEADER_BOARD_SUCCESS, rows, std::string("2"), std::string("event"), std::string("mode"));
  };
  // This list is replaced while its first picture is on its way. That picture is cached but not
  // announced, and "never" isn't downloaded at all.
  show(rowsOf({{"replaced", web / "r"}, {"never", web / "n"}}));
  const auto rows = rowsOf({{"a", web / "a"}, {"none", ""}, {"bad", web / "junk"}, {"b", web / "b"}});
  show(rows);
  until([&] { return come.size() >= 2 && core().EventLBImageCache.contains("replaced"); });
  EXPECT_THAT(come, ElementsAre("a", "b"));
  EXPECT_EQ(navigator().currentScreen, screenItendifier::EVENT_LEADER_BOARD);

  show(rowsOf({{"b", web / "b"}, {"replaced", web / "r"}, {"a", web / "a"}}));
  // The third list finds its pictures in the cache, so they are told at once and in the order of
  // the new rows.
  EXPECT_THAT(come, ElementsAre("a", "b", "b", "replaced", "a"));
  // The four are "replaced", "a", the junk and "b".
  EXPECT_EQ(downloads, 4);
}
