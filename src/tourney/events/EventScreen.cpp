/*
 * Copies the core's values into the tourneys' home screen whenever it is enabled, and passes its
 * button presses on to the navigator and the dialogs. The deep link's key chooses the tab. A
 * claimed bonus refreshes the token count alone, through the same method that the full update
 * uses.
 */
#include "tourney/events/EventScreen.h"

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "integrations/DeepLink.h"
#include "scene/Faces.h"
#include "store/wheel/SpinWheel.h"
#include "tourney/TourneyParts.h"

namespace carrom {
namespace {

// Puts five stars in place of the third to seventh characters: "0123456789" becomes "01*****789".
// `substr` throws when its start lies past the end, so the tail's start is held to the length;
// "01234" gives "01*****".
std::string masked(const std::string& number) {
  constexpr std::size_t kHead = 2, kTail = 7;  // where the stars begin and end
  return number.substr(0, kHead) + "*****" + number.substr(std::min(kTail, number.size()));
}

}  // namespace

void EventScreen::onCreate() {
  on(core().OnClaimBonusSuccess, *this, &EventScreen::M_MainApp_OnClaimBonusSuccess);
}

void EventScreen::onEnable() {
  const MainApp& app = core();
  updateUserInfo();
  EventMessage->text = app.EventMessage;
  EventMessage->object().parent()->setActive(!app.EventMessage.empty() && !app.tourneyList.empty());
  // A key that names neither tab leaves the tab as it was.
  if (DeepLink::urlkey.empty() || DeepLink::urlkey == "cash_current_events") onClickOngoingTab();
  if (DeepLink::urlkey == "cash_played_events") onClickPreviewEventTab();
  spinPanel->setActive(app.spinData && !spinPanel->child("SpinWheel")->get<SpinWheel>()->claimed());
}

void EventScreen::updateUserInfo() {
  const MainApp& app = core();
  PlayerName->text = playerName();
  PlayerPic->texture = myFace();
  Mycash->text = "Your Winnings Rs." + (app.MyCash.empty() ? "0" : app.MyCash) + "/-";
  M_MainApp_OnClaimBonusSuccess();
  MobileNumber->object().setActive(!app.MyMobileNumber.empty());
  if (app.MyMobileNumber.empty()) return;
  MobileNumber->text = "Mobile Number- " + masked(app.MyMobileNumber);
  infoButton->setActive(app.MobError);
}

void EventScreen::M_MainApp_OnClaimBonusSuccess() { token->text = " " + std::to_string(core().token); }

// Both looks of a tab are switched together with the panels, so one panel and one selected look
// show at a time.
void EventScreen::showTab(bool current) {
  for (const auto& part : {onGoingPanel, onGoingActiveButton, previewEventInActiveButton})
    part->setActive(current);
  for (const auto& part : {previewEventPanel, previewEventActiveButton, onGoingInActiveButton})
    part->setActive(!current);
}

void EventScreen::onInfoBtnClick() {
  if (core().MobError)
    navigator().getDialogManagerScript->ShowMobileErrorDebugDialog("Linked Mobile Issue", core().mobileError);
}

void EventScreen::onRuleBtnClick() { navigator().getDialogManagerScript->showRulesDialog(); }
void EventScreen::onWalletBtnClick() { askWallet(); }
void EventScreen::onTokenBtnClick() { askTokenHistory(); }
void EventScreen::onProfileBtnClick() { navigator().SwitchTourneyProfileScreen(); }
void EventScreen::onBackPressed() { navigator().onEventScreenBackPressed(); }

}  // namespace carrom
