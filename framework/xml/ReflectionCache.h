// What the tools that write and edit configurations know of a class: its fields in their kinds, and the classes by
// name.
#pragma once

#include "engine/base/Fields.h"
#include "framework/core/Namespaces.h"

namespace VQ {

// Which part of a field something is about: a plain value itself, or the keys or values of a collection.
ENUM(CustomValueMode, Default, Key, Value)

struct CustomValue {
  std::string Type;  // the name of a kind of value that a tool knows how to edit
  CustomValueMode Mode = CustomValueMode::Default;
};
struct CustomRange {
  float Min = 0, Max = 0, Default = 0;
  CustomValueMode Mode = CustomValueMode::Default;
  bool AllowCustomValues = false;
};

struct AccessRules {
  static constexpr std::string_view Transient = "Transient", Developer = "Role:Developer";
};

}  // namespace VQ

// static const engine::FieldDetails speed{.CustomRanges = {{0, 10, 5}}};
// f("speed", Speed, {.Details = &speed});
struct engine::FieldDetails {
  std::vector<std::string> DefaultValues = {};  // texts that need not be written
  std::string Access = {};                      // one of the AccessRules
  std::vector<VQ::CustomValue> CustomValues = {};
  std::vector<VQ::CustomRange> CustomRanges = {};
};

namespace VQ {

ENUM(PropertyType, SimpleValue, SimpleValueList, SimpleValueDict, SimpleValueHashSet, ComplexObject, ComplexObjectList,
     ComplexObjectDict, ComplexObjectHashSet, LegacyComplex, LegacyComplexList)

// A field of one object, good as long as the object.
struct ParseablePropertyInfo {
  std::string_view PropertyConfigName;
  VQ::PropertyType PropertyType = VQ::PropertyType::SimpleValue;
  void* Value = nullptr;
  const engine::ValueType* Type = nullptr;
  engine::FieldOptions Options;

  const engine::FieldDetails& Details() const;
  std::string_view Wrapper() const;  // the element around the items; sets have none
};

// What an optional value or a pointer holds, null when that is nothing; every other value is itself.
const void* Unboxed(const void* value, const engine::ValueType& type);

class ReflectionCache {
 public:
  // In the order in which they are written: plain values, objects, collections, and objects that write themselves.
  static std::vector<ParseablePropertyInfo> GetProperties(const void* object, const engine::ValueType& type,
                                                          bool reading = false);

  // Makes classes known by their full names; the composition root calls it before any thread reads configurations.
  template <engine::Record... T>
  static void Register() {
    (Add(engine::ValueTypeOf<T>()), ...);
  }
  static const engine::ValueType* GetImplementationInfo(std::string_view fullName);  // null for an unknown one
  static const engine::OrderedMap<std::string, const engine::ValueType*>& GetImplementations();

 private:
  static void Add(const engine::ValueType& type);
};

// A class as a value of a configuration, written by its full name. What names no class leaves it as it is.
struct TypeReference {
  const engine::ValueType* Type = nullptr;
};
bool Parse(std::string_view text, TypeReference& type);
std::string Print(TypeReference type);

void RegisterFrameworkConfigs();

}  // namespace VQ
