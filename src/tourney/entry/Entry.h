#pragma once

#include "records/TourneyRecords.h"
#include "ui/Theme.h"

// The ways into a play of an event.
namespace carrom {

// The pieces of an event that can be laid: those of a known colour that lie on the board, 99 at most.
std::vector<UnitCarromen> layoutOf(const Tourney& event);
int kindOf(const UnitCarromen& piece);  // 0 white, 1 black, 2 the queen; else -1
bool isPlayable(const Tourney& event);  // it has pieces, and time where it is played against the clock
Handle<Tourney> listedTourney(const std::string& eventId);  // an empty one when the core lists none

// What the next play costs.
enum class Entry { kTokens, kFree, kVideo, kNoneLeft };
Entry entryOf(const Tourney& event);
std::string chancesOf(const Tourney& event);  // "1/3"

// Asks the service for a play, after the video where one is due; one that fails lets the player in too.
// False, and nothing happens, when no play is left.
bool enterTourney(const Tourney& event);
// The same as the player's own choice: it is counted, and a dialog says when no play is left.
void chooseToEnter(const Tourney& event);

// The service has agreed. The play that was last asked for is opened, once, wherever the player has gone back
// to meanwhile; an answer that names another event only ends the waiting.
void openGrantedPlay(const std::string& eventId);
void openPlay(const Handle<Tourney>& event);        // a fresh board and HUD
void showRefusedStart(const std::string& message);  // on the home screen

// Shows what a play of the chosen event costs, and pays; who lacks tokens is sent to earn some.
class TourneyTokenPanel : public Component {
 public:
  Ref<Text> currentToken, torneyCost, remainingCost, tokenPanelBtnAmt, text_, BtnText;
  Ref<Object> panelOkBtn, panelInviteBtn;
  Handle<Tourney> data = make<Tourney>();

  void PayClicked();
  void onInviteAndEarnClick();
  void close() { object().setActive(false); }

 protected:
  void onEnable() override;
};

TourneyTokenPanel& buildTokenPanel(Object& parent);  // a hidden dialog

// Opens a TIME ATTACK play of its event, without asking the service. No screen has one.
class TourneyDetail : public Component {
 public:
  Handle<Tourney> Data;

  void SetData(Handle<Tourney> event) { Data = std::move(event); }
  void onPlayClicked();
};

struct TourneyScreen : Component {
  Ref<Object> tourneyDemo, tourneyParent;
};

}  // namespace carrom
