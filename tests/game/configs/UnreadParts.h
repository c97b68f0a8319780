#pragma once

#include <pugixml.hpp>
#include <set>

#include "engine/base/Fields.h"
#include "framework/xml/XmlNode.h"

namespace Verdalis {

// What a document has and its class doesn't read: it was misspelled, or nobody wants it any more. The game would go on
// with the value of a new object and say nothing.
class UnreadParts final : public engine::Fields {
 public:
  // Each with the way to it: "root/farm/truck/@prise".
  template <class Config>
  static std::vector<std::string> In(VQ::XmlNode element) {
    const pugi::xml_node root(element.Handle());
    Parts read;
    ReadObject(root, engine::ValueTypeOf<Config>(), read);
    std::vector<std::string> unread;
    Compare(root, root.name(), read, unread);
    return unread;
  }
  bool Reading() const override { return true; }

 private:
  using Parts = std::set<const void*>;  // attributes and elements

  UnreadParts(pugi::xml_node node, Parts& read) : _node(node), _read(read) {}

  static void ReadObject(pugi::xml_node node, const engine::ValueType& type, Parts& read) {
    UnreadParts reader(node, read);
    type.Describe(type.Make().get(), reader);
  }

  void Field(std::string_view fieldName, void*, const engine::ValueType& type,
             const engine::FieldOptions& options) override {
    const std::string name(fieldName);
    const engine::ValueType& inner = (type.IsCollection() ? type.Item() : type).Unboxed();
    if (type.IsCollection()) {
      const pugi::xml_node parent = options.In.empty() ? _node : _node.child(std::string(options.In).c_str());
      _read.insert(parent.internal_object());
      for (const pugi::xml_node item : parent.children(name.c_str())) {
        if (type.Shape == engine::ValueShape::Map) _read.insert(item.attribute("name").internal_object());
        ReadValue(item, inner, std::string(options.Attribute));
      }
    } else {
      ReadValue(inner.IsPlain() || options.Hosted ? _node : _node.child(name.c_str()), inner, name);
    }
  }
  void ReadValue(pugi::xml_node node, const engine::ValueType& type, const std::string& attribute) {
    _read.insert(node.internal_object());
    if (type.IsPlain())
      _read.insert(node.attribute(attribute.c_str()).internal_object());
    else if (node)
      ReadObject(node, type, _read);
  }

  static void Compare(pugi::xml_node node, const std::string& path, const Parts& read,
                      std::vector<std::string>& unread) {
    for (const pugi::xml_attribute each : node.attributes())
      if (!read.contains(each.internal_object())) unread.push_back(path + "/@" + each.name());
    for (const pugi::xml_node each : node.children()) {
      const std::string its = path + "/" + each.name();
      if (read.contains(each.internal_object()))
        Compare(each, its, read, unread);
      else
        unread.push_back(its);
    }
  }

  const pugi::xml_node _node;
  Parts& _read;
};

}  // namespace Verdalis
