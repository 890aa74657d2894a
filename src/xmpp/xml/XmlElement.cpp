/*
 * Holds an XML tree in which each element owns its children through a vector, while each child
 * also points to its next sibling, so that a walk needs no parent. The two must agree: append
 * links a child added at the end, and relink rebuilds the links after an insertion or removal
 * elsewhere. Lookups walk those links and answer with null or a shared empty string when nothing
 * fits. Text becomes a tree through Document, which feeds the parser's steps to an XmlBuilder, and
 * a tree becomes text through XmlPrinter.
 */
#include "xmpp/xml/XmlElement.h"

#include <algorithm>
#include <stdexcept>

#include "xmpp/xml/XmlParser.h"
#include "xmpp/xml/XmlPrinter.h"

namespace carrom {
namespace {

// Lookups that return a reference need something to refer to when they find nothing; this one
// outlives the call.
const std::string kNone;

// The child passed in counts too, so callers that want what follows pass NextChild().
const XmlElement* elementFrom(const XmlChild* child) {
  while (child && !child->AsElement()) child = child->NextChild();
  return child ? child->AsElement() : nullptr;
}

// Tests the given element first; NextNamed therefore starts from NextElement(), or a loop over
// items would stay on the same one.
const XmlElement* namedFrom(const XmlElement* element, const QName& name) {
  while (element && element->Name() != name) element = element->NextElement();
  return element;
}

const XmlElement* withNamespaceFrom(const XmlElement* element, std::string_view ns) {
  while (element && element->Name().Namespace() != ns) element = element->NextElement();
  return element;
}

// A template so that it yields a const iterator for Attr and a writable one for SetAttr and
// ClearAttr.
template <class List>
auto find(List& attributes, const QName& name) {
  return std::find_if(attributes.begin(), attributes.end(), [&](const XmlAttr& a) { return a.name == name; });
}

// Gathers the one element of a document.
class Document : public XmlParser {
 public:
  std::optional<XmlElement> root;

  // Without a thread all steps have arrived when Parse returns. Its result alone isn't enough: for
  // "<a><b/>" it is true, but a is still open, so Finished is false and root stays empty.
  explicit Document(std::string_view text) : XmlParser(nullptr) {
    if (!Parse(text) || !builder_.Finished()) return;
    root = builder_.CreateElement();
  }

 private:
  void StartElement(XmlElement element) override { builder_.StartElement(std::move(element)); }
  void EndElement() override { builder_.EndElement(); }
  void CharacterData(const std::string& text) override { builder_.CharacterData(text); }
  void Error() override {}

