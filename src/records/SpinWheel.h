#pragma once

#include <string_view>
#include <vector>

namespace carrom {

// A slice of the daily spin wheel.
struct SpinWheelItem {
  enum class Type { NONE, COINS, TOKEN };
  Type type = Type::NONE;
  int val = 0;  // how much of it

  static Type setType(std::string_view word);  // the type that the service's word stands for
};

struct SpinWheelData {
  std::vector<SpinWheelItem> _items;
  int selectedIndex = 0;  // the slice that wins
};

}  // namespace carrom
