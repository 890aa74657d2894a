/*
 * Turns what events carry into text, so that tests can compare plain strings. note adds a handler
 * that joins a name and the show of each argument into one line of the record, and the type of the
 * argument picks the overload. An event that carries another type needs a show that is found
 * through the namespace of that type.
 */
#pragma once

#include <string>
#include <vector>

#include "base/Event.h"
#include "base/Jid.h"
#include "base/Text.h"
#include "records/ServiceRecords.h"
#include "records/TableRecords.h"
#include "support/Player.h"

namespace carrom::testing {

// Texts for what events carry. A test adds those for its own records.
inline std::string show(const std::string& text) { return "'" + text + "'"; }
inline std::string show(const Jid& jid) { return jid.IsEmpty() ? "nobody" : jid.Str(); }
// A bare string literal would land here and give "yes", because a pointer turns into bool more
// readily than into std::string.
inline std::string show(bool value) { return value ? "yes" : "no"; }
inline std::string show(int value) { return std::to_string(value); }
inline std::string show(std::int64_t value) { return std::to_string(value); }
inline std::string show(float value) { return writeDecimal(value); }
inline std::string show(const CarromLevelStruct& stake) {
  return stake.m_bootVal + (stake.isEnabled ? " on" : " off");
}
template <class T>
std::string show(const std::vector<T>& all) {
  std::string text = "[";
  // A size of 1 means that only the bracket is there: 1 and 2 give "[1,2]", and an empty list
  // "[]".
  for (const auto& one : all) text += (text.size() > 1 ? "," : "") + show(one);
  return text + "]";
}

inline std::string show(const SendShotData& shot) {
  std::string text = fill("{0} {1} {2} {3} {4}", {shot.activeCarromenPositions, show(shot.pottedCarromen),
                                                  std::string(carromenStateWords.of(shot.carromenState)),
                                                  writeDecimal(shot.shotTime), std::to_string(shot.myScore)});
  for (const auto& [piece, place] : shot.foulGoti)
    text += fill(" {0}:{1}/{2}", {std::to_string(piece), writeDecimal(place.x), writeDecimal(place.y)});
  return text;
}

inline std::string show(const StrikerShotData& shot) {
  std::string text = fill("{0} {1}", {writeDecimal(shot.force), show(shot.pottedCarromen)});
  for (const auto& [piece, place] : shot.activeCarromenPositions)
    text += " " + piece + ":" + writeDecimal(place.x);
  return text;
}

// Writes down each time that the event is raised, with what it carries.
template <class... Args>
void note(Record<std::string>& told, const std::string& name, Event<Args...>& event) {
  // The record is held by reference and must outlive the last raise of the event; the name is
  // copied.
  event.add([&told, name](Args... args) {
    std::string text = name;
    ((text += " " + show(args)), ...);
    told.add(text);
  });
}

}  // namespace carrom::testing
