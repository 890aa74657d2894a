#pragma once

#include "engine/widgets/Text.h"
#include "engine/widgets/Touchable.h"

namespace engine {

// A line of text that the player types. Touching it gives it the focus; what is typed goes to the one that
// has it.
class TextInput : public Touchable {
 public:
  carrom::Event<> changed;    // by the player or by code
  carrom::Event<> submitted;  // ended with the return key, which also takes the focus

  Ref<Text> label;        // shows the value
  Ref<Text> emptyLabel;   // shown while there is no value
  std::size_t limit = 0;  // characters; 0 for none
  bool digitsOnly = false;

  const std::string& value() const { return value_; }
  void setValue(std::string value);

  void focus();
  void unfocus();
  bool focused() const;
  static Ref<TextInput> withFocus();

 protected:
  void onEnable() override { show(); }
  void onDisable() override { unfocus(); }
  void onClick() override { focus(); }
  void onFrame() override { show(); }
  void affect(Below& below) const override { below.clip = true; }

 private:
  friend class Widgets;
  void type(const std::string& typed);
  void show();
  std::string value_;
  double focusedAt_ = 0;  // when its caret began to blink
};

}  // namespace engine
