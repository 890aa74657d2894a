#pragma once

#include <map>

#include "campaign/levels/LevelFile.h"
#include "ui/Script.h"

namespace carrom {

// Loads the campaign of the account that would log in now, and hands it to the app shell at the end of the
// frame: when the game starts, after each login, when another account's turn has come, and when a new level
// file has. It takes the first that is sound of a download that waits to be read, the cache, and the file that
// comes with the game. The player's progress carries over to each.
class XMLHelper : public Component {
 public:
  static inline bool isParsingInProgress = false;  // from a load to its hand-off; another one is dropped

  XMLHelper() { instance_ = this; }

  std::string xmlFile = kPackagedLevelFile;                   // among the assets
  Handle<SinglePlayerCampaignInfo> singlePlayerCampaignInfo;  // the last that was loaded

  static void ParseData();
  void SubscribeEvent();  // to the core's downloads
  void UnSubscribeEvent() { downloads_.end(); }
  void HandleOnXmlDownloaded();

  // No flow reaches these.
  std::vector<std::map<std::string, std::string>> fullDataDictionary;  // an empty table for each level
  std::string getValueOf(int id, const std::string& key) const;

 protected:
  void onCreate() override { ParseData(); }
  void onDisable() override { isParsingInProgress = false; }

 private:
  static inline Ref<XMLHelper> instance_;

  void load();
  void SerializeObject();
  void takeNews();
  void handOff();
  Sequence temp();

  std::string owner_;                           // of the record that was loaded last
  bool comingFromHandledXmlDownloaded = false;  // a download has ended, and isn't read yet
  Subscription downloads_;
};

}  // namespace carrom
