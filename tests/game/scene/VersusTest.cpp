#include <set>

#include "engine/system/Sound.h"
#include "game/Lobby.h"
#include "game/MadeUpTable.h"
#include "match/CarromGame.h"
#include "scene/Faces.h"
#include "scene/versus/MatchMakingScriptNew.h"
#include "shell/SoundManager.h"
#include "shell/legacy/RematchScreenScript.h"
#include "shell/lobby/LobbyParts.h"

using namespace carrom;
using enum screenItendifier;

namespace {

// The search for an opponent and the result of a match against Bob, for 500 chips.
class VersusTest : public Lobby {
 protected:
  static constexpr const char *kTable = "table7@game", *kBob = "bob@guests";
  int launched = 0;
  Subscription counting = navigator().OnScreenChange.listen(
      [this](screenItendifier entered) { launched += entered == GAMEPLAY_SCREEN; });

  VersusTest() {
    pushMoney(1000);
    enter(MULTI_PLAYER);
    press("Play Free style");
  }
  static MatchMakingScriptNew& versus() { return *MatchMakingScriptNew::m_MatchMakingScriptNew; }
  static AppDelegate& service() { return core().getAppDelegate(); }
  static std::string me() { return core().CurrentUser->FriendJid->Str(); }
  static std::string amounts() {
    return versus().me.bet->text + " " + versus().BetAmount->text + " " + versus().opponent.bet->text;
  }
  // The name of the bottom that is shown; of all, if there are several.
  static std::string bottom() {
    std::string names;
    for (const Object* child : versus().object().children())
      if (child->active() && child->name.starts_with("Bottom")) names += child->name;
    return names;
  }

  void seat(const std::vector<std::string>& players) {
    MadeUpTable::seat(players, "freestyle");
    frames(2);
  }
  void playUntilWonBy(const std::string& player) {
    seat({kBob, me()});
    waitUntil([] { return screen() == GAMEPLAY_SCREEN; });
    pass(1);
    WinnerReceivedStruct winner;
    winner.winnerJid = player;
    service().OnWinnerReceived(kTable, winner);
    waitUntil([] { return screen() == REMATCH_SCREEN; });
  }
  void bobLeaves() {
    service().OnTableSeatUpdateReceived(kTable, {}, true, "", "");
    pass(1);
  }
};

}  // namespace

TEST_F(VersusTest, FacesGoByUntilSomebodyElseSitsDown) {
  seat({me()});
  versus().OpponentFound();
  waitUntil([] { return versus().opponent.picture->texture == guestFace(1); });
  for (const int face : {2, 3, 4, 5, 6, 0}) {
    frames(11);
    EXPECT_EQ(versus().opponent.picture->texture, guestFace(face)) << face;
  }
  EXPECT_EQ(bottom(), "BottomSearchingForOpponent");
  EXPECT_EQ(amounts(), "500 0 500");
  EXPECT_FALSE(versus().opponent.name->object().active());
}

TEST_F(VersusTest, TheStakesFlowIntoThePotAndThenTheGameBeginsOnce) {
  AppSettings::AddOrUpdateValue<int>("firstMatchFound", 0);
  seat({kBob, me()});
  pass(1.5f);
  EXPECT_EQ(text("OppPanel/Details"), "Bob");
  EXPECT_NEAR(toInt(versus().BetAmount->text), 500, 50);
  seat({kBob, me()});  // the table tells of itself again, during the flow and behind it
  pass(1.8f);
  seat({kBob, me()});
  EXPECT_EQ(amounts(), "0 1000 0");
  EXPECT_EQ(launched, 0);
  pass(0.9f);
  EXPECT_EQ(launched, 1);
  pass(5);
  EXPECT_EQ(launched, 1);
  EXPECT_EQ(timesTold("First_Match_found "), 1);
}

TEST_F(VersusTest, ANewSearchShowsNothingOfTheTableThatWasLeft) {
  playUntilWonBy(me());
  service().OnPlayerLeaveTableSuccess(kTable);
  pass(1.3f);
  press("Play Pot the queen");
  pass(5);
  EXPECT_EQ(read("HeaderPanel"), "PLAY WITH WORLD|Pot the queen|1k");
  EXPECT_EQ(bottom(), "BottomSearchingForOpponent");
  EXPECT_EQ(amounts(), "500 0 500");
  EXPECT_FALSE(versus().me.winner->active());
}

TEST_F(VersusTest, NoGameBeginsAtATableThatWasClosedMeanwhile) {
  const std::function<void()> waysOut[] = {[this] { press("Back"); }, [this] { back(); }};
  for (const auto& leave : waysOut) {
    seat({kBob, me()});
    pass(1);
    bobLeaves();
    EXPECT_EQ(amounts(), "500 0 500") << "both keep their stakes";
    pass(5);
    EXPECT_EQ(launched, 0);
    EXPECT_EQ(text(bottom()), "Bob has left");
    leave();
    pass(1.3f);
    ASSERT_FALSE(shown("MatchMaking"));
    setUp().IsRematchRequestSentFromMySide = true;  // at some table before
    press("Play Free style");
  }
}

