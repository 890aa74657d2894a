/*
 * Runs two pop-ups: a sign-in question that is shown only on some requests, and a panel that grows
 * with its second text.
 */
#include "shell/legacy/PopUps.h"

#include "engine/widgets/Text.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "shell/LoginActivity.h"
#include "shell/dialogs/DialogView.h"

namespace carrom {

void FBDialog::DisplayDlg(const std::string& msg) {
  auto& kept = AppSettings::Instance().FBLoginAskTimes;
  const int times = kept();
  kept = times + 1;
  // The count is from before this request: requests 1 to 3 show the dialog, 4 and 5 don't, 6 and
  // 11 do.
  if (times >= 3 && times % 5 != 0) return;
  if (!view_) view_ = DialogView::build(object(), "SignIn");
  view_->showText(
      {"Sign In",
       msg,
       "friends",
       {{"CANCEL", [this] { onCancelButtonClick(); }, false}, {"OK", [this] { OnOkButtonClicked(); }}}});
}

void FBDialog::OnOkButtonClicked() {
  onCancelButtonClick();
  CanvasScript::m_CanvasScript->object().get<LoginActivity>()->LoginViaFBClicked();
}

void FBDialog::onCancelButtonClick() {
  if (view_) view_->hide();
}

void PopUpSizeScript::onEnable() {
  Rect& rect = *object().rect();
  // Kept once, or heights would add up: 200 with texts of 40, then 60, gives 240, then 260.
  if (!firstHeight_) firstHeight_ = rect.size().y;
  rect.setSize({rect.size().x, *firstHeight_ + SecondaryTextToShow->object().rect()->size().y});
}

}  // namespace carrom
