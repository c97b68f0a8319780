#pragma once

#include <pugixml.hpp>

#include "engine/objects/Object.h"

namespace engine {

// Required references that nobody has set so far: of which component, and which field.
using MissingReferences = std::vector<std::pair<const Component*, std::string>>;

// A file while objects or a data asset are made from it.
struct ContentSource {
  std::string_view File;
  MissingReferences* Missing = nullptr;
  bool Reports = true;
  bool MayLeaveOpen = false;            // an empty reference is for whoever uses this template
  const ContentSource* User = nullptr;  // the file that uses this one as a part
  std::vector<Object*> Tops = {};       // its references look no further up

  void Report(const Component* component, std::string_view field, std::string_view problem) const;
  void Report(const Object* object, std::string_view problem) const;
};

// What an element's attributes and children mean to the component that is read from it.
enum class ElementRole {
  Component,  // all are its fields
  Object,     // the element makes an object too, to which the small attributes and some children belong
  Place       // the component is the object's layout, whose fields are the object's small attributes
};

// Elements that make objects; those of a component's class add one to the object around them.
bool MakesObject(pugi::xml_node element);
// An object's attributes are small, fields are not. Those that it doesn't know itself are its layout's.
bool IsSmall(std::string_view attribute);
bool IsOfLayout(std::string_view attribute);

// Fills a component or a data asset from its element: plain values stand in attributes, the others in child elements.
class ContentReader final : public Fields {
 public:
  ContentReader(ContentSource& source, pugi::xml_node element, Component* component = nullptr,
                ElementRole role = ElementRole::Component)
      : _source(source), _element(element), _component(component), _role(role) {}

  template <class T>
  void Read(T& record) {
    record.Describe(*this);
    ReportUnknown();
  }

  bool Reading() const override { return true; }

 private:
  ContentReader(const ContentReader& outer, std::string_view name, pugi::xml_node element)
      : _source(outer._source), _element(element), _component(outer._component), _outer(&outer), _name(name) {}

  void Field(std::string_view name, void* value, const ValueType& type, const FieldOptions& options) override;
  pugi::xml_attribute FindAttribute(std::string_view name) const;
  pugi::xml_node FindChild(std::string_view name) const;
  bool IsOwn(pugi::xml_attribute attribute) const;
  bool IsOwn(pugi::xml_node child) const;

  // These tell what went wrong, or nothing.
  std::string ReadText(void* value, const ValueType& type, std::string_view text);
  std::string BindObject(void* value, const ValueType& type, std::string_view path) const;
  std::string BindAsset(void* value, const ValueType& type, std::string_view name) const;
  bool BindAllBelow(void* value, const ValueType& type, const Object* parent) const;

  std::string ReadElement(std::string_view name, void* value, const ValueType& type, pugi::xml_node element);
  void ReadAbsent(std::string_view name, void* value, const ValueType& type);
  void ReportUnknown() const;
  std::string PathOf(std::string_view field) const;

  ContentSource& _source;
  pugi::xml_node _element;
  Component* _component = nullptr;
  ElementRole _role = ElementRole::Component;
  const ContentReader* _outer = nullptr;
  std::string_view _name;  // of this record in the outer one
  std::vector<std::string_view> _known;
};

}  // namespace engine
