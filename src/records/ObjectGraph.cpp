/*
 * Turns a graph of records and arrays into a byte stream and back. `Writer` does all its work in
 * its constructor and leaves the bytes in `stream`; `Reader` does the same with `graph`. An
 * object's id is its place in the list, from 1, and references are such ids. A class is described
 * in full with its first record, and later records name that record's id instead. Input that
 * doesn't fit ends in an exception from `damaged`.
 */
#include "records/ObjectGraph.h"

#include <algorithm>
#include <bit>
#include <map>
#include <stdexcept>
#include <type_traits>

namespace carrom {
namespace {

using Graph = ObjectGraph;

// The numbers of the format.
enum class Part : std::uint8_t {
  Header = 0,
  RecordOfKnownClass = 1,
  Record = 5,
  Text = 6,
  Reference = 9,
  None = 10,
  End = 11,
  Library = 12,
  Primitives = 15,
  Objects = 16
};
// These enums are one byte wide, and `put` and `get` take the number of bytes from the type, so
// the width is part of the format.
enum class Kind : std::uint8_t { Primitive = 0, Text = 1, Object = 2 };
enum class Primitive : std::uint8_t { Bool = 1, Byte = 2, Int = 8, Long = 9, Float = 11 };

// `primitive` has a meaning only when `kind` is `Primitive`.
struct Type {
  Kind kind;
  Primitive primitive{};
};
// In the order of `Value`.
constexpr Type kTypes[] = {{Kind::Primitive, Primitive::Bool},
                           {Kind::Primitive, Primitive::Int},
                           {Kind::Primitive, Primitive::Long},
                           {Kind::Primitive, Primitive::Float},
                           {Kind::Text},
                           {Kind::Object}};

[[noreturn]] void damaged(const char* what) {
  throw std::runtime_error(std::string("a damaged stream: ") + what);
}

class Writer {
 public:
  std::string stream;

  // Ids of objects come first, then that of the library, then those of the texts: with three
  // objects the library is 4 and the first text 5.
  explicit Writer(const Graph& graph)
      : library_(static_cast<std::int32_t>(graph.objects.size()) + 1), last_(library_) {
    put(Part::Header);
    for (const std::int32_t number : {1, -1, 1, 0}) put(number);  // the root, no header, version 1.0
    put(Part::Library);
    put(library_);
    put(std::string_view("Carrom"));
    std::int32_t id = 0;
    // The ids must follow the order of the list, because the references in the graph already count
    // on it.
    for (const auto& object : graph.objects) std::visit([&](const auto& one) { write(++id, one); }, object);
    put(Part::End);
  }

 private:
  template <class T>
  void put(T value) {  // the lowest byte first
    // A float can't be shifted, so its bits are written as those of an integer.
    if constexpr (std::is_same_v<T, float>) {
      put(std::bit_cast<std::uint32_t>(value));
    } else {
      // The number 258 becomes the bytes 2, 1, 0, 0.
      for (std::size_t i = 0; i < sizeof(T); ++i)
        stream += static_cast<char>(static_cast<std::uint64_t>(value) >> (8 * i) & 255);
    }
  }
  void put(std::string_view text) {  // its length in groups of seven bits
    auto length = text.size();
    // The high bit says that more follows: a length of 300 becomes 172 and 2, which is 44 + 128,
    // then 300 >> 7.
    for (; length > 127; length >>= 7) stream += static_cast<char>(length | 128);
    stream += static_cast<char>(length);
    stream += text;
  }
  // The argument's type picks the form. A `std::string` is a member's value, with a part number
  // and an id; a `std::string_view` is only length and characters, as names need it.
  void put(const std::string& text) {
    put(Part::Text);
    put(++last_);
    put(std::string_view(text));
  }
  void put(Graph::Reference reference) {
    if (reference.id == 0) return put(Part::None);
    put(Part::Reference);
    put(reference.id);
  }

