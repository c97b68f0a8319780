/*
 * Lists the fields of an object and finds registered types by name. GetProperties lets the type
 * describe an object to a Recorder, which notes each field's name, kind, address and options, and
 * then sorts the fields into writing order. The type registry is separate: Register and Add fill
 * it, and TypeReference values are parsed through it.
 */
#include "framework/xml/ReflectionCache.h"

#include "framework/xml/CustomXmlSerializer.h"
#include "framework/xml/GameMetadata.h"
#include "framework/xml/SampleConfig.h"
#include "framework/xml/XmlRecord.h"

namespace VQ {
namespace {

using engine::ValueShape;
using engine::ValueType;

PropertyType KindOf(const ValueType& type) {
  // The kind of a collection depends on its items, without their box: a list of boxed numbers is a
  // SimpleValueList. For a map the key plays no part.
  const ValueType& inner = (type.IsCollection() ? type.Item() : type).Unboxed();
  bool isPlain = inner.IsPlain();
  switch (type.Shape) {
    case ValueShape::List:
      return isPlain                         ? PropertyType::SimpleValueList
             : inner.Declaration.ForceLegacy ? PropertyType::LegacyComplexList
                                             : PropertyType::ComplexObjectList;
    case ValueShape::Set: return isPlain ? PropertyType::SimpleValueHashSet : PropertyType::ComplexObjectHashSet;
    case ValueShape::Map: return isPlain ? PropertyType::SimpleValueDict : PropertyType::ComplexObjectDict;
    default:
      return isPlain              ? PropertyType::SimpleValue
             : SavesItself(inner) ? PropertyType::LegacyComplex
                                  : PropertyType::ComplexObject;
  }
}

// Stores the address of each field and not its content, so the records are usable only while the
// described object lives.
class Recorder : public engine::Fields {
 public:
  explicit Recorder(bool reading) : _reading(reading) {}
  bool Reading() const override { return _reading; }
  std::vector<ParseablePropertyInfo> Properties;

 protected:
  void Field(std::string_view name, void* value, const ValueType& type, const engine::FieldOptions& options) override {
    Properties.push_back({name, KindOf(type), value, &type, options});
  }

 private:
  bool _reading;
};

engine::OrderedMap<std::string, const ValueType*>& Known() {
  static engine::OrderedMap<std::string, const ValueType*> types;
  return types;
}

// Which group a kind is written in, and within it by the version that brought the field.
std::pair<int, int> WritingRank(const ParseablePropertyInfo& property) {
  // The group outweighs the version: a simple field from version 5, {0, 5}, comes before an object
  // from version 0, {1, 0}. LegacyComplex goes last, with its versions ignored.
  switch (property.PropertyType) {
    case PropertyType::SimpleValue: return {0, property.Options.IntroducedIn};
    case PropertyType::ComplexObject: return {1, property.Options.IntroducedIn};
    case PropertyType::LegacyComplex: return {3, 0};
    default: return {2, property.Options.IntroducedIn};
  }
}

}  // namespace

const engine::FieldDetails& ParseablePropertyInfo::Details() const {
  // One shared empty object, so callers can loop over the details without a null check.
  static const engine::FieldDetails none;
  return Options.Details ? *Options.Details : none;
}

std::string_view ParseablePropertyInfo::Wrapper() const {
  // A set has no wrapper, even if its options name one.
  return Type->Shape == ValueShape::Set ? std::string_view() : Options.In;
}

const void* Unboxed(const void* value, const ValueType& type) {
  if (type.Shape != ValueShape::Box) return value;
  // Stays null when the box is empty, as Each then has nothing to visit.
  const void* inner = nullptr;
  type.Each(const_cast<void*>(value), [&](const void*, void* item) { inner = item; });
  return inner;
}

std::vector<ParseablePropertyInfo> ReflectionCache::GetProperties(const void* object, const ValueType& type,
                                                                  bool reading) {
  Recorder recorder(reading);
  type.Describe(const_cast<void*>(object), recorder);
  // The sort must be stable: fields of equal rank keep the order in which Describe names them.
  std::stable_sort(recorder.Properties.begin(), recorder.Properties.end(),
                   [](const auto& a, const auto& b) { return WritingRank(a) < WritingRank(b); });
  // The vector is a member of a local object, so without the explicit move it would be copied.
  return std::move(recorder.Properties);
}

const engine::OrderedMap<std::string, const ValueType*>& ReflectionCache::GetImplementations() { return Known(); }
void ReflectionCache::Add(const ValueType& type) { Known().Set(std::string(type.FullName), &type); }

const ValueType* ReflectionCache::GetImplementationInfo(std::string_view fullName) {
  const ValueType* const* found = Known().Find(std::string(fullName));
  return found ? *found : nullptr;
}

bool Parse(std::string_view text, TypeReference& type) {
  // An unknown name leaves the reference unchanged and still counts as parsed.
  if (const ValueType* found = ReflectionCache::GetImplementationInfo(text)) type.Type = found;
  return true;
}

std::string Print(TypeReference type) { return type.Type ? std::string(type.Type->FullName) : ""; }

// Must run before any of these types is looked up by name.
void RegisterFrameworkConfigs() {
  ReflectionCache::Register<ConfigSerializer::VersionInfo, SerializationContext, GameMetadata, ConfigMetadata,
                            SampleConfig, SampleConfigChild>();
}

}  // namespace VQ
