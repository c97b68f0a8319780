#include "game/shell/starters/LoadingStarter.h"

namespace Verdalis {

void LoadingStarter::Init() {
  ProgressBar->Fill = 0;
  VQ::Hear<Events::LoadingProgressChanged>(this, &LoadingStarter::OnProgress);
}

void LoadingStarter::OnProgress(const Events::LoadingProgressChanged& event) {
  ProgressBar->Fill = std::max(ProgressBar->Fill, event.NormalizedProgress);
}

}  // namespace Verdalis
