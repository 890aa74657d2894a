/*
 * Covers the older friend lists and two helpers. The panel and the grids are built directly on the
 * lobby's canvas, filled from the friend store or a static list, and then used by typing and
 * pressing as a player would. Results are read from the places of the rows and from the match that
 * a challenge sets up. The helper tests download from a small local web server and catch what the
 * share button hands to the phone.
 */
#include "LoopbackServer.h"
#include "game/social/People.h"
#include "records/AppData.h"
#include "social/ShareLauncher.h"
#include "social/legacy/ImageHelper.h"
#include "social/legacy/InviteFriendsPanel.h"
#include "social/legacy/InviteFrndScreen.h"

using namespace carrom;
using enum screenItendifier;
using ::testing::ElementsAre;

namespace {

class OlderListsTest : public People {
 protected:
  OlderListsTest() {
    for (const char* name : {"Annabella Lee", "Anton", "Joanna"}) add(name)->Money = 1500;
  }
  // The list is static, so without this its names would turn up in the next test.
  ~OlderListsTest() override { InviteFriendsPanel::NotPlayingfriend.clear(); }

  // Rows that are switched off are left out, so the result is what the search has kept.
  static Texts slots(const InviteFriendsPanel& panel) {  // "name@y", and the height of all
    Texts all;
    for (const Object* row : panel.rows())
      if (row->active())
        all.push_back(row->get<FriendItem>()->Name->text + "@" + writeDecimal(row->localPosition().y));
    all.push_back(writeDecimal(panel.Panel->rect()->size().y));
    return all;
  }
};

using HelpersTest = People;

}  // namespace

TEST_F(OlderListsTest, ThePanelSearchesHowFullNamesBeginAndBringsAllBack) {
  InviteFriendsPanel& panel = buildInviteFriendsPanel(canvas());
  frames(2);
  // Rows are 80 apart and the panel has 80 more than its rows need: three rows make 320, one makes
  // 160 and none leaves 80.
  const Texts all{"Annabell..@-60", "Anton@-140", "Joanna@-220", "320"};
  // The search heeds case and looks at the beginning: "an" finds neither Anton nor Joanna.
  // "Annabella L" matches although the label is cut to "Annabell..", so the full name is what
  // counts. The empty text must undo the search before it.
  const std::pair<const char*, Texts> cases[] = {
      {"Ant", {"Anton@-60", "160"}}, {"", all}, {"an", {"80"}}, {"Annabella L", {"Annabell..@-60", "160"}}};
  for (const auto& [typed, expected] : cases) {
    panel.input->setValue(typed);
    frames(3);
    EXPECT_EQ(slots(panel), expected) << typed;
  }

  panel.input->setValue("J");
  panel.object().setActive(false);  // in the middle of the search
  panel.object().setActive(true);
  EXPECT_EQ(slots(panel), all);
  // With the other rows hidden, the one button left for free style is Joanna's, which makes the
  // press certain.
  type("Search", "J");
  press("Free style");
  EXPECT_EQ(challenged(), "Joanna 7 freestyle Joanna@guests free");
  type("Search", "\b");
  EXPECT_EQ(slots(panel), all);
}

TEST_F(OlderListsTest, ThePanelsInviteTabHasSwitchesInThePlaceOfButtons) {
  // Filled before the panel is built, which reads its invite tab from here.
  InviteFriendsPanel::NotPlayingfriend = {{{"id", "1"}, {"name", "Al"}}, {{"id", "2"}, {"name", "Bo"}}};
  InviteFriendsPanel& panel = buildInviteFriendsPanel(canvas());
  frames(2);
  EXPECT_FALSE(shown("SelectAll"));
  press("InviteTab");
  EXPECT_THAT(slots(panel), ElementsAre("Al@-60", "Bo@-140", "240"));
  EXPECT_FALSE(shown("Challenge Free style"));
  // One press switches all rows over, and the label names what the next press will do. The loop
  // ends with everything selected, so pressing the tab again has something to reset.
  for (const bool on : {true, false, true}) {
    press("SelectAll");
    for (const Toggle* one : panel.Panel->getAllBelow<Toggle>()) EXPECT_EQ(one->on(), on);
    EXPECT_EQ(text("SelectAll"), on ? "UN SELECT" : "SELECT ALL");
  }
  press("InviteTab");
  EXPECT_EQ(text("SelectAll"), "SELECT ALL");
}

