#pragma once

#include "xmpp/xml/XmlParser.h"

namespace carrom {

// Reads a stream: the root element as soon as it opens, then each child of it once it is complete. Text
// between them is dropped.
class XmppStanzaParser : private XmlParser {
 public:
  using XmlParser::Parse;
  using XmlParser::XmlParser;
  void Reset();  // for a new stream; not while something of the old one is being told

 protected:
  virtual void StartStream(const XmlElement& stream) = 0;
  virtual void Stanza(const XmlElement& stanza) = 0;
  virtual void EndStream() = 0;
  virtual void XmlError() = 0;

 private:
  void StartElement(XmlElement element) override;
  void EndElement() override;
  void CharacterData(const std::string& text) override { builder_.CharacterData(text); }
  void Error() override { XmlError(); }

  XmlBuilder builder_;
  int depth_ = 0;
};

}  // namespace carrom
