#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "framework/core/Namespaces.h"

namespace pugi {
struct xml_node_struct;
struct xml_attribute_struct;
}  // namespace pugi

namespace VQ {

// A place in a document: an element, the document itself, or nothing. A thin handle, copied freely, good as long as its
// document. Only elements are seen: comments and blanks are none. Asking nothing for something gives nothing.
class XmlNode {
 public:
  XmlNode() = default;
  explicit XmlNode(pugi::xml_node_struct* node) : _node(node) {}
  explicit operator bool() const { return _node != nullptr; }
  bool operator==(const XmlNode&) const = default;
  pugi::xml_node_struct* Handle() const { return _node; }

  const char* Name() const;  // empty for the document
  XmlNode Parent() const;
  XmlNode FirstChild() const;
  XmlNode FirstChild(std::string_view name) const;
  XmlNode Next() const;
  XmlNode Next(std::string_view name) const;
  const char* Attribute(std::string_view name) const;  // null when absent, "" when present and empty
  // Starts behind the attribute that was found last: for whoever asks in the order of the file.
  const char* Attribute(std::string_view name, pugi::xml_attribute_struct*& last) const;

  // for (XmlNode child : node.Children()), for (XmlNode field : node.Children("field"))
  class Range;
  Range Children() const;
  Range Children(std::string_view name) const;

 protected:
  pugi::xml_node_struct* _node = nullptr;
};

class XmlNode::Range {
 public:
  struct End {};
  class Iterator {
   public:
    Iterator(XmlNode node, const Range& range) : _node(node), _range(range) {}
    XmlNode operator*() const { return _node; }
    Iterator& operator++() {
      _node = _range._all ? _node.Next() : _node.Next(_range._name);
      return *this;
    }
    bool operator==(End) const { return !_node; }

   private:
    XmlNode _node;
    const Range& _range;
  };
  Iterator begin() const { return {_all ? _parent.FirstChild() : _parent.FirstChild(_name), *this}; }
  End end() const { return {}; }

 private:
  friend class XmlNode;
  Range(XmlNode parent, bool all, std::string_view name) : _parent(parent), _name(name), _all(all) {}
  XmlNode _parent;
  std::string_view _name;
  bool _all;
};

inline XmlNode::Range XmlNode::Children() const { return {*this, true, {}}; }
inline XmlNode::Range XmlNode::Children(std::string_view name) const { return {*this, false, name}; }

// An element that may be changed.
class XmlElement : public XmlNode {
 public:
  using XmlNode::XmlNode;
  XmlElement() = default;
  explicit XmlElement(XmlNode node) : XmlNode(node) {}

  void SetAttribute(std::string_view name, std::string_view value);  // in the old one's place, else at the end
  XmlElement AddChild(std::string_view name);
  void MoveToEnd(XmlNode child);  // behind its siblings
  bool RemoveChild(XmlNode child);
  void RemoveChildren();
  void Clear();  // attributes and children
};

// Owns all its nodes. Comments and document type definitions are dropped when a text is read.
class XmlDocument : public XmlElement {
 public:
  struct SyntaxError {
    std::string Reason;  // empty: the text was read
    int Line = 0;        // both from 1
    int Position = 0;    // in bytes
  };

  XmlDocument();
  ~XmlDocument();
  XmlDocument(XmlDocument&&) noexcept;
  XmlDocument& operator=(XmlDocument&&) noexcept;

  // Replaces what it holds.
  SyntaxError Parse(std::string_view text);
  std::string OuterXml() const;  // the markup without indentation
  std::string Print() const;     // for a file: declared as UTF-8 and indented

 private:
  struct Storage;
  std::unique_ptr<Storage> _storage;
};

}  // namespace VQ
