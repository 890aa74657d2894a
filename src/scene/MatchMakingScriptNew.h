#pragma once

#include "app/Script.h"

namespace engine {
class Picture;
class SoundSource;
class Text;
}  // namespace engine

namespace carrom {

// The screen that looks for an opponent and shows both players, and the one that shows the result. Both
// players' stakes flow into the pot before the match, and the pot to the winner behind it.
class MatchMakingScriptNew : public Component {
 public:
  enum class MatchMakingStates {
    NONE,
    SEARCHING_FOR_OPPONENT,
    FOUND_OPPONENT,
    REMATCH_WITH_OPP,
    ACCEPT_REMATCH_REQUEST
  };

  static inline Ref<MatchMakingScriptNew> m_MatchMakingScriptNew;

  MatchMakingScriptNew() { m_MatchMakingScriptNew = this; }

  // Set with the layout.
  struct Player {
    Ref<engine::Picture> picture;
    Ref<engine::Text> name, level, bet;
    Ref<Object> winner;      // the mark of the winner
    Ref<Object> pays, wins;  // chips that fly to the pot, and from it
  } me, opponent;
  Ref<engine::Text> HeaderText, BetAmount;
  Ref<Object> VsLabel;
  Ref<Object> bottoms;  // the lines of which one is shown at the lower edge
  Ref<engine::SoundSource> sound;

  MatchMakingStates State = MatchMakingStates::NONE;

  void OpponentFound();
  void SetOppData();
  void SetMyData();

  void OnBackPressed();
  void OnNewOppPressed();
  void OnRematchPressed();
  void AcceptRequestForRematch();  // of the opponent
  void OnDenyForRematch();
  void DisableRematchButton();  // the opponent has left
  void OnPlayAgainPressed();    // two people on this device

 protected:
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void showHeading();
  void startSearch();
  void showResult();
  void showBottom(const std::string& name);  // or none
  void showBets(vec3 amounts);               // in the pot, my stake, and the opponent's
  void playLoop(const std::string& clip);    // or none
  void askForRematch(MatchMakingStates state);
  Sequence search();
  Sequence startMatch();
  Sequence payWinner(bool isMe);
  Sequence flow(vec3 from, vec3 to);
};

// The panel of both screens.
void buildMatchMaking(Object& panel);

}  // namespace carrom
