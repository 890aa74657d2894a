/*
 * Checks the cards that show a player's numbers, from the profile page to the older pop-ups, as
 * well as the colours of a button and the screen of promoted games. Data goes in as it would in
 * play: userIs() changes the user and tells the game of it, beginMatch() seats Bob at a made-up
 * table, and promote() delivers a list of games as an answer of the service. The tests then read
 * the visible texts, joined by "|", or look at the objects themselves.
 */
#include <gmock/gmock.h>

#include <thread>

#include "LoopbackServer.h"
#include "game/Lobby.h"
#include "game/MadeUpTable.h"
#include "records/AppData.h"
#include "scene/Faces.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "scene/legacy/profileScript.h"
#include "service/JabberRecords.h"
#include "shell/legacy/ColorData.h"
#include "shell/legacy/UserProfile.h"
#include "shell/lobby/LobbyParts.h"
#include "shell/lobby/PromotionScreen.h"
#include "shell/profile/OpponentProfile.h"
#include "shell/profile/PlayerProfileScript.h"
#include "shell/profile/ProfileScreenUI.h"

using namespace carrom;
using enum screenItendifier;
using ::testing::HasSubstr;

namespace {

class ProfileTest : public Lobby, protected MadeUpTable {
 protected:
  // Changing the fields isn't enough, the last call makes the open cards take them over. The name
  // holds markup that has to be shown as text, and the empty number of pots has to appear as 0.
  static void userIs(int level, const std::string& wins, const std::string& losses) {
    CurrentUser& user = *shownUser();
    user.FriendName = "<b>Ann";
    user.Level = level;
    user.xpNextLevel = 45;
    user.Money = 900;
    user.gems = 7;
    user.Wins = wins;
    user.Loses = losses;
    user.WinStreak = "2";
    user.PotScored = "";
    MainApplication::mApp->onUpdateUserInMainApplicationRecieved();
  }
  static Object& canvas() { return CanvasScript::m_CanvasScript->object(); }
  void beginMatch() {
    seat({kBob, me()}, "blackandwhite");
    waitUntil([] { return screen() == GAMEPLAY_SCREEN; });
    pass(1);
    // The numbers of an opponent arrive as text. The blank before the 2 must do no harm, and
    // "many", which is no number, must count as 0.
    CarromPlayer& bob = *seatedPlayer(false);
    bob.gamewon = " 2";
    bob.gameloss = "1";
    bob.winstreak = "many";
    bob.queenpot = "5";
    bob.xpPercent = "30";
  }
  void promote(const std::vector<PromotionalGame>& games) {
    Handles<PromotionalGame> list;
    for (const auto& game : games) list.push_back(make<PromotionalGame>(game));
    core().BeginInvoke(CallbackMessages::MSG_PROMOTIONAL_GAMES_SUCCESS, list);
    frames(1);
    // Entered after the list has had its frame, so the screen finds the games already there.
    enter(PROMOTION_SCREEN);
  }
};

}  // namespace

TEST_F(ProfileTest, TheOwnCardFollowsTheUserAndTellsOfALevelOnce) {
  AppSettings::AddOrUpdateValue<int>(AppData::ACHIEVEMENT_COUNT, 4);
  // Marks level 3 as not yet reported. The user is then sent eight times with that level, and it
  // may be told once.
  AppSettings::AddOrUpdateValue<int>(AppData::REACHED_LEVEL_3, 0);
  press("Player");
  pass(0.5f);
  userIs(3, "2", "1");
  EXPECT_EQ(read("Portrait"), "Lv.|3|<b>Ann|To the next level|45%");
  EXPECT_EQ(read("Numbers"),
            "Chips|900|Diamonds|7|Achievements on offer|4|Games won|2|Win percentage|67|Wins in a row|2|Pots "
            "scored|0");
  const auto card = findObject("Statistics")->get<PlayerProfileScript>();
  // The bar only shows the progress: a press on it must leave it at 45 of 100.
  press("XpSlider");
  EXPECT_FLOAT_EQ(card->MyXpSlider->value(), 0.45f);
  EXPECT_FLOAT_EQ(card->LevelIndicator->fill(), 0.45f);

  // Wins as a percentage of all games. Halves go to the even number: 1 of 8 is 12.5 and gives 12,
  // 3 of 8 is 37.5 and gives 38. Without games, or with texts that are no numbers, the result is
  // 0, and a negative number of losses still gives 100. The last pair would overflow if it were
  // added up in 32 bits.
  for (const auto& [wins, losses, shown] : {std::tuple{"0", "0", " 0"},
                                            {"5", "0", " 100"},
                                            {"1", "7", "12"},
                                            {"3", "5", "38"},
                                            {"", "x", " 0"},
                                            {"1", "-1", " 100"},
                                            {"2147483647", "2147483647", "50"}}) {
    userIs(3, wins, losses);
    EXPECT_EQ(card->WinPercentage->text, shown) << wins << " to " << losses;
  }
  EXPECT_EQ(timesTold("Reached_Level_3 "), 1);
  press("Back");
  EXPECT_EQ(screen(), MAIN_SCREEN);
}

