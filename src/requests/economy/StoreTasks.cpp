/*
 * Runs the store: hash and catalogue of the items, purchase, equipping and recharging, news from
 * the table, and the list of products sold for money. Requests write their fields in a lambda that
 * ask is given, and replies are read field by field into records that the events hand out. The
 * catalogue is nested, so succeeded walks the categories, categoryOf walks the items of one, and
 * itemOf builds a single item. Several handlers drop a message that carries none of the expected
 * fields, and then no event is raised.
 */
#include "requests/economy/StoreTasks.h"

#include "records/AppData.h"

namespace carrom {

using X = XmppConstants;

// One name for the rule that three of the kinds below share, so that they change together.
constexpr Refused kRarely = Refused::ONLY_WITH_TEXT_AND_QUERY;

RequestKind GetStoreItemsHashTask::kind{.ns = "game:iq:giftshash",
                                        .type = X::STR_GET,
                                        .idPrefix = "GetStoreItemsHashTask",
                                        .timeoutText = "Time Out",
                                        .refused = kRarely};
RequestKind GetStoreItemsTask::kind{.ns = "game:iq:giftitems",
                                    .type = X::STR_GET,
                                    .idPrefix = "GetStoreItemsTask",
                                    .timeoutText = "Timed Out",
                                    .refused = kRarely};
RequestKind StoreItemPurchaseTask::kind{
    .ns = "game:iq:purchasegift",
    .type = X::STR_GET,
    .idPrefix = "StoreItemPurchaseTask",
    .errorText = "Error occured while store item purchase. Please try again.",
    .timeoutText = "Task timeout. Try after some time.",
    .needsQuery = false};
RequestKind StoreItemUpdateTask::kind{.ns = "game:iq:storeitemupdate",
                                      .type = X::STR_GET,
                                      .idPrefix = "UpdateStoreItemTask",
                                      .timeoutText = "error",
                                      .refused = kRarely};
RequestKind GetInAppProductListTask::kind{.ns = "carrom:iq:productlist",
                                          .type = X::STR_GET,
                                          .idPrefix = "GetInAppProductListTask",
                                          .timeoutText = ""};

namespace {

// Needs the category as well, because type and shape stand as attributes on the parent and not on
// the item.
Handle<VirtualStoreItem> itemOf(const Reader& known, const Reader& category) {
  const auto item = make<VirtualStoreItem>();
  item->StoreItemName = known.text("name");
  item->StoreItemCost = known.text("cost");
  // An item without an index gets -1, which cannot be mistaken for the first place.
  item->Index = known.strict("index", -1);
  item->Hash = known.text("hash");
  item->Url = known.text("gifturl");
  item->SKU = known.text("inapp");
  item->ProductID = known.text("gift_id");
  // A missing or empty price becomes 20 million and not 0, so a gap in the catalogue does not make
  // an item free.
  item->costToBuy = known.text("costtobuy").empty() ? 20'000'000 : known.strict<int>("costtobuy");
  item->autoRecharge = known.flag("autorecharge");
  item->inUse = known.flag("inuse");
  // Unlike the two flags above, this one is decided by the presence of the element alone.
  item->IsDefault = known.has("default");
  // A fixed starting value; the catalogue has no say in it.
  item->ChanceLeft = 0.7f;
  item->setEnergy(known.text("shots", "10/100"));
  item->setCategory(category.attribute("ctype"));
  item->setShape(category.attribute("shape"));

  // The three properties have the same shape, a name and a value written as a fraction. Where a
  // value is missing, "1/2" is used, and the recharge falls back to 10'000.
  const Reader stats = known.child("itemprop");
  item->powerName = stats.child("power").text("name");
  item->setPower(stats.child("power").text("value", "1/2"));
  item->frictioName = stats.child("accuracy").text("name");
  item->setFriction(stats.child("accuracy").text("value", "1/2"));
  item->trajectoryName = stats.child("trajectory").text("name");
  item->setTrajectory(stats.child("trajectory").text("value", "1/2"));
  item->chargeCost = stats.strict("rechargecosttobuy", 10'000);
  return item;
}

Handle<VirtualStoreItemCategory> categoryOf(const Reader& known) {
  const auto category = make<VirtualStoreItemCategory>(
      known.attribute("ctype"), known.attribute("categoryurl"), known.attribute("shape"));
  for (const Reader& item : known.each("giftitem")) category->addVirtualItem(itemOf(item, known));
  // The equipped index is taken only if the category has items; otherwise EquipedIndex keeps its
  // initial value. Note that equiped is looked up as an unqualified child, unlike giftitem.
  if (const Reader equipped = known.unqualifiedChild("equiped"); equipped && known.has("giftitem"))
    category->EquipedIndex = Reader::exactly<int>("equiped", equipped.body());
  return category;
}

}  // namespace

void GetStoreItemsHashTask::succeeded(const Answer& answer) {
  // With an empty hash neither the success nor the error event is raised, so a caller must not
  // wait for one of them.
  if (const std::string hash = answer.query.text("hash"); !hash.empty()) OnGetStoreItemsHashSuccess(hash);
}

XmppReturnStatus GetStoreItemsTask::getStoreItems(const Jid& server, Text itemHash) {
  // Nothing is written to the query. The hash is stored inside the lambda, so it changes only when
  // ask gets as far as writing a request, and succeeded can hand it out with the catalogue.
  return ask(server, [&](Writer&) { StoreItemHash_ = itemHash; });
}

void GetStoreItemsTask::succeeded(const Answer& answer) {
  VirtualStore store;
  store.imageUrl_ = answer.query.text("url");
  store.iconsPerRow_ = answer.query.strict<int>("count");
  store.infoUrl_ = answer.query.text("infourl");
  for (const Reader& category : answer.query.each("category"))
    store.addVirtualItemCategory(categoryOf(category));
  OnGetStoreItemsSuccess(store, StoreItemHash_);
}

XmppReturnStatus StoreItemPurchaseTask::PurchaseItemTo(const Jid& server, Text productID, bool inAppDone) {
  return ask(server, [&](Writer& query) {
    // The recharge marker goes out with every purchase. The inappdone marker has no content
    // either: being there means true, and it is left out for false.
    query.text("giftid", productID).empty("rechargestoreitem");
    if (inAppDone) query.empty("inappdone");
  });
}

void StoreItemPurchaseTask::succeeded(const Answer& answer) {
  const Reader& query = answer.query;
  OnBuyStoreItemSuccess(query.text("giftid"), query.text("gifturl"), query.text("cost"), query.text("hash"),
                        query.text("shots"));
}

XmppReturnStatus StoreItemUpdateTask::UpdateStoreItem(const Jid& server, Text productID, Text inuse,
                                                      Text isAutoRecharge) {
  // The item is always named, the changes only if given. For example, productID "7" with an empty
  // inuse and isAutoRecharge "true" writes giftid and autorechargeupdate, and leaves the equipping
  // untouched.
  return ask(server, [&](Writer& query) {
    query.declared("giftid", productID);
    if (!isAutoRecharge.empty()) query.declared("autorechargeupdate", isAutoRecharge);
    if (!inuse.empty()) query.declared("storeitemisequiped", inuse);
  });
}

void StoreItemUpdateTask::succeeded(const Answer& answer) {
  const Reader& query = answer.query;
  StoreItemUpdate update;
  update.giftID = query.strict<int>("giftid");
  // Tells one change at a time. If the reply has both fields, the equipping wins and autoaRecharge
  // stays unset; if it has neither, the update is dropped.
  if (query.has("storeitemisequiped"))
    update.isEquiped = query.text("storeitemisequiped");
  else if (query.has("autorechargeupdate"))
    update.autoaRecharge = query.text("autorechargeupdate");
  else
    return;
  OnStoreItemUpdateSuccess(update);
}

void StoreItemEquipListenerTask::received(const Push& push) {
  // Both changes are passed on as they come, without the choice made for the player's own update,
  // so a handler has to look at both texts.
  OnStoreItemEquipListenerSuccess({.autoaRecharge = push.query.text("autorechargeupdate"),
                                   .playerId = push.query.text("playerid"),
                                   .isEquiped = push.query.text("storeitemisequiped"),
                                   .giftID = push.query.strict<int>("giftid"),
                                   .url = push.query.text("gifturl")});
}

void StoreItemInfoListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  StoreItemMyInfo info;
  info.itemRecharged = query.text("recharged");
  info.moneyDeducted = "0";
  // The first field found decides, in this order, and the rest are ignored: a push with money and
  // nochips tells just the money. In the other cases moneyDeducted stays "0". A push that has
  // recharged but none of the four is dropped.
  if (query.has("money"))
    info.moneyDeducted = query.text("money");
  else if (query.has("rechargeornot"))
    info.strikerRechargeOrNot = query.text("rechargeornot");
  else if (query.has("defaultstriker"))
    info.defaultStriker = true;
  else if (query.has("nochips"))
    info.noChips = query.text("nochips");
  else
    return;
  OnStoreItemInfoListenerSuccess(info);
}

XmppReturnStatus GetInAppProductListTask::getProductList(const Jid& server, Text platform) {
  // Refused before ask, so in this case no event follows and the status is the only sign.
  if (server.IsEmpty()) return XMPP_RETURN_BADSTATE;
  return ask(server,
             [&](Writer& query) { query.text("platform", platform).text("version", AppData::VERSION()); });
}

void GetInAppProductListTask::succeeded(const Answer& answer) {
  InAppStruct products;
  for (const Reader& known : answer.query.each("productid")) {
    // Only the text "0" means none; any other text, even an empty one, counts as an amount.
    const bool chips = known.attribute("value") != "0", diamonds = known.attribute("diamonds") != "0";
    if (!chips && !diamonds) continue;
    // Sorts by what the product contains. Value "5000" with diamonds "0" goes to the chips, "0"
    // with "20" to the diamonds, "5000" with "20" to the packages. A product with "0" for both was
    // skipped above.
    auto& list = !diamonds ? products.BuyChipsList
                 : !chips  ? products.BuyDiamondsList
                           : products.BuyPackageList;
    // The entry is put into its list first and then filled through the reference to the object
    // behind the handle.
    InAppProductInfo& product = *list.emplace_back(make<InAppProductInfo>());
    product.productId_ = known.body();
    product.productName_ = known.attribute("name");
    product.chipsValue_ = known.attribute("value");
    product.productImgUrl_ = known.attribute("url");
  }
  OnGetInAppProductList(products, answer.query.text("offerwall"), answer.query.text("bannerurl"));
}

}  // namespace carrom
