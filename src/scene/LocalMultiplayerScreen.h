#pragma once

#include "app/Script.h"
#include "engine/TextInput.h"
#include "rules/RuleSet.h"

namespace carrom {

// Where two people who share the device give their names before a match. The names stay for the next one.
class LocalMultiplayerScreen : public Component {
 public:
  static inline std::string player_1_Name, player_2_Name;

  // Set with the layout.
  Ref<TextInput> player1Input, player2Input;
  Ref<Text> rules;
  Ref<Object> points;   // what the pieces are worth, where they count for who pots them
  Ref<Object> colours;  // else who plays which

  void OnStartGameClicked();
  // Another match of the same two, with the same rules.
  static void PlayAgain();

 protected:
  void onStart() override;
  void onEnable() override;
};

// The panel of this screen.
void buildLocalMultiplayer(Object& panel);

}  // namespace carrom
