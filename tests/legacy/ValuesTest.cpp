/*
 * Feeds fixed input to the buffers, pools, addresses, helpers and records of the legacy code and
 * compares exact results, then runs the network manager on the thread of a Stack. Some state is
 * shared by the whole process: the random seed, the clock moved by hand and the platform's network
 * switch. A test therefore sets the seed or the clock before it relies on them, and puts the
 * switch back at its end.
 */
#include <cmath>
#include <ctime>

#include "base/ByteBuffer.h"
#include "legacy/Stack.h"
#include "platform/Platform.h"
#include "xmpp/legacy/helpers/Helpers.h"
#include "xmpp/legacy/helpers/HttpCommon.h"
#include "xmpp/legacy/helpers/RateTracker.h"
#include "xmpp/legacy/records/EventRecords.h"
#include "xmpp/legacy/records/Placeholders.h"
#include "xmpp/legacy/sockets/NetworkManager.h"
#include "xmpp/legacy/sockets/SocketAddressPair.h"

using namespace carrom;
using namespace carrom::legacy;
using namespace carrom::testing;
using namespace std::string_literals;
using ::testing::ElementsAre;

TEST(ByteBuffer, ReadsNoNumberOnceATextHasPassedTheEnd) {
  ByteBuffer buffer("\1\2\3\4abc");
  std::uint32_t number = 0;
  EXPECT_TRUE(buffer.ReadUInt32(number));
  // Three bytes are left, too few for a number. The failed read must change neither the number nor
  // the position.
  EXPECT_FALSE(buffer.ReadUInt32(number));
  EXPECT_EQ(number, 0x01020304u);
  EXPECT_EQ(buffer.Length(), 3u);
  std::string text;
  // A text that is longer than the rest is filled up with zeros, and from then on the buffer
  // counts as passed.
  buffer.ReadString(text, 5);
  EXPECT_EQ(text, "abc\0\0"s);
  // The second count is chosen to overflow: a position of 9 plus SIZE_MAX - 5 would wrap round to
  // 3 and look as if it were inside the buffer.
  for (const std::size_t more : {std::size_t{0}, SIZE_MAX - 5}) {
    buffer.ReadBytes(text, more);
    std::uint8_t byte = 0;
    EXPECT_TRUE(text.empty() && buffer.Length() == 0 && !buffer.ReadByte(byte));
  }

  ByteBuffer queue;
  queue.WriteString("abc");
  queue.WriteUInt32(0x01020304);
  // The text is written without a length, so shifting by its three letters leaves the four bytes
  // of the number, highest first. Shifting by more than is left just empties the buffer.
  queue.Shift(3);
  EXPECT_EQ(queue.Data(), "\1\2\3\4");
  queue.Shift(5);
  EXPECT_EQ(queue.available(), 0u);
  const std::uint64_t wire = ByteOrder::HostToNetwork64(0x6162636465666768);
  EXPECT_EQ(std::string(reinterpret_cast<const char*>(&wire), 8), "abcdefgh");
}

TEST(Pools, KeepTenWipedItemsOfOneLength) {
  ByteArrayPool pool;
  std::vector<std::jthread> threads;
  for (int i = 0; i < 11; ++i) threads.emplace_back([&] { pool.Push(Bytes(8, 7)); });
  // Clearing the vector joins the threads, so all eleven pushes are done before the count is read.
  threads.clear();
  EXPECT_EQ(pool.Count(), 10u);
  EXPECT_EQ(pool.Pop(8), Bytes(8));
  EXPECT_EQ(pool.Count(), 9u);
  // The pool holds arrays of one length at a time: asking for 16 bytes drops the nine of 8 bytes
  // and makes 16 the new length.
  EXPECT_EQ(pool.Pop(16), Bytes(16));
  EXPECT_EQ(std::pair(pool.Count(), pool.ArrayLength()), std::pair(0ul, 16ul));

  RecvSocketEventArgsPool receiving;
  EXPECT_EQ(receiving.Pop().Buffer.size(), 4000u);
  // A returned item keeps the size of its buffer, four bytes here and not the 4000 of a new one,
  // but all its contents are cleared.
  receiving.Push({"used", {"1.2.3.4", 5}, 6});
  const auto wiped = receiving.Pop();
  EXPECT_TRUE(wiped.Buffer == "\0\0\0\0"s && wiped.RemoteEndPoint.Equals({}) && wiped.Error == 0);
}

