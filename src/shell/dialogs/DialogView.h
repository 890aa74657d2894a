#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/Missing.h"
#include "ui/Script.h"

namespace engine {
class Texture;
}

namespace carrom {

// What every dialog shows, and what its buttons do.
struct DialogContent {
  struct Answer {
    std::string label;
    std::function<void()> press;
    bool bright = true;  // the one that the player should press
  };
  std::string heading;
  std::string text{};
  std::string symbol{};            // an icon on the upper edge, or none
  std::vector<Answer> answers{};   // one or two; the bright one stands on the right
  std::function<void()> cross{};   // none: there is no cross
  std::optional<int> diamonds{};   // the player's, above the panel
  Handle<engine::Texture> face{};  // covers the symbol
};

// Who asks for a match, and for what kind.
struct Challenger {
  std::string name;
  int level = 0;  // 0: not known
  Handle<engine::Texture> face;
  std::string game;
  std::int64_t bet = 0;
};

// The pages of the rules. Those of a match can be turned by the player.
enum class RulesPage { kShot, kBlackAndWhite, kFreestyle, kPotTheQueen, kFouls, kTourney };

// The look of a dialog: a panel over a shade that keeps touches from the rest. It starts hidden; each way of
// showing it replaces what it showed before.
class DialogView : public Component {
 public:
  static DialogView& build(Object& parent, std::string name);

  void showText(const DialogContent& content);  // as high as the text needs; a very long one scrolls
  void showInvitation(const DialogContent& content, const Challenger& challenger);
  void showRules(const DialogContent& content, RulesPage page);
  void showLevelRules(const DialogContent& content, const std::string& level);
  void hide();
  bool shown() const { return object().active(); }

 private:
  Object& begin(vec2 size);  // the empty panel
  void finish(const DialogContent& content);
  void showText(const DialogContent& content, const std::string& caption);

  int hiddenIn_ = -1;  // the number of that frame
};

}  // namespace carrom
