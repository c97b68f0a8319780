/*
 * Moves records between memory and XML. LoadRecord and SaveRecord choose between a type's own Load
 * and Save and its field list. For the list, the type's Describe names the fields to a
 * RecordReader or RecordWriter bound to one element, and each nested record goes back through
 * LoadRecord or SaveRecord with an element of its own, or its owner's when hosted. Plain values
 * end in ParseSaved and PrintSaved, so those two must agree on every text form, just as the reader
 * and the writer must agree on where a field stands.
 */
#include "framework/xml/XmlRecord.h"

#include "engine/base/Time.h"
#include "framework/core/BaseEnumFactory.h"
#include "framework/xml/XmlElementExtensions.h"

namespace VQ {
namespace {

using engine::FieldOptions;
using engine::ValueShape;
using engine::ValueType;

// A logic_error, because the shape comes from the C++ type of the field and not from what the file
// holds.
[[noreturn]] void RefuseType(const ValueType& type) {
  throw std::logic_error("A saved record can't have a field of the type " + type.Name);
}

class RecordReader : public engine::Fields {
 public:
  explicit RecordReader(XmlNode node) : _node(node) {}
  bool Reading() const override { return true; }

 protected:
  void Field(std::string_view name, void* value, const ValueType& type, const FieldOptions& options) override {
    switch (type.Shape) {
      case ValueShape::Plain:
      case ValueShape::Enum:
      case ValueShape::Record:
      case ValueShape::Box:
        // Boxes are looked through first: a boxed number is an attribute like a bare one, a boxed
        // record a child element.
        if (type.Unboxed().IsPlain()) {
          // Without this check a missing attribute would still reach ReadItem, which calls Add on
          // a box before it looks for any text.
          if (_node.Attribute(name)) ReadItem(_node, value, type, name);
        } else if (XmlNode child = options.Hosted ? _node : _node.FirstChild(name)) {
          // A hosted record reads its attributes from its owner's element. Any other needs a child
          // element, and without one the record stays untouched.
          ReadItem(child, value, type, name);
        }
        break;
      case ValueShape::List:
      case ValueShape::Set:
      case ValueShape::Map: ReadItems(name, value, type, options); break;
      default: RefuseType(type);
    }
  }

 private:
  // Unreadable text leaves what the item is made with.
  static void ReadItem(XmlNode node, void* item, const ValueType& type, std::string_view attribute) {
    // Takes off one box at each call, so the attribute name reaches the plain value inside however
    // deep it lies.
    if (type.Shape == ValueShape::Box)
      ReadItem(node, type.Add(item, nullptr), type.Item(), attribute);
    else if (type.Shape == ValueShape::Record)
      LoadRecord(node, item, type);
    else if (!type.IsPlain())
      RefuseType(type);
    else if (const char* text = node.Attribute(attribute))
      ParseSaved(text, item, type);
  }

  void ReadItems(std::string_view name, void* items, const ValueType& type, const FieldOptions& options) {
    // Clearing comes before any lookup, so a collection with no elements in the file ends up empty
    // and loses its defaults.
    type.Clear(items);
    const ValueType& itemType = type.Item();
    // Types are compared by address, which relies on ValueTypeOf giving the same object for a type
    // each time.
    bool textNeeded =
        &itemType == &engine::ValueTypeOf<std::string>() && type.Shape == ValueShape::List && options.In.empty();
    XmlNode parent = options.In.empty() ? _node : _node.FirstChild(options.In);
    for (XmlNode child : parent.Children(name)) {
      if (type.Shape == ValueShape::Map) {
        std::shared_ptr<void> key = type.Key().Make();
        // The key is parsed into a temporary first. When its text can't be read, the child is
        // skipped and nothing is added to the map.
        if (ParseSaved(GetNotEmptyStringAttr(child, "name"), key.get(), type.Key()))
          ReadItem(child, type.Add(items, key.get()), itemType, options.Attribute);
      } else if (type.Shape == ValueShape::Set) {
        // A set item is read completely before it is inserted, since its value decides its place
        // and whether it is a duplicate. List and map items are filled in place.
        std::shared_ptr<void> item = itemType.Make();
        ReadItem(child, item.get(), itemType, options.Attribute);
        type.Insert(items, item.get());
      } else {
        if (textNeeded && !child.Attribute(options.Attribute)) GetNotEmptyStringAttr(child, options.Attribute);
        ReadItem(child, type.Add(items, nullptr), itemType, options.Attribute);
      }
    }
  }

  XmlNode _node;
};

class RecordWriter : public engine::Fields {
 public:
  explicit RecordWriter(XmlElement element) : _element(element) {}
  bool Reading() const override { return false; }

