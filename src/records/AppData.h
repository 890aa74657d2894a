#pragma once

#include <string>

namespace carrom {

// The fixed words and places of the game. What comes from the settings file or from the device is an
// operation.
struct AppData {
  static const std::string& VERSION();  // of the game
  static constexpr const char* PLATFORM = "android";
  static constexpr const char* APP_NAME = "Carrom";
  static constexpr const char* INSTALL_SOURCE = "playstore";
  static constexpr const char* THEMES_TYPE = "wp8";  // the variant of the themes to download
  static constexpr const char* DATE_TIME_FORMAT = "%Y%m%dT%H:%M:%S";

  static constexpr const char* ONLINE_STATUS = "online";
  static constexpr const char* OFLINE_STATUS = "offline";
  static constexpr const char* BLOCK = "block";
  static constexpr const char* UNBLOCK = "unblock";
  static constexpr const char* BLOCKED = "blocked";
  static constexpr const char* UNBLOCKED = "unblocked";

  static constexpr const char* SHARING_APP =
      "facebook,twitter,gmail,whatsapp,messenger,messaging,android.talk";
  static constexpr const char* Share_Subject = "Brimble";
  static constexpr const char* Share_Text = "Play this awesome game. Get it at:";
  static std::string Share_Url();
  static std::string MAINTENANCE_CHECK_LINK();
  static std::string MAINTENANCE_LINK();  // the same page, asked for this platform

  // In the data directory.
  static std::string AVATAR_DIRECTORY();
  static std::string OPPONENT_AVATAR_DIRECTORY();
  static std::string VIRTUAL_ITEM_IMAGE();        // the sprite sheet of the store
  static std::string VIRTUAL_STORE_INFO_IMAGE();  // its information picture

  static std::string HOST_GUEST();     // the domain of guests
  static std::string HOST_FACEBOOK();  // the domain of players with a social account
  static std::string LEVEL_DEFAULT_HASH_ID();
  static std::string FACEBOOK_APP_ID();
  static std::string ANALYTICS_API_KEY_ANDROID();
  static std::string ANALYTICS_API_KEY_IOS();
  static std::string inAppBase64Publickey();

  // Keys of preferences that screens keep outside `AppSettings`: numbers, 0 when absent, where nothing else
  // is said.
  static constexpr const char* HASH_CURRENT_XML = "HashKey";  // a text, `DEFAULT_STRING` when absent
  static constexpr const char* DEFAULT_STRING = "NULL";
  static constexpr const char* GUEST_NAME = "PlayerName";  // a text
  static constexpr const char* HAS_BEEN_USED = "HasBeenUsed";
  static constexpr const char* ACHIEVEMENT_COUNT = "AchievementCount";
  static constexpr const char* PLAYED_COUNT = "PlayedCount";
  static constexpr const char* WORLD_COUNT = "SinglePLayerWorldCount";
  static constexpr const char* UPDATED_FROM_SERVER = "UpdatedFromServerSinglePLayer";
  static constexpr const char* FIRST_MATCH_FOUND = "firstMatchFound";
  static constexpr const char* WON_FIRST_GAME = "wonFirstGame";
  static constexpr const char* PLAY_WITH_WORLD_CLICKED_FIRST_TIME = "playWithWorldClickedFirstTime";
  static constexpr const char* REACHED_LEVEL_3 = "reachedLevel3";
  static constexpr const char* REACHED_LEVEL_10 = "reachedLevel10";
  static constexpr const char* SHOW_AD_AFTER = "showAdAfter";
};

// Names and tags of scene objects.
struct Const {
  static constexpr const char* TAG_GAME_CONTROLLER = "GameController";
  static constexpr const char* TAG_SOUND_MANAGER = "soundManager";
  static constexpr const char* GO_DIALOGS = "Dialog";
  static constexpr const char* TAG_GAME_PopUp = "popup";
  static constexpr const char* GO_CHAT_DIALOG = "ChatScreen";
  static constexpr const char* TAG_CARROMMEN_WHITE = "whitecarrommen";
  static constexpr const char* TAG_CARROMMEN_BLACK = "blackcarrommen";
  static constexpr const char* m_practiceCount = "practicecount";  // the key of a preference
};

}  // namespace carrom
