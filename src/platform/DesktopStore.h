#pragma once

#include "platform/DeviceSheet.h"
#include "platform/Inventory.h"
#include "platform/Platform.h"

namespace carrom {

// Stands in for a phone's store. It asks before each purchase and takes no money. A purchase is in the
// profile before it is told of, and until it is consumed. Every answer comes in a later frame.
class DesktopStore : public Billing {
 public:
  ~DesktopStore() override;

  void start(const std::string& publicKey) override;
  void queryInventory(const std::vector<std::string>& productIds) override;
  void purchase(const std::string& productId) override;  // nothing while it asks about another one
  void consume(const std::string& productId) override;

 private:
  void later(std::function<void()> answer);
  void ask(const ProductDetails& product);
  void sell(const std::string& productId);

  engine::Ref<engine::Component> clerk_;  // runs the answers
  engine::Ref<DeviceSheet> sheet_;
};

}  // namespace carrom
