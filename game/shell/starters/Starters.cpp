#include "game/shell/starters/Starters.h"

#include "game/shell/loading/LoadingCurtain.h"
#include "game/shell/sound/BackgroundMusicController.h"
#include "game/shell/starters/EntryPointStarter.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/shell/starters/LoadingStarter.h"
#include "game/shell/starters/MetaStarter.h"

namespace Verdalis {

void RegisterStarters() {
  engine::Types::Add<BackgroundMusicController, EntryPointStarter, FarmStarter, LoadingCurtain, LoadingStarter,
                     MetaStarter>();
}

}  // namespace Verdalis
