// Writes configurations as the parser reads them; the game itself writes none.
#pragma once

#include <unordered_map>

#include "engine/base/Fields.h"
#include "framework/xml/XmlNode.h"

namespace VQ {
namespace ConfigSerializer {

// Which version each class has in one version of the configurations.
struct VersionInfo {
  static constexpr engine::ClassDeclaration Declaration{.ConfigName = "version_info"};

  std::string VersionCode;
  engine::OrderedMap<std::string, int> RawElementVersions;  // by the class's full name

  // Of the classes that this program knows; there once the record was read.
  const std::unordered_map<const engine::ValueType*, int>& GetElementVersions() const { return _elementVersions; }
  void Describe(engine::Fields& f);
  void OnAfterParsing();

 private:
  std::unordered_map<const engine::ValueType*, int> _elementVersions;
};

}  // namespace ConfigSerializer

struct SerializationContext {
  static constexpr engine::ClassDeclaration Declaration{.ConfigName = "root"};

  engine::OrderedMap<std::string, std::shared_ptr<ConfigSerializer::VersionInfo>> Versions;  // by version code

  void AppendVersion(const std::string& versionCode);
  static std::shared_ptr<ConfigSerializer::VersionInfo> CreateVersionInfo(const std::string& versionCode);
  void Describe(engine::Fields& f);
};

class CustomXmlSerializer {
 public:
  // With a context the classes that it lists are written in the versions that it says.
  explicit CustomXmlSerializer(std::shared_ptr<const ConfigSerializer::VersionInfo> context = nullptr)
      : _context(std::move(context)) {}

  template <engine::Record T>
  XmlDocument SerializeToNewDocument(const T& config) const {
    XmlDocument document;
    SerializeToNewNode(config, document);
    return document;
  }
  // Named as its class says unless a name is given.
  template <engine::Record T>
  void SerializeToNewNode(const T& config, XmlElement parent, std::string_view mainNodeName = {}) const {
    const engine::ValueType& type = engine::ValueTypeOf<T>();
    SerializeToNode(&config, type, parent.AddChild(mainNodeName.empty() ? type.Declaration.ConfigName : mainNodeName));
  }
  void SerializeToNode(const void* config, const engine::ValueType& type, XmlElement element) const;

 private:
  std::shared_ptr<const ConfigSerializer::VersionInfo> _context;
};

}  // namespace VQ
