#pragma once

#include <string_view>

namespace carrom {

// The errors by which the game knows what became of a tourney result. The first is its own, for a result that
// got no answer; the others are the service's words.
inline constexpr std::string_view kResultUnanswered = "Error occured while retrieving Buddy list";
inline constexpr std::string_view kTryAgainLater =
    "Please try again later.";  // ends why nothing can be saved
inline constexpr std::string_view kTokensAreBack =
    "This event has ended, and its prizes are paid. You have your tokens back.";

// What was sent is neither taken nor turned down, so it can be sent again.
inline bool isUndecided(std::string_view error) {
  return error == kResultUnanswered || error.ends_with(kTryAgainLater);
}

}  // namespace carrom
