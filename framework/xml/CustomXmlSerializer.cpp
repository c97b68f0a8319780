/*
 * Writes an object into an XML element: SerializeToNode settles the version, takes the properties
 * from ReflectionCache, has an ObjectWriter write those that belong to that version, and last
 * sorts the child elements. Nested objects come back to SerializeToNode with the same serializer,
 * so one context governs the whole tree, except for types that save themselves. A context holds
 * its versions by name for the document and by type for the lookup; OnAfterParsing builds the
 * second from the first.
 */
#include "framework/xml/CustomXmlSerializer.h"

#include "framework/log/Log.h"
#include "framework/xml/ReflectionCache.h"
#include "framework/xml/SimpleValues.h"

namespace VQ {
namespace {

using engine::DefaultMode;
using engine::ValueShape;
using engine::ValueType;

// A type without Equals never counts as fresh, so its objects are written even when they hold
// nothing but defaults.
bool IsFresh(const void* value, const ValueType& type) { return type.Equals && type.Equals(value, type.Make().get()); }

// Whether a plain value needs no attribute. `text` is none for a value that is missing.
bool CanBeSkipped(const std::optional<std::string>& text, const void* value, const ValueType& type, DefaultMode mode,
                  const std::vector<std::string>& defaults) {
  if (mode == DefaultMode::AlwaysUseDefaultValue) return false;
  // Listed defaults take the place of the comparison with a new value. A missing value matches
  // none of them, so it is written as an empty attribute.
  if (mode == DefaultMode::TrySkipDefaultValue && !defaults.empty())
    return text && std::find(defaults.begin(), defaults.end(), *text) != defaults.end();
  if (!text) return true;
  if (mode == DefaultMode::TrySkipDefaultValue && &type != &engine::ValueTypeOf<std::string>())
    return type.Print(value) == type.Print(type.Make().get());
  return text->empty() || *text == "0" || *text == "0001-01-01 00-00";
}

class ObjectWriter {
 public:
  ObjectWriter(const CustomXmlSerializer& serializer, XmlElement element)
      : _serializer(serializer), _element(element) {}

  void Write(const ParseablePropertyInfo& property) {
    switch (property.PropertyType) {
      case PropertyType::SimpleValue:
        WritePlain(_element, property.PropertyConfigName, property.Value, *property.Type, property.Options.Format,
                   property.Options.Mode, property.Details().DefaultValues);
        break;
      case PropertyType::ComplexObject:
      case PropertyType::LegacyComplex: WriteObject(property); break;
      default: WriteItems(property);
    }
  }

 private:
  // Keys and items pass no mode, so their attribute is always there: an item 0 gets the text "0",
  // a missing one an empty text, which the parser passes over.
  static void WritePlain(XmlElement element, std::string_view name, const void* boxed, const ValueType& type,
                         std::string_view format, DefaultMode mode = DefaultMode::AlwaysUseDefaultValue,
                         const std::vector<std::string>& defaults = {}) {
    const void* value = Unboxed(boxed, type);
    std::optional<std::string> text;
    if (value) text = SerializeSimpleValue(value, format, type.Unboxed());
    if (!CanBeSkipped(text, value, type.Unboxed(), mode, defaults)) element.SetAttribute(name, text.value_or(""));
  }

  void WriteObject(const ParseablePropertyInfo& property) {
    const void* value = Unboxed(property.Value, *property.Type);
    const ValueType& type = property.Type->Unboxed();
    // A missing object gets no element, so the parser finds no child for it and leaves the field
    // as a new object has it.
    if (!value || (property.Options.Mode == DefaultMode::TrySkipDefaultValue && IsFresh(value, type))) return;
    XmlElement element = property.Options.Hosted ? _element : _element.AddChild(property.PropertyConfigName);
    WriteInto(element, value, type, property.PropertyType == PropertyType::LegacyComplex, property.PropertyConfigName);
  }

  void WriteInto(XmlElement element, const void* value, const ValueType& type, bool byItself, std::string_view name) {
    if (!byItself) return _serializer.SerializeToNode(value, type, element);
    try {
      type.Save(value, &element);
    } catch (...) {
      // The entry names the type and the field at which saving failed; the exception still reaches
      // the caller, so SerializeToNewDocument returns no half-written document.
      Log::TraceErrorFormat(LogTag::Utils, "CustomXmlSerializer: failed to save object of type '{0}' in '{1}': {2}",
                            type.Name, name, engine::Capture()->Describe());
      throw;
    }
  }

