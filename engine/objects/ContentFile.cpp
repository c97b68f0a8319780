#include "engine/objects/ContentFile.h"

#include <fstream>

#include "engine/files/Files.h"
#include "engine/objects/ContentReader.h"
#include "engine/objects/Life.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Types.h"

namespace engine {
namespace {

bool IsRoot(pugi::xml_node element) { return element.parent().type() == pugi::node_document; }

// Of an object's own attributes those that tell where it stands and whether it is there.
bool IsPlace(std::string_view attribute) {
  return attribute == "active" || attribute == "position" || attribute == "rotation" || attribute == "scale";
}

bool SetPlace(Object& object, std::string_view attribute, std::string_view text) {
  bool isActive = true;
  Vector3 vector;
  float number = 0;
  if (attribute == "active") {
    if (!Parse(text, isActive)) return false;
    object.SetActive(isActive);
  } else if (attribute == "position") {
    if (!Parse(text, vector)) return false;
    object.SetLocalPosition(vector);
  } else if (attribute == "rotation") {  // one number turns it like a clock's hand
    if (!Parse(text, vector) && !Parse(text, vector.Z)) return false;
    object.SetLocalRotation(vector);
  } else {  // one number scales both directions
    if (!Parse(text, vector) && !Parse(text, number)) return false;
    object.SetLocalScale(number == 0 ? Vector3(vector.X, vector.Y, 1) : Vector3(number, number, 1));
  }
  return true;
}

}  // namespace

struct ContentFile::Document {
  pugi::xml_document Xml;
};

// Makes all objects and components of a file, and of those that it uses as parts, before it reads the first field:
// what a reference names stands by then.
class ContentBuilder {
 public:
  explicit ContentBuilder(bool reports) : _reports(reports) {}

  ContentSource& Use(const ContentFile& file, const ContentSource* user = nullptr) {
    return _sources.emplace_back(ContentSource{file.Path(), &_missing, _reports && !user, !user && !Into, user});
  }

  Object* Add(pugi::xml_node element, ContentSource& source, Object* parent);
  void ReadFields();

  Scene* Into = nullptr;  // where objects without a parent come; otherwise there is one
  std::unique_ptr<Object> Loose;

 private:
  struct Reading {
    Component* Target;
    pugi::xml_node Element;
    ContentSource* Source;
    ElementRole Role;
  };

  Object* Make(pugi::xml_node element, const ContentSource& source, Object* parent);
  Object* MakePart(pugi::xml_node element, ContentSource& source, Object* parent);
  Component* AddComponent(pugi::xml_node element, ContentSource& source, Object& object, size_t given,
                          ElementRole role);
  void ReadObject(pugi::xml_node element, ContentSource& source, Object& object);

