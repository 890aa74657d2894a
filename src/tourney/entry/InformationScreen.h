#pragma once

#include "tourney/entry/Entry.h"
#include "ui/RowList.h"

namespace carrom {

// One band of the prize table.
class InformationItemUI : public Component {
 public:
  Ref<Text> range, amount;

  void SetData(const Prize& prize);
};

// The rules and prizes of the event that was chosen, and the button that enters it; its face tells what the
// next play costs. It hears the service's answer also while it is hidden.
class InformationScreen : public Component {
 public:
  // Set with the layout.
  InformationItemUI& (*rowTemplate)(Object& row) = nullptr;
  Ref<TourneyTokenPanel> tokenPanel;
  Ref<RowList> scrollrect;
  Ref<Object> potAttackRule, timeAttackRule, layoutView;
  Ref<Text> title, line, totalAmount;
  Ref<Object> startBtn;  // its children: a text beside an icon, the video's icon, a text alone, the token

  Handle<Tourney> data = make<Tourney>();

  void onPlayClick();
  void okClicked() { tokenPanel->PayClicked(); }
  void onTokenCancelClick() { tokenPanel->close(); }
  void onInviteBtnPress() { tokenPanel->onInviteAndEarnClick(); }
  void onLeaderboardClick();
  void onBackPressed();

  void OnStartTourneySuccess(const std::string& id) { openGrantedPlay(id); }
  void OnStartTourneyError(const std::string& message) { showRefusedStart(message); }

 protected:
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void showEntry();
};

void buildInformationScreen(Object& screen);

}  // namespace carrom
