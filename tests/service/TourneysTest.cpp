/*
 * Tests the cash tournaments end to end: what is on offer, who may enter, what an entry costs, how
 * results rank and when prizes are paid. Customers talk to the service through real clients, while
 * the test sets the clock that decides which events are open. An event's life is entry and play,
 * then a grace period in which results are still taken, then the payment. The fixture's helpers
 * turn requests into calls that wait for their outcome, except leave and shoot, which only send.
 */
#include <cmath>
#include <set>

#include "board/BoardSize.h"
#include "support/Customer.h"

using namespace carrom;
using namespace carrom::testing;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

// The first one starts at noon; the others run then, and end before it.
const std::string kFreeAttack = "time_attack:8000448", kPaidAttack = "time_attack:8000447",
                  kFreePotFast = "pot_fast:8000446";
// In seconds. An event that starts at noon takes entries for 900 seconds and results for 180 more,
// so it pays at noon + 1080.
constexpr std::int64_t kLength = 15 * 60, kGrace = 3 * 60;

class Tourneys : public KeptService {
 protected:
  // Gives the text of the refusal, or an empty one if the entry was accepted.
  static std::string enter(Customer& who, const std::string& event) {  // why not
    CarromJabber& jabber = who.jabber;
    return who
        .ask(jabber.OnStartCashTourneySuccess, jabber.OnStartCashTourneyError,
             [&] { jabber.startTourney(event); })
        .refusal;
  }
  static void leave(Customer& who, const std::string& event) { who.jabber.LeaveTourneyTable(event); }
  // One otherwise empty shot is enough to tell the service that play in this event has begun.
  static void shoot(Customer& who, const std::string& event) {
    std::vector<SendShotData> shots(1);
    shots[0].TourneyId = event;
    who.jabber.StrikerCashShot(who.server(), shots);
  }
  static Outcome<CTWinnerData> finish(Customer& who, const std::string& event, const std::string& score) {
    CarromJabber& jabber = who.jabber;
    return who.ask(jabber.OnCTWinnerSuccess, jabber.OnCTWinnerError,
                   [&] { jabber.SentCTWinnerPacket(score, event); });
  }
  // For plays that have to succeed: the result is dereferenced without a look at the refusal.
  static CTWinnerData play(Customer& who, const std::string& event, const std::string& score) {
    EXPECT_EQ(enter(who, event), "");
    return *finish(who, event, score);
  }
  static LeaderboardItemInfoList leaders(Customer& who, const std::string& event) {
    CarromJabber& jabber = who.jabber;
    return *who.ask(jabber.OnGetEventLeaderBoardSuccess, jabber.OnGetEventLeaderBoardError,
                    [&] { jabber.getEventLeaderBoard(event); });
  }
  // Leaves out the computer's players by their domain but keeps the ranks of the full list, so the
  // numbers may have gaps. A row reads rank, name, score, prize, as in "10 bob 999.00 2".
  static std::vector<std::string> persons(Customer& who, const std::string& event) {
    std::vector<std::string> rows;
    for (const auto& row : leaders(who, event))
      if (Jid(row->JidStr()).Domain() == "guests.localhost")
        rows.push_back(join({row->Rank(), row->Name(), row->totalWins(), row->Money()}, " "));
    return rows;
  }
};

