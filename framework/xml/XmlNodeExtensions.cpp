/*
 * Holds the typed readers and writers that need no template: required texts, vectors, path
 * queries, lists of strings and keyed children. They differ in how they take a missing attribute:
 * some put a default in its place, others throw InvalidOperationException.
 */
#include "framework/xml/XmlNodeExtensions.h"

#include <pugixml.hpp>

#include "framework/log/Log.h"
#include "framework/xml/XmlElementExtensions.h"

namespace VQ {
inline namespace XmlNodeExtensions {

std::string GetNotEmptyStringAttr(XmlNode node, std::string_view name) {
  const char* text = node.Attribute(name);
  if (!text || !*text)
    throw InvalidOperationException(engine::Format("GetNotEmptyStringAttr: string attribute wrong({0})", name));
  return text;
}

// A missing or unreadable coordinate becomes 0 by itself; the other one is kept.
engine::Vector2 CreateVectorFromNode(XmlNode node) {
  return {GetAttrValue(node, "x", 0.f), GetAttrValue(node, "y", 0.f)};
}

void SaveVectorToNode(engine::Vector2 vector, XmlElement element) {
  AddAttrValue(element, "x", vector.X);
  AddAttrValue(element, "y", vector.Y);
}

// Takes the first match. A path that ends at an attribute gives nothing, because node() is empty
// for it.
XmlNode SelectByPath(XmlNode parent, const char* path) {
  return XmlNode(pugi::xml_node(parent.Handle()).select_node(path).node().internal_object());
}

std::vector<std::string> LoadNodeList(XmlNode node, std::string_view name, std::string_view attrName) {
  std::vector<std::string> list;
  for (XmlNode child : node.Children(name)) {
    // An empty text is a text, as it was when the list was saved.
    const char* text = child.Attribute(attrName);
    // GetNotEmptyStringAttr is reached only when the attribute is absent, so it throws here, and
    // the items read so far are lost.
    list.push_back(text ? text : GetNotEmptyStringAttr(child, attrName));
  }
  return list;
}

std::vector<std::string> LoadNodeList(XmlNode node, std::string_view parentName, std::string_view name,
                                      std::string_view attrName) {
  std::vector<std::string> list;
  // Milder than the overload without a parent: a missing attribute gives an empty text, and a
  // missing parent an empty list.
  for (XmlNode child : node.FirstChild(parentName).Children(name)) list.push_back(GetAttrValue(child, attrName, ""));
  return list;
}

}  // namespace XmlNodeExtensions

inline namespace XmlElementExtensions {

XmlElement AddKeyedChild(XmlElement element, std::string_view name, std::string_view key) {
  // Checked before the child is added, so no element without a key is left behind. LoadNodeDict
  // throws on an empty "name", so one such entry would make the whole map unreadable. The empty
  // element returned tests as false, and SaveNodeDict then writes nothing.
  if (key.empty()) {
    Log::TraceErrorFormat(LogTag::Xml, "An entry '{0}' of '{1}' has no key and is not saved", name, element.Name());
    return {};
  }
  XmlElement child = element.AddChild(name);
  child.SetAttribute("name", key);
  return child;
}

}  // namespace XmlElementExtensions
}  // namespace VQ
