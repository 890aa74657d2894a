#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Text.h"
#include "xmpp/xml/XmlElement.h"

namespace carrom {

// Thrown where a field must be right and isn't.
struct BadField : std::runtime_error {
  explicit BadField(std::string_view name) : std::runtime_error("bad field " + std::string(name)) {}
};

// Reads the children of an element, which belong to its namespace. Of several children of one name the first
// counts. A missing child gives the second argument; so does everything in an element that isn't there.
//
//   info.money = query.number<std::int64_t>("money");
//   for (const Reader& seat : query.each("seat")) ...
class Reader {
 public:
  explicit Reader(const XmlElement* element) : element_(element) {}

  explicit operator bool() const { return element_ != nullptr; }
  bool has(std::string_view name) const { return static_cast<bool>(child(name)); }
  Reader child(std::string_view name) const;
  Reader unqualifiedChild(std::string_view name) const {  // one that belongs to no namespace
    return Reader(element_ ? element_->FirstNamed(QName("", name)) : nullptr);
  }
  std::vector<Reader> each(std::string_view name) const;

  std::string body() const { return element_ ? element_->BodyText() : ""; }
  std::string attribute(std::string_view name) const;
  bool hasAttribute(std::string_view name) const { return element_ && element_->HasAttr(QName("", name)); }
  std::string text(std::string_view name, std::string absent = {}) const;
  std::vector<std::string> texts(std::string_view name) const;
  bool flag(std::string_view name, bool absent = false) const;  // "true" in any letter case

  // A text that is no number gives 0, or throws where the field is strict.
  template <class T>
  T number(std::string_view name, T absent = {}) const {
    const Reader found = child(name);
    return found ? parse<T>(found.body()).value_or(T{}) : absent;
  }
  template <class T>
  T strict(std::string_view name, T absent = {}) const {
    const Reader found = child(name);
    return found ? exactly<T>(name, found.body()) : absent;
  }
  std::vector<int> ids(std::string_view name) const;        // leaves out what is no number
  std::vector<int> strictIds(std::string_view name) const;  // throws instead

  template <class T>
  static T exactly(std::string_view name, std::string_view text) {
    const auto value = parse<T>(text);
    if (!value) throw BadField(name);
    return *value;
  }

 private:
  template <class T>
  static std::optional<T> parse(std::string_view text) {
    if constexpr (std::floating_point<T>) {
      const auto value = readDecimal(text);
      return value ? std::optional(static_cast<T>(*value)) : std::nullopt;
    } else {
      const auto value = readInteger(text);
      return value && std::in_range<T>(*value) ? std::optional(static_cast<T>(*value)) : std::nullopt;
    }
  }

  const XmlElement* element_;
};

// Adds children of an element's own namespace, in the order of the calls.
class Writer {
 public:
  explicit Writer(XmlElement& element) : element_(element) {}

  XmlElement& empty(std::string_view name) {
    return element_.AddElement(QName(element_.Name().Namespace(), name));
  }
  Writer child(std::string_view name) { return Writer(empty(name)); }
  Writer& text(std::string_view name, std::string_view value);
  Writer& textIfAny(std::string_view name, std::string_view value) {
    return value.empty() ? *this : text(name, value);
  }
  Writer& number(std::string_view name, std::int64_t value) { return text(name, std::to_string(value)); }
  Writer& decimal(std::string_view name, float value);  // at most seven digits, with a point
  Writer& decimals(std::string_view name, const std::vector<float>& values);
  Writer& flag(std::string_view name, bool value) { return text(name, value ? "true" : "false"); }
  Writer& capitalFlag(std::string_view name, bool value) { return text(name, value ? "True" : "False"); }
  // These say their namespace once more.
  Writer declaredChild(std::string_view name) {
    return Writer(element_.AddElement(XmlElement(QName(element_.Name().Namespace(), name), true)));
  }
  Writer& declared(std::string_view name, std::string_view value) {
    declaredChild(name).element_.AddText(value);
    return *this;
  }

 private:
  XmlElement& element_;
};

}  // namespace carrom
