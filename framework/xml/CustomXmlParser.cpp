/*
 * Fills an object from an XML element. ParseConfig checks the version, then lets the type describe
 * its fields to a ConfigReader, which reads each from an attribute, a child element or a series of
 * them. Nested objects go back through ParseConfig with a reader of their own, unless their type
 * loads itself, so an inner object has finished its after-parsing step before the outer one runs
 * its own.
 */
#include "framework/xml/CustomXmlParser.h"

#include "framework/log/Log.h"
#include "framework/xml/SimpleValues.h"
#include "framework/xml/XmlRecord.h"

namespace VQ {
namespace {

using engine::FieldOptions;
using engine::ValueShape;
using engine::ValueType;

class ConfigReader : public engine::Fields {
 public:
  ConfigReader(XmlNode node, int version, int sequencePosition)
      : _node(node), _version(version), _sequencePosition(sequencePosition) {}
  bool Reading() const override { return true; }

 protected:
  void Field(std::string_view name, void* value, const ValueType& type, const FieldOptions& options) override {
    // Set ahead of the version check, so an index field gets its position in every version; an
    // attribute read below may still replace it.
    if (options.Index) type.Parse(engine::Print(_sequencePosition), value);
    if (!options.IsIn(_version)) return;
    if (type.IsCollection())
      ReadItems(name, value, type, options);
    else
      ReadSingle(name, value, type, options);
  }

 private:
  void ReadSingle(std::string_view name, void* value, const ValueType& type, const FieldOptions& options) {
    const ValueType& inner = type.Unboxed();
    // Called only once there is text or an element to read, so a box whose source is absent gets
    // no content.
    auto target = [&] { return type.Shape == ValueShape::Box ? type.Add(value, nullptr) : value; };
    if (inner.IsPlain()) {
      if (const char* text = _node.Attribute(name, _lastAttribute); text && *text)
        ParseSimpleValue(text, options.Format, target(), inner);
    } else if (XmlNode child = options.Hosted ? _node : _node.FirstChild(name)) {
      ReadObject(child, target(), inner, SavesItself(inner), 0);
    }
  }

  // A refusal by ParseConfig is logged but not passed on: a nested element of too high a version
  // leaves its object as it was, and the outer one is read on.
  static void ReadObject(XmlNode node, void* object, const ValueType& type, bool byItself, int sequencePosition) {
    if (byItself)
      type.Load(object, &node);
    else
      CustomXmlParser::ParseConfig(object, type, node, sequencePosition);
  }

  // Items without a value are none.
  void ReadItems(std::string_view name, void* items, const ValueType& type, const FieldOptions& options) {
    type.Clear(items);
    const ValueType& itemType = type.Item();
    const ValueType& inner = itemType.Unboxed();
    // Items of a set are sought directly under this element, even if the field names a wrapper.
    bool isWrapped = !options.In.empty() && type.Shape != ValueShape::Set;
    XmlNode parent = isWrapped ? _node.FirstChild(options.In) : _node;
    // Handed to list and set items for their index field: 0, 1, 2 and so on. Items of a map get 0
    // instead.
    int count = 0;
    for (XmlNode child : parent.Children(name)) {
      const char* text = inner.IsPlain() ? child.Attribute("value") : nullptr;
      if (inner.IsPlain() && (!text || !*text)) continue;
      std::shared_ptr<void> loose;  // a set takes its items ready
      void* item = nullptr;
      if (type.Shape == ValueShape::Set)
        item = (loose = itemType.Make()).get();
      else if (type.Shape == ValueShape::List)
        item = type.Add(items, nullptr);
      else if (!(item = AddKeyed(child, items, type)))
        continue;
      void* target = itemType.Shape == ValueShape::Box ? itemType.Add(item, nullptr) : item;
      if (inner.IsPlain())
        ParseSimpleValue(text, options.Format, target, inner);
      else
        ReadObject(child, target, inner, inner.Declaration.ForceLegacy, type.Shape == ValueShape::Map ? 0 : count);
      if (loose) type.Insert(items, item);
      ++count;
    }
  }

  static void* AddKeyed(XmlNode node, void* map, const ValueType& type) {
    const char* text = node.Attribute("name");
    if (!text || !*text) return nullptr;
    std::shared_ptr<void> key = type.Key().Make();
    ParseSimpleValue(text, {}, key.get(), type.Key());
    // An unchanged size after Add shows that the key was there already. The parsed keys are
    // compared, so two spellings of one number clash as well.
    size_t before = type.Size(map);
    void* item = type.Add(map, key.get());
    if (type.Size(map) == before)
      throw DuplicateKeyException(engine::Format("The key '{0}' stands twice in '{1}'", text, node.Parent().Name()));
    return item;
  }

  XmlNode _node;
  pugi::xml_attribute_struct* _lastAttribute = nullptr;
  int _version;
  int _sequencePosition;
};

}  // namespace

bool CustomXmlParser::ParseConfig(void* config, const ValueType& type, XmlNode node, int sequencePosition) {
  if (!config || !node) {
    Log::TraceError(LogTag::Utils, "ReflectingParser: Cannot parse config.'");
    return false;
  }
  // No cfg_ver means version 0. With a supported version of 3, a 4 is refused, while a 2 goes on
  // and the reader passes over fields that are not in version 2.
  int version = 0;
  if (const char* text = node.Attribute("cfg_ver")) engine::Parse(text, version);
  if (version > type.Declaration.CurrentVersion) {
    Log::TraceErrorFormat(LogTag::Utils, "ReflectingParser: Version of '{0}' is {1}, which, max supported is {2}",
                          type.FullName, version, type.Declaration.CurrentVersion);
    return false;
  }
  ConfigReader reader(node, version, sequencePosition);
  type.Describe(config, reader);
  if (type.OnAfterParsing) type.OnAfterParsing(config);
  return true;
}

}  // namespace VQ
