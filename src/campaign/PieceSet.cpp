/*
 * Creates the numbered pieces of a play and sets them on the board, where layOut, restore and
 * putBack all go through lay. A piece is found by the number in its name, so renaming one loses
 * it. What positionsNow takes before a shot, restore can lay out again; inactive pieces are left
 * out of it.
 */
#include "campaign/PieceSet.h"

#include <algorithm>

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "engine/drawing/Visible.h"
#include "records/AppSettings.h"
#include "shell/MainApplication.h"

namespace carrom {
namespace {

constexpr const char* kTemplates[] = {"whiteGoatie", "BlackGoatie", "Queen"};
constexpr const char* kWhiteLooks[] = {"Coin_white_v2", "Coin_white_v2 copy"};  // by the board's top

void lay(Object& piece, vec3 position) {
  piece.setActive(false);  // so the pocket forgets one that is still falling
  Body& body = *piece.get<Body>();
  navigator().gameManagerScript->carromBoardScript->place(body, position);
  body.setKinematic(false);
}

}  // namespace

void PieceSet::layOut(const std::vector<Start>& layout, Object& parent, int first) {
  clearPieces();
  const int top = AppSettings::Instance().CarromColor;
  for (const auto& [kind, position] : layout) {
    Object& made = instantiate(kTemplates[static_cast<int>(kind)], parent);
    made.name = std::to_string(first++);
    made.get<Body>()->drag = MainApplication::mApp->valueOfDragsForAllGames;
    // Only white pieces change their look; with a top other than 0 or 1 they keep the template's.
    if (kind == Kind::WHITE && (top == 0 || top == 1)) made.get<Model>()->setTexture(kWhiteLooks[top]);
    lay(made, position);
    Goatie.emplace_back(made);
  }
}

Ref<Object> PieceSet::piece(int number) const {
  const auto found =
      std::ranges::find_if(Goatie, [=](const auto& one) { return one && pieceNumber(*one) == number; });
  return found == Goatie.end() ? Ref<Object>() : *found;
}

PieceSet::Positions PieceSet::positionsNow() const {
  Positions all;
  for (const auto& one : Goatie)
    if (one && one->activeSelf()) all[pieceNumber(*one)] = one->position();
  return all;
}

void PieceSet::restore(const Positions& positions) {
  for (const auto& [number, position] : positions)
    if (const auto one = piece(number)) lay(*one, position);
}

bool PieceSet::isFree(vec3 spot, const Object& forPiece) const {
  const auto covers = [&](const Ref<Object>& other, float radius) {
    if (!other || other == &forPiece || !other->activeSelf()) return false;
    const vec3 way = other->position() - spot;
    // Height is left out, so two pieces need twice kPieceRadius between their centres; just
    // touching counts as free.
    return glm::length(vec2(way.x, way.z)) < radius + kPieceRadius;
  };
  return !covers(navigator().gameManagerScript->striker, kStrikerRadius) &&
         std::ranges::none_of(Goatie, [&](const auto& other) { return covers(other, kPieceRadius); });
}

void PieceSet::putBack(int number, vec3 spot, vec3 spare) {
  constexpr float kTurn = 137.5f;  // degrees; so a spiral leaves no gaps
  Object& one = *piece(number);
  // Step 0 has no length, so the first try after the spot is `spare` itself. Step 1 lies 1 away at
  // 137.5 degrees, step 4 lies 2 away at 550, which is 190. The number has to belong to this set.
  for (float step = 0; !isFree(spot, one); ++step) spot = spare + towards(kTurn * step) * std::sqrt(step);
  lay(one, spot);
}

void PieceSet::stopPieces() {
  for (const auto& one : Goatie)
    if (one) one->get<Body>()->stop();
}

void PieceSet::clearPieces() {
  // The list is emptied before the first piece goes, so a destroyed one is never found in it.
  for (const auto& one : std::exchange(Goatie, {}))
    if (one) one->destroy();
}

}  // namespace carrom
