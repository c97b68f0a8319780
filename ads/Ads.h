#pragma once

namespace Tovarel {

// The components that content can name.
void RegisterAds();

}  // namespace Tovarel
