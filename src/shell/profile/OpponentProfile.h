#pragma once

#include "ui/Theme.h"

namespace carrom {

// A small card of another player that slides in over a leaderboard. Whoever shows it fills it and plays its
// `TweenPosition` forward; where a slide ends outside the screen, the card hides itself. It starts hidden.
class OpponentCard : public Component {
 public:
  Ref<Text> nameLabel, XpLabel, coinsLabel, levelLabel;
  Ref<Picture> picTexture;
  vec3 m_from, m_to;                    // outside, and where it rests
  Ref<TweenPosition> leaderboardTween;  // that made room for the card; closing plays it back

  void SetUserPic(const Picture& OpponentImage) { picTexture->texture = OpponentImage.texture; }
  void OnTweenFinished();
  void close();

 protected:
  // It is outside from `goneAt.y` upwards, and to the right of `goneAt.x`.
  OpponentCard(vec2 goneAt, vec2 outside, vec2 rest) : m_from(outside, 0), m_to(rest, 0), goneAt_(goneAt) {}

 private:
  const vec2 goneAt_;
};

class OpponentProfile : public OpponentCard {
 public:
  static inline vec3 from, to;  // kept for the rows of the leaderboard
  OpponentProfile() : OpponentCard({-2, 20}, {900, 0}, {-5, 0}) {}
};

class OpponentProfileUI : public OpponentCard {
 public:
  OpponentProfileUI() : OpponentCard({3000, -250}, {3100, -300}, {2200, -300}) {}
};

// Each rests in the middle of the parent.
OpponentProfile& buildOpponentProfile(Object& parent);
OpponentProfileUI& buildOpponentProfileUI(Object& parent);

}  // namespace carrom