TEST(Bytes, AreComparedByWhatIsInUse) {
  ByteArray array({0x01, 0x00});
  // The array has two bytes, so only place 1 is written; -1 and 2 are ignored.
  for (const int place : {-1, 1, 2}) array.Set(place, 0xAB);
  EXPECT_EQ(array.ToString(), "TransactionID01-AB");

  // A copy takes the two bytes in use but not the spare room, and still compares equal.
  PacketBuffer roomy(Bytes{1, 2}, 10), tight(roomy);
  EXPECT_TRUE(roomy == tight && roomy.Capacity() == 10 && tight.Capacity() == 2);
  // The source is the buffer's own memory, which has to grow from 2 to 4 bytes, so the old bytes
  // must stay readable until they are copied.
  tight.AppendData(tight.Data());
  EXPECT_THAT(tight.Data(), ElementsAre(1, 2, 1, 2));
  EXPECT_FALSE(roomy == tight);
  // The capacity moves along with the contents, and the source is left with neither.
  roomy.TransferTo(tight);
  EXPECT_TRUE(tight.Length() == 2 && tight.Capacity() == 10 && roomy.Length() == 0 && roomy.Capacity() == 0);
  tight.Construct(tight.Data().subspan(1, 2), 0);
  EXPECT_THAT(tight.Data(), ElementsAre(2, 0));
}

TEST(Addresses, AreEqualAndOrderedByWhatTheyHold) {
  TalkSocketAddress resolved("a.test", 1);
  resolved.SetResolvedIP("1.2.3.4");
  // An address with a name equals its resolved form, and a resolved one equals the bare IP. The
  // fifth row is both equal and less: the names match, but only one side has an IP to order by.
  const struct {
    TalkSocketAddress a, b;
    bool equal, less;
  } rows[] = {{{0x01020304u, 1}, {"1.2.3.4", 1}, true, false}, {{"1.2.3.4", 1}, {"1.2.3.5", 1}, false, true},
              {{"1.2.3.4", 1}, {"1.2.3.4", 2}, false, true},   {{"a.test", 1}, {"b.test", 1}, false, true},
              {{"a.test", 1}, resolved, true, true},           {resolved, {"1.2.3.4", 1}, true, false}};
  for (const auto& [a, b, equal, less] : rows) {
    SCOPED_TRACE(a.ToString() + " " + b.ToString());
    // The first addresses are the same here, so the second ones decide.
    EXPECT_EQ(SocketAddressPair(a, a).Equals({a, b}), equal);
    EXPECT_EQ(SocketAddressPair(a, a).LessThan({a, b}), less);
    // With the addresses crossed, the first ones have to decide, or the rows that expect "less"
    // would come out the other way round.
    EXPECT_EQ(SocketAddressPair(a, b).LessThan({b, a}), less);
  }
}

TEST(Helpers, DrawAKnownSequence) {
  // The id takes the low byte of each draw, the first one lowest: 41 is 0x29 and 18467 is 0x4823,
  // which gives 0x..2329. The text uses each draw modulo 64 as a place in the Base64 alphabet: 41
  // is "p" and 18467 leaves 35, "j". Every call uses up draws, hence the new seed before each.
  Helpers::SetRandomSeed(1);  // 41, 18467, 6334, 26500
  EXPECT_EQ(Helpers::CreateRandomId(), 0x84BE2329u);
  Helpers::SetRandomSeed(1);
  EXPECT_EQ(Helpers::CreateRandomString(4), "pj+E");
  Helpers::SetRandomSeed(1);
  EXPECT_THAT(Helpers::CreateRandomBytes(6), ElementsAre(0x23, 0x48, 0, 0, 0, 0));
  EXPECT_TRUE(Helpers::IsBase64Encoded("az09+/") && !Helpers::IsBase64Encoded("YQ=="));
  // Two hundred draws, so that missing one of the two letters by chance is practically impossible.
  EXPECT_THAT(HelperFunctions::GetRandomNumber(200, "ab"), ::testing::MatchesRegex("[ab]*(ab|ba)[ab]*"));
}

