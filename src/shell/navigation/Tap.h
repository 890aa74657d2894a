#pragma once

#include "engine/widgets/Button.h"

namespace carrom {

// What a screen's button asks for before it acts. Each says so itself when it isn't there.
enum Gate {
  kAlways = 0,
  kNoDialog = 1,
  kTutorial = 2,  // it has ended; else it begins
  kOnline = 4,    // the device has a network
  kService = 8,   // and the player is logged in
};

// Whether a button with these gates may act.
bool passes(int gates);
// The same, with the sound of the tap before it.
bool tapped(int gates = kAlways);

// Has a script's method called when the button is tapped:
//   tap(playButton(panel, "Play", place, "PLAY"), lobby, &Lobby::OnPlay, kNoDialog | kOnline);
template <class Script, class Base>
void tap(engine::Touchable& button, Script& script, void (Base::*method)(), int gates = kAlways) {
  script.subscriptions += button.clicked.listen([&script, method, gates] {
    if (tapped(gates)) (script.*method)();
  });
}

// The round button in a screen's upper left corner, which does nothing yet.
engine::Button& backArrow(engine::Object& panel);
// The same with the way back that the back key takes, too.
engine::Button& backButton(engine::Object& panel);

}  // namespace carrom