TEST_F(OlderListsTest, TheGridsPutTheTabInThePlaceOfOneRowAndAskForATableAtOnce) {
  // Aaron has an empty address, which puts him in the grid of those who don't play. Pressing him
  // opens no tab with game modes.
  core().FriendStore.AddFriend(make<Friend>(Gender::Unknown, "Aaron", "aaron", ""));
  Object &menu = group(canvas(), "Menu"), &search = group(canvas(), "Search");
  search.setActive(false);
  InviteFrndScreen& grids = buildInviteFrndScreen(canvas(), menu, search);
  grids.updateGrid();
  frames(2);
  ASSERT_EQ(grids.playingGrid->childCount(), 3);
  ASSERT_EQ(grids.notPlayingGrid->childCount(), 1);
  EXPECT_GT(grids.lastGameFriend->position().y, grids.midWaySprite->position().y);
  EXPECT_GT(grids.midWaySprite->position().y, grids.notPlayingGrid->position().y);

  press("Aaron");
  EXPECT_FALSE(shown("GameModeTab"));
  press("Anton");
  press("Joanna");
  // The rows stand as Annabella, Anton, Joanna. The tab has left Anton's place, so his row is
  // back, and now covers Joanna's.
  EXPECT_TRUE(grids.playingGrid->child(1)->active() && !grids.playingGrid->child(2)->active());
  press("Black and white");
  EXPECT_EQ(challenged(), "Joanna 7 blackandwhite Joanna@guests");
  EXPECT_TRUE(search.active() && !menu.active());
  grids.object().setActive(false);
  // This is static and would outlast the grids, so switching them off has to let go of the row.
  EXPECT_FALSE(InviteFrndsItem::lastClicked);
}

TEST_F(HelpersTest, OnlyAPictureThatCameWholeReplacesTheFile) {
  const LoopbackServer web([](const std::string& request) {
    // The 404 answer carries a real picture, so its status alone must be reason to refuse it,
    // while the text comes with a 200 and must be refused for its content.
    return LoopbackServer::reply(request.starts_with("GET /gone") ? "404 Not Found" : "200 OK",
                                 request.starts_with("GET /text") ? "<html>" : *picture(7));
  });
  const auto file = data.folder.path / "sheet.png";
  // The cases share this file, so the good one comes last: before it, the old content must survive
  // both failures.
  replaceFile(file, "old");
  for (const auto& [path, expected] :
       {std::pair<const char*, std::string>{"gone", "old"}, {"text", "old"}, {"good", *picture(7)}}) {
    const SequenceHandle download = core().start(ImageHelper::DownloadImage_(core(), web / path, file));
    untilFetched([&] { return !download.running(); });
    EXPECT_EQ(readFile(file), expected) << path;
  }
}

TEST_F(HelpersTest, WithoutATextOfItsOwnTheShareButtonInvitesToTheGame) {
  Texts shared;
  platform.phone.methods["shareLimited2"] = [&](const Texts& arguments) {
    shared = arguments;
    return "";
  };
  // An empty text is replaced by the invitation with the link, while a given text goes out
  // unchanged, with no link added.
  const std::pair<std::string, std::string> cases[] = {
      {"", "Play this awesome game. Get it at: " + AppData::Share_Url()}, {"I won", "I won"}};
  for (const auto& [given, body] : cases) {
    shareButton(canvas(), at(kCentre, vec2(kTouch)), given).object().name = "Tested";
    press("Tested");
    EXPECT_THAT(shared, ElementsAre(AppData::SHARING_APP, "Brimble", body));
  }
}
