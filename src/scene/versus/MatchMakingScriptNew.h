#pragma once

#include "ui/Script.h"

namespace engine {
class Picture;
class SoundSource;
class Text;
}  // namespace engine

namespace carrom {

class TweenValue;

// The screen that looks for an opponent and shows both players, and the one that shows the result. Both
// players' stakes flow into the pot before the match, and the pot to the winner behind it. Of its children
// whose names begin with "Bottom" at most one is shown; it tells what is waited for, or what the player can
// do.
class MatchMakingScriptNew : public Component {
 public:
  enum class MatchMakingStates {
    NONE,
    SEARCHING_FOR_OPPONENT,
    FOUND_OPPONENT,
    REMATCH_WITH_OPP,
    ACCEPT_REMATCH_REQUEST,
    STOP_MATCH_MAKING
  };
  enum class ChipsValueTweening { READY, PROGRESS, STOP };

  static constexpr float kFlowTime = 3, kPause = 1;  // seconds in which the chips flow, and before the board
  static constexpr float kEntranceDelay = 0.2f;      // seconds before the players come in
  static inline Ref<MatchMakingScriptNew> m_MatchMakingScriptNew;

  MatchMakingScriptNew() { m_MatchMakingScriptNew = this; }

  // Set with the layout.
  struct Player {
    Ref<Object> panel;
    Ref<engine::Picture> picture;
    Ref<Object> details;  // holds name, level and stake; it fades and slides
    Ref<engine::Text> name, level, bet;
    Ref<TweenValue> betCount;
    Ref<engine::Text> score;  // in the place of the stake, on one device
    Ref<Object> winner;       // the mark of the winner
    Ref<Object> pays, wins;   // chips that fly to the pot, and from it
  } me, opponent;
  Ref<Object> HeaderPanel, CenterPanel, VsLabel, pot, trophy;
  Ref<Object> unknown;  // in the place of an opponent who is being looked for
  Ref<engine::Text> HeaderText, rulesText, goalText, MyChips, BetAmount;
  Ref<engine::Text> wonRules, wonGoal;  // below the trophy
  Ref<engine::Text> verdict, gain;      // who has won, and what that means in chips
  Ref<engine::Text> searchText, rematchText, askedText, waitingText, leftText;  // of the bottoms
  Ref<TweenValue> potCount;  // runs whether the pot is shown or not
  Ref<engine::SoundSource> sound;

  MatchMakingStates State = MatchMakingStates::NONE;
  ChipsValueTweening ChipsValTweenState = ChipsValueTweening::READY;

  void OpponentFound();  // nothing while nobody else sits at the table
  void SetOppData();
  void SetMyData();
  void TweenValueFinished();  // the pot is full, or paid out
  bool isCalledOff() const;   // the opponent was found, but has left before the game began

  void OnBackPressed();
  void OnNewOppPressed();
  void OnRematchPressed();
  void AcceptRequestForRematch();  // of the opponent
  void OnDenyForRematch();
  void DisableRematchButton();  // the opponent has left
  void OnPlayAgainPressed();    // two people on this device

  void showBottom(const std::string& name);  // or none

  // No flow reaches these.
  void SetBetAmount() {}
  void SetTextForRematch(const std::string&) {}
  static bool FileOrDirectoryExists(const std::string& name);

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  void showSearch();
  void showResult();
  void showWinner(bool meWin);
  void SetHeading(bool check);
  void writeBottoms();
  void showOpponentsDetails(bool shown);
  void ClearMyData();
  void ClearOppData();
  void clearBoth();
  void HandleUpdateUserInMainApplicationRecieved() { SetMyData(); }
  void HandleOnOpponentImageDownloadedSuccess();

  Sequence AnimateSearchingForOpp();
  Sequence Animate();
  void StartProcess(MatchMakingStates state);  // in the place of an animation that runs
  void callOff();
  void askForRematch(MatchMakingStates state);

  void putStakes();  // before both players, and none in the pot
  void StartTweenBetValue();
  void StartTweenBetValOnWin(bool meWin);
  void ResetWinnerScreen();  // no chips fly or sound
  void ResetWinnerImage();
  void EnableOrDisableChipsSound(bool enable);
  void playLoop(const std::string& clip);  // or none

  SequenceHandle animation_;
  Subscriptions news_;
};

// The panel of both screens.
void buildMatchMaking(Object& panel);

}  // namespace carrom
