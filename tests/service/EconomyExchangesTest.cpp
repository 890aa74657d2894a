/*
 * Drives the CarromJabber facade against a local GameService and checks, call by call from one
 * table, the request that goes out and the event that comes back. Events are flattened to text by
 * `put`, `bars` and the `Shown` specialisations, so a row can state a whole record as one string.
 * The fixture keeps requests in `sent`, events in `told` and its own signals in `marks`; an extra
 * request after the call shows that everything before it has been handled. One test sends prepared
 * answers, the other keeps the service silent and moves the clock past the deadline.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "base/Clock.h"
#include "engine/system/Storage.h"
#include "records/TimeParser.h"
#include "service/CarromJabber.h"
#include "support/Player.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppTask.h"

using namespace carrom;
using carrom::testing::Record;
using ::testing::ElementsAre;

namespace {

using J = CarromJabber;
using X = XmppConstants;

// --- What the events carry, as text: the values of a record stand between bars, those of a list in brackets.

std::string put(const std::string& text) { return text; }
// Integers, and bool with them, are printed as whole numbers, so a flag reads 1 or 0. Other
// numbers are narrowed to float first, which is why a score of 12.50 is told as 12.5.
template <class Number>
requires std::is_arithmetic_v<Number> std::string put(Number value) {
  return std::is_integral_v<Number> ? std::to_string(std::int64_t(value)) : writeDecimal(float(value));
}
// Enums appear as their numbers, so a row depends on the order of the enumerators: the mode
// "pot_fast" is told as 1.
template <class Word>
requires std::is_enum_v<Word> std::string put(Word value) { return put(int(value)); }

// Declared without a body on purpose: a type that has no specialisation fails the constraint on
// `put` below and is refused at compile time.
template <class T>
struct Shown;
template <class T>
requires requires { Shown<T>::of; }
std::string put(const T& record) { return Shown<T>::of(record); }
// Has to follow the `put` overloads. For numbers and strings argument-dependent lookup doesn't
// search this namespace, so only overloads already declared here are found. Without arguments the
// result is an empty string.
template <class... Values>
std::string bars(const Values&... values) {
  return join({put(values)...}, "|");
}

// Prints the record a handle points to, so the handle must not be null. A value that may be
// missing belongs in an optional, which prints "none".
template <class T>
struct Shown<Handle<T>> {
  static std::string of(const Handle<T>& one) { return put(*one); }
};
template <class T>
struct Shown<std::optional<T>> {
  static std::string of(const std::optional<T>& one) { return one ? put(*one) : "none"; }
};
// Each element gets brackets of its own, so an empty list prints nothing at all: a category
// without items ends in "|" and two records read "[..][..]".
template <class T>
struct Shown<std::vector<T>> {
  static std::string of(const std::vector<T>& all) {
    std::string text;
    for (const T& one : all) text += "[" + put(one) + "]";
    return text;
  }
};
// The fields are printed in the order given, and that order is the one the rows use. `it` is the
// record. A type has to be listed before the types that contain it, because a specialisation must
// be declared before its first use.
#define SHOWN(Type, ...)                                                \
  template <>                                                           \
  struct Shown<Type> {                                                  \
    static std::string of(const Type& it) { return bars(__VA_ARGS__); } \
  }

// Makes an absolute time relative to the present, so that a row can state it: `<stime>-30</stime>`
// is told as -30000. It is exact only because the fixture stops the clock between reading and
// printing. A 0 stays 0 and means that no time was given.
std::int64_t fromNow(std::int64_t time) { return time == 0 ? 0 : TimeParser::getTimeDifference(time); }

// In the first item of the store row "7/8" shots become energy 7 of 8, and "3/9" becomes power 3.
// `<default>false</default>` still prints 1, since the element's presence counts and not its text,
// whereas autorecharge and inuse are read from their text, with spaces and case ignored in " TRUE
// ". The second item shows the values that stand in for missing or empty elements: index -1,
// energy 10 of 100, a recharge cost of 10000 and a price of 20000000.
SHOWN(VirtualStoreItem, it.StoreItemName(), it.StoreItemCost(), it.Index(), it.Hash(), it.Url(), it.SKU(),
      it.energy(), it.maxEnergy(), it.powerName(), it.power(), it.frictioName(), it.friction(),
      it.trajectoryName(), it.trajectory(), it.chargeCost(), it.costToBuy(), it.autoRecharge(), it.inUse(),
      it.ProductID(), it.IsDefault(), it.ChanceLeft(), it.StoreItemCategory, it.StoreItemShape);
// Both categories in the row say 2 for the equipped item, but the one without items is told with
// 0.
SHOWN(VirtualStoreItemCategory, it.CategoryName(), it.CategoryImageUrl(), it.EquipedIndex(),
      it.getVirtualItems());
SHOWN(VirtualStore, it.imageUrl_, it.iconsPerRow_, it.infoUrl_, it.getVirtualItemsStore());
// The id and either of the two flags make an update: without the id it is told as 0, without both
// flags there is no event.
SHOWN(StoreItemUpdate, it.giftID, it.isEquiped, it.autoaRecharge);
SHOWN(InAppProductInfo, it.productId_, it.productName_, it.chipsValue_, it.productImgUrl_);
// Sorts products by what they bring: value 500 with 0 diamonds is a chips product, value 0 with 9
// diamonds a diamonds product. With both at 0 the product is dropped, and one with a value but no
// diamonds attribute lands among the packages. The `giftproductid` element is not listed.
SHOWN(InAppStruct, it.BuyChipsList, it.BuyDiamondsList, it.BuyPackageList);
SHOWN(VirtualTheme, it.ThemeHash(), it.ThemeName(), it.ThemeCost(), it.ThemeIndex(), it.ThemeUrl(),
      it.ThemeDetailHash(), it.ThemeDetailUrl());
SHOWN(VirtualThemeCategory, it.CategoryName(), it.m_virtualThemes);
SHOWN(VirtualThemeStore, it.m_imagesPerRow, it.m_themeImageUrl, it.m_themeCategories);
SHOWN(DealerStruct, it.DealerName(), it.BuyValue(), it.Index(), it.TotalTips());
SHOWN(GameDealerStoreStruct, it.m_hash, it.m_iconsPerRow, it.m_imageUrl, it.dealersList);
SHOWN(GameDealerInfo, it.m_tableId, it.m_tipValue, it.m_error);
// Unreadable numbers don't lose the tourney: a token cost of "x" reads as 0, and times of -1e30
// and 1e30 are held at 315576000000 either way. An empty `<pc/>`, in contrast, turns the whole
// answer into a failure.
SHOWN(Tourney, it.TourneyName, it.modeType, it.TokenCost, it.TourneyId, it.TotalPrize, fromNow(it.startTime),
      fromNow(it.endTime), it.currentUser, it.maxUser, it.isParticipating, it.PrizeData, it.freeChance,
      it.totalChance, it.playedChance, it.carromen_Data, it.timeAllocated);
SHOWN(Journey, it.JourneyID, it.TotalPlayer, it.PlayingPlayer, it.PrizeMoney, it.MyPrize, it.MyRank, it.date,
      it.TimeSlot, it.TourneyName, it.modeType);
SHOWN(TransactionHistory, it.money, it.date, it.mode, it.status, it.statusMessage);
SHOWN(MoneyTransactionStruct, it.MyTransaction);
SHOWN(SpinWheelItem, it.type, it.val);
// Only the first `<tourneys>` block is read, so the second one in the row leaves no trace. A
// missing cash balance prints -1, which keeps it apart from a balance of 0. `redeemed`,
// `claimable` and `mobError` become 1 through the presence of their elements.
SHOWN(CashTourneyStruct, it.MyCash, it.token, it.MyCashBalance, it.inviteMsg, it.inviteCode, it.redeemed,
      it.claimable, it.message, it.supportId, it.mobileNumber, it.mobError, it.mobileError, it.DailyTourneys,
      it.MyJourney, it.MyTransaction, it.SpinList._items, it.SpinList.selectedIndex);
// Of two states in one shot the later one counts, hence 4 for POTTED_STATE after NO_STATE, while
// an unknown state fails the whole answer. The score of 9 in the answer is not taken over, so the
// last field stays 0.
SHOWN(SendShotData, it.activeCarromenPositions, it.pottedCarromen, it.carromenState, it.shotTime, it.myScore);
SHOWN(BuddyData, it.Name, it.Rank, it.Score, it.imageUrl);
SHOWN(CTWinnerData, it.MyScore, it.eventId, it.MyRank, it.buddies);
SHOWN(LeaderboardItemInfo, it.Rank(), it.JidStr(), it.Name(), it.Money(), std::string(it.Hash),
      it.totalWins());
// The cast chooses the printing of a plain list. Passing `it` itself would select this same
// specialisation and recurse without end.
SHOWN(LeaderboardItemInfoList, static_cast<const Handles<LeaderboardItemInfo>&>(it));
// The lock is read case-sensitively, unlike the flags of a store item: "true" prints 1 but "True"
// prints 0.
SHOWN(AchievementData, it.name, it.achievementImageUrl, it.index, it.numeration, it.denomination, it.claimed,
      it.isLocked);
// A reward without a `<claim>` element counts as claimable and prints 1; only the text "false" in
// the row turns it into 0.
SHOWN(RewardItemInfo, it.id, it.date, it.imageurl, it.name, it.rewardAmt, it.claim);
SHOWN(SendNumber, it.mobileNumber);
// What the answer leaves out is filled in from the request: an empty query is told as "77|123",
// the values that were sent.
SHOWN(VarifyOtp, it.OTP, it.mobileNumber);

// --- The cases

using Listen = std::function<void(J&, Record<std::string>&, Subscriptions&)>;

// Makes a listener that notes the event as the given word followed by its arguments. The word
// brings its own trailing space, so an event whose arguments are empty still leaves "failed ". The
// subscription goes into the caller's `all`, which lets one row listen without hearing the events
// of the others.
template <class... Args>
Listen hear(const char* word, Event<Args...> J::*event) {
  return [=](J& jabber, Record<std::string>& told, Subscriptions& all) {
    all += (jabber.*event).listen([&told, word](Args... args) { told.add(word + bars(args...)); });
  };
}
// The two types are separate parameters because the success and the failure event of a call seldom
// carry the same arguments.
template <class Done, class Failed>
std::vector<Listen> events(Done done, Failed failed) {
  return {hear("done ", done), hear("failed ", failed)};
}

struct Reply {
  // The type of the iq stanza, "result" or "error".
  const char* type;
  // It may hold several elements side by side, such as `<query/><error>No</error>`, or none at
  // all.
  const char* content;  // in the namespace of the request
  // Silence is an expected outcome of its own: getStoreItems, for instance, raises no event on an
  // error that comes without a query.
  const char* told;     // empty: nothing is
};

struct Exchange {
  // May make more than one call. Then the earlier ones must send nothing: purchaseTheme with index
  // 0 or without a table is refused on the spot, otherwise that request would be recorded in place
  // of the one with index 2.
  std::function<void(J&)> call;
  // Empty where the facade raises no event, as for buyGiftItem; the row then checks the request
  // alone.
  std::vector<Listen> events;
  const char* head;  // recipient, type, the id without its number, namespace
  // VERSION is replaced by the running version of the app. An empty string stands for a query
  // without children.
  const char* body;  // of the query; a bare "xmlns" is its namespace once more
  // The connection survives a missing answer in three rows: buyGiftItem, ClaimReferalReward and
  // RedeemCode. Where only " out" is given, the connection ends without any failure event before
  // it.
  const char* late;  // what is told when no answer comes, with " out" where that ends the connection
  // Each reply gets a fresh call, so the request is checked again every time.
  std::vector<Reply> replies;
};

const std::string kTable = "t1@game.localhost/x";
const Jid kService("game.localhost");

// One shot with every optional part filled in and one left almost at its defaults, to show what is
// written in either case. The plain one still sends its state, foul flag, time and score, but no
// potted pieces and no foul positions.
std::vector<SendShotData> twoShots() {
  SendShotData foul, plain;
  foul.TourneyId = plain.TourneyId = "e1";
  foul.activeCarromenPositions = "AbC=";
  foul.pottedCarromen = {3, 20};
  foul.foulPositionsList = {"0,1"};
  // This is sent as a `<carromenfoul>` element ahead of both shots and not inside the shot it
  // belongs to.
  foul.foulGoti = {{3, {1.5f, -2}}};
  foul.isFoul = true;
  foul.carromenState = CarromenState::FOUL_STATE;
  // Has more digits than are sent: the request carries 12.34568, rounded to seven significant
  // digits.
  foul.shotTime = 12.345678f;
  foul.myScore = -5;
  // Only a shot with a chance set sends `<pc>`; the first shot has none in the expected request.
  plain.PlaydChance = 1;
  return {foul, plain};
}

// clang-format off
const Exchange kExchanges[] = {
    // Store and products
    {[](J& j) { j.getStoreItemsHash(); }, events(&J::OnGetStoreItemsHashSuccess, &J::OnGetStoreItemsHashError),
     "game.localhost get GetStoreItemsHashTask game:iq:giftshash", "", "failed Time Out out",
     {{"result", "<query><hash>h</hash></query>", "done h"},
      {"result", "<query><hash/></query>", ""},
      {"error", "<query/><error>No</error>", "failed No"},
      {"error", "<error>No</error>", ""},
      {"error", "<query/>", ""}}},
    {[](J& j) { j.getStoreItems("h"); }, events(&J::OnGetStoreItemsSuccess, &J::OnGetStoreItemsError),
     "game.localhost get GetStoreItemsTask game:iq:giftitems", "", "failed Timed Out out",
     {{"result",
       "<query><url>u</url><count>4</count><infourl>i</infourl>"
       "<category ctype='hands' shape='square' categoryurl='c'><equiped xmlns=''>2</equiped><giftitem>"
       "<name>Gold</name><cost>5</cost><index>6</index><hash>h</hash><gifturl>g</gifturl><inapp>sku</inapp>"
       "<shots>7/8</shots><itemprop><power><name>P</name><value>3/9</value></power><accuracy><name>A</name>"
       "<value>4/9</value></accuracy><trajectory><name>T</name><value>5/9</value></trajectory>"
       "<rechargecosttobuy>11</rechargecosttobuy></itemprop><costtobuy>12</costtobuy>"
       "<autorecharge> TRUE </autorecharge><inuse>False</inuse><gift_id>13</gift_id><default>false</default>"
       "</giftitem><giftitem><costtobuy/><inuse>True</inuse></giftitem></category>"
       "<category ctype='toys'><equiped xmlns=''>2</equiped></category></query>",
       "done u|4|i|[hands|c|2|[Gold|5|6|h|g|sku|7|8|P|3|A|4|T|5|11|12|1|0|13|1|0.7|1|1]"
       "[||-1||||10|100||1||1||1|10000|20000000|0|1||0|0.7|1|1]][toys||0|]|h"},
      {"result", "<query><count>many</count></query>", "failed "},
      {"error", "<query/><error>No</error>", "failed No"},
      {"error", "<error>No</error>", ""}}},
    {[](J& j) { j.PurchaseStoreItem(kTable, "7", true); }, events(&J::OnBuyStoreItemSuccess, &J::OnBuyStoreItemError),
     "t1@game.localhost/x get StoreItemPurchaseTask game:iq:purchasegift",
     "<giftid>7</giftid><rechargestoreitem/><inappdone/>", "failed Task timeout. Try after some time.|1 out",
     {{"result", "<query><giftid>7</giftid><gifturl>u</gifturl><cost>5</cost><hash>h</hash><shots>9</shots></query>",
       "done 7|u|5|h|9"},
      {"result", "", "done ||||"},
      {"error", "", "failed Error occured while store item purchase. Please try again.|1"}}},
    {[](J& j) { j.StoreItemUpdate("", "7", "", "True"); },
     events(&J::OnStoreItemUpdateSuccess, &J::OnStoreItemUpdateError),
     "game.localhost get UpdateStoreItemTask game:iq:storeitemupdate",
     "<giftid xmlns>7</giftid><autorechargeupdate xmlns>True</autorechargeupdate>", "failed error out",
     {{"result", "<query><giftid>7</giftid><autorechargeupdate>True</autorechargeupdate></query>", "done 7||True"},
      {"result", "<query><autorechargeupdate>True</autorechargeupdate><storeitemisequiped>False</storeitemisequiped>"
                 "</query>", "done 0|False|"},
      {"result", "<query><giftid>7</giftid></query>", ""},
      {"error", "<query/><error>No</error>", "failed No"},
      {"error", "<error>No</error>", ""}}},
    {[](J& j) { j.getInAppProductList("android"); }, {hear("told ", &J::OnGetInAppProductList)},
     "game.localhost get GetInAppProductListTask carrom:iq:productlist",
     "<platform>android</platform><version>VERSION</version>", "told none|| out",
     {{"result",
       "<query><offerwall>o</offerwall><bannerurl>b</bannerurl>"
       "<productid name='Pile' url='u' value='500' diamonds='0'>c1</productid>"
       "<productid value='0' diamonds='9'>d1</productid><productid value='0' diamonds='0'>nothing</productid>"
       "<productid value='7'>both</productid><giftproductid value='1' diamonds='0'>gift</giftproductid></query>",
       "told [c1|Pile|500|u]|[d1||0|]|[both||7|]|o|b"},
      {"result", "", ""},
      {"error", "<error>No</error>", "told none||"}}},

    // Themes, dealers and gifts
    {[](J& j) { j.getThemeStoreHash(); }, events(&J::OnThemeStoreHashSuccess, &J::OnThemeStoreHashError),
     "game.localhost get GetThemeStoreHashTask game:iq:themehash", "", "failed Task timeout! Try again later. out",
     {{"result", "<query><themehash>h</themehash></query>", "done h"},
      {"result", "", "done "},
      {"error", "<error>No</error>", "failed Theme store hash error."}}},
    {[](J& j) { j.getThemeStoreItems("h"); }, events(&J::OnThemeStoreItemsSuccess, &J::OnThemeStoreItemsError),
     "game.localhost get GetThemeStoreItemsTask game:iq:themeitems", "", "failed Task timeout! Try again later. out",
     {{"result",
       "<query><count>3</count><url>u</url><category ctype='wood'><themeitem><hash>a</hash><name>Oak</name>"
       "<cost>5</cost><index>2</index><url>b</url><sshash>c</sshash><ssurl>d</ssurl></themeitem><themeitem/>"
       "</category></query>", "done h|3|u|[wood|[a|Oak|5|2|b|c|d][|||0|||]]"},
      {"result", "", "done h|0||"},
      {"error", "<error>No</error>", "failed Retrieving store items error."}}},
    {[](J& j) { j.purchaseTheme(kTable, 0), j.purchaseTheme("", 1), j.purchaseTheme(kTable, 2); },
     events(&J::OnBuyThemeSuccess, &J::OnBuyThemeError),
     "t1@game.localhost/x set ThemePurchaseTask game:iq:purchasetheme", "<index>2</index>",
     "failed Task timeout. Try after some time. out",
     {{"result", "<query><index>2</index><url>u</url><cost>5</cost><hash>h</hash></query>", "done 2|u|5|h"},
      {"result", "", "done 0|||"},
      {"error", "<error>No</error>", "failed No"},
      {"error", "", "failed Error in purchasing Theme."}}},
    {[](J& j) { j.getDealerStoreHash(); }, events(&J::OnDealerStoreHashSuccess, &J::OnDealerStoreHashError),
     "game.localhost get GetDealerStoreItemsHashTask game:iq:dealershash", "", "failed Task timeout!! out",
     {{"result", "<query><hash>h</hash></query>", "done h"},
      {"result", "", "done "},
      {"error", "<error>No</error>", "failed Error in retrieving dealer store hash!!"}}},
    {[](J& j) { j.getDealerStoreItems("h"); },
     events(&J::OnDealerStoreItemsRetrieveSuccess, &J::OnDealerStoreItemsRetrieveError),
     "game.localhost get GetDealerStoreItemsTask game:iq:dealersitems", "", "failed Task timeout!! out",
     {{"result",
       "<query><rowcount>3</rowcount><url2>u</url2><dealeritem><name>Dan</name><cost>5</cost><index>2</index>"
       "<tips>5000000000</tips></dealeritem><dealeritem/></query>", "done h|3|u|[Dan|5|2|5000000000][||0|0]"},
      {"result", "", "done h|0||"},
      {"error", "<error>No</error>", "failed Dealer store retrieve error!!"}}},
    {[](J& j) { j.tipDealer(kTable, "50"); }, events(&J::OnTipDealerSuccess, &J::OnTipDealerError),
     "t1@game.localhost/x set TipDealerTask game:iq:tipdealer", "<tip xmlns>50</tip>",
     "failed t1@game.localhost/x|50|Task timeout!! out",
     {{"result", "<query/>", "done t1@game.localhost|50|"},
      {"result", "", ""},
      {"error", "<error>No</error>", "failed t1@game.localhost|50|"}}},
    {[](J& j) { j.changeDealer(kTable, "70", "2"); }, events(&J::OnChangeDealerSuccess, &J::OnChangeDealerError),
     "t1@game.localhost/x get GameChangeDealerTask game:iq:changedealer", "<index xmlns>2</index>",
     "failed t1@game.localhost/x|70|Task timeout!! out",
     {{"result", "<query><cost>60</cost></query>", "done t1@game.localhost|60"},
      {"result", "<query/>", "done t1@game.localhost|0"},
      {"error", "<error>No</error>", "failed t1@game.localhost|70|No"}}},
    {[](J& j) { j.buyGiftItem({"t1", {"bob", "eve"}, "3", "40"}); }, {},
     "guests.localhost set BuyGiftItemTask game:iq:giftbuy",
     "<table_id>t1</table_id><friend_id>bob</friend_id><friend_id>eve</friend_id><index>3</index><cost>40</cost>", "",
     {{"error", "", ""}}},

    // Cash tourneys
    {[](J& j) { j.getTourneyInfo(); }, events(&J::OnGetCashTourneySuccess, &J::OnGetCashTourneyError),
     "game.localhost get GetCashTourney carrom:iq:cashtourney", "<version xmlns>VERSION</version>",
     "failed Task timeout, try after some time. out",
     {{"result",
       "<query><cash>1</cash><token>2</token><cashbalance>3</cashbalance><invite_reward>r</invite_reward>"
       "<invite_code>c</invite_code><already_redeemed/><message>m</message><supportid>s</supportid>"
       "<mobilenumber>9</mobilenumber><merror>e</merror><tourneys><tourney><mode>a_pot_fast</mode>"
       "<tokencost>4</tokencost><id>e1</id><tprize>50</tprize><stime>-30</stime><etime>90.5</etime><cuser>5</cuser>"
       "<muser>6</muser><part/><prize>1^1^50</prize><fc>7</fc><tc>8</tc><pc>9</pc><data>Queen^0^0</data>"
       "<ptime>10</ptime></tourney></tourneys><tourneys><tourney/></tourneys><journeys><journey><jid>j</jid>"
       "<tplayer>1</tplayer><puser>2</puser><tcash>3</tcash><mcash>4</mcash><mrank>5</mrank><mdate>d</mdate>"
       "<mtime>t</mtime><mode>pot_fast</mode></journey></journeys><transactions><transaction><money>7</money>"
       "<mode>won</mode></transaction></transactions><spin><spinlist><spinitem><spintype>GOLD</spintype>"
       "<spinval>100</spinval></spinitem><spinitem><spintype>TOKEN</spintype><spinval>2</spinval></spinitem>"
       "</spinlist><spinselecteditem>1</spinselecteditem></spin></query>",
       "done 1|2|3|r|c|1|0|m|s|9|1|e|[a_pot_fast|1|4|e1|50|-30000|90500|5|6|1|1^1^50|7|8|9|Queen^0^0|10]|"
       "[j|1|2|3|4|5|d|t|pot_fast|1]|[7||won||]|[1|100][2|2]|1"},
      {"result",
       "<query><cash>x</cash><claimable/><tourneys><tourney><mode>POT_FAST</mode><stime>-1e30</stime>"
       "<etime>1e30</etime></tourney><tourney><tokencost>x</tokencost></tourney></tourneys></query>",
       "done 0|0|-1|||0|1||||0||[POT_FAST|0|1|||-315576000000|315576000000|0|0|0||0|0|0||0]"
       "[|0|0|||0|0|0|0|0||0|0|0||0]||||0"},
      {"result", "<query><tourneys><tourney><pc/></tourney></tourneys></query>",
       "failed Error occured while creating private table"},
      {"result", "", ""},
      {"error", "<error>No</error>", "failed No"}}},
    {[](J& j) { j.startTourney("e1"); }, events(&J::OnStartCashTourneySuccess, &J::OnStartCashTourneyError),
     "game.localhost get StartCashTourney carrom:iq:starttourney", "<eventid>e1</eventid>",
     "failed Unable to connect to our server, try after some time. out",
     {{"result", "<query><eventid>e2</eventid></query>", "done e2"},
      {"error", "<query><error>No</error></query>", "failed Error occured while Playing Tourney"}}},
    {[](J& j) { j.StrikerCashShot(kService, twoShots()); },
     events(&J::OnCashStrikerShotSuccess, &J::OnCashStrikerShotError),
     "game.localhost set SendCashShotTask carrom:iq:cashshot",
     "<carromenfoul><carromenfoulname>3</carromenfoulname><carromenfoulpositionx>1.5</carromenfoulpositionx>"
     "<carromenfoulpositiony>-2</carromenfoulpositiony></carromenfoul><shot xmlns><activecarromen>AbC="
     "</activecarromen><tid>e1</tid><pottedcarromen>3</pottedcarromen><pottedcarromen>20</pottedcarromen>"
     "<foulposition>0,1</foulposition><carromenstate>FOUL_STATE</carromenstate><isfoul>true</isfoul>"
     "<shottime>12.34568</shottime><myscore>-5</myscore></shot><shot xmlns><activecarromen/><tid>e1</tid>"
     "<carromenstate>LINE_FOUL</carromenstate><isfoul>false</isfoul><shottime>0</shottime><myscore>0</myscore>"
     "<pc>1</pc></shot>", " out",
     {{"result",
       "<query><shot><activecarromen>A</activecarromen><pottedcarromen>3</pottedcarromen><carromenstate>NO_STATE"
       "</carromenstate><carromenstate>POTTED_STATE</carromenstate><shottime>2.5</shottime><myscore>9</myscore>"
       "</shot><shot><shottime>x</shottime></shot></query>", "done [A|[3]|4|2.5|0][||0|0|0]"},
      {"result", "<query><shot><carromenstate>ODD</carromenstate></shot></query>", "failed null|1"},
      {"error", "<error>No</error>", "failed No|1"}}},
    {[](J& j) { j.SentCTWinnerPacket("12.50", "e1"); }, events(&J::OnCTWinnerSuccess, &J::OnCTWinnerError),
     "game.localhost get GetCTWinnerTask carrom:iq:ctwinner", "<score>12.50</score><event>e1</event>",
     "failed Error occured while retrieving Buddy list|e1 out",
     {{"result",
       "<query><score>12.5</score><event>e1</event><rank>2</rank><buddy><name>Bob</name><brank>1</brank>"
       "<bscore>9.25</bscore><imageurl>u</imageurl></buddy></query>", "done 12.5|e1|2|[Bob|1|9.25|u]"},
      {"result", "", "done 0||0|"},
      {"result", "<query><score>nan</score></query>", "failed Error occured while retrieving Buddy list|e1"},
      {"error", "<error>No</error>", "failed No|e1"}}},
    {[](J& j) { j.LeaveTourneyTable(""), j.LeaveTourneyTable("e1"); },
     events(&J::OnPlayerLeaveTourneySuccess, &J::OnPlayerLeaveTourneyError),
     "game.localhost set TourneyLeaveTask carrom:iq:leaveTourney", "<eventid>e1</eventid>", " out",
     {{"result", "<query><eventid>e1</eventid></query>", "done e1"}, {"error", "<error>No</error>", "failed "}}},
    {[](J& j) { j.getMoneyTransactionInfo(); },
     events(&J::OnGetMoneyTransactionSuccess, &J::OnGetMoneyTransactionError),
     "game.localhost get GetMoneyTransaction carrom:iq:moneytransaction", "", " out",
     {{"result",
       "<query><transactions><transaction><money>7</money><datetime>d</datetime><mode>m</mode><status>s</status>"
       "<statusmessage>t</statusmessage></transaction><transaction/></transactions></query>", "done [7|d|m|s|t][||||]"},
      {"error", "", "failed Error occured while creating private table"}}},
    {[](J& j) { j.getTokenTransactionInfo(); },
     events(&J::OnGetTokenTransactionSuccess, &J::OnGetTokenTransactionError),
     "game.localhost get GetTokenTransaction carrom:iq:tokentransaction", "", " out",
     {{"result",
       "<query><transactions><transaction><money>7</money><datetime>d</datetime><mode>m</mode><status>s</status>"
       "<statusmessage>t</statusmessage></transaction></transactions></query>", "done [7|d||s|]"},
      {"error", "<error>No</error>", "failed No"}}},
    {[](J& j) { j.getEventLeaderBoard("e1"); },
     events(&J::OnGetEventLeaderBoardSuccess, &J::OnGetEventLeaderBoardError),
     "game.localhost get GetEventLeaderBoard carrom:iq:eventleaderboard", "<eventid>e1</eventid>",
     "failed Task timeout, try after some time. out",
     {{"result",
       "<query><myrank>4</myrank><mode>m</mode><eventid>e1</eventid><leader><rank>1</rank><user>bob</user>"
       "<name>Bob</name><money>50</money><imageurl>u</imageurl><score>90</score></leader></query>",
       "done [1|bob|Bob|50|u|90]|4|e1|m"},
      {"result", "", "done |||"},
      {"error", "<error>No</error>", "failed No"},
      {"error", "<query/>", ""}}},

    // Achievements and rewards
    {[](J& j) { j.GetCarromAchievements(); }, events(&J::OnAchievementsRetrieved, &J::OnAchievementsRetrieveError),
     "game.localhost get GetAchievementsTask carrom:iq:achievement", "", " out",
     {{"result",
       "<query><achievement><name>Cup</name><url>u</url><index>1</index><numer>2</numer><denom>3</denom>"
       "<lock>true</lock></achievement><achievement><index>x</index><claimed/><lock>True</lock></achievement>"
       "</query>", "done [Cup|u|1|2|3|0|1][||0|0|0|1|0]"},
      {"error", "<query><error>Inside</error></query><error>Beside</error>", "failed Inside"},
      {"error", "<query/>", "failed "},
      {"error", "<error>No</error>", ""}}},
    {[](J& j) { AchievementData cup; cup.index = 4; j.ClaimAchievementData(cup); },
     events(&J::OnClaimAchievementSuccess, &J::OnClaimAchievementError),
     "game.localhost get CurrentUserSendTask carrom:iq:claimachievement", "<index>4</index>", " out",
     {{"result", "<query><index>4</index></query>", "done Sucess|4"}, {"error", "", "failed null"}}},
    {[](J& j) { j.SendFbAchievementPost(); }, events(&J::OneAchievemntSendDataSuccess, &J::OnAchievemntSendDataError),
     "game.localhost get CurrentUserSendTask carrom:iq:achievementpostedfb", "", " out",
     {{"result", "<query/>", "done Sucess"}, {"error", "", "failed null"}}},
    {[](J& j) { j.getRewardData(); }, events(&J::OnGetRewardDataSuccess, &J::OnGetRewardDataError),
     "game.localhost get GetRewardData carrom:iq:rewarddata", "", " out",
     {{"result",
       "<query><reward><id>bob</id><date>d</date><imageurl>u</imageurl><name>Bob</name><amount>5</amount></reward>"
       "<reward><claim>false</claim></reward></query>", "done [bob|d|u|Bob|5|1][|||||0]"},
      {"error", "", "failed Error occured while getting reward data"}}},
    {[](J& j) { j.ClaimReferalReward("bob"); }, events(&J::OnClaimRewardSuccess, &J::OnClaimRewardError),
     "game.localhost get ClaimRewardTask carrom:iq:reward", "<userid>bob</userid>",
     "failed Unable to communicate with our server",
     {{"result", "<query><rtype>TOKEN</rtype><userid>bob</userid><reward>5</reward></query>", "done TOKEN|bob|5"},
      {"result", "", "done ||0"},
      {"error", "<error>No</error>", "failed No"}}},
    {[](J& j) { j.getClaimReward("5"); }, events(&J::OnGetClaimBonusSuccess, &J::OnGetClaimBonusError),
     "game.localhost get GetBonus carrom:iq:bonus", "", " out",
     {{"result", "<query/>", "done claim success"},
      {"result", "", ""},
      {"error", "", "failed Error occured while claim reward"}}},
    {[](J& j) { j.RedeemCode("<AB>"); }, events(&J::OneRedeemCodeSuccess, &J::OnRedeemCodeError),
     "game.localhost get RedeemCodeTask carrom:iq:redeemcode", "<code>&lt;AB&gt;</code>",
     "failed Unable to communicate with our server",
     {{"result", "<query><rtype>TOKEN</rtype><reward>5</reward></query>", "done TOKEN|5"},
      {"result", "", "done |0"},
      {"result", "<query><reward>2147483648</reward></query>", "failed Unable to communicate with our server"}}},

    // The account
    {[](J& j) { j.askOtp(kService, {"123"}); }, events(&J::OnAskOtpSuccess, &J::OnAskOtpError),
     "game.localhost set SendMobileNumberTask carrom:iq:askotp", "<mobilenumber>123</mobilenumber>", " out",
     {{"result", "<query><mobilenumber>0123</mobilenumber></query>", "done 0123"},
      {"result", "<query/>", "done 123"},
      {"error", "", "failed null"}}},
    {[](J& j) { j.varifyOtp(kService, {"77", "123"}); }, events(&J::OnVarifyOtpSuccess, &J::OnVarifyOtpError),
     "game.localhost set ShotSendTask carrom:iq:verifyotp", "<otp>77</otp><mobilenumber>123</mobilenumber>", " out",
     {{"result", "<query><otp>8</otp><mobilenumber>9</mobilenumber></query>", "done 8|9"},
      {"result", "<query/>", "done 77|123"},
      {"error", "<error>No</error>", "failed No"}}},
    {[](J& j) {
       // The gender is given here but does not appear in the expected request, which holds name,
       // address, gems and level.
       CurrentUser ann(Gender::Unknown, "Ann", "ann");
       // The address is sent in full, including the resource after the slash.
       ann.FriendJid = Jid("ann@guests.localhost/Carrom");
       ann.gems = 10;
       ann.Level = 3;
       j.CurrentUserData(ann);
     },
     events(&J::OnCurrentUserDataSuccess, &J::OnCurrenUserDataError),
     "game.localhost get CurrentUserSendTask carrom:iq:currentuserupdate",
     "<name>Ann</name><jid>ann@guests.localhost/Carrom</jid><gems>10</gems><level>3</level>", " out",
     {{"result", "<query/>", "done Sucess"}, {"error", "", "failed null"}}},
    {[](J& j) { j.VideoSendData(); }, events(&J::OnVideoDataSendSuccess, &J::OnVideoDataSendError),
     "game.localhost get VideoAdPlayedTask carrom:iq:unityvideotask", "<video_played>video_played</video_played>",
     " out", {{"result", "<query/>", "done Sucess"}, {"error", "", "failed null"}}},
};
// clang-format on

// The facade, and a service that answers the next request with `reply`.
class EconomyExchanges : public ::testing::Test {
 protected:
  // The order of the members matters. They are destroyed from the last to the first, so the facade
  // and the service stop before the records and the folder that their callbacks use.
  TemporaryFolder folder;
  Record<std::string> sent, told, marks;
  // Points into the table, which outlives the fixture. Null means that no answer is prepared and
  // the service handles requests by itself.
  const Reply* reply = nullptr;  // belongs to the service's thread
  // Port 0 lets the system choose a free one, which `settings` then asks for.
  server::GameService service{
      0, [this](auto& it) {
        it.received.add([this](const Jid& player, const XmlElement& stanza) { answer(player, stanza); });
      }};
  // Must come after `service`, because `settings` reads its port during construction.
  J jabber{settings()};

  EconomyExchanges() {
    engine::setDataDirectory(folder.path);
    // From here on time moves only through advanceClock. Tourney times can then be compared
    // exactly, and no deadline passes by accident in a slow run.
    stepClockByHand();
    jabber.LoggedIn.add([this] { marks.add("in"); });
    // The refusal of this list request serves as an echo for `roundTrip`. No row uses the event,
    // so the mark can't be confused with a table entry.
    jabber.OnGetPdmsListError.add([this](auto&&...) { marks.add("back"); });
  }

  // The host is the guests' domain, although most requests are addressed to game.localhost;
  // buyGiftItem is the one that goes to the host itself.
  XmppClientSettings settings() {
    XmppClientSettings all;
    all.User = "ann";
    all.Pass = "secret";
    all.Host = "guests.localhost";
    all.Server = TalkSocketAddress::CreateTalkSocketAddress("127.0.0.1", service.port());
    return all;
  }
  // It comes before the service's own refusal, for which nobody waits any more.
  void answer(const Jid& player, const XmlElement& iq) {
    // Other stanzas and relay queries are left to the service, so they neither use up the prepared
    // reply nor show up in `sent`.
    if (!reply || iq.Name() != X::QN_IQ || iq.FirstNamed(X::QN_RELAY_QUERY)) return;
    const XmlElement& query = *iq.FirstElement();
    const std::string ns(query.Name().Namespace()), id = iq.Attr(X::QN_ID), to = iq.Attr(X::QN_TO);
    // The id is cut at its first digit, which leaves the task's name and drops the running number.
    sent.add(join({to, iq.Attr(X::QN_TYPE), id.substr(0, id.find_first_of("0123456789")), ns}, " "));
    // Removing the value keeps the rows short and still shows a child that declares the namespace
    // again, as in `<giftid xmlns>`.
    sent.add(replaceAll(query.Str(), "=\"" + ns + "\"", ""));
    // The same id goes back, since that is how the waiting task recognises its answer.
    XmlElement stanza = XmppTask::MakeIq(reply->type, player, id);
    // The answer has to appear to come from the address that was asked.
    stanza.AddAttr(X::QN_FROM, to);
    // The enclosing element passes the namespace of the request on to all content, so the rows
    // needn't repeat it. Only its children are sent; with empty content the stanza goes out bare.
    const auto content = XmlElement::ForStr("<all xmlns='" + ns + "'>" + reply->content + "</all>");
    for (const auto* child = content->FirstElement(); child; child = child->NextElement())
      stanza.AddElement(*child);
    service.push(player, stanza);
    // Cleared after one use, so the list request of `roundTrip` gets the service's refusal and not
    // this reply.
    reply = nullptr;
  }
  // Makes the call and waits for one more mark than there was before it. An assertion that fails
  // here leaves only this helper; the test goes on.
  void awaitMark(const std::function<void()>& call) {
    // Counted before the call, because the mark may already be there when the call returns.
    const std::size_t count = marks.wait(0).size() + 1;
    call();
    ASSERT_EQ(marks.wait(count).size(), count);
  }
  // Its request travels behind the earlier ones on the same connection. Once the refusal is back,
  // the prepared answer has been dealt with, so a missing event can be told from a late one
  // without sleeping.
  void roundTrip() {
    awaitMark([this] { jabber.GetPdmsList(); });
  }
  // Ends with a round trip, so whatever logging in sets going is finished before a row makes its
  // call.
  void logIn() {
    awaitMark([this] { jabber.DoLogin(); });
    jabber.waitUntilIdle();
    roundTrip();
  }
  // What was added since it was last asked for.
  std::vector<std::string> news(Record<std::string>& record) {
    const auto all = record.wait(0);
    // The old count is exchanged for the new one in a single step: with 2 entries seen and 5
    // present, this returns the last three and remembers 5. A record not asked for before starts
    // at 0.
    return {all.begin() + std::exchange(seen_[&record], std::ssize(all)), all.end()};
  }

 private:
  // Keyed by the record's address, so `sent` and `told` are followed separately.
  std::map<const void*, std::ptrdiff_t> seen_;
};

}  // namespace

TEST_F(EconomyExchanges, ACallIsOneRequestAndItsAnswerOneEvent) {
  logIn();
  for (const Exchange& exchange : kExchanges) {
    SCOPED_TRACE(exchange.head);
    // Lives for one row only, so the events of this row end with it.
    Subscriptions listening;
    for (const Listen& listen : exchange.events) listen(jabber, told, listening);
    const std::string body = replaceAll(exchange.body, "VERSION", AppData::VERSION());
    for (const Reply& one : exchange.replies) {
      // Set on the service's thread, where `answer` reads and clears it.
      service.run([&] { reply = &one; });
      exchange.call(jabber);
      roundTrip();
      // ElementsAre also checks the number of entries: nothing recorded, or more than one request,
      // fails as well.
      EXPECT_THAT(news(sent), ElementsAre(exchange.head, body.empty() ? "<query xmlns/>"
                                                                      : "<query xmlns>" + body + "</query>"));
      // Two events for one answer would read "... and ..." and so fail against the single line in
      // the row.
      EXPECT_EQ(join(news(told), " and "), one.told) << one.type << " " << one.content;
    }
  }
}

TEST_F(EconomyExchanges, AMissingAnswerIsToldAndEndsTheConnectionOnlyWhereItShould) {
  // The leading space lets it be appended directly to the failure text: "failed Time Out" and "
  // out" join into the expected line, which also fixes their order.
  jabber.LoggedOut.add([this](auto&) { told.add(" out"); });
  for (const Exchange& exchange : kExchanges) {
    Subscriptions listening;
    for (const Listen& listen : exchange.events) listen(jabber, told, listening);
    // Needed for every row, since the row before has usually ended the connection.
    logIn();
    // Drops what logging in has told, so that only the events of this call are compared.
    news(told);
    // Silenced only now, because the login itself needs answers.
    service.run([&] { service.silent = true; });
    exchange.call(jabber);
    jabber.waitUntilIdle();  // its deadline is set
    // Far enough to pass the deadline. Moved any earlier, the clock would run ahead before the
    // request had set one, and nothing would expire.
    advanceClock(36000);
    // Lets the expired task report and, where it should, close the connection before the result is
    // read.
    jabber.waitUntilIdle();
    EXPECT_EQ(join(news(told), ""), exchange.late) << exchange.head;
    // Without this the login of the next row would get no answer.
    service.run([&] { service.silent = false; });
  }
}
