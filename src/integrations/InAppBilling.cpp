#include "integrations/InAppBilling.h"

#include "app/MainApp.h"
#include "platform/Platform.h"

namespace carrom {

void InAppBilling::consumeProduct(const std::string& sku) {
  if (core().InAppInventory) Platform::get().billing->consume(sku);
}

}  // namespace carrom
