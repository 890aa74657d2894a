#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "ui/Script.h"

namespace carrom {

// The settings. Each choice is kept at once.
class SettingScreenParent : public Component {
 public:
  // Set with the layout. The children of a parent are its choices; each one's mark is its "Field/Mark".
  Ref<Toggle> Sound, Chat;
  Ref<Object> SentivityButtonsParent;  // "Left", "Center" and "Right": slow, normal and fast
  Ref<Object> colorButtonParent;       // "Light" and "Dark"
  Ref<Object> sideButtonParent;        // the power slider on the left, and on the right
  Ref<Object> Logout, LogIn;
  Ref<Text> accountText, Version_;

  // These show what is kept: all of it, or one setting.
  void StartProcess();
  void SetSenstivityButton();
  void SetCarromColorButton();
  void SetSoundButtonTexture();
  void SetChatButtonTexture();

  void OnSoundButtonClicked();
  void OnChatMessageButtonClicked();
  void OnSenstivityButtonClicked(const Object& GameObj);
  void OnBoardColorButtonClicked(const Object& GameObj);
  void OnRepositionUIRight() { keepSide(true); }  // away from the right
  void OnRepositionUILeft() { keepSide(false); }
  void OnLogoutClicked();  // or in, without a social account

  void TermAndCondition();
  void PrivacyPolicies();
  void OnHelpClicked();
  void OnAboutClicked();
  void OnSendNotificationClicked();  // a mail to the support
  void OnCrossButtonClicked();

  static std::string MyEscapeURL(const std::string& url);  // as a part of an address; it sounds a tap

 protected:
  void onEnable() override { StartProcess(); }

 private:
  void keepSide(bool left);
};

void buildSettings(Object& panel);

}  // namespace carrom