 protected:
  void Field(std::string_view name, void* value, const ValueType& type, const FieldOptions& options) override {
    switch (type.Shape) {
      case ValueShape::Plain:
      case ValueShape::Enum: WriteItem(_element, value, type, name); break;
      case ValueShape::Record: WriteItem(options.Hosted ? _element : _element.AddChild(name), value, type, name); break;
      case ValueShape::Box:
        // The content of a box is written as if it were the field itself, under the same name and
        // options.
        type.Each(value, [&](const void*, void* item) { Field(name, item, type.Item(), options); });
        break;
      case ValueShape::List:
      case ValueShape::Set:
      case ValueShape::Map: {
        XmlElement parent = options.In.empty() ? _element : _element.AddChild(options.In);
        const ValueType& itemType = type.Item();
        type.Each(value, [&](const void* key, void* item) {
          // An empty box leaves no element, so a list of three items whose second is empty is read
          // back as two.
          if (itemType.Shape == ValueShape::Box && itemType.Size(item) == 0) return;
          // Lists and sets give no key. A map's key is printed by PrintSaved because the reader
          // takes it back through ParseSaved.
          XmlElement child = key ? AddKeyedChild(parent, name, PrintSaved(key, type.Key())) : parent.AddChild(name);
          if (child) WriteItem(child, item, itemType, options.Attribute);
        });
        break;
      }
      default: RefuseType(type);
    }
  }

 private:
  static void WriteItem(XmlElement element, void* item, const ValueType& type, std::string_view attribute) {
    if (type.Shape == ValueShape::Box)
      type.Each(item, [&](const void*, void* inner) { WriteItem(element, inner, type.Item(), attribute); });
    else if (type.Shape == ValueShape::Record)
      SaveRecord(element, item, type);
    else if (type.IsPlain())
      element.SetAttribute(attribute, PrintSaved(item, type));
    else
      RefuseType(type);
  }

  XmlElement _element;
};

}  // namespace

// Load is tested first, as Node and Element are followed only for a type that has it. A type whose
// own Load takes some other node type goes by its fields here.
bool SavesItself(const ValueType& type) {
  return type.Load && *type.Node == typeid(XmlNode) && *type.Element == typeid(XmlElement);
}

// Doesn't ask SavesItself, so a class's own Load can call this for its fields without coming back
// to itself.
void LoadFields(XmlNode node, void* record, const ValueType& type) {
  RecordReader reader(node);
  type.Describe(record, reader);
}

// Describe serves both directions and takes a mutable record, hence the cast. It must not change
// the record while Reading() is false.
void SaveFields(XmlElement element, const void* record, const ValueType& type) {
  RecordWriter writer(element);
  type.Describe(const_cast<void*>(record), writer);
}

void LoadRecord(XmlNode node, void* record, const ValueType& type) {
  if (SavesItself(type))
    type.Load(record, &node);
  else
    LoadFields(node, record, type);
}

void SaveRecord(XmlElement element, const void* record, const ValueType& type) {
  if (SavesItself(type))
    type.Save(record, &element);
  else
    SaveFields(element, record, type);
}

bool ParseSaved(std::string_view text, void* value, const ValueType& type) {
  if (type.Shape == ValueShape::Enum) {
    int32_t member = 0;
    if (!EnumTexts::Of(*type.Members(), type.FullName).TryParse(text, member, false)) return false;
    // Copies four bytes, so an enum saved this way must be stored in 32 bits. The copy waits until
    // the text is understood, which keeps the old value on failure.
    std::memcpy(value, &member, sizeof(member));
    return true;
  }
  // Text that is no whole number falls through to the type's own Parse below. "86400" is taken
  // here and means the start of 2 January 1970.
  if (int64_t seconds = 0; &type == &engine::ValueTypeOf<engine::DateTime>() && engine::Parse(text, seconds)) {
    constexpr int64_t first = -62'135'596'800, last = 253'402'300'799;  // of the calendar's years 1 to 9999
    // A number outside the range is refused at once and isn't tried as another form of date:
    // 253402300800 is one second too late.
    if (seconds < first || seconds > last) return false;
    *static_cast<engine::DateTime*>(value) = engine::DateTime::FromUnixSeconds(seconds);
    return true;
  }
  return type.Parse(text, value);
}

std::string PrintSaved(const void* value, const ValueType& type) {
  if (type.Shape == ValueShape::Enum) {
    int32_t member = 0;
    std::memcpy(&member, value, sizeof(member));
    return EnumTexts::Of(*type.Members(), type.FullName).ConvertToString(member);
  }
  if (&type == &engine::ValueTypeOf<engine::DateTime>())
    return engine::Print(static_cast<const engine::DateTime*>(value)->UnixSeconds());
  if (&type == &engine::ValueTypeOf<float>()) return engine::PrintExact(*static_cast<const float*>(value));
  return type.Print(value);
}

}  // namespace VQ
