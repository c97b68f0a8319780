#pragma once

#include "framework/xml/XmlNode.h"

namespace Verdalis {

// The step in place i makes a document of version i one of version i + 1. Steps are never changed once they are out:
// they write the names and forms of their version, not those of today's records. They throw when the document lacks
// what every save of its version has.
using MigrationStep = void (*)(VQ::XmlDocument& document);
extern const MigrationStep MigrationSteps[10];

}  // namespace Verdalis