TEST_F(ProfileTest, EachPageIsShownAloneAndOnlyTheStatisticsLeaveTheMenuBelow) {
  using enum ProfileScreenUI::screenType;
  for (const auto page : {PROFILE, LEADERBOARD, ACHIEVEMENTS}) {
    // The timer is static, so it is set back for each page; it must have grown along with the time
    // that the page was open.
    ProfileScreenUI::timer = 0;
    ProfileScreenUI::open(page);
    pass(0.6f);
    const auto it = findObject("Profile")->get<ProfileScreenUI>();
    EXPECT_EQ(it->profilePanel->active(), page == PROFILE);
    EXPECT_EQ(it->leaderboardPanel->active(), page == LEADERBOARD);
    EXPECT_EQ(it->achievementPanel->active(), page == ACHIEVEMENTS);
    EXPECT_EQ(shown("MainMenu"), page == PROFILE);
    EXPECT_GT(ProfileScreenUI::timer, 0.5f);
    navigator().onProfileBackPressed();
    pass(0.5f);
    EXPECT_TRUE(shown("MainMenu"));
  }
}

TEST_F(ProfileTest, TheOpponentsCardStaysTheirsAndItsButtonsDontLeaveTheMatch) {
  beginMatch();
  const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  hud->OnOppProfileBtnClick();
  // The user's own numbers change while Bob's card is open, and the card must go on showing Bob's.
  userIs(12, "50", "0");
  // The odd size of 19 marks the picture, so that the card's texture can be told from the one it
  // had before.
  core().BeginInvoke(CallbackMessages::MSG_FRIEND_VCARD,
                     FriendVCardEventArgs{"bob", "", "", make<const std::string>(Texture(19, 19).toPng())});
  frames(3);
  const auto card = hud->ProfileScreen->getBelow<PlayerProfileScript>();
  EXPECT_EQ(read("Portrait"), "Lv.|9|Bob|To the next level|30%");
  // The games won follow the chips directly: the lines for diamonds and achievements, which the
  // user's own card has, are left out for an opponent.
  EXPECT_THAT(read("Numbers"),
              ::testing::MatchesRegex(
                  R"(Chips\|11[^|]*\|Games won\|2\|Win percentage\|67\|Wins in a row\|0\|Pots scored\|5)"));
  while (card->MyPic->texture->width() != 19) frames(1);  // until a thread has decoded it
  // Clears the stored pictures of opponents, so that a later test doesn't find this one.
  std::filesystem::remove_all(AppData::OPPONENT_AVATAR_DIRECTORY());

  card->OnStoreButtonClicked();
  EXPECT_TRUE(card->object().active());
  card->OnBackPressed();
  EXPECT_FALSE(shown("ProfileScreen"));
  EXPECT_EQ(screen(), GAMEPLAY_SCREEN);
  // The same panel now shows the user, and the diamonds are back.
  hud->OnMyProfileBtnClick();
  EXPECT_THAT(read("Numbers"), HasSubstr("Diamonds|7"));
}

TEST_F(ProfileTest, ThePlainCardShowsTheOpponentUntilItIsHidden) {
  beginMatch();
  Object& box = group(canvas(), "PlainCard");
  // Hidden while it is put together, because the card fills its lines when it is shown and needs
  // them in place by then.
  box.setActive(false);
  auto& card = box.add<profileScript>();
  card.profilePic = avatar(box, "Picture", filling()).object();
  for (Ref<Object>* line : {&card.profileName, &card.profileLevel, &card.profileChips, &card.profileXP,
                            &card.gamesWon, &card.gamesLost, &card.winStreak, &card.queensCovered})
    *line = label(box, "Line", filling(), "").object();
  core().CurrentUser->FriendName = "Ann";
  card.isGamePlaying = true;
  // The flag isn't touched between the two rounds. Hiding the card is what ends the view of the
  // opponent, so the next showing has the user.
  for (const char* name : {"Bob|9|", "Ann|"}) {
    box.setActive(true);
    EXPECT_THAT(read("PlainCard"), ::testing::StartsWith(name));
    box.setActive(false);
  }
}