// Takes a copy, because the two setters below unpack the event's texts into its fields.
void expectPlayable(Tourney event) {
  event.setCarromenData(event.carromen_Data);
  const CarromenDataDetail& layout = event.carromenData;
  const auto& pieces = layout.carromenDetail;
  EXPECT_THAT(pieces.size(), ::testing::AllOf(::testing::Ge(5u), ::testing::Le(12u)));
  // One piece is neither white nor black: the queen.
  EXPECT_EQ(layout.NumberOfWhiteCarromens_ + layout.NumberOfBlackCarromens_ + 1, std::ssize(pieces));
  for (const UnitCarromen& piece : pieces) {
    const glm::vec3 at = piece.Location;
    // Keeps pieces clear of the pockets at the sides and at the far end. The near end has the
    // stricter limit of the next line, where a striker on the baseline must not touch a piece.
    EXPECT_LT(std::max(std::abs(at.x), at.z), kPocketAt - kPocketRadius - kPieceRadius);
    EXPECT_GT(at.z, -kBaseline + kStrikerRadius + kPieceRadius);
    // The count includes the piece itself, at distance 0. Exactly 1 therefore means that no other
    // piece touches or overlaps it.
    EXPECT_EQ(std::ranges::count_if(pieces,
                                    [&](const UnitCarromen& other) {
                                      return std::hypot(at.x - other.Location.x, at.z - other.Location.z) <=
                                             2 * kPieceRadius;
                                    }),
              1);
  }
  if (event.modeType == CashTourneyCampaignGameType::TIMER_MODE) {
    EXPECT_THAT(event.timeAllocated, ::testing::AllOf(::testing::Ge(90), ::testing::Le(120)));
  }
  event.SetPrizeData(event.PrizeData);
  // The bands must follow each other from rank 1 without gap or overlap. One for ranks 2 to 3 has
  // to come after one that ends at 1, and adds its prize twice to the pool.
  int pool = 0, rank = 0;
  for (const Prize& band : event.PrizeDetail) {
    EXPECT_EQ(band.startRank, rank + 1);
    for (; rank < band.endRank; ++rank) pool += band.cashPrize;
  }
  EXPECT_EQ(std::to_string(pool), event.TotalPrize);
}

}  // namespace

TEST_F(Tourneys, AtAnyHourEachKindRunsForFreeAndForTokens) {
  Customer ann = come("ann");
  std::set<std::string> layouts;
  for (std::int64_t step = 0; step < 40; ++step) {
    // 40 steps of 225 seconds cover ten lengths of an event. The added 5 to 154 seconds vary the
    // moment within each step and stay below 225, so the clock only moves forward.
    setClock(kNoon + step * 225 + step * 37 % 150 + 5);
    const std::int64_t asked = TimeParser::getCurrentTime();
    // Sorted and with duplicates kept, so the order of the offer doesn't matter but an event too
    // many does.
    std::multiset<std::string> offered;
    for (const auto& event : ann.overview().DailyTourneys) {
      SCOPED_TRACE(event->TourneyId);
      expectPlayable(*event);
      layouts.insert(event->carromen_Data);
      EXPECT_NEAR(static_cast<double>(event->endTime - event->startTime), kLength * 1000, 500);
      const std::string price =
          event->TokenCost > 0 ? " for tokens"
                               : fill(" {0} of {1}", {show(event->freeChance), show(event->totalChance)});
      // Times are in milliseconds. An event that starts within a minute of the question already
      // counts as running.
      offered.insert(event->endTime < TimeParser::getCurrentTime() ? "ended"
                     : event->startTime > asked + 60'000           ? "to come"
                                                                   : event->TourneyName + price);
    }
    EXPECT_THAT(offered, ElementsAre("ended", "pot_fast 1 of 3", "pot_fast for tokens", "time_attack 1 of 3",
                                     "time_attack for tokens", "to come"));
  }
  EXPECT_GE(layouts.size(), 6u);
}

