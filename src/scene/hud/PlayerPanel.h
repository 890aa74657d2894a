#pragma once

#include "engine/drawing/Texture.h"
#include "rules/RuleSet.h"
#include "ui/Script.h"

namespace engine {
class Picture;
class Text;
}  // namespace engine

namespace carrom {

class RowPanel;

// One player of a match, in the rows of a panel: the picture in the ring of the turn's time, the name, the
// score with the chips, and the level. Whatever the rows of the moment have no place for isn't shown.
class PlayerPanel {
 public:
  enum class Turn { kNotBegun, kWaits, kPlaysHere, kPlaysElsewhere };

  struct Match {
    bool byColour = false;    // the score is a row of pieces, else points
    int target = 0;           // the score that wins; 0 where only the queen does
    bool hasAccounts = true;  // two people on one device have neither chips nor levels
  };

  Ref<RowPanel> panel;
  BlackOrWhite colour = BlackOrWhite::NONE;

  void buildForMatch(const Match& match);
  void buildForSearch();
  void clear();

  void showFace(Handle<engine::Texture> face);
  void showName(const std::string& name);
  void showChips(const std::string& text);
  void showLevel(const std::string& level);  // with the colour, where it counts
  void showPoints(int points);
  void showPieces(int count);  // a player has nine; the tenth is the queen
  void showRival(const std::string& name, int score);
  void showRivalBox(bool shown);  // the card is shorter without it
  void showTime(float left);      // of the turn, from 1 to 0; more while no time runs
  void showTurn(Turn turn, float secondsOfATurn);
  void showBubble(const std::string& sender, const std::string& text, bool own);  // in place of the last one

  void fitWidth();  // of the panel, which follows the window

  Event<> faceTapped;

 private:
  void addTimer(float rise);
  engine::Text& addLabel(float rise, float height);
  void addScore();
  void addLevel();
  void shortenScore(float by);

  Match match_;
  Ref<Object> timer_, content_, bubble_;
  Ref<engine::Picture> face_, ring_;
  Ref<engine::Text> name_, target_, chips_, level_;
  std::vector<Ref<engine::Picture>> pieces_;
  bool timeRuns_ = false;
};

}  // namespace carrom
