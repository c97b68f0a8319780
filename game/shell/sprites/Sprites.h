#pragma once

namespace Verdalis {

void RegisterSprites();  // what content can name

}  // namespace Verdalis