TEST_F(Tourneys, AnEntryIsChargedAndARefusalIsNot) {
  Customer ann = come("ann");
  EXPECT_EQ(enter(ann, kPaidAttack), "Please verify your mobile number first.");
  ann.verify("9876543210");
  // The number settles which kind of event it is, so 8000448 exists as time_attack but not as
  // pot_fast. Leading zeros are refused, or one event would have several names. The longest number
  // still fits into 64 bits, but a time calculated from it would not.
  const std::pair<const char*, const char*> closed[] = {
      {"pot_fast:8000449", "This event hasn't started yet."},
      {"time_attack:8000443", "This event has ended."},
      {"pot_fast:8000448", "There is no such event."},
      {"time_attack:08000448", "There is no such event."},
      {"time_attack:-4", "There is no such event."},
      {"time_attack:9223372036854775804", "There is no such event."},
      {"", "There is no such event."}};
  for (const auto& [event, refusal] : closed) EXPECT_EQ(enter(ann, event), refusal) << event;
  // Leaving doesn't give a chance back, so three entries use up the three free ones. None of them
  // costs a token.
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(enter(ann, kFreeAttack), "");
    leave(ann, kFreeAttack);
  }
  EXPECT_EQ(enter(ann, kFreeAttack), "You have used all your chances in this event.");
  EXPECT_EQ(ann.overview().token, 20);

  // Four entries at 5 tokens spend the 20 from the welcome gift. The fifth is refused and leaves
  // no line in the history.
  for (int i = 0; i < 4; ++i) {
    EXPECT_EQ(enter(ann, kPaidAttack), "");
    leave(ann, kPaidAttack);
  }
  EXPECT_EQ(enter(ann, kPaidAttack), "You don't have enough tokens.");
  const std::string charge = "-5 Time Attack #8000447";
  EXPECT_THAT(ann.tokenHistory(), ElementsAre(charge, charge, charge, charge, "+20 Welcome gift"));
  for (const auto& event : ann.overview().DailyTourneys) {
    EXPECT_EQ(event->playedChance, event->TourneyId == kFreeAttack   ? 3
                                   : event->TourneyId == kPaidAttack ? 4
                                                                     : 0);
    EXPECT_EQ(event->isParticipating, event->playedChance > 0);
  }
}

TEST_F(Tourneys, AnEntryOfWhosePlayNothingIsHeardIsGivenBackOnceAfterTheNextLogin) {
  using Step = void (*)(Customer&);
  const Step nothing = [](Customer&) {};
  const Step fire = [](Customer& who) { shoot(who, kPaidAttack); };
  const Step end = [](Customer& who) { finish(who, kPaidAttack, "10"); };
  const Step quit = [](Customer& who) { leave(who, kPaidAttack); };
  const Step again = [](Customer& who) { enter(who, kPaidAttack); };
  // charged is the number of entries still paid for at the end. A shot, a result or leaving keeps
  // the charge, even if the shot or result comes only after the next login. In "again" the lost
  // entry is given back and the new one charged: 20 - 5 + 5 - 5 = 15.
  const struct {
    const char* name;
    Step before, after;  // the next login
    int charged;
  } cases[] = {{"lost", nothing, nothing, 0},   {"again", nothing, again, 1},
               {"shot", fire, nothing, 1},      {"left", quit, nothing, 1},
               {"shotLater", nothing, fire, 1}, {"endedLater", nothing, end, 1}};
  for (int number = 0; const auto& one : cases) {
    SCOPED_TRACE(one.name);
    {
      // Lives in a block of its own, so that its connection is gone before the same name comes
      // back.
      Customer first = come(one.name);
      first.verify("900000000" + show(++number));
      ASSERT_EQ(enter(first, kPaidAttack), "");
      one.before(first);
      first.news();
    }
    Customer back = come(one.name);
    one.after(back);
    // The second look would show a refund that is made again with each request.
    for (int look = 0; look < 2; ++look) {
      const CashTourneyStruct overview = back.overview();
      EXPECT_EQ(overview.token, 20 - 5 * one.charged);
      for (const auto& event : overview.DailyTourneys)
        EXPECT_EQ(event->playedChance, event->TourneyId == kPaidAttack ? one.charged : 0);
    }
  }
}

TEST_F(Tourneys, WhoEntersAgainBeforeThePlayBeganPaysForTheLastEntryOnly) {
  Customer ann = come("ann");
  ann.verify("9000000001");
  // Each entry replaces the one before, which was never played and is given back. The tokens go
  // 15, 15, 20, 15.
  for (const std::string& event : {kPaidAttack, kPaidAttack, kFreeAttack, kPaidAttack}) {
    EXPECT_EQ(enter(ann, event), "");
    const CashTourneyStruct overview = ann.overview();
    EXPECT_EQ(overview.token, event == kPaidAttack ? 15 : 20);
    // The comparison gives 1 for the event entered last and 0 for the others, so replaced entries
    // don't use up chances either.
    for (const auto& one : overview.DailyTourneys) EXPECT_EQ(one->playedChance, one->TourneyId == event);
  }
}