  void WriteItems(const ParseablePropertyInfo& property) {
    const ValueType &type = *property.Type, &itemType = type.Item();
    const engine::FieldOptions& options = property.Options;
    bool isList = type.Shape == ValueShape::List;
    // Only lists are left out when empty. An empty map or set still gets its wrapper if it has
    // one; either way it reads back as empty, as the parser clears a collection first.
    if (isList && options.Mode == DefaultMode::TrySkipDefaultValue && type.Size(property.Value) == 0) return;
    XmlElement parent = property.Wrapper().empty() ? _element : _element.AddChild(property.Wrapper());
    type.Each(property.Value, [&](const void* key, void* item) {
      XmlElement element = parent.AddChild(property.PropertyConfigName);
      if (key) WritePlain(element, "name", key, type.Key(), options.KeyFormat);
      if (itemType.Unboxed().IsPlain())
        WritePlain(element, "value", item, itemType, options.Format);
      else if (const void* value = Unboxed(item, itemType))
        WriteInto(element, value, itemType.Unboxed(), itemType.Unboxed().Declaration.ForceLegacy,
                  property.PropertyConfigName);
    });
  }

  const CustomXmlSerializer& _serializer;
  XmlElement _element;
};

// Children stand by the position that their fields ask for, else in the order of writing.
void SortChildren(XmlElement element, const std::vector<ParseablePropertyInfo>& properties) {
  std::unordered_map<std::string_view, int> positions;
  for (const ParseablePropertyInfo& each : properties)
    if (each.PropertyType != PropertyType::SimpleValue)
      positions[each.Wrapper().empty() ? each.PropertyConfigName : each.Wrapper()] = each.Options.Position;
  // Entries of equal rank stay in the order in which they were added. Children written as b, a, c
  // with positions 2, 1, 1 are ranked a, c, b, and moving each to the end in turn leaves just that
  // order. A name that no property claims ranks 0.
  std::multimap<int, XmlNode> ranked;
  for (XmlNode child : element.Children()) ranked.emplace(positions[child.Name()], child);
  for (auto& [position, child] : ranked) element.MoveToEnd(child);
}

}  // namespace

void CustomXmlSerializer::SerializeToNode(const void* config, const ValueType& type, XmlElement element) const {
  int version = type.Declaration.CurrentVersion;
  // The context wins over the class's own version: with 3 current and 2 listed, cfg_ver is 2 and
  // fields that are not in version 2 are left out. Types that it does not list keep their current
  // version.
  if (_context)
    if (auto found = _context->GetElementVersions().find(&type); found != _context->GetElementVersions().end())
      version = found->second;
  // Version 0 needs no attribute, since the parser takes a missing one for 0.
  if (version > 0) element.SetAttribute("cfg_ver", engine::Print(version));
  std::vector<ParseablePropertyInfo> properties = ReflectionCache::GetProperties(config, type);
  ObjectWriter writer(*this, element);
  for (const ParseablePropertyInfo& each : properties)
    if (each.Options.IsIn(version)) writer.Write(each);
  SortChildren(element, properties);
}

void ConfigSerializer::VersionInfo::Describe(engine::Fields& f) {
  f("version_code", VersionCode);
  f("element", RawElementVersions, {.In = "element_versions"});
}

void ConfigSerializer::VersionInfo::OnAfterParsing() {
  // Emptied first, so that a second reading leaves no old entries. Names that ReflectionCache does
  // not know stay in the raw list only.
  _elementVersions.clear();
  for (const auto& [name, version] : RawElementVersions)
    if (const ValueType* type = ReflectionCache::GetImplementationInfo(name)) _elementVersions[type] = version;
}

void SerializationContext::Describe(engine::Fields& f) { f("versions", Versions); }

void SerializationContext::AppendVersion(const std::string& versionCode) {
  if (auto info = CreateVersionInfo(versionCode)) Versions.Set(versionCode, std::move(info));
}

std::shared_ptr<ConfigSerializer::VersionInfo> SerializationContext::CreateVersionInfo(const std::string& versionCode) {
  if (versionCode.empty()) return nullptr;
  auto info = std::make_shared<ConfigSerializer::VersionInfo>();
  info->VersionCode = versionCode;
  // Fills the raw names only, not the map that the serializer looks in. Used directly as a context
  // the record therefore lists nothing, and the current versions apply, which are the same
  // numbers.
  for (const auto& [name, type] : ReflectionCache::GetImplementations())
    info->RawElementVersions.Set(name, type->Declaration.CurrentVersion);
  return info;
}

}  // namespace VQ
