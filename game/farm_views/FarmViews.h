#pragma once

namespace Verdalis {

void RegisterFarmViews();  // what content can name

}  // namespace Verdalis
