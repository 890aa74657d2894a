#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

namespace carrom {

class XmlElement;

// Writes elements as XML, without a declaration and without added white space. Characters that XML has no
// place for are left out.
struct XmlPrinter {
  // Appends to `out`. The prefixes in `known` count as declared around the element.
  static void PrintXml(std::string& out, const XmlElement& element,
                       std::initializer_list<std::pair<std::string_view, std::string_view>> known = {});
  static void PrintAttribute(std::string& out, std::string_view name, std::string_view value);
};

}  // namespace carrom