  bool _reports;
  std::deque<ContentSource> _sources;
  std::vector<Reading> _readings;
  MissingReferences _missing;
};

Object* ContentBuilder::Make(pugi::xml_node element, const ContentSource& source, Object* parent) {
  std::string name = element.attribute("name").value();
  if (name.empty()) name = IsRoot(element) ? std::filesystem::path(source.File).stem().string() : element.name();
  if (parent) return Object::Make(std::move(name), parent);
  std::unique_ptr<Object> object = Life::MakeLoose(std::move(name));
  if (Into) return Life::Join(std::move(object), nullptr, Into);
  Loose = std::move(object);
  return Loose.get();
}

// Another template's objects, as if they stood here.
Object* ContentBuilder::MakePart(pugi::xml_node element, ContentSource& source, Object* parent) {
  std::string_view name = element.attribute("template").value();
  auto part = Packages::Find<Template>(name, source.File);
  std::string problem = part ? "" : "there is no Template \"" + std::string(name) + "\"";
  for (const ContentSource* each = &source; part && each; each = each->User)
    if (each->File == part->File().Path()) problem = "\"" + std::string(name) + "\" is a part of itself";
  if (!problem.empty()) {
    source.Report(parent, problem);
    return Make(element, source, parent);
  }
  Object* object = Add(part->File()._document->Xml.document_element(), Use(part->File(), &source), parent);
  if (element.attribute("name")) object->SetName(element.attribute("name").value());
  return object;
}

Object* ContentBuilder::Add(pugi::xml_node element, ContentSource& source, Object* parent) {
  Object* object = nullptr;
  size_t given = 0;  // components that a part brings; the elements here set their fields
  if (pugi::xml_attribute path = element.attribute("at")) {
    object = parent ? parent->Find(path.value()) : nullptr;
    if (!object) {
      source.Report(parent, "there is no object \"" + std::string(path.value()) + "\"");
      return nullptr;
    }
    given = object->Components().size();
  } else if (element.attribute("template")) {
    object = MakePart(element, source, parent);
    given = object->Components().size();
  } else {
    object = Make(element, source, parent);
  }
  if (!parent || source.Tops.empty()) source.Tops.push_back(object);

  bool isPlain = element.name() == std::string_view("object");
  if (!isPlain) AddComponent(element, source, *object, given, ElementRole::Object);
  for (pugi::xml_node child : element.children())
    if (int count = child.attribute("repeat").as_int(1); count != 1)
      for (int i = 0; i < count; ++i) {
        if (Object* one = Add(child, source, object)) one->SetName(one->Name() + " " + Print(i));
      }
    else if (MakesObject(child))
      Add(child, source, object);
    else if (isPlain || Types::HasComponent(child.name()))
      AddComponent(child, source, *object, given, ElementRole::Component);
  ReadObject(element, source, *object);
  return object;
}

Component* ContentBuilder::AddComponent(pugi::xml_node element, ContentSource& source, Object& object, size_t given,
                                        ElementRole role) {
  Component* component = nullptr;
  for (size_t i = 0; i < given && !component; ++i)
    if (Component* each = object.Components()[i].get(); TypeName(typeid(*each)) == element.name()) component = each;
  if (!component) {
    std::unique_ptr<Component> made = Types::MakeComponent(element.name());
    if (!made) {
      source.Report(&object, "there is no component " + std::string(element.name()));
      return nullptr;
    }
    component = object.Attach(std::move(made));
  }
  if (pugi::xml_attribute enabled = element.attribute("enabled")) component->SetEnabled(enabled.as_bool());
  _readings.push_back({component, element, &source, role});
  return component;
}

// What an element says of the object that it makes. An object with a layout has its place from there.
void ContentBuilder::ReadObject(pugi::xml_node element, ContentSource& source, Object& object) {
  bool hasLayout = object.OwnPlacer() != nullptr;
  for (pugi::xml_attribute each : element.attributes()) hasLayout |= IsOfLayout(each.name());
  if (hasLayout) {
    auto* layout = dynamic_cast<Component*>(object.OwnPlacer());
    if (!layout) layout = object.Attach(Types::MakeComponent("Layout"));
    _readings.push_back({layout, element, &source, ElementRole::Place});
  }
  bool isPlain = element.name() == std::string_view("object");
  for (pugi::xml_attribute each : element.attributes()) {
    if (isPlain && !IsSmall(each.name())) source.Report(&object, std::string(each.name()) + ": there is no such field");
    if (!IsPlace(each.name()) || (hasLayout && each.name() == std::string_view("position"))) continue;
    if (!SetPlace(object, each.name(), each.value()))
      source.Report(&object, "\"" + std::string(each.value()) + "\" is no " + each.name());
  }
}

void ContentBuilder::ReadFields() {
  for (const Reading& each : _readings) {
    if (each.Role != ElementRole::Place)
      std::erase_if(_missing, [&](const auto& missing) { return missing.first == each.Target; });
    Guarded([&] { ContentReader(*each.Source, each.Element, each.Target, each.Role).Read(*each.Target); },
            each.Source->File);
  }
  for (const auto& [component, field] : _missing) _sources.front().Report(component, field, "is not set");
}

// --- Files

ContentFile::ContentFile(std::string path) : _path(std::move(path)), _document(std::make_unique<Document>()) {
  pugi::xml_parse_result result = _document->Xml.load_file(_path.c_str());
  if (!result) {
    _document->Xml.reset();
    std::ifstream file(_path);
    std::string before(static_cast<size_t>(result.offset), ' ');
    file.read(before.data(), result.offset);
    ContentSource{_path}.Report(
        nullptr, "line " + Print(1 + static_cast<int>(std::ranges::count(before, '\n'))) + ": " + result.description());
  }
}
ContentFile::~ContentFile() = default;

std::shared_ptr<Asset> ContentFile::Load(const std::string& path) {
  auto file = std::make_shared<const ContentFile>(path);
  pugi::xml_node root = file->_document->Xml.document_element();
  if (root.name() == std::string_view("object") || Types::HasComponent(root.name()))
    return std::make_shared<Template>(std::move(file));
  std::shared_ptr<DataAsset> asset = Types::MakeAsset(root.name());
  if (asset)
    asset->_file = std::move(file);
  else if (root && root.name() != std::string_view("root"))  // a configuration, which the game reads itself
    ContentSource{path}.Report(nullptr, "there is no asset or component " + std::string(root.name()));
  return asset;
}

void ContentFile::Build(Scene& scene) const {
  ContentBuilder builder(true);
  builder.Into = &scene;
  ContentSource& source = builder.Use(*this);
  for (pugi::xml_node each : _document->Xml.document_element().children()) builder.Add(each, source, nullptr);
  builder.ReadFields();
}

std::unique_ptr<Object> ContentFile::Build(bool reports) const {
  ContentBuilder builder(reports);
  builder.Add(_document->Xml.document_element(), builder.Use(*this), nullptr);
  builder.ReadFields();
  return std::move(builder.Loose);
}

void ContentFile::Read(DataAsset& asset) const {
  MissingReferences missing;
  ContentSource source{_path, &missing};
  ContentReader(source, _document->Xml.document_element()).Read(asset);
  for (const auto& [component, field] : missing) source.Report(component, field, "is not set");
}

}  // namespace engine
