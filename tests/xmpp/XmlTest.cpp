/*
 * Checks the XML tree, its printer and its reader against each other, and then the parser that
 * cuts a stream into stanzas. Trees are built by hand or read from text, edited, and compared by
 * what they print, so escaping, namespaces and the order of children show in plain strings.
 * Printing is tested both as a stanza inside the client's stream, where some namespaces are
 * already declared, and as a document of its own. The parser runs on a message thread and is read
 * after that thread has stopped.
 */
#include <gtest/gtest.h>

#include "xmpp/XmppConstants.h"
#include "xmpp/XmppStanzaParser.h"
#include "xmpp/xml/XmlElement.h"
#include "xmpp/xml/XmlPrinter.h"

using namespace carrom;
using namespace std::string_view_literals;
using X = XmppConstants;

namespace {

// As on the stream to the service.
std::string printed(const XmlElement& stanza) {
  std::string text;
  // The stream's header has already declared these two, so a client stanza prints without any
  // xmlns.
  XmlPrinter::PrintXml(text, stanza, {{"stream", X::ns_stream_}, {"", X::ns_client_}});
  return text;
}

const QName kQuery("carrom:iq:sendshot", "query"), kForce("carrom:iq:sendshot", "force");

}  // namespace

TEST(XmlElement, KeepsWhatIsPutIntoIt) {
  XmlElement query(kQuery);
  query.AddAttr(X::QN_ID, "1").AddAttr(X::QN_ID, "2").SetAttr(X::QN_ID, "3");
  // AddAttr doesn't look for an existing name, so there are two; SetAttr changes the first of
  // them, giving "3" and "2".
  EXPECT_EQ(query.Attributes()[0].value + query.Attributes()[1].value, "32");
  EXPECT_FALSE(query.HasAttr(X::QN_TO));

  query.AddText("a");
  query.AddText("b");
  EXPECT_EQ(query.BodyText(), "ab");
  query.AddElement(kForce).AddText("1");
  query.AddElement(X::QN_BODY);
  query.AddElement(kForce).AddText("2");
  // With elements beside the text there is no body text any more.
  EXPECT_EQ(query.BodyText(), "");
  const auto* second = query.FirstNamed(kForce)->NextNamed(kForce);
  EXPECT_EQ(second->BodyText(), "2");
  EXPECT_EQ(second->NextNamed(kForce), nullptr);

  XmlElement copy(query);
  copy.AddElement(kForce);
  // A copy has children of its own: what is added to it doesn't follow the last child of the
  // original.
  EXPECT_EQ(second->NextElement(), nullptr);
  copy.SetBodyText("only");
  EXPECT_EQ(copy.BodyText(), "only");
  EXPECT_EQ(query.FirstNamed(kForce)->BodyText(), "1");
}

TEST(XmlPrinter, DeclaresWhatIsNotInScopeAndNothingElse) {
  XmlElement iq(X::QN_IQ);
  EXPECT_EQ(printed(iq), "<iq/>");
  // The query declares its namespace as the default, so the force inside needs no prefix. The two
  // beside it are out of that scope, and each declares a prefix again because the first
  // declaration ends with its element. Quotes are escaped in attributes only.
  iq.AddElement(XmlElement(kQuery, true)).AddElement(kForce).AddText("1<2 & \"3\"");
  iq.AddElement(kForce).AddAttr(X::QN_NAME, "\"&\"");
  iq.AddElement(kForce);
  EXPECT_EQ(printed(iq),
            "<iq><query xmlns=\"carrom:iq:sendshot\"><force>1&lt;2 &amp; \"3\"</force></query>"
            "<sen:force name=\"&quot;&amp;&quot;\" xmlns:sen=\"carrom:iq:sendshot\"/>"
            "<sen:force xmlns:sen=\"carrom:iq:sendshot\"/></iq>");

  // The second namespace can't have the prefix send, which already stands for another one. The
  // element without a namespace needs xmlns="" to leave the client's default, and a prefix
  // beginning with xml is reserved, hence ns.
  XmlElement outer(QName("urn:send", "a"));
  outer.AddElement(QName("urn:send?", "b")).AddElement(QName("", "none"));
  outer.AddElement(QName("x&y:xmlish", "c"));
  EXPECT_EQ(printed(outer),
            "<send:a xmlns:send=\"urn:send\"><send2send:b xmlns:send2send=\"urn:send?\"><none "
            "xmlns=\"\"/></send2send:b>"
            "<ns:c xmlns:ns=\"x&amp;y:xmlish\"/></send:a>");
}

TEST(XmlPrinter, LeavesOutWhatXmlHasNoPlaceFor) {
  XmlElement body(X::QN_BODY);
  // The view literal keeps the zero byte from ending the text. Dropped are the control characters
  // other than the tab, a stray byte, an encoded surrogate, a sequence cut short, an overlong one
  // and U+FFFF; the characters around them stay.
  body.AddText("a\0b\x1b\xff c\xed\xa0\x80\xe2\x82 \xc0\xaf\tनम😀\xef\xbf\xbf"sv);
  EXPECT_EQ(printed(body), "<body>ab c \tनम😀</body>");
}

