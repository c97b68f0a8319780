#pragma once

namespace Verdalis {

void RegisterUi();  // what content can name
void StartViews();  // gives them their turn in each frame

}  // namespace Verdalis
