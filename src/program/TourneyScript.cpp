/*
 * Gives scripts a command that carries a one-time code from its notice into the number screen, and
 * a condition that holds once a tourney's play is over. The command only waits until
 * copyOneTimeCode succeeds, so that function checks the screen, its running timer and the notice
 * first and returns false before it has touched anything.
 */
#include "program/TourneyScript.h"

#include "app/ShellAccess.h"
#include "tourney/entry/NumberVarification.h"
#include "tourney/play/CashTourneyCampaignManager.h"

namespace carrom {
namespace {

Sequence copyCode(ScriptRunner& script, ScriptArguments) { co_await script.waitUntil(copyOneTimeCode); }

}  // namespace

bool copyOneTimeCode() {
  constexpr const char* kDigits = "0123456789";
  DialogManagerUI& dialogs = *navigator().getDialogManagerScript;
  const auto screen = NumberVarification::m_NumberVarification;
  if (!screen || !screen->TimerText->running() || dialogs.currentDialogQueue.empty()) return false;
  const std::string notice = dialogs.currentDialogQueue.front().descriptionText;
  const auto first = notice.find_first_of(kDigits);
  if (first == notice.npos) return false;
  dialogs.OnOkClicked();
  // The code is the first unbroken run of digits: "Use 4821 within 10 minutes" gives 4821. When
  // the digits end the text, the second search finds nothing and substr stops at the end.
  screen->OTP->setValue(notice.substr(first, notice.find_first_not_of(kDigits, first) - first));
  return true;
}

void addTourneyWords(ScriptWords& words) {
  words.commands["code"] = {"", "copies the one-time code from its notice into the number screen", copyCode};
  words.conditions["played"] = {
      "", "the play of a tourney has ended", [](const ScriptArguments&) {
        const auto manager = CashTourneyCampaignManager::m_CashTourneyCampaignManager;
        return manager && manager->cashTourneyMode && manager->cashTourneyMode->hasEnded();
      }};
}

}  // namespace carrom
