#pragma once

#include <string_view>

#include "engine/scene/Component.h"
#include "records/ServiceRecords.h"

// Places where a phone's own services would come in. They do nothing here.
namespace carrom {

struct AlertDialog : engine::Component {
  static void Show(std::string_view) {}
  static void Show(const AdminMsgData&) {}
};

class PushMessagingHelper : public engine::Component {};

}  // namespace carrom
