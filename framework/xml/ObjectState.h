// A configuration as a tree that tools can show and edit: every value with its type and what it may be.
#pragma once

#include <limits>

#include "framework/xml/ReflectionCache.h"

namespace VQ {

ENUM(ObjectMode, Invalid, Simple, Complex, Array, Dictionary, DictionaryEntry)

struct ObjectState;
using ObjectStatePtr = std::shared_ptr<const ObjectState>;

// Nodes are shared. Lists and sets are arrays; an empty pointer stands for what can't be shown.
struct ObjectState {
  static constexpr float None = std::numeric_limits<float>::quiet_NaN();

  std::string Id;    // the field's name, the place in a collection, or "key" and "value"
  std::string Type;  // the full name
  ObjectMode Mode = ObjectMode::Invalid;

  std::string Format;                // simple nodes
  std::optional<std::string> Value;  // none for a missing value
  std::vector<ObjectStatePtr> Props;

  std::string ElementType;
  std::vector<ObjectStatePtr> Items;  // of arrays, and the entries of dictionaries
  std::string CustomValueFormat;      // names a kind of value that the tool knows how to edit
  std::string ElementCustomValueFormat;
  std::string DKeyCustomValueFormat;
  std::string DValueCustomValueFormat;
  std::string DKeyType;
  std::string DValueType;
  ObjectStatePtr DKey;
  ObjectStatePtr DValue;

  float MinValue = None, MaxValue = None, DefaultValue = None;
  bool AllowCustomValues = false;

  // The edited tree over the base. Fields that only the base has stay, behind the edited ones; a collection is the
  // edited one, each item over the base's item of the same place. Either may be null.
  static ObjectStatePtr Override(const ObjectStatePtr& base, const ObjectStatePtr& edited);
  std::string ToString() const;
};

// Whether a field with this access rule is shown.
using PropertyFilter = std::function<bool(std::string_view accessValue)>;
namespace PropertyFilters {
bool All(std::string_view accessValue);
bool NonTransient(std::string_view accessValue);
bool ForRole(std::string_view accessValue, const std::vector<std::string>& roles);
}  // namespace PropertyFilters

namespace ConfigSerializer {
struct VersionInfo;
}

class ObjectStateSerializer {
 public:
  explicit ObjectStateSerializer(std::shared_ptr<const ConfigSerializer::VersionInfo> context = nullptr)
      : _context(std::move(context)) {}

  template <engine::Record T>
  ObjectStatePtr SerializeToNewState(const T& config, const PropertyFilter& propertyFilter, std::string name,
                                     std::string ownerCustomFormat = {}, float minValue = ObjectState::None,
                                     float maxValue = ObjectState::None, bool allowCustomValues = false) const {
    ObjectState node;
    node.Id = std::move(name);
    node.CustomValueFormat = std::move(ownerCustomFormat);
    node.MinValue = minValue;
    node.MaxValue = maxValue;
    node.AllowCustomValues = allowCustomValues;
    return SerializeObject(&config, engine::ValueTypeOf<T>(), propertyFilter, std::move(node), {});
  }
  // What a new value of the type looks like.
  ObjectStatePtr GetState(const engine::ValueType& type, const PropertyFilter& propertyFilter) const;

  // The types, and the kinds of values, that can be reached from a class, each once.
  static std::vector<const engine::ValueType*> GetMemberTypes(const engine::ValueType& type,
                                                              const PropertyFilter& propertyFilter);
  static std::vector<std::string> GetCustomValues(const engine::ValueType& type, const PropertyFilter& propertyFilter);

 private:
  using Owners = std::vector<const engine::ValueType*>;

  // `node` brings the id and the hints; `owners` are the classes on the way to the object.
  ObjectStatePtr SerializeObject(const void* config, const engine::ValueType& type,
                                 const PropertyFilter& propertyFilter, ObjectState node, Owners owners) const;
  ObjectStatePtr SerializeItems(const ParseablePropertyInfo& property, const PropertyFilter& propertyFilter,
                                const Owners& owners) const;

  std::shared_ptr<const ConfigSerializer::VersionInfo> _context;
};

// Fills a configuration from a tree. Fields without a node keep their values.
class ObjectStateParser {
 public:
  template <engine::Record T>
  static bool ParseConfig(T& config, const ObjectStatePtr& state, int sequencePosition = 0) {
    return ParseConfig(&config, engine::ValueTypeOf<T>(), state.get(), sequencePosition);
  }
  static bool ParseConfig(void* config, const engine::ValueType& type, const ObjectState* state, int sequencePosition);
};

}  // namespace VQ
