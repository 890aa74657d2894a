/*
 * Feeds the client what a service sends unasked, such as invitations, balances, defaults and
 * notices, and checks what it keeps, shows or ignores. A test pushes a namespace with some content
 * and then compares a one-line summary of the client's state, or the open dialog, with the
 * expected text. Where the service has to take part, its answers are replaced inside
 * service.run(), and Guest stands in for a second player. Several tables of cases run in order on
 * one client, so a later row can depend on what an earlier one left.
 */
#include "game/ServedGame.h"
#include "shell/navigation/OutGameParent.h"
#include "support/Guest.h"

using namespace carrom;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

namespace {

class ServicePushesTest : public ServedGame {
 protected:
  // The stake is passed as text so that a test can also send one that is empty, negative or no
  // number.
  void invite(const std::string& table, const std::string& sender, const std::string& stake) {
    push("carrom:iq:invitation",
         "<sender>" + sender + "@guests.localhost</sender><ticketcost>" + stake +
             "</ticketcost><gametype>freestyle</gametype>",
         table + "@game.localhost/host");
  }
  void withdraw(const std::string& table) {
    push("carrom:iq:invitation", "<destroy/>", table + "@game.localhost");
  }
  static std::vector<std::string> invitations() {
    std::vector<std::string> all;
    for (const auto& one : core().getGamesList())
      all.push_back(
          fill("{0} {1} {2}", {one->TableId->Node(), one->SenderName(), std::to_string(one->BootValue())}));
    return all;
  }
};

}  // namespace

TEST_F(ServicePushesTest, InvitationsArriveAreWithdrawnAndAnswered) {
  int changes = 0;
  std::string refused;
  const auto counter = core().getAppDelegate().OnInvitationChanged.listen([&] { ++changes; });
  const auto listener = core().OnAcceptInviteError.listen([&](const std::string& why) { refused = why; });
  // Senders are named from both stores, Bob from the friends and Eve from those near by. Somebody
  // in neither becomes "Someone ", whose own trailing space makes the double space expected below.
  core().FriendStore.AddFriend(make<Friend>(Gender::Male, "Bob", "bob", "bob@guests.localhost"));
  core().nearByFriendStore.AddFriend(make<Friend>(Gender::Female, "Eve", "eve", "eve@guests.localhost"));

  invite("t1", "nobody", "100");
  invite("t2", "eve", "");
  invite("t3", "nobody", "200");
  invite("t1", "bob", "500");
  invite("t3", "bob", "a lot");
  invite("t4", "bob", "-5");
  withdraw("t9");
  // An empty stake counts as 0, but "a lot" and "-5" are dropped, and t3 keeps its older entry. A
  // second invitation to t1 replaces the first and moves to the end. So four pushes change the
  // list (t1, t2, t3, t1 again), while the two unreadable ones and the withdrawal of the unknown
  // t9 don't.
  EXPECT_THAT(invitations(), ElementsAre("t2 Eve 0", "t3 Someone  200", "t1 Bob 500"));
  EXPECT_EQ(changes, 4);

  withdraw("t3");
  core().answerInvitation(core().getGamesList().back(), true);
  EXPECT_THAT(invitations(), ElementsAre("t2 Eve 0"));
  // Two entries have gone, t3 withdrawn and t1 answered, but the count rises by one only.
  EXPECT_EQ(changes, 5);
  roundTrip();
  EXPECT_THAT(requestsOf("carrom:iq:invitereply"), ElementsAre(HasSubstr("<accept/>")));
  EXPECT_EQ(refused, "This table is no longer open.");

  // Those that wait at the service come with each login, and once only.
  service.run([&] {
    // Names t2 again with another stake, so the 7 expected after the login can't be the old entry.
    // The time is the largest signed 64-bit number, which must do no harm.
    service.answers["carrom:iq:invitations"] = [](auto&) {
      return XmlElement::ForStr(
          "<query "
          "xmlns='carrom:iq:invitations'><invitation><tableid>t2@game.localhost</tableid><name>Eve</name>"
          "<time>9223372036854775807</time><ticketcost>7</ticketcost></invitation></query>");
    };
  });
  cut();
  EXPECT_THAT(invitations(), IsEmpty());
  secondsToNextLogin();
  untilLoggedIn();
  EXPECT_THAT(invitations(), ElementsAre("t2 Eve 7"));
}

