/*
 * Plays a store's part on a desktop, with a JSON file in the data directory as its record of what
 * is owned. Each public call queues its work through later(), so the answer is raised by a
 * coroutine in the next frame and not inside the call. A purchase goes from purchase() through the
 * sheet of ask() to sell(), which writes the order before it raises purchased; consume() takes the
 * order out before it raises consumed. The file is read anew for each request, so ownership is not
 * cached in memory.
 */
#include "platform/DesktopStore.h"

#include <chrono>
#include <nlohmann/json.hpp>
#include <random>

#include "base/Text.h"
#include "engine/system/Storage.h"
#include "records/Singleton.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

using Json = nlohmann::json;

constexpr struct {
  const char *id, *title;
  // The shown price and priceMicros both derive from this, so they can't disagree.
  int cents;
} kShelf[] = {
    {"chips_5000", "5,000 Chips", 99},         {"chips_15000", "15,000 Chips", 199},
    {"chips_40000", "40,000 Chips", 499},      {"chips_100000", "100,000 Chips", 999},
    {"chips_300000", "300,000 Chips", 1999},   {"chips_1000000", "1,000,000 Chips", 4999},
    {"diamonds_20", "20 Diamonds", 99},        {"diamonds_60", "60 Diamonds", 199},
    {"diamonds_150", "150 Diamonds", 499},     {"diamonds_400", "400 Diamonds", 999},
    {"diamonds_1000", "1,000 Diamonds", 1999}, {"diamonds_3000", "3,000 Diamonds", 4999},
};

std::optional<ProductDetails> detailsOf(const std::string& productId) {
  for (const auto& [id, title, cents] : kShelf)
    if (id == productId) {
      // Adding 100 and dropping the first digit keeps the leading zero of the cents: 1999 gives
      // 199 and so "99", while 1905 would give 105 and so "05".
      const std::string price =
          "$" + std::to_string(cents / 100) + "." + std::to_string(100 + cents % 100).substr(1);
      // A cent is 10,000 millionths of a dollar: 99 becomes 990,000.
      return ProductDetails{id, "inapp", price, title, title, "USD", cents * std::int64_t{10000}};
    }
  return {};
}

// What is owned: the order of each product, and when it was made.
std::filesystem::path ordersFile() { return dataDirectory() / "purchases.json"; }

// Throws where there are some that can't be read: they may wait for their credit.
Json readOrders() {
  // A missing member becomes null and fails its type test. purchaseOf() reads both members
  // unchecked and relies on this.
  const auto isOrder = [](const Json& order) {
    return order.is_object() && order.value("orderId", Json()).is_string() &&
           order.value("purchaseTime", Json()).is_number_integer();
  };
  if (const auto text = readFile(ordersFile())) {
    // Parsing without exceptions gives a discarded value for broken text, which is no object, so
    // it is set aside like a file of the wrong shape.
    Json orders = Json::parse(*text, nullptr, false);
    if (orders.is_object() && std::all_of(orders.begin(), orders.end(), isOrder)) return orders;
    setAside(ordersFile());
  }
  // Reached with the file still in place. An empty object here would let sell() replace the file
  // and lose its orders.
  if (std::filesystem::exists(ordersFile())) throw std::runtime_error("The purchases can't be read");
  return Json::object();
}

Json newOrder() {
  using namespace std::chrono;
  std::random_device random;
  std::string id = "DESKTOP";
  for (int i = 0; i < 4; ++i) id += "-" + std::to_string(random());
  return {{"orderId", id},
          {"purchaseTime", duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count()}};
}

// The order is a copy: the members added here go into the receipt, while the file keeps just the
// id and the time. The dump comes after them, so that it holds them.
BilledPurchase purchaseOf(const std::string& productId, Json order) {
  BilledPurchase purchase;
  order["packageName"] = purchase.packageName = "carrom";
  order["productId"] = purchase.productId = productId;
  purchase.orderId = purchase.purchaseToken = order["orderId"].get<std::string>();
  purchase.purchaseTime = order["purchaseTime"].get<std::int64_t>();
  purchase.type = "inapp";
  purchase.signature = toBase64("not signed");
  purchase.originalJson = order.dump();
  return purchase;
}

// The call is taken by value, because the coroutine outlives later(); a reference would dangle by
// the next frame.
Sequence inTheNextFrame(std::function<void()> call) {
  co_await nextFrame();
  call();
}

}  // namespace

// Queued answers capture this, so the clerk that runs them goes with the store. The sheet is
// closed and not dismissed, since dismissing would queue another answer.
DesktopStore::~DesktopStore() {
  if (clerk_) clerk_->object().destroy();
  if (sheet_) sheet_->close();
}