  void write(std::int32_t id, const Graph::Record& record) {
    // Classes are told apart by their pointer, so records must share one `Class` object to share
    // its description. What is kept is the id of the first record of that class.
    const auto [known, isNew] = classes_.try_emplace(record.type.get(), id);
    put(isNew ? Part::Record : Part::RecordOfKnownClass);
    put(id);
    if (isNew) {
      put(std::string_view(record.type->name));
      put(static_cast<std::int32_t>(record.values.size()));
      for (const auto& name : record.type->members) put(std::string_view(name));
      // The kinds of all members come before the first primitive type; `newClass` reads them in
      // the same two passes. They are taken from this record alone, so later ones must hold the
      // same kinds.
      for (const auto& value : record.values) put(kTypes[value.index()].kind);
      for (const auto& value : record.values)
        if (const Type type = kTypes[value.index()]; type.kind == Kind::Primitive) put(type.primitive);
      put(library_);
    } else {
      put(known->second);
    }
    for (const auto& value : record.values) std::visit([this](const auto& one) { put(one); }, value);
  }
  void write(std::int32_t id, const Graph::Bytes& bytes) {
    startArray(Part::Primitives, id, bytes.bytes.size());
    put(Primitive::Byte);
    stream += bytes.bytes;
  }
  void write(std::int32_t id, const Graph::Numbers& numbers) {
    startArray(Part::Primitives, id, numbers.size());
    put(Primitive::Int);
    for (const auto number : numbers) put(number);
  }
  void write(std::int32_t id, const Graph::List& list) {
    startArray(Part::Objects, id, list.size());
    for (const auto reference : list) put(reference);
  }
  void startArray(Part part, std::int32_t id, std::size_t length) {
    put(part);
    put(id);
    put(static_cast<std::int32_t>(length));
  }

  // Must stay declared before `last_`, which is initialized from it.
  const std::int32_t library_;
  std::int32_t last_;  // the last id given away
  std::map<const Graph::Class*, std::int32_t> classes_;
};

class Reader {
 public:
  Graph graph;

  explicit Reader(std::string_view stream) : left_(stream) {
    if (get<Part>() != Part::Header) damaged("no header");
    for (const std::int32_t number : {1, -1, 1, 0})
      if (get<std::int32_t>() != number) damaged("an unknown header");
    // A stream without an end part doesn't loop forever: `take` throws once the bytes run out.
    for (Part part = get<Part>(); part != Part::End; part = get<Part>()) readPart(part);
    if (graph.objects.empty()) damaged("nothing in it");
    // References may point forward, so they can be checked only when all objects are there. The
    // highest one is enough, as ids have no gaps and `getReference` refuses those below 1.
    if (farthest_ > static_cast<std::int32_t>(graph.objects.size())) damaged("a reference to nothing");
  }

 private:
  struct KnownClass {
    std::shared_ptr<const Graph::Class> type;
    std::vector<Type> types;
  };

  std::string_view take(std::size_t count) {
    // All reading passes through this check before anything is consumed.
    if (count > left_.size()) damaged("it is cut off");
    const auto bytes = left_.substr(0, count);
    left_.remove_prefix(count);
    return bytes;
  }
  template <class T>
  T get() {
    if constexpr (std::is_same_v<T, float>) {
      return std::bit_cast<float>(get<std::uint32_t>());
    } else {
      const auto bytes = take(sizeof(T));
      std::uint64_t value = 0;
      for (std::size_t i = 0; i < sizeof(T); ++i)
        value |= std::uint64_t{static_cast<unsigned char>(bytes[i])} << (8 * i);
      return static_cast<T>(value);
    }
  }
  std::string getText() {
    std::size_t length = 0;
    for (int shift = 0;; shift += 7) {
      const auto byte = get<std::uint8_t>();
      length |= std::size_t{byte & 127u} << shift;
      if (byte < 128) return std::string(take(length));
      // The fifth byte must be the last, which bounds the shift.
      if (shift == 28) damaged("a text without an end");
    }
  }
  // A count of things that take at least so many bytes each.
  std::size_t getCount(std::size_t size) {
    // Checked before memory is reserved, so that a few bytes can't ask for a huge array.
    const auto count = get<std::int32_t>();
    if (count < 0 || static_cast<std::size_t>(count) > left_.size() / size) damaged("a count beyond its end");
    return static_cast<std::size_t>(count);
  }
  void getId() {
    // An id must be the next place in the list; otherwise references would lead to the wrong
    // objects.
    if (get<std::int32_t>() != static_cast<std::int32_t>(graph.objects.size()) + 1)
      damaged("objects out of order");
  }
  Graph::Reference getReference() {
    const auto part = get<Part>();
    if (part == Part::None) return {};
    // A wrong part yields 0 and fails the same check as an id that is out of range.
    const auto id = part == Part::Reference ? get<std::int32_t>() : 0;
    if (id <= 0) damaged("no reference where one should be");
    farthest_ = std::max(farthest_, id);
    return {id};
  }

