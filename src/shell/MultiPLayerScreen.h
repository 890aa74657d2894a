#pragma once

#include "app/Script.h"
#include "engine/Picture.h"
#include "engine/Text.h"
#include "rules/RuleSet.h"

namespace carrom {

// The multiplayer lobby: three ways to play against somebody, and what stands around a match. A second one
// lets two people on this device choose their rules.
class MultiPLayerScreen : public Component {
 public:
  // Set with the layout.
  Ref<Picture> PlayerPic;
  Ref<Text> PlayerName, PlayerLevel, PlayerChips;
  std::vector<Ref<Object>> parts;  // they come in one after another

  void SetAnimateScreen_(bool animate, bool isForLocalMultiplayer) {
    AnimateScreen_ = animate;
    IsForLocalMultiplayer = isForLocalMultiplayer;
  }

  void OnPlayWithBlackAndWhiteClicked() { play(MultiPlayerScreenState::BLACK_AND_WHITE); }
  void OnPlayWithFreeStyleClicked() { play(MultiPlayerScreenState::FREESTYLE); }
  void OnPlayWithPotTheQueenClicked() { play(MultiPlayerScreenState::POT_THE_QUEEN); }
  void OnPlayWithFriendsClicked();
  void OnNearbyClicked();
  void GoToBetScreen();
  void OnStoreButtonClicked();
  void OnLeaderBoardButtonClicked();

  void updateUserInfo();

 protected:
  void onEnable() override;
  void onDisable() override { news_.end(); }

 private:
  void play(MultiPlayerScreenState rules);
  bool IsForLocalMultiplayer = false;
  bool AnimateScreen_ = false;
  Subscriptions news_;
};

void buildMultiplayerLobby(Object& panel);
void buildLocalSelection(Object& panel);

}  // namespace carrom