// Each card comes with a height at which its slide would end off the screen. A card that ends
// there has to hide itself.
TEST_F(ProfileTest, AnOpponentsPopUpRestsOnTheScreenAndHidesWhereASlideEndsOutside) {
  for (const auto& [card, above] : {std::pair<OpponentCard*, float>{&buildOpponentProfile(canvas()), 25},
                                    {&buildOpponentProfileUI(canvas()), -250}}) {
    Object& object = card->object();
    TweenPosition& slide = *object.get<TweenPosition>();
    const auto open = [&] {
      object.setActive(true);
      slide.play();
      pass(0.6f);
    };
    open();
    ASSERT_TRUE(object.active());
    press("Close");
    pass(0.6f);
    EXPECT_FALSE(object.active());

    slide.to.y = above;
    open();
    EXPECT_FALSE(object.active());
    // The test hasn't corrected the target of the slide, yet the card now comes to rest at its own
    // m_to.
    open();
    EXPECT_TRUE(object.active() && object.localPosition() == card->m_to);
    object.destroy();
  }
}

TEST_F(ProfileTest, TheOlderPopUpSlidesItsHalvesInBeforeItsNumbers) {
  UserProfile& old = buildUserProfile(canvas());
  // The places of rest are noted before the pop-up is shown, as the slide moves the parts away
  // from them at once.
  const vec3 half = old.LeftBG->localPosition(), number = old.HandsWon->localPosition();
  old.object().setActive(true);
  frames(6);
  // First the left half comes in from the left, with picture, numbers and chat button hidden. Once
  // the picture appears, the numbers come in from the right.
  EXPECT_LT(old.LeftBG->localPosition().x, half.x);
  EXPECT_FALSE(old.ProfilePic->active() || old.HandsWon->active() || old.ChatButton->active());
  waitUntil([&] { return old.ProfilePic->active(); });
  frames(3);
  EXPECT_GT(old.HandsWon->localPosition().x, number.x);
  pass(1);
  EXPECT_LT(distance(old.LeftBG->localPosition(), half) + distance(old.HandsWon->localPosition(), number),
            0.01f);
  EXPECT_EQ(old.RightBG->get<Picture>()->colour, ColorData::USER_PROFILE_RIGHT_BG);
}

TEST_F(ProfileTest, AButtonFromThePaletteHasTheColourOfItsState) {
  Picture& face = shape(canvas(), "Coloured", at(kCentre, vec2(100)), kWhite);
  Button& button = face.object().add<Button>();
  // The colours stand for the states: the first is at rest, the third while pressed, and the
  // fifth, given in the second call, for a button that can't be used. The second one isn't looked
  // at here.
  ColorUtils::resetDefaultButtonColor(button, kTeal, kGold, kDanger);
  EXPECT_EQ(face.colour, kTeal);
  const vec2 place = widgets.whereToPress("Coloured");
  input.press(0, place);
  frames(2);
  EXPECT_EQ(face.colour, kDanger);
  input.release(0, place);
  frames(2);
  EXPECT_EQ(face.colour, kTeal);
  ColorUtils::resetDefaultButtonColor(button, kTeal, kGold, kDanger, kPale);
  button.usable = false;
  frames(1);
  EXPECT_EQ(face.colour, kPale);
}