TEST(RateTracker, CountsWholeSecondsAndCarriesTheRest) {
  stepClockByHand();
  RateTracker tracker;
  // The first call only starts the count, so its 7 units don't matter. At 2500 ms, 2500 units have
  // come: two whole seconds get 2000 of them, 1000 each, and 500 units with 500 ms are carried
  // over. With 100 more at 3000 ms the rate is 600. The last step needs more than 32 bits on the
  // way: 600 of 1600 ms carry off 1500000000 units.
  const struct {
    int milliseconds;
    std::uint32_t units, rate;
  } steps[] = {{0, 7, 0},        {999, 2500, 0}, {1501, 0, 1000},
               {499, 100, 1000}, {1, 0, 600},    {1600, 4000000000, 2500000000}};
  for (const auto& step : steps) {
    advanceClock(step.milliseconds);
    tracker.AddUnits(step.units);
    EXPECT_EQ(tracker.units_second(), step.rate);
  }
}

TEST(TimeFormat, GetsLongerWithAge) {
  std::tm sunday{};
  // Noon on Sunday, 20 July 2025, local time; -1 lets mktime find out about daylight saving.
  std::tie(sunday.tm_year, sunday.tm_mon, sunday.tm_mday, sunday.tm_hour, sunday.tm_isdst) =
      std::tuple(125, 6, 20, 12, -1);
  const std::time_t now = std::mktime(&sunday);
  const auto daysAgo = [&](double days) {
    return HelperFunctions::GetTimeFormat(static_cast<double>(now) - days * 86400, now);
  };
  // The expected texts are built on this one, so they don't depend on how the time is written. A
  // time in the future or one that is no number gets the plain form as well.
  const std::string noon = daysAgo(0);
  EXPECT_THAT(noon, ::testing::ContainsRegex("12.00"));
  for (const auto& [days, text] : {std::pair{-3.0, noon},
                                   {NAN, noon},
                                   {1, "Sa " + noon},
                                   {6, "Mo " + noon},
                                   {7, "13 Jul " + noon},
                                   {49, "1 Jun " + noon}})
    EXPECT_EQ(daysAgo(days), text);
  EXPECT_THAT(daysAgo(365),
              ::testing::AllOf(::testing::HasSubstr("24"), ::testing::Not(::testing::HasSubstr(noon))));
}

TEST(Recursion, GivesEveryOrder) {
  // Equal letters are not merged, so "aa" gives two orders. The sequence of the results is part of
  // the check.
  for (const auto& [text, orders] : {std::pair{"a", Lines{"a"}},
                                     {"aa", {"aa", "aa"}},
                                     {"abc", {"abc", "acb", "bac", "cab", "bca", "cba"}}}) {
    Recursion all;
    all.InputSet = all.MakeCharArray(text);
    all.CalcPermutation(0);
    EXPECT_EQ(all.Permutations(), orders);
  }
}

TEST(Records, ReadMoneyAndFindTheFirstKey) {
  // The first amount doesn't fit into 32 bits. A text that isn't a whole number counts as 0.
  for (const auto& [text, money] : {std::pair{"-5000000000", -5000000000}, {"1.5", 0}, {"", 0}}) {
    EXPECT_EQ(TableRequestEventArgs("t", "n", {}, text).MinBuy, money);
    EXPECT_EQ(TablePlayerWatchingEventArgs({}, "t", "n", text, 1).PlayerMoney, money);
  }
  ZelvoMap map;
  for (const char* key : {"a", "b", "b"}) map.push_back(key, "");
  EXPECT_TRUE(map.size() == 3 && map.find("b") == 1 && map.find("B") == -1);
  const MessagingMessageStruct toMany(std::vector<BasicContactInfo>{{"bob"}}, "c", "s", MESSAGE_READ, "hi",
                                      SENT_MESSAGE, 1., 2., 3.);
  EXPECT_TRUE(toMany.iId.empty() && toMany.iStrtList.at(0).item == "bob" && toMany.iMessageContent == "hi");
}

