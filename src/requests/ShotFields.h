#pragma once

#include "records/TableRecords.h"
#include "xmpp/Fields.h"

// The fields that a shot has at a table and in a tourney alike.
namespace carrom {

void writeOutcome(Writer& to, const SendShotData& shot);  // what was potted, the places of fouls, the state
void writeFouls(Writer& to, const SendShotData& shot);    // the pieces that came back
void writeScore(Writer& to, const SendShotData& shot);    // foul or not, time, points

CarromenState stateOf(const Reader& word);           // throws for an unknown one
SendShotData acknowledgedShot(const Reader& known);  // positions, what was potted, and the last state

}  // namespace carrom
