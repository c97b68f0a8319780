#include "framework/xml/XmlNode.h"

#include <pugixml.hpp>

namespace VQ {
namespace {

pugi::xml_node Wrap(pugi::xml_node_struct* node) { return pugi::xml_node(node); }

bool Same(const char* text, std::string_view name) {
  return std::strncmp(text, name.data(), name.size()) == 0 && text[name.size()] == '\0';
}

pugi::xml_node Element(pugi::xml_node node) {
  while (node && node.type() != pugi::node_element) node = node.next_sibling();
  return node;
}

pugi::xml_node Element(pugi::xml_node node, std::string_view name) {
  for (; node; node = node.next_sibling())
    if (node.type() == pugi::node_element && Same(node.name(), name)) return node;
  return node;
}

struct TextWriter : pugi::xml_writer {
  std::string Text;
  void write(const void* data, size_t size) override { Text.append(static_cast<const char*>(data), size); }
};

}  // namespace

const char* XmlNode::Name() const { return Wrap(_node).name(); }
XmlNode XmlNode::Parent() const { return XmlNode(Wrap(_node).parent().internal_object()); }
XmlNode XmlNode::FirstChild() const { return XmlNode(Element(Wrap(_node).first_child()).internal_object()); }
XmlNode XmlNode::FirstChild(std::string_view name) const {
  return XmlNode(Element(Wrap(_node).first_child(), name).internal_object());
}
XmlNode XmlNode::Next() const { return XmlNode(Element(Wrap(_node).next_sibling()).internal_object()); }
XmlNode XmlNode::Next(std::string_view name) const {
  return XmlNode(Element(Wrap(_node).next_sibling(), name).internal_object());
}

const char* XmlNode::Attribute(std::string_view name) const {
  for (pugi::xml_attribute attribute : Wrap(_node).attributes())
    if (Same(attribute.name(), name)) return attribute.value();
  return nullptr;
}

pugi::xml_attribute_struct* XmlNode::NextAttribute(pugi::xml_attribute_struct* after) const {
  return (after ? pugi::xml_attribute(after).next_attribute() : Wrap(_node).first_attribute()).internal_object();
}
const char* XmlNode::AttributeName(pugi::xml_attribute_struct* attribute) {
  return pugi::xml_attribute(attribute).name();
}
const char* XmlNode::AttributeValue(pugi::xml_attribute_struct* attribute) {
  return pugi::xml_attribute(attribute).value();
}

void XmlElement::SetAttribute(std::string_view name, std::string_view value) {
  pugi::xml_node node = Wrap(_node);
  std::string text(name);
  pugi::xml_attribute attribute = node.attribute(text.c_str());
  if (!attribute) attribute = node.append_attribute(text.c_str());
  attribute.set_value(text.assign(value).c_str());
}

bool XmlElement::RemoveAttribute(std::string_view name) {
  return Wrap(_node).remove_attribute(std::string(name).c_str());
}

XmlElement XmlElement::AddChild(std::string_view name) {
  return XmlElement(Wrap(_node).append_child(std::string(name).c_str()).internal_object());
}

XmlElement XmlElement::AddCopy(XmlNode original) {
  return XmlElement(Wrap(_node).append_copy(Wrap(original.Handle())).internal_object());
}

void XmlElement::MoveToEnd(XmlNode child) { Wrap(_node).append_move(Wrap(child.Handle())); }
bool XmlElement::RemoveChild(XmlNode child) { return Wrap(_node).remove_child(Wrap(child.Handle())); }

void XmlElement::Clear() {
  Wrap(_node).remove_attributes();
  Wrap(_node).remove_children();
}

struct XmlDocument::Storage {
  pugi::xml_document Document;
};

XmlDocument::XmlDocument() : _storage(std::make_unique<Storage>()) { _node = _storage->Document.internal_object(); }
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
  _storage->Document.save(writer, "", pugi::format_raw | pugi::format_no_declaration, pugi::encoding_utf8);
  return std::move(writer.Text);
}

std::string XmlDocument::Print() const {
  TextWriter writer;
  _storage->Document.save(writer, "  ", pugi::format_indent, pugi::encoding_utf8);
  return std::move(writer.Text);
}

XmlDocument XmlDocument::Clone() const {
  XmlDocument copy;
  copy._storage->Document.reset(_storage->Document);
  return copy;
}

}  // namespace VQ
