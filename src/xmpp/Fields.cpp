#include "xmpp/Fields.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace carrom {

Reader Reader::child(std::string_view name) const {
  return Reader(element_ ? element_->FirstNamed(QName(element_->Name().Namespace(), name)) : nullptr);
}

std::vector<Reader> Reader::each(std::string_view name) const {
  std::vector<Reader> all;
  if (!element_) return all;
  const QName wanted(element_->Name().Namespace(), name);
  for (const auto* one = element_->FirstNamed(wanted); one; one = one->NextNamed(wanted))
    all.emplace_back(one);
  return all;
}

std::string Reader::attribute(std::string_view name) const {
  return element_ ? element_->Attr(QName("", name)) : "";
}

std::string Reader::text(std::string_view name, std::string absent) const {
  const Reader found = child(name);
  return found ? found.body() : absent;
}

std::vector<std::string> Reader::texts(std::string_view name) const {
  std::vector<std::string> all;
  for (const Reader& one : each(name)) all.push_back(one.body());
  return all;
}

bool Reader::flag(std::string_view name, bool absent) const {
  const Reader found = child(name);
  return found ? toBool(trim(found.body())) : absent;
}

std::vector<int> Reader::ids(std::string_view name) const {
  std::vector<int> all;
  for (const Reader& one : each(name))
    if (const auto id = parse<int>(one.body())) all.push_back(*id);
  return all;
}

std::vector<int> Reader::strictIds(std::string_view name) const {
  std::vector<int> all;
  for (const Reader& one : each(name)) all.push_back(exactly<int>(name, one.body()));
  return all;
}

Writer& Writer::text(std::string_view name, std::string_view value) {
  XmlElement& added = empty(name);
  if (!value.empty()) added.AddText(value);
  return *this;
}

Writer& Writer::decimal(std::string_view name, float value) {
  std::array<char, 32> digits{};
  const auto end =
      std::to_chars(digits.data(), digits.data() + digits.size(), value, std::chars_format::general, 7);
  std::replace(digits.data(), end.ptr, 'e', 'E');
  return text(name, {digits.data(), static_cast<std::size_t>(end.ptr - digits.data())});
}

Writer& Writer::decimals(std::string_view name, const std::vector<float>& values) {
  for (const float value : values) decimal(name, value);
  return *this;
}

}  // namespace carrom
