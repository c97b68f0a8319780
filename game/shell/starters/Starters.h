#pragma once

namespace Verdalis {

void RegisterStarters();  // what content can name

}  // namespace Verdalis
