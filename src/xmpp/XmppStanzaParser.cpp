/*
 * Splits the parser's events by depth: the root opens and ends the stream, and what lies deeper
 * goes to the builder.
 */
#include "xmpp/XmppStanzaParser.h"

namespace carrom {

void XmppStanzaParser::Reset() {
  XmlParser::Reset();
  builder_.Reset();
  depth_ = 0;
}

void XmppStanzaParser::StartElement(XmlElement element) {
  if (depth_++ == 0) return StartStream(element);
  builder_.StartElement(std::move(element));
}

void XmppStanzaParser::EndElement() {
  if (--depth_ == 0) return EndStream();
  builder_.EndElement();
  // For a child a that holds b, the depth runs 2, 3, 2, 1, and only the last step tells of a.
  if (depth_ == 1) Stanza(builder_.CreateElement());
}

}  // namespace carrom
