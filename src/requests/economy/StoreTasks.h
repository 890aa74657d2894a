#pragma once

#include "records/StoreRecords.h"
#include "requests/Tasks.h"

// Strikers, hands and toys for chips, which the service calls gifts; and the products that are sold for
// money.
namespace carrom {

// The version of the catalogue. An empty one is not told.
class GetStoreItemsHashTask : public RequestTask {
 public:
  Event<Text> OnGetStoreItemsHashSuccess, OnGetStoreItemsHashError;
  explicit GetStoreItemsHashTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetStoreItemsHash(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetStoreItemsHashError(answer.error); }
};

class GetStoreItemsTask : public RequestTask {
 public:
  Event<const VirtualStore&, Text> OnGetStoreItemsSuccess;  // with the hash that was given; it is not sent
  Event<Text> OnGetStoreItemsError;
  explicit GetStoreItemsTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus getStoreItems(const Jid& server, Text itemHash);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetStoreItemsError(answer.error); }

  std::string StoreItemHash_;
};

class StoreItemPurchaseTask : public RequestTask {
 public:
  Event<Text, Text, Text, Text, Text> OnBuyStoreItemSuccess;  // item, picture, cost, hash, shots
  Event<Text, bool> OnBuyStoreItemError;                      // the text, and always true
  explicit StoreItemPurchaseTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus PurchaseItemTo(const Jid& server, Text productID, bool inAppDone);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnBuyStoreItemError(answer.error, true); }
};

// Equips an item, or switches its automatic recharge. An empty text changes nothing.
class StoreItemUpdateTask : public RequestTask {
 public:
  Event<const StoreItemUpdate&> OnStoreItemUpdateSuccess;
  Event<Text> OnStoreItemUpdateError;
  explicit StoreItemUpdateTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus UpdateStoreItem(const Jid& server, Text productID, Text inuse, Text isAutoRecharge);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnStoreItemUpdateError(answer.error); }
};

// A player at the table has changed an item.
class StoreItemEquipListenerTask : public PushTask {
 public:
  Event<const StoreItemUpdate&> OnStoreItemEquipListenerSuccess;
  explicit StoreItemEquipListenerTask(Task& parent) : PushTask(parent, "game:iq:storeitemequip") {}

 private:
  void received(const Push& push) override;
};

// News of the player's own striker.
class StoreItemInfoListenerTask : public PushTask {
 public:
  Event<const StoreItemMyInfo&> OnStoreItemInfoListenerSuccess;
  explicit StoreItemInfoListenerTask(Task& parent) : PushTask(parent, "game:iq:broadcast:strikerinfo") {}

 private:
  void received(const Push& push) override;
};

class GetInAppProductListTask : public RequestTask {
 public:
  // The products, the text of the offer wall, the address of the banner. No products: it went wrong.
  Event<const std::optional<InAppStruct>&, Text, Text> OnGetInAppProductList;
  explicit GetInAppProductListTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus getProductList(const Jid& server, Text platform);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer&) override { OnGetInAppProductList(std::nullopt, "", ""); }
};

}  // namespace carrom
