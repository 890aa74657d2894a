#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "xmpp/xml/QName.h"

namespace carrom {

class XmlElement;

struct XmlConstants {
  static constexpr std::string_view NS_XML = "http://www.w3.org/XML/1998/namespace";
  static constexpr std::string_view NS_XMLNS = "http://www.w3.org/2000/xmlns/";
  static constexpr std::string_view STR_EMPTY = "", STR_XMLNS = "xmlns", STR_XML = "xml";
  static constexpr std::string_view STR_VERSION = "version", STR_ENCODING = "encoding";
};

// A node under an element: a text or another element.
class XmlChild {
 public:
  virtual ~XmlChild() = default;
  virtual const XmlElement* AsElement() const { return nullptr; }
  const std::string* AsText() const;  // none for an element
  bool IsText() const { return !AsElement(); }
  const XmlChild* NextChild() const { return next_; }

 protected:
  XmlChild() = default;
  XmlChild(const XmlChild&) {}  // a copy stands in no list
  XmlChild& operator=(const XmlChild&) { return *this; }

 private:
  friend class XmlElement;
  const XmlChild* next_ = nullptr;
};

struct XmlText : XmlChild {
  std::string text;
  explicit XmlText(std::string_view value) : text(value) {}
};

struct XmlAttr {
  QName name;
  std::string value;
};

// An XML element with its attributes and children in their order. It owns what is below it; a copy is deep.
//
//   XmlElement query(QN_QUERY, true);                  // true: carries its namespace as an xmlns attribute
//   query.AddElement(QN_SEAT).AddText("2");
//   for (auto* item = query.FirstNamed(QN_ITEM); item; item = item->NextNamed(QN_ITEM)) ...
class XmlElement : public XmlChild {
 public:
  static const QName QN_EMPTY;
  static const QName QN_XMLNS;  // the attribute that declares a default namespace

  explicit XmlElement(QName name, bool useDefaultNs = false);
  XmlElement(const XmlElement& other);
  XmlElement(XmlElement&&) = default;
  XmlElement& operator=(XmlElement other);

  // The element that a whole document holds; none when it isn't well-formed.
  static std::optional<XmlElement> ForStr(std::string_view document);
  std::string Str() const;

  const QName& Name() const { return name_; }
  const std::vector<XmlAttr>& Attributes() const { return attributes_; }
  const std::string& Attr(const QName& name) const;  // empty when there is none
  bool HasAttr(const QName& name) const;

  const XmlChild* FirstChild() const { return children_.empty() ? nullptr : children_.front().get(); }
  const XmlElement* FirstElement() const;
  const XmlElement* NextElement() const;  // the sibling behind this element
  const XmlElement* FirstNamed(const QName& name) const;
  const XmlElement* NextNamed(const QName& name) const;
  const std::string& BodyText() const;  // empty unless the element holds one text and nothing else
  const std::string& TextNamed(const QName& name) const;  // the body of the first child of that name

  XmlElement& SetAttr(const QName& name, std::string_view value);  // replaces the first of that name
  XmlElement& AddAttr(const QName& name, std::string_view value);
  XmlElement& AddText(std::string_view text);
  void SetBodyText(std::string_view text);  // in place of all children

  // Returns the child in its place, to be filled; it stays there as long as this element.
  XmlElement& AddElement(XmlElement child);
  XmlElement& AddElement(QName name) { return AddElement(XmlElement(std::move(name))); }

  const XmlElement* AsElement() const override { return this; }

  // --- Not reached by any flow

  const XmlElement* FirstWithNamespace(std::string_view ns) const;
  const XmlElement* NextWithNamespace(std::string_view ns) const;
  const XmlChild* LastChild() const { return children_.empty() ? nullptr : children_.back().get(); }
  XmlElement& FindOrAddNamedChild(const QName& name);
  void SetName(QName name) { name_ = std::move(name); }
  void ClearAttr(const QName& name);  // the first of that name
  void ClearChildren() { children_.clear(); }
  void ClearNamedChildren(const QName& name);
  // No predecessor means the first place. One that isn't a child of this element throws.
  XmlElement& InsertChildAfter(const XmlChild* predecessor, XmlElement child);
  void RemoveChildAfter(const XmlChild* predecessor);

  XmlElement& AddParsedText(const char* chars, std::size_t len) { return AddText({chars, len}); }
  // These go down to the last child `depth` times, and add there. A last child that is no element throws.
  XmlElement& AddAttr(const QName& name, std::string_view value, int depth);
  XmlElement& AddText(std::string_view text, int depth);
  XmlElement& AddElement(XmlElement child, int depth);

 private:
  using Children = std::vector<std::unique_ptr<XmlChild>>;
  Children::iterator placeAfter(const XmlChild* predecessor);
  XmlElement& lastAt(int depth);
  void relink();
  void append(std::unique_ptr<XmlChild> child);

  QName name_;
  std::vector<XmlAttr> attributes_;
  Children children_;
};

}  // namespace carrom