TEST_F(ServicePushesTest, AnInvitationThatHasWaitedAtTheServiceKeepsItsTime) {
  carrom::testing::Guest bob(service.port(), "bob");
  ASSERT_TRUE(bob.logIn());
  TableData table;
  table.friendId_ = core().MyId().BareJid().Str();
  bob.jabber.CreateCarromTable(table, "android", true, 100, "freestyle");
  until([] { return !core().getGamesList().empty(); });
  const std::int64_t pushed = core().getGamesList().front()->Time;

  core().doDisconnect();
  untilRetryIsDue();
  secondsToNextLogin();
  untilLoggedIn();
  // A tick is 100 ns: 86400 s times 10,000,000 ticks make 864e9.
  constexpr double kTicksOfADay = 864e9;  // the two clocks may stand in different zones
  EXPECT_NEAR(core().getGamesList().at(0)->Time(), pushed, kTicksOfADay);
}

TEST_F(ServicePushesTest, OfTheFeatureListOnlyAMissingAnswerIsTold) {
  carrom::testing::Record<std::string> told;
  carrom::testing::Guest bob(service.port(), "bob");
  bob.jabber.OnGetFeatureListSuccess.add([&](auto&) { told.add("features"); });
  bob.jabber.OnGetFeatureListError.add([&](const std::string& why) { told.add("failed" + why); });
  bob.jabber.OnGetPdmsListSuccess.add([&](auto&) { told.add("phrases"); });
  ASSERT_TRUE(bob.logIn());
  service.run([&] {
    service.answers["carrom:iq:loginstuff"] = [](auto&) {
      return XmlElement::ForStr("<query xmlns='carrom:iq:loginstuff'/>");
    };
  });
  // An empty feature list is reported neither as success nor as failure. The phrases are asked for
  // second, so their arrival shows that the wait was long enough to have heard of the features.
  bob.jabber.getFeatureList();
  bob.jabber.GetPdmsList();
  EXPECT_THAT(told.wait(1), ElementsAre("phrases"));

  service.run([&] { service.silent = true; });
  bob.jabber.getFeatureList();
  // The request has to be under way before the clock jumps; otherwise its deadline could be
  // counted from the later time and not pass.
  bob.jabber.waitUntilIdle();
  advanceClock(36000);
  EXPECT_THAT(told.wait(2), ElementsAre("phrases", "failed"));
  EXPECT_TRUE(bob.hears("out"));
}

TEST_F(ServicePushesTest, ThePhonesTokenGoesOutWithTheNextLogin) {
  int nearby = 0;
  const auto listener = core().OnNearByPublishFailed.listen([&] { ++nearby; });
  // Of these calls just the failed publishing may raise the event, so the garbled friend must
  // leave the count at 1.
  platform.phone.callBack("onNearByFriendFound", "{garbled");
  platform.phone.callBack("NearByPublishedFailed", "no radio");
  platform.phone.callBack("SetPushTokenFromDevice", "token7");
  cut();
  secondsToNextLogin();
  untilLoggedIn();
  EXPECT_EQ(nearby, 1);
  EXPECT_THAT(requestsOf("jabber:iq:devicetoken").back(), HasSubstr("token7"));
  settings().PushToken = "";
}

TEST_F(ServicePushesTest, WhoWaitsInVainForAFriendIsLedBackAndToldWhy) {
  // The cancelled invitation shows the text that was sent with it; the cancelled rematch ignores
  // the same text and shows its own.
  const std::pair<const char*, const char*> cases[] = {
      {"carrom:iq:broadcast:cancelinvite", "Invitation Cancelled: Bob is busy"},
      {"carrom:iq:cancelrematch", "Opponent Left: Sorry your opponent has left"}};
  navigator().SwitchToMultiPlayerScreen();
  for (const auto& [ns, told] : cases) {
    navigator().setMatchMakingForPrivateTable("bob");
    push(ns, "<msg>Bob is busy</msg>");
    EXPECT_EQ(navigator().currentScreen, screenItendifier::MULTI_PLAYER);
    EXPECT_EQ(dialog(), told);
    dialogs().HideAllDialogs();
  }
}