  XmlBuilder builder_;
};

}  // namespace

const QName XmlElement::QN_EMPTY;
// It has no namespace because the parser resolves an attribute without a prefix that way; the
// printer recognises a default declaration by this very name.
const QName XmlElement::QN_XMLNS("", XmlConstants::STR_XMLNS);

const std::string* XmlChild::AsText() const {
  // The cast relies on XmlText being the one kind of child that is no element; another kind would
  // need its own test here and in IsText.
  return AsElement() ? nullptr : &static_cast<const XmlText*>(this)->text;
}

XmlElement::XmlElement(QName name, bool useDefaultNs) : name_(std::move(name)) {
  // An ordinary attribute, which the printer reads as a declaration, so it doesn't add a second
  // one.
  if (useDefaultNs) AddAttr(QN_XMLNS, name_.Namespace());
}

// Children are copied one by one through append so that their links lead to the copies and not
// into the other tree.
XmlElement::XmlElement(const XmlElement& other)
    : XmlChild(other), name_(other.name_), attributes_(other.attributes_) {
  children_.reserve(other.children_.size());
  for (const auto& child : other.children_) {
    if (const auto* text = child->AsText()) {
      append(std::make_unique<XmlText>(*text));
    } else {
      append(std::make_unique<XmlElement>(*child->AsElement()));
    }
  }
}

// The argument is a value of its own by the time anything here is replaced, so an element may be
// assigned from one of its own descendants. The link to the next sibling isn't touched: the
// element keeps its place in its parent's list.
XmlElement& XmlElement::operator=(XmlElement other) {
  name_ = std::move(other.name_);
  attributes_ = std::move(other.attributes_);
  children_ = std::move(other.children_);
  return *this;
}

std::optional<XmlElement> XmlElement::ForStr(std::string_view document) { return Document(document).root; }

std::string XmlElement::Str() const {
  std::string text;
  XmlPrinter::PrintXml(text, *this);
  return text;
}

const std::string& XmlElement::Attr(const QName& name) const {
  const auto found = find(attributes_, name);
  return found == attributes_.end() ? kNone : found->value;
}

bool XmlElement::HasAttr(const QName& name) const { return find(attributes_, name) != attributes_.end(); }

const XmlElement* XmlElement::FirstElement() const { return elementFrom(FirstChild()); }
const XmlElement* XmlElement::NextElement() const { return elementFrom(NextChild()); }
const XmlElement* XmlElement::FirstNamed(const QName& name) const { return namedFrom(FirstElement(), name); }
const XmlElement* XmlElement::NextNamed(const QName& name) const { return namedFrom(NextElement(), name); }

const std::string& XmlElement::BodyText() const {
  // Text added in several goes still counts as one, because AddText joins it to a text that stands
  // last.
  const auto* text = children_.size() == 1 ? children_.front()->AsText() : nullptr;
  return text ? *text : kNone;
}

XmlElement& XmlElement::SetAttr(const QName& name, std::string_view value) {
  const auto found = find(attributes_, name);
  if (found == attributes_.end()) return AddAttr(name, value);
  found->value = value;
  return *this;
}

// Doesn't look for an attribute of the same name. If two stand side by side, Attr and SetAttr see
// the first.
XmlElement& XmlElement::AddAttr(const QName& name, std::string_view value) {
  attributes_.push_back({name, std::string(value)});
  return *this;
}

XmlElement& XmlElement::AddText(std::string_view text) {
  // An empty text makes no child, so the element still prints as an empty tag.
  if (text.empty()) return *this;
  if (!children_.empty() && children_.back()->AsText()) {
    static_cast<XmlText&>(*children_.back()).text += text;
  } else {
    append(std::make_unique<XmlText>(text));
  }
  return *this;
}

void XmlElement::SetBodyText(std::string_view text) {
  const std::string kept(text);  // it may stand below this very element
  children_.clear();
  AddText(kept);
}

// The child lives on the heap and the vector holds just its pointer, so the reference survives
// later additions. XmlBuilder depends on this for its list of open elements.
XmlElement& XmlElement::AddElement(XmlElement child) {
  auto owned = std::make_unique<XmlElement>(std::move(child));
  auto& placed = *owned;
  append(std::move(owned));
  return placed;
}

// The newcomer's own link is already null, since a freshly made, copied or moved child stands in
// no list.
void XmlElement::append(std::unique_ptr<XmlChild> child) {
  if (!children_.empty()) children_.back()->next_ = child.get();
  children_.push_back(std::move(child));
}

const std::string& XmlElement::TextNamed(const QName& name) const {
  const auto* child = FirstNamed(name);
  return child ? child->BodyText() : kNone;
}

const XmlElement* XmlElement::FirstWithNamespace(std::string_view ns) const {
  return withNamespaceFrom(FirstElement(), ns);
}
const XmlElement* XmlElement::NextWithNamespace(std::string_view ns) const {
  return withNamespaceFrom(NextElement(), ns);
}

XmlElement& XmlElement::FindOrAddNamedChild(const QName& name) {
  const auto* child = FirstNamed(name);
  // Dropping the const is allowed because the child belongs to this element, which isn't const
  // here.
  return child ? const_cast<XmlElement&>(*child) : AddElement(name);
}

void XmlElement::ClearAttr(const QName& name) {
  if (const auto found = find(attributes_, name); found != attributes_.end()) attributes_.erase(found);
}

void XmlElement::ClearNamedChildren(const QName& name) {
  std::erase_if(children_, [name](const auto& child) {  // a copy: it may be the name of one that goes
    return child->AsElement() && child->AsElement()->Name() == name;
  });
  // With children a, x, b and x erased, a would still point to the destroyed x.
  relink();
}

XmlElement& XmlElement::InsertChildAfter(const XmlChild* predecessor, XmlElement child) {
  // The place is found before the insertion, which may move the vector's storage; the iterator
  // that insert returns is the one to use afterwards.
  const auto placed =
      children_.insert(placeAfter(predecessor), std::make_unique<XmlElement>(std::move(child)));
  relink();
  return static_cast<XmlElement&>(**placed);
}

void XmlElement::RemoveChildAfter(const XmlChild* predecessor) {
  // Nothing is removed when the predecessor is the last child, or when there are no children and
  // it is null.
  if (const auto place = placeAfter(predecessor); place != children_.end()) children_.erase(place);
  relink();
}

XmlElement& XmlElement::AddAttr(const QName& name, std::string_view value, int depth) {
  return lastAt(depth).AddAttr(name, value);
}
XmlElement& XmlElement::AddText(std::string_view text, int depth) { return lastAt(depth).AddText(text); }
XmlElement& XmlElement::AddElement(XmlElement child, int depth) {
  return lastAt(depth).AddElement(std::move(child));
}

// Depth 0 or less is this element. In <a><b/><c><d/></c></a>, depth 1 from a gives c and depth 2
// gives d, while depth 3 throws because d is empty.
XmlElement& XmlElement::lastAt(int depth) {
  if (depth <= 0) return *this;
  if (children_.empty() || children_.back()->IsText())
    throw std::invalid_argument("no element at this depth");
  return static_cast<XmlElement&>(*children_.back()).lastAt(depth - 1);
}

XmlElement::Children::iterator XmlElement::placeAfter(const XmlChild* predecessor) {
  if (!predecessor) return children_.begin();
  // Compares addresses, not contents: an equal copy of a child isn't found.
  const auto found = std::ranges::find(children_, predecessor, &std::unique_ptr<XmlChild>::get);
  if (found == children_.end()) throw std::invalid_argument("not a child of this element");
  // Behind the last child this is end(), which insert accepts and RemoveChildAfter checks for.
  return found + 1;
}

// Sets each link anew from the vector's order, so it is right after any change, at the cost of a
// pass over all children.
void XmlElement::relink() {
  for (std::size_t i = 0; i < children_.size(); ++i)
    children_[i]->next_ = i + 1 < children_.size() ? children_[i + 1].get() : nullptr;
}

}  // namespace carrom
