#pragma once

namespace Verdalis {

void RegisterWindows();  // what content can name

}  // namespace Verdalis