  void readPart(Part part) {
    switch (part) {
      case Part::Library:
        get<std::int32_t>();
        getText();
        return;
      case Part::Record:
      case Part::RecordOfKnownClass:
        getId();
        // The class has to be read first, since its types say how to read the values that follow.
        return readRecord(part == Part::Record ? newClass() : knownClass());
      case Part::Primitives: {
        getId();
        // The type of the elements comes after the count, so one byte each is all that can be
        // asked here. Numbers are checked again below with four bytes each, before their vector is
        // made.
        const auto count = getCount(1);
        const auto type = get<Primitive>();
        if (type == Primitive::Byte) {
          graph.objects.emplace_back(Graph::Bytes{std::string(take(count))});
        } else if (type == Primitive::Int && count <= left_.size() / 4) {
          Graph::Numbers numbers(count);
          for (auto& number : numbers) number = get<std::int32_t>();
          graph.objects.emplace_back(std::move(numbers));
        } else {
          damaged("an array that can't be read");
        }
        return;
      }
      case Part::Objects: {
        getId();
        // Even an empty reference takes one byte, its part number.
        Graph::List list(getCount(1));
        for (auto& reference : list) reference = getReference();
        graph.objects.emplace_back(std::move(list));
        return;
      }
      default:
        damaged("an unknown part");
    }
  }

  const KnownClass& newClass() {
    auto type = std::make_shared<Graph::Class>();
    type->name = getText();
    const auto count = getCount(1);
    for (std::size_t i = 0; i < count; ++i) type->members.push_back(getText());
    std::vector<Type> types;
    for (std::size_t i = 0; i < count; ++i) types.push_back({get<Kind>()});
    for (auto& one : types)
      if (one.kind == Kind::Primitive) one.primitive = get<Primitive>();
    get<std::int32_t>();  // the library
    // The record itself is not in the list yet, so this is its own id, the one that later records
    // of the class refer to.
    const auto id = static_cast<std::int32_t>(graph.objects.size()) + 1;
    // A map's elements stay where they are when others are added, so the returned reference holds
    // while the record is read.
    return classes_[id] = {std::move(type), std::move(types)};
  }
  const KnownClass& knownClass() {
    const auto found = classes_.find(get<std::int32_t>());
    if (found == classes_.end()) damaged("a record of no class");
    return found->second;
  }
  void readRecord(const KnownClass& known) {
    Graph::Record record{known.type, {}};
    for (const Type type : known.types) record.values.push_back(readValue(type));
    graph.objects.emplace_back(std::move(record));
  }
  Graph::Value readValue(Type type) {
    if (type.kind == Kind::Object) return getReference();
    if (type.kind == Kind::Text) {
      // A text must stand here in full, even an empty one; `None` is not accepted in its place.
      if (get<Part>() != Part::Text) damaged("no text where one should be");
      get<std::int32_t>();  // its id
      return getText();
    }
    if (type.kind == Kind::Primitive) switch (type.primitive) {
        case Primitive::Bool:
          return get<std::uint8_t>() != 0;
        case Primitive::Int:
          return get<std::int32_t>();
        case Primitive::Long:
          return get<std::int64_t>();
        case Primitive::Float:
          return get<float>();
        default:
          break;
      }
    // Reached by unknown kinds and by primitives that `Value` has no place for, such as `Byte`.
    damaged("a member of an unknown type");
  }

  std::string_view left_;
  std::int32_t farthest_ = 0;  // the highest id that was referred to
  std::map<std::int32_t, KnownClass> classes_;
};

}  // namespace

std::string ObjectGraph::write() const { return Writer(*this).stream; }
ObjectGraph ObjectGraph::read(std::string_view stream) { return Reader(stream).graph; }

}  // namespace carrom
