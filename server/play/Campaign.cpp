/*
 * Keeps the players' progress through the campaign in the table stars, and sells skips. The
 * constructor publishes the level file, whose count of levels bounds what sync accepts and what
 * skip sells. sync first merges the results of the device and then sends back the merged state,
 * with the prices and the tag of the file. A skip is a row with 0 stars, so lastPassed counts it
 * as progress.
 */
#include "server/play/Campaign.h"

#include "engine/system/Assets.h"
#include "records/AppData.h"

namespace carrom::server {
namespace {

constexpr const char* kFile = "levels/OnePlayerCampaignFinal.xml";
constexpr int kWorld = 1, kMostStars = 3;
constexpr int kLevelsOfAPrice = 20;

// Levels 1 to 20 cost 10 and levels 21 to 40 cost 15, since (20 - 1) / 20 is 0 and (21 - 1) / 20
// is 1.
int priceOf(int level) { return 10 + 5 * ((level - 1) / kLevelsOfAPrice); }

}  // namespace

Campaign::Campaign(Services& all) : Subject(all) {
  // A row for each level that was passed; a skipped one has no stars.
  database.migrate(
      "campaign",
      {"CREATE TABLE stars (player TEXT, level INTEGER, stars INTEGER, PRIMARY KEY (player, level))"});
  publish(engine::readAsset(kFile).value_or(""), AppData::LEVEL_DEFAULT_HASH_ID());
  answer("carrom:iq:singleplayerinfo", &Campaign::sync);
  answer("carrom:iq:skipLevel", &Campaign::skip);
}

void Campaign::publish(std::string levelFile, std::string tag) {
  // The levels are counted before the text is moved to the web server below.
  if (const auto root = XmlElement::ForStr(levelFile))
    levels_ = static_cast<int>(Reader(&*root).child("worlds").child("world").each("level").size());
  tag_ = std::move(tag);
  services.http.serveBytes(std::string("/") + kFile, std::move(levelFile));
}

int Campaign::lastPassed(const Jid& player) {
  return static_cast<int>(database.number("SELECT MAX(level) FROM stars WHERE player = ?", keyOf(player)));
}

void Campaign::keep(const Jid& player, int level, int stars) {
  // The larger number of stars stays, so a worse repeat of a level takes nothing away: 3 kept and
  // 1 reported leaves 3.
  database.run("INSERT INTO stars VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET stars = MAX(stars, ?3)",
               keyOf(player), level, stars);
}

void Campaign::writePrices(Writer& query) const {
  Writer world = query.child("skip").child("world");
  world.number("worldnumber", kWorld);
  // With 45 levels the bands are 1 to 20, 21 to 40 and 41 to 45, the last one cut short by
  // levels_.
  for (int first = 1; first <= levels_; first += kLevelsOfAPrice)
    world.child("levels")
        .number("min", first)
        .number("max", std::min(levels_, first + kLevelsOfAPrice - 1))
        .number("gems", priceOf(first));
}

Result Campaign::sync(const Request& request) {
  for (const Reader& won :
       Reader(&request.query).child("update").child("worlds").child("world").each("level")) {
    const int level = won.number<int>("levelnumber"), stars = won.number<int>("star");
    // A result out of range is dropped without a refusal, so the rest of the update still counts.
    // The digits below rely on these bounds for their index and for one character a level.
    if (level >= 1 && level <= levels_ && stars >= 1 && stars <= kMostStars)
      keep(request.player, level, stars);
  }
  // One digit for each level up to the highest that was passed: 3 stars, a skip and 1 star give
  // "301". A level without a row keeps its '0'.
  std::string digits(static_cast<std::size_t>(lastPassed(request.player)), '0');
  for (const Row& row :
       database.rows("SELECT level, stars FROM stars WHERE player = ?", keyOf(request.player)))
    digits.at(static_cast<std::size_t>(row.number(0) - 1)) = static_cast<char>('0' + row.number(1));
  return answerTo(request, [&](Writer& query) {
    writePrices(query);
    query.child("worlds").child("world").text("level", digits);
    query.child("xml").text("xmlhash", tag_).text("xmlurl", services.http.urlOf(std::string("/") + kFile));
  });
}

Result Campaign::skip(const Request& request) {
  const Reader asked(&request.query);
  const int level = asked.number<int>("currentlevel");
  if (asked.number<int>("currentworld") != kWorld || level < 1 || level > levels_)
    throw Refusal("There is no such level.");
  if (level <= lastPassed(request.player)) throw Refusal("You have passed this level already.");
  // A price is a payment of a negative amount, which canPay checks before pay books it.
  const Payment price{.gems = -priceOf(level)};
  if (!services.canPay(request.player, price))
    throw Refusal("You need " + std::to_string(priceOf(level)) + " diamonds to skip this level.");
  services.pay(request.player, price, "Balance");
  keep(request.player, level, 0);
  return answerTo(request, [&](Writer& query) {
    writePrices(query);
    query.number("currentworld", kWorld).number("currentlevel", level).number("rating", 0);
  });
}

}  // namespace carrom::server