TEST_F(Tourneys, AResultThatComesAfterThePrizesGivesItsTokensBackOnce) {
  {
    // ann's entry was played and cut's was not. The second could be given back for two reasons,
    // the lost line and the late result, but must be only once.
    Customer ann = come("ann"), cut = come("cut");  // one loses the line before the first shot
    ann.verify("9000000001");
    cut.verify("9000000002");
    for (Customer* who : {&ann, &cut}) ASSERT_EQ(enter(*who, kPaidAttack), "");
    shoot(ann, kPaidAttack);
    ann.news();
  }
  // The paid event ends before the free one that starts at noon, so by now its prizes are settled.
  setClock(kNoon + kLength + kGrace);
  for (const char* name : {"ann", "cut"}) {
    SCOPED_TRACE(name);
    Customer back = come(name);
    // Sending the result again repeats the answer but not the refund, so the history keeps its
    // three lines.
    for (int sent = 0; sent < 2; ++sent)
      EXPECT_THAT(finish(back, kPaidAttack, "10").refusal,
                  ::testing::HasSubstr("You have your tokens back."));
    EXPECT_EQ(back.overview().token, 20);
    EXPECT_THAT(back.tokenHistory(), ElementsAre("+5 Time Attack #8000447, ended too late",
                                                 "-5 Time Attack #8000447", "+20 Welcome gift"));
  }
}

TEST_F(Tourneys, WhoStandsFarDownFindsTheOwnRankBehindTheFirstHundred) {
  Customer ann = come("ann");
  ann.verify("9000000001");
  // Adds 300 accounts named 1 to 300. Scores are stored negated and in hundredths: account 100
  // gets -50000, which is a score of 500, and account 300 leads with 1500.
  service->run([&] {
    services->database.run(
        "WITH RECURSIVE n(i) AS (VALUES (1) UNION ALL SELECT i + 1 FROM n WHERE i < 300) "
        "INSERT INTO accounts (address, node, salt, passwordHash, name) SELECT i || '@x', i, '', '', i FROM "
        "n");
    services->database.run(
        "INSERT INTO bestPlays SELECT 8000448, address, -500 * node, 0 FROM accounts "
        "WHERE address LIKE '%@x'");
  });
  const CTWinnerData result = play(ann, kFreeAttack, "500");  // as many as the hundredth has
  std::vector<std::string> around;
  for (const BuddyData& buddy : result.buddies)
    around.push_back(buddy.Name + " " + writeDecimal(buddy.Score));
  // At equal scores the earlier play stands higher, so ann comes between account 100 with 500 and
  // account 99 with 495.
  EXPECT_THAT(around, ElementsAre("100 500", "99 495"));
  const auto rows = leaders(ann, kFreeAttack);
  ASSERT_EQ(rows.size(), 101u);
  // The name in the first row is "300", the rank in the hundredth is "100", and the name in the
  // extra row is "ann".
  EXPECT_EQ(rows[0]->Name() + rows[99]->Rank() + rows[100]->Name(), "300100ann");
  EXPECT_EQ(rows[100]->Rank(), show(result.MyRank));
  // 300 accounts, the computer's 8 players and ann make 309.
  for (const auto& event : ann.overview().DailyTourneys)
    EXPECT_EQ(event->currentUser == 309, event->TourneyId == kFreeAttack);
}

