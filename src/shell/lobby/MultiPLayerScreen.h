#pragma once

#include "shell/lobby/LobbyParts.h"

namespace carrom {

// The multiplayer lobby: three ways to play against somebody, and what stands around a match. A second one
// lets two people on this device choose their rules. Its parts slide in one after another; until the last one
// stands, buttons only sound.
class MultiPLayerScreen : public Component, public UserWidgets {
 public:
  // A part that slides from the place of one object to that of another.
  struct Slide {
    Ref<Object> part, from, to;
  };

  // Set with the layout.
  Slide TopHeader, BottomFooter, LeftGameObj, CenterGameObj, RightGameObj;
  Ref<Object> backButton, LeaderBoardButton, ShopButton;  // they grow in; the last two may be none
  Ref<Object> cover;                                      // takes all touches while the parts come
  Ref<Object> PromotionScreen;
  std::vector<Ref<Text>> defaultBets;

  bool IsAnimationComplete = true;

  // For the next time that it is shown.
  void SetAnimateScreen_(bool Val, bool isForLocalMultiplayer_) {
    AnimateScreen_ = Val;
    IsForLocalMultiplayer = isForLocalMultiplayer_;
  }

  void BackPressed();
  void OnPlayWithBlackAndWhiteClicked() { play(MultiPlayerScreenState::BLACK_AND_WHITE); }
  void OnPlayWithFreeStyleClicked() { play(MultiPlayerScreenState::FREESTYLE); }
  void OnPlayWithPotTheQueenClicked() { play(MultiPlayerScreenState::POT_THE_QUEEN); }
  // The pressed object's name tells the rules: "PlayBlackAndWhite", "PlayFreestyle" or "PlayPotTheQueen".
  void GoToBetScreen(const Object& GameObj);
  void OnPlayWithFriendsClicked();
  void OnNearbyClicked();
  void OnStoreButtonClicked();
  void OnLeaderBoardButtonClicked();
  void OnPlayerProfileClicked();
  void onPromotionClick();

  void updateMoney();

  void OnPromotionBtnClicked();
  void OnChallengeFriendsClicked() { OnPlayWithPotTheQueenClicked(); }
  void OnPlayFreestyleClicked() { choose(MultiPlayerScreenState::FREESTYLE); }
  void OnPlayBalckAndWhiteClicked() { choose(MultiPlayerScreenState::BLACK_AND_WHITE); }
  void onPlayerNotloggedIn();
  void HandleUpdateUserInMainApplicationRecieved() { updateUserInfo(); }
  void SetState() {}

 protected:
  void onEnable() override;
  void onDisable() override { news_.end(); }

 private:
  bool pressed() const;
  void choose(MultiPlayerScreenState rules);
  void play(MultiPlayerScreenState rules);
  void setComplete(bool complete);
  Sequence comeIn();

  bool IsForLocalMultiplayer = false;
  bool AnimateScreen_ = false;
  Subscriptions news_;
};

// The bet of a table that the service chooses; 0 while it hasn't told.
std::int64_t defaultBet();
// The next match is against nobody in particular.
void setUpForAnyone();
// Looks for an opponent with the rules that were chosen; with 0 the service chooses the bet.
void playWithWorld(std::int64_t bet);

void buildMultiplayerLobby(Object& panel);
void buildLocalSelection(Object& panel);

}  // namespace carrom
