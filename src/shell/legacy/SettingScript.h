// The game has its settings in `SettingScreenParent` today.
#pragma once

#include <string>

#include "engine/widgets/Picture.h"
#include "engine/widgets/Text.h"
#include "ui/Script.h"

namespace carrom {

// An older settings menu, which stands in no scene. It tells the analytics of each button.
class SettingScript : public Component {
 public:
  // Set with a layout.
  Ref<Picture> soundSprite;
  Ref<Object> cameraFont, cameraSprite;  // the marks for the flat view and for the one with depth
  Ref<Text> playerName, fbConnect;
  Ref<Picture> playerTexture;  // or none

  void setInfo();  // shows the account and the chosen view
  void OnSoundBtnClicked();
  void OnShareClicked();
  void OnCameraClicked();  // the choice is kept, but no board goes by it
  void OnRulesClicked();
  void OnBuyChipsClicked() {}
  void OnInfoBtnClicked() {}
  void OnFbBtnClicked() {}

  static void LogAnalyticsEventOnSettingMenu(const std::string& value) { tell("Next_Action", value); }
  static void LogAnalyticsEventOnSettingCamera(const std::string& value) { tell("Camera", value); }
  static void LogAnalyticsEventOnSettingSound(const std::string& value) { tell("Sound", value); }
  static void LogAnalyticsEventOnFBButton(const std::string& value) { tell("FB_Button", value); }

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  static void tell(const std::string& parameter, const std::string& value);
  void showSound();
  void showCamera();
};

}  // namespace carrom