TEST(XmlElement, ReadsWhatItPrints) {
  XmlElement tree(kQuery, true);
  tree.AddAttr(X::QN_XML_LANG, "hi").AddAttr(QName("urn:other", "x"), "<\"'>");
  // The "&amp;" is text here, not an entity, so it must come back with these same five characters.
  tree.AddText("नमस्ते &amp; ").AddElement(QName("", "plain")).AddText("x\ny");
  tree.AddElement(QName("urn:other", "y"));
  const auto read = XmlElement::ForStr(tree.Str());
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Attr(QName("urn:other", "x")), "<\"'>");
  EXPECT_EQ(read->FirstChild()->AsText() ? *read->FirstChild()->AsText() : "", "नमस्ते &amp; ");
  EXPECT_EQ(read->FirstNamed(QName("", "plain"))->BodyText(), "x\ny");
  EXPECT_EQ(read->Str(), XmlElement::ForStr(read->Str())->Str());
}

TEST(XmlElement, RefusesWhatIsNoDocument) {
  EXPECT_TRUE(XmlElement::ForStr("<?xml version='1.0'?><!-- c --><a/>"));
  std::string deep;
  for (int i = 0; i < 300; ++i) deep += "<a>";
  // Some of these are well-formed until namespaces are looked at: x has no declaration, a prefix
  // is bound to nothing, and p:a and q:a are the same attribute twice, as both prefixes mean u.
  const std::string bad[] = {"",
                             "<a>",
                             "<a></b>",
                             "<a/><b/>",
                             "<a>&other;</a>",
                             "<!DOCTYPE a [<!ENTITY b 'c'>]><a>&b;</a>",
                             "<x:a/>",
                             "<xmlx:a xmlns:xmlx='urn:x'/>",
                             "<a xmlns:x=''/>",
                             "<a xmlns:p='u' xmlns:q='u' p:a='1' q:a='2'/>",
                             "<a xmlns='" + std::string(1000, 'u') + "'/>",
                             "<a>\xff</a>",
                             deep};
  for (const auto& text : bad) EXPECT_FALSE(XmlElement::ForStr(text)) << text;
}

TEST(XmlElement, KeepsItsChildrenInOrderWhileTheyAreEdited) {
  const QName a("", "a"), b("", "b"), c("", "c");
  XmlElement tree = *XmlElement::ForStr("<r><a>1</a>x<n xmlns='urn:n'/><b/><a/><m xmlns='urn:n'/></r>");
  const auto walk = [&] {
    std::string names;
    for (auto* child = tree.FirstChild(); child; child = child->NextChild())
      names += child->AsText() ? *child->AsText() : child->AsElement()->Name().LocalPart();
    return names;
  };
  EXPECT_EQ(tree.TextNamed(a) + tree.TextNamed(c), "1");
  EXPECT_EQ(tree.FirstWithNamespace("urn:n")->NextWithNamespace("urn:n"), tree.LastChild());
  // The name comes from a child that is itself removed, and the second a must go as well.
  tree.ClearNamedChildren(tree.FirstElement()->Name());
  EXPECT_EQ(walk(), "xnbm");
  // Null puts the new child in front. Then m, which follows b, is removed, leaving c, x, n and b.
  tree.InsertChildAfter(nullptr, XmlElement(c));
  tree.RemoveChildAfter(&tree.FindOrAddNamedChild(b));
  EXPECT_EQ(walk(), "cxnb");
  // Nothing follows the last child, so nothing changes.
  tree.RemoveChildAfter(tree.LastChild());
  tree.FindOrAddNamedChild(a);
  EXPECT_EQ(walk(), "cxnba");
  // The tree isn't one of its own children, so it is refused as a place.
  EXPECT_THROW(tree.RemoveChildAfter(&tree), std::invalid_argument);
}

TEST(XmlElement, AddsBelowItsLastChildren) {
  XmlElement tree = *XmlElement::ForStr("<r><a/><b/></r>");
  // The number says how many last children to go down: 1 is b, 2 is the new c. At 3 the way leads
  // to the text x, which can't hold anything, so it throws.
  tree.AddElement(XmlElement(QName("", "c")), 1);
  tree.AddAttr(X::QN_ID, "1", 2);
  tree.AddText("x", 2);
  EXPECT_EQ(tree.Str(), "<r><a/><b><c id=\"1\">x</c></b></r>");
  EXPECT_THROW(tree.AddText("y", 3), std::invalid_argument);
}

TEST(XmppStanzaParser, KnowsNothingOfTheOldStreamAfterAReset) {
  struct Parser : XmppStanzaParser, MessageHandler {
    std::string told;
    explicit Parser(TalkThread& thread) : XmppStanzaParser(&thread) {}
    void StartStream(const XmlElement& stream) override { told += stream.Name().LocalPart() + " "; }
    void Stanza(const XmlElement& stanza) override { told += stanza.Name().Namespace() + stanza.Str() + " "; }
    void EndStream() override { told += "end "; }
    void XmlError() override { told += "error "; }
    void OnMessage(Message& message) override {
      if (message.messageID == 1) {
        // The wrong end tag gives an error after the stream's start, and the unfinished half is
        // never told.
        Parse("<old xmlns='urn:old'><half></wrong>");
        return;
      }
      Reset();
      // Reset at once, before anything of it is told, so what Parse finds reaches the callbacks
      // later and not during the call.
      Parse("<dropped><a/>");
      Reset();
      Parse("<new><b/></new>");
    }
  };
  TalkThread thread;
  Parser parser(thread);
  thread.Start();
  for (const int round : {1, 2}) {
    thread.Post(parser, round);
    // Lets everything from the first round be told before the second one resets the parser.
    thread.waitUntilIdle();
  }
  thread.Stop();
  // The b has no namespace, so the old stream's default didn't carry over into the new one.
  EXPECT_EQ(parser.told, "old error new <b/> end ");
}
