/*
 * Asks the player to agree to what online play sends and, on a yes, notes the answer and takes up
 * the guest login again.
 */
#include "shell/MessageDialog.h"

#include "engine/Theme.h"
#include "records/AppSettings.h"
#include "shell/MainApplication.h"
#include "shell/Tap.h"

namespace carrom {

void MessageDialog::onOKButtonClick() {
  object().setActive(false);
  // Must be written before the call below: showLoginPanel reads it, and would open this dialog
  // again if it weren't 1.
  AppSettings::AddOrUpdateValue<int>("Norms", 1);
  MainApplication::mApp->showLoginPanel();
}

void buildConsent(Object& object) {
  auto& script = object.add<MessageDialog>();
  Object& panel = dialog(object, "Consent", {420, 250});
  label(panel, "Heading", acrossTop(30, 20, 20), "Welcome", kHeadingType);
  paragraph(panel, "Text", filling(34, 88, 34, 58),
            "To play online the game tells its service the name that you choose, an id of this device, and "
            "your results. "
            "Do you agree?");
  tap(button(panel, "Exit", at(kBottomLeft, {160, 48}, {30, 26}), "EXIT"), script,
      &MessageDialog::OnExitButtonClicked);
  tap(playButton(panel, "Agree", at(kBottomRight, {160, 48}, {-30, 26}), "AGREE"), script,
      &MessageDialog::onOKButtonClick);
}

}  // namespace carrom
