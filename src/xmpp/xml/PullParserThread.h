#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "xmpp/threads/TalkThread.h"

struct XML_ParserStruct;

namespace carrom {

// A step of an XML document, with names as they are written there: prefixes stay, and declarations of
// namespaces stand among the attributes.
struct XmlEvent {
  enum Kind { Error, StartElement, EndElement, CharacterData };
  Kind kind;
  std::string text;  // the name, the characters, or what is wrong
  std::vector<std::pair<std::string, std::string>> atts;
};

// Reads an XML document from bytes as they come and posts each step as a message to the thread that it was
// given, so that whatever one step causes is done before the next is seen. Without a thread the steps are
// delivered before `Parse` returns. Text of white space alone, CDATA sections and comments are not passed on.
//
// A document that is malformed, declares a type, nests deeper than `kMostDepth` or holds an element below the
// root of more than `kMostBytes` ends with an error; nothing is read after it.
class PullParserThread : public MessageHandler {
 public:
  static constexpr int kMostDepth = 256;
  static constexpr std::int64_t kMostBytes = 4 << 20;

  PullParserThread(TalkThread* thread, std::function<void(XmlEvent&)> deliver);
  ~PullParserThread() override;

  void Parse(std::string_view bytes);
  void OnMessage(Message& message) override;

 private:
  struct Callbacks;
  void add(XmlEvent event);
  void flushText();
  void fail(std::string why);

  TalkThread* thread_;
  std::function<void(XmlEvent&)> deliver_;
  std::unique_ptr<XML_ParserStruct, void (*)(XML_ParserStruct*)> reader_;
  std::vector<XmlEvent> events_;  // read and not yet posted
  std::string text_;
  bool cdata_ = false, failed_ = false;
  int depth_ = 0;
  std::int64_t read_ = 0, settled_ = 0;  // bytes read, and the end of the last element below the root
};

}  // namespace carrom