TEST_F(ProfileTest, PromotedGamesShowTheirPicturesAtOnceAndOpenOnlySoundLinks) {
  // Without games there is nothing to promote, and the lobby opens in place of the screen.
  promote({});
  EXPECT_TRUE(shown("MultiPlayer") && !shown("Promotions"));
  enter(MAIN_SCREEN);

  const std::string picture = Texture(23, 23).toPng();
  LoopbackServer web([&](auto&) { return LoopbackServer::reply("200 OK", picture); });
  const PromotionalGame kite{"Kite", web / "kite", "market://details?id=kite"};
  // Three kinds of offer: one with a link for the market, one with a file as its link and the name
  // player_avatar, and one with neither picture nor link.
  promote({kite, {"player_avatar", web / "thief", "file:///bin/sh"}, {"Bare", "", ""}});
  const auto offer = findObject("Promotions")->get<PromotionScreen>();
  // Waits until both pictures are there, as 23 + 23 = 46. The frames take no game time, and each
  // pass sleeps a millisecond for the threads that load them.
  for (int left = 60000; left > 0 && offer->itemList.at(1)->itemTextr->texture->width() +
                                             offer->itemList.at(0)->itemTextr->texture->width() !=
                                         46;
       --left) {
    engine.frame(0);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(offer->itemList.at(0)->itemTextr->texture->width(), 23);
  EXPECT_TRUE(PromotionScreen::IsFileHashSame(kite));
  EXPECT_EQ(readFile(data.folder.path / "Kite.png"), picture);
  // The picture is shown but may not be stored under this name, while Kite's is written to its
  // file unchanged.
  EXPECT_NE(readFile(data.folder.path / "player_avatar.png"), picture);

  for (const char* name : {"Kite", "Bare"}) press(name);
  EXPECT_EQ(dialog(), "");
  press("player_avatar");
  EXPECT_EQ(dialog(), "NOT OPENED|Nothing on this device opens\nfile:///bin/sh|OK");
  press("OK");
  // Of the three offers pressed, just the market link reaches the platform. The one without a link
  // does nothing, and the file is refused with a dialog.
  EXPECT_EQ(timesTold("open "), 1);
  EXPECT_EQ(timesTold("open market://details?id=kite"), 1);
  back();
  EXPECT_EQ(screen(), MULTI_PLAYER);
  EXPECT_FALSE(shown("Promotions"));
}

TEST_F(ProfileTest, PromotionsThatComeLateGetTheirButtonAndOutlastTheLeavingOfATable) {
  enter(MULTI_PLAYER);
  EXPECT_FALSE(shown("MoreGames"));
  beginMatch();
  // Copied while the match exists, because the answer to leaving the table comes after the
  // promotions have opened.
  const std::string table = CarromGame::getInstance()->tableId;
  enter(REMATCH_SCREEN);
  promote({{"Kite", "", ""}});
  core().getAppDelegate().OnPlayerLeaveTableSuccess(table);
  // Time for the late answer to lead somewhere else, which it must not do while the promotions are
  // open.
  pass(2);
  ASSERT_TRUE(shown("Promotions"));

  press("ClosePromotions");
  pass(2);
  EXPECT_FALSE(shown("Promotions"));
  press("MoreGames");
  EXPECT_EQ(screen(), PROMOTION_SCREEN);
}

TEST_F(ProfileTest, ALongStripOfPromotionsIsDraggedToItsLastGameAndNoFurther) {
  std::vector<PromotionalGame> games;
  for (char name = 'A'; name <= 'F'; ++name) games.push_back({std::string("Game ") + name, "", "https://f"});
  promote(games);
  const auto offer = findObject("Promotions")->get<PromotionScreen>();
  const vec2 middle = widgets.whereToPress("Game B");
  // Drags 40 steps of 60, far beyond either end. To the right the strip stays where it began; to
  // the left it stops when its end meets the edge, so a strip of 1500 in a frame of 900 moves by
  // 600.
  for (const float way : {60.f, -60.f}) {
    input.press(0, middle);
    for (float step = 1; step <= 40; ++step) {
      input.drag(0, middle + vec2(step * way, 0));
      frames(1);
    }
    const float moved = offer->InitialPositionOfPanel.x - offer->MyPanel->localPosition().x;
    EXPECT_NEAR(moved, way > 0 ? 0 : offer->PanelWidth - offer->MyParent->rect()->size().x, 0.1f);
    input.release(0, middle + vec2(40 * way, 0));
    pass(1);
  }
  // Both drags began and ended with the pointer that also presses a game, and neither may count as
  // a press.
  EXPECT_EQ(timesTold("open "), 0);
  // Can be pressed only because the strip has stayed at its far end after the release.
  press("Game F");
  EXPECT_EQ(timesTold("open "), 1);
  press("ClosePromotions");
  EXPECT_EQ(screen(), MULTI_PLAYER);
}
