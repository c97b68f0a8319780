// One list of fields per class, and everything that reads, writes or checks objects walks over it.
//
//   void TruckView::Describe(engine::Fields& f) {
//     FIELDS(f, BarnTruckStop, Points)           // the name in the file is the member's
//     f("Mark", Mark, {.Optional = true});
//   }
//
// A walker derives from `Fields` and gets, for each field, its name, where it lies, its type and its options. A new
// plain type needs only `bool Parse(std::string_view, T&)` and `std::string Print(const T&)` beside it; a class with a
// `Describe` is a record, and so is one that reads and writes itself with its own `Load(node)` and `Save(element)`.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Asset.h"
#include "engine/base/Enum.h"
#include "engine/base/Geometry.h"
#include "engine/base/Living.h"
#include "engine/base/Numbers.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Time.h"
#include "engine/base/TypeName.h"

namespace engine {

class Fields;
struct ValueType;

ENUM(DefaultMode, NotSpecified, AlwaysUseDefaultValue, TrySkipDefaultValue)

struct FieldDetails;  // what the tools that write and edit configurations want to know; defined where they are

// What a field asks beyond its name. Each walker uses what concerns it.
struct FieldOptions {
  std::string_view In = {};              // the element that wraps the items of a collection
  std::string_view Attribute = "value";  // the attribute that holds each plain item of a saved collection
  std::string_view Format = {};          // how the value's text is written: "cmplx", "ms", decimal digits …
  std::string_view KeyFormat = {};
  bool Optional = false;  // an authored reference may stay unset
  bool Hosted = false;    // a record that stands on its owner's own element
  bool Index = false;     // receives the object's place among its siblings
  int IntroducedIn = 0;   // file versions that carry the field; 0 at the end means all later ones
  int DeprecatedAfter = 0;
  int Position = 0;  // rank of its element when an object is written
  DefaultMode Mode = DefaultMode::NotSpecified;
  const FieldDetails* Details = nullptr;  // static data

  bool IsIn(int version) const {
    return IntroducedIn <= version && (DeprecatedAfter <= 0 || DeprecatedAfter >= version);
  }
};

// What a class says of itself beside its fields, where it differs:
//   static constexpr engine::ClassDeclaration Declaration{.ConfigName = "root", .CurrentVersion = 2};
struct ClassDeclaration {
  std::string_view ConfigName = "error";  // its element at the top of a document
  int CurrentVersion = 0;                 // the highest file version that it reads
  bool ForceLegacy = false;               // items of a configuration's list are read by their own `Load`
};

enum class ValueShape {
  Plain,       // one text: Parse, Print
  Enum,        // an ENUM; a plain value too
  Record,      // has fields of its own: Describe
  List,        // std::vector
  Set,         // std::set
  Map,         // OrderedMap with plain keys
  Box,         // std::optional, std::unique_ptr, std::shared_ptr: a value or none
  Reference,   // Handle: an object or component of the same file
  SharedAsset  // std::shared_ptr to an Asset
};

// What walkers know of a C++ type; made once per type. Functions that the shape has no use for are null.
struct ValueType {
  ValueShape Shape = ValueShape::Plain;
  std::string Name;
  std::string_view FullName;  // with its namespaces
  const std::type_info* Type = nullptr;
  std::shared_ptr<void> (*Make)() = nullptr;             // a new default value; null when it has none
  void (*Assign)(void* to, const void* from) = nullptr;  // null when it can't be copied

  // Plain, Enum
  bool (*Parse)(std::string_view text, void* value) = nullptr;  // false leaves the value as it was
  std::string (*Print)(const void* value) = nullptr;
  const EnumInfo* (*Members)() = nullptr;

  // Record
  void (*Describe)(void* value, Fields& fields) = nullptr;
  ClassDeclaration Declaration;
  void (*OnAfterParsing)(void* value) = nullptr;  // the class's own last step after it was read from a configuration
  // Its own `Load` and `Save`; null without them. `Node` and `Element` are the types of their arguments.
  void (*Load)(void* value, const void* node) = nullptr;
  void (*Save)(const void* value, const void* element) = nullptr;
  bool (*Equals)(const void* a, const void* b) = nullptr;  // null when the class doesn't say
  const std::type_info* Node = nullptr;
  const std::type_info* Element = nullptr;

  // List, Set, Map, Box. Item is a function since a record may hold a list of its own kind.
  const ValueType& (*Item)() = nullptr;
  const ValueType& (*Key)() = nullptr;
  size_t (*Size)(const void* value) = nullptr;
  void (*Clear)(void* value) = nullptr;
  void (*Each)(void* value, const std::function<void(const void* key, void* item)>& visit) = nullptr;
  void* (*Add)(void* value, const void* key) = nullptr;     // a new item, in a map in place of the one under the key
  bool (*Insert)(void* value, const void* item) = nullptr;  // set: false when it is there already

