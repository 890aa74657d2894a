#pragma once

#include <string>
#include <string_view>

#include "base/Jid.h"

namespace carrom {

// The player's id inside an address: its node, without the mark of a social account.
struct JidToIdConvertor {
  static constexpr std::string_view FACEBOOK_ID_PREFIX = "fb_";

  static std::string getIdFromJabberId(std::string_view address) { return getIdFromJabberId(Jid(address)); }
  static std::string getIdFromJabberId(const Jid& address) { return getIdFromNode(address.Node()); }
  static std::string getIdFromNode(std::string_view node) {
    if (node.starts_with(FACEBOOK_ID_PREFIX)) node.remove_prefix(FACEBOOK_ID_PREFIX.size());
    return std::string(node);
  }
};

}  // namespace carrom
