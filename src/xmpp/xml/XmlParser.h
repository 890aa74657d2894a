#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "xmpp/xml/PullParserThread.h"
#include "xmpp/xml/XmlElement.h"
#include "xmpp/xml/XmlnsStack.h"

namespace carrom {

// Reads a document from bytes as they come and hands each step to the class derived from it, with names
// resolved to their namespaces. Given a thread, each step comes as a message of its own on that thread;
// without one, all come before `Parse` returns. After an error, which is told once, nothing follows.
class XmlParser {
 public:
  explicit XmlParser(TalkThread* thread);
  virtual ~XmlParser() = default;
  XmlParser(const XmlParser&) = delete;
  XmlParser& operator=(const XmlParser&) = delete;

  bool Parse(std::string_view bytes);  // false once an error has been told
  // Starts over for a new document; steps of the old one that still wait are dropped. Not from within a step.
  void Reset();

 protected:
  virtual void StartElement(XmlElement element) = 0;  // with its attributes and without children
  virtual void EndElement() = 0;
  virtual void CharacterData(const std::string& text) = 0;
  virtual void Error() = 0;

 private:
  void onEvent(XmlEvent& event);
  void onStart(XmlEvent& event);
  QName ResolveQName(std::string_view name, bool isAttr) const;  // throws when a prefix isn't declared

  TalkThread* const thread_;
  XmlnsStack scopes_;
  bool sentError_ = false;
  std::optional<PullParserThread> reader_;
};

// Puts an element tree together from the steps of a document.
class XmlBuilder {
 public:
  void StartElement(XmlElement element);
  void EndElement() { open_.pop_back(); }
  void CharacterData(std::string_view text) {
    if (!open_.empty()) open_.back()->AddText(text);
  }
  bool Finished() const { return root_ && open_.empty(); }
  XmlElement CreateElement() {
    return std::move(*std::exchange(root_, nullptr));
  }  // gives the finished tree up
  const XmlElement* BuiltElement() const { return root_.get(); }
  void Reset() { *this = {}; }

 private:
  std::unique_ptr<XmlElement> root_;
  std::vector<XmlElement*> open_;
};

}  // namespace carrom
