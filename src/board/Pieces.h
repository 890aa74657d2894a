#pragma once

#include <string_view>

#include "rules/Judge.h"
#include "ui/Script.h"

// How the things on the board are told apart: a piece by its object's name, which is its number, and its kind
// by the tag.
namespace carrom {

namespace tags {
constexpr const char* kWhite = "whitecarrommen";
constexpr const char* kBlack = "blackcarrommen";
constexpr const char* kQueen = "queen";
constexpr const char* kStriker = "striker";
constexpr const char* kStrikerClone = "strikerclone";
constexpr const char* kBoard = "board";        // where a touch turns the aim
constexpr const char* kSurface = "surface";    // the floor
constexpr const char* kBoundary = "boundary";  // the frame
}  // namespace tags

constexpr int kFirstBlack = 10;

constexpr bool isPiece(std::string_view tag) {  // and not the striker
  return tag == tags::kWhite || tag == tags::kBlack || tag == tags::kQueen;
}
int pieceNumber(const Object& object);  // 0 when the name is no number

}  // namespace carrom
