/*
 * Ties the members of the metadata records to their names in a configuration, so that any Fields
 * visitor, such as the one behind ReflectionCache::GetProperties, can list them.
 */
#include "framework/xml/GameMetadata.h"

namespace VQ {

void ConfigMetadata::Describe(engine::Fields& f) {
  f("name", Name);
  f("pack_name", PackName);
}

std::string GameMetadata::ClientShortVerString() const {
  // 1, 12 and 3 give "1.12.3".
  return engine::Format("{0}.{1}.{2}", ClientVerMajor, ClientVerMinor, ClientVerRevision);
}

void GameMetadata::Describe(engine::Fields& f) {
  f("game_ver_major", ClientVerMajor);
  f("game_ver_minor", ClientVerMinor);
  f("game_ver_revision", ClientVerRevision);
  f("branch_name", BranchName);
  f("serialization_context", SerializerContext);
  f("base_schema_name", BaseConfigSchemaName);
  f("schema", EncodedSchemas, {.In = "encoded_schemas"});
  f("config", Configs, {.In = "available_configs"});
  // Has the same name as the list before it; only the In value keeps the two apart.
  f("config", EmbeddedConfigs, {.In = "embedded_configs"});
}

}  // namespace VQ
