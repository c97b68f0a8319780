/*
 * Puts the handles of XmlNode.h on top of pugixml, whose own types stay out of that header. A
 * handle keeps only the library's raw node pointer; each call wraps it again, lets pugixml do the
 * work and unwraps the result. Empty pugixml handles accept calls and return empty ones, which is
 * why asking nothing for something needs no checks here. The nodes belong to the pugi document in
 * XmlDocument::Storage and go with it.
 */
#include "framework/xml/XmlNode.h"

#include <pugixml.hpp>

namespace VQ {
namespace {

pugi::xml_node Wrap(pugi::xml_node_struct* node) { return pugi::xml_node(node); }

// The library takes names that end in a zero; most are short.
class ZeroEnded {
 public:
  explicit ZeroEnded(std::string_view text) : _text(_short) {
    // Up to 47 characters fit beside the closing zero; from 48 on the text goes to the heap. Since
    // the library reads to the first zero, a text with a zero inside is cut there.
    if (text.size() < sizeof(_short)) {
      text.copy(_short, text.size());
      _short[text.size()] = '\0';
    } else {
      _text = (_long = text).c_str();
    }
  }
  // _text may point into the object's own buffer, so a copy would point into the original.
  ZeroEnded(const ZeroEnded&) = delete;
  ZeroEnded& operator=(const ZeroEnded&) = delete;
  operator const char*() const { return _text; }

 private:
  char _short[48];
  std::string _long;
  const char* _text;
};

// Starts with the node itself and passes over text, comments and the like; empty when no element
// follows.
pugi::xml_node Element(pugi::xml_node node) {
  while (node && node.type() != pugi::node_element) node = node.next_sibling();
  return node;
}

// The library may deliver its output in several pieces, hence the append.
struct TextWriter : pugi::xml_writer {
  std::string Text;
  void write(const void* data, size_t size) override { Text.append(static_cast<const char*>(data), size); }
};

}  // namespace

const char* XmlNode::Name() const { return Wrap(_node).name(); }
XmlNode XmlNode::Parent() const { return XmlNode(Wrap(_node).parent().internal_object()); }
XmlNode XmlNode::FirstChild() const { return XmlNode(Element(Wrap(_node).first_child()).internal_object()); }
// Text and comments have no name to match, so the search by name needs no Element.
XmlNode XmlNode::FirstChild(std::string_view name) const {
  return XmlNode(Wrap(_node).child(ZeroEnded(name)).internal_object());
}
XmlNode XmlNode::Next() const { return XmlNode(Element(Wrap(_node).next_sibling()).internal_object()); }
XmlNode XmlNode::Next(std::string_view name) const {
  return XmlNode(Wrap(_node).next_sibling(ZeroEnded(name)).internal_object());
}

const char* XmlNode::Attribute(std::string_view name) const {
  pugi::xml_attribute attribute = Wrap(_node).attribute(ZeroEnded(name));
  // value() gives "" for a missing attribute as well, so only this test keeps absent and empty
  // apart.
  return attribute ? attribute.value() : nullptr;
}

// The library searches from the hint to the end and then from the start up to the hint, so order
// matters for speed, not for the result. `last` must be null or come from this same node: start
// with null for each element. A failed search leaves it as it was.
const char* XmlNode::Attribute(std::string_view name, pugi::xml_attribute_struct*& last) const {
  pugi::xml_attribute hint(last);
  pugi::xml_attribute attribute = Wrap(_node).attribute(ZeroEnded(name), hint);
  last = hint.internal_object();
  return attribute ? attribute.value() : nullptr;
}

void XmlElement::SetAttribute(std::string_view name, std::string_view value) {
  ZeroEnded key(name);
  pugi::xml_attribute attribute = Wrap(_node).attribute(key);
  if (!attribute) attribute = Wrap(_node).append_attribute(key);
  attribute.set_value(ZeroEnded(value));
}

XmlElement XmlElement::AddChild(std::string_view name) {
  return XmlElement(Wrap(_node).append_child(ZeroEnded(name)).internal_object());
}

// Moves the node itself, so handles to it stay good. pugixml refuses a node of another document,
// and then nothing happens.
void XmlElement::MoveToEnd(XmlNode child) { Wrap(_node).append_move(Wrap(child.Handle())); }
// False when the node is no direct child. After a removal, handles to it or to anything inside it
// must not be used.
bool XmlElement::RemoveChild(XmlNode child) { return Wrap(_node).remove_child(Wrap(child.Handle())); }

void XmlElement::RemoveChildren() { Wrap(_node).remove_children(); }

void XmlElement::Clear() {
  Wrap(_node).remove_attributes();
  RemoveChildren();
}

struct XmlDocument::Storage {
  pugi::xml_document Document;
};

// The document's own node serves as the handle, so the document can be used like an element.
// Storage lives on the heap, so that node stays where it is when an XmlDocument is moved.
XmlDocument::XmlDocument() : _storage(std::make_unique<Storage>()) { _node = _storage->Document.internal_object(); }
// Defined here because unique_ptr can delete Storage only where the type is complete.
XmlDocument::~XmlDocument() = default;
XmlDocument::XmlDocument(XmlDocument&& other) noexcept = default;
XmlDocument& XmlDocument::operator=(XmlDocument&& other) noexcept = default;

XmlDocument::SyntaxError XmlDocument::Parse(std::string_view text) {
  pugi::xml_parse_result result =
      _storage->Document.load_buffer(text.data(), text.size(), pugi::parse_default, pugi::encoding_utf8);
  if (result) return {};
  std::string_view before = text.substr(0, static_cast<size_t>(result.offset));
  auto lines = std::count(before.begin(), before.end(), '\n');
  size_t lineStart = lines == 0 ? 0 : before.rfind('\n') + 1;
  return {result.description(), static_cast<int>(lines) + 1, static_cast<int>(before.size() - lineStart) + 1};
}

std::string XmlDocument::OuterXml() const {
  TextWriter writer;
  // Without format_no_declaration the library would put an XML declaration in front.
  _storage->Document.save(writer, "", pugi::format_raw | pugi::format_no_declaration, pugi::encoding_utf8);
  return std::move(writer.Text);
}

std::string XmlDocument::Print() const {
  TextWriter writer;
  _storage->Document.save(writer, "  ", pugi::format_indent, pugi::encoding_utf8);
  return std::move(writer.Text);
}

}  // namespace VQ
