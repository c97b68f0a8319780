#include "engine/objects/ContentReader.h"

#include "engine/files/Files.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Types.h"

namespace engine {
namespace {

// "position" for a layout's field "Position".
bool IsSmallFormOf(std::string_view attribute, std::string_view name) {
  return attribute.size() == name.size() && attribute[0] == (name[0] | 0x20) && attribute.substr(1) == name.substr(1);
}

constexpr std::string_view ofObjects[] = {"name",  "active",   "enabled", "position", "rotation",
                                          "scale", "template", "at",      "repeat"};

bool BindTo(const Object& object, void* value, const ValueType& type) {
  if (type.Bind(value, const_cast<Object*>(&object))) return true;
  for (const auto& each : object.Components())
    if (type.Bind(value, each.get())) return true;
  return false;
}

// The nearest one below that has the name and serves: its own children come before what is in them.
const Object* FindBelow(const Object& top, std::string_view name, const auto& serves) {
  std::vector<const Object*> level = {&top};
  while (!level.empty()) {
    std::vector<const Object*> next;
    for (const Object* parent : level)
      for (const Object* each : parent->Children()) {
        if (each->Name() == name && serves(*each)) return each;
        next.push_back(each);
      }
    level = std::move(next);
  }
  return nullptr;
}

// A new item of a list, a set or a map, once `read` has filled it. Gives on what `read` says.
std::string AddItem(void* value, const ValueType& type, const void* key, const auto& read) {
  std::shared_ptr<void> loose = type.Insert ? type.Item().Make() : nullptr;  // sets take only finished ones
  void* item = loose ? loose.get() : type.Add(value, key);
  std::string problem = read(item);
  if (problem.empty() && loose) type.Insert(value, item);
  return problem;
}

std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

}  // namespace

bool MakesObject(pugi::xml_node element) {
  return element.name() == std::string_view("object") || element.attribute("name") || element.attribute("at") ||
         element.attribute("template");
}

bool IsSmall(std::string_view attribute) { return attribute[0] >= 'a' && attribute[0] <= 'z'; }

bool IsOfLayout(std::string_view attribute) {
  return IsSmall(attribute) && std::find(std::begin(ofObjects), std::end(ofObjects), attribute) == std::end(ofObjects);
}

void ContentSource::Report(const Object* object, std::string_view problem) const {
  if (!Reports) return;
  std::string where = std::filesystem::path(File).lexically_proximate(Files::ContentFolder()).string();
  if (object) where += ": " + object->Path();
  Console::Write(LogType::Error, "Content", where + ": " + std::string(problem));
}

void ContentSource::Report(const Component* component, std::string_view field, std::string_view problem) const {
  std::string owner = component ? TypeName(typeid(*component)) + "." : "";
  Report(component ? &component->Owner() : nullptr, owner + std::string(field) + ": " + std::string(problem));
}

void ContentReader::Field(std::string_view name, void* value, const ValueType& type, const FieldOptions& options) {
  if (options.Hosted) return type.Describe(value, *this);
  _known.push_back(name);
  std::string problem;
  pugi::xml_attribute attribute = FindAttribute(name);
  if (!attribute && _role == ElementRole::Place) return;
  if (attribute)
    problem = ReadText(value, type, attribute.value());
  else if (pugi::xml_node child = FindChild(name))
    problem = ReadElement(name, value, type, child);
  else if (options.Index && _component)
    type.Parse(Print(_component->Owner().Place()), value);
  else
    ReadAbsent(name, value, type);

  if (!problem.empty()) return _source.Report(_component, PathOf(name), problem);
  bool isLeftOpen = attribute && _source.MayLeaveOpen;
  if (type.Pointee && !options.Optional && !isLeftOpen && !type.Pointee(value))
    _source.Missing->emplace_back(_component, PathOf(name));
}

bool ContentReader::IsOwn(pugi::xml_attribute attribute) const {
  if (_role == ElementRole::Component) return attribute.name() != std::string_view(_outer ? "key" : "enabled");
  std::string_view name = attribute.name();
  return _role == ElementRole::Place ? name == "position" || IsOfLayout(name) : !IsSmall(name);
}

bool ContentReader::IsOwn(pugi::xml_node child) const {
  return _role == ElementRole::Component ||
         (_role == ElementRole::Object && !MakesObject(child) && !Types::HasComponent(child.name()));
}

pugi::xml_attribute ContentReader::FindAttribute(std::string_view name) const {
  for (pugi::xml_attribute each = _element.first_attribute(); each; each = each.next_attribute())
    if (_role == ElementRole::Place ? IsSmallFormOf(each.name(), name) : each.name() == name) return each;
  return {};
}

pugi::xml_node ContentReader::FindChild(std::string_view name) const {
  for (pugi::xml_node each = _element.first_child(); each; each = each.next_sibling())
    if (each.name() == name && IsOwn(each)) return each;
  return {};
}

std::string ContentReader::ReadText(void* value, const ValueType& type, std::string_view text) {
  switch (type.Shape) {
    case ValueShape::Reference: return BindObject(value, type, text);
    case ValueShape::SharedAsset: return BindAsset(value, type, text);
    case ValueShape::Box:
      type.Clear(value);
      return text.empty() ? "" : ReadText(type.Add(value, nullptr), type.Item(), text);
    case ValueShape::List:
    case ValueShape::Set: {
      type.Clear(value);
      if (Trim(text).empty()) return {};
      if (text.ends_with("/*") && type.Item().Shape == ValueShape::Reference) {
        Handle<Object> parent;
        std::string problem = BindObject(&parent, ValueTypeOf<Handle<Object>>(), text.substr(0, text.size() - 2));
        if (problem.empty()) BindAllBelow(value, type, parent.Get());
        return problem;
      }
      for (std::string_view each : Split(text, ';')) {
        const auto read = [&](void* item) { return ReadText(item, type.Item(), Trim(each)); };
        if (std::string problem = AddItem(value, type, nullptr, read); !problem.empty()) return problem;
      }
      return {};
    }
    default: return type.Parse && type.Parse(text, value) ? "" : Quoted(text) + " is no " + type.Name;
  }
}

std::string ContentReader::BindObject(void* value, const ValueType& type, std::string_view path) const {
  type.Bind(value, nullptr);
  if (path.empty()) return {};
  if (!_component) return "only a component can refer to an object";
  bool exists = false;
  const auto serves = [&](const Object* found) {
    exists |= found != nullptr;
    return found && BindTo(*found, value, type);
  };
  const Object* from = &_component->Owner();
  if (path == "." && serves(from)) return {};
  for (bool isTop = false; from && !isTop; from = from->Parent()) {
    if (serves(from->Find(path))) return {};
    isTop = std::find(_source.Tops.begin(), _source.Tops.end(), from) != _source.Tops.end();
  }
  std::string_view first = path.substr(0, path.find('/'));
  for (const Object* top : _source.Tops)
    if (top->Name() == first && serves(first == path ? top : top->Find(path.substr(first.size() + 1)))) return {};
  return exists ? Quoted(path) + " has no " + TypeName(*type.Target) : "there is no object " + Quoted(path);
}

std::string ContentReader::BindAsset(void* value, const ValueType& type, std::string_view name) const {
  type.BindAsset(value, nullptr);
  if (name.empty()) return {};
  bool found = Packages::Find(name, _source.File, [&](const auto& asset) { return type.BindAsset(value, asset); });
  return found ? "" : "there is no " + TypeName(*type.Target) + " " + Quoted(name);
}

bool ContentReader::BindAllBelow(void* value, const ValueType& type, const Object* parent) const {
  for (const Object* each : parent->Children()) {
    std::shared_ptr<void> item = type.Item().Make();
    if (BindTo(*each, item.get(), type.Item())) type.Item().Assign(type.Add(value, nullptr), item.get());
  }
  return type.Size(value) > 0;
}

std::string ContentReader::ReadElement(std::string_view name, void* value, const ValueType& type,
                                       pugi::xml_node element) {
  switch (type.Shape) {
    case ValueShape::Record: {
      ContentReader inner(*this, name, element);
      type.Describe(value, inner);
      inner.ReportUnknown();
      return {};
    }
    case ValueShape::Box: type.Clear(value); return ReadElement(name, type.Add(value, nullptr), type.Item(), element);
    case ValueShape::List:
    case ValueShape::Set:
    case ValueShape::Map: {
      if (element.text()) return ReadText(value, type, element.text().get());
      type.Clear(value);
      for (pugi::xml_node child : element.children()) {
        std::shared_ptr<void> key = type.Key ? type.Key().Make() : nullptr;
        if (key && !type.Key().Parse(child.attribute("key").value(), key.get()))
          return Quoted(child.attribute("key").value()) + " is no key";
        const auto read = [&](void* item) { return ReadElement(name, item, type.Item(), child); };
        if (std::string problem = AddItem(value, type, key.get(), read); !problem.empty()) return problem;
      }
      return {};
    }
    default: return ReadText(value, type, element.text().get());
  }
}

void ContentReader::ReadAbsent(std::string_view name, void* value, const ValueType& type) {
  const Object* own = _component ? &_component->Owner() : nullptr;
  if (type.Shape == ValueShape::Record) {
    ContentReader inner(*this, name, {});
    type.Describe(value, inner);
  } else if (type.Shape == ValueShape::Reference && own && !type.Pointee(value)) {
    FindBelow(*own, name, [&](const Object& found) { return BindTo(found, value, type); });
  } else if (type.Shape == ValueShape::List && type.Item().Shape == ValueShape::Reference && own) {
    if (type.Size(value) == 0)
      FindBelow(*own, name, [&](const Object& found) { return BindAllBelow(value, type, &found); });
  }
}

void ContentReader::ReportUnknown() const {
  const auto isKnown = [this](std::string_view name) {
    return std::any_of(_known.begin(), _known.end(), [&](std::string_view each) {
      return _role == ElementRole::Place ? IsSmallFormOf(name, each) : name == each;
    });
  };
  for (pugi::xml_attribute each : _element.attributes())
    if (IsOwn(each) && !isKnown(each.name())) _source.Report(_component, PathOf(each.name()), "there is no such field");
  for (pugi::xml_node each : _element.children())
    if (IsOwn(each) && !isKnown(each.name())) _source.Report(_component, PathOf(each.name()), "there is no such field");
}

std::string ContentReader::PathOf(std::string_view field) const {
  return (_outer ? _outer->PathOf(_name) + "." : "") + std::string(field);
}

}  // namespace engine
