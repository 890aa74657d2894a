#pragma once

#include <algorithm>
#include <optional>
#include <string_view>
#include <vector>

namespace carrom {

// The words that stand for the values of an enumeration in messages and files. Letter case matters.
template <class E>
class Words {
 public:
  struct Row {
    std::string_view word;
    E value;
  };
  Words(std::initializer_list<Row> rows) : rows_(rows) {}

  std::optional<E> find(std::string_view word) const {
    const auto row = std::find_if(rows_.begin(), rows_.end(), [&](const Row& r) { return r.word == word; });
    return row == rows_.end() ? std::nullopt : std::optional(row->value);
  }
  E read(std::string_view word, E otherwise = {}) const { return find(word).value_or(otherwise); }
  std::string_view of(E value) const {
    const auto row = std::find_if(rows_.begin(), rows_.end(), [&](const Row& r) { return r.value == value; });
    return row == rows_.end() ? std::string_view() : row->word;
  }

 private:
  std::vector<Row> rows_;
};

}  // namespace carrom