TEST_F(VersusTest, AnOpponentsFaceFollowsFromWhoTheyAre) {
  std::set<const Texture*> faces;
  for (char who = 'a'; who <= 'z'; ++who) faces.insert(&*avatarOf(std::string("guest_") + who + "@guests"));
  EXPECT_GE(faces.size(), MainApplication::guestAvatarArray().size() - 2) << "all that may not be mine";

  const auto bobs = avatarOf("bob@guests/phone");
  core().opponentPicTex2D = make<Texture>();  // of an invitation that was declined
  enter(MULTI_PLAYER);
  press("Play Free style");
  playUntilWonBy(me());
  EXPECT_EQ(versus().opponent.picture->texture, bobs);
}

TEST_F(VersusTest, TheLobbyBehindAMatchHasItsMusicAgain) {
  const auto music = CanvasScript::m_CanvasScript->music;
  for (const char* button : {"Back", "NewOpponent"}) {
    playUntilWonBy(me());
    pass(1);
    EXPECT_EQ(music->clip, "");
    press(button);
    pass(1.3f);
    EXPECT_EQ(music->clip, SoundManager::OutGameMusic) << button;
    press("Play Free style");
  }
}

TEST_F(VersusTest, TheResultOfARejoinedMatchNamesWhoSitsAtTheTable) {
  seat({kBob, me()});
  waitUntil([] { return screen() == GAMEPLAY_SCREEN; });
  setUp().OppName = "Ben";  // of a game on this device, played meanwhile
  enter(REMATCH_SCREEN);
  EXPECT_EQ(versus().opponent.name->text, "Bob");
}

TEST_F(VersusTest, ThePlainPanelShowsBothPlayers) {
  seat({me(), kBob});
  Object& object = Object::createWidget("Plain");
  auto& panel = object.add<RematchScreenScript>();
  for (Ref<Text>* text :
       {&panel.MyName, &panel.MyLevel, &panel.MyChips, &panel.MyChipsBet, &panel.OppName, &panel.OppLevel})
    *text = Object::createWidget("Text", object).add<Text>("");
  for (Ref<Picture>* picture : {&panel.MyPic, &panel.OppPic})
    *picture = Object::createWidget("Picture", object).add<Picture>();
  panel.SetMyData();
  panel.SetOppData();
  panel.SetOppPic();
  EXPECT_EQ(read("Plain"), shownUser()->FriendName() + "| Lv. 12|1k|500|Bob| Lv. 9");
  EXPECT_TRUE(panel.MyPic->texture);
  EXPECT_EQ(panel.OppPic->texture, avatarOf(kBob));
  panel.OnBackClicked();
  EXPECT_EQ(screen(), MAIN_SCREEN);
}

TEST_F(VersusTest, ThePotGoesToTheWinner) {
  AppSettings::AddOrUpdateValue<int>("wonFirstGame", 0);
  for (const bool won : {false, true, true}) {
    playUntilWonBy(won ? me() : kBob);
    EXPECT_EQ(amounts(), "0 1000 0");
    pass(3.2f);
    EXPECT_EQ(amounts(), won ? "1000 0 0" : "0 0 1000");
    EXPECT_EQ(versus().me.winner->active(), won);
    EXPECT_EQ(versus().opponent.winner->active(), !won);
    EXPECT_EQ(timesTold("Won_First_Game "), won);
    press("Rematch");
  }
  EXPECT_EQ(launched, 3);
}

TEST_F(VersusTest, MyQuestionForARematchWaitsAndMayBeDeclined) {
  playUntilWonBy(me());
  pass(0.5f);
  press("Rematch");  // while the pot is still being paid
  service().OnPlayAgainReceived(Jid(kTable), kBob);
  pass(5);
  EXPECT_EQ(bottom(), "BottomWaitingForOppResponce");
  EXPECT_EQ(amounts(), "500 0 500");
  EXPECT_EQ(screen(), REMATCH_SCREEN);
  bobLeaves();
  EXPECT_EQ(text(bottom()), "Bob has declined the rematch");
  press("AnotherOpponent");
  EXPECT_TRUE(shown("MultiPlayer") && !shown("MatchMaking"));
  EXPECT_FALSE(setUp().IsChallengeFriend);
  pass(1.3f);
  press("Back");  // of a lobby that has only lain below the result so far
  EXPECT_EQ(screen(), MAIN_SCREEN);
}

TEST_F(VersusTest, TheOpponentsQuestionIsAnsweredAndTheNextGameBeginsOnce) {
  playUntilWonBy(kBob);
  pushMoney(499);
  EXPECT_EQ(text(bottom()), "Too few chips: a rematch takes 500 chips");
  pushMoney(500);
  EXPECT_EQ(text(bottom()), "Another match for 500 chips?");
  service().OnPlayAgainReceived(Jid(kTable), kBob);
  pass(1);
  EXPECT_EQ(text(bottom()), "Bob wants to play again");
  press("AcceptRematch");
  EXPECT_FALSE(versus().opponent.winner->active());
  pass(1);
  seat({kBob, me()});
  pass(10);
  EXPECT_EQ(launched, 2);
}
