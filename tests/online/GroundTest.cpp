/*
 * Tests the ground the game server stands on: the database with its spare copy, the clock, the
 * subjects that answer players and the HTTP side. Served starts a whole service in the process,
 * and Peer talks to it over real connections. Since the service has a thread of its own, tests
 * that register answers or move its clock do so through service.run(). The damage tests change
 * database files in a temporary folder while they are closed, or behind the back of an open
 * Database, and then look at what a new opening makes of them.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <deque>
#include <fstream>

#include "Programs.h"
#include "TemporaryFolder.h"
#include "base/Settings.h"
#include "engine/system/Storage.h"
#include "server/StandardAnswers.h"
#include "support/Peer.h"

using namespace carrom;
using namespace carrom::server;
using namespace std::chrono_literals;
using carrom::testing::Peer;
using ::testing::ElementsAre;
using ::testing::EndsWith;
using ::testing::HasSubstr;
using ::testing::Not;
using ::testing::StartsWith;

namespace {

struct Served {
  explicit Served(const Premises& premises = {})
      : service(0, [&](GameService& opened) { services = &addStandardAnswers(opened, {}, premises); }) {}

  // The port is what follows the last colon of the base address, so urlOf("") must end with it.
  std::uint16_t httpPort() const {
    return static_cast<std::uint16_t>(toInt(split(services->http.urlOf(""), ':').back()));
  }
  // The reply, up to that text.
  std::string fetch(const std::string& line, const std::string& end, const std::string& rest = "\r\n") const {
    // Each fetch opens a connection of its own. Without further text the head ends right after the
    // request line; a caller that passes more has to bring the empty line itself.
    Peer browser(httpPort());
    browser.say(line + " HTTP/1.1\r\n" + rest);
    browser.hears(end);
    return browser.passed;
  }

  // Declared before the service on purpose: members are set in this order, and the service's
  // constructor is given the callback that fills the pointer. The other way round, nullptr would
  // overwrite it.
  Services* services = nullptr;
  GameService service;
};

}  // namespace

TEST(Database, ATransactionThatFailsKeepsAndTellsNothingAndAnInnerOneFailsAlone) {
  Database database;
  database.migrate("notes", {"CREATE TABLE notes (note TEXT PRIMARY KEY)"});
  std::vector<std::string> told;
  // The message is registered before the insert, so when the insert fails there is already one
  // that must be dropped.
  const auto note = [&](const char* text) {
    database.afterCommit([&told, text] { told.push_back(text); });
    database.run("INSERT INTO notes VALUES (?)", text);
  };
  // The second insert breaks the primary key, so this transaction always fails halfway, after one
  // row has gone in.
  const auto noteTwice = [&](const char* text) { database.transaction([&] { note(text), note(text); }); };

  EXPECT_THROW(noteTwice("lost"), DatabaseError);
  database.transaction([&] {
    note("a");
    EXPECT_THROW(noteTwice("inner"), DatabaseError);
    database.transaction([&] { note("b"); });
    // The inner transaction is finished, but nothing may be told before the outer one is
    // committed.
    EXPECT_THAT(told, ElementsAre());
  });
  // A full disk may end the whole transaction, as this statement does.
  EXPECT_THROW(database.transaction([&] {
    // OR ROLLBACK makes SQLite end the whole transaction, and "before" goes with it. Without a
    // transaction "behind" would be stored on its own, so the outer call has to notice and throw,
    // leaving neither.
    note("before");
    EXPECT_THROW(database.run("INSERT OR ROLLBACK INTO notes VALUES ('a')"), DatabaseError);
    note("behind");
  }),
               DatabaseError);

  EXPECT_THAT(told, ElementsAre("a", "b"));
  EXPECT_EQ(database.row("SELECT group_concat(note) FROM notes")->text(0), "a,b");
}

TEST(Database, EachSubjectHasItsVersionAndANewerFileIsLeftAlone) {
  TemporaryFolder folder;
  const char *make = "CREATE TABLE a (n); INSERT INTO a VALUES (1)", *add = "UPDATE a SET n = n + 1";
  Database(folder / "db").migrate("a", {make});
  Database database(folder / "db");
  database.migrate("b", {"CREATE TABLE b (n)"});
  // The failing third step takes "add" back with it; had that stayed, n would be 3 at the end and
  // not 2.
  EXPECT_THROW(database.migrate("a", {make, add, "nonsense"}), DatabaseError);
  for (int again = 0; again < 2; ++again) database.migrate("a", {make, add});
  // Fewer steps than the file has already been through mean that a newer program wrote it.
  EXPECT_THROW(database.migrate("a", {make}), DatabaseError);
  EXPECT_EQ(database.number("SELECT n FROM a"), 2);

  database.run("DELETE FROM versions");  // as damage does
  // Without its versions the file seems new, yet the steps it already holds must not count twice:
  // n stays 2, and only table c is added.
  database.migrate("a", {make, add, "CREATE TABLE c (n)"});
  EXPECT_EQ(database.number("SELECT n FROM a"), 2);
  EXPECT_EQ(database.number("SELECT count(*) FROM c"), 0);
}

TEST(Database, TheSpareCopyIsMadeAtTheStartAndRenewedWhileTheServiceRuns) {
  TemporaryFolder folder;
  // SQLite keeps its schema and short texts readable in the file, so a plain search of the bytes
  // is enough.
  const auto spareHas = [&](const std::string& text) {
    return engine::readFile(folder / "accounts.db.spare").value_or("").find(text) != std::string::npos;
  };
  Served served({.folder = folder.path});
  EXPECT_TRUE(carrom::testing::comesAbout([&] { return spareHas("CREATE TABLE plays"); }));
  Peer ann(served.service.port(), "annabel");
  EXPECT_TRUE(carrom::testing::comesAbout([&] {
    // Each try moves the clock by another minute, so the test needn't know how often the copy is
    // renewed.
    served.service.run([&] { served.service.clock.advance(1min); });
    return spareHas("annabel");
  }));
}

TEST(Database, DamageThatComesWhileItIsOpenDoesNotReachTheSpareCopy) {
  TemporaryFolder folder;
  Database(folder / "db").migrate("a", {"CREATE TABLE a (n); INSERT INTO a VALUES (7); CREATE TABLE b (n)"});
  {
    Database database(folder / "db");
    const auto page = database.number("SELECT rootpage FROM sqlite_schema WHERE name = 'a'");
    // Pages are numbered from 1, so page 2 starts at one page size. The stream is a temporary and
    // closes at the end of the statement, which brings the bytes to the disk.
    std::fstream(folder / "db").seekp((page - 1) * database.number("PRAGMA page_size")) << "scribbled over";
    // Frees the cached pages, so that the database meets the damage on disk and not its good copy
    // in memory.
    database.run("PRAGMA shrink_memory");
    // A change elsewhere in the file gives a reason to renew the spare copy, which would spoil it
    // if the damage went unnoticed.
    database.run("INSERT INTO b VALUES (1)");
  }
  EXPECT_EQ(Database(folder / "db").number("SELECT n FROM a"), 7);
}

TEST(Database, ADamagedIndexIsMadeAnewAndNothingIsLost) {
  constexpr std::size_t kPage = 4096;
  for (const bool wholePage : {false, true}) {
    SCOPED_TRACE(wholePage);
    TemporaryFolder folder;
    Database(folder / "db")
        .migrate("a", {"CREATE TABLE a (n TEXT PRIMARY KEY); INSERT INTO a VALUES ('annabel')"});
    // Without the spare copy, the index can only be made from the table itself.
    std::filesystem::remove(folder / "db.spare");
    std::string bytes = engine::readFile(folder / "db").value();
    // The text primary key has an index of its own, so the name is in the file twice, first in the
    // table's page.
    const std::size_t inTable = bytes.find("annabel"), inIndex = bytes.find("annabel", inTable + 1);
    ASSERT_NE(inIndex, bytes.npos);
    // Dividing and multiplying rounds down to the start of the page: 12281 becomes 8192. The
    // single letter is the subtler case, as the page stays well formed and only the key is wrong.
    wholePage ? bytes.replace(inIndex / kPage * kPage, kPage, kPage, 'x') : bytes.replace(inIndex, 1, "x");
    engine::replaceFile(folder / "db", bytes);
    engine::replaceFile(folder / "db.damaged", "of an earlier time");
    // The search by key goes through the index, so it finds the row only if the index is right
    // again.
    EXPECT_EQ(Database(folder / "db").number("SELECT count(*) FROM a WHERE n = 'annabel'"), 1);
    // The damaged file is set aside byte for byte, in place of the one from an earlier time.
    EXPECT_EQ(engine::readFile(folder / "db.damaged"), bytes);
  }
}

TEST(Database, ADamagedTableOrALostEndGivesWayToTheSpareCopy) {
  constexpr std::size_t kBlock = 512;
  TemporaryFolder folder;
  const auto file = folder / "accounts.db", spareFile = folder / "accounts.db.spare";
  const auto read = [](const std::filesystem::path& path) { return engine::readFile(path).value(); };
  { Served({.folder = folder.path}); }
  // The state before the accounts below are added, used at the end as a file that lacks the newest
  // changes.
  const std::string older = read(file);
  Database(file).run(
      "WITH RECURSIVE n(i) AS (VALUES (100) UNION ALL SELECT i + 1 FROM n WHERE i < 160) INSERT INTO "
      "accounts "
      "SELECT i || '@guests.localhost', i, 'salt' || i, 'hash' || i, 'Somebody', 0, i, 0, 0, 0, 0, 0, 0, '' "
      "FROM n");
  Database(file).run("INSERT INTO stars SELECT address, 1, 3 FROM accounts");
  const std::string whole = read(file), spare = read(spareFile);
  // Both files are put back each time, because opening a damaged one changes them. The result is
  // one text of all accounts and stars, so that a single lost row shows.
  const auto sumWith = [&](const std::string& bytes) {
    engine::replaceFile(file, bytes);
    engine::replaceFile(spareFile, spare);
    Database opened(file);
    return opened
               .row(
                   "SELECT group_concat(address || passwordHash || money) FROM "
                   "(SELECT * FROM accounts ORDER BY address)")
               ->text(0) +
           opened.row("SELECT group_concat(player || stars) FROM (SELECT * FROM stars ORDER BY player)")
               ->text(0);
  };
  const std::string all = sumWith(whole);
  // Makes sure that the text reaches the last row of both tables: hash "hash160" is followed by
  // money 160, and the address by 3 stars.
  ASSERT_THAT(all, AllOf(HasSubstr("hash160160"), HasSubstr("160@guests.localhost3")));
  // Wipes one block at a time, in steps of five. A page of 4096 bytes has eight blocks, and as
  // five and eight share no factor, the blocks hit fall on every place within a page in turn.
  for (std::size_t block = 0; block < whole.size(); block += 5 * kBlock)
    EXPECT_EQ(sumWith(std::string(whole).replace(block, kBlock, std::string(kBlock, '\0'))), all) << block;
  // The damaged log beside the old file shows that it wasn't closed properly, so the spare copy is
  // taken. Without a log the same old file is accepted as it is, and the differing spare copy is
  // kept under another name.
  engine::replaceFile(file.string() + "-wal", "damaged");
  EXPECT_EQ(sumWith(older), all) << "its newest changes have got lost";
  EXPECT_THAT(sumWith(older), Not(HasSubstr("hash160"))) << "it was closed, and put there by somebody";
  EXPECT_EQ(read(spareFile.string() + ".other"), spare);
}

TEST(Clock, SettingItMakesTheCallsThatFallDueAndSettingItBackDelaysOnlyDates) {
  Clock clock([](auto) {});
  constexpr std::int64_t kHour = 3600000;
  std::string made;
  clock.set(100 * kHour);
  clock.at(103 * kHour, [&] { made += "date "; });
  clock.after(2h, [&] { made += "second "; });
  clock.after(1h, [&] { made += "first "; });
  // The clock goes back by 50 hours. The calls after one and two hours count the time that passes
  // and are not put off, while the date at hour 103 is now 53 hours away.
  clock.set(50 * kHour);
  EXPECT_EQ(made, "");
  // Both delays end within this step and are called in the order they fall due, not the order they
  // were asked for.
  clock.advance(4h);
  EXPECT_EQ(made, "first second ");
  clock.set(103 * kHour);
  EXPECT_EQ(made, "first second date ");
}

TEST(Subject, AnAnswerThatIsRefusedPaysAndPushesNothing) {
  Served served;
  Services& services = *served.services;
  served.service.run([&] {
    services.answer("urn:gift", [&](const Request& request) {
      // Pays before it may refuse, so the refusal has to take back both the chips and the message
      // about them.
      services.pay(request.player, {.chips = 7}, "Gift");
      if (Reader(&request.query).has("greedy")) throw Refusal("No", 406);
      return answerTo(request);
    });
  });
  Peer ann(served.service.port(), "ann");
  ann.news();
  EXPECT_THAT(ann.ask("", "urn:gift", "<greedy/>"), HasSubstr("code=\"406\">No<"));
  EXPECT_THAT(ann.passed, Not(HasSubstr("Gift")));
  ann.ask("", "urn:gift");
  // Exactly 7 more than the 10000 at the start; had the refused gift been kept, it would be 10014.
  EXPECT_THAT(ann.passed, AllOf(HasSubstr("<money>10007<"), HasSubstr("<message>Gift<")));
}

TEST(HttpSide, ServesWhatIsRegisteredAndNothingElseOnAPortOfItsOwn) {
  const Served first;
  // The port asked for is already taken by the first service, so this one has to find another and
  // still start.
  Served served({.httpPort = first.httpPort()});
  EXPECT_NE(served.httpPort(), first.httpPort());
  HttpSide& http = served.services->http;
  served.service.run([&] {
    http.serveAsset("/logo", "pictures/logo.png");
    http.serve("/echo", [](const HttpRequest& asked) {
      // A request without "a" makes at() throw, which the client sees as status 500.
      return HttpReply{asked.parameters.at("a") + asked.body + "!"};
    });
  });

  Peer ann(served.service.port(), "ann");
  EXPECT_EQ(ann.next("tnc_url"), http.urlOf("/tnc.html"));
  EXPECT_THAT(served.fetch("GET /tnc.html", "</html>"), AllOf(HasSubstr("text/html"), HasSubstr("Terms")));
  EXPECT_THAT(served.fetch("GET /legal.html", "</html>"), HasSubstr("Privacy"));
  EXPECT_THAT(served.fetch("GET " + setting("download_page"), "</html>"), HasSubstr("./play"));
  const std::string logo = engine::readFile(programDirectory() / "assets/pictures/logo.png").value();
  EXPECT_THAT(served.fetch("GET /logo", logo), HasSubstr("image/png"));
  EXPECT_THAT(served.fetch("POST /echo?a=1", "!", "Content-Length: 2\r\n\r\n23"), EndsWith("\n123!"));
  EXPECT_THAT(served.fetch("GET /echo", "\r\n"), StartsWith("HTTP/1.1 500"));

  std::deque<Peer> slow;  // each holds a thread
  // Twelve requests that never end their first line. The service must go on answering the others
  // below.
  for (int i = 0; i < 12; ++i) slow.emplace_back(served.httpPort()).say("GET /logo");
  // Each of these is refused with a status from 410 to 419 before the handler gets a body. The
  // long number is 2^64 + 1, which would wrap round to a length of 1 if it were read without a
  // check; the empty head gives no length at all.
  for (const std::string head :
       {"Transfer-Encoding: chunked", "Content-Encoding: gzip", "Content-Length: 9000", "",
        "Content-Length: 18446744073709551617", "Content-Length: 0\r\nRange: bytes=0-,0-"})
    EXPECT_THAT(served.fetch("POST /echo?a=1", "\r\n", head + "\r\n\r\n"), StartsWith("HTTP/1.1 41")) << head;
  // Names are looked up among those registered and never become file paths, so even an existing
  // picture isn't found under its path in the folder, and "..", plain or encoded, leads nowhere.
  for (const std::string path :
       {"/", "/pictures/logo.png", "/logo/../../settings.conf", "/%2e%2e/settings.conf"})
    EXPECT_THAT(served.fetch("GET " + path, "\r\n"), StartsWith("HTTP/1.1 404")) << path;
}

TEST(HttpSide, ReadsNoHeadThatHasNoEnd) {
  const Served served;
  // Forty lines of 1010 bytes each. The short cookie is fetched first to show that it is the size
  // which is refused, not the header.
  std::string head;
  while (head.size() < 40000) head += "Cookie: " + std::string(1000, 'a') + "\r\n";
  EXPECT_THAT(served.fetch("GET /tnc.html", "</html>", "Cookie: a=b\r\n\r\n"), HasSubstr("Terms"));
  EXPECT_THAT(served.fetch("GET /tnc.html", "</html>", head + "\r\n"), Not(HasSubstr("Terms")));
}

TEST(HttpSide, EndsThoughAClientGoesOnWithItsRequestForEver) {
  // Optional, so that the service can be ended in the middle of the test while its client lives
  // on.
  std::optional<Served> served(std::in_place);
  Peer slow(served->httpPort());
  slow.say("GET /");
  served->fetch("GET /", "\r\n");  // by now the slow one is being read
  // Declared after the slow client and so destroyed before it: the thread is stopped and joined
  // while the connection it writes to still exists.
  const std::jthread writer([&](const std::stop_token& end) {
    for (; !end.stop_requested(); std::this_thread::sleep_for(std::chrono::milliseconds(100))) slow.say("a");
  });
  // Must return although a request is still coming in, letter by letter; waiting for its end would
  // hang here.
  served.reset();
  EXPECT_TRUE(slow.ends());
}
