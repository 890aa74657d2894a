#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace carrom {

// Records that refer to each other, as a stream of the published MS-NRBF format holds them.
struct ObjectGraph {
  struct Reference {
    std::int32_t id = 0;  // the place among the objects, from 1; 0 is none
  };
  using Value = std::variant<bool, std::int32_t, std::int64_t, float, std::string, Reference>;
  struct Class {
    std::string name;
    std::vector<std::string> members;
  };
  struct Record {
    std::shared_ptr<const Class> type;
    std::vector<Value> values;  // one for each member; the same kinds in all records of a class
  };
  struct Bytes {
    std::string bytes;
  };
  using Numbers = std::vector<std::int32_t>;
  using List = std::vector<Reference>;
  using Object = std::variant<Record, Bytes, Numbers, List>;

  std::vector<Object> objects;  // the first one is what was saved

  std::string write() const;

  // Reads what `write` makes; bytes after its end are ignored. Throws std::runtime_error where the stream
  // makes no sense. Whatever the bytes are, the result is not much larger than they, and each reference leads
  // to an object.
  static ObjectGraph read(std::string_view stream);
};

}  // namespace carrom
