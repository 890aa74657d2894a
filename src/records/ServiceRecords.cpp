/*
 * Sorts the service's messages by kind and their links by the way to open them; a word for the
 * kind that isn't in the table gives DEFAULT.
 */
#include "records/ServiceRecords.h"

#include "base/Words.h"

namespace carrom {

AdminMsgData::msgType AdminMsgData::typeOf(std::string_view word) {
  static const Words<msgType> words = {{"dailyrewards", msgType::DAILY_REWARD},
                                       {"levelbonus", msgType::LEVEL_UP},
                                       {"update", msgType::URL},
                                       {"alert", msgType::ALERT},
                                       {"facebook", msgType::FB}};
  return words.read(word, msgType::DEFAULT);
}

AdminMsgData::EurlType AdminMsgData::urlTypeOf(const std::optional<std::string>& attribute,
                                               std::string_view url) {
  if (attribute) return *attribute == "inline" ? EurlType::INLINE : EurlType::NONE;
  return url.starts_with("market://") ? EurlType::MARKET : EurlType::OUTLINE;
}

}  // namespace carrom
