/*
 * Lists the packs of chips and diamonds, and credits a pack when the game sends the receipt for
 * it. The constant table of packs feeds both: products sends it out in display order, and receipt
 * finds the bought pack in it by id. Orders are remembered by their id in the database, so each is
 * paid once. A refused receipt carries its reason in an extra error element that the game reads.
 */
#include "server/economy/Shop.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <vector>

#include "xmpp/XmppConstants.h"

namespace carrom::server {
namespace {

struct Pack {
  const char *id, *name, *picture;
  Payment content;
};
constexpr Pack kPacks[] = {
    {"chips_5000", "5,000 Chips", "chips1", {.chips = 5000}},
    {"chips_15000", "15,000 Chips", "chips2", {.chips = 15000}},
    {"chips_40000", "40,000 Chips", "chips3", {.chips = 40000}},
    {"chips_100000", "100,000 Chips", "chips4", {.chips = 100000}},
    {"chips_300000", "300,000 Chips", "chips5", {.chips = 300000}},
    {"chips_1000000", "1,000,000 Chips", "chips6", {.chips = 1000000}},
    {"diamonds_20", "20 Diamonds", "diamonds1", {.gems = 20}},
    {"diamonds_60", "60 Diamonds", "diamonds2", {.gems = 60}},
    {"diamonds_150", "150 Diamonds", "diamonds3", {.gems = 150}},
    {"diamonds_400", "400 Diamonds", "diamonds4", {.gems = 400}},
    {"diamonds_1000", "1,000 Diamonds", "diamonds5", {.gems = 1000}},
    {"diamonds_3000", "3,000 Diamonds", "diamonds6", {.gems = 3000}},
};
constexpr Payment kForAVideo{.chips = 500};
// Longer tokens are not even decoded; they are refused as unreadable.
constexpr std::size_t kLargestReceipt = 8192;
constexpr int kUnreadable = 400, kCreditedBefore = 409;

// The game fills two lines column by column. In this order the packs of each kind ascend as one reads.
std::vector<const Pack*> inColumns() {
  std::vector<const Pack*> all;
  for (const bool chips : {true, false}) {
    std::vector<const Pack*> kind;
    // A pack counts as chips if it has any, and as diamonds otherwise.
    for (const Pack& pack : kPacks)
      if ((pack.content.chips > 0) == chips) kind.push_back(&pack);
    // Even places take from the first half and odd ones from the second. With six packs the half
    // is 3 and the order is 0, 3, 1, 4, 2, 5, so the upper line reads 0, 1, 2 and the lower 3, 4,
    // 5. Rounding up gives the upper line the extra pack of an odd number: five give 0, 3, 1, 4,
    // 2.
    for (std::size_t i = 0; i < kind.size(); ++i)
      all.push_back(kind[i % 2 * ((kind.size() + 1) / 2) + i / 2]);
  }
  return all;
}

std::string fileOf(const std::string& picture) { return "shop/" + picture + ".png"; }

// The game looks for the reason in an `error` of the stream's own namespace.
Refusal refusedReceipt(int code, const std::string& text) {
  // The code and text go in twice, in the refusal itself and in the element beside it.
  Refusal refusal(text, code);
  XmlElement& error = refusal.beside.emplace_back(XmppConstants::QN_ERROR);
  error.AddText(text).AddAttr(XmppConstants::QN_CODE, std::to_string(code));
  return refusal;
}

}  // namespace

Shop::Shop(Services& all) : Subject(all) {
  database.migrate("shop",
                   {"CREATE TABLE orders (id TEXT PRIMARY KEY, player TEXT, product TEXT, time INTEGER)"});
  for (const Pack& pack : kPacks) services.http.serveAsset("/" + fileOf(pack.picture), fileOf(pack.picture));
  services.http.serveAsset("/" + fileOf("banner"), fileOf("banner"));
  answer("carrom:iq:productlist", &Shop::products);
  answer("zelvo:iq:payment", &Shop::receipt);
  answer("carrom:iq:unityvideotask", &Shop::video);
}

Result Shop::products(const Request& request) {
  return answerTo(request, [&](Writer& query) {
    query.text("offerwall", "Free chips").text("bannerurl", services.http.urlOf("/" + fileOf("banner")));
    for (const Pack* pack : inColumns()) {
      XmlElement& product = query.empty("productid").AddText(pack->id);
      product.AddAttr(QName("", "name"), pack->name);
      product.AddAttr(QName("", "url"), services.http.urlOf("/" + fileOf(pack->picture)));
      product.AddAttr(QName("", "value"), std::to_string(pack->content.chips));
      product.AddAttr(QName("", "diamonds"), std::to_string(pack->content.gems));
    }
  });
}

Result Shop::receipt(const Request& request) {
  const std::string token = Reader(&request.query).text("token");
  // Parsing without exceptions turns bad input into a discarded value, in which find meets no
  // field. So a token that is too long, not Base64 or not JSON ends like one without an orderId:
  // order is empty and the refusal has code 400.
  const auto purchase = nlohmann::json::parse(
      token.size() > kLargestReceipt ? "" : fromBase64(token).value_or(""), nullptr, false);
  const auto field = [&](const char* name) {
    const auto found = purchase.find(name);
    // A field of another type, such as a number, counts as missing, since get would throw on it.
    return found != purchase.end() && found->is_string() ? found->get<std::string>() : "";
  };
  const std::string order = field("orderId"), product = field("productId");
  if (order.empty()) throw refusedReceipt(kUnreadable, "This receipt can't be read.");
  const Pack* pack = std::ranges::find(kPacks, product, &Pack::id);
  if (pack == std::end(kPacks)) throw refusedReceipt(kUnreadable, "This pack isn't sold here.");
  // The order's id is the primary key, so the insert fails for an order sent again, also by
  // another player. It must stay ahead of the payment, or a resent receipt would be paid twice.
  if (!database.run("INSERT OR IGNORE INTO orders VALUES (?, ?, ?, ?)", order, keyOf(request.player), product,
                    clock.now()))
    throw refusedReceipt(kCreditedBefore, "This purchase has been credited before.");
  services.pay(request.player, pack->content, pack->content.chips > 0 ? "Chips" : "Diamonds");
  return answerTo(request);
}

Result Shop::video(const Request& request) {
  services.pay(request.player, kForAVideo, "Achievement");
  return answerTo(request);
}

}  // namespace carrom::server
