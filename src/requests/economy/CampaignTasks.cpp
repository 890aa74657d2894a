/*
 * Exchanges the player's campaign progress and the prices for skipping levels with the service.
 * One request reports unsent stars and gets back all stars, the level file's details and the
 * prices; the other skips a level. Both answers carry prices in the same form, which pricesIn
 * reads.
 */
#include "requests/economy/CampaignTasks.h"

#include "base/Log.h"

namespace carrom {
namespace {

SkipPrices pricesIn(const Reader& query) {
  SkipPrices prices;
  for (const Reader& world : query.child("skip").each("world")) {
    // The reference points into `prices` and would dangle once another world is added, so it
    // mustn't outlive this turn of the loop.
    auto& bands =
        prices.emplace_back(SkipLevelWorldStruct{world.number<int>("worldnumber"), {}}).skipLevelStructList;
    for (const Reader& band : world.each("levels"))
      bands.push_back({band.number<int>("min"), band.number<int>("max"), band.number<int>("gems")});
  }
  return prices;
}

}  // namespace

RequestKind GetSinglePLayerCampaignInfoTask::kind{.ns = "carrom:iq:singleplayerinfo",
                                                  .type = XmppConstants::STR_GET,
                                                  .idPrefix = "GetSinglePLayerCampaignInfoTask",
                                                  .timeoutText = "Timed Out"};
// There is no timeoutText, so when no reply comes neither event is raised.
RequestKind SkipSinglePlayerLevelTask::kind{.ns = "carrom:iq:skipLevel",
                                            .type = XmppConstants::STR_GET,
                                            .idPrefix = "SkipSinglePlayerLevelTask",
                                            .errorText = "null"};

XmppReturnStatus GetSinglePLayerCampaignInfoTask::getSinglePLayerCampaignInfo(
    const Jid& server, const std::vector<std::vector<LevelStarRatingStruct>>& unsent) {
  return ask(server, [&](Writer& query) {
    // All worlds share this one `world` element, and order alone tells their levels apart. Two
    // worlds with two levels and one level give level, level, worldname 1, level, worldname 2.
    Writer all = query.declaredChild("update").declaredChild("worlds").declaredChild("world");
    for (int place = 0; const auto& world : unsent) {
      for (const LevelStarRatingStruct& level : world)
        all.declaredChild("level")
            .declared("levelnumber", std::to_string(level.LevelNumber))
            .declared("star", std::to_string(level.StarRating));
      // Closes the levels written just before it. The count starts at 1 and also rises for a world
      // without levels, so a world's place in `unsent` must be its number less one.
      all.declared("worldname", std::to_string(++place));
    }
  });
}

void GetSinglePLayerCampaignInfoTask::succeeded(const Answer& answer) {
  std::vector<std::string> stars;
  // A world without stars still gets its entry, which keeps the list in step with the worlds of
  // the answer.
  for (const Reader& world : answer.query.child("worlds").each("world")) stars.push_back(world.text("level"));
  const Reader file = answer.query.child("xml");
  OnSinglePlayerCampaignInfoSuccess(stars, file.text("xmlhash"), file.text("xmlurl"), pricesIn(answer.query));
}

void GetSinglePLayerCampaignInfoTask::failed(const Answer& answer) {
  // Tells a timeout, or an answer that has a query; an error answer without one raises nothing. A
  // good answer with a bad field comes here too, with the empty errorText.
  if (!answer.iq || answer.query) OnSinglePLayerCampaignInfoError(answer.error);
}

void GetSinglePLayerCampaignInfoTask::testFunctionTestData() const { logDetail("The campaign is asked for"); }

XmppReturnStatus SkipSinglePlayerLevelTask::SkipLevelData(const Jid& server, int currentLevel,
                                                          int currentWorld) {
  return ask(server, [&](Writer& query) {
    query.number("currentlevel", currentLevel).number("currentworld", currentWorld);
  });
}

void SkipSinglePlayerLevelTask::succeeded(const Answer& answer) {
  const Reader& query = answer.query;
  // World comes before level here, while SkipLevelData takes the level first. All three are texts,
  // so the compiler won't notice a swap.
  OnSkipLevelDataSucess(query.text("currentworld"), query.text("currentlevel"), query.text("rating"),
                        pricesIn(query));
}

}  // namespace carrom
