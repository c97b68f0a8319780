// Typed writers of saved documents; each has its reader in XmlNodeExtensions.h.
#pragma once

#include <limits>

#include "framework/xml/XmlNodeExtensions.h"

namespace VQ {

// Call them with the element first: AddAttrValue(element, "level", Level).
inline namespace XmlElementExtensions {

// Text goes in as it stands; other types are printed by PrintSaved according to their ValueType.
template <class T>
void AddAttrValue(XmlElement element, std::string_view name, const T& value) {
  if constexpr (std::is_convertible_v<T, std::string_view>)
    element.SetAttribute(name, value);
  else
    element.SetAttribute(name, PrintSaved(&value, engine::ValueTypeOf<T>()));
}

// Leaves out what the reader finds by itself when it is given the same default.
template <class T>
void AddNonDefaultValue(XmlElement element, std::string_view name, const T& value,
                        const std::type_identity_t<T>& defaultValue) {
  // Floating-point values count as different once they are further apart than the smallest
  // positive number of the type, so this is no tolerance for rounding errors: 0.5 against
  // 0.5000001 is written.
  bool differs = false;
  if constexpr (std::is_floating_point_v<T>)
    differs = std::abs(value - defaultValue) > std::numeric_limits<T>::denorm_min();
  else
    differs = !(value == defaultValue);
  if (differs) AddAttrValue(element, name, value);
}

// The values 3 and 5 become two children called `name`, each with its number in `attrName`. The
// constraint is what separates this overload from the one for records with a parent, whose
// parameters have the same types: there the second text names the list's children, here an
// attribute.
template <class T>
requires engine::PlainValue<T>
void SaveNodeList(XmlElement element, std::string_view name, std::string_view attrName, const std::vector<T>& list) {
  for (const T& item : list) AddAttrValue(element.AddChild(name), attrName, item);
}
// Adds a new parent on each call, even for an empty list. The readers look only into the first
// child of that name, so a second list saved under the same parentName would not be found.
template <class T>
requires engine::PlainValue<T>
void SaveNodeListWithParent(XmlElement element, std::string_view parentName, std::string_view name,
                            std::string_view attrName, const std::vector<T>& list) {
  SaveNodeList(element.AddChild(parentName), name, attrName, list);
}

// Empty pointers are passed over before a child is added, so of three items with an empty one in
// the middle two are saved, and the last moves up a place.
template <class T>
void SaveNodeList(XmlElement element, std::string_view name, const std::vector<T>& list) {
  for (const T& item : list)
    if (const auto* record = RecordIn(item)) SaveRecord(element.AddChild(name), *record);
}
template <class T>
void SaveNodeList(XmlElement element, std::string_view parentName, std::string_view name, const std::vector<T>& list) {
  SaveNodeList(element.AddChild(parentName), name, list);
}
template <class T>
void SaveNodeListWithParent(XmlElement element, std::string_view parentName, std::string_view name,
                            const std::vector<T>& list) {
  SaveNodeList(element, parentName, name, list);
}
// The child is added before the factory runs and stays even if the factory writes nothing. Items
// are not checked, so a factory for pointers meets the empty ones too.
template <class T, std::invocable<const T&, XmlElement> Factory>
void SaveNodeRawList(XmlElement element, std::string_view name, const std::vector<T>& list, Factory factory) {
  for (const T& item : list) factory(item, element.AddChild(name));
}

// A new child with the key in "name"; nothing, and an error in the log, for an empty key, which no reader would accept.
XmlElement AddKeyedChild(XmlElement element, std::string_view name, std::string_view key);

// Each entry becomes one child with its key in "name". A plain value goes into "value"; a record
// is saved into the same element after the key, so a field that it writes as an attribute called
// "name" would replace the key.
template <class K, class T>
void SaveNodeDict(XmlElement element, std::string_view name, const engine::OrderedMap<K, T>& map) {
  for (const auto& [key, value] : map) {
    std::string keyText = PrintSaved(&key, engine::ValueTypeOf<K>());
    if constexpr (engine::PlainValue<T>) {
      if (XmlElement child = AddKeyedChild(element, name, keyText)) AddAttrValue(child, "value", value);
    } else if (const auto* record = RecordIn(value)) {
      // An empty pointer never gets here, so its entry is dropped without a line in the log; an
      // empty key yields no child, and the record is not saved.
      if (XmlElement child = AddKeyedChild(element, name, keyText)) SaveRecord(child, *record);
    }
  }
}
template <class K, class T>
void SaveNodeDictWithParent(XmlElement element, std::string_view parentName, std::string_view name,
                            const engine::OrderedMap<K, T>& map) {
  SaveNodeDict(element.AddChild(parentName), name, map);
}

// The record may be given through a pointer, but not an empty one: the result of RecordIn is used
// unchecked.
template <class T>
void SaveToNewChild(XmlElement parent, std::string_view name, const T& record) {
  SaveRecord(parent.AddChild(name), *RecordIn(record));
}
template <class T>
void SaveListToNewChild(XmlElement parent, std::string_view name, std::string_view nodeName,
                        const std::vector<T>& list) {
  SaveNodeList(parent.AddChild(name), nodeName, list);
}

}  // namespace XmlElementExtensions

inline namespace XmlDocumentExtensions {

// Expects a document without a root: the new one is added at the end, while LoadAs takes the
// first, so an older root would be read instead.
template <XmlNodeSerializable T>
XmlDocument& CreateFrom(XmlDocument& document, const T& instance) {
  SaveRecord(document.AddChild("root"), instance);
  return document;
}
// T has to be default constructible, since the record is made first and then filled from the root.
template <XmlNodeSerializable T>
T LoadAs(const XmlDocument& document) {
  T instance;
  LoadRecord(document.FirstChild("root"), instance);
  return instance;
}

}  // namespace XmlDocumentExtensions
}  // namespace VQ
