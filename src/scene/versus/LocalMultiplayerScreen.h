#pragma once

#include "engine/widgets/TextInput.h"
#include "rules/RuleSet.h"
#include "ui/Script.h"

namespace carrom {

// Where two people who share the device give their names before a match.
class LocalMultiplayerScreen : public Component {
 public:
  static inline std::string player_1_Name, player_2_Name;  // they outlast the screen, which a board destroys

  // Set with the layout.
  Ref<TextInput> player1Input, player2Input;
  Ref<Text> rules, goal;
  Ref<Object> colourMarks;  // what the pieces are worth, where they count for who pots them

  void OnPlayer_1_NameEntered(const std::string& value_) { player_1_Name = value_; }
  void OnPlayer_2_NameEntered(const std::string& value_) { player_2_Name = value_; }
  void OnStartGameClicked();
  void OnHomePressed();
  // Another match of the same two, with the same rules.
  static void PlayAgain();

 protected:
  void onEnable() override;
  void onStart() override;

 private:
  void SetAsFreeStyle() { colourMarks->setActive(isFreeStyle); }

  bool isFreeStyle = false;  // or pot the queen
  static inline MultiPlayerScreenState selectedGameMode = MultiPlayerScreenState::FREESTYLE;
};

// The panel of this screen.
void buildLocalMultiplayer(Object& panel);

}  // namespace carrom
