/*
 * Keeps the namespace declarations in force as one list of prefix and namespace, with frames_
 * marking where the list stood before each open element. Searches run from the newest entry back,
 * so an inner declaration hides an outer one. The parser asks for the namespace of a prefix; the
 * printer asks the other way round and has AddNewPrefix make up a prefix where none fits.
 */
#include "xmpp/xml/XmlnsStack.h"

#include <algorithm>

#include "base/Text.h"
#include "xmpp/xml/XmlElement.h"

namespace carrom {
namespace {

bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

}  // namespace

void XmlnsStack::PopFrame() {
  // Cuts off what was declared since the matching PushFrame, which must have come before.
  pairs_.resize(frames_.back());
  frames_.pop_back();
}

std::optional<std::string> XmlnsStack::NsForPrefix(std::string_view prefix) const {
  // Prefixes that begin like this are never looked up: two have fixed namespaces, and the rest
  // count as undeclared.
  if (prefix.size() > 2 && (prefix.starts_with("xml") || prefix.starts_with("XML"))) {
    if (prefix == "xml") return std::string(XmlConstants::NS_XML);
    if (prefix == "xmlns") return std::string(XmlConstants::NS_XMLNS);
    return {};
  }
  const auto found =
      std::find_if(pairs_.rbegin(), pairs_.rend(), [&](const auto& pair) { return pair.first == prefix; });
  if (found != pairs_.rend()) return found->second;
  return prefix.empty() ? std::optional<std::string>("") : std::nullopt;
}

std::optional<std::string> XmlnsStack::PrefixForNs(std::string_view ns, bool isAttr) const {
  if (ns == XmlConstants::NS_XML) return "xml";
  if (ns == XmlConstants::NS_XMLNS) return "xmlns";
  if (isAttr ? ns.empty() : ns == NsForPrefix("")) return "";
  for (auto pair = pairs_.rbegin(); pair != pairs_.rend(); ++pair) {
    const bool usable = !isAttr || !pair->first.empty();
    // The second lookup rules out hidden prefixes: if p means u outside and v inside, the outer
    // pair matches u, but writing p would now mean v. An attribute can't use the default
    // namespace, hence the test for an empty prefix.
    if (usable && pair->second == ns && NsForPrefix(pair->first) == ns) return pair->first;
  }
  return {};
}

std::optional<std::string> XmlnsStack::AddNewPrefix(std::string_view ns, bool isAttr) {
  // No result means that a usable prefix exists already, not that something failed.
  if (PrefixForNs(ns, isAttr)) return {};
  std::string prefix;  // no prefix can stand for no namespace: the default one is taken back
  if (!ns.empty()) {
    const std::string suggestion = SuggestPrefix(ns);
    prefix = suggestion;
    // If "cli" is taken, "cli2cli" is tried next, then "cli3cli".
    for (int n = 2; NsForPrefix(prefix); ++n) prefix = suggestion + std::to_string(n) + suggestion;
  }
  AddXmlns(prefix, ns);
  return prefix;
}

std::string XmlnsStack::FormatQName(const QName& name, bool isAttr) const {
  // A namespace without a prefix would come out as a bare name, so AddNewPrefix has to run first,
  // as it does in printElement.
  const auto prefix = PrefixForNs(name.Namespace(), isAttr).value_or("");
  return prefix.empty() ? name.LocalPart() : prefix + ":" + name.LocalPart();
}

// The last word of the namespace, without a short ending such as that of a host, cut to three letters when
// long.
std::string XmlnsStack::SuggestPrefix(std::string_view ns) {
  std::size_t end = ns.size();
  const auto dot = ns.rfind('.');
  if (dot != ns.npos && dot > 0 && end - dot <= 5) end = dot;
  while (end > 0 && !isLetter(ns[end - 1])) --end;
  std::size_t begin = end;
  while (begin > 0 && isLetter(ns[begin - 1])) --begin;
  const std::size_t length = end - begin;
  // "jabber:client" gives "cli"; "urn:xmpp:ping:0" loses its digit and keeps the four letters of
  // "ping".
  const std::string word = lower(ns.substr(begin, length < 5 ? length : 3));
  // A prefix that begins with xml would not resolve in NsForPrefix, so words containing it are
  // replaced.
  return word.empty() || word.find("xml") != word.npos ? "ns" : word;
}

}  // namespace carrom
