// Typed readers of saved documents. Absent and unreadable values give a default; only texts that must be there throw.
#pragma once

#include <concepts>

#include "engine/base/Exception.h"
#include "engine/base/Geometry.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Platform.h"
#include "framework/xml/XmlRecord.h"

namespace VQ {

class InvalidOperationException : public engine::ExceptionOf<InvalidOperationException> {
 public:
  using ExceptionOf::ExceptionOf;
};

// Call them with the node first: GetAttrValue(node, "level", 0).
inline namespace XmlNodeExtensions {

template <class T>
bool TryGetAttrValue(XmlNode node, std::string_view name, T& result) {
  const char* text = node.Attribute(name);
  if (text && ParseSaved(text, &result, engine::ValueTypeOf<T>())) return true;
  if constexpr (std::is_same_v<T, engine::Language>)
    result = engine::Language::Unknown;
  else
    result = T();
  return false;
}

template <class T>
T GetAttrValue(XmlNode node, std::string_view name, T def) {
  T result;
  return TryGetAttrValue(node, name, result) ? result : def;
}
inline std::string GetAttrValue(XmlNode node, std::string_view name, const char* def) {
  return GetAttrValue(node, name, std::string(def));
}

inline bool HasAttrValue(XmlNode node, std::string_view name) { return node.Attribute(name) != nullptr; }
std::string GetNotEmptyStringAttr(XmlNode node, std::string_view name);  // throws when absent or empty

// Replaces a value that is there and readable: TryChangeAttr<int>(node, "level", [](int level) { return level + 1; }).
template <class T, std::invocable<T> Map>
bool TryChangeAttr(XmlNode node, std::string_view name, Map map) {
  T value;
  if (!TryGetAttrValue(node, name, value)) return false;
  XmlElement(node).SetAttribute(name, engine::FormatArgument(map(value)));
  return true;
}

// The first direct child of that name, an XmlElement when the parent is one.
template <std::derived_from<XmlNode> Node>
auto SelectFirstNode(const Node& parent, std::string_view name) {
  using Child = std::conditional_t<std::derived_from<Node, XmlElement>, XmlElement, XmlNode>;
  return Child(parent.FirstChild(name));
}
template <std::derived_from<XmlNode> Node>
auto SelectFirstNode(const Node& parent, std::string_view parentName, std::string_view name) {
  return SelectFirstNode(SelectFirstNode(parent, parentName), name);
}

engine::Vector2 CreateVectorFromNode(XmlNode node);
void SaveVectorToNode(engine::Vector2 vector, XmlElement element);

// The record of a list item: the item itself or what it points to; null for an empty pointer.
template <class T>
auto* RecordIn(T& item) {
  if constexpr (XmlNodeSerializable<std::remove_const_t<T>>)
    return &item;
  else
    return item ? &*item : nullptr;
}

// Loads the first child of that name into `init`; without one `init` comes back as it was.
template <class T>
T LoadFromXPath(XmlNode parent, std::string_view name, T init) {
  XmlNode child = parent.FirstChild(name);
  if (auto* record = RecordIn(init); child && record) LoadRecord(child, *record);
  return init;
}
// The same with the first node that a path query finds: "fields/field[@level='3']".
XmlNode SelectByPath(XmlNode parent, const char* path);
template <class T>
T LoadFromXPathStrict(XmlNode parent, const char* xpath, T init) {
  XmlNode found = SelectByPath(parent, xpath);
  if (auto* record = RecordIn(init); found && record) LoadRecord(found, *record);
  return init;
}

// Lists: one child for each item. With a `parentName` they stand inside the first child of that name.
template <class T>
requires std::is_arithmetic_v<T> std::vector<T> LoadNodeList(XmlNode node, std::string_view name,
                                                             std::string_view attrName, T attrDef) {
  std::vector<T> list;
  for (XmlNode child : node.Children(name)) list.push_back(GetAttrValue(child, attrName, attrDef));
  return list;
}
template <class T>
requires std::is_arithmetic_v<T> std::vector<T> LoadNodeList(XmlNode node, std::string_view parentName,
                                                             std::string_view name, std::string_view attrName,
                                                             T attrDef) {
  return LoadNodeList(node.FirstChild(parentName), name, attrName, attrDef);
}
std::vector<std::string> LoadNodeList(XmlNode node, std::string_view name, std::string_view attrName);  // may throw
std::vector<std::string> LoadNodeList(XmlNode node, std::string_view parentName, std::string_view name,
                                      std::string_view attrName);

// Lists of records. The factory gets the number of items so far and returns a record or a pointer to one; an empty
// pointer skips the element.
template <std::invocable<int> Factory>
auto LoadNodeList(XmlNode node, std::string_view name, Factory factory) {
  std::vector<std::invoke_result_t<Factory, int>> list;
  for (XmlNode child : node.Children(name)) {
    auto item = factory(static_cast<int>(list.size()));
    auto* record = RecordIn(item);
    if (!record) continue;
    LoadRecord(child, *record);
    list.push_back(std::move(item));
  }
  return list;
}
template <std::invocable<int> Factory>
auto LoadNodeList(XmlNode node, std::string_view parentName, std::string_view name, Factory factory) {
  return LoadNodeList(node.FirstChild(parentName), name, factory);
}
// Here the factory reads the element itself.
template <std::invocable<XmlNode> Factory>
auto LoadNodeRawList(XmlNode node, std::string_view name, Factory factory) {
  std::vector<std::invoke_result_t<Factory, XmlNode>> list;
  for (XmlNode child : node.Children(name))
    if (auto item = factory(child); RecordIn(item)) list.push_back(std::move(item));
  return list;
}
template <std::invocable<XmlNode> Factory>
auto LoadNodeRawList(XmlNode node, std::string_view parentName, std::string_view name, Factory factory) {
  return LoadNodeRawList(node.FirstChild(parentName), name, factory);
}

// Maps: the key is the attribute "name", which must be there; of a repeated key the last value stays.
template <class T>
requires engine::PlainValue<T> engine::OrderedMap<std::string, T> LoadNodeDict(XmlNode node, std::string_view name,
                                                                               T def) {
  engine::OrderedMap<std::string, T> map;
  for (XmlNode child : node.Children(name))
    map.Set(GetNotEmptyStringAttr(child, "name"), GetAttrValue(child, "value", def));
  return map;
}
template <class T>
requires engine::PlainValue<T> engine::OrderedMap<std::string, T> LoadNodeDict(XmlNode node,
                                                                               std::string_view parentName,
                                                                               std::string_view name, T def) {
  return LoadNodeDict(node.FirstChild(parentName), name, def);
}
// The factory makes the record, or a pointer to it, from the key and, if it asks, from its place.
template <class Factory>
requires std::invocable<Factory, std::string> || std::invocable<Factory, std::string, int>
auto LoadNodeDict(XmlNode node, std::string_view name, Factory factory) {
  auto make = [&](const std::string& key, int index) {
    if constexpr (std::invocable<Factory, std::string, int>)
      return factory(key, index);
    else
      return factory(key);
  };
  engine::OrderedMap<std::string, decltype(make("", 0))> map;
  int index = 0;
  for (XmlNode child : node.Children(name)) {
    std::string key = GetNotEmptyStringAttr(child, "name");
    auto value = make(key, index++);
    LoadRecord(child, *RecordIn(value));
    map.Set(key, std::move(value));
  }
  return map;
}
template <class Factory>
requires std::invocable<Factory, std::string> || std::invocable<Factory, std::string, int>
auto LoadNodeDict(XmlNode node, std::string_view parentName, std::string_view name, Factory factory) {
  return LoadNodeDict(node.FirstChild(parentName), name, factory);
}

}  // namespace XmlNodeExtensions
}  // namespace VQ
