// Objects to JSON and back, over their one list of fields. Include <nlohmann/json.hpp> where trees are looked into.
#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"
#include "framework/core/Results.h"
#include "framework/core/WrapperException.h"

namespace VQ {

using Json = nlohmann::ordered_json;  // members stay in their order

namespace Utils::Serializers {

class JsonException : public WrapperExceptionOf<JsonException> {
 public:
  explicit JsonException(std::string message) : ExceptionOf(std::move(message)) {}
};

// Enumerations are written as numbers, what is missing as null. Members that the text doesn't have keep their values,
// members that the object doesn't have are ignored. Everything throws for a text that is not JSON or doesn't fit.
// With `replaceTypePropertyName` each "$type" of ours is "__type" in the text, also where it is a value.
class IJsonSerializer {
 public:
  virtual ~IJsonSerializer() = default;

  template <class T>
  T ToObject(std::string_view json, bool replaceTypePropertyName = false) const {
    T object{};
    Read(json, replaceTypePropertyName, &object, engine::ValueTypeOf<T>());
    return object;
  }
  template <class T>
  std::string ToJson(const T& object, bool replaceTypePropertyName = false) const {
    return Write(&object, engine::ValueTypeOf<T>(), replaceTypePropertyName);
  }

 protected:
  virtual void Read(std::string_view json, bool replaceTypePropertyName, void* object,
                    const engine::ValueType& type) const = 0;
  virtual std::string Write(const void* object, const engine::ValueType& type, bool replaceTypePropertyName) const = 0;
};

class JsonTextSerializer : public IJsonSerializer {
 public:
  template <class T>
  void Populate(T& object, std::string_view json, bool replaceTypePropertyName = false) const {
    Read(json, replaceTypePropertyName, &object, engine::ValueTypeOf<T>());
  }
  template <class T>
  void PopulateFromToken(T& object, const Json& startToken) const {
    Read(startToken, &object, engine::ValueTypeOf<T>());
  }
  Json ToJObject(std::string_view json, bool replaceTypePropertyName = false) const;  // throws for other values

 protected:
  void Read(std::string_view json, bool replaceTypePropertyName, void* object,
            const engine::ValueType& type) const override;
  std::string Write(const void* object, const engine::ValueType& type, bool replaceTypePropertyName) const override;

 private:
  static void Read(const Json& token, void* object, const engine::ValueType& type);
};

// The checks of a saved state that comes as JSON.
class JsonTextUtils {
 public:
  MEMBER_ENUM(JsonTokenizeResult, Success, NullInput, InvalidStartToken, TokenizeException);

  static JsonTokenizeResult TokenizeStateJson(const JsonTextSerializer& serializer, std::string_view json,
                                              bool replaceTypePropertyName, Json& result);
  static bool IsEmptyJson(std::string_view json) { return json.empty() || json == "{}" || json == "[]"; }
  static bool IsValidJson(std::string_view rawJson);  // looks at both ends only
};

}  // namespace Utils::Serializers

namespace Utils::Extensions {

class JsonSerializerExtensions {
 public:
  // Reports a failure; the result is then empty.
  template <class T>
  static bool TryParse(const IJsonSerializer& serializer, std::string_view json, T& result) {
    try {
      result = serializer.ToObject<T>(json, true);
      return true;
    } catch (...) {
      Report(engine::Capture());
      result = T{};
      return false;
    }
  }

 private:
  static void Report(const engine::ExceptionPtr& exception);
};

// Members of a JSON object: 0, false, empty or null when they are missing or of another kind. Numbers and truth values
// report the latter.
class JsonExtensions {
 public:
  static std::optional<std::string> GetStr(const Json& dict, const std::string& key);  // none for what is no text
  static bool GetBool(const Json& dict, const std::string& key);
  static int64_t GetLong(const Json& dict, const std::string& key);  // a number written as text too
  static int32_t GetInt(const Json& dict, const std::string& key);   // its low 32 bits
  static const Json* GetDict(const Json& dict, const std::string& key);
  static const Json* GetList(const Json& dict, const std::string& key);
  static const Json* AsDict(const Json& value);
  static const Json* AsList(const Json& value);
};

}  // namespace Utils::Extensions

namespace Utils {

// A loaded JSON document.
class IJsonPayload {
 public:
  virtual ~IJsonPayload() = default;
};

}  // namespace Utils

namespace Utils::JsonUtils {

ENUM(JsonLoadResultType, Loaded, Failed, NotFound, Invalid)

class JsonLoadResult : public CustomResult {
 public:
  static JsonLoadResult Loaded(std::shared_ptr<IJsonPayload> document) {
    return {JsonLoadResultType::Loaded, std::move(document), nullptr};
  }
  static JsonLoadResult Failed(engine::ExceptionPtr exception = nullptr) {
    return {JsonLoadResultType::Failed, nullptr, std::move(exception)};
  }
  static JsonLoadResult NotFound(engine::ExceptionPtr exception = nullptr) {
    return {JsonLoadResultType::NotFound, nullptr, std::move(exception)};
  }
  static JsonLoadResult Invalid(engine::ExceptionPtr exception = nullptr) {
    return {JsonLoadResultType::Invalid, nullptr, std::move(exception)};
  }

  JsonLoadResultType Type() const { return _type; }
  const std::shared_ptr<IJsonPayload>& Document() const { return _document; }
  std::string ToString() const;

 private:
  JsonLoadResult(JsonLoadResultType type, std::shared_ptr<IJsonPayload> document, engine::ExceptionPtr exception)
      : CustomResult(type == JsonLoadResultType::Loaded, std::move(exception)),
        _type(type),
        _document(std::move(document)) {}

  JsonLoadResultType _type;
  std::shared_ptr<IJsonPayload> _document;
};

class JsonSaveResult : public CustomResult {
 public:
  static JsonSaveResult Saved() { return JsonSaveResult(true); }
  static JsonSaveResult Failed(engine::ExceptionPtr exception) { return JsonSaveResult(false, std::move(exception)); }

 private:
  using CustomResult::CustomResult;
};

}  // namespace Utils::JsonUtils
}  // namespace VQ

// A field can be a tree of any shape.
template <>
struct engine::detail::Shape<VQ::Json> {
  static void Fill(ValueType& type);
};
