#pragma once

#include <string_view>

namespace carrom {

// The error of a tourney result that got no answer, by which the game knows to send it again.
inline constexpr std::string_view kResultUnanswered = "Error occured while retrieving Buddy list";

}  // namespace carrom
