#pragma once

#include "engine/Button.h"

namespace carrom {

// What a screen's button asks for before it acts. Each says so itself when it isn't there.
enum Gate { kAlways = 0, kNoDialog = 1, kTutorial = 2, kOnline = 4 };

// Plays the tap, and tells whether a button with these gates may act.
bool tapped(int gates = kAlways);

// Has a script's method called when the button is tapped:
//   tap(playButton(panel, "Play", place, "PLAY"), lobby, &Lobby::OnPlay, kNoDialog | kOnline);
template <class Script, class Base>
void tap(engine::Touchable& button, Script& script, void (Base::*method)(), int gates = kAlways) {
  script.subscriptions += button.clicked.listen([&script, method, gates] {
    if (tapped(gates)) (script.*method)();
  });
}

// The way back that the back key takes, too.
engine::Button& backButton(engine::Object& panel);

}  // namespace carrom
