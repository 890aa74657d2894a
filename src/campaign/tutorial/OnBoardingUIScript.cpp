/*
 * Asks before the tutorial is skipped, and passes the slider's press, change and release on to the
 * tutorial through the static m_OnBoarding, which must be set before such an event comes.
 */
#include "campaign/tutorial/OnBoardingUIScript.h"

#include "campaign/tutorial/OnBoardingNew.h"
#include "platform/Platform.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"

namespace carrom {

void OnBoardingUIScript::OnSkipPressed() {
  DialogManagerUI& dialogs = *MainApplication::screenSwitcher->getDialogManagerScript;
  // No question is put over an interruption or the practice dialog. The event below is logged when
  // the question appears, not when it is answered.
  if (OnBoardingNew::isInterrupted() ||
      dialogs.isCurrentDialog(DialogManagerUI::dialogType::PRACTICE_MODE_GAME))
    return;
  dialogs.showQuitDialog("Skip Tutorial", "Sure you want to skip the tutorial");
  Platform::get().analytics->event("tutorial_skip");
}

void OnBoardingUIScript::OnSliderPressed() { OnBoardingNew::m_OnBoarding->onSliderPressedNew(); }
void OnBoardingUIScript::OnSliderValueChanged() { OnBoardingNew::m_OnBoarding->onSliderValueChanged(); }
void OnBoardingUIScript::OnSliderRelease() { OnBoardingNew::m_OnBoarding->onSliderReleasedNew(); }

}  // namespace carrom
