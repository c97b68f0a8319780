#include "framework/core/Json.h"

#include <nlohmann/json.hpp>

#include "engine/base/Text.h"
#include "framework/core/TimeDelta.h"
#include "framework/log/Log.h"

namespace VQ {
namespace {

using engine::ValueShape;
using engine::ValueType;

constexpr size_t DeepestNesting = 64;  // trees are copied and written by recursion
constexpr std::string_view OurTypeName = "\"$type\"", TheirTypeName = "\"__type\"";
constexpr const char* SpanName = "Span";  // the one member of a time span, in ticks

// Texts come from outside, and the library's own builder looks through all members of an object for each new one. Here
// two with one name both stay: a record reads the first.
class TreeBuilder final : public nlohmann::json_sax<Json> {
 public:
  Json Root;

  bool null() override { return Put(nullptr); }
  bool boolean(bool value) override { return Put(value); }
  bool number_integer(number_integer_t value) override { return Put(value); }
  bool number_unsigned(number_unsigned_t value) override { return Put(value); }
  bool number_float(number_float_t value, const string_t&) override { return Put(value); }
  bool string(string_t& value) override { return Put(std::move(value)); }
  bool binary(binary_t& value) override { return Put(std::move(value)); }
  bool start_object(size_t) override { return Open(Json::object()); }
  bool end_object() override { return Close(); }
  bool start_array(size_t) override { return Open(Json::array()); }
  bool end_array() override { return Close(); }
  bool key(string_t& name) override {
    _name = std::move(name);
    return true;
  }
  bool parse_error(size_t, const std::string&, const Json::exception& error) override {
    throw JsonException(error.what());
  }

 private:
  Json& Place(Json value) {
    if (_open.empty()) return Root = std::move(value);
    Json& parent = *_open.back();
    if (parent.is_array())
      parent.push_back(std::move(value));
    else
      parent.get_ref<Json::object_t&>().emplace_back(std::move(_name), std::move(value));
    return parent.back();
  }
  bool Put(Json value) {
    Place(std::move(value));
    return true;
  }
  bool Open(Json value) {
    if (_open.size() == DeepestNesting) throw JsonException("The JSON text is nested too deeply");
    _open.push_back(&Place(std::move(value)));
    return true;
  }
  bool Close() {
    _open.pop_back();
    return true;
  }

  std::vector<Json*> _open;  // what isn't complete yet, each in the one before
  std::string _name;         // of the next member
};

Json ParseTree(std::string_view text) {
  TreeBuilder builder;
  Json::sax_parse(text, &builder);
  return std::move(builder.Root);
}

std::string Dump(const Json& tree) { return tree.dump(-1, ' ', false, Json::error_handler_t::replace); }

Json WriteTree(void* value, const ValueType& type);
void ReadTree(const Json& tree, void* value, const ValueType& type);

class ObjectWriter final : public engine::Fields {
 public:
  Json Object = Json::object();
  bool Reading() const override { return false; }

 protected:
  void Field(std::string_view name, void* value, const ValueType& type, const engine::FieldOptions&) override {
    Object[std::string(name)] = WriteTree(value, type);
  }
};

class ObjectReader final : public engine::Fields {
 public:
  explicit ObjectReader(const Json& object) : _object(object) {}
  bool Reading() const override { return true; }

 protected:
  void Field(std::string_view name, void* value, const ValueType& type, const engine::FieldOptions&) override {
    if (auto found = _object.find(std::string(name)); found != _object.end()) return ReadTree(*found, value, type);
    const std::string anyCase = engine::ToLower(name);  // servers don't agree on capitals
    for (const auto& [member, tree] : _object.items())
      if (engine::ToLower(member) == anyCase) return ReadTree(tree, value, type);
  }