  // Reference, SharedAsset: what it points to; binding fails when the target is of another class.
  const std::type_info* Target = nullptr;
  Living* (*Pointee)(const void* value) = nullptr;
  bool (*Bind)(void* value, Living* target) = nullptr;
  bool (*BindAsset)(void* value, const std::shared_ptr<Asset>& target) = nullptr;

  bool IsPlain() const { return Shape == ValueShape::Plain || Shape == ValueShape::Enum; }
  bool IsCollection() const {
    return Shape == ValueShape::List || Shape == ValueShape::Set || Shape == ValueShape::Map;
  }
  const ValueType& Unboxed() const { return Shape == ValueShape::Box ? Item() : *this; }
};

template <class T>
const ValueType& ValueTypeOf();

class Fields {
 public:
  virtual ~Fields() = default;
  virtual bool Reading() const = 0;  // into the object; otherwise from it

  template <class T>
  void operator()(std::string_view name, T& value, const FieldOptions& options = {}) {
    Field(name, &value, ValueTypeOf<T>(), options);
  }
  template <class... T>
  void Members(std::string_view names, T&... values) {
    size_t from = 0;
    ((*this)(NextName(names, from), values), ...);
  }

 protected:
  virtual void Field(std::string_view name, void* value, const ValueType& type, const FieldOptions& options) = 0;

