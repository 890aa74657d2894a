/*
 * Writes a tree into one string by recursion. For each element, printElement opens a frame, enters
 * the element's own xmlns attributes, declares the namespaces that still lack a usable prefix, and
 * then writes tag, attributes and children before the frame is dropped. Texts and attribute values
 * pass through printEscaped, which leaves out the bytes that characterLength rejects.
 */
#include "xmpp/xml/XmlPrinter.h"

#include <vector>

#include "xmpp/xml/XmlElement.h"
#include "xmpp/xml/XmlnsStack.h"

namespace carrom {
namespace {

// How many bytes form the character at the front of the text, or 0 when they form none that XML allows.
std::size_t characterLength(std::string_view text) {
  // A plain char may be signed, which would make bytes from 0x80 up negative. The text must not be
  // empty.
  const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  const unsigned first = byte(0);
  if (first < 0x80) return first >= 0x20 || first == '\t' || first == '\n' || first == '\r' ? 1 : 0;
  const std::size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
  // Bytes below 0xC2 either continue a character or begin an overlong form; those above 0xF4 would
  // lead past 0x10FFFF.
  if (first < 0xC2 || first > 0xF4 || text.size() < length) return 0;
  // Keeps the payload bits of the first byte. For C3 A9 the mask is 0x1F, which leaves 3, and 3 <<
  // 6 | 0x29 gives 0xE9.
  unsigned code = first & (0xFF >> (length + 1));
  for (std::size_t i = 1; i < length; ++i) {
    if ((byte(i) & 0xC0) != 0x80) return 0;
    code = code << 6 | (byte(i) & 0x3F);
  }
  // The smallest code that needs each length. E0 80 80 decodes to 0, below 0x800, and is refused
  // as overlong; surrogates, 0xFFFE and 0xFFFF are no XML characters.
  constexpr unsigned least[] = {0, 0, 0x80, 0x800, 0x10000};
  const bool allowed = code >= least[length] && code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF) &&
                       code != 0xFFFE && code != 0xFFFF;
  return allowed ? length : 0;
}

void printEscaped(std::string& out, std::string_view text, bool quoted) {
  while (!text.empty()) {
    const std::size_t length = characterLength(text);
    switch (text[0]) {
      case '&':
        out += "&amp;";
        break;
      case '<':
        out += "&lt;";
        break;
      case '>':
        out += "&gt;";
        break;
      case '"':
        out += quoted ? "&quot;" : "\"";
        break;
      default:
        out += text.substr(0, length);
    }
    // A rejected byte has length 0: nothing was appended for it, and one byte is skipped so that
    // the loop moves on. "a\x01b" comes out as "ab".
    text.remove_prefix(length ? length : 1);
  }
}

void printElement(std::string& out, const XmlElement& element, XmlnsStack& scopes) {
  scopes.PushFrame();
  // The element's own declarations come first, so that declare finds their prefixes and doesn't
  // invent others.
  for (const auto& [name, value] : element.Attributes()) {
    if (name == XmlElement::QN_XMLNS) scopes.AddXmlns("", value);
    if (name.Namespace() == XmlConstants::NS_XMLNS) scopes.AddXmlns(name.LocalPart(), value);
  }
  std::vector<std::pair<std::string, std::string>> added;
  const auto declare = [&](const std::string& ns, bool isAttr) {
    // A result means that a declaration was added to the scopes and must be written too. An
    // element without a namespace below a default one gets xmlns="" this way.
    if (auto prefix = scopes.AddNewPrefix(ns, isAttr)) added.emplace_back(std::move(*prefix), ns);
  };
  declare(element.Name().Namespace(), false);
  for (const auto& attribute : element.Attributes()) declare(attribute.name.Namespace(), true);

  // Formatted after the declarations, since it needs their prefixes, and kept for the end tag.
  const std::string tag = scopes.FormatQName(element.Name(), false);
  (out += '<') += tag;
  for (const auto& [name, value] : element.Attributes())
    XmlPrinter::PrintAttribute(out, scopes.FormatQName(name, true), value);
  for (const auto& [prefix, ns] : added)
    XmlPrinter::PrintAttribute(out, prefix.empty() ? "xmlns" : "xmlns:" + prefix, ns);
  if (element.FirstChild()) {
    out += '>';
    for (const auto* child = element.FirstChild(); child; child = child->NextChild()) {
      if (const auto* text = child->AsText()) {
        printEscaped(out, *text, false);
      } else {
        printElement(out, *child->AsElement(), scopes);
      }
    }
    ((out += "</") += tag) += '>';
  } else {
    out += "/>";
  }
  scopes.PopFrame();
}

}  // namespace

void XmlPrinter::PrintAttribute(std::string& out, std::string_view name, std::string_view value) {
  (out += ' ') += name;
  out += "=\"";
  printEscaped(out, value, true);
  out += '"';
}

void XmlPrinter::PrintXml(std::string& out, const XmlElement& element,
                          std::initializer_list<std::pair<std::string_view, std::string_view>> known) {
  XmlnsStack scopes;
  // Entered before the first frame, so no PopFrame takes them away; they are not written out.
  for (const auto& [prefix, ns] : known) scopes.AddXmlns(prefix, ns);
  printElement(out, element, scopes);
}

}  // namespace carrom