 private:
  const Json& _object;
};

template <class... T>
bool WriteAsOneOf(const void* value, const ValueType& type, Json& tree) {
  return ((*type.Type == typeid(T) && (tree = *static_cast<const T*>(value), true)) || ...);
}

Json WritePlain(const void* value, const ValueType& type) {
  Json tree;
  if (WriteAsOneOf<bool, int32_t, uint32_t, int64_t, uint64_t, double, Json>(value, type, tree)) return tree;
  if (*type.Type == typeid(TimeDelta)) return {{SpanName, static_cast<const TimeDelta*>(value)->Span.Ticks}};
  if (*type.Type == typeid(float)) return engine::ToDouble(*static_cast<const float*>(value));
  return type.Print(value);
}

Json WriteTree(void* value, const ValueType& type) {
  Json tree;
  switch (type.Shape) {
    case ValueShape::Plain: return WritePlain(value, type);
    case ValueShape::Enum: return *static_cast<const int32_t*>(value);
    case ValueShape::Record: {
      ObjectWriter writer;
      type.Describe(value, writer);
      return std::move(writer.Object);
    }
    case ValueShape::List:
    case ValueShape::Set:
      tree = Json::array();
      type.Each(value, [&](const void*, void* item) { tree.push_back(WriteTree(item, type.Item())); });
      return tree;
    case ValueShape::Map:
      tree = Json::object();
      type.Each(value,
                [&](const void* key, void* item) { tree[type.Key().Print(key)] = WriteTree(item, type.Item()); });
      return tree;
    case ValueShape::Box:
      type.Each(value, [&](const void*, void* item) { tree = WriteTree(item, type.Item()); });
      return tree;
    default: throw JsonException(type.Name + " can't be written as JSON");
  }
}

void ReadTree(const Json& tree, void* value, const ValueType& type) {
  auto demand = [&](bool fits) {
    if (!fits) throw JsonException(engine::Format("No {0}: {1}", type.Name, Dump(tree).substr(0, 100)));
  };
  if (*type.Type == typeid(Json)) {
    *static_cast<Json*>(value) = tree;
    return;
  }
  if (tree.is_null()) {
    if (type.Clear) type.Clear(value);
    return;
  }
  if (*type.Type == typeid(TimeDelta)) {
    demand(tree.is_object() && tree.value(SpanName, Json(0)).is_number_integer());
    if (tree.contains(SpanName)) static_cast<TimeDelta*>(value)->Span.Ticks = tree[SpanName].get<int64_t>();
    return;
  }
  switch (type.Shape) {
    case ValueShape::Plain:
    case ValueShape::Enum:
      demand(tree.is_primitive() && type.Parse(tree.is_string() ? tree.get<std::string>() : Dump(tree), value));
      return;
    case ValueShape::Record: {
      demand(tree.is_object());
      ObjectReader reader(tree);
      type.Describe(value, reader);
      return;
    }
    case ValueShape::List:
      demand(tree.is_array());
      type.Clear(value);
      for (const Json& item : tree) ReadTree(item, type.Add(value, nullptr), type.Item());
      return;
    case ValueShape::Set:
      demand(tree.is_array());
      type.Clear(value);
      for (const Json& item : tree) {
        std::shared_ptr<void> made = type.Item().Make();
        ReadTree(item, made.get(), type.Item());
        type.Insert(value, made.get());
      }
      return;
    case ValueShape::Map:
      demand(tree.is_object());
      type.Clear(value);
      for (const auto& [name, item] : tree.items()) {
        std::shared_ptr<void> key = type.Key().Make();
        demand(type.Key().Parse(name, key.get()));
        ReadTree(item, type.Add(value, key.get()), type.Item());
      }
      return;
    case ValueShape::Box: ReadTree(tree, type.Add(value, nullptr), type.Item()); return;
    default: demand(false);
  }
}

Json ParseWithTypeNames(std::string_view json, bool replaceTypePropertyName) {
  return replaceTypePropertyName ? ParseTree(engine::Replace(std::string(json), TheirTypeName, OurTypeName))
                                 : ParseTree(json);
}

const Json* Member(const Json& dict, const std::string& key) {
  auto found = dict.find(key);
  return found == dict.end() || found->is_null() ? nullptr : &*found;
}

void ReportMember(const std::string& key, std::string_view kind) {
  Log::TraceException(JsonException(engine::Format("The member '{0}' is no {1}", key, kind)), true);
}

}  // namespace

void JsonTextSerializer::Read(std::string_view json, bool replaceTypePropertyName, void* object,
                              const ValueType& type) const {
  ReadTree(ParseWithTypeNames(json, replaceTypePropertyName), object, type);
}

void JsonTextSerializer::Read(const Json& token, void* object, const ValueType& type) { ReadTree(token, object, type); }

std::string JsonTextSerializer::Write(const void* object, const ValueType& type, bool replaceTypePropertyName) const {
  std::string text = Dump(WriteTree(const_cast<void*>(object), type));  // a writing walk changes nothing
  return replaceTypePropertyName ? engine::Replace(std::move(text), OurTypeName, TheirTypeName) : text;
}

Json JsonTextSerializer::ToJObject(std::string_view json, bool replaceTypePropertyName) const {
  Json tree = ParseWithTypeNames(json, replaceTypePropertyName);
  if (!tree.is_object()) throw JsonException("The JSON text is no object");
  return tree;
}

JsonTextUtils::JsonTokenizeResult JsonTextUtils::TokenizeStateJson(const JsonTextSerializer& serializer,
                                                                   std::string_view json, bool replaceTypePropertyName,
                                                                   Json& result) {
  result = nullptr;
  if (IsEmptyJson(json)) return JsonTokenizeResult::NullInput;
  if (!IsValidJson(json)) return JsonTokenizeResult::InvalidStartToken;
  try {
    result = serializer.ToJObject(json, replaceTypePropertyName);
    return JsonTokenizeResult::Success;
  } catch (...) {
    Log::TraceException(engine::Capture(), true);
    return JsonTokenizeResult::TokenizeException;
  }
}

bool JsonTextUtils::IsValidJson(std::string_view rawJson) {
  return (rawJson.starts_with('{') && rawJson.ends_with('}')) || (rawJson.starts_with('[') && rawJson.ends_with(']'));
}

void JsonSerializerExtensions::Report(const engine::ExceptionPtr& exception) { Log::TraceException(exception, true); }

std::optional<std::string> JsonExtensions::GetStr(const Json& dict, const std::string& key) {
  if (!dict.contains(key)) return "";
  const Json* value = Member(dict, key);
  return value && value->is_string() ? std::optional(value->get<std::string>()) : std::nullopt;
}

bool JsonExtensions::GetBool(const Json& dict, const std::string& key) {
  const Json* value = Member(dict, key);
  if (value && !value->is_boolean()) ReportMember(key, "truth value");
  return value && value->is_boolean() && value->get<bool>();
}

int64_t JsonExtensions::GetLong(const Json& dict, const std::string& key) {
  const Json* value = Member(dict, key);
  if (!value) return 0;
  if (value->is_number_integer()) return value->get<int64_t>();
  if (value->is_string()) {
    std::string text = value->get<std::string>();
    int64_t whole = 0;
    float real = 0;
    if (engine::Parse(text, whole)) return whole;
    constexpr float beyond = 9223372036854775808.f;
    if (engine::Parse(text, real) && std::abs(real) < beyond) return static_cast<int64_t>(real);
  }
  ReportMember(key, "whole number");
  return 0;
}

int32_t JsonExtensions::GetInt(const Json& dict, const std::string& key) {
  return static_cast<int32_t>(GetLong(dict, key));
}

const Json* JsonExtensions::GetDict(const Json& dict, const std::string& key) {
  const Json* value = Member(dict, key);
  return value ? AsDict(*value) : nullptr;
}

const Json* JsonExtensions::GetList(const Json& dict, const std::string& key) {
  const Json* value = Member(dict, key);
  return value ? AsList(*value) : nullptr;
}

const Json* JsonExtensions::AsDict(const Json& value) { return value.is_object() ? &value : nullptr; }
const Json* JsonExtensions::AsList(const Json& value) { return value.is_array() ? &value : nullptr; }

std::string JsonLoadResult::ToString() const {
  return engine::Format("Type: {0}, Document: {1}, Exception: {2}", _type,
                        _document ? engine::TypeName(typeid(*_document)) : "",
                        Exception() ? Exception()->Describe() : "");
}

}  // namespace VQ

void engine::detail::Shape<VQ::Json>::Fill(ValueType& type) {
  type.Shape = ValueShape::Plain;
  type.Parse = [](std::string_view text, void* value) {
    VQ::Json tree = VQ::Json::parse(text, nullptr, false);
    if (tree.is_discarded()) return false;
    As<VQ::Json>(value) = std::move(tree);
    return true;
  };
  type.Print = [](const void* value) { return VQ::Dump(As<VQ::Json>(value)); };
}
