/*
 * Turns configurations into ObjectState trees and back, using the fields that ReflectionCache
 * lists. SerializeObject and SerializeItems call each other down the object and give each value a
 * node with its type and editing hints. Override lays an edited tree over a base one, matching
 * nodes by id, and ParseConfig writes a tree into an object with ReadValue and ReadItems. Trees
 * are shared and constant once built, so a merge makes new nodes and reuses the untouched ones.
 * Walk visits types instead of values and serves the two static queries.
 */
#include "framework/xml/ObjectState.h"

#include "framework/log/Log.h"
#include "framework/xml/CustomXmlParser.h"
#include "framework/xml/CustomXmlSerializer.h"
#include "framework/xml/SimpleValues.h"
#include "framework/xml/XmlNodeExtensions.h"

namespace VQ {
namespace {

using engine::ValueShape;
using engine::ValueType;
using Nodes = std::vector<ObjectStatePtr>;

// The first node with the id wins; empty pointers are passed over.
ObjectStatePtr Find(const Nodes& nodes, std::string_view id) {
  for (const ObjectStatePtr& each : nodes)
    if (each && each->Id == id) return each;
  return nullptr;
}

// The result has the order and length of the edited list. An empty edited item stays empty here,
// whereas Override alone would answer with the base.
Nodes OverrideEach(const Nodes& base, const Nodes& edited) {
  Nodes merged;
  for (const ObjectStatePtr& each : edited)
    merged.push_back(each ? ObjectState::Override(Find(base, each->Id), each) : nullptr);
  return merged;
}

ObjectStatePtr Share(ObjectState node) { return std::make_shared<ObjectState>(std::move(node)); }

std::string CustomKind(const ParseablePropertyInfo& property, CustomValueMode mode) {
  for (const CustomValue& each : property.Details().CustomValues)
    if (each.Mode == mode) return each.Type;
  return {};
}

// A node with what the field says of its value, its keys or its items.
ObjectState Hinted(std::string id, const ParseablePropertyInfo& property, CustomValueMode mode) {
  ObjectState node;
  node.Id = std::move(id);
  node.CustomValueFormat = CustomKind(property, mode);
  // Only the first range for this mode counts; without one the limits stay None.
  for (const CustomRange& each : property.Details().CustomRanges)
    if (each.Mode == mode) {
      node.MinValue = each.Min;
      node.MaxValue = each.Max;
      node.DefaultValue = each.Default;
      node.AllowCustomValues = each.AllowCustomValues;
      break;
    }
  return node;
}

ObjectStatePtr Simple(const void* boxed, const ValueType& type, std::string_view format, ObjectState node) {
  const void* value = Unboxed(boxed, type);
  node.Mode = ObjectMode::Simple;
  node.Type = type.Unboxed().FullName;
  node.Format = format;
  // A missing value leaves Value unset, which keeps it distinct from an empty text.
  if (value) node.Value = SerializeSimpleValue(value, format, type.Unboxed());
  return Share(std::move(node));
}

// A collection's node without its items.
ObjectState CollectionNode(const ValueType& type, ObjectState node) {
  node.Type = type.FullName;
  if (type.Shape == ValueShape::Map) {
    node.Mode = ObjectMode::Dictionary;
    // Names are taken without the box, so a boxed type and its content read the same in the tree.
    node.DKeyType = type.Key().Unboxed().FullName;
    node.DValueType = type.Item().Unboxed().FullName;
  } else {
    node.Mode = ObjectMode::Array;
    node.ElementType = type.Item().Unboxed().FullName;
  }
  return node;
}

// Every type that can be reached, each once. `see` gets the fields on the way that the filter lets through.
template <class See>
void Walk(const ValueType& boxed, const PropertyFilter& filter, std::vector<const ValueType*>& types, const See& see) {
  const ValueType& type = boxed.Unboxed();
  // The list of results is also the record of what was visited. A type is added before its fields
  // are followed, so classes that refer to each other don't recurse forever.
  if (std::find(types.begin(), types.end(), &type) != types.end()) return;
  types.push_back(&type);
  if (type.Shape == ValueShape::Map) Walk(type.Key(), filter, types, see);
  if (type.IsCollection()) Walk(type.Item(), filter, types, see);
  if (type.Shape != ValueShape::Record) return;
  // Fields can only be listed from an instance, so a new one is made for the purpose.
  std::shared_ptr<void> fresh = type.Make();
  for (const ParseablePropertyInfo& each : ReflectionCache::GetProperties(fresh.get(), type)) {
    if (!filter(each.Details().Access)) continue;
    see(each);
    // The class itself is already in the list, so skipping such a field leaves out just the list
    // type.
    bool isListOfOwnClass = each.Type->Shape == ValueShape::List && &each.Type->Item().Unboxed() == &type;
    if (!isListOfOwnClass) Walk(*each.Type, filter, types, see);
  }
}

}  // namespace

// A null edited tree means no change and gives the base, which may itself be null. A simple edited
// node replaces the base node entirely, hints included.
ObjectStatePtr ObjectState::Override(const ObjectStatePtr& base, const ObjectStatePtr& edited) {
  static const ObjectState nothing;
  if (!edited) return base;
  if (edited->Mode == ObjectMode::Simple) return edited;
  const ObjectState& under = base ? *base : nothing;
  // Starting from a copy of the edited node keeps its id, type and hints; only the children are
  // merged below.
  ObjectState merged = *edited;
  switch (edited->Mode) {
    case ObjectMode::Complex:
      // With A=1 and B=2 in the base and B=5 edited, A is appended and the result is B=5, A=1. The
      // appended nodes then meet themselves in OverrideEach, which leaves their content the same.
      for (const ObjectStatePtr& each : under.Props)
        if (each && !Find(edited->Props, each->Id)) merged.Props.push_back(each);
      merged.Props = OverrideEach(under.Props, merged.Props);
      break;
    case ObjectMode::Array:
    // Base items without an edited partner are dropped: a base of three items and an edited list
    // with only item "0" give one item.
    case ObjectMode::Dictionary: merged.Items = OverrideEach(under.Items, edited->Items); break;
    case ObjectMode::DictionaryEntry:
      merged.DKey = Override(under.DKey, edited->DKey);
      merged.DValue = Override(under.DValue, edited->DValue);
      break;
    default: throw InvalidOperationException(engine::Format("Unsupported mode: {0}", edited->Mode));
  }
  return Share(std::move(merged));
}

std::string ObjectState::ToString() const {
  switch (Mode) {
    case ObjectMode::Complex: return engine::Format("'{0}' = ... [{1}]", Id, Type);
    case ObjectMode::Array: return engine::Format("'{0}' = ... [Array<{1}>, {2}]", Id, ElementType, Type);
    case ObjectMode::Dictionary:
      return engine::Format("'{0}' = ... [Dictionary<{1}, {2}>, {3}]", Id, DKeyType, DValueType, Type);
    case ObjectMode::DictionaryEntry:
      return engine::Format("{0} => {1}", DKey ? DKey->ToString() : "", DValue ? DValue->ToString() : "");
    // Serves simple nodes and those with an invalid mode; a missing value prints like an empty
    // one.
    default: return engine::Format("'{0}' = '{1}' [{2}]", Id, Value.value_or(""), Type);
  }
}

bool PropertyFilters::All(std::string_view) { return true; }
bool PropertyFilters::NonTransient(std::string_view accessValue) { return accessValue != AccessRules::Transient; }
// Rules without the prefix let everyone through. "Role:Admin" passes only if the list holds
// "Admin", with the same case. The roles must be bound before this can serve as a PropertyFilter.
bool PropertyFilters::ForRole(std::string_view accessValue, const std::vector<std::string>& roles) {
  constexpr std::string_view role = "Role:";
  return !accessValue.starts_with(role) ||
         std::find(roles.begin(), roles.end(), accessValue.substr(role.size())) != roles.end();
}

ObjectStatePtr ObjectStateSerializer::SerializeObject(const void* config, const ValueType& type,
                                                      const PropertyFilter& propertyFilter, ObjectState node,
                                                      Owners owners) const {
  // The list is a copy for each call, so it holds just the path down to this object and not its
  // siblings' classes.
  owners.push_back(&type);
  // Without a context the class's current version decides which fields are shown; with one, the
  // version listed there does, and a null pointer marks a class that isn't listed.
  int current = type.Declaration.CurrentVersion;
  const int* version = &current;
  if (_context) {
    auto found = _context->GetElementVersions().find(&type);
    version = found == _context->GetElementVersions().end() ? nullptr : &found->second;
  }
  for (const ParseablePropertyInfo& each : ReflectionCache::GetProperties(config, type)) {
    // Of a class that the context doesn't list only what was there from the start, or is gone, is shown.
    if (!each.Options.IsIn(version ? *version : each.Options.DeprecatedAfter)) continue;
    if (!propertyFilter(each.Details().Access)) continue;
    if (each.Type->IsCollection()) {
      node.Props.push_back(SerializeItems(each, propertyFilter, owners));
      continue;
    }
    ObjectState member = Hinted(std::string(each.PropertyConfigName), each, CustomValueMode::Default);
    if (each.PropertyType == PropertyType::SimpleValue) {
      node.Props.push_back(Simple(each.Value, *each.Type, each.Options.Format, std::move(member)));
      continue;
    }
    // A missing object is shown as a new one, unless that would never end.
    const ValueType& memberType = each.Type->Unboxed();
    const void* value = Unboxed(each.Value, *each.Type);
    // Declared outside the branch because the new object must live until the recursive call below
    // has read it.
    std::shared_ptr<void> fresh;
    if (!value) {
      // Example: a class with an empty field of its own class gets no node for that field, as each
      // new object would hold another empty one. Existing objects are followed whatever their
      // class.
      if (std::find(owners.begin(), owners.end(), &memberType) != owners.end()) continue;
      value = (fresh = memberType.Make()).get();
    }
    // An object has no single number as its default, so these two hints are reset; the limits from
    // Hinted stay.
    member.DefaultValue = ObjectState::None;
    member.AllowCustomValues = false;
    node.Props.push_back(SerializeObject(value, memberType, propertyFilter, std::move(member), owners));
  }
  node.Mode = ObjectMode::Complex;
  node.Type = type.FullName;
  return Share(std::move(node));
}

// The field's hints are split by mode: Default describes the collection, Value its items and Key
// the keys of a map.
ObjectStatePtr ObjectStateSerializer::SerializeItems(const ParseablePropertyInfo& property,
                                                     const PropertyFilter& propertyFilter, const Owners& owners) const {
  const ValueType &type = *property.Type, &itemType = type.Item();
  auto serializeItem = [&](const void* item, std::string id) -> ObjectStatePtr {
    ObjectState node = Hinted(std::move(id), property, CustomValueMode::Value);
    if (itemType.Unboxed().IsPlain()) return Simple(item, itemType, property.Options.Format, std::move(node));
    const void* value = Unboxed(item, itemType);
    // The empty pointer is still stored, so the items after it keep their places.
    if (!value) return nullptr;
    node.DefaultValue = ObjectState::None;
    node.AllowCustomValues = false;
    return SerializeObject(value, itemType.Unboxed(), propertyFilter, std::move(node), owners);
  };

  ObjectState node;
  node.Id = property.PropertyConfigName;
  node.CustomValueFormat = CustomKind(property, CustomValueMode::Default);
  node = CollectionNode(type, std::move(node));
  (type.Shape == ValueShape::Map ? node.DValueCustomValueFormat : node.ElementCustomValueFormat) =
      CustomKind(property, CustomValueMode::Value);
  if (type.Shape == ValueShape::Map) node.DKeyCustomValueFormat = CustomKind(property, CustomValueMode::Key);
  type.Each(property.Value, [&](const void* key, void* item) {
    // Taken before the item is added, so ids run "0", "1", "2". Override pairs items by these ids.
    std::string place = std::to_string(node.Items.size());
    // Lists and sets come without a key.
    if (!key) {
      node.Items.push_back(serializeItem(item, place));
      return;
    }
    ObjectState entry;
    entry.Id = place;
    entry.Mode = ObjectMode::DictionaryEntry;
    entry.DKey = Simple(key, type.Key(), property.Options.KeyFormat, Hinted("key", property, CustomValueMode::Key));
    entry.DValue = serializeItem(item, "value");
    node.Items.push_back(Share(std::move(entry)));
  });
  return Share(std::move(node));
}

ObjectStatePtr ObjectStateSerializer::GetState(const ValueType& boxed, const PropertyFilter& propertyFilter) const {
  const ValueType& type = boxed.Unboxed();
  if (type.IsCollection()) return Share(CollectionNode(type, {}));
  // The temporary object lives until the end of this statement, long enough for the tree to be
  // built from it.
  if (!type.IsPlain()) return SerializeObject(type.Make().get(), type, propertyFilter, {}, {});
  ObjectState node;
  node.Mode = ObjectMode::Simple;
  node.Type = type.FullName;
  return Share(std::move(node));
}

// The type itself comes first, followed by the others in the order in which they are met, plain
// types included.
std::vector<const ValueType*> ObjectStateSerializer::GetMemberTypes(const ValueType& type,
                                                                    const PropertyFilter& propertyFilter) {
  std::vector<const ValueType*> types;
  Walk(type, propertyFilter, types, [](const auto&) {});
  return types;
}

std::vector<std::string> ObjectStateSerializer::GetCustomValues(const ValueType& type,
                                                                const PropertyFilter& propertyFilter) {
  std::vector<const ValueType*> types;
  std::vector<std::string> kinds;
  // Kinds are gathered from all modes, in the order of their first appearance.
  Walk(type, propertyFilter, types, [&](const ParseablePropertyInfo& each) {
    for (const CustomValue& value : each.Details().CustomValues)
      if (std::find(kinds.begin(), kinds.end(), value.Type) == kinds.end()) kinds.push_back(value.Type);
  });
  return kinds;
}

namespace {

// False when the node holds nothing for the value.
bool ReadValue(void* value, const ValueType& boxed, const ObjectState* node, std::string_view format,
               int sequencePosition) {
  const ValueType& type = boxed.Unboxed();
  // Checked before the box is touched, so a missing or empty text leaves the value as it was. An
  // object goes on even without a node and then keeps its own defaults.
  if (type.IsPlain() && (!node || node->Value.value_or("").empty())) return false;
  void* target = boxed.Shape == ValueShape::Box ? boxed.Add(value, nullptr) : value;
  if (!type.IsPlain()) return ObjectStateParser::ParseConfig(target, type, node, sequencePosition);
  ParseSimpleValue(*node->Value, format, target, type);
  return true;
}

void ReadItems(const ParseablePropertyInfo& property, const ObjectState& node) {
  const ValueType &type = *property.Type, &itemType = type.Item();
  // The node replaces the collection instead of adding to it. A list or set whose node isn't an
  // array therefore ends up empty.
  type.Clear(property.Value);
  if (type.Shape != ValueShape::Map && node.Mode != ObjectMode::Array) return;
  // Counts accepted items only: if the second of three entries has no key, the third gets position
  // 1.
  int count = 0;
  for (const ObjectStatePtr& each : node.Items) {
    // Each item is filled outside the collection, so one that is skipped leaves no trace, and a
    // set receives the finished value.
    std::shared_ptr<void> item = itemType.Make();
    if (type.Shape != ValueShape::Map) {
      if (!ReadValue(item.get(), itemType, each.get(), property.Options.Format, count)) continue;
      if (type.Shape == ValueShape::Set)
        type.Insert(property.Value, item.get());
      else
        itemType.Assign(type.Add(property.Value, nullptr), item.get());
    } else {
      if (!each || each->Mode != ObjectMode::DictionaryEntry) continue;
      std::shared_ptr<void> key = type.Key().Make();
      if (!ReadValue(key.get(), type.Key(), each->DKey.get(), {}, 0) ||
          !ReadValue(item.get(), itemType, each->DValue.get(), property.Options.Format, count))
        continue;
      // A key that is already there doesn't make the map grow: with one entry before and still one
      // after, the key was repeated. By then the later value has been assigned.
      size_t before = type.Size(property.Value);
      itemType.Assign(type.Add(property.Value, key.get()), item.get());
      if (type.Size(property.Value) == before)
        throw DuplicateKeyException(
            engine::Format("The key {0} stands twice in '{1}'", each->DKey->ToString(), node.Id));
    }
    ++count;
  }
}

}  // namespace

bool ObjectStateParser::ParseConfig(void* config, const ValueType& type, const ObjectState* state,
                                    int sequencePosition) {
  if (!config) {
    Log::TraceError(LogTag::Utils, "ReflectingParser: Cannot parse config.'");
    return false;
  }
  for (const ParseablePropertyInfo& each : ReflectionCache::GetProperties(config, type, true)) {
    // The position is written first, so a node for the same field can still overwrite it.
    if (each.Options.Index) each.Type->Parse(engine::Print(sequencePosition), each.Value);
    // A null state acts like a tree without nodes: only index fields are set.
    ObjectStatePtr node = state ? Find(state->Props, each.PropertyConfigName) : nullptr;
    if (!node) continue;
    if (each.Type->IsCollection())
      ReadItems(each, *node);
    else
      ReadValue(each.Value, *each.Type, node.get(), each.Options.Format, 0);
  }
  // Runs once all fields are filled; nested objects have had their own call by then.
  if (type.OnAfterParsing) type.OnAfterParsing(config);
  return true;
}

}  // namespace VQ
