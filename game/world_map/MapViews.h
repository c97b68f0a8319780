#pragma once

namespace Verdalis {

void RegisterMapViews();  // with the map's windows

}  // namespace Verdalis