TEST_F(ServicePushesTest, MoneyThatIsMissingOrUnreadableKeepsTheOldNumbers) {
  // The message about freestyle is appended to "off" alone, as + binds more tightly than the
  // conditional. Each level adds its cost, with + when enabled and - when not.
  const auto account = [] {
    const CurrentUser& me = *core().CurrentUser;
    const GameFeatureData& allowed = *core().gameFeatureAllowed;
    std::string text =
        fill("{0} chips, {1} gems, level {2}, {3} wins, ads {4}, hints {5}, bet {6}, {7}",
             {std::to_string(me.Money()), std::to_string(me.gems()), std::to_string(me.Level()), me.Wins(),
              std::to_string(core().adsAfterInterval), std::to_string(allowed.practiceMaxCount),
              core().getAppDelegate().ReturnDefaultBet(),
              allowed.freestyleModeEnable ? "on" : "off" + allowed.freestyleModeEnableMessage});
    for (const auto& stake : core().getAppDelegate().getLevels())
      text += (stake.isEnabled ? " +" : " -") + stake.m_table_cost;
    return text;
  };
  // The second row builds on the first: "1e9", gems beyond 32 bits, "?", "x", "soon" and "few" are
  // unreadable and leave the old numbers, while level 4 is taken. A missing element is not the
  // same as an unreadable one: in the third row the bet falls to 0, freestyle goes off and the
  // levels vanish, but gems, level and wins stay. " TRUE " passes despite its case and spaces, and
  // a level without <enabled> is enabled.
  const std::pair<const char*, const char*> cases[] = {
      {"<money>5000000000</money><gems>7</gems><level>3</level><wins>4</wins><default>500</default>"
       "<adsafterinterval>2</adsafterinterval><practicecount>5</practicecount>"
       "<freestylemode><bool> TRUE "
       "</bool></freestylemode><levels><level>9</level><ticketcost>100</ticketcost>"
       "</levels><levels><ticketcost>500</ticketcost><enabled>False</enabled></levels>",
       "5000000000 chips, 7 gems, level 3, 4 wins, ads 2, hints 5, bet 500, on +100 -500"},
      {"<money>1e9</money><gems>99999999999</gems><level>4</level><wins>?</wins><default>x</default>"
       "<adsafterinterval>soon</adsafterinterval><practicecount>few</practicecount>"
       "<freestylemode><bool>yes</bool><value> today</value></freestylemode><levels/>",
       "5000000000 chips, 7 gems, level 4, 4 wins, ads 2, hints 5, bet 500, off today +"},
      {"<money>60</money>", "60 chips, 7 gems, level 4, 4 wins, ads 2, hints 5, bet 0, off"},
  };
  for (const auto& [content, expected] : cases) {
    push("carrom:iq:updatemoney", content + std::string("<message>Balance</message>"));
    EXPECT_EQ(account(), expected);
  }
  // The same content as a "get" is no push and must leave the 60 chips alone, in the core as well
  // as in the shell's own user.
  push("carrom:iq:updatemoney", "<money>1</money>", "game.localhost", "get");
  EXPECT_EQ(core().chips(), 60);
  EXPECT_EQ(MainApplication::mApp->m_currentUser->Money(), 60);
}

TEST_F(ServicePushesTest, TheDefaultsOfTheGameApplyAsFarAsTheyCanBeRead) {
  const auto defaults = [] {
    const MainApplication& shell = *MainApplication::mApp;
    const bool freeStyle =
        OutGameParent::m_OutGameParent->MultiplayerState == MultiPlayerScreenState::FREESTYLE;
    return join({writeDecimal(shell.valueOfDragsForAllGames), std::to_string(shell.minimumValueForChips),
                 freeStyle ? "free" : "colours", settings().PowerStrikerPosition ? "left" : "right",
                 core().tourneyEnable ? "tourney" : "none", core().privacyPolicyUrl},
                " ");
  };
  const std::string legal = setting("content_address") + "/legal.html";
  // Friction and minimum chips keep their last good value when missing or unusable: "oily", 1e300
  // and -1 leave 0.5, and 1.5 leaves 400. The mode, the tourney and the privacy address go back to
  // their defaults when missing, which is why the second row already differs from the first. An
  // empty <tourneyenable/> counts as yes.
  const std::pair<std::string, std::string> cases[] = {
      {"<friction>0.5</friction><minimumchips>300</minimumchips><defaultmode>potthequeen</defaultmode>"
       "<powerbarposition>right</powerbarposition><tourneyenable>false</tourneyenable><privacy_url>u</"
       "privacy_url>",
       "0.5 300 colours right tourney u"},
      {"", "0.5 300 free right none " + legal},
      {"<friction>oily</friction><minimumchips>400</minimumchips>", "0.5 400 free right none " + legal},
      {"<friction>1e300</friction><minimumchips>1.5</minimumchips>", "0.5 400 free right none " + legal},
      {"<friction>-1</friction><tourneyenable/>", "0.5 400 free right tourney " + legal},
  };
  AppSettings::AddOrUpdateValue<int>("HasBeenUsed", 0);
  for (const auto& [content, expected] : cases) {
    push("carrom:iq:gamestuff", content);
    EXPECT_EQ(defaults(), expected) << content;
  }
}

