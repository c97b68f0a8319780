/*
 * Holds what describes one build: its version, branch, serialization context, schemas and
 * configurations. Describe exposes the data members to reflection, while the virtual methods leave
 * room for derived classes that bring content files or need work after parsing.
 */
#pragma once

#include "framework/xml/CustomXmlSerializer.h"

namespace VQ {

struct ConfigMetadata {
  static constexpr engine::ClassDeclaration Declaration{.ConfigName = "config_data"};

  std::string Name;
  std::string PackName;
  void Describe(engine::Fields& f);
};

// One build of the configurations, as the tools hand it over.
struct GameMetadata {
  static constexpr engine::ClassDeclaration Declaration{.ConfigName = "root"};

  int ClientVerMajor = 0, ClientVerMinor = 0, ClientVerRevision = 0;
  std::string BranchName;
  // Null until it is set.
  std::shared_ptr<ConfigSerializer::VersionInfo> SerializerContext;
  std::string BaseConfigSchemaName;
  engine::OrderedMap<std::string, std::string> EncodedSchemas;
  std::vector<std::shared_ptr<ConfigMetadata>> Configs;
  engine::OrderedMap<std::string, std::string> EmbeddedConfigs;

  virtual ~GameMetadata() = default;
  std::string ClientShortVerString() const;
  // The base class has no files to offer.
  virtual engine::OrderedMap<std::string, std::string> GetContentFiles() const { return {}; }  // bytes by file name
  virtual void OnAfterParsing() {}
  void Describe(engine::Fields& f);
};

}  // namespace VQ
