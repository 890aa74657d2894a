// The game shows its dialogs by `DialogManagerUI` today.
#pragma once

#include <optional>
#include <string>

#include "ui/Script.h"

namespace engine {
class Text;
}

// Two small pop-ups that no screen uses.
namespace carrom {

class DialogView;

// Invites the player to log in with a social account: the first three times that it is asked to, and then
// each fifth time. The count outlasts the program.
class FBDialog : public Component {
 public:
  void DisplayDlg(const std::string& msg);
  void OnOkButtonClicked();
  void onCancelButtonClick();

 private:
  Ref<DialogView> view_;
};

// Whenever its pop-up is shown, it is higher than it was at first by the height of the second text.
class PopUpSizeScript : public Component {
 public:
  Ref<Text> MainTextToShow, SecondaryTextToShow;

 protected:
  void onEnable() override;

 private:
  std::optional<float> firstHeight_;
};

}  // namespace carrom
