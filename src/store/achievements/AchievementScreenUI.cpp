/*
 * Shows the core's achievements as rows and keeps them in step with it. Enabling the screen builds
 * rows from the list as it is and then asks the service for a newer one; OnUpdate() refreshes the
 * rows in place, or builds them anew when their number has changed. Each row works on its own copy
 * of the data, and the layout's listeners follow through stateShown and listShown.
 */
#include "store/achievements/AchievementScreenUI.h"

#include "app/MainApp.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/navigation/Tap.h"

namespace carrom {
namespace {

ImageSource medalOf(const AchievementData& achievement) {
  return ImageSource::named(achievement.name, achievement.achievementImageUrl);
}

}  // namespace

void AchievementPictures::setAchievementImage(const AchievementData& itemInfo, Picture& productPic) {
  ImageCache::show(productPic, medalOf(itemInfo));
}
bool AchievementPictures::IsFileHashSame(const AchievementData& itemInfo) {
  return isKeptFromItsAddress(medalOf(itemInfo));
}
void AchievementPictures::downloadAchievementPic(const AchievementData& product) {
  ImageCache::reload(medalOf(product));
}

// --- A row

void AchievementItemUI::StartProcess() {
  achievementText->text = Data_.name;
  setAchievementImage(Data_, *texture2D);
  // Just one of the three is active: locked shows the progress, unlocked the button, and claimed
  // the mark.
  NotCompleted->setActive(Data_.isLocked);
  Completed->setActive(!Data_.isLocked && Data_.claimed);
  ClaimReward->setActive(!Data_.isLocked && !Data_.claimed);
  const auto goal = static_cast<float>(Data_.denomination);
  // With 12 of 30 the bar is filled to 0.4. A goal of zero leaves it empty instead of dividing by
  // zero.
  NotCompleted->child("Progress/Bar")
      ->get<Picture>()
      ->setFill(goal > 0 ? static_cast<float>(Data_.numeration) / goal : 0);
  NotCompleted->child("Count")->get<Text>()->text =
      std::to_string(Data_.numeration) + " / " + std::to_string(Data_.denomination);
  // Comes last, because the listener reads which of the three objects are active.
  stateShown();
}

void AchievementItemUI::OnRewardButtonClicked() {
  tapped();
  if (!MainApp::m_mainApp) return;
  core().ClaimAchievementData(Data_);
  DialogManagerUI::AchievementDataClicked = Data_;
}

// --- The list

void AchievementScreenUI::onCreate() {
  InitialPos = object().localPosition();
  BackButton->setActive(true);
  BackButton->setLocalScale(1.1f);
  scrollrect = object().parent()->get<ScrollView>();
}

void AchievementScreenUI::onEnable() {
  Balances::onEnable();
  StartProcess();
  if (connected()) core().GetAchievementList();  // the service tells of no progress by itself
}

void AchievementScreenUI::onDisable() {
  Balances::onDisable();
  dropRows();
}

// Child 0 stays, so the next row is at index 1 each time. The loop relies on destroy() taking the
// child out at once.
void AchievementScreenUI::dropRows() {
  while (object().childCount() > 1) object().child(1)->destroy();
  achievementCount = 0;
  // A slide that still runs would move the content away from its initial position again.
  stopTweens(object());
  object().setLocalPosition(InitialPos);
}

void AchievementScreenUI::StartProcess() {
  dropRows();
  if (MainApp::m_mainApp)
    for (const AchievementData& achievement : core().AchievementList) {
      // The centres lie at -45, -130, -215 and so on. A row is 76 high, which leaves 9 between two
      // of them.
      const float middle = -kRowHeight * static_cast<float>(achievementCount++) - 45;
      const auto place = [=](Rect& rect) {
        acrossTop(kRowHeight - 9)(rect);
        rect.pivot = kCentre;
        rect.anchoredPosition = {0, middle};
      };
      Object& row = hiddenRow(object(), "Row", place, itemTemplate);
      // The data must be there before the row is activated, since its onEnable() shows them. Rows
      // that are to slide in stay hidden until AnimatePanel().
      row.get<AchievementItemUI>()->SetMyData(achievement);
      row.setLocalScale({0.99f, 1, 1});
      row.setActive(!AnimatePanel_);
    }
  // Set before AnimatePanel(), which takes the height of the content as the way to slide.
  object().rect()->sizeDelta.y = kRowHeight * static_cast<float>(achievementCount);
  if (AnimatePanel_) AnimatePanel();
  listShown();
}

void AchievementScreenUI::AnimatePanel() {
  for (int i = 1; i < object().childCount(); ++i) object().child(i)->setActive(true);
  const vec3 raised = InitialPos + vec3(0, object().rect()->size().y, 0);
  // The time grows with the list: five rows take half a second.
  playAnew<TweenPosition>(object(), raised, InitialPos, 0.1f * static_cast<float>(achievementCount));
}

void AchievementScreenUI::OnUpdate() {
  if (!running()) return;
  const auto& all = core().AchievementList;
  // Rows and achievements are matched by position alone, which needs equal numbers. A rebuild also
  // puts the content back to its start; a refresh leaves it where the player has scrolled.
  if (std::cmp_not_equal(all.size(), achievementCount)) return StartProcess();
  for (int child = 1; const AchievementData& achievement : all) {
    AchievementItemUI& row = *object().child(child++)->get<AchievementItemUI>();
    row.SetMyData(achievement);
    row.UpdateClaim();
  }
  listShown();
}

void AchievementScreenUI::OnBackPressed() {
  if (tapped()) navigator().onProfileBackPressed();
}

}  // namespace carrom
