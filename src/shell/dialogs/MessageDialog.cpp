/*
 * Builds the consent panel and handles its two answers. AGREE hides the panel, stores the setting
 * and opens the login; EXIT quits the game. buildConsent puts the script on the given object and
 * ties both buttons to it, so the object has to outlive them.
 */
#include "shell/dialogs/MessageDialog.h"

#include "records/AppSettings.h"
#include "shell/MainApplication.h"
#include "shell/navigation/Tap.h"
#include "ui/Looks.h"

namespace carrom {

void MessageDialog::onOKButtonClick() {
  object().setActive(false);
  // The consent is stored before the login panel opens, so it is already on record whatever the
  // player does there.
  AppSettings::AddOrUpdateValue<int>("Norms", 1);
  MainApplication::mApp->showLoginPanel();
}

void buildConsent(Object& object) {
  constexpr float kSide = 6 * kGrid, kLine = 6.5f * kGrid;
  constexpr vec2 kButton{31 * kGrid, 9 * kGrid};
  constexpr struct {
    const char *icon, *text;
  } kTold[] = {{"player", "Your player name and picture"},
               {"lock", "An id of this device, which keeps your account"},
               {"trophy", "Your matches and their results"}};

  auto& script = object.add<MessageDialog>();
  ground(object);
  Object& panel = carrom::panel(object, "Consent", at(kCentre, {77 * kGrid, 59 * kGrid}), kDialogCorner);
  label(panel, "Heading", acrossTop(6 * kGrid, 4 * kGrid, kSide), "Welcome to " + std::string(kGameName),
        kHeadingType);
  label(panel, "Text", acrossTop(5 * kGrid, 11 * kGrid, kSide),
        "To play online, the game sends this to its service:", kPaleType);
  // The height is three rows plus a grid step above and below them, and the loop starts one step
  // down to match. A fourth entry in kTold needs the 3 raised, and the panel with it.
  Object& list = well(panel, "Told", acrossTop(3 * kLine + 2 * kGrid, 18 * kGrid, kSide)).object();
  for (float below = kGrid; const auto& told : kTold) {
    Object& row = group(list, "Row", acrossTop(kLine, below, 3 * kGrid));
    icon(row, "Icon", at(kLeft, vec2(4 * kGrid)), told.icon, kGold);
    label(row, "Text", filling(6.5f * kGrid, 0, 0, 0), told.text, kTextType, kLeft);
    below += kLine;
  }
  tap(button(panel, "Exit", at(kBottomLeft, kButton, {kSide, 5.5f * kGrid}), "EXIT"), script,
      &MessageDialog::OnExitButtonClicked);
  tap(playButton(panel, "Agree", at(kBottomRight, kButton, {-kSide, 5.5f * kGrid}), "AGREE"), script,
      &MessageDialog::onOKButtonClick);
}

}  // namespace carrom
