/*
 * Lays out the parts of a screen on which two players face each other. addStage makes the ground,
 * the room and a light behind each seat; addSeat and the others then put cards, letters and a
 * sentence on it. Cards and lights take their place from seatPlace, which keeps them aligned.
 */
#include "scene/versus/VersusLayout.h"

namespace carrom {
namespace {

constexpr vec2 kCard{200, 290};
constexpr float kPictureMiddle = 90;  // below the upper edge of a card
constexpr Colour kSeatColours[] = {kTeal, kDanger};

}  // namespace

Object& stageOf(Object& parent) { return column(parent, "Stage", 680, 100, kHeaderHeight + 14); }

Object& addStage(Object& panel) {
  ground(panel);
  Object& stage = stageOf(panel);
  for (const int seat : {0, 1})
    lamp(group(stage, "Light", seatPlace(seat)), at(kCentre, {480, 480}), faded(kSeatColours[seat], 0.26f));
  return stage;
}

Place seatPlace(int seat) { return at(seat == 0 ? kLeft : kRight, kCard); }
// The middle stays 90 below the card's upper edge whatever the size: 124 gives an offset of 62 -
// 90 = -28. Rims and rays are therefore concentric with the picture.
Place picturePlace(float size) { return at(kTop, vec2(size), {0, size / 2 - kPictureMiddle}); }

Seat addSeat(Object& stage, std::string name, int seat) {
  Object& card = panel(stage, std::move(name), seatPlace(seat), kDialogCorner);
  Entrance& entrance = *card.get<Entrance>();
  // Each card comes in from its own side.
  entrance.way = {seat == 0 ? -60 : 60, 0};
  entrance.duration = 0.35f;
  Picture& band = shape(card, "Band", acrossTop(150, 1, 1), faded(kSeatColours[seat], 0.42f), kDialogCorner);
  band.colourBelow = faded(kSeatColours[seat], 0);
  shape(card, "Rim", picturePlace(kSeatPicture + 8), kSeatColours[seat], Picture::kRoundEnds).shadow = 8;
  return {card, avatar(card, "Picture", picturePlace())};
}

Object& addVersus(Object& parent) {
  Text& letters =
      label(parent, "Versus", at(kTop, {140, 76}, {0, -22}), "VS", {58, Weight::kHeavy, kSaffron});
  letters.shadow = 0.6f;
  letters.object().add<Entrance>(vec2(0), 2.2f, 0.35f);
  return letters.object();
}

Text& addGoal(Object& parent) {
  return paragraph(parent, "Goal", at(kCentre, {172, 80}), "", {14, Weight::kNormal, kCream});
}

}  // namespace carrom