TEST_F(Tourneys, TheBestPlayRanksAndOfEqualsTheEarlier) {
  Customer ann = come("ann"), bob = come("bob");
  ann.verify("9000000001");
  bob.verify("9000000002");
  // Shows that the time of the result decides between equals, not that of the entry.
  ASSERT_EQ(enter(bob, kFreeAttack), "");  // the first to enter, and the second to finish
  play(ann, kFreeAttack, "2000");
  EXPECT_EQ(finish(bob, kFreeAttack, "2000")->MyRank, 2);
  EXPECT_EQ(play(ann, kFreeAttack, "2000").MyRank, 1);
  // A worse play is answered with the best score so far.
  const CTWinnerData worse = play(bob, kFreeAttack, "10");
  EXPECT_EQ(worse.eventId, kFreeAttack);
  EXPECT_EQ(worse.MyScore, 2000);
  EXPECT_THAT(persons(ann, kFreeAttack), ElementsAre("1 ann 2000 100", "2 bob 2000 50"));
  play(bob, kFreeAttack, "2010");
  EXPECT_THAT(persons(ann, kFreeAttack), ElementsAre("1 bob 2010 100", "2 ann 2000 50"));

  // Here the lower value wins, and a decimal comma is read like a point. The later 31.40 doesn't
  // replace 20.05. The computer's eight players stand between the two, which makes bob tenth.
  play(ann, kFreePotFast, "20,05");
  play(bob, kFreePotFast, "999.00");
  play(ann, kFreePotFast, "31.40");
  EXPECT_THAT(persons(ann, kFreePotFast), ElementsAre("1 ann 20.05 100", "10 bob 999.00 2"));
}

TEST_F(Tourneys, APersonAloneStandsBetweenTheComputersPlayers) {
  Customer ann = come("ann");
  ann.verify("9000000001");
  const auto computers = leaders(ann, kFreeAttack);
  ASSERT_EQ(computers.size(), 8u);
  std::set<std::string> faces;
  for (const auto& row : computers) faces.insert(download(row->Hash));
  EXPECT_EQ(faces.size(), 8u);
  // Before its start an event lists nobody, not even the computer's players.
  EXPECT_THAT(leaders(ann, "pot_fast:8000449"), IsEmpty());  // it is still to come

  // Gives the own rank and then the neighbours, one above and one below where they exist. The best
  // play counts, so the scores tried below have to rise from call to call.
  const auto around = [&](const std::string& score) {
    const CTWinnerData result = play(ann, kFreeAttack, score);
    std::vector<std::string> rows = {show(result.MyRank)};
    for (const BuddyData& buddy : result.buddies) {
      rows.push_back(join({show(buddy.Rank), buddy.Name, writeDecimal(buddy.Score)}, " "));
      EXPECT_TRUE(isPicture(buddy.imageUrl));
    }
    return rows;
  };
  // row counts from 0 in the list fetched before ann played. The rank is given separately because
  // those below her move down by one: row 4 was fifth and becomes sixth.
  const auto computer = [&](int rank, std::size_t row) {
    return join({show(rank), computers[row]->Name(), computers[row]->totalWins()}, " ");
  };
  EXPECT_THAT(around("0"), ElementsAre("9", computer(8, 7)));
  // With the same score as the computer's fourth player, ann comes right behind it.
  EXPECT_THAT(around(computers[3]->totalWins()), ElementsAre("5", computer(4, 3), computer(6, 4)));
  EXPECT_THAT(around("800"), ElementsAre("1", computer(2, 0)));
}

TEST_F(Tourneys, AResultBelongsToTheLastEntryAndCountsOnce) {
  Customer ann = come("ann");
  ann.verify("9000000001");
  EXPECT_EQ(finish(ann, kFreeAttack, "100").refusal, "You haven't entered this event. | " + kFreeAttack);
  ASSERT_EQ(enter(ann, kFreeAttack), "");
  leave(ann, kFreeAttack);
  ASSERT_EQ(enter(ann, kFreeAttack), "");
  // A refused score doesn't use up the entry, as the sound one after it is still taken. 12.5 is
  // refused because this kind of event counts whole points.
  for (const char* unsound : {"", "-10", "1e30", "nan", "12.5"})
    EXPECT_NE(finish(ann, kFreeAttack, unsound).refusal, "") << unsound;
  EXPECT_EQ(finish(ann, kFreeAttack, "100")->MyScore, 100);
  // The entry has its result already, so the answer repeats the first score.
  EXPECT_EQ(finish(ann, kFreeAttack, "900")->MyScore, 100);  // nor does it go to the play that was given up
  ASSERT_EQ(enter(ann, kFreePotFast), "");
  EXPECT_NE(finish(ann, kFreePotFast, "0.00").refusal, "");
}

