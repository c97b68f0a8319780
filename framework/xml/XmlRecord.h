// Saved records. One that lists its fields is read and written by them:
//
//   void FieldState::Describe(engine::Fields& f) {
//     f("storage", Storage);                          // a plain value: an attribute
//     f("worker_state", WorkerState);                 // a record: a child element
//     f("conveyor", Conveyors);                       // a list: a child element for each item
//     f("price", Prices, {.In = "prices"});           // the same inside one element "prices"
//     f("bought", Names, {.Attribute = "robot"});     // plain items stand in an attribute, "value" unless said
//     f("part", Parts);                               // a map: each item has its key in the attribute "name"
//   }
//
// What the file lacks keeps the value that it has in the object; collections are read anew. A class whose form no list
// of fields can say has its own `void Load(XmlNode)` and `void Save(XmlElement) const`, and may call LoadFields and
// SaveFields from there.
#pragma once

#include "engine/base/Fields.h"
#include "framework/xml/XmlNode.h"

namespace VQ {

template <class T>
concept XmlNodeSerializable = engine::Record<T> || engine::StoresItself<T>;

// Has its own Load(XmlNode) and Save(XmlElement).
bool SavesItself(const engine::ValueType& type);

// By its own Load and Save when it has them.
void LoadRecord(XmlNode node, void* record, const engine::ValueType& type);
void SaveRecord(XmlElement element, const void* record, const engine::ValueType& type);
// By its fields.
void LoadFields(XmlNode node, void* record, const engine::ValueType& type);
void SaveFields(XmlElement element, const void* record, const engine::ValueType& type);

template <XmlNodeSerializable T>
void LoadRecord(XmlNode node, T& record) {
  LoadRecord(node, &record, engine::ValueTypeOf<T>());
}
template <XmlNodeSerializable T>
void SaveRecord(XmlElement element, const T& record) {
  SaveRecord(element, &record, engine::ValueTypeOf<T>());
}
template <engine::Record T>
void LoadFields(XmlNode node, T& record) {
  LoadFields(node, &record, engine::ValueTypeOf<T>());
}
template <engine::Record T>
void SaveFields(XmlElement element, const T& record) {
  SaveFields(element, &record, engine::ValueTypeOf<T>());
}

// The text of a plain value in a saved attribute: moments as seconds since 1970, time spans as milliseconds, all others
// as they parse and print. False leaves the value as it was.
bool ParseSaved(std::string_view text, void* value, const engine::ValueType& type);
std::string PrintSaved(const void* value, const engine::ValueType& type);

}  // namespace VQ
