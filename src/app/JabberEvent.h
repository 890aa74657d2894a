#pragma once

#include <any>
#include <cstddef>
#include <vector>

#include "app/CallbackMessages.h"

namespace carrom {

// Something that has come for the main thread: what it is, and the arguments that belong to that.
struct JabberEvent {
  CallbackMessages kind;
  std::vector<std::any> parameters;

  // The argument at this place. Throws when there is none, or when it is of another type.
  template <class T>
  const T& get(std::size_t place) const {
    return std::any_cast<const T&>(parameters.at(place));
  }
};

}  // namespace carrom