TEST_F(Tourneys, ShotsAndLeavesAreAlwaysAcknowledged) {
  Customer ann = come("ann");
  CarromJabber& jabber = ann.jabber;
  std::vector<SendShotData> shots(2);
  shots[0].shotTime = 3.141593f;
  shots[1].shotTime = 118.0167f;
  shots[1].foulGoti[3] = {1, 2};
  const auto taken = *ann.ask(jabber.OnCashStrikerShotSuccess, jabber.OnCashStrikerShotError,
                              [&] { jabber.StrikerCashShot(ann.server(), shots); });
  ASSERT_EQ(taken.size(), 2u);
  // The times must come back exactly, not just nearly, so they may not lose digits on the way.
  for (const std::size_t i : {0u, 1u}) EXPECT_EQ(taken[i].shotTime, shots[i].shotTime);
  // Even an event the service doesn't know is acknowledged, under the name that was sent.
  EXPECT_EQ(*ann.ask(jabber.OnPlayerLeaveTourneySuccess, jabber.OnPlayerLeaveTourneyError,
                     [&] { jabber.LeaveTourneyTable("long ago"); }),
            "long ago");
}

TEST_F(Tourneys, ResultsAreTakenForThreeMoreMinutesAndThenItPaysOnce) {
  const std::int64_t payday = kNoon + kLength + kGrace;
  {
    Customer ann = come("ann"), bob = come("bob");
    ann.verify("9000000001");
    bob.verify("9000000002");
    ASSERT_EQ(enter(ann, kFreeAttack), "");
    ASSERT_EQ(enter(bob, kFreeAttack), "");
    // The end itself no longer belongs to the event: entries are closed at exactly this second.
    setClock(kNoon + kLength);
    EXPECT_EQ(enter(bob, kFreeAttack), "This event has ended.");
    // Within the grace period the result is ranked, but cash and journey stay empty until the
    // prizes are paid.
    setClock(payday - 60);
    EXPECT_EQ(finish(ann, kFreeAttack, "2000")->MyRank, 1);
    EXPECT_EQ(ann.overview().MyCash, 0);
    EXPECT_THAT(ann.overview().MyJourney, IsEmpty());
  }
  // Starts the service right at the payment, then with the clock turned back to noon, then long
  // after. The prize must be there each time and only once, and the event must stay closed even at
  // noon.
  for (const std::int64_t time : {payday, kNoon, payday + 100000}) {  // the service is off meanwhile
    restartAt(time);
    Customer ann = come("ann"), bob = come("bob");
    // bob's entry was never finished. His 3000 would beat ann's 2000, but the ranks are final.
    EXPECT_NE(finish(bob, kFreeAttack, "3000").refusal, "");
    const auto wallet =
        ann.ask(ann.jabber.OnGetMoneyTransactionSuccess, ann.jabber.OnGetMoneyTransactionError,
                [&] { ann.jabber.getMoneyTransactionInfo(); })
            ->MyTransaction;
    ASSERT_EQ(wallet.size(), 1u);
    // Nine are ranked: the computer's eight and ann. Without a result, bob isn't counted.
    EXPECT_EQ(wallet[0]->money + " " + wallet[0]->mode + ": " + wallet[0]->statusMessage,
              "100 time_attack: Rank 1 of 9 in Time Attack #8000448. This is play money.");
    EXPECT_EQ(enter(bob, kFreeAttack), "This event has ended.");
    EXPECT_EQ(finish(ann, kFreeAttack, "2000")->MyRank, 1);  // one that is sent again still gets its answer

    const CashTourneyStruct overview = ann.overview();
    EXPECT_EQ(overview.MyCash, 100);
    ASSERT_EQ(overview.MyJourney.size(), 1u);
    const Journey& past = *overview.MyJourney[0];
    EXPECT_THAT((std::vector{past.MyRank, past.MyPrize, past.PrizeMoney}), ElementsAre(1, 100, 200));
    // The journey's ID also serves to ask for the leaderboard of the past event.
    EXPECT_THAT(persons(bob, past.JourneyID), ElementsAre("1 ann 2000 100"));
    EXPECT_THAT(bob.overview().MyJourney, IsEmpty());
  }
}
