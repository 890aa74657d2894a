/*
 * Drives the screen that lists players nearby, with a made-up phone in place of the real one. The
 * fixture records whether the phone was last told to publish or to disconnect, and plays the
 * phone's answers back as callbacks with JSON text. Tests then read the rows and the status text,
 * or follow a challenge to the bet screen. The last two leave the callbacks out: one calls the row
 * methods itself, the other builds expanding rows straight on the canvas.
 */
#include "game/social/People.h"
#include "social/legacy/NearByItemUI.h"
#include "social/nearby/NearbyScreen.h"

using namespace carrom;
using enum screenItendifier;
using ::testing::ElementsAre;

namespace {

class NearbyScreenTest : public People {
 protected:
  bool published = false;

  NearbyScreenTest() {
    core().CurrentUser->FriendName = "Ann";
    // Both handlers must be in place before the screen is entered below, because entering it asks
    // the phone to publish. Each keeps its own copy of the flag, since the list that the loop runs
    // over is gone when the phone is called.
    for (const auto& [method, on] :
         {std::pair{"SetupNeaerbyClient", true}, {"disconnectGoogleApiClient", false}})
      platform.phone.methods[method] = [this, on = on](const auto&) {
        published = on;
        return "";
      };
    enter(NEARBY_SCREEN);
  }
  // The handlers hold a pointer to this fixture, so they have to go before it does.
  ~NearbyScreenTest() override { platform.phone.methods.clear(); }

  void tell(const std::string& callBack, const std::string& text) {
    platform.phone.callBack(callBack, text);
    frames(2);
  }
  // The name goes into the JSON as it is, so it must hold no quote or backslash. It also makes the
  // address, so the same name found twice is the same player.
  void found(const std::string& name) {
    tell("onNearByFriendFound", R"({"mHash":"","mXP":"1","mchips":"1500","mLevel":"4","mplayerName":")" +
                                    name + R"(","mplayerID":")" + name + R"(@guests"})");
  }
  void lost(const std::string& name) {
    tell("onNearByFriendLost", R"({"mplayerID":")" + name + R"(@guests"})");
  }

  static NearbyScreen& nearby() { return *find<NearbyScreen>(true); }
  // The status is added just while it is shown, so an expected list of names alone also proves
  // that the status is hidden.
  static Texts seen() {  // the rows, and the status
    Texts all;
    for (const Object* row : nearby().rows()) all.push_back(row->get<NearbyButton>()->Name->text);
    if (shown("NotifyScreen")) all.push_back(text("NotifyScreen"));
    return all;
  }
};

}  // namespace

TEST_F(NearbyScreenTest, FollowsWhoIsFoundAndLostAndStartsEachVisitEmpty) {
  EXPECT_TRUE(published);
  EXPECT_THAT(seen(), ElementsAre("Searching Friends..."));
  // Zacharias1 is found twice but gets one row. Its ten characters fit, while the eleven of
  // Ännchenchen are cut to eight and two dots.
  for (const char* name : {"Zacharias1", "Ännchenchen", "Zacharias1"}) found(name);
  tell("NearByPublishedSuccess", "");
  EXPECT_THAT(seen(), ElementsAre("Ännchenc..", "Zacharias1"));
  lost("Ännchenchen");
  lost("Zacharias1");
  EXPECT_THAT(seen(), ElementsAre("No Friend Available..."));

  found("Bob");
  tell("NearByPublishedFailed", "cancelled");
  EXPECT_THAT(seen(), ElementsAre("Publish Failed..."));
  // This find comes after the failure. Leaving must still empty the store, or the next visit would
  // begin with old rows.
  found("Late");
  press("Back");
  EXPECT_EQ(screen(), MULTI_PLAYER);
  EXPECT_TRUE(core().nearByFriendStore.RealBuddyList().empty());
  enter(NEARBY_SCREEN);
  EXPECT_THAT(seen(), ElementsAre("Searching Friends..."));
}

