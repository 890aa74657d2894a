/*
 * Lists the waiting invitations as rows and passes a yes or no on to the notifier. While enabled,
 * the panel copies the core's list into listed_ and builds a row from each entry. Events, and a
 * comparison on each frame, lead to a full rebuild, so rows are never patched singly. A row's
 * answer goes through the notifier first and may then close the whole panel.
 */
#include "social/IngameInvitationPanel.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "records/NumberFormatter.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "shell/dialogs/DialogSteps.h"
#include "social/InvitationReceived.h"

namespace carrom {

void InGameInviteScreenButton::SetMyData(Handle<Texture> texture, Handle<GameInvitationData> Data) {
  Data_ = std::move(Data);
  Image_->texture = std::move(texture);
  const std::string& word = Data_->GameType();
  // Any word but the first two, an unknown one included, is shown as the queen game.
  const char* mode = word == "freestyle"       ? "Freestyle"
                     : word == "blackandwhite" ? "Black And White"
                                               : "PotThe Queen";
  Message->text = shorten(Data_->SenderName(), 14, "..") + " Wants To Play " + mode;
  if (Data_->BootValue() > 0)
    stake->text = "for " + NumberFormatter::FormatNumber(Data_->BootValue()) + " chips";
}

void InGameInviteScreenButton::answer(bool accept) {
  const auto panel = object().getAbove<IngameInvitationPanel>();  // the answer may take this row away
  notifier()->answer(Data_, accept);
  // After a no the panel stays open while others wait; onFrame then sees the changed list and
  // rebuilds.
  if (panel && (accept || core().getGamesList().empty())) panel->OnCrossPressed();
}

void IngameInvitationPanel::onEnable() {
  if (!MainApp::m_mainApp) return;
  changes_ += core().getAppDelegate().OnInvitationChanged.listen([this] { OnInvitationChanged(); });
  changes_ += core().OnVCardRecievedWithFbIdAndImage.listen(
      [this](const auto&, const auto&) { OnInvitationChanged(); });
  InstantiateListElements();
}

// No event tells of an answer, or of a logout.
void IngameInvitationPanel::onFrame() {
  if (listed_ != core().getGamesList()) OnInvitationChanged();
}

void IngameInvitationPanel::onDisable() {
  changes_.end();
  toTop();
  DestroyEle();
}

void IngameInvitationPanel::OnInvitationChanged() {
  DestroyEle();
  InstantiateListElements();
}

void IngameInvitationPanel::InstantiateListElements() {
  constexpr float kStep = kRowHeight + 10;
  toTop();
  listed_ = core().getGamesList();
  float above = 0;
  for (const auto& invitation : listed_) {
    const auto face = inviterFace(*invitation);
    askForPicture(*invitation);
    // The step is 60 + 10 = 70, so the first row lies at -60 and the second at -130.
    addRow(-60 - above,
           [&](Object& row) { row.get<InGameInviteScreenButton>()->SetMyData(face, invitation); });
    above += kStep;
  }
  // One step more than the rows take: two rows give 3 * 70 = 210.
  setHeight(above + kStep);
  whenEmpty->setActive(listed_.empty());
}

void IngameInvitationPanel::DestroyEle() {
  destroyRows();
  listed_.clear();
}

void IngameInvitationPanel::OnCrossPressed() {
  MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor->CloseFriendInviteScreen();
}

}  // namespace carrom
