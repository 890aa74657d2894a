#include "app/MainApp.h"
#include "base/Log.h"
#include "service/CarromJabber.h"

namespace carrom {

void MainApp::getSinglePLayerCampaignInfo() { m_jabber->getSinglePLayerCampaignInfo(); }
void MainApp::SkipLevelData() { m_jabber->SkipLevelData(); }

void MainApp::HandleSkipLevelDataSuccess(Text world, Text level, Text rating,
                                         const std::vector<SkipLevelWorldStruct>& costs) {
  m_appDelegate.OnHandleSkipCurrentDataSuccess(world, level, rating, costs);
}
void MainApp::logicForUpdatingSinglePlayerCampaignData(const std::vector<std::string>&, Text, Text,
                                                       const std::vector<SkipLevelWorldStruct>&) {}

}  // namespace carrom
