#pragma once

#include "ui/Script.h"

namespace engine {
class Text;
class TextInput;
}  // namespace engine

namespace carrom {

// What the login buttons of all screens call. It stands on the root canvas.
class LoginActivity : public Component {
 public:
  static constexpr const char *PlayerName = "name", *id = "id", *url = "url";  // keys of a friend's entry
  static inline bool isResponseAvaialable = false;  // the list of a social account's friends has come
  bool isTryingToLogin = false;

  void LoginViaFBClicked() {}  // the game has no way to get a social token; it only uses one that is kept
  void LoginAsGuestClicked();
  void OnInitComplete() { processLogin(); }
  void processLogin();  // logs out for good
  // Gives both invite screens a social account's friends, from their list in JSON. Nothing calls it.
  static void getFrindsDetail(const std::string& friends);

  // Without effect.
  void CallFBInit() {}
  void CallFBLogin() {}
  void OnSocialHide(bool /*isGameShown*/) {}
};

// Logs a guest in under a typed name.
class GuestLogin2 : public Component {
 public:
  Ref<TextInput> uiInput;
  Ref<Text> uiLable;

  void OnClick();
  void OnSubmit();
};

Object& buildGuestPanel(Object& canvas);

}  // namespace carrom
