#pragma once

#include "records/CampaignRecords.h"
#include "requests/Tasks.h"

// The player's way through the campaign, as the service keeps it.
namespace carrom {

using SkipPrices = std::vector<SkipLevelWorldStruct>;

// Tells the stars that the service doesn't know yet, world by world, and asks for all that it knows.
class GetSinglePLayerCampaignInfoTask : public RequestTask {
 public:
  // The stars of each world, a digit a level; the level file's tag and address; the prices.
  Event<const std::vector<std::string>&, Text, Text, const SkipPrices&> OnSinglePlayerCampaignInfoSuccess;
  Event<Text> OnSinglePLayerCampaignInfoError;
  explicit GetSinglePLayerCampaignInfoTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus getSinglePLayerCampaignInfo(const Jid& server,
                                               const std::vector<std::vector<LevelStarRatingStruct>>& unsent);
  void testFunctionTestData() const;

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override;
};

// Pays for passing the current level without playing it.
class SkipSinglePlayerLevelTask : public RequestTask {
 public:
  Event<Text, Text, Text, const SkipPrices&> OnSkipLevelDataSucess;  // its world, its number and its stars
  Event<Text> OnSkipLevelDataError;
  explicit SkipSinglePlayerLevelTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus SkipLevelData(const Jid& server, int currentLevel, int currentWorld);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnSkipLevelDataError(answer.error); }
};

}  // namespace carrom
