#include "game/state/migrations/StateMigrator.h"

#include "framework/log/Log.h"
#include "framework/xml/XmlNodeExtensions.h"
#include "framework/xml/XmlUtils.h"
#include "game/state/migrations/MigrationSteps.h"
#include "game/values/VersionUtility.h"

namespace Verdalis {
namespace {

// Failures are in the log already: a player without room for a backup still plays on.
void Backup(const VQ::XmlDocument& document, std::string_view folder, std::string_view prefix, bool localSave,
            bool encrypt) {
  std::error_code error;
  std::filesystem::create_directories(VQ::XmlUtils::GetDefaultDataDirectory() / folder, error);
  VQ::XmlUtils::SaveXmlDocument(document,
                                engine::Format("{0}/{1}.{2}", folder, prefix, localSave ? "localSave.xml" : "save.xml"),
                                encrypt, false);
}

}  // namespace

MigrationException::MigrationException(bool localSave, engine::ExceptionPtr inner)
    : ExceptionOf(engine::Format("Failed to migrate save (local? {0})", localSave), std::move(inner)) {}

VQ::EmptyResult StateMigrator::TryMigrate(VQ::XmlDocument& document, bool localSave, bool encrypt) {
  static_assert(std::size(MigrationSteps) == CurrentVersion);
  VQ::XmlNode root = document.FirstChild("root");
  if (!root) return VQ::EmptyResult::Ok();

  int client = VQ::GetAttrValue(root, "client", 0);
  if (VersionUtility::IsVersionFromPast(client))
    Backup(document, "Upgrades", engine::Print(client), localSave, encrypt);
  try {
    for (int version = std::max(VQ::GetAttrValue(root, "version", 0), 0); version < CurrentVersion; ++version) {
      Backup(document, "Migrations", engine::Format("000{0}", version), localSave, encrypt);
      MigrationSteps[version](document);
    }
    return VQ::EmptyResult::Ok();
  } catch (...) {
    return VQ::EmptyResult::Of(VQ::Log::TraceException(MigrationException(localSave, engine::Capture()), true));
  }
}

}  // namespace Verdalis