TEST_F(ServicePushesTest, NoticesAreShownByTheirKind) {
  // The kind is compared with its case: "Alert" is shown and "alert" is not. A levelbonus brings
  // its own text, and without a <head> the title is empty.
  const struct {
    const char *ns, *content, *shown;
  } cases[] = {
      {"zelvo:game:adminmessage1", "<head>News</head><message>A</message><imageSetOrNot/>", "News: A"},
      {"zelvo:game:adminmessage1", "<message>B</message>", ": B"},
      {"zelvo:game:adminmessage", "<type>dailyrewards</type><message>C</message>", "Reward: C"},
      {"zelvo:game:adminmessage", "<type>levelbonus</type>", "Level Up: You  have reached level 1"},
      {"zelvo:game:adminmessage", "<type>Alert</type><message>D</message>", "Message: D"},
      {"zelvo:game:adminmessage", "<type>update</type><message>E</message><url>x</url>", "Message: E"},
      {"zelvo:game:adminmessage", "<type>alert</type><message>F</message>", ""},
  };
  for (const auto& one : cases) {
    push(one.ns, one.content);
    EXPECT_EQ(dialog(), one.shown) << one.content;
    // Without this the last row would find the dialog of the row before instead of none.
    dialogs().HideAllDialogs();
  }
}

TEST_F(ServicePushesTest, ANewLevelIsToldWhenTheMainScreenIsThereAgain) {
  navigator().SwitchToMultiPlayerScreen();
  push("zelvo:game:adminmessage", "<type>levelbonus</type>");
  EXPECT_EQ(dialog(), "");
  navigator().SwitchMainScreen();
  engine.frame(0);
  EXPECT_EQ(dialog(), "Level Up: You  have reached level 1");
}

TEST_F(ServicePushesTest, ANewLevelIsToldOnceToWhoHasReachedItAlsoAfterARestart) {
  const auto reachTheNext = [&] {  // after a match, whose result is still shown
    navigator().SwitchToMultiPlayerScreen();
    const Jid me = core().MyId();
    service.run([&] {
      services->pay(me, {.xp = server::Account::kLevelXp}, "Balance");
      services->tables.stoodUp(me);
    });
    roundTrip();
  };
  const auto toldAtHome = [&] {
    navigator().SwitchMainScreen();
    frames(2);
    // Takes two dialogs in a row, so that a level told twice would show up as a longer text.
    return takeDialog() + takeDialog();
  };
  reachTheNext();
  reachTheNext();
  // Two levels were gained from level 1 on before the main screen came back, and just the last of
  // them is told.
  EXPECT_EQ(toldAtHome(), "Level Up: You  have reached level 3");
  EXPECT_EQ(toldAtHome(), "");

  reachTheNext();
  startAnew();
  // Logs in as somebody else after the restart. Level 4 belongs to the guest, so it must not be
  // told to this account, nor while logged out, but it has to be told once the guest is back.
  settings().FacebookAccountId = "Ann";
  settings().FacebookAccessToken = "token";
  untilLoggedIn();
  EXPECT_EQ(toldAtHome(), "");
  settings().clearFbLoginCredentials();
  core().DoLogout(true);
  until([] { return !core().IsLoggedIn(); });
  EXPECT_EQ(toldAtHome(), "");
  untilLoggedIn();
  EXPECT_EQ(toldAtHome(), "Level Up: You  have reached level 4");
}

TEST_F(ServicePushesTest, APictureThatCantBeAskedForHoldsUpNoOther) {
  std::vector<std::string> come;
  const auto listener =
      core().OnVCardRecievedWithFbIdAndImage.listen([&](const std::string& id, const PictureBytes&) {
        if (!id.starts_with("computer_")) come.push_back(id);
      });
  const std::string me = core().MyId().Node();
  // The first three ids bring no picture, and the player's own is asked for twice. Neither may
  // hold up the queue: the own picture still arrives, and once.
  for (const std::string& id : {std::string("../up"), std::string("fb_7"), std::string("unknown"), me, me})
    VCardManager::GetVCard({id, "", "guests.localhost"}, false);
  until([&] { return !come.empty(); });
  roundTrip();
  EXPECT_THAT(come, ElementsAre(me));
  EXPECT_THAT(cardRequests(), ElementsAre(HasSubstr("PHOTO"), HasSubstr("unknown"), HasSubstr(me)));
}
