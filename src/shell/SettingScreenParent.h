#pragma once

#include "app/Script.h"
#include "engine/Button.h"
#include "engine/Text.h"

namespace carrom {

// The settings. Each choice is kept at once.
class SettingScreenParent : public Component {
 public:
  // Set with the layout.
  Ref<Toggle> Sound, Chat, Vibration;
  std::vector<Ref<Toggle>> SentivityButtons;  // slow, normal and fast
  std::vector<Ref<Toggle>> colorButtons;      // the light and the dark board
  Ref<Text> Version_;

  void StartProcess();  // shows what is kept
  void OnHelpClicked();
  void OnAboutClicked();
  void OnSendNotificationClicked();  // a mail to the support

 protected:
  void onStart() override;
  void onEnable() override { StartProcess(); }

 private:
  bool showing_ = false;
};

void buildSettings(Object& panel);

}  // namespace carrom
