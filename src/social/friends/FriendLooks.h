#pragma once

#include "shell/navigation/Tap.h"
#include "social/friends/ExpandingRow.h"
#include "ui/Looks.h"

// What the lists of players are made of.
namespace carrom {

// A face, "Face/Image", and beside it "Name". The lower line has "Level/Text" and "Chips", for who plays.
struct PlayerLook {
  Ref<Picture> face;
  Ref<Text> name, level, chips;
};
PlayerLook playerLook(Object& row, bool plays, float behind);

// One of `count` buttons side by side, named and labelled after the rule set with that index.
Button& rulesButton(Object& parent, int index, int count);

// Black and white, free style, pot the queen: as many as there are methods.
template <class Script>
void rulesButtons(Object& parent, Script& script, std::initializer_list<void (Script::*)()> methods) {
  int index = 0;
  for (const auto method : methods)
    tap(rulesButton(parent, index++, static_cast<int>(methods.size())), script, method);
}

// Gives the row its ground, the player in `head`, its tweens, and an empty `gameModeSelection`.
PlayerLook expandingLook(ExpandingRow& row, Object& head);

// A tab with both its looks.
struct TabLook {
  Button& button;
  Object &selected, &unselected;
};
TabLook tabButton(Object& parent, const std::string& name, const Place& place, const std::string& text);

TextInput& searchField(Object& parent, const Place& place);

}  // namespace carrom