TEST(Networks, AreMergedInPlace) {
  BasicNetworkManager manager;
  int changes = 0;
  manager.NetworksChanged.add([&] { ++changes; });
  // Returns the number of change events so far, followed by the networks held. Each call passes
  // new objects, so networks can't be recognised by their pointers.
  const auto merge = [&](const std::vector<Network>& found) {
    Networks list;
    for (const auto& one : found) list.push_back(std::make_shared<Network>(one));
    manager.MergeNetworkList(list, false);
    std::string held = std::to_string(changes);
    for (const auto& one : manager.GetNetworks()) held += " " + one->ToString();
    return held;
  };
  EXPECT_EQ(merge({{"c", "wifi at home", 3}, {"a", "wire", 1}}), "1 Net[wire:0.0.0.1] Net[wifi:0.0.0.3]");
  const auto first = manager.GetNetworks().front();
  // The same networks without descriptions are no change, and the descriptions held are kept.
  EXPECT_EQ(merge({{"a", "", 1}, {"c", "", 3}}), "1 Net[wire:0.0.0.1] Net[wifi:0.0.0.3]");
  // Only the gateway of "a" is new. That counts as a change though the text doesn't show it.
  EXPECT_EQ(merge({{"a", "", 1, 9}, {"c", "", 3}}), "2 Net[wire:0.0.0.1] Net[wifi:0.0.0.3]");
  // A new IP and a new network together raise one event, and "c" stays in the list although it
  // wasn't found this time.
  EXPECT_EQ(merge({{"a", "", 5, 9}, {"b", "new", 2}}),
            "3 Net[wire:0.0.0.5] Net[new:0.0.0.2] Net[wifi:0.0.0.3]");
  // The object fetched after the first merge has got the later gateway, so whoever holds a network
  // sees its updates.
  EXPECT_EQ(first->gateway_ip, 9u);
}

TEST(Networks, AreLookedAtEveryTwoSeconds) {
  std::string told;
  Stack stack;
  auto& manager = stack.make<BasicNetworkManager>();
  manager.NetworksChanged.add([&] { told += "changed "; });
  manager.NetworkError.add([&] { told += "none "; });
  const auto after = [&](
                         int milliseconds, const std::function<void()>& call = [] {}) {
    stack.run(call);
    stack.pass(milliseconds);
    return std::exchange(told, {});
  };
  const auto allow = [](bool allowed) { return [=] { Platform::get().phone.networkAllowed = allowed; }; };
  EXPECT_EQ(after(2000, [&] { manager.StartUpdating(); }), "changed ");
  EXPECT_EQ(manager.GetNetworks().at(0)->ToString(), "Net[des:127.0.0.1]");
  // Starting again while it runs tells nothing at once, but makes the next regular look, one
  // millisecond later than this step, tell of the networks again.
  EXPECT_EQ(after(1999, [&] { manager.StartUpdating(); }), "");
  EXPECT_EQ(after(1), "changed ");
  EXPECT_EQ(after(0, [&] { manager.StopUpdating(), manager.StartUpdating(); }), "changed ");
  EXPECT_EQ(after(2000, allow(false)), "none ");  // one cycle, not two
  // One stop is enough, however often StartUpdating() was called; otherwise "none" would be told
  // here.
  EXPECT_EQ(after(4000, [&] { manager.StopUpdating(); }), "");
  after(0, allow(true));
}

TEST(Networks, AreLookedAtOnAnotherThreadWhenTheFirstHasEnded) {
  int changes = 0;
  Stack stack;
  auto& manager = stack.make<BasicNetworkManager>();
  manager.NetworksChanged.add([&] { ++changes; });
  auto first = std::make_unique<Stack>();
  first->run([&] { manager.StartUpdating(); });
  first->run([&] { manager.StopUpdating(); });
  // The manager lives on the other stack and outlives this thread. A later start has to use the
  // thread it is called on, or the second change would never come.
  first.reset();
  stack.run([&] { manager.StartUpdating(); });
  EXPECT_EQ(changes, 2);
}
