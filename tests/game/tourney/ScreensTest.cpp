/*
 * Walks through the tourney's screens as a player would, from the number and the cards to entry,
 * wallet, profile and leaderboards, and checks what they say and where they lead. Tests press
 * buttons or call handlers, let the service answer with roundTrip() or ask(), and then read the
 * texts, the current screen and core(), the state that the screens share. Some hand an answer
 * straight to core() to get rows with chosen contents. Where an answer has to arrive late, the
 * test avoids running frames until the player has moved on.
 */
#include "game/tourney/TourneyGame.h"
#include "integrations/DeepLink.h"
#include "tourney/entry/InformationScreen.h"
#include "tourney/entry/NumberVarification.h"
#include "tourney/ranks/LeaderBoards.h"
#include "tourney/wallet/Histories.h"

namespace carrom {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

class TourneyScreens : public TourneyGame {
 protected:
  // Brings a timed play to its end without waiting for it: after one good shot the clock is set to
  // 0.1 seconds before its end, and the next 0.2 seconds finish it in the normal way.
  void runOutOfTime() {
    untilBegun();
    shootWell();
    auto& clock = dynamic_cast<CashTourneyTimerMode&>(play()).m_Timer;
    clock.currentTime = clock.endTime - 0.1f;
    pass(0.2f);
    untilRanked();
  }
  static Handle<LeaderboardItemInfo> entry(const std::string& name, const std::string& chips) {
    const auto made = make<LeaderboardItemInfo>();
    made->JidStr = name + "@guests.localhost";
    made->Name = name;
    made->Money = chips;
    return made;
  }
  // The names as the rows show them, which may be shortened, and in the order in which the rows
  // are found.
  static std::vector<std::string> rankedNames() {
    std::vector<std::string> names;
    for (const auto* row : findAll<LeaderBoardItemUI>()) names.push_back(row->nameText->text);
    return names;
  }
};

TEST_F(TourneyScreens, ACardTellsWhatTheNextPlayCosts) {
  // Without a cost the number of plays decides: the first is free, later ones need a video, and
  // the third uses up the chances. A cost in tokens overrides this, so an event with 3 of 3 played
  // can still be entered.
  const struct {
    int tokens, played;
    const char* told;
  } cases[] = {{0, 0, "Free entry  ·  0/3 played"},
               {0, 1, "Watch & play  ·  1/3 played"},
               {0, 3, "No chance left  ·  3/3 played"},
               {1, 3, "Entry: 1 token"}};
  OnGoingItemUI& shown = card(TIMER_MODE);
  for (const auto& [tokens, played, told] : cases) {
    shown.Data->TokenCost = tokens;
    shown.Data->playedChance = played;
    shown.SetMyData(shown.Data, 1);
    EXPECT_EQ(shown.entry->text, told);
  }
}

// One long walk in which each step builds on the tokens, plays and prizes of the steps before, so
// a step can't be moved or left out without changing later numbers.
TEST_F(TourneyScreens, ANewPlayerGoesFromTheNumberThroughEveryWayOfEntryToThePrize) {
  press("PlayNow");
  ASSERT_EQ(screen(), NUMBER_SCREEN);
  confirmNumber();
  EXPECT_TRUE(says("Mobile Number- 98*****210"));

  card(TIMER_MODE).onPlayClicked(false);
  ask("PLAY NOW 0/3");
  runOutOfTime();
  for (int played = 1; played < 3; ++played) {
    EXPECT_TRUE(says(std::to_string(played) + "/3"));
    press("WATCH & PLAY");
    // After the video either the request is under way or the old board is already gone. Both count
    // as progress, and the round trip then brings whatever answer is still due.
    waitUntil([&] { return settle(), waiting() || !CashTourneyUI::m_CashTourneyUI; });
    roundTrip();
    runOutOfTime();
  }
  press("CHANCE COMPLETED");
  EXPECT_EQ(answerDialog(), "NO MORE CHANCE: No More Chances Available.");
  back();
  card(TIMER_MODE).onPlayClicked(false);
  press("CHANCE COMPLETED 3/3");
  ask("VIEW LEADERBOARD");
  EXPECT_TRUE(screen() == EVENT_LEADER_BOARD && shown("MyRow") && says("POINTS"));
  back(), back();

  card(TIMER_MODE, true).onPlayClicked(false);
  press("Start");
  // The 15 is what will be left after paying, not what the player has now: entry costs 5, and the
  // second paid play below leaves 10.
  EXPECT_TRUE(says("Remaining Tokens :-") && says("15"));
  ask("Pay");
  runOutOfTime();
  ask("ResultRanks");
  EXPECT_TRUE(shown("MyRow"));
  back();
  press("PLAY AGAIN");
  back();  // pays
  roundTrip();
  frames(5);
  untilBegun();
  EXPECT_EQ(core().token, 10);
  EXPECT_EQ(hud().TotalPoint->text, "0");
  // The new play must start with a full board and no points, although it follows directly on a
  // finished one.
  EXPECT_EQ(play().positionsNow().size(), layoutOf(*play().TourneyData).size());
  EXPECT_TRUE(sliderShown());
  ask("BoardRanks");
  press("CloseRanks");
  // The clock belongs to the play, so it has to be fetched again; the one that runOutOfTime() used
  // was part of the play before.
  auto& clock = dynamic_cast<CashTourneyTimerMode&>(play()).m_Timer;
  clock.currentTime = clock.endTime - 0.1f;
  pass(0.2f);
  untilRanked();

  // Twenty minutes later the event is over. Paying for another play must then end in an error and
  // lead back to the events instead of leaving the player waiting.
  setClock(testing::kNoon + 20 * 60);
  press("PLAY AGAIN");
  ask("Pay");
  EXPECT_FALSE(waiting());
  EXPECT_THAT(answerDialog(), HasSubstr("Error: "));
  EXPECT_EQ(screen(), CASH_TOURNEY_CAMPAIGN);
  openHome();
  EXPECT_GT(toInt(core().MyCash), 0);
  press("PlayedTab");
  // Five plays were made, but in two events, one free and one paid, so there are two entries.
  EXPECT_EQ(findAll<PreviewItemUI>().size(), 2u);
  ask("OpenWallet");
  const auto rows = findAll<HistoryItemUI>();
  ASSERT_EQ(rows.size(), 2u);
  rows[0]->onInfoClick();
  pass(3);
  // The second click starts the message's time anew. At 4.5 seconds after the first click it is
  // still fully visible, and it is gone 4.2 seconds after the second, a span that would already
  // have passed had the first click counted on.
  rows[0]->onInfoClick();
  pass(1.5f);
  EXPECT_TRUE(rows[0]->infoMessage->active());
  EXPECT_EQ(rows[0]->infoMessage->get<Group>()->alpha(), 1);
  pass(2.7f);
  EXPECT_FALSE(rows[0]->infoMessage->active());
  back(), back();
  EXPECT_EQ(screen(), MAIN_SCREEN);
}

TEST_F(TourneyScreens, AFriendRedeemsTheCodeAndTheRewardIsClaimed) {
  // A second player on the same service redeems this player's code, since the reward for an
  // invitation needs somebody else to accept it.
  testing::Customer other(service.port(), "other");
  CarromJabber& theirs = other.jabber;
  other.ask(theirs.OneRedeemCodeSuccess, theirs.OnRedeemCodeError,
            [&] { theirs.RedeemCode(core().inviteCode); });
  openHome();
  press("OpenProfile");
  EXPECT_TRUE(shown("Alert"));
  ask("MyRewards");
  ask("Claim");
  EXPECT_THAT(answerDialog(), HasSubstr("referral reward of 10"));
  EXPECT_TRUE(shown("Claimed") && !shown("Claim"));
  back();
  EXPECT_FALSE(shown("Alert"));

  // Now the other way round: this player enters the friend's code, which can be done once, so the
  // button gives way to a note.
  findObject("FriendCode")->get<TextInput>()->setValue(other.overview().inviteCode);
  ask("RedeemCode");
  answerDialog();
  EXPECT_TRUE(shown("Redeemed") && !shown("RedeemCode"));
  ask("MyTokens");
  EXPECT_TRUE(says("Total Token : 40"));
  back(), back();
  EXPECT_EQ(screen(), CASH_TOURNEY_CAMPAIGN);
}

TEST_F(TourneyScreens, WithoutALoginEachButtonSaysSoAndNothingWaits) {
  // The number has to be confirmed while there is a connection. Otherwise the play button would
  // lead to the number screen, and its message about the missing internet would not be reached.
  confirmNumber();
  const Handle<Tourney> event = card(TIMER_MODE).Data;
  platform.phone.networkAllowed = false;
  cut();
  // The information screen takes its event from here, and it is opened below without a card having
  // been clicked.
  navigator().InfoDataReceived = event;
  for (const auto& [where, button] : {std::pair{CASH_TOURNEY_CAMPAIGN, "PlayNow"},
                                      {CASH_TOURNEY_CAMPAIGN, "OpenWallet"},
                                      {INFORMATION_SCREEN, "Start"},
                                      {INFORMATION_SCREEN, "Leaderboard"},
                                      {TOURNEY_PROFILE, "MyRewards"},
                                      {TOURNEY_PROFILE, "MyTokens"}}) {
    navigator().switchScreen(where);
    press(button);
    EXPECT_FALSE(waiting()) << button;
    EXPECT_THAT(answerDialog(), HasSubstr("NO INTERNET")) << button;
  }
}

TEST_F(TourneyScreens, CardsFollowTheClockAndTheStripKeepsLiveOnesFirst) {
  const std::int64_t now = TimeParser::getCurrentTime();
  core().tourneyList.clear();
  // Seconds from now: A and D are live, B is about to start and C is over. The extra 500 ms at
  // each end keep the checks away from the very moment of a change.
  for (const auto& [id, from, to] :
       {std::tuple{"e:A", -5, 6}, {"e:B", 3, 200'000}, {"C", -9, -1}, {"e:D", -5, 100}}) {
    Tourney& event = *core().tourneyList.emplace_back(make<Tourney>());
    event.TourneyId = id;
    event.startTime = now + from * 1000;
    event.endTime = now + to * 1000 + 500;
  }
  // Puts the row in one line, with "!" behind each card that is marked as live, so order and state
  // are compared together.
  const auto order = [] {
    std::string all;
    for (const auto* one : findAll<OnGoingItemUI>())
      all += one->serialNo->text + (one->LiveNow->active() ? "!" : "");
    return all;
  };
  navigator().SwitchToCashTourneyScreen();
  EXPECT_EQ(order(), "#A!#D!#C#B");
  EXPECT_TRUE(says("STARTS IN: 00H 00M 03S ") && says("This event has ended"));
  pass(2.2f);
  // B has started and joins the live ones. Its 200,000 seconds are 55 hours, 33 minutes and 20
  // seconds, and two of these have passed on the label.
  EXPECT_EQ(order(), "#A!#B!#D!#C");
  EXPECT_TRUE(says("ENDS IN: 55H 33M 18S "));
  pass(4.5f);
  // More than six seconds have gone by, so A has ended and moves behind the live cards.
  EXPECT_EQ(order(), "#B!#D!#A#C");
  press("PlayNow");  // it has no pieces
  EXPECT_THAT(answerDialog(), HasSubstr("can't be played"));

  // Even a number that is too short is masked, with its first two digits shown and no last ones
  // repeated.
  core().MyMobileNumber = "123";
  // The key opens the screen on the tab of played events. It is static and outlives the screen, so
  // it is cleared before anything else can read it.
  DeepLink::urlkey = "cash_played_events";
  navigator().SwitchToCashTourneyScreen();
  DeepLink::urlkey.clear();
  EXPECT_TRUE(shown("Played") && !shown("Current") && says("Mobile Number- 12*****"));
}

TEST_F(TourneyScreens, ACodeRunsOutAlsoWhileItsScreenIsHidden) {
  navigator().SwitchNumberverificationScreen();
  NumberVarification& number = *NumberVarification::m_NumberVarification;
  // Returns how many codes have been asked for up to now, so an unchanged number means that the
  // input sent nothing.
  const auto submit = [&](const char* digits) {
    number.phonNumber->setValue(digits);
    number.OnOkButtonClick();
    roundTrip();
    answerDialog();
    return requestsOf("carrom:iq:askotp").size();
  };
  EXPECT_EQ(submit("123456789"), 0u);
  EXPECT_TRUE(says("* Enter 10 digit mobile number"));
  EXPECT_EQ(submit("1234567890"), 1u);
  EXPECT_TRUE(says("00:59 "));
  // While the first code still runs, the same number doesn't ask for another.
  EXPECT_EQ(submit("1234567890"), 1u);
  back();
  // The code lasts on from 00:59 with its screen closed: after 57 seconds it is still known, and
  // after 59 it must be gone.
  elapse(57);
  EXPECT_NE(core().OTPNumber, "");
  elapse(2);
  EXPECT_EQ(core().OTPNumber, "");

  navigator().SwitchNumberverificationScreen();
  EXPECT_EQ(submit("1234567890"), 2u);
  elapse(60);
  EXPECT_TRUE(says("Resend"));
  // With the code run out there is nothing to compare with, so no request may go to the service.
  ask("Verify");
  EXPECT_TRUE(requestsOf("carrom:iq:verifyotp").empty());
}

TEST_F(TourneyScreens, AnObjectionToTheNumberAndTooFewTokensLeadOn) {
  confirmNumber();
  // An objection to the number doesn't bar the player but puts a question in between, which "PLAY
  // ANYWAY" passes.
  core().MobError = true;
  core().token = 3;
  card(SHOT_MODE, true).onPlayClicked(false);
  press("PLAY ANYWAY");
  press("Start");
  // The entry costs 5 and the player has 3, so 2 are missing. The way on is an invitation instead
  // of a payment.
  EXPECT_TRUE(says("Extra Token needed :-") && says("2") && !shown("Pay"));
  press("Invite");
  EXPECT_EQ(screen(), TOURNEY_PROFILE);

  back();
  card(SHOT_MODE).onPlayClicked(true);
  refuse("carrom:iq:starttourney", "Closed");
  ask("Start");
  // A refusal by the service must also end the waiting and close the information screen.
  EXPECT_EQ(answerDialog(), "NO MORE CHANCE: Closed");
  EXPECT_TRUE(screen() == CASH_TOURNEY_CAMPAIGN && !waiting());
}

TEST_F(TourneyScreens, AnEntryOpensItsOwnEventWhereverThePlayerHasGoneMeanwhile) {
  confirmNumber();
  // Calls the handlers directly, because the helper that presses a button could let the answer in
  // before the player has gone back.
  const auto payAndGoBack = [&] {  // no frame runs, so the answer waits
    card(TIMER_MODE, true).onPlayClicked(false);
    find<InformationScreen>()->okClicked();
    navigator().goBack();
  };
  const auto expectPaidPlay = [&] {
    roundTrip();
    ASSERT_EQ(screen(), CASH_TOURNEY_CAMPAIGN_GAME_PLAY);
    untilBegun();
    // The paid timed event must open even if the player has meanwhile looked at another card, so
    // the answer decides and not the event that was last chosen.
    EXPECT_TRUE(play().TourneyData->modeType == TIMER_MODE && play().TourneyData->TokenCost > 0);
    CashTourneyCampaignManager::leave();
    frames(3);
  };
  payAndGoBack();
  expectPaidPlay();

  payAndGoBack();
  card(SHOT_MODE).onPlayClicked(false);
  expectPaidPlay();

  payAndGoBack();
  navigator().goBack();
  EXPECT_EQ(screen(), MAIN_SCREEN);
  expectPaidPlay();

  // The answer names another event than the one asked for, so no play opens, but the waiting has
  // to end all the same.
  answer("carrom:iq:starttourney", "<eventid>pot_fast:1</eventid>");
  card(TIMER_MODE).onPlayClicked(false);
  ask("Start");
  EXPECT_TRUE(screen() == INFORMATION_SCREEN && !waiting());
}

TEST_F(TourneyScreens, WhoPaysAgainBecauseTheAnswerIsLatePaysForOnePlay) {
  confirmNumber();
  // Checked directly after the play and again after the home screen was opened anew: one payment
  // of 5 leaves 15 tokens, and one timed play is counted.
  const auto expectOnePaid = [] {
    EXPECT_EQ(core().token, 15);
    EXPECT_EQ(card(SHOT_MODE, true).Data->playedChance, 0);
    EXPECT_EQ(card(TIMER_MODE, true).Data->playedChance, 1);
  };
  // Three entries are asked for before the first answer can arrive. One of them may cost tokens,
  // and the play that opens is a timed one.
  for (const auto mode : {TIMER_MODE, SHOT_MODE, TIMER_MODE}) {  // no frame runs, so the answers wait
    card(mode, true).onPlayClicked(false);
    find<InformationScreen>()->okClicked();
    navigator().goBack();
  }
  roundTrip();
  untilBegun();
  EXPECT_EQ(play().TourneyData->modeType, TIMER_MODE);
  CashTourneyCampaignManager::leave();
  frames(3);
  expectOnePaid();
  openHome();
  expectOnePaid();
}

TEST_F(TourneyScreens, WhoLacksTokensForAnotherPlayGoesFromTheBoardToTheProfileAndBack) {
  confirmNumber();
  card(TIMER_MODE, true).onPlayClicked(false);
  press("Start");
  ask("Pay");
  runOutOfTime();
  // Lowered after the first play was paid, so the lack shows up when another play is asked for
  // from the board.
  core().token = 1;
  press("PlayAgain");
  back();
  EXPECT_TRUE(screen() == TOURNEY_PROFILE && shown("ShareCode") && !waiting());
  back();
  EXPECT_EQ(screen(), CASH_TOURNEY_CAMPAIGN);
  // A normal play has to begin afterwards, with its single piece, so nothing of the abandoned
  // entry stays in the way.
  begin(SHOT_MODE, "White^24^24");
  EXPECT_EQ(play().positionsNow().size(), 1u);
}

TEST_F(TourneyScreens, ARefusalOfAnotherPlayIsToldOnceAndLeavesThePlayerAmongTheEvents) {
  confirmNumber();
  Tourney& event = *card(TIMER_MODE).Data;
  // Makes each chance a free one, so that another play is asked for directly, without a video in
  // between.
  event.freeChance = event.totalChance;
  card(TIMER_MODE).onPlayClicked(false);
  ask("Start");
  runOutOfTime();
  refuse("carrom:iq:starttourney", "Closed");
  ask("PlayAgain");
  EXPECT_EQ(answerDialog(), "Error: Closed");
  // A few more frames give a second message the chance to appear; the refusal must be told once.
  frames(3);
  EXPECT_EQ(dialog(), "");
  EXPECT_TRUE(screen() == CASH_TOURNEY_CAMPAIGN && !waiting());
}

TEST_F(TourneyScreens, WhatNoButtonOfTheListsReachesWorksToo) {
  OnGoingEventUI& events = *find<OnGoingEventUI>();
  const float sight = events.object().rect()->size().x;
  EXPECT_GT(events.GetNoOfPages(), 1);
  // Half the visible width fits on one page, whereas the full strip needs more than one.
  events.PanelWidth = sight / 2;
  EXPECT_EQ(events.GetNoOfPages(), 1);
  events.setData();
  // Filling the strip again must replace its cards; adding to them would give more cards than
  // events.
  EXPECT_EQ(events.MyPanel->count(), std::ssize(core().tourneyList));
  EXPECT_EQ(find<OnGoingItemUI>()->tourneyId, "");
  events.alertDialog = group(events.object(), "Warning");
  events.OnAlertOkClick();
  EXPECT_FALSE(shown("Warning"));

  back();
  pass(2);
  ask("Ranks");
  LeaderBoardScreenUI& board = *find<LeaderBoardScreenUI>();
  LeaderboardItemInfoList friends;
  friends.assign({entry("ann", "5")});
  core().OnLeaderBoardSuccess(friends, {});
  LeaderBoardItemUI& row = *board.itemList.at(0);
  // Switched off first, so that the delayed routine has a row to bring back, as the text found in
  // it below requires.
  row.object().setActive(false);
  board.start(board.DelayBeforeMakingEleTrue());
  frames(2);
  row.gemsText = row.levelText;
  row.setUserGems("12");
  EXPECT_TRUE(says("  12"));

  PlayerTableInfo table;
  table.m_player = row.Jid;
  table.m_tableId = "table9@game.localhost";
  // The answer names a player, and the row with that player's id takes over the table.
  core().OnLeaderBoardPlayerInfoRetrieved(table);
  EXPECT_EQ(row.TableId, table.m_tableId);

  auto& apart = Object::create("row").add<LeaderBoardItemUI>();  // it outlasts the list
  sitAtATable();
  const std::string seat = core().m_tableId;
  // Without a known table the click leaves the player seated. With one, the old seat is given up
  // first, and the request to join goes out only after leaving has been confirmed, which is why it
  // is counted after the call below.
  for (const std::string& known : {std::string(), table.m_tableId}) {
    apart.TableId = known;
    apart.onJoinBtnClick();
    EXPECT_EQ(core().m_tableId.empty(), !known.empty());
  }
  core().getAppDelegate().OnPlayerLeaveTableSuccess(seat);
  roundTrip();
  EXPECT_EQ(requestsOf("carrom:iq:invitereply").size(), 1u);
}

TEST_F(TourneyScreens, TheResultShowsTheNearestNeighboursAndKeepsTheirPicturesToThemselves) {
  begin(TIMER_MODE, "White^24^24", 1);
  waitUntil([] { return play().hasEnded(); });
  untilRanked();
  TourneyResultUI& view = *hud().OnCompletePanel->get<TourneyResultUI>();
  // The own rank is 4, so of the ranks 1, 3, 9, 5 and 2 the neighbours are 3 on the left and 5 on
  // the right. The list is unordered on purpose: taking the first or last entries would give other
  // names.
  CTWinnerData result{.buddies = {}, .MyRank = 4, .MyScore = 12.5, .eventId = "gone"};
  for (const auto& [name, rank] : {std::pair{"a", 1}, {"../x", 3}, {"b", 9}, {"PDM", 5}, {"c", 2}})
    result.buddies.push_back({name, rank, 1250, web / "3"});
  view.TourneyWinnerData(result);
  // The picture served under this address is 3 pixels wide, so the width tells when it has
  // arrived.
  until([&] { return view.OtherItem->PlayerPic->texture->width() == 3; });
  until([&] { return view.otherItemRight->PlayerPic->texture->width() == 3; });
  EXPECT_EQ(view.OtherItem->name->text + view.otherItemRight->name->text, "../xPDM");
  EXPECT_TRUE(says("12.5") && says("1250") && says("RANK 4"));
  // The names look like paths and files, and no picture may be stored under them.
  for (const char* file : {"../x.png", "PDM.txt"})
    EXPECT_FALSE(std::filesystem::exists(data.folder.path / file));
  press("EVENT ENDED");
  EXPECT_EQ(answerDialog(), "EVENT NOT LIVE!: Event has ended");
}

TEST_F(TourneyScreens, AnEventsLeaderboardShowsOnlyItsLastAnswerAndARowCanKeepItsPicture) {
  // This answer is for a timed shot event, with TIME as its heading; the one for "Pot_Fast" that
  // follows must replace both the rows and the heading.
  core().getEventLeaderBoard(card(SHOT_MODE).tourneyId);
  roundTrip();
  EXPECT_TRUE(says("TIME") && shown("NotPlayed"));
  LeaderboardItemInfoList twice;
  // The same player appears twice, so a picture that comes for one id has to reach both rows.
  twice.assign({entry("ann", "5"), entry("ann", "2")});
  core().OnEventLeaderBoardSuccess(twice, "", "e:1", "Pot_Fast");
  core().OnEventLBImage("ann@guests.localhost", make<const std::string>(Texture(5, 1).toPng()));
  EXPECT_THAT(rankedNames(), ElementsAre("ann", "ann"));
  EXPECT_TRUE(says("POINTS"));
  for (const auto* row : findAll<LeaderBoardItemUI>()) EXPECT_EQ(row->texture2D->texture->width(), 5);

  LeaderboardItemInfo& ann = *twice.front();
  Picture& face = *find<LeaderBoardItemUI>()->texture2D;
  for (const int width : {3, 4}) {
    // A new hash stands for a new picture: it doesn't match before setImage() and does once the
    // picture is there. The second turn shows that a changed hash loads again.
    ann.Hash = web / std::to_string(width);
    EXPECT_FALSE(LeaderBoardItemUI::IsFileHashSame(ann));
    LeaderBoardItemUI::setImage(ann, face);
    until([&] { return face.texture->width() == width; });
    EXPECT_TRUE(LeaderBoardItemUI::IsFileHashSame(ann));
  }
}

TEST_F(TourneyScreens, SharedTextsCarryTheLinkButOnlyWithALogin) {
  std::vector<std::string> shared;
  // Records what would be handed to the phone, so the test can tell one sharing from two. The
  // second press, without a network, must add nothing.
  platform.phone.methods["sharevia"] = [&](const auto& words) {
    shared.push_back(join(words, "|"));
    return std::string();
  };
  press("OpenProfile");
  press("ShareCode");
  platform.phone.networkAllowed = false;
  press("ShareCode");
  EXPECT_THAT(shared, ElementsAre(AllOf(HasSubstr("win prizes"),
                                        HasSubstr("/carrom/carrom.php?invite_code=" + core().inviteCode))));
}

TEST_F(TourneyScreens, TheLeaderboardOrdersByChipsAndEachAnswerReplacesItsRows) {
  back();
  pass(2);
  ask("Ranks");
  LeaderBoardScreenUI& board = *find<LeaderBoardScreenUI>();
  LeaderboardItemInfoList all;
  // Chips are text. "x" is no number and sorts last, the second "rich" is dropped, and the name of
  // 19 characters is cut to 16 and a dot.
  all.assign(
      {entry("poor", "x"), entry("a_name_of_19_letter", "1500"), entry("rich", "90000"), entry("rich", "5")});
  pass(0.6f);
  press("GlobalTab");
  EXPECT_GT(board.achievementCount, 8);
  // The change of tabs is still moving, so this press is ignored and the global rows are shown
  // below.
  press("FriendsTab");  // too soon
  core().OnLeaderBoardSuccess({}, all);
  EXPECT_THAT(rankedNames(),
              ElementsAre(core().CurrentUser->FriendName(), "rich", "a_name_of_19_let.", "poor"));

  pass(0.6f);
  press("rich");
  pass(0.6f);
  EXPECT_EQ(board.opponentProfile->coinsLabel->text, "90k");
  press("Close");
  pass(0.6f);

  const auto mate = make<Friend>(Gender::Unknown, "poor", "poor", "poor@guests.localhost");
  core().FriendStore.AddFriend(mate);
  // Without stored rows the tab has to ask the service, and the refusal must not leave its
  // movement unfinished, or the tabs would stay locked.
  core().LeaderBoard.reset();
  refuse("carrom:iq:leaderboard", "No");
  ask("FriendsTab");
  EXPECT_TRUE(board.IsTweenFinished);
  core().OnLeaderBoardSuccess(all, {});
  EXPECT_TRUE(shown("Offline") && !shown("Online"));
  mate->setStatus("online");
  // The row has to follow the friend's status by itself, without a new leaderboard.
  core().OnNewFriendOnline(mate);
  EXPECT_TRUE(shown("Online") && !shown("Offline"));
  back();
  EXPECT_EQ(screen(), MAIN_SCREEN);
}

TEST_F(TourneyScreens, TheOwnRankFollowsTheChipsThoughTheLeaderboardIsAnOlderOne) {
  back();
  pass(2);
  ask("Ranks");
  LeaderboardItemInfoList friends;
  const std::string me = core().MyId().Node();
  // The ranks are those of the older leaderboard, in which the player had 500 chips. The gap
  // between 4 and 40 shows whether a rank is shifted or simply counted from the rows.
  for (const auto& [name, chips, rank] : {std::tuple("a", "900", "1"),
                                          {"b", "500", "2"},
                                          {me.c_str(), "500", "2"},
                                          {"c", "100", "4"},
                                          {"far", "50", "40"}}) {
    friends.push_back(entry(name, chips));
    friends.back()->Rank = rank;
  }
  // With 600 the player passes b, whose shared rank 2 becomes 3. With 40 the player falls behind c
  // and far, which move up to 3 and 39, and takes 40. With 900 the rank is shared with a, and the
  // own row comes first.
  const std::pair<int, const char*> cases[] = {{500, "a1 me2 b2 c4 far40 "}, {600, "a1 me2 b3 c4 far40 "},
                                               {900, "me1 a1 b3 c4 far40 "}, {200, "a1 b2 me3 c4 far40 "},
                                               {40, "a1 b2 c3 far39 me40 "}, {1000, "me1 a2 b3 c4 far40 "}};
  for (const auto& [chips, expected] : cases) {
    core().CurrentUser->Money = chips;
    core().OnLeaderBoardSuccess(friends, {});
    std::string rows;
    for (const auto& row : find<LeaderBoardScreenUI>()->itemList) {
      const bool own = core().isCurrentUser(row->Jid);
      // The first character of the shown rank is a sign before the number and is cut off.
      rows += (own ? "me" : row->nameText->text) + row->Rank->text.substr(1) + " ";
    }
    EXPECT_EQ(rows, expected);
  }
  EXPECT_TRUE(says("1k"));
}

}  // namespace
}  // namespace carrom
