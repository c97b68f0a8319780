#pragma once

#include "framework/core/Results.h"
#include "framework/core/WrapperException.h"
#include "framework/xml/XmlNode.h"

namespace Verdalis {

class MigrationException : public VQ::WrapperExceptionOf<MigrationException> {
 public:
  MigrationException(bool localSave, engine::ExceptionPtr inner);
};

// Brings the document of an older save up to date, one version after the other. It changes only the document in memory;
// what the player had is kept in the folders "Upgrades" and "Migrations" before.
class StateMigrator {
 public:
  static constexpr int CurrentVersion = 10;  // which saves are written with

  // Never throws. After a failure, which is in the log, the document is not to be used. `encrypt`: how saves are
  // written.
  static VQ::EmptyResult TryMigrate(VQ::XmlDocument& document, bool localSave, bool encrypt);
};

}  // namespace Verdalis
