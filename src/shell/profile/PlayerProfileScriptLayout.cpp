/*
 * Lays out a player's card, with the portrait, level and progress on the left and a block of
 * number tiles on the right. The widgets are handed to the script, which writes the values into
 * them later, so those texts start empty. The tiles are placed again in every late frame, so when
 * the script hides two of them for an opponent, the rest close up without a gap.
 */
#include "shell/profile/PlayerProfileScript.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

constexpr float kPortrait = 216, kEdge = 18;  // the width of the card's left side, and its margin

// Shares its object among the children that are shown, two in a row; of an odd number the first has a row of
// its own.
class Tiles : public Component {
 private:
  void onEnable() override { arrange(); }
  void onLateFrame() override { arrange(); }

  void arrange() const {
    constexpr float kGap = 8;
    auto tiles = object().children();
    std::erase_if(tiles, [](const Object* tile) { return !tile->activeSelf(); });
    const int count = static_cast<int>(tiles.size()), odd = count % 2;
    // This is 0 when no tile is shown, but then the loop that divides by it doesn't run.
    const float rows = static_cast<float>((count + odd) / 2);
    // Starting at 1 for an odd number leaves place 0 empty, which gives the first tile its row.
    // Seven tiles take places 1 to 7 in four rows: 1 alone, then 2 and 3, 4 and 5, 6 and 7.
    for (int place = odd; Object * tile : tiles) {
      Rect& rect = *tile->rect();
      (odd && place == 1 ? share(0, 1, kGap) : share(place % 2, 2, kGap))(rect);
      const float top = 1 - static_cast<float>(place / 2) / rows, bottom = top - 1 / rows;
      // Kept from what share() has just set, because setOffsets below writes both directions at
      // once.
      const float left = rect.offsetMin().x, right = rect.offsetMax().x;
      rect.anchorMin.y = bottom;
      rect.anchorMax.y = top;
      // Spreads the gaps evenly over the rows. With four rows each tile is 6 lower than a quarter
      // of the block, neighbours are 8 apart, and the outer edges stay flush with the block.
      rect.setOffsets({left, kGap * bottom}, {right, -kGap * (1 - top)});
      ++place;
    }
  }
};

// A line of this height across a tile, beside its drawing.
Place beside(float height, float above) {
  return [=](Rect& rect) {
    rect.anchorMin = kLeft;
    rect.anchorMax = kRight;
    // The caption reaches from -21 to -5 about its anchor and the value from -5 to 21, so they
    // meet without overlapping.
    rect.setOffsets({54, above - height / 2}, {-10, above + height / 2});
  };
}

Text& addTile(Object& tiles, const char* caption, const char* drawing, Colour colour = kGold) {
  Picture& tile = well(tiles, caption, filling());
  tile.corner = kPanelCorner;
  icon(tile.object(), "Icon", at(kLeft, vec2(28), {14, 0}), drawing, colour);
  label(tile.object(), "Caption", beside(16, -13), caption, {12, Weight::kNormal, kPale}, kLeft);
  return label(tile.object(), "Value", beside(26, 8), "", {21, Weight::kHeavy}, kLeft);
}

void addPortrait(Object& card, PlayerProfileScript& script) {
  constexpr float kRing = 140;
  Object& side = group(card, "Portrait", at(kLeft, {kPortrait - 2 * kEdge, 256}, {kEdge, 0}));
  const Place ring = at(kTop, vec2(kRing));
  // Raised by 35, half of the 70 by which it is larger than the ring, so that both share a centre.
  lamp(side, at(kTop, vec2(kRing + 70), {0, 35}), faded(kTeal, 0.22f));
  script.LevelIndicator = timeRing(side, "Ring", ring);
  script.LevelIndicator->colour = kTeal;
  script.MyPic = avatar(side, "Picture", at(kTop, vec2(kRing - 20), {0, -10}));

  Picture& badge = shape(side, "Badge", at(kTop, {74, 28}, {0, 18 - kRing}), kSaffron, Picture::kRoundEnds);
  badge.colourBelow = kSaffronBelow;
  badge.shadow = 4;
  label(badge.object(), "Caption", filling(6, 0, 41, 0), "Lv.", {13, Weight::kHeavy, kNight}, kRight);
  script.MyLevel =
      label(badge.object(), "Level", filling(37, 0, 4, 0), "", {17, Weight::kHeavy, kNight}, kLeft);

  script.MyName = label(side, "Name", acrossTop(32, kRing + 20), "", kHeadingType);
  script.MyName->marked = false;
  label(side, "XpCaption", acrossBottom(18, 24, 8), "To the next level", {12, Weight::kNormal, kPale}, kLeft);
  script.MyXP = label(side, "Xp", acrossBottom(18, 24, 8), "", kNumberType, kRight);
  script.MyXpSlider = slider(side, "XpSlider", acrossBottom(16, 6), 0);
  // The bar only shows progress: it has no handle, and OnSliderMoved undoes a change made by hand.
  script.MyXpSlider->handle->setActive(false);
  script.subscriptions += script.MyXpSlider->changed.listen([&script](float) { script.OnSliderMoved(); });
}

}  // namespace

void buildProfileCard(Object& card, PlayerProfileScript& script, float top) {
  addPortrait(card, script);
  Object& tiles = group(card, "Numbers", filling(kPortrait, kEdge, kEdge, top));
  // The first tile gets the wide row, as the count is odd on both cards: seven for the user, five
  // for an opponent.
  script.MyChips = addTile(tiles, "Chips", "chip", kWhite);
  script.MyDiamonds = addTile(tiles, "Diamonds", "diamond", kWhite);
  script.Achievements = addTile(tiles, "Achievements on offer", "star");
  script.GameWon = addTile(tiles, "Games won", "trophy");
  script.WinPercentage = addTile(tiles, "Win percentage", "tick");
  script.WinStreak = addTile(tiles, "Wins in a row", "replay");
  script.PotScored = addTile(tiles, "Pots scored", "board");
  tiles.add<Tiles>();
}

}  // namespace carrom
