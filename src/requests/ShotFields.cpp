/*
 * Puts a shot into request fields and reads an acknowledged one back. The writers append to the
 * Writer they are handed, so a request can call several of them on one query.
 */
#include "requests/ShotFields.h"

namespace carrom {

void writeOutcome(Writer& to, const SendShotData& shot) {
  for (const int piece : shot.pottedCarromen) to.number("pottedcarromen", piece);
  for (const auto& place : shot.foulPositionsList) to.text("foulposition", place);
  to.text("carromenstate", carromenStateWords.of(shot.carromenState));
}

void writeFouls(Writer& to, const SendShotData& shot) {
  for (const auto& [piece, place] : shot.foulGoti)
    to.child("carromenfoul")
        .number("carromenfoulname", piece)
        .decimal("carromenfoulpositionx", place.x)
        .decimal("carromenfoulpositiony", place.y);
}

void writeScore(Writer& to, const SendShotData& shot) {
  to.flag("isfoul", shot.isFoul).decimal("shottime", shot.shotTime).number("myscore", shot.myScore);
}

CarromenState stateOf(const Reader& word) {
  const auto state = carromenStateWords.find(word.body());
  // Thrown inside a request's succeeded, this ends in its failed with the class's errorText.
  if (!state) throw BadField("carromenstate");
  return *state;
}

SendShotData acknowledgedShot(const Reader& known) {
  SendShotData shot;
  shot.activeCarromenPositions = known.text("activecarromen");
  shot.pottedCarromen = known.strictIds("pottedcarromen");
  // Every word goes through stateOf, so a bad one throws even where a good one follows it.
  for (const Reader& word : known.each("carromenstate")) shot.carromenState = stateOf(word);
  return shot;
}

}  // namespace carrom
