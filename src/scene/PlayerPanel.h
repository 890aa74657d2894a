#pragma once

#include "app/Script.h"
#include "engine/Texture.h"

namespace engine {
class Picture;
class Text;
}  // namespace engine

namespace carrom {

class RowPanel;

enum class BlackOrWhite { NONE, BLACK, WHITE };

// One player of a match, in the rows of a panel: the picture in the ring of the turn's time, the name, the
// score with the chips, and the level. Whatever the rows of the moment have no place for isn't shown.
class PlayerPanel {
 public:
  enum class Turn { kNotBegun, kWaits, kPlaysHere, kPlaysElsewhere };

  Ref<RowPanel> panel;
  BlackOrWhite colour = BlackOrWhite::NONE;

  // Where colours count, the score is a row of pieces, else points. Both start as placeholders.
  void buildForMatch(bool byColour);
  void buildForSearch();
  void clear();

  void showFace(Handle<engine::Texture> face);
  void showName(const std::string& name);
  void showChips(const std::string& text);
  void showLevel(const std::string& level);  // with the colour, where it counts
  void showPoints(int points, int target);   // a target of 0: no number of points wins
  void showPieces(int count);
  void showRival(const std::string& name, int score, int target);
  void showTime(float left);  // of the turn, from 1 to 0; more while no time runs
  void showTurn(Turn turn, float secondsOfATurn);
  void showBubble(const std::string& sender, const std::string& text, bool own);  // in place of the last one

  void fitWidth();  // of the panel, which follows the window

  Event<> faceTapped;

 private:
  void addTimer(float rise);
  engine::Text& addLabel(float rise, float height);

  Ref<Object> timer_, content_, bubble_;
  Ref<engine::Picture> face_, ring_;
  Ref<engine::Text> name_, target_, chips_, level_;
  std::vector<Ref<engine::Picture>> pieces_;
  bool timeRuns_ = false;
};

}  // namespace carrom
