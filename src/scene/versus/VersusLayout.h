#pragma once

#include "shell/lobby/LobbyParts.h"

// Two players face each other: seat 0 on the left in teal, seat 1 on the right in red.
namespace carrom {

constexpr float kSeatPicture = 124;
constexpr float kBelowPicture = 168;  // from the upper edge of a card
constexpr Type kSeatNameType{20, Weight::kHeavy};

// Lays the ground; gives the room for both cards and what stands between them.
Object& addStage(Object& panel);
Object& stageOf(Object& parent);  // only the room, for what is to lie over the cards

Place seatPlace(int seat);                      // on the stage
Place picturePlace(float size = kSeatPicture);  // on a card

struct Seat {
  Object& card;
  Picture& picture;
};
Seat addSeat(Object& stage, std::string name, int seat);

Object& addVersus(Object& parent);  // the letters between the cards
Text& addGoal(Object& parent);      // a sentence below them

}  // namespace carrom