void DesktopStore::later(std::function<void()> answer) {
  if (!clerk_) clerk_ = makeLasting<Component>("DesktopStore");
  clerk_->start(inTheNextFrame(std::move(answer)));
}

void DesktopStore::start(const std::string&) {
  later([this] { supported(); });
}

void DesktopStore::queryInventory(const std::vector<std::string>& productIds) {
  later([this, productIds] {
    Json orders;
    try {
      orders = readOrders();
    } catch (const std::exception& error) {
      return inventoryFailed(error.what());
    }
    std::vector<BilledPurchase> owned;
    // Every order is listed, whether or not its product was asked for, so that an unfinished
    // purchase is found again. Unknown product ids are left out below without an error.
    for (const auto& order : orders.items()) owned.push_back(purchaseOf(order.key(), order.value()));
    std::vector<ProductDetails> products;
    for (const std::string& id : productIds)
      if (const auto details = detailsOf(id)) products.push_back(*details);
    inventoryReceived(owned, products);
  });
}

void DesktopStore::purchase(const std::string& productId) {
  later([this, productId] {
    // Two purchases may be queued in one frame: the first opens the sheet, and the second ends
    // here without an answer.
    if (sheet_) return;
    const auto details = detailsOf(productId);
    if (!details) return purchaseFailed("The product isn't sold here", kUnavailable);
    bool owned = false;
    try {
      owned = readOrders().contains(productId);
    } catch (const std::exception& error) {
      return purchaseFailed(error.what(), kError);
    }
    owned ? purchaseFailed("The product is still owned", kAlreadyOwned) : ask(*details);
  });
}

void DesktopStore::ask(const ProductDetails& product) {
  DeviceSheet& sheet = DeviceSheet::open(
      "StoreSheet", [this] { later([this] { purchaseFailed("The player has cancelled", kCancelled); }); });
  sheet_ = sheet;
  Object& card = dialog(sheet.object(), "Question", {372, 264});
  label(card, "Caption", acrossTop(18, 20), "STAND-IN STORE", kCaptionType);
  Object& line = well(card, "Product", acrossTop(68, 48, 24)).object();
  icon(line, "Icon", at(kLeft, vec2(40), {14, 0}),
       product.productId.starts_with("chips") ? "chip" : "diamond");
  label(line, "Title", filling(66, 0, 92, 0), product.title, {20, Weight::kHeavy}, kLeft);
  label(line, "Price", at(kRight, {80, 32}, {-14, 0}), product.price, {20, Weight::kHeavy, kSaffron}, kRight);
  paragraph(card, "Text", acrossTop(48, 126, 24),
            "No money is taken.\nThis computer only plays the part of a store.");
  Object& answers = group(card, "Answers", acrossBottom(48, 24, 24));
  // Cancelling takes the same way as the back key, so both end in kCancelled.
  on(button(answers, "CancelPurchase", share(0, 2, 16), "CANCEL").clicked, sheet, &DeviceSheet::dismiss);
  // This calls close() and not dismiss(), or the sale would also be told as cancelled. The id is
  // copied, because the product belongs to a caller that has returned by the time of the click.
  sheet.subscriptions += playButton(answers, "ConfirmPurchase", share(1, 2, 16), "BUY")
                             .clicked.listen([this, id = product.productId] {
                               later([this, id] { sell(id); });
                               sheet_->close();
                             });
}

void DesktopStore::sell(const std::string& productId) {
  const Json order = newOrder();
  try {
    Json orders = readOrders();
    orders[productId] = order;
    // Written before purchased is raised: if the game stops in between, the next queryInventory()
    // still finds the order.
    replaceFile(ordersFile(), orders.dump(1));
  } catch (const std::exception& error) {
    return purchaseFailed(error.what(), kError);
  }
  purchased(purchaseOf(productId, order));
}

void DesktopStore::consume(const std::string& productId) {
  later([this, productId] {
    BilledPurchase purchase;
    try {
      Json orders = readOrders();
      // Checked first, because indexing a missing key would insert a null order.
      if (!orders.contains(productId)) throw std::runtime_error("The product isn't owned");
      // Built while the order is still there, as consumed has to carry it.
      purchase = purchaseOf(productId, orders[productId]);
      orders.erase(productId);
      replaceFile(ordersFile(), orders.dump(1));
    } catch (const std::exception& error) {
      return consumeFailed(error.what());
    }
    consumed(purchase);
  });
}

}  // namespace carrom
