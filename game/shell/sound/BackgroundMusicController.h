#pragma once

#include "game/shell/sound/SoundHelper.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// The music with which its scene begins.
class BackgroundMusicController final : public GameComponent {
 public:
  MEMBER_ENUM(MusicType, Farm, Meta)
  MusicType Type = MusicType::Farm;

  void Describe(engine::Fields& f) override { FIELDS(f, Type) }

 protected:
  void WhenFirstFrame() override {
    SoundHelper::PlayMusic(Type == MusicType::Farm ? SoundHelper::FarmBackgroundMusicId
                                                   : SoundHelper::MetaBackgroundMusicId);
  }
};

}  // namespace Verdalis
