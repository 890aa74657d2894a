/*
 * Turns the raw steps of a PullParserThread into calls on the derived class, with prefixes
 * replaced by namespaces. Each start tag pushes a frame of declarations onto scopes_ and its end
 * tag pops it. Errors from the reader and from name resolution both pass through onEvent, where
 * sentError_ shuts out whatever follows. XmlBuilder hangs each new element below the innermost
 * open one.
 */
#include "xmpp/xml/XmlParser.h"

#include <set>
#include <stdexcept>

#include "base/Log.h"

namespace carrom {
namespace {

// Each name is looked up in all declarations, and holds a copy of its namespace.
constexpr std::size_t kMostDeclarations = 64, kLongestNamespace = 256;

}  // namespace

XmlParser::XmlParser(TalkThread* thread) : thread_(thread) { Reset(); }

void XmlParser::Reset() {
  // The callback holds this parser's address, one reason why a parser can't be copied.
  reader_.emplace(thread_, [this](XmlEvent& event) { onEvent(event); });
  scopes_ = {};
  sentError_ = false;
}

bool XmlParser::Parse(std::string_view bytes) {
  if (!sentError_) reader_->Parse(bytes);
  // With a thread, the steps of these bytes may still be waiting, so an error in them shows in a
  // later call.
  return !sentError_;
}

void XmlParser::onEvent(XmlEvent& event) {
  // Steps queued behind a start tag that failed in onStart still arrive, and are dropped here.
  if (sentError_) return;
  switch (event.kind) {
    case XmlEvent::StartElement:
      return onStart(event);
    case XmlEvent::CharacterData:
      return CharacterData(event.text);
    case XmlEvent::EndElement:
      scopes_.PopFrame();
      return EndElement();
    case XmlEvent::Error:
      log("XML: " + event.text);
      sentError_ = true;
      return Error();
  }
}

void XmlParser::onStart(XmlEvent& event) {
  scopes_.PushFrame();
  std::optional<XmlElement> element;
  try {
    // Declarations are taken in a pass of their own because they may follow their use: in <p:a
    // p:b="1" xmlns:p="u"/> the name comes first.
    for (const auto& [name, value] : event.atts) {
      if (name != "xmlns" && !name.starts_with("xmlns:")) continue;
      if (scopes_.size() == kMostDeclarations || value.size() > kLongestNamespace)
        throw std::invalid_argument("too much of namespaces");
      const bool isDefault = name == "xmlns";
      // An empty value is accepted for the default namespace alone, where it takes the outer one
      // back.
      if (!isDefault && value.empty()) throw std::invalid_argument("prefix without a namespace: " + name);
      scopes_.AddXmlns(isDefault ? "" : std::string_view(name).substr(6), value);
    }
    element.emplace(ResolveQName(event.text, false));
    std::set<std::pair<std::string, std::string>> names;  // two prefixes may stand for one namespace
    for (const auto& [name, value] : event.atts) {
      const QName resolved = ResolveQName(name, true);
      if (!names.emplace(resolved.LocalPart(), resolved.Namespace()).second)
        throw std::invalid_argument("duplicate attribute: " + name);
      // Declarations are kept as attributes as well, and the printer finds them there.
      element->AddAttr(resolved, value);
    }
  } catch (const std::invalid_argument& problem) {
    XmlEvent error{XmlEvent::Error, problem.what(), {}};
    return onEvent(error);
  }
  StartElement(std::move(*element));
}

QName XmlParser::ResolveQName(std::string_view name, bool isAttr) const {
  const auto colon = name.find(':');
  // The default namespace applies to elements but not to attributes. Reading the result unchecked
  // is fine, as NsForPrefix gives a value for the empty prefix in every case.
  if (colon == name.npos) return QName(isAttr ? "" : *scopes_.NsForPrefix(""), name);
  const auto ns = scopes_.NsForPrefix(name.substr(0, colon));
  if (!ns) throw std::invalid_argument("prefix not declared: " + std::string(name));
  return QName(*ns, name.substr(colon + 1));
}

void XmlBuilder::StartElement(XmlElement element) {
  if (open_.empty()) {
    root_ = std::make_unique<XmlElement>(std::move(element));
    open_.push_back(root_.get());
  } else {
    open_.push_back(&open_.back()->AddElement(std::move(element)));
  }
}

}  // namespace carrom
