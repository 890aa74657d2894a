#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace carrom {

template <class T>
concept Enumeration = std::is_enum_v<T>;

// The enumerator's name as it stands in the source; empty where none has that value.
template <auto value>
constexpr std::string_view enumeratorName() {
  // "... value = carrom::Kind::NAME; ...", or "... value = (carrom::Kind)7; ..."
  const std::string_view text = __PRETTY_FUNCTION__, before = "value = ";
  const auto start = text.find(before) + before.size();
  const auto name = text.substr(start, text.find_first_of(";]", start) - start);
  return name.front() == '(' ? "" : name.substr(name.rfind(':') + 1);
}

// Of an enumeration that counts from 0 without a gap.
template <Enumeration Kind>
const std::vector<std::string_view>& enumeratorNames() {
  static const auto all = []<std::size_t... numbers>(std::index_sequence<numbers...>) {
    std::vector<std::string_view> names;
    for (const auto name : {enumeratorName<static_cast<Kind>(numbers)>()...}) {
      if (name.empty()) break;
      names.push_back(name);
    }
    return names;
  }
  (std::make_index_sequence<256>());
  return all;
}

// For logs; a value without a name is told as its number.
template <Enumeration Kind>
std::string nameOf(Kind value) {
  const auto& names = enumeratorNames<Kind>();
  const auto number = static_cast<std::size_t>(value);
  return number < names.size() ? std::string(names[number]) : std::to_string(static_cast<int>(value));
}

}  // namespace carrom
