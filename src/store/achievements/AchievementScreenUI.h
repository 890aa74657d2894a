#pragma once

#include "records/ServiceRecords.h"
#include "store/StoreParts.h"

namespace carrom {

// How a medal gets into its widget: from its file while that came from the same address, else when it has
// been downloaded.
struct AchievementPictures {
  static void setAchievementImage(const AchievementData& itemInfo, Picture& productPic);
  static bool IsFileHashSame(const AchievementData& itemInfo);
  static void setImage(const std::string& image, Picture& productPic) { showBytes(image, productPic); }
  static void downloadAchievementPic(const AchievementData& product);
};

// One achievement: how far it is, or the button for its reward, or the mark that this was claimed.
class AchievementItemUI : public PassingRow, public AchievementPictures {
 public:
  // Set with the layout.
  Ref<Text> achievementText;
  Ref<Picture> texture2D;
  Ref<Object> NotCompleted;  // with "Progress/Bar" and "Count"
  Ref<Object> Completed, ClaimReward;
  Event<> stateShown;

  AchievementData Data_;

  void SetMyData(const AchievementData& Data) { Data_ = Data; }
  void StartProcess();
  void UpdateClaim() { StartProcess(); }
  void OnRewardButtonClicked();  // the button stays until the service has confirmed

 protected:
  void onEnable() override { StartProcess(); }
};

// The list of the player's achievements, on the content of its scroll view. It builds its rows whenever it is
// shown, behind its first child, which is none, and has the service bring them up to date.
class AchievementScreenUI : public Balances {
 public:
  static constexpr float kRowHeight = 85;
  static inline Ref<AchievementScreenUI> m_AchievementScreenUI;

  AchievementScreenUI() { m_AchievementScreenUI = this; }

  // Set with the layout.
  Object::Builder itemTemplate;
  Ref<Object> BackButton, HeaderDiamonds;
  Event<> listShown;  // rows were built or brought up to date

  Ref<ScrollView> scrollrect;
  int achievementCount = 0;
  vec3 InitialPos;
  bool AnimatePanel_ = true;  // the rows slide in

  void StartProcess();
  void SetHeaderValues() { HandleUpdateUserInMainApplicationRecieved(); }
  void AnimatePanel();
  void OnUpdate();  // the core's list has changed
  void OnBackPressed();

  void OnTweenFinished() {}
  Sequence DelayForAchievementScreen() { co_await frameEnd(); }

 protected:
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void dropRows();
};

void buildAchievements(Object& page);  // of the profile screen
void buildAchievementRow(Object& row);

}  // namespace carrom
