/*
 * Checks what a service must keep through kills, damaged files, a full disk, lost connections and
 * players who stay away. Some tests start the server program as a process of its own, which they
 * can signal and limit, and then start it again on the same data folder. Others run a GameService
 * inside the test, where they can set its times, cut its players and advance its clock. Guests
 * play through the game's own client and gather what they are told as lines, while Peers send and
 * read the raw requests.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sys/resource.h>

#include <csignal>
#include <deque>
#include <fstream>
#include <future>
#include <random>

#include "Programs.h"
#include "TemporaryFolder.h"
#include "server/StandardAnswers.h"
#include "support/Guest.h"
#include "support/Peer.h"

using namespace carrom;
using namespace carrom::testing;
using namespace std::chrono_literals;
using ::testing::AnyOf;
using ::testing::HasSubstr;
using ::testing::Not;

namespace {

// The first table that a service opens, so the tests that shoot here need their match to be the
// first since its start.
const Jid kTable("table1@game.localhost");
// Potted in one shot, these win a match at once, unless it goes by the rules of potthequeen.
const std::vector<int> kWinningShot = {1, 2, 3, 4, 5, 6, 7, 8};

// Each test has a folder of its own. Every start within it uses the same "service" folder, which
// is how accounts pass from one run to the next.
class ServiceTest : public ::testing::Test {
 protected:
  ServiceTest() { engine::setDataDirectory(folder.path); }

  // The program, and its port once it listens.
  struct Running : Program {
    std::uint16_t port = 0;
    Running(const std::vector<std::string>& words, const std::filesystem::path& output)
        : Program(words, output) {
      // Waits for a whole last line, since half of one could end in the middle of the port. A
      // program that ends early also stops the wait, so a refused start is noticed at once.
      comesAbout([this] {
        return exitCode() || (!lines().empty() && lines().back().find("listens") != std::string::npos);
      });
      // The port is what follows the last colon of the output: "...:40123" gives 40123.
      port = static_cast<std::uint16_t>(toInt(split(said(), ':').back()));
    }
    // Changes only the soft limit of the running program and leaves the hard one, so that a later
    // call can raise it again without special rights. A soft limit above the hard one would be
    // refused, hence the smaller of the two.
    void limit(decltype(RLIMIT_FSIZE) what, rlim_t most) {
      rlimit limits{};
      ASSERT_EQ(prlimit(id(), what, nullptr, &limits), 0);
      limits.rlim_cur = std::min(most, limits.rlim_max);
      ASSERT_EQ(prlimit(id(), what, &limits, nullptr), 0);
    }
    // With a limit of 0 no file can grow, which to the service looks much like a full disk. Its
    // connections are not files in this sense and go on working.
    void fillDisk(bool full) { limit(RLIMIT_FSIZE, full ? 0 : RLIM_INFINITY); }
  };
  Running start(std::vector<std::string> options = {}) {
    // The test's own options come last, so start({"--speed", "6000"}) passes both speeds, 20 and
    // then 6000, and counts on the later one. The same goes for a port given after the 0.
    options.insert(options.begin(), {"carrom_server", "0", "--data", folder / "service", "--speed", "20"});
    return {options, folder / ("service" + std::to_string(++started) + ".txt")};
  }

  // Ann must be seen at the table before Bob joins, so that she is the first to sit and the first
  // to shoot.
  static void beginMatch(Guest& ann, Guest& bob, std::int64_t stake) {
    ASSERT_TRUE(ann.logIn() && bob.logIn());
    ann.join(stake);
    ASSERT_TRUE(ann.hears("table 0 with 1"));
    bob.join(stake);
    ASSERT_TRUE(ann.hears("turn 1 of ann") && bob.hears("turn 1 of ann"));
  }
  // Logs in anew and takes the first "owns " line, so "owns 9500" gives 9500. If none comes in
  // time, the result is empty and matches no number.
  static std::string chipsOf(std::uint16_t port, const std::string& name) {
    Guest guest(port, name);
    guest.logIn();
    const auto owns = [](const std::string& line) { return line.starts_with("owns "); };
    const auto told =
        guest.told.waitFor([&](auto& all) { return std::any_of(all.begin(), all.end(), owns); });
    const auto line = std::find_if(told.begin(), told.end(), owns);
    return line == told.end() ? "" : line->substr(5);
  }

  TemporaryFolder folder;
  int started = 0;
};

}  // namespace

TEST_F(ServiceTest, AccountsOutlastAKillAStopAndDamageAndABrokenMatchCostsNothing) {
  {
    Running service = start();
    Guest ann(service.port, "ann"), bob(service.port, "bob");
    beginMatch(ann, bob, 500);
    ann.shoot(kTable, kWinningShot);
    ASSERT_TRUE(ann.hears("winner ann 10500"));
    // Comes right after the win was told, so the result has to be on the disk before anybody hears
    // of it.
    service.signal(SIGKILL);
  }
  // Each round breaks off a match over 1000 chips. The next start must show 10500 and 9500 again,
  // as a stake is lost by a result and not by sitting down. The exit code is 137 for a kill, 128 +
  // 9, and 0 for an orderly stop.
  for (const int signal : {SIGKILL, SIGTERM}) {
    Running service = start();
    Guest ann(service.port, "ann"), bob(service.port, "bob");
    beginMatch(ann, bob, 1000);
    EXPECT_TRUE(ann.hears("owns 10500") && bob.hears("owns 9500"));
    service.signal(signal);
    EXPECT_EQ(service.end(), signal == SIGTERM ? 0 : 128 + SIGKILL) << service.said();
  }
  const auto file = folder / "service/accounts.db";
  const std::string whole = engine::readFile(file).value();
  EXPECT_THAT(whole, Not(AnyOf(HasSubstr("secret"), HasSubstr(toBase64("secret")))));
  using enum std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(file).permissions(), owner_read | owner_write);
  {
    Running service = start();
    // A wrong password for a name that is taken must neither get in nor change the account, so Bob
    // still finds his 9500 afterwards.
    Guest thief(service.port, "bob", "guess");
    thief.jabber.DoLogin();
    EXPECT_EQ(thief.told.wait(1).at(0), "out");
    EXPECT_EQ(chipsOf(service.port, "bob"), "9500");
  }
  const auto spareFile = folder / "service/accounts.db.spare";
  EXPECT_EQ(std::filesystem::status(spareFile).permissions(), owner_read | owner_write);
  const std::string spare = engine::readFile(spareFile).value(), half = whole.substr(0, whole.size() / 2);
  // No value means that the file is missing, which is not the same as an empty one. As long as the
  // spare is whole, Bob gets back his 9500. With the spare missing or 4096 bytes short he starts
  // anew with 10000.
  const struct {
    std::optional<std::string> file, spare;
    const char *said, *chips;
  } cases[] = {{half, spare, "spare copy", "9500"},
               {"no database" + whole, spare, "spare copy", "9500"},
               {"", spare, "spare copy", "9500"},
               {{}, spare, "spare copy", "9500"},
               {half, {}, "new accounts", "10000"},
               {half, spare.substr(0, spare.size() - 4096), "new accounts", "10000"}};
  for (const auto& one : cases) {
    // Gives the number of the case. This works only because one is a reference into the array and
    // not a copy.
    SCOPED_TRACE(&one - cases);
    std::filesystem::remove_all(folder / "service");
    if (one.file) engine::replaceFile(file, *one.file);
    if (one.spare) engine::replaceFile(spareFile, *one.spare);
    Running service = start();
    EXPECT_THAT(service.said(), HasSubstr(one.said));
    EXPECT_EQ(chipsOf(service.port, "bob"), one.chips);
    // The unusable file must be kept beside the new one, byte for byte. For a missing or an empty
    // file both sides are empty.
    EXPECT_EQ(engine::readFile(folder / "service/accounts.db.damaged").value_or(""), one.file.value_or(""));
  }
}

// A program inherits from its parent that a signal is ignored. So the test sets this just before
// the start and puts its own setting back right after. Ignored, the signal must leave the service
// running until SIGTERM; otherwise it ends the service with code 0.
TEST_F(ServiceTest, AClosedTerminalEndsItInGoodOrderUnlessItIsToldToStay) {
  for (const auto handler : {SIG_DFL, SIG_IGN}) {
    const auto before = std::signal(SIGHUP, handler);
    Running service = start();
    std::signal(SIGHUP, before);
    service.signal(SIGHUP);
    if (handler == SIG_IGN) {
      EXPECT_EQ(chipsOf(service.port, "ann"), "10000");
      service.signal(SIGTERM);
    }
    EXPECT_EQ(service.end(), 0);
    // This file stands beside the database while it is in use. That it is gone shows that the
    // database was closed and not just dropped.
    EXPECT_FALSE(std::filesystem::exists(folder / "service/accounts.db-wal"));
  }
}

TEST_F(ServiceTest, ATiedOneEndsWhenNobodyIsLeftToReadWhereItListens) {
  // Every write to /dev/full fails for want of room, so the service can't tell anybody its port.
  // The shell gets the program as $0 and the folder as $1, and exec puts the service in its place,
  // so that the exit code is the service's own.
  Program service({"/bin/sh", "-c", "exec \"$0\" 0 --tied --data \"$1\" >/dev/full",
                   programDirectory() / "carrom_server", folder / "service"},
                  folder / "said.txt");
  EXPECT_EQ(service.end(), 0) << service.said();
}

// Each match moves one chip from Bob to Ann, and a kill strikes within the first tenth of a
// second. After every restart the chips must still add up to 20000, and Ann's wins and Bob's
// losses must equal the chips moved.
TEST_F(ServiceTest, TheChipsAddUpAfterKillsAtRandomMomentsAndNoWinThatWasToldIsLost) {
  const unsigned seed = std::random_device()();
  // Shown with a failure, so that the same waits can be drawn again.
  SCOPED_TRACE(seed);
  std::mt19937 random(seed);
  std::int64_t told = 10000;  // to Ann, who wins every match
  for (int round = 0; round < 10; ++round) {
    Running service = start({"--speed", "6000", "--no-opponents"});
    Peer ann(service.port, "ann"), bob(service.port, "bob");
    const std::int64_t hers = toLong(ann.next("money"));
    ASSERT_EQ(hers + toLong(bob.next("money")), 20000);
    // A win may be saved just before the kill and never told. If Ann last heard 10012, then 10012
    // and 10013 are both right, but 10011 would be a win lost.
    ASSERT_THAT(hers, AnyOf(told, told + 1));
    ASSERT_EQ(toLong(ann.next("wins")), hers - 10000);
    ASSERT_EQ(toLong(bob.next("lost")), hers - 10000);
    told = hers;
    // Takes the process id and the wait by value, as it runs beside the loop below. The thread is
    // joined at the end of the round, before the service that it kills is destroyed.
    const std::jthread killer([id = service.id(), wait = std::chrono::microseconds(random() % 100000)] {
      std::this_thread::sleep_for(wait);
      kill(id, SIGKILL);
    });
    while (carrom::testing::beginMatch(ann, bob, 1)) {
      ann.say(ann.shot(8));
      // Empty when the kill came before the result was told. Then told stays as it was, and the
      // next beginMatch fails and ends the loop.
      if (const std::string left = ann.next("moneyleft"); !left.empty()) told = toLong(left);
    }
  }
}

// What can't be saved must be refused, or held back until it can. The new name and the new account
// are refused, while the result of the match that Bob leaves waits and shows up neither to Ann nor
// on the leaderboard. With room again she is told 16000.
TEST_F(ServiceTest, OnAFullDiskNothingIsToldAsDoneAndAResultIsKeptOnceThereIsRoom) {
  {
    Running service = start({"--no-opponents"});
    Peer ann(service.port, "ann"), bob(service.port, "bob");
    ASSERT_TRUE(carrom::testing::beginMatch(ann, bob, 6000));
    service.fillDisk(true);
    EXPECT_THAT(ann.ask("", "zelvo:game:vcards", "<vcard><NICKNAME>Annie</NICKNAME></vcard>"),
                HasSubstr("can't be saved"));
    Peer newcomer(service.port);
    EXPECT_FALSE(newcomer.logIn("new"));
    EXPECT_THAT(bob.ask("", "carrom:iq:jointable", "<bet_amt>6000</bet_amt>"), HasSubstr("can't be saved"))
        << "he has left a match by that, whose stake he still has";
    EXPECT_THAT(ann.news(), Not(AnyOf(HasSubstr("winner"), HasSubstr("moneyleft"))));
    EXPECT_THAT(ann.ask("", "carrom:iq:leaderboard"), Not(AnyOf(HasSubstr("Annie"), HasSubstr("16000"))));
    service.fillDisk(false);
    EXPECT_EQ(ann.next("moneyleft"), "16000");

    ASSERT_TRUE(carrom::testing::beginMatch(ann, bob, 1000));
    service.fillDisk(true);
    ann.say(ann.shot(8));
    // The score shows that the winning shot has arrived, so the missing winner after it is due to
    // the disk and not to a slow answer.
    ASSERT_TRUE(ann.hears("broadcast:score"));
    EXPECT_THAT(ann.news(), Not(HasSubstr("winner")));
    service.fillDisk(false);
    // Room has only just come back, so the service must still save the waiting result before it
    // ends. The next start then shows 10000 + 6000 + 1000 for Ann and 10000 - 6000 - 1000 for Bob.
    service.signal(SIGTERM);
    EXPECT_EQ(service.end(), 0);
  }
  Running service = start();
  EXPECT_EQ(chipsOf(service.port, "ann"), "17000");
  EXPECT_EQ(chipsOf(service.port, "bob"), "3000");
}

// A folder under the name of the new file keeps it from being written. The service must say that
// other starts won't find it, leave neither of the two files behind and go on serving.
TEST_F(ServiceTest, WithoutRoomForTheFilesThatLeadOthersToItItStillServes) {
  std::filesystem::create_directories(folder / "service/port.new");  // in the way of a new file
  Running service = start();
  EXPECT_THAT(service.said(), HasSubstr("No other start will find"));
  EXPECT_EQ(chipsOf(service.port, "ann"), "10000");
  for (const char* file : {"port", "pages"}) EXPECT_FALSE(std::filesystem::exists(folder / "service" / file));
}

TEST_F(ServiceTest, SilentConnectionsThatTakeAllDescriptorsKeepNobodyOut) {
  Running service = start();
  Peer first(service.port, "first");
  // Set only after the start and the first login, so that these have all they need. The 45 silent
  // connections below are more than the 40 descriptors, so the service has to give some up.
  service.limit(RLIMIT_NOFILE, 40);
  std::deque<Peer> silent;
  for (int i = 0; i < 45; ++i) silent.emplace_back(service.port);
  EXPECT_TRUE(Peer(service.port).logIn("ann"));
  // The connection that has been silent longest has to make way, while the player who had logged
  // in before stays.
  EXPECT_TRUE(silent.front().ends());
  EXPECT_FALSE(first.news().empty());
}

TEST_F(ServiceTest, TheAccountFilesOfAnEarlierServiceAreTakenOverOnce) {
  // The second name contains a slash, which in an address begins the resource. Such an entry must
  // not keep Ann's from being taken over.
  const std::string spare = R"({"ann@guests.localhost": {"name": "Annie", "money": 777, "picture": "QUJD",
      "salt": "c2FsdA==", "passwordHash": "0XoI/4yIuGiTPcUig5aewIZh+3m7IsM1brFxEkg2Rqo="}, "a/b@guests.localhost": {}})";
  // Cut off after 50 characters, the main file can't be read, so the accounts have to come from
  // the spare.
  engine::replaceFile(folder / "service/accounts.json", spare.substr(0, 50));
  // The first round takes over 777 chips. The second finds another old file with 5, but Ann's
  // account is in the database by then, so she keeps 777. The old file is gone after either round.
  for (const char* chips : {"777", "5"}) {
    engine::replaceFile(folder / "service/accounts.spare.json", replaceAll(spare, "777", chips));
    Running service = start();
    Peer ann(service.port, "ann");
    EXPECT_EQ(ann.next("money"), "777");
    EXPECT_THAT(ann.ask("", "zelvo:game:vcards", "<fb_id>ann</fb_id>"), HasSubstr("QUJD"));
    EXPECT_FALSE(std::filesystem::exists(folder / "service/accounts.spare.json"));
  }
}

// Bob loses and is cut before the result or some time after it. A cut 1s after it counts as not
// having seen it, a cut after 60s does not. He may come back to it after 4 minutes but not after
// 6, and it makes no difference whether Ann has left.
TEST_F(ServiceTest, AResultWaitsSomeMinutesForWhoMayNotHaveSeenIt) {
  struct Case {
    const char* name;
    std::optional<std::chrono::seconds> cutAfter;  // the result; none: before it
    std::chrono::seconds backAfter;
    bool winnerLeaves, isShown;
  };
  for (const Case& one : {Case{"away, soon back", {}, 1s, false, true},
                          {"away for long", {}, 4min, false, true},
                          {"away, the winner has gone", {}, 1s, true, true},
                          {"just behind it", 1s, 4min, true, true},
                          {"has seen it", 60s, 20s, false, false},
                          {"too late", {}, 6min, true, false}}) {
    SCOPED_TRACE(one.name);
    server::GameService service(
        0, [](auto& opened) { server::addStandardAnswers(opened, {.introduction = 1ms}); });
    const auto pass = [&](std::chrono::seconds time) { service.run([&] { service.clock.advance(time); }); };
    Peer ann(service.port(), "ann"), bob(service.port(), "bob");
    const auto cut = [&] { service.run([&] { service.cut(Jid(bob.address)); }); };
    ASSERT_TRUE(carrom::testing::beginMatch(ann, bob, 500));
    if (!one.cutAfter) cut();
    ann.say(ann.shot(8));
    ASSERT_EQ(ann.next("moneyleft"), "10500");
    if (one.winnerLeaves) ann.ask(ann.table, "carrom:iq:leavetable");
    if (one.cutAfter) pass(*one.cutAfter);
    // For a Bob who was cut before the shot this changes nothing. For the others it starts the
    // time that they are away.
    cut();
    pass(one.backAfter);

    Peer back(service.port(), "bob");
    ASSERT_EQ(back.ask("", "game:iq:activetable").find(ann.table) != std::string::npos, one.isShown);
    if (!one.isShown) continue;
    back.ask(ann.table, "game:iq:joinactivetable", "<choice>yes</choice>");
    EXPECT_EQ(back.next("movcount"), "2")
        << "at the first move the game tells whoever can't shoot to be black";
    EXPECT_EQ(back.next("moneyleft"), "9500");
    back.ask(ann.table, "carrom:iq:leavetable");
    // Once he has seen the result and left, another login must not lead him to the table again.
    EXPECT_THAT(Peer(service.port(), "bob").ask("", "game:iq:activetable"), Not(HasSubstr(ann.table)));
  }
}

TEST_F(ServiceTest, ASecondOneTellsOfTheFirstAndATakenPortIsToldOrAvoided) {
  // Holds a port for the length of the test, so that the programs below find it taken.
  const server::GameService other;
  const std::string taken = std::to_string(other.port());
  Running refused = start({taken});
  EXPECT_EQ(refused.end(), 1);
  EXPECT_THAT(refused.said(), HasSubstr("port " + taken));

  Running first = start({taken, "--any-port"});
  EXPECT_EQ(chipsOf(first.port, "ann"), "10000");
  // Uses the same data folder as the first, by which it finds it. It ends with 0 and names the
  // same place, so its last line without "already " must equal the first one's.
  Running second = start({taken, "--any-port"});
  EXPECT_EQ(second.end(), 0);
  EXPECT_EQ(replaceAll(second.lines().back(), "already ", ""), first.lines().back());
}

// Bob stakes all of his 10000 and is left with nothing. When he asks for another game, he gets
// 1000 and the old table closes. That is too little for a stake of 5000 but just enough for one of
// 1000.
TEST_F(ServiceTest, WhoHasLostAllChipsGetsNewOnes) {
  Running service = start();
  Guest ann(service.port, "ann"), bob(service.port, "bob");
  beginMatch(ann, bob, 10000);
  ann.shoot(kTable, kWinningShot);
  ASSERT_TRUE(bob.hears("winner ann 0"));
  bob.jabber.PlayAgain(kTable);
  EXPECT_TRUE(ann.hears("closed"));
  EXPECT_TRUE(bob.hears("owns 1000"));
  bob.join(5000);
  EXPECT_TRUE(bob.hears("no table 'buy_chips'"));
  bob.join(1000);
  EXPECT_TRUE(bob.hears("table 0 with 1"));
}

// By joining elsewhere Ann gives up the match and its 6000. The 4000 left are less than the new
// stake, so the same chips can't stand for both.
TEST_F(ServiceTest, NobodyStakesTheSameChipsTwice) {
  Running service = start();
  Guest ann(service.port, "ann"), bob(service.port, "bob");
  beginMatch(ann, bob, 6000);
  ann.join(6000);
  EXPECT_TRUE(ann.hears("owns 4000"));
  EXPECT_TRUE(ann.hears("no table 'buy_chips'"));
}

// If Ann alone goes, Bob wins her 100. If both go, nobody is there to win and the chips stay as
// they were. All times are 1ms, so that each wait is over almost at once.
TEST_F(ServiceTest, WhoStaysAwayLosesUnlessBothDo) {
  for (const bool both : {false, true}) {
    server::GameService service(0, [&](server::GameService& opened) {
      server::addStandardAnswers(
          opened, {.introduction = 1ms, .turn = 1ms, .grace = 1ms, .away = 1ms, .result = 1ms});
      // They go as the second one sits down.
      opened.received.add([&](const Jid& player, const XmlElement& stanza) {
        const auto* query = stanza.FirstElement();
        if (player.Node() != "bob" || !query || query->Name().Namespace() != "carrom:iq:jointable") return;
        // Put off twice instead of done here, since Bob's request has only just come in and he
        // must be sitting at the table when the connections go.
        opened.later(0ms, [&] {
          opened.later(0ms, [&] { both ? opened.cut() : opened.cut(Jid("ann@guests.localhost")); });
        });
      });
    });
    Guest ann(service.port(), "ann"), bob(service.port(), "bob");
    ASSERT_TRUE(ann.logIn() && bob.logIn());
    ann.join(100);
    ASSERT_TRUE(ann.hears("table 0 with 1"));
    bob.join(100);
    ASSERT_TRUE(bob.hears(both ? "out" : "winner bob 10100"));
    std::atomic<bool> seated = true;
    Guest back(service.port(), "ann");
    back.jabber.OnActiveTableRetrieved.add([&](const Jid& table) { seated = !table.IsEmpty(); });
    ASSERT_TRUE(back.logIn());
    // Asks again and again, as the answer comes by way of the callback above and the table may
    // take a moment to be given up.
    ASSERT_TRUE(comesAbout([&] {
      back.jabber.GetActiveTable();
      return !seated;
    }));
    EXPECT_EQ(chipsOf(service.port(), "ann"), both ? "10000" : "9900");
  }
}

TEST_F(ServiceTest, APersonAloneGetsAnOpponentThatPlaysAndGoesWhenThePersonDoes) {
  server::GameService service(0, [&](server::GameService& opened) {
    server::addStandardAnswers(opened, {.introduction = 1ms, .turn = 300s, .alone = 4ms},
                               {folder / "service", {programDirectory() / "carrom", "--speed", "20"}});
  });
  Guest ann(service.port(), "ann"), bob(service.port(), "bob");
  ASSERT_TRUE(ann.logIn() && bob.logIn());
  ann.join(10000, "potthequeen");
  ASSERT_TRUE(ann.hears("table 0 with 1"));
  // An opponent would be due after 4ms. When a call set for 20ms has run, that moment is past, so
  // a missing folder means that none was wanted and not that the test looked too soon.
  std::promise<void> waited;  // by the clock of the service, whose calls come in the order of their times
  service.run([&] { service.later(20ms, [&] { waited.set_value(); }); });
  waited.get_future().wait();
  EXPECT_FALSE(std::filesystem::exists(folder / "service/opponents")) << "Bob could still come";

  service.run([&] { service.cut(Jid("bob@guests.localhost")); });
  ASSERT_TRUE(ann.hears("turn 1 of ann"));
  EXPECT_THAT(ann.opponents.wait(1).back(), ::testing::MatchesRegex("[A-Z][a-z]+"));
  // Under these rules the Queen, 19, has to be covered by a later shot. Piece 1 does so in turn 2
  // and wins both stakes, 20000 in all.
  ann.shoot(kTable, {19});
  ASSERT_TRUE(ann.hears("turn 2 of ann"));
  ann.shoot(kTable, {1});
  ASSERT_TRUE(ann.hears("winner ann 20000"));

  ann.jabber.PlayAgain(kTable);
  // Counts the lines with this beginning. The second match tells "turn 1 of ann" again, so a plain
  // search would be content with the line from the first.
  const auto heard = [&](const std::string& start, int times) {
    const auto enough = [&](const auto& all) {
      return std::count_if(all.begin(), all.end(), [&](auto& line) { return line.starts_with(start); }) >=
             times;
    };
    return enough(ann.told.waitFor(enough));
  };
  ASSERT_TRUE(heard("turn 1 of ann", 2));
  // Pots nothing, so the turn goes to the opponent, whose aim and shot show that it really plays.
  ann.shoot(kTable, {});
  EXPECT_TRUE(heard("aim by ", 1));
  EXPECT_TRUE(heard("shot ", 1));
  ann.jabber.LeaveCarromTable(kTable.Str());
  EXPECT_TRUE(comesAbout([&] { return service.run([&] { return service.players().size() == 1; }); }));
}

TEST_F(ServiceTest, AnOpponentThatDiesHasLostAndNoneOutlivesAServiceThatIsKilled) {
  Running service = start();
  const auto opponent = [&] {  // its process, or 0
    // Looks for a process with this test's own opponents folder among its words, so neither the
    // service nor an opponent from another test is taken for it. A process that ends during the
    // search just gives no words.
    for (const auto& process : std::filesystem::directory_iterator("/proc")) {
      std::ifstream file(process.path() / "cmdline");
      std::string words;
      std::getline(file, words);
      if (words.find((folder / "service/opponents").string()) != words.npos)
        return toInt(process.path().filename().string());
    }
    return 0;
  };
  Guest ann(service.port, "ann");
  ASSERT_TRUE(ann.logIn());
  ann.join(100);
  ASSERT_TRUE(ann.hears("turn 1 of ann"));
  const pid_t first = opponent();
  ASSERT_GT(first, 0);
  // The opponent gets no chance to say goodbye. The service has to notice its end and give Ann the
  // win, 10100.
  kill(first, SIGKILL);
  ASSERT_TRUE(ann.hears("winner ann 10100") && ann.hears("closed"));

  ann.join(100);
  ASSERT_TRUE(comesAbout([&] { return opponent() != 0; }));
  // A killed service can't clean up after itself, so the opponent has to end without its help.
  service.signal(SIGKILL);
  EXPECT_TRUE(comesAbout([&] { return opponent() == 0; }));
}