 private:
  static std::string_view NextName(std::string_view names, size_t& from);
};

#define FIELDS(fields, ...) (fields).Members(#__VA_ARGS__, __VA_ARGS__);

template <class T>
concept Record = requires(T& value, Fields& fields) {
  value.Describe(fields);
};

template <class T>
concept PlainValue = requires(T& value, const T& constant, std::string_view text) {
  { Parse(text, value) } -> std::same_as<bool>;
  { Print(constant) } -> std::convertible_to<std::string>;
};

namespace detail {

template <class C, class R, class N>
std::type_identity<std::remove_cvref_t<N>> ArgumentOf(R (C::*)(N));
template <class C, class R, class N>
std::type_identity<std::remove_cvref_t<N>> ArgumentOf(R (C::*)(N) const);

}  // namespace detail

// Has one `Load(node)` and one `Save(element)`.
template <class T>
concept StoresItself = requires {
  detail::ArgumentOf(&T::Load);
  detail::ArgumentOf(&T::Save);
};

namespace detail {

template <class T>
T& As(void* value) {
  return *static_cast<T*>(value);
}
template <class T>
const T& As(const void* value) {
  return *static_cast<const T*>(value);
}

template <class T>
struct Shape;  // a type that fields can't have: give it Parse and Print, or Describe

template <class T>
requires(PlainValue<T> && !Record<T>) struct Shape<T> {
  static void Fill(ValueType& type) {
    type.Shape = ValueShape::Plain;
    type.Parse = [](std::string_view text, void* value) { return Parse(text, As<T>(value)); };
    type.Print = [](const void* value) -> std::string { return Print(As<T>(value)); };
    if constexpr (NamedEnum<T>) {
      type.Shape = ValueShape::Enum;
      type.Members = [] { return &EnumOf<T>(); };
    }
  }
};

template <class T>
requires(Record<T> || (StoresItself<T> && !PlainValue<T>)) struct Shape<T> {
  static void Fill(ValueType& type) {
    type.Shape = ValueShape::Record;
    type.Describe = [](void* value, Fields& fields) {
      if constexpr (Record<T>) As<T>(value).Describe(fields);
    };
    if constexpr (requires { T::Declaration; }) type.Declaration = T::Declaration;
    if constexpr (!Record<T>) type.Declaration.ForceLegacy = true;
    if constexpr (requires(T & value) { value.OnAfterParsing(); })
      type.OnAfterParsing = [](void* value) { As<T>(value).OnAfterParsing(); };
    if constexpr (std::equality_comparable<T>)
      type.Equals = [](const void* a, const void* b) { return As<T>(a) == As<T>(b); };
    if constexpr (StoresItself<T>) {
      using Node = typename decltype(ArgumentOf(&T::Load))::type;
      using Element = typename decltype(ArgumentOf(&T::Save))::type;
      type.Load = [](void* value, const void* node) { As<T>(value).Load(As<Node>(node)); };
      type.Save = [](const void* value, const void* element) {
        const_cast<T&>(As<T>(value)).Save(As<Element>(element));
      };
      type.Node = &typeid(Node);
      type.Element = &typeid(Element);
    }
    if constexpr (PlainValue<T>) {
      type.Parse = [](std::string_view text, void* value) { return Parse(text, As<T>(value)); };
      type.Print = [](const void* value) -> std::string { return Print(As<T>(value)); };
    }
  }
};

template <class I>
struct Shape<std::vector<I>> {
  using T = std::vector<I>;
  static void Fill(ValueType& type) {
    type.Shape = ValueShape::List;
    type.Item = &ValueTypeOf<I>;
    type.Size = [](const void* value) { return As<T>(value).size(); };
    type.Clear = [](void* value) { As<T>(value).clear(); };
    type.Each = [](void* value, const std::function<void(const void*, void*)>& visit) {
      for (I& item : As<T>(value)) visit(nullptr, &item);
    };
    type.Add = [](void* value, const void*) -> void* { return &As<T>(value).emplace_back(); };
  }
};

template <class I>
struct Shape<std::set<I>> {
  using T = std::set<I>;
  static void Fill(ValueType& type) {
    type.Shape = ValueShape::Set;
    type.Item = &ValueTypeOf<I>;
    type.Size = [](const void* value) { return As<T>(value).size(); };
    type.Clear = [](void* value) { As<T>(value).clear(); };
    type.Each = [](void* value, const std::function<void(const void*, void*)>& visit) {
      for (I item : As<T>(value)) visit(nullptr, &item);
    };
    type.Insert = [](void* value, const void* item) { return As<T>(value).insert(As<I>(item)).second; };
  }
};

template <class K, class V>
struct Shape<OrderedMap<K, V>> {
  using T = OrderedMap<K, V>;
  static void Fill(ValueType& type) {
    type.Shape = ValueShape::Map;
    type.Item = &ValueTypeOf<V>;
    type.Key = &ValueTypeOf<K>;
    type.Size = [](const void* value) { return As<T>(value).Size(); };
    type.Clear = [](void* value) { As<T>(value).Clear(); };
    type.Each = [](void* value, const std::function<void(const void*, void*)>& visit) {
      for (auto& [key, item] : As<T>(value)) visit(&key, &item);
    };
    type.Add = [](void* value, const void* key) -> void* { return &(As<T>(value)[As<K>(key)] = V()); };
  }
};

template <class T, class I>
struct BoxShape {
  static void Fill(ValueType& type) {
    type.Shape = ValueShape::Box;
    type.Item = &ValueTypeOf<std::remove_const_t<I>>;
    type.Size = [](const void* value) -> size_t { return As<T>(value) ? 1 : 0; };
    type.Clear = [](void* value) { As<T>(value).reset(); };
    type.Each = [](void* value, const std::function<void(const void*, void*)>& visit) {
      if (As<T>(value)) visit(nullptr, const_cast<std::remove_const_t<I>*>(&*As<T>(value)));
    };
    type.Add = [](void* value, const void*) -> void* {
      if constexpr (std::is_same_v<T, std::optional<I>>)
        return &As<T>(value).emplace();
      else
        return const_cast<std::remove_const_t<I>*>((As<T>(value) = T(new std::remove_const_t<I>())).get());
    };
  }
};
template <class I>
struct Shape<std::optional<I>> : BoxShape<std::optional<I>, I> {};
template <class I>
struct Shape<std::unique_ptr<I>> : BoxShape<std::unique_ptr<I>, I> {};
template <class I>
requires(!std::is_base_of_v<Asset, I>) struct Shape<std::shared_ptr<I>> : BoxShape<std::shared_ptr<I>, I> {
};

template <class I>
struct Shape<Handle<I>> {
  static void Fill(ValueType& type) {
    type.Shape = ValueShape::Reference;
    type.Target = &typeid(I);
    type.Pointee = [](const void* value) -> Living* { return As<Handle<I>>(value).Get(); };
    type.Bind = [](void* value, Living* target) {
      I* fitting = dynamic_cast<I*>(target);
      As<Handle<I>>(value) = fitting;
      return fitting != nullptr;
    };
  }
};

template <class I>
requires std::is_base_of_v<Asset, I>
struct Shape<std::shared_ptr<I>> {
  static void Fill(ValueType& type) {
    type.Shape = ValueShape::SharedAsset;
    type.Target = &typeid(I);
    type.Pointee = [](const void* value) -> Living* {
      return const_cast<std::remove_const_t<I>*>(As<std::shared_ptr<I>>(value).get());
    };
    type.BindAsset = [](void* value, const std::shared_ptr<Asset>& target) {
      auto fitting = std::dynamic_pointer_cast<I>(target);
      As<std::shared_ptr<I>>(value) = fitting;
      return fitting != nullptr;
    };
  }
};

}  // namespace detail

template <class T>
const ValueType& ValueTypeOf() {
  static const ValueType type = [] {
    ValueType made;
    made.Name = TypeName<T>();
    made.FullName = FullTypeName<T>();
    made.Type = &typeid(T);
    if constexpr (std::is_default_constructible_v<T>)
      made.Make = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
    if constexpr (std::is_copy_assignable_v<T>)
      made.Assign = [](void* to, const void* from) { detail::As<T>(to) = detail::As<T>(from); };
    detail::Shape<T>::Fill(made);
    return made;
  }();
  return type;
}

}  // namespace engine
