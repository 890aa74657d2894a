/*
 * Copies fields of a service answer into plain records, so that the requests and pushes that carry
 * them read them alike.
 */
#include "requests/AccountFields.h"

namespace carrom {

GameFeatureData featuresOf(const Reader& query) {
  GameFeatureData features;
  // Writes through references to a feature's switch and message, so each call below must name the
  // pair that belongs together.
  const auto read = [&](std::string_view name, bool& enabled, std::string& message) {
    enabled = query.child(name).flag("bool");
    message = query.child(name).text("value");
  };
  read("blackwhitemode", features.blackWhiteGameModeEnable, features.blackWhiteGameModeEnableMessage);
  read("freestylemode", features.freestyleModeEnable, features.freestyleModeEnableMessage);
  read("practicemode", features.practiceModeEnable, features.practiceModeEnableMessage);
  read("ingametutorial", features.inGameTutorialEnable, features.inGameTutorialEnableMessage);
  return features;
}

std::vector<CarromLevelStruct> stakesOf(const Reader& query) {
  std::vector<CarromLevelStruct> stakes;
  // The values fill `CarromLevelStruct` by position, so their order must follow its members.
  // `enabled` is read with true as its default, unlike the feature switches above, which pass
  // none.
  for (const Reader& known : query.each("levels"))
    stakes.push_back({known.text("level"), known.text("maxblinds"), known.text("maxbet"),
                      known.text("potlimit"), known.text("ticketcost"), known.flag("enabled", true)});
  return stakes;
}

}  // namespace carrom