TEST_F(NearbyScreenTest, AChallengeCarriesItsOwnRulesAndEndsTheSearch) {
  for (const auto& [button, expected] : {std::pair{"Free style", "Bob 4 freestyle Bob@guests free"},
                                         {"Black and white", "Bob 4 blackandwhite Bob@guests"},
                                         {"Pot the queen", "Bob 4 potthequeen Bob@guests"}}) {
    enter(NEARBY_SCREEN);
    found("Bob");
    // The place is looked up before the press and used again for the release, while the row gets
    // its picture in between. The width of 9 marks that picture, so it can be recognised in the
    // row and again as the opponent's.
    const vec2 finger = widgets.whereToPress(button);
    input.press(0, finger);
    frames(2);
    const auto bob = core().nearByFriendStore.RealBuddyList().at(0);
    bob->AvatarImage = picture(9);
    core().OnNearByFriendImageChaged(bob);  // the touch outlasts it
    EXPECT_EQ(find<NearbyButton>()->MyPic->texture->width(), 9);
    input.release(0, finger);
    frames(2);
    EXPECT_EQ(screen(), BET_SCREEN);
    EXPECT_EQ(challenged(), expected);
    EXPECT_EQ(setUp().FriendType_, OutGameParent::FriendType::NEARBY);
    EXPECT_EQ(core().opponentPicTex2D->width(), 9);
    EXPECT_FALSE(published);
  }
}

TEST_F(NearbyScreenTest, ALostConnectionEmptiesTheListAndTheNextLoginSearchesAgain) {
  found("Bob");
  core().OnLoggedOutHit();
  EXPECT_THAT(seen(), ElementsAre("Searching Friends..."));
  // Set back by hand, so that a new request to publish is the one thing that can make it true
  // again. The name returns two frames after the login is announced, so the search must not depend
  // on having it at that moment.
  published = false;
  core().CurrentUser->FriendName = "";  // until the service has the card again
  core().OnLoggedInComplete();
  frames(2);
  core().CurrentUser->FriendName = "Ann";
  frames(2);
  EXPECT_TRUE(published);
}

TEST_F(NearbyScreenTest, TheListCanAlsoBeChangedRowByRow) {
  const auto al = add("Al"), bo = add("Bo");
  nearby().OnFriendFound(al);
  nearby().OnFriendFound(bo);
  // Rows start at -45 and lie 95 apart, so the second is at -140. When Al goes, Bo moves up to
  // -45.
  EXPECT_EQ(nearby().rows().at(1)->rect()->anchoredPosition.y, -140);
  nearby().OnFriendLost(al);
  EXPECT_EQ(nearby().rows().at(0)->rect()->anchoredPosition.y, -45);
  EXPECT_EQ(nearby().rows().at(0)->get<NearbyButton>()->ReturnName(), "Bo");
}

TEST_F(NearbyScreenTest, OfTheExpandingRowsOneIsOpenAtATime) {
  NearByItemUI &al = buildNearByItem(canvas(), add("Al")), &bo = buildNearByItem(canvas(), add("Bo"));
  bo.object().rect()->anchoredPosition.y = -200;
  const auto open = [&] { return std::pair(al.gameModeSelection->active(), bo.gameModeSelection->active()); };
  press("Al");
  press("Bo");  // too soon
  pass(1);
  EXPECT_EQ(open(), std::pair(true, false));
  // Al's opening makes the first press on Bo count for nothing. After a second's pause each press
  // switches Bo over, and its first opening closes Al. The loop ends with Bo open, so the button
  // pressed next is Bo's.
  for (const bool opens : {true, false, true}) {
    press("Bo");
    pass(1);
    EXPECT_EQ(open(), std::pair(false, opens));
  }
  press("Free style");
  EXPECT_EQ(challenged(), "Bo 7 freestyle Bo@guests free");
}
